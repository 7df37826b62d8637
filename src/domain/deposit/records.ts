import type { Mall } from '@/domain/product/records'

/** Progress of the refund. A deducted deposit has no status of its own, but a `deductTime`. */
export const DepositStatus = { held: 0, failed: 1, returned: 2 } as const
export type DepositStatus = (typeof DepositStatus)[keyof typeof DepositStatus]

type Time = string | null

/** A bidder's deposit for a single lot or for all lots of an auction. */
export interface DepositRow {
  id: number
  /** Name of the auction; `null` if the deposit is for a single lot. */
  takeName: string | null
  /** Banner of the auction. */
  auctionUrl: string | null
  takeEndTime: Time
  /** The user has won at least one lot of the auction. */
  hasTakeOrder: boolean
  /** Name of the lot. */
  name: string | null
  picUrl: string | null
  /** The winner of the lot. */
  bidUserId: number | null
  /** When the order for the won lot was created. */
  orderTime: Time
  /** In yuan. */
  deposit: number
  payTime: string
  refundStatus: DepositStatus
  refundTime: Time
  /** When the deposit was deducted because the winner has not paid for the lot. */
  deductTime: Time
  /** When the refund failed. */
  failTime: Time
  endTime: string
}

/** A lot on which the user has bid. */
export interface JoinedLotRow {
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
    UserMyJoinedAuction: JoinedLotRow[]
  }
}
