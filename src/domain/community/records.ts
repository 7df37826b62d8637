/** What the collectors' community asks and writes by: the kind of item. */
export const CommunityType = { message: 1, research: 2, platform: 3, lecture: 4 } as const
export type CommunityType = (typeof CommunityType)[keyof typeof CommunityType]

export interface ReplyRow {
  id: number
  /** The message or comment that it is filed under. */
  parentId: number
  userId: number
  nickName: string
  /** Who was answered. */
  toUserName: string
  content: string
}

/** A message, a research post, or a comment on a post or a lecture. */
export interface CommentRow {
  id: number
  userId: number
  avatarUrl: string
  nickName: string
  /** Plain text; of a post that is read by itself, escaped HTML. */
  content: string
  addTime: string
  title: string
  /** The line of a post by the platform. */
  synopsis: string
  picUrls: string[]
  replay: ReplyRow[]
}

export interface PostDetail extends CommentRow {
  rePlay: CommentRow[]
}

export interface Lecture {
  id: number
  title: string
  picUrl: string
  /** Empty when it has none. */
  videoUrl: string
  audioUrl: string
  /** Escaped HTML. */
  content: string
}

export interface LectureDetail {
  collectionLecture: Lecture
  picUrls: string[]
  replay: CommentRow[]
}

/** An activity as the list shows it … */
export interface ActivityRow {
  id: number
  picUrl: string
}

/** … and as its own page does. */
export interface SeriesActivity {
  title: string
  eventPoster: string
  /** Escaped HTML. */
  regulation: string
}

interface Pages<Row> {
  commentVoList: Row[]
  /** All rows, not only those of the page. */
  total: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    collectionList: Pages<CommentRow>
    commentDetail: PostDetail
    guestbook: undefined
    comment: undefined
    getLectureList: Pages<{ collectionLecture: Lecture }>
    lectureDetail: LectureDetail
    collectionActivityList: ActivityRow[]
    collectionActivityDetail: SeriesActivity
  }
}
