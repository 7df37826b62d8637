import { describe, expect, test, vi } from 'vitest'
import { globalData } from './globalData'
import { onAppShow } from './lifecycle'
import { pageMethods } from './pageMixin'
import { routes, type RouteRecord } from './routes'
import { $countdown } from './smsCountdown'

test('the registry holds every page with its marks', () => {
  const records = Object.values<RouteRecord>(routes)
  const count = (mark: keyof RouteRecord) => records.filter((record) => record[mark]).length
  expect(records).toHaveLength(272)
  // the pop-up of the updates draws no bar either
  expect([count('custom'), count('tab'), count('root'), count('native')]).toEqual([74, 4, 5, 4])
  expect(Object.keys(routes)[0]).toBe('/pages/guide/guide')
})

test('setData assigns at paths and makes what is missing on the way', () => {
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

test('escaped server HTML comes back, unknown entities stay', () => {
  expect(pageMethods.escape2Html('&lt;p&gt;a&nbsp;&amp;lt;&#39;&#x4e2d;&foo;')).toBe("<p>a\u00a0&lt;'中&foo;")
})

test('a second wait for an SMS code replaces the first', () => {
  vi.useFakeTimers()
  $countdown(60)
  vi.advanceTimersByTime(3000)
  $countdown(60)
  vi.advanceTimersByTime(10_000)
  expect(globalData.countdown).toBe(50)
  vi.advanceTimersByTime(100_000)
  expect(globalData.countdown).toBe(0)
  vi.useRealTimers()
})

describe('coming to the foreground', () => {
  const DAY = 86_400_000
  test.each([
    ['the first time', '', true],
    ['after exactly seven days', 7 * DAY, true],
    ['after longer', 7 * DAY + 1, false],
  ])('%s', (_, age, moves) => {
    vi.useFakeTimers({ now: 1e12 })
    Object.assign(uni, {
      getNetworkType: vi.fn(),
      onNetworkStatusChange: vi.fn(),
      offNetworkStatusChange: vi.fn(),
    })
    const last = age === '' ? '' : Date.now() - Number(age)
    uni.setStorageSync('loginTime', last)
    onAppShow()
    expect(uni.getStorageSync('loginTime')).toBe(moves ? Date.now() : last)
    vi.useRealTimers()
  })
})
