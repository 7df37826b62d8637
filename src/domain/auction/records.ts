import type { ProductSummary } from '../product/records'

/** An event that sells several lots, with a common schedule and deposit. Times are texts in server time. */
export interface AuctionSummary {
  id: number
  /** Name of the auction. */
  takeName: string
  /** Image for the banner and the card. */
  auctionUrl: string
  /** Background of the poster for sharing. `position` determines where the QR code is drawn on it. */
  shareImgUrl: string
  position?: number
  /** In yuan; 0 if no deposit is required. */
  deposit: number
  startTime: string
  endTime: string
  /** Escaped HTML. */
  explain: string
  /** 0: not started, 1: running, 2: ended. */
  takeStatue: number
  /** Number of views. */
  takeHeat: number
  goodsIds: number[]
}

/** An auction also contains products with a fixed price. */
export type AuctionProduct = Omit<ProductSummary, 'tradingPlatform' | 'pointsPrice' | 'sTime' | 'eTime'>

export interface AuctionDetails {
  /** The auction itself; `null` if it has been removed. */
  iteam: AuctionSummary | null
  /** The unsold products. */
  goods: AuctionProduct[]
  /** Image of the QR code that opens the auction. */
  shareUserImage: string
  /** The user follows the auction. */
  isCollect: boolean
}

export interface SoldLots extends Pick<AuctionDetails, 'goods' | 'shareUserImage' | 'isCollect'> {
  deposit: number
}

export interface AuctionsByPhase {
  before: AuctionSummary[]
  start: AuctionSummary[]
  after: AuctionSummary[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    getAuctionList: AuctionsByPhase
    getAuctionDetail: AuctionDetails
    getTakeSoldGoods: SoldLots
  }
}
