import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { localized, textsFor } from '@/app/language'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { usePagedList, type Page } from '@/components/pagedList'
import { showApiError } from '@/domain/account/requireSignIn'
import { activityTexts } from '@/lang/activityTexts'
import { showConfirm, showEndOfListToast, showSuccessToast } from '@/utils/feedback'
import { formatLegacyPrice } from '@/utils/price'
import type { ApiReply } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { toMs } from '@/utils/time'
import { applyLatestBids } from './latestBids'
import { allKinds, getProductRoute, hasProductPages, getCardKind } from './productRoute'
import { SaleType, type ProductSummary } from './records'

type ProductFields = 'name' | 'picUrl' | 'saleType' | 'tradingPlatform' | 'brandId' | 'retailPrice'
type LotFields = 'startingPrice' | 'bidPrice' | 'bidCount' | 'endTime'

export interface FavoriteOrViewedProduct extends Pick<
  ProductSummary,
  ProductFields | LotFields | 'pointsPrice' | 'sTime' | 'eTime'
> {
  /** Id of the entry, not of the product. */
  id: number
  goodsId: number
  /** When the product was added to the favorites or to the browsing history. */
  addTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** `valueId` is the id of the product. */
    CollectList: {
      collectList: (Omit<FavoriteOrViewedProduct, 'goodsId'> & { valueId: number })[]
      totalPages: number
    }
    /** The products that the user has viewed recently. */
    FootprintList: { footprintList: FavoriteOrViewedProduct[]; totalPages: number }
  }
}

export interface HistoryOptions {
  load: (page: number) => Promise<Page<FavoriteOrViewedProduct>>
  remove: (entry: FavoriteOrViewedProduct) => Promise<ApiReply>
  /** Asks the user whether to remove the product. */
  confirmText: string
  removedText: string
  /** Shown when the user scrolls past the last entry. */
  endText: string
  lotEndedTextKey: 'auctionEnded' | 'biddingClosed'
}

type Texts = (typeof activityTexts)['zh']

/**
 * Groups consecutive rows that were added on the same day. New entries on the server move older ones to the next page, so
 * a row can appear on two pages. It is listed once.
 */
export function groupByDay(
  history: readonly FavoriteOrViewedProduct[],
): { title: string; rows: FavoriteOrViewedProduct[] }[] {
  const days: { title: string; rows: FavoriteOrViewedProduct[] }[] = []
  const listedIds = new Set<number>()
  for (const entry of history) {
    if (listedIds.has(entry.id)) continue
    listedIds.add(entry.id)
    const title = entry.addTime.split(' ')[0]
    if (days.at(-1)?.title !== title) days.push({ title, rows: [] })
    days.at(-1)!.rows.push(entry)
  }
  return days
}

interface FavoriteOrViewedProductView {
  currencySign?: string
  amount?: string
  unit?: string
  bidCountText?: string
  /** Shown instead of the price once the sale has ended. */
  endedText?: string
}

export function toFavoriteOrViewedProductView(
  entry: FavoriteOrViewedProduct,
  now: number,
  texts: Texts,
  lotEndedTextKey: HistoryOptions['lotEndedTextKey'],
): FavoriteOrViewedProductView {
  const hasPassed = (endTime?: string | null) => Boolean(endTime) && toMs(endTime) < now
  const toYuanText = (price?: number) => ({
    currencySign: '￥',
    amount: formatLegacyPrice(price, entry.goodsId),
  })
  switch (getCardKind(entry)) {
    case 'lot': {
      if (hasPassed(entry.endTime)) return { endedText: texts[lotEndedTextKey] }
      const { bidCount, bidPrice } = applyLatestBids({ ...entry, id: entry.goodsId })
      if (!bidCount) return toYuanText(entry.startingPrice)
      return {
        ...toYuanText(bidPrice),
        bidCountText: [texts.bid, bidCount, texts.times].join(localized('', ' ')),
      }
    }
    case 'groupBuy':
      if (hasPassed(entry.eTime)) return { endedText: texts.groupBuyEnded }
      return { amount: String(entry.pointsPrice ?? NaN), unit: `${texts.points} /${texts.priceUnit}` }
    case 'points':
      return { amount: formatLegacyPrice(entry.retailPrice), unit: texts.points }
    default:
      return toYuanText(entry.retailPrice)
  }
}

/** Opens the product's page. Does nothing if its mall has no product pages. */
export function openFavoriteOrViewedProduct(entry: FavoriteOrViewedProduct) {
  const { goodsId: id, saleType, tradingPlatform: mall } = entry
  if (saleType === SaleType.digital) return openPage('/zefDANFT/pages/zefDA-NFT/zefDA-NFT')
  const kind = allKinds[saleType] ?? 'fixed'
  if (kind === 'groupBuy' || kind === 'points' || hasProductPages(mall))
    openPage(...getProductRoute({ ...entry, id }, kind, mall))
}

/** State of the favorites and browsing history pages: products grouped by day, removable by a long press. */
export function useProductHistory(config: HistoryOptions) {
  const list = usePagedList((_, page) => config.load(page), { reloadsAllPages: true })
  const submission = useSubmit()
  let isLongPress = false

  const history = reactive({
    list,
    config,
    texts: textsFor(activityTexts),
    get now(): number {
      return serverNow()
    },

    onTouchStart() {
      isLongPress = false
    },
    /** Prevents the tap that ends a long press from hitting the dialog, which has opened below the finger. */
    onTouchEnd(event: Event) {
      if (isLongPress) event.preventDefault()
    },
    /** Ignores the tap that ends a long press, because that tap must not open the product. */
    onTap(entry: FavoriteOrViewedProduct) {
      if (!isLongPress) openFavoriteOrViewedProduct(entry)
    },
    onLongPress(entry: FavoriteOrViewedProduct) {
      isLongPress = true
      void submission.run(async () => {
        if (!(await showConfirm('', config.confirmText))) return
        const reply = await config.remove(entry)
        if (reply.errno !== 0) {
          showApiError(reply)
          // the product may have been removed on another device, or by an earlier request whose reply was lost
          return void list.reload()
        }
        showSuccessToast(config.removedText)
        // the list may have been loaded again while the dialog was open, so it can contain a copy of the entry
        for (const row of list.rows) if (row.id === entry.id) list.remove(row)
        void list.reload()
      })
    },
    openHome: () => openPage('/pages/first/first', {}, 'relaunch'),
  })
  onLoad(() => void list.reload())
  onReachBottom(() => (list.isComplete ? showEndOfListToast(config.endText) : void list.loadMore()))
  return history
}

export type ProductHistory = ReturnType<typeof useProductHistory>
