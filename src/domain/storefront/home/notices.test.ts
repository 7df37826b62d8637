import { expect, test } from 'vitest'
import { shouldShowAgain, applyOutbid } from './notices'

test.each([
  ['is false for the same ids in another order', [5, 7], [7, 5], false],
  ['is false if no ids are left', [5], [], false],
  ['is true for an additional id', [5], [5, 7], true],
  ['is true for a different id', [5], [7], true],
  ['is true for the first id', [], [5], true],
])('shouldShowAgain %s', (_, shownIds, currentIds, isExpected) => {
  expect(shouldShowAgain(shownIds, currentIds)).toBe(isExpected)
})

test('applyOutbid updates the price of a known lot and adds an unknown one', () => {
  const entries = [{ goodsId: 1, currentPrice: 10 }]
  expect(applyOutbid(entries, { goodsId: 1, currentPrice: 20 })).toEqual([{ goodsId: 1, currentPrice: 20 }])
  expect(applyOutbid(entries, { goodsId: 2, currentPrice: 5 })).toHaveLength(2)
})
