import { session } from '@/utils/session'
import { dailyCache } from '@/utils/dailyCache'

/** A payment that the server has not received after this many ms will never arrive. */
export const CONFIRMATION_TIMEOUT = 600_000

/**
 * Remembers what the user has just paid for on this phone, even after a restart of the app, so that pages don't ask for
 * the same payment again before the server has confirmed it.
 */
export function createRecentPayments<Key extends string | number>(storageKey: string) {
  /** Time of each payment by the phone's clock. */
  const times = dailyCache<number>(storageKey)
  const storedKey = (key: Key) => `${session.user.userId} ${key}`
  return {
    add: (key: Key) => times.set(storedKey(key), Date.now()),
    has: (key: Key) => Math.abs(Date.now() - (times.get(storedKey(key)) ?? 0)) < CONFIRMATION_TIMEOUT,
  }
}
