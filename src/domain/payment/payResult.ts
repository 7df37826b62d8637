import { inLanguage } from '@/app/language'
import { openPage, type Query } from '@/app/openPage'
import { ask, toast } from '@/utils/feedback'
import { isVerdict, reasonOf } from '@/utils/request'
import type { PaymentFlow } from './pay'

/** Replaces the paying page with the result page, which reads the outcome from the order. */
export const openPayResult = (orderId?: number | string, opened?: () => void) =>
  openPage('/pages/payResult/payResult', { orderId }, 'replace', opened)

const orderList = '/culCreation/pages/allOrder/allOrder'
const tellFree = () => toast(inLanguage('订单已提交，无需付款', 'Ordered. There is nothing to pay'), 4000)

/** Common part of the payment flows for shop orders: each outcome opens the result page. */
export const shopOrder = {
  kind: 'order',
  // the reply to a free order may lack its id
  onPaid: (id) => () => (id ? openPayResult(id) : openPage(orderList, {}, 'replace', tellFree)),
  onFailed: (id) => () => openPayResult(id),
  onPrepayFailed: (id, reply) => () => openPayResult(id, () => isVerdict(reply) && toast(reasonOf(reply))),
} satisfies Partial<PaymentFlow>

/** Tells a user who has left the page that the order was placed and can be paid from the order list. */
export async function tellOrdered(list: Query = { tab: 1 }) {
  const isPaying = await ask(
    inLanguage('订单已提交', 'Order placed'),
    inLanguage('订单正在等待付款，请尽快支付。', 'It is waiting to be paid.'),
    { confirmText: inLanguage('去付款', 'Pay'), cancelText: inLanguage('稍后', 'Later') },
  )
  if (isPaying) openPage(orderList, list)
}
