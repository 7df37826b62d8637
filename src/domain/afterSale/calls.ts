import type { OrderRow } from '@/domain/order/records'
import { apiPath, apiTable } from '@/utils/apiTable'
import { sameId } from '@/utils/ids'
import { granted, request } from '@/utils/request'
import { RefundStatus } from './records'

export const loadRefund = ({ orderId = '' }: { orderId?: string }) =>
  granted(request(apiPath('refundOrderDetail', orderId)))

const ALL = 5
const WAITS_FOR_BUYER = 6

const applications = async (showType: number): Promise<OrderRow[]> =>
  (await granted(request(apiTable.OrderList, { showType, page: 1, size: 1000 }))).data

/** How far the application for an order is by now; nothing when there is none. */
export const refundStatusOf = async (orderId: number) =>
  (await applications(ALL))
    .filter(({ id }) => sameId(id, orderId))
    .flatMap(({ refundStatus }) => refundStatus ?? [])

/** The order whose merchant waits for a word about the way back, by its application; nothing once it was sent. */
export const loadAgreed = async ({ id }: { id?: string }): Promise<OrderRow | undefined> =>
  (await applications(WAITS_FOR_BUYER)).find(
    ({ refundId, refundStatus }) => sameId(refundId, id) && refundStatus === RefundStatus.agreed,
  )
