import { localized } from '@/app/language'
import { showToast } from '@/utils/feedback'

/** Explains why a new text is not visible yet: the platform reviews it first. */
export const showScreeningToast = () =>
  showToast(localized('已提交，筛选后可见', 'Submitted. It will be visible after a review'))
