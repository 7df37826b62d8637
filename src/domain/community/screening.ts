import { localized } from '@/app/language'
import { showConfirm, showToast } from '@/utils/feedback'

/** The platform reads what users write before it shows that to others, and maybe to themselves. */
export const tellScreened = () =>
  showToast(localized('已提交，筛选后可见', 'It is there, and shows once it has been read'))

/** For words that were sent, got no answer, and are not to be seen. */
export const confirmResend = () =>
  showConfirm(
    localized('可能已提交', 'It may be there already'),
    localized(
      '相同的内容可能正在筛选，通过后对所有人可见。再次提交可能会重复。',
      'The same words may be waiting to be read, and show after that. Sent again, they may be there twice.',
    ),
    { confirmText: localized('再次提交', 'Send again'), cancelText: localized('稍后查看', 'Look later') },
  )
