import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { loadHoldings } from '../card/holdings'
import { Transfer } from './records'

/** Turned cards with one back that the user holds, with name and picture of the box that they came from. */
export interface HeldCards {
  goodsId: number | string
  back: CardBack
  count: number
  name: string
  pic: string
}

/** A box that is not on sale any more, as it stands among the user's purchases. */
async function boughtBox(goodsId: number | string) {
  const query = { page: 1, limit: 10, transfer: Transfer.bought }
  const { reserve, auction } = await dataOrThrow(request(apiTable.getSaleRecord, query))
  const won = (auction ?? []).map(({ goodsId, goodsName: name, goodsPicUrl: pic }) => ({
    goodsId,
    name,
    pic,
  }))
  return [...(reserve ?? []), ...won].find((box) => isSameId(box.goodsId, goodsId))
}

/** What can be resold of an issue; without one, of the issue that is on sale. */
export async function loadHeld({ goodsId }: { goodsId?: string }): Promise<HeldCards[]> {
  const boxes = (await dataOrThrow(request(apiTable.getNFTList, { page: 1, limit: 10_000 }))) ?? []
  const id = goodsId || boxes[0]?.id
  if (!id) return []
  const onSale = boxes.find((box) => isSameId(box.id, id))
  const { name = '', pic = '' } = onSale
    ? { name: onSale.name, pic: onSale.picUrl }
    : ((await boughtBox(id).catch(() => undefined)) ?? {})
  const { card } = (await loadHoldings(id)) ?? {}
  return Object.entries(card ?? {})
    .filter(([, count]) => count)
    .map(([back, count]) => ({ goodsId: id, back: back as CardBack, count, name, pic }))
}
