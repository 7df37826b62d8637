import { expect, LIN, SONG, test, type App } from './fixtures'
import { findLayoutFaults } from './layoutChecks'
import { expectPath, signInByPassword } from './steps'

const home = '/pages/first/first'
const search = '/pages/search/search?tradingType=0'
const cultural = '/culCreation/pages/search/search?tradingType=3'
const teacups = '/culCreation/pages/currentType/currentType?pid=3106&childsid=3107'

/** A lot on which both have bid. */
const BANGLE = 10011

const cards = (app: App) => app.screen().locator('.card')
const field = (app: App) => app.screen().locator('input')

/** The page puts the keyboard up by itself, and whatever was found goes with it. */
async function openSearch(app: App, path: string) {
  await app.open(path)
  await expect(field(app)).toBeFocused()
}

async function searchFor(app: App, keyword: string) {
  await field(app).fill(keyword)
  await field(app).press('Enter')
}

test('from the home tab by a banner and its strip to the goods', async ({ app }) => {
  await app.open(home)
  await app.screen().locator('.promotion').nth(1).waitFor()
  // the last slide of the carousel leads to a channel
  await app.screen().locator('uni-swiper-item').nth(3).dispatchEvent('click')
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

test('an entry card opens its mall and tells it which one it is', async ({ app }) => {
  await app.open(home)
  await expect(app.screen().locator('.mall')).toHaveCount(2)
  const stored = (key: string) => app.page.evaluate((key) => localStorage.getItem(key), key)
  expect(await stored('navType')).toContain('4')
  expect(Object.keys(JSON.parse((await stored('navLists'))!).data)).toHaveLength(5)
  await app.screen().getByText('文化艺术藏品').tap()
  // phones keep the kind of a value beside it
  await expect.poll(() => stored('navType')).toMatch(/^0$|:0}$/)
})

test('words are suggested, searched, remembered and forgotten', async ({ app }) => {
  await openSearch(app, search)
  await expect(app.screen()).toContainText('热门搜索')
  await field(app).fill('梅瓶')
  const help = app.screen().locator('.help').last()
  const word = await help.innerText()
  await help.tap()
  await expect(field(app)).toHaveValue(word)
  await expect(cards(app).first()).toContainText(word)

  await searchFor(app, '没有这样的东西')
  await expect(app.screen()).toContainText('您搜索的商品暂不存在')
  await app.screen().getByText('取消').tap()
  await expectPath(app, home)

  await openSearch(app, search)
  await expect(app.screen().locator('.word').first()).toHaveText('没有这样的东西')
  expect(await findLayoutFaults(app.page)).toEqual([])
  await app.screen().getByText(word, { exact: true }).tap()
  await expect(cards(app).first()).toContainText(word)
  await app.screen().locator('.field .sign').last().tap()
  await app.screen().locator('.heading .sign').tap()
  await expect(app.screen()).not.toContainText('历史记录')
  await app.page.reload()
  await expect(app.screen()).toContainText('热门搜索')
  await expect(app.screen()).not.toContainText('历史记录')
})

test('the digital search suggests what it finds', async ({ app }) => {
  await app.open('/pages/search/search?tradingType=0&type=sz')
  const word = app.screen().locator('.word').first()
  const name = (await word.textContent())!.trim()
  await word.tap()
  await expect(app.screen().locator('.work').first()).toContainText(name)
})

test('the reply to an older search does not cover the newer one', async ({ app, sandbox }) => {
  await openSearch(app, search)
  await expect(app.screen()).toContainText('热门搜索')
  await sandbox.control('disturb', { endpoint: 'goods/list', delay: 1000 })
  await searchFor(app, '青花')
  await searchFor(app, '圈椅')
  await expect(cards(app).first()).toContainText('圈椅')
  await app.page.waitForTimeout(1200)
  await expect(cards(app).filter({ hasText: '青花' })).toHaveCount(0)
})

test('a list goes on at the bottom, and again after a page that was lost', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await sandbox.control('bulk', { channelId: 200101448, rows: 25 })
  await app.open('/pages/category/category?id=200101448&type=1&platform=0')
  await expect(cards(app)).toHaveCount(10)
  await sandbox.control('disturb', { endpoint: 'goods/list', status: 500 })
  const toBottom = () => app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
  await toBottom()
  await app.screen().getByText('加载失败，点击重试').tap()
  await expect(cards(app)).toHaveCount(20)
  const names = await cards(app).locator('.name').allTextContents()
  expect(new Set(names).size).toBe(20)
  await expect(app.page.locator('uni-toast')).toBeHidden()

  // where there is nothing to scroll, a tap does it
  await app.page.evaluate(() => scrollTo(0, 0))
  await app.page.setViewportSize({ width: 375, height: 6000 })
  await app.screen().getByText('点击加载更多').tap()
  await expect(cards(app).nth(20)).toBeVisible()
})

for (const damage of [{ errno: 502 }, { drop: true }, { html: true }]) {
  test(`a server with ${JSON.stringify(damage)} leaves a way on`, async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await app.open(teacups)
    await expect(cards(app).first()).toContainText('￥')
    await sandbox.control('disturb', { ...damage, times: 1e9 })
    await app.screen().getByText('茶席').tap()
    await expect(app.screen()).toContainText('重新加载')
    await sandbox.control('calm')
    await app.screen().getByText('重新加载').tap()
    await expect(cards(app).first()).toContainText('￥')

    await sandbox.control('disturb', { ...damage, times: 1e9 })
    await app.open(home)
    await app.screen().getByText('数字艺术藏品').waitFor()
    await openSearch(app, search)
    await searchFor(app, '青花')
    await app.screen().getByText('取消').tap()
    await expectPath(app, home)
  })
}

test('a category is sorted by price and filtered by how it is sold', async ({ app, sandbox }) => {
  await app.open(teacups)
  await expect(cards(app).first()).toContainText('￥')
  // a choice that is not confirmed is forgotten
  await app.screen().getByText('类别筛选').tap()
  await app.screen().getByText('拍卖', { exact: true }).tap()
  await app.screen().getByText('类别筛选').tap()
  await app.screen().getByText('类别筛选').tap()
  await expect(app.screen().locator('.chosen')).toHaveText('全部')
  await app.screen().getByText('定价', { exact: true }).tap()
  await sandbox.control('calls')
  await app.screen().getByText('确定').tap()
  await app.screen().getByText('价格排序').tap()
  await app.screen().getByText('价格排序').tap()
  const asked = async () =>
    (await sandbox.control<{ input: Record<string, string> }[]>('calls')).map(
      ({ input: { saleType, sort, order } }) => `${saleType} ${sort} ${order}`,
    )
  await expect(cards(app).first()).toContainText('￥')
  expect(await asked()).toEqual(['0 add_time desc', '0 retail_price asc', '0 retail_price desc'])
})

test('an artist found by name is followed and given up again', async ({ app }) => {
  await app.signIn()
  await app.open(`${cultural}&type=1`)
  await searchFor(app, '温')
  const artist = app.screen().locator('.artist', { hasText: '温如寂' })
  await artist.getByText('关注').tap()
  await expect(artist).toContainText('已关注')
  await app.screen().getByText('作品').tap()
  await app.screen().getByText('艺术家', { exact: true }).tap()
  await artist.getByText('已关注').tap()
  await expect(artist).not.toContainText('已关注')
})

test('an outbid bidder hears of it on the home tab, once for each bid, and gets to the lot', async ({
  app,
  sandbox,
}) => {
  const seen: string[] = []
  app.page.on('websocket', (socket) =>
    socket.on(
      'framesent',
      ({ payload }) => void (String(payload).includes('"type":12') && seen.push(String(payload))),
    ),
  )
  await sandbox.control('lot', { id: BANGLE, deposit: 0 })
  await app.signIn(LIN)
  await app.open(home)
  const mask = app.screen().locator('.overlay', { hasText: '出价被超越' })
  const isOutbid = async () => {
    for (const mobile of [LIN, SONG]) await sandbox.control('bid', { id: BANGLE, mobile })
  }
  await app.screen().locator('.promotion').first().waitFor()
  await expect(mask).toBeHidden()
  // a second show listens no second time
  await app.page.locator('.uni-tabbar__item', { hasText: '购物车' }).tap()
  await app.page.locator('.uni-tabbar__item', { hasText: '首页' }).tap()
  await isOutbid()
  await expect(mask).toContainText('黄玉手镯')
  const price = await mask.locator('.price').textContent()
  await mask.getByText('稍后再说').tap()
  await expect(mask).toBeHidden()
  await isOutbid()
  await expect(mask.locator('.price')).not.toHaveText(price!)
  expect(seen).toEqual(Array(2).fill('{"type":12,"data":1}'))
  await mask.getByText('去出价').tap()
  await expect(app.page).toHaveURL(new RegExp(`auction\\?id=${BANGLE}`))

  // it has been heeded
  await app.page.goBack()
  await expect(app.screen()).toContainText('Velmora')
  await expect(mask).toBeHidden()
})

test('a won lot goes before a lost lead', async ({ app }) => {
  await app.open('/pages/auth/login/login')
  await signInByPassword(app, LIN)
  await expectPath(app, home)
  await app.screen().getByText('竞拍成功').waitFor()
  await expect(app.screen().getByText('出价被超越')).toBeHidden()
  await app.screen().getByText('稍后再说').tap()
  await app.screen().getByText('出价被超越').waitFor()
  await app.screen().getByText('稍后再说').tap()
  await app.page.reload()
  await app.screen().locator('.promotion').first().waitFor()
  await expect(app.screen().locator('.overlay')).toHaveCount(0)
})
