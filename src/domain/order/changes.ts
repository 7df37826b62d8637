import { setOnce } from '@/app/sendOnce'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import { isCancelled } from './face'
import { askOrder } from './loadOrder'
import { OrderStatus, type OrderHead } from './records'

/** Whatever becomes of the answer: the order itself says whether it has changed. */
const change = (url: string, orderId: number, more: object, isDone: (order: OrderHead) => boolean) =>
  setOnce(request(url, { orderId, ...more }, 'POST'), async () =>
    isDone((await askOrder({ orderId })).orderInfo),
  )

export const sendCancel = (orderId: number, cancelReason?: string) =>
  change(apiTable.OrderCancel, orderId, { cancelReason }, isCancelled)

export const sendReceipt = (orderId: number) =>
  change(apiTable.OrderConfirm, orderId, {}, ({ status }) => status === OrderStatus.received)
