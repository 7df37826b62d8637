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
  /** The next tap with the same key reuses the order. Missing if the order must not be reused. */
  purchaseKey?: string
  /** Server time at which the payment app was last opened. */
  openedAt?: number
  /**
   * `paid`: the payment app or the server has confirmed the payment. `unpaid`: the server had not received it when the
   * payment app was closed. Missing if the outcome is unknown.
   */
  outcome?: 'paid' | 'unpaid'
}

const attempts = dailyCache<Attempt>('paymentAttempts')
const keyOf = (kind: PaymentKind, id: PayableId) => `${session.user.userId} ${kind.name} ${id}`

export const findAttempt = (kind: PaymentKind, id: PayableId) => attempts.get(keyOf(kind, id))

/** Changes the attempt to pay for this id, or adds one. */
export const saveAttempt = (kind: PaymentKind, id: PayableId, changes: Omit<Attempt, 'id'>) =>
  attempts.set(keyOf(kind, id), { ...findAttempt(kind, id), id, ...changes })

export const findUnpaidOrder = (purchaseKey: string) =>
  attempts
    .entries()
    .map(([, attempt]) => attempt)
    .find((attempt) => attempt.purchaseKey === purchaseKey && attempt.outcome !== 'paid')

/** Whether the payment app was opened for this id, and its payment may still reach the server. */
export function mayStillArrive(kind: PaymentKind, id: PayableId): boolean {
  const { openedAt, outcome } = findAttempt(kind, id) ?? {}
  if (openedAt === undefined || serverNow() - openedAt > CONFIRMATION_TIMEOUT_MS) return false
  // the payment app never charges an order twice, so users need not be asked again after each cancelled payment
  return outcome !== 'unpaid' || Boolean(kind.hasNoOrder)
}
