import type { CardBack } from '../card/backs'
import type { OwnListing } from '../card/records'

/** The auction of one card. Amounts are yuan, times local texts. */
export interface CardAuction {
  id: number
  goodsType: CardBack
  startPrice: number
  /** 0 or nothing: none is asked for. */
  deposit?: number | null
  increaseRate: number
  startTime: string
  endTime: string
}

interface Artwork {
  name: string
  picUrl: string
}

/** An auction as the market lists it. */
export interface AuctionRow {
  tamricCardAuction: CardAuction
  goods: Artwork
  /** The latest bid. */
  info?: { bidPrice: number } | null
  /** Serials on the chain. */
  id?: (string | null)[] | null
}

/** An auction that the user has bid on. */
export interface JoinedRow extends Pick<AuctionRow, 'goods' | 'info' | 'id'> {
  /** `bidPrice` is what was paid for a won card; nothing until then. */
  tamric: CardAuction & { bidPrice?: number | null }
  /** The collector who sells. */
  name: string
  /** Of a won card: until when it is to be paid. */
  endTime: string
}

/** How the bids stand. */
export interface AuctionState {
  count: number
  info?: { bidPrice: number; bidTime: string; bidUserId: number } | null
  /** Who bid last. */
  userInfo?: string | null
}

export const AuctionStatus = { running: 1, ended: 2, down: 3 } as const

/** An auction as its seller sees it. */
export interface OwnAuctionRow {
  auction: Pick<CardAuction, 'id' | 'goodsType' | 'startPrice'> & { status: number; isOnSale?: boolean }
  goods: Artwork
  /** The current price; nothing while nobody has bid. */
  price?: number | null
}

/** Whose finished deals: those in which the user bought, or sold. */
export const Transfer = { bought: 0, sold: 2 } as const
export type Transfer = (typeof Transfer)[keyof typeof Transfer]

interface Deal {
  id: number
  goodsId: number
  /** Told to the seller: the money went to the WeChat change, not to the resale balance. */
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
  /** Told to the buyer. */
  paySn?: string
}

export interface AuctionDeal extends Deal {
  cardAuctionId: number
  goodsPicUrl: string
  goodsName: string
  goodsType: CardBack
  /** With the platform's share or without: nobody has said. `bidsOf` knows. */
  bidPrice?: number
  orderTime: string
  /** The buyer, told to the seller. */
  bidUserNikeName?: string
  /** The seller, told to the buyer. */
  userNikeName?: string
}

export interface CardRecords {
  reserve: FixedDeal[]
  auction: AuctionDeal[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    mySaleRecord: OwnListing[]
    underCarriage: void
    getSaleRecord: CardRecords

    getNftAuction: AuctionRow[]
    nftAuctionDetail: AuctionState
    nftUpMoney: void
    selfAuctionList: JoinedRow[]
    nftAuctionPay: { orderId: number }
    getAuctionPublic: OwnAuctionRow[]
    publicAuction: void
    auctionUnder: void
  }
}
