import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'

/** Pauses the audio or video that is playing now. Undefined while nothing is playing. */
let pausePlayingMedia: (() => void) | undefined

/**
 * Makes sure that only one audio or video plays at a time: `pause` is called when another one starts, or when the
 * user leaves the page. Call `onPlay` whenever playback starts.
 */
export function useExclusivePlayback(pause: () => void) {
  let isPageHidden = false
  onShow(() => void (isPageHidden = false))
  onHide(() => {
    isPageHidden = true
    if (pausePlayingMedia === pause) pause()
  })
  onBeforeUnmount(() => {
    if (pausePlayingMedia === pause) pausePlayingMedia = undefined
  })

  return {
    onPlay() {
      // if a video loads slowly, the user may have left the page by the time it starts
      if (isPageHidden) return pause()
      if (pausePlayingMedia !== pause) pausePlayingMedia?.()
      pausePlayingMedia = pause
    },
  }
}
