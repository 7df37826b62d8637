import {
  TRACE_MARK,
  measureLongestTask,
  calculateMedian,
  openPhone,
  type BenchContext,
  type Measurement,
} from './measure'
import { measureStart } from './start'
import { compareWithTap } from './taps'

const MALL_HOME_PATH = '/modernArt/pages/index/index'
const MALL_CHANNEL_ID = 200101705
const CARD_COUNT = 300
const ROUNDS = 6

/**
 * Measures the start and the scrolling of the modern art mall's home page, the heaviest page of the app. The start is
 * compared with that of the home tab.
 */
export async function benchMall(context: BenchContext): Promise<Measurement[]> {
  const { browser, appUrl } = context
  const mainHomeTimes: number[] = []
  const mallHomeTimes: number[] = []
  for (let i = 0; i < 15; i++) {
    mainHomeTimes.push((await measureStart(browser, `${appUrl}/#/pages/first/first`)).cpuMs)
    mallHomeTimes.push((await measureStart(browser, `${appUrl}/#${MALL_HOME_PATH}`)).cpuMs)
  }

  for (const saleType of [0, 1]) {
    const body = JSON.stringify({ channelId: MALL_CHANNEL_ID, rows: CARD_COUNT / 2, saleType })
    await fetch(`${appUrl}/sandbox/addProducts`, { method: 'POST', body })
  }
  const { page, session, close } = await openPhone(browser)
  await page.goto(`${appUrl}/#${MALL_HOME_PATH}`)
  await page.locator('.card').first().waitFor()
  await page.waitForLoadState('networkidle')
  let targetCardCount = 0
  const longestTask = await compareWithTap(context, ROUNDS, () => {
    targetCardCount += CARD_COUNT / ROUNDS
    return measureLongestTask(session, async () => {
      await page.evaluate(TRACE_MARK)
      // scrolls like a user, with single flicks
      while ((await page.locator('.card').count()) < targetCardCount)
        await session.send('Input.synthesizeScrollGesture', { x: 180, y: 600, yDistance: -1500, speed: 2500 })
    })
  })
  await close()

  return [
    {
      name: 'start of the modern art mall, relative to the home tab',
      value: calculateMedian(mallHomeTimes) / calculateMedian(mainHomeTimes),
      unit: 'x',
      // the mall may take longer than the home tab, because it loads additional scripts
      limit: 2,
    },
    {
      name: `longest task while scrolling through ${CARD_COUNT} cards`,
      value: longestTask,
      unit: 'x tap',
      limit: 3,
    },
  ]
}
