import { loadOrders } from '@/domain/order/lists'
import { apiPath, apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { couponQuery, couponsToSend, type CouponChoice } from './choice'
import type { CheckoutReply, OrderGroup } from './records'

interface Wish {
  /** At the price for invited guests. */
  couponUser: boolean
  couponId: CouponChoice
  addressId: number | string
  /** 0: the checked lines of the cart. */
  cartId: number
  grouponRulesId: number
}

export const askPrices = ({ couponUser, couponId, addressId, cartId, grouponRulesId }: Wish) =>
  request<CheckoutReply>(apiTable.CartCheckout, {
    couponUser: couponUser ? 1 : 0,
    couponId: couponQuery(couponId),
    addressId,
    cartId,
    grouponRulesId: grouponRulesId || 0,
  })

export const submitOrder = ({
  couponUser,
  couponId,
  ...order
}: Wish & { message: string; grouponLinkId: number }) =>
  request<{ orderId: number; orderSn: string }>(
    apiTable.OrderSubmit,
    { couponUser: couponUser ? 1 : 0, couponId: couponsToSend(couponId), ...order },
    'POST',
  )

/** Whether the offer for invited guests holds for every goods of the order. */
export async function isGuestOffer(groups: readonly OrderGroup[] = []): Promise<boolean> {
  const replies = await Promise.all(
    groups
      .flatMap(({ cartList }) => cartList)
      .map(({ goodsId }) => request<boolean>(apiPath('usableGoods', goodsId)).catch(() => undefined)),
  )
  // what comes back is whether the goods is excluded
  return replies.length > 0 && replies.every((reply) => reply?.errno === 0 && !reply.data)
}

/** Whether an order waits for money after all: its price can have risen since the buyer saw it. */
export async function isDue(orderSn: string): Promise<boolean> {
  const unpaid = await loadOrders({ showType: 1 }, 1).catch(() => undefined)
  return Boolean(unpaid?.rows.some((order) => order.orderSn === orderSn && order.actualPrice > 0))
}
