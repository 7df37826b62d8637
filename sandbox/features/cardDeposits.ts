import { DepositStatus } from '@/domain/deposit/records'
import { BalanceType } from '@/domain/card/balance'
import type { CardBack } from '@/domain/card/backs'
import { DepositKind, ORDER_PAID, type CardDepositRow } from '@/domain/card/deposits'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { collectorName, issue } from './cards'
import { fen, yuan } from './products'
import { paySeller } from './resaleBalance'

/** What a deposit has to know of the auction that it is paid for. */
export interface CardAuction {
  sellerId: number
  name: string
  back: CardBack
  endTime: number
  /** Who has bid most. */
  bidderId?: number
  /** The winner has paid for the card. */
  isPaid?: boolean
}

interface CardDeposit {
  id: number
  userId: number
  auction: CardAuction
  /** Fen. */
  amount: number
  payTime: number
  refundTime?: number
  /** When it could not be returned. */
  failTime?: number
  deductTime?: number
}

/** So long a winner may take to pay. */
export const PAY_WITHIN = 2 * DAY

/** The one book of the deposits for cards, newest first. The first user has bid, and has had bidders, before. */
export const cardDeposits = createState((): CardDeposit[] => {
  const before = (
    [userId, sellerId]: [number, number],
    back: CardBack,
    yuan: number,
    days: number,
    end: Partial<CardAuction & CardDeposit>,
  ): CardDeposit => {
    const endTime = now() - days * DAY
    const { name } = issue.value
    const auction = { sellerId, name, back, endTime, bidderId: end.bidderId, isPaid: end.isPaid }
    const { refundTime, failTime, deductTime } = end
    const payTime = endTime - 20 * HOUR
    return { id: 0, userId, auction, amount: fen(yuan), payTime, refundTime, failTime, deductTime }
  }
  const ago = (days: number) => now() - days * DAY
  return [
    before([1, 32], 'd', 50, 1, { bidderId: 1 }),
    before([33, 1], 'g', 30, 1.5, { bidderId: 33 }),
    before([1, 2], 'g', 30, 3, { bidderId: 34, refundTime: ago(2.99) }),
    before([2, 1], 'a', 20, 5, { bidderId: 2, isPaid: true, refundTime: ago(4.2) }),
    before([34, 1], 'a', 20, 5, { bidderId: 2, refundTime: ago(4.99) }),
    before([1, 33], 'b', 100, 8, { bidderId: 1, isPaid: true, refundTime: ago(7.5) }),
    before([31, 1], 'h', 220, 9, { bidderId: 31, deductTime: ago(7) }),
    before([1, 31], 'i', 40, 12, { bidderId: 1, deductTime: ago(10) }),
  ].map((deposit, place) => ({ ...deposit, id: 9601 + place }))
})

const isHeld = ({ refundTime, deductTime }: CardDeposit) => !refundTime && !deductTime

export const hasCardDeposit = (userId: number, auction: CardAuction) =>
  cardDeposits.value.some((one) => one.userId === userId && one.auction === auction)

export const holdCardDeposit = (userId: number, amount: number, auction: CardAuction) =>
  void cardDeposits.value.unshift({ id: nextId(), userId, auction, amount, payTime: now() })

/**
 * Gives back what the end of an auction frees, and pays the seller what its winner loses. To be called at its
 * end, when the winner has paid, and when the time for that is over.
 */
export function settleCardDeposits(auction: CardAuction) {
  const { endTime, bidderId, isPaid, sellerId } = auction
  if (now() < endTime) return
  for (const deposit of cardDeposits.value.filter((one) => one.auction === auction && isHeld(one))) {
    if (deposit.userId !== bidderId || isPaid) deposit.refundTime = now()
    else if (now() >= endTime + PAY_WITHIN) {
      deposit.deductTime = now()
      paySeller(sellerId, BalanceType.deposit, deposit.amount)
    }
  }
}

const textOrNull = (time?: number) => (time ? formatServerTime(time) : null)

function rowOf(deposit: CardDeposit, kind: DepositKind): CardDepositRow {
  const { id, userId, auction, amount, payTime, refundTime, failTime, deductTime } = deposit
  const { sellerId, name, back, endTime, bidderId = null, isPaid } = auction
  return {
    depositId: id,
    name,
    goodsType: back,
    deposit: yuan(amount),
    userName: collectorName(kind === DepositKind.own ? sellerId : userId),
    refundStatus: refundTime ? DepositStatus.returned : failTime ? DepositStatus.failed : DepositStatus.held,
    endTime: formatServerTime(endTime),
    finalUserId: endTime <= now() ? bidderId : null,
    depositUserId: userId,
    bidUserId: bidderId,
    orderStatus: isPaid ? ORDER_PAID : null,
    payTime: formatServerTime(payTime),
    refundTime: textOrNull(refundTime),
    failTime: textOrNull(failTime),
    deductTime: textOrNull(deductTime),
  }
}

/** By the number that the filter sends. */
const isIn: ((deposit: CardDeposit) => boolean)[] = [
  isHeld,
  ({ refundTime }) => !!refundTime,
  ({ deductTime }) => !!deductTime,
]

const depositsOf = (userId: number, kind: DepositKind) =>
  cardDeposits.value.filter(
    (deposit) => userId === (kind === DepositKind.own ? deposit.userId : deposit.auction.sellerId),
  )

defineEndpoints({
  'deposit/card/list': requireUser(({ input, user }) => {
    const kind = Number(input.type) as DepositKind
    const isShown = input.state === undefined ? () => true : (isIn[Number(input.state)] ?? (() => false))
    return depositsOf(user.id, kind)
      .filter(isShown)
      .map((deposit) => rowOf(deposit, kind))
  }),
  'deposit/card/detail': requireUser(({ input, user }) => {
    for (const kind of Object.values(DepositKind)) {
      const deposit = depositsOf(user.id, kind).find(({ id }) => id === Number(input.depositId))
      if (deposit) return { depositDVO: rowOf(deposit, kind) }
    }
    return reject(404, '保证金记录不存在')
  }),
})
