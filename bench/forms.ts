import { mkdtempSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser } from 'playwright-core'
import sharp from 'sharp'
import type { Bench, Result } from './measure'

const PICTURES = 5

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

type Send = <Reply = unknown>(method: string, params?: object) => Promise<Reply>

/** A page that nobody else listens to: the test driver's record of what is sent holds up uploads for a second. */
async function quietPage(browser: Browser): Promise<Send> {
  const root = await browser.newBrowserCDPSession()
  const { browserContextId } = await root.send('Target.createBrowserContext')
  const place = { url: 'about:blank', browserContextId, width: 375, height: 720 }
  const { targetId } = await root.send('Target.createTarget', place)
  const { sessionId } = await root.send('Target.attachToTarget', { targetId })
  const waiting = new Map<number, (reply: never) => void>()
  let calls = 0
  root.on('Target.receivedMessageFromTarget', ({ message }) => {
    const { id, result } = JSON.parse(message) as { id: number; result: never }
    waiting.get(id)?.(result)
  })
  return (method, params = {}) =>
    new Promise((resolve) => {
      const id = ++calls
      waiting.set(id, resolve)
      void root.send('Target.sendMessageToTarget', {
        sessionId,
        message: JSON.stringify({ id, method, params }),
      })
    })
}

/** How long a tap waits while large pictures come into a form and go to the server. */
export async function benchForms({ browser, app }: Bench): Promise<Result[]> {
  const folder = mkdtempSync(join(tmpdir(), 'photos-'))
  const files = Array.from({ length: PICTURES }, (_, place) => join(folder, `${place}.jpg`))
  await Promise.all(files.map(photo))

  const send = await quietPage(browser)
  const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
  async function run<Value>(expression: string) {
    const reply = await send<{ result: { value: Value } }>('Runtime.evaluate', {
      expression,
      returnByValue: true,
    })
    return reply.result.value
  }
  function tap(x: number, y: number) {
    for (const type of ['mousePressed', 'mouseReleased'])
      void send('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount: 1 })
  }
  async function tapOn(selector: string, text = '') {
    const [x, y] = await run<[number, number]>(`(() => {
      const all = [...document.querySelectorAll('${selector}')]
      const { left, top, width, height } = all.find((one) => one.textContent.includes('${text}')).getBoundingClientRect()
      return [left + width / 2, top + height / 2]
    })()`)
    tap(x, y)
    await pause(600)
  }

  await send('Page.enable')
  await send('Page.setInterceptFileChooserDialog', { enabled: true })
  await send('Page.navigate', { url: `${app}/#/ucenter/pages/ucenter/feedback/feedback` })
  await pause(3000)
  await tapOn('.add')
  await tapOn('.uni-actionsheet__cell', '图片')
  await run(`window.taps = []
    addEventListener('click', ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => taps.push(performance.now() - timeStamp))), true)`)

  const { root } = await send<{ root: { nodeId: number } }>('DOM.getDocument')
  const chooser = { nodeId: root.nodeId, selector: 'input[type=file]' }
  const { nodeId } = await send<{ nodeId: number }>('DOM.querySelector', chooser)
  void send('DOM.setFileInputFiles', { files, nodeId })
  for (const end = Date.now() + 6000; Date.now() < end; await pause(70)) tap(187, 300)
  const slowest = await run<number>('Math.max(...taps)')
  const shown = await run<number>(`document.querySelectorAll('.tile .picture').length`)
  if (shown !== PICTURES) throw new Error(`${shown} pictures came into the form`)

  const size = (statSync(files[0]).size / 1e6).toFixed(0)
  rmSync(folder, { recursive: true })
  return [
    {
      name: `slowest tap beside ${PICTURES} pictures of ${size} MB`,
      value: slowest,
      unit: 'ms',
      limit: 100,
    },
  ]
}
