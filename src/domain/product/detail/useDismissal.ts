import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { goBack } from '@/app/openPage'
import { showAlert } from '@/utils/feedback'

/** Says why there is nothing to see here and goes back, as soon as the page is on top: never from under another one. */
export function useDismissal() {
  let onScreen = false
  let reason: string | undefined

  async function tell() {
    if (!onScreen || !reason) return
    const text = reason
    reason = undefined
    await showAlert('提示', text)
    goBack()
  }
  onShow(() => {
    onScreen = true
    void tell()
  })
  const leave = () => void (onScreen = false)
  onHide(leave)
  onUnload(leave)

  return (text: string) => {
    reason = text
    void tell()
  }
}
