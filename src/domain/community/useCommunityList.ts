import { onReachBottom } from '@dcloudio/uni-app'
import { fetchNewestRows } from '@/app/newestRows'
import { usePagedList, type Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { showEndOfListToast } from '@/utils/feedback'
import { dataOrThrow, request } from '@/utils/request'
import type { CommentRow, CommunityType } from './records'

const PAGE_SIZE = 10
const getPageNumbersUpTo = (page: number) => Array.from({ length: page }, (_, index) => index + 1)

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
  /** More than 1 after `reload` has loaded several pages at once. */
  let serverPagesInFirstPage = 1

  const list = usePagedList(async ({ type }: { type: CommunityType }, page): Promise<Page<CommentRow>> => {
    const pageNumbers =
      page === 1 ? getPageNumbersUpTo(serverPagesInFirstPage) : [page - 1 + serverPagesInFirstPage]
    const replies = await Promise.all(pageNumbers.map((page) => fetchItemPage(type, page)))
    // new items on the server move older ones to the next page, so leave out those that are already on screen
    const knownIds = new Set(page === 1 ? [] : getDisplayedRows().map(({ id }) => id))
    const rows = replies.flatMap(({ commentVoList }) => commentVoList)
    return {
      rows: rows.filter(({ id }) => !knownIds.has(id) && knownIds.add(id)),
      hasMore: pageNumbers.at(-1)! < replies.at(-1)!.total / PAGE_SIZE,
    }
  })
  const getDisplayedRows = (): CommentRow[] => list.rows
  onReachBottom(() => void (list.isComplete ? showEndOfListToast() : list.loadMore()))

  return {
    list,
    /** Reloads the first page or, with `includesShownPages`, all pages that are on screen. */
    reload(type: CommunityType, includesShownPages = false) {
      serverPagesInFirstPage = includesShownPages ? Math.max(1, Math.ceil(list.rows.length / PAGE_SIZE)) : 1
      return list.reload({ type })
    },
    /**
     * Fetches the latest items. With `includesShownPages`, fetches all pages that are on screen and one more, as new
     * items may have moved others to the next page.
     */
    async fetchItems(type: CommunityType, includesShownPages = false) {
      if (!includesShownPages) return fetchNewestItems(type)
      const pageNumbers = getPageNumbersUpTo(Math.ceil(list.rows.length / PAGE_SIZE) + 1)
      const replies = await Promise.all(pageNumbers.map((page) => fetchItemPage(type, page)))
      return replies.flatMap(({ commentVoList }) => commentVoList)
    },
  }
}
