import { test as base, expect, type FileChooser, type Page, type Request } from '@playwright/test'
import { phone as device, signedInAs, startSandbox } from './browser'
import { phoneArguments, phonePage } from './phonePackage'

export { expect }

/** That look at many pages side by side; more of them would keep each other waiting. */
const PHONES = 2

/** The two people who can sign in everywhere. */
export const LIN = '13800000001'
export const SONG = '13800000002'

export interface Sandbox {
  base: string
  /** Which phone the package runs on; the browser build runs without one. */
  phone?: string
  /** Test controls: POST /sandbox/<name>. */
  control<Result = unknown>(name: string, input?: Record<string, unknown>): Promise<Result>
}

export interface App {
  page: Page
  /** Opens a page by its path, as a link would. */
  open(path: string): Promise<void>
  /**
   * Goes to a page in the app that runs, which takes a third of the work, and waits until it has all that it asks for.
   * The first one is opened.
   */
  goTo(path: string): Promise<void>
  signIn(mobile?: string): Promise<void>
  /** The page on screen: the container keeps the ones below it in the document. */
  screen(): ReturnType<Page['locator']>
  /** Does what asks for files, and gives the dialog that takes them. */
  choosing(ask: () => Promise<unknown>): Promise<FileChooser>
  /** The soft keyboard comes up over so many px of the screen's foot. */
  raiseKeyboard(height: number): Promise<void>
  /** Errors that the console is allowed to show in this test. */
  expectErrors(...patterns: RegExp[]): void
}

/** The app in a page, and a look at the errors that its console has shown until then. */
export function appIn(page: Page, sandbox: Sandbox): { app: App; isClean(): void } {
  const errors: string[] = []
  const allowed: RegExp[] = []
  page.on('pageerror', (error) => errors.push(error.message))
  page.on('console', (message) => {
    // the phone asks for a style sheet of every page, also of those that have none
    const isStyle = /^file:.*\.css$/.test(message.location().url)
    if (message.type() === 'error' && !isStyle) errors.push(message.text())
  })
  const open = async (path: string) => {
    // another address in the same document would load the app a second time, at a moment of its own
    if (page.url() !== 'about:blank') await page.goto('about:blank')
    await page.goto(`${sandbox.base}/#${path}`)
    await page.waitForLoadState('load')
  }
  const quiet = quietOf(page)
  // the container lets go of all pages with a higher number than the one that comes
  let number = 1e6
  const browserBuild = {
    page,
    open,
    async goTo(path: string) {
      if (page.url() === 'about:blank') return open(path)
      await page.evaluate(navigate, { address: path, number: number-- })
      await quiet()
    },
    screen: () => page.locator('uni-page').last(),
    async choosing(ask: () => Promise<unknown>) {
      const chooser = page.waitForEvent('filechooser')
      await ask()
      return chooser
    },
    raiseKeyboard: (height: number) =>
      page.evaluate((height) => {
        Object.defineProperty(visualViewport, 'height', { value: innerHeight - height })
        visualViewport!.dispatchEvent(new Event('resize'))
      }, height),
  }
  return {
    app: {
      ...(sandbox.phone ? phonePage(page, sandbox.phone, sandbox.base) : browserBuild),
      signIn: (mobile = LIN) => signedInAs(page, sandbox.base, mobile),
      expectErrors: (...patterns) => void allowed.push(...patterns),
    },
    isClean: () =>
      expect(errors.filter((text) => !allowed.some((pattern) => pattern.test(text)))).toEqual([]),
  }
}

/** Until nothing has been under way for a moment: the browser itself tells that only once for each document. */
function quietOf(page: Page) {
  const open = new Set<Request>()
  let last = 0
  const end = (request: Request) => {
    open.delete(request)
    last = Date.now()
  }
  page.on('request', (request) => void open.add(request))
  page.on('requestfinished', end)
  page.on('requestfailed', end)
  return async () => {
    last = Date.now()
    // films go on for as long as they play
    const latest = last + 10_000
    while ((open.size || Date.now() - last < 500) && Date.now() < latest) await page.waitForTimeout(50)
  }
}

/** As the container's own `navigateTo`, which no other script can reach. */
async function navigate({ address, number }: { address: string; number: number }) {
  type Router = { push(to: object): Promise<unknown> }
  type Root = Element & { __vue_app__: { config: { globalProperties: { $router: Router } } } }
  const { $router } = document.querySelector<Root>('#app')!.__vue_app__.config.globalProperties
  const [path, search] = address.split('?')
  const query = Object.fromEntries(new URLSearchParams(search))
  const state = { __id__: number, __type__: 'navigateTo' }
  const failure = await $router.push({ path, query, force: true, state })
  if (failure) throw failure
}

export async function useApp(page: Page, sandbox: Sandbox, use: (app: App) => Promise<void>) {
  const { app, isClean } = appIn(page, sandbox)
  await use(app)
  isClean()
}

/** A phone with the app, and a platform of its own for each worker, fresh for each test. */
export const test = base.extend<
  { app: App; phones: App[]; sandbox: Sandbox },
  { phone: string | undefined; server: { base: string } }
>({
  phone: [undefined, { option: true, scope: 'worker' }],
  launchOptions: [
    async ({ launchOptions, phone, server }, use) => {
      const { args = [] } = launchOptions
      await use(phone ? { ...launchOptions, args: [...args, ...phoneArguments(server.base)] } : launchOptions)
    },
    { scope: 'worker' },
  ],
  server: [
    async ({}, use) => {
      const { stop, ...server } = await startSandbox({
        WIDEST_PICTURE: process.env.PICTURES ? undefined : '60',
        ...process.env,
      })
      await use(server)
      stop()
    },
    { scope: 'worker' },
  ],
  sandbox: async ({ server, phone }, use) => {
    const control: Sandbox['control'] = async (name, input = {}) => {
      const reply = await fetch(`${server.base}/sandbox/${name}`, {
        method: 'POST',
        body: JSON.stringify(input),
      })
      if (!reply.ok) throw new Error(`control ${name}: ${await reply.text()}`)
      return reply.json()
    }
    await control('reset')
    await use({ base: server.base, phone, control })
  },
  app: ({ page, sandbox }, use) => useApp(page, sandbox, use),
  phones: async ({ browser, sandbox }, use) => {
    // one browser has six connections to a server, and films hold some of them
    const contexts = await Promise.all(
      Array.from({ length: PHONES }, () => browser.newContext({ ...device, deviceScaleFactor: 1 })),
    )
    const phones = await Promise.all(contexts.map(async (one) => appIn(await one.newPage(), sandbox)))
    await use(phones.map(({ app }) => app))
    for (const { isClean } of phones) isClean()
    await Promise.all(contexts.map((one) => one.close()))
  },
})

/** Until a page has all that it asked for; on a busy machine the browser sometimes forgets to say so. */
export const settled = (page: Page) =>
  page.waitForLoadState('networkidle', { timeout: 10_000 }).catch(() => undefined)

/** Walks through many pages with several phones at a time: most of a visit is waiting. */
export function share(phones: App[], paths: string[], visit: (app: App, path: string) => Promise<void>) {
  const left = [...paths]
  return Promise.all(
    phones.map(async (app) => {
      for (let path = left.shift(); path; path = left.shift()) await visit(app, path)
    }),
  )
}
