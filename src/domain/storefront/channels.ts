import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** A child of a channel. */
export interface SubChannel {
  id: number
  name: string
  order: number
}

export interface ChannelRow extends SubChannel {
  iconUrl: string
  /** 1: its children are the tabs of a home page. */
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

/** The channels of a mall or, with `id`, only that one. */
export const useChannels = () =>
  useAsyncData(async (query: { platform?: number; id?: string | number }) => {
    const { channels } = await dataOrThrow(request(apiTable.catalogChannel, query))
    return channels
  })

/** The children of a channel. */
export const useSubChannels = () =>
  useAsyncData(async (query: { platform?: number; id: string | number }) => {
    const { channels } = await dataOrThrow(request(apiTable.catalogChannel, query))
    return channels[0]?.child ?? []
  })
