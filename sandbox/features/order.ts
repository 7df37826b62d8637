import { Mall } from '@/domain/product/records'
import { RefundStatus } from '@/domain/afterSale/records'
import { nothingToPay, createPayment } from '../core/cashier'
import { defineControls, reject, defineEndpoints, requireUser } from '../core/endpoints'
import type { User } from '../core/users'
import { schedule, DAY, createState, HOUR, MINUTE, nextId, now } from '../core/state'
import { spendCoupons } from './coupon'
import { fen, giveBack } from './products'
import { OrderStatus, OrderType, TakeMethod, type NewOrder, type Order } from './orderRecords'
import { pastOrders } from './pastOrders'

export * from './orderRecords'

const REFUSED = 700

/** The most that one payment takes for several pieces, and the most that a deposit comes to. */
export const LIMIT = fen(30_000)

export const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + amount, 0)

/** Won lots have 48 hours to be paid, everything else half an hour. */
function numbered(order: NewOrder, addTime: number): Order {
  const id = nextId()
  return {
    ...order,
    id,
    orderSn: `${addTime}${id}`,
    status: OrderStatus.unpaid,
    money: [],
    addTime,
    deadline: addTime + (order.orderType === OrderType.auction ? 48 * HOUR : 30 * MINUTE),
  }
}

const closeInTime = (order: Order) => schedule(order.deadline, () => cancelOrder(order, '超时未支付'))

/** What the first user has ordered before; newest first, as all orders. */
export const orders = createState(() =>
  pastOrders().map(({ age, status = OrderStatus.unpaid, ...made }): Order => {
    const order = { ...numbered(made, now() - age), status }
    if (status === OrderStatus.unpaid) closeInTime(order)
    else if (status !== OrderStatus.cancelled) {
      order.payTime = order.addTime + 2 * MINUTE
      order.money = order.actualPrice ? [order.actualPrice] : []
      if (status === OrderStatus.shipped || status === OrderStatus.received)
        order.shipTime = order.addTime + DAY
    }
    return order
  }),
)

export function openOrder(order: NewOrder): Order {
  const opened = numbered(order, now())
  orders.value.unshift(opened)
  closeInTime(opened)
  return opened
}

/** Other trades hear here of orders that are paid or cancelled. */
export const orderEnds: ((order: Order) => void)[] = []

/** Gives goods and coupons back; false when the order is past that. */
export function cancelOrder(order: Order, reason: string): boolean {
  if (order.status !== OrderStatus.unpaid) return false
  order.status = OrderStatus.cancelled
  order.cancelReason = reason
  for (const { productId, number } of order.goods) giveBack(productId, number)
  // coupons that have paid for other orders, too, come back with the last of them
  const together = order.checkoutId
    ? orders.value.filter(({ checkoutId }) => checkoutId === order.checkoutId)
    : [order]
  if (together.every(({ status }) => status === OrderStatus.cancelled))
    spendCoupons(
      together.flatMap(({ couponIds }) => couponIds),
      -1,
    )
  for (const hear of orderEnds) hear(order)
  return true
}

/** Other trades hear here of money that comes in for an order, in fen. */
export const payments: ((order: Order, money: number) => void)[] = []

function takeMoney(order: Order, money: number) {
  order.money.push(money)
  for (const hear of payments) hear(order, money)
}

export function settle(order: Order) {
  order.status = order.isEarnestMoneyOrder ? OrderStatus.depositPaid : OrderStatus.paid
  order.payTime = now()
  takeMoney(order, order.actualPrice)
  for (const hear of orderEnds) hear(order)
  if (order.tradingType !== Mall.digital) leaveToMerchant(order)
}

/** Other trades hear here of orders that are on their way. */
export const shipments: ((order: Order) => void)[] = []

/** The merchant's next step with an order: the balance comes in, the goods go out and arrive. */
function moveOn(order: Order) {
  // nothing is sent whose money may go back
  if (order.status === OrderStatus.paid && order.refund && order.refund.status !== RefundStatus.refused)
    return
  if (order.status === OrderStatus.depositPaid) order.status = OrderStatus.balanceDue
  else if (order.status === OrderStatus.balanceDue) {
    order.status = OrderStatus.paid
    takeMoney(order, order.orderPrice - order.actualPrice)
  } else if (order.status === OrderStatus.paid && order.takeMethod !== TakeMethod.custody) {
    order.status = OrderStatus.shipped
    order.shipTime = now()
    for (const hear of shipments) hear(order)
  } else if (order.status === OrderStatus.paid || order.status === OrderStatus.shipped) receive(order)
}

export function receive(order: Order) {
  order.status = OrderStatus.received
  order.receiveTime = now()
}

/** In the demo a merchant takes a few minutes for each step; that the goods have arrived is said by the buyer. */
function leaveToMerchant(order: Order) {
  const { status } = order
  if (status === OrderStatus.shipped || status === OrderStatus.received) return
  schedule(now() + 3 * MINUTE, () => {
    if (order.status !== status) return
    moveOn(order)
    leaveToMerchant(order)
  })
}

interface Payable {
  title: string
  /** Fen; 0: there is nothing (left) to pay. */
  amount: number
  /** False when it is too late for the money. */
  settle: () => boolean | void
}

type Find = (id: number, user: User) => Payable | undefined

const payables = new Map<string, Find>()

/** Who has paid for anything else is told so in words only. */
const toldByCode = ['orderId', 'couponOrderId']

/** What `order/prepay` takes under an id field; other trades add theirs. */
export const payable = (field: string, find: Find) => void payables.set(field, find)

payable('orderId', (id, user) => {
  const meant = orders.value.filter(
    (order) => order.userId === user.id && (order.id === id || order.checkoutId === id),
  )
  const due = meant.filter(({ status }) => status === OrderStatus.unpaid)
  if (!due.length && !meant.some(({ payTime }) => payTime)) return undefined
  const price = () => sum(due.map(({ actualPrice }) => actualPrice))
  const amount = price()
  return {
    title: `订单 ${due[0]?.orderSn}${due.length > 1 ? ` 等 ${due.length} 笔` : ''}`,
    amount,
    settle() {
      if (due.some(({ status }) => status !== OrderStatus.unpaid) || price() !== amount) return false
      due.forEach(settle)
    },
  }
})

/** Of a dear piece only a deposit is paid online, the balance by transfer. */
export function paidOnline(orderPrice: number) {
  const isEarnestMoneyOrder = orderPrice > LIMIT
  const actualPrice = isEarnestMoneyOrder ? Math.min(LIMIT, Math.round(orderPrice / 5)) : orderPrice
  return { isEarnestMoneyOrder, actualPrice }
}

defineEndpoints({
  'order/prepay': requireUser(({ input, user }) => {
    const field = Object.keys(input).find((name) => payables.has(name))
    const found = field && payables.get(field)!(Number(input[field]), user)
    if (!found) return reject(REFUSED, '订单不存在或已关闭')
    if (!found.amount) return toldByCode.includes(field) ? nothingToPay() : reject(REFUSED, '订单已支付')
    return createPayment(input, found.title, (found.amount / 100).toFixed(2), found.settle)
  }),
})

const start = createState(now)

defineControls({
  /** Orders that were placed since the start, newest first. */
  orders: () => orders.value.filter(({ addTime }) => addTime >= start.value),
  /** Takes the merchant's next step with an order: {orderId}. */
  moveOrder({ orderId }) {
    const order = orders.value.find(({ id }) => id === Number(orderId))
    if (!order) throw new Error(`no order ${orderId}`)
    moveOn(order)
  },
})
