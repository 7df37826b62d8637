import { shallowReactive } from 'vue'
import { addOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { toCents } from '@/utils/money'
import { granted, type Envelope } from '@/utils/request'
import { sayRefusal } from './gate'
import { addBankCard } from './profile'
import type { HolderCard } from './RewardCash.vue'

interface CashOut<Known> {
  /** Which balance it is. */
  name: string
  /** What the server tells of the balance. */
  ask(): Promise<Envelope<Known>>
  /** The last withdrawal that has not failed, by its time. */
  last(known: Known): string | undefined
  send(money: string | number, known: Known): Promise<Envelope>
  /** Opens the page that says so. */
  done(): void
  /** An amount that is left empty stays so. */
  mayBeEmpty?: boolean
}

/** A withdrawal: never more than there is, to a card that is bound first, and sent once. */
export function useCashOut<Known>({ name, ask, last, send, done, mayBeEmpty }: CashOut<Known>) {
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
    type({ detail }: { detail: unknown }) {
      cash.money = (detail as { value: string }).value
    },
    /** What was typed last may not have been told yet. */
    leave(event: { detail: unknown }) {
      cash.type(event)
      cash.cap()
    },
    cap() {
      if (cash.money === '') {
        if (!mayBeEmpty) cash.money = cash.balance
        return
      }
      const amount = Number(cash.money)
      cash.money = amount <= cash.balance ? toCents(amount) : cash.balance
    },
    goCash({ detail }: { detail: HolderCard }) {
      return submit.run(async () => {
        cash.cap()
        const { money } = cash
        const added = await addBankCard(detail)
        if (added.errno !== 0) return sayRefusal(added)
        const known = await ask()
        if (known.errno !== 0) return sayRefusal(known)
        const withdraw = addOnce({
          kind: `withdrawal ${name}`,
          send: (money: string | number) => send(money, known.data),
          async rows() {
            const time = last(await granted(ask()))
            return time ? [{ id: time, addTime: time }] : []
          },
          // the server tells of no amount
          asked: () => [],
          made: () => [],
        })
        const reply = await withdraw(money)
        if (reply.errno !== 0) return sayRefusal(reply)
        return done
      })
    },
  })
  return cash
}
