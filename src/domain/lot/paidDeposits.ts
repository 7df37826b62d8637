import { justPaid } from '../payment/justPaid'

/** A lot's id, or the id of an auction or card auction with its prefix. */
type DepositKey = number | `scene ${string}` | `card ${number}`

/** Deposits paid on this phone that the server may not have confirmed yet. */
export const paidDeposits = justPaid<DepositKey>('paidDeposits')
