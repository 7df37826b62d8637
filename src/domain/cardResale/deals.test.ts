import { expect, test, vi } from 'vitest'
import { bidsOf } from './deals'
import type { AuctionDeal } from './records'

test.each([
  ['with the platform’s share', 101, 202],
  ['without', 100, 200],
])('the prices of won cards are told %s', async (_, ...prices) => {
  uni.request = vi.fn(({ success }) =>
    success({ statusCode: 200, data: { errno: 0, data: { info: { bidPrice: 100 } } } }),
  ) as unknown as typeof uni.request
  expect(await bidsOf(prices.map((bidPrice) => ({ bidPrice }) as AuctionDeal))).toEqual([100, 200])
})
