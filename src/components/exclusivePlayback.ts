import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'

/** Pauses the audio or video that is playing now. Undefined while nothing is playing. */
let pauseCurrent: (() => void) | undefined

/**
 * Makes sure that only one audio or video plays at a time: `pause` is called when another one starts, or when the
 * user leaves the page. Call `onPlay` whenever playback starts.
 */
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
    onPlay() {
      // a video that loads slowly may only start after the user has left the page
      if (isHidden) return pause()
      if (pauseCurrent !== pause) pauseCurrent?.()
      pauseCurrent = pause
    },
  }
}
