/** An announcement or a piece of news. */
export interface ArticleRow {
  id: number
  title: string
  /** A short summary. */
  describe: string
  /** HTML, in a single article escaped. */
  content: string
  addTime: string
}

/** An activity for members: its poster and the page of the app that the poster leads to. */
export interface MemberActivityRow {
  activeLink: string
  picUrl: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    ArticleDetail: ArticleRow
    memberActivityList: MemberActivityRow[]
    listByPosition: { data: ArticleRow[] }
  }
}
