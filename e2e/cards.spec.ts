import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  cashier,
  expectPath,
  fill,
  payButReportCancelled,
  returnToPage,
  takeRequests,
  tap,
  toast,
} from './steps'

const shop = '/zefDANFT/pages/cardList/cardList'
const mine = '/zefDANFT/pages/myCard/myCard'
const prizes = '/zefDANFT/pages/cashPrize/cashPrize?goodsId=23859'

const held = (sandbox: Sandbox, mobile = LIN) =>
  sandbox.control<{ open: string; closed: number }>('cards', { mobile })

const stack = (app: App) => app.screen().locator('.stack')
const drawn = (app: App) => app.screen().locator('.show .count')

test('boxes that are bought lie in my cards, and are turned there @phone', async ({ app, sandbox }) => {
  await sandbox.control('guest', { mobile: SONG })
  await app.signIn(SONG)
  await app.open(shop)
  // a hasty guest does not pay the price of all others
  await sandbox.control('disturb', { endpoint: 'recommend/usable/:goodsId', delay: 3000 })
  await app.screen().locator('.card .button').first().tap()
  await tap(app, '购买')
  const total = app.screen().locator('.total')
  await expect(total).toHaveText('￥29.70')
  await app.screen().locator('.sheet .step').last().tap()
  await expect(total).toHaveText('￥59.40')
  await tap(app, '购买')
  await cashier(app).getByText('取消').tap()
  await expect(toast(app)).toContainText('支付失败')
  expect((await held(sandbox, SONG)).closed).toBe(0)

  // the same order is paid, and not a second one
  await tap(app, '购买')
  await expect(cashier(app).locator('strong')).toHaveText('￥59.40')
  await payButReportCancelled(app, sandbox)
  await expectPath(app, mine)
  expect(await takeRequests(sandbox, 'order/blindBoxOrderSubmit')).toHaveLength(1)
  await expect(app.screen().locator('.sum').last()).toHaveText('2')

  await sandbox.control('luck', { backs: 'bi' })
  await sandbox.control('disturb', { endpoint: 'box/open/:goodsId/:count', delay: 2000 })
  await stack(app).tap()
  await stack(app).tap()
  await expect(drawn(app)).toHaveText(['1张'])
  await tap(app, '开心收下')
  await tap(app, '一键翻转（1）')
  await expect(drawn(app)).toHaveText(['1张'])
  await tap(app, '开心收下')
  await expect(stack(app)).toHaveCount(0)
  expect(await held(sandbox, SONG)).toEqual({ open: 'abcdfggi', closed: 0 })
})

test('a card whose answer is lost is turned once, and shown', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(mine)
  await sandbox.control('luck', { backs: 'ddg' })
  await app.page.route('**/box/open/**', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await stack(app).tap()
  await expect(drawn(app)).toHaveText(['1张'])
  expect((await held(sandbox)).closed).toBe(2)
  await tap(app, '开心收下')

  // nobody hears of the others in time
  await sandbox.control('disturb', { endpoint: 'box/open/:goodsId/:count', delay: 6000 })
  await tap(app, '一键翻转（2）')
  await expect(toast(app)).toContainText('暂未收到答复')
  await expect(drawn(app)).toHaveText(['1张', '1张'])
  expect((await held(sandbox)).closed).toBe(0)

  await tap(app, '开心收下')
  await app.screen().locator('.tile').nth(2).tap()
  await expect(app.screen().locator('.chain .id')).toHaveText(/^[\da-f]{64}$/)
})

test('cards that the network has turned by bringing a call twice are all shown', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(mine)
  await sandbox.control('luck', { backs: 'dg' })
  await app.page.route('**/box/open/**', (route) => route.fetch().then(() => route.continue()), { times: 1 })
  await stack(app).tap()
  await expect(drawn(app)).toHaveText(['1张', '1张'])
  expect((await held(sandbox)).closed).toBe(1)
})

test('a set is redeemed once for its prize, and used up', async ({ app, sandbox }) => {
  app.allowErrors(/ERR_EMPTY_RESPONSE/)
  // the largest set is together, too
  await sandbox.control('luck', { backs: 'dxx' })
  await app.signIn()
  await app.open(mine)
  await stack(app).tap()
  await tap(app, '开心收下')
  await tap(app, '我要兑奖')
  await expect(app.screen().locator('.money')).toHaveText('￥8,888')
  await tap(app, '一阶奖')
  await tap(app, '确定兑奖')
  await expect(app.screen().locator('.tip')).toContainText('您最大可兑换奖项为三阶奖')
  // another look at the cards does not choose anew
  const looked = app.page.waitForResponse(/exchangeRule/)
  await returnToPage(app)
  await (await looked).finished()
  await expect(app.screen().locator('.tip')).toContainText('您当前正在兑换一阶奖')
  await tap(app, '继续兑奖')
  await expectPath(app, '/zefDANFT/pages/PrizeVerification/PrizeVerification')
  await expect(app.screen()).toContainText('兑换一阶奖')
  await fill(app, '请输入验证码', '000000')
  await tap(app, '确 定')
  await expect(toast(app)).toContainText('验证码不正确')

  const { code } = await sandbox.control<{ code: string }>('lastSms', { mobile: LIN })
  await fill(app, '请输入验证码', code)
  await sandbox.control('disturb', { endpoint: 'box/exchange/:tierId/:code', lose: true })
  await tap(app, '确 定')
  await expectPath(app, '/zefDANFT/pages/PrizeSuccess/PrizeSuccess')
  expect(await held(sandbox)).toEqual({ open: 'aabccdf', closed: 2 })
  await tap(app, '兑奖记录')
  await expect(app.screen().locator('.prize')).toHaveCount(2)

  await app.page.goBack()
  await expect(app.screen().locator('.confirm')).toHaveClass(/idle/)
  await app.open(prizes)
  await expect(app.screen().locator('.tier.redeemable')).toHaveCount(0)
})

test('what resales have brought is withdrawn once', async ({ app, sandbox }) => {
  app.allowErrors(/ERR_EMPTY_RESPONSE/)
  const balance = async () =>
    (await sandbox.control<{ balance: number }>('resaleBalance', { mobile: LIN })).balance
  const before = await balance()
  await app.signIn()
  await app.open('/zefDANFT/pages/remainder/remainder')
  await tap(app, '提现')
  await expectPath(app, '/zefDANFT/pages/nftCash/nftCash')
  const amount = app.screen().locator('.amount input')
  await amount.fill('99999')
  await amount.blur()
  await expect(amount).toHaveValue(String(before))
  await amount.fill('20.5')
  await sandbox.control('disturb', { endpoint: 'user/getBalance', delay: 400, lose: true })
  const send = app.screen().locator('.confirm')
  await send.tap()
  await send.tap()
  await expectPath(app, '/zefDANFT/pages/remainSuccess/remainSuccess')
  expect(await balance()).toBe(Math.round((before - 20.5) * 100) / 100)

  await tap(app, '完成')
  await expectPath(app, '/zefDANFT/pages/remainder/remainder')
  await expect(app.screen().locator('.row').nth(1)).toContainText('余额提现（提现中）')
  await tap(app, '提现')
  await expect(app.screen().locator('.overlay')).toContainText('您有1笔提现正在处理中')
  await tap(app, '知道了')
  await sandbox.control('moveClock', { ms: 4 * 24 * 3600 * 1000 })
  await returnToPage(app)
  await expect(app.screen().locator('.rows')).toContainText('余额提现（提现成功）')
})
