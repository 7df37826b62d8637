import { addOnce } from '@/app/sendOnce'
import { askOrder } from '@/domain/order/loadOrder'
import { OrderType } from '@/domain/order/records'
import { allRows, ShowType } from '@/domain/order/rows'
import { apiPath, apiTable } from '@/utils/apiTable'
import { request, type ApiReply } from '@/utils/request'
import { couponQuery, couponsToSend, isSameDeal, type CouponChoice } from './choice'
import type { CheckoutReply, OrderGroup, PlacedOrder } from './records'

export interface Wish {
  /** At the price for invited guests. */
  couponUser: boolean
  couponId: CouponChoice
  addressId: number | string
  /** 0: the checked lines of the cart. */
  cartId: number
  grouponRulesId: number
}

export const askPrices = ({ couponUser, couponId, addressId, cartId, grouponRulesId }: Wish) =>
  request(apiTable.CartCheckout, {
    couponUser: couponUser ? 1 : 0,
    couponId: couponQuery(couponId),
    addressId,
    cartId,
    grouponRulesId: grouponRulesId || 0,
  })

type OrderWish = Wish & { message: string; grouponLinkId: number }

/** What an order is told from others by; the server makes one for each seller. */
const contentsOf = (lines: readonly { goodsId: number; number: number }[]) =>
  lines
    .map(({ goodsId, number }) => `${goodsId} x ${number}`)
    .sort()
    .join()

const submitOrder = addOnce({
  kind: 'order',
  async send({ wish: { couponUser, couponId, ...order } }: { wish: OrderWish; parts: string[] }) {
    const payment = { couponUser: couponUser ? 1 : 0, couponId: couponsToSend(couponId) }
    const reply = await request(apiTable.OrderSubmit, { ...payment, ...order }, 'POST')
    return reply.errno === 0 && !reply.data ? Promise.reject('an answer without its order') : reply
  },
  fetchRows: () => allRows(ShowType.all),
  // the orders for all sellers are made at once: one of them tells of all
  requestKey: ({ parts: [first] }) => [OrderType.goods, first],
  rowKey: ({ orderType, goodsList }) => [orderType, contentsOf(goodsList)],
  refusalIsFinal: true,
})

/** Whether the offer for invited guests holds for every goods of the order. */
export const isGuestOffer = async (groups: readonly OrderGroup[] = []) =>
  Boolean(await isForGuests(groups.flatMap(({ cartList }) => cartList).map(({ goodsId }) => goodsId)))

/** Nothing when the server has not answered. */
export async function isForGuests(goodsIds: readonly number[]): Promise<boolean | undefined> {
  const replies = await Promise.all(
    goodsIds.map((id) => request(apiPath('usableGoods', id)).catch(() => undefined)),
  )
  if (replies.includes(undefined)) return undefined
  // what comes back is whether the goods is excluded
  return replies.length > 0 && replies.every((reply) => reply?.errno === 0 && !reply.data)
}

/** Not the server's: ordered, but not to be paid all at once. */
export const TO_PAY_APART = -3

/** What the deal costs that the buyer sees; nothing when it is another one by now. */
export async function priceNow(wish: Wish, seen: CheckoutReply): Promise<number | undefined> {
  // cart, prices and addresses can have changed on another phone since they came on screen
  const { errno, data } = await askPrices(wish)
  return errno === 0 && isSameDeal(data, seen) ? seen.actualPrice : undefined
}

/** Whether a number is that of the order for one seller, by which nobody can pay them all. */
const isOneOf = (parts: readonly string[], orderId: number) =>
  askOrder({ orderId }).then(
    ({ orderGoods }) => parts.includes(contentsOf(orderGoods)),
    () => false,
  )

/** Orders the deal that the buyer sees. `ordered` hears of it also when nobody waits any more. */
export async function placeOrder(
  wish: OrderWish,
  { brandCartgoods, checkedGoodsList = [] }: CheckoutReply,
  ordered: (placed: PlacedOrder) => void,
): Promise<ApiReply<number>> {
  const parts = brandCartgoods?.map(({ cartList }) => contentsOf(cartList)) ?? [contentsOf(checkedGoodsList)]
  const { data, found, ...reply } = await submitOrder({ wish, parts: parts.sort() })
  if (reply.errno !== 0) return { ...reply, data: 0 }
  const placed = found ? { orderId: found.id, orderSn: found.orderSn } : (data as PlacedOrder)
  ordered(placed)
  // only the answer itself has the number that all parts are paid by, if there is one
  const isApart = parts.length > 1 && (found || (await isOneOf(parts, placed.orderId)))
  return { errno: isApart ? TO_PAY_APART : 0, data: placed.orderId }
}
