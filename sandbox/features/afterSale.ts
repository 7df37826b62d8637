import { RefundType, type Carrier, type RefundRecord } from '@/domain/afterSale/records'
import { RefundStatus } from '@/domain/order/refundStatus'
import { NoticeType } from '@/domain/notice/records'
import {
  REJECTED,
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type JsonObject,
} from '../core/endpoints'
import { schedule, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { returnCoupons } from './coupon'
import { getArtUrl, toFen, returnStock } from './products'
import { rejectUnknownOrder, findAllowedActions, findOrder } from './myOrders'
import { notify } from './notices'
import { orders, OrderStatus, OrderType, sum, type Order } from './order'
import { returnPoints } from './points'
import { revokeEarnedPoints } from './pointsLedger'

const carriers: Carrier[] = [
  { code: 'SF', name: '顺丰快递' },
  { code: 'ZTO', name: '中通快递' },
  { code: 'STO', name: '申通快递' },
  { code: 'YTO', name: '圆通快递' },
  { code: 'EMS', name: 'EMS' },
]

/** The merchant's default messages to the buyer, by the old and the new status of the refund. */
const remarksByStatusChange: Partial<Record<RefundStatus, Partial<Record<RefundStatus, string>>>> = {
  [RefundStatus.requested]: {
    [RefundStatus.approved]: '同意您的申请。',
    [RefundStatus.changesRequested]: '请补充说明后重新提交。',
    [RefundStatus.rejected]: '经核对，不符合售后条件。',
  },
  [RefundStatus.returning]: {
    [RefundStatus.refunded]: '款项已按原支付方式退回。',
    [RefundStatus.paymentRefused]: '寄回的商品与订单不符。',
  },
}

const noticeTitleByStatus: Partial<Record<RefundStatus, string>> = {
  [RefundStatus.approved]: '售后申请已通过',
  [RefundStatus.changesRequested]: '售后申请需要补充',
  [RefundStatus.rejected]: '售后申请未通过',
  [RefundStatus.refunded]: '退款已退回',
  [RefundStatus.paymentRefused]: '退货未通过',
}

/**
 * Gives the buyer back the points that they paid, and deducts the points that they earned with the refunded money.
 * Products go back into stock unless the buyer keeps them. After a full refund, the buyer also gets the coupons back.
 */
function applyRefund(order: Order, { refundType, refundMoney }: RefundRecord) {
  const { lines, couponIds, receivedAmounts } = order
  if (order.orderType === OrderType.points) returnPoints(order)
  revokeEarnedPoints(order, toFen(Number(refundMoney)))
  if (refundType === RefundType.withReturn || order.status === OrderStatus.paid)
    for (const { productId, number } of lines) returnStock(productId, number)
  if (toFen(Number(refundMoney)) === sum(receivedAmounts)) returnCoupons(couponIds)
}

function setRefundStatus(order: Order, status: RefundStatus, remark?: string): boolean {
  const { refund, lines } = order
  const defaultRemark = refund && remarksByStatusChange[refund.status]?.[status]
  if (!defaultRemark) return false
  const mustReturn = status === RefundStatus.approved && refund.refundType === RefundType.withReturn
  Object.assign(refund, {
    status,
    remark: remark ?? defaultRemark + (mustReturn ? '请寄至上海市黄浦区澄怀路88号3层售后部。' : ''),
    handleRefundTime: formatServerTime(now()),
  })
  if (status === RefundStatus.refunded) applyRefund(order, refund)
  notify(order.userId, NoticeType.system, {
    title: noticeTitleByStatus[status]!,
    message: `${lines[0].name}${lines.length > 1 ? ` 等 ${lines.length} 件` : ''}：${refund.remark}`,
    link: `/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail?orderId=${order.id}`,
  })
  return true
}

function scheduleMerchantReply(order: Order, status: RefundStatus) {
  const { refund } = order
  const previousStatus = refund?.status
  schedule(
    now() + 2 * MINUTE,
    () => order.refund === refund && refund?.status === previousStatus && setRefundStatus(order, status),
  )
}

function validateApplication(
  order: Order,
  { refundType, refundReason, refundMoney }: JsonObject,
): string | undefined {
  if (order.refund && order.refund.status !== RefundStatus.changesRequested) return '该订单已申请售后'
  const { confirm, comment } = findAllowedActions(order)
  const isNotShipped = order.status === OrderStatus.paid
  if (!order.refund && !confirm && !comment && !isNotShipped) return '该订单不能申请售后'
  if (isNotShipped && refundType === RefundType.withReturn) return '商品尚未发出，无需退货'
  if (refundType !== RefundType.withReturn && refundType !== RefundType.moneyOnly) return '请选择售后类型'
  if (!refundReason) return '请选择退款原因'
  const amount = toFen(Number(refundMoney))
  const paidAmount = sum(order.receivedAmounts)
  if (paidAmount ? !(amount > 0 && amount <= paidAmount) : amount !== 0) return '退款金额不正确'
  return undefined
}

const isImageKey = (picture: string) => !picture.includes('/')

defineEndpoints({
  'order/refundDetail/:orderId': requireUser(({ user, origin, pathParams: [orderId] }) => {
    const refund = findOrder(user, orderId)?.refund
    if (!refund) return reject(REJECTED, '没有售后申请')
    const toImageUrls = (pictures: string[]) =>
      pictures.map((picture) => (isImageKey(picture) ? getArtUrl(origin, picture) : picture))
    const { picUrls, returnGoodsPicUrls } = refund
    return { ...refund, picUrls: toImageUrls(picUrls), returnGoodsPicUrls: toImageUrls(returnGoodsPicUrls) }
  }),
  'order/refund': requireUser(({ input, user }) => {
    const order = findOrder(user, input.orderId)
    if (!order) return rejectUnknownOrder()
    const validationError = validateApplication(order, input)
    if (validationError) return reject(REJECTED, validationError)
    const { refundType, takeDeliveryStatus, refundReason, refundMoney, refundDetail, picUrls } =
      input as unknown as RefundRecord
    order.refund = {
      id: order.refund?.id ?? nextId(),
      status: RefundStatus.requested,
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
    scheduleMerchantReply(order, RefundStatus.approved)
  }),
  'order/supportExpress': () => carriers,
  'order/writeRefundShip': requireUser(({ input, user }) => {
    const order = orders.value.find(
      (order) => order.userId === user.id && order.refund?.id === Number(input.id),
    )
    if (!order?.refund) return rejectUnknownOrder()
    if (order.refund.status !== RefundStatus.approved) return reject(REJECTED, '退货信息已提交')
    Object.assign(order.refund, {
      status: RefundStatus.returning,
      shipChannel: input.shipChannel,
      shipSn: input.shipSn,
      userPhone: input.phone,
      returnGoodsMsg: input.message,
      returnGoodsPicUrls: input.picUrls,
    })
    scheduleMerchantReply(order, RefundStatus.refunded)
  }),
})

defineControls({
  /** Replies to a refund application as the merchant. `remark` is the message to the buyer. */
  answerRefund({ orderId, status, remark }) {
    const order = orders.value.find(({ id }) => id === Number(orderId))
    if (!order || !setRefundStatus(order, status as RefundStatus, remark as string | undefined))
      throw new Error(`the refund of order ${orderId} can't change to status ${status}`)
  },
})
