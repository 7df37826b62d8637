import { expect, test, type App } from './fixtures'
import { cashier, expectPath, takeRequests, tap } from './steps'

const modern = '/modernArt/pages/index/index'
const cultural = '/culCreation/pages/index/index'
const catalogue = '/culCreation/pages/goodsCatalog/goodsCatalog'

const cards = (app: App) => app.screen().locator('.wall .card')
const names = (app: App) => app.screen().locator('.wall .card .name').allTextContents()
/** A tab of the mall's bar. */
const tab = (app: App, text: string) => app.screen().locator('.tab', { hasText: text })

/** Into a mall by its banner on the home tab. */
async function enter(app: App, slide: number) {
  await app.open('/pages/first/first')
  await app.screen().locator('.promotion').nth(1).waitFor()
  await app.screen().locator('uni-swiper-item').nth(slide).dispatchEvent('click')
}

interface Walk {
  mall: string
  home: string
  enter(app: App): Promise<void>
  /** From the home to a list of pieces. */
  choose(app: App): Promise<void>
  list: string
  piece: string
  cart: string
}

const inTree = (first: string, cell: string) => async (app: App) => {
  await app.screen().locator('.first', { hasText: first }).tap()
  await app.screen().locator('.cell', { hasText: cell }).tap()
}

const walks: Walk[] = [
  {
    mall: 'ancient-art',
    home: '/ancientArt/pages/index/index',
    async enter(app) {
      await app.open('/pages/first/first')
      await app.screen().locator('.mall.ancient').tap()
    },
    async choose(app) {
      await app.screen().locator('.first', { hasText: '瓷器' }).tap()
      await tap(app, '日用瓷')
      await app.screen().locator('.cell', { hasText: '盘碟' }).tap()
    },
    list: '/pages/category/category',
    piece: '/pages/goods/goods',
    cart: '/ancientArt/pages/cart/cart',
  },
  {
    mall: 'cultural-creative',
    home: cultural,
    enter: (app) => enter(app, 2),
    choose: async () => undefined,
    list: catalogue,
    piece: '/culCreation/pages/goodsDetail/goodsDetail',
    cart: '/culCreation/pages/cart/cart',
  },
  {
    mall: 'modern-art',
    home: modern,
    enter: (app) => enter(app, 1),
    choose: inTree('雕塑', '案头雕塑'),
    list: '/modernArt/pages/category/category',
    piece: '/modernArt/pages/goods/goods',
    cart: '/modernArt/pages/cart/cart',
  },
]

for (const { mall, home, list, piece, cart, ...walk } of walks)
  test(`a buyer walks the ${mall} mall from the home tab to a paid order and back`, async ({ app }) => {
    test.setTimeout(90_000)
    await app.signIn()
    await walk.enter(app)
    await expectPath(app, home)
    await tab(app, '分类').tap()
    await walk.choose(app)
    await expectPath(app, list)
    const card = app
      .screen()
      .locator('.card', { hasText: '￥' })
      .filter({ hasNotText: /出价|拍卖中|预展中|已结束/ })
      .first()
    const name = (await card.locator('.name').textContent())!
    await card.tap()
    await expectPath(app, piece)
    await tap(app, '加入购物车')
    await tap(app, '确定')
    await app.page.goBack()
    await expectPath(app, list)
    if (list !== catalogue) await app.page.goBack()
    await tab(app, '购物车').tap()
    await expectPath(app, cart)
    await app.screen().locator('.swipe', { hasText: name }).getByRole('checkbox').tap()
    await tap(app, '结算')
    await expectPath(app, '/pages/checkout/checkout')
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await tap(app, '结算')
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')

    await walk.enter(app)
    await app.screen().locator('.bar .home').tap()
    await expectPath(app, '/pages/first/first')
  })

test('what is on screen stays where it is when the list goes on', async ({ app }) => {
  const places = () =>
    cards(app).evaluateAll((cards) =>
      cards.map((card) => [card.querySelector('.name')!.textContent, card.getBoundingClientRect().left]),
    )
  for (const page of [cultural, catalogue]) {
    await app.open(page)
    await expect(cards(app)).toHaveCount(10)
    const [left, right] = [true, false].map(
      (isLeft) => async () => (await places()).filter(([, place]) => Number(place) < 100 === isLeft),
    )
    const before = [await left(), await right()]
    await app.screen().getByText('点击加载更多').scrollIntoViewIfNeeded()
    await expect.poll(() => cards(app).count()).toBeGreaterThan(10)
    expect((await left()).slice(0, before[0].length)).toEqual(before[0])
    await expect.poll(async () => (await right()).slice(0, before[1].length)).toEqual(before[1])
  }
})

test('who has bought here sees no offers for newcomers', async ({ app }) => {
  await app.signIn()
  await app.open(`${modern}?navtype=2`)
  await expect(cards(app).first()).toContainText('￥', { timeout: 20_000 })
  await expect(app.screen().locator('.newcomers')).toHaveCount(0)
})

test('tabs changed faster than the server answers show the last one alone', async ({ app, sandbox }) => {
  await app.open(`${modern}?navtype=2`)
  await expect(app.screen().locator('.newcomers')).toContainText('新人专享优惠')
  await expect(cards(app).first()).toContainText('￥')
  const strip = app.screen().locator('.catalogue .strip')
  await sandbox.control('disturb', { endpoint: 'goods/list', delay: 1200, times: 2 })
  const former = await names(app)
  const outdated = app.screen().locator('.outdated')
  await strip.getByText('版画').tap()
  await expect(outdated).toHaveCount(1)
  expect(await names(app)).toEqual(former)
  await strip.getByText('油画').tap()
  await strip.getByText('雕塑').tap()
  await expect(outdated).toHaveCount(0)
  const shown = await names(app)
  expect(shown).not.toEqual(former)
  await app.page.waitForTimeout(1500)
  expect(await names(app)).toEqual(shown)
  await takeRequests(sandbox, 'goods/list')
  // the one that is open already asks nothing
  await strip.getByText('雕塑').tap()
  expect(await takeRequests(sandbox, 'goods/list')).toEqual([])
  // a refusal takes nothing away, and the next tap tries again
  await sandbox.control('disturb', { endpoint: 'goods/list', errno: 700 })
  await strip.getByText('水墨').tap()
  await expect(app.page.getByText('系统繁忙')).toBeVisible()
  expect(await names(app)).toEqual(shown)
  await strip.getByText('水墨').tap()
  await expect(outdated).toHaveCount(0)
  expect(await names(app)).not.toEqual(shown)
  // so does the foot of the page
  await sandbox.control('disturb', { endpoint: 'goods/list', errno: 700 })
  await strip.getByText('雕塑').tap()
  await expect(outdated).toHaveCount(1)
  await app.screen().getByText('加载失败，点击重试').scrollIntoViewIfNeeded()
  await expect(outdated).toHaveCount(0)
  expect(await names(app)).toEqual(shown)
})

test('choices of several groups fill one list, and a new category keeps them', async ({ app, sandbox }) => {
  await app.open(`${catalogue}?navtype=1`)
  await expect(cards(app).first()).toContainText('￥')
  await takeRequests(sandbox, 'goods/list')
  await tap(app, '动物')
  await tap(app, '卡通')
  await tap(app, '500元以下')
  await app.screen().locator('.category', { hasText: '潮流玩具' }).tap()
  const asked: Record<string, unknown>[] = []
  await expect
    .poll(async () => {
      asked.push(...(await takeRequests(sandbox, 'goods/list')).filter(({ categoryId }) => categoryId))
      return asked.length
    })
    .toBe(2)
  expect(asked).toMatchObject([
    { subject: '动物', min: '0', max: '500' },
    { subject: '卡通', min: '0', max: '500' },
  ])
  await expect(cards(app).first()).toContainText('手办')
  const shown = await names(app)
  expect(new Set(shown).size).toBe(shown.length)
})

test('who comes to a mall by an invitation finds its tabs', async ({ app }) => {
  await app.open(`${cultural}?recommand=recommend&recommandId=1`)
  await expect(app.screen().locator('.bar .tab')).toHaveText(['文创', '分类', '拍卖', '购物车', '我的'])
})

test('a guest who leaves the cultural-creative home is asked to sign in', async ({ app }) => {
  await enter(app, 2)
  await expectPath(app, cultural)
  await expect(cards(app).first()).toContainText('￥')
  await tab(app, '分类').tap()
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await expectPath(app, catalogue)
})

test('a single small promotion stands beside the large one, as high as it', async ({ app }) => {
  await app.page.route(/ad\/list.*BF2&/, (route) => route.fulfill({ json: { errno: 0, data: [] } }))
  await app.open(modern)
  const stages = app.screen().locator('.promotions .stage')
  await expect(stages).toHaveCount(2)
  const [large, small] = await stages.evaluateAll((all) => all.map((one) => one.getBoundingClientRect()))
  expect([small.top, small.height]).toEqual([large.top, large.height])
})
