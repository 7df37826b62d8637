import { createRecentPayments } from '../payment/recentPayments'

/** The id of a lot, of an auction (after `scene`) or of a card auction (after `card`). */
type DepositKey = number | `scene ${string}` | `card ${number}`

/** Deposits that were recently paid on this phone. The server may not have confirmed them yet. */
export const paidDeposits = createRecentPayments<DepositKey>('paidDeposits')
