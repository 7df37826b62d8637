import type { DepositStatus } from '@/domain/deposit/records'
import type { CardBack } from './backs'

/** The user's own deposits, or those of bidders for the user's cards. */
export const DepositKind = { own: 0, bidders: 1 } as const
export type DepositKind = (typeof DepositKind)[keyof typeof DepositKind]

type Time = string | null

/** A deposit for the auction of a card. */
export interface CardDepositRow {
  depositId: number
  name: string
  goodsType: CardBack
  /** Yuan. */
  deposit: number
  /** The other collector: the seller of the card, or the bidder. */
  userName: string
  refundStatus: DepositStatus
  endTime: string
  /** The winner; null before the end. */
  finalUserId: number | null
  depositUserId: number
  /** The highest bidder. */
  bidUserId: number | null
  /** Status of the winner's order, see `ORDER_PAID`. */
  orderStatus: number | null
  payTime: string
  refundTime: Time
  /** When a refund failed. */
  failTime: Time
  /** When the deposit was deducted, because the winner did not pay. */
  deductTime: Time
}

export const ORDER_PAID = 4

/** The details of a single deposit. The card is only named in the list. */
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
