import type { CouponRow } from '@/domain/coupon/records'
import { Mall, SaleType } from '@/domain/product/records'
import { paginate, defineEndpoints, requireUser } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, createState, now, formatServerTime } from '../core/state'
import { auctionOfLot } from './auctions'
import { findLinesToBuy } from './cart'
import { toFen, toYuan, type Product } from './products'

/** Value and conditions of a coupon. Amounts are in fen. */
export interface CouponTerms {
  name: string
  description?: string
  /** Amount by which the coupon reduces the price. A coupon has either a `reduction` or a `discount`. */
  reduction?: number
  /** Part of the price that the user still has to pay: 0.9 for 10% off. */
  discount?: number
  /** Minimum price of the products. */
  min?: number
  /** The mall in which the coupon is valid. 5 means all malls. */
  tradingType: Mall | 5
  /** Valid only for won lots of this auction. */
  auctionId?: number
  /** Whether the coupon can be combined with other coupons. */
  useNumber?: boolean
  /** Valid only for a single product with quantity 1. */
  onlyOne?: boolean
}

/** One or more identical coupons of a user. */
export interface Coupon extends CouponTerms {
  id: number
  userId: number
  /** How many of these coupons the user has not used yet. */
  number: number
  /** True if the user has bought the coupons. Bought coupons never expire. */
  type: boolean
  startTime: number
  endTime?: number
}

/** A product in the cart or in an order. */
export interface PricedLine {
  product: Product
  /** Unit price in fen. */
  price: number
  number: number
}

const couponDefinitions: (CouponTerms & Pick<Coupon, 'number' | 'type'> & { daysLeft?: number })[] = [
  {
    name: '满 500 减 50',
    number: 2,
    reduction: toFen(50),
    min: toFen(500),
    tradingType: 5,
    useNumber: true,
    type: false,
  },
  { name: '文创九折券', number: 1, discount: 0.9, tradingType: Mall.cultural, type: false },
  {
    name: '古今艺术品 200 元券',
    number: 1,
    reduction: toFen(200),
    min: toFen(2000),
    tradingType: Mall.main,
    type: false,
  },
  {
    name: '单件专享 30 元券',
    number: 1,
    reduction: toFen(30),
    tradingType: 5,
    onlyOne: true,
    useNumber: true,
    type: true,
  },
  {
    name: '当代版画专场 60 元券',
    description: '拍品成交后，支付订单时使用',
    number: 1,
    reduction: toFen(60),
    min: toFen(300),
    tradingType: Mall.cultural,
    auctionId: 302,
    type: false,
    // the auction ends within a day, and its winners have two days to pay
    daysLeft: 3,
  },
  { name: '现代艺术八五折券', number: 0, discount: 0.85, tradingType: Mall.modern, type: false },
  {
    name: '秋日雅集 100 元券',
    description: '藏友专享，逾期不补',
    number: 1,
    reduction: toFen(100),
    min: toFen(1000),
    tradingType: 5,
    type: false,
    daysLeft: -2,
  },
  { name: '数字藏品八五折券', number: 1, discount: 0.85, tradingType: Mall.digital, type: false },
  {
    name: '数字藏品 20 元券',
    number: 2,
    reduction: toFen(20),
    tradingType: Mall.digital,
    useNumber: true,
    type: false,
  },
]

export const coupons = createState(() =>
  users.value.flatMap(({ id: userId }) =>
    couponDefinitions.map(({ daysLeft = 27, ...couponDefinition }, index): Coupon => ({
      id: userId * 100 + index + 1,
      userId,
      startTime: now() + (daysLeft - 30) * DAY,
      endTime: couponDefinition.type ? undefined : now() + daysLeft * DAY,
      ...couponDefinition,
    })),
  ),
)

const sumPrices = (lines: readonly PricedLine[]) =>
  lines.reduce((total, { price, number }) => total + price * number, 0)

const isExpired = ({ endTime }: Coupon) => endTime !== undefined && endTime <= now()

const isValidFor = ({ tradingType, auctionId }: CouponTerms, { id, mall, saleType }: Product) =>
  (tradingType === 5 || mall === tradingType) &&
  (!auctionId || (saleType === SaleType.auction && auctionOfLot(id)?.id === auctionId))

/** Returns the amount in fen by which the coupon reduces the price, or 0 if the coupon is not valid for these products. */
export function calculateCouponDiscount(
  userId: number,
  couponId: number,
  lines: readonly PricedLine[],
): number {
  const coupon = coupons.value.find((coupon) => coupon.id === couponId && coupon.userId === userId)
  if (!coupon?.number || isExpired(coupon)) return 0
  if (coupon.onlyOne && (lines.length > 1 || lines[0]?.number > 1)) return 0
  const price = sumPrices(lines.filter(({ product }) => isValidFor(coupon, product)))
  if (price < (coupon.min ?? 1)) return 0
  if (coupon.reduction) return Math.min(price, coupon.reduction)
  const pricePermille = Math.round((coupon.discount ?? 1) * 1000)
  return Math.round((price * (1000 - pricePermille)) / 1000)
}

export const findUsableCoupons = (userId: number, lines: readonly PricedLine[]): Coupon[] =>
  coupons.value.filter((coupon) => calculateCouponDiscount(userId, coupon.id, lines) > 0)

export function spendCoupons(ids: readonly number[]) {
  for (const coupon of coupons.value) if (ids.includes(coupon.id)) coupon.number--
}

export function returnCoupons(ids: readonly number[]) {
  for (const coupon of coupons.value) if (ids.includes(coupon.id)) coupon.number++
}

export const toTermsRow = ({ reduction, min, auctionId, ...terms }: CouponTerms) => ({
  ...terms,
  reduction: reduction && toYuan(reduction),
  useCondition: min ? 1 : terms.discount ? 2 : 0,
  min: min && toYuan(min),
  // 5: one auction, 1: some products, 0: all products
  useType: auctionId ? 5 : terms.tradingType === 5 ? 0 : 1,
  typeId: auctionId ? [auctionId] : undefined,
})

export const toCouponRow = (coupon: Coupon): CouponRow => ({
  ...coupon,
  ...toTermsRow(coupon),
  status: !coupon.number ? 1 : isExpired(coupon) ? 2 : 0,
  startTime: formatServerTime(coupon.startTime),
  endTime: coupon.endTime ? formatServerTime(coupon.endTime) : undefined,
})

defineEndpoints({
  'coupon/mylist': requireUser(({ input, user }) => {
    const ownCouponRows = coupons.value.filter(({ userId }) => userId === user.id).map(toCouponRow)
    const { rows, total } = paginate(
      ownCouponRows.sort((a, b) => a.status! - b.status!),
      input,
    )
    return { data: rows, count: total }
  }),
  'coupon/selectlist': requireUser(({ input, user }) =>
    findUsableCoupons(user.id, findLinesToBuy(user.id, Number(input.cartId) || 0)).map(toCouponRow),
  ),
})
