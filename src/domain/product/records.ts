/** How a goods is sold. */
export const SaleType = { fixed: 0, auction: 1, groupBuy: 2, points: 3, digital: 4 } as const
export type SaleType = (typeof SaleType)[keyof typeof SaleType]

/** The mall of a goods, as requests and rows name it; the main mall and the ancient-art mall are one. */
export const Mall = { main: 0, digital: 1, cultural: 3, modern: 4 } as const
export type Mall = (typeof Mall)[keyof typeof Mall]

/** One row of the goods lists. Prices are yuan, times are local texts: "2026-05-01 20:00:00". */
export interface ProductSummary {
  id: number
  name: string
  picUrl: string
  /** Chain serial; empty when the goods is not on the chain. */
  goodsSn: string
  brandId: number
  saleType: SaleType
  tradingPlatform: Mall
  sold: boolean
  /** Points for points goods. */
  retailPrice: number
  counterPrice: number | null
  /** `on`: the artist is shown. */
  author?: { pic: string; name: string; sign: boolean; on: boolean } | null

  /** Of lots only. */
  startingPrice?: number
  bidPrice?: number
  bidCount?: number
  deposit?: number
  startTime?: string | null
  endTime?: string | null

  /** Sale window of goods that are not lots. */
  onSellTime?: string | null
  offShelvesTime?: string | null

  /** Of group buys only: points for a share, and when it runs. */
  pointsPrice?: number
  sTime?: string | null
  eTime?: string | null
}

/** What a card needs to know of a goods. Some lists tell no more, and none of them all that `GoodsRow` has. */
export type CardRow = Pick<ProductSummary, 'id' | 'name' | 'picUrl' | 'goodsSn' | 'brandId' | 'saleType'> &
  Partial<ProductSummary>

export interface SpecificationValue {
  id: number
  /** Name of the group that it belongs to. */
  specification: string
  value: string
}

export interface SpecificationGroup {
  name: string
  valueList: SpecificationValue[]
}

/** One combination of specification values, with its own price and stock. */
export interface ProductVariant {
  id: number
  /** The value in each group, in the order of the groups. */
  specifications: string[]
  price: number
  number: number
  url: string
}
