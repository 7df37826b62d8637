import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, ignoreServerError, request, requestWithToken } from '@/utils/request'
import {
  OrderStatus,
  OrderType,
  type DetailLine,
  type FullOrder,
  type Order,
  type OrderDetail,
} from './records'
import { fetchAllOrders, ShowType } from './fetchOrders'

interface Query {
  orderId?: string | number
  /** Session token of the order's owner, if that isn't the signed-in user. */
  token?: string
}

/**
 * Fetches an order without `isEarnestMoneyOrder`, which only the order list contains. `loadOrder` adds that field.
 */
export const fetchOrder = ({ orderId, token }: Query): Promise<OrderDetail> =>
  dataOrThrow(
    token
      ? requestWithToken(apiTable.OrderDetail, { orderId }, token, 'GET')
      : request(apiTable.OrderDetail, { orderId }),
  )

/** Fetches the amount that has to be paid now for an existing order. */
export const fetchOrderPrice = async (orderId: string | number) =>
  (await fetchOrder({ orderId })).orderInfo.actualPrice

export async function loadOrder(query: Query): Promise<OrderDetail & { orderInfo: Order }> {
  const { orderInfo, ...otherFields } = await fetchOrder(query)
  const { id, status, orderType, orderPrice, actualPrice } = orderInfo
  // If the amount due is lower than the price, it is either a deposit or a discounted price. Only the order
  // list tells which, in the field `isEarnestMoneyOrder`.
  const isReduced = orderType !== OrderType.points && actualPrice < orderPrice
  const orders = isReduced
    ? await fetchAllOrders(ShowType.all, query.token).catch((reason) =>
        // the buyer can pay an order without knowing this, because the amount due is the same in both cases
        status === OrderStatus.unpaid ? ignoreServerError(reason) : Promise.reject(reason),
      )
    : undefined
  const summary = orders?.find((order) => order.id === id)
  return {
    ...otherFields,
    orderInfo: { ...orderInfo, isEarnestMoneyOrder: isReduced ? summary?.isEarnestMoneyOrder : false },
  }
}

/** Loads an order, and returns it with the same field names as in the order list. */
export async function loadFullOrder(query: Query): Promise<FullOrder<DetailLine>> {
  const { orderInfo, orderGoods: goodsList, moneyRecord } = await loadOrder(query)
  return { ...orderInfo, goodsList, moneyRecord }
}
