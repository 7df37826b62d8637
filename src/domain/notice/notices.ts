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

type Unread = Record<NoticeType, { count: number; title: string }>

const nothing = (): Unread => ({
  [NoticeType.system]: { count: 0, title: '' },
  [NoticeType.community]: { count: 0, title: '' },
  [NoticeType.logistics]: { count: 0, title: '' },
})

/** What is unread after a reply: of kinds that it leaves out, what was known; no kind at all says that nothing is. */
export function unreadAfter(reply: readonly NoticeSummary[] | null, known = nothing()): Unread {
  if (!reply?.length) return nothing()
  const unread = { ...known }
  for (const { type, count, message } of reply)
    if (type in unread) unread[type] = { count, title: message?.title ?? '' }
  return unread
}

/** What is unread, asked for whenever it shows. */
export function useUnread() {
  const record = useAsyncData(async (): Promise<Unread> =>
    unreadAfter(await dataOrThrow(request(apiTable.getNoticeCount)), record.data),
  )
  return record
}

/** What the JSON text of a notice holds; nothing when it cannot be read. */
export function bodyOf<Body extends CommunityNoticeBody | LogisticsNoticeBody>({
  message,
}: Pick<NoticeRow, 'message'>): Partial<Body> {
  try {
    return (JSON.parse(message) as Body | null) ?? {}
  } catch {
    return {}
  }
}

const SIZE = 10

/** The notices of one kind, as they were when the page was opened. Of parcels only the newest are shown. */
export function useNotices(type: NoticeType) {
  const list = usePagedList(async (_, page): Promise<Page<NoticeRow>> => {
    const rows = (await dataOrThrow(request(apiTable.getNoticeList, { page, pageSize: SIZE, type }))) ?? []
    return { rows, more: type !== NoticeType.logistics && rows.length === SIZE }
  })
  onLoad(() => void list.reload())
  onReachBottom(() => void list.next())
  return list
}

/** Where a system notice leads: to its own page, or to what its title speaks of. */
export const systemTarget = ({ link, title }: Pick<NoticeRow, 'link' | 'title'>): string =>
  link ||
  (title?.includes('鉴定')
    ? '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList'
    : '/culCreation/pages/allOrder/allOrder')
