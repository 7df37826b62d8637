import type { OrderRow } from '@/domain/order/records'
import { apiPath, apiTable } from '@/utils/apiTable'
import { sameId } from '@/utils/ids'
import { granted, request } from '@/utils/request'
import { RefundStatus } from './records'

const ask = (orderId: string | number) => request(apiPath('refundOrderDetail', orderId))

export const loadRefund = ({ orderId = '' }: { orderId?: string }) => granted(ask(orderId))

/** How far the application for an order is by now; nothing when there is none. */
export async function refundStatusOf(orderId: number): Promise<RefundStatus | undefined> {
  const { errno, data } = await ask(orderId)
  return errno === 0 ? data.status : undefined
}

const WAITS_FOR_BUYER = 6

/** The order whose merchant waits for a word about the way back, by its application; nothing once it was sent. */
export async function loadAgreed({ id }: { id?: string }): Promise<OrderRow | undefined> {
  const query = { showType: WAITS_FOR_BUYER, page: 1, size: 1000 }
  const { data } = await granted(request(apiTable.OrderList, query))
  return data.find(
    ({ refundId, refundStatus }) => sameId(refundId, id) && refundStatus === RefundStatus.agreed,
  )
}
