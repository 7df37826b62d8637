import { localized } from '@/app/language'
import type { serviceTexts } from '@/lang/serviceTexts'
import { AppraisalStatus } from './records'

export type AppraisalTexts = (typeof serviceTexts)['zh']

interface AppraisalView {
  /** Status text in the list of appraisals. */
  label: string
  /** Texts at the top of the details page: a headline, followed by explanations. */
  statusDetails?: string[]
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
      statusDetails: [texts.requestSubmitted, texts.requestInReview],
    },
    [AppraisalStatus.awaitingAppointment]: {
      label: texts.awaitingAppointment,
      statusDetails: [texts.awaitingAppointment, appointmentText],
    },
    [AppraisalStatus.awaitingAppraisal]: {
      label: texts.awaitingAppraisal,
      statusDetails: [texts.awaitingOnSite, texts.bringPieceHint],
    },
    [AppraisalStatus.inReview]: {
      label: texts.awaitingApproval,
      statusDetails: [texts.awaitingApproval, reviewText],
    },
    [AppraisalStatus.rejected]: {
      label: texts.rejected,
      statusDetails: [texts.appraisalCanceled, texts.notEligible, texts.contactIfUnsure],
      action: 'reapply',
    },
    [AppraisalStatus.accepted]: {
      label: texts.approvedPleasePay,
      statusDetails: [texts.approvedPleasePay],
      action: 'pay',
    },
    [AppraisalStatus.changesRequested]: {
      label: texts.pleaseRevise,
      statusDetails: [
        texts.pleaseReviseRequest,
        texts.requestRejected,
        texts.resubmitHint,
        texts.contactIfUnsure,
      ],
      action: 'amend',
    },
    [AppraisalStatus.appraised]: {
      label: texts.appraisalCompleted,
      statusDetails: [texts.appraised, texts.contactIfUnsure],
    },
    [AppraisalStatus.cancelled]: {
      label: texts.canceled,
      statusDetails: [texts.appraisalCanceled, texts.canceledByUser, texts.contactIfUnsure],
    },
  }
  return (viewByStatus as Partial<typeof viewByStatus>)[status] ?? { label: '' }
}

const nonCancellableStatuses: readonly AppraisalStatus[] = [
  AppraisalStatus.inReview,
  AppraisalStatus.rejected,
  AppraisalStatus.appraised,
  AppraisalStatus.cancelled,
]

export const canCancel = (status: AppraisalStatus) => !nonCancellableStatuses.includes(status)
