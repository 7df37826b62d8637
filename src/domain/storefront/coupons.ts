import { tenths } from '@/utils/money'

export interface CouponRow {
  id: number
  discount?: number | string | null
  useCondition?: number
  type?: string
}

/** Coupons of the homes: the discount in tenths, and what kind it is. */
export const labelCoupons = (coupons: CouponRow[] | null | undefined): CouponRow[] =>
  (coupons ?? []).map((coupon) => ({
    ...coupon,
    discount: coupon.discount ? tenths(coupon.discount) : coupon.discount,
    type: coupon.useCondition === 2 ? '折扣券' : '满减券',
  }))
