export const AppraisalStatus = {
  /** Under review by the platform. */
  submitted: 101,
  rejected: 109,
  /** The applicant has to correct the application. */
  changesRequested: 202,
  /** Accepted; the applicant has to pay the fee. */
  accepted: 201,
  /** Paid; the appointment has not been arranged yet. */
  awaitingAppointment: 102,
  /** The appointment has been arranged. */
  awaitingAppraisal: 104,
  /** The findings of the experts are under review. */
  inReview: 103,
  appraised: 301,
  cancelled: 302,
} as const
export type AppraisalStatus = (typeof AppraisalStatus)[keyof typeof AppraisalStatus]

/** An appraisal application. Amounts are in yuan, times are texts for display. */
export interface AppraisalRow {
  id: number
  status: AppraisalStatus
  /** Id of the category. */
  authenticateType: number
  /** Name of the category. */
  typeString: string
  /** URLs separated by commas: front, side and top view, then all others. */
  pics: string
  size: string
  /** Region of the applicant, such as "浙江省杭州市西湖区". */
  location: string
  description: string
  phone: string
  email: string | null
  /** Application number that is displayed to the user. */
  authenticateSn: string
  applyTime: string
  /** Corrections requested by the platform. */
  auditingDesc: string
  /** When the item was appraised; empty until then. */
  authenticateTime: string
  /** The appraisal fee; null if it is unknown. */
  money: number | null
  /** Payment number. Empty until the fee is paid. */
  payId: string
  payTime: string
}

/** NaN if the fee is unknown. The page then shows no amount and doesn't offer to pay. */
export const getAppraisalFee = ({ money }: Pick<AppraisalRow, 'money'>) => money ?? NaN

/** Values of `type` in requests for a list of applications: 0 for open applications, 1 for closed ones. */
export const appraisalListTypes = [0, 1] as const

declare module '@/utils/apiTable' {
  interface Replies {
    appraisalGet: AppraisalRow
    appraisalList: { list: AppraisalRow[]; totalPages: number }
  }
}
