import { addOnce } from '@/app/sendOnce'
import { OrderType } from '@/domain/order/records'
import { fetchAllOrders, ShowType } from '@/domain/order/fetchOrders'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'

export interface ExchangeRequest {
  goodsId: number
  productId: number
  number: number
  addressId: number
  message: string
  /** Price in points per item. */
  points: number
  /** The part of the total price that is paid in yuan. */
  money: number
}

/** Exchanges points for a product, at most once even if the reply is lost. Resolves with the order id. */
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
