/** What became of an application. */
export const Allotment = { open: 0, won: 1, none: 2 } as const
export type Allotment = (typeof Allotment)[keyof typeof Allotment]

export interface GroupBuyRow {
  id: number
  brandName: string
  name: string
  picUrl: string
  coPurchasingRecord: {
    status: Allotment
    boughtTime: string
    /** Points for one sheet. */
    pointsPrice: number
    /** Sheets applied for. */
    count: number
    /** Sheets won. */
    boughtCount: number
  }
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** Asked, the user's applications; sent to, it takes a new one. */
    coPurchasing: { list: GroupBuyRow[]; totalPages: number }
  }
}
