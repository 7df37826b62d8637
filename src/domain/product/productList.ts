import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { dataOrThrow, request } from '@/utils/request'
import { cardKindOf, type CardKinds } from './productRoute'
import type { ProductSummary } from './records'

const SIZE = 10
/** So many questions of one list are asked at once; the others follow as it grows. */
const ABREAST = 6

/** Fields by which a list asks; the page and its size are added. */
export type ProductQuery = Record<string, string | number | boolean | undefined>

export interface ProductListReply {
  goodsList: ProductSummary[]
  totalPages: number
  filterCategoryList?: { id: number; name: string; iconUrl: string }[] | null
}

type Related = Omit<ProductSummary, 'tradingPlatform' | 'onSellTime' | 'offShelvesTime'>

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsList: ProductListReply
    GoodsRelated: { goodsList: Related[] }
  }
}

export interface ProductListOptions {
  /** Goods are left out whose sale type has no kind. */
  kinds?: CardKinds
  /** Sold goods are left out. */
  unsold?: boolean
  /** Goods whose price the app hides are left out. */
  priced?: boolean
  /** Goods of shops are left out. */
  platformOnly?: boolean
  /** After a sort all pages stay as large as the first one. */
  staysLarge?: boolean
  /** The cards of one question stay until those of the next are there. */
  stays?: boolean
  /** The list goes on by itself until it has so many goods. */
  atLeast?: number
  /** Said at the bottom when nothing is left; empty: nothing. */
  end?: string
  endTime?: number
  onReply?: (reply: ProductListReply) => void
}

type GoodsList = ReturnType<typeof usePagedList<ProductSummary, { asked: ProductQuery[] }>>

/** A list of goods that grows at the bottom of the page and comes back sorted at its full length. */
export function useProductList(form: ProductListOptions = {}) {
  const { end = '已经到底了!', endTime = 2000 } = form
  const sorting = reactive({
    currentSortType: 'default' as 'default' | 'price' | 'time',
    currentSort: '',
    currentSortOrder: '' as '' | 'asc' | 'desc',
  })
  let query: ProductQuery | ProductQuery[] = {}
  /** How many pages the first one stands for since the last sort. */
  let span = 1

  /** What is left to ask, by the page of the list: questions, each with its own next page. */
  let plan: [ProductQuery, page: number][][] = []

  const placeOf = (page: number) =>
    page === 1 || form.staysLarge ? { page, size: SIZE * span } : { page: page - 1 + span, size: SIZE }

  const list: GoodsList = usePagedList<ProductSummary, { asked: ProductQuery[] }>(async ({ asked }, page) => {
    if (page === 1) plan = [[], asked.map((fields) => [fields, 1])]
    const mine = plan
    const now = mine[page].slice(0, ABREAST)
    const places = now.map(([, at]) => placeOf(at))
    const replies = await Promise.all(
      now.map(([fields], at) => dataOrThrow(request(apiTable.GoodsList, { ...fields, ...places[at] }))),
    )
    form.onReply?.(replies.at(-1)!)
    const unfinished = now.filter((_, at) => replies[at].totalPages > places[at].page)
    mine[page + 1] = [
      ...mine[page].slice(ABREAST),
      ...unfinished.map(([fields, at]): [ProductQuery, number] => [fields, at + 1]),
    ]
    // new goods move the others on to the next page
    const known = new Set(page === 1 ? [] : list.rows.map(({ id }) => id))
    const isShown = (row: ProductSummary) => {
      const { sold, id, brandId } = row
      if (!cardKindOf(row, form.kinds)) return false
      if (form.platformOnly && brandId !== 0) return false
      if ((form.unsold && sold) || (form.priced && globalData.hiddenPriceIds.includes(id))) return false
      return !known.has(id) && known.add(id)
    }
    return {
      rows: replies.flatMap(({ goodsList }) => goodsList).filter(isShown),
      more: mine[page + 1].length > 0,
    }
  }, form)

  /** Once the user has sorted, every question is asked in that order. */
  function reload(fields: ProductQuery | ProductQuery[]) {
    query = fields
    const { currentSort: sort, currentSortOrder: order } = sorting
    const sorted = sort ? { sort, order } : {}
    return list.reload({ asked: [fields].flat().map((one) => ({ ...one, ...sorted })) })
  }

  return {
    list,
    sorting,
    /** Another question, or the same one anew: from the first page on. Several ones fill one list. */
    getGoodsList(fields: ProductQuery | ProductQuery[]) {
      span = 1
      return reload(fields)
    },
    /** Sorts by price or time, up first, then in turns; any other control goes back to the newest first. */
    openSortFilter(control: string, fields = query) {
      const type = control === 'priceSort' ? 'price' : control === 'timeSort' ? 'time' : 'default'
      const order = type !== 'default' && sorting.currentSortOrder !== 'asc' ? 'asc' : 'desc'
      Object.assign(sorting, {
        currentSortType: type,
        currentSort: type === 'price' ? 'retail_price' : 'add_time',
        currentSortOrder: order,
      })
      const shown = list.pages.length
      if (shown) span = form.staysLarge ? span * shown : span + shown - 1
      return reload(fields)
    },
    /** The next list comes with the newest first; the one on screen goes on as it is. */
    forgetSort() {
      Object.assign(sorting, {
        currentSortType: 'default',
        currentSort: 'add_time',
        currentSortOrder: 'desc',
      })
    },
    onReachBottom() {
      const isAsked = list.pages.length > 0 || list.state !== 'idle'
      if (!isAsked) return
      if (!list.ended) return list.next()
      if (end) showToast(end, endTime)
    },
  }
}
