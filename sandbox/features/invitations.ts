import type { InviteActivityBanner } from '@/domain/userCenter/records'
import type { InviteActivity, Invitee, ShareDetails } from '@/domain/referral/records'
import { getPageQrCodeUrl } from '../qrCodes'
import { defineControls, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { getAvatarUrl, registrationListeners, findUserById, users, type User } from '../core/users'
import { DAY, createState, MINUTE, now, formatServerTime } from '../core/state'
import { toYuan } from './products'
import {
  INVITE_ACTIVITY_ID,
  findReferrals,
  countBuyingInvitees,
  MIN_INVITEES_TO_WITHDRAW,
  findCampaignReferrals,
  addReferral,
  REGISTRATION_REWARD,
} from './rewards'

const toPictureUrl = (origin: string, name: string) => `${origin}/media/invite/${name}.jpg`

const campaignRules = [
  '活动期间，好友通过您的邀请码完成注册，您即可获得20元现金奖励，好友同时获得10元新人奖励。',
  '每位用户每日最多5人、整期活动最多50人计入奖励，超出后仍可继续邀请。',
  '累计邀请满10人，奖励计入“会员等级”的余额，可提现至本人银行卡。',
  '同一手机号、同一实名信息仅计为一位新用户。',
]

const campaign = createState(() => ({
  id: INVITE_ACTIVITY_ID,
  name: '邀友共赏·冬日礼',
  start: now() - 8 * DAY,
  end: now() + 12 * DAY,
  maxInvitees: 50,
  maxPerDay: 5,
}))

export const findActivityBanner = (origin: string): InviteActivityBanner | null =>
  now() < campaign.value.end
    ? { id: INVITE_ACTIVITY_ID, entrancePic: toPictureUrl(origin, 'entrance') }
    : null

function createActivityRow(origin: string): InviteActivity {
  const { name, start, end, maxInvitees, maxPerDay } = campaign.value
  return {
    name,
    headPic: toPictureUrl(origin, 'head'),
    startTime: formatServerTime(start),
    endTime: formatServerTime(end),
    invitedReward: toYuan(REGISTRATION_REWARD),
    cashOutLimit: MIN_INVITEES_TO_WITHDRAW,
    rewardSumNumberLimit: maxInvitees,
    rewardDayNumberLimit: maxPerDay,
    regulation: campaignRules.map((rule, index) => `&lt;p&gt;${index + 1}. ${rule}&lt;/p&gt;`).join(''),
    beInvitedRewardPic: toPictureUrl(origin, 'gift'),
    sharePosterPic: toPictureUrl(origin, 'activity'),
  }
}

/**
 * The invitation that was opened last. A user who registers within the next 30 minutes counts as invited. The real
 * server recognizes the phone that opened the invitation; the sandbox assumes that all guests use the same phone.
 */
const lastVisit = createState(() => ({ inviterId: 0, activityId: 0, expiresAt: 0 }))
const recordVisit = (visit: { inviterId?: number; activityId?: number }) =>
  void (lastVisit.value = { ...lastVisit.value, ...visit, expiresAt: now() + 30 * MINUTE })

/**
 * Records that a user has invited another user. This counts for the invitation campaign only while the campaign is
 * running, and only if the invitee has opened the page of the campaign.
 */
function addInvitee(inviterId: number, invitee: User, activityId?: number) {
  const { start, end, maxInvitees, maxPerDay } = campaign.value
  if (activityId !== INVITE_ACTIVITY_ID || now() < start || now() > end)
    return addReferral(inviterId, invitee)
  const previousInvitees = findCampaignReferrals(inviterId)
  const today = formatServerTime(now()).slice(0, 10)
  const inviteesToday = previousInvitees.filter(({ time }) => formatServerTime(time).startsWith(today))
  addReferral(
    inviterId,
    invitee,
    activityId,
    previousInvitees.length < maxInvitees && inviteesToday.length < maxPerDay,
  )
}

registrationListeners.push((user) => {
  const { inviterId, activityId, expiresAt } = lastVisit.value
  if (inviterId && now() < expiresAt) addInvitee(inviterId, user, activityId)
  lastVisit.value = { inviterId: 0, activityId: 0, expiresAt: 0 }
})

defineEndpoints({
  'recommend/share': requireUser(({ user, origin }): ShareDetails => ({
    recommend: findReferrals(user.id).map(({ invitee, time }) => {
      const { id, nickname, avatar } = findUserById(invitee.id) ?? invitee
      return { id, nickname, avatar: getAvatarUrl({ avatar }, origin), addTime: formatServerTime(time) }
    }),
    count: countBuyingInvitees(user.id),
    type: 'recommend',
    userInfo: { id: user.id, nickname: user.nickname },
    shareUserImage: getPageQrCodeUrl(origin, '/pages/first/first', {
      recommand: 'recommend',
      recommandId: String(user.id),
    }),
  })),
  'recommend/recommend'({ input, origin, user: currentUser }) {
    const user = findUserById(Number(input.userId))
    if (!user) return reject(402, '邀请人不存在')
    if (!currentUser) recordVisit({ inviterId: user.id })
    return { nickname: user.nickname, avatar: getAvatarUrl(user, origin) }
  },
  'poster/select': ({ origin }) => ({
    posterName: '分享海报',
    posterUrl: toPictureUrl(origin, 'share'),
    position: 1,
  }),

  'user/activity/record': requireUser(({ input, user, origin }) => {
    if (Number(input.id) !== INVITE_ACTIVITY_ID) return reject(402, '活动不存在')
    const inviteeRows = findCampaignReferrals(user.id).map(({ invitee, time }): Invitee => {
      const { nickname, avatar } = findUserById(invitee.id) ?? invitee
      return {
        beInvitedAvatar: getAvatarUrl({ avatar }, origin),
        beInvitedName: nickname,
        beInvitedRegisterTime: formatServerTime(time),
      }
    })
    // the app expects the oldest invitation first
    return { activity: createActivityRow(origin), record: inviteeRows.reverse() }
  }),
  'user/activity/details'({ input, origin }) {
    if (Number(input.id) !== INVITE_ACTIVITY_ID) return reject(402, '活动不存在')
    recordVisit({ activityId: INVITE_ACTIVITY_ID })
    return createActivityRow(origin)
  },
  'user/activity/getInviteCode': requireUser(({ input, user, origin }) =>
    getPageQrCodeUrl(origin, '/pageCopy/pages/shareActive/shareActive', {
      scene: `${user.id}-${Number(input.id)}`,
    }),
  ),
})

defineControls({
  /**
   * Changes the invitation campaign. Parameters: `{ startsIn, endsIn, maxInvitees, maxPerDay }`. The times are in
   * milliseconds from now.
   */
  updateInviteActivity({ startsIn, endsIn, ...limits }) {
    if (startsIn !== undefined) campaign.value.start = now() + Number(startsIn)
    if (endsIn !== undefined) campaign.value.end = now() + Number(endsIn)
    Object.assign(campaign.value, limits)
  },
  /** Gives a user the discount for special guests. */
  makeSpecialGuest({ mobile }) {
    users.value.find((user) => user.mobile === mobile)!.couponUser = true
  },
})
