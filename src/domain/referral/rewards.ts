import dayjs from 'dayjs'
import { formatPercent } from '@/utils/money'
import { toMs } from '@/utils/time'
import { RewardType, WithdrawalStatus, type RewardInfo, type RewardRow } from './records'

const MAX_NAME_LENGTH = 6

export function getRewardTitle({ type, rate, fromName = '' }: RewardRow): string {
  if (type === RewardType.order) return `${fromName}下单奖励${formatPercent(rate)}`
  if (type === RewardType.withdrawal) return '余额提现'
  if (type === RewardType.newcomer) return '新人注册奖励'
  if (type !== RewardType.registration) return ''
  const name = fromName.length > MAX_NAME_LENGTH ? `${fromName.slice(0, MAX_NAME_LENGTH)}...` : fromName
  return `新用户“${name}”注册奖励`
}

export const withdrawalStatusTexts: Partial<Record<WithdrawalStatus, string>> = {
  [WithdrawalStatus.requested]: '提现中',
  [WithdrawalStatus.processing]: '提现中',
  [WithdrawalStatus.paid]: '提现成功',
  [WithdrawalStatus.failed]: '提现失败',
}

const MIN_WITHDRAWAL_YUAN = 10
/** Withdrawals are only possible from this day of the month until the end of the month. */
const FIRST_WITHDRAWAL_DAY = 25

/** Title and text of the dialog that explains why a withdrawal is not possible. */
export interface WithdrawalRejection {
  title: string
  text: string
}

/** Checks whether the reward balance can be withdrawn now. If not, returns the reason. */
export function validateWithdrawal(
  { rewardMoney, lastGetReward }: RewardInfo,
  rows: readonly RewardRow[],
  now: number,
): WithdrawalRejection | undefined {
  const today = dayjs(now)
  if (rewardMoney < MIN_WITHDRAWAL_YUAN) return { title: '无法提现', text: '您的奖励余额小于10元' }
  if (today.date() < FIRST_WITHDRAWAL_DAY)
    return { title: '未到提现操作时间', text: '提现操作时间为每月25号至月底最后一天' }
  if (rows.some(({ status }) => status === WithdrawalStatus.processing))
    return { title: '提现处理中', text: '您有1笔提现正在处理中' }
  const hasWithdrawnThisMonth = lastGetReward && today.isSame(toMs(lastGetReward.createTime), 'month')
  if (hasWithdrawnThisMonth && lastGetReward.status !== WithdrawalStatus.failed)
    return { title: '超过提现次数', text: '每位用户每月仅可提现1次' }
  return undefined
}
