import { expect, test } from 'vitest'
import { suggestBids, parseBid } from './bidOptions'
import {
  calculateBidFromPaidAmount,
  formatCommission,
  formatDeposit,
  formatAmountDue,
  formatProceeds,
} from './prices'

test.each([
  ['the starting price and one increment above it for a first bid', 20, 10, 0, undefined, true, [20, 30]],
  [
    'one and two increments above the starting price if the first bid may not equal this price',
    20,
    10,
    0,
    undefined,
    false,
    [30, 40],
  ],
  ['one and two increments above the latest bid', 20, 10, 3, 50, true, [60, 70]],
  ['one bid increment as the lowest bid if the starting price is 0', 0, 10, 0, undefined, true, [10, 20]],
  ['bids with fractions of a yuan without rounding errors', 0.1, 0.1, 2, 0.2, true, [0.3, 0.4]],
])('suggests %s', (_, startPrice, increaseRate, bidCount, bidPrice, allowsStartingPrice, suggestedBids) => {
  const info = bidPrice === undefined ? null : { bidPrice }
  expect(suggestBids({ startPrice, increaseRate }, { count: bidCount, info }, allowsStartingPrice)).toEqual(
    suggestedBids,
  )
})

test.each([
  ['accepts the minimum bid', '20', 20],
  ['accepts a fraction of a yuan', '22.5', 22.5],
  ['rejects an amount below the minimum bid', '19', '输入价格过低'],
  ['rejects a negative amount', '-5', '输入价格过低'],
  ['rejects an empty text', '', '请输入正确价格'],
  ['rejects 0', '0', '请输入正确价格'],
  ['rejects a text that is not a number', 'abc', '请输入正确价格'],
])('parseBid %s', (_, text, bidOrError) => expect(parseBid(text, 20)).toBe(bidOrError))

test('charges the winner of a card auction the bid and a fee of 1 %', () => {
  expect([50, 123.45].map(formatCommission)).toEqual(['0.50', '1.23'])
  expect([50, 123.45].map(formatAmountDue)).toEqual(['50.50', '124.68'])
})

test('pays the seller of a card its price minus a fee of 5 %', () => {
  expect([20, 33.33, 7.5, 0.3, 999.9].map(formatProceeds)).toEqual([
    '19.00',
    '31.66',
    '7.13',
    '0.28',
    '949.90',
  ])
  expect([20, 101].map(calculateBidFromPaidAmount).map(formatProceeds)).toEqual(['18.81', '95.00'])
})

test('sets the deposit for a card auction to 5 % of the starting price, rounded by `formatResaleAmount`', () => {
  expect([25, 33.33, 999.9, 19.9, 0.5].map(formatDeposit)).toEqual(['1.25', '1.67', '49.99', '0.99', '0.03'])
})
