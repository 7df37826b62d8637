import { defineControls } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, createState, HOUR, nextId, now } from '../core/state'
import { findProduct, toYuan, type Product } from './products'
import { orders, OrderStatus, OrderType } from './order'
import { auctionById, allAuctions } from './auctions'

/**
 * Money that the platform holds for a bidder, either for one lot or for a whole auction, until it is returned or
 * deducted. Amounts are in fen.
 */
export interface Deposit {
  id: number
  userId: number
  /** Id of the lot. Missing if the deposit is for a whole auction. */
  goodsId?: number
  /** Missing if the deposit is for one lot. */
  auctionId?: number
  amount: number
  payTime: number
  refundTime?: number
  deductTime?: number
}

/** The first demo user was outbid in one auction, won but did not pay in another, and is bidding in a third auction. */
function createDemoDeposits(): Deposit[] {
  const [lostAuction, unpaidAuction] = [305, 310].map((id) => auctionById(id)!)
  const runningAuction = auctionById(303)!
  return [
    { auction: runningAuction, payTime: now() - 2 * HOUR },
    { auction: lostAuction, payTime: lostAuction.startTime - HOUR, refundTime: lostAuction.endTime + HOUR },
    {
      auction: unpaidAuction,
      payTime: unpaidAuction.startTime - HOUR,
      deductTime: unpaidAuction.endTime + 2 * DAY,
    },
  ].map(({ auction: { id: auctionId, deposit: amount }, ...times }) => ({
    id: nextId(),
    userId: 1,
    auctionId,
    amount,
    ...times,
  }))
}

/** Newest first. */
export const deposits = createState(createDemoDeposits)

export const isHeld = ({ refundTime, deductTime }: Deposit) => !refundTime && !deductTime

type DepositTarget = Pick<Deposit, 'goodsId' | 'auctionId'>

export const hasDeposit = (userId: number | undefined, { goodsId, auctionId }: DepositTarget) =>
  deposits.value.some(
    (deposit) =>
      deposit.userId === userId &&
      isHeld(deposit) &&
      (goodsId ? deposit.goodsId === goodsId : deposit.auctionId === auctionId),
  )

export function holdDeposit(deposit: DepositTarget & Pick<Deposit, 'userId' | 'amount'>) {
  deposits.value.unshift({ id: nextId(), ...deposit, payTime: now() })
  settleDeposits()
}

const findLots = ({ goodsId, auctionId }: Deposit) =>
  (goodsId ? [goodsId] : (allAuctions.value.find(({ id }) => id === auctionId)?.goodsIds ?? []))
    .map(findProduct)
    .filter((product): product is Product => product?.lot !== undefined)

const unsettledStatuses: OrderStatus[] = [OrderStatus.unpaid, OrderStatus.depositPaid, OrderStatus.balanceDue]

/**
 * Refunds the deposits for lots and auctions that have ended, but deducts those of winners who did not pay. Winners get
 * their deposit back when they have paid the whole price.
 */
export function settleDeposits() {
  for (const deposit of deposits.value.filter(isHeld)) {
    const { userId } = deposit
    const lots = findLots(deposit)
    const findWonOrder = (goodsId: number) =>
      orders.value.find(
        (order) =>
          order.userId === userId &&
          order.orderType === OrderType.auction &&
          order.lines[0].goodsId === goodsId,
      )
    const isUnsettled = ({ id, lot }: Product) => {
      if (lot!.endTime > now()) return true
      // if several lots end at the same time, the order of a won lot may not exist yet and counts as unpaid
      return (
        lot!.bids[0]?.userId === userId &&
        unsettledStatuses.includes(findWonOrder(id)?.status ?? OrderStatus.unpaid)
      )
    }
    if (lots.some(({ id }) => findWonOrder(id)?.status === OrderStatus.cancelled)) deposit.deductTime = now()
    else if (!lots.some(isUnsettled)) deposit.refundTime = now()
  }
}

defineControls({
  /** Amount and status of each deposit of a user, newest first. Parameters: `{ mobile }`. */
  listDeposits: ({ mobile }) =>
    deposits.value
      .filter(({ userId }) => userId === users.value.find((user) => user.mobile === mobile)?.id)
      .map((deposit) => ({
        amount: toYuan(deposit.amount),
        status: isHeld(deposit) ? 'held' : deposit.deductTime ? 'deducted' : 'returned',
      })),
})
