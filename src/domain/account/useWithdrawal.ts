import { shallowReactive } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { roundToCents } from '@/utils/money'
import type { ApiReply } from '@/utils/request'
import { showApiError } from './requireSignIn'
import { addBankCard } from './profile'
import type { BankCardWithHolder } from './BankCardForm.vue'

interface WithdrawalConfig<Prepared> {
  /** Identifies the balance from which the user withdraws. The name is part of a storage key, so it must not change. */
  name: string
  /** Loads the data that is passed to `send`. */
  prepare(): Promise<ApiReply<Prepared>>
  /**
   * Returns all previous withdrawals except failed ones. `reward` is the withdrawn amount, which some endpoints return
   * as a negative number.
   */
  fetchWithdrawals(): Promise<{ reward: number; createTime: string }[]>
  send(amount: string | number, prepared: Prepared): Promise<ApiReply>
  /** Opens the page that says that the withdrawal was requested successfully. */
  openResult(): void
  /** Keeps the amount field empty if the user clears it. By default, the whole balance is then entered. */
  allowsEmptyAmount?: boolean
}

/**
 * State of a withdrawal form. The amount is limited to the balance, the bank card is saved first, and the withdrawal is
 * sent at most once even if the reply is lost.
 */
export function useWithdrawal<Prepared>({
  name,
  prepare,
  fetchWithdrawals,
  send,
  openResult,
  allowsEmptyAmount,
}: WithdrawalConfig<Prepared>) {
  const submission = useSubmit()

  const withdrawal = shallowReactive({
    /** Amount to withdraw in yuan. It is a string while the user is typing. */
    amount: '' as string | number,
    balance: 0,

    get isBusy(): boolean {
      return submission.isBusy
    },
    /** Sets the balance, and enters the whole balance as the amount to withdraw. */
    setBalance(balance: number) {
      Object.assign(withdrawal, { balance, amount: balance })
    },
    setAmount(amount: string) {
      withdrawal.amount = amount
    },
    /** Called when the user leaves the amount field. */
    limitAmount(text: string): string {
      if (!text && allowsEmptyAmount) return ''
      const amount = Number(text)
      if (!text || !(amount <= withdrawal.balance)) return String(withdrawal.balance)
      const roundedAmount = roundToCents(amount)
      return roundedAmount === amount ? text : String(roundedAmount)
    },
    submit({ detail }: { detail: BankCardWithHolder }) {
      const withdraw = async () => {
        const amount = Number(withdrawal.amount)
        const cardReply = await addBankCard(detail)
        if (cardReply.errno !== 0) return showApiError(cardReply)
        const prepared = await prepare()
        if (prepared.errno !== 0) return showApiError(prepared)
        const sendWithdrawal = addOnce({
          kind: `withdrawal ${name}`,
          send: (amountToSend: string | number) => send(amountToSend, prepared.data),
          // withdrawals have no ids, so their creation time identifies them
          fetchRows: async () =>
            (await fetchWithdrawals()).map((previousWithdrawal) => ({
              ...previousWithdrawal,
              id: previousWithdrawal.createTime,
              addTime: previousWithdrawal.createTime,
            })),
          requestKey: (amountToSend) => [Number(amountToSend)],
          rowKey: ({ reward }) => [Math.abs(reward)],
        })
        const reply = await sendWithdrawal(amount)
        if (reply.errno !== 0) return showApiError(reply)
        return openResult
      }
      return submission.run(withdraw, { messageAfterLeaving: '提现申请已提交' })
    },
  })
  return withdrawal
}
