import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import jsQR from 'jsqr'
import sharp from 'sharp'
import { expect, LIN, type App, type Sandbox } from './fixtures'

export const tap = (app: App, text: string) => app.screen().getByText(text, { exact: true }).last().tap()
export const isOn = (app: App, path: string) => expect(app.page).toHaveURL(new RegExp(`#${path}(\\?|$)`))
export const toast = (app: App) => app.page.locator('uni-toast')
export const dialog = (app: App) => app.page.locator('uni-modal')
export const cashier = (app: App) => app.page.frameLocator('iframe[title=cashier]')

/** Pays, but the payment app says that it came to nothing. */
export async function payUnheard(app: App, sandbox: Sandbox, meanwhile?: () => Promise<unknown>) {
  const bill = await app.page.locator('iframe[title=cashier]').getAttribute('src')
  await fetch(`${sandbox.base}${new URL(bill!, sandbox.base).pathname}/pay`, { method: 'POST' })
  await meanwhile?.()
  await cashier(app).getByText('取消').tap()
}

/** The whole answer to a call of another phone of the same user. */
export async function answerElsewhere<Data>(sandbox: Sandbox, mobile: string, path: string, body?: object) {
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile })
  const reply = await fetch(`${sandbox.base}/tamricwx/wx/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'X-Qvr-Token': token },
    body: body && JSON.stringify(body),
  })
  return (await reply.json()) as { errno: number; data: Data }
}

/** What such a call brings. */
export const elsewhere = async <Data>(...call: Parameters<typeof answerElsewhere>) =>
  (await answerElsewhere<Data>(...call)).data

/** The newest order of a user. */
export async function anOrderOf(sandbox: Sandbox, mobile: string) {
  const list = 'order/list?showType=0&page=1&size=9'
  return (await elsewhere<{ data: { id: number }[] }>(sandbox, mobile, list)).data[0].id
}

/** What an endpoint was asked since the last look. */
export async function callsOf(sandbox: Sandbox, endpoint: string) {
  const calls = await sandbox.control<{ endpoint: string; input: Record<string, unknown> }[]>('calls')
  return calls.filter((call) => call.endpoint === endpoint).map(({ input }) => input)
}

/** The platform answers a question in its own way, but for what is changed here. */
export const changeReply = <Data>(app: App, url: string, change: (data: Data) => unknown) =>
  app.page.route(url, async (route) => {
    const response = await route.fetch()
    // some replies have an empty entry in their lists
    const reply = JSON.parse(await response.text(), (_, value) =>
      Array.isArray(value) ? value.filter((one) => one !== null) : value,
    ) as { data: Data }
    await change(reply.data)
    await route.fulfill({ response, json: reply })
  })

/** The smallest photo. */
export const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

export const fill = (app: App, placeholder: string, text: string) =>
  app.screen().locator('uni-input', { hasText: placeholder }).locator('input').fill(text)

/** Of the two demo users. */
export const PASSWORD = 'Velmora2026'

export async function signInByPassword(app: App, mobile = LIN, password = PASSWORD) {
  await fill(app, '请输入手机号', mobile)
  await fill(app, '请输入登录密码', password)
  await tap(app, '确定')
}

/** Another app comes to the front, or this one again. */
export const turn = (app: App, state: 'hidden' | 'visible') =>
  app.page.evaluate((state) => {
    Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)

/** The page shows again, as after another one on top of it or another app. */
export const comeBack = (app: App) =>
  app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** The film among the texts on screen; phones have it only while it is watched. */
export function filmIn(app: App) {
  const film = app.screen().locator('video')
  return {
    async play() {
      const still = app.screen().locator('.film[role=button]')
      if (await still.count()) await still.tap()
      await film.evaluate((film: HTMLVideoElement) => {
        film.muted = true
        return film.play()
      })
    },
    isPlaying: () => film.evaluateAll((films) => films.some((film) => !(film as HTMLVideoElement).paused)),
  }
}

/** The size of the poster on screen, and what a phone reads from the code on it. */
export async function readPoster(app: App) {
  const picture = app.screen().locator('.frame img[src^=blob], .frame img[src^=data], .frame img[src^=file]')
  await picture.waitFor({ state: 'attached' })
  const address = await picture.evaluate((image: HTMLImageElement) => image.src)
  // a phone keeps it as a file, which no page may fetch
  const bytes = address.startsWith('file:')
    ? await readFile(fileURLToPath(address))
    : await picture.evaluate(async (image: HTMLImageElement) => [
        ...new Uint8Array(await (await fetch(image.src)).arrayBuffer()),
      ])
  const { data, info } = await sharp(Buffer.from(bytes))
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true })
  const { width, height } = info
  return { width, height, link: jsQR(new Uint8ClampedArray(data), width, height)?.data }
}

/** The platform's clock goes on to noon of the next such day; the app learns the time from it. */
export async function waitForThe(sandbox: Sandbox, day: number) {
  const now = new Date(await sandbox.control<number>('moveClock', { ms: 0 }))
  const isPast = now.getDate() >= day
  const then = new Date(now.getFullYear(), now.getMonth() + (isPast ? 1 : 0), day, 12)
  await sandbox.control('moveClock', { ms: then.getTime() - now.getTime() })
}

/** Enters the code that the platform has sent to a number; most pages have it sent by a button only. */
export async function enterSms(
  app: App,
  sandbox: Sandbox,
  mobile = LIN,
  { placeholder = '请输入验证码', isSent = false } = {},
) {
  const body = JSON.stringify({ mobile })
  if (!isSent) await fetch(`${sandbox.base}/tamricwx/wx/auth/regCaptcha`, { method: 'POST', body })
  let sent: string | undefined
  await expect
    .poll(async () => (sent = (await sandbox.control<{ code?: string }>('lastSms', { mobile })).code))
    .toBeTruthy()
  await fill(app, placeholder, sent!)
}

/**
 * The phone's time goes in steps until it is so (`page.clock` has to be installed): nobody sits through the pauses
 * between questions, and no note is gone before it was looked at. The platform takes the time that it takes.
 */
export async function soon(app: App, isSo: () => Promise<boolean>) {
  const { clock } = app.page
  // a page that is just leaving can't say, and a busy machine may be past that by now: then time simply flows
  const now = app.page.evaluate(() => Date.now())
  await now.then((now) => clock.pauseAt(now + 500)).catch(() => undefined)
  await expect
    .poll(async () => (await isSo()) || (await clock.runFor(300), isSo()), {
      timeout: 20_000,
      intervals: [5],
    })
    .toBe(true)
  await clock.resume()
}
