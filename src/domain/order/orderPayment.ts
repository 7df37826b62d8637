import { localized } from '@/app/language'
import { openPage, type Query } from '@/app/openPage'
import { showConfirm, showToast } from '@/utils/feedback'
import { add } from '@/utils/money'
import { isDefinitiveReply, getErrorMessage } from '@/utils/request'
import { findAttempt, saveAttempt } from '@/domain/payment/attempts'
import { createPrepayRequest, type PayableId, type PaymentKind } from '@/domain/payment/kinds'
import type { PaymentFlow } from '@/domain/payment/pay'
import { fetchOrder, fetchOrderPrice, loadOrder } from './loadOrder'
import type { OrderDetail } from './records'
import { hasBeenPaid, hasKnownStatus, isCancelled } from './view'

/** Error code, defined by the app: of several orders that are paid together, only some are paid or cancelled. */
export const PARTLY_PAID = -1

/**
 * Loads an order with `load`. The server has no details for the common id of several orders, so these orders are returned
 * as one with the total amount. Rejects if only some of them are paid or cancelled.
 */
async function loadCombinedOrder<Detail extends OrderDetail>(
  orderId: PayableId,
  load: (query: { orderId: PayableId }) => Promise<Detail>,
): Promise<Detail> {
  const { orderIds = [orderId] } = findAttempt(orderPaymentKind, orderId) ?? {}
  const details = await Promise.all(orderIds.map((id) => load({ orderId: id })))
  // the sellers ship at different times, so the statuses of paid orders can differ
  const states = details.map(({ orderInfo }) =>
    isCancelled(orderInfo) ? 'cancelled' : hasBeenPaid(orderInfo),
  )
  if (new Set(states).size > 1)
    throw {
      errno: PARTLY_PAID,
      reason: localized('部分订单已付款或取消', 'Some of the orders are paid or cancelled'),
      isSignedOut: false,
    }
  const actualPrice = add(...details.map(({ orderInfo }) => orderInfo.actualPrice))
  return { ...details[0], orderInfo: { ...details[0].orderInfo, actualPrice } }
}

/** Loads an order, or the orders of several sellers that are paid together. */
export const loadPayableOrder = ({ orderId = '' }: { orderId?: PayableId }) =>
  loadCombinedOrder(orderId, loadOrder)

/** Payment for the orders in the order list. Other purchases, such as museum rooms, have their own kinds of payment. */
export const orderPaymentKind: PaymentKind = {
  name: 'order',
  getPageToCheck: () => localized('我的订单', 'My orders'),
  requestPrepay: createPrepayRequest('orderId'),
  async isPaid(orderId) {
    const { orderInfo } = await loadCombinedOrder(orderId, fetchOrder)
    return hasKnownStatus(orderInfo) ? hasBeenPaid(orderInfo) : undefined
  },
}

/** Replaces the current page with the result page, which loads the order to show the outcome. */
export const openPayResult = (orderId?: number | string, onOpened?: () => void) =>
  openPage('/pages/payResult/payResult', { orderId }, 'replace', onOpened)

const orderListPage = '/culCreation/pages/allOrder/allOrder'
const showFreeOrderToast = () =>
  showToast(localized('订单已提交，无需付款', 'Order placed. No payment is needed'), 4000)

/** Handlers that the payment flows for shop orders share. Outcomes usually open the result page. */
export const shopOrderFlow = {
  kind: orderPaymentKind,
  fetchAmountDue: fetchOrderPrice,
  // for a free order, the server may return no id, so the order list opens instead of the result page
  onPaid: (id) => () => (id ? openPayResult(id) : openPage(orderListPage, {}, 'replace', showFreeOrderToast)),
  onFailed: (id) => () => openPayResult(id),
  onUnconfirmed: (id) => () => openPayResult(id),
  onPrepayFailed(id, reply) {
    // if the result page can't load the order, this record is the evidence that nothing was paid
    saveAttempt(orderPaymentKind, id, {})
    return () => openPayResult(id, () => isDefinitiveReply(reply) && showToast(getErrorMessage(reply)))
  },
} satisfies Partial<PaymentFlow>

/**
 * Dialog for users who have left the checkout after the order was placed, but before the payment app opened. Offers to
 * open the order list.
 */
export async function showUnpaidOrderDialog(listQuery: Query = { tab: 1 }) {
  const opensOrderList = await showConfirm(
    localized('订单已提交', 'Order placed'),
    localized('订单正在等待付款，请尽快支付。', 'Your order is awaiting payment.'),
    { confirmText: localized('去付款', 'Pay'), cancelText: localized('稍后', 'Later') },
  )
  if (opensOrderList) openPage(orderListPage, listQuery)
}
