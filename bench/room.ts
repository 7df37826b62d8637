import type { Page } from 'playwright-core'
import { waitForFrames, heap, TRACE_MARK, longestTask, phoneOf, type Bench, type Result } from './measure'
import { againstTaps } from './taps'

const RATE = 50
const TURNS = 4
/** Of each turn: together a minute. */
const TIME = 15_000

/** Frames of a film that were shown until now. */
const shown = (page: Page) =>
  page.evaluate(() => {
    const { totalVideoFrames, droppedVideoFrames } = document
      .querySelector('video')!
      .getVideoPlaybackQuality()
    return totalVideoFrames - droppedVideoFrames
  })

/** The same film on a page that has nothing else to do. */
async function filmAlone({ browser, bare }: Bench, film: string) {
  const { page, close } = await phoneOf(browser)
  await page.goto(`${bare}/#/pages/piece/piece`)
  await page.evaluate(async (src) => {
    const video = Object.assign(document.createElement('video'), { src, muted: true, loop: true })
    video.style.width = '100%'
    document.body.prepend(video)
    await video.play()
  }, film)
  return { page, close }
}

/** A full live room: what a minute of much talk costs, while the film goes on. */
export async function benchRoom(bench: Bench): Promise<Result[]> {
  const { browser, app } = bench
  const audience = (input: { rate?: number }) =>
    fetch(`${app}/sandbox/audience`, { method: 'POST', body: JSON.stringify(input) })
  await audience({ rate: 0 })
  const { page, session, close } = await phoneOf(browser, { base: app, mobile: '13800000001' })
  await page.goto(`${app}/#/liveRooms/pages/liveRoom/liveRoom?roomid=801`)
  await page.locator('.line').first().waitFor()
  await page.waitForLoadState('networkidle')
  const alone = await filmAlone(bench, await page.evaluate(() => document.querySelector('video')!.currentSrc))
  await audience({ rate: RATE })
  // avatars, pictures of gifts and compiled code come with the first lines
  await page.waitForTimeout(10_000)

  /** What stays once nobody talks: gifts and words that are passing come and go by the megabyte. */
  async function settled() {
    await audience({ rate: 0 })
    await page.waitForTimeout(8000)
    await waitForFrames(page)
    return (await heap(session)) / 1e6
  }

  const before = await settled()
  await audience({ rate: RATE })
  let ours = 0
  let theirs = 0
  const longest = await againstTaps(bench, TURNS, () =>
    longestTask(session, async () => {
      await page.evaluate(TRACE_MARK)
      const films = [page, alone.page]
      const first = await Promise.all(films.map(shown))
      await page.waitForTimeout(TIME)
      const last = await Promise.all(films.map(shown))
      ours += last[0] - first[0]
      theirs += last[1] - first[1]
    }),
  )
  const lines = await page.locator('.line').count()
  const after = await settled()
  await audience({})
  await close()
  await alone.close()
  const name = `${RATE} messages a second in a live room`
  return [
    { name: `${name}: longest task`, value: longest, unit: 'taps', limit: 3 },
    { name: 'frames of the film alone for one beside them', value: theirs / ours, unit: 'times', limit: 1.2 },
    { name: 'lines on the page after a minute', value: lines, unit: '', limit: 40 },
    { name: 'growth of the memory in that minute', value: after - before, unit: 'MB', limit: 1 },
  ]
}
