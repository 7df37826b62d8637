export const ArticleType = { inform: 0, notice: 1, news: 3 } as const

/** Fields that announcements and news have in common. */
interface Headline {
  title: string
  addTime: string
}

/** The full article. */
export interface Article extends Headline {
  type: number
  /** Escaped HTML. */
  content: string
  /** Number of views. */
  count: number
}

interface ArticleRow extends Headline {
  id: number
  /** A short summary. */
  describe: string
}

export interface NewsRow extends ArticleRow {
  /** URL of the picture. */
  url: string
}

export interface Announcement extends ArticleRow {
  /** HTML. */
  content: string
}

/** An activity for members. `activeLink` is the app page that its poster opens. */
export interface MemberActivityRow {
  activeLink: string
  picUrl: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    ArticleDetail: Article
    newsList: NewsRow[]
    memberActivityList: MemberActivityRow[]
    listByPosition: { data: Announcement[] }
  }
}
