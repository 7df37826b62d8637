import type { CardBack } from '../card/backs'
import type { OwnListing } from '../card/records'

/** The auction of one card. Amounts are in yuan, times are strings in local time. */
export interface CardAuction {
  id: number
  goodsType: CardBack
  startPrice: number
  /** No deposit is required if it is 0 or missing. */
  deposit?: number | null
  /** Smallest raise of a bid. */
  increaseRate: number
  startTime: string
  endTime: string
}

interface Artwork {
  name: string
  picUrl: string
}

/** An auction as listed on the market. */
export interface MarketAuction {
  tamricCardAuction: CardAuction
  goods: Artwork
  /** The latest bid. */
  info?: { bidPrice: number } | null
  /** Ids on the blockchain. */
  id?: (string | null)[] | null
}

/** An auction that the user has bid on. */
export interface JoinedAuction extends Pick<MarketAuction, 'goods' | 'info' | 'id'> {
  /** `bidPrice` is the amount paid for a won card; missing until then. */
  tamric: CardAuction & { bidPrice?: number | null }
  /** Name of the seller. */
  name: string
  /** Payment deadline of a won card. */
  endTime: string
}

/** Number of bids and the latest one. */
export interface BidState {
  count: number
  info?: { bidPrice: number; bidTime: string; bidUserId: number } | null
  /** Name of the latest bidder. */
  userInfo?: string | null
}

export const AuctionStatus = { running: 1, ended: 2, delisted: 3 } as const

/** An auction as displayed to its seller. */
export interface OwnAuction {
  auction: Pick<CardAuction, 'id' | 'goodsType' | 'startPrice'> & { status: number; isOnSale?: boolean }
  goods: Artwork
  /** The latest bid; missing if there is none. */
  price?: number | null
}

/** The user's role in completed deals. */
export const DealRole = { buyer: 0, seller: 2 } as const
export type DealRole = (typeof DealRole)[keyof typeof DealRole]

interface Deal {
  id: number
  goodsId: number
  /**
   * The seller received the money in their WeChat Pay wallet, not in the resale balance. Only sent to the seller.
   */
  paid?: boolean
}

export interface FixedDeal extends Deal {
  pic: string
  name: string
  type?: CardBack
  number: number
  price: number
  createTime: string
  /** The other collector. */
  userName: string
  /** Payment number. Only sent to the buyer. */
  paySn?: string
}

export interface AuctionDeal extends Deal {
  cardAuctionId: number
  goodsPicUrl: string
  goodsName: string
  goodsType: CardBack
  /** May or may not include the platform's fee, see `toWinningBids`. */
  bidPrice?: number
  orderTime: string
  /** Name of the buyer. Only sent to the seller. */
  bidUserNikeName?: string
  /** Name of the seller. Only sent to the buyer. */
  userNikeName?: string
}

export interface DealHistory {
  /** Sales at fixed prices. */
  reserve: FixedDeal[]
  auction: AuctionDeal[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    mySaleRecord: OwnListing[]
    underCarriage: void
    getSaleRecord: DealHistory

    getNftAuction: MarketAuction[]
    nftAuctionDetail: BidState
    nftUpMoney: void
    selfAuctionList: JoinedAuction[]
    nftAuctionPay: { orderId: number }
    getAuctionPublic: OwnAuction[]
    publicAuction: void
    auctionUnder: void
  }
}
