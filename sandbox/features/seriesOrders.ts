import type { SeriesOrder } from '@/domain/series/records'
import { defineControls, defineEndpoints, requireUser } from '../core/endpoints'
import { createState, nextId, now, formatServerTime } from '../core/state'
import { toYuan } from './products'
import { definePayable } from './order'
import { getCoverUrl, type Series } from './seriesLedger'

/**
 * A purchase of numbered copies of digital works, from the platform or from another user. It can also be the fee that
 * a user pays for giving away a copy.
 */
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
  time: number
  payTime?: number
  /** Whether the copies are still available. They are not reserved before the payment. */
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
  if (!purchase) return undefined
  // the server does not notice that a gift was cancelled until the giver pays, so the app must not reuse its order
  if (!purchase.payTime && !purchase.isGift && !purchase.isAvailable()) return undefined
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
  /** Includes unpaid purchases. */
  listSeriesPurchases: () =>
    purchases.value.map(({ id, userId, title, amount, payTime }) => ({
      id,
      userId,
      title,
      amount,
      isPaid: payTime !== undefined,
    })),
})
