import { onMounted, ref } from 'vue'
import { afterFrame } from '@/platform/frame'

/** Turns true once a view's first frame is on screen: what nobody sees at first waits for it. */
export function useFirstFrame() {
  const isShown = ref(false)
  onMounted(() => afterFrame(() => (isShown.value = true)))
  return isShown
}
