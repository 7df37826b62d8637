import { expect, LIN, SONG, test, waitForNetworkIdle, type App } from './fixtures'
import { findLayoutProblems } from './layoutChecks'
import { expectPath, modifyResponse, requestAs, signInByPassword, tap, tapTwice } from './steps'

const homePage = '/pages/first/first'
const searchPage = '/pages/search/search?tradingType=0'
const culturalSearchPage = '/culCreation/pages/search/search?tradingType=3'
const teacupCategoryPage = '/culCreation/pages/currentType/currentType?pid=3106&childsid=3107'

/** A lot on which both demo users have bid. */
const BANGLE_LOT_ID = 10011

const cards = (app: App) => app.screen().locator('.card')
const searchField = (app: App) => app.screen().locator('input')

/**
 * Opens a search page, and waits until the app has focused the input. If the input got the focus later, it would hide
 * the search results.
 */
async function openSearch(app: App, path: string) {
  await app.open(path)
  await expect(searchField(app)).toBeFocused()
}

async function searchFor(app: App, keyword: string) {
  await searchField(app).fill(keyword)
  await searchField(app).press('Enter')
}

test('a banner on the home tab opens a category, in which users can open products', async ({ app }) => {
  await app.open(homePage)
  await app.screen().locator('.promotion').nth(1).waitFor()
  const categoryBanner = app.screen().locator('uni-swiper-item').nth(3)
  await categoryBanner.dispatchEvent('click')
  await expectPath(app, '/pages/category/category')
  await expect(app.page.locator('.uni-page-head__title').last()).toHaveText('雅集')
  await expect(cards(app)).toHaveCount(10)

  await app.screen().locator('.strip').getByText('金石有声').tap()
  await expect(app.screen().locator('.strip .active')).toHaveText('金石有声')
  const card = cards(app).filter({ hasText: '￥' }).filter({ hasNotText: '出价' }).first()
  const name = await card.locator('.name').textContent()
  await card.tap()
  await expectPath(app, '/pages/goods/goods')
  await expect(app.screen()).toContainText(name!)
})

test('shows the banner of the chosen channel, and none for a channel without a banner', async ({ app }) => {
  await modifyResponse<{ brotherCategory: object[] }>(
    app,
    '**/goods/category?*',
    ({ brotherCategory }) => void brotherCategory.push({ id: 200101460, name: '珠宝专区' }),
  )
  await app.open('/pages/category/category?id=100101&platform=0&type=indexNav')
  const banner = app.screen().locator('.carousel img').first()
  await expect(banner).toHaveAttribute('src', /channel100101/)
  await tap(app, '茶席四时')
  await expect(banner).toHaveAttribute('src', /channel100103/)
  await tap(app, '珠宝专区')
  await expect(banner).toHaveCount(0)
  await expect(cards(app).first()).toBeVisible()
})

test('remembers which mall was opened from the home tab', async ({ app }) => {
  await app.open(homePage)
  await expect(app.screen().locator('.mall')).toHaveCount(2)
  const readStorage = (key: string) => app.page.evaluate((key) => localStorage.getItem(key), key)
  expect(await readStorage('navType')).toContain('4')
  expect(Object.keys(JSON.parse((await readStorage('navLists'))!).data)).toHaveLength(5)
  await app.screen().getByText('文化艺术藏品').tap()
  // the phone build stores a value together with its type
  await expect.poll(() => readStorage('navType')).toMatch(/^0$|:0}$/)
})

test('suggests search terms, and lists earlier searches until the user clears them', async ({ app }) => {
  await openSearch(app, searchPage)
  await expect(app.screen()).toContainText('热门搜索')
  await searchField(app).fill('梅瓶')
  const suggestion = app.screen().locator('.help').last()
  const suggestedTerm = await suggestion.innerText()
  await suggestion.tap()
  await expect(searchField(app)).toHaveValue(suggestedTerm)
  await expect(cards(app).first()).toContainText(suggestedTerm)

  await searchFor(app, '没有这样的东西')
  await expect(app.screen()).toContainText('您搜索的商品暂不存在')
  await app.screen().getByText('取消').tap()
  await expectPath(app, homePage)

  await openSearch(app, searchPage)
  await expect(app.screen().locator('.word').first()).toHaveText('没有这样的东西')
  expect(await findLayoutProblems(app.page)).toEqual([])
  await app.screen().getByText(suggestedTerm, { exact: true }).tap()
  await expect(cards(app).first()).toContainText(suggestedTerm)
  await app.screen().locator('.field .sign').last().tap()
  await app.screen().locator('.heading .sign').tap()
  await expect(app.screen()).not.toContainText('历史记录')
  await app.page.reload()
  await expect(app.screen()).toContainText('热门搜索')
  await expect(app.screen()).not.toContainText('历史记录')
})

test(
  'starts a search with Enter, but not while Enter only confirms the text of an input method',
  { tag: '@phone' },
  async ({ app }) => {
    await openSearch(app, searchPage)
    await searchField(app).fill('青花')
    // browsers send this event, which has no `key` or `code`, when they fill in a field automatically
    await searchField(app).evaluate((field) => field.dispatchEvent(new Event('keydown', { bubbles: true })))
    // the events of an iPhone, where the input method has already finished when the key is pressed
    await searchField(app).evaluate((field) => {
      for (const type of ['compositionstart', 'compositionend'])
        field.dispatchEvent(new CompositionEvent(type, { data: '青花', bubbles: true }))
      for (const [type, keyCode] of [
        ['keydown', 229],
        ['keyup', 13],
      ] as const)
        field.dispatchEvent(new KeyboardEvent(type, { key: 'Enter', keyCode, bubbles: true }))
    })
    await expect(searchField(app)).toBeFocused()
    await expect(cards(app)).toHaveCount(0)

    await searchField(app).press('Enter')
    await expect(cards(app).first()).toContainText('青花')
  },
)

test('finds a digital collectible with the suggested search term', async ({ app }) => {
  await app.open('/pages/search/search?tradingType=0&type=sz')
  const suggestedTerm = app.screen().locator('.word').first()
  const term = (await suggestedTerm.textContent())!.trim()
  await suggestedTerm.tap()
  await expect(app.screen().locator('.work').first()).toContainText(term)
})

test('ignores a late reply to the previous search', async ({ app, sandbox }) => {
  await openSearch(app, searchPage)
  await expect(app.screen()).toContainText('热门搜索')
  await sandbox.control('injectFault', { endpoint: 'goods/list', delay: 1000 })
  await searchFor(app, '青花')
  await searchFor(app, '圈椅')
  await expect(cards(app).first()).toContainText('圈椅')
  await app.page.waitForTimeout(1200)
  await expect(cards(app).filter({ hasText: '青花' })).toHaveCount(0)
})

test('loads more products when the user scrolls down, and offers a retry after an error', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await sandbox.control('addProducts', { channelId: 200101448, rows: 25 })
  await app.open('/pages/category/category?id=200101448&type=1&platform=0')
  await expect(cards(app)).toHaveCount(10)
  await sandbox.control('injectFault', { endpoint: 'goods/list', status: 500, times: 3 })
  const scrollToBottom = () => app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
  await scrollToBottom()
  await app.screen().getByText('加载失败，点击重试').tap()
  await expect(cards(app)).toHaveCount(20)
  const names = await cards(app).locator('.name').allTextContents()
  expect(new Set(names).size).toBe(20)
  await expect(app.page.locator('uni-toast')).toBeHidden()

  // a tap loads more products if the page is too short to scroll
  await app.page.evaluate(() => scrollTo(0, 0))
  await app.page.setViewportSize({ width: 375, height: 6000 })
  await tapTwice(app, app.screen().getByText('点击加载更多'), cards(app).nth(20))
  await app.page.waitForTimeout(500)
  await expectPath(app, '/pages/category/category')
})

for (const [failure, fault] of [
  ['a reply with an error code', { errno: 502 }],
  ['a dropped connection', { dropRequest: true }],
  ['a reply that contains HTML instead of data', { html: true }],
] as const) {
  test(`offers to reload a product list after ${failure}`, async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await app.open(teacupCategoryPage)
    await expect(cards(app).first()).toContainText('￥')
    await sandbox.control('injectFault', { ...fault, times: 1e9 })
    await app.screen().getByText('茶席').tap()
    await expect(app.screen()).toContainText('重新加载')
    await sandbox.control('clearFaults')
    await app.screen().getByText('重新加载').tap()
    await expect(cards(app).first()).toContainText('￥')

    await sandbox.control('injectFault', { ...fault, times: 1e9 })
    await app.open(homePage)
    await app.screen().getByText('数字艺术藏品').waitFor()
    await openSearch(app, searchPage)
    await searchFor(app, '青花')
    await app.screen().getByText('取消').tap()
    await expectPath(app, homePage)
  })
}

test('sorts a category by price, and filters it by sale type', async ({ app, sandbox }) => {
  await app.open(teacupCategoryPage)
  await expect(cards(app).first()).toContainText('￥')
  // the app must discard a filter selection that the user has not confirmed
  await app.screen().getByText('类别筛选').tap()
  await app.screen().getByText('拍卖', { exact: true }).tap()
  await app.screen().getByText('类别筛选').tap()
  await app.screen().getByText('类别筛选').tap()
  await expect(app.screen().locator('.chosen')).toHaveText('全部')
  await app.screen().getByText('定价', { exact: true }).tap()
  await sandbox.control('takeRequests')
  await app.screen().getByText('确定').tap()
  await app.screen().getByText('价格排序').tap()
  await app.screen().getByText('价格排序').tap()
  const takeQueries = async () =>
    (await sandbox.control<{ input: Record<string, string> }[]>('takeRequests')).map(
      ({ input: { saleType, sort, order } }) => `${saleType} ${sort} ${order}`,
    )
  await expect(cards(app).first()).toContainText('￥')
  expect(await takeQueries()).toEqual(['0 add_time desc', '0 retail_price asc', '0 retail_price desc'])
})

test('lets users follow, unfollow and open an artist in the search results', async ({ app }) => {
  await app.signIn()
  await app.open(`${culturalSearchPage}&type=1`)
  await searchFor(app, '温')
  const artist = app.screen().locator('.artist', { hasText: '温如寂' })
  await artist.getByText('关注').tap()
  await expect(artist).toContainText('已关注')
  await app.screen().getByText('作品').tap()
  await app.screen().getByText('艺术家', { exact: true }).tap()
  await artist.getByText('已关注').tap()
  await expect(artist).not.toContainText('已关注')
  await artist.getByText('温如寂').tap()
  await expectPath(app, '/culCreation/pages/artistDetail/artistDetail')
})

test('the home tab tells outbid users once about each higher bid, with a link to the lot', async ({
  app,
  sandbox,
}) => {
  const outbidAcknowledgements: string[] = []
  app.page.on('websocket', (socket) =>
    socket.on(
      'framesent',
      ({ payload }) =>
        void (String(payload).includes('"type":12') && outbidAcknowledgements.push(String(payload))),
    ),
  )
  await sandbox.control('updateLot', { id: BANGLE_LOT_ID, deposit: 0 })
  await app.signIn(LIN)
  await app.open(homePage)
  const outbidDialog = app.screen().locator('.overlay', { hasText: '出价被超越' })
  const outbidUser = async () => {
    for (const mobile of [LIN, SONG]) await sandbox.control('placeBid', { id: BANGLE_LOT_ID, mobile })
  }
  await app.screen().locator('.promotion').first().waitFor()
  await expect(outbidDialog).toBeHidden()
  // returning to the home tab must not subscribe to the messages about higher bids a second time, and they must appear
  // even if the update of earlier ones has failed
  await app.page.locator('.uni-tabbar__item', { hasText: '购物车' }).tap()
  await sandbox.control('injectFault', { endpoint: 'home/index', errno: 900 })
  const failedUpdate = app.page.waitForResponse('**/home/index**')
  await app.page.locator('.uni-tabbar__item', { hasText: '首页' }).tap()
  await failedUpdate
  await outbidUser()
  await expect(outbidDialog).toContainText('黄玉手镯')
  // the user has not opened the lot, so the dialog must not add it to the browsing history
  const { footprintList } = await requestAs(sandbox, LIN, 'footprint/list?page=1&size=99')
  expect(footprintList.map(({ name }) => name)).not.toContain('黄玉手镯')
  const previousPrice = await outbidDialog.locator('.price').textContent()
  await outbidDialog.getByText('稍后再说').tap()
  await expect(outbidDialog).toBeHidden()
  await outbidUser()
  await expect(outbidDialog.locator('.price')).not.toHaveText(previousPrice!)
  expect(outbidAcknowledgements).toEqual(Array(2).fill('{"type":12,"data":1}'))
  await outbidDialog.getByText('去出价').tap()
  await expect(app.page).toHaveURL(new RegExp(`auction\\?id=${BANGLE_LOT_ID}`))

  // the dialog must not appear again after the user has opened the lot
  await app.page.goBack()
  await expect(app.screen()).toContainText('Velmora')
  await expect(outbidDialog).toBeHidden()
})

test('the home tab tells users about a higher bid even if an older reply arrives after it', async ({
  app,
  sandbox,
}) => {
  await sandbox.control('updateLot', { id: BANGLE_LOT_ID, deposit: 0 })
  await app.signIn(LIN)
  await app.open(homePage)
  await app.screen().locator('.promotion').first().waitFor()
  await app.page.locator('.uni-tabbar__item', { hasText: '购物车' }).tap()
  await sandbox.control('placeBid', { id: BANGLE_LOT_ID, mobile: LIN })
  const outbidDialog = app.screen().locator('.overlay', { hasText: '出价被超越' })
  const olderReply = new Promise((resolve) =>
    app.page.route(
      '**/home/index?*',
      async (route) => {
        const response = await route.fetch()
        await sandbox.control('placeBid', { id: BANGLE_LOT_ID, mobile: SONG })
        await outbidDialog.waitFor()
        resolve(route.fulfill({ response }))
      },
      { times: 1 },
    ),
  )
  await app.page.locator('.uni-tabbar__item', { hasText: '首页' }).tap()
  await olderReply
  // let the app handle the reply
  await app.page.waitForTimeout(500)
  await expect(outbidDialog).toContainText('黄玉手镯')
})

test('the home tab tells users about a higher bid that was placed while they were offline', async ({
  app,
  sandbox,
}) => {
  await sandbox.control('updateLot', { id: BANGLE_LOT_ID, deposit: 0 })
  await sandbox.control('placeBid', { id: BANGLE_LOT_ID, mobile: LIN })
  await app.signIn(LIN)
  await app.open(homePage)
  await app.screen().locator('.promotion').first().waitFor()
  await waitForNetworkIdle(app.page)
  await app.page.context().setOffline(true)
  await sandbox.control('dropSockets')
  await sandbox.control('placeBid', { id: BANGLE_LOT_ID, mobile: SONG })
  await app.page.context().setOffline(false)
  await expect(app.screen().locator('.overlay', { hasText: '出价被超越' })).toContainText('黄玉手镯')
})

test('shows the dialog about a won lot before the dialog about a higher bid', async ({ app }) => {
  await app.open('/pages/auth/login/login')
  await signInByPassword(app, LIN)
  await expectPath(app, homePage)
  await app.screen().getByText('竞拍成功').waitFor()
  await expect(app.screen().getByText('出价被超越')).toBeHidden()
  await app.screen().getByText('稍后再说').tap()
  await app.screen().getByText('出价被超越').waitFor()
  await app.screen().getByText('稍后再说').tap()
  await app.page.reload()
  await app.screen().locator('.promotion').first().waitFor()
  await expect(app.screen().locator('.overlay')).toHaveCount(0)
})
