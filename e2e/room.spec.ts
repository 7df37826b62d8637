import type { Browser } from '@playwright/test'
import { phone } from './browser'
import { expect, SONG, test, useApp, type App, type Sandbox } from './fixtures'
import {
  dialog,
  expectPath,
  requestAs,
  setVisibility,
  signInByPassword,
  takeRequests,
  tap,
  toast,
} from './steps'

const ROOM = '/liveRooms/pages/liveRoom/liveRoom?roomid=801'
const REPLAY = '/liveRooms/pages/liveRoom/liveRoom?roomid=809'
const AHEAD = '/liveRooms/pages/liveRoom/liveRoom?roomid=806'

test.beforeEach(({ sandbox }) => sandbox.control('audience', { rate: 0 }))

const lines = (app: App) => app.screen().locator('.line')
const pill = (app: App) => app.screen().locator('.pill')
const field = (app: App) => app.screen().locator('.field input')

async function enter(app: App, mobile?: string) {
  await app.signIn(mobile)
  await app.open(ROOM)
  await expect(lines(app).filter({ hasText: '来了' })).not.toHaveCount(0)
}

async function say(app: App, text: string) {
  await pill(app).tap()
  await field(app).fill(text)
  await tap(app, '发送')
}

/** The same from somebody who leaves at once: it is heard by then. */
async function call(app: App, text: string) {
  await say(app, text)
  await expect(lines(app).last()).toContainText(text)
}

/** Another viewer, on a phone of their own. */
async function withSong(browser: Browser, sandbox: Sandbox, meet: (song: App) => Promise<void>) {
  const context = await browser.newContext(phone)
  await useApp(await context.newPage(), sandbox, async (song) => {
    await enter(song, SONG)
    await meet(song)
  })
  await context.close()
}

test('two viewers hear each other at once, and see gifts and likes', async ({ app, browser, sandbox }) => {
  await enter(app)
  await withSong(browser, sandbox, async (song) => {
    await expect(lines(app).last()).toHaveText('青瓦居：来了')

    await app.page.evaluate(() => {
      const list = document.querySelector('[role=log]')!
      new MutationObserver(() => {
        if (list.textContent!.includes('这只碗的釉色真好'))
          Object.assign(window, { heard: (window as { heard?: number }).heard ?? Date.now() })
      }).observe(list, { childList: true, subtree: true })
    })
    await pill(song).tap()
    await field(song).fill('这只碗的釉色真好')
    const sent = await song.page.evaluate(() => {
      const send = document.querySelector<HTMLElement>('.send')!
      const now = Date.now()
      send.click()
      return now
    })
    await expect(lines(app).last()).toHaveText('青瓦居：这只碗的釉色真好')
    const heard = await app.page.evaluate(() => (window as unknown as { heard: number }).heard)
    expect(heard - sent).toBeLessThan(200)

    const before = await requestAs<number>(sandbox, SONG, 'live/getCount?roomId=1801')
    await song.screen().getByRole('button', { name: '点赞' }).tap()
    await expect(app.screen().locator('.icon')).toHaveCount(1)
    await expect(app.screen()).toContainText(`点赞：${before + 1}`)

    await song.screen().getByRole('button', { name: '礼物' }).tap()
    await tap(song, '赠送')
    await expect(toast(song)).toContainText('请选择要发送的礼物')
    await tap(song, '2022个')
    await tap(song, '赠送')
    for (const one of [app, song])
      await expect(one.screen().locator('.banner')).toHaveText(/青瓦居\s*打赏\s*X 2022/)
    await expect(app.screen().locator('.banner')).toHaveCount(0)
  })
})

test(
  'what is typed stays until it is sent, and bad words are not',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await enter(app)
    await pill(app).tap()
    await field(app).fill('请问底部能翻过来')
    // a tap beside the field, and not the second of a double one
    await app.page.waitForTimeout(400)
    await app.page.touchscreen.tap(180, 300)
    await expect(pill(app)).toHaveText('请问底部能翻过来')
    await sandbox.control('dropChats')
    await expect(app.screen().getByRole('status')).toHaveText('聊天已断开，正在重新连接…')
    await expect(app.screen().getByRole('status')).toHaveCount(0)
    await expect(lines(app)).toHaveCount(1)

    await say(app, '加微信私聊')
    await expect(dialog(app)).toContainText('你的留言中含有不恰当的词语,请修改')
    await dialog(app).getByText('确定').tap()
    await field(app).fill('请问底部能翻过来看看吗')
    await tap(app, '发送')
    await expect(lines(app).last()).toHaveText('听松客：请问底部能翻过来看看吗')
    await expect(pill(app)).toHaveText('聊两句吧..')
  },
)

test('a sign-in elsewhere ends the chat, and a new one brings it back', async ({ app, sandbox }) => {
  await enter(app)
  await sandbox.control('kickFromChat', { userId: 1, type: 'multipleDevice' })
  await expect(toast(app)).toContainText('由于多设备登录被踢出，请重新登录。')
  await tap(app, '聊天已退出，点按重新登录')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app)
  await expectPath(app, '/liveRooms/pages/liveRoom/liveRoom')
  await expect(app.screen().getByRole('status')).toHaveCount(0)
  await say(app, '我回来了')
  await expect(lines(app).last()).toHaveText('听松客：我回来了')
})

test('after a sleep the chat goes on, and what was typed is still there, unsent', async ({
  app,
  browser,
  sandbox,
}) => {
  await enter(app)
  await pill(app).tap()
  await field(app).fill('这件还在吗')
  await setVisibility(app, 'hidden')
  await sandbox.control('dropChats')
  await sandbox.control('moveClock', { ms: 60_000 })
  await setVisibility(app, 'visible')
  await expect.poll(() => sandbox.control('inRooms')).toEqual(['1'])
  await expect(app.screen().getByRole('status')).toHaveCount(0)
  await withSong(browser, sandbox, (song) => call(song, '欢迎回来'))
  await expect(lines(app).last()).toHaveText('青瓦居：欢迎回来')
  await expect(lines(app).filter({ hasText: '听松客' })).toHaveText(['听松客：来了'])
  await expect(field(app)).toHaveValue('这件还在吗')
  await tap(app, '发送')
  await expect(lines(app).last()).toHaveText('听松客：这件还在吗')
})

test('a film that breaks off comes back at a tap', async ({ app }) => {
  app.allowErrors(/ERR_FAILED/)
  const film = '**/media/rooms/*.mp4'
  await app.page.route(film, (route) => route.abort())
  await app.page.clock.install()
  await app.open(ROOM)
  const note = app.screen().getByRole('status')
  await expect(note).toContainText('画面中断')
  // too little time passes for it to come back by itself
  const { clock } = app.page
  await clock.pauseAt(Date.now() + 1000)
  await app.page.unroute(film)
  await note.tap()
  await expect.poll(async () => (await clock.runFor(10), note.count()), { intervals: [100] }).toBe(0)
})

test('goods lead to their pages, a replay has no chat, and a room ahead counts down', async ({
  app,
  sandbox,
}) => {
  await app.open(ROOM)
  await app.screen().getByRole('button', { name: '商品' }).tap()
  await app.screen().getByText('去下单').first().tap()
  await expectPath(app, '/pages/goods/goods')
  await app.open(REPLAY)
  await expect(app.screen()).toContainText('00:06')
  await expect(pill(app)).toHaveCount(0)
  await app.open(AHEAD)
  await expect(app.screen().getByRole('timer')).toHaveText(/^0\d天\d\d时\d\d分\d\d秒$/)
  const entered: unknown[] = []
  await expect
    .poll(async () => {
      for (const { roomId } of await takeRequests(sandbox, 'live/addPeople')) entered.push(roomId)
      return entered
    })
    .toEqual(['1801', '1809', '1806'])
})
