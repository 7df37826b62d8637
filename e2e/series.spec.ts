import { phoneDevice } from './browser'
import { expect, LIN, SONG, test as baseTest, runWithApp, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  expectPath,
  holdRequests,
  modifyResponse,
  requestAs,
  takeRequests,
  tap,
  toast,
} from './steps'

/** Adds a second app for another user. */
const test = baseTest.extend<{ secondUserApp: App }>({
  secondUserApp: async ({ browser, sandbox }, use) => {
    const context = await browser.newContext({ ...phoneDevice, deviceScaleFactor: 1 })
    await runWithApp(await context.newPage(), sandbox, use)
    await context.close()
  },
})

const seriesFolder = '/seriesNft/pages'
const marketPage = '/zefDANFT/pages/nftLeak/nftLeak'
const offerPage = '/zefDANFT/pages/leakDetail/leakDetail'

/** Id of Lin's copy of the digital collectible 寒香独步, which shows plum blossoms. */
const PLUM_COPY_ID = 10003
/** Id of a copy that Lin has put on sale for 68 yuan. */
const COPY_ON_SALE_ID = 10011

/** A user's copy of a digital collectible. */
interface Copy {
  id: number
  /** Id of the collectible that this is a copy of. */
  workId: number
  ownerId: number
}
const fetchOwnerId = async (sandbox: Sandbox, id: number) =>
  (await sandbox.control<Copy[]>('listSeriesCopies')).find((copy) => copy.id === id)!.ownerId
const fetchPaidPurchases = async (sandbox: Sandbox) =>
  (await sandbox.control<{ isPaid: boolean; title: string; amount: number }[]>('listSeriesPurchases')).filter(
    ({ isPaid }) => isPaid,
  )
const confirmPayment = (app: App) => paymentPage(app).getByText('确认支付').tap()
const cardWithName = (app: App, name: string) => app.screen().locator('.card', { hasText: name })

test('charges the buyer of digital copies only once when the reply to the payment is lost', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource|Failed to fetch/)
  await app.signIn(SONG)
  await app.open(`${seriesFolder}/seriesOrderDetail/seriesOrderDetail?id=701`)
  const initialPurchaseCount = (await fetchPaidPurchases(sandbox)).length
  const initialCopyCount = (await sandbox.control<Copy[]>('listSeriesCopies')).length
  await app.screen().locator('.buy').tap()
  await app.screen().locator('.number input').fill('3')
  const totalRow = app.screen().locator('.row', { hasText: '合计' })
  await expect(totalRow).toContainText('186')
  // if the price has changed, the app must show the new price before it charges anything
  await sandbox.control('updateSeries', { id: 701, price: 24.9 })
  await app.screen().locator('.confirm').tap()
  await expect(toast(app)).toContainText('价格已变化')
  await expect(totalRow).toContainText('74.70')

  await app.page.route(
    '**/cashier/*/pay',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await app.screen().locator('.confirm').tap()
  await expect(paymentPage(app).locator('strong')).toHaveText('￥74.70')
  await confirmPayment(app)
  await paymentPage(app).getByText('取消').tap()
  await expect(toast(app)).toContainText('支付成功')
  await expectPath(app, `${seriesFolder}/seriesCollect/seriesCollect`)
  expect(await fetchPaidPurchases(sandbox)).toHaveLength(initialPurchaseCount + 1)
  expect(await sandbox.control<Copy[]>('listSeriesCopies')).toHaveLength(initialCopyCount + 3)

  // a series without remaining copies is marked as sold out
  await sandbox.control('updateSeries', { id: 703, startsIn: -1000, left: 0 })
  await app.open(`${seriesFolder}/seriesOrderDetail/seriesOrderDetail?id=703`)
  await expect(app.screen()).toContainText('已售罄')
})

test('hides the sections of a series page for which the server sends no data', async ({ app }) => {
  // `seriesDetailsVo` is the series, `nftStars` its publishers, `worksListVo` its artworks, and `nftReward` the reward
  // for collecting all of them
  await modifyResponse<{ seriesDetailsVo: object; worksListVo: unknown }>(app, '**/series/701*', (data) => {
    Object.assign(data.seriesDetailsVo, { publishTime: null, nftStars: null, desc: null })
    Object.assign(data, { worksListVo: null, nftReward: null })
  })
  await app.open(`${seriesFolder}/seriesOrderDetail/seriesOrderDetail?id=701`)
  await expect(app.screen()).toHaveText(/^\s*系列详情\s*江山四时\s*发行\s*600 份\s*￥62\s*立即购买/)
})

/** Opens Lin's copy from the page of its series. */
async function openPlumCopy(app: App) {
  await app.screen().getByText('寒香独步', { exact: true }).first().tap()
  await app
    .screen()
    .locator('.copy', { hasText: `#${PLUM_COPY_ID}` })
    .tap()
  await expectPath(app, `${seriesFolder}/seriesWork/seriesWork`)
}

/** Fills in the gift form, and taps the button that pays the transfer fee. */
async function startGift(app: App) {
  await app.screen().locator('.input input').fill(SONG)
  await tap(app, '查找用户')
  await expect(app.screen()).toContainText('江南青瓦居')
  await tap(app, '确定')
  await tap(app, '支付转移费')
}

test('transfers a collectible to another user only after the transfer fee is paid', async ({
  app,
  secondUserApp,
  sandbox,
}) => {
  await app.signIn(LIN)
  await app.open(`${seriesFolder}/seriesDetail/seriesDetail?id=701`)
  await openPlumCopy(app)
  await app.page.goBack()
  await openPlumCopy(app)
  await tap(app, '转赠')
  const phoneField = app.screen().locator('.input input')
  await phoneField.fill(SONG)
  await tap(app, '查找用户')
  await expect(app.screen()).toContainText('江南青瓦居')
  // the form shows the user with the entered phone number. When the number changes, that user must disappear
  await phoneField.fill('13900000009')
  await expect(app.screen()).not.toContainText('江南青瓦居')
  await tap(app, '查找用户')
  await expect(app.screen()).toContainText('该手机号未注册')
  await startGift(app)
  await paymentPage(app).getByText('取消').tap()
  await expect(toast(app)).toContainText('支付失败')
  expect(await fetchOwnerId(sandbox, PLUM_COPY_ID)).toBe(1)

  await app.open(`${seriesFolder}/seriesWork/seriesWork?id=${PLUM_COPY_ID}`)
  await expect(app.screen()).toContainText('该转赠未完成')
  await tap(app, '取消转赠')
  await expect(toast(app)).toContainText('取消成功')
  await tap(app, '转赠')
  await startGift(app)
  await confirmPayment(app)
  await expectPath(app, `${seriesFolder}/transform/transform`)
  await expect(app.screen().locator('.line').first()).toContainText(/寒香独步.*江\*\*居/s)
  expect(await fetchOwnerId(sandbox, PLUM_COPY_ID)).toBe(2)

  await secondUserApp.signIn(SONG)
  await secondUserApp.open(`${seriesFolder}/seriesCollect/seriesCollect`)
  await expect(secondUserApp.screen()).toContainText('其他藏家转赠给您新的系列作品')
  await tap(secondUserApp, '知道了')
  await secondUserApp.open(`${seriesFolder}/transform/transform`)
  await tap(secondUserApp, '转赠给我')
  await expect(secondUserApp.screen().locator('.line').first()).toContainText(/寒香独步.*山\*\*客/s)
})

test('does not open the payment for a cancelled gift if its order arrives late', async ({ app, sandbox }) => {
  await app.signIn(LIN)
  await app.open(`${seriesFolder}/seriesDetail/seriesDetail?id=701`)
  await openPlumCopy(app)
  await tap(app, '转赠')
  let sendReply = () => {}
  const replySignal = new Promise<void>((resolve) => (sendReply = resolve))
  await app.page.route(
    '**/series/give/*/*',
    async (route) => {
      const response = await route.fetch()
      await replySignal
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  await startGift(app)
  await expect.poll(async () => (await takeRequests(sandbox, 'series/give/:user/:copy')).length).toBe(1)
  await app.page.goBack()
  await openPlumCopy(app)
  await tap(app, '取消转赠')
  await expect(toast(app)).toContainText('取消成功')
  await tap(app, '转赠')
  await startGift(app)
  sendReply()
  await confirmPayment(app)
  await expectPath(app, `${seriesFolder}/transform/transform`)
  expect(await fetchOwnerId(sandbox, PLUM_COPY_ID)).toBe(2)
})

test(
  'lets users go back although a notice has opened on the previous page',
  { tag: ['@phone', '@older'] },
  async ({ app }) => {
    let sendGifts = () => {}
    const giftsSignal = new Promise<void>((resolve) => (sendGifts = resolve))
    await modifyResponse<{ total: number }>(app, '**/series/gift*', async (gifts) => {
      gifts.total = 1
      await giftsSignal
    })
    await app.signIn(LIN)
    await app.open(`${seriesFolder}/seriesCollect/seriesCollect`)
    await tap(app, '江山四时')
    await expectPath(app, `${seriesFolder}/seriesDetail/seriesDetail`)
    const giftsResponse = app.page.waitForResponse('**/series/gift*')
    sendGifts()
    await giftsResponse
    await app.page.waitForLoadState('networkidle')
    await app.page.goBack()
    await expectPath(app, `${seriesFolder}/seriesCollect/seriesCollect`)
    await expect(app.screen()).toContainText('其他藏家转赠给您新的系列作品')
  },
)

test(
  'keeps a payment sheet open during the payment, but lets users leave the page',
  { tag: ['@phone', '@older'] },
  async ({ app, sandbox }) => {
    test.skip(!sandbox.phone, 'in browsers, the back button leaves the page')
    const payButton = app.screen().getByText('支付转移费')
    const delayPayment = () => sandbox.control('injectFault', { endpoint: 'order/prepay', delay: 1500 })
    await app.signIn(LIN)
    await app.open(`${seriesFolder}/seriesDetail/seriesDetail?id=701`)
    await openPlumCopy(app)
    await tap(app, '转赠')
    await delayPayment()
    await startGift(app)
    if (sandbox.phone === 'os=Android') await app.page.goBack()
    await paymentPage(app).getByText('取消').tap()
    await expect(toast(app)).toContainText('支付失败')

    // after the payment, going back affects only the sheet again. On iPhones, an open sheet turns off the swipe
    await app.page.goBack()
    if (sandbox.phone === 'os=Android') {
      await expect(payButton).toBeHidden()
      await tap(app, '确定')
    }
    await delayPayment()
    await payButton.tap()
    await app.page.goBack()
    if (sandbox.phone === 'os=Android') await app.page.goBack()
    await expectPath(app, `${seriesFolder}/seriesDetail/seriesDetail`)
  },
)

test('publishes a price only after the user has seen it with its fees', async ({ app, sandbox }) => {
  await app.signIn(LIN)
  await app.open(`${seriesFolder}/salePage/salePage?id=${PLUM_COPY_ID}`)
  const priceField = app.screen().locator('.input input')
  const fetchPrices = async () => (await requestAs(sandbox, LIN, 'series/on/sell')).map(({ price }) => price)
  const initialPrices = await fetchPrices()
  await priceField.fill('')
  await tap(app, '发布')
  await expect(toast(app)).toContainText('输入内容已自动调整')
  await expect(priceField).toHaveValue('62')

  // type a price and tap the button immediately. The framework reports the last digits only after the tap
  const publishButton = await app.screen().getByText('发布', { exact: true }).elementHandle()
  await priceField.evaluate((field: HTMLInputElement, button) => {
    field.focus()
    for (const price of ['3', '34', '345']) {
      field.value = price
      field.dispatchEvent(new Event('input', { bubbles: true }))
    }
    field.blur()
    ;(button as HTMLElement).click()
  }, publishButton)
  await expect(app.screen()).toContainText(/转售价\s*￥345/)
  expect(await fetchPrices()).toEqual(initialPrices)
  await tap(app, '发布')
  await expectPath(app, `${seriesFolder}/saleWorks/saleWorks`)
  expect(await fetchPrices()).toContain(345)
})

test('updates the sale form that the seller opens again before the new price is saved', async ({ app }) => {
  const priceField = app.screen().locator('.input input')
  await app.signIn(LIN)
  await app.open(`${offerPage}?id=${COPY_ON_SALE_ID}`)
  await tap(app, '编辑')
  await priceField.fill('88')
  const savePrice = await holdRequests(app, '**/series/works/sell/update')
  await tap(app, '发布')
  await app.page.goBack()
  await expectPath(app, offerPage)
  await tap(app, '编辑')
  await expect(priceField).toHaveValue('68')
  savePrice()
  await expect(priceField).toHaveValue('88')
})

test(
  'one step back closes the consignment list after a copy was edited or delisted',
  { tag: '@phone' },
  async ({ app }) => {
    const listPath = `${seriesFolder}/saleWorks/saleWorks`
    const userCenterPath = '/zefDANFT/pages/center/center'
    const openListedCopy = async () => {
      await tap(app, '寄售记录')
      await expectPath(app, listPath)
      await tap(app, '青花冰梅纹赏瓶')
      await expectPath(app, offerPage)
    }
    await app.signIn(LIN)
    await app.open(userCenterPath)
    await openListedCopy()
    await tap(app, '编辑')
    await tap(app, '发布')
    await expectPath(app, listPath)
    await app.page.goBack()
    await expectPath(app, userCenterPath)

    await openListedCopy()
    await tap(app, '下架')
    await tap(app, '确定下架')
    await expectPath(app, listPath)
    await app.page.goBack()
    await expectPath(app, userCenterPath)
  },
)

test('sells each collectible to a single buyer at its current price', async ({
  app,
  secondUserApp,
  sandbox,
}) => {
  await app.signIn(LIN)
  await app.open(`${seriesFolder}/seriesWork/seriesWork?id=${PLUM_COPY_ID}`)
  await tap(app, '出售')
  // the app suggests the price that was last paid
  await expect(app.screen().locator('.input input')).toHaveValue('62')
  await app.screen().locator('.input input').fill('.5')
  await app.screen().locator('.input input').blur()
  await expect(app.screen()).toContainText(/预计收益\s*￥0.44/)
  await app.screen().locator('.input input').fill('33')
  // uni-app reports typed text with a short delay
  await app.page.waitForTimeout(300)
  await app.screen().locator('.input input').blur()
  await expect(app.screen()).toContainText(/平台使用费5%\s*￥1.65.*￥1.65.*预计收益\s*￥29.7/s)
  // the server lists the collectible, but its reply is lost
  app.allowErrors(/Failed to load resource/)
  await sandbox.control('injectFault', { endpoint: 'series/works/sell/:copy/:price', dropReply: true })
  await tap(app, '发布')
  await expectPath(app, `${seriesFolder}/saleWorks/saleWorks`)
  await expect(app.screen().locator('.line', { hasText: '寒香独步' })).toContainText('￥33')

  await secondUserApp.signIn(SONG)
  await secondUserApp.open(marketPage)
  await cardWithName(secondUserApp, '寒香独步').getByText('购买').tap()
  await expectPath(secondUserApp, offerPage)
  await secondUserApp.screen().locator('.buy').first().tap()
  await expect(secondUserApp.screen().locator('.sum')).toContainText('￥34')
  // the seller changes the price while the payment sheet is open
  const offers = await requestAs(sandbox, LIN, 'series/on/sell')
  const { id } = offers.find(({ name }) => name === '寒香独步')!
  const changePrice = (price: number) =>
    requestAs(sandbox, LIN, 'series/works/sell/update', { id, price, onSell: true })
  await changePrice(330)
  await tap(secondUserApp, '支付')
  await expect(toast(secondUserApp)).toContainText('价格已变化')
  await expect(secondUserApp.screen().locator('.sum')).toContainText('￥331')
  await changePrice(300)
  await tap(secondUserApp, '支付')
  await expect(secondUserApp.screen().locator('.sum')).toContainText('￥301')
  await tap(secondUserApp, '支付')
  await expect(paymentPage(secondUserApp).locator('strong')).toHaveText('￥301.00')
  const fetchBalance = async () =>
    (await sandbox.control<{ balance: number }>('getResaleBalance', { mobile: LIN })).balance
  const previousBalance = await fetchBalance()
  await confirmPayment(secondUserApp)
  await expectPath(secondUserApp, `${seriesFolder}/saleWorks/saleWorks`)
  await expect(secondUserApp.screen().locator('.line').first()).toContainText(/寒香独步.*山\*\*客/s)
  expect((await fetchBalance()) - previousBalance).toBeCloseTo(270)
  await tap(app, '我卖出的')
  await expect(app.screen().locator('.line').first()).toContainText(/寒香独步.*江\*\*居/s)
  expect(await fetchOwnerId(sandbox, PLUM_COPY_ID)).toBe(2)

  // both users try to buy the same collectible from a third user
  for (const buyer of [app, secondUserApp]) {
    await buyer.open(marketPage)
    await cardWithName(buyer, '粉色芍药').getByText('购买').tap()
    await expectPath(buyer, offerPage)
    await buyer.screen().locator('.buy').first().tap()
    await tap(buyer, '支付')
    await expect(paymentPage(buyer).locator('strong')).toHaveText('￥73.00')
  }
  const initialPurchaseCount = (await fetchPaidPurchases(sandbox)).length
  await confirmPayment(secondUserApp)
  await expectPath(secondUserApp, `${seriesFolder}/saleWorks/saleWorks`)
  app.allowErrors(/Failed to load resource/)
  await confirmPayment(app)
  // the server rejects the order, which doesn't prove that nothing was paid
  await expect(dialog(app)).toContainText('付款尚未确认')
  await expect(app.screen()).toContainText('该作品已售出或下架')
  expect(await fetchPaidPurchases(sandbox)).toHaveLength(initialPurchaseCount + 1)
  const boughtCollectibles = await requestAs(sandbox, LIN, 'series/got')
  expect(boughtCollectibles.map(({ name }) => name)).not.toContain('粉色芍药')
  expect(await takeRequests(sandbox, 'series/buy/personal/:id')).toHaveLength(3)
})

test('continues an audio artwork at the position to which the user drags the slider', async ({ app }) => {
  await app.open(`${seriesFolder}/seriesWork/seriesWork?id=70105&type=1`)
  const audioBar = app.screen().locator('.audio-bar')
  await audioBar.locator('.button').tap()
  await expect(audioBar).toContainText('/ 00:15')
  await audioBar.locator('uni-slider').tap()
  await expect(audioBar).toContainText(/00:(08|09|1\d) \//)

  const { x, y, width, height } = (await audioBar.locator('.uni-slider-handle').boundingBox())!
  const devTools = await app.page.context().newCDPSession(app.page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...xPositions: number[]) =>
    devTools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: xPositions.map((x) => ({ x, y: y + height / 2 })),
    })
  await touch('touchStart', x + width / 2)
  await touch('touchMove', x - 20)
  await touch('touchMove', x - 200)
  // the audio continues while the finger rests
  await app.page.waitForTimeout(500)
  await touch('touchEnd')
  await expect(audioBar).toContainText(/00:0[0-3] \//)
})
