import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { dataOrUndefined, dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { bidFromPaidAmount } from './prices'
import type { AuctionDeal, FixedDeal, DealRole } from './records'

/** A completed sale or purchase, at a fixed price or in an auction. */
export interface Deal {
  id: number
  picture: string
  name: string
  back: CardBack
  count?: string
  day: string
  /** Without the fees of either side. */
  price: number
  /** Names of seller and buyer. The server sends only the name of the other collector, not the user's own. */
  seller?: string
  buyer?: string
  /** The seller received the money in their WeChat Pay wallet, not in the resale balance. */
  isPaidOut: boolean
}

const fromFixedDeal = (deal: FixedDeal): Deal => ({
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

const fromAuctionDeal = (deal: AuctionDeal, price: number): Deal => ({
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

/**
 * The winning bids. The server reports `bidPrice` with or without the platform's fee. To find out, the first deal is
 * compared with its auction, and the result applies to all.
 */
export async function toWinningBids(deals: readonly AuctionDeal[]): Promise<number[]> {
  const [first] = deals
  if (!first) return []
  const detailsRequest = request(apiTable.nftAuctionDetail, { auctionId: first.cardAuctionId })
  const bidState = await dataOrUndefined(withTimeout(detailsRequest))
  const excludesFee = bidState?.info?.bidPrice === first.bidPrice
  return deals.map(({ bidPrice = 0 }) => (excludesFee ? bidPrice : bidFromPaidAmount(bidPrice)))
}

const PAGE_SIZE = 10

interface Query {
  transfer: DealRole
  isAuction: boolean
}

/** Returns a function that loads deals page by page. The list ends when the server repeats its last page. */
export function createDealLoader() {
  let lastDealId: number | undefined
  return async ({ transfer, isAuction }: Query, page: number): Promise<Page<Deal>> => {
    const query = { page, limit: PAGE_SIZE, transfer, from: 1 }
    const records = await dataOrThrow(request(apiTable.getSaleRecord, query))
    const [reserve, auction] = [records?.reserve ?? [], records?.auction ?? []]
    const deals = isAuction ? auction : reserve
    const lastId = deals.at(-1)?.id
    if (page > 1 && lastId === lastDealId) return { rows: [], hasMore: false }
    lastDealId = lastId
    const hasMore = deals.length >= PAGE_SIZE
    // fixed-price deals include boxes bought from the platform, which have no back
    if (!isAuction) return { rows: reserve.filter(({ type }) => type).map(fromFixedDeal), hasMore }
    const bids = await toWinningBids(auction)
    return { rows: auction.map((deal, index) => fromAuctionDeal(deal, bids[index])), hasMore }
  }
}
