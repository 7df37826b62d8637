/** `won` means that the user got at least one share, not necessarily all shares that they applied for. */
export const AllocationStatus = { open: 0, won: 1, none: 2 } as const
export type AllocationStatus = (typeof AllocationStatus)[keyof typeof AllocationStatus]

export interface GroupBuyApplication {
  id: number
  brandName: string
  name: string
  picUrl: string
  /** The user's application for the group buy. The fields above describe the product. */
  coPurchasingRecord: {
    status: AllocationStatus
    /** When the user applied. */
    boughtTime: string
    /** Points per share. */
    pointsPrice: number
    /** Number of shares applied for. */
    count: number
    /** Number of shares allocated. */
    boughtCount: number
  }
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** GET returns the user's applications, POST submits a new one. */
    coPurchasing: { list: GroupBuyApplication[]; totalPages: number }
  }
}
