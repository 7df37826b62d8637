import { openPage } from '@/app/openPage'
import { centsText, subtract, type Amount } from '@/utils/money'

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
