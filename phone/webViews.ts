import { safeAreaOf } from './safeArea'
import { count, defer, Emitter } from './messaging'

export interface Style {
  titleNView?: { titleText?: string; titleColor?: string; backgroundColor?: string; autoBackButton?: boolean }
  [name: string]: unknown
}

const edges = safeAreaOf(location.search)
const TITLE_BAR = 44
const TAB_BAR = 50 + edges.bottom
document.body.style.cssText = `--top: ${edges.top}px; --bottom: ${edges.bottom}px`

export const safeArea = {
  ...edges,
  left: 0,
  right: 0,
  deviceTop: edges.top,
  deviceBottom: edges.bottom,
}

const views = new Map<string, WebView>()
/** Those above the tabs, the top one last. */
let stack: WebView[] = []
const tabs = new Set<WebView>()
let tab: WebView | undefined

let changed = () => {}
/** Hears of every view that comes, goes or gets another title. */
export const onViewChange = (work: () => void) => void (changed = work)

export const viewOf = (id: string) => views.get(id) ?? null
export const allViews = () => [...views.values()]
export const topView = () => stack.at(-1) ?? tab
export const isTab = (view: WebView) => tabs.has(view)

/** A page's own browser: it gets its content as scripts to run, and answers by messages. */
export class WebView extends Emitter {
  private frame = document.createElement('iframe')
  readonly ready: Promise<void>
  private early: string[] | undefined = []

  constructor(
    readonly id: string,
    private style: Style = {},
    extras: object = {},
  ) {
    super()
    Object.assign(this, extras)
    views.set(id, this)
    this.frame.className = 'view'
    this.frame.name = id
    this.frame.src = 'view.html'
    this.ready = new Promise((ready) => (this.frame.onload = ready)).then(() => {
      const { early } = this
      this.early = undefined
      early?.forEach((code) => this.evalJS(code))
      changed()
    })
    document.body.append(this.frame)
  }
  evalJS(code: string) {
    if (this.early) return void this.early.push(code)
    count(code)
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
  setStyle({ titleNView, ...style }: Style) {
    this.style = { ...this.style, ...style }
    if (titleNView) this.style.titleNView = { ...this.style.titleNView, ...titleNView }
    changed()
  }
  getTitleNView() {
    return this.style.titleNView ? {} : null
  }
  /** Where it stands on the screen, beside the native bars, and whether it is seen. */
  place(isTop: boolean) {
    const top = this.style.titleNView ? edges.top + TITLE_BAR : 0
    this.frame.style.top = `${top}px`
    this.frame.style.height = `calc(100% - ${top + (isTab(this) ? TAB_BAR : 0)}px)`
    this.frame.classList.toggle('top', isTop)
  }
  getSafeAreaInsets() {
    return safeArea
  }
  /** Lays something native over the whole screen while this page is on it. */
  cover(layer: HTMLElement) {
    const { documentElement } = this.early ? document : this.frame.contentDocument!
    if (layer.parentNode !== documentElement) documentElement.append(layer)
  }
  /** Lays something native over the page. */
  append({ box }: { box: HTMLElement }) {
    this.frame.contentDocument!.body.append(box)
  }
  remove({ box }: { box: HTMLElement }) {
    box.remove()
  }
  children() {
    return []
  }
  show(_animation?: string, _time?: number, done?: () => void) {
    const view = viewOf(this.id)
    // closed before it came on screen
    if (!view) return
    this.frame.classList.add('shown')
    if (isTab(view)) tab = view
    else stack = [...stack.filter((other) => other !== view), view]
    changed()
    this.fire('show')
    if (done) defer(done)
  }
  hide() {
    stack = stack.filter((view) => view !== this)
    changed()
    this.fire('hide')
  }
  close() {
    this.hide()
    this.fire('close')
    views.delete(this.id)
    tabs.delete(this)
    if (tab === this) tab = undefined
    this.frame.remove()
    changed()
  }
  beginPullToRefresh() {
    this.fire('pullToRefresh')
  }
  endPullToRefresh() {}
  setPullToRefresh() {}
  setSoftinputTemporary() {}
}

/** Puts a page below the tab bar in place of above all tabs. */
export function makeTab(id: string) {
  const view = views.get(id)
  if (!view) return
  tabs.add(view)
  stack = stack.filter((other) => other !== view)
  changed()
}

export function placeViews() {
  for (const view of views.values()) view.place(view === topView())
}
