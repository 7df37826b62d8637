import type { DepositStatus } from '@/domain/deposit/records'
import type { CardBack } from './backs'

/** Whose deposits are meant: the user's own, or those of who bids for the user's cards. */
export const DepositKind = { own: 0, bidders: 1 } as const
export type DepositKind = (typeof DepositKind)[keyof typeof DepositKind]

type Time = string | null

/** Money that the platform holds, or held, for a bidder in the auction of a card. */
export interface CardDepositRow {
  depositId: number
  name: string
  goodsType: CardBack
  /** Yuan. */
  deposit: number
  /** The collector on the other side. */
  userName: string
  refundStatus: DepositStatus
  endTime: string
  /** Who has won; nobody before the end. */
  finalUserId: number | null
  depositUserId: number
  /** Of the highest bid. */
  bidUserId: number | null
  /** How the winner's order stands; 4: paid. */
  orderStatus: number | null
  payTime: string
  refundTime: Time
  failTime: Time
  deductTime: Time
}

export const ORDER_PAID = 4

/** What the record of a single deposit tells. Which card it was left for stands in the list alone. */
export type CardDepositRecord = Omit<
  CardDepositRow,
  'depositId' | 'name' | 'goodsType' | 'userName' | 'finalUserId'
>

declare module '@/utils/apiTable' {
  interface Replies {
    depositRecord: CardDepositRow[]
    depositDetail: { depositDVO?: CardDepositRecord | null }
  }
}
