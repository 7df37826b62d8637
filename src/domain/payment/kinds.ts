/**
 * Each kind of payment defines how to request a payment, and how to find out whether the payment has arrived.
 *
 * Before each payment, a "prepay" request returns the signed data with which the payment app opens. The server has no
 * endpoint for the status of a payment. Each kind therefore looks up what was paid for, such as the order, and checks
 * whether it is paid.
 */
import { apiTable } from '@/utils/apiTable'
import { request, type ApiReply } from '@/utils/request'

/** Id of what is paid for: usually an order, otherwise a product or a request, such as an appraisal. */
export type PayableId = string | number

/** Signed order data for WeChat Pay. */
export interface PayParams {
  appId: string
  partnerId: string
  prepayId: string
  packageValue: string
  nonceStr: string
  timeStamp: string
  sign: string
}

/** `data` contains the order data for WeChat Pay. Replies for Alipay use the other fields instead. */
export interface PrepayReply extends ApiReply<PayParams> {
  /** Whether the request was successful. In replies for Alipay, `errno` doesn't show this. */
  success?: boolean
  /** Signed order data for Alipay. */
  body?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    OrderPrepay: PayParams
    AuctionPrepayDeposit: PayParams
    depositPay: PayParams
    appraisalPrepay: PayParams
  }
}

export interface PaymentKind {
  /** Distinguishes payments of different kinds with the same id in the phone's storage. */
  name: string
  /** Title of the page where users can check whether they have paid. */
  getPageToCheck: () => string
  requestPrepay: (id: PayableId, params?: Record<string, unknown>) => Promise<PrepayReply>
  /** Error code of the prepay request if the payment has arrived; `NOTHING_LEFT_TO_PAY` by default. */
  paidErrno?: number
  /**
   * Whether the server has received this payment; `undefined` if its reply doesn't show this. Without this function,
   * the app sends another prepay request: its error code shows whether the payment has arrived.
   */
  isPaid?: (id: PayableId) => Promise<boolean | undefined>
  /**
   * Whether the payment is made without an order. Each prepay request then starts a new payment at the current price, and
   * the payment app can't notice that the user has already paid.
   */
  hasNoOrder?: boolean
  /**
   * Whether each tap places a new order. Needed if the user can cancel an order on another page, but the server still
   * accepts payments for it.
   */
  needsNewOrder?: boolean
}

/** Error code of the prepay request if the order is free or already paid. */
export const NOTHING_LEFT_TO_PAY = 734

/** Returns a function that requests the payment of an order. `idField` is the parameter with the id of the order. */
export const createPrepayRequest =
  (idField: string, defaultParams: object = { payType: 'APP' }): PaymentKind['requestPrepay'] =>
  (id, params) =>
    request(apiTable.OrderPrepay, { [idField]: id, ...defaultParams, ...params }, 'POST')

/** Creates the kind of payment for orders that aren't in the order list. */
export const createOrderKind = (
  name: string,
  getPageToCheck: () => string,
  ...prepayOptions: Parameters<typeof createPrepayRequest>
): PaymentKind => ({ name, getPageToCheck, requestPrepay: createPrepayRequest(...prepayOptions) })
