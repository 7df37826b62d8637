import { onReachBottom } from '@dcloudio/uni-app'
import { fetchNewestRows } from '@/app/newestRows'
import { usePagedList, type Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { showEndOfListToast } from '@/utils/feedback'
import { dataOrThrow, request } from '@/utils/request'
import type { CommentRow, CommunityType } from './records'

const PAGE_SIZE = 10
const pagesUpTo = (page: number) => Array.from({ length: page }, (_, index) => index + 1)

const fetchItemPage = (type: CommunityType, page: number) =>
  dataOrThrow(request(apiTable.collectionList, { type, page, size: PAGE_SIZE }))

/** Fetches the latest items, in order to check whether a new item was published. */
export const fetchNewestItems = (type: CommunityType) =>
  fetchNewestRows(
    async (page) => {
      const { commentVoList: rows, total } = await fetchItemPage(type, page)
      return { rows, pageCount: Math.ceil(total / PAGE_SIZE) }
    },
    ({ addTime }) => addTime,
  )

/** A paged list of messages or posts, which loads more at the bottom of the page. */
export function useCommunityList() {
  /**
   * How many pages of the server the first page of the list contains. A reload of all rows combines several of them.
   */
  let firstPageSpan = 1

  const list = usePagedList(async ({ type }: { type: CommunityType }, page): Promise<Page<CommentRow>> => {
    const pages = page === 1 ? pagesUpTo(firstPageSpan) : [page - 1 + firstPageSpan]
    const replies = await Promise.all(pages.map((page) => fetchItemPage(type, page)))
    // if new items were published since the last page was loaded, this page repeats rows that are already on screen
    const knownIds = new Set(page === 1 ? [] : displayedRows().map(({ id }) => id))
    const rows = replies.flatMap(({ commentVoList }) => commentVoList)
    return {
      rows: rows.filter(({ id }) => !knownIds.has(id) && knownIds.add(id)),
      hasMore: pages.at(-1)! < replies.at(-1)!.total / PAGE_SIZE,
    }
  })
  const displayedRows = (): CommentRow[] => list.rows
  onReachBottom(() => void (list.isComplete ? showEndOfListToast() : list.loadMore()))

  return {
    list,
    /** Reloads the first page or, with `includesAllPages`, as many pages as are on screen. */
    reload(type: CommunityType, includesAllPages = false) {
      firstPageSpan = includesAllPages ? Math.max(1, Math.ceil(list.rows.length / PAGE_SIZE)) : 1
      return list.reload({ type })
    },
    /**
     * Fetches the latest items. With `includesAllPages`, fetches as many pages as are on screen and one more, as new
     * items may have moved others to the next page.
     */
    async fetchItems(type: CommunityType, includesAllPages = false) {
      if (!includesAllPages) return fetchNewestItems(type)
      const pages = pagesUpTo(Math.ceil(list.rows.length / PAGE_SIZE) + 1)
      const replies = await Promise.all(pages.map((page) => fetchItemPage(type, page)))
      return replies.flatMap(({ commentVoList }) => commentVoList)
    },
  }
}
