import { apiTable } from '@/utils/apiTable'
import { requestWithToken, dataOrThrow, request } from '@/utils/request'
import { OrderType, type DetailLine, type FullOrder, type Order, type OrderDetail } from './records'
import { allRows, ShowType } from './rows'

interface Query {
  orderId?: string | number
  /** In place of the signed-in user's. */
  token?: string
}

/** The order alone, without what only the list tells of it. */
export const askOrder = ({ orderId, token }: Query): Promise<OrderDetail> =>
  dataOrThrow(
    token
      ? requestWithToken(apiTable.OrderDetail, { orderId }, token, 'GET')
      : request(apiTable.OrderDetail, { orderId }),
  )

/** What an order costs that is there already. */
export const orderPrice = async (orderId: string | number) =>
  (await askOrder({ orderId })).orderInfo.actualPrice

export async function loadOrder(query: Query): Promise<OrderDetail & { orderInfo: Order }> {
  const { orderInfo, ...more } = await askOrder(query)
  const { id, orderType, orderPrice, actualPrice } = orderInfo
  // less is asked than it costs: a deposit, or what a coupon, a guest or a group saves
  const isLess = orderType !== OrderType.points && actualPrice < orderPrice
  const row = isLess ? (await allRows(ShowType.all, query.token)).find((row) => row.id === id) : undefined
  return { ...more, orderInfo: { ...orderInfo, isEarnestMoneyOrder: row?.isEarnestMoneyOrder ?? false } }
}

/** The same as a row of the list has it. */
export async function loadFullOrder(query: Query): Promise<FullOrder<DetailLine>> {
  const { orderInfo, orderGoods: goodsList, moneyRecord } = await loadOrder(query)
  return { ...orderInfo, goodsList, moneyRecord }
}
