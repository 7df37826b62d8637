import { localized } from '@/app/language'
import { openPage, type Query } from '@/app/openPage'
import { showConfirm, showToast } from '@/utils/feedback'
import { isDefinitiveReply, errorMessageOf } from '@/utils/request'
import type { PaymentFlow } from './pay'

/** The end of a shop order's payment, in place of the page that paid. The order itself says what it is. */
export const openPayResult = (orderId?: number | string, opened?: () => void) =>
  openPage('/pages/payResult/payResult', { orderId }, 'replace', opened)

const orderList = '/culCreation/pages/allOrder/allOrder'
const tellFree = () => showToast(localized('订单已提交，无需付款', 'Ordered. There is nothing to pay'), 4000)

/** What all payment flows of shop orders have in common: whatever becomes of the payment, its page says so. */
export const shopOrder = {
  kind: 'order',
  // an order that cost nothing may come without its number
  onPaid: (id) => () => (id ? openPayResult(id) : openPage(orderList, {}, 'replace', tellFree)),
  onFailed: (id) => () => openPayResult(id),
  onPrepayFailed: (id, reply) => () =>
    openPayResult(id, () => isDefinitiveReply(reply) && showToast(errorMessageOf(reply))),
} satisfies Partial<PaymentFlow>

/** Tells a user who is elsewhere by now that an order was made and waits in its list. */
export async function tellOrdered(list: Query = { tab: 1 }) {
  const isPaying = await showConfirm(
    localized('订单已提交', 'Order placed'),
    localized('订单正在等待付款，请尽快支付。', 'It is waiting to be paid.'),
    { confirmText: localized('去付款', 'Pay'), cancelText: localized('稍后', 'Later') },
  )
  if (isPaying) openPage(orderList, list)
}
