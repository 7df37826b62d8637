import { onMounted, ref } from 'vue'
import { afterNextFrame } from '@/platform/frame'

/** Becomes true after the first frame. Use it to delay rendering of content that isn't visible at first. */
export function useFirstFrameShown() {
  const isShown = ref(false)
  onMounted(() => afterNextFrame(() => (isShown.value = true)))
  return isShown
}
