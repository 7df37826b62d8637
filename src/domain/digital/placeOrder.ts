import { addOnce } from '@/app/sendOnce'
import { timeLeft } from '@/domain/order/face'
import { DigitalTab, loadDigital } from '@/domain/order/lists'
import { localized } from '@/app/language'
import { inFlightState, paymentForOrder } from '@/domain/payment/pendingPayments'
import { apiTable } from '@/utils/apiTable'
import { showConfirm } from '@/utils/feedback'
import { isSameId } from '@/utils/ids'
import { formatYuan } from '@/utils/price'
import { roundToCents } from '@/utils/money'
import { withTimeout } from '@/utils/timeouts'
import { request, type ApiReply } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import type { PayRecord } from './deal'
import type { Signature } from './signature'

export type DigitalWish = Omit<PayRecord, 'goodsPrice'> & {
  /** What the buyer sees and pays. */
  goodsPrice: number | string
  couponId: number[]
}

/** The buyer's order of a piece that still waits for its money. */
async function waitingOrder(goodsId: number) {
  const { rows } = await loadDigital({ tab: DigitalTab.unpaid }, 1)
  return rows.find((row) => isSameId(row.goodsId, goodsId) && timeLeft(row.order!, serverNow()))?.order
}

/** The newest orders of the digital section, paid or not. */
async function newestOrders() {
  const tabs = [DigitalTab.unpaid, DigitalTab.works].map((tab) => loadDigital({ tab }, 1))
  return (await Promise.all(tabs)).flatMap(({ rows }) =>
    rows.map(({ order, goodsId }) => ({ id: order!.id, addTime: order!.addTime, goodsId })),
  )
}

const submit = addOnce({
  kind: 'digital order',
  send: (wish: DigitalWish & Signature) => request(apiTable.submitDigitalTrading, { ...wish }, 'POST'),
  fetchRows: newestOrders,
  requestKey: ({ goodsId }) => [goodsId],
  rowKey: ({ goodsId }) => [goodsId],
  isUnique: true,
  refusalIsFinal: true,
})

/** By goods: how the order was signed that may still wait. */
const signed = new Map<number, string>()

/**
 * Orders a digital piece, signed by its buyer. One that is ordered and not paid yet is taken up again, never ordered a
 * second time.
 */
export async function placeDigital(
  wish: DigitalWish,
  { source, password }: Signature,
): Promise<ApiReply<number> & { agreedPrice?: number }> {
  const signature = JSON.stringify([session.user.userId, source, password])
  const waiting = await withTimeout(waitingOrder(wish.goodsId)).catch(() =>
    Promise.reject('nothing was sent'),
  )
  if (waiting) {
    const { id, actualPrice } = waiting
    const isSame = actualPrice === roundToCents(wish.goodsPrice) && signed.get(wish.goodsId) === signature
    if (isSame || (await isTakenUp(id, actualPrice))) return { errno: 0, data: id, agreedPrice: actualPrice }
    const cancelled = await request(apiTable.OrderCancel, { orderId: id, cancelReason: '其他' }, 'POST')
    if (cancelled.errno !== 0) return { ...cancelled, data: 0 }
  }
  signed.set(wish.goodsId, signature)
  const { data, found, ...reply } = await submit({ ...wish, source, password })
  return { ...reply, data: found?.id ?? (data as { orderId: number } | undefined)?.orderId ?? 0 }
}

/** Who orders anew gives up money that is on its way. */
const mayBePaid = () =>
  localized(
    '如果您刚才已为该订单付款，请勿重新下单。',
    ' If you have just paid for that order, please do not order anew.',
  )

const isTakenUp = (id: number, price: number) =>
  showConfirm(
    localized('待付款订单', 'Unpaid order'),
    localized(
      `您已订购该藏品，应付${formatYuan(price)}，私人签名以该订单为准。继续付款，还是按现在的价格和签名重新下单？`,
      `You have ordered this piece already, for ${formatYuan(price)}, with the signature of then. Pay for that order, or order anew as it is now?`,
    ) + (inFlightState(paymentForOrder(id)) ? mayBePaid() : ''),
    { confirmText: localized('继续付款', 'Pay'), cancelText: localized('重新下单', 'Anew') },
  )
