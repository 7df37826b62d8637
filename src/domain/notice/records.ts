export const NoticeType = { system: 0, community: 1, logistics: 2 } as const
export type NoticeType = (typeof NoticeType)[keyof typeof NoticeType]

/** What is unread of one kind. No list at all: nothing is unread. */
export interface NoticeSummary {
  type: NoticeType
  count: number
  message: { title: string } | null
}

export interface NoticeRow {
  title: string
  sendTime: string
  /** Unread. */
  newMsg: boolean
  /** The text of a system notice; of the other kinds, their body as JSON text. */
  message: string
  /** The page that it opens, where it is not the usual one of its kind. */
  link: string | null
  goodsPicUrl: string | null
}

/** A reply in the guestbook. */
export interface CommunityNoticeBody {
  user?: { avatar: string; nickname: string }
  content?: string
}

/** A parcel on its way. */
export interface LogisticsNoticeBody {
  brandName: string
  goodsName: string
  shipSn?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getNoticeCount: NoticeSummary[]
    getNoticeList: NoticeRow[]
  }
}
