import { BalanceType, BalanceWithdrawalStatus, type BalanceRow } from '@/domain/card/balance'
import { REJECTED, defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { transferToBank } from './bank'
import { toFen, toYuan } from './products'
import { sum } from './order'

interface BalanceEntry {
  id: number
  userId: number
  type: BalanceType
  /** In fen. */
  amount: number
  time: number
  status?: BalanceWithdrawalStatus
}

/** Income from resales and withdrawals, newest first. A user's balance is the sum of the user's entries. */
const ledger = createState((): BalanceEntry[] => {
  const demoEntries: [type: BalanceType, yuan: number, ageMs: number, status?: BalanceWithdrawalStatus][] = [
    [BalanceType.card, 265.05, 7 * HOUR],
    [BalanceType.withdrawal, 500, 6 * DAY, BalanceWithdrawalStatus.paid],
    [BalanceType.deposit, 220, 7 * DAY],
    [BalanceType.collectible, 272, 9 * DAY],
    [BalanceType.card, 319.2, 11 * DAY],
  ]
  return demoEntries.map(([type, yuan, ageMs, status]) => ({
    id: nextId(),
    userId: 1,
    type,
    amount: toFen(yuan),
    time: now() - ageMs,
    status,
  }))
})

const findBalanceEntries = (userId: number) => ledger.value.filter((entry) => entry.userId === userId)

const toSignedAmount = ({ type, amount, status }: BalanceEntry) =>
  type !== BalanceType.withdrawal ? amount : status === BalanceWithdrawalStatus.failed ? 0 : -amount

/** In fen. */
export const calculateResaleBalance = (userId: number) => sum(findBalanceEntries(userId).map(toSignedAmount))

const addEntry = (entry: Omit<BalanceEntry, 'id' | 'time'>) =>
  ledger.value.unshift({ id: nextId(), time: now(), ...entry })

/** WeChat's limits for a single transfer, in fen. */
const [MIN_WECHAT_TRANSFER, MAX_WECHAT_TRANSFER] = [toFen(0.03), toFen(200)]

/**
 * Pays a seller by WeChat and returns true. If the amount is below or above WeChat's limits, adds it to the seller's
 * resale balance instead and returns false.
 */
export function paySeller(userId: number, type: BalanceType, amount: number): boolean {
  if (amount >= MIN_WECHAT_TRANSFER && amount <= MAX_WECHAT_TRANSFER) return true
  addEntry({ userId, type, amount })
  return false
}

const toBalanceRow = ({ type, amount, status, time }: BalanceEntry): BalanceRow => ({
  type,
  status,
  reward: toYuan(amount),
  createTime: formatServerTime(time),
})

const formatToday = () => formatServerTime(now()).slice(0, 10)

function validateWithdrawal(userId: number, money: number): string | undefined {
  const lastWithdrawal = findBalanceEntries(userId).find(({ type }) => type === BalanceType.withdrawal)
  if (!(money > 0) || Math.abs(toFen(money) - money * 100) > 1e-6) return '请输入正确的提现金额'
  if (toFen(money) > calculateResaleBalance(userId)) return '转售余额不足'
  if (lastWithdrawal?.status === BalanceWithdrawalStatus.pending) return '您有1笔提现正在处理中'
  const hasWithdrawnToday =
    lastWithdrawal?.status === BalanceWithdrawalStatus.paid &&
    formatServerTime(lastWithdrawal.time).startsWith(formatToday())
  return hasWithdrawnToday ? '每位用户每天仅可提现1次' : undefined
}

defineEndpoints({
  'user/balanceList': requireUser(({ input, user }) =>
    paginate(findBalanceEntries(user.id), input).rows.map(toBalanceRow),
  ),
  'user/getBalance': requireUser(({ input, user }) => {
    const money = Number(input.money)
    const validationError = user.bank ? validateWithdrawal(user.id, money) : '请先绑定银行卡'
    if (validationError) return reject(REJECTED, validationError)
    addEntry({
      userId: user.id,
      type: BalanceType.withdrawal,
      amount: toFen(money),
      status: BalanceWithdrawalStatus.pending,
    })
    const [entry] = ledger.value
    const withdrawal = { id: entry.id, balanceName: '转售', amount: money, amountAfterTax: money }
    transferToBank(user, { ...withdrawal, link: '/zefDANFT/pages/remainder/remainder' }, (isPaid) => {
      entry.status = isPaid ? BalanceWithdrawalStatus.paid : BalanceWithdrawalStatus.failed
    })
  }),
})

defineControls({
  /** The balance is in yuan. */
  getResaleBalance({ mobile }) {
    const { id } = users.value.find((user) => user.mobile === mobile)!
    return { balance: toYuan(calculateResaleBalance(id)), rows: findBalanceEntries(id).map(toBalanceRow) }
  },
})
