import type { CardBack } from '../card/backs'
import type { OwnListing } from '../card/records'

/** The auction of one card. Amounts are in yuan, times are texts in server time. */
export interface CardAuction {
  id: number
  /** Which artwork is on the back of the card, as a letter. */
  goodsType: CardBack
  startPrice: number
  /** Deposit that a bidder has to pay. None is required if it is 0 or missing. */
  deposit?: number | null
  /** The smallest amount by which a bid must exceed the latest one. */
  increaseRate: number
  startTime: string
  endTime: string
}

interface BoxSummary {
  name: string
  picUrl: string
}

/** An auction in the list of all card auctions. */
export interface CardAuctionListing {
  tamricCardAuction: CardAuction
  /** The box that the card came from. */
  goods: BoxSummary
  /** The latest bid. */
  info?: { bidPrice: number } | null
  /** Despite its name, a list of blockchain ids, see `getTokenIdAt`. */
  id?: (string | null)[] | null
}

/** An auction in which the user has placed a bid. */
export interface JoinedAuction extends Pick<CardAuctionListing, 'goods' | 'info' | 'id'> {
  /** The auction. `bidPrice` is the amount that the user has paid after winning the card; missing until then. */
  tamric: CardAuction & { bidPrice?: number | null }
  /** Name of the seller. */
  name: string
  /** Deadline for paying for a card that the user has won. */
  endTime: string
}

export interface BidState {
  /** Number of bids. */
  count: number
  /** The latest bid. */
  info?: { bidPrice: number; bidTime: string; bidUserId: number } | null
  /** Name of the latest bidder. */
  userInfo?: string | null
}

export const AuctionStatus = { running: 1, ended: 2, delisted: 3 } as const

export interface OwnAuction {
  /** Despite its name, `isOnSale` is true once there is a bid, so that the seller can no longer withdraw the card. */
  auction: Pick<CardAuction, 'id' | 'goodsType' | 'startPrice'> & { status: number; isOnSale?: boolean }
  /** The box that the card came from. */
  goods: BoxSummary
  /** The latest bid; missing if there is none. */
  price?: number | null
}

export const DealRole = { buyer: 0, seller: 2 } as const
export type DealRole = (typeof DealRole)[keyof typeof DealRole]

/** A completed sale of a card. */
interface DealRecord {
  id: number
  /** Id of the box that the card came from. */
  goodsId: number
  /** Whether the seller got the money in the WeChat Pay wallet, not in the resale balance. Only sent to the seller. */
  paid?: boolean
}

export interface FixedDeal extends DealRecord {
  /** Picture of the box that the cards came from. */
  pic: string
  /** Name of the box. */
  name: string
  /**
   * Which artwork is on the back of the cards, as a letter. Missing if sealed boxes were sold, because their cards are
   * not revealed yet.
   */
  type?: CardBack
  /** Number of cards or boxes. */
  number: number
  /** Price in yuan, without fees. */
  price: number
  createTime: string
  /** Name of the seller or, if the signed-in user is the seller, of the buyer. */
  userName: string
  /** Number of the payment. Only sent to the buyer. */
  paySn?: string
}

export interface AuctionDeal extends DealRecord {
  cardAuctionId: number
  goodsPicUrl: string
  goodsName: string
  /** Which artwork is on the back of the card, as a letter. */
  goodsType: CardBack
  /** The winning bid. It may include the fee of the platform, see `toWinningBids`. */
  bidPrice?: number
  /** When the card was sold. */
  orderTime: string
  /** Name of the buyer. Only sent to the seller. */
  bidUserNikeName?: string
  /** Name of the seller. Only sent to the buyer. */
  userNikeName?: string
}

export interface DealHistory {
  /** Despite its name, the sales at fixed prices. */
  reserve: FixedDeal[]
  /** Sales in auctions. */
  auction: AuctionDeal[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** Cards that the user sells at fixed prices. */
    mySaleRecord: OwnListing[]
    /** Takes a card with a fixed price off the market. */
    underCarriage: void
    /** Cards that the user has sold or bought. */
    getSaleRecord: DealHistory

    getNftAuction: CardAuctionListing[]
    nftAuctionDetail: BidState
    /** Places a bid. */
    nftUpMoney: void
    selfAuctionList: JoinedAuction[]
    /** Orders a card that the user has won. */
    nftAuctionPay: { orderId: number }
    getAuctionPublic: OwnAuction[]
    /** Puts a card up for auction. */
    publicAuction: void
    /** Ends an auction without a sale. */
    auctionUnder: void
  }
}
