import { isBrowser } from './host'

interface Overlay {
  close: () => void
  isOpen: () => boolean
}

/** The dialogs and other overlays on the page, from bottom to top. */
let overlays: Overlay[] = []

function hasOverlay(): boolean {
  overlays = overlays.filter(({ isOpen }) => isOpen())
  return overlays.length > 0
}

/** Closes the top dialog or overlay. Returns false if there is none, so that the back button can leave the page. */
export function closeTopOverlay(): boolean {
  if (!hasOverlay()) return false
  overlays.pop()!.close()
  return true
}

/** Position of the current page in the browser's history, which the router stores there. */
const getHistoryPosition = () => (history.state as { position?: number } | null)?.position ?? 0
/** Value of `getHistoryPosition` for the page below the overlays. */
let pagePosition = 0
let isReturning = false

/**
 * Makes the browser's back button close the top overlay instead of leaving the page. Browsers can't cancel a step back,
 * so the app first goes forward to the page again, and hides both steps from the router. Only then does it close the
 * overlay, because closing may open another page.
 */
function onPopState(event: PopStateEvent) {
  if (isReturning) {
    event.stopImmediatePropagation()
    isReturning = false
    closeTopOverlay()
  } else if (hasOverlay() && getHistoryPosition() < pagePosition) {
    event.stopImmediatePropagation()
    isReturning = true
    history.go(pagePosition - getHistoryPosition())
  }
}

/** Must be called before the router starts, because the browser calls these listeners in the order of registration. */
export const watchBrowserBackButton = () => addEventListener('popstate', onPopState)

/**
 * Lets the back button of the phone or browser call `close`, which closes a dialog or overlay, instead of leaving the
 * page. Call the returned function when the overlay has been closed in another way. If the caller can't notice that, it
 * passes `isOpen` instead.
 */
export function closeOnBack(close: () => void, isOpen = () => true): () => void {
  if (isBrowser) pagePosition = getHistoryPosition()
  const overlay = { close, isOpen }
  overlays.push(overlay)
  return () => void (overlays = overlays.filter((other) => other !== overlay))
}
