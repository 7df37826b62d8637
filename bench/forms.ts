/*
 * Measures how long the page is blocked while large photos are added to the feedback form and
 * uploaded. benchForms creates the photos and has againstTaps repeat the upload, which relates the
 * longest task to the cost of a tap. Each upload opens a page in a browser context of its own,
 * drives it with raw DevTools commands over the root session, and disposes of it afterwards.
 */
import { mkdtempSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { CDPSession } from 'playwright-core'
import sharp from 'sharp'
import { phone } from '../e2e/browser'
import { TRACE_MARK, longestTask, withTimeout, type Bench, type Result } from './measure'
import { againstTaps } from './taps'

const PICTURES = 5
const TURNS = 5

/** As a phone takes them: twelve million points, some ten megabytes. */
const photo = (file: string, place: number) =>
  sharp({
    create: {
      width: 4000,
      height: 3000,
      channels: 3,
      background: { r: 40 * place, g: 120, b: 90 },
      noise: { type: 'gaussian', mean: 128, sigma: 60 },
    },
  })
    .jpeg({ quality: 92 })
    .toFile(file)

/**
 * Sends one DevTools command to the page and resolves with its result.
 */
type Send = <Reply = unknown>(method: string, params?: object) => Promise<Reply>

/** A page that nobody else listens to: the test driver's record of what is sent holds up uploads for a second. */
async function quietPage(root: CDPSession): Promise<{ send: Send; close(): Promise<unknown> }> {
  const { browserContextId } = await root.send('Target.createBrowserContext')
  const { targetId } = await root.send('Target.createTarget', { url: 'about:blank', browserContextId })
  const { sessionId } = await root.send('Target.attachToTarget', { targetId })
  // Maps the id of each command to the function that resolves its promise, since replies arrive as
  // separate events.
  const waiting = new Map<number, (reply: never) => void>()
  let calls = 0
  root.on('Target.receivedMessageFromTarget', (reply) => {
    // The root session also reports messages from other attached targets.
    if (reply.sessionId !== sessionId) return
    const { id, result } = JSON.parse(reply.message) as { id: number; result: never }
    // Events from the page have no id, so they find no entry and are ignored.
    waiting.get(id)?.(result)
  })
  const send: Send = (method, params = {}) =>
    new Promise((resolve) => {
      const id = ++calls
      waiting.set(id, resolve)
      void root.send('Target.sendMessageToTarget', {
        sessionId,
        message: JSON.stringify({ id, method, params }),
      })
    })
  return { send, close: () => root.send('Target.disposeBrowserContext', { browserContextId }) }
}

/** The longest task of a new form while pictures are chosen there, until the server has them. */
async function upload(root: CDPSession, app: string, files: string[]): Promise<number> {
  const { send, close } = await quietPage(root)
  // Evaluates an expression in the page and returns its plain value. It counts as a user gesture,
  // which browsers require before a script may open a file chooser.
  async function run<Value>(expression: string) {
    const how = { expression, returnByValue: true, userGesture: true }
    return (await send<{ result: { value: Value } }>('Runtime.evaluate', how)).result.value
  }
  async function until(expression: string) {
    // Has no limit of its own; the withTimeout in benchForms ends the wait for the caller.
    while (!(await run<boolean>(`Boolean(${expression})`))) await new Promise((done) => setTimeout(done, 100))
  }
  async function tapOn(selector: string, text = '') {
    // Both arguments are pasted into quoted strings, so they must not contain single quotes.
    const found = `[...document.querySelectorAll('${selector}')].find((one) => one.textContent.includes('${text}'))`
    await until(found)
    await run(`${found}.click()`)
  }

  await send('Page.enable')
  // Keeps the system's file dialog from opening, as the files are handed to the input directly.
  await send('Page.setInterceptFileChooserDialog', { enabled: true })
  // on a larger screen the app stands in a frame
  const { width, height } = phone.viewport
  const size = { width, height, screenWidth: width, screenHeight: height }
  await send('Emulation.setDeviceMetricsOverride', { ...size, deviceScaleFactor: 2, mobile: true })
  await send('Page.navigate', { url: `${app}/#/ucenter/pages/ucenter/feedback/feedback` })
  await tapOn('.add')
  await tapOn('.uni-actionsheet__cell', '图片')
  await until(`document.querySelector('input[type=file]')`)
  // Node ids are looked up from the document's root, and before the measurement, so that this work
  // is not part of it.
  const document = await send<{ root: { nodeId: number } }>('DOM.getDocument')
  const chooser = { nodeId: document.root.nodeId, selector: 'input[type=file]' }
  const { nodeId } = await send<{ nodeId: number }>('DOM.querySelector', chooser)
  const longest = await longestTask(root, async () => {
    await run(TRACE_MARK)
    await send('DOM.setFileInputFiles', { files, nodeId })
    // Wait for the tiles first: before they exist there are no progress bars either, and the next
    // check would pass at once.
    await until(`document.querySelectorAll('.tile .picture').length === ${files.length}`)
    // A bar that is gone marks the end of its upload, so the measured span covers reading, showing
    // and sending the pictures.
    await until(`!document.querySelector('.tile .bar')`)
  })
  await close()
  return longest
}

/** How long a tap waits while large pictures come into a form and go to the server. */
export async function benchForms(bench: Bench): Promise<Result[]> {
  const folder = mkdtempSync(join(tmpdir(), 'photos-'))
  const files = Array.from({ length: PICTURES }, (_, place) => join(folder, `${place}.jpg`))
  // map passes the index as the second argument, which gives each photo its own shade of red.
  await Promise.all(files.map(photo))
  const root = await bench.browser.newBrowserCDPSession()
  const value = await againstTaps(bench, TURNS, () =>
    withTimeout(120, 'pictures in a form', upload(root, bench.app, files)),
  )
  // Read before the folder is deleted. The first photo stands for all of them, and 10,400,000
  // bytes are reported as 10 MB.
  const size = (statSync(files[0]).size / 1e6).toFixed(0)
  rmSync(folder, { recursive: true })
  return [{ name: `longest task beside ${PICTURES} pictures of ${size} MB`, value, unit: 'taps', limit: 3 }]
}
