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
        setTimeout(() => console.debug(`shown ${performance.now()}`))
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
  // the page tells it by itself: to be asked, it would have to load the helpers of whoever asks
  const shown = page.waitForEvent('console', (message) => message.text().startsWith('shown '))
  const [message] = await Promise.all([shown, page.goto(url)])
  const time = Number(message.text().slice(6))
  const loaded = bytes
  await close()
  return { time, loaded }
}

export async function benchStart({ browser, app, bare }: Bench): Promise<Result[]> {
  const ours: Awaited<ReturnType<typeof start>>[] = []
  const theirs: Awaited<ReturnType<typeof start>>[] = []
  // by turns, so that a busy moment of the machine hits both
  for (let i = 0; i < 25; i++) {
    theirs.push(await start(browser, `${bare}/`))
    ours.push(await start(browser, `${app}/#/pages/first/first`))
  }
  return [
    {
      name: 'script and style until the home tab shows',
      value: median(ours.map(({ loaded }) => loaded)) / 1000,
      unit: 'kB',
      limit: 180,
    },
    { name: 'start to first content', value: median(ours.map(({ time }) => time)), unit: 'ms' },
    { name: 'the same of a bare app', value: median(theirs.map(({ time }) => time)), unit: 'ms' },
    {
      name: 'ours against the bare one',
      value: median(ours.map(({ time }, turn) => time / theirs[turn].time)),
      unit: 'times',
      limit: 1.35,
    },
  ]
}
