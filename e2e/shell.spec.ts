import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import {
  expectPath,
  modifyResponse,
  returnToPage,
  setVisibility,
  findVideoPlayer,
  tap,
  withSlowAnimations,
} from './steps'

const homePage = '/pages/first/first'
const productPage = '/pages/goods/goods?id=10003'

test('opens the home tab after the splash video or, if the video is missing, after a tap', async ({
  app,
}) => {
  app.allowErrors(/^Failed to load resource/)
  await app.open('/')
  const video = app.screen().locator('video')
  await expect.poll(() => video.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await video.evaluate((video: HTMLVideoElement) => (video.currentTime = video.duration - 0.1))
  await expectPath(app, homePage)

  await app.page.route('**/splash.mp4', (route) => route.fulfill({ status: 404 }))
  await app.open('/pages/guide/guide')
  await expect(video).toHaveCount(0)
  await expect(app.screen().locator('.mark')).toBeVisible()
  await app.screen().getByText('进入Velmora').tap()
  await expectPath(app, homePage)
})

const recoveries: Record<string, (app: App, sandbox: Sandbox) => Promise<unknown>> = {
  'the user returns': returnToPage,
  'the connection is restored': (_, sandbox) => sandbox.control('dropSockets'),
}
for (const [event, recover] of Object.entries(recoveries))
  test(
    `loads the banners of the home page after a start without a network when ${event}`,
    { tag: '@phone' },
    async ({ app, sandbox }) => {
      app.allowErrors(/^Failed to load resource/)
      let failureCount = 0
      await app.page.route('**/ad/list*', (route) => (failureCount++, route.abort()))
      await app.open(homePage)
      // the app requests both lists three times
      await expect.poll(() => failureCount).toBe(6)
      await app.page.unroute('**/ad/list*')
      await recover(app, sandbox)
      await expect(app.screen().locator('.carousel')).toBeVisible()
      await expect(app.screen().locator('.promotion').first()).toBeVisible()
    },
  )

test(
  'shows names with rare characters in the serif font of the phone package',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    test.skip(!sandbox.phone, 'browsers download the font')
    await app.page.route('**/fonts/**', (route) => route.abort())
    const name = '青铜卣、罍和甗'
    await modifyResponse<{ info: { name: string } }>(
      app,
      '**/goods/detail*',
      ({ info }) => (info.name = name),
    )
    await app.open(productPage)
    await expect(app.screen()).toContainText(name)

    const devTools = await app.page.context().newCDPSession(app.page)
    for (const domain of ['DOM', 'CSS'] as const) await devTools.send(`${domain}.enable`)
    await devTools.send('DOM.getDocument')
    const { searchId } = await devTools.send('DOM.performSearch', { query: name })
    const { nodeIds } = await devTools.send('DOM.getSearchResults', { searchId, fromIndex: 0, toIndex: 1 })
    const findFonts = async () =>
      (await devTools.send('CSS.getPlatformFontsForNode', { nodeId: nodeIds[0] })).fonts
    await expect.poll(findFonts).toMatchObject([{ isCustomFont: true, glyphCount: name.length }])
  },
)

test('ignores the second tap of a double tap that has opened a page', { tag: '@phone' }, async ({ app }) => {
  await app.signIn()
  await app.open('/pages/center/center')
  // phones have loaded an empty page by then, which they use for the next page that opens
  await app.page.waitForLoadState('networkidle')
  await withSlowAnimations(app, async () => {
    await tap(app, '钱包')
    await expectPath(app, '/ucenter/pages/ucenter/myPurse/myPurse')
    await app.screen().getByText('会员积分').tap({ force: true })
    await app.page.waitForTimeout(500)
    await expectPath(app, '/ucenter/pages/ucenter/myPurse/myPurse')
  })
  await tap(app, '会员积分')
  await expectPath(app, '/ucenter/pages/ucenter/points/points')
})

test('has exactly one open WebSocket after connection losses and app switches', async ({ app, sandbox }) => {
  const fetchConnections = () => sandbox.control<{ userId?: number }[]>('listConnections')
  await app.page.clock.install()
  await app.signIn()
  await app.open(homePage)
  await expect.poll(fetchConnections).toHaveLength(1)
  for (const visibilityStates of [
    [],
    ['hidden', 'visible'],
    ['hidden', 'visible', 'hidden', 'visible'],
    [],
  ] as const) {
    await sandbox.control('dropSockets')
    for (const visibilityState of visibilityStates) await setVisibility(app, visibilityState)
    await expect.poll(fetchConnections).toHaveLength(visibilityStates.length ? 1 : 0)
    await app.page.clock.runFor(3100)
    await expect.poll(fetchConnections).toMatchObject([{ userId: 1 }])
  }
  await setVisibility(app, 'hidden')
  await expect.poll(fetchConnections).toHaveLength(0)
  await app.page.clock.runFor(60_000)
  expect(await fetchConnections()).toHaveLength(0)
})

test('lets the user try to sign in again after an error, an invalid reply or a late reply', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/^Failed to load resource/)
  await app.open('/pages/auth/login/login')
  const fillField = (index: number, text: string) => app.screen().locator('input').nth(index).fill(text)
  await fillField(0, LIN)
  await fillField(1, 'Velmora2026')
  const endpoint = 'auth/login/vlmr'
  const fetchRequests = () => sandbox.control('takeRequests')
  // tap repeatedly, because the app ignores taps until it has handled the previous reply
  const signIn = () =>
    expect(async () => {
      await app.screen().getByText('确定', { exact: true }).tap()
      await expect
        .poll(fetchRequests, { timeout: 1000 })
        .toContainEqual(expect.objectContaining({ endpoint }))
    }).toPass({ timeout: 8000 })
  for (const fault of [{ html: true }, { status: 500 }, { errno: 502 }, { delay: 2000, errno: 502 }]) {
    await sandbox.control('injectFault', { endpoint, ...fault })
    await signIn()
  }
  await signIn()
  await expectPath(app, homePage)
})

test('keeps the contact button away from buttons and countdowns', { tag: '@phone' }, async ({ app }) => {
  await app.page.setViewportSize({ width: 320, height: 568 })
  await app.signIn()
  // change the page again and again, as images do that arrive one after the other
  await app.page.addInitScript(() => {
    setInterval(() => document.querySelector('uni-page-body')?.append(document.createElement('i')), 50)
  })
  await app.open('/culCreation/pages/allOrder/allOrder')
  const contactButton = app.screen().locator('.contact')
  const countCoveredElements = () =>
    contactButton.evaluate((button) => {
      const buttonArea = button.getBoundingClientRect()
      const controls = document.querySelectorAll('.buttons [role=button], [role=timer]')
      return [...controls].filter((element) => {
        const { top, right, bottom, left } = element.getBoundingClientRect()
        return (
          top < buttonArea.bottom &&
          bottom > buttonArea.top &&
          left < buttonArea.right &&
          right > buttonArea.left
        )
      }).length
    })
  await expect(app.screen().getByText('立即付款').nth(1)).toBeVisible()
  await expect.poll(countCoveredElements).toBe(0)
  await app.page.mouse.wheel(0, 1000)
  // the contact button moves shortly after the page has stopped
  await app.page.waitForTimeout(600)
  await expect.poll(countCoveredElements).toBe(0)

  // a trial tap waits until the button has stopped moving
  await contactButton.tap({ trial: true })
  const { x, y } = (await contactButton.boundingBox())!
  const sendTouchEvent = (type: string, clientX: number, clientY: number) =>
    contactButton.dispatchEvent(type, { touches: [{ identifier: 0, clientX, clientY }] })
  await sendTouchEvent('touchstart', x + 10, y + 10)
  await sendTouchEvent('touchmove', x - 90, y - 90)
  await expect.poll(async () => Math.abs((await contactButton.boundingBox())!.x - (x - 100))).toBeLessThan(3)
})

/** Creates a WAV file with nine seconds of silence. */
function createSilentWav(): Buffer {
  const wav = Buffer.alloc(44 + 72_000, 128)
  wav.write('RIFF\0\0\0\0WAVEfmt ', 0, 'latin1')
  wav.writeUInt32LE(wav.length - 8, 4)
  wav.writeUInt32LE(16, 16)
  wav.writeUInt16LE(1, 20)
  wav.writeUInt16LE(1, 22)
  wav.writeUInt32LE(8000, 24)
  wav.writeUInt32LE(8000, 28)
  wav.writeUInt16LE(1, 32)
  wav.writeUInt16LE(8, 34)
  wav.write('data', 36)
  wav.writeUInt32LE(72_000, 40)
  return wav
}

test('shows pictures, media and links in rich text, but runs no scripts', async ({ app, sandbox }) => {
  const script = 'window.hacked=true'
  const link = `${sandbox.baseUrl}/outside/about?a=1&title=b`
  const html = `
    <script>${script}</script><svg onload="${script}"><text>图</text></svg><a href="javascript:${script}">点我</a>
    <div style="position:fixed;top:0;left:0;width:100%;height:900px;z-index:9999;background:#000">盖住</div>
    <p><img src="${sandbox.baseUrl}/art/ink-1.jpg" onload="${script}"></p><p>说明</p>
    <video src="${sandbox.baseUrl}/media/clouds.mp4" onplay="${script}"></video><audio src="${sandbox.baseUrl}/silence.wav"></audio>
    <p><a href="${link.replace('&', '&amp;')}">出处</a></p>`
  await app.page.route('**/silence.wav', (route) =>
    route.fulfill({ contentType: 'audio/wav', body: createSilentWav() }),
  )
  await modifyResponse<{ info: { detail: string } }>(
    app,
    '**/goods/detail*',
    ({ info }) => (info.detail = html),
  )
  await app.open(productPage)
  const richText = app.page.locator('.rich-text')
  await richText.getByText('点我').tap()
  await richText.getByText('盖住').tap()

  const picture = richText.locator('uni-image img').first()
  await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
  const measureEnlargement = () =>
    picture.evaluate((img: HTMLImageElement) => img.clientWidth - img.naturalWidth)
  await expect.poll(measureEnlargement).toBe(0)
  await picture.tap({ force: true })
  const preview = app.page.locator('#u-a-p')
  await expect(preview.locator('img')).toBeVisible()
  await preview.locator('img').tap()
  await expect(preview.locator('img')).toHaveCount(0)

  const video = findVideoPlayer(app)
  const playingAudio = richText.locator('.audio-bar .playing')
  await video.play()
  await setVisibility(app, 'hidden')
  await expect.poll(video.isPlaying).toBe(false)
  await setVisibility(app, 'visible')
  // the app must never play video and audio at the same time
  await video.play()
  await richText.locator('.audio-bar .button').tap()
  await expect(richText.locator('.audio-bar')).toContainText('/ 00:09')
  await expect(playingAudio).toHaveCount(1)
  await expect.poll(video.isPlaying).toBe(false)
  await setVisibility(app, 'hidden')
  await expect(playingAudio).toHaveCount(0)
  await setVisibility(app, 'visible')

  await richText.getByText('出处').tap()
  await expectPath(app, '/pages/webView/webView')
  await expect(app.page.locator('body > iframe')).toHaveAttribute('src', link)
  expect(await app.page.evaluate(() => 'hacked' in window)).toBe(false)
})

/** Opens a path in the running app, like a user who edits the URL. */
const enterPathInUrl = (app: App, path: string) =>
  app.page.evaluate((hash) => void (location.hash = hash), path)

test('opens the home page for unknown URLs', { tag: '@browser-only' }, async ({ app }) => {
  await app.open('/pages/no/such')
  await expectPath(app, homePage)
  await enterPathInUrl(app, '/pages/nowhere/nowhere')
  await expectPath(app, homePage)
})

test(
  'the back button closes an enlarged picture before it leaves the page',
  { tag: '@browser-only' },
  async ({ app }) => {
    await app.open('/pages/first/first')
    await app.navigate('/pages/auction/auction?id=10182')
    const pictureViewer = app.page.locator('#u-a-p > *')
    const picture = app.screen().locator('.gallery uni-image').first()
    for (const close of [() => app.page.goBack(), () => pictureViewer.tap()]) {
      await picture.tap()
      await expect(pictureViewer).toBeVisible()
      await close()
      await expect(pictureViewer).toHaveCount(0)
      await expectPath(app, '/pages/auction/auction')
    }
    await app.page.goBack()
    await expectPath(app, '/pages/first/first')
  },
)

test(
  'loads more products when the user scrolls a list that was opened by its URL',
  { tag: '@browser-only' },
  async ({ app, sandbox }) => {
    await app.open(homePage)
    await expect(app.screen()).toContainText('Velmora')
    await sandbox.control('addProducts', { channelId: 200101448, rows: 25 })
    await enterPathInUrl(app, '/pages/category/category?id=200101448&type=1&platform=0')
    const cards = app.screen().locator('.card')
    await expect(cards).toHaveCount(10)
    await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    await expect(cards).toHaveCount(20)
  },
)
