import type { Locator, Page } from 'playwright-core'
import { median, slowPhone, within, type Bench, type Result } from './measure'

const ROWS = 2000
export const LOTS = 1000
export const PAGE = 10
const MAIN_CHANNEL = 200101448
const MODERN_CHANNEL = 200101701
export const GOODS_LIST = `/pages/category/category?id=${MAIN_CHANNEL}&type=1&platform=0`
export const LOTS_LIST = `/modernArt/pages/category/category?id=${MODERN_CHANNEL}&type=1&platform=4`
/** With 200 lots that run for hours. */
const SCENE = 306

const fill = (app: string, input: Record<string, unknown>) =>
  fetch(`${app}/sandbox/bulk`, { method: 'POST', body: JSON.stringify(input) })

/** Many goods in one list, many lots in the other. */
export async function fillLists(app: string) {
  await fill(app, { channelId: MAIN_CHANNEL, rows: ROWS })
  await fill(app, { channelId: MODERN_CHANNEL, rows: LOTS, saleType: 1 })
}

/** Scrolls to the end and waits for the next page; gives the time of the frame that shows it. */
export const grow = (page: Page) => within(30, 'the next page of a list', page.evaluate(scrollOn))

async function scrollOn() {
  const shelves = document.getElementsByClassName('shelf')
  const before = shelves.length
  performance.clearResourceTimings()
  const grown = new Promise<void>((resolve) => {
    const observer = new MutationObserver(() => {
      if (shelves.length === before) return
      observer.disconnect()
      resolve()
    })
    observer.observe(document.body, { childList: true, subtree: true })
  })
  // the container is deaf to the bottom for a while after each time
  const down = () => {
    scrollBy(0, -1)
    scrollTo(0, document.documentElement.scrollHeight)
  }
  const again = setInterval(down, 60)
  await grown
  clearInterval(again)
  await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
  return performance.now()
}

/** Milliseconds from the reply with the next page of a list to the frame that shows it. */
async function append(page: Page) {
  const shown = await grow(page)
  const replied = await page.evaluate(() => {
    const replies = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return replies.filter(({ name }) => name.includes('/goods/list')).at(-1)!.responseEnd
  })
  return shown - replied
}

async function appendPages(page: Page, count: number) {
  const times: number[] = []
  for (let i = 0; i < count; i++) times.push(await append(page))
  return times
}

/** Milliseconds from the tap on a card to the first frame of the page behind it. */
async function openCard(page: Page, card: Locator) {
  const shown = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const before = location.hash
        let frames = 0
        let isAtOnce = false
        const look = () => {
          frames++
          const opened = location.hash !== before && document.querySelector('uni-page-body')
          if (!opened || !opened.textContent?.trim()) return requestAnimationFrame(look)
          isAtOnce = frames === 1
          if (!isAtOnce) setTimeout(() => resolve(performance.now() - tapped))
        }
        let tapped: number
        const begin = ({ timeStamp }: Event) => {
          tapped = timeStamp
          requestAnimationFrame(look)
        }
        addEventListener('click', begin, { capture: true, once: true })
        // a timer would wait for the record's reply, which is drawn into the frame after this one
        new PerformanceObserver((list, observer) => {
          const tap = list.getEntries().find(({ name }) => name === 'click')
          if (!tap) return
          observer.disconnect()
          if (isAtOnce) resolve(tap.duration)
        }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit)
      }),
  )
  // a tap by selector would have its own listeners in the way
  const { x, y, width } = (await card.boundingBox())!
  await page.touchscreen.tap(x + width / 2, y + width / 2)
  const time = await within(30, 'the page behind a card', shown)
  await page.waitForLoadState('networkidle')
  await page.goBack()
  await page.waitForTimeout(500)
  return time
}

const TAPS = 9

/** The first tap loads the page's files where the list has not; the others say what a page costs. */
async function openCards(page: Page, card = page.locator('.card').first()) {
  const taps: number[] = []
  for (let i = 0; i < TAPS; i++) taps.push(await openCard(page, card))
  return { first: taps[0], usual: median(taps) }
}

/** Milliseconds of each timer that had something to do. */
async function timers(page: Page, time: number) {
  const session = await page.context().newCDPSession(page)
  const found: number[] = []
  session.on('Tracing.dataCollected', ({ value }) => {
    for (const { name, dur } of value as unknown as { name: string; dur?: number }[])
      if (name === 'TimerFire' && dur && dur > 1000) found.push(dur / 1000)
  })
  await session.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['devtools.timeline'] },
  })
  await page.waitForTimeout(time)
  const complete = new Promise((resolve) => session.once('Tracing.tracingComplete', resolve))
  await session.send('Tracing.end')
  await complete
  return found
}

export async function benchLists({ browser, app }: Bench): Promise<Result[]> {
  await fillLists(app)

  const goods = await slowPhone(browser)
  await goods.page.goto(`${app}/#${GOODS_LIST}`)
  await goods.page.locator('.card').first().waitFor()
  await goods.page.waitForLoadState('networkidle')
  const mainLot = await openCards(goods.page)
  // the second page, and the nine after it: one page alone says more about the machine than about the list
  const first = await appendPages(goods.page, 10)
  // the lots of the catalogue come before what was added
  const cards = goods.page.locator('.card')
  const priced = cards.nth((await cards.count()) - PAGE)
  await priced.scrollIntoViewIfNeeded()
  await goods.page.waitForLoadState('networkidle')
  const piece = await openCards(goods.page, priced)
  await goods.fast(() => appendPages(goods.page, ROWS / PAGE - 21))
  const last = await appendPages(goods.page, 10)
  await goods.close()

  const lots = await slowPhone(browser)
  await lots.page.goto(`${app}/#${LOTS_LIST}`)
  await lots.page.locator('.card').first().waitFor()
  await lots.page.waitForLoadState('networkidle')
  const lot = await openCards(lots.page)
  await lots.fast(() => appendPages(lots.page, LOTS / PAGE - 1))
  await lots.page.evaluate(() => scrollTo(0, 5000))
  await lots.page.waitForLoadState('networkidle')
  const tick = median(await timers(lots.page, 8000))
  await lots.page.goto('about:blank')
  await lots.page.goto(`${app}/#/pageCopy/pages/topicSence/topicSence?id=${SCENE}`)
  await lots.page.locator('.card').first().waitFor()
  await lots.fast(async () => {
    while ((await lots.page.locator('.card').count()) < 200) await grow(lots.page)
  })
  const ticks: number[] = []
  // with its own clock on screen, and in the midst of the lots
  for (const top of [0, 9000]) {
    await lots.page.evaluate((top) => scrollTo(0, top), top)
    await lots.page.waitForLoadState('networkidle')
    ticks.push(median(await timers(lots.page, 8000)))
  }
  await lots.close()

  return [
    { name: 'first tap on a lot to its page', value: mainLot.first, unit: 'ms' },
    { name: 'tap on a lot to its page', value: mainLot.usual, unit: 'ms', limit: 100 },
    { name: 'tap on a piece at a price', value: piece.usual, unit: 'ms', limit: 100 },
    { name: 'first tap on a modern-art lot', value: lot.first, unit: 'ms' },
    { name: 'tap on a modern-art lot', value: lot.usual, unit: 'ms', limit: 100 },
    { name: 'second page of a list', value: median(first), unit: 'ms' },
    { name: `last page of ${ROWS} rows`, value: median(last), unit: 'ms' },
    { name: 'the last against the second', value: median(last) / median(first), unit: 'times', limit: 1.3 },
    { name: `one tick of the countdowns on ${LOTS} cards`, value: tick, unit: 'ms', limit: 8 },
    { name: 'one tick of a scene with 200 lots', value: Math.max(...ticks), unit: 'ms', limit: 8 },
  ]
}
