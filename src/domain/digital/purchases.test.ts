import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { apiTable } from '@/utils/apiTable'
import { DigitalTab, loadDigitalPurchases } from './purchases'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('lists the newest card first, without the prices of won auctions if these are unknown', async () => {
  const reserve = [{ name: 'bought', price: 100, number: 1, createTime: '2026-05-01 20:00:00' }]
  const auction = [{ goodsName: 'won', bidPrice: 200, orderTime: '2026-05-02 20:00:00' }]
  uni.request = vi.fn(({ url, success, fail }) => {
    if (url === apiTable.getSaleRecord)
      success({ statusCode: 200, data: { errno: 0, data: { reserve, auction } } })
    else fail({ errMsg: 'request:fail' })
  }) as never
  const purchases = loadDigitalPurchases({ tab: DigitalTab.cards }, 1)
  await vi.runAllTimersAsync()
  expect((await purchases).rows).toMatchObject([
    { name: 'won', price: NaN },
    { name: 'bought', price: 100 },
  ])
})
