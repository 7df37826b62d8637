import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { request } from '@/utils/request'
import { loadFullOrder } from './loadOrder'

interface Comment {
  /** Id of the order line. */
  orderGoodsId: number
  content: string
  /** Rating, from 1 to 5 stars. */
  star: number
  picUrls: string[]
}

export const postComment = ({ picUrls, ...comment }: Comment) =>
  request(apiTable.OrderComment, { ...comment, hasPicture: picUrls.length > 0, picUrls }, 'POST')

interface Query {
  orderId?: string
  /** Id of the order line or of its product. If it is missing, the first line without a review is used. */
  valueId?: string | number
}

/**
 * Loads an order and the line that the buyer wants to review. Returns `undefined` if that line already has a review.
 */
export async function loadLineToComment({ orderId, valueId }: Query) {
  const order = await loadFullOrder({ orderId })
  const line = order.goodsList.find(
    ({ id, goodsId, comment }) =>
      !comment && (!valueId || isSameId(id, valueId) || isSameId(goodsId, valueId)),
  )
  return line && { order, line }
}
