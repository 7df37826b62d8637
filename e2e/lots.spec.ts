import { phoneDevice } from './browser'
import { expect, LIN, SONG, test as baseTest, runWithApp, type App, type Sandbox } from './fixtures'
import {
  expectPath,
  paymentPage,
  loseReply,
  payDepositOnOtherDevice,
  returnToPage,
  setVisibility,
  takeRequests,
  tap,
} from './steps'

/** Adds a second app for another bidder. */
const test = baseTest.extend<{ otherApp: App }>({
  otherApp: async ({ browser, sandbox }, use) => {
    const context = await browser.newContext({ ...phoneDevice, deviceScaleFactor: 1 })
    await runWithApp(await context.newPage(), sandbox, use)
    await context.close()
  },
})

const mainLotPage = '/pages/auction/auction'
const culturalLotPage = '/culCreation/pages/aucsDetail/aucsDetail'
const modernLotPage = '/modernArt/pages/auction/auction'

/** A lot of the main mall without deposit. The highest of its seven bids is 6,070 yuan. The increment is 50 yuan. */
const CENSER_LOT_ID = 10182
/** A lot of the modern-art mall. The highest of its seven bids is 2,270 yuan, and the increment is 50 yuan. */
const RABBIT_LOT_ID = 10107
/** A lot of the modern-art mall with a highest bid of 2,690 yuan. */
const RIPPLES_LOT_ID = 10222
/** The pages of this lot and of `RIPPLES_LOT_ID` show each other as related lots. */
const PINES_LOT_ID = 10054
/** A lot of the cultural-creative mall with a deposit. Its highest bid is 910 yuan, and the increment is 50 yuan. */
const CICADA_LOT_ID = 10045
/** A lot with a starting price of 11,880 yuan and an increment of 500 yuan. */
const ID_OF_LOT_WITHOUT_BIDS = 10050

const BID_ENDPOINT = 'auction/handsUp/:id/:amount'

const SECOND = 1000
const HOUR = 3600 * SECOND

const currentPrice = (app: App) => app.screen().locator('.sale .price')
const bidStatus = (app: App) => app.screen().locator('.sale .standing')
const saleStatus = (app: App) => app.screen().locator('.sale .state')
const latestBid = (app: App) => app.screen().locator('.list .row').first()
const bidButton = (app: App) => app.screen().locator('.main .button')
const bidAmount = (app: App) => app.screen().locator('.stepper .amount')
const confirmButton = (app: App) => app.screen().locator('.sheet .confirm')
const resultDialog = (app: App) => app.screen().locator('.card', { hasText: '知道了' })
const offlineNotice = (app: App) => app.screen().locator('.offline').first()

/**
 * Opens the bid sheet, expects an amount there, and confirms the bid after the short delay in which the app ignores
 * taps.
 */
async function placeBid(app: App, expectedAmount: string) {
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText(expectedAmount)
  await app.page.waitForTimeout(600)
  await confirmButton(app).tap()
}

async function openLot(app: App, mobile: string, path: string) {
  await app.signIn(mobile)
  await app.open(path)
  await expect(latestBid(app)).toBeVisible()
  // wait until the app has received the latest bid through the socket, and stored it as `objData`
  await app.page.waitForFunction(() => 'objData' in localStorage)
}

interface AuctionInfo {
  bid_records: { records: { userId: number; bidPrice: number }[] }
}

/** Returns the amounts of all bids by a user on a lot, latest first. */
async function fetchBidAmounts(sandbox: Sandbox, lotId: number, userId: number) {
  const reply = await fetch(`${sandbox.baseUrl}/tamricwx/wx/goods/detail?id=${lotId}`)
  const { data } = (await reply.json()) as { data: { auction_info: AuctionInfo } }
  return data.auction_info.bid_records.records
    .filter((record) => record.userId === userId)
    .map(({ bidPrice }) => bidPrice)
}

/** Returns how many unpaid orders the second bidder has. */
async function countUnpaidOrders(sandbox: Sandbox) {
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: SONG })
  const countsUrl = `${sandbox.baseUrl}/tamricwx/wx/order/orderListNumber`
  const reply = await fetch(countsUrl, { headers: { 'X-Qvr-Token': token } })
  return ((await reply.json()) as { PendingPayment: number }).PendingPayment
}

test(
  'shows each bid to the other bidder immediately',
  { tag: ['@phone', '@older'] },
  async ({ app, otherApp }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await openLot(otherApp, SONG, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    // the timeout is generous for busy machines. `npm run bench` measures the actual delay
    const withinThreeSeconds = { timeout: 3 * SECOND }

    await placeBid(app, '￥6,120')
    await expect(currentPrice(otherApp)).toHaveText('￥6,120', withinThreeSeconds)
    await expect(latestBid(otherApp)).toContainText('山中听松客', withinThreeSeconds)
    await expect(bidButton(otherApp)).toContainText('￥6,170', withinThreeSeconds)
    await expect(bidStatus(app)).toHaveText('您已领先')
    await expect(resultDialog(app)).toContainText('6,120')
    await expect(resultDialog(app)).toBeHidden()

    await placeBid(otherApp, '￥6,170')
    await expect(currentPrice(app)).toHaveText('￥6,170', withinThreeSeconds)
    await expect(bidStatus(app)).toHaveText('您已出局', withinThreeSeconds)
    await expect(latestBid(app)).toContainText('江南青瓦居', withinThreeSeconds)
    await expect(bidButton(app)).toContainText('￥6,220', withinThreeSeconds)

    await placeBid(app, '￥6,220')
    await expect(bidStatus(app)).toHaveText('您已领先')
    await app.open('/pages/first/first')
    await expect(app.screen()).toContainText('Velmora')
    await placeBid(otherApp, '￥6,270')
    await expect(app.screen()).toContainText('6,270')
    await expect(resultDialog(otherApp)).toBeHidden()

    // the highest bidder can't outbid themselves
    await bidButton(otherApp).tap()
    await otherApp.page.waitForTimeout(600)
    await confirmButton(otherApp).tap()
    await expect(otherApp.page.locator('uni-modal')).toContainText('你已是出价最高')
  },
)

test('updates the status of a lot for both bidders when the lot starts and ends', async ({
  app,
  otherApp,
  sandbox,
}) => {
  await Promise.all([
    openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`),
    openLot(otherApp, SONG, `${mainLotPage}?id=${CENSER_LOT_ID}`),
  ])
  const initialUnpaidCount = await countUnpaidOrders(sandbox)
  await sandbox.control('updateLot', { id: CENSER_LOT_ID, startsIn: 8 * SECOND, endsIn: 24 * SECOND })
  await Promise.all([app.page.reload(), otherApp.page.reload()])
  await expect(saleStatus(app)).toContainText('预展中')
  await bidButton(app).tap()
  await expect(bidAmount(app)).toBeHidden()

  await expect(saleStatus(app)).toContainText('距结束')
  await placeBid(app, '￥6,120')
  await expect(bidStatus(app)).toHaveText('您已领先')
  await placeBid(otherApp, '￥6,170')
  await expect(bidStatus(app)).toHaveText('您已出局')
  // keep the bid sheet open until the lot has ended
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText('￥6,220')

  await expect(saleStatus(app)).toHaveText('已结束', { timeout: 20 * SECOND })
  await expect(bidStatus(app)).toHaveText('未中拍')
  await expect(confirmButton(app)).toHaveText('拍卖已结束')
  await expect(bidStatus(otherApp)).toHaveText('恭喜中拍')
  await expect(latestBid(otherApp)).toContainText('成交')
  await sandbox.control('takeRequests')
  await confirmButton(app).tap()
  await bidButton(otherApp).tap()
  await expect(bidButton(otherApp)).toHaveText('拍卖已结束')
  await expect(bidAmount(otherApp)).toBeHidden()
  const requests = await sandbox.control<{ endpoint: string }[]>('takeRequests')
  expect(requests.filter(({ endpoint }) => endpoint.startsWith('auction/'))).toEqual([])

  await expect.poll(() => countUnpaidOrders(sandbox)).toBe(initialUnpaidCount + 1)
})

test.describe('connection of a lot page', () => {
  /** Timeout for a page to show either the current state or an offline notice. */
  const withinTwoSeconds = { timeout: 2 * SECOND }

  test('shows an offline notice until a dropped connection is restored', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await expect(offlineNotice(app)).toBeHidden()
    await sandbox.control('dropSockets')
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
    await expect(offlineNotice(app)).toBeVisible(withinTwoSeconds)
    await expect(offlineNotice(app)).toBeHidden()
    await expect(currentPrice(app)).toHaveText('￥6,120', withinTwoSeconds)
    await expect(latestBid(app)).toContainText('江南青瓦居', withinTwoSeconds)
  })

  /**
   * Redirects the auction socket through the test, which can then delay its messages or let the connection die without
   * being closed.
   */
  async function controlSocket(app: App) {
    const connection = { isDead: false, delayMs: 0 }
    await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
      if (connection.isDead) return void socket.close()
      const deliverMessage = (text: string | Buffer) => void (connection.isDead || socket.send(text))
      socket.connectToServer().onMessage((text) => void setTimeout(deliverMessage, connection.delayMs, text))
    })
    return connection
  }

  test('shows an offline notice when the connection dies silently', async ({ app, sandbox }) => {
    const connection = await controlSocket(app)
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    connection.isDead = true
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
    await expect(offlineNotice(app)).toBeVisible({ timeout: 6 * SECOND })
    connection.isDead = false
    await expect(offlineNotice(app)).toBeHidden()
    await expect(currentPrice(app)).toHaveText('￥6,120', withinTwoSeconds)

    // the app must detect a dead connection faster while the bid sheet is open
    await bidButton(app).tap()
    await app.page.waitForTimeout(1500)
    connection.isDead = true
    await offlineNotice(app).waitFor({ timeout: 2.3 * SECOND })
  })

  test('shows no offline notice when the network is merely slow', async ({ app }) => {
    const connection = await controlSocket(app)
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    connection.delayMs = 1.4 * SECOND
    await bidButton(app).tap()
    await expect(bidAmount(app)).toBeVisible()
    await expect(offlineNotice(app).waitFor({ timeout: 6 * SECOND })).rejects.toThrow('Timeout')
  })

  test('shows the final result when the connection dies just before the lot ends', async ({
    app,
    sandbox,
  }) => {
    const connection = await controlSocket(app)
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: LIN })
    await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: 9 * SECOND })
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await expect(bidStatus(app)).toHaveText('您已领先')
    await expect(saleStatus(app)).toHaveText(/00\s*:\s*00\s*:\s*0[23]/)
    connection.isDead = true
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
    // reject the first request for the final result, because all clients reload a lot when it ends and the server may
    // be too busy
    await sandbox.control('injectFault', { endpoint: 'goods/detail', errno: 502 })
    await expect(saleStatus(app)).toHaveText('已结束')
    await expect(bidStatus(app)).toHaveText('未中拍', withinTwoSeconds)
    await expect(currentPrice(app)).toHaveText('￥6,170')
    await expect(latestBid(app)).toContainText('江南青瓦居')
  })

  test('says that the result is being confirmed while the server is too busy to send it', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: LIN })
    await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: 9 * SECOND })
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await expect(bidStatus(app)).toHaveText('您已领先')
    await sandbox.control('injectFault', { endpoint: 'goods/detail', errno: 502, times: 5 })
    await expect(saleStatus(app)).toHaveText('已结束 | 结果确认中')
    await expect(bidStatus(app)).toHaveText('恭喜中拍')
    await expect(saleStatus(app)).toHaveText('已结束')
  })

  test('shows the current price after returning from another app', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await setVisibility(app, 'hidden')
    await expect.poll(() => sandbox.control('listConnections')).toEqual([])
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
    await setVisibility(app, 'visible')
    await expect(currentPrice(app)).toHaveText('￥6,120', withinTwoSeconds)
    await expect(latestBid(app)).toContainText('江南青瓦居', withinTwoSeconds)
  })

  test('shows the current price after navigating back from related lots', async ({ app, sandbox }) => {
    const openRelatedLot = (name: string) => app.screen().locator('.card', { hasText: name }).tap()
    await sandbox.control('updateLot', { id: RIPPLES_LOT_ID, deposit: 0 })
    // open this lot twice: directly, and as a related lot of `PINES_LOT_ID`
    await openLot(app, LIN, `${modernLotPage}?id=${RIPPLES_LOT_ID}`)
    await openRelatedLot('松月夜话')
    await expect(currentPrice(app)).toHaveText('￥5,770')
    await openRelatedLot('清涟')
    await expect(latestBid(app)).toContainText('￥2,690', withinTwoSeconds)
    await sandbox.control('placeBid', { id: RIPPLES_LOT_ID, mobile: SONG })
    await expect(latestBid(app)).toContainText('￥2,740', withinTwoSeconds)
    await app.page.goBack()
    await expect(currentPrice(app)).toHaveText('￥5,770')
    await sandbox.control('placeBid', { id: RIPPLES_LOT_ID, mobile: LIN })
    await app.page.goBack()
    await expect(currentPrice(app)).toHaveText('￥2,790', withinTwoSeconds)
    await expect(latestBid(app)).toContainText('山中听松客', withinTwoSeconds)
  })

  test('shows a lot as ended if its end time passed while the phone was asleep', async ({ app, sandbox }) => {
    await app.page.clock.install()
    await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: HOUR })
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await expect(saleStatus(app)).toContainText('距结束')
    await sandbox.control('advanceClock', { ms: 2 * HOUR })
    await app.page.clock.fastForward(2 * HOUR)
    await expect(saleStatus(app)).toHaveText('已结束', withinTwoSeconds)
    await expect(bidButton(app)).toHaveText('拍卖已结束', withinTwoSeconds)
  })

  test('shows the correct remaining time when the phone clock is wrong or changed', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: HOUR })
    await app.page.clock.install({ time: Date.now() + 30 * HOUR })
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await expect(saleStatus(app)).toHaveText(/距结束\s*00\s*:\s*59\s*:/, withinTwoSeconds)
    await app.page.clock.setSystemTime(Date.now() - 50 * HOUR)
    await app.page.waitForTimeout(2 * SECOND)
    await expect(saleStatus(app)).toHaveText(/距结束\s*00\s*:\s*59\s*:/)
  })

  test('updates the remaining time after the phone slept, even if a request is still pending', async ({
    app,
    sandbox,
  }) => {
    await app.page.clock.install()
    await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: HOUR })
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await app.page.route('**/goods/detail**', () => {}, { times: 1 })
    for (const expectedTime of [/距结束/, /距结束\s*00\s*:\s*(40|39)\s*:/]) {
      await sandbox.control('advanceClock', { ms: HOUR / 6 })
      await app.page.clock.fastForward(HOUR / 6)
      await expect(saleStatus(app)).toHaveText(expectedTime, withinTwoSeconds)
    }
  })

  test('ignores a stale reply that arrives after a newer bid', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
    await expect(currentPrice(app)).toHaveText('￥6,120')
    // simulate an outdated reply: another bid arrives after the server has read the price for the reply
    await app.page.route(
      '**/goods/detail**',
      async (route) => {
        const reply = await route.fetch()
        await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: LIN })
        await new Promise((resolve) => setTimeout(resolve, 500))
        await route.fulfill({ response: reply })
      },
      { times: 1 },
    )
    await sandbox.control('dropSockets')
    await expect(currentPrice(app)).toHaveText('￥6,170')
    await app.page.waitForTimeout(SECOND)
    await expect(currentPrice(app)).toHaveText('￥6,170')
    await expect(bidStatus(app)).toHaveText('您已领先')
  })
})

test('shows an ended lot without an offline notice, even if its socket receives no messages', async ({
  app,
  sandbox,
}) => {
  let connectionCount = 0
  await app.page.routeWebSocket(/\/wx\/auction\//, () => void connectionCount++)
  await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: -SECOND })
  await app.open(`${mainLotPage}?id=${CENSER_LOT_ID}`)
  await expect(saleStatus(app)).toHaveText('已结束')
  await expect(latestBid(app)).toContainText('￥6,070')
  await expect(offlineNotice(app).waitFor({ timeout: 8 * SECOND })).rejects.toThrow('Timeout')
  expect(connectionCount).toBe(1)
})

test.describe('placing a bid', () => {
  test('sends the bid only once when the reply is slow', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await sandbox.control('injectFault', { endpoint: BID_ENDPOINT, delay: 3 * SECOND })
    await placeBid(app, '￥6,120')
    await expect(confirmButton(app)).toHaveText('正在提交出价…')
    await app.page.waitForTimeout(2200)
    await confirmButton(app).tap()
    await expect(resultDialog(app)).toContainText('出价成功')
    expect(await fetchBidAmounts(sandbox, CENSER_LOT_ID, 1)).toEqual([6120])
  })

  test('shows a bid as successful when its reply is lost', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await app.page.route('**/handsUp/**', loseReply, { times: 1 })
    await placeBid(app, '￥6,120')
    await expect(resultDialog(app)).toContainText('出价成功')
    expect(await fetchBidAmounts(sandbox, CENSER_LOT_ID, 1)).toEqual([6120])
  })

  test('does not open the sign-in page because of a bid on a lot that the user has left', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('updateLot', { id: RIPPLES_LOT_ID, deposit: 0 })
    await openLot(app, LIN, `${modernLotPage}?id=${RIPPLES_LOT_ID}`)
    // the reply to the bid reports an expired session. By then, the user has opened another lot, so the app must not
    // open the sign-in page
    await sandbox.control('injectFault', { endpoint: BID_ENDPOINT, delay: 3 * SECOND, errno: 501 })
    const bidResponse = app.page.waitForResponse('**/handsUp/**')
    await placeBid(app, '￥2,740')
    await app.screen().getByText('加价幅度').last().tap()
    await app.screen().locator('.card', { hasText: '松月夜话' }).tap()
    await bidResponse
    await app.page.waitForTimeout(500)
    const [{ rooms }] = await sandbox.control<{ rooms: string[] }[]>('listConnections')
    expect(rooms).toEqual([String(PINES_LOT_ID)])
  })

  test('shows a bid as successful if the server accepted the bid although the request failed', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await placeBid(app, '￥6,120')
    await app.page.waitForTimeout(200)
    // place the bid on the server, as if the request had arrived after all
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: LIN })
    await expect(resultDialog(app)).toContainText('出价成功')
  })

  test('shows the result of a bid that was confirmed only after the timeout', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    let releaseBid = () => {}
    await app.page.route('**/handsUp/**', (route) => void (releaseBid = () => void route.continue()))
    await placeBid(app, '￥6,120')
    await expect(app.page.locator('uni-modal')).toContainText('尚未确认您的出价', { timeout: 6500 })
    await expect(confirmButton(app)).toHaveText('确认')
    releaseBid()
    // wait until the app knows the result. It shows the result only after the user has closed the first dialog
    await app.page.waitForTimeout(2500)
    await app.page.locator('uni-modal').getByText('确定').tap()
    await expect(resultDialog(app)).toContainText('出价成功')
    expect(await fetchBidAmounts(sandbox, CENSER_LOT_ID, 1)).toEqual([6120])
  })

  test('ignores the result of an earlier bid after the user has placed a new bid', async ({
    app,
    sandbox,
  }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    let releaseFirstBid = () => {}
    await app.page.route('**/handsUp/**', (route) => void (releaseFirstBid = () => void route.continue()), {
      times: 1,
    })
    await placeBid(app, '￥6,120')
    await app.page.locator('uni-modal').getByText('确定').tap()
    await app.screen().getByRole('button', { name: '+' }).tap()
    await confirmButton(app).tap()
    await expect(resultDialog(app)).toContainText('6,170')
    releaseFirstBid()
    await expect(resultDialog(app)).toBeHidden()
    await expect(resultDialog(app).waitFor({ timeout: 4 * SECOND })).rejects.toThrow('Timeout')
    expect(await fetchBidAmounts(sandbox, CENSER_LOT_ID, 1)).toEqual([6170])
  })

  test('shows a bid as failed only when it can no longer reach the server', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await placeBid(app, '￥6,120')
    // the app first reports the bid as unconfirmed, because a bid is binding and the request could still arrive
    await app.page.locator('uni-modal').getByText('确定').tap()
    await expect(resultDialog(app)).toContainText('出价未送达', { timeout: 45 * SECOND })
    await expect(currentPrice(app)).toHaveText('￥6,070')
    expect(await fetchBidAmounts(sandbox, CENSER_LOT_ID, 1)).toEqual([])
  })

  test('asks for a new bid if the request is lost and another user bids the same amount', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await placeBid(app, '￥6,120')
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
    await expect(resultDialog(app)).toContainText('当前出价已更新，请重新出价')
    await expect(bidAmount(app)).toHaveText('￥6,170')
  })

  test('asks for a new bid if the bid of another user reaches the server first', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await bidButton(app).tap()
    await app.page.waitForTimeout(600)
    await app.page.route(
      '**/handsUp/**',
      async (route) => {
        await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
        await route.continue()
      },
      { times: 1 },
    )
    await confirmButton(app).tap()
    await expect(resultDialog(app)).toContainText('当前出价已更新，请重新出价')
    await expect(bidStatus(app)).toBeHidden()
    await expect(bidAmount(app)).toHaveText('￥6,170')
  })

  test('places no bid if the displayed amount changes right before the user taps the button', async ({
    app,
    sandbox,
  }) => {
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    await bidButton(app).tap()
    await expect(bidAmount(app)).toHaveText('￥6,120')
    // tap the buttons at the very moment when another user's bid changes the displayed amount
    await bidAmount(app).evaluate((amount) => {
      const observer = new MutationObserver(() => {
        observer.disconnect()
        for (const target of ['[aria-label="+"]', '.sheet .confirm'])
          document.querySelector<HTMLElement>(target)!.click()
      })
      observer.observe(amount, { childList: true, characterData: true, subtree: true })
    })
    await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
    await expect(resultDialog(app)).toContainText('当前出价已更新')
    expect(await fetchBidAmounts(sandbox, CENSER_LOT_ID, 1)).toEqual([])
  })
})

test('ignores late socket messages about the previous lot', async ({ app }) => {
  const [PREVIOUS_LOT_ID, NEXT_LOT_ID] = [306002, 306010]
  // this test forwards some messages late, when the app may already have closed the connection
  app.allowErrors(/WebSocket is already in CLOSING or CLOSED state/)
  await app.page.routeWebSocket(/tamricwx/, (socket) => {
    const server = socket.connectToServer()
    const messagesAboutPreviousLot: (string | Buffer)[] = []
    server.onMessage((text) => {
      messagesAboutPreviousLot.push(text)
      socket.send(text)
    })
    socket.onMessage((text) => {
      const { type, data } = JSON.parse(String(text)) as { type: number; data: unknown }
      const isJoiningNextRoom = type === 5 && Number(data) === NEXT_LOT_ID
      if (isJoiningNextRoom) for (const message of messagesAboutPreviousLot) socket.send(message)
      setTimeout(() => server.send(text), isJoiningNextRoom ? 3000 : 0)
    })
  })
  await app.signIn()
  await app.open(`${mainLotPage}?id=${PREVIOUS_LOT_ID}`)
  await expect(currentPrice(app)).toHaveText('￥8,280')
  await app.page.waitForFunction(() => 'objData' in localStorage)
  await app.goTo(`${mainLotPage}?id=${NEXT_LOT_ID}`)
  await expect(currentPrice(app)).toBeVisible()
  expect(await currentPrice(app).textContent()).toBe('￥7,080')
})

test('does not ask for a paid deposit again, even if the server registers the payment late', async ({
  app,
  sandbox,
}) => {
  await sandbox.control('updateLot', { id: CICADA_LOT_ID, endsIn: HOUR })
  await openLot(app, LIN, `${culturalLotPage}?id=${CICADA_LOT_ID}`)
  await bidButton(app).tap()
  await expect(app.screen().locator('.deposit')).toContainText('￥100')
  await app.screen().locator('.sheet .pay').tap()
  await expect(paymentPage(app).locator('header')).toHaveText('微信支付')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen().locator('.sheet')).toBeHidden()
  await expect(bidButton(app)).toContainText('出个价')

  // simulate that the server has not registered the payment yet, even after an app restart
  await app.page.route('**/goods/detail**', async (route) => {
    const reply = await route.fetch()
    const text = (await reply.text()).replace('"isDeposit":true', '"isDeposit":false')
    await route.fulfill({ response: reply, body: text })
  })
  await sandbox.control('injectFault', { endpoint: 'auction/hasAuctionRight/:id', errno: 901, times: 2 })
  await sandbox.control('takeRequests')
  await app.page.reload()
  await expect(latestBid(app)).toBeVisible()
  await expect.poll(() => takeRequests(sandbox, 'auction/hasAuctionRight/:id')).not.toEqual([])
  await expect(bidButton(app)).toContainText('出个价')

  // until the deposit is registered, the app retries the bid instead of asking for the deposit again
  await sandbox.control('injectFault', { endpoint: BID_ENDPOINT, errno: 901, times: 20 })
  await placeBid(app, '￥960')
  await expect(confirmButton(app)).toHaveText('保证金支付确认中…')
  await expect(resultDialog(app)).toContainText('保证金已支付，平台正在确认')
  await expect(resultDialog(app)).toBeHidden()
  await confirmButton(app).tap()
  await expect(confirmButton(app)).toHaveText('保证金支付确认中…')
  await sandbox.control('clearFaults')
  await expect(resultDialog(app)).toContainText('出价成功')
  expect(await fetchBidAmounts(sandbox, CICADA_LOT_ID, 1)).toEqual([960])
})

test("shows the server's message if the server demands a deposit for a lot that requires none", async ({
  app,
  sandbox,
}) => {
  await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
  await sandbox.control('injectFault', { endpoint: BID_ENDPOINT, errno: 901, errmsg: '请先缴纳保证金' })
  await placeBid(app, '￥6,120')
  await expect(resultDialog(app)).toContainText('请先缴纳保证金')
})

test('does not ask for a paid deposit again if the server is busy', async ({ app, sandbox }) => {
  await payDepositOnOtherDevice(sandbox, LIN, { goodsId: CICADA_LOT_ID })
  await openLot(app, LIN, `${culturalLotPage}?id=${CICADA_LOT_ID}`)
  await sandbox.control('injectFault', { endpoint: 'auction/hasAuctionRight/:id', errno: 502 })
  const busyReply = app.page.waitForResponse(/hasAuctionRight/)
  await returnToPage(app)
  await busyReply
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText('￥960')
})

test('does not charge a deposit that was already paid on another device', async ({ app, sandbox }) => {
  const payButton = app.screen().locator('.sheet .pay')
  await openLot(app, LIN, `${culturalLotPage}?id=${CICADA_LOT_ID}`)
  await bidButton(app).tap()
  await expect(payButton).toBeVisible()
  await payDepositOnOtherDevice(sandbox, LIN, { goodsId: CICADA_LOT_ID })
  await payButton.tap()
  await expect(payButton).toBeHidden()
  await expect(bidButton(app)).toContainText('出个价')
})

test(
  'does not start the payment of a deposit after the user has left the lot',
  { tag: ['@phone', '@older'] },
  async ({ app, sandbox }) => {
    await openLot(app, LIN, `${modernLotPage}?id=${RIPPLES_LOT_ID}`)
    await app.screen().locator('.card', { hasText: '松月夜话' }).tap()
    await expect(currentPrice(app)).toHaveText('￥5,770')
    await bidButton(app).tap()
    await sandbox.control('injectFault', { endpoint: 'auction/prepayDeposit', delay: 800 })
    await app.screen().locator('.sheet .pay').tap()
    // on Android, the first press tries to close the sheet, which stays open during a payment
    if (sandbox.phone === 'os=Android') await app.page.goBack()
    await app.page.goBack()
    await app.page.waitForTimeout(1200)
    await expect(currentPrice(app)).toHaveText('￥2,690')
    await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
  },
)

test('asks for the deposit of the whole auction if the lot itself requires none', async ({
  app,
  sandbox,
}) => {
  const auctionPage = '/pageCopy/pages/topicSence/topicSence'
  const lotId = 301002
  const sheet = app.screen().locator('.sheet')
  await app.signIn()
  // visit another auction first. The app must not use the deposit of that auction for this lot
  await app.open(`${auctionPage}?id=306`)
  await expect(app.screen().locator('.card').first()).toBeVisible()
  await sandbox.control('updateLot', { id: lotId, deposit: 0 })
  await app.open(`${mainLotPage}?id=${lotId}`)
  await expect(bidButton(app)).toContainText('缴纳保证金')
  await bidButton(app).tap()
  await sheet.getByText('支付拍场保证金').tap()
  await expect(app.page).toHaveURL(/topicSence\?id=301&/)
  await sheet.locator('.pay').tap()
  await expect(paymentPage(app).locator('strong')).toHaveText('￥2000.00')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(sheet).toBeHidden()
  // simulate that the server has not registered the payment yet
  await sandbox.control('injectFault', { endpoint: 'auction/hasAuctionRight/:id', errno: 901 })
  await app.page.goBack()
  await expect(sheet.getByText('支付拍场保证金')).toBeHidden()
  await expect(bidButton(app)).toContainText('出个价')
})

test('lets an outbid user bid again while the socket is disconnected', async ({ app, sandbox }) => {
  await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: LIN })
  let isSocketDown = false
  await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
    if (isSocketDown) return void socket.close()
    const server = socket.connectToServer()
    server.onMessage((text) => (isSocketDown ? void socket.close() : socket.send(text)))
  })
  await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
  await expect(bidStatus(app)).toHaveText('您已领先')
  isSocketDown = true
  await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
  await expect(offlineNotice(app)).toBeVisible({ timeout: 6 * SECOND })
  await expect(bidStatus(app)).toHaveText('您已出局', { timeout: 5 * SECOND })
  await placeBid(app, '￥6,220')
  await expect(resultDialog(app)).toContainText('出价成功')
  expect(await fetchBidAmounts(sandbox, CENSER_LOT_ID, 1)).toEqual([6220, 6120])
})

test('keeps updating the price while the socket is down, even if one request gets no reply', async ({
  app,
  sandbox,
}) => {
  let isSocketDown = false
  await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
    if (isSocketDown) return void socket.close()
    const server = socket.connectToServer()
    server.onMessage((text) => (isSocketDown ? void socket.close() : socket.send(text)))
  })
  await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
  isSocketDown = true
  await expect(offlineNotice(app)).toBeVisible({ timeout: 6 * SECOND })
  const hangingRequest = app.page.waitForRequest('**/goods/detail**')
  await app.page.route('**/goods/detail**', () => {}, { times: 1 })
  await hangingRequest
  await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
  await expect(currentPrice(app)).toHaveText('￥6,120', { timeout: 10 * SECOND })
})

test('keeps the bid list collapsed until a new bid arrives', async ({ app, sandbox }) => {
  const bidRows = app.screen().locator('.panel .rows .row')
  await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
  // scrolling expands the list. Wait for all images before collapsing it, because images that load late can cause
  // another scroll
  await app.page.evaluate(() => scrollTo(0, 1200))
  await expect(bidRows).toHaveCount(3)
  await app.page.waitForLoadState('networkidle')
  await app.screen().getByRole('button', { name: '收起', exact: true }).tap()
  // wait until the app has requested the bids again. The list must not expand, because no bid is new
  await app.page.waitForTimeout(5 * SECOND)
  await expect(bidRows).toHaveCount(0)
  await sandbox.control('placeBid', { id: CENSER_LOT_ID, mobile: SONG })
  await expect(bidRows).toHaveCount(3)
})

test(
  'returns to the latest bid when a long bid list is collapsed',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await sandbox.control('updateLot', { id: CENSER_LOT_ID, bids: 40 })
    await openLot(app, LIN, `${mainLotPage}?id=${CENSER_LOT_ID}`)
    const toggle = app.screen().locator('.list .more')
    await toggle.tap()
    await toggle.tap()
    await expect(latestBid(app)).toBeInViewport()
  },
)

test('the minus button lowers a bid by one increment or, in some malls, to the minimum bid', async ({
  app,
  sandbox,
}) => {
  const lowerBid = () => app.screen().getByRole('button', { name: '-' }).tap()
  const raiseBid = () => app.screen().getByRole('button', { name: '+' }).tap()

  await openLot(app, LIN, `${modernLotPage}?id=${RABBIT_LOT_ID}`)
  await bidButton(app).tap()
  for (let i = 0; i < 3; i++) await raiseBid()
  await expect(bidAmount(app)).toHaveText('￥2,470')
  await lowerBid()
  await expect(bidAmount(app)).toHaveText('￥2,320')

  await sandbox.control('updateLot', { id: CICADA_LOT_ID, deposit: 0 })
  await app.open(`${culturalLotPage}?id=${CICADA_LOT_ID}`)
  await expect(latestBid(app)).toBeVisible()
  await bidButton(app).tap()
  for (let i = 0; i < 3; i++) await raiseBid()
  await lowerBid()
  await expect(bidAmount(app)).toHaveText('￥1,060')
})

test('the bid sheet starts with the minimum bid each time it opens', async ({ app }) => {
  await openLot(app, LIN, `${modernLotPage}?id=${RABBIT_LOT_ID}`)
  await bidButton(app).tap()
  await app.screen().getByRole('button', { name: '+' }).tap()
  await expect(bidAmount(app)).toHaveText('￥2,370')
  await app.screen().locator('.sheet .close').tap()
  await expect(bidButton(app)).toContainText('￥2,320')
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText('￥2,320')
})

test('shows why a bid was rejected, but not on the page of another lot', async ({ app, sandbox }) => {
  const rejection = { endpoint: BID_ENDPOINT, errno: 909, errmsg: '太多' }
  await openLot(app, LIN, `${modernLotPage}?id=${RABBIT_LOT_ID}`)
  await sandbox.control('injectFault', rejection)
  await placeBid(app, '￥2,320')
  await expect(resultDialog(app)).toContainText('太多')

  await app.open(`${mainLotPage}?id=${CENSER_LOT_ID}`)
  await expect(latestBid(app)).toBeVisible()
  await sandbox.control('injectFault', rejection)
  await placeBid(app, '￥6,120')
  await expect(app.page.locator('uni-modal')).toContainText('最多只能对5个藏品出价')
  await app.page.locator('uni-modal').getByText('确定').tap()

  // the rejection arrives after the user has opened another lot
  await app.page.waitForTimeout(2000)
  await sandbox.control('injectFault', { ...rejection, delay: 1500 })
  await confirmButton(app).tap()
  await app.goTo(`${culturalLotPage}?id=${CICADA_LOT_ID}`)
  await app.page.waitForTimeout(2000)
  await expect(app.page.locator('uni-modal')).toBeHidden()
})

test('offers the starting price for the first bid if the server sends no bid list', async ({
  app,
  sandbox,
}) => {
  await app.page.route('**/goods/detail**', async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    const auctionInfo = json.data.auction_info
    if (auctionInfo.bid_records.count === 0) auctionInfo.bid_records = null
    await route.fulfill({ response, json })
  })
  await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
    const server = socket.connectToServer()
    server.onMessage((text) => {
      const { type, data } = JSON.parse(String(text))
      if (type === 1 && !data.userId) delete data.userId
      socket.send(JSON.stringify({ type, data: data.count === 0 ? null : data }))
    })
  })
  await sandbox.control('updateLot', { id: ID_OF_LOT_WITHOUT_BIDS, startsIn: 0, endsIn: HOUR })
  await app.signIn(LIN)
  await app.open(`${mainLotPage}?id=${ID_OF_LOT_WITHOUT_BIDS}`)
  await expect(bidButton(app)).toContainText('￥11,880')
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText('￥11,880')
  const tapButton = (name: string) => app.screen().getByRole('button', { name }).tap()
  for (const name of ['+', '+', '-']) await tapButton(name)
  await expect(bidAmount(app)).toHaveText('￥12,380')
  for (const name of ['-', '-']) await tapButton(name)
  await expect(bidAmount(app)).toHaveText('￥11,880')
  await sandbox.control('placeBid', { id: ID_OF_LOT_WITHOUT_BIDS, mobile: SONG })
  await expect(bidAmount(app)).toHaveText('￥12,380', { timeout: SECOND })
})

test('shows a lot to guests, but asks them to sign in before bidding', async ({ app }) => {
  await app.open(`${mainLotPage}?id=${CENSER_LOT_ID}`)
  await expect(currentPrice(app)).toHaveText('￥6,070')
  await bidButton(app).tap()
  await expect(app.page).toHaveURL(/auth\/login\/login/)
})

test('redirects to the product page if a lot link refers to a fixed-price product', async ({ app }) => {
  await app.open(`${mainLotPage}?id=10003`)
  await expect(app.page).toHaveURL(/pages\/goods\/goods\?id=10003/)
})

test('shows an error for a QR code without a valid lot', async ({ app }) => {
  await app.open(`${mainLotPage}?scene=abc-1`)
  await expect(app.screen()).toContainText('没有找到这件拍品')
  await expect(app.screen()).not.toContainText('出价')
})

test('offers customer service for a lot that was taken down', async ({ app }) => {
  await app.open(`${mainLotPage}?id=99999`)
  await expect(app.screen()).toContainText('商品已下架')
  await tap(app, '客服')
  await expectPath(app, '/myService/pages/myService/myService')
})

test('hides the price and the bid button if a link opens a lot in view-only mode', async ({ app }) => {
  await app.open(`${mainLotPage}?id=${CENSER_LOT_ID}&sixCate=true`)
  await expect(app.screen()).toContainText('常见问题')
  await expect(currentPrice(app)).toBeHidden()
  await expect(bidButton(app)).toBeHidden()
})
