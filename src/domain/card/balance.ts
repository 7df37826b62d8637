/**
 * Why the resale balance changed: `card` and `collectible` are sales, `deposit` is a deposit that a bidder has
 * forfeited.
 */
export const BalanceType = { card: 2, deposit: 3, withdrawal: 4, collectible: 5 } as const
export type BalanceType = (typeof BalanceType)[keyof typeof BalanceType]

export const BalanceWithdrawalStatus = { pending: 1, paid: 3, failed: 4 } as const
export type BalanceWithdrawalStatus = (typeof BalanceWithdrawalStatus)[keyof typeof BalanceWithdrawalStatus]

/** A change of the resale balance. */
export interface BalanceRow {
  type: BalanceType
  /** Status of a withdrawal; missing for all other changes. */
  status?: BalanceWithdrawalStatus
  /** Amount of the change in yuan; positive even for withdrawals. */
  reward: number
  createTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getBalanceList: BalanceRow[]
    /** Despite its name, withdraws money from the resale balance. */
    getBalance: void
  }
}
