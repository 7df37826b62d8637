import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import { clockOffset, serverNow } from '@/utils/serverTime'
import { monotonicNow } from '@/utils/time'

/**
 * The timer often fires a few milliseconds late. With these milliseconds, countdowns would skip a number, because they
 * round down, and most deadlines are full seconds.
 */
const toFullSecond = (ms: number) => Math.floor(ms / 1000) * 1000

/**
 * Provides a page with the server's time. `now` is updated every second while the page is on screen.
 *
 * At first, the time is estimated from the headers of replies and the phone's clock. After a call of `sync` with an
 * exact server time, it is calculated with `monotonicNow`, so that a wrong phone clock has no effect.
 */
export function useClock() {
  /** The server time at the moment when `monotonicNow` was 0. Undefined until `sync` is called. */
  let serverTimeAtZero: number | undefined
  const now = ref(toFullSecond(serverNow()))
  let isPageOnScreen = false
  let timer: ReturnType<typeof setTimeout> | undefined

  const readTime = () =>
    serverTimeAtZero === undefined ? serverNow() : Math.round(serverTimeAtZero + monotonicNow())
  function tick() {
    const time = readTime()
    now.value = toFullSecond(time)
    clearTimeout(timer)
    if (isPageOnScreen) timer = setTimeout(tick, 1000 - (time % 1000))
  }
  function stop() {
    isPageOnScreen = false
    clearTimeout(timer)
  }
  onShow(() => {
    isPageOnScreen = true
    tick()
  })
  // `flush: 'sync'` updates `now` at once. Otherwise, a page would process a reply while `now` doesn't yet include the
  // clock offset that was calculated from this reply. After a call of `sync`, the offset has no effect
  watch(clockOffset, () => serverTimeAtZero === undefined && tick(), { flush: 'sync' })
  onHide(stop)
  onUnload(stop)

  return {
    now,
    read: readTime,
    sync(serverTime: number) {
      serverTimeAtZero = serverTime - monotonicNow()
      tick()
    },
  }
}
