import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { request } from '@/utils/request'
import { loadFullOrder } from './loadOrder'

interface Comment {
  /** The line of the order, or its goods. */
  orderGoodsId: number
  content: string
  star: number
  picUrls: string[]
}

export const postComment = ({ picUrls, ...comment }: Comment) =>
  request(apiTable.OrderComment, { ...comment, hasPicture: picUrls.length > 0, picUrls }, 'POST')

interface Query {
  orderId?: string
  /** The line of the order, or its goods; nothing: the first line that has no comment. */
  valueId?: string | number
}

/** The order and its line that the buyer comments on; nothing once there is none. */
export async function loadUncommented({ orderId, valueId }: Query) {
  const order = await loadFullOrder({ orderId })
  const line = order.goodsList.find(
    ({ id, goodsId, comment }) =>
      !comment && (!valueId || isSameId(id, valueId) || isSameId(goodsId, valueId)),
  )
  return line && { order, line }
}
