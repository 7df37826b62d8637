import type { Activity } from '@/domain/centre/records'
import type { InviteActivity, InviteRecord, ShareRecord } from '@/domain/referral/records'
import { pageCode } from '../qrCodes'
import { defineControls, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { avatarOf, onRegistered, userById, users, type User } from '../core/users'
import { DAY, createState, MINUTE, now, formatServerTime } from '../core/state'
import { yuan } from './products'
import { ACTIVITY, broughtBy, buyersOf, CASH_OUT, invited, refer, REGISTRATION } from './rewards'

const picture = (origin: string, name: string) => `${origin}/media/invite/${name}.jpg`

const rules = [
  '活动期间，好友通过您的邀请码完成注册，您即可获得20元现金奖励，好友同时获得10元新人奖励。',
  '每位用户每日最多5人、整期活动最多50人计入奖励，超出后仍可继续邀请。',
  '累计邀请满10人，奖励计入“会员等级”的余额，可提现至本人银行卡。',
  '同一手机号、同一实名信息仅计为一位新用户。',
]

/** The campaign of the season. */
const activity = createState(() => ({
  id: ACTIVITY,
  name: '邀友共赏·冬日礼',
  start: now() - 8 * DAY,
  end: now() + 12 * DAY,
  most: 50,
  mostInADay: 5,
}))

export const currentActivity = (origin: string): Activity | null =>
  now() < activity.value.end ? { id: ACTIVITY, entrancePic: picture(origin, 'entrance') } : null

function activityRow(origin: string): InviteActivity {
  const { name, start, end, most, mostInADay } = activity.value
  return {
    name,
    headPic: picture(origin, 'head'),
    startTime: formatServerTime(start),
    endTime: formatServerTime(end),
    invitedReward: yuan(REGISTRATION),
    cashOutLimit: CASH_OUT,
    rewardSumNumberLimit: most,
    rewardDayNumberLimit: mostInADay,
    regulation: rules.map((rule, place) => `&lt;p&gt;${place + 1}. ${rule}&lt;/p&gt;`).join(''),
    beInvitedRewardPic: picture(origin, 'gift'),
    sharePosterPic: picture(origin, 'activity'),
  }
}

/** Whoever scans a code and registers soon after came by it: the platform knows the phone again. */
const visit = createState(() => ({ inviterId: 0, activityId: 0, until: 0 }))
const noteVisit = (found: { inviterId?: number; activityId?: number }) =>
  void (visit.value = { ...visit.value, ...found, until: now() + 30 * MINUTE })

function bring(inviterId: number, friend: User, activityId?: number) {
  const { start, end, most, mostInADay } = activity.value
  if (activityId !== ACTIVITY || now() < start || now() > end) return refer(inviterId, friend)
  const before = invited(inviterId)
  const today = formatServerTime(now()).slice(0, 10)
  const sinceMorning = before.filter(({ time }) => formatServerTime(time).startsWith(today))
  refer(inviterId, friend, activityId, before.length < most && sinceMorning.length < mostInADay)
}

onRegistered.push((user) => {
  const { inviterId, activityId, until } = visit.value
  if (inviterId && now() < until) bring(inviterId, user, activityId)
  visit.value = { inviterId: 0, activityId: 0, until: 0 }
})

defineEndpoints({
  'recommend/share': requireUser(({ user, origin }): ShareRecord => ({
    recommend: broughtBy(user.id).map(({ friend, time }) => {
      const { id, nickname, avatar } = userById(friend.id) ?? friend
      return { id, nickname, avatar: avatarOf({ avatar }, origin), addTime: formatServerTime(time) }
    }),
    count: buyersOf(user.id),
    type: 'recommend',
    userInfo: { id: user.id, nickname: user.nickname },
    shareUserImage: pageCode(origin, '/pages/first/first', {
      recommand: 'recommend',
      recommandId: String(user.id),
    }),
  })),
  'recommend/recommend'({ input, origin, user: visitor }) {
    const user = userById(Number(input.userId))
    if (!user) return reject(402, '邀请人不存在')
    if (!visitor) noteVisit({ inviterId: user.id })
    return { nickname: user.nickname, avatar: avatarOf(user, origin) }
  },
  'poster/select': ({ origin }) => ({
    posterName: '分享海报',
    posterUrl: picture(origin, 'share'),
    position: 1,
  }),

  'user/activity/record': requireUser(({ input, user, origin }) => {
    if (Number(input.id) !== ACTIVITY) return reject(402, '活动不存在')
    const record = invited(user.id).map(({ friend, time }): InviteRecord => {
      const { nickname, avatar } = userById(friend.id) ?? friend
      return {
        beInvitedAvatar: avatarOf({ avatar }, origin),
        beInvitedName: nickname,
        beInvitedRegisterTime: formatServerTime(time),
      }
    })
    // in the order in which they came
    return { activity: activityRow(origin), record: record.reverse() }
  }),
  'user/activity/details'({ input, origin }) {
    if (Number(input.id) !== ACTIVITY) return reject(402, '活动不存在')
    noteVisit({ activityId: ACTIVITY })
    return activityRow(origin)
  },
  'user/activity/getInviteCode': requireUser(({ input, user, origin }) =>
    pageCode(origin, '/pageCopy/pages/shareActive/shareActive', {
      scene: `${user.id}-${Number(input.id)}`,
    }),
  ),
})

defineControls({
  /** Changes the activity: {startsIn, endsIn} in ms, {most, mostInADay}. */
  activity({ startsIn, endsIn, ...limits }) {
    if (startsIn !== undefined) activity.value.start = now() + Number(startsIn)
    if (endsIn !== undefined) activity.value.end = now() + Number(endsIn)
    Object.assign(activity.value, limits)
  },
  /** Makes a user a special guest: {mobile}. */
  guest({ mobile }) {
    users.value.find((one) => one.mobile === mobile)!.couponUser = true
  },
  /** A friend registers with the code of a user: {mobile, friend, activityId}. */
  refer({ mobile, friend, activityId }) {
    const user = users.value.find((one) => one.mobile === mobile)!
    const newcomer = users.value.find((one) => one.mobile === friend)!
    bring(user.id, newcomer, Number(activityId))
  },
})
