import type { OrderRow } from './records'

const KEY = 'refundGoodsInfo'

/** The order that the user has tapped: the pages of its after-sale service read it. */
export const keepOrder = (order: OrderRow) => uni.setStorageSync(KEY, order)

/** With an id only when it is that order. */
export function keptOrder(id?: string | number): OrderRow | undefined {
  const order = (uni.getStorageSync(KEY) || undefined) as OrderRow | undefined
  return id === undefined || String(order?.id) === String(id) ? order : undefined
}
