import { setOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast } from '@/utils/feedback'
import { discountInTenths } from '@/utils/money'
import { dataOrThrow, errorMessageOf, request } from '@/utils/request'

/** A coupon that anybody can take. */
export interface OfferedCoupon {
  id: number
  /** 2: a discount; anything else takes an amount off. */
  useCondition?: number
  discount?: number | null
  reduction?: number
  name?: string
  days?: number | null
  startTime?: string
  endTime?: string
}

/** … as the homes show it. */
export interface LabelledCoupon extends Omit<OfferedCoupon, 'discount'> {
  /** In tenths: "8.5". */
  discount?: string
  type: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    GetUserCoupon: { couponList: OfferedCoupon[] | null }
  }
}

/** Coupons of the homes: the discount in tenths, and what kind it is. */
export const labelCoupons = (coupons: OfferedCoupon[] | null | undefined): LabelledCoupon[] =>
  (coupons ?? []).map((coupon) => ({
    ...coupon,
    discount: coupon.discount ? discountInTenths(coupon.discount) : undefined,
    type: coupon.useCondition === 2 ? '折扣券' : '满减券',
  }))

/** Takes all coupons on offer and says how that went. */
export async function receiveAll(): Promise<boolean> {
  const reply = await setOnce(
    request(apiTable.CouponReceiveAll, {}, 'POST'),
    async () => !(await dataOrThrow(request(apiTable.GetUserCoupon))).couponList?.length,
  ).catch(() => undefined)
  // none are left, but perhaps others have them
  if (reply?.refusal) showErrorToast(reply.refusal)
  else if (reply?.errno === 0) uni.showToast({ title: '领取成功', icon: 'success' })
  else showErrorToast(errorMessageOf(reply))
  return reply?.errno === 0
}
