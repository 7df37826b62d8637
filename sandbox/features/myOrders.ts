import { RefundStatus } from '@/domain/order/refundStatus'
import { Mall } from '@/domain/product/records'
import type {
  HandleOption,
  DetailLine,
  OrderDetail,
  OrderBase,
  OrderPage,
  OrderSummary,
} from '@/domain/order/records'
import { operator } from '@/settings/operator'
import { REJECTED, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import type { User } from '../core/users'
import { DAY, formatServerTime } from '../core/state'
import { addressesByUserId } from './address'
import {
  coupons,
  toCouponRow,
  calculateCouponDiscount,
  returnCoupons,
  spendCoupons,
  findUsableCoupons,
  type PricedLine,
} from './coupon'
import { getArtUrl, findProduct, toYuan } from './products'
import {
  cancelOrder,
  isReturned,
  orders,
  OrderStatus,
  OrderType,
  calculateOnlinePayment,
  markReceived,
  sum,
  DeliveryMethod,
  type Order,
  type OrderLine,
} from './order'

export const rejectUnknownOrder = () => reject(REJECTED, '订单不存在')

export const findOrder = (user: User, id: unknown) =>
  orders.value.find((order) => order.userId === user.id && order.id === Number(id))

const isDigital = ({ tradingType }: Order) => tradingType === Mall.digital

const hasRefundStatus =
  (...statuses: RefundStatus[]) =>
  ({ refund }: Order) =>
    refund !== undefined && statuses.includes(refund.status)

const isRefundAwaitingBuyer = hasRefundStatus(RefundStatus.approved, RefundStatus.changesRequested)
const isRefundAwaitingMerchant = hasRefundStatus(RefundStatus.requested, RefundStatus.returning)

/**
 * Which orders the tabs of the order list (0 to 4) and of the after-sales list (5 to 8) show. 9 selects the paid orders
 * of the digital mall.
 */
const tabFilters: Record<number, (order: Order) => boolean> = {
  0: () => true,
  1: ({ status }) => status === OrderStatus.unpaid,
  2: (order) =>
    [OrderStatus.depositPaid, OrderStatus.balanceDue, OrderStatus.paid].some(
      (activeStatus) => activeStatus === order.status,
    ) && !isReturned(order),
  3: (order) => findAllowedActions(order).confirm,
  4: (order) => findAllowedActions(order).comment,
  5: ({ refund }) => refund !== undefined,
  6: isRefundAwaitingBuyer,
  7: hasRefundStatus(RefundStatus.refunded, RefundStatus.rejected, RefundStatus.paymentRefused),
  8: isRefundAwaitingMerchant,
  9: ({ payTime }) => payTime !== undefined,
}

export function findAllowedActions(order: Order): HandleOption {
  const { status, lines } = order
  const isUnpaid = status === OrderStatus.unpaid
  const isReceived = status === OrderStatus.received
  // the buyer can't confirm or review an order while a refund is pending or after returning the products
  const hasNoRefund = !isRefundAwaitingBuyer(order) && !isRefundAwaitingMerchant(order) && !isReturned(order)
  return {
    pay: isUnpaid,
    cancel: isUnpaid,
    confirm: hasNoRefund && status === OrderStatus.shipped,
    comment: hasNoRefund && isReceived && lines.some(({ comment }) => !comment),
    rebuy: isReceived,
  }
}

const statusTexts: Record<Order['status'], string> = {
  [OrderStatus.unpaid]: '待付款',
  [OrderStatus.cancelled]: '已取消',
  [OrderStatus.balanceDue]: '待付尾款',
  [OrderStatus.depositPaid]: '已付定金',
  [OrderStatus.paid]: '待发货',
  [OrderStatus.shipped]: '待收货',
  [OrderStatus.received]: '待评价',
}

function getStatusText(order: Order): string {
  const { status, takeMethod, lines } = order
  if (isReturned(order)) return '已退款'
  if (isRefundAwaitingBuyer(order) || isRefundAwaitingMerchant(order)) return '售后中'
  if (
    takeMethod === DeliveryMethod.custody &&
    (status === OrderStatus.paid || status === OrderStatus.received)
  )
    return '已托管'
  const isPickedUpByBuyer = takeMethod === DeliveryMethod.collect
  return isPickedUpByBuyer && (status === OrderStatus.paid || status === OrderStatus.shipped)
    ? '待自提'
    : status === OrderStatus.received && lines.every(({ comment }) => comment)
      ? '已完成'
      : statusTexts[status]
}

const galleryAddress = operator.appraisalCentre.zh

/** Whether the buyer can collect the order at the gallery. The other malls ship their products from a warehouse. */
const isPickupPossible = ({ tradingType }: Order) => tradingType === Mall.main || tradingType === Mall.modern

const toPricedLines = ({ lines }: Order): PricedLine[] =>
  lines.map(({ goodsId, price, number }) => ({ product: findProduct(goodsId)!, price, number }))

const listCoupons = (order: Order) => {
  const validCoupons = findUsableCoupons(order.userId, toPricedLines(order))
  return coupons.value
    .filter((coupon) => validCoupons.includes(coupon) || order.couponIds.includes(coupon.id))
    .map((coupon) => ({ ...toCouponRow(coupon), status: order.couponIds.includes(coupon.id) ? 1 : 0 }))
}

/**
 * Returns the delivery address of an order. Until the order is paid, the address follows changes in the buyer's address
 * book.
 */
const getCurrentAddress = ({ userId, status, address }: Order) =>
  (status === OrderStatus.unpaid &&
    addressesByUserId.value.get(userId)?.find(({ id }) => id === address?.id)) ||
  address

function toOrderBase(order: Order): OrderBase {
  const { status, takeMethod, orderType, shipTime } = order
  const address = getCurrentAddress(order)
  const isPickedUpByBuyer = takeMethod === DeliveryMethod.collect
  const isNotShipped = status !== OrderStatus.shipped && status !== OrderStatus.received
  const isForPoints = orderType === OrderType.points
  return {
    id: order.id,
    orderSn: order.orderSn,
    addTime: formatServerTime(order.addTime),
    status,
    orderStatusText: getStatusText(order),
    orderType,
    tradingType: order.tradingType,
    handleOption: findAllowedActions(order),
    brandName: order.brandName || null,
    consignee: address?.name ?? '',
    mobile: address?.mobile ?? '',
    address: address?.detailedAddress ?? null,
    addressId: address?.id ?? 0,
    selfTake: isPickedUpByBuyer ? galleryAddress : null,
    supportSelfTake: isNotShipped && isPickupPossible(order) ? galleryAddress : null,
    selfTakeTime: isPickedUpByBuyer && shipTime ? formatServerTime(shipTime + 7 * DAY) : null,
    // null makes the app ask for the delivery method, so don't send null if the buyer wants a refund
    selfTakeId: takeMethod === undefined && !order.refund ? null : isPickedUpByBuyer ? 1 : 0,
    continueSave: takeMethod === DeliveryMethod.custody,
    goodsPrice: isForPoints ? order.goodsPrice : toYuan(order.goodsPrice),
    orderPrice: toYuan(order.orderPrice),
    actualPrice: toYuan(order.actualPrice),
    discountPrice: toYuan(order.discount),
    pointsPrice: isForPoints ? order.goodsPrice : 0,
    auctionUsable: orderType === OrderType.auction && status === OrderStatus.unpaid ? listCoupons(order) : [],
  }
}

const toDetailLines = ({ id: orderId, orderType, lines }: Order, origin: string): DetailLine[] =>
  lines.map(({ id, goodsId, name, imageKey, specifications, price, number, freeShipping, comment }) => ({
    id,
    orderId,
    goodsId,
    goodsName: name,
    picUrl: getArtUrl(origin, imageKey),
    specifications,
    price: orderType === OrderType.points ? price : toYuan(price),
    number,
    freeShipping,
    comment: comment ? 1 : 0,
  }))

const toMoneyRecord = ({ receivedAmounts }: Order) =>
  receivedAmounts.map((amount) => ({ money: toYuan(amount) }))

const toOrderRow = (order: Order, origin: string): OrderSummary => ({
  ...toOrderBase(order),
  goodsList: toDetailLines(order, origin),
  isEarnestMoneyOrder: order.isEarnestMoneyOrder,
  isSelfTake: order.takeMethod === DeliveryMethod.collect,
  moneyRecord: toMoneyRecord(order),
})

/** Only the after-sales list contains these fields. */
const toRefundFields = ({ refund }: Order) => ({
  refundId: refund?.id,
  refundStatus: refund?.status,
  refundType: refund?.refundType,
})

/** For the numbers of the tabs, see `tabFilters`. */
export const findOrdersInTab = (userId: number, tab: number, tradingType?: Mall) =>
  orders.value.filter(
    (order) =>
      order.userId === userId &&
      isDigital(order) === (tradingType === Mall.digital) &&
      (tabFilters[tab]?.(order) ?? false),
  )

/** Recalculates the price of the order for a won lot after the buyer has chosen other coupons. */
function applyCoupons(order: Order, couponIds: number[]) {
  const previousCouponIds = order.couponIds
  returnCoupons(previousCouponIds)
  const discount = sum(couponIds.map((id) => calculateCouponDiscount(order.userId, id, toPricedLines(order))))
  if (couponIds.length && !discount) {
    spendCoupons(previousCouponIds)
    return reject(REJECTED, '该优惠券不可用')
  }
  spendCoupons(couponIds)
  const orderPrice = order.goodsPrice - discount
  Object.assign(order, {
    couponIds,
    discount,
    orderPrice,
    ...calculateOnlinePayment(orderPrice),
  })
}

defineEndpoints({
  'order/list': requireUser(({ input, user, origin }): OrderPage => {
    const tradingType = Number(input.tradingType) === Mall.digital ? Mall.digital : undefined
    const tab = Number(input.showType)
    const { rows, totalPages } = paginate(findOrdersInTab(user.id, tab, tradingType), input)
    const isAfterSaleTab = tab >= 5 && tab <= 8
    const orderRows = rows.map((order) => ({
      ...toOrderRow(order, origin),
      ...(isAfterSaleTab && toRefundFields(order)),
    }))
    return { data: orderRows, totalPages }
  }),
  'order/detail': requireUser(({ input, user, origin }) => {
    const order = findOrder(user, input.orderId)
    if (!order) return rejectUnknownOrder()
    const detail: OrderDetail = {
      orderInfo: toOrderBase(order),
      orderGoods: toDetailLines(order, origin),
      moneyRecord: toMoneyRecord(order),
    }
    return detail
  }),
  'order/cancel': requireUser(({ input, user }) => {
    const order = findOrder(user, input.orderId)
    if (!order) return rejectUnknownOrder()
    if (!cancelOrder(order, String(input.cancelReason ?? ''))) return reject(REJECTED, '订单不能取消')
  }),
  'order/confirm': requireUser(({ input, user }) => {
    const order = findOrder(user, input.orderId)
    if (!order) return rejectUnknownOrder()
    if (!findAllowedActions(order).confirm) return reject(REJECTED, '订单不能确认收货')
    markReceived(order)
  }),
  'order/comment': requireUser(({ input, user }) => {
    const isRequestedLine = ({ id, comment }: OrderLine) => !comment && id === Number(input.orderGoodsId)
    const order = orders.value.find(
      (order) =>
        order.userId === user.id && findAllowedActions(order).comment && order.lines.some(isRequestedLine),
    )
    const line = order?.lines.find(isRequestedLine)
    if (!line) return reject(REJECTED, '该商品已评价')
    const content = String(input.content ?? '').trim()
    if (!content) return reject(REJECTED, '请填写评论')
    line.comment = { star: Number(input.star), content, picUrls: input.picUrls as string[] }
  }),
  'order/updateOrderAddress/:orderId/:addressId': requireUser(
    ({ input, user, pathParams: [orderId, addressId] }) => {
      const order = findOrder(user, orderId)
      const address = addressesByUserId.value.get(user.id)?.find(({ id }) => id === Number(addressId))
      if (!order) return rejectUnknownOrder()
      if (input.message) order.message = String(input.message)
      if (!address) return reject(REJECTED, '地址不存在')
      if (!(tabFilters[1](order) || tabFilters[2](order))) return reject(REJECTED, '商品已发出')
      order.address = address
    },
  ),
  'order/coupon': requireUser(({ input, user }) => {
    const order = findOrder(user, input.orderId)
    if (!order) return rejectUnknownOrder()
    if (!findAllowedActions(order).pay || order.orderType !== OrderType.auction)
      return reject(REJECTED, '订单不能使用优惠券')
    return applyCoupons(
      order,
      (input.couponId as number[]).filter((id) => id > 0),
    )
  }),
  'order/takeMethod': requireUser(({ input, user }) => {
    const order = findOrder(user, input.orderId)
    if (!order) return rejectUnknownOrder()
    const takeMethod = input.method as DeliveryMethod
    if (!tabFilters[2](order) || (takeMethod === DeliveryMethod.collect && !isPickupPossible(order)))
      return reject(REJECTED, '该订单不支持此取货方式')
    order.takeMethod = takeMethod
  }),
})
