import { expect, test } from 'vitest'
import { allocateShares } from './allocation'

test.each([
  ['enough for all', [3, 5], 10, [3, 5]],
  ['exactly enough', [3, 7], 10, [3, 7]],
  ['shares without a rest', [10, 20, 30], 30, [5, 10, 15]],
  ['a rest for the largest remainder', [1, 2, 4], 5, [1, 1, 3]],
  ['a rest for the earlier of equals', [1, 1, 1], 2, [1, 1, 0]],
  ['nobody', [], 5, []],
])('sheets are allotted: %s', (_, counts, sheets, won) => {
  expect(allocateShares(counts, sheets)).toEqual(won)
})
