/** Native elements on top of a page: videos, cover views (controls above a video) and embedded websites. */
import { defer, Emitter } from './messaging'

export type NativeElementOptions = Record<string, string | number | boolean | undefined>

abstract class Overlay<ElementType extends HTMLElement = HTMLElement> extends Emitter {
  constructor(
    readonly element: ElementType,
    styles: NativeElementOptions,
  ) {
    super()
    this.setStyles(styles)
  }
  setStyles({ position, top = 0, left = 0, width = '100%', height = '100%' }: NativeElementOptions) {
    Object.assign(this.element.style, {
      position: position === 'static' ? 'absolute' : 'fixed',
      // phones draw these elements above the whole page, but below native dialogs
      ...{ top, left, width, height, border: 0, zIndex: 2147483646 },
    })
  }
  show() {
    this.element.hidden = false
  }
  hide() {
    this.element.hidden = true
  }
  close() {
    this.element.remove()
  }
}

export class VideoPlayer extends Overlay<HTMLVideoElement> {
  constructor(document: Document, styles: NativeElementOptions) {
    super(document.createElement('video'), styles)
    const { element } = this
    for (const name of ['play', 'pause', 'ended', 'error'])
      element.addEventListener(name, () => this.fire(name, { detail: {} }))
    element.ontimeupdate = () =>
      this.fire('timeupdate', { detail: { currentTime: element.currentTime, duration: element.duration } })
    element.currentTime = Number(styles.initialTime ?? 0)
  }
  setStyles(styles: NativeElementOptions) {
    super.setStyles(styles)
    for (const name of ['muted', 'loop', 'autoplay', 'src'] as const)
      if (styles[name] !== undefined && styles[name] !== this.element[name])
        Object.assign(this.element, { [name]: styles[name] })
  }
  play = () => void this.element.play().catch(() => {})
  pause = () => this.element.pause()
  stop = () => this.element.pause()
  seek = (time: number) => void (this.element.currentTime = time)
  requestFullScreen = () => this.fire('fullscreenchange', { detail: { fullScreen: true } })
  exitFullScreen = () => this.fire('fullscreenchange', { detail: { fullScreen: false } })
}

/** A text, image or rectangle in a cover view. */
interface CoverItem {
  tag: string
  text?: string
  src?: string
  textStyles?: { color?: string; size?: string }
  rectStyles?: { color?: string; radius?: string }
  position?: NativeElementOptions
}

export class CoverView extends Overlay {
  constructor(document: Document, _id: string, styles: NativeElementOptions, items: CoverItem[] = []) {
    super(document.createElement('div'), styles)
    this.element.onclick = () => this.fire('click')
    this.draw(items)
  }
  setStyle = (styles: NativeElementOptions) => this.setStyles(styles)
  reset = () => this.element.replaceChildren()
  draw(items: CoverItem[]) {
    for (const { tag, text = '', src, textStyles = {}, rectStyles = {}, position = {} } of items) {
      const element = this.element.ownerDocument.createElement(tag === 'img' ? 'img' : 'div')
      if (src) element.setAttribute('src', src)
      element.textContent = text
      const { left = 0, top = 0, width = '100%', height = '100%' } = position
      Object.assign(element.style, {
        ...{ position: 'absolute', left, top, width, height },
        ...{ display: 'grid', placeContent: 'center', whiteSpace: 'nowrap' },
        ...{ color: textStyles.color, fontSize: textStyles.size },
        ...{ background: rectStyles.color, borderRadius: rectStyles.radius },
      })
      this.element.append(element)
    }
  }
}

export class EmbeddedWebsite extends Overlay<HTMLIFrameElement> {
  constructor(
    document: Document,
    url: string,
    readonly id: string,
    styles: NativeElementOptions,
  ) {
    super(document.createElement('iframe'), styles)
    this.element.src = url
    // by default, phones give websites access to native functions. A test reads this attribute to check that the app has
    // disabled the access
    this.element.dataset.plus = String(styles.plusrequire ?? 'normal')
    this.element.onload = () => defer(() => this.fire('loaded'))
  }
  /**
   * Ignores `top`: the app measures it from the top of the screen, but this page already starts below the title bar.
   */
  setStyles(styles: NativeElementOptions) {
    super.setStyles({ ...styles, top: 0 })
  }
  setStyle = (styles: NativeElementOptions) => this.setStyles(styles)
  getTitle = () => ''
  loadURL = (url: string) => void (this.element.src = url)
}
