import type { ProductSummary } from '@/domain/product/records'

type LotField = 'startingPrice' | 'bidPrice' | 'bidCount' | 'deposit'
export type CharityLot = Pick<
  ProductSummary,
  'id' | 'name' | 'picUrl' | 'goodsSn' | 'brandId' | 'saleType' | LotField
>

/** A charity activity. */
export interface PublicBenefit {
  id: number
  picUrl: string
  activeName: string
  /** When the activity takes place, as a text for display. */
  activeTime: string
  activeAddress: string
  /** Number of participants. */
  count: number
  /** Escaped HTML. */
  activeDetail: string
  /** Lots auctioned for the activity. */
  goodsDVOList?: CharityLot[] | null
}

export interface SignUp {
  userId: number
  publicBenefitId: number
}

/** Type of a published document. */
export const InfoType = { usePlan: 1, auditReport: 2 } as const
export type InfoType = (typeof InfoType)[keyof typeof InfoType]

export interface DisclosureRow {
  id: number
  infoType: InfoType
  infoName: string
  picUrl: string
  updateTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    publicList: { benefitList: PublicBenefit[]; userApplyList: SignUp[] | null }
    publicDetail: { publicBenefit: PublicBenefit; userApplyList: SignUp[] | null }
    publicApply: undefined
    publicInfolist: DisclosureRow[]
    publicInfoDetail: { infoName: string; infoFile: string[] }
  }
}
