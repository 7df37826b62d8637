import { session } from '@/utils/session'
import { stored } from '@/utils/stored'

/** Money that has not reached the platform after this many ms never will. */
export const CONFIRMATION_TIMEOUT = 600_000

/**
 * Remembers what the user has just paid for on this phone, even after a restart of the app. The user is not asked to
 * pay again while the platform has yet to confirm the payment.
 */
export function justPaid<Key extends string | number>(storageKey: string) {
  /** Time of each payment by the phone's clock. */
  const times = stored<number>(storageKey)
  const storedKey = (key: Key) => `${session.user.userId} ${key}`
  return {
    add: (key: Key) => times.set(storedKey(key), Date.now()),
    has: (key: Key) => Math.abs(Date.now() - (times.get(storedKey(key)) ?? 0)) < CONFIRMATION_TIMEOUT,
  }
}
