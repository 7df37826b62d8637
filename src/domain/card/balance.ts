/** Why money came onto the resale balance, or left it. */
export const BalanceType = { card: 2, deposit: 3, withdrawal: 4, collectible: 5 } as const
export type BalanceType = (typeof BalanceType)[keyof typeof BalanceType]

export const CashOutStatus = { underWay: 1, paid: 3, failed: 4 } as const
export type CashOutStatus = (typeof CashOutStatus)[keyof typeof CashOutStatus]

export interface BalanceRow {
  type: BalanceType
  /** Of a withdrawal. */
  status?: CashOutStatus
  /** Yuan, without a sign. */
  reward: number
  createTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getBalanceList: BalanceRow[]
    getBalance: void
  }
}
