import { isBrowser } from '@/platform/host'
import { duringUserInput } from './timeouts'

/** On phones, a toast with an icon has only one line. This is the number of Chinese characters that fit on it. */
const MAX_LENGTH_WITH_ICON = 7

/** The time at which the latest toast disappears, in ms since 1970. */
let toastVisibleUntil = 0
let latestDuration = 0

function showTimedToast(options: UniApp.ShowToastOptions, duration: number) {
  toastVisibleUntil = Date.now() + duration
  // in browsers, a toast that replaces another one disappears at the time of the first, unless their durations differ
  latestDuration = duration === latestDuration ? duration + 1 : duration
  uni.showToast({ ...options, duration: latestDuration })
}

/** `mask`: whether the toast blocks taps until it disappears. */
export function showErrorToast(message: string, mask = false) {
  const hasIcon = isBrowser || message.length <= MAX_LENGTH_WITH_ICON
  const icon = hasIcon ? { image: '/static/static/images/icon_error.png' } : { icon: 'none' as const }
  showTimedToast({ title: message, mask, ...icon }, 1500)
}

export const showToast = (title: string, duration = 2000) => showTimedToast({ title, icon: 'none' }, duration)

export const showSuccessToast = (title: string, duration = 2000) =>
  showTimedToast({ title, icon: 'success' }, duration)

export const showPaidToast = (duration?: number) => showSuccessToast('支付成功', duration)

/**
 * Does not replace a toast that is still visible. For example, if the user removes an item, the end of the list may come
 * into view, but the toast about the removal is more important.
 */
export function showEndOfListToast(message = '已经到底了!') {
  if (Date.now() >= toastVisibleUntil) showToast(message)
}

const buttonColors = { confirmColor: '#98593a', cancelColor: '#6f665f' }

/** Shows a dialog with one button; resolves when it is closed. */
export function showAlert(title: string, content: string): Promise<void> {
  return duringUserInput(
    new Promise((resolve) =>
      uni.showModal({ ...buttonColors, title, content, showCancel: false, complete: () => resolve() }),
    ),
  )
}

/** Shows a dialog with two buttons; resolves with true if the user confirms. */
export function showConfirm(
  title: string,
  content: string,
  texts: { confirmText?: string; cancelText?: string } = {},
) {
  return duringUserInput(
    new Promise<boolean>((resolve) =>
      uni.showModal({
        ...buttonColors,
        title,
        content,
        ...texts,
        success: ({ confirm }) => resolve(confirm),
        fail: () => resolve(false),
      }),
    ),
  )
}

export function showLoading(title: string) {
  uni.showLoading({ title, mask: true })
}

export function hideLoading() {
  uni.hideLoading()
}
