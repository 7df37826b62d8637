/**
 * Runs a payment from the tap on a pay button to its outcome: ask the server about earlier payments, compare the
 * price, place the order, request the prepay data, open the payment app, report the result.
 *
 * - The user is never charged another price than the displayed one. If the price has changed, the attempt ends
 *   before the payment app opens.
 * - Tapping again never creates a second order for the same purchase, except for shop orders, which the user can
 *   pay or cancel in the order list.
 * - The user may leave the page at any time. Results are still reported, but never navigate away from another page.
 */
import { localized } from '@/app/language'
import { trackCurrentPage } from '@/app/currentPage'
import { useSubmit } from '@/app/submit'
import { showApiError } from '@/domain/account/requireSignIn'
import { requestPayment } from '@/platform/payment'
import { hideLoading, showLoading, showToast } from '@/utils/feedback'
import { isUnknownAmount, roundToCents, type Amount } from '@/utils/money'
import { duringUserInput } from '@/utils/timeouts'
import { isDefinitiveReply, NOT_SIGNED_IN, type ApiReply, type toApiError } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { configOf, type PayableId, type PaymentKind, type PayParams } from './kinds'
import {
  confirmPayAnyway,
  discardOrder,
  findPayment,
  findUnpaidOrder,
  markPriceVerified,
  isNothingLeftToPay,
  isReported,
  mayStartPayment,
  markAsPaid,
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

/** `wx`: WeChat Pay, `ali`: Alipay. */
export type PaymentMethod = 'wx' | 'ali'

export type { PayableId }

/**
 * Result of an outcome handler, such as `onPaid`. If the handler returns a function, that function opens
 * another page, and is called only if the user is still on the page.
 */
type Navigation = void | (() => void)

/**
 * `data` is the id to pay; `agreedPrice` is set if the user has just accepted a price other than the displayed one.
 */
type OrderReply = ApiReply<PayableId> & { agreedPrice?: number }

/** What a page provides for one kind of payment: prices, the order request and handlers for the outcomes. */
export interface PaymentFlow<Purchase = PayableId> {
  kind: PaymentKind
  /** In yuan, as shown next to the pay button. */
  displayedPrice: Amount
  /**
   * Loads the current price: `undefined` if the product is no longer available. Rejects if the request fails.
   */
  fetchPrice: (purchase: Purchase) => Promise<Amount>
  /** Missing if there is no order to place, because the page already passes the id to be paid. */
  placeOrder?: (purchase: Purchase) => Promise<OrderReply>
  /** Added to the parameters of the prepay request; may override `payType`. */
  extraParams?: Record<string, unknown>
  /** Whether `placeOrder` itself looks for an unpaid order to reuse. By default, `pay` does this. */
  reusesOrder?: boolean
  /** The payment method that the user has chosen. WeChat Pay is used if the page offers no choice. */
  method?: PaymentMethod
  /** Text of the loading overlay until the payment app opens. */
  loadingText?: string

  /** `wasSettled` is true if nothing was left to pay, and the payment app was therefore not opened. */
  onPaid: (id: PayableId, wasSettled: boolean) => Navigation
  /** Also called if the user cancels in the payment app. */
  onFailed?: (id: PayableId) => Navigation
  /** The order exists, but its payment could not be started. `reply` is missing if the server was unreachable. */
  onPrepayFailed?: (id: PayableId, reply?: ApiReply) => Navigation
  onOrderFailed?: (reply?: ApiReply<PayableId>) => Navigation
  /** The user left the page before paying the order. */
  onAbandoned?: (id: PayableId) => void
}

/**
 * Errno that the app itself uses if the price differs from the displayed one, or the product is no longer available.
 */
export const OFFER_CHANGED = -1

const toWxOrder = (params: PayParams) => ({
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
  wx: ({ data }) => requestPayment('wxpay', toWxOrder(data)),
  ali: ({ body = '' }) => requestPayment('alipay', body),
}

const createOfferChangedReply = (price?: Amount): OrderReply => ({
  errno: OFFER_CHANGED,
  errmsg:
    price === undefined
      ? localized('已售出或下架', 'No longer available')
      : isUnknownAmount(price)
        ? localized('暂无报价', 'Price not available')
        : localized('价格已变化，请确认', 'The price has changed. Please check it'),
  data: 0,
})

/** Replaces a reply that reports success but lacks its data. */
const INVALID_REPLY = { errno: 500, data: 0 }

const isSamePrice = (a: Amount, b: Amount) => roundToCents(a) === roundToCents(b)

function toReply(error?: ReturnType<typeof toApiError>): OrderReply | undefined {
  return error?.errno ? { errno: error.errno, errmsg: error.reason, data: 0 } : undefined
}

/** One tap on a pay button. */
interface Attempt<Purchase> {
  flow: PaymentFlow<Purchase>
  purchase: Purchase
  /** Attempts with the same key share one order. */
  purchaseKey: string
  userId?: number
  isStillOnPage: () => boolean
}

type Result =
  | { status: 'orderFailed'; reply?: OrderReply }
  | { status: 'prepayFailed'; id: PayableId; reply?: ApiReply }
  | { status: 'abandoned' | 'failed'; id: PayableId }
  /** `unreported` is the payment to report in a dialog if the user has left the page. */
  | { status: 'paid'; id: PayableId; wasSettled: boolean; unreported?: PendingPayment }
  /** This attempt reports nothing: the user chose to wait, or another page or background polling reports the outcome. */
  | { status: 'silent' }

/**
 * Whether the flow places a shop order. Users can pay or cancel their unpaid shop orders in the order list,
 * so each tap on the pay button may place a new order.
 */
const isShopOrder = <Purchase>({ kind, placeOrder }: PaymentFlow<Purchase>) => kind === 'order' && placeOrder

/**
 * Places the order only if the current price equals the displayed price, because the server charges the current price
 * without asking.
 */
async function placeAtDisplayedPrice<Purchase>({
  flow,
  purchase,
  isStillOnPage,
}: Attempt<Purchase>): Promise<OrderReply> {
  const price = await flow.fetchPrice(purchase)
  if (price === undefined || !isSamePrice(price, flow.displayedPrice)) return createOfferChangedReply(price)
  if (!flow.placeOrder) return { errno: 0, data: purchase as PayableId }
  // if the user has left the page, no order is placed, and `report` ignores this reply
  const reply = isStillOnPage() ? await flow.placeOrder(purchase) : createOfferChangedReply(price)
  return reply.errno === 0 && !reply.data ? INVALID_REPLY : reply
}

/** Pending order requests, by purchase key. If the user taps again, no other request is sent. */
const orderRequests = new Map<string, Promise<OrderReply>>()

async function placeOrderOnce<Purchase>(attempt: Attempt<Purchase>): Promise<OrderReply | undefined> {
  const orderRequest = orderRequests.get(attempt.purchaseKey) ?? placeAtDisplayedPrice(attempt)
  orderRequests.set(attempt.purchaseKey, orderRequest)
  const reply = await orderRequest.catch(toReply)
  orderRequests.delete(attempt.purchaseKey)
  return reply
}

const toOrderFailedResult = <Purchase>({ flow, purchase }: Attempt<Purchase>, reply?: OrderReply): Result =>
  flow.placeOrder
    ? { status: 'orderFailed', reply }
    : { status: 'prepayFailed', id: purchase as PayableId, reply }

/**
 * Compares the price again after the order was placed. Returns undefined if the payment may continue. Otherwise, the
 * price has changed, or a network or server error prevented the comparison.
 *
 * The payment also continues if the server rejects the request for the price, or if the product is no longer available:
 * this order may have taken the last item.
 */
async function checkPrice(
  expectedPrice: Amount,
  currentPrice: Promise<Amount>,
): Promise<{ reply?: OrderReply } | undefined> {
  try {
    const price = await currentPrice
    return price === undefined || isSamePrice(price, expectedPrice)
      ? undefined
      : { reply: createOfferChangedReply(price) }
  } catch (error) {
    const reply = toReply(error as ReturnType<typeof toApiError>)
    return isDefinitiveReply(reply) ? undefined : { reply }
  }
}

function createPayment<Purchase>(
  { flow, purchase, purchaseKey, userId }: Attempt<Purchase>,
  id: PayableId,
  amount: Amount,
): PendingPayment {
  const { kind, method, extraParams } = flow
  const { idField, getSubjectId = () => id } = configOf(kind)
  const params = idField ? { payPlatform: method, [idField]: id, payType: 'APP', ...extraParams } : {}
  return {
    state: 'ordered',
    kind,
    id,
    amount,
    params,
    subjectId: getSubjectId(purchase),
    userId,
    purchaseKey,
  }
}

/** Places the order, if the purchase needs one, and creates the payment for it. */
async function placeNewOrder<Purchase>(attempt: Attempt<Purchase>): Promise<PendingPayment | Result> {
  const { kind, placeOrder, displayedPrice } = attempt.flow
  const reply = await placeOrderOnce(attempt)
  if (placeOrder && reply && isNothingLeftToPay(reply)) {
    markAsPaid(createPayment(attempt, reply.data, displayedPrice))
    return { status: 'paid', id: reply.data, wasSettled: true }
  }
  if (reply?.errno !== 0) return toOrderFailedResult(attempt, reply)
  const { data: id, agreedPrice: amount = displayedPrice } = reply
  const { fetchAmountDue } = configOf(kind)
  if (!placeOrder || !fetchAmountDue) return createPayment(attempt, id, amount)
  const amountRequest = fetchAmountDue(id)
  const problem = await checkPrice(amount, amountRequest)
  if ((await amountRequest.catch(() => undefined)) === 0) return { status: 'paid', id, wasSettled: true }
  return problem ? { status: 'prepayFailed', id, ...problem } : createPayment(attempt, id, amount)
}

interface PreparedPayment {
  payment: PendingPayment
  prepay: PrepayReply
}

/** The result if the user has left the page. Another page may have completed the payment in the meantime. */
function toAbandonedResult(payment: PendingPayment): Result {
  const { state } = findPayment(payment) ?? {}
  return state === 'ordered' || state === 'failed'
    ? { status: 'abandoned', id: payment.id }
    : { status: 'silent' }
}

/**
 * Checks whether the payment app may open: the price must not have changed, the user must still be on the
 * page, and the prepay data must be complete.
 */
async function checkPrepared<Purchase>(
  attempt: Attempt<Purchase>,
  { payment, prepay }: PreparedPayment,
): Promise<PreparedPayment | Result> {
  const { flow, purchase, isStillOnPage } = attempt
  const { id, amount } = payment
  // if the server does not report the amount of the order, an unchanged price is the only sign that the amount is right
  const problem = configOf(flow.kind).fetchAmountDue
    ? undefined
    : await checkPrice(amount, flow.fetchPrice(purchase))
  if (problem?.reply?.errno === OFFER_CHANGED) {
    discardOrder(payment)
    return toOrderFailedResult(attempt, problem.reply)
  }
  if (!problem) markPriceVerified(payment)
  if (!isStillOnPage()) return toAbandonedResult(payment)
  if (problem) return { status: 'prepayFailed', id, ...problem }
  if (!(flow.method === 'ali' ? prepay.body : prepay.data))
    return { status: 'prepayFailed', id, reply: INVALID_REPLY }
  return { payment, prepay }
}

/** Checks the price of an order whose payment did not start, so that the next attempt can reuse the order. */
async function verifyOrderPrice<Purchase>({ flow, purchase }: Attempt<Purchase>, payment: PendingPayment) {
  if (!(await checkPrice(payment.amount, flow.fetchPrice(purchase)))) markPriceVerified(payment)
}

/** Requests the prepay data. Reuses an unpaid order from an earlier attempt, or places a new order. */
async function preparePayment<Purchase>(attempt: Attempt<Purchase>): Promise<PreparedPayment | Result> {
  const { placeOrder, method } = attempt.flow
  const earlierPayment = placeOrder && findUnpaidOrder(attempt.purchaseKey)
  const payment = earlierPayment
    ? createPayment(attempt, earlierPayment.id, earlierPayment.amount)
    : await placeNewOrder(attempt)
  if ('status' in payment) return payment
  const { id } = payment
  const wasReported = isReported(payment)
  // if an earlier attempt has opened the payment app, its payment may still arrive. The stored state, which says so,
  // must not be overwritten
  if ((findPayment(payment)?.state ?? 'ordered') === 'ordered') savePayment(payment)

  const reply = attempt.isStillOnPage() ? await requestPrepay(payment).catch(() => undefined) : undefined
  if (reply && (reply.errno === 0 || (method && reply.success)))
    return checkPrepared(attempt, { payment, prepay: reply })
  // `undefined` if the replies don't show whether the order is paid
  const isPaid =
    isNothingLeftToPay(reply) || (isDefinitiveReply(reply) ? await wasPaidBefore(payment) : undefined)
  if (isPaid) {
    // another page may have told the user about this payment while the prepay request was pending
    const unreported = wasReported || isReported(payment) ? undefined : payment
    markAsPaid(payment)
    return { status: 'paid', id, wasSettled: true, unreported }
  }
  const isOrderClosed = isPaid === false
  if (placeOrder && !earlierPayment && !isOrderClosed) void verifyOrderPrice(attempt, payment)
  if (isOrderClosed) discardOrder(payment)
  if (!attempt.isStillOnPage()) return toAbandonedResult(payment)
  return isOrderClosed && earlierPayment ? preparePayment(attempt) : { status: 'prepayFailed', id, reply }
}

/** Opens the payment app and determines the outcome, from what the app reports or from the server. */
async function completePayment(
  { payment, prepay }: PreparedPayment,
  method: PaymentMethod = 'wx',
): Promise<Result> {
  const { id } = payment
  const { state, timesOpened = 0 } = findPayment(payment) ?? {}
  const wasUnconfirmed = state === 'unconfirmed'
  if (wasUnconfirmed && !(await confirmPayAnyway())) return { status: 'silent' }
  // another page or background polling has confirmed the payment since the prepay request
  if (!findPayment(payment)) return { status: 'paid', id, wasSettled: true }
  const openedPayment = savePayment(payment, {
    // if the payment app reported success before, the payment stays unconfirmed
    state: wasUnconfirmed ? 'unconfirmed' : 'opened',
    openedAt: serverNow(),
    timesOpened: state === 'ordered' ? 1 : timesOpened + 1,
  })
  return trackOnPage(openedPayment, async () => {
    const reportsSuccess = await duringUserInput(openPaymentApp[method](prepay))
    // only the user who paid may see the outcome: background polling reports it after their next sign-in
    if (session.user.userId !== payment.userId) return { status: 'silent' }
    const isPaid = reportsSuccess || (await waitForConfirmation(openedPayment))
    const storedPayment = findPayment(openedPayment)
    // if another page has opened the payment app again for this payment, that page reports the outcome
    if (!reportsSuccess && (storedPayment || !isPaid) && storedPayment?.openedAt !== openedPayment.openedAt)
      return { status: 'silent' }
    if (!isPaid) {
      savePayment(openedPayment, { state: wasUnconfirmed ? 'unconfirmed' : 'failed' })
      return { status: 'failed', id }
    }
    if (reportsSuccess) savePayment(openedPayment, { state: 'unconfirmed' })
    else markAsPaid(openedPayment)
    return { status: 'paid', id, wasSettled: false, unreported: storedPayment }
  })
}

/**
 * Stays on the page if the session has expired, so that the user can sign in and tap the pay button again.
 */
const omitIfSignedOut = (reply: ApiReply | undefined, navigation: Navigation) =>
  reply?.errno === NOT_SIGNED_IN ? undefined : navigation

/** How often each purchase was reported as paid, by purchase key. */
const successCounts = new Map<string, number>()

function report<Purchase>(attempt: Attempt<Purchase>, result: Result): Navigation {
  const { flow, purchaseKey, isStillOnPage, userId } = attempt
  const { onFailed = () => showToast('支付失败'), onPrepayFailed = (_, reply) => showApiError(reply) } = flow
  const { onPaid, onAbandoned, onOrderFailed = showApiError } = flow
  // if another user has signed in since, that user must not see the result
  if (session.user.userId && session.user.userId !== userId) return
  switch (result.status) {
    case 'orderFailed':
      if (result.reply?.errno === OFFER_CHANGED && !isStillOnPage()) return
      return omitIfSignedOut(result.reply, onOrderFailed(result.reply))
    case 'prepayFailed': {
      const navigation = onPrepayFailed(result.id, result.reply)
      // The navigation may leave the page of a shop order even if the session has expired, because the user can pay the
      // order from the order list after signing in.
      return isShopOrder(flow) ? navigation : omitIfSignedOut(result.reply, navigation)
    }
    case 'abandoned':
      return onAbandoned?.(result.id)
    case 'failed':
      return !isStillOnPage() && onAbandoned ? onAbandoned(result.id) : onFailed(result.id)
    case 'paid': {
      successCounts.set(purchaseKey, (successCounts.get(purchaseKey) ?? 0) + 1)
      const navigation = onPaid(result.id, result.wasSettled)
      if (navigation && result.unreported && !isStillOnPage()) void showSuccessNotice(result.unreported)
      return navigation
    }
  }
}

async function withLoading<Value>(text: string | undefined, task: Promise<Value>): Promise<Value> {
  if (!text) return task
  showLoading(text)
  return task.finally(hideLoading)
}

export async function pay<Purchase>(flow: PaymentFlow<Purchase>, purchase: Purchase): Promise<Navigation> {
  const { kind, displayedPrice, reusesOrder, method, loadingText } = flow
  const { userId } = session.user
  // Attempts with the same key share an unpaid order. The key contains the price, so that an order with an old price is
  // not reused. A timestamp makes the key unique if no order may be shared: `placeOrder` then looks for an unpaid order
  // itself, or users pay their unpaid orders in the order list.
  const tappedAt = (reusesOrder || isShopOrder(flow)) && Date.now()
  const purchaseKey = JSON.stringify([userId, kind, purchase, roundToCents(displayedPrice), tappedAt])
  const attempt: Attempt<Purchase> = {
    flow,
    purchase,
    purchaseKey,
    userId,
    isStillOnPage: trackCurrentPage(),
  }
  const hasNewNotice = watchSuccessNotices()
  const successCount = successCounts.get(purchaseKey)

  if (!(await mayStartPayment())) return
  const prepared = await withLoading(loadingText, preparePayment(attempt))
  if ('status' in prepared) return report(attempt, prepared)
  // Does not charge the user if this purchase may have been paid since the tap: another page has reported it
  // as paid, or a notice about a successful payment has been shown.
  if (successCounts.get(purchaseKey) !== successCount || hasNewNotice()) return
  return report(attempt, await completePayment(prepared, method))
}

/** The payments of a page. A tap on a pay button is ignored while another payment is in progress. */
export function usePayment() {
  const submission = useSubmit()
  return {
    get isBusy(): boolean {
      return submission.isBusy
    },
    pay: <Purchase>(flow: PaymentFlow<Purchase>, purchase: Purchase) =>
      submission.run(() => pay(flow, purchase)),
  }
}

const lastTaps = new Map<string, number>()

/** Throttles taps: returns false if the last accepted tap with the same `key` was less than `ms` ago. */
export function acceptTap(key: string, ms = 5000): boolean {
  const now = Date.now()
  const age = now - (lastTaps.get(key) ?? -Infinity)
  // a negative age means that the clock was set back: the tap is accepted, because the button would otherwise stay
  // locked
  if (age >= 0 && age < ms) return false
  lastTaps.set(key, now)
  return true
}

/** Makes `acceptTap` accept the next tap immediately, for example after a failed attempt. */
export const resetTapThrottle = (key: string) => void lastTaps.delete(key)
