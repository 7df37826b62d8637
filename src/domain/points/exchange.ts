import { addOnce } from '@/app/sendOnce'
import { OrderType } from '@/domain/order/records'
import { allRows, ShowType } from '@/domain/order/rows'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'

export interface ExchangeWish {
  goodsId: number
  productId: number
  number: number
  addressId: number
  message: string
  /** For one piece. */
  points: number
  /** Yuan for all of them. */
  money: number
}

/** Takes the points once, and answers with the order. */
export const exchange = addOnce({
  kind: 'exchange',
  send: (wish: ExchangeWish) => request(apiTable.pointsExchange, { ...wish }, 'POST'),
  fetchRows: () => allRows(ShowType.all),
  requestKey: ({ goodsId, number }) => [OrderType.points, [[goodsId, number]]],
  rowKey: ({ orderType, goodsList }) => [
    orderType,
    goodsList.map(({ goodsId, number }) => [goodsId, number]),
  ],
})
