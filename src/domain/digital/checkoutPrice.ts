import { isUnknownAmount, multiply, type Amount } from '@/utils/money'
import { formatReducedPrice } from '@/utils/price'
import type { Offer } from './offer'

/** The collectible that the buyer is about to pay for. */
export interface CheckoutItem {
  /** 1 if the buyer gets the reduced price for invitees, otherwise 0. */
  couponUser: 0 | 1
  /** Price in yuan before any coupon is applied. */
  goodsPrice: number
  /** Blockchain fee in yuan; 0 unless the buyer has chosen to pay it. */
  NFTPrice: number
  goodsId: number
  /** Id of the collectible on the blockchain. */
  goodsSn: string
  /** Id of the variant. */
  productId: number
  goodsName: string
  picUrl: string
  brandId: number
}

export function toCheckoutItem({ info, productList, hasInviteePrice }: Offer): CheckoutItem {
  const { id: goodsId, goodsSn, brandId, name: goodsName, picUrl, retailPrice: goodsPrice } = info
  const couponUser = hasInviteePrice ? 1 : 0
  return {
    couponUser,
    goodsPrice,
    NFTPrice: 0,
    goodsId,
    goodsSn,
    productId: productList[0].id,
    goodsName,
    picUrl,
    brandId,
  }
}

export interface CouponDiscount {
  /** Share of the price that remains to be paid, in tenths, as is usual in China: 8.5 means 85 %. */
  discount?: Amount
  /** Amount in yuan that the coupon subtracts from the price. */
  reduction?: Amount
}

/**
 * The coupons that the buyer has chosen. Only the first one reduces the price: `discount` and `reduction` are the
 * values of that coupon.
 */
export interface ChosenCoupons extends CouponDiscount {
  /** Ids of all chosen coupons. */
  couponId: number[]
}

declare module '@/app/picker' {
  interface PickerResultByKind {
    digitalCoupons: ChosenCoupons
  }
}

/** Users who were invited pay only this share of the price. */
const INVITEE_PRICE_SHARE = 0.3

/** Returns the amount to pay as `total` and the amount saved by the coupon as `decrease`. Neither is rounded. */
export function applyCoupon(
  { goodsPrice, couponUser }: Pick<CheckoutItem, 'goodsPrice' | 'couponUser'>,
  { discount, reduction }: CouponDiscount,
): { total: number | string; decrease: number | string } {
  if (couponUser) return { total: multiply(goodsPrice, INVITEE_PRICE_SHARE), decrease: 0 }
  if (isUnknownAmount(goodsPrice)) return { total: NaN, decrease: 0 }
  let total: number | string = goodsPrice || 0
  let decrease: number | string = 0
  if (Number(discount)) {
    const discounted = multiply(total, discount, 0.1)
    decrease = formatReducedPrice(total, discounted)
    total = discounted
  }
  if (Number(reduction)) {
    decrease = reduction!
    total = formatReducedPrice(total, reduction)
  }
  return { total: Number(total) < 0 ? 0 : total, decrease }
}
