import type { CheckoutReply, OrderGroup } from './records'

/** 0: whichever coupon is best; -1: none; else the ids of the chosen ones. */
export type CouponChoice = number | number[]

const isOnly = (choice: CouponChoice, id: number) =>
  Array.isArray(choice) && choice.length === 1 && choice[0] === id

const isEmpty = (choice: CouponChoice) => Array.isArray(choice) && !choice.length

/** The choice in a price request. */
export const couponQuery = (choice: CouponChoice): string => (isEmpty(choice) ? '-1' : String(choice))

/** The choice in the order itself. */
export const couponsToSend = (choice: CouponChoice): number[] =>
  Array.isArray(choice) && choice[0] !== 0 ? choice : []

export const isWithoutCoupon = (choice: CouponChoice) => choice === -1 || isOnly(choice, -1)

/** No coupon fits the order, or one could be used, or some are. */
export function couponState(choice: CouponChoice): 'unavailable' | 'unused' | 'used' {
  if (isWithoutCoupon(choice)) return 'unused'
  return choice === 0 || isOnly(choice, 0) || isEmpty(choice) ? 'unavailable' : 'used'
}

/** What the coupon page offers: 2 for a single piece, for which there are coupons of its own, else 3. */
export function onlyShoping(groups: readonly OrderGroup[] = []): 2 | 3 {
  const lines = groups.flatMap(({ cartList }) => cartList)
  return lines.length === 1 && lines[0].number === 1 ? 2 : 3
}

/** 0: all postage is included, 1: none is, 2: some. */
export function shippingNotice({ isMultiOrderModel, brandCartgoods = [] }: CheckoutReply): 0 | 1 | 2 {
  if (isMultiOrderModel !== 1) return 1
  const isFree = brandCartgoods.flatMap(({ cartList }) => cartList.map(({ freeShipping }) => freeShipping))
  if (isFree.includes(true) === isFree.includes(false)) return 2
  return isFree.includes(true) ? 0 : 1
}

export const nothingPriced: CheckoutReply = {
  actualPrice: 0,
  orderTotalPrice: 0,
  goodsTotalPrice: 0,
  couponPrice: 0,
  grouponPrice: 0,
  freightPrice: 0,
  couponId: [0],
  addressId: 0,
  checkedAddress: null,
  availableCouponLength: 0,
  grouponRulesId: 0,
  isEarnestMoneyOrder: false,
  isMultiOrderModel: 0,
}

/** The prices as they are shown and paid: never below 0, and without coupons where the user ticked none. */
export const priced = (reply: CheckoutReply, asked: CouponChoice): CheckoutReply => ({
  ...reply,
  couponPrice: reply.couponPrice ?? 0,
  actualPrice: Math.max(0, reply.actualPrice),
  orderTotalPrice: isEmpty(asked) ? reply.goodsTotalPrice : Math.max(0, reply.orderTotalPrice),
})

/** All that the buyer agrees to: goods, quantities, prices, coupons, sums and the address. */
const dealOf = ({ brandCartgoods = [], checkedGoodsList = [], ...deal }: CheckoutReply) =>
  JSON.stringify([
    [...brandCartgoods.flatMap(({ cartList }) => cartList), ...checkedGoodsList].map(
      ({ goodsId, specifications, price, number }) => [goodsId, specifications, price, number],
    ),
    [deal.couponId, deal.couponPrice, deal.goodsTotalPrice, deal.addressId],
    Math.max(0, deal.actualPrice),
  ])

export const isSameDeal = (now: CheckoutReply, seen: CheckoutReply) => dealOf(now) === dealOf(seen)
