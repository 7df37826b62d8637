import { localized } from '@/app/language'
import type { PagePath, Query } from '@/app/openPage'

export interface MenuEntry {
  name: string
  /** File under `static/icons`. */
  icon: string
  /** Absent: not open yet. */
  page?: PagePath
  query?: Query
}

type Row = [zh: string, en: string, icon: string, page?: PagePath, query?: Query]

const member: Row = ['我的会员', 'members', 'member', '/vip/pages/vipLevel/vipLevel']
const points: Row = ['积分兑换', 'integral', 'points', '/pointsRedemption/pages/pointsMall/pointsMall']
const appraisal: Row = [
  '鉴定评估',
  'authenticate',
  'appraisal',
  '/blockChain/pages/blockChainJdpg/blockChainJdpgIndex/blockChainJdpgIndex',
]
const partners: Row = ['加入合作', 'partnership', 'people']
const address: Row = ['地址管理', 'address', 'address', '/ucenter/pages/ucenter/address/address']
const feedback: Row = ['意见反馈', 'feedback', 'feedback', '/ucenter/pages/ucenter/feedback/feedback']

const collected = '/seriesNft/pages/seriesCollect/seriesCollect'
const sold = '/seriesNft/pages/saleWorks/saleWorks'
const given = '/seriesNft/pages/transform/transform'

const menus = {
  services: [member, points, appraisal, address, feedback],
  /** Of the malls that work with living artists. */
  artistServices: [member, points, appraisal, partners, feedback, address],
  works: [
    ['我的藏卡', 'hiddenCard', 'picture', '/zefDANFT/pages/myCard/myCard'],
    ['藏卡转售', 'cardResale', 'shop', '/zefDANFT/pages/resaleNFT/resaleNFT'],
    ['兑奖记录', 'ticketRecord', 'coupon', '/zefDANFT/pages/PrizeRecord/PrizeRecord'],
    ['系列作品收藏', 'worksCollection', 'museum', collected],
    ['系列作品出售', 'workSell', 'value', sold, { option: 1 }],
    ['系列作品转赠', 'workClothes', 'gift', given, { option: 2 }],
    ['转售余额', 'balanceResale', 'purse', '/zefDANFT/pages/remainder/remainder'],
  ],
  /** Of the digital section, whose own pages lead to the cards. */
  seriesWorks: [
    ['我的收藏', 'my collection', 'museum', collected],
    ['寄售记录', 'consignments', 'value', sold, { option: 1 }],
    ['转赠记录', 'gifts', 'gift', given, { option: 2 }],
  ],
} satisfies Record<string, Row[]>

export type MenuName = keyof typeof menus

export const menu = (name: MenuName): MenuEntry[] =>
  (menus[name] as Row[]).map(([zh, en, icon, page, query]) => ({
    name: localized(zh, en),
    icon,
    page,
    query,
  }))
