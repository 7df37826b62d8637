import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { fetchHoldings } from '../card/holdings'
import { DealRole } from './records'

/** All revealed cards of the user that have the same back. */
export interface HeldCards {
  /** Id of the box that contained the cards. */
  goodsId: number | string
  back: CardBack
  count: number
  /** Name of the box. */
  name: string
  /** Picture of the box. */
  pic: string
}

/**
 * Finds the name and picture of a box in the list of the user's purchases. Needed for boxes that are no longer on sale.
 */
async function findPurchasedBox(goodsId: number | string) {
  const query = { page: 1, limit: 10, transfer: DealRole.buyer }
  const { reserve, auction } = await dataOrThrow(request(apiTable.getSaleRecord, query))
  const wonCards = (auction ?? []).map(({ goodsId, goodsName: name, goodsPicUrl: pic }) => ({
    goodsId,
    name,
    pic,
  }))
  return [...(reserve ?? []), ...wonCards].find((box) => isSameId(box.goodsId, goodsId))
}

/** Fetches the user's resalable cards from one box. `goodsId` defaults to the first box on sale. */
export async function fetchHeldCards({ goodsId }: { goodsId?: string }): Promise<HeldCards[]> {
  const boxes = (await dataOrThrow(request(apiTable.getNFTList, { page: 1, limit: 10_000 }))) ?? []
  const boxId = goodsId || boxes[0]?.id
  if (!boxId) return []
  const boxOnSale = boxes.find((box) => isSameId(box.id, boxId))
  const { name = '', pic = '' } = boxOnSale
    ? { name: boxOnSale.name, pic: boxOnSale.picUrl }
    : ((await findPurchasedBox(boxId).catch(() => undefined)) ?? {})
  const { card } = (await fetchHoldings(boxId)) ?? {}
  return Object.entries(card ?? {})
    .filter(([, count]) => count)
    .map(([back, count]) => ({ goodsId: boxId, back: back as CardBack, count, name, pic }))
}
