import type { CouponRow } from '@/domain/coupon/records'
import type { ProductSummary } from '@/domain/product/records'

/** A digital collectible, as returned in lists. */
export interface CollectibleRow {
  goodsId: number
  goodsPic: string
  name: string
}

/** Details of a digital collectible: the physical product that it belongs to, and media about that product. */
export interface CollectibleDetails extends Pick<
  ProductSummary,
  'id' | 'name' | 'picUrl' | 'goodsSn' | 'saleType'
> {
  /** The description as HTML. */
  detail: string | null
  microVideo: string[] | null
  threeDSpaceLink: string | null
  vrLink: string | null
  aRLink: string | null
  /** URLs of audio files. */
  aiMusic: string[] | null
}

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
    /**
     * Despite its name, returns digital collectibles, not series. `total` is the number of collectibles; search results
     * have `totalPages` instead.
     */
    getSeriesList: { data: CollectibleRow[]; total?: number; totalPages?: number }
    vlDigitDetails: CollectibleDetails
    getNFTSelectCoupon: OfferedCoupon[]
    submitDigitalTrading: { orderId: number }
  }
}
