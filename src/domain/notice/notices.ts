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

type UnreadNotices = Record<NoticeType, { count: number; title: string }>

const noUnread = (): UnreadNotices => ({
  [NoticeType.system]: { count: 0, title: '' },
  [NoticeType.community]: { count: 0, title: '' },
  [NoticeType.logistics]: { count: 0, title: '' },
})

/**
 * Merges a reply into the known unread counts. Types missing from the reply keep their count, but an empty reply means
 * that nothing is unread.
 */
export function mergeUnread(reply: readonly NoticeSummary[] | null, known = noUnread()): UnreadNotices {
  if (!reply?.length) return noUnread()
  const unread = { ...known }
  for (const { type, count, message } of reply)
    if (type in unread) unread[type] = { count, title: message?.title ?? '' }
  return unread
}

/** The unread notices by type. */
export function useUnread() {
  const record = useAsyncData(async (): Promise<UnreadNotices> =>
    mergeUnread(await dataOrThrow(request(apiTable.getNoticeCount)), record.data),
  )
  return record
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

/** The notices of one type, loaded when the page is opened. For parcels, only the latest page is available. */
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

/** The page that a system notice opens: its link or, without one, the list that matches its title. */
export const systemNoticePath = ({ link, title }: Pick<NoticeRow, 'link' | 'title'>): string =>
  link ||
  (title?.includes('鉴定')
    ? '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList'
    : '/culCreation/pages/allOrder/allOrder')
