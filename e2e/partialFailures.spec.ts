import { expect, LIN, test, type App } from './fixtures'
import { getExampleUrl, pagePaths } from './pageUrls'
import { fastForwardRetries, prepareFastForward } from './retries'
import { dialog, fetchLatestOrderId, requestAs, tap, toast } from './steps'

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
  /^(\+ )?￥?-+$/,
  /重试|重新加载|系统繁忙|系统内部错误|网络|暂未收到答复|正在重新连接/,
  /^(加载中…|提示|确定|分类|信息公开|保证金详情|鉴别类型|请选择所在省份、城市、区县|未使用优惠券)$/,
  /^(付款尚未确认|请稍后在订单中查看付款结果)$/,
  // buttons that start an action
  /^(收藏|关注|搜索|出个价)$/,
]

const faults = {
  'is busy': { errno: 502, errmsg: '系统繁忙' },
  'does not reply': { dropRequest: true },
}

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
    test.setTimeout(300_000)
    app.allowErrors(/^Failed to load resource: net::ERR_EMPTY_RESPONSE/)
    const url = getExampleUrl(path, await fetchLatestOrderId(sandbox, LIN))
    await app.signIn()
    await prepareFastForward(app)
    await app.open('/navModule/pages/memberZone/memberPass/memberPass')
    await sandbox.control('takeRequests')
    const knownTexts = new Set<string>()
    for (let visit = 0; visit < 2; visit++) {
      await app.goTo(url)
      // on a busy machine, the page may only now request a part of its content
      await fastForwardRetries(app)
      for (const text of await readComparableTexts(app)) knownTexts.add(text)
    }
    const requests = await sandbox.control<{ endpoint: string }[]>('takeRequests')
    const falseTexts: Record<string, string[]> = {}
    for (const endpoint of new Set(requests.map(({ endpoint }) => endpoint))) {
      for (const [failure, fault] of Object.entries(faults)) {
        await sandbox.control('injectFault', { ...fault, endpoint, times: 1e9 })
        await app.navigate(url)
        await fastForwardRetries(app)
        const newTexts = (await readComparableTexts(app)).filter(
          (text) => !knownTexts.has(text) && !neutralTexts.some((pattern) => pattern.test(text)),
        )
        if (newTexts.length) falseTexts[`${endpoint} ${failure}`] = newTexts
        await sandbox.control('clearFaults')
        const dialogButton = dialog(app).getByText('确定')
        if (await dialogButton.isVisible()) await dialogButton.tap()
      }
    }
    expect(falseTexts).toEqual({})
  })
}

interface SideFailure {
  path: string
  /** The endpoint whose requests fail. The page needs it only for a part of its content. */
  endpoint: string
  /** By default, the server refuses the requests for good. */
  errno?: number
  /** What the page shows in spite of the failure. */
  visibleText: string | RegExp
  /** Content of the part that fails to load, which must only appear after a successful retry. */
  missingText: string | RegExp
}

const digitalFolder = '/zefDANFT/pages'

const sideFailures: Record<string, SideFailure> = {
  'shows the resale balance if its history fails to load': {
    path: `${digitalFolder}/remainder/remainder`,
    endpoint: 'user/balanceList',
    visibleText: /￥\d.*提现/,
    missingText: '藏卡转售交易成功',
  },
  'shows the history of the resale balance if the balance fails to load': {
    path: `${digitalFolder}/remainder/remainder`,
    endpoint: 'user/index',
    visibleText: '藏卡转售交易成功',
    missingText: /￥\d/,
  },
  'shows a museum room if it is unknown whether the user owns it': {
    path: '/quillanCollection/pages/pavilionDetail/pavilionDetail?pavilionId=11',
    endpoint: 'vr/room/myMuseum',
    errno: 502,
    visibleText: '青岚厅',
    missingText: /购买|已拥有/,
  },
  'shows the cards on sale at a fixed price if the auctions fail to load': {
    path: `${digitalFolder}/resaleNFT/resaleNFT`,
    endpoint: 'cardAuction/findUser',
    visibleText: /X\d/,
    missingText: /起拍价|当前价/,
  },
  'shows the cards in auctions if those at a fixed price fail to load': {
    path: `${digitalFolder}/resaleNFT/resaleNFT`,
    endpoint: 'box/mySale',
    visibleText: /起拍价|当前价/,
    missingText: /X\d/,
  },
  'shows the progress of a refund if the order fails to load': {
    path: '/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail',
    endpoint: 'order/detail',
    visibleText: '退款金额--',
    missingText: /退款金额￥\d/,
  },
}

for (const [title, { path, endpoint, errno = 700, visibleText, missingText }] of Object.entries(
  sideFailures,
)) {
  test(title, async ({ app, sandbox }) => {
    const refundRequests = await requestAs(sandbox, LIN, 'order/list?showType=5&page=1&size=1')
    await app.signIn()
    await sandbox.control('injectFault', { endpoint, errno, errmsg: '系统维护中', times: 99 })
    await app.open(getExampleUrl(path, 0, refundRequests.data[0]))
    const retryButton = app.screen().getByText(/^(重新加载|加载失败，点击重试)$/)
    await expect(retryButton).toBeVisible()
    await expect(app.screen()).toContainText(visibleText)
    await expect(app.screen()).not.toContainText(missingText)
    await sandbox.control('clearFaults')
    await retryButton.tap()
    await expect(app.screen()).toContainText(missingText)
  })
}

test('shows the member level if the account details fail to load', async ({ app, sandbox }) => {
  await app.signIn()
  const endpoint = 'user/wxUserInfo'
  await sandbox.control('injectFault', { endpoint, errno: 700, errmsg: '系统维护中', times: 99 })
  await app.open('/vip/pages/vipLevel/vipLevel')
  await tap(app, '提现')
  await expect(toast(app)).toContainText('系统维护中')
})

/** Pages that show the error of their own request in a toast. By default, the server refuses the request. */
const pagesWithErrorToast: Record<string, { path: string; endpoint: string; reply?: object }> = {
  'the user center': {
    path: '/pages/center/center',
    endpoint: 'recommend/share',
    reply: { errno: 0, data: {} },
  },
  'the settings': { path: '/ucenter/pages/ucenter/user/user', endpoint: 'user/wxUserInfo' },
  'the address form': {
    path: '/ucenter/pages/ucenter/addressAdd/addressAdd?id=1',
    endpoint: 'address/detail',
  },
  'the prize form': {
    path: `${digitalFolder}/PrizeVerification/PrizeVerification`,
    endpoint: 'auth/regCaptcha',
  },
}

for (const [name, { path, endpoint, reply = { errno: 700, errmsg: '系统维护中' } }] of Object.entries(
  pagesWithErrorToast,
)) {
  test(`does not show an error of ${name} after the user has opened another page`, async ({ app }) => {
    const isSlow = ({ pathname }: URL) => pathname.endsWith(endpoint)
    await app.page.route(isSlow, async (route) => {
      await app.page.waitForTimeout(1500)
      await route.fulfill({ json: reply })
    })
    await app.signIn()
    const slowRequest = app.page.waitForRequest((request) => isSlow(new URL(request.url())))
    await app.open(path)
    const request = await slowRequest
    await app.goTo('/navModule/pages/memberZone/memberPass/memberPass')
    await request.response()
    // a toast would appear now, and stay for more than a second
    await app.page.waitForTimeout(500)
    expect(await toast(app).isVisible()).toBe(false)
  })
}
