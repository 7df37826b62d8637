import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import type { CardBack } from '../card/backs'
import { AuctionStatus } from './records'

/** What a collector has on sale: all of it, at fixed prices, or in auctions. */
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
  /** Somebody has bid. */
  hasBids: boolean
  /** A buyer relies on it: it can't be taken back any more. */
  isFixed: boolean
}

const whole = { page: 1, limit: 10000 }

export async function loadOwnListings(): Promise<OwnResale[]> {
  const rows = await dataOrThrow(request(apiTable.mySaleRecord, whole))
  return (rows ?? []).map(({ id, name, pic, type, number, price, isOnSale }) => ({
    id,
    isAuction: false,
    name,
    picture: pic,
    back: type,
    number,
    price,
    hasBids: false,
    isFixed: !!isOnSale,
  }))
}

export async function loadOwnAuctions(): Promise<OwnResale[]> {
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
      isFixed: !!auction.isOnSale,
    }))
}

export async function loadOwnResales({ kind }: { kind: ResaleKind }): Promise<OwnResale[]> {
  const auctions = await loadOwnAuctions()
  const listings = await loadOwnListings()
  if (kind === ResaleKind.fixed) return listings
  return kind === ResaleKind.auction ? auctions : [...listings, ...auctions]
}
