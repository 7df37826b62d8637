import { expect, test } from 'vitest'
import { applyCoupon, type CouponDiscount } from './checkoutPrice'

test.each<[price: number, title: string, total: number | string, CouponDiscount, decrease: number | string]>([
  [100, 'without a coupon', 100, {}, 0],
  [100, 'with 15 percent off', 85, { discount: '8.5' }, '15'],
  [199.9, 'with 15 percent off', 169.915, { discount: '8.5' }, '29.985'],
  [59, 'with 10 percent off', 53.1, { discount: '9.0' }, '5.9'],
  [100, 'with 20 yuan off', '80', { discount: 0, reduction: 20 }, 20],
  [99.9, 'with 0.1 yuan off', '99.8', { reduction: 0.1 }, 0.1],
  [100, 'with 15 percent and another 20 yuan off', '65', { discount: '8.5', reduction: 20 }, 20],
  [10, 'with 20 yuan off', 0, { reduction: 20 }, 20],
])('a collectible for %d yuan %s costs %s', (goodsPrice, _, total, coupon, decrease) => {
  expect(applyCoupon({ goodsPrice, couponUser: 0 }, coupon)).toEqual({ total, decrease })
})

test('does not apply a coupon if the buyer is an invitee, who pays only 30 % of the price', () => {
  expect(applyCoupon({ goodsPrice: 199, couponUser: 1 }, { reduction: 20 })).toEqual({
    total: 59.7,
    decrease: 0,
  })
})
