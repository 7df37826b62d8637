/**
 * An address that the user types, or follows from outside, into the running app is a visit of its own. The
 * container would take the page for one that it has opened before, and hear neither its scrolling nor its end.
 */
export function startVisitsAnew() {
  const visit = (event: PopStateEvent) => {
    // the entries that the app made itself carry a state
    if (event.state) return
    event.stopImmediatePropagation()
    location.reload()
  }
  window.addEventListener('popstate', visit, { capture: true })
}

/** Pages of the web that the app shows may not lead it anywhere: the container would follow whoever asks. */
export function hearNoStrangers() {
  const hear = (event: MessageEvent<{ type?: string } | null>) => {
    if (event.data?.type === 'WEB_INVOKE_APPSERVICE') event.stopImmediatePropagation()
  }
  window.addEventListener('message', hear, { capture: true })
}

const userIn = (stored: string | null) => /"userId":"?(\d+)/.exec(stored ?? '')?.[1]

/** Another tab has signed the user out, or somebody else in: what stands here is not theirs, nor is it to be sent. */
export function stayWithUser() {
  window.addEventListener('storage', ({ key, oldValue, newValue }) => {
    const former = key === 'userInfo' ? userIn(oldValue) : undefined
    if (former && former !== userIn(newValue)) location.reload()
  })
}

/**
 * Buttons that have just come are deaf for a moment (`telling` in uni.scss). They are so again when the window comes to
 * the front, and for as long as somebody taps them in a row: a page of others may have opened this one under the finger.
 */
export function deafenButtons() {
  const isFresh = (animation: Animation) => animation.playState === 'running'
  const buttons = () =>
    (document.getAnimations?.() ?? []).filter(
      (animation) => (animation as CSSAnimation).animationName === 'deafen',
    )
  const isAt = ({ clientX, clientY }: PointerEvent, { effect }: Animation) => {
    const box = (effect as KeyframeEffect).target!.getBoundingClientRect()
    return clientX >= box.left && clientX <= box.right && clientY >= box.top && clientY <= box.bottom
  }
  const begin = (animation: Animation) => (animation.currentTime = 0)
  document.addEventListener('visibilitychange', () => document.hidden || buttons().forEach(begin))
  const tap = (event: PointerEvent) =>
    buttons()
      .filter((button) => isFresh(button) && isAt(event, button))
      .forEach(begin)
  window.addEventListener('pointerdown', tap, { capture: true })
}

/**
 * On a screen larger than a phone's the app runs in a frame (see index.html). The document around it has the address,
 * the title and the history: a reload, the way back, a bookmark and a copied address are those of the page on screen.
 */
export function showInWindow() {
  const { parent } = window
  nameWindow(parent.document)
  if (parent === window) return
  const entries = parent.history
  const { replaceState } = history
  const follow = () => replaceState.call(history, entries.state, '', parent.location.hash || '#/')
  for (const change of ['pushState', 'replaceState'] as const)
    history[change] = (...entry) => {
      entries[change](...entry)
      follow()
    }
  parent.onpopstate = ({ state }) => {
    follow()
    window.dispatchEvent(new PopStateEvent('popstate', { state }))
  }
  follow()
  const plain = document.createElement('style')
  plain.textContent = '* { scrollbar-width: none }'
  document.head.append(plain)
  touchByMouse()
  addEventListener('wheel', keepWheel, { passive: false })
  enterWhatIsTyped()
}

/** The framework's events, which it makes available under this name. */
declare const UniServiceJSBridge: {
  on(event: 'onNavigationBarChange', listener: (bar: { titleText?: string }) => void): void
}

/**
 * Names the browser tab after the page on screen. For a page without a title, the framework would keep the name of
 * the previous page. 'Tamric' is its default title.
 */
function nameWindow(shown: Document) {
  UniServiceJSBridge.on('onNavigationBarChange', ({ titleText = '' }) => {
    shown.title = titleText.replace(/^(Tamric)?$/, 'Velmora')
  })
}

/** The container's fields tell what is typed up to 100 ms later: a quick enter key would send it without its end. */
function enterWhatIsTyped() {
  let endsWord = false
  const isEnter = ({ key, isTrusted }: KeyboardEvent) => key === 'Enter' && isTrusted
  // 229 is a key that an input method takes for itself
  const press = (event: KeyboardEvent) => isEnter(event) && (endsWord = event.keyCode === 229)
  const release = (event: KeyboardEvent) => {
    if (!isEnter(event)) return
    event.stopPropagation()
    const enter = () =>
      event.target!.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter', bubbles: true }))
    if (!endsWord) setTimeout(enter, 110)
  }
  addEventListener('keydown', press, { capture: true })
  addEventListener('keyup', release, { capture: true })
}

/** What covers the page keeps the wheel from it, as it keeps a finger; what scrolls inside may have it. */
function keepWheel(event: WheelEvent) {
  const { clientX, clientY, deltaX, deltaY } = event
  // rows that go on to the side, and a page that is being enlarged
  if (event.ctrlKey || Math.abs(deltaX) > Math.abs(deltaY)) return
  const isFixed = (element: Element | null): boolean =>
    !!element && (/fixed|sticky/.test(getComputedStyle(element).position) || isFixed(element.parentElement))
  for (const element of document.elementsFromPoint(clientX, clientY)) {
    const { scrollTop, scrollHeight, clientHeight } = element
    const room = deltaY < 0 ? scrollTop : scrollHeight - clientHeight - scrollTop
    if (room >= 1 && /auto|scroll/.test(getComputedStyle(element).overflowY)) return
    // a bar at the edge covers nothing
    if (clientHeight > innerHeight / 2 && isFixed(element)) return event.preventDefault()
  }
}

/** The container's own parts hear a mouse themselves. */
const HEARS = 'uni-swiper, uni-picker-view, uni-movable-view, uni-slider'

/**
 * A mouse does what a finger does: it pushes rows that go on beside the screen, which have no bars and which no wheel
 * turns, rests on a card, and drags what can be dragged. Where it ends a push it opens nothing.
 */
function touchByMouse() {
  const isRow = (element: Element) =>
    element.scrollWidth > element.clientWidth + 1 && /auto|scroll/.test(getComputedStyle(element).overflowX)
  let held: Element | undefined
  let row: HTMLElement | null = null
  let way = 0
  const touch = (type: string, { clientX, clientY, pageX, pageY }: PointerEvent) => {
    if (!held || held.closest(HEARS)) return
    const finger = { identifier: 0, target: held, clientX, clientY, pageX, pageY }
    const touches = type === 'touchend' ? [] : [finger]
    const event = new Event(type, { bubbles: true, cancelable: true })
    held.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: [finger] }))
  }
  addEventListener('pointerdown', (event) => {
    way = 0
    if (event.pointerType !== 'mouse' || event.button) return
    held = event.target as Element
    row = event.target as HTMLElement
    while (row && !isRow(row)) row = row.parentElement
    // else it would jump back at each step
    if (row) row.style.scrollSnapType = 'none'
    touch('touchstart', event)
  })
  addEventListener('pointermove', (event) => {
    if (!held || !event.buttons) return
    way += Math.abs(event.movementX) + Math.abs(event.movementY)
    if (row) row.scrollLeft -= event.movementX
    touch('touchmove', event)
  })
  addEventListener('pointerup', (event) => {
    touch('touchend', event)
    row?.style.removeProperty('scroll-snap-type')
    held = undefined
  })
  addEventListener('dragstart', (event) => event.preventDefault())
  addEventListener('click', (event) => way > 8 && event.stopPropagation(), { capture: true })
}
