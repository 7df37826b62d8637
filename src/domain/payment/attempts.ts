/**
 * Attempts to pay that this phone remembers for a day, even after a restart of the app or a sign-out. They have two
 * purposes: the next tap reuses the unpaid order, and the user is asked before the payment app opens again while an
 * earlier payment for the same thing may still arrive.
 */
import { dailyCache } from '@/utils/dailyCache'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import type { PayableId, PaymentKind } from './kinds'

/** If the server has not received a payment after this many ms, the payment will never arrive. */
export const CONFIRMATION_TIMEOUT_MS = 600_000

interface Attempt {
  id: PayableId
  /** Equal for all orders that were placed for the same purchase. Missing if the user can find them in the order list. */
  purchaseKey?: string
  /** The next tap reuses the order if this price is still displayed. Missing if the order must not be reused. */
  reusablePrice?: number
  /** Server time at which the payment app was last opened. */
  openedAt?: number
  /**
   * `paid`: the payment app or the server has confirmed the payment. `unpaid`: the server had not received it when the
   * payment app was closed. Missing if the outcome is unknown.
   */
  outcome?: 'paid' | 'unpaid'
}

const attempts = dailyCache<Attempt>('paymentAttempts')
const getAttemptKey = (kind: PaymentKind, id: PayableId) => `${session.user.userId} ${kind.name} ${id}`

export const findAttempt = (kind: PaymentKind, id: PayableId) => attempts.get(getAttemptKey(kind, id))

/** Changes the attempt to pay for this id, or adds one. */
export const saveAttempt = (kind: PaymentKind, id: PayableId, changes: Omit<Attempt, 'id'>) =>
  attempts.set(getAttemptKey(kind, id), { ...findAttempt(kind, id), id, ...changes })

export const findUnpaidOrders = (purchaseKey: string) =>
  attempts
    .entries()
    .map(([, attempt]) => attempt)
    .filter((attempt) => attempt.purchaseKey === purchaseKey && attempt.outcome !== 'paid')

/** Whether the payment app was opened so recently that the payment may still reach the server. */
export const wasOpenedRecently = ({ openedAt }: Pick<Attempt, 'openedAt'>) =>
  openedAt !== undefined && serverNow() - openedAt <= CONFIRMATION_TIMEOUT_MS

/** Whether the payment app was opened for this id, and its payment may still reach the server. */
export function mayStillArrive(kind: PaymentKind, id: PayableId): boolean {
  const attempt = findAttempt(kind, id)
  if (!attempt || !wasOpenedRecently(attempt)) return false
  // the payment app never charges an order twice, so users need not be asked again after each cancelled payment
  return attempt.outcome !== 'unpaid' || Boolean(kind.hasNoOrder)
}
