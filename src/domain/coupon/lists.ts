import type { Page } from '@/components/pagedList'
import { userDataOrThrow } from '@/domain/account/requireSignIn'
import { Mall, type ProductSummary } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import type { CouponPurchase, CouponRow } from './records'

const SIZE = 10

const page = <Row>(rows: Row[]): Page<Row> => ({ rows, more: rows.length === SIZE })

/** The coupons that the platform sells, or the user's own. */
export async function loadCoupons(
  { forSale }: { forSale?: boolean },
  number: number,
): Promise<Page<CouponRow>> {
  if (forSale) {
    const sale = request(apiTable.couponSaleList, { page: number, size: SIZE })
    return page(await dataOrThrow(sale))
  }
  const own = () => request(apiTable.CouponMyList, { page: number, limit: SIZE })
  return page((await userDataOrThrow(own)).data)
}

/** What one of the user's coupons is for: the code of a mall, or of all. */
export async function tradingOf(couponId?: string): Promise<number | undefined> {
  const { data } = await dataOrThrow(request(apiTable.CouponMyList, { page: 1, limit: 10000 }))
  return data.find(({ id }) => isSameId(id, couponId))?.tradingType
}

/** What the user has bought and paid, the newest first. */
export async function loadPurchases(_: object, number: number): Promise<Page<CouponPurchase>> {
  const place = { page: number, limit: SIZE }
  return page(await dataOrThrow(request(apiTable.couponBuyList, place)))
}

/** The goods that a coupon is for, the cheapest first; without a mall those of all. */
export async function loadCouponGoods(
  { couponId, mall }: { couponId?: string; mall?: Mall },
  number: number,
): Promise<Page<ProductSummary>> {
  const { goodsList, totalPages } = await dataOrThrow(
    request(apiTable.GoodsList, {
      tradingPlatform: mall ?? '',
      page: number,
      size: SIZE,
      order: 'asc',
      sort: 'retail_price',
      couponId,
    }),
  )
  const rows = goodsList.filter(
    ({ tradingPlatform }) => mall !== undefined || tradingPlatform !== Mall.digital,
  )
  return { rows, more: number < totalPages }
}

/** How many coupons the user holds, one of each without a number; nothing when the platform does not say. */
export async function countCoupons(): Promise<number | undefined> {
  const own = request(apiTable.CouponMyList, { page: 1, limit: 10000 })
  return (await dataOrUndefined(own))?.data.reduce((total, { number }) => total + (number ?? 1), 0)
}
