import { onLoad, onShow } from '@dcloudio/uni-app'
import { computed, ref, watch } from 'vue'
import { useClock } from '@/app/clock'
import { localized } from '@/app/language'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage, type Query } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { useBuyGate } from '@/domain/account/buyGate'
import { afterNextFrame } from '@/platform/frame'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, isDefinitiveReply, request } from '@/utils/request'
import { getPhase } from '@/utils/time'
import { findCorrectPage } from '../product/productRoute'
import { getSaleWindow } from '../product/saleLabel'
import { usePageDismissal } from '../product/detail/usePageDismissal'
import { useProductDetails } from '../product/detail/useProductDetails'
import type { ProductPageConfig } from './pageConfig'
import { usePurchase } from './usePurchase'
import { getSecondsLeft } from './saleState'

/**
 * State of a page that sells one product at a fixed price. Registers page lifecycle hooks, so it must be called in the
 * `setup` of the page itself.
 */
export function useProductPage(config: ProductPageConfig) {
  const product = useProductDetails<ProductPageConfig>(config)
  const clock = useClock()
  const gate = useBuyGate()
  const dismissPage = usePageDismissal()
  const purchase = usePurchase({
    gate,
    loadDetails,
    isOnSale: () => !product.summary || getPhase(getSaleWindow(product.summary), clock.read()) !== 'before',
    checkoutQuery: config.checkoutQuery,
  })
  const detailsRequest = useAsyncData(() => dataOrThrow(request(apiTable.GoodsDetail, { id: product.id })))
  const hasNoReply = computed(
    () => detailsRequest.state === 'failed' && !isDefinitiveReply(detailsRequest.error),
  )
  /** Id of the channel from which the page was opened; empty if it was opened from elsewhere. */
  const sourceChannelId = ref('')

  /**
   * An old link may open the wrong page, because the sale type or mall of the product has changed. Replaces the wrong
   * page with the right one, and returns whether this was necessary.
   */
  function redirectIfWrongPage(): boolean {
    const correctPage = detailsRequest.data && findCorrectPage(detailsRequest.data.info, config, linkQuery)
    if (correctPage && isStillOnPage()) openPage(...correctPage, 'replace')
    return correctPage !== undefined
  }

  async function loadDetails() {
    if (detailsRequest.state !== 'loading') await detailsRequest.retry()
  }
  watch(
    () => detailsRequest.data,
    (details) => {
      if (!details || redirectIfWrongPage()) return
      product.showDetails(details)
      purchase.updateDetails(details)
    },
  )
  watch(
    () => detailsRequest.error,
    (error) => isDefinitiveReply(error) && dismissPage('网络错误或该商品已下架'),
  )

  let isStillOnPage = () => false
  let linkQuery: Query = {}
  onShow(() => void redirectIfWrongPage())
  onLoad((query = {}) => {
    isStillOnPage = trackCurrentPage()
    linkQuery = query
    sourceChannelId.value = query.channeltype ?? ''
    // the page first shows what the product card already contained, and loads the rest after the first frame
    if (product.id) afterNextFrame(loadDetails)
    else dismissPage(localized('没有找到这件商品', 'Product not found'))
  })

  if (config.closesPageWhenSaleEnds) {
    watch(
      () => product.details && getSecondsLeft(product.details.info, clock.now.value) <= 0,
      (hasEnded) => hasEnded && dismissPage('该商品已下架'),
    )
  }

  return { product, clock, gate, purchase, sourceChannelId, hasNoReply, loadDetails }
}

export type ProductPage = ReturnType<typeof useProductPage>
