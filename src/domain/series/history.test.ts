import { expect, test } from 'vitest'
import { historyOf, lastPrice } from './history'
import { saleState } from './sale'

const line = (type: string) =>
  JSON.stringify({ time: '2026-05-01 20:00:00', content: { type, user: '听松客' } })
const copy = (...contents: string[]) => ({
  blockInfo: { data: contents.map((chainContent) => ({ chainContent })) },
})

test('tells the holders without the issue and without what cannot be read', () => {
  const rows = historyOf(
    copy(line('转赠'), line('购买/n￥35'), 'not JSON', line('购买/n￥20'), line('发行/n￥20')),
  )
  expect(rows.map(({ action, price }) => action + price)).toEqual(['转赠', '购买￥35', '购买￥20'])
  expect(lastPrice(rows)).toBe(35)
  expect(lastPrice(historyOf({ blockInfo: null }))).toBe(0)
})

const START = '2026-05-01 20:00:00'
const start = new Date(2026, 4, 1, 20).getTime()
test.each([
  [START, 3, start + 999, 'waiting'],
  [START, 3, start + 1000, 'open'],
  [START, 0, start + 1000, 'soldOut'],
  [null, 3, 0, 'open'],
])('a sale from %s with %s left stands at %s: %s', (time, left, now, state) => {
  expect(saleState(time, left, now)).toBe(state)
})
