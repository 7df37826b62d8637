/**
 * Payments whose outcome is not final yet.
 *
 * The payment app may report a failure although it has charged the user, and the server may learn of the payment
 * minutes later. So every payment is stored on the phone from the order until the server confirms it, and survives
 * a restart.
 *
 * - A payment has failed only if the server says so, never because the payment app did not report success.
 * - Before a new payment starts, the server is asked about earlier ones, so that the user doesn't pay twice by
 *   accident.
 * - Each success is reported once: by the page that waits for it, otherwise in a dialog after background polling.
 */
import { localized } from '@/app/language'
import { requireSignIn } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { showConfirm, showAlert } from '@/utils/feedback'
import { roundToCents } from '@/utils/money'
import { TIMED_OUT } from '@/utils/timeouts'
import { wait } from '@/utils/poll'
import { formatYuan } from '@/utils/price'
import { request, type ApiReply } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { dailyCache } from '@/utils/dailyCache'
import { isInHistory } from './history'
import { CONFIRMATION_TIMEOUT_MS } from './recentPayments'
import {
  configOf,
  NOTHING_LEFT_TO_PAY,
  type PayableId,
  type PaymentDetails,
  type PaymentKind,
  type PayParams,
} from './kinds'

type PaymentState =
  /** Not paid, and the payment app was not opened or its payment can no longer arrive. */
  | 'ordered'
  /** The payment app was opened; the outcome is unknown. */
  | 'opened'
  /** Neither the payment app nor the server has reported a payment, but it may still arrive. */
  | 'failed'
  /** The payment app reported success; the server has not confirmed it. */
  | 'unconfirmed'
  /** Confirmed by the server. Kept because other payments of the same amount look alike in the user's history. */
  | 'paid'

export interface PendingPayment extends PaymentDetails {
  state: PaymentState
  /** Server time at which the payment app was first opened for this payment. */
  firstOpenedAt?: number
  /** Server time at which the payment app was last opened for this payment. */
  openedAt?: number
  timesOpened?: number
  /** Server time at which this phone learned that the payment was successful. */
  confirmedAt?: number
  kind: PaymentKind
  userId?: number
  /** Identifies the purchase. Another attempt at the same purchase reuses this order instead of placing a new one. */
  purchaseKey?: string
  /** True once the app has checked that the price did not change while the order was placed. */
  isPriceVerified?: boolean
}

/** `data` contains the order data for WeChat Pay. Replies for Alipay use the other fields instead. */
export interface PrepayReply extends ApiReply<PayParams> {
  /** Whether the request was successful. In replies for Alipay, `errno` doesn't show this. */
  success?: boolean
  /** Signed order data for Alipay. */
  body?: string
}

/** Longest pause between two requests about a payment, and the timeout of each request. */
const MAX_DELAY_MS = 30_000

const storedPayments = dailyCache<PendingPayment>('pendingPayments')

const keyOf = ({ userId, kind, subjectId }: PendingPayment) => `${userId} ${kind} ${subjectId}`

export function findPayment(payment: PendingPayment): PendingPayment | undefined {
  const storedPayment = storedPayments.get(keyOf(payment))
  return storedPayment?.state === 'paid' ? undefined : storedPayment
}

export function savePayment(payment: PendingPayment, changes: Partial<PendingPayment> = {}): PendingPayment {
  // another page may have changed these fields since `payment` was read, so they are taken from the storage
  const { firstOpenedAt = changes.openedAt } = storedPayments.get(keyOf(payment)) ?? payment
  const { isPriceVerified } = findPayment(payment) ?? payment
  const savedPayment = { ...payment, firstOpenedAt, isPriceVerified, ...changes }
  storedPayments.set(keyOf(payment), savedPayment)
  return savedPayment
}

/** Stores that the server has confirmed a payment, which is then no longer pending. */
export function markAsPaid(payment: PendingPayment) {
  const storedPayment = findPayment(payment)
  if (storedPayment) savePayment(storedPayment, { state: 'paid', confirmedAt: serverNow() })
}

/** Whether the app has already shown the user that the payment was successful. */
export function isReported(payment: PendingPayment): boolean {
  const { state } = storedPayments.get(keyOf(payment)) ?? {}
  return state === 'unconfirmed' || state === 'paid'
}

/** Allows the next attempt at the same purchase to reuse this order. */
export function markPriceVerified(payment: PendingPayment) {
  const storedPayment = findPayment(payment)
  if (storedPayment) savePayment(storedPayment, { isPriceVerified: true })
}

/** Makes the next attempt place a new order. A payment for the old order may still arrive, and stays tracked. */
export function discardOrder(payment: PendingPayment) {
  const storedPayment = findPayment(payment)
  if (storedPayment) savePayment(storedPayment, { purchaseKey: undefined })
}

const getPaymentsOf = (userId?: number) =>
  storedPayments.entries().flatMap(([, payment]) => (payment.userId === userId ? payment : []))
const findOtherPayments = (payment: PendingPayment) =>
  getPaymentsOf(payment.userId).filter((other) => keyOf(other) !== keyOf(payment))
const getOwnPayments = () => getPaymentsOf(session.user.userId).filter(({ state }) => state !== 'paid')

/**
 * Finds the unpaid order of an earlier attempt at the same purchase. Returns only orders whose price certainly equals
 * the displayed one.
 */
export const findUnpaidOrder = (purchaseKey: string) =>
  getOwnPayments().find(
    (payment) =>
      payment.purchaseKey === purchaseKey && payment.isPriceVerified && payment.state !== 'unconfirmed',
  )

/**
 * Payments whose outcome a page is waiting for. The value identifies the latest `trackOnPage` call, so that earlier
 * calls for the same payment don't end the tracking.
 */
const trackedByPage = new Map<string, object>()

/** While `task` runs, background polling skips the payment, and the caller reports its outcome. */
export async function trackOnPage<Result>(
  payment: PendingPayment,
  task: () => Promise<Result>,
): Promise<Result> {
  const key = keyOf(payment)
  const token = {}
  trackedByPage.set(key, token)
  const result = await task()
  if (trackedByPage.get(key) === token) trackedByPage.delete(key)
  void pollPendingPayments()
  return result
}

const getPaymentsInFlight = () => getOwnPayments().filter(({ state }) => state !== 'ordered')
const getUntrackedPayments = () =>
  getPaymentsInFlight().filter((payment) => !trackedByPage.has(keyOf(payment)))

export function requestPrepay({ id, kind, params }: PendingPayment): Promise<PrepayReply> {
  const { getPrepayUrl = () => apiTable.OrderPrepay, method = 'POST' } = configOf(kind)
  return request(getPrepayUrl(id), params, method)
}

export const isNothingLeftToPay = (reply?: ApiReply) => reply?.errno === NOTHING_LEFT_TO_PAY

/** Whether the server has received the payment. Rejects if that is unknown at the moment. */
export async function isPaid(payment: PendingPayment): Promise<boolean> {
  const paid = await Promise.race([
    configOf(payment.kind)
      .isPaid(payment)
      .then((paid) => paid ?? isInHistory(payment, () => findOtherPayments(payment), getInFlightState)),
    // times out, because requests that were sent before the user signed out never settle
    wait(MAX_DELAY_MS).then(() => Promise.reject<boolean>(TIMED_OUT)),
  ])
  // if another user has signed in since, the replies are about that user's payments
  return session.user.userId === payment.userId ? paid : Promise.reject(TIMED_OUT)
}

/** Returns the stored payment for an order or, if there is none, a new payment. */
export function findOrCreateOrderPayment(id: PayableId): PendingPayment {
  const { userId } = session.user
  const params = { orderId: id, payType: 'APP' }
  const payment: PendingPayment = {
    state: 'ordered',
    kind: 'order',
    id,
    amount: 0,
    params,
    subjectId: id,
    userId,
  }
  return findPayment(payment) ?? payment
}

/** Returns the state of a payment that was started and may still arrive; `undefined` for any other payment. */
export function getInFlightState(payment: PendingPayment): PaymentState | undefined {
  const { state = 'ordered', openedAt = 0 } = findPayment(payment) ?? {}
  return state !== 'ordered' && serverNow() - openedAt < CONFIRMATION_TIMEOUT_MS ? state : undefined
}

/**
 * Like `isPaid`, but resolves with undefined if the outcome is unknown. A payment that can no longer arrive becomes an
 * unpaid order again.
 */
async function checkPayment(payment: PendingPayment): Promise<boolean | undefined> {
  const paid = await isPaid(payment).catch(() => undefined)
  const storedPayment = findPayment(payment)
  if (paid === false && storedPayment && !getInFlightState(storedPayment))
    savePayment(storedPayment, { state: 'ordered' })
  return paid
}

/** Whether an earlier attempt was successful, which would explain why the server rejects another one. */
export async function wasPaidBefore(payment: PendingPayment) {
  const earlierPayment = findPayment(payment)
  return earlierPayment?.openedAt ? checkPayment(earlierPayment) : false
}

/** Asks the server until it knows whether the payment was successful. Never settles after the user has signed out. */
export async function waitForConfirmation(payment: PendingPayment): Promise<boolean> {
  let hasAskedUser = false
  for (let delay = 1000; session.user.userId === payment.userId; delay = Math.min(delay * 2, MAX_DELAY_MS)) {
    const paid = await isPaid(payment).catch(() => undefined)
    if (paid !== undefined) return paid
    if (!hasAskedUser && (await confirmRetry())) {
      requireSignIn()
      continue
    }
    hasAskedUser = true
    await wait(delay)
  }
  // only the user who paid may see the outcome: background polling reports it after their next sign-in
  trackedByPage.delete(keyOf(payment))
  return new Promise(() => {})
}

const getUnconfirmedTitle = () => localized('付款结果确认中', 'Payment not confirmed yet')
const getLaterText = () => localized('稍后', 'Later')

const confirmRetry = () =>
  showConfirm(
    getUnconfirmedTitle(),
    localized(
      '暂时无法向平台查询这笔付款，请勿重复付款。有结果后会立即告知您。',
      'The status of this payment is not available right now. Please do not pay again. You will be notified of the result.',
    ),
    { confirmText: localized('再查一次', 'Check again'), cancelText: getLaterText() },
  )

export const confirmPayAnyway = () =>
  showConfirm(
    getUnconfirmedTitle(),
    localized(
      '您之前的一笔付款尚未得到平台确认，请勿重复付款。仍要继续付款吗？',
      'An earlier payment of yours has not been confirmed yet. Please do not pay for the same thing twice. Continue anyway?',
    ),
    { confirmText: localized('继续付款', 'Continue'), cancelText: getLaterText() },
  )

let successNoticeCount = 0

/** Returns a function that checks whether a success notice has been shown since this call. */
export function watchSuccessNotices(): () => boolean {
  const previousCount = successNoticeCount
  return () => successNoticeCount > previousCount
}

export function showSuccessNotice({ kind, amount }: PendingPayment) {
  successNoticeCount++
  const paymentText = `${configOf(kind).getLabel()} ${formatYuan(roundToCents(amount))}`
  return showAlert(
    localized('付款成功', 'Payment successful'),
    localized(`平台已收到您的付款：${paymentText}`, `We have received your payment: ${paymentText}`),
  )
}

/** Reports a confirmed payment, unless a page has already reported it or is about to do so. */
async function reportConfirmed(payment: PendingPayment) {
  const { state = 'ordered' } = findPayment(payment) ?? {}
  if (state === 'ordered') return
  markAsPaid(payment)
  // `unconfirmed` means that the payment app has reported success, which the user has already seen
  if (state !== 'unconfirmed') await showSuccessNotice(payment)
}

let latestPollId = 0

/**
 * Asks the server about payments in flight that no page is waiting for, and reports those that were successful. Runs
 * after each payment and each sign-in. A new call replaces the previous one.
 */
export async function pollPendingPayments() {
  const pollId = ++latestPollId
  for (let delay = 3000; getUntrackedPayments().length; delay = Math.min(delay * 1.5, MAX_DELAY_MS)) {
    await wait(delay)
    for (const payment of getUntrackedPayments()) {
      const paid = await checkPayment(payment)
      if (pollId !== latestPollId) return
      if (paid) await reportConfirmed(payment)
    }
  }
}

/**
 * Asks the server about earlier payments with an unknown outcome before a new one starts. Resolves with false if the
 * new payment must not start: the user prefers to wait, or has just been notified that an earlier one was successful.
 */
export async function mayStartPayment(): Promise<boolean> {
  for (const payment of getPaymentsInFlight()) {
    if (payment.state === 'unconfirmed') continue
    const paid = await checkPayment(payment)
    if (paid === undefined && !(await confirmPayAnyway())) return false
    if (!paid) continue
    await reportConfirmed(payment)
    return false
  }
  return true
}
