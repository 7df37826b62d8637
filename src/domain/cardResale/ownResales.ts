import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { AuctionStatus } from './records'

/** Filter for the cards that a collector has on sale. */
export const ResaleKind = { all: 0, fixed: 1, auction: 2 } as const
export type ResaleKind = (typeof ResaleKind)[keyof typeof ResaleKind]

export interface OwnResale {
  id: number
  isAuction: boolean
  name: string
  picture: string
  back: CardBack
  number?: number
  price: number
  hasBids: boolean
  /** It cannot be delisted any more, because a buyer has committed to it. */
  isLocked: boolean
}

const ALL_ROWS = { page: 1, limit: 10000 }

export async function fetchOwnListings(): Promise<OwnResale[]> {
  const rows = await dataOrThrow(request(apiTable.mySaleRecord, ALL_ROWS))
  return (rows ?? []).map(({ id, name, pic, type, number, price, isOnSale }) => ({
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
  const rows = await dataOrThrow(request(apiTable.getAuctionPublic, { page: 1, size: 10000 }))
  return (rows ?? [])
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

export async function fetchOwnResales({ kind }: { kind: ResaleKind }): Promise<OwnResale[]> {
  const auctions = await fetchOwnAuctions()
  const listings = await fetchOwnListings()
  if (kind === ResaleKind.fixed) return listings
  return kind === ResaleKind.auction ? auctions : [...listings, ...auctions]
}
