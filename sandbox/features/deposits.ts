import { defineControls } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, createState, HOUR, nextId, now } from '../core/state'
import { findProduct, yuan, type Product } from './products'
import { orders, OrderStatus, OrderType } from './order'
import { auctionById, allAuctions } from './auctions'

/**
 * Money that the platform holds for a bidder: for one lot, or for a scene. It is held until it is returned or
 * deducted; nothing else ever happens to it. Amounts are fen, times ms.
 */
export interface Deposit {
  id: number
  userId: number
  goodsId?: number
  sceneId?: number
  amount: number
  payTime: number
  refundTime?: number
  deductTime?: number
}

/** The first user has lost in one ended scene, let a won lot go in another, and bids in a third. */
function before(): Deposit[] {
  const [lost, letGo] = [305, 310].map((id) => auctionById(id)!)
  const running = auctionById(303)!
  return [
    { scene: running, payTime: now() - 2 * HOUR },
    { scene: lost, payTime: lost.startTime - HOUR, refundTime: lost.endTime + HOUR },
    { scene: letGo, payTime: letGo.startTime - HOUR, deductTime: letGo.endTime + 2 * DAY },
  ].map(({ scene: { id: sceneId, deposit: amount }, ...times }) => ({
    id: nextId(),
    userId: 1,
    sceneId,
    amount,
    ...times,
  }))
}

/** The one book of deposits, newest first. */
export const deposits = createState(before)

export const isHeld = ({ refundTime, deductTime }: Deposit) => !refundTime && !deductTime

type Place = Pick<Deposit, 'goodsId' | 'sceneId'>

export const heldFor = (userId: number | undefined, { goodsId, sceneId }: Place) =>
  deposits.value.some(
    (one) =>
      one.userId === userId && isHeld(one) && (goodsId ? one.goodsId === goodsId : one.sceneId === sceneId),
  )

export function holdDeposit(deposit: Place & Pick<Deposit, 'userId' | 'amount'>) {
  deposits.value.unshift({ id: nextId(), ...deposit, payTime: now() })
  settleDeposits()
}

const lotsOf = ({ goodsId, sceneId }: Deposit) =>
  (goodsId ? [goodsId] : (allAuctions.value.find(({ id }) => id === sceneId)?.goodsIds ?? []))
    .map(findProduct)
    .filter((one): one is Product => one?.lot !== undefined)

/** Gives each deposit back whose lots have ended and are paid; who lets a won lot go loses it. */
export function settleDeposits() {
  for (const deposit of deposits.value.filter(isHeld)) {
    const { userId } = deposit
    const lots = lotsOf(deposit)
    const orderOf = (goodsId: number) =>
      orders.value.find(
        (order) =>
          order.userId === userId &&
          order.orderType === OrderType.auction &&
          order.goods[0].goodsId === goodsId,
      )
    const isOpen = ({ id, lot }: Product) => {
      if (lot!.endTime > now()) return true
      // lots that end together get their orders one after the other
      return (
        lot!.bids[0]?.userId === userId && (orderOf(id)?.status ?? OrderStatus.unpaid) === OrderStatus.unpaid
      )
    }
    if (lots.some(({ id }) => orderOf(id)?.status === OrderStatus.cancelled)) deposit.deductTime = now()
    else if (!lots.some(isOpen)) deposit.refundTime = now()
  }
}

defineControls({
  /** What became of each deposit of a user, the newest first: {mobile}. */
  deposits: ({ mobile }) =>
    deposits.value
      .filter(({ userId }) => userId === users.value.find((user) => user.mobile === mobile)?.id)
      .map((one) => ({
        amount: yuan(one.amount),
        fate: isHeld(one) ? 'held' : one.deductTime ? 'deducted' : 'returned',
      })),
})
