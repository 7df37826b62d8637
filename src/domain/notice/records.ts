export const NoticeType = { system: 0, community: 1, logistics: 2 } as const
export type NoticeType = (typeof NoticeType)[keyof typeof NoticeType]

/** What is unread of one kind; a kind without anything unread may be missing. */
export interface NoticeSummary {
  type: NoticeType
  count: number
  message: { title: string }
}

export interface NoticeRow {
  title: string
  sendTime: string
  /** Unread. */
  newMsg: boolean
  /** The text of a system notice; JSON text of the other kinds. */
  message: string
  /** The page that a system notice opens. */
  link: string | null
  goodsPicUrl: string | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    getNoticeCount: NoticeSummary[]
    getNoticeList: NoticeRow[]
  }
}
