import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { bidIn } from './prices'
import type { AuctionDeal, FixedDeal, Transfer } from './records'

/** A finished deal of a user, at a fixed price or won in an auction. */
export interface DealRow {
  id: number
  picture: string
  name: string
  back: CardBack
  count?: string
  day: string
  /** Without what the platform takes of either side. */
  price: number
  /** The other collector. */
  seller?: string
  buyer?: string
  /** The money went to the seller's WeChat change. */
  isPaidOut: boolean
}

const ofFixed = (deal: FixedDeal): DealRow => ({
  id: deal.id,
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

const ofAuction = (deal: AuctionDeal, price: number): DealRow => ({
  id: deal.id,
  picture: deal.goodsPicUrl,
  name: deal.goodsName,
  back: deal.goodsType,
  count: '1',
  day: deal.orderTime.slice(0, 10),
  price,
  seller: deal.userNikeName,
  buyer: deal.bidUserNikeName,
  isPaidOut: !!deal.paid,
})

/** What was bid for won cards. Their auction tells it; one of them says how the prices of all are meant. */
export async function bidsOf(deals: readonly AuctionDeal[]): Promise<number[]> {
  const [first] = deals
  if (!first) return []
  const call = request(apiTable.nftAuctionDetail, { auctionId: first.cardAuctionId })
  const state = await dataOrUndefined(withTimeout(call))
  const isBid = state?.info?.bidPrice === first.bidPrice
  return deals.map(({ bidPrice = 0 }) => (isBid ? bidPrice : bidIn(bidPrice)))
}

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
    const records = await dataOrThrow(request(apiTable.getSaleRecord, query))
    const [reserve, auction] = [records?.reserve ?? [], records?.auction ?? []]
    const deals = isAuction ? auction : reserve
    const end = deals.at(-1)?.id
    if (page > 1 && end === last) return { rows: [], more: false }
    last = end
    const more = deals.length >= SIZE
    // boxes of the platform stand among them, without a back
    if (!isAuction) return { rows: reserve.filter(({ type }) => type).map(ofFixed), more }
    const bids = await bidsOf(auction)
    return { rows: auction.map((deal, place) => ofAuction(deal, bids[place])), more }
  }
}
