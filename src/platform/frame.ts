import { isBrowser } from './host'

/** Runs a function after the next frame is on screen, for work that must not delay that frame. */
export function afterNextFrame(callback: () => void) {
  if (isBrowser) requestAnimationFrame(() => setTimeout(callback))
  else setTimeout(callback, 50)
}
