import { phone } from './browser'
import { expect, LIN, SONG, test as base, useApp, type App, type Sandbox } from './fixtures'
import { cashier, requestAs, setVisibility, takeRequests } from './steps'

/** Adds a second app, for another bidder. */
const test = base.extend<{ rival: App }>({
  rival: async ({ browser, sandbox }, use) => {
    const context = await browser.newContext({ ...phone, deviceScaleFactor: 1 })
    await useApp(await context.newPage(), sandbox, use)
    await context.close()
  },
})

const main = '/pages/auction/auction'
const cultural = '/culCreation/pages/aucsDetail/aucsDetail'
const modern = '/modernArt/pages/auction/auction'

/** Main mall: open for hours, no deposit, highest of seven bids 6,070 yuan, increment 50. */
const CENSER = 10182
/** Modern art mall: highest of seven bids 2,270 yuan, increment 50. */
const RABBIT = 10107
/** Modern art mall: highest bid 2,690 yuan. It and `PINES` link to each other as related lots. */
const RIPPLES = 10222
const PINES = 10054
/** Cultural-creative mall: requires a deposit, highest bid 910 yuan, increment 50. */
const CICADA = 10045
/** No bids yet, starting price 11,880 yuan, increment 500. */
const UNBID = 10050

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

/** Places a bid, after the short delay during which the app ignores taps on a new amount. */
async function placeBid(app: App, expected: string) {
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText(expected)
  await app.page.waitForTimeout(600)
  await confirmButton(app).tap()
}

async function openLot(app: App, mobile: string, path: string) {
  await app.signIn(mobile)
  await app.open(path)
  await expect(latestBid(app)).toBeVisible()
  // written once the socket has joined the lot's room
  await app.page.waitForFunction(() => 'objData' in localStorage)
}

interface Auction {
  bid_records: { records: { userId: number; bidPrice: number }[] }
}

async function bidsBy(sandbox: Sandbox, id: number, userId: number) {
  const reply = await fetch(`${sandbox.base}/tamricwx/wx/goods/detail?id=${id}`)
  const { data } = (await reply.json()) as { data: { auction_info: Auction } }
  return data.auction_info.bid_records.records
    .filter((record) => record.userId === userId)
    .map(({ bidPrice }) => bidPrice)
}

/** Number of unpaid orders of the second bidder. */
async function countUnpaidOrders(sandbox: Sandbox) {
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: SONG })
  const path = `${sandbox.base}/tamricwx/wx/order/orderListNumber`
  const reply = await fetch(path, { headers: { 'X-Qvr-Token': token } })
  return ((await reply.json()) as { PendingPayment: number }).PendingPayment
}

test(
  'shows each bid to the other bidder immediately, also on the home tab',
  { tag: ['@phone', '@older'] },
  async ({ app, rival }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await openLot(rival, SONG, `${main}?id=${CENSER}`)
    // generous for busy machines; `npm run bench` measures the actual latency
    const withinThreeSeconds = { timeout: 3 * SECOND }

    await placeBid(app, '￥6,120')
    await expect(currentPrice(rival)).toHaveText('￥6,120', withinThreeSeconds)
    await expect(latestBid(rival)).toContainText('听松客', withinThreeSeconds)
    await expect(bidButton(rival)).toContainText('￥6,170', withinThreeSeconds)
    await expect(bidStatus(app)).toHaveText('您已领先')
    await expect(resultDialog(app)).toContainText('6,120')
    await expect(resultDialog(app)).toBeHidden()

    await placeBid(rival, '￥6,170')
    await expect(currentPrice(app)).toHaveText('￥6,170', withinThreeSeconds)
    await expect(bidStatus(app)).toHaveText('您已出局', withinThreeSeconds)
    await expect(latestBid(app)).toContainText('青瓦居', withinThreeSeconds)
    await expect(bidButton(app)).toContainText('￥6,220', withinThreeSeconds)

    await placeBid(app, '￥6,220')
    await expect(bidStatus(app)).toHaveText('您已领先')
    await app.open('/pages/first/first')
    await expect(app.screen()).toContainText('Velmora')
    await placeBid(rival, '￥6,270')
    await expect(app.screen()).toContainText('6,270')
    await expect(resultDialog(rival)).toBeHidden()

    // the highest bidder can't outbid themselves
    await bidButton(rival).tap()
    await rival.page.waitForTimeout(600)
    await confirmButton(rival).tap()
    await expect(rival.page.locator('uni-modal')).toContainText('你已是出价最高')
  },
)

test('starts, ends and awards a lot while two bidders are watching', async ({ app, rival, sandbox }) => {
  await Promise.all([openLot(app, LIN, `${main}?id=${CENSER}`), openLot(rival, SONG, `${main}?id=${CENSER}`)])
  const before = await countUnpaidOrders(sandbox)
  await sandbox.control('lot', { id: CENSER, startsIn: 8 * SECOND, endsIn: 24 * SECOND })
  await Promise.all([app.page.reload(), rival.page.reload()])
  await expect(saleStatus(app)).toContainText('预展中')
  await bidButton(app).tap()
  await expect(bidAmount(app)).toBeHidden()

  await expect(saleStatus(app)).toContainText('距结束')
  await placeBid(app, '￥6,120')
  await expect(bidStatus(app)).toHaveText('您已领先')
  await placeBid(rival, '￥6,170')
  await expect(bidStatus(app)).toHaveText('您已出局')
  // keep the bid sheet open until after the end
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText('￥6,220')

  await expect(saleStatus(app)).toHaveText('已结束', { timeout: 20 * SECOND })
  await expect(bidStatus(app)).toHaveText('未中拍')
  await expect(confirmButton(app)).toHaveText('拍卖已结束')
  await expect(bidStatus(rival)).toHaveText('恭喜中拍')
  await expect(latestBid(rival)).toContainText('成交')
  await sandbox.control('calls')
  await confirmButton(app).tap()
  await bidButton(rival).tap()
  await expect(bidButton(rival)).toHaveText('拍卖已结束')
  await expect(bidAmount(rival)).toBeHidden()
  const calls = await sandbox.control<{ endpoint: string }[]>('calls')
  expect(calls.filter(({ endpoint }) => endpoint.startsWith('auction/'))).toEqual([])

  await expect.poll(() => countUnpaidOrders(sandbox)).toBe(before + 1)
})

test.describe('shows the current state or an offline notice within two seconds', () => {
  const withinTwoSeconds = { timeout: 2 * SECOND }

  test('after the connection is dropped', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await expect(offlineNotice(app)).toBeHidden()
    await sandbox.control('dropSockets')
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(offlineNotice(app)).toBeVisible(withinTwoSeconds)
    await expect(offlineNotice(app)).toBeHidden()
    await expect(currentPrice(app)).toHaveText('￥6,120', withinTwoSeconds)
    await expect(latestBid(app)).toContainText('青瓦居', withinTwoSeconds)
  })

  /** Proxies the auction socket, so that a test can delay its messages or let the connection die silently. */
  async function controlSocket(app: App) {
    const connection = { isDead: false, delay: 0 }
    await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
      if (connection.isDead) return void socket.close()
      const deliver = (text: string | Buffer) => void (connection.isDead || socket.send(text))
      socket.connectToServer().onMessage((text) => void setTimeout(deliver, connection.delay, text))
    })
    return connection
  }

  test('after the connection dies silently', async ({ app, sandbox }) => {
    const connection = await controlSocket(app)
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    connection.isDead = true
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(offlineNotice(app)).toBeVisible({ timeout: 6 * SECOND })
    connection.isDead = false
    await expect(offlineNotice(app)).toBeHidden()
    await expect(currentPrice(app)).toHaveText('￥6,120', withinTwoSeconds)

    // detected faster while the bid sheet is open
    await bidButton(app).tap()
    await app.page.waitForTimeout(1500)
    connection.isDead = true
    await offlineNotice(app).waitFor({ timeout: 2.3 * SECOND })
  })

  test('shows no offline notice when the network is merely slow', async ({ app }) => {
    const connection = await controlSocket(app)
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    connection.delay = 1.4 * SECOND
    await bidButton(app).tap()
    await expect(bidAmount(app)).toBeVisible()
    await expect(offlineNotice(app).waitFor({ timeout: 6 * SECOND })).rejects.toThrow('Timeout')
  })

  test('after the connection dies just before the lot ends', async ({ app, sandbox }) => {
    const connection = await controlSocket(app)
    await sandbox.control('bid', { id: CENSER, mobile: LIN })
    await sandbox.control('lot', { id: CENSER, endsIn: 9 * SECOND })
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await expect(bidStatus(app)).toHaveText('您已领先')
    await expect(saleStatus(app)).toHaveText(/00\s*:\s*00\s*:\s*0[23]/)
    connection.isDead = true
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    // every client refetches when the lot ends, so the first request may fail
    await sandbox.control('disturb', { endpoint: 'goods/detail', errno: 502 })
    await expect(saleStatus(app)).toHaveText('已结束')
    await expect(bidStatus(app)).toHaveText('未中拍', withinTwoSeconds)
    await expect(currentPrice(app)).toHaveText('￥6,170')
    await expect(latestBid(app)).toContainText('青瓦居')
  })

  test('after returning from another app', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await setVisibility(app, 'hidden')
    await expect.poll(() => sandbox.control('connections')).toEqual([])
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await setVisibility(app, 'visible')
    await expect(currentPrice(app)).toHaveText('￥6,120', withinTwoSeconds)
    await expect(latestBid(app)).toContainText('青瓦居', withinTwoSeconds)
  })

  test('after navigating back from related lots, the same lot among them', async ({ app, sandbox }) => {
    const push = (name: string) => app.screen().locator('.card', { hasText: name }).tap()
    await sandbox.control('lot', { id: RIPPLES, deposit: 0 })
    await openLot(app, LIN, `${modern}?id=${RIPPLES}`)
    await push('松月夜话')
    await expect(currentPrice(app)).toHaveText('￥5,770')
    await push('清涟')
    await expect(latestBid(app)).toContainText('￥2,690', withinTwoSeconds)
    await sandbox.control('bid', { id: RIPPLES, mobile: SONG })
    await expect(latestBid(app)).toContainText('￥2,740', withinTwoSeconds)
    await app.page.goBack()
    await expect(currentPrice(app)).toHaveText('￥5,770')
    await sandbox.control('bid', { id: RIPPLES, mobile: LIN })
    await app.page.goBack()
    await expect(currentPrice(app)).toHaveText('￥2,790', withinTwoSeconds)
    await expect(latestBid(app)).toContainText('听松客', withinTwoSeconds)
  })

  test('after the phone slept past the end of the lot', async ({ app, sandbox }) => {
    await app.page.clock.install()
    await sandbox.control('lot', { id: CENSER, endsIn: HOUR })
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await expect(saleStatus(app)).toContainText('距结束')
    await sandbox.control('moveClock', { ms: 2 * HOUR })
    await app.page.clock.fastForward(2 * HOUR)
    await expect(saleStatus(app)).toHaveText('已结束', withinTwoSeconds)
    await expect(bidButton(app)).toHaveText('拍卖已结束', withinTwoSeconds)
  })

  test('when the phone clock is wrong, and when it is changed', async ({ app, sandbox }) => {
    await sandbox.control('lot', { id: CENSER, endsIn: HOUR })
    await app.page.clock.install({ time: Date.now() + 30 * HOUR })
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await expect(saleStatus(app)).toHaveText(/距结束\s*00\s*:\s*59\s*:/, withinTwoSeconds)
    await app.page.clock.setSystemTime(Date.now() - 50 * HOUR)
    await app.page.waitForTimeout(2 * SECOND)
    await expect(saleStatus(app)).toHaveText(/距结束\s*00\s*:\s*59\s*:/)
  })

  test('after a second sleep, while the request from the first one is still pending', async ({
    app,
    sandbox,
  }) => {
    await app.page.clock.install()
    await sandbox.control('lot', { id: CENSER, endsIn: HOUR })
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/goods/detail**', () => {}, { times: 1 })
    for (const left of [/距结束/, /距结束\s*00\s*:\s*(40|39)\s*:/]) {
      await sandbox.control('moveClock', { ms: HOUR / 6 })
      await app.page.clock.fastForward(HOUR / 6)
      await expect(saleStatus(app)).toHaveText(left, withinTwoSeconds)
    }
  })

  test('when a stale response arrives after a newer bid', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(currentPrice(app)).toHaveText('￥6,120')
    // respond with the state from before the next bid
    await app.page.route(
      '**/goods/detail**',
      async (route) => {
        const reply = await route.fetch()
        await sandbox.control('bid', { id: CENSER, mobile: LIN })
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

test('shows an ended lot even if its socket room never responds', async ({ app, sandbox }) => {
  let connections = 0
  await app.page.routeWebSocket(/\/wx\/auction\//, () => void connections++)
  await sandbox.control('lot', { id: CENSER, endsIn: -SECOND })
  await app.open(`${main}?id=${CENSER}`)
  await expect(saleStatus(app)).toHaveText('已结束')
  await expect(latestBid(app)).toContainText('￥6,070')
  await expect(offlineNotice(app).waitFor({ timeout: 8 * SECOND })).rejects.toThrow('Timeout')
  expect(connections).toBe(1)
})

test.describe('places a bid exactly once and shows its actual result', () => {
  test('when the response is slow', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await sandbox.control('disturb', { endpoint: BID_ENDPOINT, delay: 3 * SECOND })
    await placeBid(app, '￥6,120')
    await expect(confirmButton(app)).toHaveText('正在提交出价…')
    await app.page.waitForTimeout(2200)
    await confirmButton(app).tap()
    await expect(resultDialog(app)).toContainText('出价成功')
    expect(await bidsBy(sandbox, CENSER, 1)).toEqual([6120])
  })

  test('when the response is lost', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.fetch().then(() => route.abort()), { times: 1 })
    await placeBid(app, '￥6,120')
    await expect(resultDialog(app)).toContainText('出价成功')
    expect(await bidsBy(sandbox, CENSER, 1)).toEqual([6120])
  })

  test('when the user has moved on to another lot', async ({ app, sandbox }) => {
    await sandbox.control('lot', { id: RIPPLES, deposit: 0 })
    await openLot(app, LIN, `${modern}?id=${RIPPLES}`)
    // the session has expired too, but that must not interrupt the other lot with a sign-in
    await sandbox.control('disturb', { endpoint: BID_ENDPOINT, delay: 3 * SECOND, errno: 501 })
    const response = app.page.waitForResponse('**/handsUp/**')
    await placeBid(app, '￥2,740')
    await app.screen().getByText('加价幅度').last().tap()
    await app.screen().locator('.card', { hasText: '松月夜话' }).tap()
    await response
    await app.page.waitForTimeout(500)
    const [{ rooms }] = await sandbox.control<{ rooms: string[] }[]>('connections')
    expect(rooms).toEqual([String(PINES)])
  })

  test('when the request fails on the client but reaches the server', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await placeBid(app, '￥6,120')
    await app.page.waitForTimeout(200)
    await sandbox.control('bid', { id: CENSER, mobile: LIN })
    await expect(resultDialog(app)).toContainText('出价成功')
  })

  test('when the response is pending for so long that the app stops waiting', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    let release = () => {}
    await app.page.route('**/handsUp/**', (route) => void (release = () => void route.continue()))
    await placeBid(app, '￥6,120')
    await expect(app.page.locator('uni-modal')).toContainText('尚未确认您的出价', { timeout: 6500 })
    await expect(confirmButton(app)).toHaveText('确认')
    release()
    // the result is shown only after the user has closed the first dialog
    await app.page.waitForTimeout(2500)
    await app.page.locator('uni-modal').getByText('确定').tap()
    await expect(resultDialog(app)).toContainText('出价成功')
    expect(await bidsBy(sandbox, CENSER, 1)).toEqual([6120])
  })

  test('ignores the result of an earlier bid once a new one is placed', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    let release = () => {}
    await app.page.route('**/handsUp/**', (route) => void (release = () => void route.continue()), {
      times: 1,
    })
    await placeBid(app, '￥6,120')
    await app.page.locator('uni-modal').getByText('确定').tap()
    await app.screen().getByRole('button', { name: '+' }).tap()
    await confirmButton(app).tap()
    await expect(resultDialog(app)).toContainText('6,170')
    release()
    await expect(resultDialog(app)).toBeHidden()
    await expect(resultDialog(app).waitFor({ timeout: 4 * SECOND })).rejects.toThrow('Timeout')
    expect(await bidsBy(sandbox, CENSER, 1)).toEqual([6170])
  })

  test('when the request never reaches the server', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await placeBid(app, '￥6,120')
    // a bid is binding, so it is reported as failed only once it can no longer arrive
    await app.page.locator('uni-modal').getByText('确定').tap()
    await expect(resultDialog(app)).toContainText('出价未送达', { timeout: 45 * SECOND })
    await expect(currentPrice(app)).toHaveText('￥6,070')
    expect(await bidsBy(sandbox, CENSER, 1)).toEqual([])
  })

  test('when the request is lost and someone else bids the same amount', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await placeBid(app, '￥6,120')
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(resultDialog(app)).toContainText('当前出价已更新，请重新出价')
    await expect(bidAmount(app)).toHaveText('￥6,170')
  })

  test('when someone else bids first', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await bidButton(app).tap()
    await app.page.waitForTimeout(600)
    // the other bid reaches the server while this request is in flight
    await app.page.route(
      '**/handsUp/**',
      async (route) => {
        await sandbox.control('bid', { id: CENSER, mobile: SONG })
        await route.continue()
      },
      { times: 1 },
    )
    await confirmButton(app).tap()
    await expect(resultDialog(app)).toContainText('当前出价已更新，请重新出价')
    await expect(bidStatus(app)).toBeHidden()
    await expect(bidAmount(app)).toHaveText('￥6,170')
  })

  test('does not bid if the amount changes right before the tap', async ({ app, sandbox }) => {
    await openLot(app, LIN, `${main}?id=${CENSER}`)
    await bidButton(app).tap()
    await expect(bidAmount(app)).toHaveText('￥6,120')
    // tap in the same moment in which the other bid updates the amount
    await bidAmount(app).evaluate((amount) => {
      const observer = new MutationObserver(() => {
        observer.disconnect()
        for (const target of ['[aria-label="+"]', '.sheet .confirm'])
          document.querySelector<HTMLElement>(target)!.click()
      })
      observer.observe(amount, { childList: true, characterData: true, subtree: true })
    })
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(resultDialog(app)).toContainText('当前出价已更新')
    expect(await bidsBy(sandbox, CENSER, 1)).toEqual([])
  })
})

test('ignores messages about the previous lot, though both have had the same bids', async ({ app }) => {
  const staleBid = { type: 1, data: { id: 2, userId: 2, bidPrice: 99_000, increaseRate: 500 } }
  const staleRecords = [staleBid.data, { id: 1, userId: 1, bidPrice: 6070, increaseRate: 50 }]
  const staleList = { type: 2, data: { count: 2, records: staleRecords } }
  await app.page.routeWebSocket(/tamricwx/, (phone) => {
    const platform = phone.connectToServer()
    phone.onMessage((text) => {
      const { type, data } = JSON.parse(String(text)) as { type: number; data: unknown }
      const isEntering = type === 5 && Number(data) === CENSER
      if (isEntering) for (const message of [staleBid, staleList]) phone.send(JSON.stringify(message))
      setTimeout(() => platform.send(text), isEntering ? 2000 : 0)
    })
  })
  await app.signIn()
  await app.open(`${main}?id=${CENSER}`)
  await expect(currentPrice(app)).toBeVisible()
  expect(await currentPrice(app).textContent()).toBe('￥6,070')
  await expect(latestBid(app)).toBeVisible()
  await expect(currentPrice(app)).toHaveText('￥6,070')
})

test('allows bidding once the deposit is paid, and asks for it only once', async ({ app, sandbox }) => {
  await sandbox.control('lot', { id: CICADA, endsIn: HOUR })
  await openLot(app, LIN, `${cultural}?id=${CICADA}`)
  await bidButton(app).tap()
  await expect(app.screen().locator('.deposit')).toContainText('￥100')
  await app.screen().locator('.sheet .pay').tap()
  await expect(cashier(app).locator('header')).toHaveText('微信支付')
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen().locator('.sheet')).toBeHidden()
  await expect(bidButton(app)).toContainText('出个价')

  // the platform may confirm the payment late, even after an app restart
  await app.page.route('**/goods/detail**', async (route) => {
    const reply = await route.fetch()
    const text = (await reply.text()).replace('"isDeposit":true', '"isDeposit":false')
    await route.fulfill({ response: reply, body: text })
  })
  await sandbox.control('disturb', { endpoint: 'auction/hasAuctionRight/:id', errno: 901, times: 2 })
  await sandbox.control('calls')
  await app.page.reload()
  await expect(latestBid(app)).toBeVisible()
  await expect.poll(() => takeRequests(sandbox, 'auction/hasAuctionRight/:id')).not.toEqual([])
  await expect(bidButton(app)).toContainText('出个价')

  // meanwhile the bid is retried instead of asking for the deposit again
  await sandbox.control('disturb', { endpoint: BID_ENDPOINT, errno: 901, times: 20 })
  await placeBid(app, '￥960')
  await expect(confirmButton(app)).toHaveText('保证金支付确认中…')
  await expect(resultDialog(app)).toContainText('保证金已支付，平台正在确认')
  await expect(resultDialog(app)).toBeHidden()
  await confirmButton(app).tap()
  await expect(confirmButton(app)).toHaveText('保证金支付确认中…')
  await sandbox.control('calm')
  await expect(resultDialog(app)).toContainText('出价成功')
  expect(await bidsBy(sandbox, CICADA, 1)).toEqual([960])
})

test('says why a bid was rejected for a deposit that the server does not ask for', async ({
  app,
  sandbox,
}) => {
  await openLot(app, LIN, `${main}?id=${CENSER}`)
  await sandbox.control('disturb', { endpoint: BID_ENDPOINT, errno: 901, errmsg: '请先缴纳保证金' })
  await placeBid(app, '￥6,120')
  await expect(resultDialog(app)).toContainText('请先缴纳保证金')
})

test('does not charge a deposit that was already paid on another phone', async ({ app, sandbox }) => {
  const sheetPay = app.screen().locator('.sheet .pay')
  await openLot(app, LIN, `${cultural}?id=${CICADA}`)
  await bidButton(app).tap()
  await expect(sheetPay).toBeVisible()
  const order = { goodsId: CICADA, payType: 'APP' }
  const { prepayId } = await requestAs<{ prepayId: string }>(sandbox, LIN, 'auction/prepayDeposit', order)
  await fetch(`${sandbox.base}/cashier/${prepayId}/pay`, { method: 'POST' })
  await sheetPay.tap()
  await expect(sheetPay).toBeHidden()
  await expect(bidButton(app)).toContainText('出个价')
})

test('does not open the cashier after the user has left the lot', async ({ app, sandbox }) => {
  await openLot(app, LIN, `${modern}?id=${RIPPLES}`)
  await app.screen().locator('.card', { hasText: '松月夜话' }).tap()
  await expect(currentPrice(app)).toHaveText('￥5,770')
  await bidButton(app).tap()
  await sandbox.control('disturb', { endpoint: 'auction/prepayDeposit', delay: 800 })
  await app.screen().locator('.sheet .pay').tap()
  await app.page.goBack()
  await app.page.waitForTimeout(1200)
  await expect(currentPrice(app)).toHaveText('￥2,690')
  await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
})

test('links to the deposit of the auction session when the lot has none of its own', async ({
  app,
  sandbox,
}) => {
  const scene = '/pageCopy/pages/topicSence/topicSence'
  const [lot, sheet] = [301002, app.screen().locator('.sheet')]
  await app.signIn()
  // visit another session first: its deposit must not be used
  await app.open(`${scene}?id=306`)
  await expect(app.screen().locator('.card').first()).toBeVisible()
  await sandbox.control('lot', { id: lot, deposit: 0 })
  await app.open(`${main}?id=${lot}`)
  await expect(bidButton(app)).toContainText('缴纳保证金')
  await bidButton(app).tap()
  await sheet.getByText('支付拍场保证金').tap()
  await expect(app.page).toHaveURL(/topicSence\?id=301&/)
  await sheet.locator('.pay').tap()
  await expect(cashier(app).locator('strong')).toHaveText('￥2000.00')
  await cashier(app).getByText('确认支付').tap()
  await expect(sheet).toBeHidden()
  await app.page.goBack()
  await expect(sheet.getByText('支付拍场保证金')).toBeHidden()
  await expect(bidButton(app)).toContainText('出个价')
})

test('accepts a new bid from a user who was outbid while offline', async ({ app, sandbox }) => {
  await sandbox.control('bid', { id: CENSER, mobile: LIN })
  let isDown = false
  await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
    if (isDown) return void socket.close()
    const server = socket.connectToServer()
    server.onMessage((text) => (isDown ? void socket.close() : socket.send(text)))
  })
  await openLot(app, LIN, `${main}?id=${CENSER}`)
  await expect(bidStatus(app)).toHaveText('您已领先')
  isDown = true
  await sandbox.control('bid', { id: CENSER, mobile: SONG })
  await expect(offlineNotice(app)).toBeVisible({ timeout: 6 * SECOND })
  await expect(bidStatus(app)).toHaveText('您已出局', { timeout: 5 * SECOND })
  await placeBid(app, '￥6,220')
  await expect(resultDialog(app)).toContainText('出价成功')
  expect(await bidsBy(sandbox, CENSER, 1)).toEqual([6220, 6120])
})

test('keeps updating an offline lot while a request gets no reply', async ({ app, sandbox }) => {
  let isDown = false
  await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
    if (isDown) return void socket.close()
    const server = socket.connectToServer()
    server.onMessage((text) => (isDown ? void socket.close() : socket.send(text)))
  })
  await openLot(app, LIN, `${main}?id=${CENSER}`)
  isDown = true
  await expect(offlineNotice(app)).toBeVisible({ timeout: 6 * SECOND })
  const hangingRequest = app.page.waitForRequest('**/goods/detail**')
  await app.page.route('**/goods/detail**', () => {}, { times: 1 })
  await hangingRequest
  await sandbox.control('bid', { id: CENSER, mobile: SONG })
  await expect(currentPrice(app)).toHaveText('￥6,120', { timeout: 10 * SECOND })
})

test('keeps the bid list collapsed until a new bid arrives', async ({ app, sandbox }) => {
  const rows = app.screen().locator('.panel .rows .row')
  await openLot(app, LIN, `${main}?id=${CENSER}`)
  // scrolling expands the list, and images that load late can cause a scroll
  await app.page.evaluate(() => scrollTo(0, 1200))
  await expect(rows).toHaveCount(3)
  await app.page.waitForLoadState('networkidle')
  await app.screen().getByRole('button', { name: '收起', exact: true }).tap()
  // long enough for the app to poll the room
  await app.page.waitForTimeout(5 * SECOND)
  await expect(rows).toHaveCount(0)
  await sandbox.control('bid', { id: CENSER, mobile: SONG })
  await expect(rows).toHaveCount(3)
})

test('decreases the amount by the rules of each mall, and shows why a bid was rejected', async ({
  app,
  sandbox,
}) => {
  const refusal = { endpoint: BID_ENDPOINT, errno: 909, errmsg: '太多' }
  const minus = () => app.screen().getByRole('button', { name: '-' }).tap()
  const plus = () => app.screen().getByRole('button', { name: '+' }).tap()

  await openLot(app, LIN, `${modern}?id=${RABBIT}`)
  await bidButton(app).tap()
  for (let i = 0; i < 3; i++) await plus()
  await expect(bidAmount(app)).toHaveText('￥2,470')
  await minus()
  await expect(bidAmount(app)).toHaveText('￥2,320')
  await sandbox.control('disturb', refusal)
  await confirmButton(app).tap()
  await expect(resultDialog(app)).toContainText('太多')

  await sandbox.control('lot', { id: CICADA, deposit: 0 })
  await app.open(`${cultural}?id=${CICADA}`)
  await expect(latestBid(app)).toBeVisible()
  await bidButton(app).tap()
  for (let i = 0; i < 3; i++) await plus()
  await minus()
  await expect(bidAmount(app)).toHaveText('￥1,060')

  await app.open(`${main}?id=${CENSER}`)
  await expect(latestBid(app)).toBeVisible()
  await sandbox.control('disturb', refusal)
  await placeBid(app, '￥6,120')
  await expect(app.page.locator('uni-modal')).toContainText('最多只能对5个藏品出价')
})

test('offers the starting price for the first bid when the bid list is null', async ({ app, sandbox }) => {
  await app.page.route('**/goods/detail**', async (route) => {
    const response = await route.fetch()
    const json = await response.json()
    const info = json.data.auction_info
    if (info.bid_records.count === 0) info.bid_records = null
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
  await sandbox.control('lot', { id: UNBID, startsIn: 0, endsIn: HOUR })
  await app.signIn(LIN)
  await app.open(`${main}?id=${UNBID}`)
  await expect(bidButton(app)).toContainText('￥11,880')
  await bidButton(app).tap()
  await expect(bidAmount(app)).toHaveText('￥11,880')
  const step = (name: string) => app.screen().getByRole('button', { name }).tap()
  for (const name of ['+', '+', '-']) await step(name)
  await expect(bidAmount(app)).toHaveText('￥12,380')
  for (const name of ['-', '-']) await step(name)
  await expect(bidAmount(app)).toHaveText('￥11,880')
  await sandbox.control('bid', { id: UNBID, mobile: SONG })
  await expect(bidAmount(app)).toHaveText('￥12,380', { timeout: SECOND })
})

test('shows the auction to guests, and asks them to sign in to bid', async ({ app }) => {
  await app.open(`${main}?id=${CENSER}`)
  await expect(currentPrice(app)).toHaveText('￥6,070')
  await bidButton(app).tap()
  await expect(app.page).toHaveURL(/auth\/login\/login/)
})

test('redirects a fixed-price item to its product page', async ({ app }) => {
  await app.open(`${main}?id=10003`)
  await expect(app.page).toHaveURL(/pages\/goods\/goods\?id=10003/)
})

test('shows an error for a QR code without a valid lot', async ({ app }) => {
  await app.open(`${main}?scene=abc-1`)
  await expect(app.screen()).toContainText('没有找到这件拍品')
  await expect(app.screen()).not.toContainText('出价')
})

test('hides price and bidding in display-only mode', async ({ app }) => {
  await app.open(`${main}?id=${CENSER}&sixCate=true`)
  await expect(app.screen()).toContainText('常见问题')
  await expect(currentPrice(app)).toBeHidden()
  await expect(bidButton(app)).toBeHidden()
})
