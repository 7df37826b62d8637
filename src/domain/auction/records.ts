/** One bid, as the detail reply and the frames of the room bring it. Times are local texts. */
export interface BidRecord {
  id: number
  /** Empty in the frame that tells the starting price of a lot without bids. */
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
  /** The server's clock when it answered, in ms. */
  server_time: number
  auction: {
    /** The lot asks for a deposit of its own. */
    hasDeposit: boolean
    deposit: number
    increaseRate: number
    startingPrice: number
    startTime: string
    endTime: string
  }
  bid_records: BidList
}

declare module '@/utils/frames' {
  interface Frames {
    newBid: BidRecord
    bidList: BidList | null
    /** The id of the lot whose room it is. */
    enter: number
    leave: number
  }
}

declare module '../goods/detail/record' {
  interface GoodsDetail {
    /** Of lots only. */
    auction_info?: AuctionInfo
    /** The user may bid: the deposit of the lot or of its scene is paid. */
    isDeposit?: boolean
  }
}
