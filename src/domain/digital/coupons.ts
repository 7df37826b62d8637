import type { CouponRow } from '@/domain/coupon/records'
import { Mall } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** Coupons of the main mall alone are not for the digital section. */
const isDigital = ({ tradingType }: CouponRow) => tradingType !== Mall.main

export const isUsable = (coupon: CouponRow) => isDigital(coupon) && coupon.status === 0

/** Those that can be used for a piece. */
export const loadUsable = async (query: { goodsId?: string }) =>
  (await dataOrThrow(request(apiTable.getNFTSelectCoupon, { ...query }))).filter(isUsable)

/** How many coupons the rows stand for; rows that do not say it count as one each. */
export function countOf(rows: readonly Pick<CouponRow, 'number'>[]): number {
  const sum = rows.reduce((total, { number }) => total + Number(number), 0)
  return sum || rows.length
}
