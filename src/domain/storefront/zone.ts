import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { useProductList, type ProductListOptions, type ProductQuery } from '@/domain/product/productList'
import { Mall } from '@/domain/product/records'
import { showEndOfListToast } from '@/utils/feedback'
import { useBanners } from './banners'
import { useSubChannels } from './channels'

/**
 * State of a zone: a themed page with banners and the products of a channel. If the channel has sub-channels, the page
 * shows the products of only one of them, at first those of the first sub-channel. `position` tells the server which
 * banners to return.
 */
export function useZone(
  position: string,
  listOptions: ProductListOptions,
  /** If this is null, the page shows products of all malls, and the banners of the main mall. */
  mall: Mall | null = Mall.modern,
  /** Parameters that are added to every request for products. */
  extraQuery: ProductQuery = {},
  /** Channel whose products are shown if there are no sub-channels. */
  defaultChannelId = 0,
) {
  const products = useProductList(listOptions)
  const tradingPlatform = mall ?? undefined
  const zone = reactive({
    /** Id of the selected sub-channel. */
    channelId: 0,
    banners: useBanners(mall ?? Mall.main),
    subChannels: useSubChannels(),

    loadProducts(fields: ProductQuery = {}) {
      return products.load({ tradingPlatform, channelId: zone.channelId, ...extraQuery, ...fields })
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
    void zone.subChannels.reload({ id, platform: tradingPlatform })
  })
  // if there is no channel, there are no products to load
  onReachBottom(() =>
    zone.subChannels.isEmpty && !zone.channelId ? showEndOfListToast() : products.onReachBottom(),
  )

  return { zone, products }
}

export type Zone = ReturnType<typeof useZone>
