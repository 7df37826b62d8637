import { expect, LIN, test, type App } from './fixtures'
import { getExampleUrl, pagePaths } from './pageUrls'
import { dialog, fetchLatestOrderId } from './steps'

/** Pages on which users make decisions about money, or read what happened to it. */
const importantPages = [
  '/pages/first/first',
  '/pages/center/center',
  '/pages/cart/cart',
  '/pages/goods/goods',
  '/pages/auction/auction',
  '/pages/checkout/checkout',
  '/pages/payResult/payResult',
  '/pages/live/live',
  '/pages/category/category',
  '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails',
  '/culCreation/pages/index/index',
  '/culCreation/pages/goodsDetail/goodsDetail',
  '/culCreation/pages/aucsDetail/aucsDetail',
  '/culCreation/pages/culCreationAuction/culCreationAuction',
  '/culCreation/pages/allOrder/allOrder',
  '/ancientArt/pages/index/index',
  '/modernArt/pages/index/index',
  '/modernArt/pages/goods/goods',
  '/modernArt/pages/auction/auction',
  '/pageCopy/pages/topicSence/topicSence',
  '/liveRooms/pages/liveRoom/liveRoom',
  '/ucenter/pages/ucenter/orderDetail/orderDetail',
  '/ucenter/pages/ucenter/joinAuction/joinAuction',
  '/ucenter/pages/ucenter/myPurse/myPurse',
  '/ucenter/pages/ucenter/couponSelect/couponSelect',
  '/zefDANFT/pages/zefDA-NFT/zefDA-NFT',
  '/zefDANFT/pages/NFT_detail/NFT_detail',
  '/zefDANFT/pages/digitOrder/digitOrder',
  '/zefDANFT/pages/cardList/cardList',
  '/zefDANFT/pages/myCard/myCard',
  '/zefDANFT/pages/nftCash/nftCash',
  '/seriesNft/pages/seriesDetail/seriesDetail',
  '/seriesNft/pages/seriesWork/seriesWork',
  '/pointsRedemption/pages/points/points',
  '/pointsRedemption/pages/pointsCheckout/pointsCheckout',
  '/blockChain/pages/blockChainJdpg/appraisalDetails/appraisalDetails',
  '/vip/pages/rewardWithdarw/rewardWithdarw',
]

/** These texts may appear after a failed request, because they claim nothing about the user's data. */
const neutralTexts = [
  /^￥?-+$/,
  /重试|重新加载|系统繁忙|系统内部错误|网络|暂未收到答复|正在重新连接/,
  /^(加载中…|提示|确定|分类|信息公开|保证金详情|鉴别类型|请选择所在省份、城市、区县|未使用优惠券)$/,
  /^(付款尚未确认|请稍后在订单中查看付款结果)$/,
  // buttons that start an action
  /^(收藏|关注|搜索|出个价)$/,
]

const faults = [
  { name: 'is busy', errno: 502 },
  { name: 'does not reply', dropRequest: true },
]

/**
 * Returns the visible texts of the page, and of the toast or dialog above it. Leaves out placeholders of input fields, and
 * the messages and gifts of other viewers in a live stream.
 */
const readVisibleTexts = ({ page }: App) =>
  page.evaluate(() => {
    const currentPage = [...document.querySelectorAll('uni-page')].slice(-1)
    const texts: string[] = []
    for (const root of [...currentPage, ...document.querySelectorAll('uni-toast, uni-modal')]) {
      const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
      while (walker.nextNode()) {
        const element = walker.currentNode.parentElement!
        const isVisible = element.checkVisibility({ checkVisibilityCSS: true, checkOpacity: true })
        const text = walker.currentNode.textContent!.trim()
        const isIgnored = element.closest(
          '[role=log], .banners, .uni-input-placeholder, .uni-textarea-placeholder',
        )
        if (text && isVisible && !isIgnored) texts.push(text)
      }
    }
    return texts
  })

/**
 * Reads the texts of the page with "#" in place of small numbers, because those of countdowns change all the time. A zero
 * stays, because a missing number must not be shown as zero.
 */
const readComparableTexts = async (app: App) =>
  (await readVisibleTexts(app)).map((text) => text.replace(/(?<![\d.,])(?!0(?!\d))\d{1,2}(?![\d.,])/g, '#'))

const pages = process.env.ALL_PAGES ? pagePaths : importantPages
for (const path of pages) {
  test(`${path} shows no false information if one of its requests fails`, async ({ app, sandbox }) => {
    test.setTimeout(600_000)
    app.allowErrors(/^Failed to load resource: net::ERR_EMPTY_RESPONSE/)
    await app.signIn()
    const url = getExampleUrl(path, await fetchLatestOrderId(sandbox, LIN))
    await app.open('/navModule/pages/memberZone/memberPass/memberPass')
    await sandbox.control('takeRequests')
    const knownTexts = new Set<string>()
    for (let visit = 0; visit < 2; visit++) {
      await app.goTo(url)
      for (const text of await readComparableTexts(app)) knownTexts.add(text)
    }
    const requests = await sandbox.control<{ endpoint: string }[]>('takeRequests')
    const falseTexts: Record<string, string[]> = {}
    for (const endpoint of new Set(requests.map(({ endpoint }) => endpoint)))
      for (const { name, ...fault } of faults) {
        await sandbox.control('injectFault', { ...fault, endpoint, times: 1e9 })
        await app.goTo(url)
        await app.page.waitForTimeout(2000)
        const newTexts = (await readComparableTexts(app)).filter(
          (text) => !knownTexts.has(text) && !neutralTexts.some((pattern) => pattern.test(text)),
        )
        if (newTexts.length) falseTexts[`${endpoint} ${name}`] = newTexts
        await sandbox.control('clearFaults')
        const dialogButton = dialog(app).getByText('确定')
        if (await dialogButton.isVisible()) await dialogButton.tap()
      }
    expect(falseTexts).toEqual({})
  })
}
