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

describe('product prices', () => {
  test.each([
    ['separate the thousands with commas', 1234.5, 0, '1,234.5', '1,234.5'],
    ['have no trailing zeros', '1234567.50', undefined, '1,234,567.5', '1,234,567.5'],
    [
      'are rounded by formatPrice, but not by formatLegacyPrice on Android',
      1234.56789,
      undefined,
      '1,234.568',
      '1,234.56789',
    ],
    ['can be negative', -1234, undefined, '-1,234', '-1,234'],
    ['are shown without the unit that the server sends', '128元', undefined, '128', '128'],
    ['are "NaN" if the server sends text without a number', '面议', undefined, 'NaN', 'NaN'],
    ['are replaced by "敬请期待" (coming soon) for an unpriced product', 99, 21001, '敬请期待', '敬请期待'],
    [
      'are hidden only by formatLegacyPrice if the id of an unpriced product is a string',
      99,
      '21001',
      '99',
      '敬请期待',
    ],
    [
      'are hidden only by formatPrice if formatLegacyPrice does not list the product as unpriced',
      99,
      21701,
      '敬请期待',
      '99',
    ],
  ])('%s', (_, price, productId, text, legacyText) => {
    vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'android' }) })
    expect(formatPrice(price, productId)).toBe(text)
    expect(formatLegacyPrice(price, productId)).toBe(legacyText)
  })
})

test('formatLegacyPrice rounds to three decimals on iOS only', async () => {
  vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'ios' }) })
  vi.resetModules()
  const iosPrice = await import('./price')
  expect(iosPrice.formatLegacyPrice(1234.56789)).toBe('1,234.568')
})

test.each([
  [4600, '4,600'],
  ['1,688.4', '1,688.40'],
  ['17.00', '17'],
  ['29.985', '29.985'],
  ['敬请期待', '敬请期待'],
])('formatAmount(%j) is %j', (amount, text) => expect(formatAmount(amount)).toBe(text))

test.each([
  [0.5, '0.50'],
  [1.005, '1.01'],
])('formatCents(%j) is %j', (amount, text) => expect(formatCents(amount)).toBe(text))

test.each([
  [multiply(0.3, 0.95), '0.28'],
  [multiply(19.9, 0.05), '0.99'],
  [multiply(999.9, 0.05), '49.99'],
  [multiply(999.9, 0.95), '949.90'],
  [multiply(0.5, 0.05), '0.03'],
  [multiply(formatResaleAmount(divide(50.5, 1.01)), 0.95), '47.50'],
])('formatResaleAmount rounds the floating-point number %s to %s', (amount, text) =>
  expect(formatResaleAmount(amount)).toBe(text),
)

test.each([
  [199.9, 169.915, '29.985'],
  [100, 20, '80'],
  ['199.90', 0.9, '199.0'],
])('formatReducedPrice(%s, %s) is %s', (price, reduction, text) =>
  expect(formatReducedPrice(price, reduction)).toBe(text),
)
