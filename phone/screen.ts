/** What the container draws itself, under the names of the browser build: title, tab bar, toasts and dialogs. */
import { isTab, onViewChange, placeViews, topView } from './webViews'
import { defer, Emitter } from './messaging'

interface Tab {
  text: string
  iconPath: string
  selectedIconPath: string
  color?: string
}

function put(parent: Element, tag: string, className = '', text = '') {
  const element = document.createElement(tag)
  element.className = className
  element.textContent = text
  parent.append(element)
  return element
}

export const keys = Object.assign(new Emitter(), { showSoftKeybord() {}, hideSoftKeybord() {} })
export const back = () => keys.fire('backbutton')

const head = put(document.body, 'div', 'uni-page-head')
const bar = put(document.body, 'uni-tabbar')
let tabs: Tab[] = []
let selected = 0
let tabBarHidden = false
let tabTapped: (event: { index: number }) => void

function drawHead() {
  const title = topView()?.getStyle().titleNView
  head.hidden = !title
  if (!title) return
  head.replaceChildren()
  head.style.background = title.backgroundColor ?? ''
  head.style.color = title.titleColor ?? ''
  if (title.autoBackButton) put(head, 'button', '', '‹').onclick = back
  put(head, 'div', 'uni-page-head__title', title.titleText)
}

function drawTabs() {
  const top = topView()
  bar.hidden = tabBarHidden || !top || !isTab(top)
  bar.replaceChildren()
  tabs.forEach(({ text, iconPath, selectedIconPath }, index) => {
    const item = put(bar, 'div', 'uni-tabbar__item')
    const icon = put(item, 'img') as HTMLImageElement
    icon.src = `../app${index === selected ? selectedIconPath : iconPath}`
    put(item, 'div', '', text)
    item.onclick = () => defer(() => tabTapped({ index }))
  })
}

/** What lies over whatever page is on screen. It stands in that page's document, as in the browser build. */
const layers = new Set<HTMLElement>()
const placeLayers = () => layers.forEach((layer) => topView()?.cover(layer))

function lay(tag: string) {
  const layer = document.createElement(tag)
  layer.className = 'native'
  layers.add(layer)
  placeLayers()
  return layer
}

function lift(layer?: HTMLElement) {
  if (!layer) return
  layer.remove()
  layers.delete(layer)
}

export function drawScreen() {
  placeViews()
  placeLayers()
  drawHead()
  drawTabs()
}
onViewChange(drawScreen)

export const startTabs = (list: Tab[]) => (tabs = structuredClone(list))

/** The native tab bar, as the framework asks for it. */
export const tabBar = {
  onClick: (tapped: typeof tabTapped) => void (tabTapped = tapped),
  switchSelect({ index }: { index: number }) {
    selected = index
    drawTabs()
  },
  setTabBarItem({ index, ...item }: Partial<Tab> & { index: number }) {
    Object.assign(tabs[index], JSON.parse(JSON.stringify(item)))
    drawTabs()
  },
  hideTabBar() {
    tabBarHidden = true
    drawScreen()
  },
  showTabBar() {
    tabBarHidden = false
    drawScreen()
  },
  onMaskClick() {},
  onMidButtonClick() {},
  setTabBarStyle() {},
  setMask() {},
}

let toast: HTMLElement | undefined
let preview: HTMLElement | undefined

function showToast(text: string, { modal = false } = {}) {
  lift(toast)
  const shown = (toast = lay('uni-toast'))
  if (modal) put(shown, 'div', 'uni-mask').style.pointerEvents = 'auto'
  const label = put(shown, 'p', 'uni-toast__content', text)
  return {
    close: () => lift(shown),
    setTitle: (text: string) => void (label.textContent = text),
  }
}

type Answer = (event: { index: number }) => void

function ask(
  kind: string,
  title: string,
  content: string,
  choices: [text: string, index: number][],
  answer: Answer,
) {
  const dialog = lay(kind)
  const box = put(dialog, 'div', 'box')
  if (title) put(box, 'div', `${kind}__title`, title).style.fontWeight = 'bold'
  if (content) put(box, 'div', `${kind}__bd`, content)
  for (const [text, index] of choices) {
    const button = put(box, 'div', `${kind}__btn`, text)
    button.setAttribute('role', 'button')
    button.onclick = () => {
      lift(dialog)
      defer(() => answer({ index }))
    }
  }
}

/** A wheel to choose a row from, which the framework opens as a page of the container's own. */
export class Picker extends Emitter {
  constructor(
    private rows: string[],
    private choose: (answer: { event: string; value: number }) => void,
  ) {
    super()
  }
  show() {
    const answer = ({ index }: { index: number }) => this.choose({ event: 'change', value: index })
    ask(
      'uni-picker',
      '',
      '',
      this.rows.map((text, index) => [text, index]),
      answer,
    )
  }
  close() {
    this.fire('close')
  }
}

export const nativeUI = {
  toast(text: string) {
    const { close } = showToast(text)
    setTimeout(close, 2000)
  },
  showWaiting: showToast,
  closeWaiting: () => lift(toast),
  closeToast: () => lift(toast),
  confirm(content: string, answer: Answer, title: string, buttons: string[]) {
    ask(
      'uni-modal',
      title,
      content,
      Array.from(buttons, (text, index) => [text, index]),
      answer,
    )
  },
  actionSheet(
    { title, cancel, buttons }: { title: string; cancel: string; buttons: { title: string }[] },
    answer: Answer,
  ) {
    const choices = Array.from(buttons, (one, index): [string, number] => [one.title, index + 1])
    ask('uni-actionsheet', title, '', [...choices, [cancel, 0]], answer)
  },
  previewImage(urls: string[], { current = 0 } = {}) {
    lift(preview)
    preview = lay('div')
    preview.id = 'u-a-p'
    const picture = put(preview, 'img') as HTMLImageElement
    picture.src = urls[current]
    picture.onclick = () => lift(preview)
  },
  closePreviewImage: () => lift(preview),
}
