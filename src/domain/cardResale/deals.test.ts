import { expect, test, vi } from 'vitest'
import { createDealLoader, toWinningBids } from './deals'
import { DealRole, type AuctionDeal } from './records'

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

test('loads a page of auctioned cards again if the request for their fees has failed', async () => {
  let isOffline = false
  uni.request = vi.fn(({ url, data, success, fail }) => {
    if (url.includes('cardAuction/detail'))
      return isOffline
        ? fail({ errMsg: 'request:fail' })
        : success({ statusCode: 200, data: { errno: 0, data: { info: {} } } })
    const auction = Array.from({ length: 10 }, (_, index) => ({
      id: data.page * 100 + index,
      bidPrice: 50,
      orderTime: '2026-12-01 10:00:00',
    }))
    success({ statusCode: 200, data: { errno: 0, data: { reserve: [], auction } } })
  }) as unknown as typeof uni.request
  const loadPage = createDealLoader()
  const query = { transfer: DealRole.buyer, isAuction: true }
  await loadPage(query, 1)
  isOffline = true
  await expect(loadPage(query, 2)).rejects.toBeDefined()
  isOffline = false
  expect((await loadPage(query, 2)).rows).toHaveLength(10)
})
