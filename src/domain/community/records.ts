/** Type of an item in the collectors' community. */
export const CommunityType = { message: 1, research: 2, platform: 3, lecture: 4 } as const
export type CommunityType = (typeof CommunityType)[keyof typeof CommunityType]

/** A reply to a message or comment. */
export interface ReplyRow {
  id: number
  /** Id of the message or comment to which the reply belongs. */
  parentId: number
  userId: number
  nickName: string
  /** Name of the user who wrote the text to which this is a reply. */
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
  /** Posts by the platform have their title here instead of in `title`. */
  synopsis: string
  picUrls: string[]
  /** The replies to the message or comment. */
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
  /** Empty if the lecture has no video. */
  videoUrl: string
  /** Empty if the lecture has no audio recording. */
  audioUrl: string
  /** Text of the lecture, as escaped HTML. */
  content: string
}

export interface LectureDetail {
  collectionLecture: Lecture
  /** URLs of the pictures below the text of the lecture. */
  picUrls: string[]
  replay: CommentRow[]
}

export interface ActivityRow {
  id: number
  picUrl: string
}

export interface CollectorActivity {
  title: string
  eventPoster: string
  /** Rules of the activity, as escaped HTML. */
  regulation: string
}

interface ItemPage<Row> {
  commentVoList: Row[]
  /** Number of rows on all pages. */
  total: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** Messages or posts. */
    collectionList: ItemPage<CommentRow>
    commentDetail: PostDetail
    /** Publishes a message or post. */
    guestbook: undefined
    /** Publishes a comment or reply. */
    comment: undefined
    getLectureList: ItemPage<{ collectionLecture: Lecture }>
    lectureDetail: LectureDetail
    collectionActivityList: ActivityRow[]
    collectionActivityDetail: CollectorActivity
  }
}
