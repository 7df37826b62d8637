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
  ['does not round the result of a multiplication to cents', multiply('199.9', 0.85), 169.915],
  ['returns NaN as the sum if one of the amounts is NaN, which means unknown', add(5, multiply(NaN, 2)), NaN],
  ['counts null, undefined and text without a number as 0 in a sum', add(null, undefined, '', 'abc', 5), 5],
])('%s', (_, result, expected) => expect(result).toBe(expected))

test.each([
  ['rounds half a cent up', 1.025, 1.03, roundToCents],
  ['rounds half a cent up', 0.015, 0.02, roundToCents],
  ['keeps an amount without cents', 17, 17, roundToCents],
  ['shows a price factor as tenths of the price (折)', 0.85, '8.5', toDiscountInTenths],
  ['shows a price factor as tenths of the price (折)', '0.9', '9.0', toDiscountInTenths],
  ['shows a fraction as a percentage', 0.05, '5.00%', formatPercent],
])('%s: %s becomes %s', (_, amount, convertedAmount, convert) =>
  expect(convert(amount)).toBe(convertedAmount),
)

test.each([
  ['keeps only the first dot', '195..7', '195.7'],
  ['keeps the digits after a second dot', '1.9.5', '1.95'],
  ['turns a comma at the end into a dot', '195,', '195.'],
  ['turns a comma before the decimals into a dot', '12，50', '12.50'],
  ['removes other commas', '1,957', '1957'],
  ['removes everything except digits and dots', '-1e3元', '13'],
  ['accepts full-width digits', '１２．５', '12.5'],
  ['does not turn a fraction into other digits', '1½', '1'],
  ['keeps a single dot', '.', '.'],
])('cleanAmountInput %s: %j becomes %j', (_, text, amount) => expect(cleanAmountInput(text)).toBe(amount))
