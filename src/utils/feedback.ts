import { byUser } from './patience'

export function showErrorToast(message: string) {
  uni.showToast({ title: message, image: '/static/static/images/icon_error.png' })
}

/** A short note without a picture. */
export function toast(title: string, duration = 2000) {
  uni.showToast({ title, icon: 'none', duration })
}

const look = { confirmColor: '#98593a', cancelColor: '#6f665f' }

/** A dialog with one button; resolves when it is closed. */
export function notice(title: string, content: string): Promise<void> {
  return byUser(
    new Promise((resolve) =>
      uni.showModal({ ...look, title, content, showCancel: false, complete: () => resolve() }),
    ),
  )
}

/** A dialog with two buttons; resolves with true for the confirming one. */
export function ask(
  title: string,
  content: string,
  texts: { confirmText?: string; cancelText?: string } = {},
) {
  return byUser(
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

export function kdqLoadShow(title: string) {
  uni.showLoading({ title, mask: true })
}

export function kdqLoadHide() {
  uni.hideLoading()
}
