import { expect, test } from 'vitest'
import { dealOf, type Saving } from './deal'

test.each<[price: number, Saving, total: number | string, decrease: number | string]>([
  [100, {}, 100, 0],
  [100, { discount: '8.5' }, 85, '15'],
  [199.9, { discount: '8.5' }, 169.915, '29.985'],
  [59, { discount: '9.0' }, 53.1, '5.9'],
  [100, { discount: 0, reduction: 20 }, '80', 20],
  [99.9, { reduction: 0.1 }, '99.8', 0.1],
  [100, { discount: '8.5', reduction: 20 }, '65', 20],
  [10, { reduction: 20 }, 0, 20],
])('%d with %j', (goodsPrice, saving, total, decrease) => {
  expect(dealOf({ goodsPrice, couponUser: 0 }, saving)).toEqual({ total, decrease })
})

test('invited guests pay three tenths, whatever coupon is left over', () => {
  expect(dealOf({ goodsPrice: 199, couponUser: 1 }, { reduction: 20 })).toEqual({ total: 59.7, decrease: 0 })
})
