import { expect, test, vi } from 'vitest'
import { tabBarStyles, getTabs, openTab, findTabIndex, storeTabs, type TabBarVariant } from './tabs'

test('getTabs returns the built-in tabs of a mall if none are stored on the phone', () => {
  expect(getTabs(1)).toHaveLength(5)
  storeTabs()
  expect(getTabs('1').map(({ text }) => text)).toEqual(['文创', '分类', '拍卖', '购物车', '我的'])
  expect(getTabs('')).toEqual([])
})

test.each<[title: string, TabBarVariant, number, number | undefined, number, string | undefined]>([
  ['does not reopen the selected tab of the cultural-creative mall', 'creative', 1, 1, 1, undefined],
  [
    'closes all pages and opens the tapped tab in the cultural-creative mall',
    'creative',
    1,
    undefined,
    0,
    'reLaunch /culCreation/pages/index/index?type=0',
  ],
  [
    'closes all pages and opens the tapped tab in the modern-art mall',
    'modern',
    2,
    1,
    2,
    'reLaunch /modernArt/pages/cart/cart?type=2',
  ],
  ['does not reopen the selected tab of the collector-card section', 'cards', 0, 0, 0, undefined],
  [
    'opens the second tab of the collector-card section on top of the current page',
    'cards',
    0,
    0,
    1,
    'navigateTo /ancientArt/pages/catalog/catalog?type=1',
  ],
  [
    'adds the URL parameter `module` when it opens the third tab of the collector-card section',
    'cards',
    0,
    0,
    2,
    'navigateTo /ancientArt/pages/cart/cart?module=ZefDANFT&type=2',
  ],
  [
    'replaces the current page with the fourth tab of the collector-card section',
    'cards',
    0,
    0,
    3,
    'redirectTo /ancientArt/pages/center/center?type=3',
  ],
  [
    'switches from the collector-card section to a tab of the main mall',
    'cards',
    4,
    0,
    1,
    'switchTab /pages/cart/cart',
  ],
  [
    'reopens the selected tab of the ancient-art mall',
    'ancient',
    0,
    0,
    0,
    'reLaunch /ancientArt/pages/index/index',
  ],
  [
    'closes all pages and opens the tapped tab in the digital mall',
    'digital',
    3,
    2,
    1,
    'reLaunch /zefDANFT/pages/center/center',
  ],
])('openTab %s', (_, tabBarVariant, mall, selectedIndex, tappedIndex, expectedNavigation) => {
  let navigation: string | undefined
  for (const method of ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'])
    Object.assign(uni, { [method]: vi.fn(({ url }: { url: string }) => (navigation = `${method} ${url}`)) })
  storeTabs()
  openTab(tabBarStyles[tabBarVariant], getTabs(mall)[tappedIndex], tappedIndex, selectedIndex)
  expect(navigation).toBe(expectedNavigation)
})

test('openTab selects the tapped tab in the ancient-art mall', () => {
  uni.reLaunch = vi.fn()
  storeTabs()
  expect(openTab(tabBarStyles.ancient, getTabs(0)[0], 0, 2)).toBe(0)
})

test.each([
  ['finds the cart tab of the mall to which the cart page belongs', 2, 'modernArt/pages/cart/cart', 2, 2],
  [
    'finds the cart tab of the main mall even on the cart page of the modern-art mall',
    4,
    'modernArt/pages/cart/cart',
    2,
    1,
  ],
  [
    'finds the cart tab of the main mall even on the cart page of the cultural-creative mall',
    4,
    'culCreation/pages/cart/cart',
    3,
    1,
  ],
  ['returns the default index if the mall has no cart tab', 3, 'culCreation/pages/cart/cart', 3, 3],
  [
    'returns the default index for a page other than cart and user center',
    1,
    'culCreation/pages/goodsType/goodsType',
    1,
    1,
  ],
])('findTabIndex %s', (_, mall, route, defaultIndex, tabIndex) => {
  storeTabs()
  expect(findTabIndex(getTabs(mall), route, defaultIndex)).toBe(tabIndex)
})
