import { localized } from '@/app/language'
import { showConfirm, showToast } from '@/utils/feedback'

/** Explains why a new text is not visible yet: the platform reviews it first. */
export const showScreeningToast = () =>
  showToast(localized('已提交，筛选后可见', 'Submitted. It will be visible after a review'))

/** Asks the user before sending a text again after a lost reply, because the first text may still be under review. */
export const confirmResend = () =>
  showConfirm(
    localized('可能已提交', 'It may already have been submitted'),
    localized(
      '相同的内容可能正在筛选，通过后对所有人可见。再次提交可能会重复。',
      'The same text may be under review and become visible afterwards. Sending it again may create a duplicate.',
    ),
    { confirmText: localized('再次提交', 'Send again'), cancelText: localized('稍后查看', 'Check later') },
  )
