import { localized } from '@/app/language'
import type { orderTexts } from '@/lang/orderTexts'
import type { walletTexts } from '@/lang/walletTexts'
import { toDiscountInTenths, roundToCents } from '@/utils/money'
import { formatDateTime } from '@/utils/time'
import type { CouponRow } from './records'

export interface CouponView {
  /** The discount: a number with a currency sign before it or a unit after it. */
  value?: { sign?: string; figure: number | string; unit?: string }
  name?: string
  /** Tag that shows whether the coupon was bought or was a gift. */
  badge?: string
  quantityText?: string
  /** Lines of text with the conditions, such as the validity period. */
  lines: string[]
  appliedText?: string
  actionText?: string
  /** The coupon has been used or has expired. */
  isInactive?: boolean
}

type WalletTexts = (typeof walletTexts)['zh']
type OrderTexts = (typeof orderTexts)['zh']

const mallNameByTradingType: Partial<Record<number, string>> = [
  '古今艺术品交易平台',
  '数字艺术品交易平台',
  '全平台',
  '文创艺术品交易平台',
  '现代艺术品交易平台',
  '全平台',
]

const toScopeText = (useType = -1) =>
  [localized('全场通用', 'all products'), localized('部分商品可用', 'some products')][useType] ??
  localized('部分品类可用', 'some categories')

/** Whether a coupon can no longer be used. Returns `undefined` if its status is unknown. */
export const isUsedOrExpired = (status: unknown): boolean | undefined =>
  status === 0 ? false : status === 1 || status === 2 || undefined

const formatReduction = (figure: number) => ({ sign: '￥', figure })

const toQuantityText = ({ number: quantity = 0 }: CouponRow) => (quantity > 1 ? `X${quantity}` : '')

/** Formats a date with non-breaking characters, so that a long period only wraps between its two dates. */
const toUnbrokenDate = (date: string | null | undefined) =>
  formatDateTime(date).replace(' ', '\u00a0').replace(/-/g, '-\u2060')

/** Empty if the coupon has neither a start nor an end. */
const toPeriodText = ({ startTime, endTime }: CouponRow) =>
  startTime || endTime ? `${toUnbrokenDate(startTime)} - ${toUnbrokenDate(endTime) || '~'}` : ''

function toValidityText(coupon: CouponRow, texts: WalletTexts) {
  if (coupon.type) return texts.neverExpires
  const dates = toPeriodText(coupon)
  return dates && `${texts.validity}：${dates}`
}

/** Explains whether several of these coupons can be used for one order. */
export const getUseLimitText = ({ useNumber: isCombinable }: CouponRow, texts: WalletTexts) =>
  isCombinable ? texts.unlimitedPerOrder : texts.onePerOrder

/** The Chinese text states what remains to be paid in tenths ("8.5折"), the English one the discount ("15% off"). */
const formatDiscount = (discount: number, unit: string) => ({
  figure: localized(toDiscountInTenths(discount), String(roundToCents(100 - 100 * discount))),
  unit: localized(unit, '% off'),
})

/** The value is an amount, a percentage, or `undefined` if the coupon contains neither. */
function formatCouponValue({ reduction, discount }: CouponRow, unit: string) {
  if (reduction) return formatReduction(reduction)
  return discount ? formatDiscount(discount, unit) : undefined
}

/** Like `formatCouponValue`, but returns "￥0" if the reduction is 0. */
const formatCouponValueOrZero = (coupon: CouponRow, unit: string) =>
  coupon.reduction === 0 ? formatReduction(0) : formatCouponValue(coupon, unit)

export function toOwnedCouponView(coupon: CouponRow, texts: WalletTexts): CouponView {
  const { type: isBought, name, tradingType = -1, description = '', status } = coupon
  const mallName = mallNameByTradingType[tradingType]
  return {
    value: formatCouponValueOrZero(coupon, texts.discountUnit),
    name,
    badge: isBought ? texts.purchase : texts.freeCoupon,
    quantityText: toQuantityText(coupon),
    lines: [
      description,
      mallName ? `${texts.applyTo}：${mallName}` : '',
      toValidityText(coupon, texts),
    ].filter(Boolean),
    actionText: status === 2 ? '已过期' : status === 1 ? '已使用' : '立即使用',
    isInactive: isUsedOrExpired(status),
  }
}

export const toSaleCouponView = (coupon: CouponRow, texts: WalletTexts): CouponView => ({
  value: formatCouponValueOrZero(coupon, texts.discountUnit),
  name: coupon.name,
  lines: [`${texts.applyTo}：${getUseLimitText(coupon, texts)}`],
  isInactive: isUsedOrExpired(coupon.status),
})

export function toSelectableCouponView(coupon: CouponRow, texts: OrderTexts, isApplied = false): CouponView {
  const { type: isBought, name, useType } = coupon
  return {
    value: formatCouponValue(coupon, texts.discountUnit),
    name,
    badge: isBought ? texts.boughtCoupon : texts.freeCoupon,
    quantityText: toQuantityText(coupon),
    lines: [
      texts.validFor + toScopeText(useType),
      isBought ? texts.neverExpires : toPeriodText(coupon),
    ].filter(Boolean),
    appliedText: isApplied ? localized('使用中', 'In use') : undefined,
    actionText: isApplied ? localized('取消使用', 'Remove') : texts.useNow,
  }
}

/**
 * Returns the texts of a coupon in the digital mall. They tell for which products the coupon is valid, but
 * not whether it was bought or was a gift.
 */
export const toDigitalCouponView = (
  coupon: CouponRow,
  texts: WalletTexts,
  isSelectable = false,
): CouponView => ({
  value: (isSelectable ? formatCouponValue : formatCouponValueOrZero)(coupon, texts.discountUnit),
  name: coupon.name,
  quantityText: toQuantityText(coupon),
  lines: [
    `${texts.applyTo}：${toScopeText(coupon.useType)}`,
    (!isSelectable && coupon.description) || '',
    toValidityText(coupon, texts),
  ].filter(Boolean),
})
