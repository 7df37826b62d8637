import { apiPath } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { RefundStatus } from './records'

const ask = (orderId: string | number) => request(apiPath('refundOrderDetail', orderId))

export const loadRefund = ({ orderId = '' }: { orderId?: string }) => granted(ask(orderId))

/** How far the application for an order is by now; nothing when there is none. */
export async function refundStatusOf(orderId: number): Promise<RefundStatus | undefined> {
  const { errno, data } = await ask(orderId)
  return errno === 0 ? data.status : undefined
}
