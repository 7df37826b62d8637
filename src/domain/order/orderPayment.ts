import { localized } from '@/app/language'
import { openPage, type Query } from '@/app/openPage'
import { showConfirm, showToast } from '@/utils/feedback'
import { isDefinitiveReply, getErrorMessage } from '@/utils/request'
import { createPrepayRequest, type PaymentKind } from '@/domain/payment/kinds'
import type { PaymentFlow } from '@/domain/payment/pay'
import { fetchOrder, fetchOrderPrice } from './loadOrder'
import { hasBeenPaid, hasKnownState } from './view'

/** Payment for an order that the order list contains. */
export const orderKind: PaymentKind = {
  name: 'order',
  getPageToCheck: () => localized('我的订单', 'My orders'),
  requestPrepay: createPrepayRequest('orderId'),
  async isPaid(orderId) {
    const { orderInfo } = await fetchOrder({ orderId })
    return hasKnownState(orderInfo) ? hasBeenPaid(orderInfo) : undefined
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
  kind: orderKind,
  fetchAmountDue: fetchOrderPrice,
  // for a free order, the server may return no id, so the order list opens instead of the result page
  onPaid: (id) => () => (id ? openPayResult(id) : openPage(orderListPage, {}, 'replace', showFreeOrderToast)),
  onFailed: (id) => () => openPayResult(id),
  onUnconfirmed: (id) => () => openPayResult(id),
  onPrepayFailed: (id, reply) => () =>
    openPayResult(id, () => isDefinitiveReply(reply) && showToast(getErrorMessage(reply))),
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
