import type { Browser } from 'playwright-core'
import { median, phoneOf, traced, type Bench, type Result } from './measure'

/** The work of a page until its first picture or word is there, in milliseconds, and what was loaded for it. */
export async function start(browser: Browser, url: string) {
  const { page, session, close } = await phoneOf(browser)
  await page.addInitScript(() => {
    const look = () => {
      const body = document.querySelector('uni-page-body')
      if (body?.textContent?.trim() || body?.querySelector('img, uni-image')) {
        // after the frame that is being made now
        setTimeout(() => {
          console.timeStamp('shown')
          console.debug('shown')
        })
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
  const shown = page.waitForEvent('console', (message) => message.text() === 'shown')
  const events = await traced(session, () => Promise.all([shown, page.goto(url)]))
  const end = events.find(({ args }) => args.data?.message === 'shown')!
  const begin = events.find(({ pid, tid, tts }) => tts > 0 && pid === end.pid && tid === end.tid)!
  const loaded = bytes
  await close()
  return { work: (end.tts - begin.tts) / 1000, loaded }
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
    { name: 'work until the first content', value: median(ours.map(({ work }) => work)), unit: 'ms' },
    { name: 'the same of a bare app', value: median(theirs.map(({ work }) => work)), unit: 'ms' },
    {
      name: 'ours against the bare one',
      value: median(ours.map(({ work }, turn) => work / theirs[turn].work)),
      unit: 'times',
      limit: 1.35,
    },
  ]
}
