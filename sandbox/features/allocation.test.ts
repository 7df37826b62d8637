import { expect, test } from 'vitest'
import { allocateShares } from './allocation'

test.each([
  ['all requested shares if there are enough', [3, 5], 10, [3, 5]],
  ['all requested shares if there are exactly enough', [3, 7], 10, [3, 7]],
  ['proportional shares', [10, 20, 30], 30, [5, 10, 15]],
  ['a leftover share to the largest remainder', [1, 2, 4], 5, [1, 1, 3]],
  ['a leftover share to the earlier of equal applications', [1, 1, 1], 2, [1, 1, 0]],
  ['nothing if there are no applications', [], 5, []],
])('allocates the shares of a group buy: %s', (_, counts, shareCount, allocated) => {
  expect(allocateShares(counts, shareCount)).toEqual(allocated)
})
