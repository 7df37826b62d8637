import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { withTimeout } from '@/utils/timeouts'
import { dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { calculateBidFromPaidAmount } from './prices'
import type { AuctionDeal, FixedDeal, DealRole } from './records'

/** A card that the user has sold or bought, at a fixed price or in an auction. */
export interface Deal {
  id: number
  /** Picture of the box that the card came from. */
  picture: string
  name: string
  back: CardBack
  /** Number of cards as displayed, for example "X2". */
  count?: string
  /** Date of the sale, for example "2026-05-01". */
  day: string
  /** Price in yuan, without the fees of seller and buyer. */
  price: number
  /** Name of the seller. Only correct if the user is the buyer. */
  seller?: string
  /** Name of the buyer. Only correct if the user is the seller. */
  buyer?: string
  /** Whether the seller received the money in the WeChat Pay wallet, not in the resale balance. */
  isPaidOut: boolean
}

const convertFixedDeal = (deal: FixedDeal): Deal => ({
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

const convertAuctionDeal = (deal: AuctionDeal, price: number): Deal => ({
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
 * Returns the winning bids without the platform's fee. The `bidPrice` fields of a reply either all include the fee or
 * all exclude it. To find out, the `bidPrice` of one deal is compared with the latest bid in its auction, which never
 * includes the fee. Rejects if the server doesn't reply in time, because the bids would only be a guess.
 */
export async function toWinningBids(deals: readonly AuctionDeal[]): Promise<number[]> {
  // up to 0.50 yuan, the fee can be rounded to 0. Such a price doesn't tell whether it includes the fee
  const comparedDeal = deals.find(({ bidPrice = 0 }) => bidPrice > 0.5)
  if (!comparedDeal) return deals.map(({ bidPrice = 0 }) => bidPrice)
  const detailsRequest = request(apiTable.nftAuctionDetail, { auctionId: comparedDeal.cardAuctionId })
  const { errno, data } = await withTimeout(detailsRequest)
  const pricesExcludeFee = errno === 0 && data.info?.bidPrice === comparedDeal.bidPrice
  return deals.map(({ bidPrice = 0 }) => (pricesExcludeFee ? bidPrice : calculateBidFromPaidAmount(bidPrice)))
}

const PAGE_SIZE = 10

interface Query {
  /** Role of the user in the deals. */
  transfer: DealRole
  isAuction: boolean
}

/**
 * Returns a function that loads deals page by page. After the last page, the server sends the same page again, so a
 * repeated page ends the list.
 */
export function createDealLoader() {
  /** Id of the last deal on each page. */
  const lastIds: (number | undefined)[] = []
  return async ({ transfer, isAuction }: Query, page: number): Promise<Page<Deal>> => {
    const query = { page, limit: PAGE_SIZE, transfer, from: 1 }
    const records = await dataOrThrow(request(apiTable.getSaleRecord, query))
    const [reserve, auction] = [records?.reserve ?? [], records?.auction ?? []]
    const deals = isAuction ? auction : reserve
    lastIds[page] = deals.at(-1)?.id
    if (page > 1 && lastIds[page] === lastIds[page - 1]) return { rows: [], hasMore: false }
    const hasMore = deals.length >= PAGE_SIZE
    // skip sealed boxes that were bought from the platform: only cards have a `type`, the design of their back
    if (!isAuction) return { rows: reserve.filter(({ type }) => type).map(convertFixedDeal), hasMore }
    const bids = await toWinningBids(auction)
    return { rows: auction.map((deal, index) => convertAuctionDeal(deal, bids[index])), hasMore }
  }
}
