import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'

export interface ChannelRow {
  id: number
  name: string
  iconUrl: string
  /** 1: its children are the tabs of a home. */
  attributes: number
  order: number
  title: string
  detail: string
  child: ChannelRow[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    catalogChannel: { channels: ChannelRow[] }
  }
}

/** The channels of a mall, or with `id` that one alone. */
export const useChannels = () =>
  useRecord(async (query: { platform?: number; id?: string | number }) => {
    const { channels } = await granted(request(apiTable.catalogChannel, query))
    return channels
  })

/** What hangs below one channel. */
export const useSubChannels = () =>
  useRecord(async (query: { platform?: number; id: string | number }) => {
    const { channels } = await granted(request(apiTable.catalogChannel, query))
    return channels[0]?.child ?? []
  })
