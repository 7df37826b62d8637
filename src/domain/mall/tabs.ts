import { openLink, type PagePath } from '@/app/openPage'

/** The mall that the user is in, as storage `navType` and links number it; `Mall` numbers the malls of goods. */
export const NavType = { ancient: 0, cultural: 1, modern: 2, digital: 3, main: 4 } as const
export type NavType = (typeof NavType)[keyof typeof NavType]

export interface MallTab {
  text: string
  iconPath: string
  selectedIconPath: string
  link: PagePath
}

/** Rows are text, icon and page; the ends of the icons' file names tell the plain from the selected one. */
const bar = (folder: string, ends: [string, string], rows: [string, string, PagePath][]): MallTab[] =>
  rows.map(([text, icon, link]) => ({
    text,
    iconPath: `/${folder}/${icon}${ends[0]}.png`,
    selectedIconPath: `/${folder}/${icon}${ends[1]}.png`,
    link,
  }))

const bars: Record<NavType, MallTab[]> = {
  [NavType.ancient]: bar(
    'ancientArt/static/static/images',
    ['gd', '@selectedgd'],
    [
      ['古代', 'home', '/ancientArt/pages/index/index'],
      ['分类', 'category', '/ancientArt/pages/catalog/catalog'],
      ['购物车', 'cartIcon', '/ancientArt/pages/cart/cart'],
      ['我的', 'my', '/ancientArt/pages/center/center'],
    ],
  ),
  [NavType.cultural]: bar(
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
  [NavType.modern]: bar(
    'static/modernArt/static/images',
    ['', '-active'],
    [
      ['现代', 'home', '/modernArt/pages/index/index'],
      ['分类', 'cate', '/modernArt/pages/catalog/catalog'],
      ['购物车', 'cart', '/modernArt/pages/cart/cart'],
      ['我的', 'my', '/modernArt/pages/center/center'],
    ],
  ),
  [NavType.digital]: bar(
    'zefDANFT/static/static/images',
    ['', 'active'],
    [
      ['展馆', 'zhanguan', '/quillanCollection/pages/index/index'],
      ['我的', 'user', '/zefDANFT/pages/center/center'],
    ],
  ),
  [NavType.main]: bar(
    'static/static/images',
    ['Icon', 'IconSe'],
    [
      ['首页', 'index', '/pages/first/first'],
      ['购物车', 'cart', '/pages/cart/cart'],
      ['我的', 'center', '/pages/center/center'],
    ],
  ),
}

/** The colour of the words under a mall's icons: theirs, dark enough to be read. */
export const inks: Record<NavType, string> = {
  [NavType.ancient]: '#98593A',
  [NavType.cultural]: '#B04C39',
  [NavType.modern]: '#876512',
  [NavType.digital]: '#356ac9',
  [NavType.main]: '#98593A',
}

export const storeNavLists = () => uni.setStorageSync('navLists', bars)

/** The tabs of a mall: those that the home tab has stored, if the user has been there. */
export function navList(mall: string | number): MallTab[] {
  const stored: Record<string, MallTab[]> = uni.getStorageSync('navLists') || { ...bars }
  return stored[mall] ?? []
}

/** The mall whose tabs a page shows: that of its link, else its own if it is a home, else the one that the user is in. */
export const navtypeOf = (given?: string, own?: number): number | string =>
  given ? Number(given) : (own ?? uni.getStorageSync('navType'))

/**
 * Where a page stands in its bar. The user may see the bar of another mall, which has the cart or the centre
 * at another place: those are known by the end of their path.
 */
export function placeOf(nav: MallTab[], route: string | undefined, given: number | undefined) {
  const kind = /\/(?:cart|center)$/.exec(route ?? '')?.[0]
  const place = kind ? nav.findIndex(({ link }) => link.endsWith(kind)) : -1
  return place < 0 ? given : place
}

export type Section = 'creative' | 'modern' | 'cards' | 'ancient' | 'digital'

interface Look {
  /** Whose tabs it shows to who is in no mall yet. */
  mall: number
  bold?: boolean
  bordered?: boolean
  /** The page alone says what is selected, and a tap on that does nothing. */
  fixed?: boolean
  open(link: string, index: number): void
}

const relaunch = (link: string) => openLink(link, 'relaunch')
const relaunchTyped = (link: string, index: number) => openLink(`${link}?type=${index}`, 'relaunch')

/** How each section's bar looks, and how it moves to a tab. */
export const looks: Record<Section, Look> = {
  creative: {
    mall: NavType.cultural,
    bold: true,
    fixed: true,
    open: relaunchTyped,
  },
  modern: {
    mall: NavType.modern,
    bold: true,
    fixed: true,
    open: relaunchTyped,
  },
  cards: {
    mall: NavType.main,
    fixed: true,
    open(link, index) {
      if (index === 2) openLink(`${link}?module=ZefDANFT&type=2`)
      else openLink(`${link}?type=${index}`, index === 1 ? 'push' : 'replace')
    },
  },
  ancient: { mall: NavType.ancient, open: relaunch },
  digital: { mall: NavType.digital, bordered: true, open: relaunch },
}

/** Follows a tap; the result is the tab selected from now on. */
export function openTab({ fixed, open }: Look, { link }: MallTab, index: number, selected?: number) {
  if (!fixed || index !== selected) open(link, index)
  return fixed ? selected : index
}
