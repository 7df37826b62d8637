import { RefundStatus, RefundType, type Carrier, type RefundRecord } from '@/domain/afterSale/records'
import { NoticeType } from '@/domain/notice/records'
import { defineControls, reject, defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import { schedule, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { spendCoupons } from './coupon'
import { artUrl, fen, giveBack } from './products'
import { gone, options, orderOf } from './myOrders'
import { notify } from './notices'
import { orders, OrderStatus, OrderType, sum, type Order } from './order'
import { returnPoints } from './points'
import { takeBack } from './pointsLedger'

const REFUSED = 700

const carriers: Carrier[] = [
  { code: 'SF', name: '顺丰快递' },
  { code: 'ZTO', name: '中通快递' },
  { code: 'STO', name: '申通快递' },
  { code: 'YTO', name: '圆通快递' },
  { code: 'EMS', name: 'EMS' },
]

/** What the merchant can answer, and with which words. */
const answers: Partial<Record<RefundStatus, Partial<Record<RefundStatus, string>>>> = {
  [RefundStatus.filed]: {
    [RefundStatus.agreed]: '同意您的申请。',
    [RefundStatus.sentBack]: '请补充说明后重新提交。',
    [RefundStatus.refused]: '经核对，不符合售后条件。',
  },
  [RefundStatus.returning]: {
    [RefundStatus.refunded]: '款项已按原支付方式退回。',
    [RefundStatus.unpaid]: '寄回的商品与订单不符。',
  },
}

const headlines: Partial<Record<RefundStatus, string>> = {
  [RefundStatus.agreed]: '售后申请已通过',
  [RefundStatus.sentBack]: '售后申请需要补充',
  [RefundStatus.refused]: '售后申请未通过',
  [RefundStatus.refunded]: '退款已退回',
  [RefundStatus.unpaid]: '退货未通过',
}

/** Money and points go back; the goods that came with them are for sale again, and so are coupons without a purchase. */
function payBack(order: Order, { refundType, refundMoney }: RefundRecord) {
  const { goods, couponIds, money } = order
  if (order.orderType === OrderType.points) returnPoints(order)
  takeBack(order, fen(Number(refundMoney)))
  if (refundType === RefundType.withReturn || !order.shipTime)
    for (const { productId, number } of goods) giveBack(productId, number)
  if (fen(Number(refundMoney)) === sum(money)) spendCoupons(couponIds, -1)
}

function answer(order: Order, status: RefundStatus, remark?: string): boolean {
  const { refund } = order
  const words = refund && answers[refund.status]?.[status]
  if (!words) return false
  Object.assign(refund, { status, remark: remark ?? words, handleRefundTime: formatServerTime(now()) })
  if (status === RefundStatus.refunded) payBack(order, refund)
  notify(order.userId, NoticeType.system, {
    title: headlines[status]!,
    message: `${order.goods[0].name}：${refund.remark}`,
    link: `/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail?orderId=${order.id}`,
  })
  return true
}

/** In the demo a merchant agrees after a while, and pays once the parcel is back. */
function leaveToMerchant(order: Order, status: RefundStatus) {
  const { refund } = order
  const asked = refund?.status
  schedule(
    now() + 2 * MINUTE,
    () => order.refund === refund && refund?.status === asked && answer(order, status),
  )
}

/** Why an application is not taken. */
function faultOf(order: Order, { refundType, refundReason, refundMoney }: Fields): string | undefined {
  if (order.refund && order.refund.status !== RefundStatus.sentBack) return '该订单已申请售后'
  const { confirm, comment } = options(order)
  const isUnsent = order.status === OrderStatus.paid
  if (!order.refund && !confirm && !comment && !isUnsent) return '该订单不能申请售后'
  if (isUnsent && refundType === RefundType.withReturn) return '商品尚未发出，无需退货'
  if (refundType !== RefundType.withReturn && refundType !== RefundType.moneyOnly) return '请选择售后类型'
  if (!refundReason) return '请选择退款原因'
  const amount = fen(Number(refundMoney))
  const paid = sum(order.money)
  if (paid ? !(amount > 0 && amount <= paid) : amount !== 0) return '退款金额不正确'
  return undefined
}

const isDrawn = (picture: string) => !picture.includes('/')

defineEndpoints({
  'order/refundDetail/:orderId': requireUser(({ user, origin, values: [orderId] }) => {
    const refund = orderOf(user, orderId)?.refund
    if (!refund) return reject(REFUSED, '没有售后申请')
    const urls = (pictures: string[]) => pictures.map((one) => (isDrawn(one) ? artUrl(origin, one) : one))
    const { picUrls, returnGoodsPicUrls } = refund
    return { ...refund, picUrls: urls(picUrls), returnGoodsPicUrls: urls(returnGoodsPicUrls) }
  }),
  'order/refund': requireUser(({ input, user }) => {
    const order = orderOf(user, input.orderId)
    if (!order) return gone()
    const fault = faultOf(order, input)
    if (fault) return reject(REFUSED, fault)
    const { refundType, takeDeliveryStatus, refundReason, refundMoney, refundDetail, picUrls } =
      input as unknown as RefundRecord
    order.refund = {
      id: order.refund?.id ?? nextId(),
      status: RefundStatus.filed,
      refundType,
      takeDeliveryStatus,
      refundReason,
      refundMoney,
      refundDetail,
      picUrls,
      refundTime: formatServerTime(now()),
      remark: null,
      handleRefundTime: '',
      shipChannel: '',
      shipSn: '',
      userPhone: '',
      returnGoodsMsg: '',
      returnGoodsPicUrls: [],
    }
    leaveToMerchant(order, RefundStatus.agreed)
  }),
  'order/supportExpress': () => carriers,
  'order/writeRefundShip': requireUser(({ input, user }) => {
    const order = orders.value.find((one) => one.userId === user.id && one.refund?.id === Number(input.id))
    if (!order?.refund) return gone()
    if (order.refund.status !== RefundStatus.agreed) return reject(REFUSED, '退货信息已提交')
    Object.assign(order.refund, {
      status: RefundStatus.returning,
      shipChannel: input.shipChannel,
      shipSn: input.shipSn,
      userPhone: input.phone,
      returnGoodsMsg: input.message,
      returnGoodsPicUrls: input.picUrls,
    })
    leaveToMerchant(order, RefundStatus.refunded)
  }),
})

defineControls({
  /** The merchant's answer to an application: {orderId, status, remark}. */
  answerRefund({ orderId, status, remark }) {
    const order = orders.value.find(({ id }) => id === Number(orderId))
    if (!order || !answer(order, status as RefundStatus, remark as string | undefined))
      throw new Error(`order ${orderId} has no application for the answer ${status}`)
  },
})
