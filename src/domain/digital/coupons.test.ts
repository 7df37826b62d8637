import { expect, test } from 'vitest'
import { countCoupons } from './coupons'

test.each([
  ['adds the numbers of coupons in all rows', [{ number: 2 }, { number: 3 }], 5],
  ['counts each row as one coupon if a number is missing', [{}, { number: 3 }], 2],
  ['counts each row as one coupon if all numbers are 0', [{ number: 0 }, { number: 0 }], 2],
  ['returns 0 if there are no rows', [], 0],
])('countCoupons %s', (_, rows, count) => expect(countCoupons(rows)).toBe(count))
