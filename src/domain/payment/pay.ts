import { onThisPage } from '@/app/onThisPage'
import { useSubmit } from '@/app/submit'
import { requestPayment } from '@/platform/payment'
import { apiTable, type Endpoint } from '@/utils/apiTable'
import { kdqLoadHide, kdqLoadShow, toast } from '@/utils/feedback'
import { inTime, NoAnswer } from '@/utils/patience'
import { reasonOf, request, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'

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
  /** A payment app can lose the word that it took the money: the server is asked before anything counts as failed. */
  looksAgain?: boolean

  /** `isSettled`: there was nothing left to pay. */
  paid: (id: PayableId, isSettled: boolean) => Outcome
  /** Given up in the payment app, too. */
  failed?: (id: PayableId) => Outcome
  /** There is an order, but no payment for it; without a reply the server was out of reach. */
  refused?: (id: PayableId, reply?: Envelope) => Outcome
  notOrdered?: (reply?: Envelope<PayableId>) => Outcome
  /** It was ordered, but the user has left or nobody waited any more: the payment app stays closed. */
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

/** Ordered and not paid yet: who wishes for the same again pays this, and not a second order. */
const unpaid = new Map<string, PayableId>()
let orders = 0

function forget(id: PayableId) {
  for (const [wish, waiting] of unpaid) if (waiting === id) unpaid.delete(wish)
}

/** Orders whose answer is still to come. */
const unheard = new Map<string, Promise<Envelope<PayableId>>>()

/** An answer that comes after all, when nobody waits for it any more. */
async function hearLate<Wish>(key: string, answer: Promise<Envelope<PayableId>>, payer: Payer<Wish>) {
  unheard.set(key, answer)
  const reply = await answer.catch(() => undefined)
  // who wished for the same again has waited for it
  if (unheard.get(key) !== answer) return
  unheard.delete(key)
  if (reply?.errno !== 0 || !reply.data) return
  unpaid.set(key, reply.data)
  payer.left?.(reply.data)
}

/** The road of every payment: order, prepay call, payment app, outcome. */
export async function pay<Wish>(payer: Payer<Wish>, wish: Wish): Promise<Outcome> {
  const { order, idField, url = apiTable.OrderPrepay, method = 'POST', more } = payer
  const { ordersOnce, way, loading } = payer
  const isHere = onThisPage()
  if (loading) kdqLoadShow(loading)
  const uncover = () => loading && kdqLoadHide()

  // orders of goods have a list of their own, to be paid or cancelled there: each tap makes a new one
  const isNew = idField === 'orderId' && !ordersOnce && ++orders
  const key = JSON.stringify([session.user.userId, idField, wish, isNew])
  const waiting = ordersOnce ? undefined : unpaid.get(key)
  let id = waiting ?? (wish as PayableId)
  if (order && !waiting) {
    const late = unheard.get(key)
    unheard.delete(key)
    const reply = await (late ? inTime(late) : order(wish)).catch((reason: unknown) => {
      if (reason instanceof NoAnswer) void hearLate(key, reason.answer as Promise<Envelope<PayableId>>, payer)
      return undefined
    })
    if (reply?.errno !== 0 || !reply.data) {
      uncover()
      if (reply?.errno === NOTHING_LEFT_TO_PAY) return payer.paid(reply.data, true)
      return payer.notOrdered ? payer.notOrdered(reply) : toast(reasonOf(reply))
    }
    id = reply.data
    unpaid.set(key, id)
  }

  const fields = idField ? { payPlatform: way, [idField]: id, payType: 'APP', ...more } : {}
  const bill: PrepayReply | undefined = isHere()
    ? await request(url, fields, method).catch(() => undefined)
    : undefined
  uncover()
  const isSettled = bill?.errno === NOTHING_LEFT_TO_PAY
  if (!isSettled && !isHere()) return payer.left?.(id)
  if (!isSettled && bill?.errno !== 0 && !(way && bill?.success)) {
    if (bill) forget(id)
    // closed since it was ordered
    if (bill && waiting) return pay(payer, wish)
    return payer.refused ? payer.refused(id, bill) : toast(reasonOf(bill))
  }
  const isPaid =
    isSettled ||
    (way === 'ali'
      ? await requestPayment('alipay', bill!.body ?? '')
      : await requestPayment('wxpay', wxOrder(bill!.data)))
  const hasArrived = async () =>
    payer.looksAgain &&
    (await request(url, fields, method).then(
      ({ errno }) => errno === NOTHING_LEFT_TO_PAY,
      () => false,
    ))
  if (!isPaid && !(await hasArrived())) return payer.failed ? payer.failed(id) : toast('支付失败')
  forget(id)
  return payer.paid(id, isSettled)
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
