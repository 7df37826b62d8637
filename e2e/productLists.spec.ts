import { expect, SONG, test, type App, type Sandbox } from './fixtures'
import { expectPath, requestAs, takeRequests, tap, toast, withSlowAnimations } from './steps'

interface ProductRow {
  name: string
  sold: boolean
  /** 0 for a fixed price, 1 for an auction; higher values are other ways to sell. */
  saleType: number
}

const cards = (app: App) => app.screen().locator('.card .name, .work .title')
const readVisibleNames = async (app: App) => (await cards(app).allTextContents()).sort()

/** Fetches the names of all products that match the latest filter, for as many pages as the app has requested. */
async function fetchExpectedNames(
  sandbox: Sandbox,
  requests: Record<string, unknown>[],
  isListed: (row: ProductRow) => boolean,
) {
  // each change of the filter requests the first page
  const latestFilterRequestIndex = requests.map(({ page }) => Number(page)).lastIndexOf(1)
  const productsByPage = await Promise.all(
    requests.slice(latestFilterRequestIndex).map(async (query) => {
      const { goodsList } = await requestAs(
        sandbox,
        SONG,
        `goods/list?${new URLSearchParams(query as Record<string, string>)}`,
      )
      return goodsList
    }),
  )
  return productsByPage
    .flat()
    .filter(isListed)
    .map(({ name }) => name)
    .sort()
}

const isAnyProduct = () => true
const isUnsold = ({ sold }: ProductRow) => !sold
const isFixedPriceOrLot = ({ saleType }: ProductRow) => saleType < 2

/**
 * Product lists, and the filters that the test taps there, each before the reply to the previous tap has arrived.
 */
const listsToFilter: [
  listName: string,
  path: string,
  taps: string[],
  isListed: (row: ProductRow) => boolean,
][] = [
  [
    'flash sales',
    '/modernArt/pages/pickUpTheLeak/pickUpTheLeak?id=200101703',
    ['版画专场', '今日秒杀', '版画专场'],
    (row) => isUnsold(row) && isFixedPriceOrLot(row),
  ],
  [
    'fixed-price products',
    '/modernArt/pages/hotGoods/hotGoods?id=200101702',
    ['价格排序', '价格排序'],
    isUnsold,
  ],
  [
    'ancient artworks',
    '/ancientArt/pages/twiceLevelShop/twiceLevelShop?id=2101&navName=瓷器',
    ['瓶尊', '日用瓷', '瓶尊'],
    isAnyProduct,
  ],
  [
    'products of a category',
    '/pages/categorySecond/categorySecond?id=2101&platform=0',
    ['书画', '玉器', '铜器'],
    isAnyProduct,
  ],
  ['products of a brand', '/modernArt/pages/brand/brand', ['一版工坊', '回廊空间', '一版工坊'], isUnsold],
  [
    'artworks by famous artists',
    '/pages/carefullyChosen/carefullyChosen',
    ['顾青崖', '名人推荐', '名家名作'],
    isAnyProduct,
  ],
  [
    'new products',
    '/culCreation/pages/newProduct/newProduct?id=200101603',
    ['价格排序', '价格排序', '价格排序'],
    isFixedPriceOrLot,
  ],
  [
    'artworks by one artist',
    '/culCreation/pages/artistDetail/artistDetail?id=12',
    ['已售', '作品', '已售'],
    isFixedPriceOrLot,
  ],
]

for (const [listName, path, taps, isListed] of listsToFilter) {
  test(`after quick taps on several filters, applies only the last one: ${listName}`, async ({
    app,
    sandbox,
  }) => {
    await app.open(path)
    await expect(cards(app).first()).toBeVisible()
    await sandbox.control('takeRequests')
    for (const delay of [1500, 1000, 700])
      await sandbox.control('injectFault', { endpoint: 'goods/list', delay })
    for (const text of taps) await tap(app, text)
    await app.page.waitForTimeout(2000)
    const requests = (await takeRequests(sandbox, 'goods/list')).filter(({ page }) => page)
    await expect
      .poll(() => readVisibleNames(app))
      .toEqual(await fetchExpectedNames(sandbox, requests, isListed))

    await expect(cards(app)).not.toHaveCount(0)

    await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    await app.page.waitForTimeout(500)
    requests.push(...(await takeRequests(sandbox, 'goods/list')).filter(({ page }) => page))
    await expect
      .poll(() => readVisibleNames(app))
      .toEqual(await fetchExpectedNames(sandbox, requests, isListed))
  })
}

test('opens a product that the user taps right after sorting the list', async ({ app }) => {
  await app.open('/culCreation/pages/newProduct/newProduct?id=200101603')
  await expect(cards(app).first()).toBeVisible()
  await withSlowAnimations(app, async () => {
    await tap(app, '价格排序')
    await cards(app).nth(2).tap({ force: true })
    await expectPath(app, '/culCreation/pages/goodsDetail/goodsDetail')
  })
})

test('applies a category filter only after the user has confirmed the selection', async ({
  app,
  sandbox,
}) => {
  await app.open('/modernArt/pages/hotGoods/hotGoods?id=200101702')
  await expect(cards(app).first()).toBeVisible()
  await sandbox.control('takeRequests')
  const takeRequestedCategoryIds = async () =>
    (await takeRequests(sandbox, 'goods/list')).map(({ categoryId, parentCategoryId }) => [
      categoryId,
      parentCategoryId,
    ])
  const filterPanel = app.screen().locator('.below')
  // the second tap of a double tap must not close the panel again
  await withSlowAnimations(app, async () => {
    await tap(app, '全部分类')
    await expect(filterPanel).toBeVisible()
    await app.screen().getByText('全部分类').tap({ force: true })
    // the rest of the panel reacts at once
    await app.screen().getByText('油画', { exact: true }).tap({ force: true })
    await expect(app.screen().getByText('静物', { exact: true })).toBeVisible()
  })
  await tap(app, '风景')
  await tap(app, '静物')
  // A tap outside the filter panel closes it without applying the selection. The second tap of a double tap must not open
  // a product
  await withSlowAnimations(app, async () => {
    await app.page.touchscreen.tap(100, 700)
    await expect(filterPanel).toBeHidden()
    await app.page.touchscreen.tap(100, 700)
  })
  expect(await takeRequestedCategoryIds()).toEqual([])

  await tap(app, '全部分类')
  await expect(app.screen().locator('.chosen')).toHaveCount(0)
  await tap(app, '油画')
  await tap(app, '风景')
  await tap(app, '静物')
  await tap(app, '确定')
  await expect(cards(app).first()).toBeVisible()
  // the request contains the ids of the two selected categories and of their parent
  await expect.poll(async () => String((await takeRequestedCategoryIds())[0]).split(',')).toHaveLength(3)
  await tap(app, '全部分类')
  await expect(app.screen().locator('.chosen')).toHaveText(['风景', '静物'])
  await tap(app, '重置')
  await tap(app, '确定')
  // the list with the filter may have requested a second page before
  await expect
    .poll(async () => (await takeRequestedCategoryIds()).at(-1))
    .toEqual([undefined, expect.anything()])
})

test('rejects an artist filter without a selection, unless the user has just reset the filter', async ({
  app,
  sandbox,
}) => {
  await app.open('/pages/carefullyChosen/carefullyChosen')
  await expect(cards(app).first()).toBeVisible()
  await app.screen().locator('.bar .entry').first().tap()
  await tap(app, '确定')
  await expect(toast(app)).toContainText('请选择子分类筛选')
  await app.screen().locator('.option').first().tap()
  await sandbox.control('takeRequests')
  await tap(app, '确定')
  await expect(app.screen().locator('.option')).toHaveCount(0)
  await app.screen().locator('.bar .entry').first().tap()
  await expect(app.screen().locator('.chosen')).toHaveCount(1)
  await tap(app, '重置')
  await tap(app, '确定')
  await expect(cards(app).first()).toBeVisible()
  const requests = await takeRequests(sandbox, 'goods/list')
  expect(requests.map(({ categoryId }) => Boolean(categoryId))).toEqual([true, false])
})

test(
  'shows the first products after the user has scrolled down and chosen another filter',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.open('/pages/carefullyChosen/carefullyChosen?type=2&authorId=5')
    for (const loadedCount of [10, 20]) {
      await expect(cards(app)).toHaveCount(loadedCount)
      await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    }
    await app.screen().locator('.bar .entry').nth(1).tap()
    await app.screen().locator('.option').first().tap()
    await sandbox.control('injectFault', { endpoint: 'goods/list', delay: 300 })
    // The button ignores taps for a moment after it appears. Playwright would repeat the tap, and scroll the page each
    // time.
    await app.page.waitForTimeout(600)
    await tap(app, '确定')
    await expect(cards(app)).toHaveCount(0)
    await expect(cards(app)).not.toHaveCount(0)
    // browsers may restore the old scroll position shortly after the products have appeared
    await app.page.waitForTimeout(300)
    await expect(cards(app).first()).toBeInViewport()
  },
)

test('shows the first lots when the user has scrolled down and removes the filter on a small screen', async ({
  app,
}) => {
  await app.page.setViewportSize({ width: 320, height: 568 })
  await app.open('/culCreation/pages/aucProgame/aucProgame')
  await expect(cards(app).first()).toBeVisible()
  await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
  await tap(app, '全部')
  // browsers may scroll again shortly after the lots have appeared
  await app.page.waitForTimeout(1000)
  await expect(cards(app).first()).toBeInViewport()
})

test('follows an artist even if the displayed follow status is outdated', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await sandbox.control('injectFault', { endpoint: 'author/subscribe', status: 500, times: 3 })
  await app.open('/culCreation/pages/artistDetail/artistDetail?id=12&isFollow=false')
  const followButton = app.screen().locator('.follow')
  await expect(followButton).toHaveText('关注')
  await app.page.waitForTimeout(500)
  await followButton.tap()
  await expect(followButton).toHaveText('已关注')
  await app.open('/culCreation/pages/artist/artist')
  const followedArtists = app.screen().locator('.one')
  await expect(followedArtists).toHaveCount(2)
  await followedArtists.first().getByText('已关注').tap()
  await expect(followedArtists).toHaveCount(1)
  await app.screen().locator('.entry').first().locator('.work').first().tap()
  await expectPath(app, '/culCreation/pages/(goodsDetail/goodsDetail|aucsDetail/aucsDetail)')
})

test('invites guests to sign in when they scan the QR code of a brand', async ({ app }) => {
  await app.open('/modernArt/pages/brand/brand')
  const secondPageButton = app.screen().locator('.pager .one').nth(1)
  await secondPageButton.tap()
  await expect(secondPageButton).toHaveClass(/active/)
  await app.open('/modernArt/pages/brand/brand?scene=999-2')
  await expect(app.screen()).toContainText('邀请您登录')
  const storedInvitation = await app.page.evaluate(() => localStorage.getItem('channelUsers'))
  expect(storedInvitation).toContain('999')
})
