import { isForGuests } from '@/domain/checkout/calls'
import type { ProductDetails } from '@/domain/product/detail/record'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

async function isGuest(): Promise<boolean> {
  const { errno, data } = await request(apiTable.UserIndex)
  return errno === 0 && Boolean(data.couponUser)
}

/** A piece for sale, and whether the user pays the price of invited guests. */
export type Offer = ProductDetails & { isGuest: boolean }

export async function loadOffer({ goodsId }: { goodsId: number | string }): Promise<Offer> {
  const [detail, isInvited, isOffered] = await Promise.all([
    dataOrThrow(request(apiTable.GoodsDetail, { id: goodsId })),
    isGuest(),
    isForGuests([Number(goodsId)]),
  ])
  if (isOffered === undefined) throw 'nobody knows who pays the guest price'
  return { ...detail, isGuest: isInvited && isOffered }
}
