import { onReachBottom } from '@dcloudio/uni-app'
import { fetchNewestRows } from '@/app/newestRows'
import { usePagedList, type Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { showEndOfListToast } from '@/utils/feedback'
import { dataOrThrow, request } from '@/utils/request'
import type { CommentRow, CommunityType } from './records'

const SIZE = 10
const upTo = (page: number) => Array.from({ length: page }, (_, at) => at + 1)

const load = (type: CommunityType, page: number) =>
  dataOrThrow(request(apiTable.collectionList, { type, page, size: SIZE }))

/** Those among which a new one stands. */
export const newestItems = (type: CommunityType) =>
  fetchNewestRows(
    async (page) => {
      const { commentVoList: rows, total } = await load(type, page)
      return { rows, pages: Math.ceil(total / SIZE) }
    },
    ({ addTime }) => addTime,
  )

/** Messages or posts; the list grows at the foot of the page. */
export function useItems() {
  /** How many pages the first one stands for. */
  let span = 1

  const list = usePagedList(async ({ type }: { type: CommunityType }, page): Promise<Page<CommentRow>> => {
    const pages = page === 1 ? upTo(span) : [page - 1 + span]
    const replies = await Promise.all(pages.map((page) => load(type, page)))
    // new ones move the others on to the next page
    const known = new Set(page === 1 ? [] : shown().map(({ id }) => id))
    const rows = replies.flatMap(({ commentVoList }) => commentVoList)
    return {
      rows: rows.filter(({ id }) => !known.has(id) && known.add(id)),
      more: pages.at(-1)! < replies.at(-1)!.total / SIZE,
    }
  })
  const shown = (): CommentRow[] => list.rows
  onReachBottom(() => void (list.ended ? showEndOfListToast() : list.next()))

  return {
    list,
    /** From the first page on; `whole`: as far as it has been read. */
    reload(type: CommunityType, whole = false) {
      span = whole ? Math.max(1, Math.ceil(list.rows.length / SIZE)) : 1
      return list.reload({ type })
    },
    /** What is new; `whole`: also what stands in the place of the list now, wherever new ones have moved it. */
    async look(type: CommunityType, whole = false) {
      if (!whole) return newestItems(type)
      const pages = upTo(Math.ceil(list.rows.length / SIZE) + 1)
      const replies = await Promise.all(pages.map((page) => load(type, page)))
      return replies.flatMap(({ commentVoList }) => commentVoList)
    },
  }
}
