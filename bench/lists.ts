import type { Page } from 'playwright-core'
import {
  calculateMedian,
  openSlowPhone,
  recordTrace,
  withTimeout,
  type BenchContext,
  type Measurement,
} from './measure'

const PRODUCT_COUNT = 2000
export const LOT_COUNT = 1000
export const PAGE_SIZE = 10
const MAIN_CHANNEL_ID = 200101448
const MODERN_CHANNEL_ID = 200101701
export const PRODUCT_LIST_PATH = `/pages/category/category?id=${MAIN_CHANNEL_ID}&type=1&platform=0`
export const LOT_LIST_PATH = `/modernArt/pages/category/category?id=${MODERN_CHANNEL_ID}&type=1&platform=4`
/** Number of pages that are measured at the start of a long list, and again at its end. */
const MEASURED_PAGES = 12
/** Maximum duration of a countdown tick, relative to the baseline app (a minimal uni-app project). */
const MAX_TICK_RATIO = 2
/** Id of a demo auction with 200 lots that stay open for hours. */
const AUCTION_ID = 306

type Phone = Awaited<ReturnType<typeof openSlowPhone>>

const addProducts = (appUrl: string, input: Record<string, unknown>) =>
  fetch(`${appUrl}/sandbox/addProducts`, { method: 'POST', body: JSON.stringify(input) })

/** Adds many fixed-price products to a list of the main mall, and many lots to a list of the modern art mall. */
export async function addTestProducts(appUrl: string) {
  await addProducts(appUrl, { channelId: MAIN_CHANNEL_ID, rows: PRODUCT_COUNT })
  await addProducts(appUrl, { channelId: MODERN_CHANNEL_ID, rows: LOT_COUNT, saleType: 1 })
}

/** Scrolls to the end of a list and waits for its next page. Returns the time at which that page was displayed. */
export const loadNextPage = (page: Page) =>
  withTimeout(300, 'the next page of a list', page.evaluate(scrollToNextPage))

async function scrollToNextPage() {
  const listRows = document.getElementsByClassName('shelf')
  const previousCount = listRows.length
  performance.clearResourceTimings()
  const rowsAdded = new Promise<void>((resolve) => {
    const observer = new MutationObserver(() => {
      if (listRows.length === previousCount) return
      observer.disconnect()
      resolve()
    })
    observer.observe(document.body, { childList: true, subtree: true })
  })
  // after scrolling to the bottom, uni-app ignores further scrolling for a while, so this function runs repeatedly
  const scrollDown = () => {
    scrollBy(0, -1)
    scrollTo(0, document.documentElement.scrollHeight)
  }
  const timer = setInterval(scrollDown, 60)
  await rowsAdded
  clearInterval(timer)
  await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  return performance.now()
}

/** Returns the milliseconds from the server's reply until the next page of a list is displayed. */
async function measureNextPage(page: Page) {
  const shownAt = await loadNextPage(page)
  const repliedAt = await page.evaluate(() => {
    const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return requests.filter(({ name }) => name.includes('/goods/list')).at(-1)!.responseEnd
  })
  return shownAt - repliedAt
}

async function measureNextPages(page: Page, count: number) {
  const displayTimes: number[] = []
  for (let i = 0; i < count; i++) displayTimes.push(await measureNextPage(page))
  return displayTimes
}

/** Returns the CPU time of each timer callback in milliseconds. Ignores callbacks that took less than 0.3 ms. */
async function measureTimerCallbacks({ page, session }: Phone, durationMs: number) {
  const events = await recordTrace(session, () => page.waitForTimeout(durationMs))
  return events
    .filter(({ name, tdur = 0 }) => name === 'TimerFire' && tdur > 300)
    .map(({ tdur }) => tdur! / 1000)
}

/**
 * Measures the CPU time of a countdown tick, in milliseconds and relative to the baseline app, a minimal uni-app project.
 * The two apps are measured alternately, so that other programs on the machine affect both.
 */
async function compareTicks(baselinePhone: Phone, lotListPhone: Phone) {
  const baselineTimes: number[] = []
  const appTimes: number[] = []
  for (let round = 0; round < 4; round++) {
    baselineTimes.push(...(await measureTimerCallbacks(baselinePhone, 4000)))
    appTimes.push(...(await measureTimerCallbacks(lotListPhone, 4000)))
  }
  return {
    timeMs: calculateMedian(appTimes),
    ratio: calculateMedian(appTimes) / calculateMedian(baselineTimes),
  }
}

export async function benchLists({ browser, appUrl, baselineUrl }: BenchContext): Promise<Measurement[]> {
  await addTestProducts(appUrl)

  const [shortListPhone, longListPhone] = [await openSlowPhone(browser), await openSlowPhone(browser)]
  for (const { page } of [shortListPhone, longListPhone]) {
    await page.goto(`${appUrl}/#${PRODUCT_LIST_PATH}`)
    await page.locator('.card').first().waitFor()
    await page.waitForLoadState('networkidle')
  }
  await longListPhone.runAtFullSpeed(() =>
    measureNextPages(longListPhone.page, PRODUCT_COUNT / PAGE_SIZE - MEASURED_PAGES),
  )
  const secondPageTimes: number[] = []
  const lastPageTimes: number[] = []
  for (let round = 0; round < MEASURED_PAGES; round++) {
    secondPageTimes.push(await measureNextPage(shortListPhone.page))
    lastPageTimes.push(await measureNextPage(longListPhone.page))
  }
  await shortListPhone.close()
  await longListPhone.close()

  const baselinePhone = await openSlowPhone(browser)
  await baselinePhone.page.goto(`${baselineUrl}/#/pages/countdowns/countdowns`)
  const lotListPhone = await openSlowPhone(browser)
  await lotListPhone.page.goto(`${appUrl}/#${LOT_LIST_PATH}`)
  await lotListPhone.page.locator('.card').first().waitFor()
  await lotListPhone.runAtFullSpeed(() => measureNextPages(lotListPhone.page, LOT_COUNT / PAGE_SIZE - 1))
  await lotListPhone.page.evaluate(() => scrollTo(0, 5000))
  await lotListPhone.page.waitForLoadState('networkidle')
  const lotListTick = await compareTicks(baselinePhone, lotListPhone)
  await lotListPhone.page.goto('about:blank')
  await lotListPhone.page.goto(`${appUrl}/#/pageCopy/pages/topicSence/topicSence?id=${AUCTION_ID}`)
  await lotListPhone.page.locator('.card').first().waitFor()
  await lotListPhone.runAtFullSpeed(async () => {
    while ((await lotListPhone.page.locator('.card').count()) < 200) await loadNextPage(lotListPhone.page)
  })
  const auctionTicks = []
  // measures at two positions: at the top, where the auction's own countdown is visible, and among the lots
  for (const scrollTop of [0, 9000]) {
    await lotListPhone.page.evaluate((scrollTop) => scrollTo(0, scrollTop), scrollTop)
    await lotListPhone.page.waitForLoadState('networkidle')
    auctionTicks.push(await compareTicks(baselinePhone, lotListPhone))
  }
  await lotListPhone.close()
  await baselinePhone.close()

  return [
    { name: 'display the second page of a list', value: calculateMedian(secondPageTimes), unit: 'ms' },
    {
      name: `display the last page of a list with ${PRODUCT_COUNT} products`,
      value: calculateMedian(lastPageTimes),
      unit: 'ms',
    },
    {
      name: 'last page, relative to the second',
      value: calculateMedian(lastPageTimes) / calculateMedian(secondPageTimes),
      unit: 'x',
      limit: 2,
    },
    { name: `countdown tick with ${LOT_COUNT} lots`, value: lotListTick.timeMs, unit: 'ms' },
    {
      name: `countdown tick with ${LOT_COUNT} lots, relative to baseline`,
      value: lotListTick.ratio,
      unit: 'x',
      limit: MAX_TICK_RATIO,
    },
    {
      name: 'countdown tick of an auction with 200 lots',
      value: Math.max(...auctionTicks.map(({ timeMs }) => timeMs)),
      unit: 'ms',
    },
    {
      name: 'countdown tick of an auction, relative to baseline',
      value: Math.max(...auctionTicks.map(({ ratio }) => ratio)),
      unit: 'x',
      limit: MAX_TICK_RATIO,
    },
  ]
}
