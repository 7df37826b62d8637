import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { useProductList, type ProductListOptions, type ProductQuery } from '@/domain/product/productList'
import { Mall } from '@/domain/product/records'
import { showEndOfListToast } from '@/utils/feedback'
import { useBanners } from './banners'
import { useSubChannels } from './channels'

/** A themed page of a mall: banners, and the products of one sub-channel, at first the first one. */
export function useZone(
  position: string,
  listOptions: ProductListOptions,
  /** Null shows products of all malls, with the banners of the main one. */
  mall: Mall | null = Mall.modern,
  /** Added to every request. */
  extraQuery: ProductQuery = {},
  /** Used if the channel has no sub-channels. */
  defaultChannelId = 0,
) {
  const feed = useProductList(listOptions)
  const platform = mall ?? undefined
  const zone = reactive({
    channelId: 0,
    banners: useBanners(mall ?? Mall.main),
    subChannels: useSubChannels(),

    loadProducts(fields: ProductQuery = {}) {
      return feed.load({ tradingPlatform: platform, channelId: zone.channelId, ...extraQuery, ...fields })
    },
  })

  watch(
    () => zone.subChannels.data,
    (subChannels) => {
      if (!subChannels) return
      zone.channelId ||= subChannels[0]?.id ?? defaultChannelId
      if (zone.channelId) void zone.loadProducts()
    },
  )
  onLoad(({ id = '', channelId }: Record<string, string | undefined> = {}) => {
    zone.channelId = Number(channelId) || 0
    void zone.banners.reload({ position })
    void zone.subChannels.reload({ id, platform })
  })
  // without sub-channels, there is nothing to load
  onReachBottom(() =>
    zone.subChannels.isEmpty && !zone.channelId ? showEndOfListToast() : feed.onReachBottom(),
  )

  return { zone, feed }
}

export type Zone = ReturnType<typeof useZone>
