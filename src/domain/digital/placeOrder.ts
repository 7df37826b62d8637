import { addOnce, preloadRows } from '@/app/sendOnce'
import { getPaymentTimeLeft } from '@/domain/order/view'
import { localized } from '@/app/language'
import { orderKind } from '@/domain/order/orderPayment'
import { findAttempt, mayStillArrive } from '@/domain/payment/attempts'
import { askServer } from '@/domain/payment/evidence'
import { NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import { apiTable } from '@/utils/apiTable'
import { showConfirm } from '@/utils/feedback'
import { isSameId } from '@/utils/ids'
import { formatYuan } from '@/utils/price'
import { roundToCents } from '@/utils/money'
import { withTimeout } from '@/utils/timeouts'
import { request, type ApiReply } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import type { CheckoutItem } from './checkoutPrice'
import { DigitalTab, loadDigitalPurchases } from './purchases'
import type { Signature } from './signature'

export type CollectibleOrder = Omit<CheckoutItem, 'goodsPrice'> & {
  /** The final price displayed to the buyer. */
  goodsPrice: number | string
  couponId: number[]
}

/** Finds an unpaid order for the collectible whose payment deadline has not passed yet. */
async function findUnpaidOrder(goodsId: number) {
  const { rows } = await loadDigitalPurchases({ tab: DigitalTab.unpaid }, 1)
  return rows.find(
    (purchase) => isSameId(purchase.goodsId, goodsId) && getPaymentTimeLeft(purchase.order!, serverNow()),
  )?.order
}

/** The latest orders of the digital mall, paid and unpaid. */
async function fetchLatestOrders() {
  const pageRequests = [DigitalTab.unpaid, DigitalTab.works].map((tab) => loadDigitalPurchases({ tab }, 1))
  return (await Promise.all(pageRequests)).flatMap(({ rows }) =>
    rows.map(({ order, goodsId }) => ({ id: order!.id, addTime: order!.addTime, goodsId })),
  )
}

/**
 * Finds an order for the collectible that the server has received the money for, although the payment seemed unfinished
 * on this phone, for example because the app was closed.
 */
async function findOverlookedPaidOrder(
  goodsId: number,
  orders: readonly Awaited<ReturnType<typeof fetchLatestOrders>>[number][],
) {
  for (const order of orders) {
    const { openedAt, outcome } = findAttempt(orderKind, order.id) ?? {}
    const isOutcomeKnown = !openedAt || outcome === 'paid' || outcome === 'reported'
    if (isOutcomeKnown || !isSameId(order.goodsId, goodsId)) continue
    if (await askServer(orderKind, order.id)) return order
  }
  return undefined
}

const submitOrderOnce = addOnce({
  kind: 'digital order',
  send: (order: CollectibleOrder & Signature) => request(apiTable.submitDigitalTrading, { ...order }, 'POST'),
  fetchRows: fetchLatestOrders,
  requestKey: ({ goodsId }) => [goodsId],
  rowKey: ({ goodsId }) => [goodsId],
  isUnique: true,
  isRejectionFinal: true,
})

/**
 * The private texts (see `Signature`) in the latest orders, by product id. They show whether an unpaid order contains
 * the text that the buyer has entered now.
 */
const sentSignatures = new Map<number, string>()

/**
 * Places an order for a collectible, to which the buyer may attach a private text (see `Signature`). A buyer can have
 * only one unpaid order for a collectible. If there is one already, the buyer chooses whether to pay for it or to
 * replace it.
 */
export async function placeCollectibleOrder(
  order: CollectibleOrder,
  { source, password }: Signature,
): Promise<ApiReply<number> & { agreedPrice?: number }> {
  const signature = JSON.stringify([session.user.userId, source, password])
  const latestOrders = preloadRows(fetchLatestOrders)
  const unpaidOrder = await withTimeout(findUnpaidOrder(order.goodsId)).catch(() =>
    Promise.reject('nothing was sent'),
  )
  if (unpaidOrder) {
    const { id, actualPrice } = unpaidOrder
    const hasSameTerms =
      actualPrice === roundToCents(order.goodsPrice) && sentSignatures.get(order.goodsId) === signature
    if (hasSameTerms || (await confirmPayingUnpaidOrder(id, actualPrice)))
      return { errno: 0, data: id, agreedPrice: actualPrice }
    const cancelReply = await request(apiTable.OrderCancel, { orderId: id, cancelReason: '其他' }, 'POST')
    if (cancelReply.errno !== 0) return { ...cancelReply, data: 0 }
  }
  const paidOrder = await findOverlookedPaidOrder(order.goodsId, (await latestOrders.rows) ?? [])
  if (paidOrder) return { errno: NOTHING_LEFT_TO_PAY, data: paidOrder.id }
  sentSignatures.set(order.goodsId, signature)
  const { data, found, ...reply } = await submitOrderOnce(
    { ...order, source, password },
    unpaidOrder ? undefined : latestOrders,
  )
  return { ...reply, data: found?.id ?? (data as { orderId: number } | undefined)?.orderId ?? 0 }
}

/** Warns buyers who may have paid for the unpaid order already, because the money would not count for a new order. */
const getDoublePaymentWarning = () =>
  localized(
    '如果您刚才已为该订单付款，请勿重新下单。',
    ' If you have just paid for that order, please do not place a new one.',
  )

const confirmPayingUnpaidOrder = (id: number, price: number) =>
  showConfirm(
    localized('待付款订单', 'Unpaid order'),
    localized(
      `您已订购该藏品，应付${formatYuan(price)}，私人签名以该订单为准。继续付款，还是按现在的价格和签名重新下单？`,
      `You already have an unpaid order for this collectible, for ${formatYuan(price)} and with the signature entered then. Pay for that order, or place a new one with the current price and signature?`,
    ) + (mayStillArrive(orderKind, id) ? getDoublePaymentWarning() : ''),
    { confirmText: localized('继续付款', 'Pay'), cancelText: localized('重新下单', 'Order again') },
  )
