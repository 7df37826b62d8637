import dayjs from 'dayjs'
import { formatPercent } from '@/utils/money'
import { toMs } from '@/utils/time'
import { RewardType, WithdrawalStatus, type RewardInfo, type RewardRow } from './records'

const LONGEST = 6

export function rewardTitle({ type, rate, fromName = '' }: RewardRow): string {
  if (type === RewardType.order) return `${fromName}下单奖励${formatPercent(rate)}`
  if (type === RewardType.withdrawal) return '余额提现'
  if (type === RewardType.newcomer) return '新人注册奖励'
  if (type !== RewardType.registration) return ''
  const name = fromName.length > LONGEST ? `${fromName.slice(0, LONGEST)}...` : fromName
  return `新用户“${name}”注册奖励`
}

export const withdrawalText: Partial<Record<WithdrawalStatus, string>> = {
  [WithdrawalStatus.filed]: '提现中',
  [WithdrawalStatus.underWay]: '提现中',
  [WithdrawalStatus.paid]: '提现成功',
  [WithdrawalStatus.failed]: '提现失败',
}

export const MIN_WITHDRAWAL = 10
const FIRST_DAY = 25

export interface Refused {
  title: string
  text: string
}

/** Why a member cannot withdraw the balance now; the first reason counts. */
export function validateWithdrawal(
  { rewardMoney, lastGetReward }: RewardInfo,
  rows: readonly RewardRow[],
  now: number,
): Refused | undefined {
  const today = dayjs(now)
  if (rewardMoney < MIN_WITHDRAWAL) return { title: '无法提现', text: '您的奖励余额小于10元' }
  if (today.date() < FIRST_DAY)
    return { title: '未到提现操作时间', text: '提现操作时间为每月25号至月底最后一天' }
  if (rows.some(({ status }) => status === WithdrawalStatus.underWay))
    return { title: '提现处理中', text: '您有1笔提现正在处理中' }
  const isThisMonth = lastGetReward && today.isSame(toMs(lastGetReward.createTime), 'month')
  if (isThisMonth && lastGetReward.status !== WithdrawalStatus.failed)
    return { title: '超过提现次数', text: '每位用户每月仅可提现1次' }
  return undefined
}
