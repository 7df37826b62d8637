import { describe, expect, test } from 'vitest'
import { ancienInfo } from '@/lang/ancienInfo'
import {
  applyAcceptedBid,
  applyBid,
  applyBidList,
  applyDetails,
  bidButton,
  bidStatusOf,
  createLotState,
  isBidListOf,
  lotPhase,
  stepDown,
  stepUp,
  timeLeft,
  type LotState,
} from './lotState'
import type { AuctionInfo, BidRecord } from './records'

const lang = ancienInfo.zh
const START = new Date(2026, 4, 1, 20).getTime()
const SECOND = 1000
const HOUR = 3600 * SECOND
const DAY = 24 * HOUR

let ids = 0
const bid = (bidPrice: number, userId: number | null = 7, more: Partial<BidRecord> = {}): BidRecord => ({
  id: ++ids,
  userId,
  bidPrice,
  bidTime: '2026-05-01 20:01:00',
  bidUserName: userId ? `藏友${userId}` : null,
  increaseRate: 100,
  ...more,
})

/** A lot that runs for 90 minutes and requires a deposit of 2,000. */
const info = (server_time: number, records: BidRecord[] = [], auction = {}): AuctionInfo => ({
  server_time,
  auction: {
    hasDeposit: true,
    deposit: 2000,
    increaseRate: 100,
    startingPrice: 500,
    startTime: '2026-05-01 20:00:00',
    endTime: '2026-05-01 21:30:00',
    ...auction,
  },
  bid_records: { count: records.length, records },
})

const loaded = (...[server_time, records, auction]: Parameters<typeof info>) =>
  applyDetails(createLotState(), info(server_time, records, auction))

describe('applying bids', () => {
  const lot = loaded(START, [bid(1000)])

  test.each<[string, LotState, Partial<LotState>]>([
    ['details with a bid', lot, { currentPrice: 1000, bidAmount: 1100, bidCount: 1 }],
    ['details without bids', loaded(START), { currentPrice: 500, bidAmount: 500, bidCount: 0 }],
    ['a new bid', applyBid(lot, bid(1100)), { currentPrice: 1100, bidAmount: 1200, bidCount: 2 }],
    [
      'a starting price from the socket',
      applyBid(loaded(START), bid(600, null)),
      { startingPrice: 600, currentPrice: 600, bidAmount: 600, bids: [], highestBidderName: null },
    ],
    [
      'a starting price without a bidder id',
      applyBid(loaded(START), bid(500, null, { userId: undefined })),
      { bidAmount: 500, highestBidderId: null, bids: [] },
    ],
    [
      'a starting price of 0',
      applyBid(loaded(START, [], { startingPrice: 0 }), bid(0, null)),
      { currentPrice: 0, bidAmount: 100 },
    ],
    [
      'an increment known only from the socket',
      applyDetails(
        applyBid(loaded(START, [bid(1000)], { increaseRate: NaN }), bid(1000)),
        info(START, [bid(1000)], { increaseRate: NaN }),
      ),
      { bidIncrement: 100, bidAmount: 1100 },
    ],
    ['a bid without a price', applyBid(lot, bid(0)), { currentPrice: 1000 }],
    [
      'cents',
      applyBid(loaded(START, [], { increaseRate: 0.1 }), bid(1.2)),
      { currentPrice: 1.2, bidAmount: 1.3 },
    ],
  ])('%s', (_, after, expected) => expect(after).toMatchObject(expected))

  test('a bid that is already in the list is not added again', () => {
    const [first, second] = [bid(1000), bid(1100)]
    const listed = applyBidList(lot, { count: 1, records: [first] })
    const after = applyBid(applyBid(listed, second), second)
    expect(after.bids).toEqual([second, first])
    expect(after.bidCount).toBe(2)
  })

  test('stale replies do not lower the price', () => {
    const ahead = applyBid(lot, bid(1500))
    const late = applyDetails(ahead, info(START + SECOND, [bid(1100)]))
    expect(late).toMatchObject({ currentPrice: 1500, bidAmount: 1600, bidCount: 2 })
    expect(applyAcceptedBid(ahead, 1400, 8)).toMatchObject({ currentPrice: 1500, highestBidderId: 7 })
    expect(applyAcceptedBid(ahead, 1600, 8)).toMatchObject({ currentPrice: 1600, highestBidderId: 8 })
  })

  test('socket messages older than the last reply are ignored, newer ones are applied', () => {
    const reloaded = applyDetails(lot, info(START + SECOND, [bid(1500, 8)]))
    const late = [bid(1100), bid(1200, null), bid(0)].reduce(applyBid, reloaded)
    expect(applyBidList(late, { count: 1, records: [bid(1400)] })).toBe(reloaded)
    const own = applyAcceptedBid(reloaded, 1600, 8)
    expect(applyBid(own, bid(1550))).toBe(own)
    expect(applyBid(own, bid(1700))).toMatchObject({
      currentPrice: 1700,
      highestBidderId: 7,
      bidAmount: 1800,
    })
  })

  test('the first bid may equal the starting price', () => {
    const after = applyDetails(loaded(START), info(START + SECOND, [bid(500)]))
    expect(after).toMatchObject({ currentPrice: 500, highestBidderId: 7, bidAmount: 600 })
  })

  test('the increment of the previous lot is not kept', () => {
    const previousLot = applyBid(createLotState(), bid(5000, 8, { increaseRate: 500 }))
    const nextLot = applyBid(previousLot, bid(1000))
    expect(applyDetails(nextLot, info(START, [bid(1000)]))).toMatchObject({
      currentPrice: 1000,
      bidAmount: 1100,
    })
  })

  test('the selected amount is kept until somebody bids', () => {
    const selected = { ...lot, bidAmount: 1800 }
    expect(applyDetails(selected, info(START + SECOND, [bid(1000)])).bidAmount).toBe(1800)
    expect(applyBid(selected, bid(1000)).bidAmount).toBe(1800)
    expect(applyBid(selected, bid(1100)).bidAmount).toBe(1200)
  })
})

test.each([
  ['an hour before', START - HOUR, START - HOUR, 'before', undefined],
  ['at the start', START - HOUR, START, 'running', ['01', '30', '00']],
  ['90 seconds before the end', START + 5310 * SECOND, START + 5310 * SECOND, 'running', ['00', '01', '30']],
  ['in the last second', START, START + 5399.9 * SECOND, 'running', ['00', '00', '01']],
  ['at the end', START, START + 5400 * SECOND, 'ended', undefined],
  ['after the phone slept through the end', START, START + 9 * HOUR, 'ended', undefined],
  ['loaded after the end', START + 2 * HOUR, START + 2 * HOUR, 'ended', undefined],
])('%s', (_, at, now, phase, left) => {
  const lot = loaded(at)
  expect(lotPhase(lot, now)).toBe(phase)
  expect(timeLeft(lot, now)).toEqual(left)
})

test('an unknown end time has no countdown, and an unknown deposit is still required', () => {
  const lot = loaded(START, [], { endTime: '', deposit: NaN })
  expect([lotPhase(lot, START + DAY), timeLeft(lot, START + DAY)]).toEqual(['running', undefined])
  const conditions = { isPriceHidden: false, needsAuctionDeposit: false }
  expect(bidButton(lot, START, conditions, lang).action).toBe('startDeposit')
})

test('a lot loaded a day or more before its end has no countdown until it is reloaded', () => {
  const days = { endTime: '2026-05-03 20:00:00' }
  const lot = loaded(START, [], days)
  const later = START + 30 * HOUR
  expect([lotPhase(lot, later), timeLeft(lot, later)]).toEqual(['running', undefined])
  expect(timeLeft(applyDetails(lot, info(later, [], days)), later)).toEqual(['18', '00', '00'])
  expect(lotPhase(lot, START + 48 * HOUR)).toBe('ended')
})

describe('the main button', () => {
  const before = START - HOUR
  const after = START + 2 * HOUR
  const free = { hasDeposit: false }
  const paid = true

  test.each<[string, number, object, boolean, boolean, string, string | undefined]>([
    ['deposit unpaid before the start', before, {}, false, false, '缴纳保证金', 'startDeposit'],
    ['deposit unpaid', START, {}, false, false, '缴纳保证金', 'startDeposit'],
    ['auction deposit unpaid as well', START, {}, false, true, '缴纳保证金', 'startDeposit'],
    ['deposit paid before the start', before, {}, paid, false, '已缴纳保证金', undefined],
    ['deposit paid', START, {}, paid, false, '出个价', 'startBidding'],
    ['no deposit before the start', before, free, false, false, '出个价', undefined],
    ['only an auction deposit before the start', before, free, false, true, '缴纳保证金', 'startDeposit'],
    ['no deposit', START, free, false, false, '出个价', 'startBidding'],
    ['only an auction deposit', START, free, false, true, '缴纳保证金', 'startBidding'],
    ['a deposit of 0', START, { deposit: 0 }, false, false, '出个价', 'startBidding'],
    ['after the end', after, {}, paid, false, '拍卖已结束', undefined],
    ['after the end, deposit unpaid', after, {}, false, true, '拍卖已结束', undefined],
  ])('%s', (_, now, auction, hasBidRight, needsAuctionDeposit, text, action) => {
    const lot = applyDetails(createLotState(), info(now, [], auction), hasBidRight)
    const button = bidButton(lot, now, { isPriceHidden: false, needsAuctionDeposit }, lang)
    expect([button.text, button.action]).toEqual([text, action])
  })

  test('a lot with a hidden price cannot be bid on', () => {
    const conditions = { isPriceHidden: true, needsAuctionDeposit: true }
    expect(bidButton(loaded(START), START, conditions, lang)).toEqual({ text: '敬请期待' })
  })
})

test.each<[string, Partial<LotState>, number, number, number]>([
  // state, amount after "-" with a margin of one increment, with a margin of the current price, amount after "+"
  ['slightly above the minimum', { bidAmount: 1300 }, 1200, 1100, 1400],
  ['the minimum', { bidAmount: 1100 }, 1100, 1100, 1200],
  ['more than twice the current price', { bidAmount: 2500 }, 2400, 2400, 2600],
  [
    'above the starting price, without bids',
    { bidAmount: 1000, currentPrice: 800, bidCount: 0, highestBidderId: null },
    900,
    900,
    1100,
  ],
  [
    'the starting price',
    { bidAmount: 800, currentPrice: 800, bidCount: 0, highestBidderId: null },
    800,
    800,
    900,
  ],
  [
    'a starting price of 0',
    { bidAmount: 100, currentPrice: 0, bidCount: 0, highestBidderId: null },
    100,
    100,
    200,
  ],
  ['cents', { bidAmount: 1.2, currentPrice: 1, bidIncrement: 0.1 }, 1.1, 1.1, 1.3],
])('stepping from %s', (_, state, byIncrement, byPrice, up) => {
  const lot = { ...loaded(START, [bid(1000)]), bidCount: 3, ...state }
  expect([stepDown(lot, 'bidIncrement'), stepDown(lot, 'currentPrice'), stepUp(lot)]).toEqual([
    byIncrement,
    byPrice,
    up,
  ])
})

test.each<[string, BidRecord[], number | undefined, string | undefined, string | undefined]>([
  ['the highest bid', [bid(1100, 7), bid(1000, 8)], 7, 'leading', 'won'],
  ['a lower bid', [bid(1100, 7), bid(1000, 8)], 8, 'outbid', 'lost'],
  ['no bid', [bid(1100, 7)], 8, undefined, undefined],
  ['no user', [bid(1100, 7)], undefined, undefined, undefined],
  ['a lot without bids', [], undefined, undefined, undefined],
])('bid status with %s', (_, records, userId, running, ended) => {
  const lot = applyBidList(loaded(START, records), { count: records.length, records })
  expect([bidStatusOf(lot, 'running', userId), bidStatusOf(lot, 'ended', userId)]).toEqual([running, ended])
})

test('tells the bid list of a lot from that of another one, also at equal prices', () => {
  const records = [bid(1000), bid(900)]
  const listOf = (...records: BidRecord[]) => ({ count: records.length, records })
  const lot = loaded(START, records)
  expect(isBidListOf(lot, listOf(bid(1100), ...records))).toBe(true)
  expect(isBidListOf(lot, listOf(bid(1000), bid(900)))).toBe(false)
  expect(isBidListOf(lot, { count: 0, records: null })).toBe(false)

  // the reply to the user's own bid contains no id
  const ownBid = applyAcceptedBid(lot, 1100, 7)
  expect(isBidListOf(ownBid, listOf(bid(1100), ...records))).toBe(true)
  expect(isBidListOf(ownBid, listOf(...records))).toBe(false)

  // bid() creates bids of one minute after the start
  expect(isBidListOf(loaded(START + 61 * SECOND), listOf(bid(500)))).toBe(true)
  expect(isBidListOf(loaded(START + HOUR), listOf(bid(500)))).toBe(false)
  expect(isBidListOf(loaded(START + HOUR), { count: 0, records: null })).toBe(true)
})
