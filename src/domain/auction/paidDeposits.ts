import { session } from '@/utils/session'
import { elapsed } from '@/utils/time'

/** The platform hears of a payment within so many ms, or it never will. */
const HEARSAY = 600_000

const paid = new Map<string, number>()
/** Of a lot its id, of a scene "scene" and its id, of a card's auction "card" and its id. */
type Place = number | `scene ${string}` | `card ${number}`
const keyOf = (place: Place) => `${session.user.userId} ${place}`

/** Deposits that the user has just paid on this phone: nobody is asked for them again while the platform does not know. */
export const paidDeposits = {
  add: (place: Place) => void paid.set(keyOf(place), elapsed()),
  has: (place: Place) => elapsed() - (paid.get(keyOf(place)) ?? -Infinity) < HEARSAY,
}
