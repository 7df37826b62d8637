import { type NoticeRow, type NoticeSummary, NoticeType } from '@/domain/notice/records'
import { serve } from '../core/endpoints'
import { held, nextId, now } from '../core/world'

interface Notice extends Pick<NoticeRow, 'title' | 'message' | 'link'> {
  id: number
  userId: number
  type: NoticeType
  /** The goods that a parcel notice tells of. */
  goodsId?: number
  time: number
  isRead: boolean
}

/** Newest first. */
export const notices = held((): Notice[] => [])

type News = Pick<Notice, 'title' | 'message'> & Partial<Pick<Notice, 'link' | 'goodsId'>>

/** Tells a user something; every trade does it here, so that all unread counts agree. */
export function notify(userId: number, type: NoticeType, news: News) {
  notices.value.unshift({ id: nextId(), userId, type, link: null, time: now(), isRead: false, ...news })
}

serve({
  'message/count': ({ user }) =>
    Object.values(NoticeType).flatMap((type): NoticeSummary[] => {
      const unread = notices.value.filter(
        (one) => one.userId === user?.id && one.type === type && !one.isRead,
      )
      return unread.length ? [{ type, count: unread.length, message: { title: unread[0].title } }] : []
    }),
})
