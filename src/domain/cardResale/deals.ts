import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import type { AuctionDeal, FixedDeal, Transfer } from './records'

/** A finished deal of a user, at a fixed price or won in an auction. */
export interface DealRow {
  id: number
  isAuction: boolean
  picture: string
  name: string
  back: CardBack
  count?: string
  day: string
  price: number
  /** The other collector. */
  seller?: string
  buyer?: string
  /** The money went to the seller's WeChat change. */
  isPaidOut: boolean
}

const ofFixed = (deal: FixedDeal): DealRow => ({
  id: deal.id,
  isAuction: false,
  picture: deal.pic,
  name: deal.name,
  back: deal.type!,
  count: deal.number ? `X${deal.number}` : undefined,
  day: deal.createTime.slice(0, 10),
  price: deal.price,
  seller: deal.userName,
  buyer: deal.userName,
  isPaidOut: !!deal.paid,
})

const ofAuction = (deal: AuctionDeal): DealRow => ({
  id: deal.id,
  isAuction: true,
  picture: deal.goodsPicUrl,
  name: deal.goodsName,
  back: deal.goodsType,
  count: '1',
  day: deal.orderTime.slice(0, 10),
  price: deal.bidPrice ?? 0,
  seller: deal.userNikeName,
  buyer: deal.bidUserNikeName,
  isPaidOut: !!deal.paid,
})

const SIZE = 10

interface Query {
  transfer: Transfer
  isAuction: boolean
}

/** Loads deals page by page; a server that sends its last page again has no more. */
export function dealLoader() {
  let last: number | undefined
  return async ({ transfer, isAuction }: Query, page: number): Promise<Page<DealRow>> => {
    const query = { page, limit: SIZE, transfer, from: 1 }
    const records = await granted(request(apiTable.getSaleRecord, query))
    const [reserve, auction] = [records?.reserve ?? [], records?.auction ?? []]
    const deals = isAuction ? auction : reserve
    const end = deals.at(-1)?.id
    if (page > 1 && end === last) return { rows: [], more: false }
    last = end
    // boxes of the platform stand among them, without a back
    const rows = isAuction ? auction.map(ofAuction) : reserve.filter(({ type }) => type).map(ofFixed)
    return { rows, more: deals.length >= SIZE }
  }
}
