import { isBrowser } from './host'

/** Functions that close what covers the page, from bottom to top. */
const closeFunctions: (() => void)[] = []

/** Closes what covers the page. Returns false if nothing does, so that the back button can leave the page. */
export function closeTopCover(): boolean {
  const close = closeFunctions.pop()
  close?.()
  return Boolean(close)
}

/** Position of the current page in the browser's history, which the router stores there. */
const getHistoryPosition = () => (history.state as { position?: number } | null)?.position ?? 0
let coveredPosition = 0
let isReturning = false

/**
 * Browsers can't cancel a step back. The app therefore returns to the covered page, and hides both steps from the router.
 * The cover is closed only then, because closing it may open another page.
 */
function onPopState(event: PopStateEvent) {
  if (isReturning) {
    event.stopImmediatePropagation()
    isReturning = false
    closeTopCover()
  } else if (closeFunctions.length && getHistoryPosition() < coveredPosition) {
    event.stopImmediatePropagation()
    isReturning = true
    history.go(coveredPosition - getHistoryPosition())
  }
}

/** Must be called before the router starts, because the browser calls these listeners in the order of registration. */
export const watchBrowserBackButton = () => addEventListener('popstate', onPopState)

/**
 * Lets the back button of the phone or browser call `close` instead of leaving the page. Returns a function that must be
 * called when the cover has been closed in another way.
 */
export function closeOnBack(close: () => void): () => void {
  if (isBrowser) coveredPosition = getHistoryPosition()
  closeFunctions.push(close)
  return () => {
    const index = closeFunctions.indexOf(close)
    if (index >= 0) closeFunctions.splice(index, 1)
  }
}
