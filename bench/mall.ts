import { TRACE_MARK, longestTask, median, phoneOf, type Bench, type Result } from './measure'
import { start } from './start'
import { againstTaps } from './taps'

const HOME = '/modernArt/pages/index/index'
const CATALOGUE = 200101705
const CARDS = 300
const TURNS = 6

/** The modern-art home, the heaviest page: how soon it shows something, and how it scrolls. */
export async function benchMall(bench: Bench): Promise<Result[]> {
  const { browser, app } = bench
  const main: number[] = []
  const mall: number[] = []
  for (let i = 0; i < 15; i++) {
    main.push((await start(browser, `${app}/#/pages/first/first`)).work)
    mall.push((await start(browser, `${app}/#${HOME}`)).work)
  }

  for (const saleType of [0, 1]) {
    const body = JSON.stringify({ channelId: CATALOGUE, rows: CARDS / 2, saleType })
    await fetch(`${app}/sandbox/bulk`, { method: 'POST', body })
  }
  const { page, session, close } = await phoneOf(browser)
  await page.goto(`${app}/#${HOME}`)
  await page.locator('.card').first().waitFor()
  await page.waitForLoadState('networkidle')
  let cards = 0
  const longest = await againstTaps(bench, TURNS, () => {
    cards += CARDS / TURNS
    return longestTask(session, async () => {
      await page.evaluate(TRACE_MARK)
      // as a finger does it: a flick, a look, the next one
      while ((await page.locator('.card').count()) < cards)
        await session.send('Input.synthesizeScrollGesture', { x: 180, y: 600, yDistance: -1500, speed: 2500 })
    })
  })
  await close()

  return [
    {
      name: 'work until the modern-art home, against the main',
      value: median(mall) / median(main),
      unit: 'times',
      // its code comes in files of its own, the main one's with the app
      limit: 2,
    },
    {
      name: `longest task of a scroll through ${CARDS} cards`,
      value: longest,
      unit: 'taps',
      limit: 3,
    },
  ]
}
