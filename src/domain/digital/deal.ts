import { isUnknownAmount, multiply, type Amount } from '@/utils/money'
import { formatReducedPrice } from '@/utils/price'
import type { Offer } from './offer'

/** What the buyer has chosen to buy. */
export interface PayRecord {
  /** 1: at the price for invited guests. */
  couponUser: 0 | 1
  /** Yuan, before any coupon. */
  goodsPrice: number
  /** What the chain takes, where the buyer has chosen that. */
  NFTPrice: number
  goodsId: number
  goodsSn: string
  productId: number
  goodsName: string
  picUrl: string
  brandId: number
}

export function payRecordOf({ info, productList, isGuest }: Offer): PayRecord {
  const { id: goodsId, goodsSn, brandId, name: goodsName, picUrl, retailPrice: goodsPrice } = info
  const couponUser = isGuest ? 1 : 0
  const productId = productList[0].id
  return {
    couponUser,
    goodsPrice,
    NFTPrice: 0,
    goodsId,
    goodsSn,
    productId,
    goodsName,
    picUrl,
    brandId,
  }
}

/** Of the first chosen coupon. */
export interface Saving {
  /** In tenths: 8.5 leaves 0.85 of the price. */
  discount?: Amount
  /** Yuan off. */
  reduction?: Amount
}

/** Coupons for a piece; the first one makes the price. */
export interface CouponChoice extends Saving {
  couponId: number[]
}

declare module '@/app/picker' {
  interface PickerResults {
    digitalCoupons: CouponChoice
  }
}

const GUEST_SHARE = 0.3

/** What is to be paid and what the coupon takes off, exact to the last decimal. */
export function dealOf(
  { goodsPrice, couponUser }: Pick<PayRecord, 'goodsPrice' | 'couponUser'>,
  { discount, reduction }: Saving,
): { total: number | string; decrease: number | string } {
  if (couponUser) return { total: multiply(goodsPrice, GUEST_SHARE), decrease: 0 }
  if (isUnknownAmount(goodsPrice)) return { total: NaN, decrease: 0 }
  let total: number | string = goodsPrice || 0
  let decrease: number | string = 0
  if (Number(discount)) {
    const rest = multiply(total, discount, 0.1)
    decrease = formatReducedPrice(total, rest)
    total = rest
  }
  if (Number(reduction)) {
    decrease = reduction!
    total = formatReducedPrice(total, reduction)
  }
  return { total: Number(total) < 0 ? 0 : total, decrease }
}
