import type { SeriesOrder } from '@/domain/order/records'
import { defineControls, defineEndpoints, requireUser } from '../core/endpoints'
import { createState, nextId, now, formatServerTime } from '../core/state'
import { toYuan } from './products'
import { definePayable } from './order'
import { getCoverUrl, type Series } from './seriesLedger'

/** A purchase of copies: a draw, a chosen work, a consigned copy, or the transfer fee of a gift. */
interface Purchase {
  id: number
  userId: number
  /** What the user pays for, as displayed in the payment app. */
  title: string
  series: Series
  /** Number of copies. */
  number: number
  /** In fen. */
  amount: number
  /** When the purchase was created. */
  time: number
  payTime?: number
  /** Whether the copies are still available. Unpaid purchases don't reserve them. */
  isAvailable: () => boolean
  /** Gives the copies to the new owner, after the payment. */
  deliver: () => void
  /** Whether the user pays the transfer fee for a gift. */
  isGift?: boolean
}

/** Paid and unpaid purchases, newest first. */
export const purchases = createState((): Purchase[] => [])

export function createPurchase(purchase: Omit<Purchase, 'id' | 'time'>, time = now()): number {
  const id = nextId()
  purchases.value.unshift({ ...purchase, id, time })
  return id
}

definePayable('seriesOrderId', (id, user) => {
  const purchase = purchases.value.find((purchase) => purchase.id === id && purchase.userId === user.id)
  if (!purchase || (!purchase.payTime && !purchase.isAvailable())) return undefined
  return {
    title: purchase.title,
    amount: purchase.payTime ? 0 : purchase.amount,
    settle() {
      if (purchase.payTime || !purchase.isAvailable()) return false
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
            seriesPic: getCoverUrl(series, origin),
            seriesName: series.name,
            number,
            payTime: formatServerTime(payTime),
            orderSn: `${payTime}${id}`,
            price: toYuan(amount),
            seriesId: series.id,
          }
        : [],
    ),
  ),
})

defineControls({
  /** All purchases of series works, including unpaid ones. */
  listSeriesPurchases: () =>
    purchases.value.map(({ id, userId, title, amount, payTime }) => ({
      id,
      userId,
      title,
      amount,
      isPaid: payTime !== undefined,
    })),
})
