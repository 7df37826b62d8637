import type { PriceText } from '@/components/Price.vue'
import { OrderType, type FullOrder, type OrderSummary } from '@/domain/order/records'
import { RefundStatus } from '@/domain/order/refundStatus'
import type { orderTexts } from '@/lang/orderTexts'
import { add, cleanAmountInput } from '@/utils/money'
import { formatPrice } from '@/utils/price'
import { isValidPhone } from '@/utils/validators'
import { RefundType, type RefundRecord } from './records'

export type OrderTexts = (typeof orderTexts)['zh']

/**
 * What a button does: show the refund request, remind the seller, open the form for the return details (`ship`), or
 * open the form for changing the refund request.
 */
export type RefundAction = 'detail' | 'remind' | 'ship' | 'change'

/** `state` is the status text in the list of refund requests. The button runs the `action`. */
export function toRefundCardView(
  { refundStatus, refundType }: Pick<OrderSummary, 'refundStatus' | 'refundType'>,
  texts: OrderTexts,
): { state?: string; action: RefundAction; buttonText: string } {
  const isReturn = refundType === RefundType.withReturn
  const detailsButton = { action: 'detail', buttonText: texts.viewDetails } as const
  switch (refundStatus) {
    case RefundStatus.requested:
      return { state: texts.merchantProcessing, action: 'remind', buttonText: texts.remindToProcess }
    case RefundStatus.approved:
      return isReturn
        ? { state: texts.awaitingReturnShipment, action: 'ship', buttonText: texts.enterReturnShipment }
        : { state: texts.awaitingRefundMessage, action: 'ship', buttonText: texts.enterRefundMessage }
    case RefundStatus.changesRequested:
      return { state: texts.toSubmit, action: 'change', buttonText: texts.editRefundRequest }
    case RefundStatus.returning:
      return { state: texts.awaitingRefund, action: 'remind', buttonText: texts.remindToRefund }
    case RefundStatus.refunded:
      return { state: texts.refunded, ...detailsButton }
    case RefundStatus.rejected:
      return { state: texts.refundRejected, ...detailsButton }
    case RefundStatus.paymentRefused:
      return { state: texts.refundRejectedContact, ...detailsButton }
    default:
      return detailsButton
  }
}

interface RefundDetailsView {
  /** Explains what the seller still has to do. */
  notice?: string
  /** Explains the seller's decision. */
  result?: string
  /** Short status of the refund. */
  tag?: string
  /** Whether the buyer has sent the return details, which the page then shows. */
  hasReturnDetails?: boolean
  buttonText?: string
  action?: RefundAction
}

export function toRefundDetailsView(
  { status, refundType }: Pick<RefundRecord, 'status' | 'refundType'>,
  texts: OrderTexts,
): RefundDetailsView {
  const isReturn = refundType === RefundType.withReturn
  const viewByStatus: Record<RefundStatus, RefundDetailsView> = {
    [RefundStatus.requested]: { notice: texts.requestSubmitted, tag: texts.refunding },
    [RefundStatus.approved]: {
      result: isReturn ? texts.approvedReturn : texts.approvedRefund,
      tag: texts.refunding,
      buttonText: isReturn ? texts.enterReturnShipmentButton : texts.enterRefundMessageButton,
      action: 'ship',
    },
    [RefundStatus.changesRequested]: {
      result: texts.sentBack,
      buttonText: texts.editRefundRequestButton,
      action: 'change',
    },
    [RefundStatus.returning]: {
      notice: isReturn ? texts.returnSubmitted : texts.refundMessageSubmitted,
      tag: texts.refunding,
      hasReturnDetails: true,
    },
    [RefundStatus.refunded]: { result: texts.refundCompleted, tag: texts.refunded, hasReturnDetails: true },
    [RefundStatus.rejected]: { result: texts.requestRejectedContact, tag: texts.refundClosed },
    [RefundStatus.paymentRefused]: {
      result: texts.refundRejectedContact,
      tag: texts.refundClosed,
      hasReturnDetails: true,
    },
  }
  return viewByStatus[status] ?? {}
}

/** In yuan. A refund cannot exceed this amount. */
export const getPaidAmount = ({
  moneyRecord,
  actualPrice,
}: Pick<FullOrder, 'moneyRecord' | 'actualPrice'>) =>
  moneyRecord?.length ? add(0, ...moneyRecord.map(({ money }) => money)) : actualPrice

/** Formats the price of an order in the way it was paid: in yuan, in points, or both. */
export function toCostText(
  { orderType, goodsPrice }: Pick<FullOrder, 'orderType' | 'goodsPrice'>,
  amountInYuan: number,
  texts: OrderTexts,
): PriceText {
  if (orderType !== OrderType.points) return { amount: formatPrice(amountInYuan) }
  return {
    sign: '',
    amount: formatPrice(goodsPrice),
    unit: texts.points,
    extraYuan: amountInYuan > 0 ? formatPrice(amountInYuan) : undefined,
  }
}

/** Labels of the refund types, starting with type 1. */
export const refundTypeLabels = ['退货退款', '退款（无需退货）']
/** Labels of the values of `takeDeliveryStatus`. */
export const receiptStateLabels = ['已收到货', '未收到货']

export const refundReasons: Record<RefundType, readonly string[]> = {
  [RefundType.withReturn]: [
    '收到商品破损',
    '收到商品与描述不符',
    '商品质量问题',
    '材质问题',
    '假冒品牌',
    '商家发错货',
    '我不想要了',
    '7天无理由退货',
    '其他',
  ],
  [RefundType.moneyOnly]: [
    '快递一直未送达',
    '快递无跟踪记录',
    '未按承诺时间发货',
    '空包裹',
    '缺货',
    '我不想要了',
    '其他',
  ],
}

export const refundReasonsBeforeShipment = ['未按承诺时间发货', '缺货', '我不想要了', '其他']

/** Removes everything that is not part of an amount with two decimals. */
export const cleanAmount = (input: string) => cleanAmountInput(input).replace(/(\.\d\d).+/, '$1')

export interface RefundRequest {
  refundType?: RefundType
  /** 0: the buyer has received the products; 1: not yet. */
  takeDeliveryStatus?: 0 | 1
  refundReason: string
  /** Amount in yuan, as the buyer has typed it. */
  refundMoney: string
  /** The buyer's explanation. */
  refundDetail: string
}

export function validateRefundRequest(
  { refundType, takeDeliveryStatus, refundReason, refundMoney }: RefundRequest,
  order: FullOrder,
): string | undefined {
  if (!refundType) return '请选择售后类型'
  if (refundType !== RefundType.moneyOnly && takeDeliveryStatus === undefined) return '请选择收货状态'
  if (!refundReason) return '请选择退款原因'
  const maxRefund = getPaidAmount(order)
  // the order was only paid with points or coupons, which are returned automatically, so no amount is needed
  if (!maxRefund) return undefined
  if (!refundMoney) return '请输入退款金额'
  const amount = Number(refundMoney)
  return amount >= 0.01 && amount <= maxRefund ? undefined : '请输入正确金额'
}

export function validateReturnDetails({
  phone,
  message,
}: {
  phone: string
  message: string
}): string | undefined {
  if (!phone) return '请输入联系电话'
  if (!message.trim()) return '请输入留言'
  return isValidPhone(phone) ? undefined : '手机格式错误'
}
