import { openLink, type PagePath } from '@/app/openPage'

/** Ids of the malls in links and in the storage key `navType`. Products and requests use the ids of `Mall` instead. */
export const NavType = { ancient: 0, cultural: 1, modern: 2, digital: 3, main: 4 } as const
export type NavType = (typeof NavType)[keyof typeof NavType]

export interface MallTab {
  text: string
  iconPath: string
  selectedIconPath: string
  link: PagePath
}

/**
 * Creates the tabs of a mall. Each row contains the text, icon name and page of a tab. `iconSuffixes` are the ends of
 * the icons' file names: first for an unselected tab, then for the selected one.
 */
const createTabs = (
  iconFolder: string,
  iconSuffixes: [string, string],
  rows: [string, string, PagePath][],
): MallTab[] =>
  rows.map(([text, icon, link]) => ({
    text,
    iconPath: `/${iconFolder}/${icon}${iconSuffixes[0]}.png`,
    selectedIconPath: `/${iconFolder}/${icon}${iconSuffixes[1]}.png`,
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

/** All colors are dark enough to be legible. */
export const tabTextColors: Record<NavType, string> = {
  [NavType.ancient]: '#98593A',
  [NavType.cultural]: '#B04C39',
  [NavType.modern]: '#876512',
  [NavType.digital]: '#356ac9',
  [NavType.main]: '#98593A',
}

/** Stores the built-in tabs of all malls on the phone, from where `getTabs` reads them. */
export const storeTabs = () => uni.setStorageSync('navLists', tabsByMall)

/** Returns the tabs of a mall from the storage or, if the home page has not stored them yet, the built-in ones. */
export function getTabs(mall: string | number): MallTab[] {
  const storedTabs: Record<string, MallTab[]> = uni.getStorageSync('navLists') || { ...tabsByMall }
  return storedTabs[mall] ?? []
}

/**
 * Returns the mall whose tabs a page shows: the mall in the link (`linkNavType`), else the mall of the page
 * (`pageMall`), else the user's current mall.
 */
export const resolveNavType = (linkNavType?: string, pageMall?: number): number | string =>
  linkNavType ? Number(linkNavType) : (pageMall ?? uni.getStorageSync('navType'))

/**
 * Returns the index of the tab for the cart or the user center, and `defaultIndex` for any other page. Both pages can
 * be displayed with the tab bar of another mall, so the tab is found by the end of the page's path.
 */
export function findTabIndex(tabs: MallTab[], route: string | undefined, defaultIndex: number | undefined) {
  const pathEnd = /\/(?:cart|center)$/.exec(route ?? '')?.[0]
  const index = pathEnd ? tabs.findIndex(({ link }) => link.endsWith(pathEnd)) : -1
  return index < 0 ? defaultIndex : index
}

/**
 * The tab bars differ in appearance and behavior. `creative` belongs to the cultural-creative mall, `cards` to the
 * pages for collector cards, and each of the others to the mall with its name.
 */
export type TabBarVariant = 'creative' | 'modern' | 'cards' | 'ancient' | 'digital'

interface TabBarStyle {
  /** The mall whose tabs are shown before the user has opened a mall. */
  defaultMall: number
  hasBoldTexts?: boolean
  hasBorder?: boolean
  /** The selected tab depends only on the page, not on taps. Tapping the selected tab does nothing. */
  selectsOnlyByPage?: boolean
  open(link: string, index: number): void
}

const relaunch = (link: string) => openLink(link, 'relaunch')
const relaunchWithIndex = (link: string, index: number) => openLink(`${link}?type=${index}`, 'relaunch')

export const tabBarStyles: Record<TabBarVariant, TabBarStyle> = {
  creative: {
    defaultMall: NavType.cultural,
    hasBoldTexts: true,
    selectsOnlyByPage: true,
    open: relaunchWithIndex,
  },
  modern: {
    defaultMall: NavType.modern,
    hasBoldTexts: true,
    selectsOnlyByPage: true,
    open: relaunchWithIndex,
  },
  cards: {
    defaultMall: NavType.main,
    selectsOnlyByPage: true,
    open(link, index) {
      if (index === 2) openLink(`${link}?module=ZefDANFT&type=2`)
      else openLink(`${link}?type=${index}`, index === 1 ? 'push' : 'replace')
    },
  },
  ancient: { defaultMall: NavType.ancient, open: relaunch },
  digital: { defaultMall: NavType.digital, hasBorder: true, open: relaunch },
}

/** Opens the tapped tab, and returns the index of the tab that is selected afterwards. */
export function openTab(
  { selectsOnlyByPage, open }: TabBarStyle,
  { link }: MallTab,
  index: number,
  selectedIndex?: number,
) {
  if (!selectsOnlyByPage || index !== selectedIndex) open(link, index)
  return selectsOnlyByPage ? selectedIndex : index
}
