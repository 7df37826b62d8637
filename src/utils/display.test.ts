import { expect, test } from 'vitest'
import {
  formatAuctionTime,
  getCouponConditionText,
  removeYear,
  maskName,
  maskMiddle,
  formatCount,
  randomInteger,
  getAuctionStatus,
} from './display'

test.each([
  [9999, '9999'],
  [0, '0'],
  [10000, '1.00万'],
  [12345, '1.23万'],
  [99999999, '10000.00万'],
  [100000000, '1.00亿'],
  [1000000000000, '10000.00亿'],
])('formatCount uses 万 from ten thousand and 亿 from a hundred million: %s is "%s"', (count, text) =>
  expect(formatCount(count)).toBe(text),
)

test.each([
  ['formatCount shows a missing count as "0"', formatCount(undefined), '0'],
  [
    'shows the minimum order amount of a coupon',
    getCouponConditionText({ useCondition: '1', min: 500 }),
    '满500可用',
  ],
  [
    'shows that a coupon can be used without a minimum amount',
    getCouponConditionText({ useCondition: 2, min: 500 }),
    '无条件使用',
  ],
  [
    'shows no text if the server did not send the minimum amount of a coupon',
    getCouponConditionText({ useCondition: 1 }),
    '',
  ],
  ['removeYear keeps the month, day and time', removeYear('2021-08-01 10:00:00'), '08-01 10:00:00'],
  ['removeYear returns undefined for a missing date', removeYear(undefined), undefined],
  ['shows "no-name" for an empty user name', maskName(''), 'no-name'],
  ['shows a user name of three characters completely', maskName('青瓦居'), '青瓦居'],
  ['hides the middle of a long user name', maskName('听松观云客'), '听**客'],
  ['keeps emoji at both ends of a masked user name intact', maskName('🍵听松观云客❤️'), '🍵**❤️'],
  ['hides the middle of a phone number', maskMiddle('13800000001', 3, 4), '138****0001'],
  ['hides the middle of an identity card number', maskMiddle('330106199001011234', 6, 4), '330106****1234'],
  ['shows nothing for a missing phone number', maskMiddle(undefined, 3, 4), ''],
  [
    'formats the time of an auction in Chinese',
    formatAuctionTime('2023-05-01 09:05:07'),
    '05月01日 09:05:07',
  ],
])('%s', (_, text, expectedText) => expect(text).toBe(expectedText))

test.each([
  ['19:59:59', 'upcoming', 1],
  ['20:00:00', 'running', 0],
  ['20:59:59', 'running', 0],
  ['21:00:00', 'over', 2],
])('at %s, an auction from 20:00 to 21:00 is %s', (time, _, statusCode) => {
  const auction = { startTime: '2023-05-01 20:00:00', endTime: '2023-05-01 21:00:00' }
  expect(getAuctionStatus(auction, new Date(`2023-05-01T${time}`).getTime())).toBe(statusCode)
})

test('randomInteger includes both bounds, and returns 0 if the range is reversed or starts below 0', () => {
  const randomIntegers = new Set(Array.from({ length: 200 }, () => randomInteger(2, 4)))
  expect([...randomIntegers].sort()).toEqual([2, 3, 4])
  expect([randomInteger(5, 3), randomInteger(-1, 4)]).toEqual([0, 0])
})
