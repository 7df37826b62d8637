import type { Browser } from 'playwright-core'
import { median, slowPhone, type Bench, type Result } from './measure'

/** From the first byte asked for to the first picture or word of the page itself, and what was loaded for it. */
export async function start(browser: Browser, url: string) {
  const { page, session, close } = await slowPhone(browser)
  await page.addInitScript(() => {
    const look = () => {
      const body = document.querySelector('uni-page-body')
      if (body?.textContent?.trim() || body?.querySelector('img, uni-image')) {
        // after the frame that is being made now
        setTimeout(() => Object.assign(window, { shownAt: performance.now() }))
      } else requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })
  let bytes = 0
  const wanted = new Set<string>()
  await session.send('Network.enable')
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script' || type === 'Stylesheet') wanted.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (wanted.has(requestId)) bytes += encodedDataLength
  })
  await page.goto(url)
  await page.waitForFunction(() => 'shownAt' in window)
  const time = await page.evaluate(() => (window as unknown as { shownAt: number }).shownAt)
  const loaded = bytes
  await close()
  return { time, loaded }
}

export async function benchStart({ browser, app, bare }: Bench): Promise<Result[]> {
  const ours = []
  const theirs = []
  // by turns, so that a busy moment of the machine hits both; many, since the bare app jumps between two speeds
  for (let i = 0; i < 25; i++) {
    theirs.push(await start(browser, `${bare}/`))
    ours.push(await start(browser, `${app}/#/pages/first/first`))
  }
  const time = median(ours.map((one) => one.time))
  const bareTime = median(theirs.map((one) => one.time))
  return [
    {
      name: 'script and style until the home tab shows',
      value: median(ours.map((one) => one.loaded)) / 1000,
      unit: 'kB',
      limit: 180,
    },
    { name: 'start to first content', value: time, unit: 'ms' },
    { name: 'the same of a bare one-page app', value: bareTime, unit: 'ms' },
    { name: 'ours against the bare one', value: time / bareTime, unit: 'times', limit: 1.5 },
  ]
}
