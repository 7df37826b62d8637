import { expect, test } from 'vitest'
import {
  formatAuctionTime,
  couponConditionText,
  withoutYear,
  maskName,
  maskMiddle,
  formatCount,
  randomInteger,
  auctionStatusAt,
} from './display'

test.each([
  [9999, '9999'],
  [0, '0'],
  [10000, '1.00万'],
  [12345, '1.23万'],
  [99999999, '10000.00万'],
  [100000000, '1.00亿'],
  [1000000000000, '10000.00亿'],
  [undefined, '0'],
])('a count of %s reads %s', (count, text) => expect(formatCount(count)).toBe(text))

test.each([
  [couponConditionText({ useCondition: '1', min: 500 }), '满500可用'],
  [couponConditionText({ useCondition: 2, min: 500 }), '无条件使用'],
  [couponConditionText({ useCondition: 1 }), ''],
  [withoutYear('2021-08-01 10:00:00'), '08-01 10:00:00'],
  [withoutYear(undefined), undefined],
  [maskName(''), 'no-name'],
  [maskName('青瓦居'), '青瓦居'],
  [maskName('听松观云客'), '听**客'],
  [maskMiddle('13800000001', 3, 4), '138****0001'],
  [maskMiddle('330106199001011234', 6, 4), '330106****1234'],
  [maskMiddle(undefined, 3, 4), ''],
  [formatAuctionTime('2023-05-01 09:05:07'), '05月01日 09:05:07'],
])('%s is %s', (text, expected) => expect(text).toBe(expected))

test.each([
  ['19:59:59', 1],
  ['20:00:00', 0],
  ['20:59:59', 0],
  ['21:00:00', 2],
])('an auction from 20:00 to 21:00 has at %s the status %i', (time, expected) => {
  const auction = { startTime: '2023-05-01 20:00:00', endTime: '2023-05-01 21:00:00' }
  expect(auctionStatusAt(auction, new Date(`2023-05-01T${time}`).getTime())).toBe(expected)
})

test('random numbers reach both bounds and need a range', () => {
  const drawn = new Set(Array.from({ length: 200 }, () => randomInteger(2, 4)))
  expect([...drawn].sort()).toEqual([2, 3, 4])
  expect([randomInteger(5, 3), randomInteger(-1, 4)]).toEqual([0, 0])
})
