import {
  CommunityType,
  type CommentRow,
  type Lecture,
  type ReplyRow,
  type CollectorActivity,
} from '@/domain/community/records'
import { NoticeType } from '@/domain/notice/records'
import * as communityPosts from '../catalogue/communityPosts'
import { REJECTED, defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { getAvatarUrl, findUserById, users, type User } from '../core/users'
import { createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { isStoredImage } from './account'
import { getArtUrl } from './products'
import { escapeHtml } from './productDetails'
import { notify } from './notices'

type Person = Pick<User, 'id' | 'nickname' | 'avatar'>

/** A message on the message board, a post, or a comment on a post or lecture. */
interface CommunityEntry {
  id: number
  type: CommunityType
  /** Id of the message, post, lecture or comment to which this entry replies. */
  parentId?: number
  /** The author. */
  userId: number
  /** The user to whom the author replies. */
  toUserId?: number
  title: string
  synopsis: string
  content: string
  /** URLs of uploaded pictures, or paths of generated images. */
  pictures: string[]
  time: number
  /** Whether the entry is hidden until the platform has checked it. */
  isAwaitingModeration?: boolean
}

const demoCollectors: Person[] = Object.entries(communityPosts.portraitNumberByName).map(
  ([nickname, portraitNumber], index) => ({
    id: 901 + index,
    nickname,
    avatar: `/art/portrait-${portraitNumber}.jpg`,
  }),
)

const findPerson = (id: unknown): Person | undefined =>
  findUserById(Number(id)) ?? demoCollectors.find((person) => person.id === Number(id))
const findPersonId = (name: string) =>
  [...users.value, ...demoCollectors].find(({ nickname }) => nickname === name)!.id

const FIRST_POST_ID = 501
const FIRST_LECTURE_ID = 601

/** The fields of a demo entry. If optional fields are missing, `addDemoEntry` fills them in. */
type DemoEntryFields = Pick<CommunityEntry, 'type' | 'content'> & Partial<CommunityEntry>
const emptyEntryFields = { title: '', synopsis: '', pictures: [] }

/** Newest first. */
const entries = createState(() => {
  const demoEntries: CommunityEntry[] = []
  const addDemoEntry = (author: string, hoursAgo: number, fields: DemoEntryFields) => {
    const id = fields.id ?? demoEntries.length + 101
    demoEntries.push({
      ...emptyEntryFields,
      ...fields,
      id,
      userId: findPersonId(author),
      time: now() - hoursAgo * HOUR,
    })
    return id
  }
  /** Adds a message or comment with its replies. */
  const addDiscussion = (
    fields: DemoEntryFields,
    hoursAgo: number,
    [author, content, ...replies]: communityPosts.Comment,
  ) => {
    const parentId = addDemoEntry(author, hoursAgo, { ...fields, content })
    replies.forEach(([author, addressee, content], index) =>
      addDemoEntry(author, hoursAgo - 0.3 * (index + 1), {
        ...fields,
        parentId,
        toUserId: findPersonId(addressee),
        content,
      }),
    )
  }
  const addDiscussions = (
    fields: DemoEntryFields,
    hoursAgo: number,
    comments: communityPosts.Comment[] = [],
  ) =>
    comments.forEach((comment, index) => addDiscussion(fields, hoursAgo - (comments.length - index), comment))

  for (const [hoursAgo, ...comment] of communityPosts.boardMessages)
    addDiscussion({ type: CommunityType.message, content: '' }, hoursAgo, comment)
  communityPosts.posts.forEach(
    ({ hoursAgo, author, imageKeys: keys, comments, isPublishedByPlatform, ...texts }, index) => {
      const type = isPublishedByPlatform ? CommunityType.platform : CommunityType.research
      const pictures = keys.map((key) => `/art/${key}.jpg`)
      const parentId = addDemoEntry(author, hoursAgo, { ...texts, id: FIRST_POST_ID + index, type, pictures })
      addDiscussions({ type, parentId, content: '' }, hoursAgo, comments)
    },
  )
  communityPosts.lectures.forEach(({ comments }, index) =>
    addDiscussions(
      { type: CommunityType.lecture, parentId: FIRST_LECTURE_ID + index, content: '' },
      30 * (index + 1),
      comments,
    ),
  )
  return demoEntries.sort((a, b) => b.time - a.time)
})

/** During moderation, new entries are hidden until the platform has checked them. */
const isModerationOn = createState(() => false)

/**
 * Returns the visible replies to an entry or, if `parentId` is undefined, the visible entries of this type that are not
 * replies. Newest first.
 */
const findReplies = (parentId: number | undefined, type: CommunityType) =>
  entries.value.filter(
    (entry) => entry.parentId === parentId && entry.type === type && !entry.isAwaitingModeration,
  )

const toReplyRow = ({ id, parentId, userId, toUserId, content }: CommunityEntry): ReplyRow => ({
  id,
  parentId: parentId!,
  userId,
  nickName: findPerson(userId)!.nickname,
  toUserName: findPerson(toUserId)?.nickname ?? '',
  content,
})

const toCommentRow = (entry: CommunityEntry, origin: string): CommentRow => {
  const { id, type, userId, title, synopsis, content, pictures, time } = entry
  const author = findPerson(userId)!
  return {
    id,
    userId,
    avatarUrl: getAvatarUrl(author, origin),
    nickName: author.nickname,
    content,
    addTime: formatServerTime(time),
    title,
    synopsis,
    picUrls: pictures.map((url) => (url.startsWith('/') ? origin + url : url)),
    replay: findReplies(id, type).reverse().map(toReplyRow),
  }
}

const toCommentRows = (parentId: number, type: CommunityType, origin: string) =>
  findReplies(parentId, type).map((entry) => toCommentRow(entry, origin))

const toLecture = (
  { title, imageKey: key, video, hasAudio, paragraphs }: communityPosts.LectureDefinition,
  id: number,
  origin: string,
): Lecture => ({
  id,
  title,
  picUrl: getArtUrl(origin, key),
  videoUrl: video ? `${origin}/media/rooms/${video}.mp4` : '',
  audioUrl: hasAudio ? `${origin}/media/strings.wav` : '',
  content: escapeHtml(paragraphs.map((text) => `<p>${text}</p>`).join('')),
})

const toActivity = ([title, poster, ...rules]: string[], origin: string): CollectorActivity => ({
  title,
  eventPoster: getArtUrl(origin, poster),
  regulation: escapeHtml(`<ol>${rules.map((rule) => `<li>${rule}</li>`).join('')}</ol>`),
})

const DUPLICATE_PERIOD_MS = 10_000

/**
 * Adds an entry. Ignores the entry and returns false if an equal one was added in the last 10 seconds, because phones may
 * resend a request that seems lost.
 */
function addEntry(entry: Omit<CommunityEntry, 'id' | 'time'>) {
  const isDuplicate = (otherEntry: CommunityEntry) =>
    otherEntry.time > now() - DUPLICATE_PERIOD_MS &&
    (['userId', 'parentId', 'toUserId', 'title', 'content'] as const).every(
      (key) => otherEntry[key] === entry[key],
    ) &&
    String(otherEntry.pictures) === String(entry.pictures)
  if (entries.value.some(isDuplicate)) return false
  entries.value.unshift({ ...entry, id: nextId(), time: now(), isAwaitingModeration: isModerationOn.value })
  return true
}

const pagesFolder = '/blockChain/pages/blockChainCyjl'

/**
 * Notifies the user to whom an entry replies. Community notices always open the message board, so replies on the pages of
 * posts and lectures are sent as system notices, which have a link.
 */
function notifyAddressee({ id, type, parentId, toUserId, content }: CommunityEntry, author: User) {
  if (!findUserById(toUserId!)) return
  const parent = entries.value.find((entry) => entry.id === parentId)
  const postOrLectureId = parent?.parentId ?? parentId
  const [title, link] =
    type === CommunityType.message
      ? ['回复了你的留言']
      : type === CommunityType.lecture
        ? [
            '回复了你的评论',
            `${pagesFolder}/cyjlLectureDetail/cyjlLectureDetail?id=${postOrLectureId}&said=${id}`,
          ]
        : [
            postOrLectureId === parentId ? '评论了你的帖子' : '回复了你的评论',
            `${pagesFolder}/cyjlSpecialDetail/cyjlSpecialDetail?id=${postOrLectureId}&switchs=${type}&said=${id}`,
          ]
  const noticeType = link ? NoticeType.system : NoticeType.community
  notify(toUserId!, noticeType, { title: author.nickname + title, message: content, author, link })
}

defineEndpoints({
  'collection/list'({ input, origin }) {
    const { rows, total } = paginate(findReplies(undefined, Number(input.type) as CommunityType), input)
    return { commentVoList: rows.map((entry) => toCommentRow(entry, origin)), total }
  },
  'collection/detail'({ input, origin }) {
    const entry = entries.value.find(({ id }) => id === Number(input.id))
    if (!entry) return reject(404, '帖子不存在')
    return {
      ...toCommentRow(entry, origin),
      content: escapeHtml(entry.content),
      rePlay: toCommentRows(entry.id, entry.type, origin),
    }
  },
  'collection/guestbook': requireUser((request) => {
    const { input, user } = request
    const { title = '', content = '', type, picUrls } = input
    if (!title && !content) return reject(REJECTED, '请输入内容')
    const pictures = ((picUrls as string[] | undefined) ?? []).filter((url) => isStoredImage(url, request))
    if (Number(type) === CommunityType.platform) return reject(REJECTED, '不能以平台名义发布')
    addEntry({
      type: Number(type) as CommunityType,
      userId: user.id,
      title: String(title),
      synopsis: '',
      content: String(content),
      pictures,
    })
  }),
  'collection/comment': requireUser(({ input, user }) => {
    const { content = '', parentId, toUserId } = input
    const type = Number(input.type) as CommunityType
    if (!content) return reject(REJECTED, '请输入内容')
    const text = String(content)
    const reply = { parentId: Number(parentId), toUserId: Number(toUserId), content: text }
    if (addEntry({ ...emptyEntryFields, ...reply, type, userId: user.id }) && reply.toUserId !== user.id)
      notifyAddressee(entries.value[0], user)
  }),

  'collection/lectureList'({ input, origin }) {
    const lectures = communityPosts.lectures.map((lectureDefinition, index) =>
      toLecture(lectureDefinition, FIRST_LECTURE_ID + index, origin),
    )
    const { rows, total } = paginate(lectures, { page: input.commentPage, size: input.commentSize })
    return { commentVoList: rows.map((collectionLecture) => ({ collectionLecture })), total }
  },
  'collection/lectureDetail'({ input: { id }, origin }) {
    const lectureDefinition = communityPosts.lectures[Number(id) - FIRST_LECTURE_ID]
    if (!lectureDefinition) return reject(404, '讲座不存在')
    return {
      collectionLecture: toLecture(lectureDefinition, Number(id), origin),
      picUrls: (lectureDefinition.pictures ?? []).map((key) => getArtUrl(origin, key)),
      replay: toCommentRows(Number(id), CommunityType.lecture, origin),
    }
  },

  'collection/activityList': ({ origin }) =>
    communityPosts.activities.map(([, poster], index) => ({
      id: index + 1,
      picUrl: getArtUrl(origin, poster),
    })),
  'collection/activitydetail'({ input: { id }, origin }) {
    const activity = communityPosts.activities[Number(id) - 1]
    return activity ? toActivity(activity, origin) : reject(404, '活动不存在')
  },
})

defineControls({
  /** Turning moderation off shows all hidden entries. */
  setModeration({ on }) {
    isModerationOn.value = Boolean(on)
    if (!on) for (const entry of entries.value) entry.isAwaitingModeration = false
  },
  /** Adds `count` comments by simulated collectors. */
  addComments({ type, parentId, count }) {
    const texts = communityPosts.boardMessages.map(([, , text]) => text)
    for (let index = 0; index < Number(count); index++)
      addEntry({
        ...emptyEntryFields,
        type: type as CommunityType,
        parentId: Number(parentId),
        userId: demoCollectors[index % demoCollectors.length].id,
        content: `${index + 1}. ${texts[index % texts.length]}`,
      })
  },
})
