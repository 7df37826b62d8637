import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { dataOrThrow, request } from '@/utils/request'
import { getCardKind, type CardKinds } from './productRoute'
import type { ProductSummary } from './records'

const PAGE_SIZE = 10
/** If a list merges the results of more queries than this, the other queries are sent when the user scrolls down. */
const MAX_PARALLEL_QUERIES = 6

/** Filter fields of a list request. The app adds the page number and size when it sends the request. */
export type ProductQuery = Record<string, string | number | boolean | undefined>

export interface ProductListReply {
  goodsList: ProductSummary[]
  totalPages: number
  /** The categories by which the list can be filtered. */
  filterCategoryList?: { id: number; name: string; iconUrl: string }[] | null
}

type RelatedProduct = Omit<ProductSummary, 'tradingPlatform' | 'onSellTime' | 'offShelvesTime'>

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsList: ProductListReply
    GoodsRelated: { goodsList: RelatedProduct[] }
  }
}

export interface ProductListOptions {
  /** Maps sale types to kinds of cards. Products without a kind are left out. */
  kindBySaleType?: CardKinds
  hidesSold?: boolean
  /** Leaves out products whose price is hidden. */
  hidesUnpriced?: boolean
  hidesBrandProducts?: boolean
  /** Sorting reloads all rows on screen as one large page. With this option, all further pages are just as large. */
  keepsPageSize?: boolean
  /** Keeps the previous rows on screen until the results of a new query have loaded. */
  keepsRowsWhileLoading?: boolean
  /** Loads further pages automatically until there are this many rows. */
  minRows?: number
  /** Shown when the user scrolls past the last row. If it is empty, no message is shown. */
  endText?: string
  endToastMs?: number
  onReply?: (reply: ProductListReply) => void
}

type PagedProducts = ReturnType<typeof usePagedList<ProductSummary, { queries: ProductQuery[] }>>

/**
 * A product list that loads more rows when the user scrolls down. Sorting reloads as many rows as are on screen, so
 * that the scroll position stays valid. Several queries can be merged into one list.
 */
export function useProductList(options: ProductListOptions = {}) {
  const { endText = '已经到底了!', endToastMs = 2000 } = options
  const sorting = reactive({
    criterion: 'default' as 'default' | 'price' | 'time',
    field: '',
    order: '' as '' | 'asc' | 'desc',
  })
  let query: ProductQuery | ProductQuery[] = {}
  /** Size of the first page as a multiple of `PAGE_SIZE`. Sorting the list reloads all rows as one large first page. */
  let firstPageSizeFactor = 1

  /**
   * For each page of the list, the queries to send. A query has several pages of results; `page` is the one to request.
   */
  let queryPlan: [ProductQuery, page: number][][] = []

  const toPageFields = (page: number) =>
    page === 1 || options.keepsPageSize
      ? { page, size: PAGE_SIZE * firstPageSizeFactor }
      : { page: page - 1 + firstPageSizeFactor, size: PAGE_SIZE }

  const list: PagedProducts = usePagedList<ProductSummary, { queries: ProductQuery[] }>(
    async ({ queries }, page) => {
      if (page === 1) queryPlan = [[], queries.map((fields) => [fields, 1])]
      // remembers the current plan, because a reload may replace `queryPlan` while this request is pending
      const currentQueryPlan = queryPlan
      const sentQueries = currentQueryPlan[page].slice(0, MAX_PARALLEL_QUERIES)
      const pageFields = sentQueries.map(([, queryPage]) => toPageFields(queryPage))
      const replies = await Promise.all(
        sentQueries.map(([fields], index) =>
          dataOrThrow(request(apiTable.GoodsList, { ...fields, ...pageFields[index] })),
        ),
      )
      options.onReply?.(replies.at(-1)!)
      const unfinishedQueries = sentQueries.filter(
        (_, index) => replies[index].totalPages > pageFields[index].page,
      )
      currentQueryPlan[page + 1] = [
        ...currentQueryPlan[page].slice(MAX_PARALLEL_QUERIES),
        ...unfinishedQueries.map(([fields, queryPage]): [ProductQuery, number] => [fields, queryPage + 1]),
      ]
      // if products were added since the last page was loaded, this page may repeat rows that are already in the list
      const knownIds = new Set(page === 1 ? [] : list.rows.map(({ id }) => id))
      const isListed = (product: ProductSummary) => {
        const { sold, id, brandId } = product
        if (!getCardKind(product, options.kindBySaleType)) return false
        if (options.hidesBrandProducts && brandId !== 0) return false
        if ((options.hidesSold && sold) || (options.hidesUnpriced && globalData.hiddenPriceIds.includes(id)))
          return false
        return !knownIds.has(id) && knownIds.add(id)
      }
      return {
        rows: replies.flatMap(({ goodsList }) => goodsList).filter(isListed),
        hasMore: currentQueryPlan[page + 1].length > 0,
      }
    },
    { keepStaleRows: options.keepsRowsWhileLoading, minRows: options.minRows },
  )

  /** Loads the first page of results, in the order that the user has chosen. */
  function reload(fields: ProductQuery | ProductQuery[]) {
    query = fields
    const { field: sort, order } = sorting
    const sortFields = sort ? { sort, order } : {}
    return list.reload({ queries: [fields].flat().map((filter) => ({ ...filter, ...sortFields })) })
  }

  return {
    list,
    sorting,
    /** Loads the first page. The results of several queries are merged into one list. */
    load(fields: ProductQuery | ProductQuery[]) {
      firstPageSizeFactor = 1
      return reload(fields)
    },
    /**
     * Sorts by price (`priceSort`) or time (`timeSort`). The first call sorts in ascending order, each further call
     * reverses the order. Any other value restores the default order, newest first.
     */
    sortBy(sortButton: string, fields = query) {
      const criterion = sortButton === 'priceSort' ? 'price' : sortButton === 'timeSort' ? 'time' : 'default'
      const order = criterion !== 'default' && sorting.order !== 'asc' ? 'asc' : 'desc'
      Object.assign(sorting, {
        criterion,
        field: criterion === 'price' ? 'retail_price' : 'add_time',
        order,
      })
      const pageCount = list.pages.length
      if (pageCount)
        firstPageSizeFactor = options.keepsPageSize
          ? firstPageSizeFactor * pageCount
          : firstPageSizeFactor + pageCount - 1
      return reload(fields)
    },
    /** Restores the default order for the next load; the rows on screen are not reloaded. */
    resetSort() {
      Object.assign(sorting, {
        criterion: 'default',
        field: 'add_time',
        order: 'desc',
      })
    },
    onReachBottom() {
      const hasStarted = list.pages.length > 0 || list.state !== 'idle'
      if (!hasStarted) return
      if (!list.isComplete) return list.loadMore()
      if (endText) showToast(endText, endToastMs)
    },
  }
}
