import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { fetchHoldings } from '../card/holdings'
import { DealRole } from './records'

/** The user's revealed cards with the same back, with name and picture of the box that they came from. */
export interface HeldCards {
  goodsId: number | string
  back: CardBack
  count: number
  name: string
  pic: string
}

/** Looks up a box that is no longer on sale in the user's purchases. */
async function findPurchasedBox(goodsId: number | string) {
  const query = { page: 1, limit: 10, transfer: DealRole.buyer }
  const { reserve, auction } = await dataOrThrow(request(apiTable.getSaleRecord, query))
  const won = (auction ?? []).map(({ goodsId, goodsName: name, goodsPicUrl: pic }) => ({
    goodsId,
    name,
    pic,
  }))
  return [...(reserve ?? []), ...won].find((box) => isSameId(box.goodsId, goodsId))
}

/** The cards that the user can resell. Without `goodsId`, those of the issue currently on sale. */
export async function fetchHeldCards({ goodsId }: { goodsId?: string }): Promise<HeldCards[]> {
  const boxes = (await dataOrThrow(request(apiTable.getNFTList, { page: 1, limit: 10_000 }))) ?? []
  const id = goodsId || boxes[0]?.id
  if (!id) return []
  const boxOnSale = boxes.find((box) => isSameId(box.id, id))
  const { name = '', pic = '' } = boxOnSale
    ? { name: boxOnSale.name, pic: boxOnSale.picUrl }
    : ((await findPurchasedBox(id).catch(() => undefined)) ?? {})
  const { card } = (await fetchHoldings(id)) ?? {}
  return Object.entries(card ?? {})
    .filter(([, count]) => count)
    .map(([back, count]) => ({ goodsId: id, back: back as CardBack, count, name, pic }))
}
