/**
 * The native container's part: starts the logic in a frame without a browser's names, gives logic and pages their
 * `plus`, and carries the messages between them. The address says what opened the app: index.html?os=iOS#/pages/…
 */
import { removeNewerFeatures, type Engine } from './engines'
import { io } from './files'
import { Cover, Film, WebPage, type Styles } from './overlays'
import { downloader, sockets, stream, uploader } from './network'
import { back, drawScreen, keys, nativeUI, Picker, startTabs, tabBar } from './screen'
import { audio } from './sound'
import { camera, carrier, gallery, oauth, payment, push, share } from './mocks'
import { allViews, makeTab, onViewChange, safeArea, topView, viewOf, WebView, type Style } from './webViews'
import { count, defer, Emitter, traffic, type Listener } from './messaging'

declare const LANGUAGE: string[]
declare const ENGINES: Record<string, Engine>

interface Page {
  $page: { id: number; fullPath: string }
}
/** The frame of the logic, with what the framework puts there. */
interface Logic extends Window {
  JSON: JSON
  __uniConfig: { tabBar: { list: Parameters<typeof startTabs>[0] } }
  __uniRoutes: object[]
  getCurrentPages?(): Page[]
  uni: { reLaunch(to: { url: string; complete(result: object): void }): void }
}

const options = new URLSearchParams(location.search)
const os = { name: options.get('os') ?? 'Android', version: '13', language: 'zh-CN' }
const app = new Emitter()
let logic: Logic | undefined

const screen = {
  scale: 2,
  getCurrentSize: () => ({ resolutionWidth: innerWidth, resolutionHeight: innerHeight }),
}
const navigator = {
  isImmersedStatusbar: () => true,
  getStatusbarHeight: () => safeArea.top,
  getSafeAreaInsets: () => safeArea,
  getUIStyle: () => 'light',
  getOrientation: () => 0,
  getStatusBarStyle: () => 'dark',
  setStatusBarStyle() {},
  closeSplashscreen() {},
}
const storage = {
  getItem: (name: string) => localStorage.getItem(name),
  setItem: (name: string, value: string) => localStorage.setItem(name, value),
  removeItem: (name: string) => localStorage.removeItem(name),
  clear: () => localStorage.clear(),
  getLength: () => localStorage.length,
  key: (place: number) => localStorage.key(place),
  getItemAsync(name: string, give: Listener, fail: Listener) {
    const data = localStorage.getItem(name)
    defer(() => (data === null ? fail({ code: -12 }) : give({ data })))
  },
  setItemAsync(name: string, value: string, done: Listener) {
    localStorage.setItem(name, value)
    defer(() => done({}))
  },
  removeItemAsync(name: string, done: Listener) {
    localStorage.removeItem(name)
    defer(() => done({}))
  },
}

/** `plus` as the logic sees it. */
const plus = {
  os,
  screen,
  navigator,
  io,
  storage,
  key: keys,
  nativeUI,
  downloader,
  uploader,
  oauth,
  gallery,
  camera,
  share,
  push,
  payment: payment(app),
  audio,
  globalEvent: app,
  networkinfo: { getCurrentType: () => 3 },
  device: { vibrate() {}, dial() {}, setWakelock() {} },
  runtime: {
    version: '1.0.0',
    launcher: 'default',
    quit: () => location.replace('about:blank'),
    restart: () => location.reload(),
    openURL: (url: string) => open(url),
    isApplicationExist: () => false,
  },
  webview: {
    create: (_url: string, id: string, style: Style, extras: object) => new WebView(id, style, extras),
    getWebviewById: viewOf,
    getLaunchWebview: () => viewOf('1'),
    all: allViews,
    currentWebview: topView,
    postMessageToUniNView() {},
  },
}

const [path, query] = decodeURI(location.hash.slice(1)).split('?')
const system = {
  deviceBrand: 'stand-in',
  deviceModel: 'stand-in',
  deviceId: 'stand-in',
  deviceType: 'phone',
  osName: os.name.toLowerCase(),
  osVersion: os.version,
  osLanguage: 'zh-CN',
  appName: 'Velmora',
  appVersion: '1.0.0',
  uniPlatform: 'app',
}
let copied = ''
const modules: Record<string, object> = {
  stream,
  'uni-webSocket': sockets,
  'uni-tabview': {
    ...tabBar,
    append({ id }: { id: string }, done: Listener) {
      makeTab(id)
      done({ code: 0 })
    },
  },
  globalEvent: new Emitter(),
  clipboard: {
    setString: (text: string) => void (copied = text),
    getString: (give: Listener) => give({ result: 'success', data: copied }),
  },
  plus: {
    getLanguage: () => 'zh-Hans',
    setLanguage() {},
    getAppState: () => 1,
    getRedirectInfo: () => (path ? { path: path.slice(1), query } : {}),
    getSystemInfoSync: () => JSON.stringify(system),
    getSystemSetting: () => '{}',
    getAppAuthorizeSetting: () => '{"albumAuthorized":"authorized","cameraAuthorized":"authorized"}',
    openAppAuthorizeSetting() {},
    sendNativeEvent() {},
  },
}
const weex = {
  config: { env: { platform: os.name, scale: 2, deviceWidth: innerWidth * 2 } },
  requireModule: (name: string) => modules[name],
}

/** Leaves the logic what a bare script engine has: the language, a console and timers. */
function bare(frame: Logic & Record<string, unknown>) {
  const timers = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval']
  // the channel is for the clock of the tests
  const kept = new Set([...LANGUAGE, ...timers, 'console', 'MessageChannel'])
  for (let owner: object = frame; Object.getPrototypeOf(owner); owner = Object.getPrototypeOf(owner))
    for (const name of Object.getOwnPropertyNames(owner))
      if (!kept.has(name) && !name.startsWith('__')) Reflect.deleteProperty(owner, name)
  removeNewerFeatures(ENGINES[os.name], frame)
}

function enterLogic(frame: Logic) {
  logic = frame
  bare(frame as Logic & Record<string, unknown>)
  type Package = { create(app: undefined, env: object): { instance: Partial<Logic> } }
  const register = (_: string, { create }: Package) => {
    const { __uniConfig, __uniRoutes } = create(undefined, { weex }).instance
    startTabs(__uniConfig!.tabBar.list)
    Object.assign(frame, { __uniConfig, __uniRoutes })
  }
  Object.assign(frame, { plus, weex, exports: { platform: os.name }, service: { register } })
}

/** What a page wants to have chosen. */
interface Wheel {
  range: string[]
}

/** What a page tells the logic. The framework fails at what it hears of a page that is closed. */
const tellFrom = (id: string) => (message: object) => {
  const text = JSON.stringify(message)
  count(text)
  defer(() => viewOf(id) && app.fire('plusMessage', { data: logic?.JSON.parse(text) }))
}

/** `plus` as a page sees it: its own view, and what lies over it. */
function enterView(frame: typeof window & { __plusMessage(message: object): void }) {
  const view = viewOf(frame.name)!
  const { document } = frame
  // pages are drawn by the phone's browser, which knows the languages
  removeNewerFeatures({ ...ENGINES[os.name], plain: false }, frame)
  Object.assign(frame, {
    plus: {
      os,
      screen,
      navigator,
      io,
      nativeUI,
      downloader,
      key: keys,
      video: { createVideoPlayer: (_: string, style: Styles) => new Film(document, style) },
      nativeObj: { View: Cover.bind(null, document) },
      webview: {
        currentWebview: () => view,
        create(url: string, id: string, style: Styles, { extras }: { extras?: { data: Wheel } } = {}) {
          if (!extras) return new WebPage(document, url, id, style)
          const answer = (data: object) => frame.__plusMessage({ data: { __message: { __page: id, data } } })
          return new Picker(extras.data.range, answer)
        },
        postMessageToUniNView: tellFrom(view.id),
      },
    },
  })
  // a margin counts for the outermost document only, unless the root is named
  frame.IntersectionObserver = class extends frame.IntersectionObserver {
    constructor(hear: IntersectionObserverCallback, { root, ...options }: IntersectionObserverInit = {}) {
      super(hear, { root: root ?? document, ...options })
    }
  }
  document.addEventListener('visibilitychange', () => {
    // a page that closes is hidden, too
    if (viewOf(view.id)) turn(document.visibilityState === 'hidden')
  })
}

let hidden = false
/** Another app comes to the front, or this one again. */
function turn(away: boolean) {
  if (!hidden) app.fire('pause')
  if (!away) app.fire('resume')
  hidden = away
}

/** The address names the page on screen. */
function showAddress() {
  const page = logic?.getCurrentPages?.().find(({ $page }) => String($page.id) === topView()?.id)
  if (page) history.replaceState(null, '', `#${page.$page.fullPath}`)
}
onViewChange(() => {
  drawScreen()
  defer(showAddress)
})

const launch = new WebView('1')
const container = {
  carrier,
  enterLogic,
  enterView,
  back,
  /** Goes to a page in the app that runs, and leaves no other below it. */
  goTo: (url: string) => new Promise<object>((complete) => logic!.uni.reLaunch({ url, complete })),
  raiseKeyboard: (height: number) => app.fire('KeyboardHeightChange', { height }),
  traffic,
  /** Until the page that the address asked for is on screen. */
  arrived: new Promise<void>((arrived) => launch.addEventListener('show', () => arrived())),
}
Object.assign(window, { container })
launch.addEventListener('show', () => app.fire('splashclosed'))
launch.ready.then(() => {
  const frame = document.createElement('iframe')
  frame.src = 'logic.html'
  frame.hidden = true
  document.body.append(frame)
})
