import { localized } from '@/app/language'
import type { serviceTexts } from '@/lang/serviceTexts'
import { AppraisalStatus } from './records'

export type AppraisalTexts = (typeof serviceTexts)['zh']

interface AppraisalView {
  /** Status text in the list. */
  label: string
  /** On the details page: a headline, followed by explanations. */
  banner?: string[]
  /** The next step for the applicant. */
  action?: 'amend' | 'reapply' | 'pay'
}

export function toAppraisalView(status: AppraisalStatus, texts: AppraisalTexts): AppraisalView {
  const appointmentText = localized(
    '客服将与您联系，约定现场鉴定的时间',
    'We will call you to arrange the on-site appraisal',
  )
  const reviewText = localized('鉴定意见正在复核，请耐心等待', 'The findings are being reviewed')
  const viewByStatus: Record<AppraisalStatus, AppraisalView> = {
    [AppraisalStatus.submitted]: {
      label: texts.underReview,
      banner: [texts.requestSubmitted, texts.requestInReview],
    },
    [AppraisalStatus.awaitingAppointment]: {
      label: texts.awaitingAppointment,
      banner: [texts.awaitingAppointment, appointmentText],
    },
    [AppraisalStatus.awaitingAppraisal]: {
      label: texts.awaitingAppraisal,
      banner: [texts.awaitingOnSite, texts.bringPieceHint],
    },
    [AppraisalStatus.inReview]: {
      label: texts.awaitingApproval,
      banner: [texts.awaitingApproval, reviewText],
    },
    [AppraisalStatus.rejected]: {
      label: texts.rejected,
      banner: [texts.appraisalCanceled, texts.notEligible, texts.contactIfUnsure],
      action: 'reapply',
    },
    [AppraisalStatus.accepted]: {
      label: texts.approvedPleasePay,
      banner: [texts.approvedPleasePay],
      action: 'pay',
    },
    [AppraisalStatus.changesRequested]: {
      label: texts.pleaseRevise,
      banner: [texts.pleaseReviseRequest, texts.requestRejected, texts.resubmitHint, texts.contactIfUnsure],
      action: 'amend',
    },
    [AppraisalStatus.appraised]: {
      label: texts.appraisalCompleted,
      banner: [texts.appraised, texts.contactIfUnsure],
    },
    [AppraisalStatus.cancelled]: {
      label: texts.canceled,
      banner: [texts.appraisalCanceled, texts.canceledByUser, texts.contactIfUnsure],
    },
  }
  return (viewByStatus as Partial<typeof viewByStatus>)[status] ?? { label: '' }
}

const nonCancellableStates: readonly AppraisalStatus[] = [
  AppraisalStatus.inReview,
  AppraisalStatus.rejected,
  AppraisalStatus.appraised,
  AppraisalStatus.cancelled,
]

export const canCancel = (status: AppraisalStatus) => !nonCancellableStates.includes(status)
