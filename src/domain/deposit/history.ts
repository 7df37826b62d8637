import type { walleInfo } from '@/lang/walleInfo'
import { DepositStatus, type DepositRow } from './records'

export const isOfScene = ({ takeName }: Pick<DepositRow, 'takeName'>) => (takeName ?? null) !== null

export type DepositState = 'paid' | 'Refundfailure' | 'Returned' | 'deducted'

/** How a deposit stands, as its labels say it; each is a key of the wallet's texts. */
export function statesOf({
  refundStatus,
  refundTime,
  deductTime,
}: Pick<DepositRow, 'refundStatus' | 'refundTime' | 'deductTime'>): (DepositState &
  keyof (typeof walleInfo)['zh'])[] {
  const states: [DepositState, boolean][] = [
    ['paid', refundStatus === DepositStatus.held && !deductTime],
    ['Refundfailure', refundStatus === DepositStatus.failed && !deductTime],
    ['Returned', refundStatus === DepositStatus.returned && !!refundTime],
    ['deducted', !!deductTime],
  ]
  return states.filter(([, holds]) => holds).map(([state]) => state)
}

export interface Step {
  time: string
  msg: string
}

/** What has happened to a deposit, the last step first. */
export function historyOf(deposit: DepositRow, ofScene: boolean, userId?: number): Step[] {
  const { bidUserId, orderTime, refundStatus, refundTime, failTime, deductTime } = deposit
  const steps: Step[] = []
  const add = (time: string | null, msg: string) => steps.unshift({ time: time ?? '', msg })
  const addIf = (time: string | null, msg: string) => time && add(time, msg)

  add(deposit.payTime, '您已参拍,保证金缴纳成功')
  const hasWon = ofScene ? deposit.hasTakeOrder : !!orderTime || (!!userId && bidUserId === userId)
  if (!hasWon) {
    addIf(failTime, '您未中拍，保证金退款失败，请联系客服处理')
    addIf(refundTime, '保证金已退回')
    return steps
  }
  add(ofScene ? deposit.takeEndTime : orderTime, '您已中拍，请尽快支付货款以退还保证金')
  addIf(failTime, '您已按时支付货款，保证金退款失败，请联系客服处理')
  const isSmooth = !ofScene && refundStatus === DepositStatus.returned && !failTime
  addIf(refundTime, isSmooth ? '您已按时支付货款，保证金已退还' : '保证金已退回')
  addIf(deductTime, '您未按时支付货款，保证金已扣除')
  return steps
}
