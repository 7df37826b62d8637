import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { goBack } from '@/app/openPage'
import { showAlert } from '@/utils/feedback'

/**
 * Returns a function that shows why the page can't be used, and then goes back. While another page is on top, going
 * back would close that page instead, so the function waits until its own page is visible again.
 */
export function usePageDismissal() {
  let isOnScreen = false
  let reason: string | undefined

  async function dismissIfVisible() {
    if (!isOnScreen || !reason) return
    const text = reason
    reason = undefined
    await showAlert('提示', text)
    goBack()
  }
  onShow(() => {
    isOnScreen = true
    void dismissIfVisible()
  })
  const onLeave = () => void (isOnScreen = false)
  onHide(onLeave)
  onUnload(onLeave)

  return (text: string) => {
    reason = text
    void dismissIfVisible()
  }
}
