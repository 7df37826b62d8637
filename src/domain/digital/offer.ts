import { checkInviteeOffer } from '@/domain/checkout/placeOrder'
import type { ProductDetails } from '@/domain/product/detail/details'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** Whether the user was invited and therefore pays reduced prices. */
async function isInvitee(): Promise<boolean> {
  const { errno, data } = await request(apiTable.UserIndex)
  return errno === 0 && Boolean(data.couponUser)
}

/** A collectible for sale, and whether the user gets the reduced price for invitees. */
export type Offer = ProductDetails & { hasInviteePrice: boolean }

export async function fetchOffer({ goodsId }: { goodsId: number | string }): Promise<Offer> {
  const [details, isInvited, isReducedForInvitees] = await Promise.all([
    dataOrThrow(request(apiTable.GoodsDetail, { id: goodsId })),
    isInvitee(),
    checkInviteeOffer([Number(goodsId)]),
  ])
  if (isReducedForInvitees === undefined) throw 'the invitee price is unknown'
  return { ...details, hasInviteePrice: isInvited && isReducedForInvitees }
}
