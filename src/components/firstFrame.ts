import { onMounted, ref } from 'vue'
import { afterNextFrame } from '@/platform/frame'

/** Becomes true after the first frame. Use it to delay rendering of content that isn't visible at first. */
export function useFirstFrameShown() {
  const isFirstFrameShown = ref(false)
  onMounted(() => afterNextFrame(() => (isFirstFrameShown.value = true)))
  return isFirstFrameShown
}
