/**
 * Finds a payment in the user's purchase or deposit history.
 *
 * The rows of a history have an amount and a time, but name no order. So payments of the same amount look alike, and
 * a payment is there only if the history has more of them than the user's other payments explain.
 */
import { toCents, type Amount } from '@/utils/money'
import { toMs } from '@/utils/time'
import { configOf } from './kinds'
import type { PendingPayment } from './pendingPayments'

const MINUTE = 60_000
/** By how much the phone may misjudge the server's time. */
const CLOCK_ERROR = 15_000

/** The latest time that a timestamp can mean: some servers cut off the seconds. */
const latest = (time: number) => time + (time % MINUTE ? 0 : MINUTE) + CLOCK_ERROR

const isEqual = (one: { amount: Amount }, other: { amount: Amount }) =>
  toCents(one.amount) === toCents(other.amount)

/** Payments whose rows may be mistaken for that of `payment`, and the time since which they all were made. */
function findRivals(payment: PendingPayment, payments: readonly PendingPayment[]) {
  const rivals: PendingPayment[] = []
  let { firstOpenedAt: since = 0 } = payment
  const endOf = ({ confirmedAt = Number.MAX_SAFE_INTEGER }: PendingPayment) => confirmedAt
  // the latest first: each rival can move `since` back, and so add earlier ones
  for (const other of [...payments].sort((one, other) => endOf(other) - endOf(one))) {
    const { kind, state, firstOpenedAt } = other
    if (kind !== payment.kind || state === 'ordered' || !firstOpenedAt || !isEqual(other, payment)) continue
    if (endOf(other) + MINUTE + CLOCK_ERROR < since) break
    rivals.push(other)
    since = Math.min(since, firstOpenedAt)
  }
  return { rivals, since }
}

/** Of two equal payments, the one that more probably was successful. */
const isMoreLikely = (one: PendingPayment, other: PendingPayment) =>
  (one.state === 'unconfirmed') === (other.state === 'unconfirmed')
    ? (one.openedAt ?? 0) > (other.openedAt ?? 0)
    : one.state === 'unconfirmed'

/**
 * Whether the history contains `payment`. Rejects while that is uncertain; once no more money can arrive, the most
 * likely of the equal payments gets the row.
 *
 * `findOthers` returns the user's other payments, including confirmed ones.
 */
export async function isInHistory(
  payment: PendingPayment,
  findOthers: () => readonly PendingPayment[],
  mayStillArrive: (payment: PendingPayment) => unknown,
): Promise<boolean> {
  const { isPaid, loadHistory, url } = configOf(payment.kind)
  const loadTimes = async () =>
    (await loadHistory!()).filter((row) => isEqual(row, payment)).map((row) => latest(toMs(row.paidAt)))

  const allTimes = await loadTimes()
  // only now, because a payment may have been made during the request
  const { rivals, since } = findRivals(payment, findOthers())
  const times = allTimes.filter((time) => time > since)
  const mayBeListed = ({ firstOpenedAt = 0 }: PendingPayment) => times.some((time) => time > firstOpenedAt)
  if (!mayBeListed(payment)) return false
  const outcomes = await Promise.all(rivals.map((rival) => rival.state === 'paid' || isPaid(rival)))
  if (rivals.length && (await loadTimes()).length !== allTimes.length)
    throw 'a payment arrived between the requests'

  const paid = rivals.filter((_, index) => outcomes[index])
  const uncertain = rivals.filter((rival, index) => outcomes[index] === undefined && mayBeListed(rival))
  // without an order, each attempt has its own prepay data, so that more than one may have been charged
  const repeated = url ? paid.reduce((sum, { timesOpened = 1 }) => sum + timesOpened - 1, 0) : 0
  const unexplained = times.length - paid.length
  if (unexplained <= 0) return false
  if (unexplained > uncertain.length + repeated) return true
  if ([payment, ...uncertain].some(mayStillArrive)) throw 'another payment of the same amount is unconfirmed'
  return unexplained > uncertain.filter((rival) => isMoreLikely(rival, payment)).length + repeated
}
