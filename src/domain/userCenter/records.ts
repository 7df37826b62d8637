export interface UserIndex {
  validateLevel?: number | null
  /** Whether the user was invited, and can therefore buy some products at a discount. */
  couponUser?: boolean
  /** Number of lots on which the user has bid. */
  auctionCount?: number
  /** Number of favorites. */
  collectCount?: number
  /** Number of recently viewed products. */
  footprintTotal?: number
  /** Whether users that this user invites can buy some products at a discount. */
  couponSpecial?: boolean
  /** Revenue from resales that has not been withdrawn yet, in yuan. */
  balance?: number
  newActivity?: InviteActivityBanner | null
}

/** The banner of an activity in which users get a reward for inviting others. */
export interface InviteActivityBanner {
  id: number
  /** URL of the banner picture. A tap on the banner opens the activity. */
  entrancePic: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    UserIndex: UserIndex
  }
}

/** The reply of `order/orderListNumber`, which is not wrapped in `errno` and `data` like other replies. */
export interface OrderCounts {
  PendingPayment?: number
  PendingSend?: number
  /** Number of orders that are in transit. */
  PendingReceiving?: number
  /** Number of orders that the user can review. */
  PendingAppraise?: number
}
