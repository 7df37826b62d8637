import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { request, type Envelope } from '@/utils/request'

export type PayWay = 'wx' | 'ali'

/** The one id field that says what is paid. */
export type PayId = Partial<
  Record<
    | 'orderId'
    | 'couponOrderId'
    | 'seriesOrderId'
    | 'boxRecordId'
    | 'vrRoomOrderId'
    | 'orderGiftId'
    | 'orderCardId'
    | 'goodsId'
    | 'takeId',
    string | number
  >
>

interface PayParams {
  appId: string
  partnerId: string
  prepayId: string
  packageValue: string
  nonceStr: string
  timeStamp: string
  sign: string
}

interface PrepayReply extends Envelope<PayParams> {
  success?: boolean
  body?: string
}

export type PayOutcome =
  | { outcome: 'paid' | 'failed' }
  /** The server opened no payment; without a reply there is no `errmsg`. */
  | { outcome: 'refused'; errno?: number; errmsg?: string }

const NOTHING_LEFT_TO_PAY = 734

const wxOrder = (params: PayParams) => ({
  appid: params.appId,
  partnerid: params.partnerId,
  prepayid: params.prepayId,
  package: params.packageValue,
  noncestr: params.nonceStr,
  timestamp: params.timeStamp,
  sign: params.sign,
})

/**
 * The road of every payment: prepay call, payment app, outcome.
 * `way` only on pages that offer the choice; `prepared` runs between prepay reply and payment app,
 * which stays closed when it returns false: the user has left meanwhile.
 */
export async function pay(
  id: PayId,
  {
    way,
    url = apiTable.OrderPrepay,
    prepared,
  }: { way?: PayWay; url?: string; prepared?: () => boolean | void } = {},
): Promise<PayOutcome> {
  let reply: PrepayReply
  try {
    reply = await request<PayParams>(url, { payPlatform: way, ...id, payType: 'APP' }, 'POST')
  } catch {
    return { outcome: 'refused' }
  }
  if (reply.errno === NOTHING_LEFT_TO_PAY) return { outcome: 'paid' }
  if (reply.errno !== 0 && !(way && reply.success)) {
    return { outcome: 'refused', errno: reply.errno, errmsg: reply.errmsg }
  }
  if (prepared?.() === false) return { outcome: 'failed' }
  const paid =
    way === 'ali'
      ? await requestPayment('alipay', reply.body ?? '')
      : await requestPayment('wxpay', wxOrder(reply.data))
  return { outcome: paid ? 'paid' : 'failed' }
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
