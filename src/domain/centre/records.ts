/** What the platform knows of its member. */
export interface UserIndex {
  /** How well the member has proved who they are. */
  validateLevel?: number | null
  /** May use coupons that others have to earn. */
  couponUser?: boolean
  auctionCount?: number
  collectCount?: number
  footprintTotal?: number
  /** A special guest, whose friends buy at prices of their own. */
  couponSpecial?: boolean
  /** What resales have brought and nobody has withdrawn, in yuan. */
  balance?: number
  /** The invite activity that runs now. */
  newActivity?: Activity | null
}

export interface Activity {
  id: number
  entrancePic: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    UserIndex: UserIndex
  }
}

/** The reply of `order/orderListNumber`, which has no envelope. */
export interface OrderCounts {
  PendingPayment?: number
  PendingSend?: number
  PendingReceiving?: number
  PendingAppraise?: number
}
