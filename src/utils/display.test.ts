import { describe, expect, test, vi } from 'vitest'
import {
  auctionDate,
  condition,
  filter,
  filterDate,
  filterName,
  mask,
  numberFormat,
  priceModule,
  randomNumber,
  status,
  sumText,
} from './display'

test.each([
  [9999, '9999'],
  [0, '0'],
  [10000, '1.00万'],
  [12345, '1.23万'],
  [99999999, '10000.00万'],
  [100000000, '1.00亿'],
  [1000000000000, '10000.00亿'],
  [undefined, '0'],
])('a count of %s reads %s', (count, text) => expect(numberFormat(count)).toBe(text))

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
    expect(filter.priceToLocaleString(price, 7, id)).toBe(most)
    expect(priceModule.priceToLocaleString(price, 7, id)).toBe(some)
  })

  test('have at most three decimals on iOS', async () => {
    vi.stubGlobal('uni', { getSystemInfoSync: () => ({ osName: 'ios' }) })
    vi.resetModules()
    const onApple = await import('./display')
    expect(onApple.priceModule.priceToLocaleString(1234.56789)).toBe('1,234.568')
  })
})

test.each([
  [condition({ useCondition: '1', min: 500 }), '满500可用'],
  [condition({ useCondition: 2, min: 500 }), '无条件使用'],
  [filterDate('2021-08-01 10:00:00'), '08-01 10:00:00'],
  [filterDate(undefined), undefined],
  [filterName(''), 'no-name'],
  [filterName('青瓦居'), '青瓦居'],
  [filterName('听松观云客'), '听**客'],
  [mask('13800000001', 3, 4), '138****0001'],
  [mask('330106199001011234', 6, 4), '330106****1234'],
  [mask(undefined, 3, 4), ''],
  [auctionDate('2023-05-01 09:05:07'), '05月01日 09:05:07'],
  [sumText(4600), '4,600'],
  [sumText('1,688.4'), '1,688.40'],
  [sumText('17.00'), '17'],
  [sumText('29.985'), '29.985'],
  [sumText('敬请期待'), '敬请期待'],
])('%s is %s', (text, expected) => expect(text).toBe(expected))

test.each([
  ['19:59:59', 1],
  ['20:00:00', 0],
  ['20:59:59', 0],
  ['21:00:00', 2],
])('an auction from 20:00 to 21:00 has at %s the status %i', (time, expected) => {
  const auction = { startTime: '2023-05-01 20:00:00', endTime: '2023-05-01 21:00:00' }
  expect(status(auction, new Date(`2023-05-01T${time}`).getTime())).toBe(expected)
})

test('random numbers reach both bounds and need a range', () => {
  const drawn = new Set(Array.from({ length: 200 }, () => randomNumber(2, 4)))
  expect([...drawn].sort()).toEqual([2, 3, 4])
  expect([randomNumber(5, 3), randomNumber(-1, 4)]).toEqual([0, 0])
})
