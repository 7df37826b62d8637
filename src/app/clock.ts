import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref } from 'vue'

const elapsed = () => (typeof performance === 'undefined' ? Date.now() : performance.now())

/**
 * The page's one clock: ticks at each whole second while the page is on screen and stops with it.
 * Between ticks it reads elapsed time, so a late tick shows the right time; `sync` puts it
 * on the server's time, whatever the phone's clock says.
 */
export function useClock() {
  let offset = Date.now() - elapsed()
  const now = ref(Date.now())
  let onScreen = false
  let timer: ReturnType<typeof setTimeout> | undefined

  const read = () => Math.round(offset + elapsed())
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
