import { showErrorToast } from '@/utils/feedback'

/** Shows an error toast that blocks taps until it disappears. */
export const showBlockingError = (reason: string | undefined) =>
  showErrorToast(reason || '系统内部错误', true)
