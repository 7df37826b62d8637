import { apiTable } from '@/utils/apiTable'
import type { Envelope } from '@/utils/request'
import type { OrderDetail } from './records'

/** The order as the server has it; `token` in place of the signed-in user's. Nothing when it could not be had. */
export function askOrder(orderId: string, token?: string): Promise<OrderDetail | undefined> {
  return new Promise((resolve) =>
    uni.request({
      url: apiTable.OrderDetail,
      data: { orderId },
      header: {
        'Content-Type': 'application/json',
        'X-Qvr-Token': token || uni.getStorageSync('token') || '',
      },
      success({ statusCode, data }) {
        const reply = data as Envelope<OrderDetail> | null
        resolve(statusCode === 200 && reply?.errno === 0 ? reply.data : undefined)
      },
      fail: () => resolve(undefined),
    }),
  )
}
