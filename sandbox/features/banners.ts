import { Mall } from '@/domain/product/records'
import { bannerTitles, type BannerTitle, type ExhibitionTitle } from '../art/subjects'
import { categories, type Category } from '../catalogue'
import { getAuctionPagePath, allAuctions } from './auctions'

const toLink = (path: string, query: Record<string, string | number> = {}) =>
  `${path}?${Object.entries(query)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')}`.replace(/\?$/, '')

const findCategory = (mall: Category['mall'], name: string) =>
  categories[mall]
    .flatMap((category) => [category, ...category.children])
    .find((category) => category.name === name)!

const toModernMallLink = (page: string, id: number) => toLink(`/modernArt/pages/${page}/${page}`, { id })
const toModernCategoryLink = (name: string) =>
  toLink('/modernArt/pages/category/category', { id: findCategory('modern', name).id, platform: Mall.modern })
const toCulturalChannelLink = (id: number) => toLink('/culCreation/pages/newProduct/newProduct', { id })
const toAncientCategoryLink = (name: string, page = 'twiceLevelShop') =>
  toLink(`/ancientArt/pages/${page}/twiceLevelShop`, { id: findCategory('ancient', name).id, navName: name })

const toMainChannelLink = (id: number) =>
  toLink('/pages/category/category', { id, platform: 0, type: 'indexNav' })

/** Links of the banners that don't advertise an auction. */
const linksByTitle: Record<Exclude<BannerTitle, ExhibitionTitle>, string> = {
  光落之处: toLink('/modernArt/pages/index/index', { navtype: 2 }),
  色域漫游: toModernCategoryLink('抽象'),
  一口价: toModernMallLink('hotGoods', 200101702),
  新人礼遇: toModernMallLink('newGoods', 200101704),
  捡漏时刻: toModernMallLink('pickUpTheLeak', 200101703),
  形与空: toModernCategoryLink('雕塑'),
  与画廊同行: toModernMallLink('brand', 200101522),
  瑞兽出门: toCulturalChannelLink(200101602),
  一盏茶: toCulturalChannelLink(200101601),
  周日的墙: toCulturalChannelLink(200101603),
  案头小物: toLink('/culCreation/pages/currentType/currentType', {
    pid: findCategory('cultural', '书房雅物').id,
    childsid: findCategory('cultural', '文房').id,
  }),
  造物社: '/culCreation/pages/brand/brand',
  瓷上千年: toAncientCategoryLink('瓷器', 'twiceLevelShop1'),
  松风满壁: toAncientCategoryLink('书画'),
  金石有声: toAncientCategoryLink('铜器'),
  温其如玉: toAncientCategoryLink('玉器'),
  坐有坐相: toAncientCategoryLink('家具'),
  名家精选: '/pages/carefullyChosen/carefullyChosen',
  文人书房: toMainChannelLink(100101),
  茶席四时: toMainChannelLink(100103),
  文创有礼: toLink('/culCreation/pages/index/index', { navtype: 1 }),
  云上展馆: '/quillanCollection/pages/index/index',
  名作藏卡: '/zefDANFT/pages/cardList/cardList',
  藏家转让: '/zefDANFT/pages/nftLeak/nftLeak',
  藏家中心: '/zefDANFT/pages/myCenter/myCenter',
}

export interface Banner {
  /** Title and subtitle, for screen readers. */
  name: string
  imageKey: string
  /** Path of the page that the banner opens. */
  pagePath: string
}

/** Creates the banner with the given title. `shape` selects its image: "banner" (wide), "tall" or "short". */
export function createBanner(title: BannerTitle, shape = 'banner'): Banner {
  const index = bannerTitles.findIndex((banner) => banner.title === title)
  const auction = allAuctions.value.filter(({ exhibitionIndex }) => exhibitionIndex === index).at(-1)
  return {
    name: `${title} · ${bannerTitles[index].subtitle}`,
    imageKey: `${shape}-${index}`,
    pagePath: auction ? getAuctionPagePath(auction) : linksByTitle[title as keyof typeof linksByTitle],
  }
}

/**
 * The titles of the banners in each slot. A slot is a place in the app that shows banners. The keys consist of the name
 * of the slot, a slash and the id of the mall.
 */
const titlesBySlot: Record<string, BannerTitle[]> = {
  '首页Banner/5': ['名家精选', '光落之处', '文创有礼', '茶席四时'],
  '首页推广1/5': ['周日的墙', '瓷上千年', '墨间行'],
  '首页Banner/6': ['云上展馆', '名作藏卡', '藏家转让', '藏家中心', '名家精选'],

  '首页banner/3': ['瑞兽出门', '一盏茶', '案头小物', '造物社'],
  '品牌专区/3': ['一纸千色', '案头小物'],

  '首页Banner/4': ['色域漫游', '形与空', '光的秩序', '与画廊同行'],
  '首页推广1/4': ['捡漏时刻'],
  '首页推广2/4': ['新人礼遇'],
  '首页推广3/4': ['一口价'],

  '首页Banner/0': ['瓷上千年', '松风满壁', '金石有声', '温其如玉', '坐有坐相'],
  '首页推广1/0': ['青白之间', '石之美者'],
  '名家精选/0': ['墨间行', '松风满壁'],
  '瓷器/0': ['青白之间', '四时清供'],
  '书画/0': ['墨间行', '名家精选'],
  '铜器/0': ['四时清供', '坐有坐相'],
  '玉器/0': ['石之美者', '四时清供'],
  '家具/0': ['木石前盟', '松风满壁'],
  '珠宝专区/0': ['石之美者', '温其如玉'],
}

/** Image shapes of the slots that don't show wide banners. */
const shapeBySlot: Record<string, string> = {
  '首页推广1/4': 'tall',
  '首页推广2/4': 'short',
  '首页推广3/4': 'short',
}

/** Banner titles for slots that are missing in `titlesBySlot`, by mall. */
const defaultTitlesByMall: Partial<Record<string, BannerTitle[]>> = {
  [Mall.cultural]: ['一纸千色', '潮玩造物'],
  [Mall.modern]: ['光的秩序', '山河入画'],
}
const mainAuctionTitles: BannerTitle[] = ['青白之间', '石之美者', '四时清供', '墨间行', '木石前盟']

/**
 * The choice depends only on the name of the slot, so that the slot always shows the same banners.
 */
function pickTwoAuctionTitles(slotName: string) {
  const codePointSum = [...slotName].reduce((total, character) => total + character.codePointAt(0)!, 0)
  return [0, 2].map((offset) => mainAuctionTitles[(codePointSum + offset) % mainAuctionTitles.length])
}

export function getBanners(slotName: string, platform: string): Banner[] {
  const slot = `${slotName}/${platform}`
  const titles = titlesBySlot[slot] ?? defaultTitlesByMall[platform] ?? pickTwoAuctionTitles(slotName)
  return titles.map((title) => createBanner(title, shapeBySlot[slot]))
}
