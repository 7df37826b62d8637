import { localized } from '@/app/language'
import { createOrderKind, type PaymentKind } from '@/domain/payment/kinds'
import { apiPath } from '@/utils/apiTable'
import { request } from '@/utils/request'

export const wonCardPaymentKind = createOrderKind(
  'wonCard',
  () => localized('我参与的转售拍卖', 'My card auctions'),
  'orderCardId',
)

/** Error code of the server if the user has already paid the deposit. */
export const DEPOSIT_PAID = 906

export const cardDepositPaymentKind: PaymentKind = {
  name: 'cardDeposit',
  getPageToCheck: () => localized('藏卡保证金', 'Deposits'),
  requestPrepay: (id) => request(apiPath('depositPay', id), {}, 'POST'),
  paidErrno: DEPOSIT_PAID,
  hasNoOrder: true,
}
