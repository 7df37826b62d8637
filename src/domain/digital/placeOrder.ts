import { addOnce, preloadRows } from '@/app/sendOnce'
import type { OrderBase } from '@/domain/order/records'
import { getPaymentTimeLeft, hasBeenPaid } from '@/domain/order/view'
import { localized } from '@/app/language'
import { orderPaymentKind } from '@/domain/order/orderPayment'
import { findAttempt, mayStillArrive } from '@/domain/payment/attempts'
import { NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import { apiTable } from '@/utils/apiTable'
import { dailyCache } from '@/utils/dailyCache'
import { showConfirm } from '@/utils/feedback'
import { isSameId } from '@/utils/ids'
import { formatYuan } from '@/utils/price'
import { roundToCents } from '@/utils/money'
import { dataOrUndefined, ignoreServerError, request, type ApiReply } from '@/utils/request'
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

/** The latest orders of the digital mall, paid and unpaid. */
async function fetchLatestOrders() {
  const pageRequests = [DigitalTab.unpaid, DigitalTab.works].map((tab) => loadDigitalPurchases({ tab }, 1))
  return (await Promise.all(pageRequests)).flatMap(({ rows }) =>
    rows.map(({ order, goodsId }) => ({ ...order!, goodsId })),
  )
}

/** Loads the orders that `placeCollectibleOrder` needs. Called together with the price check to save a round trip. */
export const preloadLatestOrders = () => preloadRows(fetchLatestOrders)

/**
 * Whether the order is paid, but this phone never learned the outcome after it had opened the payment app, for example
 * because the app was closed.
 */
function isUnnoticedPayment(order: OrderBase): boolean {
  const { openedAt, outcome } = findAttempt(orderPaymentKind, order.id) ?? {}
  return openedAt !== undefined && outcome !== 'paid' && outcome !== 'reported' && hasBeenPaid(order)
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
 * For each product id, the private signature that the app has sent with the latest order, as one text. It shows whether
 * an unpaid order already has the signature that the buyer has entered now.
 */
const sentSignatureKeys = new Map<number, string>()

/** For each product id, the id of the latest order that this phone has placed. */
const placedOrderIds = dailyCache<number>('collectibleOrders')
const getCacheKey = (goodsId: number) => `${session.user.userId} ${goodsId}`

/**
 * Returns the buyer's latest orders for a collectible. If the server keeps failing to list them, the buyer can still
 * order. The app then only knows the latest order from this phone, which may already be paid.
 */
async function findEarlierOrders(
  goodsId: number,
  latestOrders: ReturnType<typeof preloadLatestOrders>,
): Promise<OrderBase[]> {
  const orders = await latestOrders.rows.catch(ignoreServerError)
  if (orders) return orders.filter((order) => isSameId(order.goodsId, goodsId))
  const orderId = placedOrderIds.get(getCacheKey(goodsId))
  const order = orderId && (await dataOrUndefined(request(apiTable.OrderDetail, { orderId })))
  return order ? [order.orderInfo] : []
}

/**
 * Places an order for a collectible, to which the buyer may attach a private text (see `Signature`). A buyer can have
 * only one unpaid order for a collectible. If there is one already, the buyer chooses whether to pay for it or to
 * replace it.
 */
export async function placeCollectibleOrder(
  order: CollectibleOrder,
  { source, password }: Signature,
  latestOrders = preloadLatestOrders(),
): Promise<ApiReply<number> & { agreedPrice?: number }> {
  const signatureKey = JSON.stringify([session.user.userId, source, password])
  const orders = await findEarlierOrders(order.goodsId, latestOrders)
  // an order can't be paid after its deadline
  const unpaidOrder = orders.find((order) => getPaymentTimeLeft(order, serverNow()))
  if (unpaidOrder) {
    const { id, actualPrice } = unpaidOrder
    const hasSameTerms =
      actualPrice === roundToCents(order.goodsPrice) && sentSignatureKeys.get(order.goodsId) === signatureKey
    if (hasSameTerms || (await confirmPayingUnpaidOrder(id, actualPrice)))
      return { errno: 0, data: id, agreedPrice: actualPrice }
    const cancelReply = await request(apiTable.OrderCancel, { orderId: id, cancelReason: '其他' }, 'POST')
    if (cancelReply.errno !== 0) return { ...cancelReply, data: 0 }
  }
  const alreadyPaidOrder = orders.find(isUnnoticedPayment)
  if (alreadyPaidOrder) return { errno: NOTHING_LEFT_TO_PAY, data: alreadyPaidOrder.id }
  sentSignatureKeys.set(order.goodsId, signatureKey)
  const { data, found, ...reply } = await submitOrderOnce(
    { ...order, source, password },
    unpaidOrder ? undefined : latestOrders,
  )
  const orderId = found?.id ?? (data as { orderId: number } | undefined)?.orderId ?? 0
  if (orderId) placedOrderIds.set(getCacheKey(order.goodsId), orderId)
  return { ...reply, data: orderId }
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
    ) + (mayStillArrive(orderPaymentKind, id) ? getDoublePaymentWarning() : ''),
    { confirmText: localized('继续付款', 'Pay'), cancelText: localized('重新下单', 'Order again') },
  )
