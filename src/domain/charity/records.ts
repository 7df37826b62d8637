import type { ProductSummary } from '@/domain/product/records'

type LotField = 'startingPrice' | 'bidPrice' | 'bidCount' | 'deposit'
export type CharityLot = Pick<
  ProductSummary,
  'id' | 'name' | 'picUrl' | 'goodsSn' | 'brandId' | 'saleType' | 'sold' | LotField
>

export interface CharityActivity {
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
  goodsDVOList?: CharityLot[] | null
}

export interface SignUp {
  userId: number
  publicBenefitId: number
}

export const DisclosureType = { spendingPlan: 1, auditReport: 2 } as const
export type DisclosureType = (typeof DisclosureType)[keyof typeof DisclosureType]

/** A spending plan or audit report that the platform has published. */
export interface DisclosureRow {
  id: number
  infoType: DisclosureType
  infoName: string
  picUrl: string
  updateTime: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    publicList: { benefitList: CharityActivity[]; userApplyList: SignUp[] | null }
    publicDetail: { publicBenefit: CharityActivity; userApplyList: SignUp[] | null }
    publicApply: undefined
    publicInfolist: DisclosureRow[]
    /** `infoFile` contains the URLs of the document's pages. */
    publicInfoDetail: { infoName: string; infoFile: string[] }
  }
}
