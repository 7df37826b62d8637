/**
 * Runs a payment from the tap on a pay button to its outcome: compare the price, place the order, request the prepay
 * data, open the payment app, report the outcome to the page.
 *
 * - Only the page that the user tapped reports an outcome, and only with evidence for exactly this payment: the success
 *   that the payment app reports, or the server's reply about the same id.
 * - The user is never charged another price than the displayed one. If the price has changed, the payment ends before
 *   the payment app opens.
 * - Tapping again reuses the unpaid order of the same purchase. If the order was closed or its price has changed, a new
 *   order is placed, but the user is asked before paying if the earlier payment may still arrive.
 * - Orders in the order list and gifts are not reused, because the user can pay or cancel them on other pages.
 */
import { localized } from '@/app/language'
import { trackCurrentPage } from '@/app/currentPage'
import { useSubmit } from '@/app/submit'
import { showApiError } from '@/domain/account/requireSignIn'
import { requestPayment, type PaymentReport } from '@/platform/payment'
import { hideLoading, showLoading, showToast } from '@/utils/feedback'
import { isUnknownAmount, roundToCents, type Amount } from '@/utils/money'
import { duringUserInput } from '@/utils/timeouts'
import { isDefinitiveReply, toErrorReply, type ApiReply } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { findAttempt, findUnsettledOrders, mayArrive, mayStillArrive, saveAttempt } from './attempts'
import {
  checkOutcome,
  confirmPayAgain,
  fetchPaymentStatus,
  fetchPaymentStatusWithRetry,
  showEarlierPaymentAlert,
  showsPayment,
  showUnconfirmedAlert,
} from './evidence'
import {
  NOTHING_LEFT_TO_PAY,
  type PayableId,
  type PaymentKind,
  type PayParams,
  type PrepayReply,
} from './kinds'

/** `wx`: WeChat Pay, `ali`: Alipay. */
export type PaymentMethod = 'wx' | 'ali'

export type { PayableId }

/**
 * Result of an outcome handler, such as `onPaid`. If the handler returns a function, that function opens
 * another page, and is called only if the user is still on the page.
 */
type Navigation = void | (() => void)

/**
 * `data` is the id to pay; `agreedPrice` is set if the user has just accepted a price other than the displayed one, and
 * `isReused` if an earlier tap has placed the order.
 */
type OrderReply = ApiReply<PayableId> & { agreedPrice?: number; isReused?: boolean }

/** What a page provides for a payment: prices, the order request and handlers for the outcomes. */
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
  /**
   * Loads the amount due for a new order. Only defined for orders that appear in the order list. Users can pay or
   * cancel unpaid orders there, so each tap places a new order. For all other orders, the app compares the current
   * price with the displayed one instead.
   */
  fetchAmountDue?: (id: PayableId) => Promise<Amount>
  /** Added to the parameters of the prepay request. */
  extraParams?: Record<string, unknown>
  /** The payment method that the user has chosen. WeChat Pay is used if the page offers no choice. */
  method?: PaymentMethod
  /** Text of the loading overlay until the payment app opens. */
  loadingText?: string

  /** `wasSettled` is true if nothing was left to pay, and the payment app was therefore not opened. */
  onPaid: (id: PayableId, wasSettled: boolean) => Navigation
  /** The server has not received a payment. Usually, the user has cancelled it in the payment app. */
  onFailed?: (id: PayableId) => Navigation
  /** Neither the payment app nor the server could tell the outcome. */
  onUnconfirmed?: (id: PayableId) => Navigation
  /** The order exists, but its payment could not be started. `reply` is missing if the server was unreachable. */
  onPrepayFailed?: (id: PayableId, reply?: ApiReply) => Navigation
  onOrderFailed?: (reply?: ApiReply<PayableId>) => Navigation
  /** The user left the page before paying the order. */
  onAbandoned?: (id: PayableId) => void
}

/**
 * Error code, defined by the app: the price differs from the displayed one, or the product is no longer available.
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

const openPaymentApp: Record<PaymentMethod, (prepay: PrepayReply) => Promise<PaymentReport>> = {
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

/** `reply` explains the problem, and is missing if the price could not be loaded. */
interface PriceProblem {
  reply?: OrderReply
}

/** Compares the current price with the expected one. Returns undefined if they are equal. */
export async function findPriceProblem(
  expectedPrice: Amount,
  currentPrice: Promise<Amount>,
): Promise<PriceProblem | undefined> {
  try {
    const price = await currentPrice
    return price !== undefined && roundToCents(price) === roundToCents(expectedPrice)
      ? undefined
      : { reply: createOfferChangedReply(price) }
  } catch (error) {
    return { reply: toErrorReply(error) }
  }
}

/** One tap on a pay button, with the data that all steps of its payment need. */
interface PaymentTap<Purchase> {
  flow: PaymentFlow<Purchase>
  purchase: Purchase
  /** Taps with the same key and displayed price share one order. */
  purchaseKey: string
  isStillOnPage: () => boolean
}

/** Reports the outcome to the page if the payment ends before the payment app opens. */
type Ending = () => Navigation | Promise<Navigation>

interface PreparedPayment {
  id: PayableId
  prepay: PrepayReply
}

/** Runs the steps before the payment app opens. Each step can end the payment. */
async function preparePayment<Purchase>(paymentTap: PaymentTap<Purchase>): Promise<PreparedPayment | Ending> {
  const { flow, isStillOnPage } = paymentTap
  const order = await findOrPlaceOrder(paymentTap)
  if (typeof order === 'function') return order
  const { id, isReused } = order
  // if another page has opened the payment app for this order, that page reports the outcome
  const abandon = () => (findAttempt(flow.kind, id)?.openedAt ? undefined : flow.onAbandoned?.(id))
  if (!isStillOnPage()) return abandon

  const replies = await requestPrepay(paymentTap, order)
  // a free order can't have been paid before, so there is no earlier payment to report
  const isFree = roundToCents(flow.displayedPrice) === 0
  if (replies.isPaid && isReused && !isFree)
    return settleEarlierOrder(paymentTap, id) ?? preparePayment(paymentTap)
  if (replies.isPaid) {
    saveAttempt(flow.kind, id, { outcome: 'paid' })
    return () => flow.onPaid(id, true)
  }
  if (isReused && !replies.isAccepted && isDefinitiveReply(replies.prepay)) {
    // the order was closed, so a new one is placed
    discardOrder(paymentTap, id)
    return preparePayment(paymentTap)
  }
  return isStillOnPage() ? checkPrepay(paymentTap, id, replies) : abandon
}

interface PayableOrder {
  id: PayableId
  agreedPrice?: Amount
  /** Whether an earlier tap has placed the order. */
  isReused?: boolean
}

/** Reuses the order of an earlier tap if its price is still displayed. Otherwise, places a new one. */
async function findOrPlaceOrder<Purchase>(paymentTap: PaymentTap<Purchase>): Promise<PayableOrder | Ending> {
  const { flow, purchase, purchaseKey, isStillOnPage } = paymentTap
  const { onOrderFailed = showApiError } = flow
  if (!flow.placeOrder) return { id: purchase as PayableId }
  const displayedPrice = roundToCents(flow.displayedPrice)
  const earlierOrders = findUnsettledOrders(purchaseKey)
  const reusableOrder = earlierOrders.find(({ reusablePrice }) => reusablePrice === displayedPrice)
  try {
    // the user may have paid an earlier order after all, even one that was closed or had another price
    for (const { id, openedAt } of earlierOrders)
      if (id !== reusableOrder?.id && openedAt && (await fetchPaymentStatus(flow.kind, id)))
        return settleEarlierOrder(paymentTap, id) ?? findOrPlaceOrder(paymentTap)
  } catch (error) {
    return () => (isStillOnPage() ? onOrderFailed(toErrorReply(error)) : undefined)
  }
  return reusableOrder ? { id: reusableOrder.id, isReused: true } : placeOrder(paymentTap)
}

/**
 * Places the order only if the current price equals the displayed price, because the server charges the current price
 * without asking.
 */
async function placeOrder<Purchase>(paymentTap: PaymentTap<Purchase>): Promise<PayableOrder | Ending> {
  const { flow, purchase, purchaseKey, isStillOnPage } = paymentTap
  const { kind, displayedPrice, fetchPrice, onPaid, onOrderFailed = showApiError } = flow
  const priceProblem = await findPriceProblem(displayedPrice, fetchPrice(purchase))
  if (!isStillOnPage()) return () => undefined
  if (priceProblem) return () => onOrderFailed(priceProblem.reply)
  const reply = await requestOrder(paymentTap)
  if (reply?.errno === NOTHING_LEFT_TO_PAY)
    return findAttempt(kind, reply.data)?.openedAt
      ? finishWithEarlierOrder(paymentTap, reply.data)
      : () => onPaid(reply.data, true)
  if (reply?.errno !== 0) return () => onOrderFailed(reply)
  if (!reply.data) return () => onOrderFailed(INVALID_REPLY)
  const { data: id, agreedPrice, isReused } = reply
  const reusablePrice = kind.needsNewOrder ? undefined : roundToCents(displayedPrice)
  if (!flow.fetchAmountDue) saveAttempt(kind, id, { purchaseKey, reusablePrice })
  return { id, agreedPrice, isReused }
}

/**
 * Order requests without a reply, by session, purchase key and displayed price. If the user taps again, no other request
 * is sent. After a sign-out, the earlier requests never settle, so a new session must not wait for them.
 */
const pendingOrders = new Map<string, Promise<OrderReply | undefined>>()

function requestOrder<Purchase>({ flow, purchase, purchaseKey }: PaymentTap<Purchase>) {
  const send = (): Promise<OrderReply | undefined> => flow.placeOrder!(purchase).catch(toErrorReply)
  if (flow.fetchAmountDue || flow.kind.needsNewOrder) return send()
  const key = `${session.token} ${purchaseKey} ${roundToCents(flow.displayedPrice)}`
  const pendingOrder = pendingOrders.get(key)
  if (pendingOrder) return pendingOrder.then((reply) => reply && { ...reply, isReused: true })
  const order = send().finally(() => pendingOrders.delete(key))
  pendingOrders.set(key, order)
  return order
}

/** Ends the payment because the money for an earlier order of the same purchase has arrived. */
function finishWithEarlierOrder<Purchase>(
  { flow, isStillOnPage }: PaymentTap<Purchase>,
  id: PayableId,
): Ending {
  return async () => {
    // the next tap will find the payment again
    if (!isStillOnPage()) return
    // without this message, the user would believe that this tap has paid for another one
    await showEarlierPaymentAlert()
    // saved only now, because the user may close the app before reading the message
    saveAttempt(flow.kind, id, { outcome: 'paid' })
    return flow.onPaid(id, true)
  }
}

/**
 * Called when the server has confirmed the payment for an earlier order of the same purchase. Returns undefined if the
 * user already knows of that payment, and therefore wants to buy the same thing once more.
 */
function settleEarlierOrder<Purchase>(paymentTap: PaymentTap<Purchase>, id: PayableId): Ending | undefined {
  const { kind } = paymentTap.flow
  if (findAttempt(kind, id)?.outcome !== 'reported') return finishWithEarlierOrder(paymentTap, id)
  saveAttempt(kind, id, { outcome: 'paid' })
  return undefined
}

interface PrepayResult {
  /** Missing if the server was unreachable. */
  prepay?: PrepayReply
  isAccepted: boolean
  /** Whether nothing is left to pay; `undefined` if the server didn't tell. */
  isPaid?: boolean
  amountProblem?: PriceProblem
}

/** Requests the prepay data, and compares the amount due with the price that the user has accepted. */
async function requestPrepay<Purchase>(
  paymentTap: PaymentTap<Purchase>,
  order: PayableOrder,
): Promise<PrepayResult> {
  const { kind, method, extraParams } = paymentTap.flow
  const { id } = order
  const prepayRequest = kind.requestPrepay(id, { payPlatform: method, ...extraParams }).catch(() => undefined)
  // without an order, the amount is only fixed by the prepay request, so the price must be compared afterwards
  if (kind.hasNoOrder) await prepayRequest
  const [prepay, amountProblem, hasPaidBefore] = await Promise.all([
    prepayRequest,
    findAmountProblem(paymentTap, order),
    // without an order, only another request shows whether the user has already paid, perhaps on another device
    kind.hasNoOrder && kind.isPaid ? fetchPaymentStatusWithRetry(kind, id).catch(() => undefined) : false,
  ])
  return {
    prepay,
    isAccepted: prepay?.errno === 0 || Boolean(method && prepay?.success),
    isPaid: showsPayment(prepay, kind) || (isDefinitiveReply(prepay) && hasPaidBefore),
    amountProblem,
  }
}

/** Compares the amount that the user will be charged with the price that the user has accepted. */
function findAmountProblem<Purchase>(
  { flow, purchase }: PaymentTap<Purchase>,
  { id, agreedPrice = flow.displayedPrice }: PayableOrder,
) {
  if (flow.fetchAmountDue) return findPriceProblem(agreedPrice, flow.fetchAmountDue(id))
  const currentPrice = flow.fetchPrice(purchase)
  if (!flow.placeOrder) return findPriceProblem(agreedPrice, currentPrice)
  // if the server no longer has a price for the product, this order has probably taken the last item
  const currentOrAgreedPrice = currentPrice.then(
    (price) => price ?? agreedPrice,
    (error) => (isDefinitiveReply(toErrorReply(error)) ? agreedPrice : Promise.reject(error)),
  )
  return findPriceProblem(agreedPrice, currentOrAgreedPrice)
}

/** Lets the payment app open only if the server has accepted the payment, and the user is charged the right amount. */
function checkPrepay<Purchase>(
  paymentTap: PaymentTap<Purchase>,
  id: PayableId,
  { prepay, isAccepted, isPaid, amountProblem }: PrepayResult,
): PreparedPayment | Ending {
  const { flow } = paymentTap
  const { onOrderFailed = showApiError, onPrepayFailed = (_, reply) => showApiError(reply) } = flow
  if (!prepay || !isAccepted) return () => onPrepayFailed(id, prepay)
  if (isPaid === undefined) return () => onPrepayFailed(id)
  if (amountProblem?.reply?.errno === OFFER_CHANGED && flow.placeOrder && !flow.fetchAmountDue) {
    // the price has changed while the order was placed
    discardOrder(paymentTap, id)
    return () => onOrderFailed(amountProblem.reply)
  }
  if (amountProblem) return () => onPrepayFailed(id, amountProblem.reply)
  const hasPaymentData = flow.method === 'ali' ? prepay.body : prepay.data
  return hasPaymentData ? { id, prepay } : () => onPrepayFailed(id, INVALID_REPLY)
}

/** Makes the next tap place a new order instead of reusing this one. */
const discardOrder = <Purchase>({ flow }: PaymentTap<Purchase>, id: PayableId) =>
  saveAttempt(flow.kind, id, { reusablePrice: undefined })

async function withLoading<Value>(text: string | undefined, task: Promise<Value>): Promise<Value> {
  if (!text) return task
  showLoading(text)
  return task.finally(hideLoading)
}

export async function pay<Purchase>(flow: PaymentFlow<Purchase>, purchase: Purchase): Promise<Navigation> {
  const { kind, method = 'wx', loadingText, onPaid, onAbandoned } = flow
  const { onFailed = () => showToast('支付失败'), onUnconfirmed = () => void showUnconfirmedAlert(kind) } =
    flow
  const { userId } = session.user
  const isStillOnPage = trackCurrentPage()
  const purchaseKey = JSON.stringify([userId, kind.name, purchase])

  const prepared = await withLoading(
    loadingText,
    preparePayment({ flow, purchase, purchaseKey, isStillOnPage }),
  )
  // if another user has signed in during the payment, that user must neither see the outcome nor pay
  const isOtherUser = () => session.user.userId !== userId
  if (typeof prepared === 'function') return session.user.userId && isOtherUser() ? undefined : prepared()
  const { id, prepay } = prepared
  if (isOtherUser()) return
  const mayBePaid =
    mayStillArrive(kind, id) ||
    findUnsettledOrders(purchaseKey).some((order) => order.id !== id && mayArrive(order))
  if (mayBePaid && (!(await confirmPayAgain()) || !isStillOnPage())) return

  const earlierAttempt = findAttempt(kind, id)
  // a success that the payment app has reported remains true, even if the user cancels the next attempt
  const wasReported = earlierAttempt?.outcome === 'reported'
  saveAttempt(kind, id, { openedAt: serverNow(), outcome: wasReported ? 'reported' : undefined })
  const report = await duringUserInput(openPaymentApp[method](prepay))
  if (isOtherUser()) return
  if (report === 'cancelled') {
    // the user has only cancelled this attempt, so an earlier payment for the same id may still arrive in its own time
    const { openedAt, outcome } = earlierAttempt ?? {}
    saveAttempt(kind, id, openedAt ? { openedAt, outcome } : { outcome: 'cancelled' })
  }
  const isPaid =
    report === 'paid' || (await withLoading(localized('确认付款中', 'Checking'), checkOutcome(kind, id)))
  if (isOtherUser()) return
  if (isPaid) {
    // if the payment app has reported no success and the user has left the page, the next tap has to tell them
    if (report === 'paid' || isStillOnPage())
      saveAttempt(kind, id, { outcome: report === 'paid' ? 'reported' : 'paid' })
    return onPaid(id, false)
  }
  if (isPaid === undefined || wasReported) return onUnconfirmed(id)
  return !isStillOnPage() && onAbandoned ? onAbandoned(id) : onFailed(id)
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
  const msSinceLastTap = now - (lastTaps.get(key) ?? -Infinity)
  // a negative value means that the clock was set back: the tap is accepted, because the button would otherwise stay
  // locked
  if (msSinceLastTap >= 0 && msSinceLastTap < ms) return false
  lastTaps.set(key, now)
  return true
}

/** Makes `acceptTap` accept the next tap immediately, for example after a failed attempt. */
export const resetTapThrottle = (key: string) => void lastTaps.delete(key)
