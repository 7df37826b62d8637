import type { DepositStep } from '@/domain/deposit/history'
import { DepositStatus } from '@/domain/deposit/records'
import { isSameId } from '@/utils/ids'
import { toMs } from '@/utils/time'
import { DepositKind, ORDER_PAID, type CardDepositDetails, type CardDepositRow } from './deposits'

const statusTexts: Record<DepositKind, Record<DepositStatus, string>> = {
  [DepositKind.own]: ['已缴纳', '退款失败', '已退回'],
  [DepositKind.bidders]: ['已缴纳', '已退回', '已退回'],
}
const DEDUCTED_TEXT = '已扣除'

/** After the auction, the winner has two days to pay for the card. */
const PAYMENT_PERIOD_SECONDS = 172_800
const toSeconds = (ms: number) => Math.round(ms / 1000)

function checkDeadlines({ endTime }: CardDepositDetails, now: number) {
  const endSeconds = toSeconds(toMs(endTime)) || Infinity
  return {
    isAuctionOver: toSeconds(now) > endSeconds,
    isPaymentOverdue: toSeconds(now) > endSeconds + PAYMENT_PERIOD_SECONDS,
  }
}

const isCardPaid = ({ orderStatus }: CardDepositDetails) => orderStatus === ORDER_PAID

/**
 * The status text of a deposit. As soon as the winner has missed the payment deadline, a deposit that was not returned is
 * shown as deducted, even if the server has not deducted it yet.
 */
export function getDepositStatusText(
  cardDeposit: CardDepositRow,
  kind: DepositKind,
  now: number,
  deductedText = DEDUCTED_TEXT,
): string {
  const isForfeited =
    cardDeposit.refundStatus !== DepositStatus.returned &&
    cardDeposit.finalUserId === cardDeposit.depositUserId &&
    !isCardPaid(cardDeposit) &&
    checkDeadlines(cardDeposit, now).isPaymentOverdue
  return cardDeposit.deductTime || isForfeited ? deductedText : statusTexts[kind][cardDeposit.refundStatus]
}

/**
 * The smallest and largest amount in yuan that can be transferred to a WeChat Pay wallet. Forfeited deposits outside
 * these limits are added to the seller's resale balance instead.
 */
const [MIN_TRANSFER_YUAN, MAX_TRANSFER_YUAN] = [0.03, 200]

/**
 * The history of a deposit, latest step first. For `DepositKind.own`, `userId` is needed to find out whether the user
 * has won.
 */
export function toDepositSteps(
  cardDeposit: CardDepositDetails,
  kind: DepositKind,
  now: number,
  userId?: number | string,
): DepositStep[] {
  const { deposit, payTime, endTime, refundStatus, refundTime, failTime, deductTime } = cardDeposit
  const { isAuctionOver, isPaymentOverdue } = checkDeadlines(cardDeposit, now)
  const steps: DepositStep[] = []
  const addStep = (time: string | null | undefined, text: string) => steps.unshift({ time: time ?? '', text })
  const addStepIfDone = (time: string | null | undefined, text: string) => time && addStep(time, text)
  const hasFailedRefund = (failTime ?? null) !== null
  const isReturned = refundStatus === DepositStatus.returned && !deductTime

  if (kind === DepositKind.own) {
    addStep(payTime, '您已参拍，保证金缴纳成功')
    if (!isAuctionOver) return steps
    if (!isSameId(userId, cardDeposit.bidUserId)) {
      addStepIfDone(failTime, '拍卖结束，您未中拍，保证金退款失败，请联系客服处理')
      addStepIfDone(refundTime, '保证金已退回')
      return steps
    }
    addStep(endTime, '拍卖结束，您已中拍，请尽快支付货款以退还保证金')
    if (isCardPaid(cardDeposit)) {
      addStepIfDone(failTime, '您已按时支付货款，保证金退款失败，请联系客服处理')
      addStepIfDone(refundTime, hasFailedRefund ? '保证金已退回' : '您已按时支付货款，保证金已退回')
    } else if (isReturned) addStepIfDone(refundTime, '保证金已退回')
    else if (isPaymentOverdue) addStep(deductTime, '您未按时支付货款，保证金已扣除')
    return steps
  }

  addStep(payTime, '藏家参拍，保证金缴纳成功')
  if (!isAuctionOver) return steps
  if (cardDeposit.depositUserId !== cardDeposit.bidUserId) {
    addStep(endTime, '拍卖结束，该藏家未中拍，平台已退回其保证金')
    return steps
  }
  addStep(endTime, '拍卖结束，该藏家中拍，等待支付货款')
  if (isCardPaid(cardDeposit)) addStep(failTime || refundTime, '该藏家已按时支付货款，平台已退回其保证金')
  else if (isPaymentOverdue && !isReturned) {
    const isDepositHeld = refundStatus === DepositStatus.held
    const isPaidToResaleBalance =
      (isDepositHeld && hasFailedRefund) || deposit < MIN_TRANSFER_YUAN || deposit > MAX_TRANSFER_YUAN
    if (isPaidToResaleBalance || isDepositHeld)
      addStep(
        deductTime,
        `该藏家未按时支付货款，保证金已扣除，款项已到账至您的${isPaidToResaleBalance ? '转售余额' : '微信零钱'}`,
      )
  }
  return steps
}
