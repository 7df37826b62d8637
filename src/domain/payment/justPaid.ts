import { session } from '@/utils/session'
import { dailyCache } from '@/utils/dailyCache'

/** Money that has not reached the platform after this many ms never will. */
export const CONFIRMATION_TIMEOUT = 600_000

/**
 * What the user has just paid on this phone: nobody is asked for the money again while the platform does not know,
 * also after a new start of the app.
 */
export function justPaid<Thing extends string | number>(storageKey: string) {
  /** When each was paid, by the phone's clock. */
  const times = dailyCache<number>(storageKey)
  const keyOf = (thing: Thing) => `${session.user.userId} ${thing}`
  return {
    add: (thing: Thing) => times.set(keyOf(thing), Date.now()),
    has: (thing: Thing) => Math.abs(Date.now() - (times.get(keyOf(thing)) ?? 0)) < CONFIRMATION_TIMEOUT,
  }
}
