import { RefundStatus } from '@/domain/afterSale/records'
import { RewardType, WithdrawalStatus, type RewardInfo, type RewardRow } from '@/domain/referral/records'
import { afterTax } from '@/domain/referral/tax'
import { defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { isComplete, userById, users, type User } from '../core/users'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { payOut } from './bank'
import { fen, yuan } from './products'
import { orderEnds, orders, OrderStatus, OrderType, sum, type Order } from './order'

const REFUSED = 700

/** What an order of a referred user brings, and what each of the two gets for a registration. */
const RATE = 0.01
export const REGISTRATION = fen(20)
const WELCOME = fen(10)

export type Friend = Pick<User, 'id' | 'nickname' | 'avatar'>

export interface Referral {
  inviterId: number
  friend: Friend
  time: number
  /** The invite activity whose code was scanned. */
  activityId?: number
}

/** One line of the only book of rewards: the balance, the history and the level are read from here. */
interface RewardEntry {
  id: number
  userId: number
  type: RewardType
  /** Fen, with its sign. What an order brings stands with the order. */
  amount: number
  time: number
  /** Who it comes from. */
  friendId?: number
  orderId?: number
  status?: WithdrawalStatus
}

/** Whom the first user has brought: name, days since, yuan spent by now. */
const earlier: [name: string, days: number, spent: number][] = [
  ['松下问', 171, 12_800],
  ['半山听雨', 158, 3_680],
  ['陈砚之', 149, 0],
  ['一盏清茶', 133, 9_200],
  ['南窗客', 120, 1_580],
  ['青瓦居', 104, 86_000],
  ['阿沅的小书房', 96, 469],
  ['素手裁云', 81, 6_400],
  ['老周看瓷', 67, 18_500],
  ['溪山行者', 52, 0],
]
const lately: [name: string, days: number, spent: number][] = [
  ['竹里馆', 6.2, 2_380],
  ['画眉深浅', 5.1, 469],
  ['拾光版画铺子', 4.4, 0],
  ['鹿鸣', 3.2, 880],
  ['云间陆', 2.3, 0],
  ['小满未满', 1.4, 1_260],
  ['苏打绿豆', 0.3, 0],
]

export const ACTIVITY = 501
/** From so many friends on its rewards can be withdrawn. */
export const CASH_OUT = 10

const brought = (): Referral[] =>
  [...earlier, ...lately].map(([nickname, days], place) => ({
    inviterId: 1,
    friend:
      nickname === '青瓦居'
        ? userById(2)!
        : { id: 300 + place, nickname, avatar: `/art/portrait-${place + 10}.jpg` },
    time: now() - days * DAY,
    activityId: place < earlier.length ? undefined : ACTIVITY,
  }))

/** Who came by whom, the latest first. */
const referrals = createState(() => brought().reverse())

const isNewest = (one: { time: number }, other: { time: number }) => other.time - one.time

function withdrawnLastMonth(): RewardEntry {
  const day = new Date(now())
  const time = new Date(day.getFullYear(), day.getMonth() - 1, 26, 10, 21, 36).getTime()
  const amount = -fen(600)
  return { id: nextId(), userId: 1, type: RewardType.withdrawal, amount, time, status: WithdrawalStatus.paid }
}

/** Newest first. */
const book = createState((): RewardEntry[] => {
  const entries = [...earlier, ...lately].flatMap(([, , spent], place): RewardEntry[] => {
    const { friend, time } = referrals.value[referrals.value.length - 1 - place]
    const from = { userId: 1, friendId: friend.id }
    const order = { id: nextId(), ...from, type: RewardType.order, amount: fen(spent * RATE) }
    return [
      { id: nextId(), ...from, type: RewardType.registration, amount: REGISTRATION, time },
      ...(spent ? [{ ...order, time: time + 5 * HOUR }] : []),
    ]
  })
  const welcome = { id: nextId(), userId: 2, type: RewardType.newcomer, amount: WELCOME }
  return [...entries, withdrawnLastMonth(), { ...welcome, time: now() - 104 * DAY }].sort(isNewest)
})

const write = (entry: Omit<RewardEntry, 'id' | 'time'>) =>
  void book.value.unshift({ id: nextId(), time: now(), ...entry })

/** The share of what an order has brought in and nobody has taken back. */
function shareOf({ money, refund }: Order): number {
  const back = refund?.status === RefundStatus.refunded ? fen(Number(refund.refundMoney)) : 0
  return Math.floor((sum(money) - back) * RATE)
}

/** What the activity promises for a friend is paid once enough of them have come. */
function isPromised({ type, userId, friendId }: RewardEntry): boolean {
  const friends = type === RewardType.registration ? invited(userId) : []
  return friends.length < CASH_OUT && friends.some(({ friend }) => friend.id === friendId)
}

function worth(entry: RewardEntry): number {
  const { amount, orderId, status } = entry
  if (status === WithdrawalStatus.failed || isPromised(entry)) return 0
  const order = orderId && orders.value.find(({ id }) => id === orderId)
  return order ? shareOf(order) : amount
}

const entriesOf = (userId: number) => book.value.filter((entry) => entry.userId === userId)
const balanceOf = (userId: number) => sum(entriesOf(userId).map(worth))
const lastWithdrawal = (userId: number) =>
  entriesOf(userId).find(({ type }) => type === RewardType.withdrawal)

/** How many of those whom a user has brought have bought something. */
export const buyersOf = (userId: number) =>
  new Set(
    entriesOf(userId)
      .filter((entry) => entry.type === RewardType.order && worth(entry) > 0)
      .map(({ friendId }) => friendId),
  ).size

export const broughtBy = (userId: number) => referrals.value.filter(({ inviterId }) => inviterId === userId)

/** Those who came by the activity. */
export const invited = (userId: number) =>
  broughtBy(userId).filter(({ activityId }) => activityId === ACTIVITY)

/** A new user came by another's code; `rewarded` is false once an activity has paid all that it promised. */
export function refer(inviterId: number, friend: Friend, activityId?: number, rewarded = true) {
  referrals.value.unshift({ inviterId, friend, time: now(), activityId })
  write({ userId: friend.id, type: RewardType.newcomer, amount: WELCOME })
  if (!rewarded) return
  write({ userId: inviterId, type: RewardType.registration, amount: REGISTRATION, friendId: friend.id })
}

orderEnds.push((order) => {
  if (order.status === OrderStatus.cancelled || order.orderType === OrderType.points) return
  const referral = referrals.value.find(({ friend }) => friend.id === order.userId)
  if (!referral || book.value.some(({ orderId }) => orderId === order.id)) return
  const { inviterId: userId, friend } = referral
  write({ userId, type: RewardType.order, amount: 0, friendId: friend.id, orderId: order.id })
})

const nameOf = (friendId?: number) =>
  (userById(friendId!) ?? referrals.value.find(({ friend }) => friend.id === friendId)?.friend)?.nickname

const row = (entry: RewardEntry): RewardRow => ({
  type: entry.type,
  rate: entry.type === RewardType.order ? RATE : undefined,
  fromName: nameOf(entry.friendId),
  reward: yuan(entry.type === RewardType.withdrawal ? entry.amount : worth(entry)),
  status: entry.status,
  createTime: formatServerTime(entry.time),
})

const isUnderWay = ({ status }: RewardEntry) =>
  status === WithdrawalStatus.filed || status === WithdrawalStatus.underWay

/** Why a withdrawal is not taken. */
function faultOf(user: User, money: number, bankCard: number): string | undefined {
  const last = lastWithdrawal(user.id)
  const today = new Date(now())
  if (!isComplete(user)) return '请先完善联系方式、实名认证和银行卡'
  if (bankCard !== user.id) return '银行卡信息已变更，请重新提交'
  if (!(money >= 10) || Math.abs(fen(money) - money * 100) > 1e-6) return '每次提现金额不得少于10元'
  if (fen(money) > balanceOf(user.id)) return '奖励余额不足'
  if (today.getDate() < 25) return '提现操作时间为每月25号至月底最后一天'
  if (!last || last.status === WithdrawalStatus.failed) return undefined
  if (isUnderWay(last)) return '您有1笔提现正在处理中'
  return formatServerTime(last.time).slice(0, 7) === formatServerTime(now()).slice(0, 7)
    ? '每位用户每月仅可提现1次'
    : undefined
}

defineEndpoints({
  'user/getRewardInfo': requireUser(({ user }): RewardInfo => {
    const { id, realName: name, idCard, bank } = user
    const last = lastWithdrawal(id)
    return {
      recommendAllNumber: broughtBy(id).length,
      recommendNumber: buyersOf(id),
      // withdrawn before its order was refunded: set off against what comes next
      rewardMoney: yuan(Math.max(0, balanceOf(id))),
      lastGetReward: last && { status: last.status!, createTime: formatServerTime(last.time) },
      bankInfo: bank && { id, name, idCard, bankName: bank.bankName, bankNumber: bank.bankNumber },
    }
  }),
  'user/rewardList': requireUser(({ input, user }) => {
    const shown = entriesOf(user.id).filter((entry) => entry.type === RewardType.withdrawal || worth(entry))
    return paginate(shown, input, 5).rows.map(row)
  }),
  'user/getReward': requireUser(({ input, user }) => {
    const money = Number(input.money)
    const fault = faultOf(user, money, Number(input.bankCard))
    if (fault) return reject(REFUSED, fault)
    write({
      userId: user.id,
      type: RewardType.withdrawal,
      amount: -fen(money),
      status: WithdrawalStatus.underWay,
    })
    const [entry] = book.value
    const withdrawal = { id: entry.id, balance: '奖励', amount: money, arrives: afterTax(money) }
    payOut(user, { ...withdrawal, link: '/vip/pages/vipLevel/vipLevel' }, (isPaid) => {
      entry.status = isPaid ? WithdrawalStatus.paid : WithdrawalStatus.failed
    })
  }),
})

defineControls({
  /** The book of a user, newest first. */
  rewards({ mobile }) {
    const user = users.value.find((one) => one.mobile === mobile)!
    return { balance: yuan(balanceOf(user.id)), rows: entriesOf(user.id).map(row) }
  },
})
