import { isClosed, type RefundStatus } from '@/domain/afterSale/records'
import { add, subtract } from '@/utils/money'
import { formatCents } from '@/utils/price'
import { toMs } from '@/utils/time'
import {
  OrderStatus,
  OrderType,
  type DetailLine,
  type MoneyRecord,
  type Order,
  type OrderHead,
  type OrderLine,
  type OrderRow,
} from './records'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** How long a first payment is waited for. */
export const payWindow = (orderType?: number) => (orderType === OrderType.auction ? 48 * HOUR : 30 * MINUTE)

/** No money has come; an order can be paid before it has a state. */
const isUnpaid = ({ status, handleOption }: Pick<OrderHead, 'status' | 'handleOption'>) =>
  status === OrderStatus.unpaid || handleOption.pay

/** Milliseconds until an order has to be paid, deposit or balance; nothing when no payment is waited for. */
export function timeLeft(order: OrderHead, now: number): number | undefined {
  const { status, orderType, addTime } = order
  const isBalance = status === OrderStatus.balanceDue || status === OrderStatus.depositPaid
  if (!isBalance && !isUnpaid(order)) return undefined
  return Math.max(0, toMs(addTime) + (isBalance ? 72 * HOUR : payWindow(orderType)) - now)
}

export type OrderButton =
  | 'detail'
  | 'cancel'
  | 'pickup'
  | 'pay'
  | 'logistics'
  | 'remind'
  | 'receive'
  | 'comment'
  | 'refund'
  | 'refunding'

export const isCancelled = ({ orderStatusText }: Pick<OrderHead, 'orderStatusText'>) =>
  orderStatusText === '已取消'

/** Whether the platform says how it stands with the order. */
export const tellsState = (order: Pick<OrderHead, 'orderStatusText' | 'status'>) =>
  isCancelled(order) || Boolean(order.status)

/** Its money has come, or none was asked. What is cancelled, or of which nobody says how it stands, is not called paid. */
export const isSettled = (order: OrderHead) =>
  !isCancelled(order) && (order.actualPrice === 0 || (tellsState(order) && !isUnpaid(order)))

/** Ready to go out: the buyer says how. */
export const choosesPickup = ({ status }: Pick<OrderHead, 'status'>) =>
  status === OrderStatus.paid || status === OrderStatus.balanceDue

/** Paid in full, and not sent yet. */
export const isToShip = (order: Order) => choosesPickup(order) && !owesBalance(order)

const isForPickup = ({ selfTake, supportSelfTake }: OrderHead) => Boolean(selfTake || supportSelfTake)

const chosen = (buttons: [OrderButton, boolean][]) =>
  buttons.filter(([, shown]) => shown).map(([name]) => name)

/** The buttons of an order's card, in their order: what the server allows, never what the state may suggest. */
export function cardButtons(order: OrderRow): OrderButton[] {
  if (isCancelled(order)) return []
  const { pay, cancel, confirm, comment } = order.handleOption
  return chosen([
    ['detail', confirm],
    ['cancel', cancel],
    ['pickup', choosesPickup(order) && !order.refundStatus],
    ['pay', pay],
    ['logistics', confirm && !order.isSelfTake],
    ['remind', order.orderStatusText === '待发货'],
    ['refund', !order.refundStatus && (confirm || comment || isToShip(order))],
    ['refunding', Boolean(order.refundStatus)],
    ['receive', confirm],
    ['comment', comment],
  ])
}

export const showsDeadline = (order: OrderHead) =>
  !isCancelled(order) && (isUnpaid(order) || order.status === OrderStatus.depositPaid)

/** The first value of the chosen specification, unless there is only the standard one. */
export const specificationTags = ({ specifications }: Pick<OrderLine, 'specifications'>) =>
  specifications.join() === '标准' ? [] : specifications.slice(0, 1)

/** `refundStatus`: of the after-sale application, once there is one. */
export function detailButtons(order: OrderHead, refundStatus?: RefundStatus): OrderButton[] {
  const { pay, confirm, comment } = order.handleOption
  return chosen([
    ['cancel', pay],
    ['pay', pay],
    ['logistics', confirm && !isForPickup(order)],
    ['receive', confirm],
    ['pickup', choosesPickup(order) && !refundStatus],
    ['refunding', Boolean(refundStatus)],
    ['comment', comment],
  ])
}

export type OrderNotice =
  'won' | 'unpaid' | 'balance' | 'collect' | 'paid' | 'transit' | 'collectUntil' | 'custody' | 'received'

/** What the order detail says on top about the order's state. */
export function orderNotice(order: Order, refundStatus?: RefundStatus): OrderNotice | undefined {
  const { status, orderType, selfTake, selfTakeTime, continueSave } = order
  // nothing is on its way while its money may go back
  if (isCancelled(order) || (refundStatus && !isClosed(refundStatus))) return undefined
  if (order.handleOption.pay) {
    if (orderType === OrderType.auction) return 'won'
    return orderType === OrderType.goods ? 'unpaid' : undefined
  }
  if (owesBalance(order)) return 'balance'
  if (status === OrderStatus.received) return continueSave ? 'custody' : 'received'
  if (choosesPickup(order)) return continueSave ? 'custody' : selfTake ? 'collect' : 'paid'
  if (status !== OrderStatus.shipped) return undefined
  if (!isForPickup(order)) return 'transit'
  return selfTake && selfTakeTime ? 'collectUntil' : undefined
}

export function postageNote(lines: readonly Pick<OrderLine, 'freeShipping'>[]): 'some' | 'all' | undefined {
  if (lines.every(({ freeShipping }) => freeShipping)) return undefined
  return lines.length > 1 ? 'some' : 'all'
}

/** What is left to pay offline after the deposit: whole yuan as they are, anything else to the cent. */
export function balanceOf({ orderPrice, actualPrice }: Pick<OrderHead, 'orderPrice' | 'actualPrice'>) {
  const rest = subtract(orderPrice, actualPrice)
  return Number.isInteger(rest) ? rest : formatCents(rest)
}

/** Its deposit has been paid, the rest has not. */
export const owesBalance = ({ status, isEarnestMoneyOrder }: Order) =>
  status === OrderStatus.depositPaid || (status === OrderStatus.balanceDue && isEarnestMoneyOrder)

/** What has been paid, or is to be paid; without the coupon that the user took off it is the price of the goods. */
export function amountDue(
  { actualPrice, goodsPrice }: Pick<OrderHead, 'actualPrice' | 'goodsPrice'>,
  money: readonly MoneyRecord[],
  isWithoutCoupon: boolean,
): number {
  if (money.length) return add(0, ...money.map((record) => record.money))
  return isWithoutCoupon ? goodsPrice : actualPrice
}

/** What the buyer is asked about next: the first goods without a comment. */
export const toComment = (lines: readonly DetailLine[]) => lines.find(({ comment }) => !comment) ?? lines[0]
