import { afterEach, expect, test, vi } from 'vitest'
import { decodeQuery, openLink, openPage } from './openPage'

const host = vi.hoisted(() => ({ isBrowser: true, getLocalHost: () => '' }))
vi.mock('@/platform/host', () => host)

afterEach(() => {
  host.isBrowser = true
  vi.useRealTimers()
})

const navigationMethods = ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'] as const

test.each<[string, () => void, string]>([
  [
    'openPage encodes query values and omits undefined ones',
    () => openPage('/pages/search/search', { word: 'a&b=松', page: 0, none: undefined }),
    'navigateTo /pages/search/search?word=a%26b%3D%E6%9D%BE&page=0',
  ],
  [
    'openPage(…, "replace") leaves no way back to the current page',
    () => openPage('/pages/goods/goods', {}, 'replace'),
    'redirectTo /pages/goods/goods',
  ],
  [
    'openPage drops the query of a tab page, because `switchTab` does not accept one',
    () => openPage('/pages/cart/cart', { type: 1 }),
    'switchTab /pages/cart/cart',
  ],
  [
    'openPage(…, "relaunch") opens a tab page with its query',
    () => openPage('/pages/cart/cart', { type: 1 }, 'relaunch'),
    'reLaunch /pages/cart/cart?type=1',
  ],
  [
    'openLink accepts a link without a leading slash',
    () => openLink('pages/goods/goods?id=1'),
    'navigateTo /pages/goods/goods?id=1',
  ],
  ['openLink ignores an empty link', () => openLink(''), ''],
])('%s', (_, openTarget, expectedAction) => {
  let lastAction = ''
  for (const method of navigationMethods)
    Object.assign(uni, { [method]: ({ url }: { url: string }) => (lastAction = `${method} ${url}`) })
  vi.mocked(uni.showToast).mockImplementation((options) => (lastAction = options?.title ?? '') as never)
  openTarget()
  expect(lastAction).toBe(expectedAction)
})

test('decodeQuery keeps a value that is not validly encoded, such as "100%"', () => {
  const query = { word: 'a%26b%3D%E6%9D%BE', rate: '100%', none: null }
  decodeQuery(query)
  expect(query).toEqual({ word: 'a&b=松', rate: '100%', none: null })
})

test('openPage opens a page once if a phone reports the second tap when the page is already open', () => {
  vi.useFakeTimers()
  host.isBrowser = false
  const openedUrls: string[] = []
  const navigateTo = ({ url, complete }: { url: string; complete(): void }) => {
    openedUrls.push(url)
    complete()
  }
  Object.assign(uni, { navigateTo })
  const openProduct = () => openPage('/pages/goods/goods')
  openProduct()
  openProduct()
  expect(openedUrls).toHaveLength(1)
  vi.advanceTimersByTime(1000)
  openProduct()
  expect(openedUrls).toHaveLength(2)
})

test('openPage opens a page later if the framework has dropped the first request', () => {
  vi.useFakeTimers()
  host.isBrowser = false
  const navigateTo = vi.fn()
  Object.assign(uni, { navigateTo })
  openPage('/pages/search/search')
  vi.advanceTimersByTime(2000)
  openPage('/pages/search/search')
  expect(navigateTo).toHaveBeenCalledTimes(2)
})
