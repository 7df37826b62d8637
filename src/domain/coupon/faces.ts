import { localized } from '@/app/language'
import type { orderInfo } from '@/lang/orderInfo'
import type { walleInfo } from '@/lang/walleInfo'
import { discountInTenths, roundToCents } from '@/utils/money'
import { formatDateTime } from '@/utils/time'
import type { CouponRow } from './records'

export interface CouponView {
  /** The figure with the sign before it or the unit behind it. */
  worth?: { sign?: string; figure: number | string; unit?: string }
  name?: string
  /** How the user came by it. */
  mark?: string
  copies?: string
  lines: string[]
  /** Says that it is applied to the order at hand. */
  applied?: string
  /** What can be done with it. */
  use?: string
  /** Used or expired. */
  over?: boolean
}

type WalletTexts = (typeof walleInfo)['zh']
type OrderTexts = (typeof orderInfo)['zh']

const tradingBook: Partial<Record<number, string>> = [
  '古今艺术品交易平台',
  '数字艺术品交易平台',
  '全平台',
  '文创艺术品交易平台',
  '现代艺术品交易平台',
  '全平台',
]

const scope = (useType = -1) =>
  [localized('全场通用', 'all goods'), localized('部分商品可用', 'some goods')][useType] ??
  localized('部分品类可用', 'some categories')

/** Nothing for a status that says neither. */
export const isOverDate = (status: unknown): boolean | undefined =>
  status === 0 ? false : status === 1 || status === 2 || undefined

const money = (figure: number) => ({ sign: '￥', figure })

const copies = ({ number = 0 }: CouponRow) => (number > 1 ? `X${number}` : '')

/** Kept together, so that a long line breaks between two dates: not at a space, nor behind a hyphen. */
const whole = (date: string | null | undefined) =>
  formatDateTime(date).replace(' ', '\u00a0').replace(/-/g, '-\u2060')

/** Nothing for a coupon that tells neither. */
const period = ({ startTime, endTime }: CouponRow) =>
  startTime || endTime ? `${whole(startTime)} - ${whole(endTime) || '~'}` : ''

function validity(coupon: CouponRow, texts: WalletTexts) {
  if (coupon.type) return texts.Indefinite
  const dates = period(coupon)
  return dates && `${texts.validity}：${dates}`
}

/** How often it can be used for one order. */
export const useCount = ({ useNumber }: CouponRow, texts: WalletTexts) =>
  useNumber ? texts.nolimit : texts.limit

/** "8.5折" is what is left to pay; in English one says what is taken off. */
const share = (discount: number, unit: string) => ({
  figure: localized(discountInTenths(discount), String(roundToCents(100 - 100 * discount))),
  unit: localized(unit, '% off'),
})

/** Nothing for a coupon that takes nothing off. */
function choiceWorth({ reduction, discount }: CouponRow, unit: string) {
  if (reduction) return money(reduction)
  return discount ? share(discount, unit) : undefined
}

/** … but where the coupons themselves are listed, one says that it takes off 0. */
const ownedWorth = (coupon: CouponRow, unit: string) =>
  coupon.reduction === 0 ? money(0) : choiceWorth(coupon, unit)

export function ownedFace(coupon: CouponRow, texts: WalletTexts): CouponView {
  const { type, name, tradingType = -1, description = '', status } = coupon
  const mall = tradingBook[tradingType]
  return {
    worth: ownedWorth(coupon, texts.discount),
    name,
    mark: type ? texts.purchase : texts.giving,
    copies: copies(coupon),
    lines: [description, mall ? `${texts.applyTo}：${mall}` : '', validity(coupon, texts)].filter(Boolean),
    use: status === 2 ? '已过期' : status === 1 ? '已使用' : '立即使用',
    over: isOverDate(status),
  }
}

export const saleFace = (coupon: CouponRow, texts: WalletTexts): CouponView => ({
  worth: ownedWorth(coupon, texts.discount),
  name: coupon.name,
  lines: [`${texts.applyTo}：${useCount(coupon, texts)}`],
  over: isOverDate(coupon.status),
})

export function choiceFace(coupon: CouponRow, texts: OrderTexts, isApplied = false): CouponView {
  const { type, name, useType } = coupon
  return {
    worth: choiceWorth(coupon, texts.fold),
    name,
    mark: type ? texts.buy : texts.give,
    copies: copies(coupon),
    lines: [texts.apply + scope(useType), type ? texts.Indefinite : period(coupon)].filter(Boolean),
    applied: isApplied ? localized('使用中', 'In use') : undefined,
    use: isApplied ? localized('取消使用', 'Take off') : texts.use,
  }
}

/** In the digital section, where a coupon says what it is for in place of how the user came by it. */
export const digitalFace = (coupon: CouponRow, texts: WalletTexts, isChoice = false): CouponView => ({
  worth: (isChoice ? choiceWorth : ownedWorth)(coupon, texts.discount),
  name: coupon.name,
  copies: copies(coupon),
  lines: [
    `${texts.applyTo}：${scope(coupon.useType)}`,
    (!isChoice && coupon.description) || '',
    validity(coupon, texts),
  ].filter(Boolean),
})
