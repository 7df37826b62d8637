import { setOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast } from '@/utils/feedback'
import { toDiscountInTenths } from '@/utils/money'
import { dataOrThrow, errorMessageOf, request } from '@/utils/request'

/** A free coupon that every user can claim. */
export interface AvailableCoupon {
  id: number
  /** If this is 2, the coupon is a percentage discount. Otherwise it deducts a fixed amount. */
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

/** A free coupon in the format of the home pages. */
export interface LabelledCoupon extends Omit<AvailableCoupon, 'discount'> {
  /** The share of the price that remains to be paid, in tenths, such as "8.5". */
  discount?: string
  /** Label of the discount type. */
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

/** Claims all available coupons, shows the result, and returns whether it succeeded. */
export async function claimAllCoupons(): Promise<boolean> {
  const reply = await setOnce(
    request(apiTable.CouponReceiveAll, {}, 'POST'),
    async () => !(await dataOrThrow(request(apiTable.GetUserCoupon))).couponList?.length,
  ).catch(() => undefined)
  // if the request was rejected and no coupons are left, other users may have claimed them: `rejection` then contains
  // the server's explanation, which the user has to see
  if (reply?.rejection) showErrorToast(reply.rejection)
  else if (reply?.errno === 0) uni.showToast({ title: '领取成功', icon: 'success' })
  else showErrorToast(errorMessageOf(reply))
  return reply?.errno === 0
}
