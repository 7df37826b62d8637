/**
 * Emulates the native UI: title bar, tab bar, toasts and dialogs. Elements are named as in the browser build, so that
 * the same tests find them.
 */
import { isTab, onViewChange, layoutViews, getTopView } from './webViews'
import { defer, Emitter } from './messaging'

interface Tab {
  text: string
  iconPath: string
  selectedIconPath: string
  color?: string
}

function appendElement(parent: Element, tag: string, className = '', text = '') {
  const element = document.createElement(tag)
  element.className = className
  element.textContent = text
  parent.append(element)
  return element
}

export const hardwareKeys = Object.assign(new Emitter(), { showSoftKeybord() {}, hideSoftKeybord() {} })
export const isIphone = new URLSearchParams(location.search).get('os') === 'iOS'

/**
 * Goes back like a user: with the phone's back button or, on iPhones, with a swipe from the edge of the screen. The swipe
 * closes the page without asking the app. Only the page's style can prevent it.
 */
export function pressBack() {
  if (!isIphone) return hardwareKeys.fire('backbutton')
  const view = getTopView()!
  const { popGesture = 'close' } = view.getStyle()
  if (popGesture !== 'close') return
  view.close()
  view.fire('popGesture', { type: 'end', result: true })
}

const titleBar = appendElement(document.body, 'div', 'uni-page-head')
const tabBarElement = appendElement(document.body, 'uni-tabbar')
let tabs: Tab[] = []
let selectedTabIndex = 0
let isTabBarHidden = false
let onTabTap: (event: { index: number }) => void

function renderTitleBar() {
  const barStyle = getTopView()?.getStyle().titleNView
  titleBar.hidden = !barStyle
  if (!barStyle) return
  titleBar.replaceChildren()
  titleBar.style.background = barStyle.backgroundColor ?? ''
  titleBar.style.color = barStyle.titleColor ?? ''
  if (barStyle.autoBackButton)
    appendElement(titleBar, 'button', '', '‹').onclick = () => hardwareKeys.fire('backbutton')
  appendElement(titleBar, 'div', 'uni-page-head__title', barStyle.titleText)
}

function renderTabBar() {
  const visibleView = getTopView()
  tabBarElement.hidden = isTabBarHidden || !visibleView || !isTab(visibleView)
  tabBarElement.replaceChildren()
  tabs.forEach(({ text, iconPath, selectedIconPath }, index) => {
    const tabElement = appendElement(tabBarElement, 'div', 'uni-tabbar__item')
    const icon = appendElement(tabElement, 'img') as HTMLImageElement
    icon.src = `../app${index === selectedTabIndex ? selectedIconPath : iconPath}`
    appendElement(tabElement, 'div', '', text)
    tabElement.onclick = () => defer(() => onTabTap({ index }))
  })
}

/** Open toasts and dialogs. They are moved to the document of the visible page, because tests look for them there. */
const overlays = new Set<HTMLElement>()
const attachOverlays = () => overlays.forEach((overlay) => getTopView()?.attachOverlay(overlay))

function addOverlay(tag: string) {
  const overlay = document.createElement(tag)
  overlay.className = 'native'
  overlays.add(overlay)
  attachOverlays()
  return overlay
}

function removeOverlay(overlay?: HTMLElement) {
  if (!overlay) return
  overlay.remove()
  overlays.delete(overlay)
}

export function renderScreen() {
  layoutViews()
  attachOverlays()
  renderTitleBar()
  renderTabBar()
}
onViewChange(renderScreen)

export const setTabs = (newTabs: Tab[]) => (tabs = structuredClone(newTabs))

export const tabBar = {
  onClick: (listener: typeof onTabTap) => void (onTabTap = listener),
  switchSelect({ index }: { index: number }) {
    selectedTabIndex = index
    renderTabBar()
  },
  setTabBarItem({ index, ...tabChanges }: Partial<Tab> & { index: number }) {
    Object.assign(tabs[index], JSON.parse(JSON.stringify(tabChanges)))
    renderTabBar()
  },
  hideTabBar() {
    isTabBarHidden = true
    renderScreen()
  },
  showTabBar() {
    isTabBarHidden = false
    renderScreen()
  },
  onMaskClick() {},
  onMidButtonClick() {},
  setTabBarStyle() {},
  setMask() {},
}

let toast: HTMLElement | undefined
let imagePreview: HTMLElement | undefined

interface ToastOptions {
  modal?: boolean
  /** `block` if the toast has an icon, such as a check mark. */
  loading?: { display?: string }
}

function showToast(text: string, { modal, loading }: ToastOptions = {}) {
  removeOverlay(toast)
  const newToast = (toast = addOverlay('uni-toast'))
  if (modal) appendElement(newToast, 'div', 'uni-mask').style.pointerEvents = 'auto'
  // a toast with an icon has only one line
  const visibleText = loading?.display === 'block' ? text.slice(0, 7) : text
  const label = appendElement(newToast, 'p', 'uni-toast__content', visibleText)
  return {
    close: () => removeOverlay(newToast),
    setTitle: (text: string) => void (label.textContent = text),
  }
}

type OnChoice = (event: { index: number }) => void

function showDialog(
  tagName: string,
  title: string,
  content: string,
  choices: [text: string, index: number][],
  onChoice: OnChoice,
) {
  const dialog = addOverlay(tagName)
  const dialogBox = appendElement(dialog, 'div', 'box')
  if (title) appendElement(dialogBox, 'div', `${tagName}__title`, title).style.fontWeight = 'bold'
  if (content) appendElement(dialogBox, 'div', `${tagName}__bd`, content)
  for (const [text, index] of choices) {
    const button = appendElement(dialogBox, 'div', `${tagName}__btn`, text)
    button.setAttribute('role', 'button')
    button.onclick = () => {
      removeOverlay(dialog)
      defer(() => onChoice({ index }))
    }
  }
}

/** A native picker, which the framework opens like a web view. */
export class Picker extends Emitter {
  constructor(
    private choiceTexts: string[],
    private onPick: (choice: { event: string; value: number }) => void,
  ) {
    super()
  }
  show() {
    const onChoice = ({ index }: { index: number }) => this.onPick({ event: 'change', value: index })
    showDialog(
      'uni-picker',
      '',
      '',
      this.choiceTexts.map((text, index) => [text, index]),
      onChoice,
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
  closeWaiting: () => removeOverlay(toast),
  closeToast: () => removeOverlay(toast),
  confirm(content: string, onChoice: OnChoice, title: string, buttons: string[]) {
    showDialog(
      'uni-modal',
      title,
      content,
      Array.from(buttons, (text, index) => [text, index]),
      onChoice,
    )
  },
  actionSheet(
    { title, cancel, buttons }: { title: string; cancel: string; buttons: { title: string }[] },
    onChoice: OnChoice,
  ) {
    const choices = Array.from(buttons, (button, index): [string, number] => [button.title, index + 1])
    showDialog('uni-actionsheet', title, '', [...choices, [cancel, 0]], onChoice)
  },
  previewImage(urls: string[], { current = 0 } = {}) {
    removeOverlay(imagePreview)
    imagePreview = addOverlay('div')
    imagePreview.id = 'u-a-p'
    const image = appendElement(imagePreview, 'img') as HTMLImageElement
    image.src = urls[current]
    image.onclick = () => removeOverlay(imagePreview)
  },
  closePreviewImage: () => removeOverlay(imagePreview),
}
