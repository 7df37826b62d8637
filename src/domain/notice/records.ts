export const NoticeType = { system: 0, community: 1, logistics: 2 } as const
export type NoticeType = (typeof NoticeType)[keyof typeof NoticeType]

/** What is unread of one kind. No list at all: nothing is unread. */
export interface NoticeSummary {
  type: NoticeType
  count: number
  message: { title: string } | null
}

export interface NoticeRow {
  /** The text of a system notice; of the other kinds, their body as JSON text. */
  message: string
  /** Not of a parcel, like the next one. */
  sendTime?: string
  /** Unread. */
  newMsg?: boolean
  /** Of a system notice. */
  title?: string
  /** The page that a system notice opens, if it has one. */
  link?: string
  /** Of a parcel. */
  goodsPicUrl?: string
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
