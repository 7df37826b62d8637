/** Type of an item in the collectors' community. */
export const CommunityType = { message: 1, research: 2, platform: 3, lecture: 4 } as const
export type CommunityType = (typeof CommunityType)[keyof typeof CommunityType]

export interface ReplyRow {
  id: number
  /** Id of the message or comment to which the reply belongs. */
  parentId: number
  userId: number
  nickName: string
  /** Name of the user to whom it replies. */
  toUserName: string
  content: string
}

/** A message, a research post, or a comment on a post or a lecture. */
export interface CommentRow {
  id: number
  userId: number
  avatarUrl: string
  nickName: string
  /** Plain text in lists; escaped HTML on the details page of a post. */
  content: string
  addTime: string
  title: string
  /** The title of posts by the platform. */
  synopsis: string
  picUrls: string[]
  /** The replies. */
  replay: ReplyRow[]
}

export interface PostDetail extends CommentRow {
  /** The comments on the post. */
  rePlay: CommentRow[]
}

export interface Lecture {
  id: number
  title: string
  picUrl: string
  /** Empty if the lecture has no video; the same applies to `audioUrl`. */
  videoUrl: string
  audioUrl: string
  /** Escaped HTML. */
  content: string
}

export interface LectureDetail {
  collectionLecture: Lecture
  picUrls: string[]
  /** The comments on the lecture. */
  replay: CommentRow[]
}

/** An activity in a list. */
export interface ActivityRow {
  id: number
  picUrl: string
}

/** The details of an activity. */
export interface SeriesActivity {
  title: string
  eventPoster: string
  /** Escaped HTML. */
  regulation: string
}

interface Pages<Row> {
  commentVoList: Row[]
  /** Number of rows on all pages. */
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
