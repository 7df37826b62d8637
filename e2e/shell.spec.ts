import { expect, LIN, test } from './fixtures'
import { expectPath, modifyResponse, setVisibility, videoIn } from './steps'

const home = '/pages/first/first'
const goods = '/pages/goods/goods?id=10003'

test('the film leads to the home tab, and the first screen stands without it', async ({ app }) => {
  app.allowErrors(/^Failed to load resource/)
  await app.open('/')
  const film = app.screen().locator('video')
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await film.evaluate((video: HTMLVideoElement) => (video.currentTime = video.duration - 0.1))
  await expectPath(app, home)

  await app.page.route('**/splash.mp4', (route) => route.fulfill({ status: 404 }))
  await app.open('/pages/guide/guide')
  await expect(film).toHaveCount(0)
  await expect(app.screen().locator('.mark')).toBeVisible()
  await app.screen().getByText('进入Velmora').tap()
  await expectPath(app, home)
})

test('one connection is left however often it drops and the app comes and goes', async ({ app, sandbox }) => {
  const connections = () => sandbox.control<{ userId?: number }[]>('connections')
  await app.page.clock.install()
  await app.signIn()
  await app.open(home)
  await expect.poll(connections).toHaveLength(1)
  for (const states of [[], ['hidden', 'visible'], ['hidden', 'visible', 'hidden', 'visible'], []] as const) {
    await sandbox.control('dropSockets')
    for (const state of states) await setVisibility(app, state)
    await expect.poll(connections).toHaveLength(states.length ? 1 : 0)
    await app.page.clock.runFor(3100)
    await expect.poll(connections).toMatchObject([{ userId: 1 }])
  }
  await setVisibility(app, 'hidden')
  await expect.poll(connections).toHaveLength(0)
  await app.page.clock.runFor(60_000)
  expect(await connections()).toHaveLength(0)
})

test('whatever becomes of an answer, the user can go on', async ({ app, sandbox }) => {
  app.allowErrors(/^Failed to load resource/)
  await app.open('/pages/auth/login/login')
  const fill = (place: number, text: string) => app.screen().locator('input').nth(place).fill(text)
  await fill(0, LIN)
  await fill(1, 'Velmora2026')
  const endpoint = 'auth/login/vlmr'
  const calls = () => sandbox.control('calls')
  // a tap counts once the answer before it is dealt with
  const signIn = () =>
    expect(async () => {
      await app.screen().getByText('确定', { exact: true }).tap()
      await expect.poll(calls, { timeout: 1000 }).toContainEqual(expect.objectContaining({ endpoint }))
    }).toPass({ timeout: 8000 })
  for (const damage of [{ html: true }, { status: 500 }, { errno: 502 }, { delay: 2000, errno: 502 }]) {
    await sandbox.control('disturb', { endpoint, ...damage })
    await signIn()
  }
  await signIn()
  await expectPath(app, home)
})

test('the contact button hides nothing to tap or to hurry for when a list appears, and follows the finger', async ({
  app,
}) => {
  await app.page.setViewportSize({ width: 320, height: 568 })
  await app.signIn()
  await app.open('/culCreation/pages/allOrder/allOrder')
  const contact = app.screen().locator('.contact')
  const hidden = () =>
    contact.evaluate((button) => {
      const place = button.getBoundingClientRect()
      const pieces = document.querySelectorAll('.buttons [role=button], [role=timer]')
      return [...pieces].filter((piece) => {
        const { top, right, bottom, left } = piece.getBoundingClientRect()
        return top < place.bottom && bottom > place.top && left < place.right && right > place.left
      }).length
    })
  await expect(app.screen().getByText('立即付款').nth(1)).toBeVisible()
  await expect.poll(hidden).toBe(0)

  // once it stands still
  await contact.tap({ trial: true })
  const { x, y } = (await contact.boundingBox())!
  const touch = (type: string, clientX: number, clientY: number) =>
    contact.dispatchEvent(type, { touches: [{ identifier: 0, clientX, clientY }] })
  await touch('touchstart', x + 10, y + 10)
  await touch('touchmove', x - 90, y - 90)
  await expect.poll(async () => Math.abs((await contact.boundingBox())!.x - (x - 100))).toBeLessThan(3)
})

/** Nine seconds of silence. */
function silence(): Buffer {
  const sound = Buffer.alloc(44 + 72_000, 128)
  sound.write('RIFF\0\0\0\0WAVEfmt ', 0, 'latin1')
  sound.writeUInt32LE(sound.length - 8, 4)
  sound.writeUInt32LE(16, 16)
  sound.writeUInt16LE(1, 20)
  sound.writeUInt16LE(1, 22)
  sound.writeUInt32LE(8000, 24)
  sound.writeUInt32LE(8000, 28)
  sound.writeUInt16LE(1, 32)
  sound.writeUInt16LE(8, 34)
  sound.write('data', 36)
  sound.writeUInt32LE(72_000, 40)
  return sound
}

test('a text from outside shows its pictures and plays, and can do no harm', async ({ app, sandbox }) => {
  const harm = 'window.harmed=true'
  const link = `${sandbox.base}/outside/about?a=1&title=b`
  const detail = `
    <script>${harm}</script><svg onload="${harm}"><text>图</text></svg><a href="javascript:${harm}">点我</a>
    <div style="position:fixed;top:0;left:0;width:100%;height:900px;z-index:9999;background:#000">盖住</div>
    <p><img src="${sandbox.base}/art/ink-1.jpg" onload="${harm}"></p><p>说明</p>
    <video src="${sandbox.base}/media/clouds.mp4" onplay="${harm}"></video><audio src="${sandbox.base}/silence.wav"></audio>
    <p><a href="${link.replace('&', '&amp;')}">出处</a></p>`
  await app.page.route('**/silence.wav', (route) =>
    route.fulfill({ contentType: 'audio/wav', body: silence() }),
  )
  await modifyResponse<{ info: { detail: string } }>(
    app,
    '**/goods/detail*',
    ({ info }) => (info.detail = detail),
  )
  await app.open(goods)
  const text = app.page.locator('.rich-text')
  await text.getByText('点我').tap()
  await text.getByText('盖住').tap()

  const picture = text.locator('uni-image img').first()
  await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
  const grown = () => picture.evaluate((img: HTMLImageElement) => img.clientWidth - img.naturalWidth)
  await expect.poll(grown).toBe(0)
  await picture.tap({ force: true })
  const preview = app.page.locator('#u-a-p')
  await expect(preview.locator('img')).toBeVisible()
  await preview.locator('img').tap()
  await expect(preview.locator('img')).toHaveCount(0)

  const film = videoIn(app)
  const playing = text.locator('.audio-bar .playing')
  await film.play()
  await setVisibility(app, 'hidden')
  await expect.poll(film.isPlaying).toBe(false)
  await setVisibility(app, 'visible')
  // one at a time
  await film.play()
  await text.locator('.audio-bar .button').tap()
  await expect(text.locator('.audio-bar')).toContainText('/ 00:09')
  await expect(playing).toHaveCount(1)
  await expect.poll(film.isPlaying).toBe(false)
  await setVisibility(app, 'hidden')
  await expect(playing).toHaveCount(0)
  await setVisibility(app, 'visible')

  await text.getByText('出处').tap()
  await expectPath(app, '/pages/webView/webView')
  await expect(app.page.locator('body > iframe')).toHaveAttribute('src', link)
  expect(await app.page.evaluate(() => 'harmed' in window)).toBe(false)
})

test(
  'whatever address is typed, there is a page, and its list grows',
  { tag: '@browser-only' },
  async ({ app, sandbox }) => {
    const type = (path: string) => app.page.evaluate((hash) => void (location.hash = hash), path)
    await app.open('/pages/no/such')
    await expectPath(app, home)
    await type('/pages/nowhere/nowhere')
    await expectPath(app, home)

    await sandbox.control('bulk', { channelId: 200101448, rows: 25 })
    await type('/pages/category/category?id=200101448&type=1&platform=0')
    const cards = app.screen().locator('.card')
    await expect(cards).toHaveCount(10)
    await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    await expect(cards).toHaveCount(20)
  },
)
