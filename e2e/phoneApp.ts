import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { expect } from '@playwright/test'
import type { Frame, Page } from 'playwright-core'
import { getSafeArea } from '../phone/safeArea'

const indexUrl = new URL('../dist/build/phone/index.html', import.meta.url).href
/** A file without scripts, which has the same storage as the app. */
export const plainFileUrl = new URL('../dist/build/phone/native.css', import.meta.url).href

/** Browser arguments that let the phone build run from files and redirect its server address to the sandbox. */
export const phoneLaunchArguments = (baseUrl: string) => [
  '--disable-web-security',
  '--allow-file-access-from-files',
  `--host-resolver-rules=MAP 10.0.2.2:8080 ${new URL(baseUrl).host}`,
]

/** Matches the selectors of native elements, which are outside the frame of the app page. */
const NATIVE_UI = /^(uni-tabbar|\.uni-(tabbar|page-head)|iframe\[title=cashier)/

/** What the emulated native container provides for tests, as a global variable of its page. */
interface NativeContainer {
  firstPageShown: Promise<void>
  back(): void
  goTo(path: string): Promise<object>
  showKeyboard(height: number): void
  traffic: { messages: number; bytes: number }
}
declare const nativeContainer: NativeContainer

/**
 * Provides the emulated container with a safe area at the bottom of the screen and with file storage, which browser
 * pages don't have.
 */
async function prepareNativeContainer(page: Page, phoneUrlQuery: string) {
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('Emulation.setSafeAreaInsetsOverride', {
    insets: { bottom: getSafeArea(phoneUrlQuery).bottom },
  })
  await page.exposeFunction('writeFile', (path: string, content: string) => {
    mkdirSync(dirname(path), { recursive: true })
    writeFileSync(path, Buffer.from(content, 'base64'))
  })
}

/** Pages whose emulated container is prepared. A page can be used by several tests. */
const containerPreparations = new WeakMap<Page, Promise<void>>()

/**
 * Implements the navigation part of `App` for the phone build, so that the same tests run in both builds. The returned
 * `page` searches for elements in the frame of the visible app page, and for native UI in the emulated container around
 * it. `phoneUrlQuery` selects the phone, such as `os=Android`.
 */
export function createPhoneApp(page: Page, phoneUrlQuery: string, baseUrl: string) {
  const { host } = new URL(baseUrl)
  const visiblePage = page.frameLocator('iframe.view.top')
  async function findVisibleFrame(): Promise<Frame> {
    const iframe = await page.locator('iframe.view.top').elementHandle()
    // there is no frame if the page has been closed since the previous line
    return (await iframe!.contentFrame()) ?? findVisibleFrame()
  }
  /** Returns the number and total size of the messages between the app logic and its pages. */
  const readTraffic = () => page.evaluate(() => nativeContainer.traffic)
  const pageOverrides: Partial<Page> = {
    locator(selector: string, options) {
      // each app page has its own iframe. The class `shown` excludes the iframe that is preloaded for the next page
      if (selector === 'uni-page') return page.locator('iframe.shown', options)
      return (NATIVE_UI.test(selector) ? page : visiblePage).locator(selector, options)
    },
    frameLocator: (selector: string) =>
      (NATIVE_UI.test(selector) ? page : visiblePage).frameLocator(selector),
    getByText: (text, options) => visiblePage.getByText(text, options),
    getByRole: (role, options) => visiblePage.getByRole(role, options),
    getByPlaceholder: (text, options) => visiblePage.getByPlaceholder(text, options),
    async evaluate(pageFunction: never, argument?: never) {
      const frame = await findVisibleFrame()
      // if the page closes during the call, repeat it on the page that is visible now
      return frame.evaluate(pageFunction, argument).catch((error) => {
        if (!frame.isDetached()) throw error
        return pageOverrides.evaluate!(pageFunction, argument)
      })
    },
    mouse: Object.assign(Object.create(page.mouse) as Page['mouse'], {
      wheel: async (x: number, y: number) =>
        (await findVisibleFrame()).evaluate(([x, y]) => scrollBy(x, y), [x, y] as const),
    }),
    /** Waits until the app logic and its pages have exchanged no messages for 400 ms. */
    async waitForLoadState() {
      for (
        let previousCount = -1, count = 0;
        count !== previousCount;
        count = (await readTraffic()).messages
      ) {
        previousCount = count
        await page.waitForTimeout(400)
      }
    },
    async goBack() {
      // wait a little, because users can't press the back key immediately after a button either
      await page.waitForTimeout(100)
      await page.evaluate(() => nativeContainer.back())
      return null
    },
  }
  async function open(path: string) {
    if (!containerPreparations.has(page))
      containerPreparations.set(page, prepareNativeContainer(page, phoneUrlQuery))
    await containerPreparations.get(page)
    if (page.url() !== 'about:blank') await page.goto('about:blank')
    await page.goto(`${indexUrl}?${phoneUrlQuery}&host=${host}#${path}`)
    await page.evaluate(() => nativeContainer.firstPageShown)
  }
  const goTo = async (path: string) => {
    if (page.url() === 'about:blank') return open(path)
    expect(await page.evaluate((path) => nativeContainer.goTo(path), path)).toEqual({
      errMsg: 'reLaunch:ok',
    })
  }
  return {
    page: new Proxy(page, {
      get(page, name) {
        const value = Reflect.get(name in pageOverrides ? pageOverrides : page, name)
        return typeof value === 'function' ? value.bind(page) : value
      },
    }),
    open,
    goTo,
    navigate: goTo,
    screen: () => visiblePage.locator('body'),
    /** Chooses the photo album if the phone offers a choice between album and camera. */
    async openFileChooser(openChooser: () => Promise<unknown>) {
      const chooser = page.waitForEvent('filechooser')
      const albumEntry = visiblePage.locator('uni-actionsheet').getByText('从相册选择', { exact: true })
      await openChooser()
      await Promise.race([chooser, albumEntry.waitFor().catch(() => undefined)])
      if (await albumEntry.isVisible()) await albumEntry.tap()
      return chooser
    },
    showKeyboard: (height: number) => page.evaluate((height) => nativeContainer.showKeyboard(height), height),
    readTraffic,
  }
}
