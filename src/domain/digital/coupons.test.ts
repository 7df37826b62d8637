import { expect, test } from 'vitest'
import { countCoupons } from './coupons'

test.each([
  ['adds the quantities of all rows', [{ number: 2 }, { number: 3 }], 5],
  ['counts each row as one coupon if any row has no quantity', [{}, { number: 3 }], 2],
  ['counts each row as one coupon if all quantities are 0', [{ number: 0 }, { number: 0 }], 2],
  ['returns 0 if there are no rows', [], 0],
])('countCoupons %s', (_, rows, count) => expect(countCoupons(rows)).toBe(count))
