import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import { getExampleUrl } from './pageUrls'
import { expectPath, requestAs, takeRequests, toast } from './steps'

const mallHomePages = [
  '/pages/first/first',
  '/ancientArt/pages/index/index',
  '/culCreation/pages/index/index',
  '/modernArt/pages/index/index',
  '/zefDANFT/pages/zefDA-NFT/zefDA-NFT',
]

const blockChainFolder = '/blockChain/pages/blockChain'

const otherPagesWithBanners = [
  '/pages/live/live',
  '/pages/carefullyChosen/carefullyChosen',
  '/pages/buyTogether/buyTogetherList/buyTogetherList',
  '/ancientArt/pages/live/live',
  '/ancientArt/pages/topic/topic',
  '/ancientArt/pages/aucOffline/aucOffline',
  '/ancientArt/pages/otherModule/otherModule',
  '/ancientArt/pages/twiceLevelShop/twiceLevelShop',
  '/ancientArt/pages/twiceLevelShop1/twiceLevelShop',
  '/culCreation/pages/aucProgame/aucProgame',
  '/culCreation/pages/brand/brand',
  '/modernArt/pages/topic/topic',
  '/modernArt/pages/brand/brand',
  '/modernArt/pages/hotGoods/hotGoods',
  '/modernArt/pages/newGoods/newGoods',
  '/modernArt/pages/pickUpTheLeak/pickUpTheLeak',
  '/pointsRedemption/pages/pointsMall/pointsMall',
  '/pointsRedemption/pages/pointsList/pointsList',
  '/navModule/pages/memberZone/memberZoneindex/memberZoneindex',
  `${blockChainFolder}ZhuBao/blockChainZhuBao`,
  `${blockChainFolder}Jdpg/blockChainJdpgIndex/blockChainJdpgIndex`,
  `${blockChainFolder}Cyjl/cyjlindex/cyjlindex`,
  `${blockChainFolder}Cyjl/cyjlMessage/cyjlMessage`,
  `${blockChainFolder}Cyjl/cyjlSpecial/cyjlSpecial`,
  `${blockChainFolder}Cyjl/cyjlActivities/cyjlActivities`,
  `${blockChainFolder}Cyjl/cyjlRecommendation/cyjlRecommendation`,
  `${blockChainFolder}Gy/blockChainGyindex/blockChainGyindex`,
  `${blockChainFolder}Hyxw/blockChainHyxw`,
  `${blockChainFolder}ArtCenter/artCenterIndex/artCenterIndex`,
  `${blockChainFolder}MusicFestival/MusicFestivalIndex/MusicFestivalIndex`,
  `${blockChainFolder}Qklsy/qklsyIndex/qklsyIndex`,
  `${blockChainFolder}Qqzy/qqzyIndex/qqzyIndex`,
  `${blockChainFolder}Pttz/pttzIndex/pttzIndex`,
  `${blockChainFolder}Cjtz/cjtzIndex/cjtzIndex`,
]

/**
 * Returns the name of the auction if the open page shows one. Otherwise, returns the title of the page and the names of
 * the selected categories and tabs.
 */
async function readPageNames(app: App, sandbox: Sandbox) {
  const auctionId = /(?:topicSence|culCreationAuction)\?id=(\d+)/.exec(app.page.url())?.[1]
  if (auctionId) {
    // `iteam` is the auction, misspelled by the server
    const { iteam: auction } = await requestAs(sandbox, LIN, `take/detail?id=${auctionId}`)
    return [auction!.takeName]
  }
  const selectedTabs = app.screen().locator('.entry.active, [role=tab][aria-selected=true]')
  return [await app.page.title(), ...(await selectedTabs.filter({ visible: true }).allInnerTexts())]
}

/**
 * Whether a label has at least two consecutive characters in common with one of the names. For example, the banner
 * "松风满壁 · 明清书画小集" opens the list "书画".
 */
const matchesAnyName = (label: string, names: string[]) =>
  names.some((name) => [...name.matchAll(/(?=(\p{L}{2}))/gu)].some(([, word]) => label.includes(word)))

/**
 * Taps each element of the open page that matches the selector, and reports those that open a page with a different
 * name.
 */
async function findWrongLinks(app: App, sandbox: Sandbox, path: string, selector: string, labels: string[]) {
  const urlBeforeTap = app.page.url()
  const pages = app.page.locator('uni-page')
  const problems: string[] = []
  for (const [index, label] of labels.entries()) {
    // the toast of the previous tap must not be taken for the result of this one
    await expect(toast(app)).toBeHidden()
    const pageCount = await pages.count()
    await app.screen().locator(selector).nth(index).dispatchEvent('click')
    let openedPageNames: string[] = []
    const hasOpenedMatchingPage = async () =>
      (app.page.url() !== urlBeforeTap &&
        matchesAnyName(label, (openedPageNames = await readPageNames(app, sandbox)))) ||
      (await toast(app).filter({ hasText: '敬请期待' }).isVisible())
    await expect
      .poll(hasOpenedMatchingPage, { timeout: 5000 })
      .toBe(true)
      .catch(() =>
        problems.push(
          `${label} opens ${openedPageNames.join() || 'nothing'} ${app.page.url().split('#')[1]}`,
        ),
      )
    if (app.page.url() === urlBeforeTap) continue
    // go back if possible, which is much faster than opening the start page again
    if (await app.page.evaluate(() => history.state?.__type__ === 'navigateTo')) {
      await app.page.goBack()
      await expect(pages).toHaveCount(pageCount)
    } else await app.goTo(getExampleUrl(path, 0))
  }
  return problems
}

const BANNER_SELECTOR = '.carousel uni-swiper-item, uni-image.promotion'

for (const path of [...mallHomePages, ...otherPagesWithBanners]) {
  test(
    `each banner on ${path} opens the page that matches its name`,
    { tag: '@browser-only' },
    async ({ app, sandbox }) => {
      await app.signIn()
      await app.open(getExampleUrl(path, 0))
      const images = app.screen().locator(BANNER_SELECTOR).locator('img')
      await expect(images.first()).toBeAttached()
      await app.page.waitForLoadState('networkidle')
      // the page does not show the names of its banners, so get them from the server by repeating the page's requests
      const queries = await takeRequests(sandbox, 'ad/list')
      const banners = await Promise.all(
        queries.map((query) => requestAs(sandbox, LIN, `ad/list?${new URLSearchParams(query as never)}`)),
      )
      const imageUrls = await images.evaluateAll((imageElements) =>
        imageElements.map((image) => (image as HTMLImageElement).src),
      )
      const labels = imageUrls.map(
        (imageUrl) => banners.flat().find(({ url }) => imageUrl.split('?')[0] === url)?.name ?? imageUrl,
      )
      expect(await findWrongLinks(app, sandbox, path, BANNER_SELECTOR, labels)).toEqual([])
    },
  )
}

/** Names of the pages whose tile has a different label. */
const pageNameByLabel: Record<string, string> = { 文化艺术藏品: '古代艺术藏品' }

const TILE_SELECTOR = '.malls .mall, .tile, .cell, .auction, .module, .channel'

for (const path of [...mallHomePages.slice(0, 4), '/ancientArt/pages/otherModule/otherModule']) {
  test(
    `each tile on ${path} opens the page that matches its label`,
    { tag: '@browser-only' },
    async ({ app, sandbox }) => {
      test.slow()
      await app.signIn()
      await app.open(path)
      await app.page.waitForLoadState('networkidle')
      const labels = await app.screen().locator(TILE_SELECTOR).allInnerTexts()
      const expectedNames = labels.map((label) => pageNameByLabel[label] ?? label)
      expect(await findWrongLinks(app, sandbox, path, TILE_SELECTOR, expectedNames)).toEqual([])
    },
  )
}

test('a lot links to the products of its brand if the mall has brand pages', async ({ app }) => {
  await app.open('/modernArt/pages/auction/auction?id=10107')
  const brandSection = app.screen().locator('.owner')
  const brandName = await brandSection.locator('.name').innerText()
  await brandSection.getByText('查看更多').tap()
  await expectPath(app, '/modernArt/pages/brand/brand')
  await expect(app.screen().locator('.intro .name')).toHaveText(brandName)
  await expect(app.screen().locator('.card').first()).toBeVisible()

  await app.open('/pages/auction/auction?id=10182')
  // the main mall shows only the name, without a link
  await expect(brandSection).toHaveText('铸史堂')
})
