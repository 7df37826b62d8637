import { localized } from '@/app/language'
import { apiPath, apiTable } from '@/utils/apiTable'
import { showConfirm } from '@/utils/feedback'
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

/**
 * Whether the user gets the reduced price for invited users; `undefined` if the server didn't say whether the product is
 * discounted. If it didn't say whether the user was invited, the regular price applies, so that users can still buy.
 */
export async function checkInviteePrice(goodsId: number): Promise<boolean | undefined> {
  const isReduced = checkInviteeOffer([goodsId])
  return Boolean(await checkInvitee()) && isReduced
}

/** Asks an invited user whose reduced price could not be loaded whether to buy at the regular one. */
export const confirmRegularPrice = () =>
  showConfirm(
    localized('特邀嘉宾优惠加载失败', 'Your discount could not be loaded'),
    localized('您可以稍后重试，或按原价购买。', 'You can try again later, or pay the regular price.'),
    { confirmText: localized('按原价购买', 'Regular price'), cancelText: localized('稍后', 'Later') },
  )
