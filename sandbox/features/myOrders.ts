import { RefundStatus } from '@/domain/afterSale/records'
import { Mall } from '@/domain/product/records'
import type {
  HandleOption,
  DetailLine,
  OrderDetail,
  OrderHead,
  OrderPage,
  OrderRow,
} from '@/domain/order/records'
import { operator } from '@/settings/operator'
import { paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import type { User } from '../core/users'
import { DAY, formatServerTime } from '../core/state'
import { addresses } from './address'
import { coupons, couponRow, couponValue, spendCoupons, usableCoupons, type BoughtLine } from './coupon'
import { artUrl, findProduct, yuan } from './products'
import {
  cancelOrder,
  orders,
  OrderStatus,
  OrderType,
  paidOnline,
  receive,
  sum,
  TakeMethod,
  type Order,
  type OrderGoods,
} from './order'

const REFUSED = 700

export const gone = () => reject(REFUSED, '订单不存在')

export const orderOf = (user: User, id: unknown) =>
  orders.value.find((order) => order.userId === user.id && order.id === Number(id))

const isDigital = ({ tradingType }: Order) => tradingType === Mall.digital

const inAfterSale =
  (...states: RefundStatus[]) =>
  ({ refund }: Order) =>
    refund !== undefined && states.includes(refund.status)

const waitsForBuyer = inAfterSale(RefundStatus.agreed, RefundStatus.sentBack)
const waitsForMerchant = inAfterSale(RefundStatus.filed, RefundStatus.returning)
const isRefunded = inAfterSale(RefundStatus.refunded)

/** What the tabs of the order list and of the after-sale list hold. */
const tabs: Record<number, (order: Order) => boolean> = {
  0: () => true,
  1: ({ status }) => status === OrderStatus.unpaid,
  2: (order) =>
    [OrderStatus.depositPaid, OrderStatus.balanceDue, OrderStatus.paid].some((one) => one === order.status) &&
    !isRefunded(order),
  3: (order) => options(order).confirm,
  4: (order) => options(order).comment,
  5: ({ refund }) => refund !== undefined,
  6: waitsForBuyer,
  7: inAfterSale(RefundStatus.refunded, RefundStatus.refused, RefundStatus.unpaid),
  8: waitsForMerchant,
  9: ({ payTime }) => payTime !== undefined,
}

export function options(order: Order): HandleOption {
  const { status, goods } = order
  const isUnpaid = status === OrderStatus.unpaid
  const isReceived = status === OrderStatus.received
  // while goods or money may still go back, nothing is settled
  const isKept = !waitsForBuyer(order) && !waitsForMerchant(order) && !isRefunded(order)
  return {
    pay: isUnpaid,
    cancel: isUnpaid,
    confirm: isKept && status === OrderStatus.shipped,
    comment: isKept && isReceived && goods.some(({ comment }) => !comment),
    rebuy: isReceived,
  }
}

const stateTexts: Record<Order['status'], string> = {
  [OrderStatus.unpaid]: '待付款',
  [OrderStatus.cancelled]: '已取消',
  [OrderStatus.balanceDue]: '待付尾款',
  [OrderStatus.depositPaid]: '已付定金',
  [OrderStatus.paid]: '待发货',
  [OrderStatus.shipped]: '待收货',
  [OrderStatus.received]: '待评价',
}

function stateText(order: Order): string {
  const { status, takeMethod, goods } = order
  if (isRefunded(order)) return '已退款'
  if (waitsForBuyer(order) || waitsForMerchant(order)) return '售后中'
  if (takeMethod === TakeMethod.custody && (status === OrderStatus.paid || status === OrderStatus.received))
    return '已托管'
  const isCollected = takeMethod === TakeMethod.collect
  return isCollected && (status === OrderStatus.paid || status === OrderStatus.shipped)
    ? '待自提'
    : status === OrderStatus.received && goods.every(({ comment }) => comment)
      ? '已完成'
      : stateTexts[status]
}

const gallery = operator.appraisalCentre.zh

/** Prints and toys lie in a warehouse; what hangs in the gallery can be collected there. */
const isCollectable = ({ tradingType }: Order) => tradingType === Mall.main || tradingType === Mall.modern

const boughtLines = ({ goods }: Order): BoughtLine[] =>
  goods.map(({ goodsId, price, number }) => ({ goods: findProduct(goodsId)!, price, number }))

const couponsFor = (order: Order) => {
  const usable = usableCoupons(order.userId, boughtLines(order))
  return coupons.value
    .filter((coupon) => usable.includes(coupon) || order.couponIds.includes(coupon.id))
    .map((coupon) => ({ ...couponRow(coupon), status: order.couponIds.includes(coupon.id) ? 1 : 0 }))
}

/** Payment stores the address anew: until then an order follows the address book. */
const addressIn = ({ userId, status, address }: Order) =>
  (status === OrderStatus.unpaid && addresses.value.get(userId)?.find(({ id }) => id === address?.id)) ||
  address

function head(order: Order): OrderHead {
  const { status, takeMethod, orderType, shipTime } = order
  const address = addressIn(order)
  const isCollected = takeMethod === TakeMethod.collect
  const isOpen = status !== OrderStatus.shipped && status !== OrderStatus.received
  const isForPoints = orderType === OrderType.points
  return {
    id: order.id,
    orderSn: order.orderSn,
    addTime: formatServerTime(order.addTime),
    status,
    orderStatusText: stateText(order),
    orderType,
    tradingType: order.tradingType,
    handleOption: options(order),
    brandName: order.brandName || null,
    consignee: address?.name ?? '',
    mobile: address?.mobile ?? '',
    address: address?.detailedAddress ?? null,
    addressId: address?.id ?? 0,
    selfTake: isCollected ? gallery : null,
    supportSelfTake: isOpen && isCollectable(order) ? gallery : null,
    selfTakeTime: isCollected && shipTime ? formatServerTime(shipTime + 7 * DAY) : null,
    // nobody chooses the way of goods that may not come at all
    selfTakeId: takeMethod === undefined && !order.refund ? null : isCollected ? 1 : 0,
    continueSave: takeMethod === TakeMethod.custody,
    goodsPrice: isForPoints ? order.goodsPrice : yuan(order.goodsPrice),
    orderPrice: yuan(order.orderPrice),
    actualPrice: yuan(order.actualPrice),
    discountPrice: yuan(order.discountPrice),
    pointsPrice: isForPoints ? order.goodsPrice : 0,
    auctionUsable: orderType === OrderType.auction && status === OrderStatus.unpaid ? couponsFor(order) : [],
  }
}

const lines = ({ id: orderId, orderType, goods }: Order, origin: string): DetailLine[] =>
  goods.map(({ id, goodsId, name, art, specifications, price, number, freeShipping, comment }) => ({
    id,
    orderId,
    goodsId,
    goodsName: name,
    picUrl: artUrl(origin, art),
    specifications,
    price: orderType === OrderType.points ? price : yuan(price),
    number,
    freeShipping,
    comment: comment ? 1 : 0,
  }))

const moneyRecord = ({ money }: Order) => money.map((amount) => ({ money: yuan(amount) }))

const row = (order: Order, origin: string): OrderRow => ({
  ...head(order),
  goodsList: lines(order, origin),
  isEarnestMoneyOrder: order.isEarnestMoneyOrder,
  isSelfTake: order.takeMethod === TakeMethod.collect,
  moneyRecord: moneyRecord(order),
})

/** Only the lists of applications tell of them. */
const application = ({ refund }: Order) => ({
  refundId: refund?.id,
  refundStatus: refund?.status,
  refundType: refund?.refundType,
})

/** Orders of a user in one tab of the list. */
export const ordersIn = (userId: number, showType: number, tradingType?: Mall) =>
  orders.value.filter(
    (order) =>
      order.userId === userId &&
      isDigital(order) === (tradingType === Mall.digital) &&
      (tabs[showType]?.(order) ?? false),
  )

/** A won lot is priced anew with another coupon, or with none. */
function applyCoupons(order: Order, wanted: number[]) {
  const former = order.couponIds
  spendCoupons(former, -1)
  const value = sum(wanted.map((id) => couponValue(order.userId, id, boughtLines(order))))
  if (wanted.length && !value) {
    spendCoupons(former)
    return reject(REFUSED, '该优惠券不可用')
  }
  spendCoupons(wanted)
  const orderPrice = order.goodsPrice - value
  Object.assign(order, { couponIds: wanted, discountPrice: value, orderPrice, ...paidOnline(orderPrice) })
}

defineEndpoints({
  'order/list': requireUser(({ input, user, origin }): OrderPage => {
    const tradingType = Number(input.tradingType) === Mall.digital ? Mall.digital : undefined
    const showType = Number(input.showType)
    const { rows, totalPages } = paginate(ordersIn(user.id, showType, tradingType), input)
    const isOfApplications = showType >= 5 && showType <= 8
    const data = rows.map((order) => ({
      ...row(order, origin),
      ...(isOfApplications && application(order)),
    }))
    return { data, totalPages }
  }),
  'order/detail': requireUser(({ input, user, origin }) => {
    const order = orderOf(user, input.orderId)
    if (!order) return gone()
    const detail: OrderDetail = {
      orderInfo: head(order),
      orderGoods: lines(order, origin),
      moneyRecord: moneyRecord(order),
    }
    return detail
  }),
  'order/cancel': requireUser(({ input, user }) => {
    const order = orderOf(user, input.orderId)
    if (!order) return gone()
    if (!cancelOrder(order, String(input.cancelReason ?? ''))) return reject(REFUSED, '订单不能取消')
  }),
  'order/confirm': requireUser(({ input, user }) => {
    const order = orderOf(user, input.orderId)
    if (!order) return gone()
    if (!options(order).confirm) return reject(REFUSED, '订单不能确认收货')
    receive(order)
  }),
  'order/comment': requireUser(({ input, user }) => {
    // some pages name the line of the order, others its goods
    const isMeant = ({ id, goodsId, comment }: OrderGoods) =>
      !comment && [id, goodsId].includes(Number(input.orderGoodsId))
    const order = orders.value.find(
      (one) => one.userId === user.id && options(one).comment && one.goods.some(isMeant),
    )
    const line = order?.goods.find(isMeant)
    if (!line) return reject(REFUSED, '该商品已评价')
    const content = String(input.content ?? '').trim()
    if (!content) return reject(REFUSED, '请填写评论')
    line.comment = { star: Number(input.star), content, picUrls: input.picUrls as string[] }
  }),
  'order/updateOrderAddress/:orderId/:addressId': requireUser(
    ({ input, user, values: [orderId, addressId] }) => {
      const order = orderOf(user, orderId)
      const address = addresses.value.get(user.id)?.find(({ id }) => id === Number(addressId))
      if (!order) return gone()
      if (input.message) order.message = String(input.message)
      if (!address) return reject(REFUSED, '地址不存在')
      if (!(tabs[1](order) || tabs[2](order))) return reject(REFUSED, '商品已发出')
      order.address = address
    },
  ),
  'order/coupon': requireUser(({ input, user }) => {
    const order = orderOf(user, input.orderId)
    if (!order) return gone()
    if (!options(order).pay || order.orderType !== OrderType.auction)
      return reject(REFUSED, '订单不能使用优惠券')
    return applyCoupons(
      order,
      (input.couponId as number[]).filter((id) => id > 0),
    )
  }),
  'order/takeMethod': requireUser(({ input, user }) => {
    const order = orderOf(user, input.orderId)
    if (!order) return gone()
    const takeMethod = input.method as TakeMethod
    if (!tabs[2](order) || (takeMethod === TakeMethod.collect && !isCollectable(order)))
      return reject(REFUSED, '该订单不支持此取货方式')
    order.takeMethod = takeMethod
  }),
})
