import { expect, test, waitForNetworkIdle } from './fixtures'
import { expectPath, takeRequests, tap, withSlowAnimations } from './steps'

const auctionPage = '/pageCopy/pages/topicSence/topicSence'

test('lets users open running auctions from the auction list, but not ended ones', async ({ app }) => {
  await app.open('/ancientArt/pages/topic/topic')
  await tap(app, '线上拍卖预告')
  await tap(app, '冬季线上拍卖即将开槌')
  await expectPath(app, '/ancientArt/pages/articleDetail/articleDetail')
  // the server sends this text as escaped HTML, but the page must not show any tags
  await expect(app.screen()).toContainText('冬季线上拍卖各专场')
  await expect(app.screen()).not.toContainText('<p>')
  await app.page.goBack()

  await app
    .screen()
    .locator('.tab', { hasText: /^线上拍卖$/ })
    .tap()
  await expect(app.screen().locator('.entry.active')).toHaveText('拍场二')
  await tap(app, '拍场一')
  const auctionCards = app.screen().locator('.scene')
  await auctionCards.last().tap()
  await expectPath(app, '/ancientArt/pages/topic/topic')
  await auctionCards.first().tap()
  await expectPath(app, auctionPage)
})

test('shows the products of a section even if the server has renamed the section', async ({ app }) => {
  const productCards = app.screen().locator('.wall .card')
  await app.page.route('**/catalog/channel?**', async (route) => {
    const response = await route.fetch()
    const responseText = await response.text()
    await route.fulfill({ response, body: responseText.replace(/拍场二|一口价|拍品/g, '名家专场') })
  })
  await app.open('/ancientArt/pages/topic/topic?channelId=1')
  const sectionTabs = app.screen().locator('.entry')
  for (const index of [2, 1]) {
    await sectionTabs.nth(index).tap()
    await expect(productCards.first()).toBeVisible()
  }
  await app.open('/modernArt/pages/topic/topic?id=200101701')
  await tap(app, '拍场')
  await expect(app.screen().locator('.scene').first()).toBeVisible()
  await tap(app, '名家专场')
  await expect(productCards.first()).toBeVisible()
})

test('shows the first lots after the user has read the long auction rules', async ({ app }) => {
  await app.open('/ancientArt/pages/aucOffline/aucOffline')
  await app.screen().getByText('第五十条').scrollIntoViewIfNeeded()
  await tap(app, '拍品展示')
  await expect(app.screen().locator('.wall .card').first()).toBeInViewport()
})

for (const [page, path, tabName] of [
  ['auctions', '/modernArt/pages/topic/topic?id=200101701', '拍场'],
  ['flash sales', '/modernArt/pages/pickUpTheLeak/pickUpTheLeak?id=200101703', '版画专场'],
])
  test(`does not open a banner when the user taps a tab of the ${page} twice`, async ({ app }) => {
    await app.open(path)
    await waitForNetworkIdle(app.page)
    await app.page.evaluate(() => scrollTo(0, 400))
    const tab = app.screen().getByText(tabName, { exact: true })
    const { x, y } = (await tab.boundingBox())!
    const tapTab = () => app.page.touchscreen.tap(x + 20, y + 20)
    await withSlowAnimations(app, async () => {
      await tapTab()
      // the new list is short, so the tabs move down
      await expect.poll(async () => (await tab.boundingBox())!.y).toBeGreaterThan(y + 40)
      await tapTab()
    })
    await app.page.waitForTimeout(500)
    await expectPath(app, path.split('?')[0])
  })

test('ignores a late reply to the request for the previous price filter', async ({ app, sandbox }) => {
  const cards = app.screen().locator('.wall .card')
  await app.open('/culCreation/pages/aucProgame/aucProgame?navtype=1')
  await expect(cards.first()).toBeVisible()
  await tap(app, '价格')
  await tap(app, '500元以下')
  await sandbox.control('takeRequests')
  await sandbox.control('injectFault', { endpoint: 'goods/list', delay: 1500 })
  await tap(app, '确定')
  await tap(app, '价格')
  await tap(app, '500元以下')
  await tap(app, '50000元以上')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('敬请期待')
  await app.page.waitForTimeout(1600)
  await expect(cards).toHaveCount(0)
  const requestedPriceRanges = (await takeRequests(sandbox, 'goods/list')).map(({ min, max }) =>
    [min, max].map(Number),
  )
  expect(requestedPriceRanges).toEqual([
    [0, 500],
    [50000, 999999999999],
  ])
})

test('taps on the sort button order lots by rising price, by falling price and by date', async ({
  app,
  sandbox,
}) => {
  await app.open('/modernArt/pages/topic/topic?id=200101701')
  await expect(app.screen().locator('.wall .card').first()).toBeVisible()
  await sandbox.control('takeRequests')
  const sortButton = app.screen().getByText('价格排序')
  await app.page.evaluate(() => scrollTo(0, 400))
  const getButtonTop = async () => (await sortButton.boundingBox())!.y
  const initialTop = await getButtonTop()
  for (let taps = 1; taps <= 3; taps++) {
    await sortButton.tap()
    await expect(app.screen().locator('.wall .card').first()).toBeVisible()
    // otherwise, the next tap at the same place would open a banner
    expect(await getButtonTop()).toBe(initialTop)
  }
  const requests: string[] = []
  const collectRequests = async () => {
    for (const { sort, order, page } of await takeRequests(sandbox, 'goods/list'))
      // the scrolled list may also request its second page
      if (Number(page) === 1) requests.push(`${sort} ${order}`)
    return requests
  }
  await expect.poll(collectRequests).toEqual(['retail_price asc', 'retail_price desc', 'add_time desc'])
})

test(
  'the back button closes the category filter, not the page',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    test.skip(sandbox.phone !== 'os=Android', 'in browsers and on iPhones, going back leaves the page')
    await app.open('/modernArt/pages/topic/topic?id=200101701')
    await tap(app, '全部分类')
    const category = app.screen().getByText('油画', { exact: true })
    await expect(category).toBeVisible()
    await app.page.goBack()
    await expect(category).toBeHidden()
    await expectPath(app, '/modernArt/pages/topic/topic')
  },
)
