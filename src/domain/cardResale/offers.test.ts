import { expect, test } from 'vitest'
import { offersOf, typedBid } from './offers'
import { bidIn, commissionText, depositText, dueText, proceedsText } from './prices'

test.each([
  ['no bid yet', 20, 10, 0, undefined, true, [20, 30]],
  ['no bid yet, seen by who takes part', 20, 10, 0, undefined, false, [30, 40]],
  ['a bid', 20, 10, 3, 50, true, [60, 70]],
  ['from nothing', 0, 10, 0, undefined, true, [10, 20]],
  ['parts of a yuan', 0.1, 0.1, 2, 0.2, true, [0.3, 0.4]],
])('offers with %s', (_, startPrice, increaseRate, count, bidPrice, mayStart, offers) => {
  const info = bidPrice === undefined ? null : { bidPrice }
  expect(offersOf({ startPrice, increaseRate }, { count, info }, mayStart)).toEqual(offers)
})

test.each([
  ['20', 20],
  ['22.5', 22.5],
  ['19', '输入价格过低'],
  ['-5', '输入价格过低'],
  ['', '请输入正确价格'],
  ['0', '请输入正确价格'],
  ['abc', '请输入正确价格'],
])('typed "%s" where 20 is the least', (text, bid) => expect(typedBid(text, 20)).toBe(bid))

test('what sellers get, what bidders leave and winners pay', () => {
  expect([50, 123.45].map(commissionText)).toEqual(['0.50', '1.23'])
  expect([50, 123.45].map(dueText)).toEqual(['50.50', '124.68'])
  expect([20, 33.33, 7.5, 0.3, 999.9].map(proceedsText)).toEqual(['19.00', '31.66', '7.13', '0.28', '949.90'])
  expect([20, 101].map(bidIn).map(proceedsText)).toEqual(['18.81', '95.00'])
  expect([25, 33.33, 999.9, 19.9, 0.5].map(depositText)).toEqual(['1.25', '1.67', '49.99', '0.99', '0.03'])
})
