import dayjs from 'dayjs'
import type { metaInfo } from '@/lang/metaInfo'
import { toMs } from '@/utils/time'
import { BalanceType, CashOutStatus, type BalanceRow } from './balance'

export const balanceTitle: Record<number, string | undefined> = {
  [BalanceType.card]: '藏卡转售交易成功',
  [BalanceType.deposit]: '藏卡转售藏家保证金扣除',
  [BalanceType.withdrawal]: '余额提现',
  [BalanceType.collectible]: 'NFT转售交易成功',
}

export const withdrawalText: Record<number, string | undefined> = {
  [CashOutStatus.underWay]: '提现中',
  [CashOutStatus.paid]: '提现成功',
  [CashOutStatus.failed]: '提现失败',
}

type Text = keyof (typeof metaInfo)['zh']

export const isWithdrawal = ({ type }: BalanceRow) => type === BalanceType.withdrawal

/** Why nothing can be withdrawn now, as title and text of the digital section; the first reason counts. */
export function validateWithdrawal(
  balance: number,
  rows: readonly BalanceRow[],
  now: number,
): [title: Text, text: Text] | undefined {
  const withdrawals = rows.filter(isWithdrawal)
  const paid = withdrawals.find(({ status }) => status === CashOutStatus.paid)
  if (!Number(balance)) return ['nowithdrawal', 'resalebalance']
  if (withdrawals.some(({ status }) => status === CashOutStatus.underWay))
    return ['processWithdrawal', 'progress']
  if (paid && dayjs(now).isSame(toMs(paid.createTime), 'day')) return ['ExceedsNumber', 'onlyonce']
  return undefined
}
