/** The progress of a refund request. */
export const RefundStatus = {
  /** The seller has to review the request. */
  requested: 200,
  /** The seller has approved the request. The buyer now has to send the return details. */
  approved: 101,
  /** The seller has asked the buyer to change the request. */
  changesRequested: 102,
  /** The buyer has sent the return details, and the seller has to pay the refund. */
  returning: 201,
  refunded: 900,
  rejected: 901,
  /** The products were returned, but the seller has refused to pay. */
  paymentRefused: 902,
} as const
export type RefundStatus = (typeof RefundStatus)[keyof typeof RefundStatus]

/** Whether a refund request has ended without a refund. The order then continues as usual. */
export const isRejected = (status: RefundStatus) =>
  status === RefundStatus.rejected || status === RefundStatus.paymentRefused

export const RefundType = { withReturn: 1, moneyOnly: 2 } as const
export type RefundType = (typeof RefundType)[keyof typeof RefundType]

/** A refund request and the seller's response. Amounts are in yuan, times are texts for display. */
export interface RefundRecord {
  id: number
  status: RefundStatus
  refundType: RefundType
  /** 0: the buyer has received the products; 1: not yet. */
  takeDeliveryStatus: 0 | 1
  refundReason: string
  /** Amount that the buyer wants back. */
  refundMoney: number
  /** The buyer's explanation. */
  refundDetail: string
  /** Photos that the buyer has sent with the request. */
  picUrls: string[]
  /** When the buyer requested the refund. */
  refundTime: string
  /** Message from the seller. */
  remark: string | null
  /** When the seller decided on the request. */
  handleRefundTime: string
  // the following fields are empty until the buyer has sent the return details
  /** The carrier of the return shipment. */
  shipChannel: string
  /** The tracking number of the return shipment. */
  shipSn: string
  /** Phone number of the buyer. */
  userPhone: string
  /** The buyer's message about the return. */
  returnGoodsMsg: string
  /** Photos of the returned products. */
  returnGoodsPicUrls: string[]
}

export interface Carrier {
  code: string
  name: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The refund request for an order. */
    refundOrderDetail: RefundRecord
    /** The carriers with which buyers can return products. */
    SupportExpress: Carrier[]
  }
}
