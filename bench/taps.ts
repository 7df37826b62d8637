import type { Browser, CDPSession, Locator, Page } from 'playwright-core'
import { addTestProducts, PRODUCT_LIST_PATH, loadNextPage, LOT_LIST_PATH, PAGE_SIZE } from './lists'
import {
  calculateMedian,
  openPhone,
  recordTrace,
  withTimeout,
  type BenchContext,
  type Measurement,
} from './measure'

interface ListPage {
  page: Page
  session: CDPSession
  cardToTap: Locator
}

/**
 * Runs in the page before a tap. Marks in the trace when the next page has content, and sets `window.newPageRendered`
 * to a promise that resolves once that page has been rendered.
 */
function watchNextPage() {
  const previousHash = location.hash
  const newPageRendered = new Promise<void>((resolve) => {
    const checkPage = () => {
      const newPage = location.hash !== previousHash && document.querySelector('uni-page-body')
      if (!newPage || !newPage.textContent?.trim()) return void requestAnimationFrame(checkPage)
      console.timeStamp('opened')
      requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve)))
    }
    addEventListener('click', () => requestAnimationFrame(checkPage), { capture: true, once: true })
  })
  Object.assign(window, { newPageRendered })
}

/** Returns the CPU time in milliseconds from the tap on a card until the page of the card is rendered. */
async function measureTap({ page, session, cardToTap }: ListPage) {
  // going back to the list can move the card. A trial tap waits until the card no longer moves, but doesn't tap it
  await cardToTap.tap({ trial: true })
  await page.evaluate(watchNextPage)
  const events = await recordTrace(session, async () => {
    // `cardToTap.tap()` would add its own event listeners, which distort the measurement
    const { x, y, width } = (await cardToTap.boundingBox())!
    await page.touchscreen.tap(x + width / 2, y + width / 2)
    const newPageRendered = page.evaluate(
      () => (window as unknown as { newPageRendered: Promise<void> }).newPageRendered,
    )
    await withTimeout(300, 'the page opened by a card', newPageRendered)
  })
  await page.waitForLoadState('networkidle')
  await page.goBack()
  await page.waitForTimeout(300)
  const tapEvent = events.find(({ name, args }) => name === 'EventDispatch' && args.data?.type === 'click')
  const openedEventIndex = events.findIndex(({ args }) => args.data?.message === 'opened')
  const renderEvent = events
    .slice(openedEventIndex)
    .find(({ name, tid }) => name === 'Layerize' && tid === tapEvent?.tid)
  if (!tapEvent || openedEventIndex < 0 || !renderEvent) throw new Error('The tap on the card opened no page')
  return (renderEvent.tts + (renderEvent.tdur ?? 0) - tapEvent.tts) / 1000
}

async function openList(browser: Browser, url: string, cardSelector = '.card'): Promise<ListPage> {
  const { page, session } = await openPhone(browser)
  await page.goto(url)
  const firstCard = page.locator(cardSelector).first()
  await firstCard.waitFor()
  await page.waitForLoadState('networkidle')
  return { page, session, cardToTap: firstCard }
}

/** Scrolls past the lots of the catalogue to the fixed-price products that were added for the benchmark. */
async function scrollToAddedProducts({ page, session }: ListPage): Promise<ListPage> {
  for (let i = 0; i < 10; i++) await loadNextPage(page)
  const cards = page.locator('.card')
  const card = cards.nth((await cards.count()) - PAGE_SIZE)
  await card.scrollIntoViewIfNeeded()
  await page.waitForLoadState('networkidle')
  return { page, session, cardToTap: card }
}

const ROUNDS = 20
/** The first taps also load and compile scripts, so they are not counted. */
const WARM_UP_ROUNDS = 3

/**
 * Returns the duration of a task relative to a tap that opens a page of the baseline app, a minimal uni-app project. This
 * ratio doesn't depend on the speed of the machine. The task and the tap are measured alternately, so that a change in
 * speed during the benchmark affects both.
 */
export async function compareWithTap(
  { browser, baselineUrl }: BenchContext,
  rounds: number,
  measureTask: () => Promise<number>,
) {
  const baselineList = await openList(browser, `${baselineUrl}/`, '.logo')
  for (let round = 0; round < WARM_UP_ROUNDS; round++) await measureTap(baselineList)
  const tapTimes: number[] = []
  const taskTimes: number[] = []
  for (let round = 0; round < rounds; round++) {
    for (let tapIndex = 0; tapIndex < 3; tapIndex++) tapTimes.push(await measureTap(baselineList))
    taskTimes.push(await measureTask())
  }
  await baselineList.page.context().close()
  return calculateMedian(taskTimes) / calculateMedian(tapTimes)
}

/**
 * Measures the CPU time to open products and lots from a list, relative to opening a page of the baseline app, which
 * only has an image and a word.
 */
export async function benchTaps({ browser, appUrl, baselineUrl }: BenchContext): Promise<Measurement[]> {
  await addTestProducts(appUrl)
  const lists = [
    await openList(browser, `${baselineUrl}/`, '.logo'),
    await openList(browser, `${appUrl}/#${PRODUCT_LIST_PATH}`),
    await scrollToAddedProducts(await openList(browser, `${appUrl}/#${PRODUCT_LIST_PATH}`)),
    await openList(browser, `${appUrl}/#${LOT_LIST_PATH}`),
  ]
  const timesByList = lists.map((): number[] => [])
  for (let round = 0; round < WARM_UP_ROUNDS + ROUNDS; round++)
    for (const [index, list] of lists.entries()) timesByList[index].push(await measureTap(list))
  for (const { page } of lists) await page.context().close()

  const [baselineTime, lotTime, productTime, modernLotTime] = timesByList.map((times) =>
    calculateMedian(times.slice(WARM_UP_ROUNDS)),
  )
  return [
    { name: 'tap that opens a page of the baseline app', value: baselineTime, unit: 'ms' },
    { name: 'tap on a lot, relative to baseline', value: lotTime / baselineTime, unit: 'x', limit: 2 },
    {
      name: 'tap on a fixed-price product, relative to baseline',
      value: productTime / baselineTime,
      unit: 'x',
      limit: 2,
    },
    {
      name: 'tap on a modern art lot, relative to baseline',
      value: modernLotTime / baselineTime,
      unit: 'x',
      limit: 2,
    },
  ]
}
