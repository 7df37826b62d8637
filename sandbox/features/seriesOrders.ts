import type { SeriesOrder } from '@/domain/order/records'
import { defineControls, defineEndpoints, requireUser } from '../core/endpoints'
import { createState, nextId, now, formatServerTime } from '../core/state'
import { yuan } from './products'
import { payable } from './order'
import { coverOf, type Series } from './seriesLedger'

/** Whatever is paid for copies: draws, works, consigned ones, and the fee of a gift. */
interface Purchase {
  id: number
  userId: number
  title: string
  series: Series
  number: number
  /** Fen. */
  amount: number
  time: number
  payTime?: number
  /** Whether it can still be had: nothing is held back for who has not paid. */
  isOpen: () => boolean
  deliver: () => void
  isGift?: boolean
}

/** Newest first. */
export const purchases = createState((): Purchase[] => [])

export function openPurchase(purchase: Omit<Purchase, 'id' | 'time'>, time = now()): number {
  const id = nextId()
  purchases.value.unshift({ ...purchase, id, time })
  return id
}

payable('seriesOrderId', (id, user) => {
  const purchase = purchases.value.find((one) => one.id === id && one.userId === user.id)
  if (!purchase || (!purchase.payTime && !purchase.isOpen())) return undefined
  return {
    title: purchase.title,
    amount: purchase.payTime ? 0 : purchase.amount,
    settle() {
      if (purchase.payTime || !purchase.isOpen()) return false
      purchase.payTime = now()
      purchase.deliver()
    },
  }
})

defineEndpoints({
  'series/order': requireUser(({ user, origin }): SeriesOrder[] =>
    purchases.value.flatMap(({ id, userId, series, number, amount, payTime, isGift }) =>
      payTime && userId === user.id && !isGift
        ? {
            seriesPic: coverOf(series, origin),
            seriesName: series.name,
            number,
            payTime: formatServerTime(payTime),
            orderSn: `${payTime}${id}`,
            price: yuan(amount),
            seriesId: series.id,
          }
        : [],
    ),
  ),
})

defineControls({
  /** All purchases of series works, paid or not. */
  seriesPurchases: () =>
    purchases.value.map(({ id, userId, title, amount, payTime }) => ({
      id,
      userId,
      title,
      amount,
      isPaid: payTime !== undefined,
    })),
})
