import type { mallTexts } from '@/lang/mallTexts'
import { add, isUnknownAmount, subtract, roundToCents } from '@/utils/money'
import { getPhase, toMs, type Phase } from '@/utils/time'
import type { AuctionInfo, BidList, BidRecord } from './records'

const DAY = 86_400_000

/** The lot page derives everything that it shows about the auction from this state and the server time. */
export const createLotState = () => ({
  /** Server time of the latest details; 0 until they are loaded. */
  updatedAt: 0,
  startTime: '',
  endTime: '',
  startingPrice: 0,
  bidIncrement: 0,
  currentPrice: 0,
  /** In yuan. 0 if this lot requires no separate deposit; the lot's auction may still require one. */
  deposit: 0,
  /** Whether the lot requires a separate deposit, even if its amount is still unknown. */
  hasDeposit: false,
  /** Whether the user may bid: no deposit is required, or the deposit is paid. */
  mayBid: false,
  bidCount: 0,
  /** Newest first. */
  bids: [] as BidRecord[],
  /** Null if the lot has no bids, or if the name is not known yet. */
  highestBidderName: null as string | null,
  highestBidTime: null as string | null,
  /** Null if the lot has no bids. */
  highestBidderId: null as number | null,
  /** The amount selected for the user's next bid. */
  bidAmount: 0,
})
export type LotState = ReturnType<typeof createLotState>

/**
 * The first bid may equal the starting price, unless that is 0. Every other bid must be at least one increment above the
 * current price.
 */
export const calculateMinimumBid = (price: number, isStartingPrice: boolean, bidIncrement: number) =>
  isStartingPrice && price ? price : roundToCents(add(price, bidIncrement))

export const getMinimumBid = ({ currentPrice, highestBidderId, bidIncrement }: LotState) =>
  calculateMinimumBid(currentPrice, highestBidderId === null, bidIncrement)

const toHighestBidderFields = ({ bidUserName, bidTime }: BidRecord) => ({
  highestBidderName: bidUserName ?? null,
  highestBidTime: bidTime ?? '',
})

/**
 * Updates the lot from a reply with its details. Prices only rise, so the bids in the reply are ignored if the socket
 * has already reported a higher bid.
 */
export function applyDetails(
  lot: LotState,
  { server_time, auction, bid_records }: AuctionInfo,
  mayBid = false,
): LotState {
  const { hasDeposit, startingPrice, startTime, endTime } = auction
  // if the reply contains no bid increment, keep the one that the socket has sent
  const bidIncrement = isUnknownAmount(auction.increaseRate) ? lot.bidIncrement || NaN : auction.increaseRate
  const bids = bid_records.records ?? []
  const highestBid = bids[0] as BidRecord | undefined
  const price = highestBid?.bidPrice ?? startingPrice
  const newMinimumBid = calculateMinimumBid(price, !highestBid, bidIncrement)
  const updatedLot = {
    ...lot,
    updatedAt: server_time,
    startTime,
    endTime,
    startingPrice,
    bidIncrement,
    hasDeposit,
    deposit: hasDeposit ? auction.deposit : 0,
    mayBid,
    // `!(a < b)` is used instead of `a >= b`, because an unknown price (NaN) must be applied as well
    ...(!(newMinimumBid < getMinimumBid(lot)) && {
      currentPrice: price,
      highestBidderId: highestBid?.userId ?? null,
      ...(highestBid && toHighestBidderFields(highestBid)),
      bidCount: bid_records.count,
      // the socket may not send the missing bids until the next bid, so the page shows the longer of the two lists
      bids: bids.length > lot.bids.length ? bids : lot.bids,
    }),
  }
  // keep the amount that the user has selected until the minimum bid changes
  return getMinimumBid(updatedLot) === getMinimumBid(lot)
    ? updatedLot
    : { ...updatedLot, bidAmount: getMinimumBid(updatedLot) }
}

/**
 * Returns whether a delayed socket message is older than the lot's state. Prices only rise, so the highest bid in an
 * older message is lower.
 */
const isStale = ({ currentPrice, highestBidderId }: LotState, bid: BidRecord | undefined) =>
  highestBidderId !== null && (bid?.userId ? bid.bidPrice || 0 : 0) < currentPrice

/**
 * Updates the lot from a bid that the server has sent over the socket. For a lot without bids, the server sends the
 * starting price as a bid without a user.
 */
export function applyBid(lot: LotState, bid: BidRecord): LotState {
  if (isStale(lot, bid)) return lot
  const isStartingPrice = !bid.userId
  const bidIncrement = lot.bidIncrement || bid.increaseRate || lot.bidIncrement
  // the server sends the last bid again whenever the page joins the lot's room, so the bid may already be in the list
  const isDuplicate = isStartingPrice || bid.id === lot.bids[0]?.id
  const bids = isDuplicate ? lot.bids : [bid, ...lot.bids]
  const newMinimumBid = calculateMinimumBid(bid.bidPrice, isStartingPrice, bidIncrement)
  const needsNewBidAmount = bid.bidPrice !== lot.currentPrice || isUnknownAmount(lot.bidAmount)
  return {
    ...lot,
    bidIncrement,
    startingPrice: isStartingPrice ? bid.bidPrice : lot.startingPrice,
    currentPrice: bid.bidPrice || lot.currentPrice,
    highestBidderId: bid.userId || null,
    bidAmount: needsNewBidAmount ? newMinimumBid : Math.max(newMinimumBid, lot.bidAmount),
    ...toHighestBidderFields(bid),
    bids,
    bidCount: isDuplicate ? lot.bidCount : bids.length,
  }
}

/** Also updates the price, because the message about the latest bid may arrive later than the list that contains it. */
export function applyBidList(lot: LotState, { count, records }: BidList): LotState {
  const highestBid = records?.[0]
  if (isStale(lot, highestBid)) return lot
  return { ...(highestBid ? applyBid(lot, highestBid) : lot), bidCount: count, bids: records ?? [] }
}

/** Updates the lot after the server has accepted the user's bid, unless a higher bid is already known. */
export const applyAcceptedBid = (lot: LotState, amount: number, userId: number | null): LotState =>
  amount < lot.currentPrice
    ? lot
    : {
        ...lot,
        currentPrice: roundToCents(amount),
        highestBidderId: userId,
        // the name belongs to the previous bid, unless the socket has already reported this one
        highestBidderName: amount === lot.currentPrice ? lot.highestBidderName : null,
        bidAmount: calculateMinimumBid(amount, false, lot.bidIncrement),
      }

/**
 * Whether the page of a running lot shows a countdown instead of the end date: only if less than a day was left when
 * the lot was loaded. If the lot was loaded before its start, the time from start to end counts.
 */
const hasCountdown = ({ updatedAt, startTime, endTime }: LotState) =>
  Boolean(endTime) && toMs(endTime) - Math.max(updatedAt, toMs(startTime)) < DAY

export const getLotPhase = ({ updatedAt, startTime, endTime }: LotState, now: number): Phase =>
  updatedAt ? getPhase({ start: toMs(startTime), end: toMs(endTime) }, now) : 'before'

const toTwoDigits = (value: number) => String(value).padStart(2, '0')

/**
 * Whether the lot's details were loaded after its end. Before that, the highest bidder may still change: a bid in the
 * last second may not have arrived yet.
 */
export const isResultKnown = ({ updatedAt, endTime }: LotState) =>
  Boolean(endTime) && updatedAt >= toMs(endTime)

/** Returns the hours, minutes and seconds until the lot ends. Undefined if the page shows no countdown. */
export function getTimeLeft(lot: LotState, now: number): [string, string, string] | undefined {
  if (!lot.updatedAt || !hasCountdown(lot) || getLotPhase(lot, now) !== 'running') return undefined
  const seconds = Math.ceil((toMs(lot.endTime) - now) / 1000)
  return [
    toTwoDigits(Math.floor(seconds / 3600)),
    toTwoDigits(Math.floor(seconds / 60) % 60),
    toTwoDigits(seconds % 60),
  ]
}

export interface BidButton {
  text: string
  hint?: string
  /** The deposit to pay or the minimum bid, in yuan. */
  amount?: number
  /** Style of a disabled button: `waiting` if the deposit is paid and the lot has not started, otherwise `over`. */
  appearance?: 'waiting' | 'over'
  action?: 'startDeposit' | 'startBidding'
}

export interface BidConditions {
  isPriceHidden: boolean
  /** Whether the user has to pay the deposit of the whole auction before bidding. */
  needsAuctionDeposit: boolean
}

/** Returns the text, appearance and action of the main button, which pays the deposit or opens the bid sheet. */
export function getBidButton(
  lot: LotState,
  now: number,
  { isPriceHidden, needsAuctionDeposit }: BidConditions,
  texts: (typeof mallTexts)['zh'],
): BidButton {
  if (isPriceHidden || isUnknownAmount(lot.currentPrice)) return { text: texts.comingSoon }
  const phase = getLotPhase(lot, now)
  if (phase === 'ended') return { text: texts.auctionEnded, appearance: 'over' }

  // if the amount of the deposit is unknown (NaN), the deposit still has to be paid
  const needsLotDeposit = lot.hasDeposit && lot.deposit !== 0
  if (needsLotDeposit && !lot.mayBid)
    return { text: texts.payDeposit, hint: texts.enableNotices, amount: lot.deposit, action: 'startDeposit' }
  if (needsAuctionDeposit)
    return { text: texts.payDeposit, action: phase === 'before' ? 'startDeposit' : 'startBidding' }
  if (phase === 'before')
    return needsLotDeposit
      ? { text: texts.depositPaid, hint: texts.watchNotices, appearance: 'waiting' }
      : { text: texts.placeABid, appearance: 'over' }
  return { text: texts.placeABid, amount: getMinimumBid(lot), action: 'startBidding' }
}

export const getRaisedBidAmount = ({ bidAmount, bidIncrement }: LotState) =>
  roundToCents(add(bidAmount, bidIncrement))

/**
 * Returns the amount after a tap on "−". It is one bid increment lower, but not below the minimum bid.
 *
 * If the lot has bids, an amount near the current price is lowered directly to the minimum bid. `margin` is the largest
 * difference that counts as near: one bid increment or, in some malls, as much as the current price itself.
 */
export function getLoweredBidAmount(lot: LotState, margin: 'bidIncrement' | 'currentPrice'): number {
  const { bidAmount, currentPrice, bidIncrement, bidCount } = lot
  if (!bidCount) return Math.max(roundToCents(subtract(bidAmount, bidIncrement)), getMinimumBid(lot))
  if (!currentPrice) return bidAmount
  return subtract(bidAmount, currentPrice) > lot[margin]
    ? roundToCents(subtract(bidAmount, bidIncrement))
    : roundToCents(add(currentPrice, bidIncrement))
}

/** Always false for guests. */
export const isBidBy = (bid: BidRecord | undefined, userId: number | undefined) =>
  Boolean(bid?.userId) && bid!.userId === userId

/**
 * Returns whether this is the highest bid. The first bid in the list may not be: after the server has accepted a bid of
 * the user, the current price rises before the socket adds the bid to the list.
 */
export const isHighestBid = ({ currentPrice }: LotState, { bidPrice }: BidRecord) => bidPrice === currentPrice

export type BidStatus = 'leading' | 'outbid' | 'won' | 'lost'

/** Returns whether the user is winning or has won. Undefined for guests and for users who have not placed a bid. */
export function getBidStatus(
  { highestBidderId, bids }: LotState,
  phase: Phase,
  userId: number | undefined,
): BidStatus | undefined {
  const isLeading = userId !== undefined && highestBidderId === userId
  if (!isLeading && !bids.some((bid) => isBidBy(bid, userId))) return undefined
  if (phase === 'ended') return isLeading ? 'won' : 'lost'
  return isLeading ? 'leading' : 'outbid'
}
