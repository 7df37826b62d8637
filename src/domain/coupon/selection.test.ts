import { expect, test } from 'vitest'
import { toggleCoupon, toChosenIds, parseJson } from './selection'

/** Ids of two coupons that can be combined, one that can't, and one that is not in the list. */
const [A, B, EXCLUSIVE, UNLISTED] = [1, 2, 3, 26]
const rows = [{ id: A, useNumber: true }, { id: B, useNumber: true }, { id: EXCLUSIVE }]

test.each<[string, chosenIds: number[], tappedId: number, expectedIds: number[], markedIds?: number[]]>([
  ['chooses it if no coupon is chosen yet', [], A, [A]],
  ['removes it if it is already chosen', [A], A, []],
  ['adds it to the chosen coupon if both can be combined', [A], B, [A, B]],
  ['replaces all chosen coupons if it cannot be combined with others', [A, B], EXCLUSIVE, [EXCLUSIVE]],
  ['adds it if it can be combined, even if the coupon chosen before cannot', [EXCLUSIVE], A, [EXCLUSIVE, A]],
  ['keeps chosen coupons that the list does not show', [A, UNLISTED], B, [A, UNLISTED, B]],
  ['removes it if the server has already applied it to the order', [], EXCLUSIVE, [], [EXCLUSIVE]],
  ['adds it to the coupon that the server has already applied to the order', [], B, [A, B], [A]],
])('a tap on a coupon %s', (_, chosenIds, tappedId, expectedIds, markedIds = chosenIds) => {
  expect(toggleCoupon(rows, markedIds, chosenIds, tappedId)).toEqual(expectedIds)
})

test.each([
  ['reads several coupon ids', '[5,7]', [5, 7]],
  ['reads no coupon ids if all coupons were declined', '-1', []],
  ['ignores -1 (no coupon) in a list of coupon ids', '[-1]', []],
  ['ignores 0 (the server chooses) in a list of coupon ids', '[0]', []],
  ['reads no coupon ids if the server chooses the coupon', '0', []],
  ['reads no coupon ids from invalid JSON', '[5', []],
  ['reads no coupon ids if the query parameter is missing', undefined, []],
])('coupon choice in the query: %s', (_, text, ids) => expect(toChosenIds(parseJson(text))).toEqual(ids))
