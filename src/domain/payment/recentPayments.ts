import { session } from '@/utils/session'
import { dailyCache } from '@/utils/dailyCache'

/** If the server has not received a payment after this many ms, the payment will never arrive. */
export const CONFIRMATION_TIMEOUT_MS = 600_000

/**
 * Remembers what the user has just paid for on this phone, even after a restart of the app, so that pages don't ask for
 * the same payment again before the server has confirmed it.
 */
export function createRecentPayments<Key extends string | number>(storageKey: string) {
  /** Time of each payment by the phone's clock. */
  const paymentTimes = dailyCache<number>(storageKey)
  const toStoredKey = (key: Key) => `${session.user.userId} ${key}`
  return {
    add: (key: Key) => paymentTimes.set(toStoredKey(key), Date.now()),
    has: (key: Key) =>
      Math.abs(Date.now() - (paymentTimes.get(toStoredKey(key)) ?? 0)) < CONFIRMATION_TIMEOUT_MS,
  }
}
