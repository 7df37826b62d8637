import { session } from '@/utils/session'
import { stored } from '@/utils/stored'

/** The platform hears of a payment within so many ms, or it never will. */
const HEARSAY = 600_000

/** Of a lot its id, of a scene "scene" and its id, of a card's auction "card" and its id. */
type Place = number | `scene ${string}` | `card ${number}`
const keyOf = (place: Place) => `${session.user.userId} ${place}`

/** When each was paid, by the phone's clock. */
const times = stored<number>('paidDeposits')

/**
 * Deposits that the user has just paid on this phone: nobody is asked for them again while the platform does not
 * know, also after a new start of the app.
 */
export const paidDeposits = {
  add: (place: Place) => times.set(keyOf(place), Date.now()),
  has: (place: Place) => Math.abs(Date.now() - (times.get(keyOf(place)) ?? 0)) < HEARSAY,
}
