import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { localized, textsFor } from '@/app/language'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { usePagedList, type Page } from '@/components/pagedList'
import { showApiError } from '@/domain/account/requireSignIn'
import { joinInfo } from '@/lang/joinInfo'
import { showConfirm, showToast } from '@/utils/feedback'
import { alternativePriceFormat } from '@/utils/price'
import type { ApiReply } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { toMs } from '@/utils/time'
import { everyKind, productRoute, hasPages, cardKindOf } from './productRoute'
import { SaleType, type ProductSummary } from './records'

type Met = 'name' | 'picUrl' | 'saleType' | 'tradingPlatform' | 'brandId' | 'retailPrice'
type MetLot = 'startingPrice' | 'bidPrice' | 'bidCount' | 'endTime'

/** A goods that the user has met: collected, or looked at. */
export interface HistoryRow extends Pick<ProductSummary, Met | MetLot | 'pointsPrice' | 'sTime' | 'eTime'> {
  /** Of the entry, not of the goods. */
  id: number
  goodsId: number
  addTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    CollectList: { collectList: (Omit<HistoryRow, 'goodsId'> & { valueId: number })[]; totalPages: number }
    FootprintList: { footprintList: HistoryRow[]; totalPages: number }
  }
}

const { priceToLocaleString } = alternativePriceFormat

export interface HistoryOptions {
  load: (page: number) => Promise<Page<HistoryRow>>
  remove: (row: HistoryRow) => Promise<ApiReply>
  question: string
  removed: string
  /** Said at the bottom when nothing is left. */
  end: string
  lotEnded: 'auctionover' | 'auctionclosed'
}

type Lang = (typeof joinInfo)['zh']

/** Rows under the days on which the user met them, in the order that they came. */
export function byDay(rows: readonly HistoryRow[]): { title: string; details: HistoryRow[] }[] {
  const days: { title: string; details: HistoryRow[] }[] = []
  for (const row of rows) {
    const title = row.addTime.split(' ')[0]
    if (days.at(-1)?.title !== title) days.push({ title, details: [] })
    days.at(-1)!.details.push(row)
  }
  return days
}

interface MetFace {
  sign?: string
  amount?: string
  unit?: string
  bids?: string
  /** It is over: no price. */
  ended?: string
}

/** What a card says besides picture and name. */
export function toHistoryView(
  row: HistoryRow,
  openedAt: number,
  texts: Lang,
  lotEnded: HistoryOptions['lotEnded'],
): MetFace {
  const isOver = (end?: string | null) => Boolean(end) && toMs(end) < openedAt
  const yuan = (price?: number) => ({
    sign: '￥',
    amount: priceToLocaleString(price, row.brandId, row.goodsId),
  })
  switch (cardKindOf(row)) {
    case 'lot':
      if (isOver(row.endTime)) return { ended: texts[lotEnded] }
      if (!row.bidCount) return yuan(row.startingPrice)
      return { ...yuan(row.bidPrice), bids: [texts.bid, row.bidCount, texts.once].join(localized('', ' ')) }
    case 'groupBuy':
      if (isOver(row.eTime)) return { ended: texts.offer }
      return { amount: String(row.pointsPrice ?? NaN), unit: `${texts.integral} /${texts.sheet}` }
    case 'points':
      return { amount: priceToLocaleString(row.retailPrice), unit: texts.integral }
    default:
      return yuan(row.retailPrice)
  }
}

/** The page of a goods by its sale and its mall; of some there is none. */
export function openHistoryRow(row: HistoryRow) {
  const { goodsId: id, saleType, tradingPlatform: mall } = row
  if (saleType === SaleType.digital) return openPage('/zefDANFT/pages/zefDA-NFT/zefDA-NFT')
  const kind = everyKind[saleType] ?? 'fixed'
  if (kind === 'groupBuy' || kind === 'points' || hasPages(mall))
    openPage(...productRoute({ ...row, id }, kind, mall))
}

/** A finger that rests on a card for longer wants to remove it. */
const LONG_PRESS = 350

/** A page of goods that the user has met, day by day. */
export function useProductHistory(form: HistoryOptions) {
  const list = usePagedList<HistoryRow>((_, page) => form.load(page))
  const submit = useSubmit()
  let start = 0
  let end = 0

  const met = reactive({
    list,
    form,
    texts: textsFor(joinInfo),
    get openedAt(): number {
      return serverNow()
    },

    touchStartFun({ timeStamp }: { timeStamp: number }) {
      start = timeStamp
    },
    touchEndFun({ timeStamp }: { timeStamp: number }) {
      end = timeStamp
    },
    deleteItem(row: HistoryRow) {
      if (end - start <= LONG_PRESS) return openHistoryRow(row)
      void submit.run(async () => {
        if (!(await showConfirm('', form.question))) return
        const reply = await form.remove(row)
        if (reply.errno !== 0) {
          showApiError(reply)
          // it may have gone from another phone, or by a call whose answer was lost
          return void list.reload()
        }
        uni.showToast({ title: form.removed, icon: 'success', duration: 2000 })
        list.remove(row)
        void list.reload()
      })
    },
    gotoIndex: () => openPage('/pages/first/first', {}, 'relaunch'),
  })
  onLoad(() => void list.reload())
  onReachBottom(() => (list.ended ? showToast(form.end) : void list.next()))
  return met
}

export type ProductHistory = ReturnType<typeof useProductHistory>
