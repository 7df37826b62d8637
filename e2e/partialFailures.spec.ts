import { expect, LIN, test, type App } from './fixtures'
import { getExampleUrl, pagePaths } from './pageUrls'
import { fetchLatestOrderId } from './steps'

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

/** Texts that say that something is unknown, loading or failed. */
const NEUTRAL_TEXT =
  /^(￥?-+|加载中…|未使用优惠券|付款尚未确认|请稍后在订单中查看付款结果|.*(重试|重新加载|系统繁忙|网络|暂未收到答复|正在重新连接).*)$/

const faults = [
  { name: 'is busy', errno: 502 },
  { name: 'does not reply', dropRequest: true },
]

/**
 * Returns the visible texts of the page, and of the toast or dialog above it. Leaves out countdowns, and the messages of
 * other viewers in a live stream.
 */
const readTexts = ({ page }: App) =>
  page.evaluate(() => {
    const roots = [...document.querySelectorAll('uni-page')].slice(-1)
    roots.push(...document.querySelectorAll('uni-toast, uni-modal'))
    const texts = new Set<string>()
    for (const root of roots) {
      const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
      while (walker.nextNode()) {
        const { textContent, parentElement } = walker.currentNode
        const text = textContent!.trim()
        const isInCountdown = [
          parentElement!,
          parentElement!.parentElement!,
          parentElement!.parentElement!.parentElement!,
        ].some(
          ({ innerText = '' }: Partial<HTMLElement>) =>
            innerText.length < 40 && /\d\s*(秒|分|时|:)/.test(innerText),
        )
        const isVisible = parentElement!.checkVisibility({ checkVisibilityCSS: true, checkOpacity: true })
        if (text && isVisible && !isInCountdown && !parentElement!.closest('[role=log]')) texts.add(text)
      }
    }
    return [...texts]
  })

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
      for (const text of await readTexts(app)) knownTexts.add(text)
    }
    const requests = await sandbox.control<{ endpoint: string }[]>('takeRequests')
    const falseTexts: Record<string, string[]> = {}
    for (const endpoint of new Set(requests.map(({ endpoint }) => endpoint)))
      for (const { name, ...fault } of faults) {
        await sandbox.control('injectFault', { ...fault, endpoint, times: 1e9 })
        await app.goTo(url)
        await app.page.waitForTimeout(2500)
        const newTexts = (await readTexts(app)).filter(
          (text) => !knownTexts.has(text) && !NEUTRAL_TEXT.test(text),
        )
        if (newTexts.length) falseTexts[`${endpoint} ${name}`] = newTexts
        await sandbox.control('clearFaults')
      }
    expect(falseTexts).toEqual({})
  })
}
