import type { Page } from '@/components/pagedList'
import { bidsOf } from '@/domain/cardResale/deals'
import { refundStatuses } from '@/domain/afterSale/calls'
import { dueText } from '@/domain/cardResale/prices'
import { Mall } from '@/domain/product/records'
import { loadCollection } from '@/domain/series/collection'
import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { dataOrThrow, request } from '@/utils/request'
import { toMs } from '@/utils/time'
import type { OrderLine, OrderRow } from './records'
import { askRows } from './rows'

const SIZE = 10

async function orderPage(
  query: { showType?: number; tradingType?: Mall },
  page: number,
): Promise<Page<OrderRow>> {
  const { data, totalPages } = await askRows({ ...query, page, size: SIZE })
  return { rows: data, more: page < totalPages }
}

/** The tabs of after-sale service, whose rows tell how the application stands. */
export const loadApplications = ({ showType }: { showType?: number }, page: number) =>
  orderPage({ showType }, page)

/** The tabs of art orders: all, to pay, to ship, to receive, to rate. */
export async function loadOrders({ showType }: { showType?: number }, page: number): Promise<Page<OrderRow>> {
  const [{ rows, more }, statuses] = await Promise.all([orderPage({ showType }, page), refundStatuses()])
  return { rows: rows.map((row) => ({ ...row, refundStatus: statuses.get(row.id) })), more }
}

/** One purchase of the digital section, whichever trade keeps it. */
export interface DigitalRow {
  picture: string
  name: string
  number?: number
  time?: string
  serial?: string
  price: number
  button?: 'pay' | 'collection' | 'card' | 'work'
  /** An order that can be paid or looked at. */
  order?: OrderRow
  goodsId?: number
  seriesId?: number
}

export const DigitalTab = { unpaid: 0, works: 1, cards: 2, series: 3 } as const

const ofOrder = (order: OrderRow, button: DigitalRow['button']): DigitalRow => {
  // one without goods keeps nobody from the others
  const { picUrl = '', goodsName = '', number, goodsId }: Partial<OrderLine> = order.goodsList[0] ?? {}
  const { addTime: time, orderSn: serial, actualPrice: price } = order
  return { picture: picUrl, name: goodsName, number, time, serial, price, button, order, goodsId }
}

async function digitalOrders(tab: number, page: number) {
  const isUnpaid = tab === DigitalTab.unpaid
  const { rows, more } = await orderPage({ showType: isUnpaid ? 1 : 9, tradingType: Mall.digital }, page)
  return { rows: rows.map((order) => ofOrder(order, isUnpaid ? 'pay' : 'collection')), more }
}

/** Cards that were bought, the newest first, and cards that were won. */
async function cardRecords(page: number) {
  const call = request(apiTable.getSaleRecord, { page, limit: SIZE, transfer: 0 })
  const { reserve, auction } = await dataOrThrow(call)
  const bought = reserve.map(({ pic, createTime, paySn, ...card }): DigitalRow => ({
    ...card,
    // collectors are paid with the platform's share on top, boxes are not
    price: card.type ? Number(dueText(card.price)) : card.price,
    picture: pic,
    time: createTime,
    serial: paySn,
    button: 'card',
  }))
  // nothing says which card was won, so there is none to open
  const bids = await bidsOf(auction)
  const won = auction.map(({ goodsPicUrl, goodsName }, place): DigitalRow => ({
    picture: goodsPicUrl,
    name: goodsName,
    price: Number(dueText(bids[place])),
  }))
  bought.sort((one, other) => toMs(other.time) - toMs(one.time))
  return {
    rows: [...bought, ...won],
    more: Math.max(reserve.length, auction.length) >= SIZE,
  }
}

async function seriesOrders() {
  const orders = await dataOrThrow(request(apiTable.seriesOrder, { page: 1, limit: 10000 }))
  const rows = orders.map(({ seriesPic, seriesName, payTime, orderSn, ...order }): DigitalRow => ({
    ...order,
    picture: seriesPic,
    name: seriesName,
    time: payTime,
    serial: orderSn,
    button: 'work',
  }))
  return { rows, more: false }
}

export function loadDigital({ tab = 0 }: { tab?: number }, page: number): Promise<Page<DigitalRow>> {
  if (tab === DigitalTab.cards) return cardRecords(page)
  return tab === DigitalTab.series ? seriesOrders() : digitalOrders(tab, page)
}

/** Whether the user still has a series work; nothing when the server does not say. */
export const holdsSeries = (seriesId?: number): Promise<boolean | undefined> =>
  withTimeout(loadCollection()).then(
    (rows) => rows.some(({ id }) => id === seriesId),
    () => undefined,
  )
