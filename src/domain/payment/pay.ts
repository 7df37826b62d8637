import { inLanguage } from '@/app/language'
import { onThisPage } from '@/app/onThisPage'
import { useSubmit } from '@/app/submit'
import { sayRefusal } from '@/domain/account/gate'
import { requestPayment } from '@/platform/payment'
import { kdqLoadHide, kdqLoadShow, toast } from '@/utils/feedback'
import { isUnknown, toCents, type Amount } from '@/utils/money'
import { byUser } from '@/utils/patience'
import { isVerdict, NOT_SIGNED_IN, type Envelope, type refusalOf } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import {
  askForBill,
  follow,
  forget,
  hasArrived,
  isClear,
  isNothingLeft,
  isToPayAnyway,
  known,
  letGo,
  newsWatch,
  put,
  tellPaid,
  waitingFor,
  wasPaid,
  type Bill,
  type PrepayReply,
} from './bills'
import { kindOf, type KindName, type PayableId, type PayParams } from './kinds'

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
  /** `order` itself takes up what has been ordered before. */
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

const isSameSum = (one: Amount, other: Amount) => toCents(one) === toCents(other)

function refusedBy(reason?: ReturnType<typeof refusalOf>): Ordered | undefined {
  return reason?.errno ? { errno: reason.errno, errmsg: reason.reason, data: 0 } : undefined
}

/** One tap on a button that pays. */
interface Road<Wish> {
  payer: Payer<Wish>
  wish: Wish
  /** The same for the same wish. */
  name: string
  userId?: number
  isHere: () => boolean
}

/** How a road ends. */
type End =
  | { end: 'not ordered'; reply?: Ordered }
  | { end: 'refused'; id: PayableId; reply?: Envelope }
  | { end: 'left' | 'failed'; id: PayableId }
  /** `untold`: also who has gone elsewhere is to hear of it. */
  | { end: 'paid'; id: PayableId; isSettled: boolean; untold?: Bill }
  | { end: 'put off' }

/** Orders of goods have a list of their own, to be paid or cancelled there: each tap makes a new one. */
const isListed = <Wish>({ kind, order }: Payer<Wish>) => kind === 'order' && order

/** Has it ordered at the price that the user has read, and at no other: an order takes whatever is asked by then. */
async function order<Wish>({ payer, wish, isHere }: Road<Wish>): Promise<Ordered> {
  const price = await payer.priceNow(wish)
  if (price === undefined || !isSameSum(price, payer.shown)) return changed(price)
  if (!payer.order) return { errno: 0, data: wish as PayableId }
  // nothing is ordered for who has gone meanwhile
  const reply = isHere() ? await payer.order(wish) : changed(price)
  return reply.errno === 0 && !reply.data ? BROKEN : reply
}

/** Orders that are on their way: who wishes for the same hears the same. */
const ordering = new Map<string, Promise<Ordered>>()

async function orderOnce<Wish>(road: Road<Wish>): Promise<Ordered | undefined> {
  const ordered = ordering.get(road.name) ?? order(road)
  ordering.set(road.name, ordered)
  const reply = await ordered.catch(refusedBy)
  ordering.delete(road.name)
  return reply
}

const turnDown = <Wish>({ payer, wish }: Road<Wish>, reply?: Ordered): End =>
  payer.order ? { end: 'not ordered', reply } : { end: 'refused', id: wish as PayableId, reply }

/** It can have become dearer on the way. Nobody pays while the platform does not answer; some prices it never tells. */
async function recheck(sum: Amount, price: Promise<Amount>): Promise<{ reply?: Ordered } | undefined> {
  try {
    const now = await price
    return now === undefined || isSameSum(now, sum) ? undefined : { reply: changed(now) }
  } catch (reason) {
    const reply = refusedBy(reason as ReturnType<typeof refusalOf>)
    return isVerdict(reply) ? undefined : { reply }
  }
}

function billOf<Wish>({ payer, wish, name, userId }: Road<Wish>, id: PayableId, sum: Amount): Bill {
  const { kind, way, more } = payer
  const { idField, thing = () => id } = kindOf(kind)
  const fields = idField ? { payPlatform: way, [idField]: id, payType: 'APP', ...more } : {}
  return { state: 'ordered', kind, id, sum, fields, thing: thing(wish), userId, wish: name }
}

/** Has the wish ordered, unless it is the number of an order. */
async function place<Wish>(road: Road<Wish>): Promise<Bill | End> {
  const { kind, order, shown } = road.payer
  const reply = await orderOnce(road)
  if (order && reply && isNothingLeft(reply)) {
    forget(billOf(road, reply.data, shown))
    return { end: 'paid', id: reply.data, isSettled: true }
  }
  if (reply?.errno !== 0) return turnDown(road, reply)
  const { data: id, agreed: sum = shown } = reply
  const { due } = kindOf(kind)
  if (!order || !due) return billOf(road, id, sum)
  const price = due(id)
  const fault = await recheck(sum, price)
  if ((await price.catch(() => undefined)) === 0) return { end: 'paid', id, isSettled: true }
  return fault ? { end: 'refused', id, ...fault } : billOf(road, id, sum)
}

interface Drawn {
  bill: Bill
  reply: PrepayReply
}

/** Who has gone is told that it waits for its money, unless it has been paid from another page meanwhile. */
function leftWith(bill: Bill): End {
  const { state } = known(bill) ?? {}
  return state === 'ordered' || state === 'denied' ? { end: 'left', id: bill.id } : { end: 'put off' }
}

/** Lets nobody pay another sum than was shown, or nothing. */
async function check<Wish>(road: Road<Wish>, { bill, reply }: Drawn): Promise<Drawn | End> {
  const { payer, wish, isHere } = road
  const { id, sum } = bill
  // where no order tells its sum, the bill is drawn up between two questions for the price
  const fault = kindOf(payer.kind).due ? undefined : await recheck(sum, payer.priceNow(wish))
  if (fault?.reply?.errno === CHANGED) {
    letGo(bill)
    return turnDown(road, fault.reply)
  }
  if (!isHere()) return leftWith(bill)
  if (fault) return { end: 'refused', id, ...fault }
  if (!(payer.way === 'ali' ? reply.body : reply.data)) return { end: 'refused', id, reply: BROKEN }
  return { bill, reply }
}

/** Has a bill drawn up for the payment app, of what was ordered before or is now. */
async function draw<Wish>(road: Road<Wish>): Promise<Drawn | End> {
  const { order, way } = road.payer
  const waiting = order && waitingFor(road.name)
  const bill = waiting ? billOf(road, waiting.id, waiting.sum) : await place(road)
  if ('end' in bill) return bill
  const { id } = bill
  // of an earlier payment for it there can still be something to hear
  if ((known(bill)?.state ?? 'ordered') === 'ordered') put(bill)

  const reply = road.isHere() ? await askForBill(bill).catch(() => undefined) : undefined
  if (reply && (reply.errno === 0 || (way && reply.success))) return check(road, { bill, reply })
  // neither as long as nobody says it
  const isPaid = isNothingLeft(reply) || (isVerdict(reply) ? await wasPaid(bill) : undefined)
  if (isPaid) {
    forget(bill)
    return { end: 'paid', id, isSettled: true, untold: bill }
  }
  const isClosed = isPaid === false
  if (isClosed) letGo(bill)
  if (!road.isHere()) return leftWith(bill)
  return isClosed && waiting ? draw(road) : { end: 'refused', id, reply }
}

/** Hands the bill to the payment app, and hears from there or from the platform how that ended. */
async function hand({ bill, reply }: Drawn, way: PayWay = 'wx'): Promise<End> {
  const { id } = bill
  const wasTaken = known(bill)?.state === 'taken'
  if (wasTaken && !(await isToPayAnyway())) return { end: 'put off' }
  const open = put(bill, { state: 'open', openAt: serverNow() })
  return follow(open, async () => {
    const isTaken = await byUser(payIn[way](reply))
    // who comes back hears of it
    if (session.user.userId !== bill.userId) return { end: 'put off' }
    const isPaid = isTaken || (await hasArrived(open))
    const untold = known(open)
    // another page can have opened it again, and tells how that ends
    if (!isTaken && (untold || !isPaid) && untold?.openAt !== open.openAt) return { end: 'put off' }
    if (!isPaid) {
      put(open, { state: wasTaken ? 'taken' : 'denied' })
      return { end: 'failed', id }
    }
    if (isTaken) put(open, { state: 'taken' })
    else forget(open)
    return { end: 'paid', id, isSettled: false, untold }
  })
}

/** Who has to sign in anew goes nowhere else: the next tap pays. */
const stay = (reply: Envelope | undefined, outcome: Outcome) =>
  reply?.errno === NOT_SIGNED_IN ? undefined : outcome

function tell<Wish>({ payer, isHere, userId }: Road<Wish>, end: End): Outcome {
  const { failed = () => toast('支付失败'), refused = (_, reply) => sayRefusal(reply) } = payer
  const { paid, left, notOrdered = sayRefusal } = payer
  // nobody hears what became of somebody else's wish
  if (session.user.userId && session.user.userId !== userId) return
  switch (end.end) {
    case 'not ordered':
      if (end.reply?.errno === CHANGED && !isHere()) return
      return stay(end.reply, notOrdered(end.reply))
    case 'refused': {
      const outcome = refused(end.id, end.reply)
      // only what is in the order list by now is paid from there
      return isListed(payer) ? outcome : stay(end.reply, outcome)
    }
    case 'left':
      return left?.(end.id)
    case 'failed':
      return !isHere() && left ? left(end.id) : failed(end.id)
    case 'paid': {
      const leave = paid(end.id, end.isSettled)
      if (leave && end.untold && !isHere()) void tellPaid(end.untold)
      return leave
    }
  }
}

async function covered<End>(title: string | undefined, work: Promise<End>): Promise<End> {
  if (!title) return work
  kdqLoadShow(title)
  return work.finally(kdqLoadHide)
}

/** The road of every payment: earlier ones, price, order, bill, payment app, outcome. */
export async function pay<Wish>(payer: Payer<Wish>, wish: Wish): Promise<Outcome> {
  const { kind, shown, ordersOnce, way, loading } = payer
  const { userId } = session.user
  // what was ordered at another price is another wish, and so is each tap where nothing is taken up from before
  const tappedAt = (ordersOnce || isListed(payer)) && Date.now()
  const name = JSON.stringify([userId, kind, wish, toCents(shown), tappedAt])
  const road: Road<Wish> = { payer, wish, name, userId, isHere: onThisPage() }
  const hasNews = newsWatch()

  if (!(await isClear())) return
  const drawn = await covered(loading, draw(road))
  if ('end' in drawn) return tell(road, drawn)
  // it can be what the user is about to pay
  if (!hasNews()) return tell(road, await hand(drawn, way))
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
