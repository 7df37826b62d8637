import { expect, LIN, SONG, test, waitForNetworkIdle, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  expectPath,
  payDepositOnOtherDevice,
  readPoster,
  takeRequests,
  tap,
  toast,
} from './steps'

const auctionPage = '/pageCopy/pages/topicSence/topicSence'
const culturalAuctionPage = '/culCreation/pages/culCreationAuction/culCreationAuction'
/** An auction in the main mall: twelve lots, with one deposit of 2,000 yuan for all of them. */
const CELADON_AUCTION_ID = 301
const STUDIO_AUCTION_ID = 306

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE

const cards = (app: App) => app.screen().locator('.card')
/** The line on each card that shows whether the lot is upcoming, running or ended. */
const lotStatuses = (app: App) => cards(app).locator('.line')
const depositButton = (app: App) => app.screen().locator('.deposit[role=button]')
const fetchDeposits = (sandbox: Sandbox, mobile: string) =>
  sandbox.control<{ amount: number; status: string }[]>('listDeposits', { mobile })

async function openAuction(app: App, id = CELADON_AUCTION_ID) {
  await app.open(`${auctionPage}?id=${id}&status=1`)
  await expect(cards(app).first()).toBeVisible()
}

async function payDeposit(app: App) {
  await depositButton(app).tap()
  await app.screen().locator('.sheet .pay').tap()
  await expect(paymentPage(app).getByText('￥2000.00')).toBeVisible()
  await paymentPage(app).getByText('确认支付').tap()
  await expect(depositButton(app)).toHaveText('已缴纳保证金')
}

test('returns the deposit for an auction unless the winner fails to pay', async ({ app, sandbox }) => {
  await app.signIn()
  await openAuction(app)
  await payDeposit(app)
  await cards(app).first().tap()
  const bidButton = app.screen().locator('.main .button')
  await expect(bidButton).toContainText('出个价')
  await bidButton.tap()
  await app.page.waitForTimeout(600)
  await app.screen().locator('.sheet .confirm').tap()
  await expect(app.screen().locator('.sale .standing')).toHaveText('您已领先')
  const lotId = /id=(\d+)/.exec(app.page.url())![1]
  await app.page.goBack()
  await expect(depositButton(app)).toHaveText('已缴纳保证金')

  // another bidder pays the deposit as well, and wins the lot
  await payDepositOnOtherDevice(sandbox, SONG, { takeId: CELADON_AUCTION_ID })
  expect(await sandbox.control('placeBid', { id: lotId, mobile: SONG })).toEqual({})

  await sandbox.control('advanceClock', { ms: 4 * HOUR })
  expect((await fetchDeposits(sandbox, LIN))[0]).toEqual({ amount: 2000, status: 'returned' })
  expect((await fetchDeposits(sandbox, SONG))[0]).toEqual({ amount: 2000, status: 'held' })
  await sandbox.control('advanceClock', { ms: 49 * HOUR })
  expect((await fetchDeposits(sandbox, SONG))[0]).toEqual({ amount: 2000, status: 'deducted' })
})

test('lets the user pay an auction deposit again after the first payment has failed', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await openAuction(app)
  // wait until the auction page knows that the user has paid no deposit, because the lot page reuses this information
  await expect.poll(() => takeRequests(sandbox, 'auction/hasTakeRight/:id')).toHaveLength(1)
  await app.page.waitForTimeout(300)
  await cards(app).nth(1).tap()
  const lotButton = app.screen().locator('.main .button')
  await expect(lotButton).toContainText('缴纳保证金')
  await lotButton.tap()
  await app.screen().locator('.sheet .scene').tap()
  await expectPath(app, auctionPage)
  const depositSheet = app.screen().locator('.sheet')
  await expect(depositSheet).toContainText('青白之间')
  const previousDeposits = await fetchDeposits(sandbox, LIN)
  await depositSheet.locator('.pay').tap()
  await paymentPage(app).getByText('模拟支付失败').tap()
  await expect(depositButton(app)).toHaveText('缴纳保证金')
  expect(await fetchDeposits(sandbox, LIN)).toEqual(previousDeposits)

  // wait five seconds, because the app ignores another payment attempt until then
  await app.page.waitForTimeout(5 * SECOND)
  await depositSheet.locator('.pay').tap()
  // a deposit could be charged twice, so the app asks before it opens the payment page again
  await dialog(app).getByText('继续付款', { exact: true }).tap()
  await paymentPage(app).getByText('确认支付').tap()
  await expect(depositSheet).toBeHidden()
  await app.page.goBack()
  await expect(lotButton).toContainText('出个价')
})

for (const [condition, offsetMinutes] of [
  ['slow', -10],
  ['fast', 10],
] as const) {
  test(`starts and ends an auction on time if the phone clock is ten minutes ${condition}`, async ({
    app,
    sandbox,
  }) => {
    await app.page.addInitScript((clockOffsetMs) => {
      const now = Date.now.bind(Date)
      Date.now = () => now() + clockOffsetMs
    }, offsetMinutes * MINUTE)
    await openAuction(app, STUDIO_AUCTION_ID)
    await sandbox.control('updateAuction', {
      id: STUDIO_AUCTION_ID,
      startsIn: 14 * SECOND,
      endsIn: 24 * SECOND,
    })
    const auctionTimesSetAt = Date.now()
    await app.page.reload()
    const heading = app.screen().locator('.clock .heading')
    await expect(heading).toHaveText('距本场开始还有')
    await expect(lotStatuses(app).first()).toContainText('预展中')
    await expect(heading).toHaveText('距本场结束还有', { timeout: 20 * SECOND })
    await expect(lotStatuses(app).first()).toContainText('拍卖中')
    await app.page.waitForTimeout(auctionTimesSetAt + 25 * SECOND - Date.now())
    expect(await lotStatuses(app).allInnerTexts()).not.toContainEqual(expect.stringContaining('拍卖中'))
    await expect(heading).toHaveText('拍卖已结束')
    await expect(depositButton(app)).toHaveText('拍卖已结束')
  })
}

for (const [list, path, productPage] of [
  ['an auction', `${auctionPage}?id=${STUDIO_AUCTION_ID}`, '/pages/auction/auction'],
  ['a channel', `${culturalAuctionPage}?id=100101386`, '/culCreation/pages/goodsDetail/goodsDetail'],
])
  test(`keeps the scroll position of ${list} when the user returns from a product`, async ({ app }) => {
    await app.open(path)
    // at the end of its first page, a channel loads more products
    await cards(app).nth(9).scrollIntoViewIfNeeded()
    const product = cards(app).nth(12)
    await product.scrollIntoViewIfNeeded()
    await waitForNetworkIdle(app.page)
    const getTop = async () => Math.round((await product.boundingBox())!.y)
    const top = await getTop()
    await product.tap()
    await expectPath(app, productPage)
    await app.page.goBack()
    // the list must not move when the page has loaded its data again
    await app.page.waitForTimeout(SECOND)
    await expect.poll(getTop).toBe(top)
  })

test('creates a poster with a QR code that opens the auction', async ({ app, sandbox }) => {
  await app.signIn()
  await openAuction(app)
  await tap(app, '分享')
  const { width, height, link } = await readPoster(app)
  expect([width, height]).toEqual([1920, 3072])
  expect(link).toBe(`${sandbox.baseUrl}/#${auctionPage}?scene=${CELADON_AUCTION_ID}-1`)
  expect(await takeRequests(sandbox, 'take/takeShare/:id')).toHaveLength(1)

  await app.open(link!.split('#')[1])
  await expect(app.screen()).toContainText('山中听松客')
  await tap(app, '去登录')
  await expectPath(app, '/pages/auth/login/login')
})

for (const [description, path] of [
  ['an auction QR code that a signed-out user has shared', `${auctionPage}?scene=${CELADON_AUCTION_ID}-0`],
  ['an auction QR code that an unknown user has shared', `${auctionPage}?scene=${CELADON_AUCTION_ID}-999999`],
  [
    'an auction QR code that a signed-out user has shared in the cultural-creative mall',
    `${culturalAuctionPage}?scene=302-0-1`,
  ],
])
  test(`keeps the user signed in after scanning ${description}`, async ({ app }) => {
    await app.signIn()
    await app.open(path)
    await expect(cards(app).first()).toBeVisible()
    await expect(depositButton(app)).toHaveText('缴纳保证金')
    await depositButton(app).tap()
    await expect(app.screen().locator('.sheet .pay')).toBeVisible()
  })

test('does not ask for a paid deposit again while the deposit status is loading', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await payDepositOnOtherDevice(sandbox, LIN, { takeId: CELADON_AUCTION_ID })
  await sandbox.control('injectFault', { endpoint: 'auction/hasTakeRight/:id', delay: 2 * SECOND })
  await openAuction(app)
  await depositButton(app).tap()
  await expect(depositButton(app)).toHaveText('已缴纳保证金')
  await expect(app.screen().locator('.sheet')).toHaveCount(0)
})

test(
  'keeps the page open if the user goes back from a sheet during an unrelated request',
  { tag: ['@phone', '@older'] },
  async ({ app, sandbox }) => {
    test.skip(!sandbox.phone, 'in browsers, the back button leaves the page')
    const payButton = app.screen().locator('.sheet .pay')
    const errmsg = '暂时无法支付'
    await app.signIn()
    await app.open('/pages/first/first')
    await app.screen().locator('.promotion').nth(2).tap()
    await sandbox.control('injectFault', { endpoint: 'take/collect', delay: 15 * SECOND })
    await tap(app, '关注')
    await depositButton(app).tap()
    await sandbox.control('injectFault', {
      endpoint: 'auction/prepayDeposit',
      delay: 800,
      errno: 700,
      errmsg,
    })
    await payButton.tap()
    // on Android, the first press tries to close the sheet, which stays open during a payment
    if (sandbox.phone === 'os=Android') await app.page.goBack()
    await expect(toast(app)).toContainText(errmsg)

    await app.page.goBack()
    // the back button of Android phones closes the sheet, but the swipe on iPhones has no effect
    await expect(payButton).toBeVisible({ visible: sandbox.phone === 'os=iOS' })
    await expectPath(app, auctionPage)
  },
)

test('reminds followers and users with a deposit before an auction starts', async ({ app, sandbox }) => {
  await sandbox.control('updateAuction', { id: CELADON_AUCTION_ID, startsIn: 10 * MINUTE })
  await payDepositOnOtherDevice(sandbox, LIN, { takeId: CELADON_AUCTION_ID })
  await app.signIn()
  await openAuction(app)
  await tap(app, '关注')
  await expect(toast(app)).toContainText('将会通知您')
  await sandbox.control('advanceClock', { ms: 8 * MINUTE })
  await app.open('/navModule/pages/notice/systemNotice/systemNotice')
  await expect(app.screen()).toContainText('您关注的拍场即将开始')
  await expect(app.screen()).toContainText('您参拍的拍场即将开始')
})

test('lets users follow an auction only until it has ended', async ({ app, sandbox }) => {
  await app.signIn()
  await openAuction(app)
  await tap(app, '关注')
  await expect(toast(app)).toContainText('关注成功')
  await app.page.reload()
  await tap(app, '已关注')
  await expect(app.screen().getByText('关注', { exact: true })).toBeVisible()
  await sandbox.control('updateAuction', { id: CELADON_AUCTION_ID, endsIn: 0 })
  await app.page.reload()
  await tap(app, '关注')
  await expect(toast(app)).toContainText('当前拍场已结束拍卖')
  await tap(app, '已售')
  await expect(lotStatuses(app).first()).toHaveText(/^已结束/)
  await expect(dialog(app)).toHaveCount(0)
})

test('starts both lists of an auction at their first lot', async ({ app, sandbox }) => {
  await sandbox.control('updateAuction', { id: STUDIO_AUCTION_ID, endsIn: 0 })
  await openAuction(app, STUDIO_AUCTION_ID)
  for (const tab of ['已售', '在售']) {
    await app.page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    await expect(cards(app).first()).not.toBeInViewport()
    await tap(app, tab)
    await expect(cards(app).first()).toBeInViewport()
  }
})
