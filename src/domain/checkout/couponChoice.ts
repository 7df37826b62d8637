import type { CheckoutReply, OrderGroup } from './records'

/** 0: the server applies the best coupon; -1: no coupon is applied; otherwise the ids of the chosen coupons. */
export type CouponChoice = number | number[]

const containsOnly = (choice: CouponChoice, id: number) =>
  Array.isArray(choice) && choice.length === 1 && choice[0] === id

const isEmpty = (choice: CouponChoice) => Array.isArray(choice) && !choice.length

/** Converts the choice to the format of price requests. */
export const toCouponQuery = (choice: CouponChoice): string => (isEmpty(choice) ? '-1' : String(choice))

/** Converts the choice to the format of order requests. */
export const toCouponIds = (choice: CouponChoice): number[] =>
  Array.isArray(choice) && choice[0] !== 0 ? choice : []

export const hasDeclinedCoupons = (choice: CouponChoice) => choice === -1 || containsOnly(choice, -1)

/** Whether coupons are applied, could be applied, or aren't available for this order. */
export function getCouponState(choice: CouponChoice): 'unavailable' | 'unused' | 'used' {
  if (hasDeclinedCoupons(choice)) return 'unused'
  return choice === 0 || containsOnly(choice, 0) || isEmpty(choice) ? 'unavailable' : 'used'
}

/**
 * Returns the `onlyShoping` parameter of the coupon page. With 2, the page also lists coupons that are only valid for
 * orders of a single item. With 3, it leaves them out.
 */
export function getCouponListType(groups: readonly OrderGroup[] = []): 2 | 3 {
  const lines = groups.flatMap(({ cartList }) => cartList)
  return lines.length === 1 && lines[0].number === 1 ? 2 : 3
}

/**
 * Returns which notice about shipping to show. 0: none, because shipping is free. 1: shipping is not included
 * in the price. 2: shipping is included for some products only.
 */
export function getShippingNotice({ isMultiOrderModel, brandCartgoods = [] }: CheckoutReply): 0 | 1 | 2 {
  if (isMultiOrderModel !== 1) return 1
  const freeShippingFlags = brandCartgoods.flatMap(({ cartList }) =>
    cartList.map(({ freeShipping }) => freeShipping),
  )
  if (freeShippingFlags.includes(true) === freeShippingFlags.includes(false)) return 2
  return freeShippingFlags.includes(true) ? 0 : 1
}

/** Displayed until the server has sent the first preview of the order. */
export const emptyPrices: CheckoutReply = {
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

/**
 * Corrects the prices of a reply: negative amounts become 0, and without coupons the total is the full price.
 */
export const normalizePrices = (reply: CheckoutReply, choice: CouponChoice): CheckoutReply => ({
  ...reply,
  couponPrice: reply.couponPrice ?? 0,
  actualPrice: Math.max(0, reply.actualPrice),
  orderTotalPrice: isEmpty(choice) ? reply.goodsTotalPrice : Math.max(0, reply.orderTotalPrice),
})

/** Returns everything that the buyer agrees to as one text, so that two versions of an order can be compared. */
const serializeTerms = ({ brandCartgoods = [], checkedGoodsList = [], ...reply }: CheckoutReply) =>
  JSON.stringify([
    [...brandCartgoods.flatMap(({ cartList }) => cartList), ...checkedGoodsList].map(
      ({ goodsId, specifications, price, number }) => [goodsId, specifications, price, number],
    ),
    [reply.couponId, reply.couponPrice, reply.goodsTotalPrice, reply.addressId],
    Math.max(0, reply.actualPrice),
  ])

export const hasSameTerms = (currentOrder: CheckoutReply, displayedOrder: CheckoutReply) =>
  serializeTerms(currentOrder) === serializeTerms(displayedOrder)
