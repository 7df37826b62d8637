/** How far an application has come, and who acts next. */
export const RefundStatus = {
  /** The merchant looks at it … */
  filed: 200,
  /** … and has agreed: the buyer says how the goods come back, or why none do … */
  agreed: 101,
  /** … or has sent it back for changes. */
  sentBack: 102,
  /** The merchant waits for the parcel and pays. */
  returning: 201,
  refunded: 900,
  refused: 901,
  /** The goods came back, but no money is paid. */
  unpaid: 902,
} as const
export type RefundStatus = (typeof RefundStatus)[keyof typeof RefundStatus]

/** The application has ended without a refund: the order goes on as before. */
export const isClosed = (status: RefundStatus) =>
  status === RefundStatus.refused || status === RefundStatus.unpaid

export const RefundType = { withReturn: 1, moneyOnly: 2 } as const
export type RefundType = (typeof RefundType)[keyof typeof RefundType]

/** What the buyer asks for, and what has become of it. Amounts are yuan, times are texts to show. */
export interface RefundRecord {
  id: number
  status: RefundStatus
  refundType: RefundType
  /** 0: the goods have been received. */
  takeDeliveryStatus: 0 | 1
  refundReason: string
  refundMoney: number
  refundDetail: string
  picUrls: string[]
  refundTime: string
  /** The merchant's words. */
  remark: string | null
  handleRefundTime: string
  /** What the buyer has written about the way back. */
  shipChannel: string
  shipSn: string
  userPhone: string
  returnGoodsMsg: string
  returnGoodsPicUrls: string[]
}

export interface Carrier {
  code: string
  name: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    refundOrderDetail: RefundRecord
    SupportExpress: Carrier[]
  }
}
