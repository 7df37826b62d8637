import { justPaid } from '../payment/justPaid'

/** Of a lot its id, of a scene "scene" and its id, of a card's auction "card" and its id. */
type Place = number | `scene ${string}` | `card ${number}`

export const paidDeposits = justPaid<Place>('paidDeposits')
