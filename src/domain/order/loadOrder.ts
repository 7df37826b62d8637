import { apiTable } from '@/utils/apiTable'
import { directCall, granted, request } from '@/utils/request'
import type { FullOrder } from './records'

interface Query {
  orderId?: string | number
  /** In place of the signed-in user's. */
  token?: string
}

export const loadOrder = ({ orderId, token }: Query) =>
  granted(
    token
      ? directCall(apiTable.OrderDetail, { orderId }, token, 'GET')
      : request(apiTable.OrderDetail, { orderId }),
  )

/** The same as a row of the list has it. */
export async function loadFullOrder(query: Query): Promise<FullOrder> {
  const { orderInfo, orderGoods: goodsList, moneyRecord } = await loadOrder(query)
  return { ...orderInfo, goodsList, moneyRecord }
}
