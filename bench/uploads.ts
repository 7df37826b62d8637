import { mkdtempSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { CDPSession } from 'playwright-core'
import sharp from 'sharp'
import { phoneDevice } from '../e2e/browser'
import { TRACE_MARK, measureLongestTask, withTimeout, type BenchContext, type Measurement } from './measure'
import { compareWithTap } from './taps'

const PHOTO_COUNT = 5
const ROUNDS = 5

/** Creates a photo as large as those of a phone camera: 12 megapixels, about 10 MB. */
const createPhoto = (file: string, index: number) =>
  sharp({
    create: {
      width: 4000,
      height: 3000,
      channels: 3,
      background: { r: 40 * index, g: 120, b: 90 },
      noise: { type: 'gaussian', mean: 128, sigma: 60 },
    },
  })
    .jpeg({ quality: 92 })
    .toFile(file)

type SendCommand = <Reply = unknown>(method: string, params?: object) => Promise<Reply>

/** Opens a page that Playwright doesn't control. Playwright records every request, which delays uploads by a second. */
async function openUnobservedPage(
  browserSession: CDPSession,
): Promise<{ send: SendCommand; close(): Promise<unknown> }> {
  const { browserContextId } = await browserSession.send('Target.createBrowserContext')
  const { targetId } = await browserSession.send('Target.createTarget', {
    url: 'about:blank',
    browserContextId,
  })
  const { sessionId } = await browserSession.send('Target.attachToTarget', { targetId })
  const pendingReplies = new Map<number, (reply: never) => void>()
  let lastId = 0
  browserSession.on('Target.receivedMessageFromTarget', (reply) => {
    if (reply.sessionId !== sessionId) return
    const { id, result } = JSON.parse(reply.message) as { id: number; result: never }
    pendingReplies.get(id)?.(result)
  })
  const send: SendCommand = (method, params = {}) =>
    new Promise((resolve) => {
      const id = ++lastId
      pendingReplies.set(id, resolve)
      void browserSession.send('Target.sendMessageToTarget', {
        sessionId,
        message: JSON.stringify({ id, method, params }),
      })
    })
  return { send, close: () => browserSession.send('Target.disposeBrowserContext', { browserContextId }) }
}

/** Measures the longest task of the page while photos are selected, processed and uploaded in a form. */
async function measureUpload(browserSession: CDPSession, appUrl: string, files: string[]): Promise<number> {
  const { send, close } = await openUnobservedPage(browserSession)
  async function evaluate<Value>(expression: string) {
    const options = { expression, returnByValue: true, userGesture: true }
    return (await send<{ result: { value: Value } }>('Runtime.evaluate', options)).result.value
  }
  async function waitUntil(expression: string) {
    while (!(await evaluate<boolean>(`Boolean(${expression})`)))
      await new Promise((resolve) => setTimeout(resolve, 100))
  }
  async function clickOn(selector: string, text = '') {
    const elementExpression = `[...document.querySelectorAll('${selector}')].find((node) => node.textContent.includes('${text}'))`
    await waitUntil(elementExpression)
    await evaluate(`${elementExpression}.click()`)
  }

  await send('Page.enable')
  await send('Page.setInterceptFileChooserDialog', { enabled: true })
  // sets the screen size of a phone, because the app is displayed in a frame on larger screens
  const { width, height } = phoneDevice.viewport
  const screenSize = { width, height, screenWidth: width, screenHeight: height }
  await send('Emulation.setDeviceMetricsOverride', { ...screenSize, deviceScaleFactor: 2, mobile: true })
  await send('Page.navigate', { url: `${appUrl}/#/ucenter/pages/ucenter/feedback/feedback` })
  await clickOn('.add')
  await clickOn('.uni-actionsheet__cell', '图片')
  await waitUntil(`document.querySelector('input[type=file]')`)
  const documentNode = await send<{ root: { nodeId: number } }>('DOM.getDocument')
  const fileInputQuery = { nodeId: documentNode.root.nodeId, selector: 'input[type=file]' }
  const { nodeId } = await send<{ nodeId: number }>('DOM.querySelector', fileInputQuery)
  const longestTask = await measureLongestTask(browserSession, async () => {
    await evaluate(TRACE_MARK)
    await send('DOM.setFileInputFiles', { files, nodeId })
    await waitUntil(`document.querySelectorAll('.tile .picture').length === ${files.length}`)
    await waitUntil(`!document.querySelector('.tile .bar')`)
  })
  await close()
  return longestTask
}

/** Measures how long a tap may have to wait while large photos are added to a form and uploaded. */
export async function benchUploads(context: BenchContext): Promise<Measurement[]> {
  const folder = mkdtempSync(join(tmpdir(), 'photos-'))
  const photoFiles = Array.from({ length: PHOTO_COUNT }, (_, index) => join(folder, `${index}.jpg`))
  await Promise.all(photoFiles.map(createPhoto))
  const browserSession = await context.browser.newBrowserCDPSession()
  const longestTask = await compareWithTap(context, ROUNDS, () =>
    withTimeout(120, 'photo upload', measureUpload(browserSession, context.appUrl, photoFiles)),
  )
  const sizeMb = (statSync(photoFiles[0]).size / 1e6).toFixed(0)
  rmSync(folder, { recursive: true })
  return [
    {
      name: `longest task while uploading ${PHOTO_COUNT} photos of ${sizeMb} MB`,
      value: longestTask,
      unit: 'x tap',
      limit: 3,
    },
  ]
}
