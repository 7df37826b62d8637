import { expect, test } from 'vitest'
import { isNews, withNotice } from './notices'

test.each([
  ['the same in another order', [5, 7], [7, 5], false],
  ['nothing any more', [5], [], false],
  ['one more', [5], [5, 7], true],
  ['another one', [5], [7], true],
  ['the first one', [], [5], true],
])('a notice is raised anew for changed sets only: %s', (_, shown, current, news) => {
  expect(isNews(shown, current)).toBe(news)
})

test('a notice changes the price of a known lot and adds an unknown one', () => {
  const entries = [{ goodsId: 1, currentPrice: 10 }]
  expect(withNotice(entries, { goodsId: 1, currentPrice: 20 })).toEqual([{ goodsId: 1, currentPrice: 20 }])
  expect(withNotice(entries, { goodsId: 2, currentPrice: 5 })).toHaveLength(2)
})
