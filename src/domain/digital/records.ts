import type { CouponRow } from '@/domain/coupon/records'
import type { ProductSummary } from '@/domain/product/records'

/** A digital collectible in the lists. */
export interface CollectibleRow {
  goodsId: number
  goodsPic: string
  name: string
}

/** The physical piece that a collectible belongs to, with what there is to see of it. */
export interface CollectibleDetails extends Pick<
  ProductSummary,
  'id' | 'name' | 'picUrl' | 'goodsSn' | 'saleType'
> {
  /** HTML. */
  detail: string | null
  microVideo: string[] | null
  threeDSpaceLink: string | null
  vrLink: string | null
  aRLink: string | null
  aiMusic: string[] | null
}

/** A coupon that is offered for a collectible. */
export type OfferedCoupon = Pick<
  CouponRow,
  | 'id'
  | 'name'
  | 'discount'
  | 'reduction'
  | 'number'
  | 'useType'
  | 'type'
  | 'startTime'
  | 'endTime'
  | 'tradingType'
  | 'status'
  | 'useNumber'
>

declare module '@/utils/apiTable' {
  interface Replies {
    /** How many there are, or, of those that a word finds, how many pages. */
    getSeriesList: { data: CollectibleRow[]; total?: number; totalPages?: number }
    vlDigitDetails: CollectibleDetails
    getNFTSelectCoupon: OfferedCoupon[]
    submitDigitalTrading: { orderId: number }
  }
}
