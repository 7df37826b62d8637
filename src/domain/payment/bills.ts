import { inLanguage } from '@/app/language'
import { needSignIn } from '@/domain/account/gate'
import { apiTable } from '@/utils/apiTable'
import { ask, notice } from '@/utils/feedback'
import { toCents } from '@/utils/money'
import { wait } from '@/utils/poll'
import { yuan } from '@/utils/price'
import { request, type Envelope } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import { HEARSAY } from './justPaid'
import { kindOf, type KindName, type PayableId, type Paying, type PayParams } from './kinds'
import { verdictOf } from './verdict'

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
  kind: KindName
  fields: Record<string, unknown>
  userId?: number
  /** Who wishes for the same again pays this. */
  wish?: string
}

export interface PrepayReply extends Envelope<PayParams> {
  success?: boolean
  body?: string
}

/** Errno of an order that costs nothing (any more). */
export const NOTHING_LEFT_TO_PAY = 734

/** They outlive the app: it can be closed before anybody has heard how a payment ended. */
const bills = stored<Bill>('bills')

const nameOf = ({ userId, kind, id }: Bill) => `${userId} ${kind} ${id}`

export const known = (bill: Bill) => bills.get(nameOf(bill))
export const forget = (bill: Bill) => bills.delete(nameOf(bill))
export function put(bill: Bill, change: Partial<Bill> = {}): Bill {
  const now = { ...bill, ...change }
  bills.set(nameOf(bill), now)
  return now
}
/** Who wishes for the same again has it ordered anew; money that is on its way for this one is still heard of. */
export const letGo = (bill: Bill) => put(known(bill) ?? bill, { wish: undefined })

const own = () => bills.entries().flatMap(([, bill]) => (bill.userId === session.user.userId ? bill : []))

/** What was ordered for the same wish, and is still to be paid. */
export const waitingFor = (wish: string) => own().find((bill) => bill.wish === wish && bill.state !== 'taken')

/** Payments whose page still waits for the end, and tells it. */
const followed = new Set<string>()

export async function follow<End>(bill: Bill, road: () => Promise<End>): Promise<End> {
  followed.add(nameOf(bill))
  const end = await road()
  followed.delete(nameOf(bill))
  return end
}

const unheard = () => own().filter(({ state }) => state !== 'ordered')
const unfollowed = () => unheard().filter((bill) => !followed.has(nameOf(bill)))

export function askForBill({ id, kind, fields }: Bill): Promise<PrepayReply> {
  const { url = () => apiTable.OrderPrepay, method = 'POST' } = kindOf(kind)
  return request(url(id), fields, method)
}

export const isNothingLeft = (reply?: Envelope) => reply?.errno === NOTHING_LEFT_TO_PAY

const isPaid = (bill: Bill) =>
  kindOf(bill.kind).isPaid?.(bill) ?? verdictOf(askForBill(bill)).then(isNothingLeft)

/** Whether the platform has the money for an order of which it tells nothing else. */
export const isOrderPaid = (id: PayableId) =>
  isPaid({ id, kind: 'order', fields: { orderId: id, payType: 'APP' }, sum: 0, state: 'open' })

/** What the platform says of a payment by now; nothing as long as it says nothing. */
async function look(bill: Bill): Promise<boolean | undefined> {
  const answer = await isPaid(bill).catch(() => undefined)
  // money that is on its way for so long never comes
  if (answer === false && serverNow() - bill.openAt! > HEARSAY) put(bill, { state: 'ordered' })
  return answer
}

const LONGEST_PAUSE = 30_000

/**
 * Payment apps can lose the word that they took the money: the server alone knows. Until it answers nothing is
 * called paid or failed.
 */
export async function hasArrived(bill: Bill): Promise<boolean> {
  const { userId } = session.user
  let isTold = false
  for (let pause = 1000; session.user.userId === userId; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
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
  followed.clear()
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

export function tellPaid({ kind, sum }: Bill) {
  const what = `${kindOf(kind).name()} ${yuan(toCents(sum))}`
  return notice(
    inLanguage('付款成功', 'Payment successful'),
    inLanguage(`平台已收到您的付款：${what}`, `What you paid has arrived: ${what}`),
  )
}

let hearing: string | undefined

/** Asks for the end of payments that no page waits for any more, until the platform says it, and tells what was paid. */
export async function hearOfPayments() {
  const { token } = session
  if (hearing === token) return
  hearing = token
  for (let pause = 3000; ; pause = Math.min(pause * 1.5, LONGEST_PAUSE)) {
    for (const bill of unfollowed()) {
      const isArrived = await look(bill)
      if (session.token !== token) return
      // a page can have told it meanwhile
      if (!isArrived || !known(bill)) continue
      forget(bill)
      if (bill.state !== 'taken') await tellPaid(bill)
    }
    if (!unfollowed().length) break
    await wait(pause)
  }
  hearing = undefined
}

/**
 * Nobody pays twice because the end of an earlier payment is not known: it is asked for first. What is for the same
 * wish is left to it, as it hears by itself that nothing is left to pay.
 */
export async function isClear(wish: string, isFor: (bill: Bill) => boolean): Promise<boolean> {
  for (const bill of unheard()) {
    if (bill.state === 'taken' || (bill.state === 'denied' && isFor(bill))) continue
    const isArrived = await look(bill)
    if (isArrived === undefined && bill.state === 'open' && !(await isToPayAnyway())) return false
    if (!isArrived) continue
    // another page has just told it
    if (!known(bill)) return false
    if (bill.wish === wish) continue
    forget(bill)
    await tellPaid(bill)
    return false
  }
  return true
}
