import { expect, test, type App } from './fixtures'
import { paymentPage, expectPath, holdRequests, signInByPassword, takeRequests, tap } from './steps'

const modernHomePage = '/modernArt/pages/index/index'
const culturalHomePage = '/culCreation/pages/index/index'
const culturalCatalogPage = '/culCreation/pages/goodsCatalog/goodsCatalog'

const cards = (app: App) => app.screen().locator('.wall .card')
const readCardNames = (app: App) => app.screen().locator('.wall .card .name').allTextContents()
const mallTab = (app: App, text: string) => app.screen().locator('.tab', { hasText: text })

/** Opens a mall by its banner on the home tab. */
async function openMallByBanner(app: App, bannerIndex: number) {
  await app.open('/pages/first/first')
  await app.screen().locator('.promotion').nth(1).waitFor()
  await app.screen().locator('uni-swiper-item').nth(bannerIndex).dispatchEvent('click')
}

/** The steps from the home tab to a product of a mall, and the pages that they open. */
interface MallFlow {
  mall: string
  homePage: string
  openMall(app: App): Promise<void>
  /** Opens a list of products from the category tab. */
  openProductList(app: App): Promise<void>
  productListPage: string
  detailsPage: string
  cartPage: string
}

const openCategory = (mainCategory: string, subcategory: string) => async (app: App) => {
  await app.screen().locator('.first', { hasText: mainCategory }).tap()
  await app.screen().locator('.cell', { hasText: subcategory }).tap()
}

const mallFlows: MallFlow[] = [
  {
    mall: 'ancient-art',
    homePage: '/ancientArt/pages/index/index',
    async openMall(app) {
      await app.open('/pages/first/first')
      await app.screen().locator('.mall.ancient').tap()
    },
    async openProductList(app) {
      await app.screen().locator('.first', { hasText: '瓷器' }).tap()
      await tap(app, '日用瓷')
      await app.screen().locator('.cell', { hasText: '盘碟' }).tap()
    },
    productListPage: '/pages/category/category',
    detailsPage: '/pages/goods/goods',
    cartPage: '/ancientArt/pages/cart/cart',
  },
  {
    mall: 'cultural-creative',
    homePage: culturalHomePage,
    openMall: (app) => openMallByBanner(app, 2),
    openProductList: async () => undefined,
    productListPage: culturalCatalogPage,
    detailsPage: '/culCreation/pages/goodsDetail/goodsDetail',
    cartPage: '/culCreation/pages/cart/cart',
  },
  {
    mall: 'modern-art',
    homePage: modernHomePage,
    openMall: (app) => openMallByBanner(app, 1),
    openProductList: openCategory('雕塑', '案头雕塑'),
    productListPage: '/modernArt/pages/category/category',
    detailsPage: '/modernArt/pages/goods/goods',
    cartPage: '/modernArt/pages/cart/cart',
  },
]

for (const { mall, homePage, productListPage, detailsPage, cartPage, ...flow } of mallFlows)
  test(`lets a user buy a product in the ${mall} mall, starting from the home tab`, async ({ app }) => {
    test.setTimeout(90_000)
    await app.signIn()
    await flow.openMall(app)
    await expectPath(app, homePage)
    await mallTab(app, '分类').tap()
    await flow.openProductList(app)
    await expectPath(app, productListPage)
    const card = app
      .screen()
      .locator('.card', { hasText: '￥' })
      .filter({ hasNotText: /出价|拍卖中|预展中|已结束/, hasNot: app.page.locator('.stamp') })
      .first()
    const name = (await card.locator('.name').textContent())!
    await card.tap()
    await expectPath(app, detailsPage)
    await tap(app, '加入购物车')
    await tap(app, '确定')
    await app.page.goBack()
    await expectPath(app, productListPage)
    if (productListPage !== culturalCatalogPage) await app.page.goBack()
    await mallTab(app, '购物车').tap()
    await expectPath(app, cartPage)
    await app.screen().locator('.swipe', { hasText: name }).getByRole('checkbox').tap()
    await tap(app, '结算')
    await expectPath(app, '/pages/checkout/checkout')
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await tap(app, '结算')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')

    await flow.openMall(app)
    await app.screen().locator('.bar .home').tap()
    await expectPath(app, '/pages/first/first')
  })

test('keeps the visible products in place when more products are loaded', async ({ app }) => {
  const readCardPositions = () =>
    cards(app).evaluateAll((cards) =>
      cards.map((card) => [card.querySelector('.name')!.textContent, card.getBoundingClientRect().left]),
    )
  for (const page of [culturalHomePage, culturalCatalogPage]) {
    await app.open(page)
    await expect(cards(app)).toHaveCount(10)
    const [readLeftColumn, readRightColumn] = [true, false].map(
      (isLeft) => async () => (await readCardPositions()).filter(([, left]) => Number(left) < 100 === isLeft),
    )
    const initialColumns = [await readLeftColumn(), await readRightColumn()]
    await app.screen().getByText('点击加载更多').scrollIntoViewIfNeeded()
    await expect.poll(() => cards(app).count()).toBeGreaterThan(10)
    expect((await readLeftColumn()).slice(0, initialColumns[0].length)).toEqual(initialColumns[0])
    await expect
      .poll(async () => (await readRightColumn()).slice(0, initialColumns[1].length))
      .toEqual(initialColumns[1])
  }
})

test('keeps products in place while their pictures load', async ({ app }) => {
  await app.open('/pages/first/first')
  const releasePictures = await holdRequests(app, '**/art/**')
  await app.navigate(modernHomePage)
  const cardBelowOthers = cards(app).nth(2)
  await cardBelowOthers.waitFor()
  const positionWhileLoading = await cardBelowOthers.boundingBox()
  releasePictures()
  await expect(cardBelowOthers.locator('.picture img')).toHaveCount(1)
  expect(await cardBelowOthers.boundingBox()).toEqual(positionWhileLoading)
})

test('hides offers for new customers from users who have bought before', async ({ app }) => {
  await app.open(`${modernHomePage}?navtype=2`)
  await app.screen().locator('.newcomers').getByText('￥').first().tap()
  await tap(app, '立即购买')
  await signInByPassword(app)
  await expectPath(app, '/modernArt/pages/goods/goods')
  await app.page.goBack()
  await expect(cards(app).first()).toContainText('￥')
  await expect(app.screen().locator('.newcomers')).toHaveCount(0)

  await app.page.reload()
  await expect(cards(app).first()).toContainText('￥', { timeout: 20_000 })
  await expect(app.screen().locator('.newcomers')).toHaveCount(0)
})

test('shows only the products of the last tapped category', async ({ app, sandbox }) => {
  await app.open(`${modernHomePage}?navtype=2`)
  await expect(app.screen().locator('.newcomers')).toContainText('新人专享优惠')
  await expect(cards(app).first()).toContainText('￥')
  const categoryTabs = app.screen().locator('.catalogue .strip')
  await sandbox.control('injectFault', { endpoint: 'goods/list', delay: 1200, times: 2 })
  const previousNames = await readCardNames(app)
  const staleList = app.screen().locator('.outdated')
  await categoryTabs.getByText('版画').tap()
  await expect(staleList).toHaveCount(1)
  expect(await readCardNames(app)).toEqual(previousNames)
  await categoryTabs.getByText('油画').tap()
  await categoryTabs.getByText('雕塑').tap()
  await expect(staleList).toHaveCount(0)
  const sculptureNames = await readCardNames(app)
  expect(sculptureNames).not.toEqual(previousNames)
  await app.page.waitForTimeout(1500)
  expect(await readCardNames(app)).toEqual(sculptureNames)
  await takeRequests(sandbox, 'goods/list')
  // tapping the category that is already selected must send no request
  await categoryTabs.getByText('雕塑').tap()
  expect(await takeRequests(sandbox, 'goods/list')).toEqual([])
  // after a rejected request, the old products stay on screen, and the next tap on the category repeats the request
  await sandbox.control('injectFault', { endpoint: 'goods/list', errno: 700 })
  await categoryTabs.getByText('水墨').tap()
  await expect(app.page.getByText('系统繁忙')).toBeVisible()
  expect(await readCardNames(app)).toEqual(sculptureNames)
  await categoryTabs.getByText('水墨').tap()
  await expect(staleList).toHaveCount(0)
  expect(await readCardNames(app)).not.toEqual(sculptureNames)
  // scrolling to the error message at the end of the list must also repeat the request
  await sandbox.control('injectFault', { endpoint: 'goods/list', errno: 700 })
  await categoryTabs.getByText('雕塑').tap()
  await expect(staleList).toHaveCount(1)
  await app.screen().getByText('加载失败，点击重试').scrollIntoViewIfNeeded()
  await expect(staleList).toHaveCount(0)
  // the page is still scrolled to the end of the list, so the app may already have loaded more products
  expect((await readCardNames(app)).slice(0, sculptureNames.length)).toEqual(sculptureNames)
})

test('keeps the selected filters when another category is opened', async ({ app, sandbox }) => {
  await app.open(`${culturalCatalogPage}?navtype=1`)
  await expect(cards(app).first()).toContainText('￥')
  await takeRequests(sandbox, 'goods/list')
  await tap(app, '动物')
  await tap(app, '卡通')
  await tap(app, '500元以下')
  await app.screen().locator('.category', { hasText: '潮流玩具' }).tap()
  const requests: Record<string, unknown>[] = []
  await expect
    .poll(async () => {
      requests.push(...(await takeRequests(sandbox, 'goods/list')).filter(({ categoryId }) => categoryId))
      return requests.length
    })
    .toBe(2)
  expect(requests).toMatchObject([
    { subject: '动物', min: '0', max: '500' },
    { subject: '卡通', min: '0', max: '500' },
  ])
  await expect(cards(app).first()).toContainText('手办')
  const visibleNames = await readCardNames(app)
  expect(new Set(visibleNames).size).toBe(visibleNames.length)
})

test('shows the tab bar of a mall that was opened by an invitation link', async ({ app }) => {
  await app.open(`${culturalHomePage}?recommand=recommend&recommandId=1`)
  await expect(app.screen().locator('.bar .tab')).toHaveText(['文创', '分类', '拍卖', '购物车', '我的'])
})

test('asks guests to sign in when they open the category tab of the cultural-creative mall', async ({
  app,
}) => {
  await openMallByBanner(app, 2)
  await expectPath(app, culturalHomePage)
  await expect(cards(app).first()).toContainText('￥')
  await mallTab(app, '分类').tap()
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await expectPath(app, culturalCatalogPage)
})

test(
  'the back button opens the home tab after the user has switched tabs in a mall',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    test.skip(sandbox.phone !== 'os=Android', 'browsers have a history, and iPhones have no back button')
    await openMallByBanner(app, 1)
    await mallTab(app, '分类').tap()
    await expectPath(app, '/modernArt/pages/catalog/catalog')
    await app.page.goBack()
    await expectPath(app, '/pages/first/first')
  },
)

test('makes a single small promotion banner as high as the large banner next to it', async ({ app }) => {
  await app.page.route(/ad\/list.*BF2&/, (route) => route.fulfill({ json: { errno: 0, data: [] } }))
  await app.open(modernHomePage)
  const promotions = app.screen().locator('.promotions .stage')
  await expect(promotions).toHaveCount(2)
  const [large, small] = await promotions.evaluateAll((elements) =>
    elements.map((element) => element.getBoundingClientRect()),
  )
  expect([small.top, small.height]).toEqual([large.top, large.height])
})
