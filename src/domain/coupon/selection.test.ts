import { expect, test } from 'vitest'
import { toggleCoupon, toChosenIds, parseJson } from './selection'

/** Ids of two coupons that can be combined, one that can't, and one that is not in the list. */
const [A, B, EXCLUSIVE, UNLISTED] = [1, 2, 3, 26]
const rows = [{ id: A, useNumber: true }, { id: B, useNumber: true }, { id: EXCLUSIVE }]

test.each<[string, chosenIds: number[], tappedId: number, expectedIds: number[], markedIds?: number[]]>([
  ['chooses the first coupon', [], A, [A]],
  ['removes the only chosen coupon', [A], A, []],
  ['combines two coupons', [A], B, [A, B]],
  ['replaces all coupons with one that cannot be combined', [A, B], EXCLUSIVE, [EXCLUSIVE]],
  ['keeps a coupon that cannot be combined if the user adds one that can', [EXCLUSIVE], A, [EXCLUSIVE, A]],
  ['keeps a chosen coupon that is not listed', [A, UNLISTED], B, [A, UNLISTED, B]],
  ['removes a coupon that is applied to the order', [], EXCLUSIVE, [], [EXCLUSIVE]],
  ['adds a coupon to the coupon that is already applied to the order', [], B, [A, B], [A]],
])('%s', (_, chosenIds, tappedId, expectedIds, markedIds = chosenIds) => {
  expect(toggleCoupon(rows, markedIds, chosenIds, tappedId)).toEqual(expectedIds)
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
