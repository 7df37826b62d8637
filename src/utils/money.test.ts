import { expect, test } from 'vitest'
import {
  add,
  centsText,
  divide,
  multiply,
  percentText,
  reducedText,
  resaleText,
  subtract,
  tenths,
  toCents,
  typedAmount,
} from './money'

test.each([
  ['sum', add(0.1, 0.2, '19.9'), 20.2],
  ['difference', subtract('20.5', 1.03, 1.03), 18.44],
  ['product', multiply(3, 19.9), 59.7],
  ['unrounded product', multiply('199.9', 0.85), 169.915],
  ['missing and unreadable amounts', add(null, undefined, '', 'abc', 5), 5],
])('%s', (_, result, expected) => expect(result).toBe(expected))

test.each([
  [toCents, 1.025, 1.03],
  [toCents, 0.015, 0.02],
  [toCents, 17, 17],
  [centsText, 0.5, '0.50'],
  [centsText, 1.005, '1.01'],
  [tenths, 0.85, '8.5'],
  [tenths, '0.9', '9.0'],
  [percentText, 0.05, '5.00%'],
])('%o of %s is %s', (round, amount, expected) => expect(round(amount)).toBe(expected))

test.each([
  [multiply(0.3, 0.95), '0.28'],
  [multiply(19.9, 0.05), '0.99'],
  [multiply(999.9, 0.05), '49.99'],
  [multiply(999.9, 0.95), '949.90'],
  [multiply(0.5, 0.05), '0.03'],
  [multiply(resaleText(divide(50.5, 1.01)), 0.95), '47.50'],
])('a reseller is promised %s as %s', (amount, text) => expect(resaleText(amount)).toBe(text))

test.each([
  [199.9, 169.915, '29.985'],
  [100, 20, '80'],
  ['199.90', 0.9, '199.0'],
])('%s less %s is %s', (price, reduction, text) => expect(reducedText(price, reduction)).toBe(text))

test.each([
  ['195..7', '195.7'],
  ['1.9.5', '1.95'],
  ['195,', '195.'],
  ['1,957.5', '1957.5'],
  ['-1e3元', '13'],
  ['.', '.'],
])('%j is typed as %j', (text, amount) => expect(typedAmount(text)).toBe(amount))
