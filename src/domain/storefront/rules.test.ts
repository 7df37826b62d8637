import { expect, test } from 'vitest'
import { labelCoupons } from '@/domain/coupon/offered'
import { decodeScene } from '@/domain/referral/inviter'
import { addKeyword } from './keywords'
import { isNews, withNotice } from './notices'
import { offsetAtLoad, offsetAtTap } from './stripOffset'

test.each([
  ['the same in another order', [5, 7], [7, 5], false],
  ['nothing any more', [5], [], false],
  ['one more', [5], [5, 7], true],
  ['another one', [5], [7], true],
  ['the first one', [], [5], true],
])('a notice is raised anew for changed sets only: %s', (_, shown, current, news) => {
  expect(isNews(shown, current)).toBe(news)
})

test('a notice changes the price of a known lot and adds an unknown one', () => {
  const entries = [{ goodsId: 1, currentPrice: 10 }]
  expect(withNotice(entries, { goodsId: 1, currentPrice: 20 })).toEqual([{ goodsId: 1, currentPrice: 20 }])
  expect(withNotice(entries, { goodsId: 2, currentPrice: 5 })).toHaveLength(2)
})

test.each([
  ['the first one', [], false, ['瓶']],
  ['one more', ['碗'], false, ['碗', '瓶']],
  ['a known one keeps its place', ['瓶', '碗'], false, ['瓶', '碗']],
  ['none beside a history on the server', [], true, []],
  ['what is kept stays when that comes late', ['碗'], true, ['碗', '瓶']],
])('the phone keeps keywords: %s', (_, kept, hasOther, now) => {
  const keywords = kept.map((keyword) => ({ keyword }))
  expect(addKeyword(keywords, '瓶', hasOther).map(({ keyword }) => keyword)).toEqual(now)
})

test('coupons are labelled by their kind, discounts in tenths', () => {
  const rows = [
    { discount: 0.85, useCondition: 2 },
    { discount: 0.9, useCondition: 2 },
    { discount: 0, useCondition: 1 },
  ]
  expect(
    labelCoupons(rows.map((row, id) => ({ id, ...row }))).map(({ discount, type }) => [discount, type]),
  ).toEqual([
    ['8.5', '折扣券'],
    ['9.0', '折扣券'],
    [undefined, '满减券'],
  ])
})

test('the strip moves for the second half, and for a touch near an edge', () => {
  expect([offsetAtLoad(5, 8), offsetAtLoad(4, 8), offsetAtLoad(5, 5), offsetAtLoad(8, 8)]).toEqual([
    300,
    undefined,
    undefined,
    480,
  ])
  expect([59, 60, 330, 331].map((touch) => offsetAtTap(touch, 400))).toEqual([340, undefined, undefined, 400])
})

test.each([
  ['a%2C12%2C0', 'a,12,0'],
  ['100%', '100%'],
])('the text of a code is decoded if it can be: %s', (scene, text) => {
  expect(decodeScene(scene)).toBe(text)
})
