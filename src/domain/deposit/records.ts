import type { Mall } from '@/domain/product/records'

/** What became of the way back; whether the money was deducted is told by `deductTime` alone. */
export const DepositStatus = { held: 0, failed: 1, returned: 2 } as const
export type DepositStatus = (typeof DepositStatus)[keyof typeof DepositStatus]

type Time = string | null

/** Money that the platform holds, or held, for a bidder: for one lot, or for all lots of a scene. */
export interface DepositRow {
  id: number
  /** Of a scene; a lot's deposit has none. */
  takeName: string | null
  /** Banner of the scene. */
  auctionUrl: string | null
  takeEndTime: Time
  /** The user has won at least one lot of the scene. */
  hasTakeOrder: boolean
  /** Of a lot. */
  name: string | null
  picUrl: string | null
  /** Who has won the lot, and when the order was made. */
  bidUserId: number | null
  orderTime: Time
  /** Yuan. */
  deposit: number
  payTime: string
  refundStatus: DepositStatus
  refundTime: Time
  deductTime: Time
  /** When it could not be returned. */
  failTime: Time
  endTime: string
}

/** A lot on which the user has bid. */
export interface JoinedAuctionRow {
  id: number
  picUrl: string
  name: string
  /** The user's bid is the highest. */
  top: boolean
  bidPrice: number
  tradingPlatform: Mall
}

declare module '@/utils/apiTable' {
  interface Replies {
    UserDepositList: DepositRow[]
    UserDepositDetail: { depositDVO?: DepositRow | null }
    UserMyJoinedAuction: JoinedAuctionRow[]
  }
}
