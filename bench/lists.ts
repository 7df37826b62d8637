import type { Page } from 'playwright-core'
import { median, slowPhone, traced, withTimeout, type Bench, type Result } from './measure'

const ROWS = 2000
export const LOTS = 1000
export const PAGE = 10
const MAIN_CHANNEL = 200101448
const MODERN_CHANNEL = 200101701
export const GOODS_LIST = `/pages/category/category?id=${MAIN_CHANNEL}&type=1&platform=0`
export const LOTS_LIST = `/modernArt/pages/category/category?id=${MODERN_CHANNEL}&type=1&platform=4`
const TURNS = 12
const TICK = 2
/** With 200 lots that run for hours. */
const SCENE = 306

type Phone = Awaited<ReturnType<typeof slowPhone>>

const fill = (app: string, input: Record<string, unknown>) =>
  fetch(`${app}/sandbox/bulk`, { method: 'POST', body: JSON.stringify(input) })

/** Many goods in one list, many lots in the other. */
export async function fillLists(app: string) {
  await fill(app, { channelId: MAIN_CHANNEL, rows: ROWS })
  await fill(app, { channelId: MODERN_CHANNEL, rows: LOTS, saleType: 1 })
}

/** Scrolls to the end and waits for the next page; gives the time of the frame that shows it. */
export const grow = (page: Page) => withTimeout(300, 'the next page of a list', page.evaluate(scrollOn))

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

/** Milliseconds of work of each timer that had something to do. */
async function timers({ page, session }: Phone, time: number) {
  const events = await traced(session, () => page.waitForTimeout(time))
  return events
    .filter(({ name, tdur = 0 }) => name === 'TimerFire' && tdur > 300)
    .map(({ tdur }) => tdur! / 1000)
}

/** Ours and theirs in turns: a busy moment of the machine hits both. */
async function ticksAgainst(bare: Phone, lots: Phone) {
  const theirs: number[] = []
  const ours: number[] = []
  for (let turn = 0; turn < 4; turn++) {
    theirs.push(...(await timers(bare, 4000)))
    ours.push(...(await timers(lots, 4000)))
  }
  return { time: median(ours), ratio: median(ours) / median(theirs) }
}

export async function benchLists({ browser, app, bare }: Bench): Promise<Result[]> {
  await fillLists(app)

  const [short, long] = [await slowPhone(browser), await slowPhone(browser)]
  for (const { page } of [short, long]) {
    await page.goto(`${app}/#${GOODS_LIST}`)
    await page.locator('.card').first().waitFor()
    await page.waitForLoadState('networkidle')
  }
  await long.fast(() => appendPages(long.page, ROWS / PAGE - TURNS))
  const first: number[] = []
  const last: number[] = []
  for (let turn = 0; turn < TURNS; turn++) {
    first.push(await append(short.page))
    last.push(await append(long.page))
  }
  await short.close()
  await long.close()

  const clocks = await slowPhone(browser)
  await clocks.page.goto(`${bare}/#/pages/clocks/clocks`)
  const lots = await slowPhone(browser)
  await lots.page.goto(`${app}/#${LOTS_LIST}`)
  await lots.page.locator('.card').first().waitFor()
  await lots.fast(() => appendPages(lots.page, LOTS / PAGE - 1))
  await lots.page.evaluate(() => scrollTo(0, 5000))
  await lots.page.waitForLoadState('networkidle')
  const tick = await ticksAgainst(clocks, lots)
  await lots.page.goto('about:blank')
  await lots.page.goto(`${app}/#/pageCopy/pages/topicSence/topicSence?id=${SCENE}`)
  await lots.page.locator('.card').first().waitFor()
  await lots.fast(async () => {
    while ((await lots.page.locator('.card').count()) < 200) await grow(lots.page)
  })
  const scene = []
  // with its own clock on screen, and in the midst of the lots
  for (const top of [0, 9000]) {
    await lots.page.evaluate((top) => scrollTo(0, top), top)
    await lots.page.waitForLoadState('networkidle')
    scene.push(await ticksAgainst(clocks, lots))
  }
  await lots.close()
  await clocks.close()

  return [
    { name: 'second page of a list', value: median(first), unit: 'ms' },
    { name: `last page of ${ROWS} rows`, value: median(last), unit: 'ms' },
    { name: 'the last against the second', value: median(last) / median(first), unit: 'times', limit: 1.3 },
    { name: `one tick of the countdowns on ${LOTS} cards`, value: tick.time, unit: 'ms' },
    { name: 'against 200 bare ones', value: tick.ratio, unit: 'times', limit: TICK },
    {
      name: 'one tick of a scene with 200 lots',
      value: Math.max(...scene.map(({ time }) => time)),
      unit: 'ms',
    },
    {
      name: 'against 200 bare ones',
      value: Math.max(...scene.map(({ ratio }) => ratio)),
      unit: 'times',
      limit: TICK,
    },
  ]
}
