import { inLanguage } from '@/app/language'
import { openPage, type Query } from '@/app/openPage'
import { ask } from '@/utils/feedback'
import { justPaid } from './justPaid'
import { loadOrder } from '@/domain/order/loadOrder'
import { toast } from '@/utils/feedback'
import { isVerdict, reasonOf } from '@/utils/request'
import type { PayableId, Payer } from './pay'

/** Orders whose money the payment app has taken. */
export const paidOrders = justPaid<number | string>('paidOrders')

/** The end of a shop order's payment, in place of the page that paid. The order itself says what it is. */
export const openPayResult = (orderId?: number | string, opened?: () => void) =>
  openPage('/pages/payResult/payResult', { orderId }, 'replace', opened)

/** What an order costs that is there already. */
export const orderPrice = async (orderId: PayableId) => (await loadOrder({ orderId })).orderInfo.actualPrice

/** What all payers of shop orders have in common: whatever becomes of the payment, its page says so. */
export const shopOrder = {
  kind: 'order',
  paid(id) {
    paidOrders.add(id)
    // an order that cost nothing may come without its number
    return () => (id ? openPayResult(id) : openPage('/culCreation/pages/allOrder/allOrder', {}, 'replace'))
  },
  failed: (id) => () => openPayResult(id),
  refused: (id, reply) => () => openPayResult(id, () => isVerdict(reply) && toast(reasonOf(reply))),
} satisfies Partial<Payer>

/** Tells a user who is elsewhere by now that an order was made and waits in its list. */
export async function tellOrdered(list: Query = { tab: 1 }) {
  const isPaying = await ask(
    inLanguage('订单已提交', 'Order placed'),
    inLanguage('订单正在等待付款，请尽快支付。', 'It is waiting to be paid.'),
    { confirmText: inLanguage('去付款', 'Pay'), cancelText: inLanguage('稍后', 'Later') },
  )
  if (isPaying) openPage('/culCreation/pages/allOrder/allOrder', list)
}
