import type { walletTexts } from '@/lang/walletTexts'
import { DepositStatus, type DepositRow } from './records'

export const isForAuction = ({ takeName }: Pick<DepositRow, 'takeName'>) => (takeName ?? null) !== null

export type DepositState = 'paid' | 'refundFailed' | 'returned' | 'deducted'

/** Returns the status labels of a deposit, as keys of `walletTexts`. */
export function getDepositStates({
  refundStatus,
  refundTime,
  deductTime,
}: Pick<DepositRow, 'refundStatus' | 'refundTime' | 'deductTime'>): (DepositState &
  keyof (typeof walletTexts)['zh'])[] {
  const stateConditions: [DepositState, boolean][] = [
    ['paid', refundStatus === DepositStatus.held && !deductTime],
    ['refundFailed', refundStatus === DepositStatus.failed && !deductTime],
    ['returned', refundStatus === DepositStatus.returned && !!refundTime],
    ['deducted', !!deductTime],
  ]
  return stateConditions.filter(([, applies]) => applies).map(([state]) => state)
}

export interface DepositStep {
  time: string
  text: string
}

/** The newest step comes first. */
export function toDepositSteps(
  deposit: DepositRow,
  isAuctionDeposit: boolean,
  userId?: number,
): DepositStep[] {
  const { bidUserId, orderTime, refundStatus, refundTime, failTime, deductTime } = deposit
  const steps: DepositStep[] = []
  const addStep = (time: string | null, text: string) => steps.unshift({ time: time ?? '', text })
  const addStepIfDone = (time: string | null, text: string) => time && addStep(time, text)

  addStep(deposit.payTime, '您已参拍,保证金缴纳成功')
  const hasWon = isAuctionDeposit ? deposit.hasTakeOrder : !!orderTime || (!!userId && bidUserId === userId)
  if (!hasWon) {
    addStepIfDone(failTime, '您未中拍，保证金退款失败，请联系客服处理')
    addStepIfDone(refundTime, '保证金已退回')
    return steps
  }
  addStep(isAuctionDeposit ? deposit.takeEndTime : orderTime, '您已中拍，请尽快支付货款以退还保证金')
  addStepIfDone(failTime, '您已按时支付货款，保证金退款失败，请联系客服处理')
  const wasFirstRefundSuccessful = !isAuctionDeposit && refundStatus === DepositStatus.returned && !failTime
  addStepIfDone(refundTime, wasFirstRefundSuccessful ? '您已按时支付货款，保证金已退还' : '保证金已退回')
  addStepIfDone(deductTime, '您未按时支付货款，保证金已扣除')
  return steps
}
