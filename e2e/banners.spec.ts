import type { AuctionSummary } from '../src/domain/auction/records'
import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import { exampleUrl } from './pageUrls'
import { expectPath, requestAs, takeRequests, toast } from './steps'

const homes = [
  '/pages/first/first',
  '/ancientArt/pages/index/index',
  '/culCreation/pages/index/index',
  '/modernArt/pages/index/index',
  '/zefDANFT/pages/zefDA-NFT/zefDA-NFT',
]

const chain = '/blockChain/pages/blockChain'

/** Pages with banners that are no homes. */
const others = [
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
  `${chain}ZhuBao/blockChainZhuBao`,
  `${chain}Jdpg/blockChainJdpgIndex/blockChainJdpgIndex`,
  `${chain}Cyjl/cyjlindex/cyjlindex`,
  `${chain}Cyjl/cyjlMessage/cyjlMessage`,
  `${chain}Cyjl/cyjlSpecial/cyjlSpecial`,
  `${chain}Cyjl/cyjlActivities/cyjlActivities`,
  `${chain}Cyjl/cyjlRecommendation/cyjlRecommendation`,
  `${chain}Gy/blockChainGyindex/blockChainGyindex`,
  `${chain}Hyxw/blockChainHyxw`,
  `${chain}ArtCenter/artCenterIndex/artCenterIndex`,
  `${chain}MusicFestival/MusicFestivalIndex/MusicFestivalIndex`,
  `${chain}Qklsy/qklsyIndex/qklsyIndex`,
  `${chain}Qqzy/qqzyIndex/qqzyIndex`,
  `${chain}Pttz/pttzIndex/pttzIndex`,
  `${chain}Cjtz/cjtzIndex/cjtzIndex`,
]

/** A banner, with its words. */
interface Row {
  name: string
  url: string
}

/** What a page calls itself: its title, the auction that it shows, and what is chosen in its strips and tab bar. */
async function namesOn(app: App, sandbox: Sandbox) {
  const auction = /(?:topicSence|culCreationAuction)\?id=(\d+)/.exec(app.page.url())?.[1]
  if (auction) {
    const { iteam } = await requestAs<{ iteam: AuctionSummary }>(sandbox, LIN, `take/detail?id=${auction}`)
    return [iteam.takeName]
  }
  const chosen = app.screen().locator('.entry.active, [role=tab][aria-selected=true]')
  return [await app.page.title(), ...(await chosen.filter({ visible: true }).allInnerTexts())]
}

/** A word of theirs is enough: the list "书画" is what "松风满壁 · 明清书画小集" names. */
const isNamed = (words: string, names: string[]) =>
  names.some((name) => [...name.matchAll(/(?=(\p{L}{2}))/gu)].some(([, word]) => words.includes(word)))

/** Taps one after the other, and tells what opened something else. */
async function strangers(app: App, sandbox: Sandbox, path: string, wanted: string, words: string[]) {
  const address = exampleUrl(path, 0)
  const faults: string[] = []
  for (const [place, said] of words.entries()) {
    await app.open(address)
    const home = app.page.url()
    await app.screen().locator(wanted).nth(place).dispatchEvent('click')
    let opened: string[] = []
    const isRight = async () =>
      (app.page.url() !== home && isNamed(said, (opened = await namesOn(app, sandbox)))) ||
      (await toast(app).filter({ hasText: '敬请期待' }).isVisible())
    await expect
      .poll(isRight, { timeout: 5000 })
      .toBe(true)
      .catch(() => faults.push(`${said} opens ${opened.join() || 'nothing'} ${app.page.url().split('#')[1]}`))
  }
  return faults
}

const banners = '.carousel uni-swiper-item, uni-image.promotion'

for (const path of [...homes, ...others]) {
  test(`each banner of ${path} opens what it names`, { tag: '@browser-only' }, async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(exampleUrl(path, 0))
    const pictures = app.screen().locator(banners).locator('img')
    await expect(pictures.first()).toBeAttached()
    await app.page.waitForLoadState('networkidle')
    const slots = await takeRequests(sandbox, 'ad/list')
    const rows = await Promise.all(
      slots.map((slot) => requestAs<Row[]>(sandbox, LIN, `ad/list?${new URLSearchParams(slot as never)}`)),
    )
    const addresses = await pictures.evaluateAll((all) => all.map((one) => (one as HTMLImageElement).src))
    const words = addresses.map(
      (address) => rows.flat().find(({ url }) => address.split('?')[0] === url)?.name ?? address,
    )
    expect(await strangers(app, sandbox, path, banners, words)).toEqual([])
  })
}

/** What is called otherwise on the home tab. */
const calledAlso: Record<string, string> = { 文化艺术藏品: '古代艺术藏品' }

/** Tiles of the homes and of the page with the services. */
const tiles = '.malls .mall, .tile, .cell, .auction, .module, .channel'

for (const path of [...homes.slice(0, 4), '/ancientArt/pages/otherModule/otherModule']) {
  test(`each tile of ${path} opens what it names`, { tag: '@browser-only' }, async ({ app, sandbox }) => {
    test.slow()
    await app.signIn()
    await app.open(path)
    await app.page.waitForLoadState('networkidle')
    const words = (await app.screen().locator(tiles).allInnerTexts()).map((text) => calledAlso[text] ?? text)
    expect(await strangers(app, sandbox, path, tiles, words)).toEqual([])
  })
}

test('the house of a lot leads to its own goods, where its mall has a page for them', async ({ app }) => {
  await app.open('/modernArt/pages/auction/auction?id=10107')
  const owner = app.screen().locator('.owner')
  const house = await owner.locator('.name').innerText()
  await owner.getByText('查看更多').tap()
  await expectPath(app, '/modernArt/pages/brand/brand')
  await expect(app.screen().locator('.intro .name')).toHaveText(house)
  await expect(app.screen().locator('.card').first()).toBeVisible()

  await app.open('/pages/auction/auction?id=10182')
  await expect(owner).toHaveText('铸史堂')
})
