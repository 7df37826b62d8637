import { phoneDevice } from './browser'
import { expect, LIN, SONG, test as baseTest, runWithApp, type App, type Sandbox } from './fixtures'
import {
  expectPath,
  paymentPage,
  fetchCardAuctions,
  findCardAuctionId,
  loseReply,
  requestAs,
  takeRequests,
  tap,
  tapTwice,
  toast,
} from './steps'

/** Adds a second app for another collector, who buys from the user of `app`. */
const test = baseTest.extend<{ buyerApp: App }>({
  buyerApp: async ({ browser, sandbox }, use) => {
    const context = await browser.newContext({ ...phoneDevice, deviceScaleFactor: 1 })
    await runWithApp(await context.newPage(), sandbox, use)
    await context.close()
  },
})

const resaleHomePage = '/zefDANFT/pages/resaleNFT/resaleNFT'
const marketPage = '/zefDANFT/pages/collectorResale/collectorResale'
const joinedAuctionsPage = '/zefDANFT/pages/selfPartakeResale/selfPartakeResale'

const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const confirmButton = (app: App) => app.screen().locator('.sheet .confirm')
const suggestedBid = (app: App, index: number) => app.screen().locator('.sheet .offer').nth(index)
/** Returns the types of a user's opened cards, one letter per card, such as `abcc`. */
const fetchOwnedCardTypes = (sandbox: Sandbox, mobile: string) =>
  sandbox.control<{ open: string }>('getCards', { mobile }).then(({ open }) => open)

/** Opens the form for selling a card of type A. */
async function openSellForm(app: App) {
  await app.signIn(LIN)
  await app.open(resaleHomePage)
  await tap(app, '我要转售')
  await card(app, 'A-唐三彩').tap()
  await expect(app.screen()).toContainText('转售方式')
}

async function openCardAuctions(app: App) {
  await app.open(marketPage)
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
}

test('confirms that a card has been put on sale', { tag: '@phone' }, async ({ app }) => {
  await openSellForm(app)
  await app.screen().locator('.issue').tap()
  await expect(toast(app)).toContainText('发布成功')
})

test('does not offer or sell the same card twice', async ({ app, buyerApp, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await openSellForm(app)
  await app.screen().locator('.input input').first().fill('77')
  await expect(app.screen()).toContainText('73.15')
  await sandbox.control('takeRequests')
  await app.page.route('**/box/sale', loseReply, { times: 1 })
  const publishButton = app.screen().locator('.issue')
  await publishButton.dispatchEvent('click')
  await publishButton.dispatchEvent('click')
  await expect(card(app, '￥77')).toContainText('下架')
  // the app loads its list of offers from the same endpoint. Only requests that offer a card contain `saleTyep`
  // (spelled like this by the server)
  const saleRequests = (await takeRequests(sandbox, 'box/sale')).filter((input) => 'saleTyep' in input)
  expect(saleRequests).toHaveLength(1)
  expect(await fetchOwnedCardTypes(sandbox, LIN)).toBe('abccceffhi')

  await buyerApp.signIn(SONG)
  await buyerApp.open(marketPage)
  await card(buyerApp, '￥77').getByText('立即购买').tap()
  await expect(buyerApp.screen().locator('.sheet')).toContainText('77.77')
  await tap(buyerApp, '购买')
  await paymentPage(buyerApp).getByText('确认支付').tap()
  await expect(toast(buyerApp)).toContainText('支付成功')
  await expect(card(buyerApp, '￥77')).toHaveCount(0)
  expect(await fetchOwnedCardTypes(sandbox, SONG)).toBe('aacdfgg')

  // the seller's page still shows the offer, because it has not been reloaded since the sale
  await card(app, '￥77').getByText('下架').tap()
  await tap(app, '确定下架')
  await expect(toast(app)).toContainText('已不在转售中')
  await expect(card(app, '￥77')).toHaveCount(0)
  await app.open('/zefDANFT/pages/resaleOut/resaleOut')
  await expect(card(app, '73.15')).toContainText('藏家 江南青瓦居 购买')

  // both users open the same offer, and the user of `app` buys the card first
  await card(buyerApp, '￥36').getByText('立即购买').tap()
  await app.open(marketPage)
  await card(app, '￥36').getByText('立即购买').tap()
  await tap(app, '购买')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(toast(app)).toContainText('支付成功')
  await tap(buyerApp, '购买')
  await expect(toast(buyerApp)).toContainText('已售出或下架')
  await expect(card(buyerApp, '￥36')).toHaveCount(0)
})

test('returns to the latest deals when the user taps the current tab', async ({ app }) => {
  await app.signIn()
  await app.open('/zefDANFT/pages/resaleTake/resaleTake')
  const deals = app.screen().locator('.card')
  await expect(async () => {
    await app.page.mouse.wheel(0, -500)
    await app.page.mouse.wheel(0, 20_000)
    expect(await deals.count()).toBeGreaterThan(10)
  }).toPass()
  await tap(app, '定价')
  await expect(deals.first()).toBeInViewport()
})

test('does not open another page when the user taps a tab above a long list of cards twice', async ({
  app,
  sandbox,
}) => {
  const [{ id: goodsId }] = await requestAs(sandbox, LIN, 'box/goodsList')
  for (const type of 'aabccef') await requestAs(sandbox, LIN, 'box/sale', { goodsId, type, price: 20 })
  await app.signIn()
  await app.open(resaleHomePage)
  await expect(card(app, '￥20')).toBeVisible()
  await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
  const activeTab = app.screen().locator('.tab.active')
  await tapTwice(app, app.screen().getByText('定价'), activeTab.getByText('定价'))
  await app.page.waitForTimeout(500)
  await expectPath(app, resaleHomePage)
})

test('completes a card auction with deposit, competing bids and payment', async ({
  app,
  buyerApp,
  sandbox,
}) => {
  await openSellForm(app)
  await tap(app, '拍卖')
  await app.screen().locator('.input input').first().fill('400')
  await app.screen().locator('.issue').tap()
  await expect(card(app, '￥400')).toContainText('起拍价')
  const id = await findCardAuctionId(sandbox, 400)

  await buyerApp.signIn(SONG)
  await openCardAuctions(buyerApp)
  const bidButton = card(buyerApp, '￥400').getByText('立即出价')
  await bidButton.tap()
  await tap(buyerApp, '支付保证金')
  await expect(paymentPage(buyerApp).locator('strong')).toHaveText('￥20.00')
  await paymentPage(buyerApp).getByText('确认支付').tap()
  await expect(toast(buyerApp)).toContainText('支付成功')
  await bidButton.tap()
  await expect(suggestedBid(buyerApp, 0)).toHaveText('￥400')

  // another collector bids while the app is still loading the current price
  await sandbox.control('injectFault', { endpoint: 'cardAuction/detail', delay: 1500 })
  await buyerApp.page.waitForRequest(/cardAuction\/detail/)
  await sandbox.control('placeCardBid', { id })
  await confirmButton(buyerApp).tap()
  await expect(toast(buyerApp)).toContainText('当前出价已更新')
  await expect(suggestedBid(buyerApp, 0)).toHaveText('￥410')
  await buyerApp.page.waitForTimeout(600)
  await confirmButton(buyerApp).tap()
  await expect(toast(buyerApp)).toContainText('出价成功')
  await expect(card(buyerApp, '￥410')).toContainText('当前价')

  await sandbox.control('updateCardAuction', { id, endsIn: 0 })
  await buyerApp.open(joinedAuctionsPage)
  const payButton = card(buyerApp, '￥410').getByText('立即支付')
  await sandbox.control('injectFault', { endpoint: 'cardAuction/detail', errno: 700, errmsg: '系统繁忙' })
  await payButton.tap()
  await expect(toast(buyerApp)).toContainText('系统繁忙')
  await payButton.tap()
  await expect(buyerApp.screen().locator('.sheet')).toContainText('414.10')
  await buyerApp.screen().locator('.sheet .pay').tap()
  await paymentPage(buyerApp).getByText('确认支付').tap()
  await expect(card(buyerApp, '￥410')).toContainText('已支付')
  expect(await fetchOwnedCardTypes(sandbox, SONG)).toBe('aacdfgg')
  const deposits = await requestAs(sandbox, SONG, 'deposit/card/list?type=0')
  expect(deposits[0].refundTime).toBeTruthy()
  await app.open('/navModule/pages/notice/systemNotice/systemNotice')
  await expect(app.screen()).toContainText('以 ￥410 购得您的藏卡')
  await app.screen().getByText('查看详情').first().tap()
  // the seller receives the bid of 410 yuan minus a fee of 5 %. The buyer has paid a separate fee, which does not
  // change this amount
  await expect(card(app, '389.50')).toContainText('江南青瓦居')
})

test('says that bidding has closed if a card auction ends while the list is open', async ({
  buyerApp,
  sandbox,
}) => {
  const [{ id }] = await fetchCardAuctions(sandbox)
  await sandbox.control('placeCardBid', { id, mobile: SONG })
  await buyerApp.signIn(SONG)
  await buyerApp.page.clock.install()
  await buyerApp.open(`${joinedAuctionsPage}?type=1`)
  await expect(buyerApp.screen()).toContainText('拍卖中，请出价')
  const weekMs = 7 * 24 * 3_600_000
  await sandbox.control('advanceClock', { ms: weekMs })
  await buyerApp.page.clock.fastForward(weekMs)
  await expect(buyerApp.screen()).toContainText('拍卖已截止')
})

test('clears the typed bid when the user opens another card auction', async ({ buyerApp, sandbox }) => {
  // bid on the first two auctions, which also pays their deposits
  for (const { id } of (await fetchCardAuctions(sandbox)).slice(0, 2))
    await sandbox.control('placeCardBid', { id, mobile: SONG })
  await buyerApp.signIn(SONG)
  await openCardAuctions(buyerApp)
  const openBidSheet = (index: number) =>
    buyerApp.screen().getByText('立即出价', { exact: true }).nth(index).tap()
  await openBidSheet(0)
  const customAmountField = buyerApp.screen().locator('.sheet .typed input')
  await customAmountField.pressSequentially('19..5', { delay: 150 })
  await expect(customAmountField).toHaveValue('19.5')
  await customAmountField.fill('2500')
  await suggestedBid(buyerApp, 2).tap()
  await buyerApp.screen().locator('.sheet .close').tap()
  await openBidSheet(1)
  await expect(customAmountField).toHaveValue('')
  await expect(suggestedBid(buyerApp, 0)).toHaveClass(/chosen/)
})

test('opens the sheet of the card that was tapped last, even if the previous reply is slow', async ({
  buyerApp,
  sandbox,
}) => {
  const [firstAuction, secondAuction] = await fetchCardAuctions(sandbox)
  await buyerApp.signIn(SONG)
  async function expectSecondCard(endpoint: string, buttonText: string) {
    await openCardAuctions(buyerApp)
    await sandbox.control('injectFault', { endpoint, delay: 4000 })
    const bidButtons = buyerApp.screen().getByText('立即出价', { exact: true })
    await bidButtons.nth(0).tap()
    await buyerApp.page.waitForTimeout(700)
    await bidButtons.nth(1).tap()
    const sheet = buyerApp.screen().locator('.sheet', { hasText: buttonText })
    await expect(sheet).toContainText(`￥${secondAuction.startPrice}`, { timeout: 2500 })
    // the late reply about the first card changes nothing
    await buyerApp.page.waitForTimeout(4000)
    await expect(sheet).toContainText(`￥${secondAuction.startPrice}`)
  }
  await expectSecondCard('cardAuction/prepayDeposit/:id', '支付保证金')
  for (const { id } of [firstAuction, secondAuction])
    await sandbox.control('placeCardBid', { id, mobile: SONG })
  await expectSecondCard('cardAuction/detail', '出价')
})

test('opens the bid sheet even if the reply takes longer than the slow notice', async ({
  buyerApp,
  sandbox,
}) => {
  const [{ id }] = await fetchCardAuctions(sandbox)
  await sandbox.control('placeCardBid', { id, mobile: SONG })
  await buyerApp.signIn(SONG)
  await openCardAuctions(buyerApp)
  await sandbox.control('injectFault', { endpoint: 'cardAuction/detail', delay: 7000 })
  await buyerApp.screen().getByText('立即出价', { exact: true }).first().tap()
  await expect(toast(buyerApp)).toContainText('正在继续等待')
  await expect(suggestedBid(buyerApp, 0)).toBeVisible()
})
