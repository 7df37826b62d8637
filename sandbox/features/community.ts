import {
  CommunityType,
  type CommentRow,
  type Lecture,
  type ReplyRow,
  type SeriesActivity,
} from '@/domain/community/records'
import { NoticeType } from '@/domain/notice/records'
import * as talk from '../catalogue/talk'
import { defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { avatarOf, userById, users, type User } from '../core/users'
import { createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { isStored } from './account'
import { artUrl } from './products'
import { escaped } from './productDetails'
import { notify } from './notices'

type Person = Pick<User, 'id' | 'nickname' | 'avatar'>

interface Entry {
  id: number
  type: CommunityType
  /** The message, post, lecture or comment that it answers. */
  parentId?: number
  userId: number
  toUserId?: number
  title: string
  synopsis: string
  content: string
  /** Addresses; drawn ones lie on the sandbox itself. */
  pictures: string[]
  time: number
  /** Nobody sees it yet. */
  isScreened?: boolean
}

const collectors: Person[] = Object.entries(talk.collectors).map(([nickname, portrait], place) => ({
  id: 901 + place,
  nickname,
  avatar: `/art/portrait-${portrait}.jpg`,
}))

const person = (id: unknown): Person | undefined =>
  userById(Number(id)) ?? collectors.find((one) => one.id === Number(id))
const idOf = (name: string) => [...users.value, ...collectors].find(({ nickname }) => nickname === name)!.id

const FIRST_POST = 501
const FIRST_LECTURE = 601

type Text = Pick<Entry, 'type' | 'content'> & Partial<Entry>
const plain = { title: '', synopsis: '', pictures: [] }

/** Newest first. */
const entries = createState(() => {
  const written: Entry[] = []
  const add = (who: string, hours: number, text: Text) => {
    const id = text.id ?? written.length + 101
    written.push({ ...plain, ...text, id, userId: idOf(who), time: now() - hours * HOUR })
    return id
  }
  /** Something with its answers, which follow it. */
  const tell = (text: Text, hours: number, [who, content, ...answers]: talk.Said) => {
    const parentId = add(who, hours, { ...text, content })
    answers.forEach(([who, to, content], place) =>
      add(who, hours - 0.3 * (place + 1), { ...text, parentId, toUserId: idOf(to), content }),
    )
  }
  const discuss = (text: Text, hours: number, comments: talk.Said[] = []) =>
    comments.forEach((comment, place) => tell(text, hours - (comments.length - place), comment))

  for (const [hours, ...said] of talk.messages)
    tell({ type: CommunityType.message, content: '' }, hours, said)
  talk.posts.forEach(({ hours, who, art: keys, comments, isPlatform, ...text }, place) => {
    const type = isPlatform ? CommunityType.platform : CommunityType.research
    const pictures = keys.map((key) => `/art/${key}.jpg`)
    const parentId = add(who, hours, { ...text, id: FIRST_POST + place, type, pictures })
    discuss({ type, parentId, content: '' }, hours, comments)
  })
  talk.lectures.forEach(({ comments }, place) =>
    discuss(
      { type: CommunityType.lecture, parentId: FIRST_LECTURE + place, content: '' },
      30 * (place + 1),
      comments,
    ),
  )
  return written.sort((one, other) => other.time - one.time)
})

/** What is written from now on waits until somebody has read it. */
const screens = createState(() => false)

/** What answers something, newest first. */
const under = (parentId: number | undefined, type: CommunityType) =>
  entries.value.filter((one) => one.parentId === parentId && one.type === type && !one.isScreened)

const replyRow = ({ id, parentId, userId, toUserId, content }: Entry): ReplyRow => ({
  id,
  parentId: parentId!,
  userId,
  nickName: person(userId)!.nickname,
  toUserName: person(toUserId)?.nickname ?? '',
  content,
})

const commentRow = (entry: Entry, origin: string): CommentRow => {
  const { id, type, userId, title, synopsis, content, pictures, time } = entry
  const writer = person(userId)!
  return {
    id,
    userId,
    avatarUrl: avatarOf(writer, origin),
    nickName: writer.nickname,
    content,
    addTime: formatServerTime(time),
    title,
    synopsis,
    picUrls: pictures.map((url) => (url.startsWith('/') ? origin + url : url)),
    replay: under(id, type).reverse().map(replyRow),
  }
}

const comments = (parentId: number, type: CommunityType, origin: string) =>
  under(parentId, type).map((entry) => commentRow(entry, origin))

const lecture = (
  { title, art: key, film, sound, paragraphs }: talk.Talk,
  id: number,
  origin: string,
): Lecture => ({
  id,
  title,
  picUrl: artUrl(origin, key),
  videoUrl: film ? `${origin}/media/rooms/${film}.mp4` : '',
  audioUrl: sound ? `${origin}/media/strings.wav` : '',
  content: escaped(paragraphs.map((text) => `<p>${text}</p>`).join('')),
})

const activity = ([title, poster, ...rules]: string[], origin: string): SeriesActivity => ({
  title,
  eventPoster: artUrl(origin, poster),
  regulation: escaped(`<ol>${rules.map((rule) => `<li>${rule}</li>`).join('')}</ol>`),
})

const AGAIN = 10_000

/** A connection that breaks off sends by itself again: the same words and pictures in the same place count once. */
function write(entry: Omit<Entry, 'id' | 'time'>) {
  const isSame = (one: Entry) =>
    one.time > now() - AGAIN &&
    (['userId', 'parentId', 'toUserId', 'title', 'content'] as const).every(
      (key) => one[key] === entry[key],
    ) &&
    String(one.pictures) === String(entry.pictures)
  if (entries.value.some(isSame)) return false
  entries.value.unshift({ ...entry, id: nextId(), time: now(), isScreened: screens.value })
  return true
}

const folder = '/blockChain/pages/blockChainCyjl'

/** Whoever has been answered hears of it. Notices of the community lead to its message board, others where they say. */
function tellOf({ id, type, parentId, toUserId, content }: Entry, from: User) {
  if (!userById(toUserId!)) return
  const above = entries.value.find((one) => one.id === parentId)
  const subject = above?.parentId ?? parentId
  const [title, link] =
    type === CommunityType.message
      ? ['回复了你的留言']
      : type === CommunityType.lecture
        ? ['回复了你的评论', `${folder}/cyjlLectureDetail/cyjlLectureDetail?id=${subject}&said=${id}`]
        : [
            subject === parentId ? '评论了你的帖子' : '回复了你的评论',
            `${folder}/cyjlSpecialDetail/cyjlSpecialDetail?id=${subject}&switchs=${type}&said=${id}`,
          ]
  const kind = link ? NoticeType.system : NoticeType.community
  notify(toUserId!, kind, { title: from.nickname + title, message: content, from, link })
}

defineEndpoints({
  'collection/list'({ input, origin }) {
    const { rows, total } = paginate(under(undefined, Number(input.type) as CommunityType), input)
    return { commentVoList: rows.map((entry) => commentRow(entry, origin)), total }
  },
  'collection/detail'({ input, origin }) {
    const entry = entries.value.find(({ id }) => id === Number(input.id))
    if (!entry) return reject(404, '帖子不存在')
    return {
      ...commentRow(entry, origin),
      content: escaped(entry.content),
      rePlay: comments(entry.id, entry.type, origin),
    }
  },
  'collection/guestbook': requireUser((call) => {
    const { input, user } = call
    const { title = '', content = '', type, picUrls } = input
    if (!title && !content) return reject(700, '请输入内容')
    const pictures = ((picUrls as string[] | undefined) ?? []).filter((url) => isStored(url, call))
    if (Number(type) === CommunityType.platform) return reject(700, '不能以平台名义发布')
    write({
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
    if (!content) return reject(700, '请输入内容')
    const text = String(content)
    const answer = { parentId: Number(parentId), toUserId: Number(toUserId), content: text }
    if (write({ ...plain, ...answer, type, userId: user.id }) && answer.toUserId !== user.id)
      tellOf(entries.value[0], user)
  }),

  'collection/lectureList'({ input, origin }) {
    const all = talk.lectures.map((one, place) => lecture(one, FIRST_LECTURE + place, origin))
    const { rows, total } = paginate(all, { page: input.commentPage, size: input.commentSize })
    return { commentVoList: rows.map((collectionLecture) => ({ collectionLecture })), total }
  },
  'collection/lectureDetail'({ input: { id }, origin }) {
    const one = talk.lectures[Number(id) - FIRST_LECTURE]
    if (!one) return reject(404, '讲座不存在')
    return {
      collectionLecture: lecture(one, Number(id), origin),
      picUrls: (one.pictures ?? []).map((key) => artUrl(origin, key)),
      replay: comments(Number(id), CommunityType.lecture, origin),
    }
  },

  'collection/activityList': ({ origin }) =>
    talk.gatherings.map(([, poster], place) => ({ id: place + 1, picUrl: artUrl(origin, poster) })),
  'collection/activitydetail'({ input: { id }, origin }) {
    const one = talk.gatherings[Number(id) - 1]
    return one ? activity(one, origin) : reject(404, '活动不存在')
  },
})

defineControls({
  /** Whether the platform reads what is written before it shows it: {on}. What waits is shown once it does no more. */
  screen({ on }) {
    screens.value = Boolean(on)
    if (!on) for (const entry of entries.value) entry.isScreened = false
  },
  /** Other collectors comment on something, so many times: {type, parentId, count}. */
  discuss({ type, parentId, count }) {
    const texts = talk.messages.map(([, , text]) => text)
    for (let place = 0; place < Number(count); place++)
      write({
        ...plain,
        type: type as CommunityType,
        parentId: Number(parentId),
        userId: collectors[place % collectors.length].id,
        content: `${place + 1}. ${texts[place % texts.length]}`,
      })
  },
})
