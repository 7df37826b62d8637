import type { PagedList } from '@/components/pagedList'
import type { Loaded } from '@/components/record'
import { SaleType, type GoodsRow } from '../goods/records'

/** So many cards tick together while they are on screen. */
export const SHELF = 10

/**
 * All lots of a scene as the pages of a wall with two columns: the first half stands on the left, the rest on the
 * right, and in each column pieces at a fixed price come first.
 */
export function wallPages(goods: GoodsRow[]): GoodsRow[][] {
  const middle = Math.ceil(goods.length / 2)
  const [left, right] = [goods.slice(0, middle), goods.slice(middle)].map((column) => [
    ...column.filter(({ saleType }) => saleType === SaleType.fixed),
    ...column.filter(({ saleType }) => saleType !== SaleType.fixed),
  ])
  return Array.from({ length: Math.ceil(goods.length / SHELF) }, (_, at) =>
    left
      .slice((at * SHELF) / 2, ((at + 1) * SHELF) / 2)
      .flatMap((row, place) => [row, ...right.slice((at * SHELF) / 2 + place).slice(0, 1)]),
  )
}

/** A record that brings lots, as the list of a wall. */
export const lotList = (
  { state, refusal, next, data }: Loaded & { data?: object },
  pages: GoodsRow[][],
): PagedList<GoodsRow> => ({
  state,
  refusal,
  next,
  pages,
  full: pages.length > 0,
  empty: data !== undefined && !pages.length,
})
