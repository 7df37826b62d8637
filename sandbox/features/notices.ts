import {
  NoticeType,
  type CommunityNoticeBody,
  type LogisticsNoticeBody,
  type NoticeRow,
  type NoticeSummary,
} from '@/domain/notice/records'
import { defineControls, paginate, defineEndpoints, requireUser } from '../core/endpoints'
import { avatarOf, users, type User } from '../core/users'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { artUrl } from './products'

interface Notice {
  id: number
  userId: number
  type: NoticeType
  title: string
  /** Of a community notice, what was written. */
  message: string
  link: string | null
  /** Who wrote a community notice. */
  from?: Pick<User, 'avatar' | 'nickname'>
  /** What a parcel notice tells, and the art key of its picture. */
  parcel?: LogisticsNoticeBody
  art?: string
  time: number
  isRead: boolean
}

type News = Pick<Notice, 'title'> & Partial<Omit<Notice, 'id' | 'userId' | 'type' | 'title'>>

const noticeOf = (userId: number, type: NoticeType, news: News): Notice => ({
  id: nextId(),
  userId,
  type,
  message: '',
  link: null,
  time: now(),
  isRead: false,
  ...news,
})

const writers = [
  { nickname: '松下问', avatar: '/art/portrait-7.jpg' },
  { nickname: '青瓦居', avatar: '/art/portrait-2.jpg' },
]

/** What the first user finds. Newest first. */
export const notices = createState((): Notice[] => [
  noticeOf(1, NoticeType.system, {
    title: '鉴定评估报告已出具',
    message:
      '您送检的《缠枝莲纹梅瓶》已完成五步鉴定。仪器检测显示胎、釉成分与所标年代相符；三位专家一致认为器形、料色与底足皆开门，口沿一处小磕经显微观察为旧伤，不影响整体品相。评估证书已写入联盟链，纸质报告请到鉴定中心领取，转让时可一并移交给新的持有人。',
    time: now() - 3 * HOUR,
  }),
  noticeOf(1, NoticeType.system, {
    title: '冬季线上拍卖预展已开放',
    message: '两百余件瓷器、玉器与文房今日起可以预览，周六上午十点开拍。',
    link: '/ancientArt/pages/topic/topic?channelId=1',
    time: now() - 26 * HOUR,
  }),
  noticeOf(1, NoticeType.system, {
    title: '大件作品的发货时间',
    message: '家具与大幅画框须定制木箱，付款后七日内发出。',
    time: now() - 8 * DAY,
    isRead: true,
  }),
  // the only way to the fee that an application of theirs waits for
  noticeOf(1, NoticeType.system, {
    title: '鉴定费待支付',
    message: '您送检的兽面纹三足圆鼎已通过申请。支付鉴定费后，客服与您预约现场鉴定时间。',
    link: '/blockChain/pages/blockChainJdpg/paymentOfAppraisalFee/paymentOfAppraisalFee?id=903',
    time: now() - 10 * DAY,
    isRead: true,
  }),
  noticeOf(1, NoticeType.community, {
    title: '松下问回复了你的留言',
    message: '梅瓶的肩线确实要看实物。上海预展我也去，周六下午一起看看底足？',
    from: writers[0],
    time: now() - 5 * HOUR,
  }),
  noticeOf(1, NoticeType.community, {
    title: '青瓦居回复了你的留言',
    message: '谢谢分享，册页的装裱师傅已经联系上了。',
    from: writers[1],
    time: now() - 6 * DAY,
    isRead: true,
  }),
])

/**
 * Tells a user something; every trade does it here, so that all unread counts agree. The same news again takes
 * the place of what nobody has read.
 */
export function notify(userId: number, type: NoticeType, news: News) {
  const notice = noticeOf(userId, type, news)
  const isSame = (one: Notice) =>
    !one.isRead && one.userId === userId && one.title === notice.title && one.link === notice.link
  const others = notice.link ? notices.value.filter((one) => !isSame(one)) : notices.value
  notices.value = [notice, ...others].sort((one, other) => other.time - one.time)
}

const noticesOf = (userId: number, type: number) =>
  notices.value.filter((one) => one.userId === userId && one.type === type)

function row(notice: Notice, origin: string): NoticeRow {
  const { type, title, message, link, from, parcel, art } = notice
  if (type === NoticeType.logistics)
    return { message: JSON.stringify(parcel), goodsPicUrl: art && artUrl(origin, art) }
  const sent = { sendTime: formatServerTime(notice.time), newMsg: !notice.isRead }
  if (type === NoticeType.system) return { ...sent, title, message, link: link ?? undefined }
  const user = from && { nickname: from.nickname, avatar: avatarOf(from, origin) }
  return { ...sent, message: JSON.stringify({ user, content: message } satisfies CommunityNoticeBody) }
}

defineEndpoints({
  'message/count': requireUser(({ user }) => {
    const counts = Object.values(NoticeType).map((type): NoticeSummary => {
      const mine = noticesOf(user.id, type)
      const unread = mine.filter(({ isRead }) => !isRead)
      return { type, count: unread.length, message: { title: mine[0]?.title ?? '' } }
    })
    return counts.some(({ count }) => count) ? counts : []
  }),
  /** What is told is read from then on. */
  'message/list': requireUser(({ input, user, origin }) => {
    const mine = noticesOf(user.id, Number(input.type))
    const { rows } = paginate(mine, { ...input, size: input.pageSize })
    const told = rows.map((notice) => row(notice, origin))
    // the app shows one page of parcels, and nobody could read what follows it
    const read = Number(input.type) === NoticeType.logistics ? mine : rows
    for (const notice of read) notice.isRead = true
    return told
  }),
})

defineControls({
  /** News for a user: {mobile, type, title, message, link}. */
  notify({ mobile, type, ...news }) {
    const user = users.value.find((one) => one.mobile === mobile)
    if (!user) throw new Error(`no user ${mobile}`)
    notify(user.id, type as NoticeType, news as unknown as News)
  },
})
