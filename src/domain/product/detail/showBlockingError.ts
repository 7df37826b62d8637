/** Shows an error toast that blocks taps until it disappears. */
export const showBlockingError = (reason: string | undefined) =>
  uni.showToast({
    title: reason || '系统内部错误',
    image: '/static/static/images/icon_error.png',
    mask: true,
  })
