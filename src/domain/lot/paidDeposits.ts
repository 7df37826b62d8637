import { createRecentPayments } from '../payment/recentPayments'

/** The id of a lot, or the id of an auction or card auction after a prefix. */
type DepositKey = number | `scene ${string}` | `card ${number}`

/** Deposits that were recently paid on this phone. The server may not have confirmed them yet. */
export const paidDeposits = createRecentPayments<DepositKey>('paidDeposits')
