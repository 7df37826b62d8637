import { expect, test } from './fixtures'
import { expectPath, returnToPage, takeRequests, tap, toast } from './steps'

const LIST = '/ancientArt/pages/live/live'
const DAY = 24 * 60 * 60 * 1000

test(
  'whoever subscribes to a room in the live player follows it here',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    const name = '一只簋的纹饰从哪里看起'
    await app.signIn()
    await app.open(LIST)
    await tap(app, name)
    await expectPath(app, '/pages/webView/webView')
    const player = app.page.frameLocator('iframe')
    // on phones Chromium takes the bar off the height of a finger twice, in a foreign page within a page
    await player.getByRole('button', { name: '订阅' }).click()
    await expect(player.getByRole('button')).toHaveText('已订阅')
    expect(await takeRequests(sandbox, 'live/addPeople')).toEqual([{ roomId: '1814' }])

    await sandbox.control('disturb', { endpoint: 'live/follow', errno: 502 })
    await app.page.goBack()
    await expect.poll(() => takeRequests(sandbox, 'live/follow')).toHaveLength(1)
    await expect(toast(app)).toHaveCount(0)
    await returnToPage(app)
    await expect(toast(app)).toContainText('已关注')
    await tap(app, '关注')
    await expect(app.screen().locator('.room .name')).toContainText([name])
  },
)

test('a room of the live player changes its state on screen', async ({ app, sandbox }) => {
  await app.page.clock.install()
  await app.open(LIST)
  await tap(app, '玉与铜')
  const room = app.screen().locator('.room', { hasText: '谷纹璧' })
  await expect(room).toContainText('即将开播')
  await sandbox.control('moveClock', { ms: 3 * DAY })
  await sandbox.control('disturb', { endpoint: 'livePlayer/status', errno: 500, times: 2 })
  await app.page.clock.fastForward(30_000)
  await expect.poll(() => takeRequests(sandbox, 'livePlayer/status')).not.toHaveLength(0)
  await expect(room).toContainText('即将开播')
  await app.page.clock.fastForward(30_000)
  await expect(room).toContainText('历史回播')
})
