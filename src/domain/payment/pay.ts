import { inLanguage } from '@/app/language'
import { onThisPage } from '@/app/onThisPage'
import { sendOnce } from '@/app/sendOnce'
import { useSubmit } from '@/app/submit'
import { requestPayment } from '@/platform/payment'
import { apiTable, type Endpoint } from '@/utils/apiTable'
import { ask, kdqLoadHide, kdqLoadShow, notice, toast } from '@/utils/feedback'
import { byUser, inTime } from '@/utils/patience'
import { pollUntil, wait } from '@/utils/poll'
import { reasonOf, request, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'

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
  /** When the app was started that opened the payment app, as long as nobody knows how that ended. */
  openSince?: number
}

const started = Date.now()

/** Ordered and not paid yet, also by an app that was closed since: who wishes for the same again pays this. */
const bills = stored<Bill>('bills')

function forget(id: PayableId) {
  for (const [wish, bill] of bills.entries()) if (bill.id === id) bills.delete(wish)
}

const askForBill = ({ url, fields, method }: Bill): Promise<PrepayReply> => request(url, fields, method)

const isNothingLeft = (reply?: Envelope) => reply?.errno === NOTHING_LEFT_TO_PAY

const LONGEST_PAUSE = 30_000

/**
 * Payment apps can lose the word that they took the money: the server alone knows. Until it answers nothing is
 * called paid or failed.
 */
async function hasArrived(ask: () => Promise<boolean>): Promise<boolean> {
  const { token } = session
  let isTold = false
  for (let pause = 1000; session.token === token; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
    const answer = await inTime(ask()).catch(() => undefined)
    if (answer !== undefined) return answer
    if (!isTold && (await isToAskAgain())) continue
    isTold = true
    await wait(pause)
  }
  // what somebody else has paid is nobody's business
  return new Promise(() => {})
}

const isToAskAgain = () =>
  ask(
    inLanguage('付款结果确认中', 'Payment not confirmed yet'),
    inLanguage(
      '暂时无法向平台查询这笔付款，请勿重复付款。有结果后会立即告知您。',
      'The platform cannot be asked about this payment now. Please do not pay again. You will be told as soon as it is known.',
    ),
    {
      confirmText: inLanguage('再查一次', 'Ask again'),
      cancelText: inLanguage('稍后', 'Later'),
    },
  )

const tellPaid = () =>
  notice(
    inLanguage('付款成功', 'Payment successful'),
    inLanguage('您刚才的付款已经完成。', 'What you paid just now has arrived.'),
  )

/** Tells of payments that nobody had heard of when the app was closed. */
export async function hearOfPayments() {
  for (const [wish, bill] of bills.entries()) {
    if (!bill.openSince || bill.openSince === started) continue
    let answer: Envelope | undefined
    const ask = async () => (answer = await askForBill(bill))
    // the money can still be on its way
    const isPaid = await pollUntil(ask, isNothingLeft, { every: 3000 })
    if (isPaid) bills.delete(wish)
    else if (answer) bills.set(wish, { ...bill, openSince: undefined })
    if (isPaid) await tellPaid()
  }
}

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
  if (loading) kdqLoadShow(loading)
  const uncover = () => loading && kdqLoadHide()

  // orders of goods have a list of their own, to be paid or cancelled there: each tap makes a new one
  const isNew = idField === 'orderId' && !ordersOnce && Date.now()
  const key = JSON.stringify([session.user.userId, idField ?? url, wish, isNew])
  const waiting = ordersOnce ? undefined : bills.get(key)
  let id = waiting?.id ?? (wish as PayableId)
  if (order && !waiting) {
    const reply = await sendOnce({ key, send: () => order(wish) }).catch(() => undefined)
    if (reply?.errno !== 0 || !reply.data) {
      uncover()
      if (reply && isNothingLeft(reply)) return payer.paid(reply.data, true)
      return payer.notOrdered ? payer.notOrdered(reply) : toast(reasonOf(reply))
    }
    id = reply.data
  }
  const fields = idField ? { payPlatform: way, [idField]: id, payType: 'APP', ...more } : {}
  const bill: Bill = { id, url, method, fields }
  bills.set(key, bill)

  const reply = isHere() ? await askForBill(bill).catch(() => undefined) : undefined
  uncover()
  const isSettled = isNothingLeft(reply)
  if (!isSettled && !isHere()) return payer.left?.(id)
  if (!isSettled && reply?.errno !== 0 && !(way && reply?.success)) {
    if (reply) forget(id)
    // closed since it was ordered
    if (reply && waiting) return pay(payer, wish)
    return payer.refused ? payer.refused(id, reply) : toast(reasonOf(reply))
  }
  bills.set(key, { ...bill, openSince: started })
  const isPaid =
    isSettled ||
    (await byUser(payIn[way ?? 'wx'](reply!))) ||
    (await hasArrived(payer.isPaid ?? (() => askForBill(bill).then(isNothingLeft))))
  if (isPaid || isNew) forget(id)
  else bills.set(key, bill)
  if (!isPaid && !isHere() && payer.left) return payer.left(id)
  if (!isPaid) return payer.failed ? payer.failed(id) : toast('支付失败')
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
