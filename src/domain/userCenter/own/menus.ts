import { localized } from '@/app/language'
import type { PagePath, Query } from '@/app/openPage'

export interface MenuEntry {
  name: string
  /** File name in `static/icons`, without the extension. */
  icon: string
  /** Missing if the feature is not available yet. */
  page?: PagePath
  query?: Query
}

type MenuRow = [zh: string, en: string, icon: string, page?: PagePath, query?: Query]

const member: MenuRow = ['我的会员', 'members', 'member', '/vip/pages/vipLevel/vipLevel']
const points: MenuRow = ['积分兑换', 'integral', 'points', '/pointsRedemption/pages/pointsMall/pointsMall']
const appraisal: MenuRow = [
  '鉴定评估',
  'authenticate',
  'appraisal',
  '/blockChain/pages/blockChainJdpg/blockChainJdpgIndex/blockChainJdpgIndex',
]
const partners: MenuRow = ['加入合作', 'partnership', 'people']
const address: MenuRow = ['地址管理', 'address', 'address', '/ucenter/pages/ucenter/address/address']
const feedback: MenuRow = ['意见反馈', 'feedback', 'feedback', '/ucenter/pages/ucenter/feedback/feedback']

const collectionPage = '/seriesNft/pages/seriesCollect/seriesCollect'
const salesPage = '/seriesNft/pages/saleWorks/saleWorks'
const giftsPage = '/seriesNft/pages/transform/transform'

const menuRowsByName = {
  services: [member, points, appraisal, address, feedback],
  /** For the malls that cooperate with living artists. */
  artistServices: [member, points, appraisal, partners, feedback, address],
  works: [
    ['我的藏卡', 'hiddenCard', 'picture', '/zefDANFT/pages/myCard/myCard'],
    ['藏卡转售', 'cardResale', 'shop', '/zefDANFT/pages/resaleNFT/resaleNFT'],
    ['兑奖记录', 'ticketRecord', 'coupon', '/zefDANFT/pages/PrizeRecord/PrizeRecord'],
    ['系列作品收藏', 'worksCollection', 'museum', collectionPage],
    ['系列作品出售', 'workSell', 'value', salesPage, { option: 1 }],
    ['系列作品转赠', 'workClothes', 'gift', giftsPage, { option: 2 }],
    ['转售余额', 'balanceResale', 'purse', '/zefDANFT/pages/remainder/remainder'],
  ],
  /** For the digital mall. Leaves out the collector cards, because that mall links to them elsewhere. */
  seriesWorks: [
    ['我的收藏', 'my collection', 'museum', collectionPage],
    ['寄售记录', 'consignments', 'value', salesPage, { option: 1 }],
    ['转赠记录', 'gifts', 'gift', giftsPage, { option: 2 }],
  ],
} satisfies Record<string, MenuRow[]>

export type MenuName = keyof typeof menuRowsByName

export const getMenu = (name: MenuName): MenuEntry[] =>
  (menuRowsByName[name] as MenuRow[]).map(([zh, en, icon, page, query]) => ({
    name: localized(zh, en),
    icon,
    page,
    query,
  }))
