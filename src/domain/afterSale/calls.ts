import type { OrderRow } from '@/domain/order/records'
import { allRows, ShowType } from '@/domain/order/rows'
import { apiPath } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { withTimeout } from '@/utils/timeouts'
import { dataOrThrow, request } from '@/utils/request'
import { RefundStatus, type RefundRecord } from './records'

export const loadRefund = ({ orderId = '' }: { orderId?: string }) =>
  dataOrThrow(request(apiPath('refundOrderDetail', orderId)))

/** How far the application for an order has come; nothing without one, or while nobody says. */
export const refundStatusOf = (orderId: string) =>
  withTimeout(loadRefund({ orderId })).then(
    ({ status }) => status,
    () => undefined,
  )

/** The same of all orders, by their ids. */
export const refundStatuses = () =>
  withTimeout(allRows(ShowType.applications)).then(
    (rows) => new Map(rows.map(({ id, refundStatus }) => [id, refundStatus])),
    () => new Map<number, undefined>(),
  )

type Filed = Pick<RefundRecord, 'refundReason' | 'refundDetail'> & { orderId: number; refundMoney: unknown }

/** Whether the merchant has this application before them, and no other one for the order. */
export async function isFiled({ orderId, refundReason, refundDetail, refundMoney }: Filed): Promise<boolean> {
  const order = (await allRows(ShowType.applications)).find(({ id }) => id === orderId)
  if (order?.refundStatus !== RefundStatus.filed) return false
  const filed = await loadRefund({ orderId: String(orderId) })
  return (
    filed.refundReason === refundReason &&
    filed.refundDetail === refundDetail &&
    filed.refundMoney === Number(refundMoney)
  )
}

/** The order whose merchant waits for a word about the way back, by its application; nothing once it was sent. */
export const loadAgreed = async ({ id }: { id?: string }): Promise<OrderRow | undefined> =>
  (await allRows(ShowType.waitingForBuyer)).find(
    ({ refundId, refundStatus }) => isSameId(refundId, id) && refundStatus === RefundStatus.agreed,
  )
