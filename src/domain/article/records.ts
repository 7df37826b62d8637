export const ArticleType = { inform: 0, notice: 1, news: 3 } as const

/** An announcement or a piece of news. */
export interface ArticleRow {
  id: number
  type: number
  /** Its picture. */
  url: string
  title: string
  /** A short summary. */
  describe: string
  /** HTML, in a single article escaped. */
  content: string
  addTime: string
  /** How often it has been opened. */
  count: number
}

/** An activity for members: its poster and the page of the app that the poster leads to. */
export interface MemberActivityRow {
  activeLink: string
  picUrl: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    ArticleDetail: ArticleRow
    newsList: ArticleRow[]
    memberActivityList: MemberActivityRow[]
    listByPosition: { data: ArticleRow[] }
  }
}
