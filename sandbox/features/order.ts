import { Mall } from '@/domain/product/records'
import { RefundType } from '@/domain/afterSale/records'
import { RefundStatus } from '@/domain/order/refundStatus'
import { rejectNothingToPay, createPayment } from '../core/cashier'
import { REJECTED, defineControls, reject, defineEndpoints, requireUser } from '../core/endpoints'
import type { User } from '../core/users'
import { schedule, DAY, createState, HOUR, MINUTE, nextId, now } from '../core/state'
import { returnCoupons } from './coupon'
import { toFen, returnStock, takeStock } from './products'
import { OrderStatus, OrderType, DeliveryMethod, type NewOrder, type Order } from './orderRecords'
import { createPastOrders } from './pastOrders'

export * from './orderRecords'

/** Maximum online payment. For a more expensive order, only a deposit is paid online. */
export const ONLINE_PAYMENT_LIMIT = toFen(30_000)

export const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0)

/**
 * Whether the buyer no longer owns the products after a refund. This is the case if the products had not been shipped
 * yet, if the order's only product was sent back, or if the whole price was refunded. Points are always refunded
 * completely.
 */
export const isReturned = ({ refund, status, orderType, receivedAmounts, lines }: Order) =>
  refund?.status === RefundStatus.refunded &&
  ((refund.refundType === RefundType.withReturn && lines.length === 1) ||
    status === OrderStatus.paid ||
    orderType === OrderType.points ||
    toFen(Number(refund.refundMoney)) >= sum(receivedAmounts))

/** Adds the initial status and the payment deadline: 48 hours for won lots, 30 minutes for other orders. */
function toUnpaidOrder(order: NewOrder, addTime: number): Order {
  const id = nextId()
  return {
    ...order,
    id,
    orderSn: `${addTime}${id}`,
    status: OrderStatus.unpaid,
    receivedAmounts: [],
    addTime,
    deadline: addTime + (order.orderType === OrderType.auction ? 48 * HOUR : 30 * MINUTE),
  }
}

const scheduleCancellation = (order: Order) =>
  schedule(order.deadline, () => cancelOrder(order, '超时未支付'))

/** All orders, newest first. The first demo user starts with an order in each status. */
export const orders = createState(() =>
  createPastOrders().map(({ ageMs, status = OrderStatus.unpaid, ...newOrder }): Order => {
    const order = { ...toUnpaidOrder(newOrder, now() - ageMs), status }
    if (status === OrderStatus.unpaid) scheduleCancellation(order)
    else if (status !== OrderStatus.cancelled) {
      order.payTime = order.addTime + 2 * MINUTE
      order.receivedAmounts = order.actualPrice ? [order.actualPrice] : []
      if (status === OrderStatus.shipped || status === OrderStatus.received)
        order.shipTime = order.addTime + DAY
    }
    if (status !== OrderStatus.cancelled && !isReturned(order))
      for (const { productId, number } of order.lines) takeStock(productId, number)
    return order
  }),
)

export function createOrder(newOrder: NewOrder): Order {
  const order = toUnpaidOrder(newOrder, now())
  orders.value.unshift(order)
  scheduleCancellation(order)
  return order
}

export const paidOrCancelledListeners: ((order: Order) => void)[] = []

/**
 * Cancels an unpaid order, and returns its products to the stock and its coupons to the buyer. Returns false if the
 * order is paid or already cancelled.
 */
export function cancelOrder(order: Order, reason: string): boolean {
  if (order.status !== OrderStatus.unpaid) return false
  order.status = OrderStatus.cancelled
  order.cancelReason = reason
  for (const { productId, number } of order.lines) returnStock(productId, number)
  // the orders of a checkout share their coupons, so return the coupons only when all these orders are cancelled
  const checkoutOrders = order.checkoutId
    ? orders.value.filter(({ checkoutId }) => checkoutId === order.checkoutId)
    : [order]
  if (checkoutOrders.every(({ status }) => status === OrderStatus.cancelled))
    returnCoupons(checkoutOrders.flatMap(({ couponIds }) => couponIds))
  for (const listener of paidOrCancelledListeners) listener(order)
  return true
}

/** Functions that are called for each amount that is paid for an order. The amount is in fen. */
export const paymentListeners: ((order: Order, amount: number) => void)[] = []

function recordPayment(order: Order, amount: number) {
  order.receivedAmounts.push(amount)
  for (const listener of paymentListeners) listener(order, amount)
}

export function markPaid(order: Order) {
  order.status = order.isEarnestMoneyOrder ? OrderStatus.depositPaid : OrderStatus.paid
  order.payTime = now()
  recordPayment(order, order.actualPrice)
  for (const listener of paidOrCancelledListeners) listener(order)
  if (order.tradingType !== Mall.digital) scheduleMerchantSteps(order)
}

export const shipmentListeners: ((order: Order) => void)[] = []

/**
 * Moves an order to its next status. If only a deposit was paid, the next steps are the confirmation of the deposit and
 * the payment of the remaining amount. A fully paid order is shipped, and then delivered.
 */
function advanceOrder(order: Order) {
  // don't ship an order whose refund is pending or completed
  if (order.status === OrderStatus.paid && order.refund && order.refund.status !== RefundStatus.rejected)
    return
  if (order.status === OrderStatus.depositPaid) order.status = OrderStatus.balanceDue
  else if (order.status === OrderStatus.balanceDue) {
    order.status = OrderStatus.paid
    recordPayment(order, order.orderPrice - order.actualPrice)
  } else if (order.status === OrderStatus.paid && order.takeMethod !== DeliveryMethod.custody) {
    order.status = OrderStatus.shipped
    order.shipTime = now()
    for (const listener of shipmentListeners) listener(order)
  } else if (order.status === OrderStatus.paid || order.status === OrderStatus.shipped) markReceived(order)
}

export function markReceived(order: Order) {
  order.status = OrderStatus.received
  order.receiveTime = now()
}

function scheduleMerchantSteps(order: Order) {
  const { status } = order
  if (status === OrderStatus.shipped || status === OrderStatus.received) return
  schedule(now() + 3 * MINUTE, () => {
    if (order.status !== status) return
    advanceOrder(order)
    scheduleMerchantSteps(order)
  })
}

/** An order or fee that a user can pay. */
interface Payable {
  /** Shown in the payment app. */
  title: string
  /** In fen; 0 if nothing has to be paid any more. */
  amount: number
  /** Called when the user pays. Returns false to reject the payment if the order can no longer be paid. */
  settle: () => boolean | void
}

type PayableFinder = (id: number, user: User) => Payable | undefined

const payableFinders = new Map<string, PayableFinder>()

/** Registers a kind of order that users can pay. Payment requests contain the id in `idField`, such as `orderCardId`. */
export const definePayable = (idField: string, findPayable: PayableFinder) =>
  void payableFinders.set(idField, findPayable)

definePayable('orderId', (id, user) => {
  const matchingOrders = orders.value.filter(
    (order) => order.userId === user.id && (order.id === id || order.checkoutId === id),
  )
  const unpaidOrders = matchingOrders.filter(({ status }) => status === OrderStatus.unpaid)
  if (!unpaidOrders.length && !matchingOrders.some(({ payTime }) => payTime)) return undefined
  const calculatePrice = () => sum(unpaidOrders.map(({ actualPrice }) => actualPrice))
  const amount = calculatePrice()
  return {
    title: `订单 ${unpaidOrders[0]?.orderSn}${unpaidOrders.length > 1 ? ` 等 ${unpaidOrders.length} 笔` : ''}`,
    amount,
    settle() {
      if (unpaidOrders.some(({ status }) => status !== OrderStatus.unpaid) || calculatePrice() !== amount)
        return false
      unpaidOrders.forEach(markPaid)
    },
  }
})

/** For expensive orders, the online payment is only a deposit. The rest is paid by bank transfer. */
export function calculateOnlinePayment(orderPrice: number) {
  const isEarnestMoneyOrder = orderPrice > ONLINE_PAYMENT_LIMIT
  const actualPrice = isEarnestMoneyOrder
    ? Math.min(ONLINE_PAYMENT_LIMIT, Math.round(orderPrice / 5))
    : orderPrice
  return { isEarnestMoneyOrder, actualPrice }
}

defineEndpoints({
  'order/prepay': requireUser(({ input, user }) => {
    const idField = Object.keys(input).find((name) => payableFinders.has(name))
    const payable = idField && payableFinders.get(idField)!(Number(input[idField]), user)
    if (!payable) return reject(REJECTED, '订单不存在或已关闭')
    if (!payable.amount) return rejectNothingToPay()
    return createPayment(input, payable.title, (payable.amount / 100).toFixed(2), payable.settle)
  }),
})

const sandboxStartTime = createState(now)

defineControls({
  /** Orders placed since the last reset, newest first. */
  listOrders: () => orders.value.filter(({ addTime }) => addTime >= sandboxStartTime.value),
  /** Moves an order to its next status, as the merchant would. Parameters: `{ orderId }`. */
  advanceOrder({ orderId }) {
    const order = orders.value.find(({ id }) => id === Number(orderId))
    if (!order) throw new Error(`unknown order ${orderId}`)
    advanceOrder(order)
  },
})
