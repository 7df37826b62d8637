import { expect, test } from './fixtures'
import { expectPath, returnToPage, takeRequests, tap, toast } from './steps'

const liveListPage = '/ancientArt/pages/live/live'
const DAY_MS = 24 * 60 * 60 * 1000

test(
  'lists a live room as followed after the user has subscribed in the web player',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    const name = '一只簋的纹饰从哪里看起'
    await app.signIn()
    await app.open(liveListPage)
    await tap(app, name)
    await expectPath(app, '/pages/webView/webView')
    const player = app.page.frameLocator('iframe')
    // `tap` would miss the button, because Chromium miscalculates touch positions in nested frames of other origins
    await player.getByRole('button', { name: '订阅' }).click()
    await expect(player.getByRole('button')).toHaveText('已订阅')
    expect(await takeRequests(sandbox, 'live/addPeople')).toEqual([{ roomId: '1814' }])

    await sandbox.control('injectFault', { endpoint: 'live/follow', errno: 502 })
    await app.page.goBack()
    await expect.poll(() => takeRequests(sandbox, 'live/follow')).toHaveLength(1)
    await expect(toast(app)).toHaveCount(0)
    await returnToPage(app)
    await expect(toast(app)).toContainText('已关注')
    await tap(app, '关注')
    await expect(app.screen().locator('.room .name')).toContainText([name])
  },
)

test('updates the status of a live room in the list, even after failed requests', async ({
  app,
  sandbox,
}) => {
  await app.page.clock.install()
  await app.open(liveListPage)
  await tap(app, '玉与铜')
  const room = app.screen().locator('.room', { hasText: '谷纹璧' })
  await expect(room).toContainText('即将开播')
  await sandbox.control('advanceClock', { ms: 3 * DAY_MS })
  await sandbox.control('injectFault', { endpoint: 'livePlayer/status', errno: 500, times: 2 })
  await app.page.clock.fastForward(30_000)
  await expect.poll(() => takeRequests(sandbox, 'livePlayer/status')).not.toHaveLength(0)
  await expect(room).toContainText('即将开播')
  await app.page.clock.fastForward(30_000)
  await expect(room).toContainText('历史回播')
})
