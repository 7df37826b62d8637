import { expect, test } from 'vitest'
import { shouldShowAgain, applyOutbid } from './notices'

test.each([
  ['is not shown again for the same ids in another order', [5, 7], [7, 5], false],
  ['is not shown again if no ids are left', [5], [], false],
  ['is shown again if there is an additional id', [5], [5, 7], true],
  ['is shown again if the id is different', [5], [7], true],
  ['is shown if there is an id for the first time', [], [5], true],
])('a dialog %s', (_, shownIds, currentIds, isExpected) => {
  expect(shouldShowAgain(shownIds, currentIds)).toBe(isExpected)
})

test('applyOutbid keeps one entry with the latest price for each lot', () => {
  const entries = [{ goodsId: 1, currentPrice: 10 }]
  expect(applyOutbid(entries, { goodsId: 1, currentPrice: 20 })).toEqual([{ goodsId: 1, currentPrice: 20 }])
  expect(applyOutbid(entries, { goodsId: 2, currentPrice: 5 })).toHaveLength(2)
})
