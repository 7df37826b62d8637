import type { Browser, CDPSession, Locator, Page } from 'playwright-core'
import { fillLists, GOODS_LIST, grow, LOTS_LIST, PAGE } from './lists'
import { median, phoneOf, traced, withTimeout, type Bench, type Result } from './measure'

interface List {
  page: Page
  session: CDPSession
  card: Locator
}

/** Says in the trace when the page behind a tap is there, and to who waits for it when its frame is drawn. */
function tellOpened() {
  const before = location.hash
  const drawn = new Promise<void>((resolve) => {
    const look = () => {
      const opened = location.hash !== before && document.querySelector('uni-page-body')
      if (!opened || !opened.textContent?.trim()) return void requestAnimationFrame(look)
      console.timeStamp('opened')
      requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve)))
    }
    addEventListener('click', () => requestAnimationFrame(look), { capture: true, once: true })
  })
  Object.assign(window, { drawn })
}

/** Milliseconds of work from the tap on a card to the first frame of the page behind it. */
async function openCard({ page, session, card }: List) {
  // in its place again, however long the way back took
  await card.tap({ trial: true })
  await page.evaluate(tellOpened)
  const events = await traced(session, async () => {
    // a tap by selector would have its own listeners in the way
    const { x, y, width } = (await card.boundingBox())!
    await page.touchscreen.tap(x + width / 2, y + width / 2)
    const drawn = page.evaluate(() => (window as unknown as { drawn: Promise<void> }).drawn)
    await withTimeout(300, 'the page behind a card', drawn)
  })
  await page.waitForLoadState('networkidle')
  await page.goBack()
  await page.waitForTimeout(300)
  const tap = events.find(({ name, args }) => name === 'EventDispatch' && args.data?.type === 'click')
  const opened = events.findIndex(({ args }) => args.data?.message === 'opened')
  const drawn = events.slice(opened).find(({ name, tid }) => name === 'Layerize' && tid === tap?.tid)
  if (!tap || opened < 0 || !drawn) throw new Error('no page came behind a card')
  return (drawn.tts + (drawn.tdur ?? 0) - tap.tts) / 1000
}

async function listOn(browser: Browser, address: string, card = '.card'): Promise<List> {
  const { page, session } = await phoneOf(browser)
  await page.goto(address)
  const first = page.locator(card).first()
  await first.waitFor()
  await page.waitForLoadState('networkidle')
  return { page, session, card: first }
}

/** The lots of the catalogue come before the pieces that were added. */
async function further({ page, session }: List): Promise<List> {
  for (let i = 0; i < 10; i++) await grow(page)
  const cards = page.locator('.card')
  const card = cards.nth((await cards.count()) - PAGE)
  await card.scrollIntoViewIfNeeded()
  await page.waitForLoadState('networkidle')
  return { page, session, card }
}

const TURNS = 20
/** The first ones load and compile what the others find. */
const COLD = 3

/**
 * The longest tasks of some work, against the tap that opens a bare page: both by turns, in a time that no
 * other program takes a part of.
 */
export async function againstTaps({ browser, bare }: Bench, turns: number, longest: () => Promise<number>) {
  const list = await listOn(browser, `${bare}/`, '.logo')
  for (let turn = 0; turn < COLD; turn++) await openCard(list)
  const theirs: number[] = []
  const ours: number[] = []
  for (let turn = 0; turn < turns; turn++) {
    for (let tap = 0; tap < 3; tap++) theirs.push(await openCard(list))
    ours.push(await longest())
  }
  await list.page.context().close()
  return median(ours) / median(theirs)
}

/** From a tap on a card to its page, against a bare page with a picture and a word. */
export async function benchTaps({ browser, app, bare }: Bench): Promise<Result[]> {
  await fillLists(app)
  const lists = [
    await listOn(browser, `${bare}/`, '.logo'),
    await listOn(browser, `${app}/#${GOODS_LIST}`),
    await further(await listOn(browser, `${app}/#${GOODS_LIST}`)),
    await listOn(browser, `${app}/#${LOTS_LIST}`),
  ]
  const taps = lists.map((): number[] => [])
  for (let turn = 0; turn < COLD + TURNS; turn++)
    for (const [place, list] of lists.entries()) taps[place].push(await openCard(list))
  for (const { page } of lists) await page.context().close()

  const [theirs, lot, piece, modern] = taps.map((times) => median(times.slice(COLD)))
  return [
    { name: 'work of a tap that opens a bare page', value: theirs, unit: 'ms' },
    { name: 'of one on a lot, against it', value: lot / theirs, unit: 'times', limit: 2 },
    { name: 'on a piece at a price', value: piece / theirs, unit: 'times', limit: 2 },
    { name: 'on a modern-art lot', value: modern / theirs, unit: 'times', limit: 2 },
  ]
}
