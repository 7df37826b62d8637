import { openLink, type PagePath } from '@/app/openPage'

/** Ids of the malls in links and in the storage key `navType`. Products use the ids of `Mall` instead. */
export const NavType = { ancient: 0, cultural: 1, modern: 2, digital: 3, main: 4 } as const
export type NavType = (typeof NavType)[keyof typeof NavType]

export interface MallTab {
  text: string
  iconPath: string
  selectedIconPath: string
  link: PagePath
}

/** Creates tabs from rows of text, icon and page. `suffixes` are the file name endings of normal and selected icons. */
const createTabs = (
  folder: string,
  suffixes: [string, string],
  rows: [string, string, PagePath][],
): MallTab[] =>
  rows.map(([text, icon, link]) => ({
    text,
    iconPath: `/${folder}/${icon}${suffixes[0]}.png`,
    selectedIconPath: `/${folder}/${icon}${suffixes[1]}.png`,
    link,
  }))

const tabsByMall: Record<NavType, MallTab[]> = {
  [NavType.ancient]: createTabs(
    'ancientArt/static/static/images',
    ['gd', '@selectedgd'],
    [
      ['古代', 'home', '/ancientArt/pages/index/index'],
      ['分类', 'category', '/ancientArt/pages/catalog/catalog'],
      ['购物车', 'cartIcon', '/ancientArt/pages/cart/cart'],
      ['我的', 'my', '/ancientArt/pages/center/center'],
    ],
  ),
  [NavType.cultural]: createTabs(
    'static/culCreation/static/images',
    ['', '-active'],
    [
      ['文创', 'home', '/culCreation/pages/index/index'],
      ['分类', 'cate', '/culCreation/pages/goodsCatalog/goodsCatalog'],
      ['拍卖', 'auction', '/culCreation/pages/aucProgame/aucProgame'],
      ['购物车', 'cart', '/culCreation/pages/cart/cart'],
      ['我的', 'my', '/culCreation/pages/center/center'],
    ],
  ),
  [NavType.modern]: createTabs(
    'static/modernArt/static/images',
    ['', '-active'],
    [
      ['现代', 'home', '/modernArt/pages/index/index'],
      ['分类', 'cate', '/modernArt/pages/catalog/catalog'],
      ['购物车', 'cart', '/modernArt/pages/cart/cart'],
      ['我的', 'my', '/modernArt/pages/center/center'],
    ],
  ),
  [NavType.digital]: createTabs(
    'zefDANFT/static/static/images',
    ['', 'active'],
    [
      ['展馆', 'zhanguan', '/quillanCollection/pages/index/index'],
      ['我的', 'user', '/zefDANFT/pages/center/center'],
    ],
  ),
  [NavType.main]: createTabs(
    'static/static/images',
    ['Icon', 'IconSe'],
    [
      ['首页', 'index', '/pages/first/first'],
      ['购物车', 'cart', '/pages/cart/cart'],
      ['我的', 'center', '/pages/center/center'],
    ],
  ),
}

/** Text colors of the tabs: the color of each mall, dark enough to be legible. */
export const tabTextColors: Record<NavType, string> = {
  [NavType.ancient]: '#98593A',
  [NavType.cultural]: '#B04C39',
  [NavType.modern]: '#876512',
  [NavType.digital]: '#356ac9',
  [NavType.main]: '#98593A',
}

export const storeTabs = () => uni.setStorageSync('navLists', tabsByMall)

/** The tabs of a mall. Prefers those in the storage, which the home page writes. */
export function getTabs(mall: string | number): MallTab[] {
  const stored: Record<string, MallTab[]> = uni.getStorageSync('navLists') || { ...tabsByMall }
  return stored[mall] ?? []
}

/** The mall whose tabs a page shows: from the link, else the page's own mall, else the user's current mall. */
export const resolveNavType = (linkValue?: string, ownMall?: number): number | string =>
  linkValue ? Number(linkValue) : (ownMall ?? uni.getStorageSync('navType'))

/**
 * The index of a page in the tab bar. All malls have a cart and a user center, but at different positions, and the page
 * may be shown with the bar of another mall. These pages are therefore found by the end of their path.
 */
export function findTabIndex(tabs: MallTab[], route: string | undefined, defaultIndex: number | undefined) {
  const pathEnd = /\/(?:cart|center)$/.exec(route ?? '')?.[0]
  const index = pathEnd ? tabs.findIndex(({ link }) => link.endsWith(pathEnd)) : -1
  return index < 0 ? defaultIndex : index
}

export type TabBarVariant = 'creative' | 'modern' | 'cards' | 'ancient' | 'digital'

interface TabBarStyle {
  /** The mall whose tabs are shown before the user has opened a mall. */
  mall: number
  bold?: boolean
  bordered?: boolean
  /** Only the page determines the selected tab. Tapping that tab does nothing. */
  isFixed?: boolean
  open(link: string, index: number): void
}

const relaunch = (link: string) => openLink(link, 'relaunch')
const relaunchWithType = (link: string, index: number) => openLink(`${link}?type=${index}`, 'relaunch')

/** The appearance of each tab bar, and how it opens a tab. */
export const tabBarStyles: Record<TabBarVariant, TabBarStyle> = {
  creative: {
    mall: NavType.cultural,
    bold: true,
    isFixed: true,
    open: relaunchWithType,
  },
  modern: {
    mall: NavType.modern,
    bold: true,
    isFixed: true,
    open: relaunchWithType,
  },
  cards: {
    mall: NavType.main,
    isFixed: true,
    open(link, index) {
      if (index === 2) openLink(`${link}?module=ZefDANFT&type=2`)
      else openLink(`${link}?type=${index}`, index === 1 ? 'push' : 'replace')
    },
  },
  ancient: { mall: NavType.ancient, open: relaunch },
  digital: { mall: NavType.digital, bordered: true, open: relaunch },
}

/** Opens the tapped tab, and returns the index of the tab that is selected afterwards. */
export function openTab({ isFixed, open }: TabBarStyle, { link }: MallTab, index: number, selected?: number) {
  if (!isFixed || index !== selected) open(link, index)
  return isFixed ? selected : index
}
