import { describe, expect, test, vi } from 'vitest'
import { globalData } from './globalData'
import { onAppShow } from './lifecycle'
import { pageMethods } from './pageMixin'
import { routes, type RouteRecord } from './routes'
import { startPrizeSmsCountdown } from './smsCountdown'

test('at least 272 pages have a route, and 4 of them are tabs', () => {
  const routeRecords = Object.values<RouteRecord>(routes)
  const countRoutesWith = (option: keyof RouteRecord) =>
    routeRecords.filter((routeRecord) => routeRecord[option]).length
  expect(routeRecords.length).toBeGreaterThanOrEqual(272)
  // `hasOwnBar` also counts the update pop-up, although it has no navigation bar at all
  expect([
    countRoutesWith('hasOwnBar'),
    countRoutesWith('isTab'),
    countRoutesWith('exitsOnBack'),
    countRoutesWith('wasNative'),
  ]).toEqual([74, 4, 5, 4])
  expect(Object.keys(routes)[0]).toBe('/pages/guide/guide')
})

test('setData assigns values at nested paths and creates missing objects', () => {
  const page: Record<string, unknown> = { order: { unpaid: 1, paid: 2 }, catalog: [{ id: 1 }] }
  pageMethods.setData.call(page, {
    'order.unpaid': 5,
    'catalog[0].iconUrl': 'a',
    'list[1].x.y': 3,
    plain: true,
  })
  expect(page).toEqual({
    order: { unpaid: 5, paid: 2 },
    catalog: [{ id: 1, iconUrl: 'a' }],
    list: [undefined, { x: { y: 3 } }],
    plain: true,
  })
})

test('unescapeHtml decodes each HTML entity only once and keeps unknown entities', () => {
  expect(pageMethods.unescapeHtml('&lt;p&gt;a&nbsp;&amp;lt;&#39;&#x4e2d;&foo;')).toBe(
    "<p>a\u00a0&lt;'中&foo;",
  )
})

test('restarts the countdown when the user requests a second SMS code', () => {
  vi.useFakeTimers()
  startPrizeSmsCountdown(60)
  vi.advanceTimersByTime(3000)
  startPrizeSmsCountdown(60)
  vi.advanceTimersByTime(10_000)
  expect(globalData.countdown).toBe(50)
  vi.advanceTimersByTime(100_000)
  expect(globalData.countdown).toBe(0)
  vi.useRealTimers()
})

describe('onAppShow', () => {
  const DAY = 86_400_000
  test.each([
    ['stores the time of the first visit', '', true],
    ['updates the time of the last visit if it was at most seven days ago', 7 * DAY, true],
    [
      'does not update the time of the last visit after an absence of more than seven days',
      7 * DAY + 1,
      false,
    ],
  ])('%s', (_, msSinceLastVisit, isVisitTimeUpdated) => {
    vi.useFakeTimers({ now: 1e12 })
    Object.assign(uni, {
      getNetworkType: vi.fn(),
      onNetworkStatusChange: vi.fn(),
      offNetworkStatusChange: vi.fn(),
    })
    const lastVisitTime = msSinceLastVisit === '' ? '' : Date.now() - Number(msSinceLastVisit)
    uni.setStorageSync('loginTime', lastVisitTime)
    onAppShow()
    expect(uni.getStorageSync('loginTime')).toBe(isVisitTimeUpdated ? Date.now() : lastVisitTime)
    vi.useRealTimers()
  })
})
