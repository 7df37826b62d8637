import { inLanguage } from '@/app/language'
import { onThisPage } from '@/app/onThisPage'
import { useSubmit } from '@/app/submit'
import { needSignIn } from '@/domain/account/gate'
import { requestPayment } from '@/platform/payment'
import { apiTable, type Endpoint } from '@/utils/apiTable'
import { ask, kdqLoadHide, kdqLoadShow, notice, toast } from '@/utils/feedback'
import { sameId } from '@/utils/ids'
import { byUser, inTime } from '@/utils/patience'
import { wait } from '@/utils/poll'
import { isVerdict, reasonOf, request, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import { HEARSAY } from './justPaid'

export type PayWay = 'wx' | 'ali'

export type PayableId = string | number

/** What an outcome returns moves the user on, and happens only while the page is on screen. */
type Outcome = void | (() => void)

/** One kind of payment: how the thing is ordered, under which id it is paid, what the outcomes mean. */
export interface Payer<Wish = PayableId> {
  /** Has the wish ordered and answers with the id to pay. Without it the wish is that id. */
  order?: (wish: Wish) => Promise<Envelope<PayableId>>
  /** The one field of the payment's call that says what is paid; nothing where its address does. */
  idField?:
    | 'orderId'
    | 'couponOrderId'
    | 'seriesOrderId'
    | 'boxRecordId'
    | 'vrRoomOrderId'
    | 'orderGiftId'
    | 'orderCardId'
    | 'goodsId'
    | 'takeId'
    | 'id'
  /** Deposits and appraisals are not paid where all orders are. */
  url?: Endpoint<PayParams>
  method?: 'GET' | 'POST'
  /** What the payment's call says beside the id, or in place of its `payType`. */
  more?: Record<string, unknown>
  /** `order` itself takes up what has been ordered before; a second call waits for the answer to the first. */
  ordersOnce?: boolean
  /** Only where the user chooses how to pay. */
  way?: PayWay
  /** Covers the page until the payment app opens. */
  loading?: string
  /** Whether the server has the money, where a second prepay call does not tell. Rejects while it can't be asked. */
  isPaid?: () => Promise<boolean>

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

interface PayParams {
  appId: string
  partnerId: string
  prepayId: string
  packageValue: string
  nonceStr: string
  timeStamp: string
  sign: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    OrderPrepay: PayParams
    AuctionPrepayDeposit: PayParams
    depositPay: PayParams
    appraisalPrepay: PayParams
  }
}

interface PrepayReply extends Envelope<PayParams> {
  success?: boolean
  body?: string
}

/** Errno of an order that costs nothing (any more). */
export const NOTHING_LEFT_TO_PAY = 734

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
interface Bill {
  id: PayableId
  url: string
  method: 'GET' | 'POST'
  fields: Record<string, unknown>
  idField?: string
  userId?: number
  /** When the payment app was opened, as long as the platform has not said how that ended. */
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

const isSameBill = (one: Bill, other: Bill) =>
  sameId(one.id, other.id) && one.url === other.url && one.idField === other.idField

function forget(paid: Bill) {
  for (const [wish, bill] of bills.entries()) if (isSameBill(bill, paid)) bills.delete(wish)
}

const askForBill = ({ url, fields, method }: Bill): Promise<PrepayReply> => request(url, fields, method)

const isNothingLeft = (reply?: Envelope) => reply?.errno === NOTHING_LEFT_TO_PAY

/** The platform's word on a payment. Rejects as long as it says nothing about it. */
export async function verdictOf<Data>(question: Promise<Envelope<Data>>): Promise<Envelope<Data>> {
  const reply = await inTime(question)
  return isVerdict(reply) ? reply : Promise.reject(reply)
}
const isPaid = (bill: Bill) => verdictOf(askForBill(bill)).then(isNothingLeft)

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

const tellPaid = () =>
  notice(
    inLanguage('付款成功', 'Payment successful'),
    inLanguage('您刚才的付款已经完成。', 'What you paid just now has arrived.'),
  )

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
      else if (answer === false && Date.now() - bill.openAt! > HEARSAY)
        bills.set(wish, { ...bill, openAt: 0 })
      if (answer && !bill.isTaken) await tellPaid()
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
    await tellPaid()
    return false
  }
  return true
}

/** Orders that are on their way: who wishes for the same hears the same. */
const ordering = new Map<string, Promise<Envelope<PayableId>>>()

/** The road of every payment: order, prepay call, payment app, outcome. */
export async function pay<Wish>(payer: Payer<Wish>, wish: Wish): Promise<Outcome> {
  const {
    order,
    idField,
    url = apiTable.OrderPrepay,
    method = 'POST',
    more,
    ordersOnce,
    way,
    loading,
  } = payer
  const isHere = onThisPage()
  // orders of goods have a list of their own, to be paid or cancelled there: each tap makes a new one
  const isNew = idField === 'orderId' && !ordersOnce && Date.now()
  const { userId } = session.user
  const key = JSON.stringify([userId, idField ?? url, wish, isNew])
  if (!(await isClear(ordersOnce ? '' : key))) return
  if (loading) kdqLoadShow(loading)
  const uncover = () => loading && kdqLoadHide()

  const known = bills.get(key)
  const waiting = ordersOnce || known?.isTaken ? undefined : known
  let id = waiting?.id ?? (wish as PayableId)
  if (order && !waiting) {
    const placed = ordering.get(key) ?? order(wish)
    ordering.set(key, placed)
    const reply = await placed.catch(() => undefined)
    ordering.delete(key)
    if (reply?.errno !== 0 || !reply.data) {
      uncover()
      if (reply && isNothingLeft(reply)) return payer.paid(reply.data, true)
      return payer.notOrdered ? payer.notOrdered(reply) : toast(reasonOf(reply))
    }
    id = reply.data
  }
  const fields = idField ? { payPlatform: way, [idField]: id, payType: 'APP', ...more } : {}
  const bill: Bill = { id, url, method, fields, idField, userId }
  const isTwice = unheard().some(([, other]) => other.isTaken && isSameBill(other, bill))
  if (!isTwice) bills.set(key, bill)

  const reply = isHere() ? await askForBill(bill).catch(() => undefined) : undefined
  uncover()
  const isSettled = isNothingLeft(reply)
  if (!isSettled && !isHere()) return payer.left?.(id)
  if (!isSettled && reply?.errno !== 0 && !(way && reply?.success)) {
    if (isVerdict(reply)) forget(bill)
    // closed since it was ordered
    if (isVerdict(reply) && waiting) return pay(payer, wish)
    return payer.refused ? payer.refused(id, reply) : toast(reasonOf(reply))
  }
  if (!isSettled && isTwice && !(await isToPayAnyway())) return
  followed.add(key)
  const openAt = Date.now()
  bills.set(key, { ...bill, openAt })
  const isTaken = !isSettled && (await byUser(payIn[way ?? 'wx'](reply!)))
  const isArrived = isSettled || isTaken || (await hasArrived(payer.isPaid ?? (() => isPaid(bill))))
  if (isArrived || isNew) forget(bill)
  else bills.set(key, bill)
  // a deposit is told by other means
  if (isTaken && !payer.isPaid) bills.set(key, { ...bill, openAt, isTaken })
  followed.delete(key)
  if (!isArrived && !isHere() && payer.left) return payer.left(id)
  if (!isArrived) return payer.failed ? payer.failed(id) : toast('支付失败')
  const leave = payer.paid(id, isSettled)
  if (leave && !isHere()) void tellPaid()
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
