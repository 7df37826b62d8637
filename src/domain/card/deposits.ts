import type { DepositStatus } from '@/domain/deposit/records'
import type { CardBack } from './backs'

/** Deposits that the user has paid, or that bidders have paid in auctions of the user's cards. */
export const DepositKind = { own: 0, bidders: 1 } as const
export type DepositKind = (typeof DepositKind)[keyof typeof DepositKind]

type OptionalTime = string | null

export interface CardDepositRow {
  depositId: number
  name: string
  /** Despite its name, the back of the card. */
  goodsType: CardBack
  deposit: number
  /** Name of the seller if the signed-in user has paid the deposit, otherwise of the bidder who has paid it. */
  userName: string
  refundStatus: DepositStatus
  /** When the auction ends. */
  endTime: string
  /** Id of the winner; null before the end of the auction. */
  finalUserId: number | null
  /** Id of the bidder who paid the deposit. */
  depositUserId: number
  /** Id of the highest bidder; null if there is no bid. */
  bidUserId: number | null
  /** Status of the winner's order, see `ORDER_PAID`. */
  orderStatus: number | null
  /** When the deposit was paid. */
  payTime: string
  refundTime: OptionalTime
  /** When a refund of the deposit failed. */
  failTime: OptionalTime
  /** When the deposit was deducted, because the winner did not pay. */
  deductTime: OptionalTime
}

/** The `orderStatus` of an order that the winner has paid. */
export const ORDER_PAID = 4

/** The details of a single deposit. Unlike the rows of the list, they do not name the card and the other user. */
export type CardDepositDetails = Omit<
  CardDepositRow,
  'depositId' | 'name' | 'goodsType' | 'userName' | 'finalUserId'
>

declare module '@/utils/apiTable' {
  interface Replies {
    depositRecord: CardDepositRow[]
    depositDetail: { depositDVO?: CardDepositDetails | null }
  }
}
