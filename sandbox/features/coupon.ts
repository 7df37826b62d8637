import type { CouponRow } from '@/domain/coupon/records'
import { Mall, SaleType } from '@/domain/product/records'
import { paginate, defineEndpoints, requireUser } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, createState, now, formatServerTime } from '../core/state'
import { purchaseOf } from './cart'
import { fen, yuan, type Product } from './products'

/** What a coupon is worth, whoever has it. Amounts are fen. */
export interface CouponTerms {
  name: string
  description?: string
  /** Taken off the price … */
  reduction?: number
  /** … or the share of the price that is left to pay. */
  discount?: number
  /** The price from which on it can be used. */
  min?: number
  /** Mall that it is for; 5: all. */
  tradingType: Mall | 5
  /** Only for won lots of this auction scene. */
  sceneId?: number
  /** Can be used together with others. */
  useNumber?: boolean
  /** Only for an order of a single piece. */
  onlyOne?: boolean
}

/** One kind of coupon in a user's hands. */
export interface Coupon extends CouponTerms {
  id: number
  userId: number
  /** How many of it the user has left. */
  number: number
  /** Bought, which never expires. */
  type: boolean
  startTime: number
  endTime?: number
}

/** What is bought: the price is fen for one piece. */
export interface BoughtLine {
  goods: Product
  price: number
  number: number
}

const kinds: (CouponTerms & Pick<Coupon, 'number' | 'type'> & { daysLeft?: number })[] = [
  {
    name: '满 500 减 50',
    number: 2,
    reduction: fen(50),
    min: fen(500),
    tradingType: 5,
    useNumber: true,
    type: false,
  },
  { name: '文创九折券', number: 1, discount: 0.9, tradingType: Mall.cultural, type: false },
  {
    name: '古今艺术品 200 元券',
    number: 1,
    reduction: fen(200),
    min: fen(2000),
    tradingType: Mall.main,
    type: false,
  },
  {
    name: '单件专享 30 元券',
    number: 1,
    reduction: fen(30),
    tradingType: 5,
    onlyOne: true,
    useNumber: true,
    type: true,
  },
  {
    name: '当代版画专场 60 元券',
    description: '拍品成交后，支付订单时使用',
    number: 1,
    reduction: fen(60),
    min: fen(300),
    tradingType: Mall.cultural,
    sceneId: 302,
    type: false,
  },
  { name: '现代艺术八五折券', number: 0, discount: 0.85, tradingType: Mall.modern, type: false },
  {
    name: '秋日雅集 100 元券',
    description: '藏友专享，逾期不补',
    number: 1,
    reduction: fen(100),
    min: fen(1000),
    tradingType: 5,
    type: false,
    daysLeft: -2,
  },
  { name: '数字藏品八五折券', number: 1, discount: 0.85, tradingType: Mall.digital, type: false },
  {
    name: '数字藏品 20 元券',
    number: 2,
    reduction: fen(20),
    tradingType: Mall.digital,
    useNumber: true,
    type: false,
  },
]

export const coupons = createState(() =>
  users.value.flatMap(({ id: userId }) =>
    kinds.map(({ daysLeft = 27, ...kind }, at): Coupon => ({
      id: userId * 100 + at + 1,
      userId,
      startTime: now() + (daysLeft - 30) * DAY,
      endTime: kind.type ? undefined : now() + daysLeft * DAY,
      ...kind,
    })),
  ),
)

const sum = (lines: readonly BoughtLine[]) =>
  lines.reduce((total, { price, number }) => total + price * number, 0)

const isExpired = ({ endTime }: Coupon) => endTime !== undefined && endTime <= now()

const isFor = ({ tradingType, sceneId }: CouponTerms, { mall, saleType }: Product) =>
  (tradingType === 5 || mall === tradingType) && (!sceneId || saleType === SaleType.auction)

/** How many fen a coupon takes off these lines; 0 when it is not for them. */
export function couponValue(userId: number, couponId: number, lines: readonly BoughtLine[]): number {
  const coupon = coupons.value.find((one) => one.id === couponId && one.userId === userId)
  if (!coupon?.number || isExpired(coupon)) return 0
  if (coupon.onlyOne && (lines.length > 1 || lines[0]?.number > 1)) return 0
  const price = sum(lines.filter(({ goods }) => isFor(coupon, goods)))
  if (price < (coupon.min ?? 1)) return 0
  if (coupon.reduction) return Math.min(price, coupon.reduction)
  const left = Math.round((coupon.discount ?? 1) * 1000)
  return Math.round((price * (1000 - left)) / 1000)
}

export const usableCoupons = (userId: number, lines: readonly BoughtLine[]): Coupon[] =>
  coupons.value.filter((coupon) => couponValue(userId, coupon.id, lines) > 0)

/** Uses coupons up, or with -1 gives them back. */
export function spendCoupons(ids: readonly number[], count = 1) {
  for (const coupon of coupons.value) if (ids.includes(coupon.id)) coupon.number -= count
}

export const termsRow = ({ reduction, min, sceneId, ...terms }: CouponTerms) => ({
  ...terms,
  reduction: reduction && yuan(reduction),
  useCondition: min ? 1 : terms.discount ? 2 : 0,
  min: min && yuan(min),
  useType: sceneId ? 5 : 0,
  typeId: sceneId ? [sceneId] : undefined,
})

/** A coupon as it goes over the wire. */
export const couponRow = (coupon: Coupon): CouponRow => ({
  ...coupon,
  ...termsRow(coupon),
  status: !coupon.number ? 1 : isExpired(coupon) ? 2 : 0,
  startTime: formatServerTime(coupon.startTime),
  endTime: coupon.endTime ? formatServerTime(coupon.endTime) : undefined,
})

defineEndpoints({
  'coupon/mylist': requireUser(({ input, user }) => {
    const mine = coupons.value.filter(({ userId }) => userId === user.id).map(couponRow)
    const { rows, total } = paginate(
      mine.sort((one, other) => one.status! - other.status!),
      input,
    )
    return { data: rows, count: total }
  }),
  'coupon/selectlist': requireUser(({ input, user }) =>
    usableCoupons(user.id, purchaseOf(user.id, Number(input.cartId) || 0)).map(couponRow),
  ),
})
