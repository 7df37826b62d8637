import type { ProductSummary } from '@/domain/product/records'

type Lot = 'startingPrice' | 'bidPrice' | 'bidCount' | 'deposit'
export type CharityLot = Pick<
  ProductSummary,
  'id' | 'name' | 'picUrl' | 'goodsSn' | 'brandId' | 'saleType' | Lot
>

/** A charity activity. */
export interface PublicBenefit {
  id: number
  picUrl: string
  activeName: string
  /** Shown as it comes. */
  activeTime: string
  activeAddress: string
  /** How many have signed up. */
  count: number
  /** Escaped HTML. */
  activeDetail: string
  /** What is auctioned for it. */
  goodsDVOList?: CharityLot[] | null
}

export interface SignUp {
  userId: number
  publicBenefitId: number
}

/** What a published paper is about. */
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
