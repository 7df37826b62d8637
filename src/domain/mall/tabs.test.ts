import { expect, test, vi } from 'vitest'
import { looks, navList, openTab, placeOf, storeNavLists, type Section } from './tabs'

test('a mall has its tabs, whether or not the home tab has been seen', () => {
  expect(navList(1)).toHaveLength(5)
  storeNavLists()
  expect(navList('1').map(({ text }) => text)).toEqual(['文创', '分类', '拍卖', '购物车', '我的'])
  expect(navList('')).toEqual([])
})

test.each<[Section, number, number | undefined, number, string | undefined]>([
  ['creative', 1, 1, 1, undefined],
  ['creative', 1, undefined, 0, 'reLaunch /culCreation/pages/index/index?type=0'],
  ['modern', 2, 1, 2, 'reLaunch /modernArt/pages/cart/cart?type=2'],
  ['cards', 0, 0, 0, undefined],
  ['cards', 0, 0, 1, 'navigateTo /ancientArt/pages/catalog/catalog?type=1'],
  ['cards', 0, 0, 2, 'navigateTo /ancientArt/pages/cart/cart?module=ZefDANFT&type=2'],
  ['cards', 0, 0, 3, 'redirectTo /ancientArt/pages/center/center?type=3'],
  ['cards', 4, 0, 1, 'switchTab /pages/cart/cart'],
  ['ancient', 0, 0, 0, 'reLaunch /ancientArt/pages/index/index'],
  ['digital', 3, 2, 1, 'reLaunch /zefDANFT/pages/center/center'],
])('%s bar of mall %s with tab %s selected: a tap on %s', (section, mall, selected, index, expected) => {
  let opened: string | undefined
  for (const way of ['navigateTo', 'redirectTo', 'reLaunch', 'switchTab'])
    Object.assign(uni, { [way]: vi.fn(({ url }: { url: string }) => (opened = `${way} ${url}`)) })
  storeNavLists()
  openTab(looks[section], navList(mall)[index], index, selected)
  expect(opened).toBe(expected)
})

test('a bar that stays on screen selects the tapped tab', () => {
  uni.reLaunch = vi.fn()
  storeNavLists()
  expect(openTab(looks.ancient, navList(0)[0], 0, 2)).toBe(0)
})

test.each([
  [2, 'modernArt/pages/cart/cart', 2, 2],
  [4, 'modernArt/pages/cart/cart', 2, 1],
  [4, 'culCreation/pages/cart/cart', 3, 1],
  [3, 'culCreation/pages/cart/cart', 3, 3],
  [1, 'culCreation/pages/goodsType/goodsType', 1, 1],
])('in the bar of mall %s the page %s, given at %s, stands at %s', (mall, route, given, place) => {
  storeNavLists()
  expect(placeOf(navList(mall), route, given)).toBe(place)
})
