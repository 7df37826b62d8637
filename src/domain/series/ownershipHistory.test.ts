import { expect, test } from 'vitest'
import { toOwnershipHistory, findLastPaidPrice } from './ownershipHistory'
import { getSaleState } from './sale'

const createChainContent = (type: string) =>
  JSON.stringify({ time: '2026-05-01 20:00:00', content: { type, user: '听松客' } })
const createArtworkCopy = (...contents: string[]) => ({
  blockInfo: { data: contents.map((chainContent) => ({ chainContent })) },
})

test('the ownership history lists only sales and gifts, and skips unreadable entries', () => {
  const rows = toOwnershipHistory(
    createArtworkCopy(
      createChainContent('转赠'),
      createChainContent('购买/n￥35'),
      'not JSON',
      createChainContent('购买/n￥20'),
      createChainContent('发行/n￥20'),
    ),
  )
  expect(rows.map(({ action, price }) => action + price)).toEqual(['转赠', '购买￥35', '购买￥20'])
  expect(findLastPaidPrice(rows)).toBe(35)
  expect(findLastPaidPrice(toOwnershipHistory({ blockInfo: null }))).toBe(0)
})

const START_TIME = '2026-05-01 20:00:00'
const startMs = new Date(2026, 4, 1, 20).getTime()
test.each([
  ['is not on sale yet 999 ms after its start time', START_TIME, 3, startMs + 999, 'waiting'],
  ['goes on sale one second after its start time', START_TIME, 3, startMs + 1000, 'open'],
  ['is sold out when the last copy is sold', START_TIME, 0, startMs + 1000, 'soldOut'],
  ['is on sale if it has no start time', null, 3, 0, 'open'],
])('a series %s', (_, startTime, copiesLeft, now, saleState) => {
  expect(getSaleState(startTime, copiesLeft, now)).toBe(saleState)
})
