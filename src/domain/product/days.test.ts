import { expect, test, vi } from 'vitest'
import { joinInfo } from '@/lang/joinInfo'
import { byDay, toHistoryView, openHistoryRow, type HistoryRow } from './history'

vi.mock('@dcloudio/uni-app')

const row = (more: Partial<HistoryRow>) =>
  ({ id: 7, goodsId: 10, saleType: 0, tradingPlatform: 0, retailPrice: 1234, ...more }) as HistoryRow

test('rows stand under their days in the order that they came', () => {
  const rows = ['2026-05-02 09:00:00', '2026-05-01 21:00:00', '2026-05-01 20:00:00', '2026-05-02 08:00:00']
  const days = byDay(rows.map((addTime, id) => row({ id, addTime })))
  expect(days.map(({ title, details }) => [title, ...details.map(({ id }) => id)])).toEqual([
    ['2026-05-02', 0],
    ['2026-05-01', 1, 2],
    ['2026-05-02', 3],
  ])
})

const opened = new Date(2026, 4, 1, 20).getTime()
const before = '2026-05-01 19:59:59'
const after = '2026-05-01 20:00:01'
const lot = { saleType: 1, startingPrice: 100, bidPrice: 250 } as const

test.each<[string, Partial<HistoryRow>, object]>([
  ['fixed', {}, { sign: '￥', amount: '1,234' }],
  ['lot with bids', { ...lot, bidCount: 3, endTime: after }, { sign: '￥', amount: '250', bids: '出价3次' }],
  ['lot without', { ...lot, bidCount: 0, endTime: after }, { sign: '￥', amount: '100' }],
  ['lot that is over', { ...lot, bidCount: 3, endTime: before }, { ended: '拍卖已截止' }],
  ['group buy', { saleType: 2, pointsPrice: 80, eTime: after }, { amount: '80', unit: '积分 /张' }],
  ['group buy that is over', { saleType: 2, pointsPrice: 80, eTime: before }, { ended: '合买已结束' }],
  ['points', { saleType: 3 }, { amount: '1,234', unit: '积分' }],
])('the card of a %s goods', (_, more, face) => {
  expect(toHistoryView(row(more), opened, joinInfo.zh, 'auctionclosed')).toEqual(face)
})

test.each<[Partial<HistoryRow>, string | undefined]>([
  [{ saleType: 1 }, '/pages/auction/auction?id=10'],
  [{ tradingPlatform: 4 }, '/modernArt/pages/goods/goods?id=10'],
  [{ tradingPlatform: 1 }, undefined],
  [{ saleType: 3, tradingPlatform: 1 }, '/pointsRedemption/pages/points/points?id=10'],
  [{ saleType: 4 }, '/zefDANFT/pages/zefDA-NFT/zefDA-NFT'],
])('%j opens %s', (more, url) => {
  const navigateTo = vi.fn()
  Object.assign(uni, { navigateTo })
  openHistoryRow(row(more))
  expect(navigateTo.mock.calls.map(([options]) => options.url)).toEqual(url ? [url] : [])
})
