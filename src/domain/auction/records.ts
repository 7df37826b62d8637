import type { ProductSummary } from '../product/records'

/** Lots that are auctioned together: one schedule, and one deposit for all. Times are local texts. */
export interface AuctionSummary {
  id: number
  takeName: string
  /** Banner, and picture of its card. */
  auctionUrl: string
  /** Ground of its poster, and where on it the code goes. */
  shareImgUrl: string
  position?: number
  /** Yuan; 0: none is asked for. */
  deposit: number
  startTime: string
  endTime: string
  /** Escaped HTML. */
  explain: string
  takeStatue: number
  /** How many have looked. */
  takeHeat: number
  goodsIds: number[]
}

/** Lots, and pieces at a price beside them. */
export type SceneGoods = Omit<ProductSummary, 'tradingPlatform' | 'pointsPrice' | 'sTime' | 'eTime'>

export interface AuctionDetails {
  /** Nothing for one that has been taken away. */
  iteam: AuctionSummary | null
  /** What has not been sold. */
  goods: SceneGoods[]
  /** A picture with the code that leads others here. */
  shareUserImage: string
  /** The user follows the scene. */
  isCollect: boolean
}

export interface SoldLots extends Pick<AuctionDetails, 'goods' | 'shareUserImage' | 'isCollect'> {
  deposit: number
}

export interface SceneGroups {
  before: AuctionSummary[]
  start: AuctionSummary[]
  after: AuctionSummary[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    getAuctionList: SceneGroups
    getAuctionDetail: AuctionDetails
    getTakeSoldGoods: SoldLots
  }
}
