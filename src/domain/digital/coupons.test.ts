import { expect, test } from 'vitest'
import { countOf } from './coupons'

test.each([
  [[{ number: 2 }, { number: 3 }], 5],
  [[{}, { number: 3 }], 2],
  [[{ number: 0 }, { number: 0 }], 2],
  [[], 0],
])('%j are %d coupons', (rows, count) => expect(countOf(rows)).toBe(count))
