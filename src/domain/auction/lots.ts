import type { PagedList } from '@/components/pagedList'
import type { Loadable } from '@/components/asyncData'
import { SaleType, type ProductSummary } from '../product/records'

/** Lots are rendered in groups of this size. The countdowns of a group only run while it is on screen. */
export const LOTS_PER_GROUP = 10

/** Sorts products with a fixed price before the lots, and splits the result into groups of `LOTS_PER_GROUP`. */
export function groupLots(products: ProductSummary[]): ProductSummary[][] {
  const hasFixedPrice = ({ saleType }: ProductSummary) => saleType === SaleType.fixed
  const sortedProducts = [
    ...products.filter(hasFixedPrice),
    ...products.filter((product) => !hasFixedPrice(product)),
  ]
  return Array.from({ length: Math.ceil(sortedProducts.length / LOTS_PER_GROUP) }, (_, index) =>
    sortedProducts.slice(index * LOTS_PER_GROUP, (index + 1) * LOTS_PER_GROUP),
  )
}

/** Presents the lots of an auction, which arrive in a single reply, as the paged list that `ProductGrid` expects. */
export const toPagedList = (
  { state, error, retry, data }: Loadable & { data?: object },
  pages: ProductSummary[][],
): PagedList<ProductSummary> => ({
  state,
  error,
  retry,
  pages,
  hasData: pages.length > 0,
  isEmpty: data !== undefined && !pages.length,
})
