import type { CheckoutReply, OrderLine } from '@/domain/checkout/records'
import { reject, defineEndpoints, requireUser, type JsonObject } from '../core/endpoints'
import type { User } from '../core/users'
import { nextId } from '../core/state'
import { findAddress } from './address'
import {
  groupBySeller,
  toCartLine,
  removeOrderedLines,
  hasFreeShipping,
  findLinesToBuy,
  OUT_OF_STOCK,
  type PurchaseLine,
} from './cart'
import { calculateCouponDiscount, spendCoupons, findUsableCoupons } from './coupon'
import { findProduct, takeStock, toYuan } from './products'
import { ONLINE_PAYMENT_LIMIT, createOrder, OrderType, calculateOnlinePayment, markPaid, sum } from './order'

const PAYMENT_LIMIT_EXCEEDED = 503
const NOT_SPECIAL_GUEST = 502
const ORDER_REJECTED = 730
const NOTHING_TO_CHECK_OUT = 731

interface CheckoutInput {
  cartId: number
  /** Ids of the chosen coupons. If undefined, the best coupon is used. */
  couponIds?: number[]
  /** Whether to apply the discount for special guests (see `User.couponUser`), if it is valid for all products. */
  usesSpecialGuestPrice: boolean
}

/** The products of a checkout and their price. Amounts are in fen. */
interface PricedCheckout {
  lines: PurchaseLine[]
  couponIds: number[]
  /** Price of all products, before discounts. */
  goodsPrice: number
  discount: number
  /** Price after discounts. */
  orderPrice: number
  /** Amount to be paid online: the full price or a deposit. */
  actualPrice: number
  /** Whether only a deposit is paid online, because the order is expensive. */
  isEarnestMoneyOrder: boolean
}

/** Matches Buddhist statues. */
const isExcludedFromSpecialGuestDiscount = (name: string) => /佛|观音/.test(name)

function calculateCheckoutPrice(
  user: User,
  { cartId, couponIds, usesSpecialGuestPrice }: CheckoutInput,
): PricedCheckout | { errno: number; errmsg: string } {
  if (usesSpecialGuestPrice && !user.couponUser)
    return { errno: NOT_SPECIAL_GUEST, errmsg: '您还不是特邀嘉宾' }
  const lines = findLinesToBuy(user.id, cartId)
  if (!lines.length)
    return { errno: NOTHING_TO_CHECK_OUT, errmsg: '没有需要结算的商品，已提交的订单请在“我的订单”中查看' }
  if (lines.some(({ number, variant }) => !number || number > variant.stock))
    return { errno: OUT_OF_STOCK, errmsg: '部分商品库存不足' }

  const goodsPrice = sum(lines.map(({ price, number }) => price * number))
  const calculateDiscount = (id: number) => calculateCouponDiscount(user.id, id, lines)
  const findBestCoupon = () =>
    findUsableCoupons(user.id, lines)
      .map(({ id }) => id)
      .sort((a, b) => calculateDiscount(b) - calculateDiscount(a))
      .slice(0, 1)
  const hasSpecialGuestPrice =
    usesSpecialGuestPrice && lines.every(({ product }) => !isExcludedFromSpecialGuestDiscount(product.name))
  const validCouponIds = couponIds?.filter((id) => calculateDiscount(id) > 0)
  // if none of the chosen coupons is valid any more, use the best valid coupon instead
  const keepsChosenCoupons = validCouponIds && (validCouponIds.length > 0 || !couponIds?.length)
  const appliedCouponIds = hasSpecialGuestPrice ? [] : keepsChosenCoupons ? validCouponIds : findBestCoupon()
  const discount = hasSpecialGuestPrice
    ? Math.round(goodsPrice / 5)
    : Math.min(goodsPrice, sum(appliedCouponIds.map(calculateDiscount)))
  const orderPrice = goodsPrice - discount

  const isSingleItem = lines.length === 1 && lines[0].number === 1
  if (orderPrice > ONLINE_PAYMENT_LIMIT && !isSingleItem)
    return { errno: PAYMENT_LIMIT_EXCEEDED, errmsg: '合并支付金额超过限额' }
  return {
    lines,
    couponIds: appliedCouponIds,
    goodsPrice,
    discount,
    orderPrice,
    ...calculateOnlinePayment(orderPrice),
  }
}

const parseIds = (value: unknown): number[] =>
  (Array.isArray(value) ? value : String(value).split(',')).map(Number).filter((id) => id > 0)

function createCheckoutReply(
  user: User,
  input: JsonObject,
  origin: string,
): CheckoutReply | { errno: number; errmsg: string } {
  const usesBestCoupon = input.couponId === undefined || String(input.couponId) === '0'
  const pricedCheckout = calculateCheckoutPrice(user, {
    cartId: Number(input.cartId),
    couponIds: usesBestCoupon ? undefined : parseIds(input.couponId),
    usesSpecialGuestPrice: Number(input.couponUser) === 1,
  })
  if ('errno' in pricedCheckout) return pricedCheckout
  const address = findAddress(user.id, input.addressId)
  const toOrderLine = (line: PurchaseLine): OrderLine => toCartLine(line, origin)
  return {
    actualPrice: toYuan(pricedCheckout.actualPrice),
    orderTotalPrice: toYuan(pricedCheckout.orderPrice),
    goodsTotalPrice: toYuan(pricedCheckout.goodsPrice),
    couponPrice: toYuan(pricedCheckout.discount),
    grouponPrice: 0,
    // shipping is paid on delivery
    freightPrice: 0,
    couponId: pricedCheckout.couponIds.length ? pricedCheckout.couponIds : [0],
    addressId: address?.id ?? 0,
    checkedAddress: address ?? { id: 0, name: '', mobile: '', isDefault: false },
    availableCouponLength: findUsableCoupons(user.id, pricedCheckout.lines).length,
    grouponRulesId: Number(input.grouponRulesId) || 0,
    isEarnestMoneyOrder: pricedCheckout.isEarnestMoneyOrder,
    isMultiOrderModel: 1,
    brandCartgoods: groupBySeller(pricedCheckout.lines).map(([brandName, brandId, lines]) => ({
      brandId,
      brandName,
      bandGoodsTotalPrice: toYuan(sum(lines.map(({ variant, number }) => variant.price * number))),
      cartList: lines.map(toOrderLine),
    })),
  }
}

/** Splits an amount in proportion to the weights. The last share also gets what is left after rounding. */
function splitProportionally(amount: number, weights: readonly number[]): number[] {
  // the total is 0 if all products are free
  const total = sum(weights) || 1
  const shares = weights.slice(0, -1).map((weight) => Math.floor((amount * weight) / total))
  return [...shares, amount - sum(shares)]
}

function submitOrder(user: User, input: JsonObject) {
  const cartId = Number(input.cartId)
  const couponIds = parseIds(input.couponId)
  const usesSpecialGuestPrice = Number(input.couponUser) === 1
  const pricedCheckout = calculateCheckoutPrice(user, { cartId, couponIds, usesSpecialGuestPrice })
  if ('errno' in pricedCheckout) return reject(ORDER_REJECTED, pricedCheckout.errmsg)
  // reject the order if a chosen coupon is no longer valid: without it, the order would cost more than displayed
  if (!usesSpecialGuestPrice && couponIds.some((id) => !pricedCheckout.couponIds.includes(id)))
    return reject(ORDER_REJECTED, '所选优惠券已不可用，请重新选择')
  const address = findAddress(user.id, input.addressId)
  if (address?.id !== Number(input.addressId)) return reject(ORDER_REJECTED, '收货地址已被删除，请重新选择')

  const groups = groupBySeller(pricedCheckout.lines)
  const groupPrices = groups.map(([, , lines]) =>
    sum(lines.map(({ variant, number }) => variant.price * number)),
  )
  const groupDiscounts = splitProportionally(pricedCheckout.discount, groupPrices)
  const checkoutId = groups.length > 1 ? nextId() : undefined
  for (const { productId, number } of pricedCheckout.lines) takeStock(productId, number)
  spendCoupons(pricedCheckout.couponIds)
  removeOrderedLines(user.id, cartId)
  const orders = groups.map(([brandName, brandId, lines], index) => {
    const orderPrice = groupPrices[index] - groupDiscounts[index]
    return createOrder({
      userId: user.id,
      checkoutId,
      orderType: OrderType.fixedPrice,
      tradingType: lines[0].product.mall,
      brandName: brandName ?? '',
      lines: lines.map(({ product, variant, number }) => ({
        id: nextId(),
        goodsId: product.id,
        productId: variant.id,
        name: product.name,
        imageKey: variant.imageKey || product.artwork.imageKey,
        specifications: variant.specifications,
        price: variant.price,
        number,
        freeShipping: hasFreeShipping(product),
        brandId,
      })),
      address,
      message: String(input.message ?? ''),
      // store the coupons in the first order only, so that a cancellation doesn't return them several times
      couponIds: index ? [] : pricedCheckout.couponIds,
      goodsPrice: groupPrices[index],
      discount: groupDiscounts[index],
      orderPrice,
      actualPrice: pricedCheckout.isEarnestMoneyOrder ? pricedCheckout.actualPrice : orderPrice,
      isEarnestMoneyOrder: pricedCheckout.isEarnestMoneyOrder,
    })
  })
  // a free order is settled at once, because the buyer can't pay it, even if the orders of other sellers aren't free
  orders.filter(({ orderPrice }) => !orderPrice).forEach(markPaid)
  return { orderId: checkoutId ?? orders[0].id, orderSn: orders[0].orderSn }
}

defineEndpoints({
  'cart/checkout': requireUser(({ input, user, origin }) => {
    const reply = createCheckoutReply(user, input, origin)
    return 'errno' in reply ? reject(reply.errno, reply.errmsg) : reply
  }),
  /** Despite the name "usable", returns true if special guests get no discount on the product. */
  'recommend/usable/:goodsId': ({ pathParams }) =>
    isExcludedFromSpecialGuestDiscount(findProduct(pathParams[0])?.name ?? ''),
  'order/submit': requireUser(({ input, user }) => submitOrder(user, input)),
})
