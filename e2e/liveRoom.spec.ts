import type { Browser, ElementHandle, Route } from '@playwright/test'
import { phoneDevice } from './browser'
import { expect, SONG, test, runWithApp, type App, type Sandbox } from './fixtures'
import {
  dialog,
  expectPath,
  fill,
  requestAs,
  setVisibility,
  signInByPassword,
  takeRequests,
  tap,
  toast,
} from './steps'

const liveRoomPage = '/liveRooms/pages/liveRoom/liveRoom?roomid=801'
const otherLiveRoomPage = '/liveRooms/pages/liveRoom/liveRoom?roomid=802'
const replayRoomPage = '/liveRooms/pages/liveRoom/liveRoom?roomid=809'
const upcomingRoomPage = '/liveRooms/pages/liveRoom/liveRoom?roomid=806'

test.beforeEach(({ sandbox }) => sandbox.control('setViewerActivity', { rate: 0 }))

const chatLines = (app: App) => app.screen().locator('.line')
const chatButton = (app: App) => app.screen().locator('.pill')
const chatInput = (app: App) => app.screen().locator('.field input')

async function enterRoom(app: App, mobile?: string) {
  await app.signIn(mobile)
  await app.open(liveRoomPage)
  await expect(chatLines(app).filter({ hasText: '来了' })).not.toHaveCount(0)
}

async function sendMessage(app: App, text: string) {
  await chatButton(app).tap()
  await chatInput(app).fill(text)
  await tap(app, '发送')
}

/** Sends a message and waits until it appears, so that the sender may then leave the room. */
async function sendMessageAndWait(app: App, text: string) {
  await sendMessage(app, text)
  await expect(chatLines(app).last()).toContainText(text)
}

/** Runs a task with a second viewer, who uses another phone. */
async function withSecondViewer(browser: Browser, sandbox: Sandbox, task: (viewer: App) => Promise<void>) {
  const context = await browser.newContext(phoneDevice)
  await runWithApp(await context.newPage(), sandbox, async (viewer) => {
    await enterRoom(viewer, SONG)
    await task(viewer)
  })
  await context.close()
}

test('shows messages, gifts and likes from other viewers immediately', async ({ app, browser, sandbox }) => {
  await enterRoom(app)
  await withSecondViewer(browser, sandbox, async (viewer) => {
    await expect(chatLines(app).last()).toHaveText('江南青瓦居：来了')

    await app.page.evaluate(() => {
      const chatLog = document.querySelector('[role=log]')!
      new MutationObserver(() => {
        if (chatLog.textContent!.includes('这只碗的釉色真好'))
          Object.assign(window, { receivedAt: (window as { receivedAt?: number }).receivedAt ?? Date.now() })
      }).observe(chatLog, { childList: true, subtree: true })
    })
    await chatButton(viewer).tap()
    await chatInput(viewer).fill('这只碗的釉色真好')
    const sentAt = await viewer.page.evaluate(() => {
      const sendButton = document.querySelector<HTMLElement>('.send')!
      const clickedAt = Date.now()
      sendButton.click()
      return clickedAt
    })
    await expect(chatLines(app).last()).toHaveText('江南青瓦居：这只碗的釉色真好')
    const receivedAt = await app.page.evaluate(() => (window as unknown as { receivedAt: number }).receivedAt)
    expect(receivedAt - sentAt).toBeLessThan(500)

    const initialLikeCount = await requestAs(sandbox, SONG, 'live/getCount?roomId=1801')
    await viewer.screen().getByRole('button', { name: '点赞' }).tap()
    await expect(app.screen().locator('.icon')).toHaveCount(1)
    await expect(app.screen()).toContainText(`点赞：${initialLikeCount + 1}`)

    await viewer.screen().getByRole('button', { name: '礼物' }).tap()
    await tap(viewer, '赠送')
    await expect(toast(viewer)).toContainText('请选择要发送的礼物')
    await tap(viewer, '2022个')
    await tap(viewer, '赠送')
    for (const { screen } of [app, viewer])
      await expect(screen().locator('.banner')).toHaveText(/江南青瓦居\s*打赏\s*X 2022/)
    await expect(app.screen().locator('.banner')).toHaveCount(0)
  })
})

test(
  'keeps the text of a chat message until the message is accepted',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await enterRoom(app)
    await chatButton(app).tap()
    await chatInput(app).fill('请问底部能翻过来')
    // tap outside the field. Without the pause, the app would ignore this tap as the second tap of a double tap
    await app.page.waitForTimeout(400)
    await app.page.touchscreen.tap(180, 300)
    await expect(chatButton(app)).toHaveText('请问底部能翻过来')
    await sandbox.control('dropChatConnections')
    await expect(app.screen().getByRole('status')).toHaveText('聊天已断开，正在重新连接…')
    await expect(app.screen().getByRole('status')).toHaveCount(0)
    await expect(chatLines(app)).toHaveCount(1)

    await sendMessage(app, '加微信私聊')
    await expect(dialog(app)).toContainText('你的留言中含有不恰当的词语,请修改')
    await dialog(app).getByText('确定').tap()
    await chatInput(app).fill('请问底部能翻过来看看吗')
    await tap(app, '发送')
    await expect(chatLines(app).last()).toHaveText('山中听松客：请问底部能翻过来看看吗')
    await expect(chatButton(app)).toHaveText('聊两句吧..')
  },
)

test('scrolls the live chat to the message that the user has just sent', async ({ app, sandbox }) => {
  await enterRoom(app)
  await sandbox.control('setViewerActivity', { rate: 50 })
  await expect(chatLines(app).nth(20)).toBeAttached()
  await sandbox.control('setViewerActivity', { rate: 0 })
  // the first lines disappear while the last messages arrive
  await expect(async () => {
    await chatLines(app).first().scrollIntoViewIfNeeded({ timeout: 1000 })
    await expect(chatLines(app).last()).not.toBeInViewport({ timeout: 1000 })
  }).toPass()
  await sendMessageAndWait(app, '请问底部能翻过来看看吗')
  await expect(chatLines(app).last()).toBeInViewport()
})

test('sends a gift even if the app is still joining the live chat', async ({ app, sandbox }) => {
  await sandbox.control('injectFault', { endpoint: 'im/getIMUserSig', delay: 2000 })
  await app.signIn()
  await app.open(liveRoomPage)
  await app.screen().getByRole('button', { name: '礼物' }).tap()
  await tap(app, '66个')
  await tap(app, '赠送')
  await expect(app.screen().locator('.banner')).toHaveText(/山中听松客\s*打赏\s*X 66/)
})

test('shows users in the live chat under their current name', async ({ app, browser, sandbox }) => {
  await enterRoom(app)
  await withSecondViewer(browser, sandbox, async (viewer) => {
    await app.goTo('/ucenter/pages/ucenter/userInfoUpdate/updateNickname/updateNickname')
    await fill(app, '修改昵称', '听松山人')
    // saving the name returns to the live room
    await tap(app, '保存')
    await expect(chatLines(viewer).last()).toHaveText('听松山人：来了')
  })
})

test('updates a live room only while it is on screen', { tag: '@phone' }, async ({ app, sandbox }) => {
  await enterRoom(app)
  await app.screen().getByRole('button', { name: '更多' }).tap()
  await tap(app, '联系客服')
  await expectPath(app, '/myService/pages/myService/myService')
  await takeRequests(sandbox, 'live/getCount')
  await sandbox.control('setViewerActivity', { rate: 50 })
  await app.page.waitForTimeout(2000)
  expect(await takeRequests(sandbox, 'live/getCount')).toEqual([])
  await sandbox.control('setViewerActivity', { rate: 0 })
  await app.page.goBack()
  // the list keeps the latest 40 texts, and the many likes must not take their places
  await expect(chatLines(app).nth(35)).toBeAttached()
  await expect.poll(() => takeRequests(sandbox, 'live/getCount')).toHaveLength(1)
})

test('ends the live chat when the user signs in on another device', async ({ app, sandbox }) => {
  await enterRoom(app)
  // the covered room ends the session first, but the room on screen must notice the sign-out, too
  await app.goTo(otherLiveRoomPage)
  await sandbox.control('kickFromChat', { userId: 1, type: 'multipleDevice' })
  await expect(toast(app)).toContainText('由于多设备登录被踢出，请重新登录。')
  await tap(app, '聊天已退出，点按重新登录')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app)
  await expectPath(app, '/liveRooms/pages/liveRoom/liveRoom')
  await expect(app.screen().getByRole('status')).toHaveCount(0)
  await sendMessage(app, '我回来了')
  await expect(chatLines(app).last()).toHaveText('山中听松客：我回来了')
})

test('lets the user rejoin a live chat that signed them out while the app was joining', async ({
  app,
  sandbox,
}) => {
  await enterRoom(app)
  await setVisibility(app, 'hidden')
  await sandbox.control('injectFault', { endpoint: 'im/getIMUserSig', delay: 1000 })
  const signatureReply = app.page.waitForResponse('**/im/getIMUserSig')
  await setVisibility(app, 'visible')
  await sandbox.control('kickFromChat', { userId: 1 })
  await signatureReply
  await tap(app, '聊天已退出，点按重新登录')
  await signInByPassword(app)
  await expectPath(app, '/liveRooms/pages/liveRoom/liveRoom')
  await expect(app.screen().getByRole('status')).toHaveCount(0)
})

test("stays signed in when the live chat signs out the phone's previous user", async ({ app, sandbox }) => {
  await enterRoom(app)
  await app.goTo('/ucenter/pages/ucenter/user/user')
  await tap(app, '退出')
  await dialog(app).getByText('确定').tap()
  await expectPath(app, '/pages/center/center')
  await app.screen().locator('.avatar').first().tap()
  await signInByPassword(app, SONG)
  await expectPath(app, '/pages/center/center')
  // until the app has received the signature, the previous user stays logged in to the chat
  await sandbox.control('injectFault', { endpoint: 'im/getIMUserSig', delay: 2000 })
  await app.navigate(liveRoomPage)
  await expect(chatButton(app)).toBeVisible()
  await sandbox.control('kickFromChat', { userId: 1 })
  await expect(chatLines(app)).toHaveText(['江南青瓦居：来了'])
})

test('reconnects the live chat after the phone was suspended', async ({ app, browser, sandbox }) => {
  await enterRoom(app)
  await chatButton(app).tap()
  await chatInput(app).fill('这件还在吗')
  await setVisibility(app, 'hidden')
  await sandbox.control('dropChatConnections')
  await sandbox.control('advanceClock', { ms: 60_000 })
  await setVisibility(app, 'visible')
  await expect.poll(() => sandbox.control('listChatParticipants')).toEqual(['1'])
  await expect(app.screen().getByRole('status')).toHaveCount(0)
  await withSecondViewer(browser, sandbox, (viewer) => sendMessageAndWait(viewer, '欢迎回来'))
  await expect(chatLines(app).last()).toHaveText('江南青瓦居：欢迎回来')
  await expect(chatLines(app).filter({ hasText: '山中听松客' })).toHaveText(['山中听松客：来了'])
  await expect(chatInput(app)).toHaveValue('这件还在吗')
  await tap(app, '发送')
  await expect(chatLines(app).last()).toHaveText('山中听松客：这件还在吗')
})

test('a tap on the notice about an interrupted live video resumes the video', async ({ app }) => {
  app.allowErrors(/ERR_FAILED/)
  const videoUrls = '**/media/rooms/*.mp4'
  await app.page.route(videoUrls, (route) => route.abort())
  await app.page.clock.install()
  await app.open(liveRoomPage)
  const interruptionNotice = app.screen().getByRole('status')
  await expect(interruptionNotice).toContainText('画面中断')
  // advance the clock only a little, so that the app doesn't resume the video automatically before the user's tap
  const { clock } = app.page
  await clock.pauseAt(Date.now() + 1000)
  await app.page.unroute(videoUrls)
  await interruptionNotice.tap()
  await expect
    .poll(async () => (await clock.runFor(10), interruptionNotice.count()), { intervals: [100] })
    .toBe(0)
})

test('lets the user resume a live video that the phone has paused', async ({ app }) => {
  await app.open(liveRoomPage)
  const video = app.screen().locator('video')
  const isPaused = () => video.evaluate(({ paused }: HTMLVideoElement) => paused)
  await expect.poll(isPaused).toBe(false)
  // iPhones do this when the user closes the full screen
  await video.evaluate((video: HTMLVideoElement) => video.pause())
  await app.screen().getByText('继续播放').tap()
  await expect.poll(isPaused).toBe(false)
})

test('does not play a live video that fails to load while the room is covered', async ({ app }) => {
  app.allowErrors(/ERR_FAILED/)
  const videoUrls = '**/media/rooms/*.mp4'
  let videoRequest: Route | undefined
  await app.page.route(videoUrls, (route) => void (videoRequest = route))
  await app.page.clock.install()
  await app.open(liveRoomPage)
  await expect.poll(() => videoRequest).toBeDefined()
  // covered pages are not in the document, where a locator would search
  const video = (await app.screen().locator('video').elementHandle()) as ElementHandle<HTMLVideoElement>
  const isPaused = () => video.evaluate(({ paused }) => paused)
  await app.screen().getByRole('button', { name: '更多' }).tap()
  await tap(app, '联系客服')
  await expect.poll(isPaused).toBe(true)
  await videoRequest!.abort()
  await app.page.unroute(videoUrls)
  await expect.poll(() => video.evaluate(({ error }) => error !== null)).toBe(true)
  await app.page.clock.fastForward(10_000)
  expect(await isPaused()).toBe(true)
  await app.page.goBack()
  await expect.poll(isPaused).toBe(false)
})

test('shows the content that fits the status of a live room: live, replay or upcoming', async ({
  app,
  sandbox,
}) => {
  await app.open(liveRoomPage)
  await app.screen().getByRole('button', { name: '商品' }).tap()
  await app.screen().getByText('去下单').first().tap()
  await expectPath(app, '/pages/goods/goods')
  await app.open(replayRoomPage)
  await expect(app.screen()).toContainText('00:06')
  await expect(chatButton(app)).toHaveCount(0)
  await app.open(upcomingRoomPage)
  await expect(app.screen().getByRole('timer')).toHaveText(/^0\d天\d\d时\d\d分\d\d秒$/)
  const enteredRoomIds: unknown[] = []
  await expect
    .poll(async () => {
      for (const { roomId } of await takeRequests(sandbox, 'live/addPeople')) enteredRoomIds.push(roomId)
      return enteredRoomIds
    })
    .toEqual(['1801', '1809', '1806'])
})
