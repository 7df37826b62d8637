import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { usePagedList, type Page } from '@/components/pagedList'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import {
  NoticeType,
  type CommunityNoticeBody,
  type LogisticsNoticeBody,
  type NoticeRow,
  type NoticeSummary,
} from './records'

/** Number of unread notices of each type, and the title of the latest notice of that type. */
type UnreadNotices = Record<NoticeType, { count: number; title: string }>

const createEmptyCounts = (): UnreadNotices => ({
  [NoticeType.system]: { count: 0, title: '' },
  [NoticeType.community]: { count: 0, title: '' },
  [NoticeType.logistics]: { count: 0, title: '' },
})

/**
 * Updates the numbers of unread notices with a reply from the server. A type that is missing from the reply keeps its
 * number. An empty reply means that there are no unread notices at all.
 */
export function mergeUnreadNotices(
  reply: readonly NoticeSummary[] | null,
  previousCounts = createEmptyCounts(),
): UnreadNotices {
  if (!reply?.length) return createEmptyCounts()
  const unread = { ...previousCounts }
  for (const { type, count, message } of reply)
    if (type in unread) unread[type] = { count, title: message?.title ?? '' }
  return unread
}

export function useUnreadNotices() {
  const unreadNotices = useAsyncData(async (): Promise<UnreadNotices> =>
    mergeUnreadNotices(await dataOrThrow(request(apiTable.getNoticeCount)), unreadNotices.data),
  )
  return unreadNotices
}

/** Parses the JSON body of a notice; returns an empty object if it is invalid. */
export function parseNoticeBody<Body extends CommunityNoticeBody | LogisticsNoticeBody>({
  message,
}: Pick<NoticeRow, 'message'>): Partial<Body> {
  try {
    return (JSON.parse(message) as Body | null) ?? {}
  } catch {
    return {}
  }
}

const PAGE_SIZE = 10

/**
 * Loads the notices of one type when the page is opened. Of the notices about parcels, only the latest ten are shown.
 */
export function useNotices(type: NoticeType) {
  const list = usePagedList(async (_, page): Promise<Page<NoticeRow>> => {
    const rows =
      (await dataOrThrow(request(apiTable.getNoticeList, { page, pageSize: PAGE_SIZE, type }))) ?? []
    return { rows, hasMore: type !== NoticeType.logistics && rows.length === PAGE_SIZE }
  })
  onLoad(() => void list.reload())
  onReachBottom(() => void list.loadMore())
  return list
}

/**
 * Returns the path of the page that a system notice opens. A notice without a link opens the list of appraisals if its
 * title mentions an appraisal, otherwise the list of orders.
 */
export const getSystemNoticePath = ({ link, title }: Pick<NoticeRow, 'link' | 'title'>): string =>
  link ||
  (title?.includes('鉴定')
    ? '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList'
    : '/culCreation/pages/allOrder/allOrder')
