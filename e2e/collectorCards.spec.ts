import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  expectPath,
  fill,
  loseReply,
  payButReportCancelled,
  requestAs,
  returnToPage,
  signInByPassword,
  takeRequests,
  tap,
  toast,
} from './steps'

const boxShopPage = '/zefDANFT/pages/cardList/cardList'
const myCardsPage = '/zefDANFT/pages/myCard/myCard'
const prizesPage = '/zefDANFT/pages/cashPrize/cashPrize?goodsId=23859'

/** Returns a user's cards: one letter for the type of each opened card, and the number of unopened boxes. */
const fetchOwnedCards = (sandbox: Sandbox, mobile = LIN) =>
  sandbox.control<{ open: string; closed: number }>('getCards', { mobile })

const unopenedBoxes = (app: App) => app.screen().locator('.stack')
/** Numbers of new cards of each type, in the dialog that appears after opening boxes. */
const newCardCounts = (app: App) => app.screen().locator('.show .count')

test('lets a user buy and open boxes of cards', { tag: '@phone' }, async ({ app, sandbox }) => {
  await sandbox.control('makeSpecialGuest', { mobile: SONG })
  await app.signIn(SONG)
  await app.open(boxShopPage)
  // special guests get a discount. It must apply even if the server is busy, or if the user taps the buy button before
  // the discount has loaded
  await sandbox.control('injectFault', { endpoint: 'recommend/usable/:goodsId', errno: 502 })
  await sandbox.control('injectFault', { endpoint: 'recommend/usable/:goodsId', delay: 3000 })
  await app.screen().locator('.card .button').first().tap()
  await tap(app, '购买')
  const totalPrice = app.screen().locator('.total')
  await expect(totalPrice).toHaveText('￥29.70')
  await app.screen().locator('.sheet .step').last().tap()
  await expect(totalPrice).toHaveText('￥59.40')
  await tap(app, '购买')
  await paymentPage(app).getByText('取消').tap()
  await expect(toast(app)).toContainText('支付失败')
  expect((await fetchOwnedCards(sandbox, SONG)).closed).toBe(0)

  // the second attempt must pay the same order instead of creating another one
  await tap(app, '购买')
  await expect(paymentPage(app).locator('strong')).toHaveText('￥59.40')
  await payButReportCancelled(app, sandbox)
  await expectPath(app, myCardsPage)
  expect(await takeRequests(sandbox, 'order/blindBoxOrderSubmit')).toHaveLength(1)
  await expect(app.screen().locator('.sum').last()).toHaveText('2')

  await sandbox.control('setNextCards', { backs: 'bi' })
  await sandbox.control('injectFault', { endpoint: 'box/open/:goodsId/:count', delay: 2000 })
  await unopenedBoxes(app).tap()
  await unopenedBoxes(app).tap()
  await expect(newCardCounts(app)).toHaveText(['1张'])
  await tap(app, '开心收下')
  await tap(app, '一键翻转（1）')
  await expect(newCardCounts(app)).toHaveText(['1张'])
  await tap(app, '开心收下')
  await expect(unopenedBoxes(app)).toHaveCount(0)
  expect(await fetchOwnedCards(sandbox, SONG)).toEqual({ open: 'abcdfggi', closed: 0 })
})

test('reduces the price for an invited user who signs in during the purchase', async ({ app, sandbox }) => {
  await sandbox.control('makeSpecialGuest', { mobile: SONG })
  await app.open(boxShopPage)
  await app.screen().locator('.card .button').first().tap()
  await tap(app, '购买')
  await signInByPassword(app, SONG)
  await expectPath(app, boxShopPage)
  await expect(app.screen().locator('.total')).toHaveText('￥29.70')

  await requestAs(sandbox, SONG, 'cart/add', { productId: 1003601, number: 1 })
  await sandbox.control('expireSessions', { mobile: SONG })
  await app.open('/pages/checkout/checkout')
  await tap(app, '去登录')
  await signInByPassword(app, SONG)
  await expect(app.screen()).toContainText('已享受特邀嘉宾神秘优惠礼券')
})

test('opens a box of cards only once, and shows the card even if the reply is lost', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(myCardsPage)
  await sandbox.control('setNextCards', { backs: 'ddg' })
  await app.page.route('**/box/open/**', loseReply, { times: 1 })
  await unopenedBoxes(app).tap()
  await expect(newCardCounts(app)).toHaveText(['1张'])
  expect((await fetchOwnedCards(sandbox)).closed).toBe(2)
  await tap(app, '开心收下')

  // open the remaining two boxes. The reply arrives only after the timeout
  await sandbox.control('injectFault', { endpoint: 'box/open/:goodsId/:count', delay: 6000 })
  await tap(app, '一键翻转（2）')
  await expect(toast(app)).toContainText('暂未收到答复')
  await expect(newCardCounts(app)).toHaveText(['1张', '1张'])
  expect((await fetchOwnedCards(sandbox)).closed).toBe(0)

  await tap(app, '开心收下')
  await app.screen().locator('.tile').nth(2).tap()
  await expect(app.screen().locator('.chain .id')).toHaveText(/^[\da-f]{64}$/)
})

test('shows the cards of both boxes if a duplicated request opens a second box', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(myCardsPage)
  await sandbox.control('setNextCards', { backs: 'dg' })
  await app.page.route('**/box/open/**', (route) => route.fetch().then(() => route.continue()), { times: 1 })
  await unopenedBoxes(app).tap()
  await expect(newCardCounts(app)).toHaveText(['1张', '1张'])
  expect((await fetchOwnedCards(sandbox)).closed).toBe(1)
})

test('redeems a set of cards only once when the reply is lost', async ({ app, sandbox }) => {
  app.allowErrors(/ERR_EMPTY_RESPONSE/)
  // the next opened card has the type D, which completes the largest set
  await sandbox.control('setNextCards', { backs: 'dxx' })
  await app.signIn()
  await app.open(myCardsPage)
  await unopenedBoxes(app).tap()
  await tap(app, '开心收下')
  await tap(app, '我要兑奖')
  await expect(app.screen().locator('.money')).toHaveText('￥8,888')
  await tap(app, '一阶奖')
  await tap(app, '确定兑奖')
  await expect(app.screen().locator('.tip')).toContainText('您最大可兑换奖项为三阶奖')
  // the page reloads its data when the user returns, which must not deselect the chosen prize
  const rulesReply = app.page.waitForResponse(/exchangeRule/)
  await returnToPage(app)
  await (await rulesReply).finished()
  await expect(app.screen().locator('.tip')).toContainText('您当前正在兑换一阶奖')
  await tap(app, '继续兑奖')
  await expectPath(app, '/zefDANFT/pages/PrizeVerification/PrizeVerification')
  await expect(app.screen()).toContainText('兑换一阶奖')
  await fill(app, '请输入验证码', '000000')
  await tap(app, '确 定')
  await expect(toast(app)).toContainText('验证码不正确')

  const { code } = await sandbox.control<{ code: string }>('lastSms', { mobile: LIN })
  await fill(app, '请输入验证码', code)
  await sandbox.control('injectFault', { endpoint: 'box/exchange/:tierId/:code', dropReply: true })
  await tap(app, '确 定')
  await expectPath(app, '/zefDANFT/pages/PrizeSuccess/PrizeSuccess')
  expect(await fetchOwnedCards(sandbox)).toEqual({ open: 'aabccdf', closed: 2 })
  await tap(app, '兑奖记录')
  await expect(app.screen().locator('.prize')).toHaveCount(2)

  await app.page.goBack()
  await expect(app.screen().locator('.confirm')).toHaveClass(/idle/)
  await app.open(prizesPage)
  await expect(app.screen().locator('.tier.redeemable')).toHaveCount(0)
})

test('withdraws the income from resales only once when the reply is lost', async ({ app, sandbox }) => {
  app.allowErrors(/ERR_EMPTY_RESPONSE/)
  const fetchBalance = async () =>
    (await sandbox.control<{ balance: number }>('getResaleBalance', { mobile: LIN })).balance
  const initialBalance = await fetchBalance()
  await app.signIn()
  await app.open('/zefDANFT/pages/remainder/remainder')
  await tap(app, '提现')
  await expectPath(app, '/zefDANFT/pages/nftCash/nftCash')
  const amountField = app.screen().locator('.amount input')
  await amountField.fill('99999')
  await amountField.blur()
  await expect(amountField).toHaveValue(String(initialBalance))
  await amountField.fill('20.5')
  await sandbox.control('injectFault', { endpoint: 'user/getBalance', delay: 400, dropReply: true })
  const confirmButton = app.screen().locator('.confirm')
  await confirmButton.tap()
  await confirmButton.tap()
  await expectPath(app, '/zefDANFT/pages/remainSuccess/remainSuccess')
  expect(await fetchBalance()).toBe(Math.round((initialBalance - 20.5) * 100) / 100)

  await tap(app, '完成')
  await expectPath(app, '/zefDANFT/pages/remainder/remainder')
  await expect(app.screen().locator('.row').nth(1)).toContainText('余额提现（提现中）')
  await tap(app, '提现')
  await expect(app.screen().locator('.overlay')).toContainText('您有1笔提现正在处理中')
  await tap(app, '知道了')
  await sandbox.control('advanceClock', { ms: 4 * 24 * 3600 * 1000 })
  await returnToPage(app)
  await expect(app.screen().locator('.rows')).toContainText('余额提现（提现成功）')
})
