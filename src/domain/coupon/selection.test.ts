import { expect, test } from 'vitest'
import { toggleCoupon, toChosenIds, parseJson } from './selection'

/** Ids of two coupons that can be combined, one that can't, and one that is not in the list. */
const [COMBINABLE_1, COMBINABLE_2, EXCLUSIVE, UNLISTED] = [1, 2, 3, 26]
const coupons = [
  { id: COMBINABLE_1, useNumber: true },
  { id: COMBINABLE_2, useNumber: true },
  { id: EXCLUSIVE },
]

test.each<[string, chosenIds: number[], tappedId: number, expectedIds: number[], markedIds?: number[]]>([
  ['chooses it if no coupon is chosen yet', [], COMBINABLE_1, [COMBINABLE_1]],
  ['removes it if it is already chosen', [COMBINABLE_1], COMBINABLE_1, []],
  [
    'removes it and keeps the others, even if it cannot be combined',
    [EXCLUSIVE, COMBINABLE_1],
    EXCLUSIVE,
    [COMBINABLE_1],
  ],
  [
    'chooses it in addition to the chosen coupon if both can be combined',
    [COMBINABLE_1],
    COMBINABLE_2,
    [COMBINABLE_1, COMBINABLE_2],
  ],
  [
    'replaces all chosen coupons if it cannot be combined with others',
    [COMBINABLE_1, COMBINABLE_2],
    EXCLUSIVE,
    [EXCLUSIVE],
  ],
  [
    'chooses it in addition if it can be combined, even if the already chosen coupon cannot',
    [EXCLUSIVE],
    COMBINABLE_1,
    [EXCLUSIVE, COMBINABLE_1],
  ],
  [
    'keeps chosen coupons that the list does not show',
    [COMBINABLE_1, UNLISTED],
    COMBINABLE_2,
    [COMBINABLE_1, UNLISTED, COMBINABLE_2],
  ],
  ['removes it if the server has already applied it to the order', [], EXCLUSIVE, [], [EXCLUSIVE]],
  [
    'chooses it in addition to the coupon that the server has already applied to the order',
    [],
    COMBINABLE_2,
    [COMBINABLE_1, COMBINABLE_2],
    [COMBINABLE_1],
  ],
])('a tap on a coupon %s', (_, chosenIds, tappedId, expectedIds, markedIds = chosenIds) => {
  expect(toggleCoupon(coupons, markedIds, chosenIds, tappedId)).toEqual(expectedIds)
})

test.each([
  ['reads several coupon ids', '[5,7]', [5, 7]],
  ['reads no coupon ids if all coupons were declined', '-1', []],
  ['ignores -1 (no coupon) in a list of coupon ids', '[-1]', []],
  ['ignores 0 (the server chooses) in a list of coupon ids', '[0]', []],
  ['reads no coupon ids if the server chooses the coupon', '0', []],
  ['reads no coupon ids from invalid JSON', '[5', []],
  ['reads no coupon ids if the query parameter is missing', undefined, []],
])('coupon choice in the query: %s', (_, queryValue, ids) =>
  expect(toChosenIds(parseJson(queryValue))).toEqual(ids),
)
