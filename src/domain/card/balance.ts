/** Source of a change of the resale balance: sales, forfeited deposits and withdrawals. */
export const BalanceType = { card: 2, deposit: 3, withdrawal: 4, collectible: 5 } as const
export type BalanceType = (typeof BalanceType)[keyof typeof BalanceType]

export const BalanceWithdrawalStatus = { pending: 1, paid: 3, failed: 4 } as const
export type BalanceWithdrawalStatus = (typeof BalanceWithdrawalStatus)[keyof typeof BalanceWithdrawalStatus]

export interface BalanceRow {
  type: BalanceType
  /** Only for withdrawals. */
  status?: BalanceWithdrawalStatus
  /** Amount in yuan, never negative. */
  reward: number
  createTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getBalanceList: BalanceRow[]
    getBalance: void
  }
}
