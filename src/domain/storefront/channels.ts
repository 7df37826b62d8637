import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** A section of a channel. */
export interface SubChannel {
  id: number
  name: string
  /** Position in the list of channels or sub-channels. */
  order: number
}

/** A themed selection of products. */
export interface ChannelRow extends SubChannel {
  iconUrl: string
  /** 1 if the sub-channels are the tabs of a home page. */
  attributes: number
  /** Title of the page that shows the products of the channel. */
  title: string
  /** URL of the banner on the page that shows the products of the channel. */
  detail: string
  child: SubChannel[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The channels of a mall, or a single channel. */
    catalogChannel: { channels: ChannelRow[] }
  }
}

/** With `id`, loads only the channel with that id. */
export const useChannels = () =>
  useAsyncData(async (query: { platform?: number; id?: string | number }) => {
    const { channels } = await dataOrThrow(request(apiTable.catalogChannel, query))
    return channels
  })

export const useSubChannels = () =>
  useAsyncData(async (query: { platform?: number; id: string | number }) => {
    const { channels } = await dataOrThrow(request(apiTable.catalogChannel, query))
    return channels[0]?.child ?? []
  })
