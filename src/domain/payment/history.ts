/**
 * Finds a payment in the user's purchase or deposit history.
 *
 * The rows of a history have an amount and a time, but no order id. So payments of the same amount look alike. A payment
 * counts as listed only if there are more rows of its amount than the user's other payments account for.
 */
import { roundToCents, type Amount } from '@/utils/money'
import { toMs } from '@/utils/time'
import { configOf } from './kinds'
import type { PendingPayment } from './pendingPayments'

const MINUTE = 60_000
/** Largest difference between the server's time and the phone's estimate of it. */
const MAX_CLOCK_ERROR_MS = 15_000

/** The latest time that a timestamp can stand for, because some servers cut off the seconds. */
const toLatestTime = (time: number) => time + (time % MINUTE ? 0 : MINUTE) + MAX_CLOCK_ERROR_MS

const hasSameAmount = (a: { amount: Amount }, b: { amount: Amount }) =>
  roundToCents(a.amount) === roundToCents(b.amount)

/**
 * Finds the payments whose rows may be mistaken for that of `payment`. `since` is the time before which none of them was
 * made.
 */
function findEqualPayments(payment: PendingPayment, otherPayments: readonly PendingPayment[]) {
  const equalPayments: PendingPayment[] = []
  let { firstOpenedAt: since = 0 } = payment
  const getEnd = ({ confirmedAt = Number.MAX_SAFE_INTEGER }: PendingPayment) => confirmedAt
  // starts with the latest payment, because each match can move `since` back, so that earlier payments match as well
  for (const other of [...otherPayments].sort((a, b) => getEnd(b) - getEnd(a))) {
    const { kind, state, firstOpenedAt } = other
    if (kind !== payment.kind || state === 'ordered' || !firstOpenedAt || !hasSameAmount(other, payment))
      continue
    if (getEnd(other) + MINUTE + MAX_CLOCK_ERROR_MS < since) break
    equalPayments.push(other)
    since = Math.min(since, firstOpenedAt)
  }
  return { equalPayments, since }
}

/** Whether payment `a` is more likely than `b` to have been successful. */
const isMoreLikely = (a: PendingPayment, b: PendingPayment) =>
  (a.state === 'unconfirmed') === (b.state === 'unconfirmed')
    ? (a.openedAt ?? 0) > (b.openedAt ?? 0)
    : a.state === 'unconfirmed'

/**
 * Whether the history contains `payment`. Rejects while that is uncertain. Once none of the equal payments can still
 * arrive, each remaining row is assigned to the payment that was most likely successful.
 *
 * `findOtherPayments` returns the user's other payments, including confirmed ones.
 */
export async function isInHistory(
  payment: PendingPayment,
  findOtherPayments: () => readonly PendingPayment[],
  mayStillArrive: (payment: PendingPayment) => unknown,
): Promise<boolean> {
  const { isPaid, loadHistory, url } = configOf(payment.kind)
  const loadTimes = async () =>
    (await loadHistory!())
      .filter((row) => hasSameAmount(row, payment))
      .map((row) => toLatestTime(toMs(row.paidAt)))

  const allTimes = await loadTimes()
  // runs after the request, because another payment may have been made in the meantime
  const { equalPayments, since } = findEqualPayments(payment, findOtherPayments())
  const times = allTimes.filter((time) => time > since)
  const mayBeListed = ({ firstOpenedAt = 0 }: PendingPayment) => times.some((time) => time > firstOpenedAt)
  if (!mayBeListed(payment)) return false
  const outcomes = await Promise.all(equalPayments.map((other) => other.state === 'paid' || isPaid(other)))
  if (equalPayments.length && (await loadTimes()).length !== allTimes.length)
    throw 'a payment arrived between the requests'

  const paid = equalPayments.filter((_, index) => outcomes[index])
  const uncertain = equalPayments.filter(
    (other, index) => outcomes[index] === undefined && mayBeListed(other),
  )
  // kinds with their own prepay endpoint have no order that could be charged only once, so that several attempts at
  // the same payment may have been charged
  const possibleDoubleCharges = url ? paid.reduce((sum, { timesOpened = 1 }) => sum + timesOpened - 1, 0) : 0
  const remainingRows = times.length - paid.length
  if (remainingRows <= 0) return false
  if (remainingRows > uncertain.length + possibleDoubleCharges) return true
  if ([payment, ...uncertain].some(mayStillArrive)) throw 'another payment of the same amount is unconfirmed'
  // A remaining row may also be a double charge. It is reported all the same, because the user has paid this amount and
  // not been notified of it.
  return remainingRows > uncertain.filter((other) => isMoreLikely(other, payment)).length
}
