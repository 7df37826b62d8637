import { expect, test, type App, type Sandbox } from './fixtures'
import { expectPath, requestAs, takeRequests, tap, toast } from './steps'

interface Row {
  name: string
  sold: boolean
  saleType: number
}

const cards = (app: App) => app.screen().locator('.card .name, .work .title')
const namesOnScreen = async (app: App) => (await cards(app).allTextContents()).sort()

/** What the server answers to the last question for goods and to those for its further pages. */
async function answered(sandbox: Sandbox, asked: Record<string, unknown>[], isShown: (row: Row) => boolean) {
  const first = asked.map(({ page }) => Number(page)).lastIndexOf(1)
  const rows = await Promise.all(
    asked.slice(first).map(async (query) => {
      const { goodsList } = await requestAs<{ goodsList: Row[] }>(
        sandbox,
        '13800000002',
        `goods/list?${new URLSearchParams(query as Record<string, string>)}`,
      )
      return goodsList
    }),
  )
  return rows
    .flat()
    .filter(isShown)
    .map(({ name }) => name)
    .sort()
}

const all = () => true
const unsold = ({ sold }: Row) => !sold
const pricesAndLots = ({ saleType }: Row) => saleType < 2

/** By text or by selector, each tapped before the answer to the last one is there. */
const hurries: [name: string, path: string, taps: string[], isShown: (row: Row) => boolean][] = [
  [
    'bargains',
    '/modernArt/pages/pickUpTheLeak/pickUpTheLeak?id=200101703',
    ['版画专场', '今日秒杀', '版画专场'],
    (row) => unsold(row) && pricesAndLots(row),
  ],
  ['one price', '/modernArt/pages/hotGoods/hotGoods?id=200101702', ['价格排序', '价格排序'], unsold],
  [
    'a shop',
    '/ancientArt/pages/twiceLevelShop/twiceLevelShop?id=2101&navName=瓷器',
    ['瓶尊', '日用瓷', '瓶尊'],
    all,
  ],
  [
    'a shop of shops',
    '/pages/categorySecond/categorySecond?id=2101&platform=0',
    ['书画', '玉器', '铜器'],
    all,
  ],
  ['brands', '/modernArt/pages/brand/brand', ['一版工坊', '回廊空间', '一版工坊'], unsold],
  ['masters', '/pages/carefullyChosen/carefullyChosen', ['顾青崖', '名人推荐', '名家名作'], all],
  [
    'new works',
    '/culCreation/pages/newProduct/newProduct?id=200101603',
    ['价格排序', '价格排序', '价格排序'],
    pricesAndLots,
  ],
  [
    "an artist's works",
    '/culCreation/pages/artistDetail/artistDetail?id=12',
    ['已售', '作品', '已售'],
    pricesAndLots,
  ],
]

for (const [name, path, taps, isShown] of hurries) {
  test(`who hurries through ${name} sees the last choice alone, and all of it`, async ({ app, sandbox }) => {
    await app.open(path)
    await expect(cards(app).first()).toBeVisible()
    await sandbox.control('calls')
    for (const delay of [1500, 1000, 700]) await sandbox.control('disturb', { endpoint: 'goods/list', delay })
    for (const text of taps) await tap(app, text)
    await app.page.waitForTimeout(2000)
    const asked = (await takeRequests(sandbox, 'goods/list')).filter(({ page }) => page)
    await expect.poll(() => namesOnScreen(app)).toEqual(await answered(sandbox, asked, isShown))

    await expect(cards(app)).not.toHaveCount(0)

    await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    await app.page.waitForTimeout(500)
    asked.push(...(await takeRequests(sandbox, 'goods/list')).filter(({ page }) => page))
    await expect.poll(() => namesOnScreen(app)).toEqual(await answered(sandbox, asked, isShown))
  })
}

test('a filter counts when it is confirmed, and its pages go on with it', async ({ app, sandbox }) => {
  await app.open('/modernArt/pages/hotGoods/hotGoods?id=200101702')
  await expect(cards(app).first()).toBeVisible()
  await sandbox.control('calls')
  const asked = async () =>
    (await takeRequests(sandbox, 'goods/list')).map(({ categoryId, parentCategoryId }) => [
      categoryId,
      parentCategoryId,
    ])
  await tap(app, '全部分类')
  await tap(app, '油画')
  await tap(app, '风景')
  await tap(app, '静物')
  // beside the panel
  await app
    .screen()
    .locator('.below .mask')
    .tap({ position: { x: 20, y: 600 } })
  expect(await asked()).toEqual([])

  await tap(app, '全部分类')
  await expect(app.screen().locator('.chosen')).toHaveCount(0)
  await tap(app, '油画')
  await tap(app, '风景')
  await tap(app, '静物')
  await tap(app, '确定')
  await expect(cards(app).first()).toBeVisible()
  // both, and what they are part of
  await expect.poll(async () => String((await asked())[0]).split(',')).toHaveLength(3)
  await tap(app, '全部分类')
  await expect(app.screen().locator('.chosen')).toHaveText(['风景', '静物'])
  await tap(app, '重置')
  await tap(app, '确定')
  await expect.poll(asked).toEqual([[undefined, expect.anything()]])
})

test('a master’s filter asks for a choice, and gives all back after a reset', async ({ app, sandbox }) => {
  await app.open('/pages/carefullyChosen/carefullyChosen')
  await expect(cards(app).first()).toBeVisible()
  await app.screen().locator('.bar .entry').first().tap()
  await tap(app, '确定')
  await expect(toast(app)).toContainText('请选择子分类筛选')
  await app.screen().locator('.option').first().tap()
  await sandbox.control('calls')
  await tap(app, '确定')
  await expect(app.screen().locator('.option')).toHaveCount(0)
  await app.screen().locator('.bar .entry').first().tap()
  await expect(app.screen().locator('.chosen')).toHaveCount(1)
  await tap(app, '重置')
  await tap(app, '确定')
  const asked = async () =>
    (await takeRequests(sandbox, 'goods/list')).map(({ categoryId }) => Boolean(categoryId))
  await expect(cards(app).first()).toBeVisible()
  expect(await asked()).toEqual([true, false])
})

test('“关注” follows, also an artist whose mark on screen is out of date', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await sandbox.control('disturb', { endpoint: 'author/subscribe', status: 500 })
  await app.open('/culCreation/pages/artistDetail/artistDetail?id=12&isFollow=false')
  const button = app.screen().locator('.follow')
  await expect(button).toHaveText('关注')
  await app.page.waitForTimeout(500)
  await button.tap()
  await expect(button).toHaveText('已关注')
  await app.open('/culCreation/pages/artist/artist')
  const followed = app.screen().locator('.one')
  await expect(followed).toHaveCount(2)
  await followed.first().getByText('已关注').tap()
  await expect(followed).toHaveCount(1)
  await app.screen().locator('.entry').first().locator('.work').first().tap()
  await expectPath(app, '/culCreation/pages/(goodsDetail/goodsDetail|aucsDetail/aucsDetail)')
})

test('a brand’s code opens on the brand, with the card of who sent it', async ({ app }) => {
  await app.open('/modernArt/pages/brand/brand')
  const second = app.screen().locator('.pager .one').nth(1)
  await second.tap()
  await expect(second).toHaveClass(/active/)
  await app.open('/modernArt/pages/brand/brand?scene=999-2')
  await expect(app.screen()).toContainText('邀请您登录')
  const source = await app.page.evaluate(() => localStorage.getItem('channelUsers'))
  expect(source).toContain('999')
})
