/** A bid, as returned with the lot's details and pushed over the socket. Times are in the server's local time. */
export interface BidRecord {
  id: number
  /** Missing when the socket announces the starting price of a lot without bids. */
  userId?: number | null
  bidPrice: number
  bidTime?: string | null
  bidUserName?: string | null
  increaseRate?: number
}

export interface BidList {
  count: number
  /** Newest first. */
  records: BidRecord[] | null
}

export interface AuctionInfo {
  /** Server time of the reply, in ms. */
  server_time: number
  auction: {
    /** The lot has a deposit of its own, apart from that of its auction. */
    hasDeposit: boolean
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
    /** The lot whose room to join. */
    enter: number
    leave: number
  }
}

declare module '../product/detail/record' {
  interface ProductDetails {
    /** Only for lots. */
    auction_info?: AuctionInfo
    /** The user may bid: no deposit is required, or that of the lot or its auction is paid. */
    isDeposit?: boolean
  }
}
