import { Mall } from '@/domain/product/records'
import { bannerTitles, type BannerTitle, type ExhibitionTitle } from '../art/subjects'
import { categories, type Category } from '../catalogue'
import { scenePage, allAuctions } from './auctions'

const link = (path: string, query: Record<string, string | number> = {}) =>
  `${path}?${Object.entries(query)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')}`.replace(/\?$/, '')

const branch = (mall: Category['mall'], name: string) =>
  categories[mall].flatMap((one) => [one, ...one.children]).find((one) => one.name === name)!

const zone = (page: string, id: number) => link(`/modernArt/pages/${page}/${page}`, { id })
const modernGoods = (name: string) =>
  link('/modernArt/pages/category/category', { id: branch('modern', name).id, platform: Mall.modern })
const culturalGoods = (id: number) => link('/culCreation/pages/newProduct/newProduct', { id })
const ancientShop = (name: string, page = 'twiceLevelShop') =>
  link(`/ancientArt/pages/${page}/twiceLevelShop`, { id: branch('ancient', name).id, navName: name })

const refined = (id: number) => link('/pages/category/category', { id, platform: 0, type: 'indexNav' })

/** Where the banners lead that name no auction. */
const places: Record<Exclude<BannerTitle, ExhibitionTitle>, string> = {
  光落之处: link('/modernArt/pages/index/index', { navtype: 2 }),
  色域漫游: modernGoods('抽象'),
  一口价: zone('hotGoods', 200101702),
  新人礼遇: zone('newGoods', 200101704),
  捡漏时刻: zone('pickUpTheLeak', 200101703),
  形与空: modernGoods('雕塑'),
  与画廊同行: zone('brand', 200101522),
  瑞兽出门: culturalGoods(200101602),
  一盏茶: culturalGoods(200101601),
  周日的墙: culturalGoods(200101603),
  案头小物: link('/culCreation/pages/currentType/currentType', {
    pid: branch('cultural', '书房雅物').id,
    childsid: branch('cultural', '文房').id,
  }),
  造物社: '/culCreation/pages/brand/brand',
  瓷上千年: ancientShop('瓷器', 'twiceLevelShop1'),
  松风满壁: ancientShop('书画'),
  金石有声: ancientShop('铜器'),
  温其如玉: ancientShop('玉器'),
  坐有坐相: ancientShop('家具'),
  名家精选: '/pages/carefullyChosen/carefullyChosen',
  文人书房: refined(100101),
  茶席四时: refined(100103),
  文创有礼: link('/culCreation/pages/index/index', { navtype: 1 }),
  云上展馆: '/quillanCollection/pages/index/index',
  名作藏卡: '/zefDANFT/pages/cardList/cardList',
}

export interface Banner {
  /** Its words. */
  name: string
  /** art key */
  art: string
  link: string
}

/** Narrow places have pictures of their own: "tall" and "short". */
export function banner(title: BannerTitle, shape = 'banner'): Banner {
  const at = bannerTitles.findIndex((one) => one.title === title)
  const scene = allAuctions.value.filter(({ art }) => art === at).at(-1)
  return {
    name: `${title} · ${bannerTitles[at].subtitle}`,
    art: `${shape}-${at}`,
    link: scene ? scenePage(scene) : places[title as keyof typeof places],
  }
}

/** By the name of the slot and the platform that it is asked for. */
const slots: Record<string, BannerTitle[]> = {
  '首页Banner/5': ['名家精选', '光落之处', '文创有礼', '茶席四时'],
  '首页推广1/5': ['周日的墙', '瓷上千年', '墨间行'],
  '首页Banner/6': ['云上展馆', '名作藏卡', '名家精选'],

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

const shapes: Record<string, string> = {
  '首页推广1/4': 'tall',
  '首页推广2/4': 'short',
  '首页推广3/4': 'short',
}

/** What any other slot of a mall shows. */
const usual: Partial<Record<string, BannerTitle[]>> = {
  [Mall.cultural]: ['一纸千色', '潮玩造物'],
  [Mall.modern]: ['光的秩序', '山河入画'],
}
const auctions: BannerTitle[] = ['青白之间', '石之美者', '四时清供', '墨间行', '木石前盟']

/** Two auctions of the main mall, by the name of the slot. */
function twoAuctions(position: string) {
  const sum = [...position].reduce((total, sign) => total + sign.codePointAt(0)!, 0)
  return [0, 2].map((step) => auctions[(sum + step) % auctions.length])
}

export function bannersOf(position: string, platform: string): Banner[] {
  const slot = `${position}/${platform}`
  const titles = slots[slot] ?? usual[platform] ?? twoAuctions(position)
  return titles.map((title) => banner(title, shapes[slot]))
}
