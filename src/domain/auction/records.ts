import type { ProductSummary } from '../product/records'

/** An event that sells several lots, with a common schedule and deposit. Times are texts in server time. */
export interface AuctionSummary {
  id: number
  takeName: string
  auctionUrl: string
  /** Background of the poster for sharing. */
  shareImgUrl: string
  /** Position of the QR code on the poster: 1 for bottom center, 2 for bottom right, otherwise the center. */
  position?: number
  /** In yuan; 0 if no deposit is required. */
  deposit: number
  startTime: string
  endTime: string
  /** Description as escaped HTML. */
  explain: string
  /** 0: not started, 1: running, 2: ended. */
  takeStatue: number
  /** Number of views. */
  takeHeat: number
  goodsIds: number[]
}

/** A product of an auction: a lot, or a product with a fixed price. */
export type AuctionProduct = Omit<ProductSummary, 'tradingPlatform' | 'pointsPrice' | 'sTime' | 'eTime'>

export interface AuctionDetails {
  /** The auction itself; `null` if it has been removed. */
  iteam: AuctionSummary | null
  /** The unsold products. */
  goods: AuctionProduct[]
  /** Image of the QR code that opens the auction. */
  shareUserImage: string
  /** Whether the user follows the auction. */
  isCollect: boolean
}

export interface SoldLots extends Pick<AuctionDetails, 'goods' | 'shareUserImage' | 'isCollect'> {
  deposit: number
}

export interface AuctionsByPhase {
  /** Upcoming auctions. */
  before: AuctionSummary[]
  /** Running auctions. */
  start: AuctionSummary[]
  /** Ended auctions. */
  after: AuctionSummary[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    getAuctionList: AuctionsByPhase
    getAuctionDetail: AuctionDetails
    getTakeSoldGoods: SoldLots
  }
}
