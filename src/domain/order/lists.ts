import type { Page } from '@/components/pagedList'
import { toWinningBids } from '@/domain/cardResale/deals'
import { fetchRefundStatuses } from '@/domain/afterSale/refunds'
import { formatAmountDue } from '@/domain/cardResale/prices'
import { Mall } from '@/domain/product/records'
import { fetchCollection } from '@/domain/series/collection'
import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { dataOrThrow, request } from '@/utils/request'
import { toMs } from '@/utils/time'
import type { OrderLine, OrderSummary } from './records'
import { fetchOrderPage } from './fetchOrders'

const PAGE_SIZE = 10

async function loadOrderPage(
  query: { showType?: number; tradingType?: Mall },
  page: number,
): Promise<Page<OrderSummary>> {
  const { data, totalPages } = await fetchOrderPage({ ...query, page, size: PAGE_SIZE })
  return { rows: data, hasMore: page < totalPages }
}

/** Loads a tab of after-sale service. Its rows contain the refund statuses, unlike those of the order list. */
export const loadRefundOrders = ({ showType }: { showType?: number }, page: number) =>
  loadOrderPage({ showType }, page)

/** Loads a tab of the order list: all, to pay, to ship, to receive, to review. Adds the refund statuses. */
export async function loadOrders(
  { showType }: { showType?: number },
  page: number,
): Promise<Page<OrderSummary>> {
  const [{ rows, hasMore }, statuses] = await Promise.all([
    loadOrderPage({ showType }, page),
    fetchRefundStatuses(),
  ])
  return { rows: rows.map((row) => ({ ...row, refundStatus: statuses.get(row.id) })), hasMore }
}

/** A purchase in the digital mall: an order, a collector card or a work of a series. */
export interface DigitalPurchase {
  picture: string
  name: string
  number?: number
  /** When the order was placed or paid. */
  time?: string
  /** Order or payment number. */
  serial?: string
  price: number
  /** What the button of the row does: pay, or open the purchase. */
  button?: 'pay' | 'collection' | 'card' | 'work'
  /** Missing for cards and series, which are not stored as orders. */
  order?: OrderSummary
  goodsId?: number
  seriesId?: number
}

export const DigitalTab = { unpaid: 0, works: 1, cards: 2, series: 3 } as const

const toDigitalPurchase = (order: OrderSummary, button: DigitalPurchase['button']): DigitalPurchase => {
  // an order without lines must not break the whole list
  const { picUrl = '', goodsName = '', number, goodsId }: Partial<OrderLine> = order.goodsList[0] ?? {}
  const { addTime: time, orderSn: serial, actualPrice: price } = order
  return { picture: picUrl, name: goodsName, number, time, serial, price, button, order, goodsId }
}

async function loadDigitalOrders(tab: number, page: number) {
  const isUnpaid = tab === DigitalTab.unpaid
  const { rows, hasMore } = await loadOrderPage(
    { showType: isUnpaid ? 1 : 9, tradingType: Mall.digital },
    page,
  )
  return { rows: rows.map((order) => toDigitalPurchase(order, isUnpaid ? 'pay' : 'collection')), hasMore }
}

/** Loads the user's collector cards: first those that were bought, newest first, then those won at auction. */
async function loadCardPurchases(page: number) {
  const call = request(apiTable.getSaleRecord, { page, limit: PAGE_SIZE, transfer: 0 })
  const { reserve, auction } = await dataOrThrow(call)
  const boughtCards = reserve.map(({ pic, createTime, paySn, ...card }): DigitalPurchase => ({
    ...card,
    // for cards bought from other users, the commission is added to the price; for sealed boxes it isn't
    price: card.type ? Number(formatAmountDue(card.price)) : card.price,
    picture: pic,
    time: createTime,
    serial: paySn,
    button: 'card',
  }))
  // the reply doesn't contain the id of a won card, so these rows have no button
  const winningBids = await toWinningBids(auction)
  const wonCards = auction.map(({ goodsPicUrl, goodsName }, index): DigitalPurchase => ({
    picture: goodsPicUrl,
    name: goodsName,
    price: Number(formatAmountDue(winningBids[index])),
  }))
  boughtCards.sort((a, b) => toMs(b.time) - toMs(a.time))
  return {
    rows: [...boughtCards, ...wonCards],
    hasMore: Math.max(reserve.length, auction.length) >= PAGE_SIZE,
  }
}

async function loadSeriesOrders() {
  const orders = await dataOrThrow(request(apiTable.seriesOrder, { page: 1, limit: 10000 }))
  const rows = orders.map(({ seriesPic, seriesName, payTime, orderSn, ...order }): DigitalPurchase => ({
    ...order,
    picture: seriesPic,
    name: seriesName,
    time: payTime,
    serial: orderSn,
    button: 'work',
  }))
  return { rows, hasMore: false }
}

export function loadDigitalPurchases(
  { tab = 0 }: { tab?: number },
  page: number,
): Promise<Page<DigitalPurchase>> {
  if (tab === DigitalTab.cards) return loadCardPurchases(page)
  return tab === DigitalTab.series ? loadSeriesOrders() : loadDigitalOrders(tab, page)
}

/** Whether the user still owns a work of this series; `undefined` if the request failed. */
export const ownsSeries = (seriesId?: number): Promise<boolean | undefined> =>
  withTimeout(fetchCollection()).then(
    (rows) => rows.some(({ id }) => id === seriesId),
    () => undefined,
  )
