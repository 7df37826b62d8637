import { expect, test, vi } from 'vitest'
import { toWinningBids } from './deals'
import type { AuctionDeal } from './records'

test.each([
  ['include it', 101, 202],
  ['exclude it', 100, 200],
])('calculates winning bids without the fee if the prices from the server %s', async (_, ...prices) => {
  uni.request = vi.fn(({ success }) =>
    success({ statusCode: 200, data: { errno: 0, data: { info: { bidPrice: 100 } } } }),
  ) as unknown as typeof uni.request
  expect(await toWinningBids(prices.map((bidPrice) => ({ bidPrice }) as AuctionDeal))).toEqual([100, 200])
})
