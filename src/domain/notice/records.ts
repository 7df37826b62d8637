export const NoticeType = { system: 0, community: 1, logistics: 2 } as const
export type NoticeType = (typeof NoticeType)[keyof typeof NoticeType]

/** Number of unread notices of one type, with the latest one. */
export interface NoticeSummary {
  type: NoticeType
  count: number
  message: { title: string } | null
}

export interface NoticeRow {
  /** Plain text for system notices, otherwise a JSON body. */
  message: string
  /** `sendTime` and `newMsg` are missing for parcels. */
  sendTime?: string
  /** The notice is unread. */
  newMsg?: boolean
  /** Only for system notices. */
  title?: string
  /** Page opened by a system notice, if any. */
  link?: string
  /** Only for parcels. */
  goodsPicUrl?: string
}

/** Body of a notice about a reply in the community. */
export interface CommunityNoticeBody {
  user?: { avatar: string; nickname: string }
  content?: string
}

/** Body of a notice about a shipped parcel. */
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
