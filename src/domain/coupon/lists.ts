import type { Page } from '@/components/pagedList'
import { userDataOrThrow } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import type { CouponPurchase, CouponRow } from './records'

const PAGE_SIZE = 10

const toPage = <Row>(rows: Row[]): Page<Row> => ({ rows, hasMore: rows.length === PAGE_SIZE })

export async function loadCoupons(
  { isForSale }: { isForSale?: boolean },
  page: number,
): Promise<Page<CouponRow>> {
  if (isForSale) {
    const couponsForSale = request(apiTable.couponSaleList, { page, size: PAGE_SIZE })
    return toPage(await dataOrThrow(couponsForSale))
  }
  const fetchOwnCoupons = () => request(apiTable.CouponMyList, { page, limit: PAGE_SIZE })
  return toPage((await userDataOrThrow(fetchOwnCoupons)).data)
}

/** Fetches the `tradingType` of one of the user's coupons: the mall in which the coupon is valid. */
export async function fetchCouponMallId(couponId?: string): Promise<number | undefined> {
  const { data } = await dataOrThrow(request(apiTable.CouponMyList, { page: 1, limit: 10000 }))
  return data.find(({ id }) => isSameId(id, couponId))?.tradingType
}

/** The user's coupon purchases, newest first. */
export async function loadCouponPurchases(_: object, page: number): Promise<Page<CouponPurchase>> {
  const fields = { page, limit: PAGE_SIZE }
  return toPage(await dataOrThrow(request(apiTable.couponBuyList, fields)))
}

/** Counts only coupons that the user can still use. Returns `undefined` if the request failed. */
export async function countCoupons(): Promise<number | undefined> {
  const ownCoupons = request(apiTable.CouponMyList, { page: 1, limit: 10000 })
  return (await dataOrUndefined(ownCoupons))?.data
    .filter(({ status }) => !status)
    .reduce((total, { number: quantity }) => total + (quantity ?? 1), 0)
}
