/** The subject of a notice. `logistics` notices are about parcels. */
export const NoticeType = { system: 0, community: 1, logistics: 2 } as const
export type NoticeType = (typeof NoticeType)[keyof typeof NoticeType]

/** The unread notices of one type. */
export interface NoticeSummary {
  type: NoticeType
  count: number
  /** The latest notice. */
  message: { title: string } | null
}

export interface NoticeRow {
  /** Plain text for system notices, otherwise a JSON body. */
  message: string
  /** When the notice was sent. Missing for notices about parcels. */
  sendTime?: string
  /** Whether the notice is unread. Missing for notices about parcels. */
  newMsg?: boolean
  /** Only system notices have a title. */
  title?: string
  /** Path of the page that a system notice opens. */
  link?: string
  /** Picture of the product in a parcel. */
  goodsPicUrl?: string
}

/** Body of a notice about a reply in the community. */
export interface CommunityNoticeBody {
  /** The user who has replied. */
  user?: { avatar: string; nickname: string }
  content?: string
}

/** Body of a notice about a shipped parcel. */
export interface LogisticsNoticeBody {
  brandName: string
  goodsName: string
  /** Tracking number of the parcel. */
  shipSn?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getNoticeCount: NoticeSummary[]
    getNoticeList: NoticeRow[]
  }
}
