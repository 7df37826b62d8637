import { inLanguage } from '@/app/language'
import { needSignIn } from '@/domain/account/gate'
import { apiTable } from '@/utils/apiTable'
import { ask, notice } from '@/utils/feedback'
import { toCents } from '@/utils/money'
import { NO_ANSWER } from '@/utils/patience'
import { wait } from '@/utils/poll'
import { yuan } from '@/utils/price'
import { request, type Envelope } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import { HEARSAY } from './justPaid'
import {
  kindOf,
  NOTHING_LEFT_TO_PAY,
  type KindName,
  type PayableId,
  type Paying,
  type PayParams,
} from './kinds'

/** How far a payment has come; what the platform has the money for is no bill any more. */
type State =
  /** Ordered, and not paid. */
  | 'ordered'
  /** The payment app was opened, and nobody knows how that ended. */
  | 'open'
  /** Not paid, say the payment app and the platform. The money can still be on its way. */
  | 'denied'
  /** The payment app says that it has the money, and the platform has not heard of it. */
  | 'taken'

/** What a payment is asked for by, and asked about. */
export interface Bill extends Paying {
  state: State
  /** When the payment app was last opened for it. */
  openAt?: number
  kind: KindName
  userId?: number
  /** Who wishes for the same again pays this. */
  wish?: string
}

export interface PrepayReply extends Envelope<PayParams> {
  success?: boolean
  body?: string
}

const LONGEST_PAUSE = 30_000

/** They outlive the app: it can be closed before anybody has heard how a payment ended. */
const bills = stored<Bill>('bills')

const nameOf = ({ userId, kind, thing }: Bill) => `${userId} ${kind} ${thing}`

export const known = (bill: Bill) => bills.get(nameOf(bill))
export const forget = (bill: Bill) => bills.delete(nameOf(bill))
export function put(bill: Bill, change: Partial<Bill> = {}): Bill {
  const { since = bill.since ?? change.openAt } = known(bill) ?? {}
  const now = { ...bill, since, ...change }
  bills.set(nameOf(bill), now)
  return now
}
/** Who wishes for the same again has it ordered anew; money that is on its way for this one is still heard of. */
export const letGo = (bill: Bill) => put(known(bill) ?? bill, { wish: undefined })

const own = () => bills.entries().flatMap(([, bill]) => (bill.userId === session.user.userId ? bill : []))

/** What was ordered for the same wish, and is still to be paid. */
export const waitingFor = (wish: string) => own().find((bill) => bill.wish === wish && bill.state !== 'taken')

/** Payments whose end a page waits for, and tells; the last one that came for it. */
const followed = new Map<string, object>()

export async function follow<End>(bill: Bill, road: () => Promise<End>): Promise<End> {
  const name = nameOf(bill)
  const mine = {}
  followed.set(name, mine)
  const end = await road()
  if (followed.get(name) === mine) followed.delete(name)
  void hearOfPayments()
  return end
}

/** Money can still be on its way for them. */
const unheard = () => own().filter(({ state }) => state !== 'ordered')
const unfollowed = () => unheard().filter((bill) => !followed.has(nameOf(bill)))

export function askForBill({ id, kind, fields }: Bill): Promise<PrepayReply> {
  const { url = () => apiTable.OrderPrepay, method = 'POST' } = kindOf(kind)
  return request(url(id), fields, method)
}

export const isNothingLeft = (reply?: Envelope) => reply?.errno === NOTHING_LEFT_TO_PAY

/** Whether the platform has the money. Rejects while it says nothing. */
export const isPaid = (bill: Bill) =>
  Promise.race([
    kindOf(bill.kind).isPaid(bill),
    // no question that was asked before a sign-out gets an answer
    wait(LONGEST_PAUSE).then(() => Promise.reject<boolean>(NO_ANSWER)),
  ])

/** The bill of an order by its number alone. */
export function billOfOrder(id: PayableId): Bill {
  const { userId } = session.user
  const fields = { orderId: id, payType: 'APP' }
  const bill: Bill = { state: 'ordered', kind: 'order', id, sum: 0, fields, thing: id, userId }
  return known(bill) ?? bill
}

/** How its last payment ended, as long as money can be on its way for it. */
export function awaited(bill: Bill): State | undefined {
  const { state = 'ordered', openAt = 0 } = known(bill) ?? {}
  return state !== 'ordered' && serverNow() - openAt < HEARSAY ? state : undefined
}

/** What the platform says of a payment by now; nothing as long as it says nothing. */
async function look(bill: Bill): Promise<boolean | undefined> {
  const answer = await isPaid(bill).catch(() => undefined)
  const now = known(bill)
  // money that is on its way for so long never comes
  if (answer === false && now && !awaited(now)) put(now, { state: 'ordered' })
  return answer
}

/** Whether the platform refuses another payment for it because it has the money. */
export async function wasPaid(bill: Bill) {
  const before = known(bill)
  return before?.openAt ? look(before) : false
}

/**
 * Payment apps can lose the word that they took the money: the server alone knows. Until it answers nothing is
 * called paid or failed.
 */
export async function hasArrived(bill: Bill): Promise<boolean> {
  let isTold = false
  for (let pause = 1000; session.user.userId === bill.userId; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
    const answer = await isPaid(bill).catch(() => undefined)
    if (answer !== undefined) return answer
    if (!isTold && (await isToAskAgain())) {
      needSignIn()
      continue
    }
    isTold = true
    await wait(pause)
  }
  // what somebody else has paid is nobody's business; who comes back hears of it
  followed.delete(nameOf(bill))
  return new Promise(() => {})
}

const unconfirmed = () => inLanguage('付款结果确认中', 'Payment not confirmed yet')
const later = () => inLanguage('稍后', 'Later')

const isToAskAgain = () =>
  ask(
    unconfirmed(),
    inLanguage(
      '暂时无法向平台查询这笔付款，请勿重复付款。有结果后会立即告知您。',
      'The platform cannot be asked about this payment now. Please do not pay again. You will be told as soon as it is known.',
    ),
    { confirmText: inLanguage('再查一次', 'Ask again'), cancelText: later() },
  )

export const isToPayAnyway = () =>
  ask(
    unconfirmed(),
    inLanguage(
      '您之前的一笔付款尚未得到平台确认，请勿重复付款。仍要继续付款吗？',
      'The platform has not confirmed what you paid before. Please do not pay for it again. Pay now all the same?',
    ),
    { confirmText: inLanguage('继续付款', 'Pay'), cancelText: later() },
  )

let told = 0

/** Tells later whether the user has read since then that something is paid. */
export function newsWatch(): () => boolean {
  const before = told
  return () => told > before
}

export function tellPaid({ kind, sum }: Bill) {
  told++
  const what = `${kindOf(kind).name()} ${yuan(toCents(sum))}`
  return notice(
    inLanguage('付款成功', 'Payment successful'),
    inLanguage(`平台已收到您的付款：${what}`, `What you paid has arrived: ${what}`),
  )
}

/** Only the newest round goes on: there is a new one for each payment, and for each sign-in. */
let round = 0

/** Asks for the end of payments that no page waits for any more, until the platform says it, and tells what was paid. */
export async function hearOfPayments() {
  const mine = ++round
  for (let pause = 3000; unfollowed().length; pause = Math.min(pause * 1.5, LONGEST_PAUSE)) {
    await wait(pause)
    for (const bill of unfollowed()) {
      const isArrived = await look(bill)
      if (mine !== round) return
      const now = known(bill)
      // a page can have told it meanwhile
      if (!isArrived || !now) continue
      forget(bill)
      if (now.state !== 'taken') await tellPaid(bill)
    }
  }
}

/** Nobody pays twice because the end of an earlier payment is not known: it is asked for first. */
export async function isClear(): Promise<boolean> {
  for (const bill of unheard()) {
    if (bill.state === 'taken') continue
    const isArrived = await look(bill)
    if (isArrived === undefined && !(await isToPayAnyway())) return false
    if (!isArrived) continue
    // another page can have told it meanwhile
    if (known(bill)) {
      forget(bill)
      await tellPaid(bill)
    }
    return false
  }
  return true
}
