import { expect, test } from 'vitest'
import { labelCoupons } from './availableCoupons'

test('shows the type and the discount of free coupons', () => {
  const couponRows = [
    { discount: 0.85, useCondition: 2 },
    { discount: 0.9, useCondition: 2 },
    { discount: 0, useCondition: 1 },
  ]
  expect(
    labelCoupons(couponRows.map((couponRow, id) => ({ id, ...couponRow }))).map(({ discount, type }) => [
      discount,
      type,
    ]),
  ).toEqual([
    ['8.5', '折扣券'],
    ['9.0', '折扣券'],
    [undefined, '满减券'],
  ])
})
