/** Why the resale balance changed: a sale, a forfeited deposit or a withdrawal. */
export const BalanceType = { card: 2, deposit: 3, withdrawal: 4, collectible: 5 } as const
export type BalanceType = (typeof BalanceType)[keyof typeof BalanceType]

export const BalanceWithdrawalStatus = { pending: 1, paid: 3, failed: 4 } as const
export type BalanceWithdrawalStatus = (typeof BalanceWithdrawalStatus)[keyof typeof BalanceWithdrawalStatus]

/** A change of the resale balance. */
export interface BalanceRow {
  /** Why the balance changed. */
  type: BalanceType
  /** Only for withdrawals. */
  status?: BalanceWithdrawalStatus
  /** Amount in yuan, never negative. */
  reward: number
  createTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The changes of the resale balance. */
    getBalanceList: BalanceRow[]
    /** Withdraws money from the resale balance. */
    getBalance: void
  }
}
