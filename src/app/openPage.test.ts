import { expect, test, vi } from 'vitest'
import { decodeQuery, openLink, openPage } from './openPage'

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
