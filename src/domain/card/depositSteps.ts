import type { Step } from '@/domain/deposit/history'
import { DepositStatus } from '@/domain/deposit/records'
import { isSameId } from '@/utils/ids'
import { toMs } from '@/utils/time'
import { DepositKind, ORDER_PAID, type CardDepositRecord, type CardDepositRow } from './deposits'

const labels: Record<DepositKind, Record<DepositStatus, string>> = {
  [DepositKind.own]: ['已缴纳', '退款失败', '已退回'],
  [DepositKind.bidders]: ['已缴纳', '已退回', '已退回'],
}
const DEDUCTED = '已扣除'

const PAY_WITHIN = 172_800
const seconds = (ms: number) => Math.round(ms / 1000)

/** Whether the auction is over at a time in ms, and the winner's time to pay, too. */
function passed({ endTime }: CardDepositRecord, now: number) {
  const end = seconds(toMs(endTime)) || Infinity
  return { end: seconds(now) > end, deadline: seconds(now) > end + PAY_WITHIN }
}

const isPaid = ({ orderStatus }: CardDepositRecord) => orderStatus === ORDER_PAID

/** Only who has won and let the card go loses a deposit. */
export function stateOf(row: CardDepositRow, kind: DepositKind, now: number, deducted = DEDUCTED): string {
  const isLetGo = row.finalUserId === row.depositUserId && !isPaid(row) && passed(row, now).deadline
  return row.deductTime || isLetGo ? deducted : labels[kind][row.refundStatus]
}

/** What WeChat's change takes at once, in yuan. */
const [LEAST, MOST] = [0.03, 200]

/** What has happened to a deposit, the last step first; a user's own needs that user's id. */
export function cardDepositSteps(
  row: CardDepositRecord,
  kind: DepositKind,
  now: number,
  userId?: number | string,
): Step[] {
  const { deposit, payTime, endTime, refundStatus, refundTime, failTime, deductTime } = row
  const { end, deadline } = passed(row, now)
  const steps: Step[] = []
  const add = (time: string | null | undefined, msg: string) => steps.unshift({ time: time ?? '', msg })
  const addIf = (time: string | null | undefined, msg: string) => time && add(time, msg)
  const never = (failTime ?? null) === null

  if (kind === DepositKind.own) {
    add(payTime, '您已参拍，保证金缴纳成功')
    if (!end) return steps
    if (!isSameId(userId, row.bidUserId)) {
      addIf(failTime, '拍卖结束，您未中拍，保证金退款失败，请联系客服处理')
      addIf(refundTime, '保证金已退回')
      return steps
    }
    add(endTime, '拍卖结束，您已中拍，请尽快支付货款以退还保证金')
    if (isPaid(row)) {
      addIf(failTime, '您已按时支付货款，保证金退款失败，请联系客服处理')
      addIf(refundTime, never ? '您已按时支付货款，保证金已退回' : '保证金已退回')
    } else if (deadline) add(deductTime, '您未按时支付货款，保证金已扣除')
    return steps
  }

  add(payTime, '藏家参拍，保证金缴纳成功')
  if (!end) return steps
  if (row.depositUserId !== row.bidUserId) {
    add(endTime, '拍卖结束，该藏家未中拍，平台已退回其保证金')
    return steps
  }
  add(endTime, '拍卖结束，该藏家中拍，等待支付货款')
  if (isPaid(row)) add(failTime || refundTime, '该藏家已按时支付货款，平台已退回其保证金')
  else if (deadline) {
    const isHeld = refundStatus === DepositStatus.held
    const toBalance = (isHeld && !never) || deposit < LEAST || deposit > MOST
    if (toBalance || isHeld)
      add(
        deductTime,
        `该藏家未按时支付货款，保证金已扣除，款项已到账至您的${toBalance ? '转售余额' : '微信零钱'}`,
      )
  }
  return steps
}
