import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import type { Locator, Route } from '@playwright/test'
import type { RepliesByPath } from '@/utils/apiTable'
import jsQR from 'jsqr'
import sharp from 'sharp'
import { expect, LIN, SONG, type App, type Sandbox } from './fixtures'

export const tap = (app: App, text: string) => app.screen().getByText(text, { exact: true }).last().tap()
export const expectPath = (app: App, path: string) =>
  expect(app.page).toHaveURL(new RegExp(`#${path}(\\?|$)`))
export const toast = (app: App) => app.page.locator('uni-toast')
export const dialog = (app: App) => app.page.locator('uni-modal')
/** The sandbox's payment page, which stands in for the apps of WeChat Pay and Alipay. */
export const paymentPage = (app: App) => app.page.frameLocator('iframe[title=cashier]')

/** Pays successfully on the server, but lets the payment page report to the app that the user has cancelled. */
export async function payButReportCancelled(
  app: App,
  sandbox: Sandbox,
  beforeCancel?: () => Promise<unknown>,
) {
  const paymentPageUrl = await app.page.locator('iframe[title=cashier]').getAttribute('src')
  await fetch(`${sandbox.baseUrl}${new URL(paymentPageUrl!, sandbox.baseUrl).pathname}/pay`, {
    method: 'POST',
  })
  await beforeCancel?.()
  await paymentPage(app).getByText('取消').tap()
}

/**
 * The declared type of an endpoint's reply, or `unknown` if none is declared. `Path` can end with a value, such as an
 * id, or with a query.
 */
type ReplyOf<Path extends string> = Path extends `${infer PathWithoutQuery}?${string}`
  ? ReplyOf<PathWithoutQuery>
  : [EndpointOf<Path>] extends [never]
    ? unknown
    : RepliesByPath[EndpointOf<Path>]

/** The endpoint of a path without a query. The paths of some endpoints end with a slash, after which a value follows. */
type EndpointOf<Path extends string> = Path extends keyof RepliesByPath
  ? Path
  : {
      [Endpoint in keyof RepliesByPath]: Path extends (
        Endpoint extends `${string}/` ? `${Endpoint}${string}` : `${Endpoint}/${string}`
      )
        ? Endpoint
        : never
    }[keyof RepliesByPath]

/** Calls the API as a user, as if from another device, and returns the whole response including `errno`. */
export async function fetchReplyAs<Path extends string>(
  sandbox: Sandbox,
  mobile: string,
  path: Path,
  body?: object,
) {
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile })
  const reply = await fetch(`${sandbox.baseUrl}/tamricwx/wx/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'X-Qvr-Token': token },
    body: body && JSON.stringify(body),
  })
  return (await reply.json()) as { errno: number; data: ReplyOf<Path> }
}

/** Calls the API as a user, as if from another device, and returns the response's `data`. */
export const requestAs = async <Path extends string>(
  sandbox: Sandbox,
  mobile: string,
  path: Path,
  body?: object,
) => (await fetchReplyAs(sandbox, mobile, path, body)).data

/** Fetches the running auctions of collector cards. */
export async function fetchCardAuctions(sandbox: Sandbox) {
  const rows = await requestAs(sandbox, SONG, 'cardAuction/findAll?page=1&size=99')
  return rows.map(({ tamricCardAuction }) => tamricCardAuction)
}

export const findCardAuctionId = async (sandbox: Sandbox, startPrice: number) =>
  (await fetchCardAuctions(sandbox)).find((auction) => auction.startPrice === startPrice)!.id

export async function fetchLatestOrderId(sandbox: Sandbox, mobile: string) {
  const ordersPath = 'order/list?showType=0&page=1&size=9'
  return (await requestAs(sandbox, mobile, ordersPath)).data[0].id
}

/** Pays the deposit for a lot (`goodsId`) or for a whole auction (`takeId`), without telling the app under test. */
export async function payDepositOnOtherDevice(
  sandbox: Sandbox,
  mobile: string,
  id: { goodsId: number } | { takeId: number },
) {
  const depositRequest = { ...id, payType: 'APP' }
  const { prepayId } = await requestAs(sandbox, mobile, 'auction/prepayDeposit', depositRequest)
  await fetch(`${sandbox.baseUrl}/cashier/${prepayId}/pay`, { method: 'POST' })
}

/**
 * Returns the input of each request to an endpoint since the last call, and clears the sandbox's log of all requests.
 */
export async function takeRequests(sandbox: Sandbox, endpoint: string) {
  const requests =
    await sandbox.control<{ endpoint: string; input: Record<string, unknown> }[]>('takeRequests')
  return requests.filter((request) => request.endpoint === endpoint).map(({ input }) => input)
}

/** Changes the data in all responses from a URL. The requests still reach the server. */
export const modifyResponse = <Data>(app: App, url: string, changeData: (data: Data) => unknown) =>
  app.page.route(url, async (route) => {
    const response = await route.fetch()
    // remove null entries from lists, so that `changeData` does not have to handle them
    const reply = JSON.parse(await response.text(), (_, value) =>
      Array.isArray(value) ? value.filter((item) => item !== null) : value,
    ) as { data: Data }
    await changeData(reply.data)
    await route.fulfill({ response, json: reply })
  })

/** Holds back the requests to a URL until the returned function is called. */
export async function holdRequests(app: App, url: string | RegExp) {
  let release = () => {}
  const releaseSignal = new Promise<void>((resolve) => (release = resolve))
  await app.page.route(url, (route) => releaseSignal.then(() => route.continue()))
  return release
}

/** A route handler that delivers the request to the server, but loses the reply. */
export async function loseReply(route: Route) {
  await route.fetch()
  await route.abort()
}

/**
 * Runs `performDoubleTap` while CSS animations are ten times slower. The app ignores the second tap of a double tap
 * during an animation of 0.4 seconds, which could end before the second tap on a busy machine.
 */
export async function withSlowAnimations(app: App, performDoubleTap: () => Promise<unknown>) {
  const devTools = await app.page.context().newCDPSession(app.page)
  await devTools.send('Animation.setPlaybackRate', { playbackRate: 0.1 })
  await performDoubleTap()
  await devTools.send('Animation.setPlaybackRate', { playbackRate: 1 })
}

/** Taps an element, waits until `newContent` has appeared, and taps the same place again, as a double tap does. */
export async function tapTwice(app: App, element: Locator, newContent: Locator) {
  // scrolls to the element, and waits until the app reacts to taps on it
  await element.tap({ trial: true })
  const { x, y, width, height } = (await element.boundingBox())!
  await withSlowAnimations(app, async () => {
    await element.tap()
    await expect(newContent).toBeVisible()
    await app.page.touchscreen.tap(x + width / 2, y + height / 2)
  })
}

/** A PNG image of one pixel. */
export const tinyPhoto = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/** Presses an element for 600 ms. As on a phone, no `click` follows, although the test browser sends one. */
export async function longPress(app: App, element: Locator) {
  // waits until the element no longer moves, but doesn't tap it
  await element.tap({ trial: true })
  const box = (await element.boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const devTools = await app.page.context().newCDPSession(app.page)
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] })
  await app.page.waitForTimeout(600)
  const clickBlocker = await element.evaluateHandle(({ ownerDocument }) => {
    const blocker = new AbortController()
    const options = { capture: true, signal: blocker.signal }
    ownerDocument.defaultView!.addEventListener('click', (event) => event.stopImmediatePropagation(), options)
    return blocker
  })
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await app.page.waitForTimeout(100)
  await clickBlocker.evaluate((blocker) => blocker.abort())
}

export const fill = (app: App, placeholder: string, text: string) =>
  app.screen().locator('uni-input', { hasText: placeholder }).locator('input').fill(text)

/**
 * Chooses a collectible on the home page of digital art, types the text with which the buyer signs it, and opens the
 * order page.
 */
export async function openCollectibleOrder(app: App, name: string, signatureText = '听松 & 客') {
  await tap(app, '数字藏品')
  await app.screen().locator('.card', { hasText: name }).getByText('购买').tap()
  await fill(app, '最多20个字符', signatureText)
  await fill(app, '查看签名时使用', 'a#1%')
  await tap(app, '立即购买')
  await expectPath(app, '/zefDANFT/pages/digitOrder/digitOrder')
}

/** Password of both demo users. */
export const PASSWORD = 'Velmora2026'

export async function signInByPassword(app: App, mobile = LIN, password = PASSWORD) {
  await fill(app, '请输入手机号', mobile)
  await fill(app, '请输入登录密码', password)
  await tap(app, '确定')
}

/** Simulates switching to another app (`hidden`) or back (`visible`). */
export const setVisibility = (app: App, state: 'hidden' | 'visible') =>
  app.page.evaluate((state) => {
    Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)

/** Simulates returning to the visible page, from another page or from another app. */
export const returnToPage = (app: App) =>
  app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** The video inside the rich text on screen. On phones, the video is created when its preview image is tapped. */
export function findVideoPlayer(app: App) {
  const video = app.screen().locator('video')
  return {
    async play() {
      const previewImage = app.screen().locator('.film[role=button]')
      if (await previewImage.count()) await previewImage.tap()
      await video.evaluate((video: HTMLVideoElement) => {
        video.muted = true
        return video.play()
      })
    },
    isPlaying: () =>
      video.evaluateAll((videos) => videos.some((video) => !(video as HTMLVideoElement).paused)),
  }
}

/** Returns the size of the poster on screen, and the link in its QR code. */
export async function readPoster(app: App) {
  const image = app.screen().locator('.frame img[src^=blob], .frame img[src^=data], .frame img[src^=file]')
  await image.waitFor({ state: 'attached' })
  const url = await image.evaluate((image: HTMLImageElement) => image.src)
  // the phone build stores the poster as a file, which a page can't fetch
  const imageBytes = url.startsWith('file:')
    ? await readFile(fileURLToPath(url))
    : await image.evaluate(async (image: HTMLImageElement) => [
        ...new Uint8Array(await (await fetch(image.src)).arrayBuffer()),
      ])
  const { data, info } = await sharp(Buffer.from(imageBytes))
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true })
  const { width, height } = info
  return { width, height, link: jsQR(new Uint8ClampedArray(data), width, height)?.data }
}

/**
 * Moves the sandbox's clock forward to noon on the next date with this day of the month, such as the 25th. The app
 * follows this clock.
 */
export async function advanceToDayOfMonth(sandbox: Sandbox, day: number) {
  const now = new Date(await sandbox.control<number>('advanceClock', { ms: 0 }))
  const isDayReached = now.getDate() >= day
  const targetDate = new Date(now.getFullYear(), now.getMonth() + (isDayReached ? 1 : 0), day, 12)
  await sandbox.control('advanceClock', { ms: targetDate.getTime() - now.getTime() })
}

/**
 * Enters the SMS code that was sent to a phone number. Requests a code first, unless the page has already done so
 * (`isSent`).
 */
export async function enterSmsCode(
  app: App,
  sandbox: Sandbox,
  mobile = LIN,
  { placeholder = '请输入验证码', isSent = false } = {},
) {
  const body = JSON.stringify({ mobile })
  if (!isSent) await fetch(`${sandbox.baseUrl}/tamricwx/wx/auth/regCaptcha`, { method: 'POST', body })
  let code: string | undefined
  await expect
    .poll(async () => (code = (await sandbox.control<{ code?: string }>('lastSms', { mobile })).code))
    .toBeTruthy()
  await fill(app, placeholder, code!)
}

/**
 * Advances the page's fake clock (install `page.clock` first) in small steps until a condition holds. Polling delays
 * in the app then take no real time, and short-lived messages are not missed. The server still runs in real time.
 */
export async function fastForwardUntil(app: App, condition: () => Promise<boolean>) {
  const { clock } = app.page
  // pausing fails while the page is navigating, or if `now + 500` has already passed. In both cases, the clock keeps
  // running
  await app.page
    .evaluate(() => Date.now())
    .then((now) => clock.pauseAt(now + 500))
    .catch(() => undefined)
  let isFirstCheck = true
  await expect
    .poll(
      async () => {
        if (!isFirstCheck) await clock.runFor(300)
        isFirstCheck = false
        return condition()
      },
      { timeout: 20_000, intervals: [5] },
    )
    .toBe(true)
  await clock.resume()
}
