import type { CheckoutReply, OrderLine } from '@/domain/checkout/records'
import { defineControls, reject, defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import { userById, users, type User } from '../core/users'
import { nextId } from '../core/state'
import { addressOf } from './address'
import {
  bySeller,
  cartLine,
  clearPurchase,
  isShippedFree,
  purchaseOf,
  STOCK_SHORT,
  type FullLine,
} from './cart'
import { couponValue, spendCoupons, usableCoupons } from './coupon'
import { findProduct, takeStock, yuan } from './products'
import { LIMIT, openOrder, OrderType, paidOnline, settle, sum } from './order'

const OVER_LIMIT = 503
const GUEST_REFUSED = 502
const NOT_ORDERED = 730
const NO_CHECKOUT = 731

interface Wish {
  cartId: number
  /** Nothing: whichever is best. */
  couponIds?: number[]
  /** At the price for invited guests, if all goods are on offer for them. */
  asGuest: boolean
}

interface Offer {
  lines: FullLine[]
  couponIds: number[]
  goodsPrice: number
  discountPrice: number
  orderPrice: number
  actualPrice: number
  isEarnestMoneyOrder: boolean
}

/** Buddhas are not on offer for invited guests. */
const isOutOfGuestOffer = (name: string) => /佛|观音/.test(name)

/** The purchase with its price, or why it cannot be one. */
function offer(user: User, { cartId, couponIds, asGuest }: Wish): Offer | { errno: number; errmsg: string } {
  if (asGuest && !user.couponUser) return { errno: GUEST_REFUSED, errmsg: '您还不是特邀嘉宾' }
  const lines = purchaseOf(user.id, cartId)
  if (!lines.length)
    return { errno: NO_CHECKOUT, errmsg: '没有需要结算的商品，已提交的订单请在“我的订单”中查看' }
  if (lines.some(({ number, product }) => !number || number > product.number))
    return { errno: STOCK_SHORT, errmsg: '部分商品库存不足' }

  const goodsPrice = sum(lines.map(({ price, number }) => price * number))
  const value = (id: number) => couponValue(user.id, id, lines)
  const best = () =>
    usableCoupons(user.id, lines)
      .map(({ id }) => id)
      .sort((one, other) => value(other) - value(one))
      .slice(0, 1)
  const isGuestPrice = asGuest && lines.every(({ goods }) => !isOutOfGuestOffer(goods.name))
  const chosen = couponIds?.filter((id) => value(id) > 0)
  // a choice of which nothing can be used any more is made anew
  const isGood = chosen && (chosen.length > 0 || !couponIds?.length)
  const used = isGuestPrice ? [] : isGood ? chosen : best()
  const discountPrice = isGuestPrice ? Math.round(goodsPrice / 5) : Math.min(goodsPrice, sum(used.map(value)))
  const orderPrice = goodsPrice - discountPrice

  const isSingle = lines.length === 1 && lines[0].number === 1
  if (orderPrice > LIMIT && !isSingle) return { errno: OVER_LIMIT, errmsg: '合并支付金额超过限额' }
  return { lines, couponIds: used, goodsPrice, discountPrice, orderPrice, ...paidOnline(orderPrice) }
}

const idsIn = (value: unknown): number[] =>
  (Array.isArray(value) ? value : String(value).split(',')).map(Number).filter((id) => id > 0)

function priced(
  user: User,
  input: Fields,
  origin: string,
): CheckoutReply | { errno: number; errmsg: string } {
  const best = input.couponId === undefined || String(input.couponId) === '0'
  const result = offer(user, {
    cartId: Number(input.cartId),
    couponIds: best ? undefined : idsIn(input.couponId),
    asGuest: Number(input.couponUser) === 1,
  })
  if ('errno' in result) return result
  const address = addressOf(user.id, input.addressId)
  const orderLine = (line: FullLine): OrderLine => cartLine(line, origin)
  return {
    actualPrice: yuan(result.actualPrice),
    orderTotalPrice: yuan(result.orderPrice),
    goodsTotalPrice: yuan(result.goodsPrice),
    couponPrice: yuan(result.discountPrice),
    grouponPrice: 0,
    // postage is paid on delivery
    freightPrice: 0,
    couponId: result.couponIds.length ? result.couponIds : [0],
    addressId: address?.id ?? 0,
    checkedAddress: address ?? { id: 0, name: '', mobile: '', isDefault: false },
    availableCouponLength: usableCoupons(user.id, result.lines).length,
    grouponRulesId: Number(input.grouponRulesId) || 0,
    isEarnestMoneyOrder: result.isEarnestMoneyOrder,
    isMultiOrderModel: 1,
    brandCartgoods: bySeller(result.lines).map(([brandName, brandId, lines]) => ({
      brandId,
      brandName,
      bandGoodsTotalPrice: yuan(sum(lines.map(({ product, number }) => product.price * number))),
      cartList: lines.map(orderLine),
    })),
  }
}

/** Splits an amount in proportion to the parts; the last one takes what rounding leaves. */
function share(amount: number, parts: readonly number[]): number[] {
  const whole = sum(parts)
  const shares = parts.slice(0, -1).map((part) => Math.floor((amount * part) / whole))
  return [...shares, amount - sum(shares)]
}

function submit(user: User, input: Fields) {
  const cartId = Number(input.cartId)
  const couponIds = idsIn(input.couponId)
  const asGuest = Number(input.couponUser) === 1
  const result = offer(user, { cartId, couponIds, asGuest })
  if ('errno' in result) return reject(NOT_ORDERED, result.errmsg)
  // without its coupon the order would cost more than the buyer has seen
  if (!asGuest && couponIds.some((id) => !result.couponIds.includes(id)))
    return reject(NOT_ORDERED, '所选优惠券已不可用，请重新选择')
  const address = addressOf(user.id, input.addressId)
  if (address?.id !== Number(input.addressId)) return reject(NOT_ORDERED, '收货地址已被删除，请重新选择')

  const groups = bySeller(result.lines)
  const prices = groups.map(([, , lines]) => sum(lines.map(({ product, number }) => product.price * number)))
  const discounts = share(result.discountPrice, prices)
  const checkoutId = groups.length > 1 ? nextId() : undefined
  for (const { productId, number } of result.lines) takeStock(productId, number)
  spendCoupons(result.couponIds)
  clearPurchase(user.id, cartId)
  const opened = groups.map(([brandName, brandId, lines], place) => {
    const orderPrice = prices[place] - discounts[place]
    return openOrder({
      userId: user.id,
      checkoutId,
      orderType: OrderType.goods,
      tradingType: lines[0].goods.mall,
      brandName: brandName ?? '',
      goods: lines.map(({ goods, product, number }) => ({
        id: nextId(),
        goodsId: goods.id,
        productId: product.id,
        name: goods.name,
        art: product.art || goods.work.art,
        specifications: product.specifications,
        price: product.price,
        number,
        freeShipping: isShippedFree(goods),
        brandId,
      })),
      address,
      message: String(input.message ?? ''),
      // one order holds the coupons for all, and gives them back when it is cancelled
      couponIds: place ? [] : result.couponIds,
      goodsPrice: prices[place],
      discountPrice: discounts[place],
      orderPrice,
      actualPrice: result.isEarnestMoneyOrder ? result.actualPrice : orderPrice,
      isEarnestMoneyOrder: result.isEarnestMoneyOrder,
    })
  })
  if (!result.orderPrice) opened.forEach(settle)
  return { orderId: checkoutId ?? opened[0].id, orderSn: opened[0].orderSn }
}

defineEndpoints({
  'cart/checkout': requireUser(({ input, user, origin }) => {
    const reply = priced(user, input, origin)
    return 'errno' in reply ? reject(reply.errno, reply.errmsg) : reply
  }),
  /** True for goods that invited guests pay in full. */
  'recommend/usable/:goodsId': ({ values }) => isOutOfGuestOffer(findProduct(values[0])?.name ?? ''),
  'order/submit': requireUser(({ input, user }) => submit(user, input)),
})

defineControls({
  /** Makes a user an invited guest: {userId}. */
  invite({ userId }) {
    const user = userById(Number(userId)) ?? users.value[0]
    user.couponUser = true
  },
})
