/** What `user/index` tells a member centre. */
export interface UserIndex {
  /** Auctions that the member takes part in. */
  auctionCount?: number
  collectCount?: number
  footprintTotal?: number
  /** The invite activity that runs now. */
  newActivity?: Activity | null
}

export interface Activity {
  id: number | string
  entrancePic: string
}

/** The reply of `order/orderListNumber`, which has no envelope. */
export interface OrderCounts {
  PendingPayment?: number
  PendingSend?: number
  PendingReceiving?: number
  PendingAppraise?: number
}
