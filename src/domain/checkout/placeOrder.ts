import { addOnce, NOT_SENT } from '@/app/sendOnce'
import { OrderType } from '@/domain/order/records'
import { fetchAllOrders, ShowType, type PreloadedOrders } from '@/domain/order/fetchOrders'
import { orderPaymentKind } from '@/domain/order/orderPayment'
import { saveAttempt } from '@/domain/payment/attempts'
import type { PayableId } from '@/domain/payment/kinds'
import { checkInviteeOffer } from '@/domain/referral/inviteePrice'
import { apiTable } from '@/utils/apiTable'
import { add } from '@/utils/money'
import {
  isDefinitiveReply,
  NOT_SIGNED_IN,
  request,
  requestWithoutRetry,
  toApiError,
  type ApiReply,
} from '@/utils/request'
import { toCouponQuery, toCouponIds, hasSameTerms, type CouponChoice } from './couponChoice'
import type { CheckoutReply, PlacedOrder } from './records'

/** The choices of the buyer that determine the contents and the price of an order. */
export interface CheckoutOptions {
  /** Whether to request the discounted price that only invited users get. */
  couponUser: boolean
  couponId: CouponChoice
  addressId: number | string
  /** Id of the cart line for "buy now"; 0 for all checked lines of the cart. */
  cartId: number
  /** Id of the discount for ordering as a group; 0 if there is none. */
  grouponRulesId: number
}

/** Error code if the order exceeds the limit for a single payment. */
export const AMOUNT_TOO_HIGH = 503

const toPriceQuery = ({ couponUser, couponId, addressId, cartId, grouponRulesId }: CheckoutOptions) => ({
  couponUser: couponUser ? 1 : 0,
  couponId: toCouponQuery(couponId),
  addressId,
  cartId,
  grouponRulesId: grouponRulesId || 0,
})

export const requestPrices = (options: CheckoutOptions) =>
  requestWithoutRetry(apiTable.CartCheckout, toPriceQuery(options))

type OrderRequest = CheckoutOptions & {
  message: string
  /** Id of the group that the buyer joins with this order; 0 if there is none. */
  grouponLinkId: number
}

/** Returns the products and quantities of an order as a text, by which the order can be found in the order list. */
const describeContents = (lines: readonly { goodsId: number; number: number }[]) =>
  lines
    .map(({ goodsId, number: quantity }) => `${goodsId} x ${quantity}`)
    .sort()
    .join()

const submitOrder = addOnce({
  kind: 'order',
  async send({
    order: { couponUser, couponId, ...fields },
  }: {
    order: OrderRequest
    /** The products of each brand, see `describeContents`. */
    contentsByBrand: string[]
  }) {
    const discounts = { couponUser: couponUser ? 1 : 0, couponId: toCouponIds(couponId) }
    const reply = await request(apiTable.OrderSubmit, { ...discounts, ...fields }, 'POST')
    return reply.errno === 0 && !reply.data ? Promise.reject('the reply contains no order') : reply
  },
  fetchRows: () => fetchAllOrders(ShowType.all),
  // the server creates the orders of all sellers together: if the first one exists, the others exist as well
  requestKey: ({ contentsByBrand: [firstContents] }) => [OrderType.fixedPrice, firstContents],
  rowKey: ({ orderType, goodsList }) => [orderType, describeContents(goodsList)],
  isRejectionFinal: true,
})

/** Whether the server has rejected a request for prices for good. A busy server says nothing about the order. */
const isRejected = (reply: ApiReply) => reply.errno === AMOUNT_TOO_HIGH || isDefinitiveReply(reply)

/** Error code if the server refuses the discount for invited users. A busy server sends it, too. */
const DISCOUNT_REFUSED = 502

/**
 * Whether the order is cheaper for the user, who was invited. Returns `undefined` if the server didn't answer.
 */
export async function checkInviteeOrder(options: CheckoutOptions): Promise<boolean | undefined> {
  try {
    // repeated like any request for data: if the error code remains the same, the server is not just busy
    const reply = await request(apiTable.CartCheckout, toPriceQuery({ ...options, couponUser: true }))
    if (reply.errno !== 0) return false
    const lines = (reply.data.brandCartgoods ?? []).flatMap(({ cartList }) => cartList)
    return await checkInviteeOffer(lines.map(({ goodsId }) => goodsId))
  } catch (error) {
    const errno = (error as ReturnType<typeof toApiError>)?.errno
    return errno === DISCOUNT_REFUSED || errno === AMOUNT_TOO_HIGH ? false : undefined
  }
}

/** Marks an error that has occurred before the order was sent, so that the buyer stays on the checkout page. */
export const toNotSentError = (reply?: ApiReply) =>
  reply && { ...toApiError(reply), errno: reply.errno === NOT_SIGNED_IN ? NOT_SIGNED_IN : NOT_SENT }

/**
 * Fetches the price of the order. Returns `undefined` if the order now differs from what the buyer has seen, or if the
 * server has rejected it. Rejects if the server is busy.
 */
export async function fetchCheckoutPrice(
  options: CheckoutOptions,
  displayedOrder: CheckoutReply,
): Promise<number | undefined> {
  // the cart, a price or the address may have changed since the page was loaded
  const reply = await requestPrices(options)
  if (reply.errno === 0)
    return hasSameTerms(reply.data, displayedOrder) ? displayedOrder.actualPrice : undefined
  if (isRejected(reply)) return undefined
  throw toNotSentError(reply)
}

/**
 * Loads the amount due for a new order. If `orderId` is the common id of several orders, the server has no order details
 * for this id, so the amounts of all new orders are added up. The app remembers these orders, so that it can check their
 * payment later.
 */
export async function fetchAmountDue(
  orderId: PayableId,
  hasSeveralSellers: boolean,
  earlierOrders?: PreloadedOrders,
): Promise<number> {
  const [reply, orders, olderOrders] = await Promise.all([
    request(apiTable.OrderDetail, { orderId }),
    hasSeveralSellers ? fetchAllOrders(ShowType.all).catch(() => undefined) : undefined,
    earlierOrders?.rows.catch(() => undefined),
  ])
  if (reply.errno === 0) return reply.data.orderInfo.actualPrice
  // no reason is given, because the server's message is about the missing details, not about the new order
  if (!isDefinitiveReply(reply) || !orders || !olderOrders) throw 'the amount due could not be loaded'
  const olderIds = olderOrders.map(({ id }) => id)
  const newOrders = orders.filter(({ id, handleOption }) => handleOption.pay && !olderIds.includes(id))
  if (newOrders.length) saveAttempt(orderPaymentKind, orderId, { orderIds: newOrders.map(({ id }) => id) })
  return add(0, ...newOrders.map(({ actualPrice }) => actualPrice))
}

/**
 * Submits the order. If the reply is lost, looks for the new order in the order list. Calls `onOrdered` once the server
 * has created the order, even if the buyer has left the page.
 *
 * If the products are from several sellers, the server creates an order for each seller. The returned id is either a
 * common id, with which all these orders can be paid together, or the id of a single order. After a lost reply, it is
 * always the id of a single order.
 */
export async function placeOrder(
  orderRequest: OrderRequest,
  { brandCartgoods, checkedGoodsList = [] }: CheckoutReply,
  earlierOrders: PreloadedOrders | undefined,
  onOrdered: (order: PlacedOrder) => void,
): Promise<ApiReply<number>> {
  const contentsByBrand = brandCartgoods?.map(({ cartList }) => describeContents(cartList)) ?? [
    describeContents(checkedGoodsList),
  ]
  const { data, found, ...reply } = await submitOrder(
    { order: orderRequest, contentsByBrand: contentsByBrand.sort() },
    earlierOrders,
  )
  if (reply.errno !== 0) return { ...reply, data: 0 }
  const placedOrder = found ? { orderId: found.id, orderSn: found.orderSn } : (data as PlacedOrder)
  onOrdered(placedOrder)
  return { errno: 0, data: placedOrder.orderId }
}
