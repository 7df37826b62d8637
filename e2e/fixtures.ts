import {
  test as baseTest,
  expect,
  type Disposable,
  type FileChooser,
  type Page,
  type Request,
} from '@playwright/test'
import { phoneDevice, signInBeforeStart, startSandbox } from './browser'
import { phoneLaunchArguments, createPhoneApp, plainFileUrl } from './phoneApp'

export { expect }

/** Number of apps that `visitInParallel` controls at the same time. More apps would only slow each other down. */
const PARALLEL_PHONES = 2

/** Events of a page for which `createApp` adds listeners. */
const LISTENED_EVENTS = ['pageerror', 'console'] as const

/** Phone numbers of the two demo users, Lin and Song. Most of the demo orders, cards and coupons belong to Lin. */
export const LIN = '13800000001'
export const SONG = '13800000002'

/** The sandbox server, which also serves the app. */
export interface Sandbox {
  baseUrl: string
  /** The phone to emulate, such as `os=Android`; undefined for the browser build. */
  phone?: string
  /** Calls a function that the sandbox provides for tests: POST /sandbox/<name>. */
  control<Result = unknown>(name: string, input?: Record<string, unknown>): Promise<Result>
}

export interface App {
  page: Page
  /** Loads the app from the server, and opens the page with this path. */
  open(path: string): Promise<void>
  /**
   * Navigates inside the running app, which is much faster than `open`, and waits for the network to be idle. If the
   * app is not loaded yet, `goTo` loads it with `open`.
   */
  goTo(path: string): Promise<void>
  /** Like `goTo`, but does not wait for the network. */
  navigate(path: string): Promise<void>
  signIn(mobile?: string): Promise<void>
  /** The visible page; earlier pages of the navigation stack stay in the DOM below it. */
  screen(): ReturnType<Page['locator']>
  /** Runs a function that opens a file chooser, and returns the chooser. */
  openFileChooser(openChooser: () => Promise<unknown>): Promise<FileChooser>
  /** Simulates the on-screen keyboard covering the bottom `height` pixels. */
  showKeyboard(height: number): Promise<void>
  /** Allows console errors that match one of the patterns; any other error fails the test. */
  allowErrors(...patterns: RegExp[]): void
}

/**
 * In the phone build, uni-app throws this error if a script in the view of a page calls a method of the page when the
 * page has just been closed. Nothing is lost, because only the closed page needed the call.
 */
const isMessageFromClosedPage = ({ stack = '' }: Error) =>
  /at findNodeById .*\s+at onWxsInvokeCallMethod /.test(stack)

/**
 * Wraps a browser page as an `App`, and collects its console errors for `expectNoErrors`. `release` prepares the page
 * for the next test.
 */
function createApp(
  page: Page,
  sandbox: Sandbox,
): { app: App; expectNoErrors(): void; release(): Promise<void> } {
  const initScripts: Disposable[] = []
  const errors: string[] = []
  const allowedPatterns: RegExp[] = []
  page.on('pageerror', (error) => void (isMessageFromClosedPage(error) || errors.push(error.message)))
  page.on('console', (message) => {
    // the phone build requests a style sheet for every page, even if there is none
    const isMissingStyle = /^file:.*\.css$/.test(message.location().url)
    if (message.type() === 'error' && !isMissingStyle) errors.push(message.text())
  })
  const open = async (path: string) => {
    // open a blank page first. If only the hash of the URL changed, the app would reload at an unpredictable moment
    if (page.url() !== 'about:blank') await page.goto('about:blank')
    await page.goto(`${sandbox.baseUrl}/#${path}`)
    await page.waitForLoadState('load')
    // The app ignores taps for a moment after its start. Playwright would repeat the tap, and scroll the page each time.
    await page.waitForTimeout(400)
  }
  // each new page gets a lower id, because uni-app unmounts all pages whose id is higher than that of the new page
  let nextPageId = 1e6
  const navigateInApp = (path: string) => page.evaluate(navigate, { url: path, pageId: nextPageId-- })
  const browserApp = {
    page,
    open,
    async goTo(path: string) {
      if (page.url() === 'about:blank') return open(path)
      await waitForNetworkIdleAfter(page, () => navigateInApp(path))
    },
    navigate: navigateInApp,
    screen: () => page.locator('uni-page').last(),
    async openFileChooser(openChooser: () => Promise<unknown>) {
      const chooser = page.waitForEvent('filechooser')
      await openChooser()
      return chooser
    },
    showKeyboard: (height: number) =>
      page.evaluate((height) => {
        Object.defineProperty(visualViewport, 'height', { value: innerHeight - height })
        visualViewport!.dispatchEvent(new Event('resize'))
      }, height),
  }
  return {
    app: {
      ...(sandbox.phone ? createPhoneApp(page, sandbox.phone, sandbox.baseUrl) : browserApp),
      signIn: async (mobile = LIN) =>
        void initScripts.push(await signInBeforeStart(page, sandbox.baseUrl, mobile)),
      allowErrors: (...patterns) => void allowedPatterns.push(...patterns),
    },
    expectNoErrors: () =>
      expect(errors.filter((text) => !allowedPatterns.some((pattern) => pattern.test(text)))).toEqual([]),
    async release() {
      for (const event of LISTENED_EVENTS) page.removeAllListeners(event)
      await clearStoredData(page, sandbox)
      await Promise.all(initScripts.map((script) => script.dispose()))
      await page.setViewportSize(phoneDevice.viewport)
    },
  }
}

/**
 * Performs an action, and waits until none of the requests that follow it has been in flight for 500 ms. Playwright's
 * own `networkidle` fires only once per document, so it can't be used for navigation inside the app.
 */
async function waitForNetworkIdleAfter(page: Page, action: () => Promise<unknown>) {
  const pendingRequests = new Set<Request>()
  let idleSince = 0
  const onRequest = (request: Request) => void pendingRequests.add(request)
  const onRequestEnd = (request: Request) => {
    pendingRequests.delete(request)
    idleSince = Date.now()
  }
  page.on('request', onRequest).on('requestfinished', onRequestEnd).on('requestfailed', onRequestEnd)
  try {
    await action()
    idleSince = Date.now()
    // wait no longer than 10 seconds, because the request of a playing video stays open
    const deadline = idleSince + 10_000
    while ((pendingRequests.size || Date.now() - idleSince < 500) && Date.now() < deadline)
      await page.waitForTimeout(50)
  } finally {
    // without listeners, Playwright doesn't report requests, and tests run faster
    page.off('request', onRequest).off('requestfinished', onRequestEnd).off('requestfailed', onRequestEnd)
  }
}

/** Replaces uni-app's `navigateTo`, which test scripts can't call. */
async function navigate({ url, pageId }: { url: string; pageId: number }) {
  type Router = { push(to: object): Promise<unknown> }
  type AppRoot = Element & { __vue_app__: { config: { globalProperties: { $router: Router } } } }
  const { $router } = document.querySelector<AppRoot>('#app')!.__vue_app__.config.globalProperties
  const [path, search] = url.split('?')
  const query = Object.fromEntries(new URLSearchParams(search))
  const historyState = { __id__: pageId, __type__: 'navigateTo' }
  const navigationFailure = await $router.push({ path, query, force: true, state: historyState })
  if (navigationFailure) throw navigationFailure
}

/** Runs `use` with an `App`, and then fails the test if there were console errors. */
export async function runWithApp(page: Page, sandbox: Sandbox, use: (app: App) => Promise<void>) {
  const { app, expectNoErrors } = createApp(page, sandbox)
  await use(app)
  expectNoErrors()
}

/** Deletes what the app has stored in the browser, so that the next test can use the same page. */
async function clearStoredData(page: Page, { baseUrl, phone }: Sandbox) {
  // open a file without scripts, because a running app could store something again
  await page.goto(phone ? plainFileUrl : `${baseUrl}/sandbox/blank`)
  await page.evaluate(() => (localStorage.clear(), sessionStorage.clear()))
  await page.goto('about:blank')
}

/** Adds the app and its sandbox server: one server per worker, reset before each test. */
export const test = baseTest.extend<
  {
    app: App
    /**
     * Additional apps. Later tests use their pages again, so don't install a fake clock in them: it can't be removed.
     */
    phones: App[]
    sandbox: Sandbox
  },
  {
    phone: string | undefined
    server: { baseUrl: string }
    /** The pages of `phones`. They stay open between tests, because an app starts much faster in a used page. */
    phonePages: Page[]
  }
>({
  phone: [undefined, { option: true, scope: 'worker' }],
  launchOptions: [
    async ({ launchOptions, phone, server }, use) => {
      const { args = [] } = launchOptions
      await use(
        phone
          ? { ...launchOptions, args: [...args, ...phoneLaunchArguments(server.baseUrl)] }
          : launchOptions,
      )
    },
    { scope: 'worker' },
  ],
  server: [
    async ({}, use) => {
      const { stop, ...server } = await startSandbox({
        MAX_IMAGE_WIDTH: process.env.PICTURES ? undefined : '60',
        ...process.env,
      })
      await use(server)
      stop()
    },
    { scope: 'worker' },
  ],
  sandbox: async ({ server, phone }, use) => {
    const control: Sandbox['control'] = async (name, input = {}) => {
      const reply = await fetch(`${server.baseUrl}/sandbox/${name}`, {
        method: 'POST',
        body: JSON.stringify(input),
      })
      if (!reply.ok) throw new Error(`control ${name}: ${await reply.text()}`)
      return reply.json()
    }
    await control('reset')
    await use({ baseUrl: server.baseUrl, phone, control })
  },
  app: async ({ page, sandbox }, use) => {
    await runWithApp(page, sandbox, use)
    // Playwright does this itself for websites, but not for the files of which the phone build consists
    if (sandbox.phone) await clearStoredData(page, sandbox)
  },
  phonePages: [
    async ({ browser }, use) => {
      // each page gets its own context. A context opens at most six connections to a host, and videos keep some of
      // them busy
      const openPage = async () => {
        const context = await browser.newContext({ ...phoneDevice, deviceScaleFactor: 1 })
        return context.newPage()
      }
      const pages = await Promise.all(Array.from({ length: PARALLEL_PHONES }, openPage))
      await use(pages)
      await Promise.all(pages.map((page) => page.context().close()))
    },
    { scope: 'worker' },
  ],
  phones: async ({ phonePages, sandbox }, use) => {
    const phones = phonePages.map((page) => createApp(page, sandbox))
    await use(phones.map(({ app }) => app))
    for (const { expectNoErrors } of phones) expectNoErrors()
    await Promise.all(phones.map(({ release }) => release()))
  },
})

/** Waits for `networkidle`, but continues after 10 seconds: on a busy machine the event is sometimes missed. */
export const waitForNetworkIdle = (page: Page) =>
  page.waitForLoadState('networkidle', { timeout: 10_000 }).catch(() => undefined)

/** Visits all paths, spread over several apps that run in parallel. */
export function visitInParallel(
  phones: App[],
  paths: string[],
  visit: (app: App, path: string) => Promise<void>,
) {
  const queue = [...paths]
  return Promise.all(
    phones.map(async (app) => {
      for (let path = queue.shift(); path; path = queue.shift()) await visit(app, path)
    }),
  )
}
