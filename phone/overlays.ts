/** What the container lays over a page by itself: films, what covers them, and pages of the web. */
import { defer, Emitter } from './messaging'

export type Styles = Record<string, string | number | boolean | undefined>

abstract class Layer<Box extends HTMLElement = HTMLElement> extends Emitter {
  constructor(
    readonly box: Box,
    styles: Styles,
  ) {
    super()
    this.setStyles(styles)
  }
  setStyles({ position, top = 0, left = 0, width = '100%', height = '100%' }: Styles) {
    Object.assign(this.box.style, {
      position: position === 'static' ? 'absolute' : 'fixed',
      ...{ top, left, width, height, border: 0, zIndex: 1 },
    })
  }
  show() {
    this.box.hidden = false
  }
  hide() {
    this.box.hidden = true
  }
  close() {
    this.box.remove()
  }
}

export class Film extends Layer<HTMLVideoElement> {
  constructor(document: Document, styles: Styles) {
    super(document.createElement('video'), styles)
    const { box } = this
    for (const name of ['play', 'pause', 'ended', 'error'])
      box.addEventListener(name, () => this.fire(name, { detail: {} }))
    box.ontimeupdate = () =>
      this.fire('timeupdate', { detail: { currentTime: box.currentTime, duration: box.duration } })
    box.currentTime = Number(styles.initialTime ?? 0)
  }
  setStyles(styles: Styles) {
    super.setStyles(styles)
    for (const name of ['muted', 'loop', 'autoplay', 'src'] as const)
      if (styles[name] !== undefined && styles[name] !== this.box[name])
        Object.assign(this.box, { [name]: styles[name] })
  }
  play = () => void this.box.play().catch(() => {})
  pause = () => this.box.pause()
  stop = () => this.box.pause()
  seek = (time: number) => void (this.box.currentTime = time)
  requestFullScreen = () => this.fire('fullscreenchange', { detail: { fullScreen: true } })
  exitFullScreen = () => this.fire('fullscreenchange', { detail: { fullScreen: false } })
}

interface Piece {
  tag: string
  text?: string
  src?: string
  textStyles?: { color?: string; size?: string }
  rectStyles?: { color?: string; radius?: string }
  position?: Styles
}

export class Cover extends Layer {
  constructor(document: Document, _id: string, styles: Styles, pieces: Piece[] = []) {
    super(document.createElement('div'), styles)
    this.box.onclick = () => this.fire('click')
    this.draw(pieces)
  }
  setStyle = (styles: Styles) => this.setStyles(styles)
  reset = () => this.box.replaceChildren()
  draw(pieces: Piece[]) {
    for (const { tag, text = '', src, textStyles = {}, rectStyles = {}, position = {} } of pieces) {
      const piece = this.box.ownerDocument.createElement(tag === 'img' ? 'img' : 'div')
      if (src) piece.setAttribute('src', src)
      piece.textContent = text
      const { left = 0, top = 0, width = '100%', height = '100%' } = position
      Object.assign(piece.style, {
        ...{ position: 'absolute', left, top, width, height },
        ...{ display: 'grid', placeContent: 'center', whiteSpace: 'nowrap' },
        ...{ color: textStyles.color, fontSize: textStyles.size },
        ...{ background: rectStyles.color, borderRadius: rectStyles.radius },
      })
      this.box.append(piece)
    }
  }
}

/** A page of the web inside a page. */
export class WebPage extends Layer<HTMLIFrameElement> {
  constructor(
    document: Document,
    url: string,
    readonly id: string,
    styles: Styles,
  ) {
    super(document.createElement('iframe'), styles)
    this.box.src = url
    // a phone gives pages of the web its functions, unless it is told not to
    this.box.dataset.plus = String(styles.plusrequire ?? 'normal')
    this.box.onload = () => defer(() => this.fire('loaded'))
  }
  /** Its top is told from that of the screen, and here the view begins below the title bar. */
  setStyles(styles: Styles) {
    super.setStyles({ ...styles, top: 0 })
  }
  setStyle = (styles: Styles) => this.setStyles(styles)
  getTitle = () => ''
  loadURL = (url: string) => void (this.box.src = url)
}
