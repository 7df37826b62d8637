/** Why points were added or deducted. */
export const PointsEntryType = {
  orderPaid: 0,
  refunded: 1,
  groupBuy: 2,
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

/** The user's points at a brand. */
export interface ShopPointsBalance extends PointsBalance {
  brandId: number
  brand: { name: string; picUrl: string }
  /** Same value as `lockedPoints`. */
  freezePoints: number
}

export interface PointsEntry {
  operateType: PointsEntryType
  /** Amount of the related order or refund, in yuan. */
  money: number
  /** Always positive; `operateType` determines whether they were added. */
  points: number
  createTime: string
}

/** The price of a points product. Some products also cost an amount in yuan. */
export interface ExchangePrice {
  /** `null` if the server doesn't know the price. */
  points: number | null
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
    /** Returns the id of the order. */
    pointsExchange: number
    /** The points of the platform itself or, with `type` 1, those of the brands. */
    UserCredit: (PointsBalance & Partial<ShopPointsBalance>)[]
    UserPointsItem: { pointsItems: PointsEntry[]; totalPages: number }
  }
}
