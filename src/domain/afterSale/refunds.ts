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

/**
 * Fetches the refund request of an order. Resolves with `null` if there is none, and with `undefined` if the server is
 * busy or doesn't reply.
 */
export async function findRefund(orderId: string): Promise<RefundRecord | null | undefined> {
  const reply = await withTimeout(request(apiPath('refundOrderDetail', orderId))).catch(() => undefined)
  return reply && (reply.errno === 0 ? reply.data : null)
}

type SubmittedRefundRequest = Pick<RefundRecord, 'refundReason' | 'refundDetail'> & {
  orderId: number
  /** Amount in yuan, as a number or as the text that the user has typed. */
  refundMoney: unknown
}

/** Whether the server has stored exactly this refund request. An earlier request for the same order does not count. */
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
