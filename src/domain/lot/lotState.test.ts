import { describe, expect, test } from 'vitest'
import { mallTexts } from '@/lang/mallTexts'
import {
  applyAcceptedBid,
  applyBid,
  applyBidList,
  applyDetails,
  getBidButton,
  getBidStatus,
  createLotState,
  getLotPhase,
  getLoweredBidAmount,
  getRaisedBidAmount,
  getTimeLeft,
  type LotState,
} from './lotState'
import type { AuctionInfo, BidRecord } from './records'

const texts = mallTexts.zh
const START = new Date(2026, 4, 1, 20).getTime()
const SECOND = 1000
const HOUR = 3600 * SECOND
const DAY = 24 * HOUR

const BIDDER = 7
const OTHER_BIDDER = 8

let lastBidId = 0
const createBid = (
  bidPrice: number,
  userId: number | null = BIDDER,
  fields: Partial<BidRecord> = {},
): BidRecord => ({
  id: ++lastBidId,
  userId,
  bidPrice,
  bidTime: '2026-05-01 20:01:00',
  bidUserName: userId ? `藏友${userId}` : null,
  increaseRate: 100,
  ...fields,
})

/** Details of a lot that runs for 90 minutes from START and requires a deposit of 2,000 yuan. */
const createAuctionInfo = (server_time: number, records: BidRecord[] = [], auction = {}): AuctionInfo => ({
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

const loadLot = (...[server_time, records, auction]: Parameters<typeof createAuctionInfo>) =>
  applyDetails(createLotState(), createAuctionInfo(server_time, records, auction))

describe('state of a lot', () => {
  const lot = loadLot(START, [createBid(1000)])

  test.each<[string, LotState, Partial<LotState>]>([
    [
      'takes the price from the highest bid when the lot details arrive',
      lot,
      { currentPrice: 1000, bidAmount: 1100, bidCount: 1 },
    ],
    [
      'preselects the starting price as the amount of the first bid',
      loadLot(START),
      { currentPrice: 500, bidAmount: 500, bidCount: 0 },
    ],
    [
      'raises the price after a new bid',
      applyBid(lot, createBid(1100)),
      { currentPrice: 1100, bidAmount: 1200, bidCount: 2 },
    ],
    [
      'updates the starting price after a socket message',
      applyBid(loadLot(START), createBid(600, null)),
      { startingPrice: 600, currentPrice: 600, bidAmount: 600, bids: [], highestBidderName: null },
    ],
    [
      'treats the amount in a bid message without a bidder id as the starting price',
      applyBid(loadLot(START), createBid(500, null, { userId: undefined })),
      { bidAmount: 500, highestBidderId: null, bids: [] },
    ],
    [
      'preselects one bid increment as the first bid if the starting price is 0',
      applyBid(loadLot(START, [], { startingPrice: 0 }), createBid(0, null)),
      { currentPrice: 0, bidAmount: 100 },
    ],
    [
      'takes the bid increment from a bid message if the lot details have none',
      applyDetails(
        applyBid(loadLot(START, [createBid(1000)], { increaseRate: NaN }), createBid(1000)),
        createAuctionInfo(START, [createBid(1000)], { increaseRate: NaN }),
      ),
      { bidIncrement: 100, bidAmount: 1100 },
    ],
    [
      'keeps the current price if a bid message contains no price',
      applyBid(lot, createBid(0)),
      { currentPrice: 1000 },
    ],
    [
      'adds cents without rounding errors',
      applyBid(loadLot(START, [], { increaseRate: 0.1 }), createBid(1.2)),
      { currentPrice: 1.2, bidAmount: 1.3 },
    ],
  ])('%s', (_, lot, expectedFields) => expect(lot).toMatchObject(expectedFields))

  test('takes the price from the bid list before the message about the latest bid arrives', () => {
    const bids = [createBid(1200, OTHER_BIDDER), createBid(1100)]
    const updatedLot = applyBidList(applyBid(lot, bids[1]), { count: 2, records: bids })
    expect(updatedLot).toMatchObject({ currentPrice: 1200, highestBidderId: OTHER_BIDDER, bids })
  })

  test('does not add a bid twice if its message is repeated', () => {
    const [firstBid, secondBid] = [createBid(1000), createBid(1100)]
    const lotWithBidList = applyBidList(lot, { count: 1, records: [firstBid] })
    const updatedLot = applyBid(applyBid(lotWithBidList, secondBid), secondBid)
    expect(updatedLot.bids).toEqual([secondBid, firstBid])
    expect(updatedLot.bidCount).toBe(2)
  })

  test('does not lower the price after a stale reply', () => {
    const updatedLot = applyBid(lot, createBid(1500))
    const lotAfterStaleReply = applyDetails(updatedLot, createAuctionInfo(START + SECOND, [createBid(1100)]))
    expect(lotAfterStaleReply).toMatchObject({ currentPrice: 1500, bidAmount: 1600, bidCount: 2 })
    expect(applyAcceptedBid(updatedLot, 1400, OTHER_BIDDER)).toMatchObject({
      currentPrice: 1500,
      highestBidderId: BIDDER,
    })
    expect(applyAcceptedBid(updatedLot, 1600, OTHER_BIDDER)).toMatchObject({
      currentPrice: 1600,
      highestBidderId: OTHER_BIDDER,
    })
  })

  test('ignores socket messages that are older than the last reply, but not newer ones', () => {
    const reloadedLot = applyDetails(lot, createAuctionInfo(START + SECOND, [createBid(1500, OTHER_BIDDER)]))
    const lotAfterStaleBids = [createBid(1100), createBid(1200, null), createBid(0)].reduce(
      applyBid,
      reloadedLot,
    )
    expect(applyBidList(lotAfterStaleBids, { count: 1, records: [createBid(1400)] })).toBe(reloadedLot)
    const lotAfterAcceptedBid = applyAcceptedBid(reloadedLot, 1600, OTHER_BIDDER)
    expect(applyBid(lotAfterAcceptedBid, createBid(1550))).toBe(lotAfterAcceptedBid)
    expect(applyBid(lotAfterAcceptedBid, createBid(1700))).toMatchObject({
      currentPrice: 1700,
      highestBidderId: BIDDER,
      bidAmount: 1800,
    })
  })

  test('accepts a first bid that equals the starting price', () => {
    const updatedLot = applyDetails(loadLot(START), createAuctionInfo(START + SECOND, [createBid(500)]))
    expect(updatedLot).toMatchObject({ currentPrice: 500, highestBidderId: BIDDER, bidAmount: 600 })
  })

  test('prefers the bid increment in the lot details to the one in an earlier bid message', () => {
    const bid = createBid(1000, OTHER_BIDDER, { increaseRate: 500 })
    const lotBeforeDetails = applyBid(createLotState(), bid)
    expect(applyDetails(lotBeforeDetails, createAuctionInfo(START, [bid]))).toMatchObject({
      currentPrice: 1000,
      bidAmount: 1100,
    })
  })

  test('keeps the bid amount that the user has selected until another bid arrives', () => {
    const lotWithSelectedAmount = { ...lot, bidAmount: 1800 }
    expect(
      applyDetails(lotWithSelectedAmount, createAuctionInfo(START + SECOND, [createBid(1000)])).bidAmount,
    ).toBe(1800)
    expect(applyBid(lotWithSelectedAmount, createBid(1000)).bidAmount).toBe(1800)
    expect(applyBid(lotWithSelectedAmount, createBid(1100)).bidAmount).toBe(1200)
  })
})

test.each([
  ['shows no countdown before the lot starts', START - HOUR, START - HOUR, 'before', undefined],
  ['counts down to the end once the lot has started', START - HOUR, START, 'running', ['01', '30', '00']],
  [
    'the countdown of a lot shows 00:01:30 when 90 seconds are left',
    START + 5310 * SECOND,
    START + 5310 * SECOND,
    'running',
    ['00', '01', '30'],
  ],
  [
    'the countdown of a lot shows 00:00:01 during the last second',
    START,
    START + 5399.9 * SECOND,
    'running',
    ['00', '00', '01'],
  ],
  ['ends the lot at its end time', START, START + 5400 * SECOND, 'ended', undefined],
  [
    'shows a lot as ended if its end passed while the phone was suspended',
    START,
    START + 9 * HOUR,
    'ended',
    undefined,
  ],
  [
    'shows a lot as ended if it is loaded after its end',
    START + 2 * HOUR,
    START + 2 * HOUR,
    'ended',
    undefined,
  ],
])('%s', (_, loadedAt, now, phase, countdown) => {
  const lot = loadLot(loadedAt)
  expect(getLotPhase(lot, now)).toBe(phase)
  expect(getTimeLeft(lot, now)).toEqual(countdown)
})

test('shows no countdown for a lot without an end time', () => {
  const lot = loadLot(START, [], { endTime: '' })
  expect([getLotPhase(lot, START + DAY), getTimeLeft(lot, START + DAY)]).toEqual(['running', undefined])
})

test('asks for the deposit of a lot even if the amount of the deposit is unknown', () => {
  const lot = loadLot(START, [], { endTime: '', deposit: NaN })
  const conditions = { isPriceHidden: false, needsAuctionDeposit: false }
  expect(getBidButton(lot, START, conditions, texts).action).toBe('startDeposit')
})

test('shows a countdown only if the lot was loaded less than a day before its end', () => {
  const twoDayAuction = { endTime: '2026-05-03 20:00:00' }
  const lot = loadLot(START, [], twoDayAuction)
  const thirtyHoursLater = START + 30 * HOUR
  expect([getLotPhase(lot, thirtyHoursLater), getTimeLeft(lot, thirtyHoursLater)]).toEqual([
    'running',
    undefined,
  ])
  expect(
    getTimeLeft(applyDetails(lot, createAuctionInfo(thirtyHoursLater, [], twoDayAuction)), thirtyHoursLater),
  ).toEqual(['18', '00', '00'])
  expect(getLotPhase(lot, START + 48 * HOUR)).toBe('ended')
})

describe('main button of the lot page', () => {
  const BEFORE_START = START - HOUR
  const AFTER_END = START + 2 * HOUR
  const NO_DEPOSIT = { hasDeposit: false }
  const MAY_BID = true

  test.each<[string, number, object, boolean, boolean, string, string | undefined]>([
    [
      'asks for the unpaid deposit before the start',
      BEFORE_START,
      {},
      false,
      false,
      '缴纳保证金',
      'startDeposit',
    ],
    ['asks for the unpaid deposit after the start', START, {}, false, false, '缴纳保证金', 'startDeposit'],
    [
      'asks for a deposit if both the lot and its auction require one',
      START,
      {},
      false,
      true,
      '缴纳保证金',
      'startDeposit',
    ],
    [
      'shows before the start that the deposit is paid',
      BEFORE_START,
      {},
      MAY_BID,
      false,
      '已缴纳保证金',
      undefined,
    ],
    ['lets the user bid if the deposit is paid', START, {}, MAY_BID, false, '出个价', 'startBidding'],
    [
      'does not let the user bid before the start',
      BEFORE_START,
      NO_DEPOSIT,
      false,
      false,
      '出个价',
      undefined,
    ],
    [
      'asks for the deposit of the auction before the start',
      BEFORE_START,
      NO_DEPOSIT,
      false,
      true,
      '缴纳保证金',
      'startDeposit',
    ],
    [
      'lets the user bid if no deposit is required',
      START,
      NO_DEPOSIT,
      false,
      false,
      '出个价',
      'startBidding',
    ],
    [
      'asks for the deposit of the auction after the start',
      START,
      NO_DEPOSIT,
      false,
      true,
      '缴纳保证金',
      'startBidding',
    ],
    ['lets the user bid if the deposit is 0', START, { deposit: 0 }, false, false, '出个价', 'startBidding'],
    ['shows that the auction is over', AFTER_END, {}, MAY_BID, false, '拍卖已结束', undefined],
    ['does not ask for the deposit after the end', AFTER_END, {}, false, true, '拍卖已结束', undefined],
  ])('%s', (_, now, auction, mayBid, needsAuctionDeposit, text, action) => {
    const lot = applyDetails(createLotState(), createAuctionInfo(now, [], auction), mayBid)
    const button = getBidButton(lot, now, { isPriceHidden: false, needsAuctionDeposit }, texts)
    expect([button.text, button.action]).toEqual([text, action])
  })

  test('does not let the user bid if the price is hidden', () => {
    const conditions = { isPriceHidden: true, needsAuctionDeposit: true }
    expect(getBidButton(loadLot(START), START, conditions, texts)).toEqual({ text: '敬请期待' })
  })
})

test.each<[string, Partial<LotState>, number, number, number]>([
  // The first two numbers are the bid amounts after a tap on "−". This button normally subtracts one bid increment, but
  // selects the minimum bid if the amount is at most:
  // - one bid increment above the current price (first number)
  // - twice the current price, which is the rule in other malls (second number)
  // The third number is the amount after a tap on "+".
  [
    'a tap on "−" lowers 1,300 yuan by one increment or, in some malls, to the minimum of 1,100 yuan',
    { bidAmount: 1300 },
    1200,
    1100,
    1400,
  ],
  [
    'a tap on "−" does not lower the selected amount below the minimum bid',
    { bidAmount: 1100 },
    1100,
    1100,
    1200,
  ],
  [
    'a tap on "−" lowers a bid of more than twice the current price by one bid increment',
    { bidAmount: 2500 },
    2400,
    2400,
    2600,
  ],
  [
    'a tap on "−" lowers the amount of a first bid by one bid increment',
    { bidAmount: 1000, currentPrice: 800, bidCount: 0, highestBidderId: null },
    900,
    900,
    1100,
  ],
  [
    'a tap on "−" does not lower the amount of a first bid below the starting price',
    { bidAmount: 800, currentPrice: 800, bidCount: 0, highestBidderId: null },
    800,
    800,
    900,
  ],
  [
    'a tap on "−" does not lower the amount of a first bid to 0',
    { bidAmount: 100, currentPrice: 0, bidCount: 0, highestBidderId: null },
    100,
    100,
    200,
  ],
  [
    'taps on "−" and "+" change an amount with cents without rounding errors',
    { bidAmount: 1.2, currentPrice: 1, bidIncrement: 0.1 },
    1.1,
    1.1,
    1.3,
  ],
])('%s', (_, lotFields, loweredByIncrement, loweredByPrice, raisedAmount) => {
  const lot = { ...loadLot(START, [createBid(1000)]), bidCount: 3, ...lotFields }
  expect([
    getLoweredBidAmount(lot, 'bidIncrement'),
    getLoweredBidAmount(lot, 'currentPrice'),
    getRaisedBidAmount(lot),
  ]).toEqual([loweredByIncrement, loweredByPrice, raisedAmount])
})

test.each<[string, BidRecord[], number | undefined, string | undefined, string | undefined]>([
  [
    'shows the highest bidder as leading, and after the end as the winner',
    [createBid(1100, BIDDER), createBid(1000, OTHER_BIDDER)],
    BIDDER,
    'leading',
    'won',
  ],
  [
    'shows a bidder with a lower bid as outbid, and after the end as not having won',
    [createBid(1100, BIDDER), createBid(1000, OTHER_BIDDER)],
    OTHER_BIDDER,
    'outbid',
    'lost',
  ],
  [
    'shows no bid status to a user without bids',
    [createBid(1100, BIDDER)],
    OTHER_BIDDER,
    undefined,
    undefined,
  ],
  ['shows no bid status to a guest', [createBid(1100, BIDDER)], undefined, undefined, undefined],
  ['shows no bid status to a guest if the lot has no bids', [], undefined, undefined, undefined],
])('%s', (_, records, userId, statusWhileRunning, statusAfterEnd) => {
  const lot = applyBidList(loadLot(START, records), { count: records.length, records })
  expect([getBidStatus(lot, 'running', userId), getBidStatus(lot, 'ended', userId)]).toEqual([
    statusWhileRunning,
    statusAfterEnd,
  ])
})
