import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'

/** A part of a channel. */
export interface SubChannel {
  id: number
  name: string
  order: number
}

export interface ChannelRow extends SubChannel {
  iconUrl: string
  /** 1: its children are the tabs of a home. */
  attributes: number
  title: string
  detail: string
  child: SubChannel[] | null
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
