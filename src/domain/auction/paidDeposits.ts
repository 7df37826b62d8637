import { session } from '@/utils/session'
import { elapsed } from '@/utils/time'

/** The platform hears of a payment within so many ms, or it never will. */
const HEARSAY = 600_000

const paid = new Map<string, number>()
const keyOf = (id: number) => `${session.user.userId} ${id}`

/** Deposits that the user has just paid on this phone: nobody is asked for them again while the platform does not know. */
export const paidDeposits = {
  add: (id: number) => void paid.set(keyOf(id), elapsed()),
  has: (id: number) => elapsed() - (paid.get(keyOf(id)) ?? -Infinity) < HEARSAY,
}
