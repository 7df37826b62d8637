import { phone } from './browser'
import { expect, LIN, SONG, test as base, useApp, type App, type Sandbox } from './fixtures'
import { callsOf, cashier, elsewhere, turn } from './steps'

/** A second phone at the same sale. */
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

/** Runs for hours, no deposit, seven bids up to 6070 in steps of 50. */
const CENSER = 10182
/** In modern art, seven bids up to 2270 in steps of 50. */
const RABBIT = 10107
/** There too, at 2690; it and another lot are related. */
const RIPPLES = 10222
const PINES = 10054
/** In cultural-creative art, with a deposit; at 910 in steps of 50. */
const CICADA = 10045

/** Nobody has bid yet: starts at 11,880 in steps of 500. */
const UNBID = 10050

const SECOND = 1000
const HOUR = 3600 * SECOND

const price = (app: App) => app.screen().locator('.sale .price')
const standing = (app: App) => app.screen().locator('.sale .standing')
const state = (app: App) => app.screen().locator('.sale .state')
const top = (app: App) => app.screen().locator('.list .row').first()
const button = (app: App) => app.screen().locator('.main .button')
const amount = (app: App) => app.screen().locator('.stepper .amount')
const confirm = (app: App) => app.screen().locator('.sheet .confirm')
const dialog = (app: App) => app.screen().locator('.card', { hasText: '知道了' })
const offline = (app: App) => app.screen().locator('.offline').first()

/** Bids once the amount has stood for a moment, as a person would. */
async function bid(app: App, expected: string) {
  await button(app).tap()
  await expect(amount(app)).toHaveText(expected)
  await app.page.waitForTimeout(600)
  await confirm(app).tap()
}

async function visit(app: App, mobile: string, path: string) {
  await app.signIn(mobile)
  await app.open(path)
  await expect(top(app)).toBeVisible()
  // told by the room, once it has let the page in
  await app.page.waitForFunction(() => 'objData' in localStorage)
}

interface Auction {
  bid_records: { records: { userId: number; bidPrice: number }[] }
}

async function bidsOf(sandbox: Sandbox, id: number, userId: number) {
  const reply = await fetch(`${sandbox.base}/tamricwx/wx/goods/detail?id=${id}`)
  const { data } = (await reply.json()) as { data: { auction_info: Auction } }
  return data.auction_info.bid_records.records
    .filter((record) => record.userId === userId)
    .map(({ bidPrice }) => bidPrice)
}

/** Orders of the second bidder that wait to be paid. */
async function unpaid(sandbox: Sandbox) {
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: SONG })
  const path = `${sandbox.base}/tamricwx/wx/order/orderListNumber`
  const reply = await fetch(path, { headers: { 'X-Qvr-Token': token } })
  return ((await reply.json()) as { PendingPayment: number }).PendingPayment
}

test(
  'two bidders see each other at once, also on the home tab',
  { tag: ['@phone', '@older'] },
  async ({ app, rival }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await visit(rival, SONG, `${main}?id=${CENSER}`)
    // on a busy machine: `npm run bench` measures how long it takes
    const quick = { timeout: 3 * SECOND }

    await bid(app, '￥6,120')
    await expect(price(rival)).toHaveText('￥6,120', quick)
    await expect(top(rival)).toContainText('听松客', quick)
    await expect(button(rival)).toContainText('￥6,170', quick)
    await expect(standing(app)).toHaveText('您已领先')
    await expect(dialog(app)).toContainText('6,120')
    await expect(dialog(app)).toBeHidden()

    await bid(rival, '￥6,170')
    await expect(price(app)).toHaveText('￥6,170', quick)
    await expect(standing(app)).toHaveText('您已出局', quick)
    await expect(top(app)).toContainText('青瓦居', quick)
    await expect(button(app)).toContainText('￥6,220', quick)

    await bid(app, '￥6,220')
    await expect(standing(app)).toHaveText('您已领先')
    await app.open('/pages/first/first')
    await expect(app.screen()).toContainText('Velmora')
    await bid(rival, '￥6,270')
    await expect(app.screen()).toContainText('6,270')
    await expect(dialog(rival)).toBeHidden()

    // who leads is not asked to bid against themselves
    await button(rival).tap()
    await rival.page.waitForTimeout(600)
    await confirm(rival).tap()
    await expect(rival.page.locator('uni-modal')).toContainText('你已是出价最高')
  },
)

test('a lot starts, ends and is won while two people look at it', async ({ app, rival, sandbox }) => {
  await Promise.all([visit(app, LIN, `${main}?id=${CENSER}`), visit(rival, SONG, `${main}?id=${CENSER}`)])
  const before = await unpaid(sandbox)
  await sandbox.control('lot', { id: CENSER, startsIn: 8 * SECOND, endsIn: 24 * SECOND })
  await Promise.all([app.page.reload(), rival.page.reload()])
  await expect(state(app)).toContainText('预展中')
  await button(app).tap()
  await expect(amount(app)).toBeHidden()

  await expect(state(app)).toContainText('距结束')
  await bid(app, '￥6,120')
  await expect(standing(app)).toHaveText('您已领先')
  await bid(rival, '￥6,170')
  await expect(standing(app)).toHaveText('您已出局')
  // left open until after the end
  await button(app).tap()
  await expect(amount(app)).toHaveText('￥6,220')

  await expect(state(app)).toHaveText('已结束', { timeout: 20 * SECOND })
  await expect(standing(app)).toHaveText('未中拍')
  await expect(confirm(app)).toHaveText('拍卖已结束')
  await expect(standing(rival)).toHaveText('恭喜中拍')
  await expect(top(rival)).toContainText('成交')
  await sandbox.control('calls')
  await confirm(app).tap()
  await button(rival).tap()
  await expect(button(rival)).toHaveText('拍卖已结束')
  await expect(amount(rival)).toBeHidden()
  const calls = await sandbox.control<{ endpoint: string }[]>('calls')
  expect(calls.filter(({ endpoint }) => endpoint.startsWith('auction/'))).toEqual([])

  await expect.poll(() => unpaid(sandbox)).toBe(before + 1)
})

test.describe('back from nowhere, the screen is true within two seconds or says that it is not', () => {
  const soon = { timeout: 2 * SECOND }

  test('after a dropped connection', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await expect(offline(app)).toBeHidden()
    await sandbox.control('dropSockets')
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(offline(app)).toBeVisible(soon)
    await expect(offline(app)).toBeHidden()
    await expect(price(app)).toHaveText('￥6,120', soon)
    await expect(top(app)).toContainText('青瓦居', soon)
  })

  /** A connection that may be slow, or go on looking alive while nothing arrives through it any more. */
  async function mortal(app: App) {
    const line = { isDead: false, delay: 0 }
    await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
      if (line.isDead) return void socket.close()
      const deliver = (text: string | Buffer) => void (line.isDead || socket.send(text))
      socket.connectToServer().onMessage((text) => void setTimeout(deliver, line.delay, text))
    })
    return line
  }

  test('after a connection that died without a word', async ({ app, sandbox }) => {
    const line = await mortal(app)
    await visit(app, LIN, `${main}?id=${CENSER}`)
    line.isDead = true
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(offline(app)).toBeVisible({ timeout: 6 * SECOND })
    line.isDead = false
    await expect(offline(app)).toBeHidden()
    await expect(price(app)).toHaveText('￥6,120', soon)

    // sooner for who is about to bid
    await button(app).tap()
    await app.page.waitForTimeout(1500)
    line.isDead = true
    await offline(app).waitFor({ timeout: 2.3 * SECOND })
  })

  test('but never because the network is slow', async ({ app }) => {
    const line = await mortal(app)
    await visit(app, LIN, `${main}?id=${CENSER}`)
    line.delay = 1.4 * SECOND
    await button(app).tap()
    await expect(amount(app)).toBeVisible()
    await expect(offline(app).waitFor({ timeout: 6 * SECOND })).rejects.toThrow('Timeout')
  })

  test('after a connection that died just before the end', async ({ app, sandbox }) => {
    const line = await mortal(app)
    await sandbox.control('bid', { id: CENSER, mobile: LIN })
    await sandbox.control('lot', { id: CENSER, endsIn: 9 * SECOND })
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await expect(standing(app)).toHaveText('您已领先')
    await expect(state(app)).toHaveText(/00\s*:\s*00\s*:\s*0[23]/)
    line.isDead = true
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    // everybody asks at the end: the server may be too busy at first
    await sandbox.control('disturb', { endpoint: 'goods/detail', errno: 502 })
    await expect(state(app)).toHaveText('已结束')
    await expect(standing(app)).toHaveText('未中拍', soon)
    await expect(price(app)).toHaveText('￥6,170')
    await expect(top(app)).toContainText('青瓦居')
  })

  test('after another app was in front', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await turn(app, 'hidden')
    await expect.poll(() => sandbox.control('connections')).toEqual([])
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await turn(app, 'visible')
    await expect(price(app)).toHaveText('￥6,120', soon)
    await expect(top(app)).toContainText('青瓦居', soon)
  })

  test('after other lots, and the same one again, lay on top', async ({ app, sandbox }) => {
    const push = (name: string) => app.screen().locator('.card', { hasText: name }).tap()
    await sandbox.control('lot', { id: RIPPLES, deposit: 0 })
    await visit(app, LIN, `${modern}?id=${RIPPLES}`)
    await push('松月夜话')
    await expect(price(app)).toHaveText('￥5,770')
    await push('清涟')
    await expect(top(app)).toContainText('￥2,690', soon)
    await sandbox.control('bid', { id: RIPPLES, mobile: SONG })
    await expect(top(app)).toContainText('￥2,740', soon)
    await app.page.goBack()
    await expect(price(app)).toHaveText('￥5,770')
    await sandbox.control('bid', { id: RIPPLES, mobile: LIN })
    await app.page.goBack()
    await expect(price(app)).toHaveText('￥2,790', soon)
    await expect(top(app)).toContainText('听松客', soon)
  })

  test('after a sleep through the end', async ({ app, sandbox }) => {
    await app.page.clock.install()
    await sandbox.control('lot', { id: CENSER, endsIn: HOUR })
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await expect(state(app)).toContainText('距结束')
    await sandbox.control('moveClock', { ms: 2 * HOUR })
    await app.page.clock.fastForward(2 * HOUR)
    await expect(state(app)).toHaveText('已结束', soon)
    await expect(button(app)).toHaveText('拍卖已结束', soon)
  })

  test('on a phone whose clock is wrong, and then is changed', async ({ app, sandbox }) => {
    await sandbox.control('lot', { id: CENSER, endsIn: HOUR })
    await app.page.clock.install({ time: Date.now() + 30 * HOUR })
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await expect(state(app)).toHaveText(/距结束\s*00\s*:\s*59\s*:/, soon)
    await app.page.clock.setSystemTime(Date.now() - 50 * HOUR)
    await app.page.waitForTimeout(2 * SECOND)
    await expect(state(app)).toHaveText(/距结束\s*00\s*:\s*59\s*:/)
  })

  test('after two sleeps, though the question from between them is never answered', async ({
    app,
    sandbox,
  }) => {
    await app.page.clock.install()
    await sandbox.control('lot', { id: CENSER, endsIn: HOUR })
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/goods/detail**', () => {}, { times: 1 })
    for (const left of [/距结束/, /距结束\s*00\s*:\s*(40|39)\s*:/]) {
      await sandbox.control('moveClock', { ms: HOUR / 6 })
      await app.page.clock.fastForward(HOUR / 6)
      await expect(state(app)).toHaveText(left, soon)
    }
  })

  test('whatever was asked before and answers late', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(price(app)).toHaveText('￥6,120')
    // an answer from before that bid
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
    await expect(price(app)).toHaveText('￥6,170')
    await app.page.waitForTimeout(SECOND)
    await expect(price(app)).toHaveText('￥6,170')
    await expect(standing(app)).toHaveText('您已领先')
  })
})

test('a room that says nothing keeps no ended lot from its visitors', async ({ app, sandbox }) => {
  let connections = 0
  await app.page.routeWebSocket(/\/wx\/auction\//, () => void connections++)
  await sandbox.control('lot', { id: CENSER, endsIn: -SECOND })
  await app.open(`${main}?id=${CENSER}`)
  await expect(state(app)).toHaveText('已结束')
  await expect(top(app)).toContainText('￥6,070')
  await expect(offline(app).waitFor({ timeout: 8 * SECOND })).rejects.toThrow('Timeout')
  expect(connections).toBe(1)
})

test.describe('a bid is sent once, and shown as what the server made of it', () => {
  const place = 'auction/handsUp/:id/:amount'

  test('when the answer takes its time', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await sandbox.control('disturb', { endpoint: place, delay: 3 * SECOND })
    await bid(app, '￥6,120')
    await expect(confirm(app)).toHaveText('正在提交出价…')
    await app.page.waitForTimeout(2200)
    await confirm(app).tap()
    await expect(dialog(app)).toContainText('出价成功')
    expect(await bidsOf(sandbox, CENSER, 1)).toEqual([6120])
  })

  test('when the answer is lost', async ({ app, sandbox }) => {
    app.expectErrors(/Failed to load resource/)
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.fetch().then(() => route.abort()), { times: 1 })
    await bid(app, '￥6,120')
    await expect(dialog(app)).toContainText('出价成功')
    expect(await bidsOf(sandbox, CENSER, 1)).toEqual([6120])
  })

  test('when the user has gone on to another lot, which keeps its own price', async ({ app, sandbox }) => {
    await sandbox.control('lot', { id: RIPPLES, deposit: 0 })
    await visit(app, LIN, `${modern}?id=${RIPPLES}`)
    // the session has ended, too, but nobody asks for a sign-in over there
    await sandbox.control('disturb', { endpoint: place, delay: 3 * SECOND, errno: 501 })
    const answer = app.page.waitForResponse('**/handsUp/**')
    await bid(app, '￥2,740')
    await app.screen().getByText('加价幅度').last().tap()
    await app.screen().locator('.card', { hasText: '松月夜话' }).tap()
    await answer
    await app.page.waitForTimeout(500)
    const [{ rooms }] = await sandbox.control<{ rooms: string[] }[]>('connections')
    expect(rooms).toEqual([String(PINES)])
  })

  test('when it arrives after its answer was given up', async ({ app, sandbox }) => {
    app.expectErrors(/Failed to load resource/)
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await bid(app, '￥6,120')
    await app.page.waitForTimeout(200)
    await sandbox.control('bid', { id: CENSER, mobile: LIN })
    await expect(dialog(app)).toContainText('出价成功')
  })

  test('when no answer ever comes, which holds nobody up', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    let release = () => {}
    await app.page.route('**/handsUp/**', (route) => void (release = () => void route.continue()))
    await bid(app, '￥6,120')
    await expect(app.page.locator('uni-modal')).toContainText('尚未确认您的出价', { timeout: 6500 })
    await expect(confirm(app)).toHaveText('确认')
    release()
    // the result waits until the user can see it
    await app.page.waitForTimeout(2500)
    await app.page.locator('uni-modal').getByText('确定').tap()
    await expect(dialog(app)).toContainText('出价成功')
    expect(await bidsOf(sandbox, CENSER, 1)).toEqual([6120])
  })

  test('and an older one says nothing more once the next is placed', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    let release = () => {}
    await app.page.route('**/handsUp/**', (route) => void (release = () => void route.continue()), {
      times: 1,
    })
    await bid(app, '￥6,120')
    await app.page.locator('uni-modal').getByText('确定').tap()
    await app.screen().getByRole('button', { name: '+' }).tap()
    await confirm(app).tap()
    await expect(dialog(app)).toContainText('6,170')
    release()
    await expect(dialog(app)).toBeHidden()
    await expect(dialog(app).waitFor({ timeout: 4 * SECOND })).rejects.toThrow('Timeout')
    expect(await bidsOf(sandbox, CENSER, 1)).toEqual([6170])
  })

  test('when it never arrives', async ({ app, sandbox }) => {
    app.expectErrors(/Failed to load resource/)
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await bid(app, '￥6,120')
    // it binds, so nobody is told before it can't arrive any more
    await app.page.locator('uni-modal').getByText('确定').tap()
    await expect(dialog(app)).toContainText('出价未送达', { timeout: 45 * SECOND })
    await expect(price(app)).toHaveText('￥6,070')
    expect(await bidsOf(sandbox, CENSER, 1)).toEqual([])
  })

  test('when it is lost, and somebody else has bid as much', async ({ app, sandbox }) => {
    app.expectErrors(/Failed to load resource/)
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await app.page.route('**/handsUp/**', (route) => route.abort(), { times: 1 })
    await bid(app, '￥6,120')
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(dialog(app)).toContainText('当前出价已更新，请重新出价')
    await expect(amount(app)).toHaveText('￥6,170')
  })

  test('when somebody was faster', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await button(app).tap()
    await app.page.waitForTimeout(600)
    // the request and the news of the other bid pass each other
    await app.page.route(
      '**/handsUp/**',
      async (route) => {
        await sandbox.control('bid', { id: CENSER, mobile: SONG })
        await route.continue()
      },
      { times: 1 },
    )
    await confirm(app).tap()
    await expect(dialog(app)).toContainText('当前出价已更新，请重新出价')
    await expect(standing(app)).toBeHidden()
    await expect(amount(app)).toHaveText('￥6,170')
  })

  test('never for an amount that changed under the finger', async ({ app, sandbox }) => {
    await visit(app, LIN, `${main}?id=${CENSER}`)
    await button(app).tap()
    await expect(amount(app)).toHaveText('￥6,120')
    // the finger is on its way when the other bid arrives
    await amount(app).evaluate((amount) => {
      const observer = new MutationObserver(() => {
        observer.disconnect()
        for (const target of ['[aria-label="+"]', '.sheet .confirm'])
          document.querySelector<HTMLElement>(target)!.click()
      })
      observer.observe(amount, { childList: true, characterData: true, subtree: true })
    })
    await sandbox.control('bid', { id: CENSER, mobile: SONG })
    await expect(dialog(app)).toContainText('当前出价已更新')
    expect(await bidsOf(sandbox, CENSER, 1)).toEqual([])
  })
})

test('a bid of the lot just left does not reach the next one', async ({ app }) => {
  const stray = { type: 1, data: { id: 1, userId: 2, bidPrice: 99_000, increaseRate: 500 } }
  await app.page.routeWebSocket(/tamricwx/, (phone) => {
    const platform = phone.connectToServer()
    phone.onMessage((text) => {
      const { type, data } = JSON.parse(String(text)) as { type: number; data: unknown }
      const isEntering = type === 5 && Number(data) === CENSER
      if (isEntering) phone.send(JSON.stringify(stray))
      setTimeout(() => platform.send(text), isEntering ? 2000 : 0)
    })
  })
  await app.signIn()
  await app.open(`${main}?id=${CENSER}`)
  await expect(price(app)).toBeVisible()
  expect(await price(app).textContent()).toBe('￥6,070')
  await expect(top(app)).toBeVisible()
  await expect(price(app)).toHaveText('￥6,070')
})

test('the deposit is paid once and opens the way to a bid', async ({ app, sandbox }) => {
  await sandbox.control('lot', { id: CICADA, endsIn: HOUR })
  await visit(app, LIN, `${cultural}?id=${CICADA}`)
  await button(app).tap()
  await expect(app.screen().locator('.deposit')).toContainText('￥100')
  await app.screen().locator('.sheet .pay').tap()
  await expect(cashier(app).locator('header')).toHaveText('微信支付')
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen().locator('.sheet')).toBeHidden()
  await expect(button(app)).toContainText('出个价')

  // the money may take longer than the user, and than the app
  await app.page.route('**/goods/detail**', async (route) => {
    const reply = await route.fetch()
    const text = (await reply.text()).replace('"isDeposit":true', '"isDeposit":false')
    await route.fulfill({ response: reply, body: text })
  })
  await sandbox.control('disturb', { endpoint: 'auction/hasAuctionRight/:id', errno: 901, times: 2 })
  await sandbox.control('calls')
  await app.page.reload()
  await expect(top(app)).toBeVisible()
  await expect.poll(() => callsOf(sandbox, 'auction/hasAuctionRight/:id')).not.toEqual([])
  await expect(button(app)).toContainText('出个价')

  // nor is it asked for again: the bid is tried until the platform has heard
  const place = 'auction/handsUp/:id/:amount'
  await sandbox.control('disturb', { endpoint: place, errno: 901, times: 20 })
  await bid(app, '￥960')
  await expect(confirm(app)).toHaveText('保证金支付确认中…')
  await expect(dialog(app)).toContainText('保证金已支付，平台正在确认')
  await expect(dialog(app)).toBeHidden()
  await confirm(app).tap()
  await expect(confirm(app)).toHaveText('保证金支付确认中…')
  await sandbox.control('calm')
  await expect(dialog(app)).toContainText('出价成功')
  expect(await bidsOf(sandbox, CICADA, 1)).toEqual([960])
})

test('a deposit that was paid on another phone is not asked for again', async ({ app, sandbox }) => {
  const sheetPay = app.screen().locator('.sheet .pay')
  await visit(app, LIN, `${cultural}?id=${CICADA}`)
  await button(app).tap()
  await expect(sheetPay).toBeVisible()
  const order = { goodsId: CICADA, payType: 'APP' }
  const { prepayId } = await elsewhere<{ prepayId: string }>(sandbox, LIN, 'auction/prepayDeposit', order)
  await fetch(`${sandbox.base}/cashier/${prepayId}/pay`, { method: 'POST' })
  await sheetPay.tap()
  await expect(sheetPay).toBeHidden()
  await expect(button(app)).toContainText('出个价')
})

test('a deposit is not paid from the page that the user went back to', async ({ app, sandbox }) => {
  await visit(app, LIN, `${modern}?id=${RIPPLES}`)
  await app.screen().locator('.card', { hasText: '松月夜话' }).tap()
  await expect(price(app)).toHaveText('￥5,770')
  await button(app).tap()
  await sandbox.control('disturb', { endpoint: 'auction/prepayDeposit', delay: 800 })
  await app.screen().locator('.sheet .pay').tap()
  await app.page.goBack()
  await app.page.waitForTimeout(1200)
  await expect(price(app)).toHaveText('￥2,690')
  await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
})

test('a lot without a deposit of its own leads to that of its scene, and asks for no other', async ({
  app,
  sandbox,
}) => {
  const scene = '/pageCopy/pages/topicSence/topicSence'
  const [lot, sheet] = [301002, app.screen().locator('.sheet')]
  await app.signIn()
  // another scene was looked at last
  await app.open(`${scene}?id=306`)
  await expect(app.screen().locator('.card').first()).toBeVisible()
  await sandbox.control('lot', { id: lot, deposit: 0 })
  await app.open(`${main}?id=${lot}`)
  await expect(button(app)).toContainText('缴纳保证金')
  await button(app).tap()
  await sheet.getByText('支付拍场保证金').tap()
  await expect(app.page).toHaveURL(/topicSence\?id=301&/)
  await sheet.locator('.pay').tap()
  await expect(cashier(app).locator('strong')).toHaveText('￥2000.00')
  await cashier(app).getByText('确认支付').tap()
  await expect(sheet).toBeHidden()
  await app.page.goBack()
  await expect(sheet.getByText('支付拍场保证金')).toBeHidden()
  await expect(button(app)).toContainText('出个价')
})

test('who is outbid while the connection is down bids all the same', async ({ app, sandbox }) => {
  await sandbox.control('bid', { id: CENSER, mobile: LIN })
  let isDown = false
  await app.page.routeWebSocket(/\/wx\/auction\//, (socket) => {
    if (isDown) return void socket.close()
    const server = socket.connectToServer()
    server.onMessage((text) => (isDown ? void socket.close() : socket.send(text)))
  })
  await visit(app, LIN, `${main}?id=${CENSER}`)
  await expect(standing(app)).toHaveText('您已领先')
  isDown = true
  await sandbox.control('bid', { id: CENSER, mobile: SONG })
  await expect(offline(app)).toBeVisible({ timeout: 6 * SECOND })
  await expect(standing(app)).toHaveText('您已出局', { timeout: 5 * SECOND })
  await bid(app, '￥6,220')
  await expect(dialog(app)).toContainText('出价成功')
  expect(await bidsOf(sandbox, CENSER, 1)).toEqual([6220, 6120])
})

test('the latest bids stay folded until somebody bids', async ({ app, sandbox }) => {
  const rows = app.screen().locator('.panel .rows .row')
  await visit(app, LIN, `${main}?id=${CENSER}`)
  // a scroll opens the panel again, also one that comes with late pictures
  await app.page.evaluate(() => scrollTo(0, 1200))
  await expect(rows).toHaveCount(3)
  await app.page.waitForLoadState('networkidle')
  await app.screen().getByRole('button', { name: '收起', exact: true }).tap()
  // the room is asked meanwhile
  await app.page.waitForTimeout(5 * SECOND)
  await expect(rows).toHaveCount(0)
  await sandbox.control('bid', { id: CENSER, mobile: SONG })
  await expect(rows).toHaveCount(3)
})

test('the malls step down in their own ways, and tell why a bid is refused', async ({ app, sandbox }) => {
  const refusal = { endpoint: 'auction/handsUp/:id/:amount', errno: 909, errmsg: '太多' }
  const minus = () => app.screen().getByRole('button', { name: '-' }).tap()
  const plus = () => app.screen().getByRole('button', { name: '+' }).tap()

  await visit(app, LIN, `${modern}?id=${RABBIT}`)
  await button(app).tap()
  for (let i = 0; i < 3; i++) await plus()
  await expect(amount(app)).toHaveText('￥2,470')
  await minus()
  await expect(amount(app)).toHaveText('￥2,320')
  await sandbox.control('disturb', refusal)
  await confirm(app).tap()
  await expect(dialog(app)).toContainText('太多')

  await sandbox.control('lot', { id: CICADA, deposit: 0 })
  await app.open(`${cultural}?id=${CICADA}`)
  await expect(top(app)).toBeVisible()
  await button(app).tap()
  for (let i = 0; i < 3; i++) await plus()
  await minus()
  await expect(amount(app)).toHaveText('￥1,060')

  await app.open(`${main}?id=${CENSER}`)
  await expect(top(app)).toBeVisible()
  await sandbox.control('disturb', refusal)
  await bid(app, '￥6,120')
  await expect(app.page.locator('uni-modal')).toContainText('最多只能对5个藏品出价')
})

test('a first bid costs the starting price, though nothing is said of bids and bidders yet', async ({
  app,
  sandbox,
}) => {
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
  await expect(button(app)).toContainText('￥11,880')
  await button(app).tap()
  await expect(amount(app)).toHaveText('￥11,880')
  const step = (name: string) => app.screen().getByRole('button', { name }).tap()
  for (const name of ['+', '+', '-']) await step(name)
  await expect(amount(app)).toHaveText('￥12,380')
  for (const name of ['-', '-']) await step(name)
  await expect(amount(app)).toHaveText('￥11,880')
  await sandbox.control('bid', { id: UNBID, mobile: SONG })
  await expect(amount(app)).toHaveText('￥12,380', { timeout: SECOND })
})

test('who is not signed in sees the sale and is asked to sign in to bid', async ({ app }) => {
  await app.open(`${main}?id=${CENSER}`)
  await expect(price(app)).toHaveText('￥6,070')
  await button(app).tap()
  await expect(app.page).toHaveURL(/auth\/login\/login/)
})

test('a piece at a fixed price is looked at where it is sold', async ({ app }) => {
  await app.open(`${main}?id=10003`)
  await expect(app.page).toHaveURL(/pages\/goods\/goods\?id=10003/)
})

test('a code that names no lot says so', async ({ app }) => {
  await app.open(`${main}?scene=abc-1`)
  await expect(app.screen()).toContainText('没有找到这件拍品')
  await expect(app.screen()).not.toContainText('出价')
})

test('a lot that is only shown has nothing of its auction', async ({ app }) => {
  await app.open(`${main}?id=${CENSER}&sixCate=true`)
  await expect(app.screen()).toContainText('常见问题')
  await expect(price(app)).toBeHidden()
  await expect(button(app)).toBeHidden()
})
