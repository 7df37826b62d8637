import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import { clockOffset, serverNow } from '@/utils/serverTime'
import { monotonicNow } from '@/utils/time'

/**
 * The page's one clock: ticks at each whole second while the page is on screen and stops with it.
 * It tells the server's time as far as replies have told it; `sync` puts it there to the millisecond,
 * and from then on it counts by itself, whatever becomes of the phone's clock.
 */
export function useClock() {
  /** The server's time when the phone's counter stood at 0, once it has been told. */
  let origin: number | undefined
  const now = ref(serverNow())
  let onScreen = false
  let timer: ReturnType<typeof setTimeout> | undefined

  const read = () => (origin === undefined ? serverNow() : Math.round(origin + monotonicNow()))
  function tick() {
    now.value = read()
    clearTimeout(timer)
    if (onScreen) timer = setTimeout(tick, 1000 - (now.value % 1000))
  }
  function stop() {
    onScreen = false
    clearTimeout(timer)
  }
  onShow(() => {
    onScreen = true
    tick()
  })
  // before anything is judged by it that the same reply brings
  watch(clockOffset, tick, { flush: 'sync' })
  onHide(stop)
  onUnload(stop)

  return {
    now,
    read,
    sync(serverTime: number) {
      origin = serverTime - monotonicNow()
      tick()
    },
  }
}
