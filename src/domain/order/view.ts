import { add, subtract } from '@/utils/money'
import { formatCents } from '@/utils/price'
import { toMs } from '@/utils/time'
import {
  OrderStatus,
  OrderType,
  type DetailLine,
  type MoneyRecord,
  type Order,
  type ListedOrder,
  type OrderBase,
  type OrderLine,
} from './records'
import { isRefundRejected } from './refundStatus'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/**
 * Time that the buyer has to pay a new order, in ms. It does not apply to the amount that is due after a deposit.
 */
export const getPaymentWindow = (orderType?: number) =>
  orderType === OrderType.auction ? 48 * HOUR : 30 * MINUTE

/** Whether nothing has been paid yet. A new order may have no status yet, but can already be paid. */
const isUnpaid = ({ status, handleOption }: Pick<OrderBase, 'status' | 'handleOption'>) =>
  status === OrderStatus.unpaid || handleOption.pay

/**
 * Returns the time left to pay the order, its deposit or its remaining amount, in ms; `undefined` if nothing is due.
 */
export function getPaymentTimeLeft(order: OrderBase, now: number): number | undefined {
  const { status, orderType, addTime } = order
  const isRemainingAmountDue = status === OrderStatus.balanceDue || status === OrderStatus.depositPaid
  if (!isRemainingAmountDue && !isUnpaid(order)) return undefined
  return Math.max(0, toMs(addTime) + (isRemainingAmountDue ? 72 * HOUR : getPaymentWindow(orderType)) - now)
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
  | 'afterSale'
  | 'refund'
  | 'refunding'

export const isCancelled = ({ orderStatusText }: Pick<OrderBase, 'orderStatusText'>) =>
  orderStatusText === '已取消'

/**
 * Whether the status is known. The server can return an order without a status, for example shortly after the payment.
 */
export const hasKnownStatus = (order: Pick<OrderBase, 'orderStatusText' | 'status'>) =>
  isCancelled(order) || Boolean(order.status)

/**
 * Whether the server has received at least a part of the price, or has settled a free order. Returns false while the
 * status is unknown, so that the app never shows an unconfirmed payment as received.
 */
export const hasBeenPaid = (order: OrderBase) =>
  hasKnownStatus(order) && !isCancelled(order) && !isUnpaid(order)

/** Whether the buyer can choose the delivery method, which is possible between payment and shipping. */
export const mayChooseDelivery = ({ status }: Pick<OrderBase, 'status'>) =>
  status === OrderStatus.paid || status === OrderStatus.balanceDue

export const isAwaitingShipment = (order: Order) => mayChooseDelivery(order) && !owesRemainingAmount(order)

const isForPickup = ({ selfTake, supportSelfTake }: OrderBase) => Boolean(selfTake || supportSelfTake)

const getVisibleButtons = (buttons: [OrderButton, boolean][]) =>
  buttons.filter(([, isVisible]) => isVisible).map(([name]) => name)

/**
 * Returns the buttons of an order in the order list. Until it is known whether the buyer has requested a refund, the
 * neutral button `afterSale` replaces `refund`.
 */
export function getCardButtons(order: ListedOrder): OrderButton[] {
  if (isCancelled(order)) return []
  const { refundStatus } = order
  const { pay, cancel, confirm, comment } = order.handleOption
  const mayRequestRefund = confirm || comment || isAwaitingShipment(order)
  return getVisibleButtons([
    ['detail', confirm],
    ['cancel', cancel],
    ['pickup', mayChooseDelivery(order) && !refundStatus],
    ['pay', pay],
    ['logistics', confirm && !order.isSelfTake],
    ['remind', order.orderStatusText === '待发货'],
    ['afterSale', refundStatus === undefined && mayRequestRefund],
    ['refund', refundStatus === null && mayRequestRefund],
    ['refunding', Boolean(refundStatus)],
    ['receive', confirm],
    ['comment', comment],
  ])
}

export const showsDeadline = (order: OrderBase) =>
  !isCancelled(order) && (isUnpaid(order) || order.status === OrderStatus.depositPaid)

/**
 * Returns the first option that the buyer has chosen, such as the size. Empty for products without options.
 */
export const getSpecificationTags = ({ specifications }: Pick<OrderLine, 'specifications'>) =>
  specifications.join() === '标准' ? [] : specifications.slice(0, 1)

/** The buttons on the order's own page. */
export function getDetailButtons(order: OrderBase, refundStatus: ListedOrder['refundStatus']): OrderButton[] {
  const { pay, confirm, comment } = order.handleOption
  return getVisibleButtons([
    ['cancel', pay],
    ['pay', pay],
    ['logistics', confirm && !isForPickup(order)],
    ['receive', confirm],
    ['pickup', mayChooseDelivery(order) && !refundStatus],
    ['refunding', Boolean(refundStatus)],
    ['comment', comment],
  ])
}

export type OrderNotice =
  'won' | 'unpaid' | 'balance' | 'collect' | 'paid' | 'transit' | 'collectUntil' | 'custody' | 'received'

/** The notice at the top of the order's page. */
export function getOrderNotice(
  order: Order,
  refundStatus: ListedOrder['refundStatus'],
): OrderNotice | undefined {
  const { status, orderType, selfTake, selfTakeTime, continueSave } = order
  // while a refund is in progress, notices such as "will be shipped soon" would be misleading
  if (isCancelled(order) || (refundStatus && !isRefundRejected(refundStatus))) return undefined
  if (order.handleOption.pay) {
    if (orderType === OrderType.auction) return 'won'
    return orderType === OrderType.fixedPrice ? 'unpaid' : undefined
  }
  if (owesRemainingAmount(order)) return 'balance'
  // the notices below would be misleading if the buyer has requested a refund
  if (refundStatus === undefined) return undefined
  if (status === OrderStatus.received) return continueSave ? 'custody' : 'received'
  if (mayChooseDelivery(order)) return continueSave ? 'custody' : selfTake ? 'collect' : 'paid'
  if (status !== OrderStatus.shipped) return undefined
  if (!isForPickup(order)) return 'transit'
  return selfTake && selfTakeTime ? 'collectUntil' : undefined
}

/**
 * Returns `undefined` if shipping is free for all products. Otherwise, returns `all` for an order with a single
 * product, and `some` for an order with several products, even if none of them is shipped for free.
 */
export function getShippingNote(
  lines: readonly Pick<OrderLine, 'freeShipping'>[],
): 'some' | 'all' | undefined {
  if (lines.every(({ freeShipping }) => freeShipping)) return undefined
  return lines.length > 1 ? 'some' : 'all'
}

/**
 * Returns the amount to be paid by bank transfer after the deposit, as a number of whole yuan or a text with two
 * decimals.
 */
export function getRemainingAmount({
  orderPrice,
  actualPrice,
}: Pick<OrderBase, 'orderPrice' | 'actualPrice'>) {
  const remainingAmount = subtract(orderPrice, actualPrice)
  return Number.isInteger(remainingAmount) ? remainingAmount : formatCents(remainingAmount)
}

/** Whether the deposit has been paid, but not the remaining amount. */
export const owesRemainingAmount = ({ status, isEarnestMoneyOrder }: Order) =>
  status === OrderStatus.depositPaid || (status === OrderStatus.balanceDue && Boolean(isEarnestMoneyOrder))

/**
 * Returns the amount that was paid. Before the payment, returns the amount due, or the full price if the buyer has
 * removed all coupons.
 */
export function getOrderAmount(
  { actualPrice, goodsPrice }: Pick<OrderBase, 'actualPrice' | 'goodsPrice'>,
  payments: readonly MoneyRecord[],
  hasRemovedCoupons: boolean,
): number {
  if (payments.length) return add(0, ...payments.map(({ money }) => money))
  return hasRemovedCoupons ? goodsPrice : actualPrice
}

/**
 * Returns the order line that the comment button opens: the first one without a comment or, if all have one, the first.
 */
export const findLineToComment = (lines: readonly DetailLine[]) =>
  lines.find(({ comment }) => !comment) ?? lines[0]
