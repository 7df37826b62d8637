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

declare module '@/utils/apiTable' {
  interface Replies {
    ArticleDetail: ArticleRow
    listByPosition: { data: ArticleRow[] }
  }
}
