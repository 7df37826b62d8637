import type { CardBack } from './backs'

/** A sealed box on sale. It contains one card, whose back is random. */
export interface CardBox {
  /** Id of the box. Requests about cards contain it as `goodsId`. */
  id: number
  name: string
  picUrl: string
  /** Price of one box in yuan. */
  retailPrice: number
  /** Id of the box on the blockchain. */
  goodsSn: string
  /** Despite its name, the text that explains what a box contains. */
  type: string
  /** Id that a request for ordering the box has to contain. */
  productId: number
  /** The `number` of the first entry is the number of boxes left. */
  qvrGoodsProducts: { number: number }[]
}

/** Number of cards, grouped by the artwork on their backs. */
export type BackCounts = Partial<Record<CardBack, number>>

export interface CardHoldings {
  /** The revealed cards. */
  card?: BackCounts
  /** Number of unrevealed cards. */
  close?: number
}

/** A set of cards that can be exchanged for money. */
export interface PrizeTier {
  id: number
  name: string
  /** The prize in yuan. */
  money: number
  /** The cards that are required, by the letters of their backs, such as "a,b,c,d,e". */
  card: string
}

/** A past exchange of cards for money. */
export interface PrizeRecord {
  id: number
  /** Name of the exchanged set. */
  name: string
  /** The prize in yuan. */
  money: number
  createTime: string
}

/** One or more cards with the same back that a collector sells at a fixed price. */
interface Listing {
  id: number
  /** Despite its name, the back of the cards. */
  type: CardBack
  /** Name of the box that the cards came from. */
  name: string
  /** Picture of the box. */
  pic: string
  /** Price of one card in yuan. */
  price: number
  /** Number of cards for sale. */
  number: number
}

export interface CardListing extends Listing {
  /** Id of the box that the cards came from. */
  goodsId: number
  /** Ids of the cards on the blockchain. */
  chain?: string[]
}

export interface OwnListing extends Listing {
  /** Despite its name, this is true if the seller can't withdraw the cards any more. */
  isOnSale?: boolean
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The boxes on sale. */
    getNFTList: CardBox[]
    getHoldCard: CardHoldings
    /** The cards that the request has revealed. */
    openCard: BackCounts
    /** Blockchain ids of the user's cards with a given back. */
    getBoxChainID: string[]
    exchangeRule: PrizeTier[]
    /** Exchanges a set of cards for money. */
    exchange: void
    exchangeRecord: PrizeRecord[]
    /** Orders boxes. Returns the id of the order, which the payment request contains as `boxRecordId`. */
    getBoxId: number
    /**
     * Orders another collector's card. Returns the id of the order, which the payment request contains as
     * `boxRecordId`.
     */
    resaleBuy: number
    /** The cards that collectors sell at fixed prices. A POST request to this endpoint puts cards on sale. */
    publicSale: CardListing[]
  }
}
