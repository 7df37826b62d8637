import type { ancienInfo } from '@/lang/ancienInfo'
import { add, isUnknown, subtract, toCents } from '@/utils/money'
import { phaseOf, toMs, type Phase } from '@/utils/time'
import type { AuctionInfo, BidList, BidRecord } from './records'

const DAY = 86_400_000
const MINUTE = 60_000

/** What the page knows about a lot. Everything else on screen is derived from this and the server time. */
export const createLotState = () => ({
  /** Server time of the latest details; 0 until they are loaded. */
  updatedAt: 0,
  startTime: '',
  endTime: '',
  startingPrice: 0,
  bidIncrement: 0,
  currentPrice: 0,
  /** Highest bid confirmed by an HTTP reply. Socket messages with a lower one are stale. */
  confirmedPrice: 0,
  /** 0 if the lot has no deposit of its own. */
  deposit: 0,
  hasDeposit: false,
  /** No deposit is required, or the user has paid it. */
  hasBidRight: false,
  bidCount: 0,
  /** Newest first. */
  bids: [] as BidRecord[],
  /** Null if the latest message did not include it. */
  highestBidderName: '' as string | null,
  highestBidTime: '' as string | null,
  /** Null until somebody bids. */
  highestBidderId: null as number | null,
  /** The amount selected for the user's next bid. */
  bidAmount: 0,
})
export type LotState = ReturnType<typeof createLotState>

/** The first bid may equal the starting price; every later one must exceed the current price by the increment. */
export const minimumBidAt = (price: number, isStartingPrice: boolean, bidIncrement: number) =>
  isStartingPrice && price ? price : toCents(add(price, bidIncrement))

export const minimumBid = ({ currentPrice, highestBidderId, bidIncrement }: LotState) =>
  minimumBidAt(currentPrice, highestBidderId === null, bidIncrement)

const bidderFields = ({ bidUserName, bidTime }: BidRecord) => ({
  highestBidderName: bidUserName ?? null,
  highestBidTime: bidTime ?? '',
})

/** Applies a details reply. Prices only rise, so its bids are ignored when the socket has already reported higher ones. */
export function applyDetails(
  lot: LotState,
  { server_time, auction, bid_records }: AuctionInfo,
  hasBidRight = false,
): LotState {
  const { hasDeposit, startingPrice, startTime, endTime } = auction
  // the socket may have provided the increment when the details lack it
  const bidIncrement = isUnknown(auction.increaseRate) ? lot.bidIncrement || NaN : auction.increaseRate
  const bids = bid_records.records ?? []
  const highestBid = bids[0] as BidRecord | undefined
  const price = highestBid?.bidPrice ?? startingPrice
  const newMinimum = minimumBidAt(price, !highestBid, bidIncrement)
  const updated = {
    ...lot,
    updatedAt: server_time,
    startTime,
    endTime,
    startingPrice,
    bidIncrement,
    hasDeposit,
    deposit: hasDeposit ? auction.deposit : 0,
    hasBidRight,
    confirmedPrice: Math.max(lot.confirmedPrice, highestBid?.bidPrice || 0),
    // negated so that an unknown price (NaN) is applied as well
    ...(!(newMinimum < minimumBid(lot)) && {
      currentPrice: price,
      highestBidderId: highestBid?.userId ?? null,
      ...(highestBid && bidderFields(highestBid)),
      bidCount: bid_records.count,
      // the socket may not send the list until somebody bids
      bids: bids.length > lot.bids.length ? bids : lot.bids,
    }),
  }
  // keep the amount selected by the user until the minimum changes
  return minimumBid(updated) === minimumBid(lot) ? updated : { ...updated, bidAmount: minimumBid(updated) }
}

/** Socket messages arrive in order among themselves, but may be older than the last HTTP reply. */
const isStale = ({ confirmedPrice }: LotState, bid: BidRecord | undefined) =>
  (bid?.userId ? bid.bidPrice || 0 : 0) < confirmedPrice

/** Applies a bid pushed over the socket. */
export function applyBid(lot: LotState, bid: BidRecord): LotState {
  if (isStale(lot, bid)) return lot
  const isStartingPrice = !bid.userId
  const bidIncrement = lot.bidIncrement || bid.increaseRate || lot.bidIncrement
  // the server repeats the last bid to everyone who joins the room
  const isDuplicate = isStartingPrice || bid.id === lot.bids[0]?.id
  const bids = isDuplicate ? lot.bids : [bid, ...lot.bids]
  const newMinimum = minimumBidAt(bid.bidPrice, isStartingPrice, bidIncrement)
  const isPriceChanged = bid.bidPrice !== lot.currentPrice || isUnknown(lot.bidAmount)
  return {
    ...lot,
    bidIncrement,
    startingPrice: isStartingPrice ? bid.bidPrice : lot.startingPrice,
    currentPrice: bid.bidPrice || lot.currentPrice,
    highestBidderId: bid.userId || null,
    bidAmount: isPriceChanged ? newMinimum : Math.max(newMinimum, lot.bidAmount),
    ...bidderFields(bid),
    bids,
    bidCount: isDuplicate ? lot.bidCount : bids.length,
  }
}

/**
 * Bid lists do not name their lot. One without the confirmed highest bid belongs to another lot, even if that has had a
 * bid of the same amount. The id of the user's own bid is unknown until the list arrives. If the details had no bids,
 * older ones belong to another lot; the tolerance is for times that the server rounds to the minute.
 */
export function isBidListOf({ updatedAt, confirmedPrice, bids }: LotState, { records }: BidList): boolean {
  if (!confirmedPrice) return !records?.some(({ bidTime }) => bidTime && toMs(bidTime) < updatedAt - MINUTE)
  const isConfirmed = ({ bidPrice }: BidRecord) => bidPrice === confirmedPrice
  const [known, listed] = [bids.find(isConfirmed), records?.find(isConfirmed)]
  return listed !== undefined && (!known || listed.id === known.id)
}

export const applyBidList = (lot: LotState, { count, records }: BidList): LotState =>
  isStale(lot, records?.[0]) ? lot : { ...lot, bidCount: count, bids: records ?? [] }

/** Applies the user's own bid once the server has accepted it, unless a higher one is already known. */
export const applyAcceptedBid = (lot: LotState, amount: number, userId: number | null): LotState =>
  amount < lot.currentPrice
    ? lot
    : {
        ...lot,
        currentPrice: toCents(amount),
        confirmedPrice: toCents(amount),
        highestBidderId: userId,
        bidAmount: minimumBidAt(amount, false, lot.bidIncrement),
      }

/** A lot loaded a day or more before its end shows the end date instead of a countdown. */
const hasCountdown = ({ updatedAt, startTime, endTime }: LotState) =>
  Boolean(endTime) && toMs(endTime) - Math.max(updatedAt, toMs(startTime)) < DAY

export const lotPhase = ({ updatedAt, startTime, endTime }: LotState, now: number): Phase =>
  updatedAt ? phaseOf({ start: toMs(startTime), end: toMs(endTime) }, now) : 'before'

const twoDigits = (part: number) => String(part).padStart(2, '0')

/** Hours, minutes and seconds until a running lot ends, rounded up to whole seconds. */
export function timeLeft(lot: LotState, now: number): [string, string, string] | undefined {
  if (!lot.updatedAt || !hasCountdown(lot) || lotPhase(lot, now) !== 'running') return undefined
  const seconds = Math.ceil((toMs(lot.endTime) - now) / 1000)
  return [
    twoDigits(Math.floor(seconds / 3600)),
    twoDigits(Math.floor(seconds / 60) % 60),
    twoDigits(seconds % 60),
  ]
}

export interface BidButton {
  text: string
  hint?: string
  /** The deposit, or the minimum bid. */
  amount?: number
  look?: 'waiting' | 'over'
  action?: 'startDeposit' | 'startBidding'
}

export interface BidConditions {
  isPriceHidden: boolean
  /** The user has to pay the deposit of the whole auction before bidding. */
  needsAuctionDeposit: boolean
}

/** Text, look and action of the page's main button. */
export function bidButton(
  lot: LotState,
  now: number,
  { isPriceHidden, needsAuctionDeposit }: BidConditions,
  lang: (typeof ancienInfo)['zh'],
): BidButton {
  if (isPriceHidden || isUnknown(lot.currentPrice)) return { text: lang.comingsoon }
  const phase = lotPhase(lot, now)
  if (phase === 'ended') return { text: lang.auctionover, look: 'over' }

  // an unknown deposit (NaN) has to be paid, too
  const needsLotDeposit = lot.hasDeposit && lot.deposit !== 0
  if (needsLotDeposit && !lot.hasBidRight)
    return { text: lang.Paydeposit, hint: lang.enjoy, amount: lot.deposit, action: 'startDeposit' }
  if (needsAuctionDeposit)
    return { text: lang.Paydeposit, action: phase === 'before' ? 'startDeposit' : 'startBidding' }
  if (phase === 'before')
    return needsLotDeposit
      ? { text: lang.Depositpaid, hint: lang.inform, look: 'waiting' }
      : { text: lang.bidprice, look: 'over' }
  return { text: lang.bidprice, amount: minimumBid(lot), action: 'startBidding' }
}

export const stepUp = ({ bidAmount, bidIncrement }: LotState) => toCents(add(bidAmount, bidIncrement))

/**
 * Lowers the selected amount by one increment, but never below the minimum bid. After the first bid, an amount that
 * exceeds the current price by no more than the margin drops straight to the minimum; malls use different margins.
 */
export function stepDown(lot: LotState, margin: 'bidIncrement' | 'currentPrice'): number {
  const { bidAmount, currentPrice, bidIncrement, bidCount } = lot
  if (!bidCount) return Math.max(toCents(subtract(bidAmount, bidIncrement)), minimumBid(lot))
  if (!currentPrice) return bidAmount
  return subtract(bidAmount, currentPrice) > lot[margin]
    ? toCents(subtract(bidAmount, bidIncrement))
    : toCents(add(currentPrice, bidIncrement))
}

/** Always false for guests. */
export const isBidBy = (bid: BidRecord | undefined, userId: number | undefined) =>
  Boolean(bid?.userId) && bid!.userId === userId

export type BidStatus = 'leading' | 'outbid' | 'won' | 'lost'

/** Undefined for users who have not bid. */
export function bidStatusOf(
  { highestBidderId, bids }: LotState,
  phase: Phase,
  userId: number | undefined,
): BidStatus | undefined {
  const isLeading = userId !== undefined && highestBidderId === userId
  if (!isLeading && !bids.some((bid) => isBidBy(bid, userId))) return undefined
  if (phase === 'ended') return isLeading ? 'won' : 'lost'
  return isLeading ? 'leading' : 'outbid'
}
