import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { AuctionStatus } from './records'

/** Filter for the list of the user's sales: all cards, those with a fixed price, or those in auctions. */
export const ResaleKind = { all: 0, fixed: 1, auction: 2 } as const
export type ResaleKind = (typeof ResaleKind)[keyof typeof ResaleKind]

/** A card that the user has put on sale, at a fixed price or in an auction. */
export interface OwnResale {
  id: number
  isAuction: boolean
  name: string
  picture: string
  back: CardBack
  /** Number of cards; missing for an auction, which is always for one card. */
  number?: number
  /** The fixed price, the latest bid or, without bids, the starting price. */
  price: number
  hasBids: boolean
  /** Whether the card can no longer be taken off the market, because there is a bid or an order. */
  isLocked: boolean
}

const ALL_ROWS_QUERY = { page: 1, limit: 10000 }

export async function fetchOwnListings(): Promise<OwnResale[]> {
  const listings = await dataOrThrow(request(apiTable.mySaleRecord, ALL_ROWS_QUERY))
  return (listings ?? []).map(({ id, name, pic, type, number, price, isOnSale }) => ({
    id,
    isAuction: false,
    name,
    picture: pic,
    back: type,
    number,
    price,
    hasBids: false,
    isLocked: !!isOnSale,
  }))
}

export async function fetchOwnAuctions(): Promise<OwnResale[]> {
  const auctions = await dataOrThrow(request(apiTable.getAuctionPublic, { page: 1, size: 10000 }))
  return (auctions ?? [])
    .filter(({ auction }) => auction.status === AuctionStatus.running)
    .map(({ auction, goods, price }) => ({
      id: auction.id,
      isAuction: true,
      name: goods.name,
      picture: goods.picUrl,
      back: auction.goodsType,
      price: price || auction.startPrice,
      hasBids: !!price,
      isLocked: !!auction.isOnSale,
    }))
}
