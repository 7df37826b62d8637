import type { Mall } from '@/domain/product/records'

/** Whether the deposit was refunded: not yet, the refund failed, or it was returned. */
export const DepositStatus = { held: 0, failed: 1, returned: 2 } as const
export type DepositStatus = (typeof DepositStatus)[keyof typeof DepositStatus]

type ServerTime = string | null

/** A bidder's deposit for a single lot or for all lots of an auction. */
export interface DepositRow {
  id: number
  /** Name of the auction; `null` if the deposit is for a single lot. */
  takeName: string | null
  /** Banner of the auction. */
  auctionUrl: string | null
  takeEndTime: ServerTime
  /** The user has won at least one lot of the auction. */
  hasTakeOrder: boolean
  /** Name of the lot. */
  name: string | null
  /** Picture of the lot. */
  picUrl: string | null
  /** Id of the user who has won the lot. */
  bidUserId: number | null
  /** When the order for the won lot was created. */
  orderTime: ServerTime
  /** In yuan. */
  deposit: number
  payTime: string
  refundStatus: DepositStatus
  refundTime: ServerTime
  /** When the deposit was deducted because the winner has not paid for the lot. */
  deductTime: ServerTime
  /** When a refund failed. */
  failTime: ServerTime
  /** When the bidding ends, for a lot as well as for an auction. */
  endTime: string
}

/** A lot on which the user has bid. */
export interface JoinedLotRow {
  id: number
  picUrl: string
  name: string
  /** Whether the user's bid is the highest. */
  top: boolean
  /** The highest bid, in yuan. */
  bidPrice: number
  tradingPlatform: Mall
}

declare module '@/utils/apiTable' {
  interface Replies {
    UserDepositList: DepositRow[]
    UserDepositDetail: { depositDVO?: DepositRow | null }
    UserMyJoinedAuction: JoinedLotRow[]
  }
}
