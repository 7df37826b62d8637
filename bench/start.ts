import type { Browser } from 'playwright-core'
import { calculateMedian, openPhone, recordTrace, type BenchContext, type Measurement } from './measure'

/** Measures the CPU time until a page shows its first text or image, and the size of the scripts and styles loaded. */
export async function measureStart(browser: Browser, url: string) {
  const { page, session, close } = await openPhone(browser)
  await page.addInitScript(() => {
    const checkContent = () => {
      const body = document.querySelector('uni-page-body')
      if (body?.textContent?.trim() || body?.querySelector('img, uni-image')) {
        // the timer runs after the current frame has been rendered
        setTimeout(() => {
          console.timeStamp('contentShown')
          console.debug('contentShown')
        })
      } else requestAnimationFrame(checkContent)
    }
    requestAnimationFrame(checkContent)
  })
  let byteCount = 0
  const requestIds = new Set<string>()
  await session.send('Network.enable')
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script' || type === 'Stylesheet') requestIds.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (requestIds.has(requestId)) byteCount += encodedDataLength
  })
  // the page logs a message when its content is shown, because `evaluate` would inject scripts that distort the measurement
  const contentShown = page.waitForEvent('console', (message) => message.text() === 'contentShown')
  const events = await recordTrace(session, () => Promise.all([contentShown, page.goto(url)]))
  const contentEvent = events.find(({ args }) => args.data?.message === 'contentShown')!
  const firstEvent = events.find(
    ({ pid, tid, tts }) => tts > 0 && pid === contentEvent.pid && tid === contentEvent.tid,
  )!
  const loadedBytes = byteCount
  await close()
  return { cpuMs: (contentEvent.tts - firstEvent.tts) / 1000, loadedBytes }
}

export async function benchStart({ browser, appUrl, baselineUrl }: BenchContext): Promise<Measurement[]> {
  const appStarts: Awaited<ReturnType<typeof measureStart>>[] = []
  const baselineStarts: Awaited<ReturnType<typeof measureStart>>[] = []
  // the two apps are measured alternately, so that other programs on the machine affect both
  for (let i = 0; i < 25; i++) {
    baselineStarts.push(await measureStart(browser, `${baselineUrl}/`))
    appStarts.push(await measureStart(browser, `${appUrl}/#/pages/first/first`))
  }
  return [
    {
      name: 'scripts and styles loaded for the home tab',
      value: calculateMedian(appStarts.map(({ loadedBytes }) => loadedBytes)) / 1000,
      unit: 'kB',
      limit: 180,
    },
    {
      name: 'CPU time until the first content',
      value: calculateMedian(appStarts.map(({ cpuMs }) => cpuMs)),
      unit: 'ms',
    },
    {
      name: 'CPU time until the first content, baseline',
      value: calculateMedian(baselineStarts.map(({ cpuMs }) => cpuMs)),
      unit: 'ms',
    },
    {
      name: 'CPU time until the first content, relative to baseline',
      value: calculateMedian(appStarts.map(({ cpuMs }, index) => cpuMs / baselineStarts[index].cpuMs)),
      unit: 'x',
      limit: 1.35,
    },
  ]
}
