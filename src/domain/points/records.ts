/** Why points were moved. */
export const PointsKind = {
  orderPaid: 0,
  refunded: 1,
  groupBuy: 2,
  groupBuyReturned: 3,
  depositCancelled: 4,
  balancePaid: 5,
  exchanged: 6,
  bought: 7,
  returned: 8,
} as const
export type PointsKind = (typeof PointsKind)[keyof typeof PointsKind]

export interface PointsBalance {
  /** They can be spent. */
  activePoints: number
  /** They come with an order that is still on its way. */
  lockedPoints: number
}

/** Points that a shop keeps for the user. */
export interface ShopPointsRow extends PointsBalance {
  brandId: number
  brand: { name: string; picUrl: string }
  freezePoints: number
}

export interface PointsItem {
  operateType: PointsKind
  /** Yuan of the order or refund behind it. */
  money: number
  /** Without a sign: the kind tells it. */
  points: number
  createTime: string
}

/** What an exchange costs: points, and for some goods yuan besides. */
export interface ExchangePrice {
  /** Nothing while the platform does not tell. */
  points: number | null
  money: number
}

declare module '@/domain/product/detail/record' {
  interface ProductDetails {
    /** Of a goods that is had for points: pieces that are left, and points for one. */
    pointsExchange?: { number: number; pointsPrice: number } | null
  }
}

declare module '@/utils/apiTable' {
  interface Replies {
    moneyandPoint: ExchangePrice
    /** Id of the order. */
    pointsExchange: number
    /** Own points, or with `type` 1 those of the shops. */
    UserCredit: (PointsBalance & Partial<ShopPointsRow>)[]
    UserPointsItem: { pointsItems: PointsItem[]; totalPages: number }
  }
}
