/** A bid in the lot's details or in a socket message. */
export interface BidRecord {
  id: number
  /** Id of the bidder. Missing before the first bid: the socket then sends the starting price in the form of a bid. */
  userId?: number | null
  bidPrice: number
  /** In the server's time zone. */
  bidTime?: string | null
  bidUserName?: string | null
  /** The bid increment in yuan. */
  increaseRate?: number
}

export interface BidList {
  count: number
  /** Latest bid first. */
  records: BidRecord[] | null
}

/** The part of the product details that only lots have. */
export interface AuctionInfo {
  /** Server time of the reply, in ms. */
  server_time: number
  auction: {
    /** Whether the lot requires a separate deposit, in addition to any deposit for its auction. */
    hasDeposit: boolean
    /** In yuan. */
    deposit: number
    /** The bid increment in yuan. */
    increaseRate: number
    startingPrice: number
    startTime: string
    endTime: string
  }
  bid_records: BidList
}

declare module '@/utils/socketMessages' {
  interface SocketMessageData {
    newBid: BidRecord
    bidList: BidList | null
    /** Id of the lot whose room the app joins. */
    enter: number
    /** Id of the lot whose room the app leaves. */
    leave: number
  }
}

declare module '../product/detail/details' {
  interface ProductDetails {
    /** Undefined if the product is not sold at auction. */
    auction_info?: AuctionInfo
    /** Whether the user may bid: no deposit is required, or the deposit is paid for the lot or its auction. */
    isDeposit?: boolean
  }
}
