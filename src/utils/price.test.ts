import { describe, expect, test, vi } from 'vitest'
import { divide, multiply } from './money'
import {
  formatCents,
  formatPrice,
  formatLegacyPrice,
  formatReducedPrice,
  formatResaleAmount,
  formatAmount,
} from './price'

describe('formatPrice and formatLegacyPrice', () => {
  test.each([
    ['separate thousands with commas', 1234.5, 0, '1,234.5', '1,234.5'],
    ['remove trailing zeros', '1234567.50', undefined, '1,234,567.5', '1,234,567.5'],
    [
      'on Android, only formatPrice rounds prices to three decimals',
      1234.56789,
      undefined,
      '1,234.568',
      '1,234.56789',
    ],
    ['accept a negative price', -1234, undefined, '-1,234', '-1,234'],
    ['remove a currency unit that the server has added to the price', '128元', undefined, '128', '128'],
    ['return "NaN" for a text without a number, such as "negotiable"', '面议', undefined, 'NaN', 'NaN'],
    [
      'return "敬请期待" (coming soon) for a product without an announced price',
      99,
      21001,
      '敬请期待',
      '敬请期待',
    ],
    [
      'if the product id is a string, only formatLegacyPrice recognizes unpriced products',
      99,
      '21001',
      '99',
      '敬请期待',
    ],
    ['only formatPrice treats the products 21701 to 21708 as unpriced', 99, 21701, '敬请期待', '99'],
  ])('%s', (_, price, productId, text, legacyText) => {
    vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'android' }) })
    expect(formatPrice(price, productId)).toBe(text)
    expect(formatLegacyPrice(price, productId)).toBe(legacyText)
  })
})

test('formatLegacyPrice rounds to three decimals on iOS only', async () => {
  vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'ios' }) })
  vi.resetModules()
  const iosPriceModule = await import('./price')
  expect(iosPriceModule.formatLegacyPrice(1234.56789)).toBe('1,234.568')
})

test.each([
  ['separates thousands with commas', 4600, '4,600'],
  ['adds a second decimal', '1,688.4', '1,688.40'],
  ['removes decimals that are all 0', '17.00', '17'],
  ['keeps a third decimal', '29.985', '29.985'],
  ['keeps text without a number', '敬请期待', '敬请期待'],
])('formatAmount %s: %j becomes %j', (_, amount, text) => expect(formatAmount(amount)).toBe(text))

test.each([
  ['always shows two decimals', 0.5, '0.50'],
  ['rounds half a cent up', 1.005, '1.01'],
])('formatCents %s: %j becomes %j', (_, amount, text) => expect(formatCents(amount)).toBe(text))

test.each([
  [multiply(0.3, 0.95), '0.28'],
  [multiply(19.9, 0.05), '0.99'],
  [multiply(999.9, 0.05), '49.99'],
  [multiply(999.9, 0.95), '949.90'],
  [multiply(0.5, 0.05), '0.03'],
  [multiply(formatResaleAmount(divide(50.5, 1.01)), 0.95), '47.50'],
])('formatResaleAmount rounds the binary floating-point value of %s to %s', (amount, text) =>
  expect(formatResaleAmount(amount)).toBe(text),
)

test.each([
  [199.9, 169.915, '29.985'],
  [100, 20, '80'],
  ['199.90', 0.9, '199.0'],
])(
  'formatReducedPrice keeps the decimals of the more precise amount, not counting trailing zeros: %s - %s = %s',
  (price, reduction, text) => expect(formatReducedPrice(price, reduction)).toBe(text),
)
