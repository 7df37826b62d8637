import type { Page } from 'playwright-core'
import {
  waitForFrames,
  measureHeap,
  TRACE_MARK,
  measureLongestTask,
  openPhone,
  type BenchContext,
  type Measurement,
} from './measure'
import { compareWithTap } from './taps'

const MESSAGES_PER_SECOND = 50
const ROUNDS = 4
/** All rounds together take a minute. If this changes, adapt the names of the measurements. */
const ROUND_MS = 15_000

const countShownFrames = (page: Page) =>
  page.evaluate(() => {
    const { totalVideoFrames, droppedVideoFrames } = document
      .querySelector('video')!
      .getVideoPlaybackQuality()
    return totalVideoFrames - droppedVideoFrames
  })

/** Plays the video of the live room on an otherwise empty page, for comparison. */
async function playVideoAlone({ browser, baselineUrl }: BenchContext, videoUrl: string) {
  const { page, close } = await openPhone(browser)
  await page.goto(`${baselineUrl}/#/pages/product/product`)
  await page.evaluate(async (src) => {
    const video = Object.assign(document.createElement('video'), { src, muted: true, loop: true })
    video.style.width = '100%'
    document.body.prepend(video)
    await video.play()
  }, videoUrl)
  return { page, close }
}

/** Measures whether the chat of a busy live room blocks the page, slows down the video or leaks memory. */
export async function benchLiveRoom(context: BenchContext): Promise<Measurement[]> {
  const { browser, appUrl } = context
  const setViewerActivity = (input: { rate?: number }) =>
    fetch(`${appUrl}/sandbox/setViewerActivity`, { method: 'POST', body: JSON.stringify(input) })
  await setViewerActivity({ rate: 0 })
  const { page, session, close } = await openPhone(browser, { appUrl, mobile: '13800000001' })
  await page.goto(`${appUrl}/#/liveRooms/pages/liveRoom/liveRoom?roomid=801`)
  await page.locator('.line').first().waitFor()
  await page.waitForLoadState('networkidle')
  const baselinePhone = await playVideoAlone(
    context,
    await page.evaluate(() => document.querySelector('video')!.currentSrc),
  )
  await setViewerActivity({ rate: MESSAGES_PER_SECOND })
  // the first messages load avatars and gift images, which must not be measured
  await page.waitForTimeout(10_000)

  /** Measures the memory in MB after pausing the chat, because visible messages and gifts use several megabytes. */
  async function measureIdleMemory() {
    await setViewerActivity({ rate: 0 })
    await page.waitForTimeout(8000)
    await waitForFrames(page)
    return (await measureHeap(session)) / 1e6
  }

  const memoryBefore = await measureIdleMemory()
  await setViewerActivity({ rate: MESSAGES_PER_SECOND })
  let appFrameCount = 0
  let baselineFrameCount = 0
  const longestTask = await compareWithTap(context, ROUNDS, () =>
    measureLongestTask(session, async () => {
      await page.evaluate(TRACE_MARK)
      const pages = [page, baselinePhone.page]
      const framesBefore = await Promise.all(pages.map(countShownFrames))
      await page.waitForTimeout(ROUND_MS)
      const framesAfter = await Promise.all(pages.map(countShownFrames))
      appFrameCount += framesAfter[0] - framesBefore[0]
      baselineFrameCount += framesAfter[1] - framesBefore[1]
    }),
  )
  const messageCount = await page.locator('.line').count()
  const memoryAfter = await measureIdleMemory()
  await setViewerActivity({})
  await close()
  await baselinePhone.close()
  const name = `live room with ${MESSAGES_PER_SECOND} messages per second`
  return [
    { name: `${name}: longest task`, value: longestTask, unit: 'x tap', limit: 3 },
    {
      name: 'video frame rate without chat, relative to the live room',
      value: baselineFrameCount / appFrameCount,
      unit: 'x',
      limit: 1.2,
    },
    { name: 'chat messages in the page after a minute', value: messageCount, unit: '', limit: 40 },
    { name: 'memory growth in a minute of chat', value: memoryAfter - memoryBefore, unit: 'MB', limit: 1 },
  ]
}
