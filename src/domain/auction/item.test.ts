import { describe, expect, test } from 'vitest'
import { ancienInfo } from '@/lang/ancienInfo'
import {
  bidButton,
  lowered,
  newItem,
  lotPhase,
  raised,
  standingOf,
  timeLeft,
  withBid,
  withList,
  withOwnBid,
  withRecord,
  type AuctionItem,
} from './item'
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

/** A lot of 90 minutes that asks 2,000 for a deposit. */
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
  withRecord(newItem(), info(server_time, records, auction))

describe('the next amount follows the bids', () => {
  const item = loaded(START, [bid(1000)])

  test.each<[string, AuctionItem, Partial<AuctionItem>]>([
    ['a record with a bid', item, { currentPrice: 1000, fristShowBid: 1100, bidTimes: 1 }],
    ['a record without bids', loaded(START), { currentPrice: 500, fristShowBid: 500, bidTimes: 0 }],
    ['a new bid', withBid(item, bid(1100)), { currentPrice: 1100, fristShowBid: 1200, bidTimes: 2 }],
    [
      'the starting price, told by the room',
      withBid(loaded(START), bid(600, null)),
      { startingPrice: 600, currentPrice: 600, fristShowBid: 600, history: [], highestPricer: null },
    ],
    [
      'the same without the empty bidder',
      withBid(loaded(START), bid(500, null, { userId: undefined })),
      { fristShowBid: 500, leader: null, history: [] },
    ],
    [
      'a start at nothing',
      withBid(loaded(START, [], { startingPrice: 0 }), bid(0, null)),
      { currentPrice: 0, fristShowBid: 100 },
    ],
    [
      'an increment that only the room tells',
      withRecord(
        withBid(loaded(START, [bid(1000)], { increaseRate: NaN }), bid(1000)),
        info(START, [bid(1000)], { increaseRate: NaN }),
      ),
      { increaseRate: 100, fristShowBid: 1100 },
    ],
    ['a bid without a price', withBid(item, bid(0)), { currentPrice: 1000 }],
    [
      'cents',
      withBid(loaded(START, [], { increaseRate: 0.1 }), bid(1.2)),
      { currentPrice: 1.2, fristShowBid: 1.3 },
    ],
  ])('%s', (_, after, expected) => expect(after).toMatchObject(expected))

  test('the list of the room counts, and a bid that it holds is not added again', () => {
    const [first, second] = [bid(1000), bid(1100)]
    const listed = withList(item, { count: 1, records: [first] })
    const after = withBid(withBid(listed, second), second)
    expect(after.history).toEqual([second, first])
    expect(after.bidTimes).toBe(2)
  })

  test('what was overtaken changes nothing', () => {
    const ahead = withBid(item, bid(1500))
    const late = withRecord(ahead, info(START + SECOND, [bid(1100)]))
    expect(late).toMatchObject({ currentPrice: 1500, fristShowBid: 1600, bidTimes: 2 })
    expect(withOwnBid(ahead, 1400, 8)).toMatchObject({ currentPrice: 1500, leader: 7 })
    expect(withOwnBid(ahead, 1600, 8)).toMatchObject({ currentPrice: 1600, leader: 8 })
  })

  test('a frame from before a reply changes nothing, the news after it does', () => {
    const told = withRecord(item, info(START + SECOND, [bid(1500, 8)]))
    const late = [bid(1100), bid(1200, null), bid(0)].reduce(withBid, told)
    expect(withList(late, { count: 1, records: [bid(1400)] })).toBe(told)
    const own = withOwnBid(told, 1600, 8)
    expect(withBid(own, bid(1550))).toBe(own)
    expect(withBid(own, bid(1700))).toMatchObject({ currentPrice: 1700, leader: 7, fristShowBid: 1800 })
  })

  test('a first bid may be the starting price', () => {
    const after = withRecord(loaded(START), info(START + SECOND, [bid(500)]))
    expect(after).toMatchObject({ currentPrice: 500, leader: 7, fristShowBid: 600 })
  })

  test('the increment of a lot that was just left is not asked for', () => {
    const stray = withBid(newItem(), bid(5000, 8, { increaseRate: 500 }))
    const told = withBid(stray, bid(1000))
    expect(withRecord(told, info(START, [bid(1000)]))).toMatchObject({
      currentPrice: 1000,
      fristShowBid: 1100,
    })
  })

  test('an amount that the user has chosen stands until somebody bids', () => {
    const chosen = { ...item, fristShowBid: 1800 }
    expect(withRecord(chosen, info(START + SECOND, [bid(1000)])).fristShowBid).toBe(1800)
    expect(withBid(chosen, bid(1000)).fristShowBid).toBe(1800)
    expect(withBid(chosen, bid(1100)).fristShowBid).toBe(1200)
  })
})

test.each([
  ['an hour before', START - HOUR, START - HOUR, 'before', undefined],
  ['at the start', START - HOUR, START, 'running', ['01', '30', '00']],
  ['90 s before the end', START + 5310 * SECOND, START + 5310 * SECOND, 'running', ['00', '01', '30']],
  ['in the last second', START, START + 5399.9 * SECOND, 'running', ['00', '00', '01']],
  ['at the end', START, START + 5400 * SECOND, 'ended', undefined],
  ['after the phone slept through it', START, START + 9 * HOUR, 'ended', undefined],
  ['loaded after the end', START + 2 * HOUR, START + 2 * HOUR, 'ended', undefined],
])('%s', (_, at, now, phase, left) => {
  const item = loaded(at)
  expect(lotPhase(item, now)).toBe(phase)
  expect(timeLeft(item, now)).toEqual(left)
})

test('what the platform has not told is neither counted down nor free', () => {
  const item = loaded(START, [], { endTime: '', deposit: NaN })
  expect([lotPhase(item, START + DAY), timeLeft(item, START + DAY)]).toEqual(['running', undefined])
  const visit = { isHidden: false, needsScene: false }
  expect(bidButton(item, START, visit, lang).action).toBe('goPayDeposit')
})

test('a lot with a day or more to go tells its end as a date until it is loaded again', () => {
  const days = { endTime: '2026-05-03 20:00:00' }
  const item = loaded(START, [], days)
  const later = START + 30 * HOUR
  expect([lotPhase(item, later), timeLeft(item, later)]).toEqual(['running', undefined])
  expect(timeLeft(withRecord(item, info(later, [], days)), later)).toEqual(['18', '00', '00'])
  expect(lotPhase(item, START + 48 * HOUR)).toBe('ended')
})

describe('the main button', () => {
  const before = START - HOUR
  const after = START + 2 * HOUR
  const free = { hasDeposit: false }
  const paid = true

  test.each<[string, number, object, boolean, boolean, string, string | undefined]>([
    ['deposit to pay before the start', before, {}, false, false, '缴纳保证金', 'goPayDeposit'],
    ['deposit to pay', START, {}, false, false, '缴纳保证金', 'goPayDeposit'],
    ['scene deposit not paid either', START, {}, false, true, '缴纳保证金', 'goPayDeposit'],
    ['deposit paid before the start', before, {}, paid, false, '已缴纳保证金', undefined],
    ['deposit paid', START, {}, paid, false, '出个价', 'goPayAuction'],
    ['no deposit before the start', before, free, false, false, '出个价', undefined],
    ['that of the scene before the start', before, free, false, true, '缴纳保证金', 'goPayDeposit'],
    ['no deposit', START, free, false, false, '出个价', 'goPayAuction'],
    ['only the scene asks for one', START, free, false, true, '缴纳保证金', 'goPayAuction'],
    ['a deposit of nothing', START, { deposit: 0 }, false, false, '出个价', 'goPayAuction'],
    ['after the end', after, {}, paid, false, '拍卖已结束', undefined],
    ['after the end, deposit never paid', after, {}, false, true, '拍卖已结束', undefined],
  ])('%s', (_, now, auction, isDeposit, needsScene, text, action) => {
    const item = withRecord(newItem(), info(now, [], auction), isDeposit)
    const face = bidButton(item, now, { isHidden: false, needsScene }, lang)
    expect([face.text, face.action]).toEqual([text, action])
  })

  test('a lot without a price cannot be bid on, whatever its state', () => {
    expect(bidButton(loaded(START), START, { isHidden: true, needsScene: true }, lang)).toEqual({
      text: '敬请期待',
    })
  })
})

test.each<[string, Partial<AuctionItem>, number, number, number]>([
  // amount after "-" with the margin of an increment, of the current price, and after "+"
  ['a little above the price', { fristShowBid: 1300 }, 1200, 1100, 1400],
  ['at the least', { fristShowBid: 1100 }, 1100, 1100, 1200],
  ['more than twice the price', { fristShowBid: 2500 }, 2400, 2400, 2600],
  ['no bid yet', { fristShowBid: 1000, currentPrice: 800, bidTimes: 0, leader: null }, 900, 900, 1100],
  ['the start', { fristShowBid: 800, currentPrice: 800, bidTimes: 0, leader: null }, 800, 800, 900],
  ['no price', { fristShowBid: 100, currentPrice: 0, bidTimes: 0, leader: null }, 100, 100, 200],
  ['cents', { fristShowBid: 1.2, currentPrice: 1, increaseRate: 0.1 }, 1.1, 1.1, 1.3],
])('stepping from %s', (_, state, byIncrement, byPrice, up) => {
  const item = { ...loaded(START, [bid(1000)]), bidTimes: 3, ...state }
  expect([lowered(item, 'increaseRate'), lowered(item, 'currentPrice'), raised(item)]).toEqual([
    byIncrement,
    byPrice,
    up,
  ])
})

test.each<[string, BidRecord[], number | undefined, string | undefined, string | undefined]>([
  ['the highest bid', [bid(1100, 7), bid(1000, 8)], 7, 'leading', 'won'],
  ['a lower bid', [bid(1100, 7), bid(1000, 8)], 8, 'outbid', 'lost'],
  ['no bid', [bid(1100, 7)], 8, undefined, undefined],
  ['nobody signed in', [bid(1100, 7)], undefined, undefined, undefined],
  ['a lot without bids', [], undefined, undefined, undefined],
])('how a user stands with %s', (_, records, userId, running, ended) => {
  const item = withList(loaded(START, records), { count: records.length, records })
  expect([standingOf(item, 'running', userId), standingOf(item, 'ended', userId)]).toEqual([running, ended])
})
