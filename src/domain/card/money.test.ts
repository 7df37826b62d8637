import { expect, test } from 'vitest'
import { BalanceType, type BalanceRow } from './balance'
import { DepositKind, type CardDepositRow } from './deposits'
import { toDepositSteps, getDepositStatusText } from './depositSteps'
import { calculateBoxTotal, calculateBuyerFee, calculateResaleTotal } from './cardPrices'
import { getTokenIdAt } from './tokenId'
import { validateWithdrawal } from './withdrawal'

test('calculates the total price of boxes without rounding errors', () => {
  expect([calculateBoxTotal(99.9, 3, false), calculateBoxTotal(120, 2, true)]).toEqual([299.7, 72])
})

test("rounds the buyer's fee for a collector's card to a cent", () => {
  expect([calculateBuyerFee(1.5), calculateBuyerFee(199.99), calculateResaleTotal(199.99)]).toEqual([
    0.02, 2, 201.99,
  ])
})

test('getTokenIdAt returns the first blockchain id if there is none at the index', () => {
  expect([getTokenIdAt(['x', 'y'], 1), getTokenIdAt(['x', 'y'], 2), getTokenIdAt([], 0)]).toEqual([
    'y',
    'x',
    'ba159f775ae6...',
  ])
})

const toMs = (time: string) => new Date(time).getTime()

const createWithdrawal = (status: number, createTime: string) =>
  ({ type: BalanceType.withdrawal, status, createTime, reward: 10 }) as BalanceRow
const TODAY = '2023-01-04 09:00:00'
const YESTERDAY = '2023-01-03 23:59:59'

test.each<[title: string, balance: number, balanceRows: BalanceRow[], error: string | undefined]>([
  ['is rejected if the balance is 0', 0, [], 'withdrawalImpossible'],
  ['is allowed if it is the first one', 50, [{ type: 2, reward: 50, createTime: TODAY }], undefined],
  [
    'is rejected while another withdrawal is pending',
    50,
    [createWithdrawal(3, YESTERDAY), createWithdrawal(1, '2022-12-01 10:00:00')],
    'withdrawalPending',
  ],
  [
    'is rejected if another withdrawal was paid today',
    50,
    [createWithdrawal(3, TODAY)],
    'withdrawalLimitReached',
  ],
  [
    'is allowed if the latest withdrawal was paid yesterday',
    50,
    [createWithdrawal(3, YESTERDAY), createWithdrawal(3, TODAY)],
    undefined,
  ],
  ['is allowed if another withdrawal failed today', 50, [createWithdrawal(4, TODAY)], undefined],
])('a withdrawal from the resale balance %s', (_, balance, balanceRows, error) => {
  expect(validateWithdrawal(balance, balanceRows, toMs('2023-01-04 20:00:00'))?.[0]).toBe(error)
})

const [USER, OTHER_BIDDER] = [7, 8]
const { own: ownDeposits, bidders: depositsOfBidders } = DepositKind
/**
 * The deposit of a bidder who has won the auction but has not paid for the card yet. Words such as "paid" stand for
 * times whose value does not matter.
 */
const winnerDeposit = {
  deposit: 50,
  refundStatus: 0,
  endTime: '2023-01-02 10:00:00',
  depositUserId: USER,
  bidUserId: USER,
  finalUserId: USER,
  orderStatus: null,
  payTime: 'paid',
  refundTime: null,
  failTime: null,
  deductTime: null,
} as unknown as CardDepositRow
/** Fields that turn `winnerDeposit` into the deposit of a bidder who did not win. */
const lostAuctionFields = { bidUserId: OTHER_BIDDER, finalUserId: OTHER_BIDDER }
const [LAST_PAYMENT_SECOND, FIRST_OVERDUE_SECOND] = ['2023-01-04 10:00:00', '2023-01-04 10:00:01']

test.each<[title: string, changes: Partial<CardDepositRow>, kind: DepositKind, now: string, text: string]>([
  [
    "the winner's deposit is 'paid' until the payment for the card is overdue",
    {},
    ownDeposits,
    LAST_PAYMENT_SECOND,
    '已缴纳',
  ],
  [
    "the winner's deposit is 'deducted' once the payment for the card is overdue",
    {},
    ownDeposits,
    FIRST_OVERDUE_SECOND,
    '已扣除',
  ],
  [
    "a deposit is 'paid' if the auction has no end time",
    { endTime: '' },
    ownDeposits,
    FIRST_OVERDUE_SECOND,
    '已缴纳',
  ],
  [
    "the winner's deposit is still 'paid' after the card payment, until the deposit is refunded",
    { orderStatus: 4 },
    ownDeposits,
    FIRST_OVERDUE_SECOND,
    '已缴纳',
  ],
  [
    "a refunded deposit is 'returned'",
    { orderStatus: 4, refundStatus: 2 },
    ownDeposits,
    FIRST_OVERDUE_SECOND,
    '已退回',
  ],
  [
    "a refunded deposit is 'returned' even if the winner has not paid for the card",
    { refundStatus: 2 },
    ownDeposits,
    FIRST_OVERDUE_SECOND,
    '已退回',
  ],
  [
    "the deposit of an outbid bidder is 'paid' until it is refunded",
    lostAuctionFields,
    ownDeposits,
    FIRST_OVERDUE_SECOND,
    '已缴纳',
  ],
  [
    "a bidder sees a failed refund as 'failed'",
    { refundStatus: 1, ...lostAuctionFields },
    ownDeposits,
    FIRST_OVERDUE_SECOND,
    '退款失败',
  ],
  [
    "the seller sees 'returned' even if the refund to the bidder has failed",
    { refundStatus: 1, ...lostAuctionFields },
    depositsOfBidders,
    FIRST_OVERDUE_SECOND,
    '已退回',
  ],
  [
    "a deposit is 'deducted' once the server has deducted it, even before the payment deadline",
    { deductTime: 'gone' },
    ownDeposits,
    LAST_PAYMENT_SECOND,
    '已扣除',
  ],
])('status text of a deposit: %s', (_, changes, kind, now, text) => {
  expect(getDepositStatusText({ ...winnerDeposit, ...changes }, kind, toMs(now))).toBe(text)
})

test.each<[title: string, changes: Partial<CardDepositRow>, kind: DepositKind, now: string, steps: RegExp[]]>(
  [
    [
      'lists only the payment of the deposit while the auction is running',
      {},
      ownDeposits,
      '2023-01-02 10:00:00',
      [/缴纳成功/],
    ],
    [
      'asks the winner of the auction to pay for the card',
      {},
      ownDeposits,
      LAST_PAYMENT_SECOND,
      [/请尽快支付货款/, /缴纳成功/],
    ],
    [
      'shows that the deposit was deducted if the winner has not paid for the card in time',
      {},
      ownDeposits,
      FIRST_OVERDUE_SECOND,
      [/保证金已扣除/, /已中拍/, /缴纳成功/],
    ],
    [
      'shows the refund if the winner got the deposit back without paying for the card',
      { refundStatus: 2, refundTime: 'back' },
      ownDeposits,
      FIRST_OVERDUE_SECOND,
      [/^保证金已退回/, /已中拍/, /缴纳成功/],
    ],
    [
      'shows both a failed refund and the later successful one',
      { orderStatus: 4, failTime: 'failed', refundTime: 'back' },
      ownDeposits,
      FIRST_OVERDUE_SECOND,
      [/^保证金已退回/, /退款失败，请联系客服/, /已中拍/, /缴纳成功/],
    ],
    [
      'shows the refund if the user has not won the auction',
      { ...lostAuctionFields, refundTime: 'back' },
      ownDeposits,
      FIRST_OVERDUE_SECOND,
      [/^保证金已退回/, /缴纳成功/],
    ],
    [
      "says that a forfeited deposit goes to the seller's resale balance if WeChat can't transfer so much",
      { deposit: 300 },
      depositsOfBidders,
      FIRST_OVERDUE_SECOND,
      [/转售余额/, /等待支付/, /缴纳成功/],
    ],
    [
      "says that a forfeited deposit goes to the seller's resale balance if WeChat can't transfer so little",
      { deposit: 0.02 },
      depositsOfBidders,
      FIRST_OVERDUE_SECOND,
      [/转售余额/, /等待支付/, /缴纳成功/],
    ],
    [
      "says that a forfeited deposit goes to the seller's WeChat wallet if WeChat allows the amount",
      {},
      depositsOfBidders,
      FIRST_OVERDUE_SECOND,
      [/微信零钱/, /等待支付/, /缴纳成功/],
    ],
    [
      'no longer tells the seller about the deduction once the bidder got the deposit back',
      { refundStatus: 2, deposit: 300 },
      depositsOfBidders,
      FIRST_OVERDUE_SECOND,
      [/等待支付/, /缴纳成功/],
    ],
    [
      'tells the seller that an outbid bidder has not won',
      lostAuctionFields,
      depositsOfBidders,
      FIRST_OVERDUE_SECOND,
      [/未中拍/, /缴纳成功/],
    ],
  ],
)('history of a deposit: %s', (_, changes, kind, now, stepPatterns) => {
  const messages = toDepositSteps({ ...winnerDeposit, ...changes }, kind, toMs(now), USER).map(
    ({ text }) => text,
  )
  expect(messages).toEqual(stepPatterns.map((step) => expect.stringMatching(step)))
})
