import type { ancienInfo } from '@/lang/ancienInfo'
import { add, isUnknown, subtract, toCents } from '@/utils/money'
import { phaseOf, toMs, type Phase } from '@/utils/time'
import type { AuctionInfo, BidList, BidRecord } from './records'

const DAY = 86_400_000

/** A lot as the page knows it. The rest of what its screen shows follows from this and the server's time. */
export const newItem = () => ({
  /** Server time of the newest record; 0 before the first. */
  nowTime: 0,
  startTime: '',
  endTime: '',
  startingPrice: 0,
  increaseRate: 0,
  currentPrice: 0,
  /** The highest bid that a reply has told of: no frame goes below it. */
  surePrice: 0,
  /** 0 for a lot without a deposit of its own. */
  deposit: 0,
  hasDeposit: false,
  isDeposit: false,
  bidTimes: 0,
  /** Newest first. */
  history: [] as BidRecord[],
  /** Who bid last, and when; null when the frame did not say. */
  highestPricer: '' as string | null,
  highestTime: '' as string | null,
  /** Whose the highest bid is; null while there is none. */
  leader: null as number | null,
  /** The amount of the next bid, as it stands in the stepper. */
  fristShowBid: 0,
})
export type AuctionItem = ReturnType<typeof newItem>

/** The least that a first bid, or a bid over another one, has to be. */
export const nextBid = (price: number, isStart: boolean, increaseRate: number) =>
  isStart && price ? price : toCents(add(price, increaseRate))

export const leastBid = ({ currentPrice, leader, increaseRate }: AuctionItem) =>
  nextBid(currentPrice, leader === null, increaseRate)

const bidderOf = ({ bidUserName, bidTime }: BidRecord) => ({
  highestPricer: bidUserName ?? null,
  highestTime: bidTime ?? '',
})

/** A price only rises: a reply that was overtaken by frames changes nothing about the bids. */
export function withRecord(
  item: AuctionItem,
  { server_time, auction, bid_records }: AuctionInfo,
  isDeposit = false,
): AuctionItem {
  const { hasDeposit, startingPrice, startTime, endTime } = auction
  // the room can have told what the record does not
  const increaseRate = isUnknown(auction.increaseRate) ? item.increaseRate || NaN : auction.increaseRate
  const records = bid_records.records ?? []
  const top = records[0] as BidRecord | undefined
  const price = top?.bidPrice ?? startingPrice
  const next = nextBid(price, !top, increaseRate)
  const after = {
    ...item,
    nowTime: server_time,
    startTime,
    endTime,
    startingPrice,
    increaseRate,
    hasDeposit,
    deposit: hasDeposit ? auction.deposit : 0,
    isDeposit,
    surePrice: Math.max(item.surePrice, top?.bidPrice || 0),
    // an unknown one is no lower
    ...(!(next < leastBid(item)) && {
      currentPrice: price,
      leader: top?.userId ?? null,
      ...(top && bidderOf(top)),
      bidTimes: bid_records.count,
      // the room may say nothing before the next bid
      history: records.length > item.history.length ? records : item.history,
    }),
  }
  // an amount that the user has chosen stands until somebody bids
  return leastBid(after) === leastBid(item) ? after : { ...after, fristShowBid: leastBid(after) }
}

/** A frame from before a reply. Only frames among themselves come in order. */
const isOld = ({ surePrice }: AuctionItem, bid: BidRecord | undefined) =>
  (bid?.userId ? bid.bidPrice || 0 : 0) < surePrice

export function withBid(item: AuctionItem, bid: BidRecord): AuctionItem {
  if (isOld(item, bid)) return item
  const isStart = !bid.userId
  const increaseRate = item.increaseRate || bid.increaseRate || item.increaseRate
  // whoever enters the room is told the last bid again
  const isKnown = isStart || bid.id === item.history[0]?.id
  const history = isKnown ? item.history : [bid, ...item.history]
  const next = nextBid(bid.bidPrice, isStart, increaseRate)
  const isNews = bid.bidPrice !== item.currentPrice || isUnknown(item.fristShowBid)
  return {
    ...item,
    increaseRate,
    startingPrice: isStart ? bid.bidPrice : item.startingPrice,
    currentPrice: bid.bidPrice || item.currentPrice,
    leader: bid.userId || null,
    fristShowBid: isNews ? next : Math.max(next, item.fristShowBid),
    ...bidderOf(bid),
    history,
    bidTimes: isKnown ? item.bidTimes : history.length,
  }
}

/** The room's whole list has the bid that a reply has told of; without it, it is that of another lot. */
export const isListOf = ({ surePrice }: AuctionItem, { records }: BidList): boolean =>
  !surePrice || Boolean(records?.some(({ bidPrice }) => bidPrice === surePrice))

export const withList = (item: AuctionItem, { count, records }: BidList): AuctionItem =>
  isOld(item, records?.[0]) ? item : { ...item, bidTimes: count, history: records ?? [] }

/** The server took a bid; a higher one may have been told already. */
export const withOwnBid = (item: AuctionItem, amount: number, leader: number | null): AuctionItem =>
  amount < item.currentPrice
    ? item
    : {
        ...item,
        currentPrice: toCents(amount),
        surePrice: toCents(amount),
        leader,
        fristShowBid: nextBid(amount, false, item.increaseRate),
      }

/** With a day or more to go when it was loaded, a lot tells its end as a date. */
const countsDown = ({ nowTime, startTime, endTime }: AuctionItem) =>
  Boolean(endTime) && toMs(endTime) - Math.max(nowTime, toMs(startTime)) < DAY

export const lotPhase = ({ nowTime, startTime, endTime }: AuctionItem, now: number): Phase =>
  nowTime ? phaseOf({ start: toMs(startTime), end: toMs(endTime) }, now) : 'before'

const two = (part: number) => String(part).padStart(2, '0')

/** Hours, minutes and seconds to the end of a running lot. A second that has begun counts. */
export function timeLeft(item: AuctionItem, now: number): [string, string, string] | undefined {
  if (!item.nowTime || !countsDown(item) || lotPhase(item, now) !== 'running') return undefined
  const seconds = Math.ceil((toMs(item.endTime) - now) / 1000)
  return [two(Math.floor(seconds / 3600)), two(Math.floor(seconds / 60) % 60), two(seconds % 60)]
}

export interface ButtonFace {
  text: string
  note?: string
  /** What the action costs at least. */
  amount?: number
  /** Something to wait for, or nothing to do any more. */
  look?: 'waiting' | 'over'
  action?: 'goPayDeposit' | 'goPayAuction'
}

export interface Visit {
  /** The price of the lot is not told. */
  isHidden: boolean
  /** Whoever bids has to pay the deposit of its scene first. */
  needsScene: boolean
}

/** The main button of the page. */
export function bidButton(
  item: AuctionItem,
  now: number,
  { isHidden, needsScene }: Visit,
  lang: (typeof ancienInfo)['zh'],
): ButtonFace {
  if (isHidden || isUnknown(item.currentPrice)) return { text: lang.comingsoon }
  const phase = lotPhase(item, now)
  if (phase === 'ended') return { text: lang.auctionover, look: 'over' }

  // one that nobody has told is asked for, too
  const needsDeposit = item.hasDeposit && item.deposit !== 0
  if (needsDeposit && !item.isDeposit)
    return { text: lang.Paydeposit, note: lang.enjoy, amount: item.deposit, action: 'goPayDeposit' }
  if (needsScene)
    return { text: lang.Paydeposit, action: phase === 'before' ? 'goPayDeposit' : 'goPayAuction' }
  if (phase === 'before')
    return needsDeposit
      ? { text: lang.Depositpaid, note: lang.inform, look: 'waiting' }
      : { text: lang.bidprice, look: 'over' }
  return { text: lang.bidprice, amount: leastBid(item), action: 'goPayAuction' }
}

export const raised = ({ fristShowBid, increaseRate }: AuctionItem) =>
  toCents(add(fristShowBid, increaseRate))

/**
 * One step down, but not below the next bid. Once somebody has bid, the malls differ in how far above the current price
 * the amount has to be for a single step: more than an increment, or more than that price again.
 */
export function lowered(item: AuctionItem, margin: 'increaseRate' | 'currentPrice'): number {
  const { fristShowBid, currentPrice, increaseRate, bidTimes } = item
  if (!bidTimes) return Math.max(toCents(subtract(fristShowBid, increaseRate)), leastBid(item))
  if (!currentPrice) return fristShowBid
  return subtract(fristShowBid, currentPrice) > item[margin]
    ? toCents(subtract(fristShowBid, increaseRate))
    : toCents(add(currentPrice, increaseRate))
}

/** Somebody is signed in, and it is their bid. */
export const isOwn = (bid: BidRecord | undefined, userId: number | undefined) =>
  Boolean(bid?.userId) && bid!.userId === userId

export type Standing = 'leading' | 'outbid' | 'won' | 'lost'

/** How the user stands; nothing without a bid of theirs. */
export function standingOf(
  { leader, history }: AuctionItem,
  phase: Phase,
  userId: number | undefined,
): Standing | undefined {
  const leads = userId !== undefined && leader === userId
  if (!leads && !history.some((bid) => isOwn(bid, userId))) return undefined
  if (phase === 'ended') return leads ? 'won' : 'lost'
  return leads ? 'leading' : 'outbid'
}
