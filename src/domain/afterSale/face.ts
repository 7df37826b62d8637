import type { PriceText } from '@/components/Price.vue'
import { OrderType, type FullOrder, type OrderRow } from '@/domain/order/records'
import type { orderInfo } from '@/lang/orderInfo'
import { add } from '@/utils/money'
import { defaultPriceFormat } from '@/utils/price'
import { isValidPhone } from '@/utils/validators'
import { RefundStatus, RefundType, type RefundRecord } from './records'

export type Lang = (typeof orderInfo)['zh']

export type Action = 'detail' | 'remind' | 'ship' | 'change'

/** Where an application stands and the one thing that the buyer can do about it. */
export function toRefundCardView(
  { refundStatus, refundType }: Pick<OrderRow, 'refundStatus' | 'refundType'>,
  texts: Lang,
): { state?: string; action: Action; button: string } {
  const isReturn = refundType === RefundType.withReturn
  const detail = { action: 'detail', button: texts.viewdetails } as const
  switch (refundStatus) {
    case RefundStatus.filed:
      return { state: texts.Waiting, action: 'remind', button: texts.processing }
    case RefundStatus.agreed:
      return isReturn
        ? { state: texts.Logisticsing, action: 'ship', button: texts.Logistics }
        : { state: texts.Instructionsing, action: 'ship', button: texts.Instructions }
    case RefundStatus.sentBack:
      return { state: texts.Tosubmit, action: 'change', button: texts.refund }
    case RefundStatus.returning:
      return { state: texts.waitrefund, action: 'remind', button: texts.perform }
    case RefundStatus.refunded:
      return { state: texts.Refundsuccess, ...detail }
    case RefundStatus.refused:
      return { state: texts.notapproved, ...detail }
    case RefundStatus.unpaid:
      return { state: texts.Norefund, ...detail }
    default:
      return detail
  }
}

interface DetailFace {
  /** What is waited for. */
  notice?: string
  /** What the merchant has said. */
  result?: string
  /** How the refund stands. */
  tag?: string
  /** The buyer has written about the way back. */
  isAnswered?: boolean
  button?: string
  action?: Action
}

/** What the page of one application says about it. */
export function toRefundDetailsView(
  { status, refundType }: Pick<RefundRecord, 'status' | 'refundType'>,
  texts: Lang,
): DetailFace {
  const isReturn = refundType === RefundType.withReturn
  const faces: Record<RefundStatus, DetailFace> = {
    [RefundStatus.filed]: { notice: texts.putin, tag: texts.refundof },
    [RefundStatus.agreed]: {
      result: isReturn ? texts.result1 : texts.result2,
      tag: texts.refundof,
      button: isReturn ? texts.returnlogistics : texts.RefundInstructions,
      action: 'ship',
    },
    [RefundStatus.sentBack]: { result: texts.resubmit, button: texts.ModifiyApplication, action: 'change' },
    [RefundStatus.returning]: {
      notice: isReturn ? texts.submitLogistics : texts.instruction,
      tag: texts.refundof,
      isAnswered: true,
    },
    [RefundStatus.refunded]: { result: texts.agreedrefund, tag: texts.Refundsuccess, isAnswered: true },
    [RefundStatus.refused]: { result: texts.Noapply, tag: texts.RefundClose },
    [RefundStatus.unpaid]: { result: texts.Norefund, tag: texts.RefundClose, isAnswered: true },
  }
  return faces[status] ?? {}
}

/** What the buyer has really paid, in yuan; never more can be paid back. */
export const paidFor = ({ moneyRecord, actualPrice }: Pick<FullOrder, 'moneyRecord' | 'actualPrice'>) =>
  moneyRecord?.length ? add(0, ...moneyRecord.map(({ money }) => money)) : actualPrice

/** What an order cost, in the form in which it was paid: points, money, or both. */
export function costOf(
  { orderType, goodsPrice }: Pick<FullOrder, 'orderType' | 'goodsPrice'>,
  money: number,
  texts: Lang,
): PriceText {
  const write = defaultPriceFormat.priceToLocaleString
  if (orderType !== OrderType.points) return { amount: write(money) }
  return {
    sign: '',
    amount: write(goodsPrice),
    unit: texts.integral,
    besides: money > 0 ? write(money) : undefined,
  }
}

export const kinds = ['退货退款', '退款（无需退货）']
export const receiptStates = ['已收到货', '未收到货']

export const reasons: Record<RefundType, readonly string[]> = {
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

/** Of goods that have not been sent: nothing can come back. */
export const unsentReasons = ['未按承诺时间发货', '缺货', '我不想要了', '其他']

/** An amount while it is typed: a character that does not belong there goes again. */
export const amountText = (typed: string) => (/^\d*(\.\d{0,2})?$/.test(typed) ? typed : typed.slice(0, -1))

export interface Application {
  refundType?: RefundType
  takeDeliveryStatus?: 0 | 1
  refundReason: string
  refundMoney: string
  refundDetail: string
}

/** The first thing that is wrong with an application. */
export function validateRefundRequest(
  { refundType, takeDeliveryStatus, refundReason, refundMoney }: Application,
  order: FullOrder,
): string | undefined {
  if (!refundType) return '请选择售后类型'
  if (refundType !== RefundType.moneyOnly && takeDeliveryStatus === undefined) return '请选择收货状态'
  if (!refundReason) return '请选择退款原因'
  const most = paidFor(order)
  // points and coupons come back by themselves
  if (!most) return undefined
  if (!refundMoney) return '请输入退款金额'
  const amount = Number(refundMoney)
  return amount >= 0.01 && amount <= most ? undefined : '请输入正确金额'
}

export function validateReturn({ phone, message }: { phone: string; message: string }): string | undefined {
  if (!phone) return '请输入联系电话'
  if (!message.trim()) return '请输入留言'
  return isValidPhone(phone) ? undefined : '手机格式错误'
}
