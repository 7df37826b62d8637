import { inLanguage } from '@/app/language'
import { onThisPage } from '@/app/onThisPage'
import { useSubmit } from '@/app/submit'
import { needSignIn, sayRefusal } from '@/domain/account/gate'
import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { ask, kdqLoadHide, kdqLoadShow, notice, toast } from '@/utils/feedback'
import { sameId } from '@/utils/ids'
import { isUnknown, toCents, type Amount } from '@/utils/money'
import { byUser, inTime } from '@/utils/patience'
import { wait } from '@/utils/poll'
import { yuan } from '@/utils/price'
import { isVerdict, NOT_SIGNED_IN, request, type Envelope, type refusalOf } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import { HEARSAY } from './justPaid'
import { kindOf, type KindName, type PayableId, type Paying, type PayParams } from './kinds'
import { verdictOf } from './verdict'

export type PayWay = 'wx' | 'ali'

export type { PayableId }

/** What an outcome returns moves the user on, and happens only while the page is on screen. */
type Outcome = void | (() => void)

/** Ordered, under this id; `agreed` when the user has just agreed to another sum than was shown. */
type Ordered = Envelope<PayableId> & { agreed?: number }

/** One kind of payment: what it costs, how the thing is ordered, what the outcomes mean. */
export interface Payer<Wish = PayableId> {
  kind: KindName
  /** Yuan that the user has read beside the button … */
  shown: Amount
  /**
   * … and what is asked for it by now; nothing for what can't be had any more. Rejects while nobody can say. Asked
   * before the order and, where none tells its sum, once more when the bill is there.
   */
  priceNow: (wish: Wish) => Promise<Amount>
  /** Has the wish ordered and answers with the id to pay. Without it the wish is that id. */
  order?: (wish: Wish) => Promise<Ordered>
  /** What the payment's call says beside the id, or in place of its `payType`. */
  more?: Record<string, unknown>
  /** `order` itself takes up what has been ordered before; a second call waits for the answer to the first. */
  ordersOnce?: boolean
  /** Only where the user chooses how to pay. */
  way?: PayWay
  /** Covers the page until the payment app opens. */
  loading?: string

  /** `isSettled`: there was nothing left to pay. */
  paid: (id: PayableId, isSettled: boolean) => Outcome
  /** Given up in the payment app, too. */
  failed?: (id: PayableId) => Outcome
  /** There is an order, but no payment for it; without a reply the server was out of reach. */
  refused?: (id: PayableId, reply?: Envelope) => Outcome
  notOrdered?: (reply?: Envelope<PayableId>) => Outcome
  /** It was ordered and not paid, and the user is elsewhere by now. */
  left?: (id: PayableId) => void
}

interface PrepayReply extends Envelope<PayParams> {
  success?: boolean
  body?: string
}

/** Errno of an order that costs nothing (any more). */
export const NOTHING_LEFT_TO_PAY = 734

/** Not the server's: what is asked is not what the user has read, or it can't be had any more. */
export const CHANGED = -1

const wxOrder = (params: PayParams) => ({
  appid: params.appId,
  partnerid: params.partnerId,
  prepayid: params.prepayId,
  package: params.packageValue,
  noncestr: params.nonceStr,
  timestamp: params.timeStamp,
  sign: params.sign,
})

/** Hands the bill to the app of each way; true when that says that the money is paid. */
const payIn: Record<PayWay, (bill: PrepayReply) => Promise<boolean>> = {
  wx: ({ data }) => requestPayment('wxpay', wxOrder(data)),
  ali: ({ body = '' }) => requestPayment('alipay', body),
}

/** What a payment is asked for by, and asked about. */
interface Bill extends Paying {
  kind: KindName
  fields: Record<string, unknown>
  userId?: number
  /** As long as the platform has not said how that ended. */
  openAt?: number
  /** The payment app says that it has taken the money. */
  isTaken?: boolean
}

/** Ordered and not paid yet, also by an app that was closed since: who wishes for the same again pays this. */
const bills = stored<Bill>('bills')

/** Of these a page still waits for the end. */
const followed = new Set<string>()

/** Payments whose end nobody knows, and nobody waits for. */
const unheard = () =>
  bills
    .entries()
    .filter(([wish, { userId, openAt }]) => openAt && userId === session.user.userId && !followed.has(wish))

const isSameBill = (one: Bill, other: Bill) => one.kind === other.kind && sameId(one.id, other.id)

function forget(paid: Bill) {
  for (const [wish, bill] of bills.entries()) if (isSameBill(bill, paid)) bills.delete(wish)
}

function askForBill({ id, kind, fields }: Bill): Promise<PrepayReply> {
  const { url = () => apiTable.OrderPrepay, method = 'POST' } = kindOf(kind)
  return request(url(id), fields, method)
}

const isNothingLeft = (reply?: Envelope) => reply?.errno === NOTHING_LEFT_TO_PAY

const isPaid = (bill: Bill) =>
  kindOf(bill.kind).isPaid?.(bill) ?? verdictOf(askForBill(bill)).then(isNothingLeft)

/** Whether the platform has the money for an order of which it tells nothing else. */
export const isOrderPaid = (id: PayableId) =>
  isPaid({ id, kind: 'order', fields: { orderId: id, payType: 'APP' }, sum: 0 })

const LONGEST_PAUSE = 30_000

/**
 * Payment apps can lose the word that they took the money: the server alone knows. Until it answers nothing is
 * called paid or failed.
 */
async function hasArrived(ask: () => Promise<boolean>): Promise<boolean> {
  const { userId } = session.user
  let isTold = false
  for (let pause = 1000; session.user.userId === userId; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
    const answer = await ask().catch(() => undefined)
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

const isToPayAnyway = () =>
  ask(
    unconfirmed(),
    inLanguage(
      '您之前的一笔付款尚未得到平台确认，请勿重复付款。仍要继续付款吗？',
      'The platform has not confirmed what you paid before. Please do not pay for it again. Pay now all the same?',
    ),
    { confirmText: inLanguage('继续付款', 'Pay'), cancelText: later() },
  )

function tellPaid({ kind, sum }: Bill) {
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
    for (const [wish, bill] of unheard()) {
      const answer = await isPaid(bill).catch(() => undefined)
      if (session.token !== token) return
      if (answer) forget(bill)
      // the money can still be on its way
      else if (answer === false && serverNow() - bill.openAt! > HEARSAY)
        bills.set(wish, { ...bill, openAt: 0 })
      if (answer && !bill.isTaken) await tellPaid(bill)
    }
    if (!unheard().length) break
    await wait(pause)
  }
  hearing = undefined
}

/** Nobody pays twice because the end of an earlier payment is not known: it is asked for first. */
async function isClear(key: string): Promise<boolean> {
  for (const [wish, bill] of unheard()) {
    const answer = bill.isTaken ? false : await isPaid(bill).catch(() => undefined)
    if (answer === undefined && !(await isToPayAnyway())) return false
    // the same wish goes on, and hears by itself that nothing is left to pay
    if (!answer || wish === key) continue
    forget(bill)
    await tellPaid(bill)
    return false
  }
  return true
}

/** Orders that are on their way: who wishes for the same hears the same. */
const ordering = new Map<string, Promise<Ordered>>()

const isSameSum = (one: Amount, other: Amount) => toCents(one) === toCents(other)

const changed = (price?: Amount): Ordered => ({
  errno: CHANGED,
  errmsg:
    price === undefined
      ? inLanguage('已售出或下架', 'it is sold or taken down')
      : isUnknown(price)
        ? inLanguage('暂无报价', 'its price is not known')
        : inLanguage('价格已变化，请确认', 'the price has changed'),
  data: 0,
})

/** A good answer without what it should bring is none. */
const BROKEN = { errno: 500, data: 0 }

/** Has it ordered at the price that the user has read, and at no other: an order takes whatever is asked by then. */
async function place<Wish>(
  { shown, priceNow, order }: Payer<Wish>,
  wish: Wish,
  isHere: () => boolean,
): Promise<Ordered> {
  const price = await priceNow(wish)
  if (price === undefined || !isSameSum(price, shown)) return changed(price)
  if (!order) return { errno: 0, data: wish as PayableId }
  // nothing is ordered for who has gone meanwhile
  const reply = isHere() ? await order(wish) : changed(price)
  return reply.errno === 0 && !reply.data ? BROKEN : reply
}

function refusedBy(reason?: ReturnType<typeof refusalOf>): Ordered | undefined {
  return reason?.errno ? { errno: reason.errno, errmsg: reason.reason, data: 0 } : undefined
}

/** Who has to sign in anew goes nowhere else: the next tap pays. */
const stay = (reply: Envelope | undefined, outcome: Outcome) =>
  reply?.errno === NOT_SIGNED_IN ? undefined : outcome

/** The road of every payment: price, order, prepay call, payment app, outcome. */
export async function pay<Wish>(payer: Payer<Wish>, wish: Wish): Promise<Outcome> {
  const { kind, shown, priceNow, order, more, ordersOnce, way, loading } = payer
  const { idField, due, isPaid: isHeld } = kindOf(kind)
  const isHere = onThisPage()
  // orders of goods have a list of their own, to be paid or cancelled there: each tap makes a new one
  const isNew = kind === 'order' && !ordersOnce && Date.now()
  const { userId } = session.user
  // what was ordered at another price is another wish
  const key = JSON.stringify([userId, kind, wish, toCents(shown), isNew])
  if (!(await isClear(ordersOnce ? '' : key))) return
  if (loading) kdqLoadShow(loading)
  const uncover = () => loading && kdqLoadHide()

  const known = bills.get(key)
  const waiting = !order || ordersOnce || known?.isTaken ? undefined : known
  let id = waiting?.id ?? (wish as PayableId)
  let sum = shown
  const refuse = (reply?: Envelope) => {
    uncover()
    const outcome = payer.refused ? payer.refused(id, reply) : sayRefusal(reply)
    // only what is in the order list by now is paid from there
    return order && isNew ? outcome : stay(reply, outcome)
  }
  const turnDown = (reply?: Ordered) => {
    if (!order) return refuse(reply)
    uncover()
    if (reply?.errno === CHANGED && !isHere()) return
    return stay(reply, payer.notOrdered ? payer.notOrdered(reply) : sayRefusal(reply))
  }
  if (!waiting) {
    const placed = ordering.get(key) ?? place(payer, wish, isHere)
    ordering.set(key, placed)
    const reply = await placed.catch(refusedBy)
    ordering.delete(key)
    if (order && reply && isNothingLeft(reply)) {
      uncover()
      return payer.paid(reply.data, true)
    }
    if (reply?.errno !== 0) return turnDown(reply)
    id = reply.data
    sum = reply.agreed ?? shown
    // it can have become dearer on the way
    const asked = order && due && (await inTime(due(id)).catch(() => undefined))
    if (asked === 0) {
      uncover()
      return payer.paid(id, true)
    }
    if (asked !== undefined && !isSameSum(asked, sum)) return refuse(changed(asked))
  }
  const fields = idField ? { payPlatform: way, [idField]: id, payType: 'APP', ...more } : {}
  const bill: Bill = { id, kind, fields, sum, userId }
  const isTwice = unheard().some(([, other]) => other.isTaken && isSameBill(other, bill))
  if (!isTwice) bills.set(key, bill)

  const reply = isHere() ? await askForBill(bill).catch(() => undefined) : undefined
  const isSettled = isNothingLeft(reply)
  const isBill = !isSettled && (reply?.errno === 0 || Boolean(way && reply?.success))
  // where no order tells its sum, the bill is drawn up between two questions for the price
  const after = isBill && !due ? await inTime(priceNow(wish)).catch(() => undefined) : undefined
  if (after !== undefined && !isSameSum(after, sum)) {
    if (!isTwice) bills.delete(key)
    return turnDown(changed(after))
  }
  uncover()
  if (!isSettled && !isHere()) return payer.left?.(id)
  if (!isSettled && !isBill) {
    if (isVerdict(reply)) forget(bill)
    // closed since it was ordered
    if (isVerdict(reply) && waiting) return pay(payer, wish)
    return refuse(reply)
  }
  if (!isSettled && !(way === 'ali' ? reply?.body : reply?.data)) return refuse(BROKEN)
  // what costs nothing opens no payment app
  if (!isSettled && !toCents(sum)) return refuse(changed(sum))
  if (!isSettled && isTwice && !(await isToPayAnyway())) return
  followed.add(key)
  const opened = { ...bill, openAt: serverNow() }
  bills.set(key, opened)
  const isTaken = !isSettled && (await byUser(payIn[way ?? 'wx'](reply!)))
  const isArrived = isSettled || isTaken || (await hasArrived(() => isPaid(opened)))
  if (isArrived || isNew) forget(bill)
  else bills.set(key, bill)
  // a deposit is told by other means
  if (isTaken && !isHeld) bills.set(key, { ...opened, isTaken })
  followed.delete(key)
  if (!isArrived && !isHere() && payer.left) return payer.left(id)
  if (!isArrived) return payer.failed ? payer.failed(id) : toast('支付失败')
  const leave = payer.paid(id, isSettled)
  if (leave && !isHere()) void tellPaid(bill)
  return leave
}

/** Payments of a page, one at a time. */
export function usePayment() {
  const submit = useSubmit()
  return {
    get busy(): boolean {
      return submit.busy
    },
    pay: <Wish>(payer: Payer<Wish>, wish: Wish) => submit.run(() => pay(payer, wish)),
  }
}

const lastTaps = new Map<string, number>()

/** False while the last accepted tap of this kind of page is younger than `ms`. */
export function tapGuard(kind: string, ms = 5000): boolean {
  const now = Date.now()
  const age = now - (lastTaps.get(kind) ?? -Infinity)
  // a clock that was put back must not lock the button
  if (age >= 0 && age < ms) return false
  lastTaps.set(kind, now)
  return true
}

/** After a tap that has led to nothing the next one counts at once. */
export const freeTap = (kind: string) => void lastTaps.delete(kind)
