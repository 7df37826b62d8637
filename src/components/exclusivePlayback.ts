import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'

/** Pauses what is playing now. */
let pauseCurrent: (() => void) | undefined

/** A film or a sound that stops when another one starts, and when its page is left. */
export function useExclusivePlayback(pause: () => void) {
  let isHidden = false
  onShow(() => void (isHidden = false))
  onHide(() => {
    isHidden = true
    if (pauseCurrent === pause) pause()
  })
  onBeforeUnmount(() => {
    if (pauseCurrent === pause) pauseCurrent = undefined
  })

  return {
    begin() {
      // a slow one begins after the page has been left
      if (isHidden) return pause()
      if (pauseCurrent !== pause) pauseCurrent?.()
      pauseCurrent = pause
    },
  }
}
