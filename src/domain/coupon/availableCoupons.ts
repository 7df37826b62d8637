import { setOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast } from '@/utils/feedback'
import { toDiscountInTenths } from '@/utils/money'
import { dataOrThrow, getErrorMessage, request } from '@/utils/request'

/** A free coupon that every user can claim. */
export interface AvailableCoupon {
  id: number
  /**
   * 2: the coupon is a percentage discount (`discount`). Otherwise, it deducts a fixed amount (`reduction`).
   */
  useCondition?: number
  /** The share of the price that remains to be paid: 0.9 is a discount of 10 %. */
  discount?: number | null
  /** Fixed amount that is deducted from the price, in yuan. */
  reduction?: number
  name?: string
  /** Number of days for which the coupon is valid after it was claimed. */
  days?: number | null
  startTime?: string
  endTime?: string
}

/** A free coupon with the texts that the coupon dialog shows. */
export interface LabelledCoupon extends Omit<AvailableCoupon, 'discount'> {
  /** The discount as Chinese shops write it: "8.5" means that 85 % of the price remain to be paid. */
  discount?: string
  /** Label that tells whether the coupon is a percentage discount or deducts a fixed amount. */
  type: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The free coupons that the user can still claim. */
    GetUserCoupon: { couponList: AvailableCoupon[] | null }
  }
}

export const labelCoupons = (coupons: AvailableCoupon[] | null | undefined): LabelledCoupon[] =>
  (coupons ?? []).map((coupon) => ({
    ...coupon,
    discount: coupon.discount ? toDiscountInTenths(coupon.discount) : undefined,
    type: coupon.useCondition === 2 ? '折扣券' : '满减券',
  }))

/** Shows the result in a toast. Returns whether the coupons were claimed. */
export async function claimAllCoupons(): Promise<boolean> {
  const reply = await setOnce(
    request(apiTable.CouponReceiveAll, {}, 'POST'),
    async () => !(await dataOrThrow(request(apiTable.GetUserCoupon))).couponList?.length,
  ).catch(() => undefined)
  // If no coupons are left to claim, `setOnce` reports a success, even if the server has rejected the request. After a
  // rejection, other users have probably claimed the coupons, so the user sees the server's explanation.
  if (reply?.rejection) showErrorToast(reply.rejection)
  else if (reply?.errno === 0) uni.showToast({ title: '领取成功', icon: 'success' })
  else showErrorToast(getErrorMessage(reply))
  return reply?.errno === 0
}
