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
  linesToBuy,
  OUT_OF_STOCK,
  type PurchaseLine,
} from './cart'
import { couponValue, spendCoupons, usableCoupons } from './coupon'
import { findProduct, takeStock, toYuan } from './products'
import { ONLINE_PAYMENT_LIMIT, createOrder, OrderType, calculateOnlinePayment, markPaid, sum } from './order'

const OVER_LIMIT = 503
const NOT_SPECIAL_GUEST = 502
const NOT_ORDERED = 730
const NOTHING_TO_CHECK_OUT = 731

interface CheckoutInput {
  cartId: number
  /** If missing, the best coupon is used. */
  couponIds?: number[]
  /** Whether to use the price for special guests, if it applies to all products. */
  usesGuestPrice: boolean
}

interface Offer {
  lines: PurchaseLine[]
  couponIds: number[]
  /** Price of all products, before discounts. */
  goodsPrice: number
  /** Total discount. */
  discountPrice: number
  /** Price after discounts. */
  orderPrice: number
  /** Amount to be paid online: the full price or a deposit. */
  actualPrice: number
  /** Whether only a deposit is paid online, because the order is expensive. */
  isEarnestMoneyOrder: boolean
}

/** Buddhist statues are excluded from the discount for special guests. */
const hasNoGuestPrice = (name: string) => /佛|观音/.test(name)

/** Calculates the price of a checkout, or returns an error if the products can't be bought. */
function calculateOffer(
  user: User,
  { cartId, couponIds, usesGuestPrice }: CheckoutInput,
): Offer | { errno: number; errmsg: string } {
  if (usesGuestPrice && !user.couponUser) return { errno: NOT_SPECIAL_GUEST, errmsg: '您还不是特邀嘉宾' }
  const lines = linesToBuy(user.id, cartId)
  if (!lines.length)
    return { errno: NOTHING_TO_CHECK_OUT, errmsg: '没有需要结算的商品，已提交的订单请在“我的订单”中查看' }
  if (lines.some(({ number, variant }) => !number || number > variant.stock))
    return { errno: OUT_OF_STOCK, errmsg: '部分商品库存不足' }

  const goodsPrice = sum(lines.map(({ price, number }) => price * number))
  const discountOf = (id: number) => couponValue(user.id, id, lines)
  const findBestCoupon = () =>
    usableCoupons(user.id, lines)
      .map(({ id }) => id)
      .sort((a, b) => discountOf(b) - discountOf(a))
      .slice(0, 1)
  const isGuestPrice = usesGuestPrice && lines.every(({ product }) => !hasNoGuestPrice(product.name))
  const validIds = couponIds?.filter((id) => discountOf(id) > 0)
  // if none of the chosen coupons is valid any more, choose the best one instead
  const keepsChosenCoupons = validIds && (validIds.length > 0 || !couponIds?.length)
  const usedIds = isGuestPrice ? [] : keepsChosenCoupons ? validIds : findBestCoupon()
  const discountPrice = isGuestPrice
    ? Math.round(goodsPrice / 5)
    : Math.min(goodsPrice, sum(usedIds.map(discountOf)))
  const orderPrice = goodsPrice - discountPrice

  const isSingle = lines.length === 1 && lines[0].number === 1
  if (orderPrice > ONLINE_PAYMENT_LIMIT && !isSingle)
    return { errno: OVER_LIMIT, errmsg: '合并支付金额超过限额' }
  return {
    lines,
    couponIds: usedIds,
    goodsPrice,
    discountPrice,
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
  const result = calculateOffer(user, {
    cartId: Number(input.cartId),
    couponIds: usesBestCoupon ? undefined : parseIds(input.couponId),
    usesGuestPrice: Number(input.couponUser) === 1,
  })
  if ('errno' in result) return result
  const address = findAddress(user.id, input.addressId)
  const orderLine = (line: PurchaseLine): OrderLine => toCartLine(line, origin)
  return {
    actualPrice: toYuan(result.actualPrice),
    orderTotalPrice: toYuan(result.orderPrice),
    goodsTotalPrice: toYuan(result.goodsPrice),
    couponPrice: toYuan(result.discountPrice),
    grouponPrice: 0,
    // shipping is paid on delivery
    freightPrice: 0,
    couponId: result.couponIds.length ? result.couponIds : [0],
    addressId: address?.id ?? 0,
    checkedAddress: address ?? { id: 0, name: '', mobile: '', isDefault: false },
    availableCouponLength: usableCoupons(user.id, result.lines).length,
    grouponRulesId: Number(input.grouponRulesId) || 0,
    isEarnestMoneyOrder: result.isEarnestMoneyOrder,
    isMultiOrderModel: 1,
    brandCartgoods: groupBySeller(result.lines).map(([brandName, brandId, lines]) => ({
      brandId,
      brandName,
      bandGoodsTotalPrice: toYuan(sum(lines.map(({ variant, number }) => variant.price * number))),
      cartList: lines.map(orderLine),
    })),
  }
}

/** Splits an amount in proportion to the weights. The last share also gets the rounding difference. */
function splitProportionally(amount: number, weights: readonly number[]): number[] {
  const total = sum(weights)
  const shares = weights.slice(0, -1).map((weight) => Math.floor((amount * weight) / total))
  return [...shares, amount - sum(shares)]
}

function submitOrder(user: User, input: JsonObject) {
  const cartId = Number(input.cartId)
  const couponIds = parseIds(input.couponId)
  const usesGuestPrice = Number(input.couponUser) === 1
  const result = calculateOffer(user, { cartId, couponIds, usesGuestPrice })
  if ('errno' in result) return reject(NOT_ORDERED, result.errmsg)
  // without the coupon, the order would cost more than the displayed price
  if (!usesGuestPrice && couponIds.some((id) => !result.couponIds.includes(id)))
    return reject(NOT_ORDERED, '所选优惠券已不可用，请重新选择')
  const address = findAddress(user.id, input.addressId)
  if (address?.id !== Number(input.addressId)) return reject(NOT_ORDERED, '收货地址已被删除，请重新选择')

  const groups = groupBySeller(result.lines)
  const prices = groups.map(([, , lines]) => sum(lines.map(({ variant, number }) => variant.price * number)))
  const discounts = splitProportionally(result.discountPrice, prices)
  const checkoutId = groups.length > 1 ? nextId() : undefined
  for (const { productId, number } of result.lines) takeStock(productId, number)
  spendCoupons(result.couponIds)
  removeOrderedLines(user.id, cartId)
  const orders = groups.map(([brandName, brandId, lines], index) => {
    const orderPrice = prices[index] - discounts[index]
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
        artKey: variant.artKey || product.artwork.artKey,
        specifications: variant.specifications,
        price: variant.price,
        number,
        freeShipping: hasFreeShipping(product),
        brandId,
      })),
      address,
      message: String(input.message ?? ''),
      // only the first order stores the coupons, so that they are not returned several times after a cancellation
      couponIds: index ? [] : result.couponIds,
      goodsPrice: prices[index],
      discountPrice: discounts[index],
      orderPrice,
      actualPrice: result.isEarnestMoneyOrder ? result.actualPrice : orderPrice,
      isEarnestMoneyOrder: result.isEarnestMoneyOrder,
    })
  })
  if (!result.orderPrice) orders.forEach(markPaid)
  return { orderId: checkoutId ?? orders[0].id, orderSn: orders[0].orderSn }
}

defineEndpoints({
  'cart/checkout': requireUser(({ input, user, origin }) => {
    const reply = createCheckoutReply(user, input, origin)
    return 'errno' in reply ? reject(reply.errno, reply.errmsg) : reply
  }),
  /** Returns true if special guests pay the full price. */
  'recommend/usable/:goodsId': ({ pathParams }) => hasNoGuestPrice(findProduct(pathParams[0])?.name ?? ''),
  'order/submit': requireUser(({ input, user }) => submitOrder(user, input)),
})
