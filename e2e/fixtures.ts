import { test as base, expect, type Page } from '@playwright/test'
import { signedInAs, startSandbox } from './browser'

export { expect }

/** The two people who can sign in everywhere. */
export const LIN = '13800000001'
export const SONG = '13800000002'

export interface Sandbox {
  base: string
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
  /** Errors that the console is allowed to show in this test. */
  expectErrors(...patterns: RegExp[]): void
}

export async function useApp(page: Page, sandbox: Sandbox, use: (app: App) => Promise<void>) {
  const errors: string[] = []
  const allowed: RegExp[] = []
  page.on('pageerror', (error) => errors.push(error.message))
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
  await use({
    page,
    open: async (path) => {
      // another address in the same document would load the app a second time, at a moment of its own
      if (page.url() !== 'about:blank') await page.goto('about:blank')
      await page.goto(`${sandbox.base}/#${path}`)
      await page.waitForLoadState('load')
    },
    signIn: (mobile = LIN) => signedInAs(page, sandbox.base, mobile),
    screen: () => page.locator('uni-page').last(),
    expectErrors: (...patterns) => void allowed.push(...patterns),
  })
  expect(errors.filter((text) => !allowed.some((pattern) => pattern.test(text)))).toEqual([])
}

/** A phone with the app, and a platform of its own for each worker, fresh for each test. */
export const test = base.extend<{ app: App; sandbox: Sandbox }, { server: { base: string } }>({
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
  sandbox: async ({ server }, use) => {
    const control: Sandbox['control'] = async (name, input = {}) => {
      const reply = await fetch(`${server.base}/sandbox/${name}`, {
        method: 'POST',
        body: JSON.stringify(input),
      })
      if (!reply.ok) throw new Error(`control ${name}: ${await reply.text()}`)
      return reply.json()
    }
    await control('reset')
    await use({ base: server.base, control })
  },
  app: ({ page, sandbox }, use) => useApp(page, sandbox, use),
})
