import { apiTable } from '@/utils/apiTable'
import { sameId } from '@/utils/ids'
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

/** The order that the goods were bought in, while they have no comment. */
export async function loadUncommented({ orderId, valueId }: { orderId?: string; valueId?: string }) {
  const order = await loadFullOrder({ orderId })
  const line = order.goodsList.find(({ id, goodsId }) => sameId(id, valueId) || sameId(goodsId, valueId))
  return line && !line.comment ? order : undefined
}
