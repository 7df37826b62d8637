import { BalanceType, CashOutStatus, type BalanceRow } from '@/domain/card/balance'
import { defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { payOut } from './bank'
import { fen, yuan } from './products'
import { sum } from './order'

interface Entry {
  id: number
  userId: number
  type: BalanceType
  /** Fen. */
  amount: number
  time: number
  status?: CashOutStatus
}

/** The only book of the resale balances, newest first. The first user has sold some cards and withdrawn once. */
const book = createState((): Entry[] => {
  const before: [type: BalanceType, yuan: number, age: number, status?: CashOutStatus][] = [
    [BalanceType.card, 265.05, 7 * HOUR],
    [BalanceType.deposit, 220, 2 * DAY],
    [BalanceType.withdrawal, 500, 6 * DAY, CashOutStatus.paid],
    [BalanceType.collectible, 288.8, 9 * DAY],
    [BalanceType.card, 319.2, 11 * DAY],
  ]
  return before.map(([type, amount, age, status]) => ({
    id: nextId(),
    userId: 1,
    type,
    amount: fen(amount),
    time: now() - age,
    status,
  }))
})

const entriesOf = (userId: number) => book.value.filter((entry) => entry.userId === userId)

const worth = ({ type, amount, status }: Entry) =>
  type !== BalanceType.withdrawal ? amount : status === CashOutStatus.failed ? 0 : -amount

/** In fen. */
export const resaleBalance = (userId: number) => sum(entriesOf(userId).map(worth))

const write = (entry: Omit<Entry, 'id' | 'time'>) =>
  book.value.unshift({ id: nextId(), time: now(), ...entry })

/** WeChat takes no more at once, and nothing smaller. */
const [LEAST, MOST] = [fen(0.03), fen(200)]

/** Pays a seller: into the WeChat change, which is true, or onto the resale balance where that is not possible. */
export function paySeller(userId: number, type: BalanceType, amount: number): boolean {
  if (amount >= LEAST && amount <= MOST) return true
  write({ userId, type, amount })
  return false
}

const row = ({ type, amount, status, time }: Entry): BalanceRow => ({
  type,
  status,
  reward: yuan(amount),
  createTime: formatServerTime(time),
})

const today = () => formatServerTime(now()).slice(0, 10)

function faultOf(userId: number, money: number): string | undefined {
  const last = entriesOf(userId).find(({ type }) => type === BalanceType.withdrawal)
  if (!(money > 0) || Math.abs(fen(money) - money * 100) > 1e-6) return '请输入正确的提现金额'
  if (fen(money) > resaleBalance(userId)) return '转售余额不足'
  if (last?.status === CashOutStatus.underWay) return '您有1笔提现正在处理中'
  const isToday = last?.status === CashOutStatus.paid && formatServerTime(last.time).startsWith(today())
  return isToday ? '每位用户每天仅可提现1次' : undefined
}

defineEndpoints({
  'user/balanceList': requireUser(({ input, user }) => paginate(entriesOf(user.id), input).rows.map(row)),
  'user/getBalance': requireUser(({ input, user }) => {
    const money = Number(input.money)
    const fault = user.bank ? faultOf(user.id, money) : '请先绑定银行卡'
    if (fault) return reject(700, fault)
    write({
      userId: user.id,
      type: BalanceType.withdrawal,
      amount: fen(money),
      status: CashOutStatus.underWay,
    })
    const [entry] = book.value
    const withdrawal = { id: entry.id, balance: '转售', amount: money, arrives: money }
    payOut(user, { ...withdrawal, link: '/zefDANFT/pages/remainder/remainder' }, (isPaid) => {
      entry.status = isPaid ? CashOutStatus.paid : CashOutStatus.failed
    })
  }),
})

defineControls({
  /** The resale balance of a user with its rows, newest first: {mobile}. */
  resaleBalance({ mobile }) {
    const { id } = users.value.find((user) => user.mobile === mobile)!
    return { balance: yuan(resaleBalance(id)), rows: entriesOf(id).map(row) }
  },
})
