/**
 * Runs a payment from the tap on a pay button to its outcome: look up earlier payments, compare the price, place
 * the order, request the prepay data, open the payment app, report the result.
 *
 * - The user is charged the price that was on screen or nothing. A changed price ends the attempt before the
 *   payment app opens.
 * - Tapping again never creates a second order for the same purchase, except for shop orders, which the user can
 *   pay or cancel in the order list.
 * - The user may leave the page at any time. Results are still reported, but never navigate away from another page.
 */
import { inLanguage } from '@/app/language'
import { onThisPage } from '@/app/onThisPage'
import { useSubmit } from '@/app/submit'
import { sayRefusal } from '@/domain/account/gate'
import { requestPayment } from '@/platform/payment'
import { kdqLoadHide, kdqLoadShow, toast } from '@/utils/feedback'
import { isUnknown, toCents, type Amount } from '@/utils/money'
import { byUser } from '@/utils/patience'
import { isVerdict, NOT_SIGNED_IN, type Envelope, type refusalOf } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { configOf, type PayableId, type PaymentKind, type PayParams } from './kinds'
import {
  confirmPayAnyway,
  discardOrder,
  findPayment,
  findUnpaidOrder,
  markPriceVerified,
  isNothingLeft,
  isReported,
  mayStartPayment,
  removePayment,
  requestPrepay,
  savePayment,
  showSuccessNotice,
  trackOnPage,
  waitForConfirmation,
  wasPaidBefore,
  watchSuccessNotices,
  type PendingPayment,
  type PrepayReply,
} from './pendingPayments'

export type PaymentMethod = 'wx' | 'ali'

export type { PayableId }

/** A handler may return a function that navigates. It is called only if the user is still on the page. */
type Navigation = void | (() => void)

/**
 * `data` is the id to pay; `agreedPrice` is set if the user has just accepted a price other than the displayed one.
 */
type OrderReply = Envelope<PayableId> & { agreedPrice?: number }

/** What a page provides for one kind of payment: prices, the order request and handlers for the outcomes. */
export interface PaymentFlow<Purchase = PayableId> {
  kind: PaymentKind
  /** In yuan, as shown next to the pay button. */
  displayedPrice: Amount
  /** The current price, or undefined if the item is no longer available. Rejects if the price cannot be loaded. */
  fetchPrice: (purchase: Purchase) => Promise<Amount>
  /** Places the order. Omitted if the purchase is itself the id to pay. */
  order?: (purchase: Purchase) => Promise<OrderReply>
  /** Added to the parameters of the prepay request; may override `payType`. */
  extraParams?: Record<string, unknown>
  /** `order` itself finds and reuses an unpaid order. */
  reusesOrder?: boolean
  /** Omitted if the user has no choice. */
  method?: PaymentMethod
  /** Text of the loading overlay until the payment app opens. */
  loading?: string

  /** `wasSettled`: nothing was left to pay, so the payment app was not opened. */
  onPaid: (id: PayableId, wasSettled: boolean) => Navigation
  /** Also called if the user cancels in the payment app. */
  onFailed?: (id: PayableId) => Navigation
  /** The order exists, but its payment could not be started. Without a reply the server was unreachable. */
  onPrepayFailed?: (id: PayableId, reply?: Envelope) => Navigation
  onOrderFailed?: (reply?: Envelope<PayableId>) => Navigation
  /** The user left the page before paying the order. */
  onAbandoned?: (id: PayableId) => void
}

/** Client-side errno: the price differs from the displayed one, or the item is no longer available. */
export const OFFER_CHANGED = -1

const wxOrder = (params: PayParams) => ({
  appid: params.appId,
  partnerid: params.partnerId,
  prepayid: params.prepayId,
  package: params.packageValue,
  noncestr: params.nonceStr,
  timestamp: params.timeStamp,
  sign: params.sign,
})

/** Opens the payment app. Resolves with true if it reports success. */
const openPaymentApp: Record<PaymentMethod, (prepay: PrepayReply) => Promise<boolean>> = {
  wx: ({ data }) => requestPayment('wxpay', wxOrder(data)),
  ali: ({ body = '' }) => requestPayment('alipay', body),
}

const offerChanged = (price?: Amount): OrderReply => ({
  errno: OFFER_CHANGED,
  errmsg:
    price === undefined
      ? inLanguage('已售出或下架', 'it is sold or taken down')
      : isUnknown(price)
        ? inLanguage('暂无报价', 'its price is not known')
        : inLanguage('价格已变化，请确认', 'the price has changed'),
  data: 0,
})

/** Stands in for a reply that reports success but lacks its data. */
const INVALID_REPLY = { errno: 500, data: 0 }

const isSamePrice = (a: Amount, b: Amount) => toCents(a) === toCents(b)

function toReply(refusal?: ReturnType<typeof refusalOf>): OrderReply | undefined {
  return refusal?.errno ? { errno: refusal.errno, errmsg: refusal.reason, data: 0 } : undefined
}

/** One tap on a pay button. */
interface Attempt<Purchase> {
  flow: PaymentFlow<Purchase>
  purchase: Purchase
  /** Attempts with the same key share one order. */
  purchaseKey: string
  userId?: number
  isOnPage: () => boolean
}

type Result =
  | { status: 'orderFailed'; reply?: OrderReply }
  | { status: 'prepayFailed'; id: PayableId; reply?: Envelope }
  | { status: 'abandoned' | 'failed'; id: PayableId }
  /** `unreported`: the payment to report in a dialog if the user has left the page. */
  | { status: 'paid'; id: PayableId; wasSettled: boolean; unreported?: PendingPayment }
  /** Nothing to report here: the user decided to wait, or the outcome is reported elsewhere. */
  | { status: 'silent' }

/** Shop orders can be paid or cancelled in the order list, so each tap may place a new one. */
const isShopOrder = <Purchase>({ kind, order }: PaymentFlow<Purchase>) => kind === 'order' && order

/** The server accepts an order at whatever price is current, so the price is compared first. */
async function placeAtDisplayedPrice<Purchase>({
  flow,
  purchase,
  isOnPage,
}: Attempt<Purchase>): Promise<OrderReply> {
  const price = await flow.fetchPrice(purchase)
  if (price === undefined || !isSamePrice(price, flow.displayedPrice)) return offerChanged(price)
  if (!flow.order) return { errno: 0, data: purchase as PayableId }
  // no order for a user who has left; `report` ignores this reply then
  const reply = isOnPage() ? await flow.order(purchase) : offerChanged(price)
  return reply.errno === 0 && !reply.data ? INVALID_REPLY : reply
}

/** Orders in flight by purchase key; a repeated tap waits for the same reply. */
const ordersInFlight = new Map<string, Promise<OrderReply>>()

async function placeOnce<Purchase>(attempt: Attempt<Purchase>): Promise<OrderReply | undefined> {
  const order = ordersInFlight.get(attempt.purchaseKey) ?? placeAtDisplayedPrice(attempt)
  ordersInFlight.set(attempt.purchaseKey, order)
  const reply = await order.catch(toReply)
  ordersInFlight.delete(attempt.purchaseKey)
  return reply
}

const orderFailed = <Purchase>({ flow, purchase }: Attempt<Purchase>, reply?: OrderReply): Result =>
  flow.order ? { status: 'orderFailed', reply } : { status: 'prepayFailed', id: purchase as PayableId, reply }

/**
 * Returns the reply that stops the payment if the price has changed or there was no reply. If the server refuses to give
 * a price, the payment continues.
 *
 * This check runs after the order was placed, so an undefined price doesn't stop the payment either: the item may be
 * sold out because this very order has taken the last one. Before the order, it means that nothing is left to buy.
 */
async function checkPrice(
  expected: Amount,
  current: Promise<Amount>,
): Promise<{ reply?: OrderReply } | undefined> {
  try {
    const price = await current
    return price === undefined || isSamePrice(price, expected) ? undefined : { reply: offerChanged(price) }
  } catch (refusal) {
    const reply = toReply(refusal as ReturnType<typeof refusalOf>)
    return isVerdict(reply) ? undefined : { reply }
  }
}

function createPayment<Purchase>(
  { flow, purchase, purchaseKey, userId }: Attempt<Purchase>,
  id: PayableId,
  amount: Amount,
): PendingPayment {
  const { kind, method, extraParams } = flow
  const { idField, subjectOf = () => id } = configOf(kind)
  const params = idField ? { payPlatform: method, [idField]: id, payType: 'APP', ...extraParams } : {}
  return { state: 'ordered', kind, id, amount, params, subjectId: subjectOf(purchase), userId, purchaseKey }
}

async function placeOrder<Purchase>(attempt: Attempt<Purchase>): Promise<PendingPayment | Result> {
  const { kind, order, displayedPrice } = attempt.flow
  const reply = await placeOnce(attempt)
  if (order && reply && isNothingLeft(reply)) {
    removePayment(createPayment(attempt, reply.data, displayedPrice))
    return { status: 'paid', id: reply.data, wasSettled: true }
  }
  if (reply?.errno !== 0) return orderFailed(attempt, reply)
  const { data: id, agreedPrice: amount = displayedPrice } = reply
  const { amountDue } = configOf(kind)
  if (!order || !amountDue) return createPayment(attempt, id, amount)
  const due = amountDue(id)
  const problem = await checkPrice(amount, due)
  if ((await due.catch(() => undefined)) === 0) return { status: 'paid', id, wasSettled: true }
  return problem ? { status: 'prepayFailed', id, ...problem } : createPayment(attempt, id, amount)
}

interface PreparedPayment {
  payment: PendingPayment
  prepay: PrepayReply
}

/** Result for a user who has left the page. Another page may have completed the payment since. */
function abandoned(payment: PendingPayment): Result {
  const { state } = findPayment(payment) ?? {}
  return state === 'ordered' || state === 'failed'
    ? { status: 'abandoned', id: payment.id }
    : { status: 'silent' }
}

/** Last check before the payment app opens: the price, the page and the prepay data. */
async function checkPrepared<Purchase>(
  attempt: Attempt<Purchase>,
  { payment, prepay }: PreparedPayment,
): Promise<PreparedPayment | Result> {
  const { flow, purchase, isOnPage } = attempt
  const { id, amount } = payment
  // if the order does not report its amount, only an unchanged price after the prepay request proves what is charged
  const problem = configOf(flow.kind).amountDue
    ? undefined
    : await checkPrice(amount, flow.fetchPrice(purchase))
  if (problem?.reply?.errno === OFFER_CHANGED) {
    discardOrder(payment)
    return orderFailed(attempt, problem.reply)
  }
  if (!problem) markPriceVerified(payment)
  if (!isOnPage()) return abandoned(payment)
  if (problem) return { status: 'prepayFailed', id, ...problem }
  if (!(flow.method === 'ali' ? prepay.body : prepay.data))
    return { status: 'prepayFailed', id, reply: INVALID_REPLY }
  return { payment, prepay }
}

/** Checks the price of an order whose payment did not start, so that the next attempt can pay it. */
async function verifyOrderPrice<Purchase>({ flow, purchase }: Attempt<Purchase>, payment: PendingPayment) {
  if (!(await checkPrice(payment.amount, flow.fetchPrice(purchase)))) markPriceVerified(payment)
}

/** Requests the prepay data for an earlier unpaid order of the same purchase, or for a new one. */
async function preparePayment<Purchase>(attempt: Attempt<Purchase>): Promise<PreparedPayment | Result> {
  const { order, method } = attempt.flow
  const earlier = order && findUnpaidOrder(attempt.purchaseKey)
  const payment = earlier ? createPayment(attempt, earlier.id, earlier.amount) : await placeOrder(attempt)
  if ('status' in payment) return payment
  const { id } = payment
  const unreported = isReported(payment) ? undefined : payment
  // keep the stored state while money from an earlier attempt may still arrive
  if ((findPayment(payment)?.state ?? 'ordered') === 'ordered') savePayment(payment)

  const reply = attempt.isOnPage() ? await requestPrepay(payment).catch(() => undefined) : undefined
  if (reply && (reply.errno === 0 || (method && reply.success)))
    return checkPrepared(attempt, { payment, prepay: reply })
  // undefined: the platform has not said whether the order is paid
  const isPaid = isNothingLeft(reply) || (isVerdict(reply) ? await wasPaidBefore(payment) : undefined)
  if (isPaid) {
    removePayment(payment)
    return { status: 'paid', id, wasSettled: true, unreported }
  }
  const isClosed = isPaid === false
  if (order && !earlier && !isClosed) void verifyOrderPrice(attempt, payment)
  if (isClosed) discardOrder(payment)
  if (!attempt.isOnPage()) return abandoned(payment)
  return isClosed && earlier ? preparePayment(attempt) : { status: 'prepayFailed', id, reply }
}

/** Opens the payment app and determines the outcome, from its report or from the platform. */
async function completePayment(
  { payment, prepay }: PreparedPayment,
  method: PaymentMethod = 'wx',
): Promise<Result> {
  const { id } = payment
  const { state, timesOpened = 0 } = findPayment(payment) ?? {}
  const wasUnconfirmed = state === 'unconfirmed'
  if (wasUnconfirmed && !(await confirmPayAnyway())) return { status: 'silent' }
  // another page or background polling has confirmed it since the prepay request
  if (!findPayment(payment)) return { status: 'paid', id, wasSettled: true }
  const opened = savePayment(payment, {
    // an earlier success stays reported
    state: wasUnconfirmed ? 'unconfirmed' : 'opened',
    openedAt: serverNow(),
    timesOpened: state === 'ordered' ? 1 : timesOpened + 1,
  })
  return trackOnPage(opened, async () => {
    const reportsSuccess = await byUser(openPaymentApp[method](prepay))
    // the outcome is private to the user who paid: background polling reports it at their next sign-in
    if (session.user.userId !== payment.userId) return { status: 'silent' }
    const isPaid = reportsSuccess || (await waitForConfirmation(opened))
    const current = findPayment(opened)
    // if another page has opened the payment app again since, that page reports the outcome
    if (!reportsSuccess && (current || !isPaid) && current?.openedAt !== opened.openedAt)
      return { status: 'silent' }
    if (!isPaid) {
      savePayment(opened, { state: wasUnconfirmed ? 'unconfirmed' : 'failed' })
      return { status: 'failed', id }
    }
    if (reportsSuccess) savePayment(opened, { state: 'unconfirmed' })
    else removePayment(opened)
    return { status: 'paid', id, wasSettled: false, unreported: current }
  })
}

/** Doesn't navigate if the session has expired, so that the user can tap again on this page after signing in. */
const unlessSignedOut = (reply: Envelope | undefined, navigation: Navigation) =>
  reply?.errno === NOT_SIGNED_IN ? undefined : navigation

function report<Purchase>({ flow, isOnPage, userId }: Attempt<Purchase>, result: Result): Navigation {
  const { onFailed = () => toast('支付失败'), onPrepayFailed = (_, reply) => sayRefusal(reply) } = flow
  const { onPaid, onAbandoned, onOrderFailed = sayRefusal } = flow
  // another user has signed in since
  if (session.user.userId && session.user.userId !== userId) return
  switch (result.status) {
    case 'orderFailed':
      if (result.reply?.errno === OFFER_CHANGED && !isOnPage()) return
      return unlessSignedOut(result.reply, onOrderFailed(result.reply))
    case 'prepayFailed': {
      const navigation = onPrepayFailed(result.id, result.reply)
      // a shop order now waits in the order list, where the user can pay it after signing in
      return isShopOrder(flow) ? navigation : unlessSignedOut(result.reply, navigation)
    }
    case 'abandoned':
      return onAbandoned?.(result.id)
    case 'failed':
      return !isOnPage() && onAbandoned ? onAbandoned(result.id) : onFailed(result.id)
    case 'paid': {
      const navigation = onPaid(result.id, result.wasSettled)
      if (navigation && result.unreported && !isOnPage()) void showSuccessNotice(result.unreported)
      return navigation
    }
  }
}

async function withLoading<Value>(text: string | undefined, task: Promise<Value>): Promise<Value> {
  if (!text) return task
  kdqLoadShow(text)
  return task.finally(kdqLoadHide)
}

export async function pay<Purchase>(flow: PaymentFlow<Purchase>, purchase: Purchase): Promise<Navigation> {
  const { kind, displayedPrice, reusesOrder, method, loading } = flow
  const { userId } = session.user
  // an order placed at another price is not reused, and the timestamp makes each tap a purchase of its own
  const tappedAt = (reusesOrder || isShopOrder(flow)) && Date.now()
  const purchaseKey = JSON.stringify([userId, kind, purchase, toCents(displayedPrice), tappedAt])
  const attempt: Attempt<Purchase> = { flow, purchase, purchaseKey, userId, isOnPage: onThisPage() }
  const hasNewSuccess = watchSuccessNotices()

  if (!(await mayStartPayment())) return
  const prepared = await withLoading(loading, preparePayment(attempt))
  if ('status' in prepared) return report(attempt, prepared)
  // the payment just reported as successful may be for this very purchase
  if (!hasNewSuccess()) return report(attempt, await completePayment(prepared, method))
}

/** Payments of a page, one at a time. */
export function usePayment() {
  const submit = useSubmit()
  return {
    get busy(): boolean {
      return submit.busy
    },
    pay: <Purchase>(flow: PaymentFlow<Purchase>, purchase: Purchase) => submit.run(() => pay(flow, purchase)),
  }
}

const lastTaps = new Map<string, number>()

/** Throttles taps, separately for each `kind`. Returns false if the last accepted tap was less than `ms` ago. */
export function tapGuard(kind: string, ms = 5000): boolean {
  const now = Date.now()
  const age = now - (lastTaps.get(kind) ?? -Infinity)
  // a negative age means that the clock was set back: accept the tap instead of locking the button
  if (age >= 0 && age < ms) return false
  lastTaps.set(kind, now)
  return true
}

/** Accepts the next tap at once, for use after a failed attempt. */
export const resetTapGuard = (kind: string) => void lastTaps.delete(kind)
