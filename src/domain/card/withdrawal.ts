import dayjs from 'dayjs'
import type { digitalArtTexts } from '@/lang/digitalArtTexts'
import { toMs } from '@/utils/time'
import { BalanceType, BalanceWithdrawalStatus, type BalanceRow } from './balance'

export const balanceEntryTitles: Record<number, string | undefined> = {
  [BalanceType.card]: '藏卡转售交易成功',
  [BalanceType.deposit]: '藏卡转售藏家保证金扣除',
  [BalanceType.withdrawal]: '余额提现',
  [BalanceType.collectible]: 'NFT转售交易成功',
}

export const withdrawalStatusTexts: Record<number, string | undefined> = {
  [BalanceWithdrawalStatus.pending]: '提现中',
  [BalanceWithdrawalStatus.paid]: '提现成功',
  [BalanceWithdrawalStatus.failed]: '提现失败',
}

type TextKey = keyof (typeof digitalArtTexts)['zh']

export const isWithdrawal = ({ type }: BalanceRow) => type === BalanceType.withdrawal

/** Checks whether the balance can be withdrawn. If not, returns the keys of the texts that explain why. */
export function validateWithdrawal(
  balance: number,
  rows: readonly BalanceRow[],
  now: number,
): [title: TextKey, text: TextKey] | undefined {
  const withdrawals = rows.filter(isWithdrawal)
  const paidWithdrawal = withdrawals.find(({ status }) => status === BalanceWithdrawalStatus.paid)
  if (!Number(balance)) return ['withdrawalImpossible', 'resaleBalanceEmpty']
  if (withdrawals.some(({ status }) => status === BalanceWithdrawalStatus.pending))
    return ['withdrawalPending', 'withdrawalPendingDetails']
  if (paidWithdrawal && dayjs(now).isSame(toMs(paidWithdrawal.createTime), 'day'))
    return ['withdrawalLimitReached', 'oneWithdrawalPerDay']
  return undefined
}
