import { expect, test } from 'vitest'
import { allocateShares } from './allocation'

test.each([
  ['gives all applicants what they requested if there are enough shares', [3, 5], 10, [3, 5]],
  ['gives all applicants what they requested if there are exactly enough shares', [3, 7], 10, [3, 7]],
  ['halves all requests if there are half as many shares as requested', [10, 20, 30], 30, [5, 10, 15]],
  [
    'gives a share that is left after rounding to the applicant who lost most by rounding',
    [1, 2, 4],
    5,
    [1, 1, 3],
  ],
  ['prefers earlier applicants if the requests are equal', [1, 1, 1], 2, [1, 1, 0]],
  ['returns an empty list if nobody has applied', [], 5, []],
])('allocateShares %s', (_, requestedCounts, shareCount, allocatedCounts) => {
  expect(allocateShares(requestedCounts, shareCount)).toEqual(allocatedCounts)
})
