import { onMounted, ref } from 'vue'

const FRAME = 50

/** Turns true once a view's first frame is on screen: what nobody sees at first waits for it. */
export function useFirstFrame() {
  const isShown = ref(false)
  onMounted(() => setTimeout(() => (isShown.value = true), FRAME))
  return isShown
}
