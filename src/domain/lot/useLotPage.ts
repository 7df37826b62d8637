import { onLoad, onPageScroll } from '@dcloudio/uni-app'
import { ref, shallowReactive, watch } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage, type Query } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { useBuyGate } from '@/domain/account/buyGate'
import { toApiError, trackEvent } from '@/utils/request'
import { useProductDetails } from '../product/detail/useProductDetails'
import { rememberBids } from '../product/latestBids'
import { findCorrectPage } from '../product/productRoute'
import { SaleType } from '../product/records'
import type { LotPageConfig } from './lotPageConfig'
import { useBidding } from './useBidding'
import { useLotFeed } from './useLotFeed'

/** If the page is scrolled down further than this, the panel with the latest bids expands. */
const PANEL_EXPANDS_AT_PX = 800

/** Registers page lifecycle hooks, so it must be called in the `setup` of the page itself. */
export function useLotPage(config: LotPageConfig) {
  const product = useProductDetails<LotPageConfig>(config)
  const feed = useLotFeed(product)
  const gate = useBuyGate()
  const bidding = useBidding(product, feed, gate)
  const { lot } = feed

  /** The page's query parameters: the lot and, in some links, its auction and the user who shared the link. */
  let openingQuery: Query = {}
  /** Loads the details when the page opens, and provides the loading and error states for the page. */
  const details = useAsyncData(async () => {
    if (!product.id) return undefined
    const isStillOnPage = trackCurrentPage()
    const reply = await feed.loadDetails()
    if (reply?.errno !== 0) throw toApiError(reply)
    const { auction_info, info } = reply.data
    // the link may have led to the wrong page, for example if the product is not sold at auction
    const correctPage = findCorrectPage(
      auction_info ? { ...info, saleType: SaleType.auction } : info,
      config,
      openingQuery,
    )
    if (!correctPage) return auction_info && reply.data
    if (isStillOnPage()) openPage(...correctPage, 'replace')
    return undefined
  })

  /** False if the page shows only the product, without price, bids and buttons. */
  const showsAuction = ref(true)
  onLoad((query = {}) => {
    openingQuery = query
    if (query.sixCate && config.allowsViewOnly) showsAuction.value = false
    void details.retry()
  })

  const bidPanel = shallowReactive({
    isCollapsed: true,
    collapse() {
      trackEvent('功能相关', '收起出价浮窗', 'Click', 'detailspage_bidlist_click', product.name)
      bidPanel.isCollapsed = true
    },
    expand() {
      bidPanel.isCollapsed = false
    },
  })
  let scrollTop = 0
  onPageScroll((event) => {
    scrollTop = event.scrollTop
    bidPanel.isCollapsed = scrollTop <= PANEL_EXPANDS_AT_PX || !lot.value.bids.length
  })
  watch(
    () => lot.value.bids[0]?.id,
    () => {
      if (scrollTop > PANEL_EXPANDS_AT_PX) bidPanel.isCollapsed = false
    },
  )
  // updates the lot's card in the product list to which the user returns
  watch(lot, ({ currentPrice, bidCount }) => {
    if (bidCount) rememberBids(product.id, { bidPrice: currentPrice, bidCount })
  })

  return { product, details, feed, gate, bidding, bidPanel, showsAuction }
}

export type LotPage = ReturnType<typeof useLotPage>
