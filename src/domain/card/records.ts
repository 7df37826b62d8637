import type { CardBack } from './backs'

/** Boxes on sale; all calls about cards name the first one's `id`. */
export interface CardBox {
  id: number
  name: string
  picUrl: string
  /** Yuan for one. */
  retailPrice: number
  /** What the chain knows the issue by. */
  goodsSn: string
  type: string
  productId: number
  /** The first one's `number` is what is left. */
  qvrGoodsProducts: { number: number }[]
}

export type BackCounts = Partial<Record<CardBack, number>>

/** What a collector holds of an issue. */
export interface CardHoldings {
  /** Turned, by what they show. */
  card?: BackCounts
  /** Not turned yet. */
  close?: number
}

/** A set of cards that is worth money. */
export interface PrizeTier {
  id: number
  name: string
  money: number
  /** "a,b,c,d,e" */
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

/** Cards that a collector sells at a price, as the market lists them. */
export interface CardListing extends Listing {
  /** Of the box that they came from. */
  goodsId: number
  chain?: string[]
}

/** The same as their seller sees them. */
export interface OwnListing extends Listing {
  /** It can't be taken back now. */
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
    /** Like the next one the id that is paid as `boxRecordId`. */
    getBoxId: number
    resaleBuy: number
    publicSale: CardListing[]
  }
}
