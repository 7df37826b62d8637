import { DepositStatus } from '@/domain/deposit/records'
import { BalanceType } from '@/domain/card/balance'
import type { CardBack } from '@/domain/card/backs'
import { DepositKind, ORDER_PAID, type CardDepositRow } from '@/domain/card/deposits'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { findCollectorName, cardIssue } from './cards'
import { toFen, toYuan } from './products'
import { paySeller } from './resaleBalance'

/** The data about a card auction that is needed to list its deposits, and to refund or deduct them. */
export interface CardAuctionSummary {
  sellerId: number
  /** Name of the card issue. */
  name: string
  /** Design on the back of the card. */
  back: CardBack
  endTime: number
  /** Id of the highest bidder. */
  bidderId?: number
  /** Whether the winner has paid for the card. */
  isPaid?: boolean
}

interface CardDeposit {
  id: number
  userId: number
  auction: CardAuctionSummary
  /** In fen. */
  amount: number
  payTime: number
  refundTime?: number
  /** Time of a failed refund. */
  failTime?: number
  /** When the seller received the deposit, because the winner had not paid for the card. */
  deductTime?: number
}

/** Time after the end of an auction within which the winner must pay for the card. */
export const PAYMENT_PERIOD = 2 * DAY

/** All deposits for card auctions, newest first. In the demo data, the first demo user is the bidder or the seller. */
export const cardDeposits = createState((): CardDeposit[] => {
  const createPastDeposit = (
    [userId, sellerId]: [number, number],
    back: CardBack,
    depositYuan: number,
    endedDaysAgo: number,
    outcome: Partial<CardAuctionSummary & CardDeposit>,
  ): CardDeposit => {
    const endTime = now() - endedDaysAgo * DAY
    const { name } = cardIssue.value
    const auction = { sellerId, name, back, endTime, bidderId: outcome.bidderId, isPaid: outcome.isPaid }
    const { refundTime, failTime, deductTime } = outcome
    const payTime = endTime - 20 * HOUR
    return { id: 0, userId, auction, amount: toFen(depositYuan), payTime, refundTime, failTime, deductTime }
  }
  const getTimeDaysAgo = (days: number) => now() - days * DAY
  return [
    createPastDeposit([1, 32], 'd', 50, 1, { bidderId: 1 }),
    createPastDeposit([33, 1], 'g', 30, 1.5, { bidderId: 33 }),
    createPastDeposit([1, 2], 'g', 30, 3, { bidderId: 34, refundTime: getTimeDaysAgo(2.99) }),
    createPastDeposit([2, 1], 'a', 5, 5, { bidderId: 2, isPaid: true, refundTime: getTimeDaysAgo(4.2) }),
    createPastDeposit([34, 1], 'a', 5, 5, { bidderId: 2, refundTime: getTimeDaysAgo(4.99) }),
    createPastDeposit([1, 33], 'b', 100, 8, { bidderId: 1, isPaid: true, refundTime: getTimeDaysAgo(7.5) }),
    createPastDeposit([31, 1], 'h', 220, 9, { bidderId: 31, deductTime: getTimeDaysAgo(7) }),
    createPastDeposit([1, 31], 'i', 40, 12, { bidderId: 1, deductTime: getTimeDaysAgo(10) }),
  ].map((deposit, index) => ({ ...deposit, id: 9601 + index }))
})

const isHeld = ({ refundTime, deductTime }: CardDeposit) => !refundTime && !deductTime

export const hasCardDeposit = (userId: number, auction: CardAuctionSummary) =>
  cardDeposits.value.some((deposit) => deposit.userId === userId && deposit.auction === auction)

export const holdCardDeposit = (userId: number, amount: number, auction: CardAuctionSummary) =>
  void cardDeposits.value.unshift({ id: nextId(), userId, auction, amount, payTime: now() })

/**
 * Refunds the deposits of losing bidders and of a winner who has paid. The seller receives the deposit of a winner who
 * did not pay in time. Call this function when the auction ends, when the winner pays and when the payment period ends.
 */
export function settleCardDeposits(auction: CardAuctionSummary) {
  const { endTime, bidderId, isPaid, sellerId } = auction
  if (now() < endTime) return
  for (const deposit of cardDeposits.value.filter(
    (deposit) => deposit.auction === auction && isHeld(deposit),
  )) {
    if (deposit.userId !== bidderId || isPaid) deposit.refundTime = now()
    else if (now() >= endTime + PAYMENT_PERIOD) {
      deposit.deductTime = now()
      paySeller(sellerId, BalanceType.deposit, deposit.amount)
    }
  }
}

const formatTimeOrNull = (time?: number) => (time ? formatServerTime(time) : null)

function toDepositRow(deposit: CardDeposit, kind: DepositKind): CardDepositRow {
  const { id, userId, auction, amount, payTime, refundTime, failTime, deductTime } = deposit
  const { sellerId, name, back, endTime, bidderId = null, isPaid } = auction
  return {
    depositId: id,
    name,
    goodsType: back,
    deposit: toYuan(amount),
    userName: findCollectorName(kind === DepositKind.own ? sellerId : userId),
    refundStatus: refundTime ? DepositStatus.returned : failTime ? DepositStatus.failed : DepositStatus.held,
    endTime: formatServerTime(endTime),
    finalUserId: endTime <= now() ? bidderId : null,
    depositUserId: userId,
    bidUserId: bidderId,
    orderStatus: isPaid ? ORDER_PAID : null,
    payTime: formatServerTime(payTime),
    refundTime: formatTimeOrNull(refundTime),
    failTime: formatTimeOrNull(failTime),
    deductTime: formatTimeOrNull(deductTime),
  }
}

/** Selects the deposits for each value of the request field `state`. 0: held, 1: returned, 2: deducted. */
const statusFilters: ((deposit: CardDeposit) => boolean)[] = [
  isHeld,
  ({ refundTime }) => !!refundTime,
  ({ deductTime }) => !!deductTime,
]

const findDeposits = (userId: number, kind: DepositKind) =>
  cardDeposits.value.filter(
    (deposit) => userId === (kind === DepositKind.own ? deposit.userId : deposit.auction.sellerId),
  )

defineEndpoints({
  'deposit/card/list': requireUser(({ input, user }) => {
    const kind = Number(input.type) as DepositKind
    const matchesFilter =
      input.state === undefined ? () => true : (statusFilters[Number(input.state)] ?? (() => false))
    return findDeposits(user.id, kind)
      .filter(matchesFilter)
      .map((deposit) => toDepositRow(deposit, kind))
  }),
  'deposit/card/detail': requireUser(({ input, user }) => {
    for (const kind of Object.values(DepositKind)) {
      const deposit = findDeposits(user.id, kind).find(({ id }) => id === Number(input.depositId))
      if (deposit) return { depositDVO: toDepositRow(deposit, kind) }
    }
    return reject(404, '保证金记录不存在')
  }),
})
