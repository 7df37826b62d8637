import { inLanguage } from '@/app/language'
import { openPage, type Query } from '@/app/openPage'
import { ask } from '@/utils/feedback'
import { centsText, subtract, type Amount } from '@/utils/money'
import type { Payer } from './pay'

/** An order that is paid by a deposit online and the rest at the bank or on site. */
export interface Earnest {
  deposit: number
  balance: number | string
}

/** What is left to pay offline: whole yuan as they are, anything else to the cent. */
export function balanceOf(orderPrice: Amount, deposit: Amount): number | string {
  const rest = subtract(orderPrice, deposit)
  return Number.isInteger(rest) ? rest : centsText(rest)
}

/** The end of a shop order's payment, in place of the page that paid. */
export const openPayResult = (isPaid: boolean, orderId?: number | string, earnest?: Earnest) =>
  openPage(
    '/pages/payResult/payResult',
    { status: isPaid ? 1 : 0, orderId, ...(earnest && { isEarnestMoneyOrder: 1, ...earnest }) },
    'replace',
  )

/** What all payers of shop orders have in common: whatever becomes of the payment, its page says so. */
export const shopOrder = (earnest?: Earnest) =>
  ({
    idField: 'orderId',
    // with nothing left to pay it has been paid before
    paid: (id, isSettled) => () => openPayResult(true, id, isSettled ? undefined : earnest),
    failed: (id) => () => openPayResult(false, id, earnest),
    refused: (id) => () => openPayResult(false, id, earnest),
  }) satisfies Payer

/** Tells a user who is elsewhere by now that an order was made and waits in its list. */
export async function tellOrdered(list: Query = { tab: 1 }) {
  const isPaying = await ask(
    inLanguage('订单已提交', 'Order placed'),
    inLanguage('订单正在等待付款，请尽快支付。', 'It is waiting to be paid.'),
    { confirmText: inLanguage('去付款', 'Pay'), cancelText: inLanguage('稍后', 'Later') },
  )
  if (isPaying) openPage('/culCreation/pages/allOrder/allOrder', list)
}
