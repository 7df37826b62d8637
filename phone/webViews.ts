import { getSafeArea } from './safeArea'
import { countMessage, defer, Emitter } from './messaging'

export interface WebViewOptions {
  /** The native title bar. */
  titleNView?: { titleText?: string; titleColor?: string; backgroundColor?: string; autoBackButton?: boolean }
  [name: string]: unknown
}

const safeAreaInsets = getSafeArea(location.search)
const TITLE_BAR_HEIGHT = 44
const TAB_BAR_HEIGHT = 50 + safeAreaInsets.bottom
document.body.style.cssText = `--top: ${safeAreaInsets.top}px; --bottom: ${safeAreaInsets.bottom}px`

export const safeArea = {
  ...safeAreaInsets,
  left: 0,
  right: 0,
  deviceTop: safeAreaInsets.top,
  deviceBottom: safeAreaInsets.bottom,
}

const viewsById = new Map<string, WebView>()
/** The pages that were opened above the tab pages. The last page is visible. */
let pageStack: WebView[] = []
const tabViews = new Set<WebView>()
let currentTab: WebView | undefined

let notifyChange = () => {}
/** Sets the function to call after a page was opened or closed, or its title was changed. */
export const onViewChange = (task: () => void) => void (notifyChange = task)

export const getViewById = (id: string) => viewsById.get(id) ?? null
export const getAllViews = () => [...viewsById.values()]
export const getTopView = () => pageStack.at(-1) ?? currentTab
export const isTab = (view: WebView) => tabViews.has(view)

/** The web view of a page. The app logic sends scripts to update the page, and the page sends messages back. */
export class WebView extends Emitter {
  private frame = document.createElement('iframe')
  readonly ready: Promise<void>
  /** Scripts received before the page has loaded; undefined after that. */
  private pendingScripts: string[] | undefined = []

  constructor(
    readonly id: string,
    private style: WebViewOptions = {},
    /** Additional properties that the framework stores in the web view. */
    extras: object = {},
  ) {
    super()
    Object.assign(this, extras)
    viewsById.set(id, this)
    this.frame.className = 'view'
    this.frame.name = id
    this.frame.src = 'view.html'
    this.ready = new Promise((resolve) => (this.frame.onload = resolve)).then(() => {
      const { pendingScripts } = this
      this.pendingScripts = undefined
      pendingScripts?.forEach((code) => this.evalJS(code))
      notifyChange()
    })
    document.body.append(this.frame)
  }
  evalJS(code: string) {
    if (this.pendingScripts) return void this.pendingScripts.push(code)
    countMessage(code)
    const { contentWindow } = this.frame as { contentWindow: (Window & { eval(code: string): void }) | null }
    defer(() => contentWindow?.eval(code))
  }
  evalJSSync(code: string) {
    return (this.frame.contentWindow as Window & { eval(code: string): unknown }).eval(code)
  }
  getURL() {
    return 'www/__uniappview.html'
  }
  getStyle() {
    return this.style
  }
  setStyle({ titleNView, ...style }: WebViewOptions) {
    this.style = { ...this.style, ...style }
    if (titleNView) this.style.titleNView = { ...this.style.titleNView, ...titleNView }
    notifyChange()
  }
  getTitleNView() {
    return this.style.titleNView ? {} : null
  }
  /** Places the page between the native bars, and shows it if it is the top page. */
  updateLayout(isTop: boolean) {
    const top = this.style.titleNView ? safeAreaInsets.top + TITLE_BAR_HEIGHT : 0
    this.frame.style.top = `${top}px`
    this.frame.style.height = `calc(100% - ${top + (isTab(this) ? TAB_BAR_HEIGHT : 0)}px)`
    this.frame.classList.toggle('top', isTop)
  }
  getSafeAreaInsets() {
    return safeArea
  }
  attachOverlay(overlay: HTMLElement) {
    const { documentElement } = this.pendingScripts ? document : this.frame.contentDocument!
    if (overlay.parentNode !== documentElement) documentElement.append(overlay)
  }
  /** Adds a native element, such as a video, to the page. */
  append({ element }: { element: HTMLElement }) {
    this.frame.contentDocument!.body.append(element)
  }
  remove({ element }: { element: HTMLElement }) {
    element.remove()
  }
  children() {
    return []
  }
  show(_animation?: string, _time?: number, onDone?: () => void) {
    const view = getViewById(this.id)
    // the page may have been closed before it was shown
    if (!view) return
    this.frame.classList.add('shown')
    if (isTab(view)) currentTab = view
    else pageStack = [...pageStack.filter((openView) => openView !== view), view]
    notifyChange()
    this.fire('show')
    if (onDone) defer(onDone)
  }
  hide() {
    pageStack = pageStack.filter((view) => view !== this)
    notifyChange()
    this.fire('hide')
  }
  close() {
    this.hide()
    this.fire('close')
    viewsById.delete(this.id)
    tabViews.delete(this)
    if (currentTab === this) currentTab = undefined
    this.frame.remove()
    notifyChange()
  }
  beginPullToRefresh() {
    this.fire('pullToRefresh')
  }
  endPullToRefresh() {}
  setPullToRefresh() {}
  setSoftinputTemporary() {}
}

/** Turns a page into a tab page, which is shown above the tab bar. */
export function turnIntoTab(id: string) {
  const view = viewsById.get(id)
  if (!view) return
  tabViews.add(view)
  pageStack = pageStack.filter((openView) => openView !== view)
  notifyChange()
}

export function layoutViews() {
  for (const view of viewsById.values()) view.updateLayout(view === getTopView())
}
