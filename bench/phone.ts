/*
 * Counts the traffic between app logic and pages for three cases: opening the home tab, loading
 * one more page of a product list, and leaving a long lot list idle. Unlike the benchmarks that
 * get a browser and URLs from `main.ts`, it starts its own sandbox and browser, so it must also
 * stop them. The cases share one app and one running traffic counter, so their order matters, and
 * each waits for the network to become idle before the counter is read.
 */
import { execSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { launchBrowser, phoneDevice, startSandbox } from '../e2e/browser'
import { phoneLaunchArguments, createPhoneApp } from '../e2e/phoneApp'
import buildPhoneEmulator from '../phone/build'
import {
  addTestProducts,
  PRODUCT_LIST_PATH,
  loadNextPage,
  LOT_COUNT,
  LOT_LIST_PATH,
  PAGE_SIZE,
} from './lists'
import { TIMEOUT_MS, withTimeout, type Measurement } from './measure'

const MEASURED_SECONDS = 10

/**
 * Measures the messages between app logic and pages in the native build. App logic and pages run in separate JavaScript
 * engines, so each message takes time on both sides.
 */
export async function benchPhone(): Promise<Measurement[]> {
  // The build is skipped only if `APP_DIR` is set and `app-service.js` already exists.
  if (!process.env.APP_DIR || !existsSync('dist/build/app/app-service.js')) execSync('npm run build:app')
  await buildPhoneEmulator()
  const { baseUrl, stop } = await startSandbox(process.env)
  const browser = await launchBrowser(phoneLaunchArguments(baseUrl))
  try {
    // The lists need these rows: without a next page to load, `loadNextPage` would reject after
    // 300 seconds.
    await addTestProducts(baseUrl)
    const context = await browser.newContext(phoneDevice)
    context.setDefaultTimeout(TIMEOUT_MS)
    // tsx inserts calls of `__name` into all functions, so this helper must also exist in pages that run such functions
    await context.addInitScript('globalThis.__name = (named) => named')
    const phoneApp = createPhoneApp(await context.newPage(), 'os=Android', baseUrl)
    const { page, screen, readTraffic } = phoneApp
    const openPage = (path: string) => withTimeout(300, `the app at ${path}`, phoneApp.open(path))

    // The counters keep running, so the cost of `action` is the difference between two readings.
    async function measureTraffic(action: () => Promise<unknown>) {
      const trafficBefore = await readTraffic()
      await action()
      const trafficAfter = await readTraffic()
      return {
        messages: trafficAfter.messages - trafficBefore.messages,
        kilobytes: (trafficAfter.bytes - trafficBefore.bytes) / 1000,
      }
    }
    async function openList(path: string) {
      await openPage(path)
      await screen().locator('.card').first().waitFor()
      await page.waitForLoadState('networkidle')
    }

    await openPage('/pages/first/first')
    await screen().locator('.promotion').first().waitFor()
    await page.waitForLoadState('networkidle')
    // This reading is used as an absolute value, so the home tab must be opened before any other
    // page.
    const homeTraffic = await readTraffic()

    await openList(PRODUCT_LIST_PATH)
    const listTraffic = await measureTraffic(async () => {
      await loadNextPage(page)
      await page.waitForLoadState('networkidle')
    })

    await openList(LOT_LIST_PATH)
    // `openList` has already shown the first 10 lots, so counting from 10 up to 1000 loads the
    // other 99 pages.
    for (let loadedCount = PAGE_SIZE; loadedCount < LOT_COUNT; loadedCount += PAGE_SIZE)
      await loadNextPage(page)
    // Loading leaves the list at its end. This moves back among the lots, before the measurement
    // so that the scrolling isn't counted.
    await page.evaluate(() => scrollTo(0, 5000))
    await page.waitForLoadState('networkidle')
    // Dividing by the seconds gives a value per tick, assuming one tick per second: 15 messages in
    // 10 seconds are 1.5, which just meets the limit.
    const tickTraffic = await measureTraffic(() => page.waitForTimeout(MEASURED_SECONDS * 1000))

    return [
      {
        name: 'native build: data to open the home tab',
        value: homeTraffic.bytes / 1000,
        unit: 'kB',
        limit: 8,
      },
      {
        name: 'native build: messages to open the home tab',
        value: homeTraffic.messages,
        unit: '',
        limit: 16,
      },
      {
        name: 'native build: data for the next page of a list',
        value: listTraffic.kilobytes,
        unit: 'kB',
        limit: 10,
      },
      {
        name: 'native build: messages for the next page of a list',
        value: listTraffic.messages,
        unit: '',
        limit: 8,
      },
      // the limits are low, because only the countdowns near the visible area need updates
      {
        name: `native build: data per countdown tick with ${LOT_COUNT} lots`,
        value: tickTraffic.kilobytes / MEASURED_SECONDS,
        unit: 'kB',
        limit: 0.5,
      },
      {
        name: `native build: messages per countdown tick`,
        value: tickTraffic.messages / MEASURED_SECONDS,
        unit: '',
        limit: 1.5,
      },
    ]
  } finally {
    // Runs after a failure too, because `main.ts` closes only its own browser and servers.
    await browser.close()
    stop()
  }
}
