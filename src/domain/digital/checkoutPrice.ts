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
  /** Id on the blockchain. */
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

/** How much a coupon reduces the price. */
export interface CouponDiscount {
  /** Price after the discount in tenths, as is usual in China: 8.5 means 85 % of the price. */
  discount?: Amount
  /** Amount in yuan that the coupon subtracts from the price. */
  reduction?: Amount
}

/**
 * The coupons that the buyer has chosen. Only the first coupon reduces the price, so the other fields describe that
 * one.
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

/** Invitees pay only this share of the price. */
const INVITEE_SHARE = 0.3

/** Returns the amount to pay and the `decrease`, which is the amount saved by the coupon. Neither is rounded. */
export function applyCoupon(
  { goodsPrice, couponUser }: Pick<CheckoutItem, 'goodsPrice' | 'couponUser'>,
  { discount, reduction }: CouponDiscount,
): { total: number | string; decrease: number | string } {
  if (couponUser) return { total: multiply(goodsPrice, INVITEE_SHARE), decrease: 0 }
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
