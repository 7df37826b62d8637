import { expect, test } from 'vitest'
import { BalanceType, type BalanceRow } from './balance'
import { DepositKind, type CardDepositRow } from './deposits'
import { cardDepositSteps, stateOf } from './depositSteps'
import { boxTotal, buyerFee, chainAt, resaleTotal } from './listing'
import { validateWithdrawal } from './withdrawal'

test('prices are exact, with the fee rounded to a cent', () => {
  expect([boxTotal(99.9, 3, false), boxTotal(120, 2, true)]).toEqual([299.7, 72])
  expect([buyerFee(1.5), buyerFee(199.99), resaleTotal(199.99)]).toEqual([0.02, 2, 201.99])
})

test('a row shows the chain id of its place, else the first', () => {
  expect([chainAt(['x', 'y'], 1), chainAt(['x', 'y'], 2), chainAt([], 0)]).toEqual([
    'y',
    'x',
    'ba159f775ae6...',
  ])
})

const at = (time: string) => new Date(time).getTime()

const withdrawal = (status: number, createTime: string) =>
  ({ type: BalanceType.withdrawal, status, createTime, reward: 10 }) as BalanceRow
const TODAY = '2023-01-04 09:00:00'
const YESTERDAY = '2023-01-03 23:59:59'

test.each<[what: string, balance: number, rows: BalanceRow[], fault: string | undefined]>([
  ['nothing there', 0, [], 'nowithdrawal'],
  ['a first withdrawal', 50, [{ type: 2, reward: 50, createTime: TODAY }], undefined],
  [
    'one under way',
    50,
    [withdrawal(3, YESTERDAY), withdrawal(1, '2022-12-01 10:00:00')],
    'processWithdrawal',
  ],
  ['one paid today', 50, [withdrawal(3, TODAY)], 'ExceedsNumber'],
  ['one paid yesterday', 50, [withdrawal(3, YESTERDAY), withdrawal(3, TODAY)], undefined],
  ['one failed today', 50, [withdrawal(4, TODAY)], undefined],
])('a withdrawal with %s', (_, balance, rows, fault) => {
  expect(validateWithdrawal(balance, rows, at('2023-01-04 20:00:00'))?.[0]).toBe(fault)
})

const [ME, RIVAL] = [7, 8]
const { own, bidders } = DepositKind
const won = {
  deposit: 50,
  refundStatus: 0,
  endTime: '2023-01-02 10:00:00',
  depositUserId: ME,
  bidUserId: ME,
  finalUserId: ME,
  orderStatus: null,
  payTime: 'paid',
  refundTime: null,
  failTime: null,
  deductTime: null,
} as unknown as CardDepositRow
const lost = { bidUserId: RIVAL, finalUserId: RIVAL }
const [DUE, LATE] = ['2023-01-04 10:00:00', '2023-01-04 10:00:01']

test.each<[change: Partial<CardDepositRow>, kind: DepositKind, now: string, state: string]>([
  [{}, own, DUE, '已缴纳'],
  [{}, own, LATE, '已扣除'],
  [{ endTime: '' }, own, LATE, '已缴纳'],
  [{ orderStatus: 4 }, own, LATE, '已缴纳'],
  [{ orderStatus: 4, refundStatus: 2 }, own, LATE, '已退回'],
  [lost, own, LATE, '已缴纳'],
  [{ refundStatus: 1, ...lost }, own, LATE, '退款失败'],
  [{ refundStatus: 1, ...lost }, bidders, LATE, '已退回'],
  [{ deductTime: 'gone' }, own, DUE, '已扣除'],
])('a deposit with %o of kind %i at %s is %s', (change, kind, now, state) => {
  expect(stateOf({ ...won, ...change }, kind, at(now))).toBe(state)
})

test.each<[what: string, change: Partial<CardDepositRow>, kind: DepositKind, now: string, steps: RegExp[]]>([
  ['running', {}, own, '2023-01-02 10:00:00', [/缴纳成功/]],
  ['won, to be paid', {}, own, DUE, [/请尽快支付货款/, /缴纳成功/]],
  ['won, not paid', {}, own, LATE, [/保证金已扣除/, /已中拍/, /缴纳成功/]],
  [
    'won, returned at last',
    { orderStatus: 4, failTime: 'failed', refundTime: 'back' },
    own,
    LATE,
    [/^保证金已退回/, /退款失败，请联系客服/, /已中拍/, /缴纳成功/],
  ],
  ['lost', { ...lost, refundTime: 'back' }, own, LATE, [/^保证金已退回/, /缴纳成功/]],
  ["a bidder's, dear", { deposit: 300 }, bidders, LATE, [/转售余额/, /等待支付/, /缴纳成功/]],
  ["a bidder's, tiny", { deposit: 0.02 }, bidders, LATE, [/转售余额/, /等待支付/, /缴纳成功/]],
  ["a bidder's", {}, bidders, LATE, [/微信零钱/, /等待支付/, /缴纳成功/]],
  ["a bidder's, returned", { refundStatus: 2 }, bidders, LATE, [/等待支付/, /缴纳成功/]],
  ["a loser's", lost, bidders, LATE, [/未中拍/, /缴纳成功/]],
])('the steps of a deposit: %s', (_, change, kind, now, steps) => {
  const told = cardDepositSteps({ ...won, ...change }, kind, at(now), ME).map(({ msg }) => msg)
  expect(told).toEqual(steps.map((step) => expect.stringMatching(step)))
})
