import { dailyCache } from '@/utils/dailyCache'
import { session } from '@/utils/session'
import { CONFIRMATION_TIMEOUT_MS } from './attempts'

/** A lot id, or the id of an auction with the prefix `scene`, or of a card auction with the prefix `card`. */
type DepositKey = number | `scene ${string}` | `card ${number}`

/** When each deposit was paid, according to the phone's clock. */
const paymentTimes = dailyCache<number>('paidDeposits')
const toStoredKey = (key: DepositKey) => `${session.user.userId} ${key}`

/**
 * Deposits that were recently paid on this phone, so that pages don't ask for them again before the server has confirmed
 * the payment.
 */
export const paidDeposits = {
  add: (key: DepositKey) => paymentTimes.set(toStoredKey(key), Date.now()),
  has: (key: DepositKey) =>
    Math.abs(Date.now() - (paymentTimes.get(toStoredKey(key)) ?? 0)) < CONFIRMATION_TIMEOUT_MS,
}
