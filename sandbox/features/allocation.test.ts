import { expect, test } from 'vitest'
import { allocateShares } from './allocation'

test.each([
  ['all requested shares if there are enough', [3, 5], 10, [3, 5]],
  ['all requested shares if there are exactly enough', [3, 7], 10, [3, 7]],
  ['proportional shares if there are too few', [10, 20, 30], 30, [5, 10, 15]],
  ['a share left after rounding to the application with the largest remainder', [1, 2, 4], 5, [1, 1, 3]],
  ['shares left after rounding to the earliest of equal applications', [1, 1, 1], 2, [1, 1, 0]],
  ['nothing if there are no applications', [], 5, []],
])('allocates the shares of a group buy: %s', (_, counts, shareCount, allocated) => {
  expect(allocateShares(counts, shareCount)).toEqual(allocated)
})
