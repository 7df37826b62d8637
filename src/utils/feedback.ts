import { duringUserInput } from './timeouts'

export function showErrorToast(message: string) {
  uni.showToast({ title: message, image: '/static/static/images/icon_error.png' })
}

/** Until when the last note stands. */
let standing = 0

function say(title: string, icon: 'none' | 'success', duration: number) {
  standing = Date.now() + duration
  uni.showToast({ title, icon, duration })
}

/** A short note without a picture. */
export const showToast = (title: string, duration = 2000) => say(title, 'none', duration)

export const showPaidToast = (duration = 2000) => say('支付成功', 'success', duration)

/** That a list goes no further is said over no other note: one that gets shorter also ends under the finger. */
export function showEndOfListToast() {
  if (Date.now() >= standing) showToast('已经到底了!')
}

const look = { confirmColor: '#98593a', cancelColor: '#6f665f' }

/** A dialog with one button; resolves when it is closed. */
export function showAlert(title: string, content: string): Promise<void> {
  return duringUserInput(
    new Promise((resolve) =>
      uni.showModal({ ...look, title, content, showCancel: false, complete: () => resolve() }),
    ),
  )
}

/** A dialog with two buttons; resolves with true for the confirming one. */
export function showConfirm(
  title: string,
  content: string,
  texts: { confirmText?: string; cancelText?: string } = {},
) {
  return duringUserInput(
    new Promise<boolean>((resolve) =>
      uni.showModal({
        ...look,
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
