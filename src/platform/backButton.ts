import { isBrowser } from './host'

interface Overlay {
  close: () => void
  isOpen: () => boolean
  /** The page that contains the overlay. Undefined in browsers. */
  page?: Page
  /** Number of pending submissions that started while the overlay was open. Until they end, `close` may do nothing. */
  submissionCount: number
}

/** A page with the framework's method that returns its web view, or null after the page has closed. */
export interface Page {
  $getAppWebview(): { setStyle(style: { popGesture: 'none' | 'close' }): void } | null
}

const getPages = () => getCurrentPages() as unknown as Page[]

/** The open dialogs and other overlays, from bottom to top. */
let overlays: Overlay[] = []
/** The overlay that the back button has last tried to close. If it is still open, the next press leaves the page. */
let lastTriedOverlay: Overlay | undefined

/** Returns the overlay that the next press of the back button closes. If there is none, the press leaves the page. */
function findTopOverlay(): Overlay | undefined {
  overlays = overlays.filter(({ isOpen }) => isOpen())
  const currentPage = isBrowser ? undefined : getPages().at(-1)
  const topOverlay = overlays.filter(({ page }) => page === currentPage).at(-1)
  return topOverlay === lastTriedOverlay ? undefined : topOverlay
}

/**
 * Closes the top dialog or overlay of the current page. Returns false if the back button has to leave the page instead.
 */
export function closeTopOverlay(): boolean {
  const topOverlay = findTopOverlay()
  if (!topOverlay) return false
  lastTriedOverlay = topOverlay
  topOverlay.close()
  return true
}

/**
 * Lets users of iPhones close the page with a swipe, unless it has an open overlay that isn't submitting anything. The
 * swipe would close the page without asking the app. The first page and the tab pages have no swipe.
 */
function updateSwipe(page?: Page) {
  if (!page || plus.os.name !== 'iOS' || getPages().indexOf(page) < 1) return
  const isOn = overlays.every((overlay) => overlay.page !== page || overlay.submissionCount > 0)
  page.$getAppWebview()?.setStyle({ popGesture: isOn ? 'close' : 'none' })
}

/**
 * Lets users leave the page while an overlay submits something. Some sheets stay open until the server has replied, so
 * there may be no other way out: iPhones need the swipe, and on Android, the second press of the back button leaves the
 * page.
 */
export function allowLeavingDuring<Result>(submission: Promise<Result>): Promise<Result> {
  const page = isBrowser ? undefined : getPages().at(-1)
  const openOverlays = overlays.filter((overlay) => overlay.page === page)
  for (const overlay of openOverlays) overlay.submissionCount++
  updateSwipe(page)
  return submission.finally(() => {
    for (const overlay of openOverlays) overlay.submissionCount--
    lastTriedOverlay = undefined
    updateSwipe(page)
  })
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
  } else if (findTopOverlay() && getHistoryPosition() < pagePosition) {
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
 * passes `isOpen` instead. `page` is required on phones.
 */
export function closeOnBack(
  close: () => void,
  { isOpen = () => true, page }: Partial<Pick<Overlay, 'isOpen' | 'page'>> = {},
): () => void {
  if (isBrowser) pagePosition = getHistoryPosition()
  const overlay = { close, isOpen, page, submissionCount: 0 }
  overlays.push(overlay)
  updateSwipe(page)
  return () => {
    overlays = overlays.filter((other) => other !== overlay)
    updateSwipe(page)
  }
}
