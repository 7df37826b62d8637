import { expect, test } from './fixtures'
import { expectPath, takeRequests, tap } from './steps'

const scenePage = '/pageCopy/pages/topicSence/topicSence'

test('the online auctions lead to an announcement, a running scene and its lots, never to an ended one', async ({
  app,
}) => {
  await app.open('/ancientArt/pages/topic/topic')
  await tap(app, '线上拍卖预告')
  await tap(app, '冬季线上拍卖将于本周六开槌')
  await expectPath(app, '/ancientArt/pages/articleDetail/articleDetail')
  // its text comes escaped
  await expect(app.screen()).toContainText('冬季线上拍卖共分三场')
  await expect(app.screen()).not.toContainText('<p>')
  await app.page.goBack()

  await app
    .screen()
    .locator('.tab', { hasText: /^线上拍卖$/ })
    .tap()
  await expect(app.screen().locator('.entry.active')).toHaveText('拍场二')
  await tap(app, '拍场一')
  const scenes = app.screen().locator('.scene')
  await scenes.last().tap()
  await expectPath(app, '/ancientArt/pages/topic/topic')
  await scenes.first().tap()
  await expectPath(app, scenePage)
})

test('parts with other names show their goods', async ({ app }) => {
  const walls = app.screen().locator('.wall .card')
  await app.page.route('**/catalog/channel?**', async (route) => {
    const response = await route.fetch()
    const text = await response.text()
    await route.fulfill({ response, body: text.replace(/拍场二|一口价|拍品/g, '名家专场') })
  })
  await app.open('/ancientArt/pages/topic/topic?channelId=1')
  const entries = app.screen().locator('.entry')
  for (const at of [2, 1]) {
    await entries.nth(at).tap()
    await expect(walls.first()).toBeVisible()
  }
  await app.open('/modernArt/pages/topic/topic?id=200101701')
  await tap(app, '拍场')
  await expect(app.screen().locator('.scene').first()).toBeVisible()
  await tap(app, '名家专场')
  await expect(walls.first()).toBeVisible()
})

test('the choice of lots counts once it is confirmed, and a late answer to an older one is dropped', async ({
  app,
  sandbox,
}) => {
  const cards = app.screen().locator('.wall .card')
  await app.open('/culCreation/pages/aucProgame/aucProgame?navtype=1')
  await expect(cards.first()).toBeVisible()
  await tap(app, '价格')
  await tap(app, '500元以下')
  await sandbox.control('calls')
  await sandbox.control('disturb', { endpoint: 'goods/list', delay: 1500 })
  await tap(app, '确定')
  await tap(app, '价格')
  await tap(app, '500元以下')
  await tap(app, '50000元以上')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('敬请期待')
  await app.page.waitForTimeout(1600)
  await expect(cards).toHaveCount(0)
  const asked = (await takeRequests(sandbox, 'goods/list')).map(({ min, max }) => [min, max].map(Number))
  expect(asked).toEqual([
    [0, 500],
    [50000, 999999999999],
  ])
})

test('prices of the modern-art zone go up, down, and back to the newest', async ({ app, sandbox }) => {
  await app.open('/modernArt/pages/topic/topic?id=200101701')
  await expect(app.screen().locator('.wall .card').first()).toBeVisible()
  await sandbox.control('calls')
  for (let taps = 1; taps <= 3; taps++) {
    await tap(app, '价格排序')
    await expect(app.screen().locator('.wall .card').first()).toBeVisible()
  }
  const asked: string[] = []
  const hear = async () => {
    for (const { sort, order, page } of await takeRequests(sandbox, 'goods/list'))
      asked.push([sort, order, page].join(' '))
    return asked
  }
  await expect.poll(hear).toEqual(['retail_price asc 1', 'retail_price desc 1', 'add_time desc 1'])
})
