import type { Page } from '@/components/pagedList'
import { toWinningBids } from '@/domain/cardResale/deals'
import { formatAmountDue } from '@/domain/cardResale/prices'
import { loadOrderPage } from '@/domain/order/fetchOrders'
import type { OrderLine, OrderSummary } from '@/domain/order/records'
import { Mall } from '@/domain/product/records'
import { fetchCollection } from '@/domain/series/collection'
import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { dataOrThrow, request } from '@/utils/request'
import { toMs } from '@/utils/time'

/** A purchase in the digital mall: an order, a collector card or a work of a series. */
export interface DigitalPurchase {
  picture: string
  name: string
  quantity?: number
  /** When a collectible or card was ordered, or a work of a series was paid for. */
  time: string
  /** Order or payment number. */
  orderNumber?: string
  price: number
  /** What the button does: pay, or open the purchased collectible, card or artwork. */
  button: 'pay' | 'collection' | 'card' | 'work'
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

/**
 * Loads all collector cards that the user has bought or won at auction, newest first. They can't be loaded page by page,
 * because the server pages the two kinds separately: an old auction would appear above newer purchases.
 */
async function loadCardPurchases() {
  const cardsRequest = request(apiTable.getSaleRecord, { page: 1, limit: 10000, transfer: 0 })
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
  // if the bids are unknown, the cards are shown without prices
  const winningBids = await toWinningBids(auction).catch(() => auction.map(() => NaN))
  const wonCards = auction.map(({ goodsPicUrl, goodsName, orderTime, goodsId }, index): DigitalPurchase => ({
    picture: goodsPicUrl,
    name: goodsName,
    quantity: 1,
    time: orderTime,
    price: Number(formatAmountDue(winningBids[index])),
    button: 'card',
    goodsId,
  }))
  const rows = [...boughtCards, ...wonCards].sort((a, b) => toMs(b.time) - toMs(a.time))
  return { rows, hasMore: false }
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
  if (tab === DigitalTab.cards) return loadCardPurchases()
  return tab === DigitalTab.series ? loadSeriesOrders() : loadDigitalOrders(tab, page)
}

/** Whether the user still owns a work of this series; `undefined` if the request failed. */
export const ownsWorkOfSeries = (seriesId?: number): Promise<boolean | undefined> =>
  withTimeout(fetchCollection()).then(
    (rows) => rows.some(({ id }) => id === seriesId),
    () => undefined,
  )
