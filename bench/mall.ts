import { median, slowPhone, type Bench, type Result } from './measure'
import { start } from './start'

const HOME = '/modernArt/pages/index/index'
const CATALOGUE = 200101705
const CARDS = 300
const LONG = 100

/** The modern-art home, the heaviest page: how soon it shows something, and how it scrolls. */
export async function benchMall({ browser, app }: Bench): Promise<Result[]> {
  const main: number[] = []
  const mall: number[] = []
  for (let i = 0; i < 15; i++) {
    main.push((await start(browser, `${app}/#/pages/first/first`)).time)
    mall.push((await start(browser, `${app}/#${HOME}`)).time)
  }

  for (const saleType of [0, 1]) {
    const body = JSON.stringify({ channelId: CATALOGUE, rows: CARDS / 2, saleType })
    await fetch(`${app}/sandbox/bulk`, { method: 'POST', body })
  }
  const { page, session, close } = await slowPhone(browser)
  await page.goto(`${app}/#${HOME}`)
  await page.locator('.card').first().waitFor()
  await page.waitForLoadState('networkidle')
  await page.evaluate(() => {
    const tasks: number[] = []
    new PerformanceObserver((list) =>
      tasks.push(...list.getEntries().map(({ duration }) => duration)),
    ).observe({ type: 'longtask' })
    Object.assign(window, { tasks })
  })
  // as a finger does it: a flick, a look, the next one
  while ((await page.locator('.card').count()) < CARDS)
    await session.send('Input.synthesizeScrollGesture', { x: 180, y: 600, yDistance: -1500, speed: 2500 })
  const tasks = await page.evaluate(() => (window as unknown as { tasks: number[] }).tasks)
  await close()

  return [
    {
      name: 'modern-art home against the main one',
      value: median(mall) / median(main),
      unit: 'times',
      limit: 1.3,
    },
    {
      name: `longest task of a scroll through ${CARDS} cards`,
      value: Math.max(0, ...tasks),
      unit: 'ms',
      limit: LONG,
    },
  ]
}
