import { inLanguage } from '@/app/language'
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

export function faceOf(status: AppraisalStatus, lang: Lang): Face {
  const toAgree = inLanguage(
    '客服将与您联系，约定现场鉴定的时间',
    'We will call you to agree on a day for the examination',
  )
  const beingReviewed = inLanguage('鉴定意见正在复核，请耐心等待', 'The findings are being reviewed')
  const faces: Record<AppraisalStatus, Face> = {
    [AppraisalStatus.filed]: { label: lang.apply, banner: [lang.submitted, lang.processing] },
    [AppraisalStatus.toBook]: { label: lang.appointment, banner: [lang.appointment, toAgree] },
    [AppraisalStatus.toAppraise]: { label: lang.Toidentify, banner: [lang.fieldevaluation, lang.leavefor] },
    [AppraisalStatus.inReview]: { label: lang.checkpending, banner: [lang.checkpending, beingReviewed] },
    [AppraisalStatus.refused]: {
      label: lang.notpass,
      banner: [lang.Cancelevaluation, lang.inconformity, lang.doubt],
      action: 'reapply',
    },
    [AppraisalStatus.accepted]: { label: lang.pass, banner: [lang.pass], action: 'pay' },
    [AppraisalStatus.sentBack]: {
      label: lang.modification,
      banner: [lang.amend, lang.regret, lang.resubmit, lang.doubt],
      action: 'amend',
    },
    [AppraisalStatus.appraised]: { label: lang.finish, banner: [lang.identified, lang.doubt] },
    [AppraisalStatus.cancelled]: {
      label: lang.canceled,
      banner: [lang.Cancelevaluation, lang.initiative, lang.doubt],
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
