import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { CouponRow } from './records'

const SIZE = 10

const page = (rows: CouponRow[]): Page<CouponRow> => ({ rows, more: rows.length === SIZE })

/** The coupons that the platform sells, or the user's own. */
export async function loadCoupons(
  { forSale }: { forSale?: boolean },
  number: number,
): Promise<Page<CouponRow>> {
  if (forSale) {
    const sale = request<CouponRow[]>(apiTable.couponSaleList, { page: number, size: SIZE })
    return page(await granted(sale))
  }
  const own = request<{ data: CouponRow[] }>(apiTable.CouponMyList, { page: number, limit: SIZE })
  return page((await granted(own)).data)
}
