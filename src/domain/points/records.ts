/** Why points were added or deducted. */
export const PointsEntryType = {
  orderPaid: 0,
  refunded: 1,
  /** Spent on an application for a group buy. */
  groupBuy: 2,
  /** Returned because the user got fewer shares of a group buy than they applied for. */
  groupBuyReturned: 3,
  downPaymentOrderCancelled: 4,
  remainingAmountPaid: 5,
  exchanged: 6,
  bought: 7,
  returned: 8,
} as const
export type PointsEntryType = (typeof PointsEntryType)[keyof typeof PointsEntryType]

export interface PointsBalance {
  /** Points that can be spent. */
  activePoints: number
  /** Points of orders that are not completed yet. */
  lockedPoints: number
}

export interface BrandPointsBalance extends PointsBalance {
  brandId: number
  brand: { name: string; picUrl: string }
  /** Points of orders that are not completed yet. The server also sends this number as `lockedPoints`. */
  freezePoints: number
}

export interface PointsEntry {
  operateType: PointsEntryType
  /** Amount of the related order or refund, in yuan. */
  money: number
  /** Number of points, always positive. `operateType` determines whether they were added or deducted. */
  points: number
  createTime: string
}

/** The price of a product that is sold for points. Some products also cost an amount in yuan. */
export interface ExchangePrice {
  /** Number of points; `null` if the server does not know the price. */
  points: number | null
  /** Amount in yuan that has to be paid in addition to the points. */
  money: number
}

declare module '@/domain/product/detail/details' {
  interface ProductDetails {
    /** Only for products that are sold for points: the stock and the points per item. */
    pointsExchange?: { number: number; pointsPrice: number } | null
  }
}

declare module '@/utils/apiTable' {
  interface Replies {
    moneyandPoint: ExchangePrice
    /** Buys a product with points. Returns the id of the order. */
    pointsExchange: number
    /** The user's points: those of the platform or, with `type` 1, those of the brands. */
    UserCredit: (PointsBalance & Partial<BrandPointsBalance>)[]
    UserPointsItem: { pointsItems: PointsEntry[]; totalPages: number }
  }
}
