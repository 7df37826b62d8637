import type { CouponRow } from '@/domain/coupon/records'
import { Mall } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** Coupons restricted to the main mall cannot be used in the digital mall. */
const isForDigitalMall = ({ tradingType }: CouponRow) => tradingType !== Mall.main

export const isUsableCoupon = (coupon: CouponRow) => isForDigitalMall(coupon) && coupon.status === 0

export const fetchUsableCoupons = async (query: { goodsId?: string }) =>
  (await dataOrThrow(request(apiTable.getNFTSelectCoupon, { ...query }))).filter(isUsableCoupon)

/**
 * The total number of coupons. The `number` of a row is how many identical coupons the user has. If any row has no
 * `number`, or all are 0, each row counts as one coupon.
 */
export function countCoupons(rows: readonly Pick<CouponRow, 'number'>[]): number {
  const sum = rows.reduce((total, { number }) => total + Number(number), 0)
  return sum || rows.length
}
