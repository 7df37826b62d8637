import { describe, expect, test, vi } from 'vitest'
import { divide, multiply } from './money'
import {
  formatCents,
  defaultPriceFormat,
  alternativePriceFormat,
  formatReducedPrice,
  formatResaleAmount,
  formatAmount,
} from './price'

describe('prices', () => {
  test.each([
    [1234.5, 0, '1,234.5', '1,234.5'],
    ['1234567.50', undefined, '1,234,567.5', '1,234,567.5'],
    [1234.56789, undefined, '1,234.568', '1,234.56789'],
    [-1234, undefined, '-1,234', '-1,234'],
    ['128元', undefined, '128', '128'],
    ['面议', undefined, 'NaN', 'NaN'],
    [99, 21001, '敬请期待', '敬请期待'],
    [99, '21001', '99', '敬请期待'],
    [99, 21701, '敬请期待', '99'],
  ])('%s of goods %s', (price, id, most, some) => {
    vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'android' }) })
    expect(defaultPriceFormat.priceToLocaleString(price, 7, id)).toBe(most)
    expect(alternativePriceFormat.priceToLocaleString(price, 7, id)).toBe(some)
  })

  test('have at most three decimals on iOS', async () => {
    vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'ios' }) })
    vi.resetModules()
    const onApple = await import('./price')
    expect(onApple.alternativePriceFormat.priceToLocaleString(1234.56789)).toBe('1,234.568')
  })
})

test.each([
  [formatAmount(4600), '4,600'],
  [formatAmount('1,688.4'), '1,688.40'],
  [formatAmount('17.00'), '17'],
  [formatAmount('29.985'), '29.985'],
  [formatAmount('敬请期待'), '敬请期待'],
  [formatCents(0.5), '0.50'],
  [formatCents(1.005), '1.01'],
])('%s is %s', (text, expected) => expect(text).toBe(expected))

test.each([
  [multiply(0.3, 0.95), '0.28'],
  [multiply(19.9, 0.05), '0.99'],
  [multiply(999.9, 0.05), '49.99'],
  [multiply(999.9, 0.95), '949.90'],
  [multiply(0.5, 0.05), '0.03'],
  [multiply(formatResaleAmount(divide(50.5, 1.01)), 0.95), '47.50'],
])('a reseller is promised %s as %s', (amount, text) => expect(formatResaleAmount(amount)).toBe(text))

test.each([
  [199.9, 169.915, '29.985'],
  [100, 20, '80'],
  ['199.90', 0.9, '199.0'],
])('%s less %s is %s', (price, reduction, text) => expect(formatReducedPrice(price, reduction)).toBe(text))
