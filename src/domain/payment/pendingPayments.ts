/**
 * Payments whose outcome is not final yet.
 *
 * The payment app can lose track of a payment that it has charged, and the money can reach the platform minutes
 * later. So every payment is stored on the phone from the order until the platform confirms it, and survives a
 * restart.
 *
 * - A payment has failed only if the platform says so, never because the payment app did not report success.
 * - Before a new payment starts, earlier ones are looked up, so that the user doesn't pay twice by accident.
 * - Each success is reported once: by the page that waits for it, otherwise in a dialog after background polling.
 */
import { inLanguage } from '@/app/language'
import { needSignIn } from '@/domain/account/gate'
import { apiTable } from '@/utils/apiTable'
import { ask, notice } from '@/utils/feedback'
import { toCents } from '@/utils/money'
import { NO_ANSWER } from '@/utils/patience'
import { wait } from '@/utils/poll'
import { yuan } from '@/utils/price'
import { request, type Envelope } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import { isInHistory } from './history'
import { CONFIRMATION_TIMEOUT } from './justPaid'
import {
  configOf,
  NOTHING_LEFT_TO_PAY,
  type PayableId,
  type PaymentDetails,
  type PaymentKind,
  type PayParams,
} from './kinds'

type PaymentState =
  /** Not paid, and no money in flight. */
  | 'ordered'
  /** The payment app was opened; the outcome is unknown. */
  | 'opened'
  /** Neither the payment app nor the platform knows of a charge, but the money may still arrive. */
  | 'failed'
  /** The payment app reported success; the platform has not confirmed it. */
  | 'unconfirmed'
  /** Confirmed by the platform, and no longer pending. Kept to tell other payments from it in the user's history. */
  | 'paid'

export interface PendingPayment extends PaymentDetails {
  state: PaymentState
  /** Server time at which the payment app was first opened for this payment. */
  firstOpenedAt?: number
  /** Server time at which it was last opened for this payment. */
  openedAt?: number
  timesOpened?: number
  /** Server time at which this phone learned that the payment was successful. */
  confirmedAt?: number
  kind: PaymentKind
  userId?: number
  /** A new attempt at the purchase with this key reuses the order instead of placing another one. */
  purchaseKey?: string
  /** Set once the price is known not to have changed while the order was placed. */
  isPriceVerified?: boolean
}

export interface PrepayReply extends Envelope<PayParams> {
  success?: boolean
  body?: string
}

const MAX_DELAY = 30_000

const store = stored<PendingPayment>('pendingPayments')

const keyOf = ({ userId, kind, subjectId }: PendingPayment) => `${userId} ${kind} ${subjectId}`

export function findPayment(payment: PendingPayment): PendingPayment | undefined {
  const found = store.get(keyOf(payment))
  return found?.state === 'paid' ? undefined : found
}

export function savePayment(payment: PendingPayment, changes: Partial<PendingPayment> = {}): PendingPayment {
  // `payment` may be older than what is stored
  const { firstOpenedAt = changes.openedAt } = store.get(keyOf(payment)) ?? payment
  const { isPriceVerified } = findPayment(payment) ?? payment
  const saved = { ...payment, firstOpenedAt, isPriceVerified, ...changes }
  store.set(keyOf(payment), saved)
  return saved
}

/** Call this when the platform has confirmed a payment: it is no longer pending. */
export function removePayment(payment: PendingPayment) {
  const found = findPayment(payment)
  if (found) savePayment(found, { state: 'paid', confirmedAt: serverNow() })
}

/** Whether the user has already been told that a payment was successful. */
export function isReported(payment: PendingPayment): boolean {
  const { state } = store.get(keyOf(payment)) ?? {}
  return state === 'unconfirmed' || state === 'paid'
}

/** Lets the next attempt at the same purchase pay this order. */
export function markPriceVerified(payment: PendingPayment) {
  const found = findPayment(payment)
  if (found) savePayment(found, { isPriceVerified: true })
}

/** Makes the next attempt place a new order. Money in flight for the old one is still tracked. */
export function discardOrder(payment: PendingPayment) {
  const found = findPayment(payment)
  if (found) savePayment(found, { purchaseKey: undefined })
}

const paymentsOf = (userId?: number) =>
  store.entries().flatMap(([, payment]) => (payment.userId === userId ? payment : []))
const findOthers = (payment: PendingPayment) =>
  paymentsOf(payment.userId).filter((other) => keyOf(other) !== keyOf(payment))
const ownPayments = () => paymentsOf(session.user.userId).filter(({ state }) => state !== 'paid')

/** The unpaid order of an earlier attempt at the same purchase, if it is certain to cost what the user has seen. */
export const findUnpaidOrder = (purchaseKey: string) =>
  ownPayments().find(
    (payment) =>
      payment.purchaseKey === purchaseKey && payment.isPriceVerified && payment.state !== 'unconfirmed',
  )

/** Payments whose outcome a page is waiting for, each with a token of the page that came last. */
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

const paymentsInFlight = () => ownPayments().filter(({ state }) => state !== 'ordered')
const untrackedPayments = () => paymentsInFlight().filter((payment) => !trackedByPage.has(keyOf(payment)))

export function requestPrepay({ id, kind, params }: PendingPayment): Promise<PrepayReply> {
  const { url = () => apiTable.OrderPrepay, method = 'POST' } = configOf(kind)
  return request(url(id), params, method)
}

export const isNothingLeft = (reply?: Envelope) => reply?.errno === NOTHING_LEFT_TO_PAY

/** Whether the platform has received the money. Rejects if that is unknown at the moment. */
export async function isPaid(payment: PendingPayment): Promise<boolean> {
  const paid = await Promise.race([
    configOf(payment.kind)
      .isPaid(payment)
      .then((paid) => paid ?? isInHistory(payment, () => findOthers(payment), inFlightState)),
    // a request from before a sign-out never settles
    wait(MAX_DELAY).then(() => Promise.reject<boolean>(NO_ANSWER)),
  ])
  // the replies may be about another user who has signed in since
  return session.user.userId === payment.userId ? paid : Promise.reject(NO_ANSWER)
}

/** The stored payment for an order, or a new one. */
export function paymentForOrder(id: PayableId): PendingPayment {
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

/** The state of a payment whose money may still arrive; undefined for any other. */
export function inFlightState(payment: PendingPayment): PaymentState | undefined {
  const { state = 'ordered', openedAt = 0 } = findPayment(payment) ?? {}
  return state !== 'ordered' && serverNow() - openedAt < CONFIRMATION_TIMEOUT ? state : undefined
}

/** Like `isPaid`, but resolves with undefined if that is unknown, and gives up on money that is overdue. */
async function checkPayment(payment: PendingPayment): Promise<boolean | undefined> {
  const paid = await isPaid(payment).catch(() => undefined)
  const current = findPayment(payment)
  if (paid === false && current && !inFlightState(current)) savePayment(current, { state: 'ordered' })
  return paid
}

/** Whether an earlier attempt has paid, which would explain why the platform refuses another one. */
export async function wasPaidBefore(payment: PendingPayment) {
  const earlier = findPayment(payment)
  return earlier?.openedAt ? checkPayment(earlier) : false
}

/**
 * Asks the platform until it says whether the money has arrived. Never settles after the user has signed out.
 */
export async function waitForConfirmation(payment: PendingPayment): Promise<boolean> {
  let hasAskedUser = false
  for (let delay = 1000; session.user.userId === payment.userId; delay = Math.min(delay * 2, MAX_DELAY)) {
    const paid = await isPaid(payment).catch(() => undefined)
    if (paid !== undefined) return paid
    if (!hasAskedUser && (await confirmRetry())) {
      needSignIn()
      continue
    }
    hasAskedUser = true
    await wait(delay)
  }
  // the outcome is private to the user who paid: background polling reports it at their next sign-in
  trackedByPage.delete(keyOf(payment))
  return new Promise(() => {})
}

const unconfirmedTitle = () => inLanguage('付款结果确认中', 'Payment not confirmed yet')
const laterText = () => inLanguage('稍后', 'Later')

const confirmRetry = () =>
  ask(
    unconfirmedTitle(),
    inLanguage(
      '暂时无法向平台查询这笔付款，请勿重复付款。有结果后会立即告知您。',
      'The platform cannot be asked about this payment now. Please do not pay again. You will be told as soon as it is known.',
    ),
    { confirmText: inLanguage('再查一次', 'Ask again'), cancelText: laterText() },
  )

export const confirmPayAnyway = () =>
  ask(
    unconfirmedTitle(),
    inLanguage(
      '您之前的一笔付款尚未得到平台确认，请勿重复付款。仍要继续付款吗？',
      'The platform has not confirmed what you paid before. Please do not pay for it again. Pay now all the same?',
    ),
    { confirmText: inLanguage('继续付款', 'Pay'), cancelText: laterText() },
  )

let successNotices = 0

/** Returns a function that tells whether a success notice has been shown since this call. */
export function watchSuccessNotices(): () => boolean {
  const before = successNotices
  return () => successNotices > before
}

export function showSuccessNotice({ kind, amount }: PendingPayment) {
  successNotices++
  const what = `${configOf(kind).label()} ${yuan(toCents(amount))}`
  return notice(
    inLanguage('付款成功', 'Payment successful'),
    inLanguage(`平台已收到您的付款：${what}`, `What you paid has arrived: ${what}`),
  )
}

/** Reports a payment that turned out to be confirmed, unless a page has reported it during the request or will do so. */
async function reportConfirmed(payment: PendingPayment) {
  const { state = 'ordered' } = findPayment(payment) ?? {}
  if (state === 'ordered') return
  removePayment(payment)
  // the user has already seen the success that the payment app reported
  if (state !== 'unconfirmed') await showSuccessNotice(payment)
}

let latestPoll = 0

/**
 * Polls the platform for payments in flight that no page is waiting for, and reports those that arrive. Runs after
 * each payment and each sign-in; a new call replaces the one before it.
 */
export async function pollPendingPayments() {
  const poll = ++latestPoll
  for (let delay = 3000; untrackedPayments().length; delay = Math.min(delay * 1.5, MAX_DELAY)) {
    await wait(delay)
    for (const payment of untrackedPayments()) {
      const paid = await checkPayment(payment)
      if (poll !== latestPoll) return
      if (paid) await reportConfirmed(payment)
    }
  }
}

/**
 * Looks up earlier payments with an unknown outcome before a new one starts. Resolves with false if the new payment
 * must not go ahead: the user prefers to wait, or has just been told that an earlier payment arrived.
 */
export async function mayStartPayment(): Promise<boolean> {
  for (const payment of paymentsInFlight()) {
    if (payment.state === 'unconfirmed') continue
    const paid = await checkPayment(payment)
    if (paid === undefined && !(await confirmPayAnyway())) return false
    if (!paid) continue
    await reportConfirmed(payment)
    return false
  }
  return true
}
