import { addOnce } from '@/app/sendOnce'
import { fetchOrder } from '@/domain/order/loadOrder'
import { OrderType } from '@/domain/order/records'
import { fetchAllOrders, ShowType } from '@/domain/order/fetchOrders'
import { apiPath, apiTable } from '@/utils/apiTable'
import { request, type ApiReply } from '@/utils/request'
import { toCouponQuery, toCouponIds, hasSameTerms, type CouponChoice } from './couponChoice'
import type { CheckoutReply, OrderGroup, PlacedOrder } from './records'

/** The choices of the buyer that determine the contents and the price of an order. */
export interface CheckoutOptions {
  /** Whether to request the discounted price that only invited users get. */
  couponUser: boolean
  /** The chosen coupons, or whether the server should choose them. */
  couponId: CouponChoice
  addressId: number | string
  /** Id of the cart line for "buy now"; 0 for all checked lines of the cart. */
  cartId: number
  /** Id of the discount for ordering as a group; 0 if there is none. */
  grouponRulesId: number
}

export const requestPrices = ({ couponUser, couponId, addressId, cartId, grouponRulesId }: CheckoutOptions) =>
  request(apiTable.CartCheckout, {
    couponUser: couponUser ? 1 : 0,
    couponId: toCouponQuery(couponId),
    addressId,
    cartId,
    grouponRulesId: grouponRulesId || 0,
  })

type OrderRequest = CheckoutOptions & {
  /** The buyer's message to the seller. */
  message: string
  /** Id of the group that the buyer joins with this order; 0 if there is none. */
  grouponLinkId: number
}

/** Describes the contents of an order, in order to find it in the order list. */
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

/** Whether all products of the order are discounted for invited users. */
export const hasInviteeOffer = async (groups: readonly OrderGroup[] = []) =>
  Boolean(await checkInviteeOffer(groups.flatMap(({ cartList }) => cartList).map(({ goodsId }) => goodsId)))

/** Whether all these products are discounted for invited users; `undefined` if a request failed. */
export async function checkInviteeOffer(goodsIds: readonly number[]): Promise<boolean | undefined> {
  const replies = await Promise.all(
    goodsIds.map((id) => request(apiPath('usableGoods', id)).catch(() => undefined)),
  )
  if (replies.includes(undefined)) return undefined
  // the endpoint returns true for products that are excluded from the discount
  return replies.length > 0 && replies.every((reply) => reply?.errno === 0 && !reply.data)
}

/** Error code that only the app uses: the orders have been created, but each order must be paid separately. */
export const SEPARATE_PAYMENTS = -3

/** Fetches the price of the order. Returns `undefined` if the order now differs from what the buyer has seen. */
export async function fetchCheckoutPrice(
  options: CheckoutOptions,
  displayedOrder: CheckoutReply,
): Promise<number | undefined> {
  // the cart, a price or the address may have changed since the page was loaded
  const { errno, data } = await requestPrices(options)
  return errno === 0 && hasSameTerms(data, displayedOrder) ? displayedOrder.actualPrice : undefined
}

/**
 * Whether the id belongs to the order of a single seller. For a checkout with products of several sellers,
 * the server can also return an id with which all their orders are paid together.
 */
const isSingleOrder = (contentsByBrand: readonly string[], orderId: number) =>
  fetchOrder({ orderId }).then(
    ({ orderGoods }) => contentsByBrand.includes(describeContents(orderGoods)),
    () => false,
  )

/**
 * Submits the order. Once the server has created it, `onOrdered` is called, even if the buyer has left the page or the
 * reply was lost.
 */
export async function placeOrder(
  orderRequest: OrderRequest,
  { brandCartgoods, checkedGoodsList = [] }: CheckoutReply,
  onOrdered: (order: PlacedOrder) => void,
): Promise<ApiReply<number>> {
  const contentsByBrand = brandCartgoods?.map(({ cartList }) => describeContents(cartList)) ?? [
    describeContents(checkedGoodsList),
  ]
  const { data, found, ...reply } = await submitOrder({
    order: orderRequest,
    contentsByBrand: contentsByBrand.sort(),
  })
  if (reply.errno !== 0) return { ...reply, data: 0 }
  const placedOrder = found ? { orderId: found.id, orderSn: found.orderSn } : (data as PlacedOrder)
  onOrdered(placedOrder)
  // only the reply to the submission contains the id for paying all orders together; after a lost reply, the order was
  // found in the order list, where each order has its own id
  const needsSeparatePayments =
    contentsByBrand.length > 1 && (found || (await isSingleOrder(contentsByBrand, placedOrder.orderId)))
  return { errno: needsSeparatePayments ? SEPARATE_PAYMENTS : 0, data: placedOrder.orderId }
}
