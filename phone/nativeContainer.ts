/**
 * Emulates the native container. It runs the app logic in a frame without browser globals, provides the native API
 * (`plus`) to the logic and to the pages, and passes messages between them. The URL selects the phone and the first
 * page: index.html?os=iOS#/pages/…
 */
import { removeNewerFeatures, type Engine } from './engines'
import { io } from './files'
import { CoverView, VideoPlayer, EmbeddedWebsite, type NativeElementOptions } from './overlays'
import { downloader, sockets, stream, uploader } from './network'
import { pressBack, renderScreen, hardwareKeys, nativeUI, Picker, setTabs, tabBar } from './nativeUi'
import { audio } from './sound'
import { camera, carrier, gallery, oauth, photoAccess, createPaymentMock, push, share } from './mocks'
import {
  getAllViews,
  turnIntoTab,
  onViewChange,
  safeArea,
  getTopView,
  getViewById,
  WebView,
  type WebViewOptions,
} from './webViews'
import { countMessage, defer, Emitter, traffic, type Listener } from './messaging'

/** Names of the globals that JavaScript itself defines. Inserted by `build.ts`. */
declare const JS_GLOBALS: string[]
/** Which features the JavaScript engine of each operating system supports. Inserted by `build.ts`. */
declare const ENGINES: Record<string, Engine>
/** Names of the native modules that the app's manifest requests. Inserted by `build.ts`. */
declare const MODULES: string[]

/** An entry in the framework's list of open pages. */
interface OpenPage {
  $page: { id: number; fullPath: string }
}
/** The window of the app logic, with the globals that the framework defines there. */
interface LogicWindow extends Window {
  JSON: JSON
  __uniConfig: { tabBar: { list: Parameters<typeof setTabs>[0] } }
  __uniRoutes: object[]
  getCurrentPages?(): OpenPage[]
  uni: { reLaunch(to: { url: string; complete(result: object): void }): void }
}

const phoneOptions = new URLSearchParams(location.search)
const os = { name: phoneOptions.get('os') ?? 'Android', version: '13', language: 'zh-CN' }
const appEvents = new Emitter()
let logicWindow: LogicWindow | undefined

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
  checkPermission: () => (photoAccess.isAllowed ? 'authorized' : 'denied'),
}
const storage = {
  getItem: (name: string) => localStorage.getItem(name),
  setItem: (name: string, value: string) => localStorage.setItem(name, value),
  removeItem: (name: string) => localStorage.removeItem(name),
  clear: () => localStorage.clear(),
  getLength: () => localStorage.length,
  key: (index: number) => localStorage.key(index),
  getItemAsync(name: string, onSuccess: Listener, onFailure: Listener) {
    const storedValue = localStorage.getItem(name)
    defer(() => (storedValue === null ? onFailure({ code: -12 }) : onSuccess({ data: storedValue })))
  },
  setItemAsync(name: string, value: string, onSuccess: Listener) {
    localStorage.setItem(name, value)
    defer(() => onSuccess({}))
  },
  removeItemAsync(name: string, onSuccess: Listener) {
    localStorage.removeItem(name)
    defer(() => onSuccess({}))
  },
}

/** Parts of the native API that exist only if the app's manifest requests their module. */
const apiByModule: Record<string, object | undefined> = {
  Camera: { camera, gallery },
  OAuth: { oauth },
  Payment: { payment: createPaymentMock(appEvents) },
  Share: { share },
}

/** The native API that the framework calls. Functions with an empty body don't matter for the tests. */
const plus = {
  ...Object.assign({}, ...MODULES.map((name) => apiByModule[name])),
  os,
  screen,
  navigator,
  io,
  storage,
  key: hardwareKeys,
  nativeUI,
  downloader,
  uploader,
  push,
  audio,
  globalEvent: appEvents,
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
    create: (_url: string, id: string, style: WebViewOptions, extras: object) =>
      new WebView(id, style, extras),
    getWebviewById: getViewById,
    getLaunchWebview: () => getViewById('1'),
    all: getAllViews,
    currentWebview: getTopView,
    postMessageToUniNView() {},
  },
}

const [firstPagePath, firstPageQuery] = decodeURI(location.hash.slice(1)).split('?')
const systemInfo = {
  deviceBrand: 'emulated',
  deviceModel: 'emulated',
  deviceId: 'emulated',
  deviceType: 'phone',
  osName: os.name.toLowerCase(),
  osVersion: os.version,
  osLanguage: 'zh-CN',
  appName: 'Velmora',
  appVersion: '1.0.0',
  uniPlatform: 'app',
}
let clipboardText = ''
/** Native modules that the framework requests by name. */
const nativeModules: Record<string, object> = {
  stream,
  'uni-webSocket': sockets,
  'uni-tabview': {
    ...tabBar,
    append({ id }: { id: string }, onSuccess: Listener) {
      turnIntoTab(id)
      onSuccess({ code: 0 })
    },
  },
  globalEvent: new Emitter(),
  clipboard: {
    setString: (text: string) => void (clipboardText = text),
    getString: (onSuccess: Listener) => onSuccess({ result: 'success', data: clipboardText }),
  },
  plus: {
    getLanguage: () => 'zh-Hans',
    setLanguage() {},
    getAppState: () => 1,
    getRedirectInfo: () => (firstPagePath ? { path: firstPagePath.slice(1), query: firstPageQuery } : {}),
    getSystemInfoSync: () => JSON.stringify(systemInfo),
    getSystemSetting: () => '{}',
    // Android doesn't report access to the photo album here
    getAppAuthorizeSetting: () =>
      os.name === 'iOS' ? { albumAuthorized: navigator.checkPermission() } : { albumAuthorized: 'undefined' },
    /** The user allows everything in the settings, and returns to the app. */
    openAppAuthorizeSetting(onDone: Listener) {
      photoAccess.isAllowed = true
      onDone({ type: 'success' })
      defer(() => updateVisibility(false))
    },
    sendNativeEvent() {},
  },
}
/** The global through which the framework accesses native modules. */
const weex = {
  config: { env: { platform: os.name, scale: 2, deviceWidth: innerWidth * 2 } },
  requireModule: (name: string) => nativeModules[name],
}

/** Keeps only those globals in the window of the app logic that also exist in a phone's JavaScript engine. */
function removeUnsupportedGlobals(frameWindow: LogicWindow & Record<string, unknown>) {
  const timers = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval']
  // `MessageChannel` is kept because the fake clock of the tests needs it
  const keptGlobals = new Set([...JS_GLOBALS, ...timers, 'console', 'MessageChannel'])
  for (let owner: object = frameWindow; Object.getPrototypeOf(owner); owner = Object.getPrototypeOf(owner))
    for (const name of Object.getOwnPropertyNames(owner))
      if (!keptGlobals.has(name) && !name.startsWith('__')) Reflect.deleteProperty(owner, name)
  removeNewerFeatures(ENGINES[os.name], frameWindow)
}

/** Prepares the window of the app logic. The window calls this function before it loads the app. */
function initLogic(frameWindow: LogicWindow) {
  logicWindow = frameWindow
  removeUnsupportedGlobals(frameWindow as LogicWindow & Record<string, unknown>)
  type AppPackage = { create(app: undefined, env: object): { instance: Partial<LogicWindow> } }
  const register = (_: string, { create }: AppPackage) => {
    const { __uniConfig, __uniRoutes } = create(undefined, { weex }).instance
    setTabs(__uniConfig!.tabBar.list)
    Object.assign(frameWindow, { __uniConfig, __uniRoutes })
  }
  Object.assign(frameWindow, { plus, weex, exports: { platform: os.name }, service: { register } })
}

interface PickerOptions {
  /** Texts of the options to choose from. */
  range: string[]
}

/**
 * Returns a function that sends messages from a page to the app logic. Messages of closed pages are dropped, because
 * they would cause errors in the framework.
 */
const createMessageSender = (id: string) => (message: object) => {
  const messageText = JSON.stringify(message)
  countMessage(messageText)
  defer(
    () => getViewById(id) && appEvents.fire('plusMessage', { data: logicWindow?.JSON.parse(messageText) }),
  )
}

/** Provides the native API to a page. The page calls this function before its other scripts run. */
function initView(frameWindow: typeof window & { __plusMessage(message: object): void }) {
  const view = getViewById(frameWindow.name)!
  const { document } = frameWindow
  // only the engine of the app logic lacks `Intl`. Pages run in the phone's web view, which supports it
  removeNewerFeatures({ ...ENGINES[os.name], lacksIntl: false }, frameWindow)
  Object.assign(frameWindow, {
    plus: {
      os,
      screen,
      navigator,
      io,
      nativeUI,
      downloader,
      key: hardwareKeys,
      video: {
        createVideoPlayer: (_: string, style: NativeElementOptions) => new VideoPlayer(document, style),
      },
      nativeObj: { View: CoverView.bind(null, document) },
      webview: {
        currentWebview: () => view,
        create(
          url: string,
          id: string,
          style: NativeElementOptions,
          { extras }: { extras?: { data: PickerOptions } } = {},
        ) {
          if (!extras) return new EmbeddedWebsite(document, url, id, style)
          const sendChoice = (data: object) =>
            frameWindow.__plusMessage({ data: { __message: { __page: id, data } } })
          return new Picker(extras.data.range, sendChoice)
        },
        postMessageToUniNView: createMessageSender(view.id),
      },
    },
  })
  // in an iframe, browsers ignore the option `rootMargin` unless `root` is set. Web views on phones don't need `root`
  frameWindow.IntersectionObserver = class extends frameWindow.IntersectionObserver {
    constructor(callback: IntersectionObserverCallback, { root, ...options }: IntersectionObserverInit = {}) {
      super(callback, { root: root ?? document, ...options })
    }
  }
  document.addEventListener('visibilitychange', () => {
    // closing a page also hides its document. Only an open page that becomes hidden means that the app is in the
    // background
    if (getViewById(view.id)) updateVisibility(document.visibilityState === 'hidden')
  })
}

let isInBackground = false
/** Tells the app that the user has switched to another app (`isHidden`) or back. */
function updateVisibility(isHidden: boolean) {
  // some tests report only the return to the app, so the missing 'pause' event is fired first
  if (!isInBackground) appEvents.fire('pause')
  if (!isHidden) appEvents.fire('resume')
  isInBackground = isHidden
}

/** Writes the path of the visible page into the URL, because tests check the URL. */
function updateUrl() {
  const page = logicWindow?.getCurrentPages?.().find(({ $page }) => String($page.id) === getTopView()?.id)
  if (page) history.replaceState(null, '', `#${page.$page.fullPath}`)
}
onViewChange(() => {
  renderScreen()
  defer(updateUrl)
})

const launchView = new WebView('1')
const nativeContainer = {
  carrier,
  photoAccess,
  initLogic,
  initView,
  back: pressBack,
  /** Opens a page in the running app, and closes all other pages. */
  goTo: (url: string) =>
    new Promise<object>((resolve) => logicWindow!.uni.reLaunch({ url, complete: resolve })),
  showKeyboard: (height: number) => appEvents.fire('KeyboardHeightChange', { height }),
  traffic,
  firstPageShown: new Promise<void>((resolve) => launchView.addEventListener('show', () => resolve())),
}
Object.assign(window, { nativeContainer })
void nativeContainer.firstPageShown.then(() => appEvents.fire('splashclosed'))
launchView.ready.then(() => {
  const logicFrame = document.createElement('iframe')
  logicFrame.src = 'logic.html'
  logicFrame.hidden = true
  document.body.append(logicFrame)
})
