/** A coupon that the user owns or can buy. Amounts are in yuan. */
export interface CouponRow {
  id: number
  name?: string
  description?: string
  /** Fixed amount that is deducted from the price. */
  reduction?: number | null
  /** The share of the price that remains to be paid: 0.9 is a discount of 10 %. */
  discount?: number | null
  /** If this is 1, the order must cost at least `min`. */
  useCondition?: number
  /** Minimum price of the order in yuan. */
  min?: number
  /** Valid for: 0 all products, 1 some products, 5 lots of the auctions in `typeId`, otherwise some categories. */
  useType?: number
  /** Ids of the auctions for which the coupon is valid. */
  typeId?: number[]
  /** Id of the mall in which the coupon is valid; 2 and 5 mean all malls. */
  tradingType?: number
  /** 0 usable, 1 used, 2 expired. In the coupon list of an order, 1 means that the coupon is applied to it. */
  status?: number
  /** True if the user bought the coupon, false if it was a gift. Bought coupons never expire. */
  type?: boolean
  /** How many equal coupons the user has. */
  number?: number
  startTime?: string | null
  endTime?: string | null
  /** Whether an order can contain several of these coupons, also together with other coupons. */
  useNumber?: boolean
  /** Only valid for orders of a single item. */
  onlyOne?: boolean
  /** Price of one coupon, if it is for sale. */
  price?: number
}

/** A purchase of one or more equal coupons. */
export interface CouponPurchase {
  name: string
  /** Quantity. */
  number: number
  payTime: string
  /** Total price in yuan. */
  price: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The coupons that the user can choose for an order. */
    CouponSelectList: CouponRow[]
    couponSaleList: CouponRow[]
    CouponMyList: { data: CouponRow[] }
    couponBuyList: CouponPurchase[]
    /** Returns the id of the order. */
    couponBuy: number
  }
}
