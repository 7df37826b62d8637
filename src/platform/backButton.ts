import { isBrowser } from './host'

interface Overlay {
  close: () => void
  isOpen: () => boolean
  /** The page that contains the overlay. Undefined in browsers. */
  page?: Page
  /** Whether the back button has already called `close`, but the overlay has stayed open. */
  hasStayedOpen?: boolean
}

/** A page with the framework's method that returns its web view, or null after the page has closed. */
export interface Page {
  $getAppWebview(): { setStyle(style: { popGesture: 'none' | 'close' }): void } | null
}

const getPages = () => getCurrentPages() as unknown as Page[]

/** The open dialogs and other overlays, from bottom to top. */
let overlays: Overlay[] = []

/** Returns the overlay of the current page that the back button closes next. */
function findTopOverlay(): Overlay | undefined {
  overlays = overlays.filter(({ isOpen }) => isOpen())
  const currentPage = isBrowser ? undefined : getPages().at(-1)
  return overlays.filter(({ page, hasStayedOpen }) => page === currentPage && !hasStayedOpen).at(-1)
}

/**
 * Closes the top dialog or overlay of the current page. Returns false if there is none, so that the back button can leave
 * the page.
 */
export function closeTopOverlay(): boolean {
  const topOverlay = findTopOverlay()
  if (!topOverlay) return false
  // has an effect only if the overlay ignores `close`: the next press then leaves the page
  topOverlay.hasStayedOpen = true
  topOverlay.close()
  return true
}

function removeOverlay(overlay: Overlay) {
  overlays = overlays.filter((other) => other !== overlay)
  updateSwipe(overlay.page)
}

/** The pages that are submitting something, once for each submission. */
const submittingPages: (Page | undefined)[] = []

/**
 * Turns the swipe on or off with which users of iPhones close a page. The swipe closes the page without asking the app,
 * so it is off while the page has an open overlay. The first page and the tab pages have no swipe.
 */
function updateSwipe(page?: Page) {
  if (!page || plus.os.name !== 'iOS' || getPages().indexOf(page) < 1) return
  const isOn = submittingPages.includes(page) || !overlays.some((overlay) => overlay.page === page)
  page.$getAppWebview()?.setStyle({ popGesture: isOn ? 'close' : 'none' })
}

/**
 * Lets users leave the page while it submits something. Some sheets stay open until the server has replied, so there may
 * be no other way out: iPhones need the swipe, and on Android, the second press of the back button leaves the page.
 */
export function allowLeavingDuring<Result>(submission: Promise<Result>): Promise<Result> {
  const page = isBrowser ? undefined : getPages().at(-1)
  submittingPages.push(page)
  updateSwipe(page)
  return submission.finally(() => {
    submittingPages.splice(submittingPages.indexOf(page), 1)
    if (submittingPages.includes(page)) return
    for (const overlay of overlays) if (overlay.page === page) overlay.hasStayedOpen = false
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
  const overlay = { close, isOpen, page }
  overlays.push(overlay)
  updateSwipe(page)
  return () => removeOverlay(overlay)
}
