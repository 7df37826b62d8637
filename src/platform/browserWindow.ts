/**
 * Browser-only adjustments of navigation, input and window.
 */

/**
 * Reloads the app if the user enters the URL of a page or follows an external link to it while the app is running.
 * Otherwise, the framework would mistake the page for one that is already open, and miss its scroll and close events.
 */
export function reloadOnUrlChange() {
  const onPopState = (event: PopStateEvent) => {
    // history entries created by the app itself have a state
    if (event.state) return
    event.stopImmediatePropagation()
    location.reload()
  }
  window.addEventListener('popstate', onPopState, { capture: true })
}

/**
 * Prevents embedded external websites from navigating the app: the framework obeys navigation messages from any sender.
 */
export function ignoreForeignMessages() {
  const onMessage = (event: MessageEvent<{ type?: string } | null>) => {
    if (event.data?.type === 'WEB_INVOKE_APPSERVICE') event.stopImmediatePropagation()
  }
  window.addEventListener('message', onMessage, { capture: true })
}

const parseUserId = (storedUser: string | null) => /"userId":"?(\d+)/.exec(storedUser ?? '')?.[1]

/**
 * Reloads the app if, in another tab, the user signs out or another user signs in. Otherwise this tab would continue to
 * show and send the previous user's data.
 */
export function reloadOnUserChange() {
  window.addEventListener('storage', ({ key, oldValue, newValue }) => {
    const previousUserId = key === 'userInfo' ? parseUserId(oldValue) : undefined
    if (previousUserId && previousUserId !== parseUserId(newValue)) location.reload()
  })
}

/**
 * Protects against clickjacking: another website could suddenly show the app where the user is about to tap. New
 * buttons ignore taps for a moment (`ignore-early-taps` in uni.scss). This function restarts the delay when the window
 * becomes visible, and whenever the user taps a button that is still blocked.
 */
export function ignoreAccidentalTaps() {
  const isIgnoringTaps = (animation: Animation) => animation.playState === 'running'
  const getButtonAnimations = () =>
    (document.getAnimations?.() ?? []).filter(
      (animation) => (animation as CSSAnimation).animationName === 'ignore-taps',
    )
  const isTapped = ({ clientX, clientY }: PointerEvent, { effect }: Animation) => {
    const box = (effect as KeyframeEffect).target!.getBoundingClientRect()
    return clientX >= box.left && clientX <= box.right && clientY >= box.top && clientY <= box.bottom
  }
  const restartAnimation = (animation: Animation) => (animation.currentTime = 0)
  document.addEventListener(
    'visibilitychange',
    () => document.hidden || getButtonAnimations().forEach(restartAnimation),
  )
  const onPointerDown = (event: PointerEvent) =>
    getButtonAnimations()
      .filter((animation) => isIgnoringTaps(animation) && isTapped(event, animation))
      .forEach(restartAnimation)
  window.addEventListener('pointerdown', onPointerDown, { capture: true })
}

/**
 * On large screens, the app runs in an iframe with the size of a phone (see index.html). This function keeps the
 * URL, title and history of the outer document in sync, so that reloading, the back button and bookmarks work. It also
 * adapts the app to a mouse. Outside an iframe, it only keeps the title up to date.
 */
export function adaptToDesktopFrame() {
  const { parent } = window
  syncTitle(parent.document)
  if (parent === window) return
  const outerHistory = parent.history
  const { replaceState } = history
  const copyOuterUrl = () => replaceState.call(history, outerHistory.state, '', parent.location.hash || '#/')
  for (const method of ['pushState', 'replaceState'] as const)
    history[method] = (...args) => {
      outerHistory[method](...args)
      copyOuterUrl()
    }
  parent.onpopstate = ({ state }) => {
    copyOuterUrl()
    window.dispatchEvent(new PopStateEvent('popstate', { state }))
  }
  copyOuterUrl()
  const style = document.createElement('style')
  style.textContent = '* { scrollbar-width: none }'
  document.head.append(style)
  emulateTouchWithMouse()
  addEventListener('wheel', keepWheelInOverlay, { passive: false })
}

/** The event bus of uni-app, which exposes it as a global variable. */
declare const UniServiceJSBridge: {
  on(event: 'onNavigationBarChange', listener: (bar: { titleText?: string }) => void): void
}

/**
 * Shows the title of the current page in the browser tab. For pages without a title, it shows the app's name
 * instead of the previous page's title or the default title of pages.json, 'Tamric'.
 */
function syncTitle(outerDocument: Document) {
  UniServiceJSBridge.on('onNavigationBarChange', ({ titleText = '' }) => {
    outerDocument.title = titleText.replace(/^(Tamric)?$/, 'Velmora')
  })
}

/**
 * Prevents the mouse wheel from scrolling the page below an overlay. Scrollable content in the overlay still scrolls.
 */
function keepWheelInOverlay(event: WheelEvent) {
  const { clientX, clientY, deltaX, deltaY } = event
  // zooming and horizontal scrolling are allowed
  if (event.ctrlKey || Math.abs(deltaX) > Math.abs(deltaY)) return
  const isScrollable = (element: Element) => {
    const { scrollTop, scrollHeight, clientHeight } = element
    const scrollableDistance = deltaY < 0 ? scrollTop : scrollHeight - clientHeight - scrollTop
    return scrollableDistance >= 1 && /auto|scroll/.test(getComputedStyle(element).overflowY)
  }
  // the content of a scrollable element can move, even if that element is in an overlay
  const isFixed = (element: Element | null): boolean =>
    !!element &&
    !isScrollable(element) &&
    (/fixed|sticky/.test(getComputedStyle(element).position) || isFixed(element.parentElement))
  for (const element of document.elementsFromPoint(clientX, clientY)) {
    if (isScrollable(element)) return
    // smaller fixed elements are bars, not overlays
    if (element.clientHeight > innerHeight / 2 && isFixed(element)) return event.preventDefault()
  }
}

/** Elements of uni-app that already handle mouse events. */
const MOUSE_AWARE_ELEMENTS = 'uni-swiper, uni-picker-view, uni-movable-view, uni-slider'

/**
 * Turns mouse events into touch events, so that a mouse can drag, long-press, and scroll horizontal rows, which have
 * no scrollbars. Releasing the button after dragging doesn't count as a click.
 */
function emulateTouchWithMouse() {
  const isHorizontalRow = (element: Element) =>
    element.scrollWidth > element.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(element).overflowX)
  let pressedElement: Element | undefined
  let draggedRow: HTMLElement | null = null
  let draggedDistance = 0
  const dispatchTouch = (type: string, { clientX, clientY, pageX, pageY }: PointerEvent) => {
    if (!pressedElement || pressedElement.closest(MOUSE_AWARE_ELEMENTS)) return
    const touch = { identifier: 0, target: pressedElement, clientX, clientY, pageX, pageY }
    const touches = type === 'touchend' ? [] : [touch]
    const event = new Event(type, { bubbles: true, cancelable: true })
    pressedElement.dispatchEvent(
      Object.assign(event, { touches, targetTouches: touches, changedTouches: [touch] }),
    )
  }
  addEventListener('pointerdown', (event) => {
    draggedDistance = 0
    if (event.pointerType !== 'mouse' || event.button) return
    pressedElement = event.target as Element
    draggedRow = event.target as HTMLElement
    while (draggedRow && !isHorizontalRow(draggedRow)) draggedRow = draggedRow.parentElement
    // with scroll snapping, the row would jump back at each movement
    if (draggedRow) draggedRow.style.scrollSnapType = 'none'
    dispatchTouch('touchstart', event)
  })
  addEventListener('pointermove', (event) => {
    if (!pressedElement || !event.buttons) return
    draggedDistance += Math.abs(event.movementX) + Math.abs(event.movementY)
    if (draggedRow) draggedRow.scrollLeft -= event.movementX
    dispatchTouch('touchmove', event)
  })
  addEventListener('pointerup', (event) => {
    dispatchTouch('touchend', event)
    draggedRow?.style.removeProperty('scroll-snap-type')
    pressedElement = undefined
  })
  addEventListener('dragstart', (event) => event.preventDefault())
  addEventListener('click', (event) => draggedDistance > 8 && event.stopPropagation(), { capture: true })
}
