import { localized } from '@/app/language'
import type { serveInfo } from '@/lang/serveInfo'
import { AppraisalStatus } from './records'

export type Lang = (typeof serveInfo)['zh']

interface Face {
  /** In the list. */
  label: string
  /** On the application's own page: a headline, then what it means. */
  banner?: string[]
  /** What its owner has to do. */
  action?: 'amend' | 'reapply' | 'pay'
}

export function toAppraisalView(status: AppraisalStatus, texts: Lang): Face {
  const toAgree = localized(
    '客服将与您联系，约定现场鉴定的时间',
    'We will call you to agree on a day for the examination',
  )
  const beingReviewed = localized('鉴定意见正在复核，请耐心等待', 'The findings are being reviewed')
  const faces: Record<AppraisalStatus, Face> = {
    [AppraisalStatus.filed]: { label: texts.apply, banner: [texts.submitted, texts.processing] },
    [AppraisalStatus.toBook]: { label: texts.appointment, banner: [texts.appointment, toAgree] },
    [AppraisalStatus.toAppraise]: {
      label: texts.Toidentify,
      banner: [texts.fieldevaluation, texts.leavefor],
    },
    [AppraisalStatus.inReview]: { label: texts.checkpending, banner: [texts.checkpending, beingReviewed] },
    [AppraisalStatus.refused]: {
      label: texts.notpass,
      banner: [texts.Cancelevaluation, texts.inconformity, texts.doubt],
      action: 'reapply',
    },
    [AppraisalStatus.accepted]: { label: texts.pass, banner: [texts.pass], action: 'pay' },
    [AppraisalStatus.sentBack]: {
      label: texts.modification,
      banner: [texts.amend, texts.regret, texts.resubmit, texts.doubt],
      action: 'amend',
    },
    [AppraisalStatus.appraised]: { label: texts.finish, banner: [texts.identified, texts.doubt] },
    [AppraisalStatus.cancelled]: {
      label: texts.canceled,
      banner: [texts.Cancelevaluation, texts.initiative, texts.doubt],
    },
  }
  return (faces as Partial<typeof faces>)[status] ?? { label: '' }
}

const fixed: readonly AppraisalStatus[] = [
  AppraisalStatus.inReview,
  AppraisalStatus.refused,
  AppraisalStatus.appraised,
  AppraisalStatus.cancelled,
]

export const canCancel = (status: AppraisalStatus) => !fixed.includes(status)
