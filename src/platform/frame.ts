import { isBrowser } from './host'

/** Runs what can wait until the frame that is being built is on screen. */
export function afterFrame(work: () => void) {
  if (isBrowser) requestAnimationFrame(() => setTimeout(work))
  else setTimeout(work, 50)
}
