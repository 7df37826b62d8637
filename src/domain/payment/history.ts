/**
 * Finds a payment in the user's purchase or deposit history.
 *
 * The rows of a history have an amount and a time, but no order id, so payments of the same amount look
 * alike. A payment therefore only counts as found if the history has more rows of this amount than the
 * user's other payments can account for.
 */
import { roundToCents, type Amount } from '@/utils/money'
import { toMs } from '@/utils/time'
import { configOf } from './kinds'
import type { PendingPayment } from './pendingPayments'

const MINUTE = 60_000
/** Largest possible error of `serverNow`, which estimates the server's time. */
const MAX_CLOCK_ERROR_MS = 15_000

/**
 * Returns the latest time at which a payment with this timestamp may have been made. Some servers leave out
 * the seconds, so a payment at 20:00:59 can have the timestamp 20:00:00.
 */
const toLatestTime = (time: number) => time + (time % MINUTE ? 0 : MINUTE) + MAX_CLOCK_ERROR_MS

const hasSameAmount = (a: { amount: Amount }, b: { amount: Amount }) =>
  roundToCents(a.amount) === roundToCents(b.amount)

/**
 * Finds the user's other payments that look like `payment` in the history: same kind, same amount, and about
 * the same time. `since` is the earliest time at which `payment` or one of the found payments may have been made.
 */
function findEqualPayments(payment: PendingPayment, otherPayments: readonly PendingPayment[]) {
  const equalPayments: PendingPayment[] = []
  let { firstOpenedAt: since = 0 } = payment
  const getConfirmationTime = ({ confirmedAt = Number.MAX_SAFE_INTEGER }: PendingPayment) => confirmedAt
  // Starts with the latest payments. Each equal payment that is found can move `since` to an earlier time, so that
  // still older payments count as well.
  for (const other of [...otherPayments].sort((a, b) => getConfirmationTime(b) - getConfirmationTime(a))) {
    const { kind, state, firstOpenedAt } = other
    if (kind !== payment.kind || state === 'ordered' || !firstOpenedAt || !hasSameAmount(other, payment))
      continue
    if (getConfirmationTime(other) + MINUTE + MAX_CLOCK_ERROR_MS < since) break
    equalPayments.push(other)
    since = Math.min(since, firstOpenedAt)
  }
  return { equalPayments, since }
}

/**
 * Whether payment `a` is more likely than `b` to have been successful: the payment app has reported success
 * only for `a` (state `unconfirmed`) or, if there is no such difference, `a` was started later.
 */
const isMoreLikely = (a: PendingPayment, b: PendingPayment) =>
  (a.state === 'unconfirmed') === (b.state === 'unconfirmed')
    ? (a.openedAt ?? 0) > (b.openedAt ?? 0)
    : a.state === 'unconfirmed'

/**
 * Whether the history contains `payment`. Sometimes, a row may belong either to `payment` or to another payment of the
 * same amount. The function then rejects as long as any of these payments may still arrive. After that, it assigns the
 * rows to the payments that were most likely successful.
 *
 * `findOtherPayments` returns the user's other payments, including confirmed ones.
 */
export async function isInHistory(
  payment: PendingPayment,
  findOtherPayments: () => readonly PendingPayment[],
  mayStillArrive: (payment: PendingPayment) => unknown,
): Promise<boolean> {
  const { isPaid, loadHistory, getPrepayUrl } = configOf(payment.kind)
  const loadRowTimes = async () =>
    (await loadHistory!())
      .filter((row) => hasSameAmount(row, payment))
      .map((row) => toLatestTime(toMs(row.paidAt)))

  const allRowTimes = await loadRowTimes()
  // called after the history has loaded, because the user may have made another payment while it was loading
  const { equalPayments, since } = findEqualPayments(payment, findOtherPayments())
  const rowTimes = allRowTimes.filter((time) => time > since)
  const mayBeListed = ({ firstOpenedAt = 0 }: PendingPayment) => rowTimes.some((time) => time > firstOpenedAt)
  if (!mayBeListed(payment)) return false
  const outcomes = await Promise.all(equalPayments.map((other) => other.state === 'paid' || isPaid(other)))
  if (equalPayments.length && (await loadRowTimes()).length !== allRowTimes.length)
    throw 'a payment arrived between the requests'

  const paidPayments = equalPayments.filter((_, index) => outcomes[index])
  const uncertainPayments = equalPayments.filter(
    (other, index) => outcomes[index] === undefined && mayBeListed(other),
  )
  // The payment app charges an order only once. But payments with their own prepay endpoint (`getPrepayUrl`)
  // have no order, so each attempt may have been charged.
  const possibleDoubleCharges = getPrepayUrl
    ? paidPayments.reduce((sum, { timesOpened = 1 }) => sum + timesOpened - 1, 0)
    : 0
  const remainingRows = rowTimes.length - paidPayments.length
  if (remainingRows <= 0) return false
  if (remainingRows > uncertainPayments.length + possibleDoubleCharges) return true
  if ([payment, ...uncertainPayments].some(mayStillArrive))
    throw 'another payment of the same amount is unconfirmed'
  // The rows that are left may also be double charges of other payments. `payment` can count as successful even then,
  // because the user has paid this amount and has not been notified.
  return remainingRows > uncertainPayments.filter((other) => isMoreLikely(other, payment)).length
}
