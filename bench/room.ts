import { frames, heap, slowPhone, type Bench, type Result } from './measure'

const RATE = 50
const MINUTE = 60_000
const LONG = 50

/** A full live room: what a minute of much talk costs, while the film goes on. */
export async function benchRoom({ browser, app }: Bench): Promise<Result[]> {
  const audience = (input: { rate?: number }) =>
    fetch(`${app}/sandbox/audience`, { method: 'POST', body: JSON.stringify(input) })
  await audience({ rate: 0 })
  const { page, session, close } = await slowPhone(browser, { base: app, mobile: '13800000001' })
  await page.goto(`${app}/#/liveRooms/pages/liveRoom/liveRoom?roomid=801`)
  await page.locator('.line').first().waitFor()
  await page.waitForLoadState('networkidle')
  await audience({ rate: RATE })
  // avatars, pictures of gifts and compiled code come with the first lines
  await page.waitForTimeout(10_000)
  const before = await heap(session)

  await page.evaluate(() => {
    const tasks: number[] = []
    new PerformanceObserver((list) =>
      tasks.push(...list.getEntries().map(({ duration }) => duration)),
    ).observe({ type: 'longtask' })
    const { droppedVideoFrames } = document.querySelector('video')!.getVideoPlaybackQuality()
    Object.assign(window, { tasks, droppedVideoFrames })
  })
  await page.waitForTimeout(MINUTE)
  const { longest, dropped, lines } = await page.evaluate(() => {
    const { tasks, droppedVideoFrames } = window as unknown as { tasks: number[]; droppedVideoFrames: number }
    const now = document.querySelector('video')!.getVideoPlaybackQuality().droppedVideoFrames
    return {
      longest: Math.max(0, ...tasks),
      dropped: now - droppedVideoFrames,
      lines: document.querySelectorAll('.line').length,
    }
  })
  await frames(page)
  const after = await heap(session)
  await audience({})
  await close()
  const name = `${RATE} messages a second in a live room`
  return [
    { name: `${name}: longest task`, value: longest, unit: 'ms', limit: LONG },
    { name: 'frames of the film dropped meanwhile', value: dropped, unit: '', limit: 0 },
    { name: 'lines on the page after a minute', value: lines, unit: '', limit: 40 },
    { name: 'growth of the memory in that minute', value: (after - before) / 1e6, unit: 'MB', limit: 1 },
  ]
}
