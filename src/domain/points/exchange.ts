import { addOnce } from '@/app/sendOnce'
import { OrderType } from '@/domain/order/records'
import { fetchAllOrders, ShowType } from '@/domain/order/fetchOrders'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'

/** An order of a product that is paid with points. */
export interface ExchangeRequest {
  goodsId: number
  /** Id of the variant. */
  productId: number
  /** Quantity. */
  number: number
  addressId: number
  /** Note for the seller. */
  message: string
  /** Price in points per item. */
  points: number
  /** The part of the total price that is paid in yuan. */
  money: number
}

/**
 * Buys a product with points and resolves with the order id. If the reply is lost and the user tries again, the product
 * is still bought only once.
 */
export const exchangePoints = addOnce({
  kind: 'exchange',
  send: (fields: ExchangeRequest) => request(apiTable.pointsExchange, { ...fields }, 'POST'),
  fetchRows: () => fetchAllOrders(ShowType.all),
  requestKey: ({ goodsId, number }) => [OrderType.points, [[goodsId, number]]],
  rowKey: ({ orderType, goodsList }) => [
    orderType,
    goodsList.map(({ goodsId, number }) => [goodsId, number]),
  ],
})
