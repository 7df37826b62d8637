import { expect, test } from 'vitest'
import { orderTexts } from '@/lang/orderTexts'
import { walletTexts } from '@/lang/walletTexts'
import {
  toSelectableCouponView,
  isUsedOrExpired,
  toOwnedCouponView,
  toSaleCouponView,
  type CouponView,
} from './couponView'
import type { CouponRow } from './records'

const toValueText = ({ value }: CouponView) =>
  value ? (value.sign ?? '') + value.figure + (value.unit ?? '') : ''

test.each<
  [
    title: string,
    coupon: Partial<CouponRow>,
    textWhenOwned: string,
    textWhenSelectable: string,
    textWhenOnSale: string,
  ]
>([
  ['shows a fixed reduction in yuan', { reduction: 50 }, '￥50', '￥50', '￥50'],
  ['shows a discount of 10 % as "9.0折"', { discount: 0.9 }, '9.0折', '9.0折', '9.0折'],
  ['shows a discount of 15 % as "8.5折"', { discount: 0.85, reduction: null }, '8.5折', '8.5折', '8.5折'],
  [
    'shows a reduction of 0 yuan or, while the user is choosing coupons, the discount',
    { reduction: 0, discount: 0.9 },
    '￥0',
    '9.0折',
    '￥0',
  ],
  [
    'shows a reduction of 0 yuan or, while the user is choosing coupons, no value',
    { reduction: 0 },
    '￥0',
    '',
    '￥0',
  ],
  ['shows no value if a coupon has neither a reduction nor a discount', {}, '', '', ''],
])('%s', (_, coupon, ...valueTexts) => {
  const couponRow = { id: 1, ...coupon }
  const views = [
    toOwnedCouponView(couponRow, walletTexts.zh),
    toSelectableCouponView(couponRow, orderTexts.zh),
    toSaleCouponView(couponRow, walletTexts.zh),
  ]
  expect(views.map(toValueText)).toEqual(valueTexts)
})

const dates = { startTime: '2026-08-01 10:00:00', endTime: '2026-10-31 10:00:00' }

test.each<[string, Partial<CouponRow>, ownedView: Partial<CouponView>, selectableView: Partial<CouponView>]>([
  [
    'labels a coupon that was a gift, and shows its validity period',
    { ...dates, tradingType: 0, useType: 0, status: 0, type: false, number: 2 },
    {
      badge: '赠送',
      quantityText: 'X2',
      actionText: '立即使用',
      isInactive: false,
      lines: ['适用于：古今艺术品交易平台', '有效期：2026-08-01 10:00 - 2026-10-31 10:00'],
    },
    { badge: '赠送', lines: ['适用于：全场通用', '2026-08-01 10:00 - 2026-10-31 10:00'] },
  ],
  [
    'shows a used coupon as inactive, and its validity as open-ended if it has no end date',
    { startTime: '2026-08-01', tradingType: 3, useType: 1, status: 1, description: '限潮玩' },
    {
      quantityText: '',
      actionText: '已使用',
      isInactive: true,
      lines: ['限潮玩', '适用于：文创艺术品交易平台', '有效期：2026-08-01 - ~'],
    },
    { actionText: '立即使用', lines: ['适用于：部分商品可用', '2026-08-01 - ~'] },
  ],
  [
    'shows a coupon without details if only its id is known',
    {},
    { lines: [] },
    { lines: ['适用于：部分品类可用'] },
  ],
  [
    'shows a bought coupon as valid indefinitely',
    { ...dates, tradingType: 5, useType: 5, status: 2, type: true },
    { badge: '购买', actionText: '已过期', isInactive: true, lines: ['适用于：全平台', '无限期使用'] },
    { badge: '购买', lines: ['适用于：部分品类可用', '无限期使用'] },
  ],
])('%s', (_, coupon, ownedView, selectableView) => {
  const withPlainText = (view: CouponView) => ({
    ...view,
    lines: view.lines.map((line) => line.replaceAll('\u00a0', ' ').replaceAll('\u2060', '')),
  })
  expect(withPlainText(toOwnedCouponView({ id: 1, ...coupon }, walletTexts.zh))).toMatchObject(ownedView)
  expect(withPlainText(toSelectableCouponView({ id: 1, ...coupon }, orderTexts.zh))).toMatchObject(
    selectableView,
  )
})

test('isUsedOrExpired is true for the coupon status 1 or 2, false for 0, and otherwise undefined', () => {
  expect([0, 1, 2, 3, '1', undefined].map(isUsedOrExpired)).toEqual([
    false,
    true,
    true,
    undefined,
    undefined,
    undefined,
  ])
})
