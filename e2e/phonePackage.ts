import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { expect } from '@playwright/test'
import type { Frame, Page } from 'playwright-core'
import { safeAreaOf } from '../phone/safeArea'

const index = new URL('../dist/build/phone/index.html', import.meta.url).href

/** What the package calls its platform, and where that runs here. */
export const phoneArguments = (base: string) => [
  '--disable-web-security',
  '--allow-file-access-from-files',
  `--host-resolver-rules=MAP 10.0.2.2:8080 ${new URL(base).host}`,
]

/** What the container draws around the page on screen. */
const around = /^(uni-tabbar|\.uni-(tabbar|page-head)|iframe\[title=cashier)/

interface Container {
  arrived: Promise<void>
  back(): void
  goTo(path: string): Promise<object>
  raiseKeyboard(height: number): void
  traffic: { messages: number; bytes: number }
}
declare const container: Container

/** What a page's own container lacks: a home indicator to keep clear of, and a place for files. */
async function prepare(page: Page, kind: string) {
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: safeAreaOf(kind).bottom } })
  await page.exposeFunction('writeFile', (path: string, content: string) => {
    mkdirSync(dirname(path), { recursive: true })
    writeFileSync(path, Buffer.from(content, 'base64'))
  })
}

/**
 * The phone package in its stand-in container, as a `Page` of the browser build would show it: what a road looks for
 * is looked for on the page on screen, what is native around it. `kind` says which phone, as the container's query.
 */
export function phonePage(page: Page, kind: string, base: string) {
  const { host } = new URL(base)
  const view = page.frameLocator('iframe.view.top')
  async function frame(): Promise<Frame> {
    const top = await page.locator('iframe.view.top').elementHandle()
    // it may just have closed
    return (await top!.contentFrame()) ?? frame()
  }
  const traffic = () => page.evaluate(() => container.traffic)
  let prepared: Promise<void> | undefined
  const onScreen: Partial<Page> = {
    locator(selector: string, options) {
      // each page of the browser build is a view of its own here; one more is made ready for the next page
      if (selector === 'uni-page') return page.locator('iframe.shown', options)
      return (around.test(selector) ? page : view).locator(selector, options)
    },
    frameLocator: (selector: string) => (around.test(selector) ? page : view).frameLocator(selector),
    getByText: (text, options) => view.getByText(text, options),
    getByRole: (role, options) => view.getByRole(role, options),
    getByPlaceholder: (text, options) => view.getByPlaceholder(text, options),
    async evaluate(work: never, given?: never) {
      const asked = await frame()
      // nor does a page that closes meanwhile answer
      return asked.evaluate(work, given).catch((error) => {
        if (!asked.isDetached()) throw error
        return onScreen.evaluate!(work, given)
      })
    },
    mouse: Object.assign(Object.create(page.mouse) as Page['mouse'], {
      wheel: async (x: number, y: number) =>
        (await frame()).evaluate(([x, y]) => scrollBy(x, y), [x, y] as const),
    }),
    /** Until logic and pages have nothing more to say to each other. */
    async waitForLoadState() {
      for (let last = -1, now = 0; now !== last; now = (await traffic()).messages) {
        last = now
        await page.waitForTimeout(400)
      }
    },
    async goBack() {
      // a finger needs a moment from a button to the back key
      await page.waitForTimeout(100)
      await page.evaluate(() => container.back())
      return null
    },
  }
  async function open(path: string) {
    await (prepared ??= prepare(page, kind))
    if (page.url() !== 'about:blank') await page.goto('about:blank')
    await page.goto(`${index}?${kind}&host=${host}#${path}`)
    await page.evaluate(() => container.arrived)
  }
  return {
    page: new Proxy(page, {
      get(page, name) {
        const value = Reflect.get(name in onScreen ? onScreen : page, name)
        return typeof value === 'function' ? value.bind(page) : value
      },
    }),
    open,
    async goTo(path: string) {
      if (page.url() === 'about:blank') return open(path)
      expect(await page.evaluate((path) => container.goTo(path), path)).toEqual({ errMsg: 'reLaunch:ok' })
    },
    screen: () => view.locator('body'),
    /** Picks the album when the phone asks where the picture should come from. */
    async openFileChooser(trigger: () => Promise<unknown>) {
      const chooser = page.waitForEvent('filechooser')
      const album = view.locator('uni-actionsheet').getByText('从相册选择', { exact: true })
      await trigger()
      await Promise.race([chooser, album.waitFor().catch(() => undefined)])
      if (await album.isVisible()) await album.tap()
      return chooser
    },
    showKeyboard: (height: number) => page.evaluate((height) => container.raiseKeyboard(height), height),
    /** What has gone over between logic and pages. */
    traffic,
  }
}
