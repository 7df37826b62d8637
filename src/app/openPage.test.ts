import { expect, test, vi } from 'vitest'
import { decodeQuery, openLink, openPage } from './openPage'

const ways = ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'] as const

test.each<[string, () => void, string]>([
  [
    'encodes what it hands over and leaves out what is not set',
    () => openPage('/pages/search/search', { word: 'a&b=松', page: 0, none: undefined }),
    'navigateTo /pages/search/search?word=a%26b%3D%E6%9D%BE&page=0',
  ],
  ['replaces the page', () => openPage('/pages/goods/goods', {}, 'replace'), 'redirectTo /pages/goods/goods'],
  ['switches to a tab', () => openPage('/pages/cart/cart', { type: 1 }), 'switchTab /pages/cart/cart'],
  [
    'starts anew at a tab',
    () => openPage('/pages/cart/cart', { type: 1 }, 'relaunch'),
    'reLaunch /pages/cart/cart?type=1',
  ],
  ['takes a link as it is', () => openLink('pages/goods/goods?id=1'), 'navigateTo /pages/goods/goods?id=1'],
  ['opens nothing without a link', () => openLink(''), ''],
])('%s', (_, open, expected) => {
  let result = ''
  for (const way of ways)
    Object.assign(uni, { [way]: ({ url }: { url: string }) => (result = `${way} ${url}`) })
  vi.mocked(uni.showToast).mockImplementation((options) => (result = options?.title ?? '') as never)
  open()
  expect(result).toBe(expected)
})

test('a page gets the values that were handed over, and a link of others as it is', () => {
  const query = { word: 'a%26b%3D%E6%9D%BE', rate: '100%', none: null }
  decodeQuery(query)
  expect(query).toEqual({ word: 'a&b=松', rate: '100%', none: null })
})
