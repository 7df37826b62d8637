import { ref, watch } from 'vue'

/**
 * Connects a slider with the position of an audio or video, in seconds. The playback doesn't move the slider while the
 * user drags it. Otherwise, the slider would jump back to the current position, and the user couldn't choose a new one.
 */
export function usePlaybackSlider(getPosition: () => number, seek: (position: number) => void) {
  const sliderPosition = ref(getPosition())
  let isDragging = false
  watch(getPosition, (position) => {
    if (!isDragging) sliderPosition.value = position
  })
  return {
    sliderPosition,
    onDrag() {
      isDragging = true
    },
    onRelease({ detail }: { detail: { value: number } }) {
      isDragging = false
      seek(detail.value)
    },
  }
}
