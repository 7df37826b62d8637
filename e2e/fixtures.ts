import { test as base, expect, type FileChooser, type Page } from '@playwright/test'
import { signedInAs, startSandbox } from './browser'
import { phoneArguments, phonePage } from './phonePackage'

export { expect }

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
  signIn(mobile?: string): Promise<void>
  /** The page on screen: the container keeps the ones below it in the document. */
  screen(): ReturnType<Page['locator']>
  /** Does what asks for files, and gives the dialog that takes them. */
  choosing(ask: () => Promise<unknown>): Promise<FileChooser>
  /** Errors that the console is allowed to show in this test. */
  expectErrors(...patterns: RegExp[]): void
}

export async function useApp(page: Page, sandbox: Sandbox, use: (app: App) => Promise<void>) {
  const errors: string[] = []
  const allowed: RegExp[] = []
  page.on('pageerror', (error) => errors.push(error.message))
  page.on('console', (message) => {
    // the phone asks for a style sheet of every page, also of those that have none
    const isStyle = /^file:.*\.css$/.test(message.location().url)
    if (message.type() === 'error' && !isStyle) errors.push(message.text())
  })
  const browserBuild = {
    page,
    open: async (path: string) => {
      // another address in the same document would load the app a second time, at a moment of its own
      if (page.url() !== 'about:blank') await page.goto('about:blank')
      await page.goto(`${sandbox.base}/#${path}`)
      await page.waitForLoadState('load')
    },
    screen: () => page.locator('uni-page').last(),
    async choosing(ask: () => Promise<unknown>) {
      const chooser = page.waitForEvent('filechooser')
      await ask()
      return chooser
    },
  }
  await use({
    ...(sandbox.phone ? phonePage(page, sandbox.phone, sandbox.base) : browserBuild),
    signIn: (mobile = LIN) => signedInAs(page, sandbox.base, mobile),
    expectErrors: (...patterns) => void allowed.push(...patterns),
  })
  expect(errors.filter((text) => !allowed.some((pattern) => pattern.test(text)))).toEqual([])
}

/** A phone with the app, and a platform of its own for each worker, fresh for each test. */
export const test = base.extend<
  { app: App; sandbox: Sandbox },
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
})
