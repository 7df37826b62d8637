import { expect, test } from 'vitest'
import {
  add,
  multiply,
  formatPercent,
  subtract,
  discountInTenths,
  roundToCents,
  cleanAmountInput,
} from './money'

test.each([
  ['sum', add(0.1, 0.2, '19.9'), 20.2],
  ['difference', subtract('20.5', 1.03, 1.03), 18.44],
  ['product', multiply(3, 19.9), 59.7],
  ['unrounded product', multiply('199.9', 0.85), 169.915],
  ['what is computed from an unknown price', add(5, multiply(NaN, 2)), NaN],
  ['missing and unreadable amounts', add(null, undefined, '', 'abc', 5), 5],
])('%s', (_, result, expected) => expect(result).toBe(expected))

test.each([
  [roundToCents, 1.025, 1.03],
  [roundToCents, 0.015, 0.02],
  [roundToCents, 17, 17],
  [discountInTenths, 0.85, '8.5'],
  [discountInTenths, '0.9', '9.0'],
  [formatPercent, 0.05, '5.00%'],
])('%o of %s is %s', (round, amount, expected) => expect(round(amount)).toBe(expected))

test.each([
  ['195..7', '195.7'],
  ['1.9.5', '1.95'],
  ['195,', '195.'],
  ['1,957.5', '1957.5'],
  ['-1e3元', '13'],
  ['.', '.'],
])('%j is typed as %j', (text, amount) => expect(cleanAmountInput(text)).toBe(amount))
