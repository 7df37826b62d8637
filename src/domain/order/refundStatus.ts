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
export const isRefundRejected = (status: RefundStatus) =>
  status === RefundStatus.rejected || status === RefundStatus.paymentRefused
