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

/** Loads a page of the orders in a tab of the order list or of after-sale service, see `ShowType`. */
async function loadOrderPage(
  query: { showType?: number; tradingType?: Mall },
  page: number,
): Promise<Page<OrderSummary>> {
  const { data, totalPages } = await fetchOrderPage({ ...query, page, size: PAGE_SIZE })
  return { rows: data, hasMore: page < totalPages }
}

/**
 * Loads the orders in a tab of after-sale service. In these tabs, the server includes the refund status of each order.
 */
export const loadRefundOrders = ({ showType }: { showType?: number }, page: number) =>
  loadOrderPage({ showType }, page)

/**
 * Loads the orders in a tab of the order list: all, to pay, to ship, to receive or to review. The server returns these
 * orders without their refund statuses, which are therefore added from the tabs of after-sale service.
 */
export async function loadOrders(
  { showType }: { showType?: number },
  page: number,
): Promise<Page<OrderSummary>> {
  const [{ rows, hasMore }, refundStatuses] = await Promise.all([
    loadOrderPage({ showType }, page),
    fetchRefundStatuses(),
  ])
  return { rows: rows.map((row) => ({ ...row, refundStatus: refundStatuses.get(row.id) })), hasMore }
}

/** A purchase in the digital mall: an order, a collector card or a work of a series. */
export interface DigitalPurchase {
  picture: string
  name: string
  quantity?: number
  /** When the order was placed or paid. */
  time?: string
  /** Order or payment number. */
  orderNumber?: string
  price: number
  /** What the button does: pay, or open the purchased collectible, card or artwork. */
  button?: 'pay' | 'collection' | 'card' | 'work'
  /** Missing for cards and series, which are not stored as orders. */
  order?: OrderSummary
  goodsId?: number
  seriesId?: number
}

export const DigitalTab = { unpaid: 0, works: 1, cards: 2, series: 3 } as const

const toDigitalPurchase = (order: OrderSummary, button: DigitalPurchase['button']): DigitalPurchase => {
  // the default values keep the list working if the server returns an order without lines
  const {
    picUrl = '',
    goodsName = '',
    number: quantity,
    goodsId,
  }: Partial<OrderLine> = order.goodsList[0] ?? {}
  const { addTime: time, orderSn: orderNumber, actualPrice: price } = order
  return { picture: picUrl, name: goodsName, quantity, time, orderNumber, price, button, order, goodsId }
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
  const cardsRequest = request(apiTable.getSaleRecord, { page, limit: PAGE_SIZE, transfer: 0 })
  const { reserve, auction } = await dataOrThrow(cardsRequest)
  const boughtCards = reserve.map(({ pic, number, createTime, paySn, ...card }): DigitalPurchase => ({
    ...card,
    // Cards bought from other users cost the price plus a commission. Sealed boxes, which have no `type`, cost only the
    // price.
    price: card.type ? Number(formatAmountDue(card.price)) : card.price,
    picture: pic,
    quantity: number,
    time: createTime,
    orderNumber: paySn,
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
  const rows = orders.map(
    ({ seriesPic, seriesName, number, payTime, orderSn, ...order }): DigitalPurchase => ({
      ...order,
      picture: seriesPic,
      name: seriesName,
      quantity: number,
      time: payTime,
      orderNumber: orderSn,
      button: 'work',
    }),
  )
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
