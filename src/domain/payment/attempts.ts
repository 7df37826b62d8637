/**
 * Attempts to pay that this phone remembers for a day, even after a restart of the app or a sign-out. They have two
 * purposes: the next tap reuses the unpaid order, and the user is asked before the payment app opens again while an
 * earlier payment for the same thing may still arrive.
 */
import { dailyCache } from '@/utils/dailyCache'
import { isSameId } from '@/utils/ids'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import type { PayableId, PaymentKind } from './kinds'

/** A payment that the server has not received this long after the payment app was opened will never arrive. */
export const CONFIRMATION_TIMEOUT_MS = 600_000

interface Attempt {
  id: PayableId
  /**
   * Identifies what the user buys, so that the next tap finds the orders that earlier taps have placed for it. Missing
   * for orders in the order list, because the user can pay or cancel them there, and for payments without an order.
   */
  purchaseKey?: string
  /** The next tap reuses the order if this price is still displayed. Missing if the order must not be reused. */
  reusablePrice?: number
  /** Server time at which the payment app was last opened. */
  openedAt?: number
  /**
   * `reported`: the payment app has reported success, but the server may not have received the payment yet. `paid`: the
   * server has received it. `cancelled`: the payment app has reported that the user cancelled. Missing if the outcome is
   * unknown.
   */
  outcome?: 'reported' | 'paid' | 'cancelled'
  /** The orders that are paid together, if `id` is the common id of the orders of several sellers. */
  orderIds?: PayableId[]
}

const attempts = dailyCache<Attempt>('paymentAttempts')
const getAttemptKey = (kind: PaymentKind, id: PayableId) => `${session.user.userId} ${kind.name} ${id}`

export const findAttempt = (kind: PaymentKind, id: PayableId) => attempts.get(getAttemptKey(kind, id))

/** Changes the attempt to pay for this id, or adds one. */
export const saveAttempt = (kind: PaymentKind, id: PayableId, changes: Omit<Attempt, 'id'>) =>
  attempts.set(getAttemptKey(kind, id), { ...findAttempt(kind, id), id, ...changes })

/** Returns the orders for a purchase whose payment the server has not confirmed. */
export const findUnsettledOrders = (purchaseKey: string) =>
  attempts
    .entries()
    .map(([, attempt]) => attempt)
    .filter((attempt) => attempt.purchaseKey === purchaseKey && attempt.outcome !== 'paid')

/** Whether nothing was paid for this id on this phone, because the payment app has never opened for it. */
export function isKnownAsUnpaid(kind: PaymentKind, id: PayableId): boolean {
  const attempt = findAttempt(kind, id)
  return attempt !== undefined && !attempt.openedAt && !mayStillArrive(kind, id)
}

/** Whether this payment may still reach the server, because the payment app was recently opened for it. */
export const mayArrive = ({ openedAt, outcome }: Attempt) =>
  outcome !== 'cancelled' && openedAt !== undefined && serverNow() - openedAt <= CONFIRMATION_TIMEOUT_MS

/** Whether a payment for this id, alone or with others, may still reach the server. */
export const mayStillArrive = (kind: PaymentKind, id: PayableId): boolean =>
  attempts
    .entries()
    .some(
      ([key, attempt]) =>
        key === getAttemptKey(kind, attempt.id) &&
        [attempt.id, ...(attempt.orderIds ?? [])].some((paidId) => isSameId(paidId, id)) &&
        mayArrive(attempt),
    )
