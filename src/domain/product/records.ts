export const SaleType = { fixed: 0, auction: 1, groupBuy: 2, points: 3, digital: 4 } as const
export type SaleType = (typeof SaleType)[keyof typeof SaleType]

/** Mall ids in requests and replies. The ancient-art mall shares the id of the main mall. */
export const Mall = { main: 0, digital: 1, cultural: 3, modern: 4 } as const
export type Mall = (typeof Mall)[keyof typeof Mall]

/**
 * A row of the product lists. Prices are in yuan if nothing else is stated. Times are in server time: "2026-05-01
 * 20:00:00".
 */
export interface ProductSummary {
  id: number
  name: string
  picUrl: string
  /** Serial number on the blockchain; empty if the product is not registered there. */
  goodsSn: string
  brandId: number
  saleType: SaleType
  /** The mall that sells the product. */
  tradingPlatform: Mall
  sold: boolean
  /** Price in yuan, or in points if the product is sold for points. */
  retailPrice: number
  /** List price before discounts. */
  counterPrice: number | null
  /** The artist. `on`: the artist has a public profile; `sign`: the artist is under contract. */
  author?: { pic: string; name: string; sign: boolean; on: boolean } | null

  // the following fields are only set for lots
  startingPrice?: number
  /** The highest bid. */
  bidPrice?: number
  bidCount?: number
  /** 0 if no deposit is required. */
  deposit?: number
  startTime?: string | null
  endTime?: string | null

  /** When the sale starts. Missing for lots. */
  onSellTime?: string | null
  /** When the sale ends. Missing for lots. */
  offShelvesTime?: string | null

  // the following fields are only set for group buys

  /** Price of a share in points. */
  pointsPrice?: number
  /** When the group buy starts. */
  sTime?: string | null
  /** When the group buy ends. */
  eTime?: string | null
}

/** A row of any product list. All lists return the fields that a product card needs, and some of the other fields. */
export type CardRow = Pick<ProductSummary, 'id' | 'name' | 'picUrl' | 'goodsSn' | 'brandId' | 'saleType'> &
  Partial<ProductSummary>

/** A value that the buyer can choose, such as "large". */
export interface SpecificationValue {
  id: number
  /** Name of the group that the value belongs to, such as "size". */
  specification: string
  value: string
}

/** A property that the buyer chooses, such as the size, with its possible values. */
export interface SpecificationGroup {
  name: string
  valueList: SpecificationValue[]
}

/** One combination of specification values, with its own price and stock. */
export interface ProductVariant {
  id: number
  /** What distinguishes the variant: one value from each specification group, such as ["large", "red"]. */
  specifications: string[]
  price: number
  /** Number of items in stock. */
  number: number
  /** Picture of the variant; "0" or empty if it has none. */
  url: string
}
