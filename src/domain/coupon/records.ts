/** One kind of coupon, in a user's hands or for sale. Amounts are yuan. */
export interface CouponRow {
  id: number
  name?: string
  description?: string
  /** Taken off the price … */
  reduction?: number | null
  /** … or the share of the price that is left to pay: 0.9 takes a tenth off. */
  discount?: number | null
  /** 1: only from an order of `min` on. */
  useCondition?: number
  min?: number
  /** 0 all goods, 1 some goods, 5 the lots of the auction scenes in `typeId`, else some categories. */
  useType?: number
  typeId?: number[]
  /** Mall that it is for; 2 and 5: all. */
  tradingType?: number
  /** 0 usable, 1 used, 2 expired; among the coupons of an order 1 means applied to it. */
  status?: number
  /** Bought, which never expires. */
  type?: boolean
  /** How many of it the user has. */
  number?: number
  startTime?: string | null
  endTime?: string | null
  /** Any number of them, also beside others, in one order. */
  useNumber?: boolean
  /** Only for an order of a single piece. */
  onlyOne?: boolean
  /** What one of them costs. */
  price?: number
}

export interface CouponPurchase {
  name: string
  number: number
  payTime: string
  /** Paid for all of them, in yuan. */
  price: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    CouponSelectList: CouponRow[]
    couponSaleList: CouponRow[]
    CouponMyList: { data: CouponRow[] }
    couponBuyList: CouponPurchase[]
    /** Id of the order. */
    couponBuy: number
  }
}
