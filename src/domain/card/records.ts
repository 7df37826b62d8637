import type { CardBack } from './backs'

/** Boxes on sale, each with an unrevealed card. Requests about cards use the `id` of the first one. */
export interface CardBox {
  id: number
  name: string
  picUrl: string
  /** Price of one box in yuan. */
  retailPrice: number
  /** Id of the issue on the blockchain. */
  goodsSn: string
  type: string
  productId: number
  /** `number` of the first entry is the remaining stock. */
  qvrGoodsProducts: { number: number }[]
}

export type BackCounts = Partial<Record<CardBack, number>>

/** The cards that a collector owns. */
export interface CardHoldings {
  /** Revealed cards, counted by back. */
  card?: BackCounts
  /** Number of unrevealed cards. */
  close?: number
}

/** A set of cards that can be exchanged for money. */
export interface PrizeTier {
  id: number
  name: string
  money: number
  /** The required backs, such as "a,b,c,d,e". */
  card: string
}

export interface PrizeRecord {
  id: number
  name: string
  money: number
  createTime: string
}

interface Listing {
  id: number
  type: CardBack
  name: string
  pic: string
  price: number
  number: number
}

/** Cards that a collector sells at a fixed price, as listed on the market. */
export interface CardListing extends Listing {
  /** Id of the box that the cards came from. */
  goodsId: number
  chain?: string[]
}

/** The same listing as displayed to the seller. */
export interface OwnListing extends Listing {
  /** It cannot be delisted now. */
  isOnSale?: boolean
}

declare module '@/utils/apiTable' {
  interface Replies {
    getNFTList: CardBox[]
    getHoldCard: CardHoldings
    openCard: BackCounts
    getBoxChainID: string[]
    exchangeRule: PrizeTier[]
    exchange: void
    exchangeRecord: PrizeRecord[]
    /** `getBoxId` and `resaleBuy` return the id to pay as `boxRecordId`. */
    getBoxId: number
    resaleBuy: number
    publicSale: CardListing[]
  }
}
