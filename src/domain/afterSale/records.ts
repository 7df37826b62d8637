import type { RefundStatus } from '@/domain/order/refundStatus'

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
    /** The carriers with which buyers can return products. */
    SupportExpress: Carrier[]
  }
}
