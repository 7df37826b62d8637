import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref } from 'vue'

const elapsed = () => (typeof performance === 'undefined' ? Date.now() : performance.now())

/**
 * The page's one clock: ticks each second while the page is on screen and stops with it.
 * Between ticks it reads elapsed time, so a late tick shows the right time; `sync` puts it
 * on the server's time, whatever the phone's clock says.
 */
export function useClock() {
  let offset = Date.now() - elapsed()
  const now = ref(Date.now())
  let timer: ReturnType<typeof setInterval> | undefined

  const read = () => Math.round(offset + elapsed())
  const tick = () => (now.value = read())
  const stop = () => {
    clearInterval(timer)
    timer = undefined
  }
  onShow(() => {
    tick()
    timer ??= setInterval(tick, 1000)
  })
  onHide(stop)
  onUnload(stop)

  return {
    now,
    read,
    sync(serverTime: number) {
      offset = serverTime - elapsed()
      tick()
    },
  }
}
