import {
  NoticeType,
  type CommunityNoticeBody,
  type LogisticsNoticeBody,
  type NoticeRow,
  type NoticeSummary,
} from '@/domain/notice/records'
import { defineControls, paginate, defineEndpoints, requireUser } from '../core/endpoints'
import { getAvatarUrl, users, type User } from '../core/users'
import { DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime, schedule } from '../core/state'
import { getArtUrl } from './products'

interface Notice {
  id: number
  userId: number
  type: NoticeType
  title: string
  /** Text of the notice. A community notice contains the text of another user's reply. */
  message: string
  /** Path of the page that opens when the user taps the notice. */
  link: string | null
  /** Author of the reply in a community notice. */
  author?: Pick<User, 'avatar' | 'nickname'>
  /** Only shipment notices have a `parcel` and an image. */
  parcel?: LogisticsNoticeBody
  imageKey?: string
  time: number
  isRead: boolean
}

type NoticeContent = Pick<Notice, 'title'> & Partial<Omit<Notice, 'id' | 'userId' | 'type' | 'title'>>

const createNotice = (userId: number, type: NoticeType, content: NoticeContent): Notice => ({
  id: nextId(),
  userId,
  type,
  message: '',
  link: null,
  time: now(),
  isRead: false,
  ...content,
})

const replyAuthors = [
  { nickname: '松下问', avatar: '/art/portrait-7.jpg' },
  { nickname: '江南青瓦居', avatar: '/art/portrait-2.jpg' },
]

/** Newest first. */
export const notices = createState((): Notice[] => [
  createNotice(1, NoticeType.system, {
    title: '鉴定评估报告已出具',
    message:
      '您送检的祭红釉玉壶春瓶已完成五步鉴定。仪器检测显示胎、釉成分与所标年代相符；三位专家一致认为器形、料色与底足皆开门，口沿一处小磕经显微观察为旧伤，不影响整体品相。评估证书已写入联盟链，纸质报告请到鉴定中心领取，转让时可一并移交给新的持有人。',
    time: now() - 3 * HOUR,
  }),
  createNotice(1, NoticeType.system, {
    title: '冬季线上拍卖预展已开放',
    message: '两百余件瓷器、玉器与文房今日起可以预览，明日开拍。',
    link: '/ancientArt/pages/topic/topic?channelId=1',
    time: now() - 26 * HOUR,
  }),
  createNotice(1, NoticeType.system, {
    title: '大件作品的发货时间',
    message: '家具与大幅画框须定制木箱，付款后七日内发出。',
    time: now() - 8 * DAY,
    isRead: true,
  }),
  createNotice(1, NoticeType.system, {
    title: '鉴定费待支付',
    message: '您送检的兽面纹三足圆鼎已通过申请。支付鉴定费后，客服与您预约现场鉴定时间。',
    link: '/blockChain/pages/blockChainJdpg/paymentOfAppraisalFee/paymentOfAppraisalFee?id=903',
    time: now() - 10 * DAY,
    isRead: true,
  }),
  createNotice(1, NoticeType.community, {
    title: '松下问回复了你的留言',
    message: '梅瓶的肩线确实要看实物。上海预展我也去，周六下午一起看看底足？',
    author: replyAuthors[0],
    time: now() - 5 * HOUR,
  }),
  createNotice(1, NoticeType.community, {
    title: '江南青瓦居回复了你的留言',
    message: '谢谢分享，册页的装裱师傅已经联系上了。',
    author: replyAuthors[1],
    time: now() - 6 * DAY,
    isRead: true,
  }),
])

/**
 * Sends a notice to a user. If the link of the notice contains the id of a record, unread notices with the same title and
 * link are removed.
 */
export function notify(userId: number, type: NoticeType, content: NoticeContent) {
  const notice = createNotice(userId, type, content)
  const isReplaced = (otherNotice: Notice) =>
    !otherNotice.isRead &&
    otherNotice.userId === userId &&
    otherNotice.title === notice.title &&
    otherNotice.link === notice.link
  const isAboutRecord = /[?&]\w*id=/i.test(notice.link ?? '')
  const otherNotices = isAboutRecord ? notices.value.filter((notice) => !isReplaced(notice)) : notices.value
  notices.value = [notice, ...otherNotices].sort((a, b) => b.time - a.time)
}

/**
 * Notifies a user three minutes before `time`, or at once if less time is left. At that moment, `isWanted` decides whether
 * the user still wants the notice.
 */
export function scheduleReminder(
  time: number,
  userId: number,
  content: NoticeContent,
  isWanted = () => true,
) {
  if (time <= now()) return
  schedule(time - 3 * MINUTE, () => void (isWanted() && notify(userId, NoticeType.system, content)))
}

const findNotices = (userId: number, type: number) =>
  notices.value.filter((notice) => notice.userId === userId && notice.type === type)

function toNoticeRow(notice: Notice, origin: string): NoticeRow {
  const { type, title, message, link, author, parcel, imageKey } = notice
  if (type === NoticeType.logistics)
    return { message: JSON.stringify(parcel), goodsPicUrl: imageKey && getArtUrl(origin, imageKey) }
  const commonFields = { sendTime: formatServerTime(notice.time), newMsg: !notice.isRead }
  if (type === NoticeType.system) return { ...commonFields, title, message, link: link ?? undefined }
  const user = author && { nickname: author.nickname, avatar: getAvatarUrl(author, origin) }
  return {
    ...commonFields,
    message: JSON.stringify({ user, content: message } satisfies CommunityNoticeBody),
  }
}

defineEndpoints({
  'message/count': requireUser(({ user }) => {
    const summaries = Object.values(NoticeType).map((type): NoticeSummary => {
      const ownNotices = findNotices(user.id, type)
      const unreadNotices = ownNotices.filter(({ isRead }) => !isRead)
      return { type, count: unreadNotices.length, message: { title: ownNotices[0]?.title ?? '' } }
    })
    return summaries.some(({ count }) => count) ? summaries : []
  }),
  /** Marks the returned notices as read. */
  'message/list': requireUser(({ input, user, origin }) => {
    const ownNotices = findNotices(user.id, Number(input.type))
    const { rows } = paginate(ownNotices, { ...input, size: input.pageSize })
    const reply = rows.map((notice) => toNoticeRow(notice, origin))
    // the app loads only the first page of shipment notices, so mark the notices on all pages as read
    const readNotices = Number(input.type) === NoticeType.logistics ? ownNotices : rows
    for (const notice of readNotices) notice.isRead = true
    return reply
  }),
})

defineControls({
  /** The other parameters are the fields of a `NoticeContent`, such as `title` and `link`. */
  sendNotice({ mobile, type, ...content }) {
    const user = users.value.find((user) => user.mobile === mobile)
    if (!user) throw new Error(`unknown user ${mobile}`)
    notify(user.id, type as NoticeType, content as unknown as NoticeContent)
  },
})
