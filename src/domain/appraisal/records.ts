/** How far an application has come, and who acts next. */
export const AppraisalStatus = {
  /** The platform looks at it … */
  filed: 101,
  /** … and has turned it down … */
  refused: 109,
  /** … sent it back for changes … */
  sentBack: 202,
  /** … or accepted it at a fee. */
  accepted: 201,
  /** Paid: a day is to be agreed. */
  toBook: 102,
  /** The experts' day has come … */
  toAppraise: 104,
  /** … and their findings are being reviewed. */
  inReview: 103,
  appraised: 301,
  cancelled: 302,
} as const
export type AppraisalStatus = (typeof AppraisalStatus)[keyof typeof AppraisalStatus]

/** Amounts are yuan, times are texts to show. */
export interface AppraisalRow {
  id: number
  status: AppraisalStatus
  /** Id and name of the category. */
  authenticateType: number
  typeString: string
  /** Addresses joined by commas: front, side, top, then all others. */
  pics: string
  size: string
  location: string
  description: string
  phone: string
  email: string | null
  authenticateSn: string
  applyTime: string
  /** What the experts want changed. */
  auditingDesc: string
  /** Empty until the piece has been appraised. */
  authenticateTime: string
  money: number | null
  /** Empty until the fee is paid. */
  payId: string
  payTime: string
}

/** What it costs, as a sum to be shown and paid: nobody can pay what is not told. */
export const feeOf = ({ money }: Pick<AppraisalRow, 'money'>) => money ?? NaN

/** The applications under way, and those that are closed. */
export const listTypes = [0, 1] as const

declare module '@/utils/apiTable' {
  interface Replies {
    appraisalGet: AppraisalRow
    appraisalList: { list: AppraisalRow[]; totalPages: number }
  }
}
