export const ArticleType = { notice: 0, announcement: 1, news: 3 } as const

interface Headline {
  title: string
  /** When the article was published. */
  addTime: string
}

export interface Article extends Headline {
  /** See `ArticleType`. */
  type: number
  /** Escaped HTML. */
  content: string
  /** Number of views. */
  count: number
}

interface ArticleRow extends Headline {
  id: number
  describe: string
}

export interface NewsRow extends ArticleRow {
  url: string
}

export interface Announcement extends ArticleRow {
  /** The full text as HTML. */
  content: string
}

export interface MemberActivityRow {
  /** Path of the app page that opens when the user taps the poster. */
  activeLink: string
  /** URL of the poster. */
  picUrl: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    ArticleDetail: Article
    /** News about the art market. */
    newsList: NewsRow[]
    memberActivityList: MemberActivityRow[]
    /** Announcements shown on one page of the app; `position` (see `AnnouncementPosition`) selects the page. */
    listByPosition: { data: Announcement[] }
  }
}
