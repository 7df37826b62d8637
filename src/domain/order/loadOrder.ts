import { apiTable } from '@/utils/apiTable'
import { directCall, granted } from '@/utils/request'
import { session } from '@/utils/session'

interface Query {
  orderId?: string
  /** In place of the signed-in user's. */
  token?: string
}

export const loadOrder = ({ orderId, token }: Query) =>
  granted(directCall(apiTable.OrderDetail, { orderId }, token || session.token, 'GET'))
