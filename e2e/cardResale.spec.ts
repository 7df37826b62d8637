import { phone } from './browser'
import { expect, LIN, SONG, test as base, useApp, type App, type Sandbox } from './fixtures'
import { cashier, requestAs, takeRequests, tap, toast } from './steps'

/** A second collector with a phone of their own. */
const test = base.extend<{ rival: App }>({
  rival: async ({ browser, sandbox }, use) => {
    const context = await browser.newContext({ ...phone, deviceScaleFactor: 1 })
    await useApp(await context.newPage(), sandbox, use)
    await context.close()
  },
})

const hub = '/zefDANFT/pages/resaleNFT/resaleNFT'
const market = '/zefDANFT/pages/collectorResale/collectorResale'
const joined = '/zefDANFT/pages/selfPartakeResale/selfPartakeResale'

const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const confirm = (app: App) => app.screen().locator('.sheet .confirm')
const offer = (app: App, place: number) => app.screen().locator('.sheet .offer').nth(place)
const held = (sandbox: Sandbox, mobile: string) =>
  sandbox.control<{ open: string }>('cards', { mobile }).then(({ open }) => open)

/** From the hub to the form for a card that shows a tricolour vase. */
async function openForm(app: App) {
  await app.signIn(LIN)
  await app.open(hub)
  await tap(app, '我要转售')
  await card(app, 'A-唐三彩').tap()
  await expect(app.screen()).toContainText('转售方式')
}

async function showAuctions(app: App) {
  await app.open(market)
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
}

test('a card is published once, though the answer is lost, and bought once', async ({
  app,
  rival,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await openForm(app)
  await app.screen().locator('.input input').first().fill('77')
  await expect(app.screen()).toContainText('73.15')
  await sandbox.control('calls')
  await app.page.route(
    '**/box/sale',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  const issue = app.screen().locator('.issue')
  await issue.dispatchEvent('click')
  await issue.dispatchEvent('click')
  await expect(card(app, '￥77')).toContainText('下架')
  const sent = (await takeRequests(sandbox, 'box/sale')).filter((input) => 'saleTyep' in input)
  expect(sent).toHaveLength(1)
  expect(await held(sandbox, LIN)).toBe('abccceffhi')

  await rival.signIn(SONG)
  await rival.open(market)
  await card(rival, '￥77').getByText('立即购买').tap()
  await expect(rival.screen().locator('.sheet')).toContainText('77.77')
  await tap(rival, '购买')
  await cashier(rival).getByText('确认支付').tap()
  await expect(toast(rival)).toContainText('支付成功')
  await expect(card(rival, '￥77')).toHaveCount(0)
  expect(await held(sandbox, SONG)).toBe('aacdfgg')

  // the seller's page has not heard of it yet
  await card(app, '￥77').getByText('下架').tap()
  await tap(app, '确定下架')
  await expect(toast(app)).toContainText('已不在转售中')
  await expect(card(app, '￥77')).toHaveCount(0)
  await app.open('/zefDANFT/pages/resaleOut/resaleOut')
  await expect(card(app, '73.15')).toContainText('藏家 青瓦居 购买')

  // two want the same card, and one is faster
  await card(rival, '￥36').getByText('立即购买').tap()
  await app.open(market)
  await card(app, '￥36').getByText('立即购买').tap()
  await tap(app, '购买')
  await cashier(app).getByText('确认支付').tap()
  await expect(toast(app)).toContainText('支付成功')
  await tap(rival, '购买')
  await expect(toast(rival)).toContainText('已售出或下架')
  await expect(card(rival, '￥36')).toHaveCount(0)
})

test('a card is auctioned: deposit, bids, an overtaken one, and payment', async ({ app, rival, sandbox }) => {
  await openForm(app)
  await tap(app, '拍卖')
  await app.screen().locator('.input input').first().fill('400')
  await app.screen().locator('.issue').tap()
  await expect(card(app, '￥400')).toContainText('起拍价')
  type Row = { tamricCardAuction: { id: number; startPrice: number } }
  const rows = await requestAs<Row[]>(sandbox, SONG, 'cardAuction/findAll?page=1&size=99')
  const { id } = rows.find(({ tamricCardAuction }) => tamricCardAuction.startPrice === 400)!.tamricCardAuction

  await rival.signIn(SONG)
  await showAuctions(rival)
  const bid = card(rival, '￥400').getByText('立即出价')
  await bid.tap()
  await tap(rival, '支付保证金')
  await expect(cashier(rival).locator('strong')).toHaveText('￥20.00')
  await cashier(rival).getByText('确认支付').tap()
  await expect(toast(rival)).toContainText('支付成功')
  await bid.tap()
  await expect(offer(rival, 0)).toHaveText('￥400')

  // another collector is faster than the next look at the price
  await sandbox.control('disturb', { endpoint: 'cardAuction/detail', delay: 1500 })
  await rival.page.waitForRequest(/cardAuction\/detail/)
  await sandbox.control('cardBid', { id })
  await confirm(rival).tap()
  await expect(toast(rival)).toContainText('当前出价已更新')
  await expect(offer(rival, 0)).toHaveText('￥410')
  await rival.page.waitForTimeout(600)
  await confirm(rival).tap()
  await expect(toast(rival)).toContainText('出价成功')
  await expect(card(rival, '￥410')).toContainText('当前价')

  await sandbox.control('cardAuction', { id, endsIn: 0 })
  await rival.open(joined)
  const pay = card(rival, '￥410').getByText('立即支付')
  await sandbox.control('disturb', { endpoint: 'cardAuction/detail', errno: 502, errmsg: '系统繁忙' })
  await pay.tap()
  await expect(toast(rival)).toContainText('系统繁忙')
  await pay.tap()
  await expect(rival.screen().locator('.sheet')).toContainText('414.10')
  await rival.screen().locator('.sheet .pay').tap()
  await cashier(rival).getByText('确认支付').tap()
  await expect(card(rival, '￥410')).toContainText('已支付')
  expect(await held(sandbox, SONG)).toBe('aacdfgg')
  const returned = await requestAs<{ refundTime: string | null }[]>(sandbox, SONG, 'deposit/card/list?type=0')
  expect(returned[0].refundTime).toBeTruthy()
  await app.open('/zefDANFT/pages/resaleOut/resaleOut')
  await tap(app, '拍卖')
  // of the bid: the buyer has paid the platform's other share on top
  await expect(card(app, '389.50')).toContainText('青瓦居')
})

test('what was typed for one lot is no bid for the next', async ({ rival, sandbox }) => {
  type Row = { tamricCardAuction: { id: number } }
  const rows = await requestAs<Row[]>(sandbox, SONG, 'cardAuction/findAll?page=1&size=99')
  for (const { tamricCardAuction } of rows.slice(0, 2))
    // with the deposit paid
    await sandbox.control('cardBid', { id: tamricCardAuction.id, mobile: SONG })
  await rival.signIn(SONG)
  await showAuctions(rival)
  const bid = (place: number) => rival.screen().getByText('立即出价', { exact: true }).nth(place).tap()
  await bid(0)
  const typed = rival.screen().locator('.sheet .typed input')
  await typed.pressSequentially('19..5', { delay: 150 })
  await expect(typed).toHaveValue('19.5')
  await typed.fill('2500')
  await offer(rival, 2).tap()
  await rival.screen().locator('.sheet .close').tap()
  await bid(1)
  await expect(typed).toHaveValue('')
  await expect(offer(rival, 0)).toHaveClass(/chosen/)
})
