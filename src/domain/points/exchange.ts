import { sendOnce } from '@/app/sendOnce'
import { loadOrders } from '@/domain/order/lists'
import { OrderType } from '@/domain/order/records'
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
export const exchange = (wish: ExchangeWish) =>
  sendOnce({
    key: ['exchange', wish.goodsId],
    send: () => request(apiTable.pointsExchange, { ...wish }, 'POST'),
    async look() {
      const { rows } = await loadOrders({ showType: 0 }, 1)
      const isThis = (line: { goodsId: number }) => line.goodsId === wish.goodsId
      return rows
        .filter(({ orderType, goodsList }) => orderType === OrderType.points && goodsList.some(isThis))
        .map(({ id }) => id)
    },
  })
