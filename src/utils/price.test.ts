import { describe, expect, test, vi } from 'vitest'
import { divide, multiply } from './money'
import {
  formatCents,
  formatPrice,
  formatUnroundedPrice,
  formatReducedPrice,
  formatResaleAmount,
  formatAmount,
} from './price'

describe('formatPrice and formatUnroundedPrice', () => {
  test.each([
    ['separate the thousands', 1234.5, 0, '1,234.5', '1,234.5'],
    ['remove a trailing zero', '1234567.50', undefined, '1,234,567.5', '1,234,567.5'],
    ['round only with formatPrice', 1234.56789, undefined, '1,234.568', '1,234.56789'],
    ['accept a negative price', -1234, undefined, '-1,234', '-1,234'],
    ['remove a unit after the price', '128元', undefined, '128', '128'],
    ['return "NaN" for text without a number', '面议', undefined, 'NaN', 'NaN'],
    ['return "敬请期待" for an unpriced product', 99, 21001, '敬请期待', '敬请期待'],
    [
      'recognize an unpriced product by a text id only with formatUnroundedPrice',
      99,
      '21001',
      '99',
      '敬请期待',
    ],
    ['treat product 21701 as unpriced only with formatPrice', 99, 21701, '敬请期待', '99'],
  ])('%s', (_, price, productId, rounded, unrounded) => {
    vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'android' }) })
    expect(formatPrice(price, productId)).toBe(rounded)
    expect(formatUnroundedPrice(price, productId)).toBe(unrounded)
  })
})

test('formatUnroundedPrice rounds to three decimals on iOS', async () => {
  vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'ios' }) })
  vi.resetModules()
  const iosPrice = await import('./price')
  expect(iosPrice.formatUnroundedPrice(1234.56789)).toBe('1,234.568')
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
])('formats the resale amount %s as %s', (amount, text) => expect(formatResaleAmount(amount)).toBe(text))

test.each([
  [199.9, 169.915, '29.985'],
  [100, 20, '80'],
  ['199.90', 0.9, '199.0'],
])('formatReducedPrice(%s, %s) is %s', (price, reduction, text) =>
  expect(formatReducedPrice(price, reduction)).toBe(text),
)
