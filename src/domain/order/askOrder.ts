import { apiTable } from '@/utils/apiTable'
import { dataOf, directCall } from '@/utils/request'
import { session } from '@/utils/session'
import type { OrderDetail } from './records'

/** The order as the server has it; `token` in place of the signed-in user's. Nothing when it could not be had. */
export const askOrder = (orderId: string, token?: string): Promise<OrderDetail | undefined> =>
  dataOf(directCall(apiTable.OrderDetail, { orderId }, token || session.token, 'GET'))
