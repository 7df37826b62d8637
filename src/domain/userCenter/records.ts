/** Data and counters of the signed-in user. */
export interface UserIndex {
  /** Identity verification level. */
  validateLevel?: number | null
  /** The user was invited and can buy some products at a discount. */
  couponUser?: boolean
  /** Number of lots on which the user has bid. */
  auctionCount?: number
  /** Number of favorites. */
  collectCount?: number
  /** Number of recently viewed products. */
  footprintTotal?: number
  /** Users invited by this user can buy some products at a discount. */
  couponSpecial?: boolean
  /** Revenue from resales that has not been withdrawn yet, in yuan. */
  balance?: number
  /** The current referral campaign. */
  newActivity?: Activity | null
}

/** A referral campaign. */
export interface Activity {
  id: number
  /** Banner that opens the campaign. */
  entrancePic: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** Data and counters of the signed-in user. */
    UserIndex: UserIndex
  }
}

/** The reply of `order/orderListNumber`, which is not wrapped in `errno` and `data` like other replies. */
export interface OrderCounts {
  /** Number of orders to pay. */
  PendingPayment?: number
  /** Number of orders that have not been shipped. */
  PendingSend?: number
  /** Number of orders that are in transit. */
  PendingReceiving?: number
  /** Number of orders that the user can review. */
  PendingAppraise?: number
}
