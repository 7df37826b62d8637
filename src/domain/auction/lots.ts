import type { PagedList } from '@/components/pagedList'
import type { Loadable } from '@/components/asyncData'
import { SaleType, type ProductSummary } from '../product/records'

/** So many cards tick together while they are on screen. */
export const SHELF = 10

/** All lots of a scene as the pages of a wall, pieces at a fixed price first. */
export function wallPages(goods: ProductSummary[]): ProductSummary[][] {
  const isFixed = ({ saleType }: ProductSummary) => saleType === SaleType.fixed
  const rows = [...goods.filter(isFixed), ...goods.filter((row) => !isFixed(row))]
  return Array.from({ length: Math.ceil(rows.length / SHELF) }, (_, at) =>
    rows.slice(at * SHELF, (at + 1) * SHELF),
  )
}

/** A record that brings lots, as the list of a wall. */
export const lotList = (
  { state, refusal, next, data }: Loadable & { data?: object },
  pages: ProductSummary[][],
): PagedList<ProductSummary> => ({
  state,
  refusal,
  next,
  pages,
  full: pages.length > 0,
  empty: data !== undefined && !pages.length,
})
