import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'

interface Comment {
  /** The line of the order, or its goods. */
  orderGoodsId: number
  content: string
  star: number
  picUrls: string[]
}

export const postComment = ({ picUrls, ...comment }: Comment) =>
  request(apiTable.OrderComment, { ...comment, hasPicture: picUrls.length > 0, picUrls }, 'POST')

/** Whether the server has a comment on it. */
export async function isCommented(orderId: string, orderGoodsId: number): Promise<boolean> {
  const { errno, data } = await request(apiTable.OrderDetail, { orderId })
  if (errno !== 0) return false
  const line = data.orderGoods.find(({ id, goodsId }) => id === orderGoodsId || goodsId === orderGoodsId)
  return Boolean(line?.comment)
}
