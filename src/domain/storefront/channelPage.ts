import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { useProductList, type ProductListOptions, type ProductQuery } from '@/domain/product/productList'
import { Mall } from '@/domain/product/records'
import { showEndOfListToast } from '@/utils/feedback'
import { useBanners } from './banners'
import { useSubChannels } from './channels'

/**
 * State of a page with banners and the products of a channel. If the channel has sub-channels, the page shows the products
 * of only one of them, at first those of the first sub-channel. `position` tells the server which banners to return.
 */
export function useChannelPage(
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
  const channelPage = reactive({
    /** Id of the selected sub-channel. */
    channelId: 0,
    banners: useBanners(mall ?? Mall.main),
    subChannels: useSubChannels(),

    loadProducts(fields: ProductQuery = {}) {
      return products.load({ tradingPlatform, channelId: channelPage.channelId, ...extraQuery, ...fields })
    },
  })

  watch(
    () => channelPage.subChannels.data,
    (subChannels) => {
      if (!subChannels) return
      channelPage.channelId ||= subChannels[0]?.id ?? defaultChannelId
      if (channelPage.channelId) void channelPage.loadProducts()
    },
  )
  onLoad(({ id = '', channelId }: Record<string, string | undefined> = {}) => {
    channelPage.channelId = Number(channelId) || 0
    void channelPage.banners.reload({ position })
    void channelPage.subChannels.reload({ id, platform: tradingPlatform })
  })
  // if there is no channel, there are no products to load
  onReachBottom(() =>
    channelPage.subChannels.isEmpty && !channelPage.channelId
      ? showEndOfListToast()
      : products.onReachBottom(),
  )

  return { channelPage, products }
}

export type ChannelPage = ReturnType<typeof useChannelPage>
