import type { OrderSummary } from '@/domain/order/records'
import { fetchAllOrders, ShowType } from '@/domain/order/fetchOrders'
import { RefundStatus } from '@/domain/order/refundStatus'
import { apiPath } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { withTimeout } from '@/utils/timeouts'
import { dataOrThrow, request } from '@/utils/request'
import type { RefundRecord } from './records'

export const loadRefund = ({ orderId = '' }: { orderId?: string }) =>
  dataOrThrow(request(apiPath('refundOrderDetail', orderId)))

/** The status of an order's refund request; `undefined` if there is none or the status could not be loaded. */
export const fetchRefundStatus = (orderId: string) =>
  withTimeout(loadRefund({ orderId })).then(
    ({ status }) => status,
    () => undefined,
  )

type SubmittedRefundRequest = Pick<RefundRecord, 'refundReason' | 'refundDetail'> & {
  orderId: number
  /** Amount in yuan, as a number or as the text that the user has typed. */
  refundMoney: unknown
}

/** Whether the server has stored this refund request, and not just an earlier request for the same order. */
export async function isRefundRequested({
  orderId,
  refundReason,
  refundDetail,
  refundMoney,
}: SubmittedRefundRequest): Promise<boolean> {
  const order = (await fetchAllOrders(ShowType.refundRequests)).find(({ id }) => id === orderId)
  if (order?.refundStatus !== RefundStatus.requested) return false
  const storedRequest = await loadRefund({ orderId: String(orderId) })
  return (
    storedRequest.refundReason === refundReason &&
    storedRequest.refundDetail === refundDetail &&
    storedRequest.refundMoney === Number(refundMoney)
  )
}

/**
 * Finds the order whose approved refund request has this id. Returns `undefined` if the buyer has already sent the
 * return details.
 */
export const loadApprovedOrder = async ({ id }: { id?: string }): Promise<OrderSummary | undefined> =>
  (await fetchAllOrders(ShowType.waitingForBuyer)).find(
    ({ refundId, refundStatus }) => isSameId(refundId, id) && refundStatus === RefundStatus.approved,
  )
