import { shallowReactive } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { roundToCents, cleanAmountInput } from '@/utils/money'
import type { ApiReply } from '@/utils/request'
import { showApiError } from './requireSignIn'
import { addBankCard } from './profile'
import type { HolderCard } from './RewardCash.vue'

interface CashOut<Known> {
  /** Which balance it is. */
  name: string
  /** What has to be known before. */
  ask(): Promise<ApiReply<Known>>
  /** The withdrawals that have not failed. */
  rows(): Promise<{ reward: number; createTime: string }[]>
  send(money: string | number, known: Known): Promise<ApiReply>
  /** Opens the page that says so. */
  done(): void
  /** An amount that is left empty stays so. */
  mayBeEmpty?: boolean
}

/** A withdrawal: never more than there is, to a card that is bound first, and sent once. */
export function useCashOut<Known>({ name, ask, rows, send, done, mayBeEmpty }: CashOut<Known>) {
  const submit = useSubmit()

  const cash = shallowReactive({
    /** Yuan, as they are typed. */
    money: '' as string | number,
    balance: 0,

    get busy(): boolean {
      return submit.busy
    },
    /** Starts with all there is. */
    fill(balance: number) {
      Object.assign(cash, { balance, money: balance })
    },
    type(text: string) {
      cash.money = cleanAmountInput(text)
    },
    /** What was typed last may not have been told yet. */
    leave({ detail }: { detail: unknown }) {
      cash.type((detail as { value: string }).value)
      cash.cap()
    },
    cap() {
      if (cash.money === '') {
        if (!mayBeEmpty) cash.money = cash.balance
        return
      }
      const amount = Number(cash.money)
      cash.money = amount <= cash.balance ? Math.max(0, roundToCents(amount)) : cash.balance
    },
    goCash({ detail }: { detail: HolderCard }) {
      const cashOut = async () => {
        cash.cap()
        const { money } = cash
        const added = await addBankCard(detail)
        if (added.errno !== 0) return showApiError(added)
        const known = await ask()
        if (known.errno !== 0) return showApiError(known)
        const withdraw = addOnce({
          kind: `withdrawal ${name}`,
          send: (money: string | number) => send(money, known.data),
          // nothing but their times tells them apart
          fetchRows: async () =>
            (await rows()).map((row) => ({ ...row, id: row.createTime, addTime: row.createTime })),
          requestKey: (money) => [Number(money)],
          rowKey: ({ reward }) => [Math.abs(reward)],
        })
        const reply = await withdraw(money)
        if (reply.errno !== 0) return showApiError(reply)
        return done
      }
      return submit.run(cashOut, { elsewhere: '提现申请已提交' })
    },
  })
  return cash
}
