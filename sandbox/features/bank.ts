import { NoticeType } from '@/domain/notice/records'
import { formatAmount } from '@/utils/price'
import type { User } from '../core/users'
import { schedule, DAY, now } from '../core/state'
import { notify } from './notices'

/** Checks the last digit, which is calculated from the others (Luhn algorithm). */
const isValidCardNumber = (cardNumber: string) =>
  [...cardNumber].reverse().reduce((total, digit, index) => {
    const weightedDigit = Number(digit) * (index % 2 ? 2 : 1)
    return total + (weightedDigit > 9 ? weightedDigit - 9 : weightedDigit)
  }, 0) %
    10 ===
  0

interface Withdrawal {
  id: number
  /** Name of the balance from which the user withdraws money, such as "奖励" (rewards), for the notice to the user. */
  balanceName: string
  /** In yuan. */
  amount: number
  amountAfterTax: number
  /** Path of the page that opens from the notice about the withdrawal. */
  link: string
}

/**
 * Simulates a bank transfer, which takes one to three days and fails if the card number is invalid. Notifies
 * the user of the result.
 */
export function transferToBank(
  user: User,
  { id, balanceName, amount, amountAfterTax, link }: Withdrawal,
  onFinished: (isPaid: boolean) => void,
) {
  schedule(now() + (1 + (id % 3)) * DAY, () => {
    const { bankNumber } = user.bank!
    const isPaid = isValidCardNumber(bankNumber)
    onFinished(isPaid)
    const maskedCardNumber = `尾号${bankNumber.slice(-4)}的银行卡`
    const taxNote = amountAfterTax === amount ? '' : '税后'
    notify(user.id, NoticeType.system, {
      title: isPaid ? `${balanceName}提现已到账` : `${balanceName}提现未成功`,
      message: isPaid
        ? `您申请的${balanceName}提现${formatAmount(amount)}元已处理完毕，${taxNote}${formatAmount(amountAfterTax)}元已汇入${maskedCardNumber}。`
        : `${maskedCardNumber}未能收款，${formatAmount(amount)}元已退回您的${balanceName}余额。请核对卡号后重新申请。`,
      link,
    })
  })
}
