import { NoticeType } from '@/domain/notice/records'
import type { User } from '../core/users'
import { schedule, DAY, now } from '../core/state'
import { notify } from './notices'

/** A bank takes no number whose last digit does not fit the others. */
const isCardNumber = (number: string) =>
  [...number].reverse().reduce((total, digit, place) => {
    const value = Number(digit) * (place % 2 ? 2 : 1)
    return total + (value > 9 ? value - 9 : value)
  }, 0) %
    10 ===
  0

interface Withdrawal {
  id: number
  /** "奖励": what the balance is called. */
  balance: string
  /** Yuan asked for, and what arrives. */
  amount: number
  arrives: number
  /** The page that shows the balance. */
  link: string
}

/** The bank pays after one to three days, or sends the money back; the user is told. */
export function payOut(
  user: User,
  { id, balance, amount, arrives, link }: Withdrawal,
  end: (isPaid: boolean) => void,
) {
  schedule(now() + (1 + (id % 3)) * DAY, () => {
    const { bankNumber } = user.bank!
    const isPaid = isCardNumber(bankNumber)
    end(isPaid)
    const card = `尾号${bankNumber.slice(-4)}的银行卡`
    const after = arrives === amount ? '' : '税后'
    notify(user.id, NoticeType.system, {
      title: isPaid ? `${balance}提现已到账` : `${balance}提现未成功`,
      message: isPaid
        ? `您申请的${balance}提现${amount}元已处理完毕，${after}${arrives}元已汇入${card}。`
        : `${card}未能收款，${amount}元已退回您的${balance}余额。请核对卡号后重新申请。`,
      link,
    })
  })
}
