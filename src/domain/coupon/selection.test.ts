import { expect, test } from 'vitest'
import { toggleCoupon, toChosenIds, parseJson } from './selection'

const [A, B, C, Z] = [1, 2, 3, 26]
/** C can't be combined with other coupons. */
const rows = [{ id: A, useNumber: true }, { id: B, useNumber: true }, { id: C }]

test.each<[string, chosen: number[], tapped: number, expectedIds: number[], marked?: number[]]>([
  ['chooses the first coupon', [], A, [A]],
  ['removes the only chosen coupon', [A], A, []],
  ['combines two coupons', [A], B, [A, B]],
  ['replaces all coupons with one that cannot be combined', [A, B], C, [C]],
  ['adds a coupon to one that cannot be combined', [C], A, [C, A]],
  ['keeps a chosen coupon that is not listed', [A, Z], B, [A, Z, B]],
  ['removes a coupon that is applied to the order', [], C, [], [C]],
  ['adds a coupon to the coupon that is already applied to the order', [], B, [A, B], [A]],
])('%s', (_, chosen, tapped, expectedIds, marked = chosen) => {
  expect(toggleCoupon(rows, marked, chosen, tapped)).toEqual(expectedIds)
})

test.each([
  ['reads several coupon ids', '[5,7]', [5, 7]],
  ['reads no coupon ids if all coupons were declined', '-1', []],
  ['ignores -1 in a list of coupon ids', '[-1]', []],
  ['ignores 0 in a list of coupon ids', '[0]', []],
  ['reads no coupon ids if the server chooses the coupon', '0', []],
  ['reads no coupon ids from invalid JSON', '[5', []],
  ['reads no coupon ids if the parameter is missing', undefined, []],
])('%s', (_, text, ids) => expect(toChosenIds(parseJson(text))).toEqual(ids))
