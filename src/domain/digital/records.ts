import type { CouponRow } from '@/domain/coupon/records'
import type { GoodsRow } from '@/domain/goods/records'

/** A digital collectible in the lists. */
export interface CollectibleRow {
  goodsId: number
  goodsPic: string
  name: string
}

/** The physical piece that a collectible belongs to, with what there is to see of it. */
export interface CollectibleDetails extends GoodsRow {
  /** HTML. */
  detail: string | null
  microVideo: string[] | null
  threeDSpaceLink: string | null
  vrLink: string | null
  aRLink: string | null
  aiMusic: string[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    getSeriesList: { data: CollectibleRow[]; total: number; totalPages: number }
    vlDigitDetails: CollectibleDetails
    getNFTSelectCoupon: CouponRow[]
    submitDigitalTrading: { orderId: number }
  }
}
