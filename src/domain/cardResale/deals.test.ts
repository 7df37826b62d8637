import { expect, test, vi } from 'vitest'
import { toWinningBids } from './deals'
import type { AuctionDeal } from './records'

// the fee for 0.3 yuan is 0
test.each([
  ['with the fee', 0.3, 101, 202],
  ['without the fee', 0.3, 100, 200],
])('returns winning bids without the fee if the server sends prices %s', async (_, ...pricesFromServer) => {
  uni.request = vi.fn(({ success }) =>
    success({ statusCode: 200, data: { errno: 0, data: { info: { bidPrice: 100 } } } }),
  ) as unknown as typeof uni.request
  expect(await toWinningBids(pricesFromServer.map((bidPrice) => ({ bidPrice }) as AuctionDeal))).toEqual([
    0.3, 100, 200,
  ])
})
