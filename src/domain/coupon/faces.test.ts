import { expect, test } from 'vitest'
import { orderInfo } from '@/lang/orderInfo'
import { walleInfo } from '@/lang/walleInfo'
import { choiceFace, isOverDate, ownedFace, saleFace, type CouponView } from './faces'
import type { CouponRow } from './records'

const worth = ({ worth }: CouponView) => (worth ? (worth.sign ?? '') + worth.figure + (worth.unit ?? '') : '')

test.each<[Partial<CouponRow>, owned: string, choice: string, sale: string]>([
  [{ reduction: 50 }, '￥50', '￥50', '￥50'],
  [{ discount: 0.9 }, '9.0折', '9.0折', '9.0折'],
  [{ discount: 0.85, reduction: null }, '8.5折', '8.5折', '8.5折'],
  [{ reduction: 0, discount: 0.9 }, '￥0', '9.0折', '￥0'],
  [{ reduction: 0 }, '￥0', '', '￥0'],
  [{}, '', '', ''],
])('%j is worth', (coupon, ...texts) => {
  const row = { id: 1, ...coupon }
  const faces = [ownedFace(row, walleInfo.zh), choiceFace(row, orderInfo.zh), saleFace(row, walleInfo.zh)]
  expect(faces.map(worth)).toEqual(texts)
})

const dates = { startTime: '2026-08-01 10:00:00', endTime: '2026-10-31 10:00:00' }

test.each<[string, Partial<CouponRow>, owned: Partial<CouponView>, choice: Partial<CouponView>]>([
  [
    'given',
    { ...dates, tradingType: 0, useType: 0, status: 0, type: false, number: 2 },
    {
      mark: '赠送',
      copies: 'X2',
      use: '立即使用',
      over: false,
      lines: ['适用于：古今艺术品交易平台', '有效期：2026-08-01 10:00 - 2026-10-31 10:00'],
    },
    { mark: '赠送', lines: ['适用于：全场通用', '2026-08-01 10:00 - 2026-10-31 10:00'] },
  ],
  [
    'given without an end, and used',
    { startTime: '2026-08-01', tradingType: 3, useType: 1, status: 1, description: '限潮玩' },
    {
      copies: '',
      use: '已使用',
      over: true,
      lines: ['限潮玩', '适用于：文创艺术品交易平台', '有效期：2026-08-01 - ~'],
    },
    { use: '立即使用', lines: ['适用于：部分商品可用', '2026-08-01 - ~'] },
  ],
  ['told by nothing but its id', {}, { lines: [] }, { lines: ['适用于：部分品类可用'] }],
  [
    'bought, for a scene, and expired',
    { ...dates, tradingType: 5, useType: 5, status: 2, type: true },
    { mark: '购买', use: '已过期', over: true, lines: ['适用于：全平台', '无限期使用'] },
    { mark: '购买', lines: ['适用于：部分品类可用', '无限期使用'] },
  ],
])('a coupon that is %s', (_, coupon, owned, choice) => {
  const plain = (face: CouponView) => ({
    ...face,
    lines: face.lines.map((line) => line.replaceAll('\u00a0', ' ').replaceAll('\u2060', '')),
  })
  expect(plain(ownedFace({ id: 1, ...coupon }, walleInfo.zh))).toMatchObject(owned)
  expect(plain(choiceFace({ id: 1, ...coupon }, orderInfo.zh))).toMatchObject(choice)
})

test('only the numbers 1 and 2 say that a coupon is over', () => {
  expect([0, 1, 2, 3, '1', undefined].map(isOverDate)).toEqual([
    false,
    true,
    true,
    undefined,
    undefined,
    undefined,
  ])
})
