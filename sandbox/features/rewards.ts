import { RefundStatus } from '@/domain/order/refundStatus'
import { RewardType, WithdrawalStatus, type RewardInfo, type RewardRow } from '@/domain/referral/records'
import { calculateAmountAfterTax } from '@/domain/referral/tax'
import { portraitNumberByName } from '../catalogue/communityPosts'
import { REJECTED, defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { hasPayoutDetails, findUserById, users, type User } from '../core/users'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { transferToBank } from './bank'
import { toFen, toYuan } from './products'
import { paidOrCancelledListeners, orders, OrderStatus, OrderType, sum, type Order } from './order'

/** The inviter gets this part of everything that an invitee pays. */
const ORDER_REWARD_RATE = 0.01
/** Amount in fen that the inviter gets when an invitee registers. */
export const REGISTRATION_REWARD = toFen(20)
/** Amount in fen that the invitee gets for the registration. */
const NEWCOMER_REWARD = toFen(10)

export type Invitee = Pick<User, 'id' | 'nickname' | 'avatar'>

export interface Referral {
  inviterId: number
  invitee: Invitee
  time: number
  /** Missing if the invitee did not register through an invitation campaign. */
  activityId?: number
}

/** Income from inviting users, or a withdrawal. A user's reward balance is the sum of the user's entries. */
interface RewardEntry {
  id: number
  userId: number
  type: RewardType
  /** In fen; negative for withdrawals. If there is an `orderId`, the amount is calculated from the order instead. */
  amount: number
  time: number
  /** The invited user whose registration or order led to the reward. */
  inviteeId?: number
  orderId?: number
  status?: WithdrawalStatus
}

/** Users whom the first demo user invited before the current campaign, and how much they have spent. */
const inviteesBeforeCampaign: [name: string, daysAgo: number, spentYuan: number][] = [
  ['松下问', 171, 12_800],
  ['半山听雨', 158, 3_680],
  ['陈砚之', 149, 86_000],
  ['一盏清茶', 133, 9_200],
  ['南窗客', 120, 1_580],
  ['江南青瓦居', 104, 0],
  ['阿沅的小书房', 96, 469],
  ['素手裁云', 81, 6_400],
  ['老周看瓷', 67, 18_500],
  ['溪山行者', 52, 0],
]
/** Users whom the first demo user has invited through the current campaign. */
const inviteesOfCampaign: [name: string, daysAgo: number, spentYuan: number][] = [
  ['竹里馆', 6.2, 2_380],
  ['画眉深浅', 5.1, 469],
  ['拾光版画铺子', 4.4, 0],
  ['鹿鸣', 3.2, 880],
  ['云间陆', 2.3, 0],
  ['小满未满', 1.4, 1_260],
  ['苏打绿豆', 0.3, 0],
]

export const INVITE_ACTIVITY_ID = 501
/** Users can withdraw the campaign's rewards for registrations once they have invited this many people. */
export const MIN_INVITEES_TO_WITHDRAW = 10

const createDemoReferrals = (): Referral[] =>
  [...inviteesBeforeCampaign, ...inviteesOfCampaign].map(([nickname, daysAgo], index) => ({
    inviterId: 1,
    invitee:
      nickname === '江南青瓦居'
        ? findUserById(2)!
        : {
            id: 300 + index,
            nickname,
            avatar: `/art/portrait-${portraitNumberByName[nickname] ?? index + 50}.jpg`,
          },
    time: now() - daysAgo * DAY,
    activityId: index < inviteesBeforeCampaign.length ? undefined : INVITE_ACTIVITY_ID,
  }))

/** Newest first. */
const referrals = createState(() => createDemoReferrals().reverse())

const compareNewestFirst = (a: { time: number }, b: { time: number }) => b.time - a.time

function createPastWithdrawal(): RewardEntry {
  const day = new Date(now())
  const time = new Date(day.getFullYear(), day.getMonth() - 1, 26, 10, 21, 36).getTime()
  const amount = -toFen(600)
  return { id: nextId(), userId: 1, type: RewardType.withdrawal, amount, time, status: WithdrawalStatus.paid }
}

/** Newest first. */
const ledger = createState((): RewardEntry[] => {
  const entries = [...inviteesBeforeCampaign, ...inviteesOfCampaign].flatMap(
    ([, , spentYuan], index): RewardEntry[] => {
      const { invitee, time } = referrals.value[referrals.value.length - 1 - index]
      const commonFields = { userId: 1, inviteeId: invitee.id }
      const orderEntry = {
        id: nextId(),
        ...commonFields,
        type: RewardType.order,
        amount: toFen(spentYuan * ORDER_REWARD_RATE),
      }
      return [
        { id: nextId(), ...commonFields, type: RewardType.registration, amount: REGISTRATION_REWARD, time },
        ...(spentYuan ? [{ ...orderEntry, time: time + 5 * HOUR }] : []),
      ]
    },
  )
  const newcomerEntry = { id: nextId(), userId: 2, type: RewardType.newcomer, amount: NEWCOMER_REWARD }
  return [...entries, createPastWithdrawal(), { ...newcomerEntry, time: now() - 104 * DAY }].sort(
    compareNewestFirst,
  )
})

const addEntry = (entry: Omit<RewardEntry, 'id' | 'time'>) =>
  void ledger.value.unshift({ id: nextId(), time: now(), ...entry })

/** The inviter's reward for an order. Refunded amounts earn no reward. */
function calculateOrderReward({ receivedAmounts, refund }: Order): number {
  const refundedAmount = refund?.status === RefundStatus.refunded ? toFen(Number(refund.refundMoney)) : 0
  return Math.floor((sum(receivedAmounts) - refundedAmount) * ORDER_REWARD_RATE)
}

/** Whether the user can't withdraw this reward yet, because the user has invited too few people. */
function isHeldBack({ type, userId, inviteeId }: RewardEntry): boolean {
  const invitees = type === RewardType.registration ? findCampaignReferrals(userId) : []
  return (
    invitees.length < MIN_INVITEES_TO_WITHDRAW && invitees.some(({ invitee }) => invitee.id === inviteeId)
  )
}

function calculateCurrentAmount(entry: RewardEntry): number {
  const { amount, orderId, status } = entry
  if (status === WithdrawalStatus.failed || isHeldBack(entry)) return 0
  const order = orderId && orders.value.find(({ id }) => id === orderId)
  return order ? calculateOrderReward(order) : amount
}

const findRewardEntries = (userId: number) => ledger.value.filter((entry) => entry.userId === userId)
const calculateRewardBalance = (userId: number) => sum(findRewardEntries(userId).map(calculateCurrentAmount))
const findLastWithdrawal = (userId: number) =>
  findRewardEntries(userId).find(({ type }) => type === RewardType.withdrawal)

export const countBuyingInvitees = (userId: number) =>
  new Set(
    findRewardEntries(userId)
      .filter((entry) => entry.type === RewardType.order && calculateCurrentAmount(entry) > 0)
      .map(({ inviteeId }) => inviteeId),
  ).size

export const findReferrals = (userId: number) =>
  referrals.value.filter(({ inviterId }) => inviterId === userId)

export const findCampaignReferrals = (userId: number) =>
  findReferrals(userId).filter(({ activityId }) => activityId === INVITE_ACTIVITY_ID)

/**
 * Records that an invited user has registered, and rewards both users. If `isInviterRewarded` is false, only the invitee
 * gets a reward, because the inviter has reached a limit of the campaign.
 */
export function addReferral(
  inviterId: number,
  invitee: Invitee,
  activityId?: number,
  isInviterRewarded = true,
) {
  referrals.value.unshift({ inviterId, invitee, time: now(), activityId })
  addEntry({ userId: invitee.id, type: RewardType.newcomer, amount: NEWCOMER_REWARD })
  if (!isInviterRewarded) return
  addEntry({
    userId: inviterId,
    type: RewardType.registration,
    amount: REGISTRATION_REWARD,
    inviteeId: invitee.id,
  })
}

paidOrCancelledListeners.push((order) => {
  if (order.status === OrderStatus.cancelled || order.orderType === OrderType.points) return
  const referral = referrals.value.find(({ invitee }) => invitee.id === order.userId)
  if (!referral || ledger.value.some(({ orderId }) => orderId === order.id)) return
  const { inviterId: userId, invitee } = referral
  addEntry({ userId, type: RewardType.order, amount: 0, inviteeId: invitee.id, orderId: order.id })
})

const findInviteeName = (inviteeId?: number) =>
  (findUserById(inviteeId!) ?? referrals.value.find(({ invitee }) => invitee.id === inviteeId)?.invitee)
    ?.nickname

const toRewardRow = (entry: RewardEntry): RewardRow => ({
  type: entry.type,
  rate: entry.type === RewardType.order ? ORDER_REWARD_RATE : undefined,
  fromName: findInviteeName(entry.inviteeId),
  reward: toYuan(entry.type === RewardType.withdrawal ? entry.amount : calculateCurrentAmount(entry)),
  status: entry.status,
  createTime: formatServerTime(entry.time),
})

const isPending = ({ status }: RewardEntry) =>
  status === WithdrawalStatus.requested || status === WithdrawalStatus.processing

function validateWithdrawal(user: User, money: number, bankCardId: number): string | undefined {
  const latestWithdrawal = findLastWithdrawal(user.id)
  const today = new Date(now())
  if (!hasPayoutDetails(user)) return '请先完善联系方式、实名认证和银行卡'
  if (bankCardId !== user.id) return '银行卡信息已变更，请重新提交'
  if (!(money >= 10) || Math.abs(toFen(money) - money * 100) > 1e-6) return '每次提现金额不得少于10元'
  if (toFen(money) > calculateRewardBalance(user.id)) return '奖励余额不足'
  if (today.getDate() < 25) return '提现操作时间为每月25号至月底最后一天'
  if (!latestWithdrawal || latestWithdrawal.status === WithdrawalStatus.failed) return undefined
  if (isPending(latestWithdrawal)) return '您有1笔提现正在处理中'
  return formatServerTime(latestWithdrawal.time).slice(0, 7) === formatServerTime(now()).slice(0, 7)
    ? '每位用户每月仅可提现1次'
    : undefined
}

defineEndpoints({
  'user/getRewardInfo': requireUser(({ user }): RewardInfo => {
    const { id, realName: name, idCard, bank } = user
    const latestWithdrawal = findLastWithdrawal(id)
    return {
      recommendAllNumber: findReferrals(id).length,
      recommendNumber: countBuyingInvitees(id),
      // the balance is negative if a reward was withdrawn before its order was refunded
      rewardMoney: toYuan(Math.max(0, calculateRewardBalance(id))),
      lastGetReward: latestWithdrawal && {
        status: latestWithdrawal.status!,
        createTime: formatServerTime(latestWithdrawal.time),
      },
      bankInfo: bank && { id, name, idCard, bankName: bank.bankName, bankNumber: bank.bankNumber },
    }
  }),
  'user/rewardList': requireUser(({ input, user }) => {
    const visibleEntries = findRewardEntries(user.id).filter(
      (entry) => entry.type === RewardType.withdrawal || calculateCurrentAmount(entry),
    )
    return paginate(visibleEntries, input, 5).rows.map(toRewardRow)
  }),
  'user/getReward': requireUser(({ input, user }) => {
    const money = Number(input.money)
    const validationError = validateWithdrawal(user, money, Number(input.bankCard))
    if (validationError) return reject(REJECTED, validationError)
    addEntry({
      userId: user.id,
      type: RewardType.withdrawal,
      amount: -toFen(money),
      status: WithdrawalStatus.processing,
    })
    const [entry] = ledger.value
    const withdrawal = {
      id: entry.id,
      balanceName: '奖励',
      amount: money,
      amountAfterTax: calculateAmountAfterTax(money),
    }
    transferToBank(user, { ...withdrawal, link: '/vip/pages/vipLevel/vipLevel' }, (isPaid) => {
      entry.status = isPaid ? WithdrawalStatus.paid : WithdrawalStatus.failed
    })
  }),
})

defineControls({
  /** The balance is in yuan. */
  getRewards({ mobile }) {
    const user = users.value.find((user) => user.mobile === mobile)!
    return {
      balance: toYuan(calculateRewardBalance(user.id)),
      rows: findRewardEntries(user.id).map(toRewardRow),
    }
  },
})
