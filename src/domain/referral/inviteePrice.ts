import { apiPath, apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'

/** Whether the user was invited and therefore pays reduced prices; `undefined` if the server didn't answer. */
export async function checkInvitee(): Promise<boolean | undefined> {
  const reply = await request(apiTable.UserIndex).catch(() => undefined)
  return reply && reply.errno === 0 && Boolean(reply.data.couponUser)
}

/** Whether all these products are discounted for invited users; `undefined` if the server didn't answer. */
export async function checkInviteeOffer(goodsIds: readonly number[]): Promise<boolean | undefined> {
  const replies = await Promise.all(
    goodsIds.map((id) => request(apiPath('usableGoods', id)).catch(() => undefined)),
  )
  if (replies.includes(undefined)) return undefined
  // the endpoint returns true for products that are excluded from the discount
  return replies.length > 0 && replies.every((reply) => reply?.errno === 0 && !reply.data)
}

/** Whether the user gets the reduced price for invited users; `undefined` if the server didn't answer. */
export async function checkInviteePrice(goodsId: number): Promise<boolean | undefined> {
  const isReduced = checkInviteeOffer([goodsId])
  return (await checkInvitee()) && isReduced
}
