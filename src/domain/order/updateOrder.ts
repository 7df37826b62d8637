import { setOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { isCancelled } from './view'
import { fetchOrder } from './loadOrder'
import { OrderStatus, type OrderBase } from './records'

/**
 * Changes an order. If the reply is lost, the order is loaded, and `isDone` checks whether it was changed.
 */
const updateOrder = (url: string, orderId: number, fields: object, isDone: (order: OrderBase) => boolean) =>
  setOnce(request(url, { orderId, ...fields }, 'POST'), async () =>
    isDone((await fetchOrder({ orderId })).orderInfo),
  )

export const cancelOrder = (orderId: number, cancelReason?: string) =>
  updateOrder(apiTable.OrderCancel, orderId, { cancelReason }, isCancelled)

export const confirmReceipt = (orderId: number) =>
  updateOrder(apiTable.OrderConfirm, orderId, {}, ({ status }) => status === OrderStatus.received)
