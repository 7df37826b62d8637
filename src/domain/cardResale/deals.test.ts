import { expect, test, vi } from 'vitest'
import { toWinningBids } from './deals'
import type { AuctionDeal } from './records'

test.each([
  ['include the fee', 101, 202],
  ['exclude the fee', 100, 200],
])('calculates the winning bids if the prices from the server %s', async (_, ...prices) => {
  uni.request = vi.fn(({ success }) =>
    success({ statusCode: 200, data: { errno: 0, data: { info: { bidPrice: 100 } } } }),
  ) as unknown as typeof uni.request
  expect(await toWinningBids(prices.map((bidPrice) => ({ bidPrice }) as AuctionDeal))).toEqual([100, 200])
})
