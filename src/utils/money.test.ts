import { expect, test } from 'vitest'
import {
  add,
  multiply,
  formatPercent,
  subtract,
  toDiscountInTenths,
  roundToCents,
  cleanAmountInput,
} from './money'

test.each([
  ['adds amounts without floating-point errors', add(0.1, 0.2, '19.9'), 20.2],
  ['subtracts several amounts', subtract('20.5', 1.03, 1.03), 18.44],
  ['multiplies amounts without floating-point errors', multiply(3, 19.9), 59.7],
  ['does not round a product to cents', multiply('199.9', 0.85), 169.915],
  ['returns NaN as the sum if one of the prices is unknown', add(5, multiply(NaN, 2)), NaN],
  ['counts missing and invalid amounts as 0 in a sum', add(null, undefined, '', 'abc', 5), 5],
])('%s', (_, result, expected) => expect(result).toBe(expected))

test.each([
  ['roundToCents', 1.025, 1.03, roundToCents],
  ['roundToCents', 0.015, 0.02, roundToCents],
  ['roundToCents', 17, 17, roundToCents],
  ['toDiscountInTenths', 0.85, '8.5', toDiscountInTenths],
  ['toDiscountInTenths', '0.9', '9.0', toDiscountInTenths],
  ['formatPercent', 0.05, '5.00%', formatPercent],
])('%s(%s) is %s', (_, amount, expected, convert) => expect(convert(amount)).toBe(expected))

test.each([
  ['195..7', '195.7'],
  ['1.9.5', '1.95'],
  ['195,', '195.'],
  ['1,957.5', '1957.5'],
  ['-1e3元', '13'],
  ['.', '.'],
])('cleanAmountInput(%j) is %j', (text, amount) => expect(cleanAmountInput(text)).toBe(amount))
