import { expect, test, vi } from 'vitest'
import { activityTexts } from '@/lang/activityTexts'
import {
  groupByDay,
  toFavoriteOrViewedProductView,
  openFavoriteOrViewedProduct,
  type FavoriteOrViewedProduct,
} from './history'
import { rememberBids } from './latestBids'

vi.mock('@dcloudio/uni-app')

const createRow = (changedFields: Partial<FavoriteOrViewedProduct>) =>
  ({
    id: 7,
    goodsId: 10,
    saleType: 0,
    tradingPlatform: 0,
    retailPrice: 1234,
    ...changedFields,
  }) as FavoriteOrViewedProduct

test('browsing history: groups products of the same day only if they are consecutive', () => {
  const addTimes = [
    '2026-05-02 09:00:00',
    '2026-05-01 21:00:00',
    '2026-05-01 20:00:00',
    '2026-05-02 08:00:00',
  ]
  const days = groupByDay(addTimes.map((addTime, id) => createRow({ id, addTime })))
  expect(days.map(({ title, rows }) => [title, ...rows.map(({ id }) => id)])).toEqual([
    ['2026-05-02', 0],
    ['2026-05-01', 1, 2],
    ['2026-05-02', 3],
  ])
})

test('browsing history: lists a product once if two pages contain it', () => {
  const days = groupByDay([1, 2, 2, 3].map((id) => createRow({ id, addTime: '2026-05-02 09:00:00' })))
  expect(days[0].rows.map(({ id }) => id)).toEqual([1, 2, 3])
})

const now = new Date(2026, 4, 1, 20).getTime()
const pastTime = '2026-05-01 19:59:59'
const futureTime = '2026-05-01 20:00:01'
const lotFields = { saleType: 1, startingPrice: 100, bidPrice: 250 } as const

test.each<[string, Partial<FavoriteOrViewedProduct>, object]>([
  ['the fixed price', {}, { currencySign: '￥', amount: '1,234' }],
  [
    'the highest bid of a lot',
    { ...lotFields, bidCount: 3, endTime: futureTime },
    { currencySign: '￥', amount: '250', bidCountText: '出价3次' },
  ],
  [
    'the starting price of a lot without bids',
    { ...lotFields, bidCount: 0, endTime: futureTime },
    { currencySign: '￥', amount: '100' },
  ],
  ['that a lot has ended', { ...lotFields, bidCount: 3, endTime: pastTime }, { endedText: '拍卖已截止' }],
  [
    'the points for each share of a group buy',
    { saleType: 2, pointsPrice: 80, eTime: futureTime },
    { amount: '80', unit: '积分 /张' },
  ],
  [
    'that a group buy has ended',
    { saleType: 2, pointsPrice: 80, eTime: pastTime },
    { endedText: '合买已结束' },
  ],
  ['a price in points', { saleType: 3 }, { amount: '1,234', unit: '积分' }],
])('browsing history: shows %s', (_, changedFields, view) => {
  expect(
    toFavoriteOrViewedProductView(createRow(changedFields), now, activityTexts.zh, 'biddingClosed'),
  ).toEqual(view)
})

test('browsing history: shows the bid that the user has seen on the page of the lot', () => {
  const lot = createRow({ goodsId: 11, saleType: 1, bidPrice: 1500, bidCount: 2 })
  rememberBids(lot.goodsId, { bidPrice: 1600, bidCount: 3 })
  expect(toFavoriteOrViewedProductView(lot, now, activityTexts.zh, 'biddingClosed')).toMatchObject({
    amount: '1,600',
    bidCountText: '出价3次',
  })
})

test.each<[title: string, changedFields: Partial<FavoriteOrViewedProduct>, url?: string]>([
  ['opens the page of a lot', { saleType: 1 }, '/pages/auction/auction?id=10'],
  [
    'opens a product of the modern mall in that mall',
    { tradingPlatform: 4 },
    '/modernArt/pages/goods/goods?id=10',
  ],
  ['opens nothing if the mall has no product pages', { tradingPlatform: 1 }],
  [
    'opens a points product on the page that all malls share',
    { saleType: 3, tradingPlatform: 1 },
    '/pointsRedemption/pages/points/points?id=10',
  ],
  [
    'opens the digital mall for a digital collectible',
    { saleType: 4 },
    '/zefDANFT/pages/zefDA-NFT/zefDA-NFT',
  ],
])('browsing history: %s', (_, changedFields, url) => {
  const navigateTo = vi.fn()
  Object.assign(uni, { navigateTo })
  openFavoriteOrViewedProduct(createRow(changedFields))
  expect(navigateTo.mock.calls.map(([options]) => options.url)).toEqual(url ? [url] : [])
})
