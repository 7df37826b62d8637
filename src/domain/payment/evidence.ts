/** How the app finds out whether a payment has arrived, and what the user reads if that is unknown. */
import { localized } from '@/app/language'
import { showAlert, showConfirm } from '@/utils/feedback'
import { wait } from '@/utils/poll'
import { isDefinitiveReply, toApiError } from '@/utils/request'
import { TIMED_OUT, withTimeout } from '@/utils/timeouts'
import { NOTHING_LEFT_TO_PAY, type PayableId, type PaymentKind, type PrepayReply } from './kinds'

/** Whether the reply to a prepay request shows that the payment has already arrived. */
export const showsPayment = (
  reply: PrepayReply | undefined,
  { paidErrno = NOTHING_LEFT_TO_PAY }: PaymentKind,
) => reply?.errno === paidErrno

/**
 * Whether the server has received the payment; `undefined` if its reply doesn't show this. Rejects if the server is busy
 * or doesn't reply.
 */
export async function fetchPaymentStatus(kind: PaymentKind, id: PayableId): Promise<boolean | undefined> {
  if (kind.isPaid) return kind.isPaid(id)
  const reply = await kind.requestPrepay(id)
  if (!isDefinitiveReply(reply)) throw toApiError(reply)
  return reply.errno === 0 ? false : showsPayment(reply, kind) || undefined
}

/** Asks a second time if there is no reply in time, because the first reply may be lost. Accepts both, however late. */
export function fetchPaymentStatusWithRetry(kind: PaymentKind, id: PayableId): Promise<boolean | undefined> {
  const status = fetchPaymentStatus(kind, id)
  return withTimeout(status).catch((reason) =>
    reason === TIMED_OUT ? Promise.race([status, fetchPaymentStatus(kind, id)]) : Promise.reject(reason),
  )
}

/** Also resolves with `undefined` if the server is busy or doesn't reply in time. */
export const tryFetchPaymentStatus = (kind: PaymentKind, id: PayableId) =>
  withTimeout(fetchPaymentStatus(kind, id)).catch(() => undefined)

/**
 * Checks the outcome after the payment app has reported no success. Asks the server twice, because users can close the
 * payment app a moment before the server learns of their payment.
 */
export const checkOutcome = async (kind: PaymentKind, id: PayableId) =>
  (await tryFetchPaymentStatus(kind, id)) || (await wait(2000).then(() => tryFetchPaymentStatus(kind, id)))

export function showUnconfirmedAlert({ getPageToCheck }: PaymentKind) {
  const page = getPageToCheck()
  return showAlert(
    localized('付款尚未确认', 'Payment not confirmed yet'),
    localized(
      `如果您已付款，请稍后在“${page}”中查看结果，暂勿重复付款。`,
      `If you have paid, you will soon find the result in “${page}”. Please do not pay again until then.`,
    ),
  )
}

export const showEarlierPaymentAlert = () =>
  showAlert(
    localized('上次的付款已到账', 'Your earlier payment has arrived'),
    localized(
      '这次没有重复付款。如需再次购买，请重新下单。',
      'You have not paid again. If you want to buy another one, please place a new order.',
    ),
  )

export const confirmPayAgain = () =>
  showConfirm(
    localized('付款尚未确认', 'Payment not confirmed yet'),
    localized(
      '您之前为此发起的付款可能仍会到账。仍要继续付款吗？',
      'An earlier payment for this may still arrive. Do you want to pay anyway?',
    ),
    { confirmText: localized('继续付款', 'Pay'), cancelText: localized('稍后', 'Later') },
  )
