import { checkInviteePrice } from '@/domain/referral/inviteePrice'
import type { ProductDetails } from '@/domain/product/detail/details'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** A collectible for sale, and whether the user gets the reduced price for invitees. */
export type Offer = ProductDetails & { hasInviteePrice: boolean }

export async function fetchOffer({ goodsId }: { goodsId: number | string }): Promise<Offer> {
  const [details, hasInviteePrice] = await Promise.all([
    dataOrThrow(request(apiTable.GoodsDetail, { id: goodsId })),
    checkInviteePrice(Number(goodsId)),
  ])
  if (hasInviteePrice === undefined) throw 'the invitee price is unknown'
  return { ...details, hasInviteePrice }
}
