export const ArticleType = { inform: 0, notice: 1, news: 3 } as const

/** What every article tells: an announcement, or a piece of news. */
interface Headline {
  title: string
  addTime: string
}

/** An article on its own page. */
export interface Article extends Headline {
  type: number
  /** Escaped HTML. */
  content: string
  /** How often it has been opened. */
  count: number
}

interface ArticleRow extends Headline {
  id: number
  /** A short summary. */
  describe: string
}

export interface NewsRow extends ArticleRow {
  /** Its picture. */
  url: string
}

export interface Announcement extends ArticleRow {
  /** HTML. */
  content: string
}

/** An activity for members: its poster and the page of the app that the poster leads to. */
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
