import { isUnknownAmount, multiply, type Amount } from '@/utils/money'
import { formatReducedPrice } from '@/utils/price'
import type { Offer } from './offer'

/** The collectible that the buyer is about to pay for. */
export interface CheckoutItem {
  /** 1: at the reduced price for invitees. */
  couponUser: 0 | 1
  /** Yuan, before any coupon. */
  goodsPrice: number
  /** Blockchain fee in yuan, if the buyer has chosen that option. */
  NFTPrice: number
  goodsId: number
  /** Id on the blockchain. */
  goodsSn: string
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

/** The reduction that a coupon grants. */
export interface CouponDiscount {
  /** In tenths, as is usual in China: 8.5 means 85 % of the price. */
  discount?: Amount
  /** Amount in yuan that is subtracted from the price. */
  reduction?: Amount
}

/** The coupons chosen for a collectible; only the first one reduces the price. */
export interface ChosenCoupons extends CouponDiscount {
  couponId: number[]
}

declare module '@/app/picker' {
  interface PickerResultByKind {
    digitalCoupons: ChosenCoupons
  }
}

const INVITEE_SHARE = 0.3

/** The amount due and the amount that the coupon takes off, without rounding. */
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
