import { shallowReactive } from 'vue'
import { localized } from '@/app/language'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { showToast } from '@/utils/feedback'
import { roundToCents, cleanAmountInput } from '@/utils/money'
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
 * Maximum time between two effects of one tap on the submit button: the amount field loses the focus, and the form is
 * submitted.
 */
const SAME_TAP_MS = 500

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
  let amountLimitedAt = -Infinity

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
    onInput(text: string) {
      withdrawal.amount = cleanAmountInput(text)
    },
    /** Reads the amount again, as some phones don't send an input event for the last character. */
    onBlur({ detail }: { detail: unknown }) {
      withdrawal.onInput((detail as { value: string }).value)
      const typedAmount = Number(withdrawal.amount)
      withdrawal.limitAmount()
      if (Number(withdrawal.amount) !== typedAmount) amountLimitedAt = Date.now()
    },
    limitAmount() {
      if (withdrawal.amount === '') {
        if (!allowsEmptyAmount) withdrawal.amount = withdrawal.balance
        return
      }
      const amount = Number(withdrawal.amount)
      withdrawal.amount =
        amount <= withdrawal.balance ? Math.max(0, roundToCents(amount)) : withdrawal.balance
    },
    submit({ detail }: { detail: BankCardWithHolder }) {
      // the tap on the submit button has also adjusted the amount, so the user has not seen the new amount yet
      if (Math.abs(Date.now() - amountLimitedAt) < SAME_TAP_MS)
        return showToast(
          localized(
            '金额已按余额调整，请确认后再提现',
            'The amount was adjusted to your balance. Please check it',
          ),
        )
      const withdraw = async () => {
        withdrawal.limitAmount()
        const { amount } = withdrawal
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
