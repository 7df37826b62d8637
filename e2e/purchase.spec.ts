import { expect, SONG, test, type App, type Sandbox } from './fixtures'
import {
  cashier,
  dialog,
  expectPath,
  modifyResponse,
  rawRequestAs,
  requestAs,
  returnToPage,
  takeRequests,
  tap,
  toast,
} from './steps'

interface Order {
  id: number
  orderType: number
  status: number
  actualPrice: number
  couponIds: number[]
  address: { id: number }
  message: string
  goods: { productId: number; number: number }[]
}

const UNPAID = 101
const CANCELLED = 102
const DEPOSIT_PAID = 206
const PAID = 207

const MINUTE = 60_000

/** A toy of 469 yuan in the cultural-creative mall, postage included. */
const PANDA = 1003601
/** A cup of another brand, 99 yuan. */
const CUP = 1003701
/** A painting of 6580 yuan; the buyer pays the postage. */
const PAINTING = 1000201
/** A vase of 328,000 yuan that the platform itself sells. */
const VASE = 1001601

const cart = '/pages/cart/cart'
const checkout = '/pages/checkout/checkout'

const settle = (app: App) => tap(app, '结算')
const line = (app: App, text: string) => app.screen().locator('.swipe', { hasText: text })
const check = (app: App, text: string) => line(app, text).getByRole('checkbox')
const total = (app: App) => app.screen().locator('.bar .amount')
const price = (app: App) => app.screen().locator('.bar .price')

/** Orders of goods; won lots have theirs, too. */
const orders = async (sandbox: Sandbox) =>
  (await sandbox.control<Order[]>('orders')).filter(({ orderType }) => orderType === 0)

/** An endpoint out of reach; with "lose" the call arrives, and only its answer doesn't. */
async function outOfReach(
  sandbox: Sandbox,
  endpoint: string,
  damage: 'drop' | 'lose',
  during: () => Promise<void>,
) {
  // the browser itself sends a call again when a connection closes that was open before
  await sandbox.control('disturb', { endpoint, [damage]: true, times: 99 })
  await sandbox.control('dropSockets')
  await during()
  await sandbox.control('calm')
}

/** Opens the cart with these products ticked. */
async function fillCart(app: App, sandbox: Sandbox, ...productIds: number[]) {
  for (const productId of productIds) await requestAs(sandbox, SONG, 'cart/add', { productId, number: 1 })
  await sandbox.control('calls')
  await app.signIn(SONG)
  await app.open(cart)
  await expect(app.screen().locator('.swipe')).toHaveCount(productIds.length)
}

async function fillCheckout(app: App, sandbox: Sandbox, ...productIds: number[]) {
  await fillCart(app, sandbox, ...productIds)
  await settle(app)
  await expectPath(app, checkout)
  await expect(price(app)).not.toHaveText('￥0')
}

/** Submits the order, and changes something before the server takes it up. */
async function settleWhile(app: App, sandbox: Sandbox, change: () => Promise<unknown>) {
  await sandbox.control('disturb', { endpoint: 'order/submit', delay: 1500 })
  const sent = app.page.waitForRequest(/order\/submit/)
  await settle(app)
  await sent
  await change()
}

test('who wants more than is left learns what is left', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
  await tap(app, '立即购买')
  const more = app.screen().getByRole('button', { name: '+' })
  for (let taps = 0; taps < 3; taps++) await more.tap()
  await sandbox.control('goods', { id: 10036, stock: 2 })
  await tap(app, '确定')
  await expect(toast(app)).toContainText('库存不足')
  await expect(app.screen()).toContainText('库存 2 件')
  await tap(app, '确定')
  await expectPath(app, '/pages/checkout/checkout')
})

test.describe('the cart', () => {
  test('adds up what is ticked, and takes the quantities that the stock allows', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA, CUP)
    await expect(total(app)).toHaveText('￥568')
    await check(app, '钧釉玫瑰紫杯').tap()
    await expect(total(app)).toHaveText('￥469')

    const panda = line(app, '熊猫手办')
    await panda.getByText('X1').tap()
    const more = panda.getByRole('button', { name: '+' })
    await sandbox.control('disturb', { endpoint: 'cart/update', delay: 200, times: 2 })
    await more.tap()
    await more.tap()
    await expect(total(app)).toHaveText('￥1,407')

    await sandbox.control('goods', { id: 10036, stock: 3 })
    await more.tap()
    await expect(toast(app)).toContainText('库存不足')
    await sandbox.control('disturb', { endpoint: 'cart/update', errno: 700 })
    await panda.getByRole('button', { name: '−' }).tap()
    await expect(panda.locator('input')).toHaveValue('3')
    await app.screen().locator('.brand').first().tap()
    await expect(panda).toContainText('X3')
    await panda.getByText('熊猫手办').tap()
    await expectPath(app, '/culCreation/pages/goodsDetail/goodsDetail')
  })

  test('has the server tick what the user ticks, also beside an open stepper', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA, CUP)
    await tap(app, '全选(2)')
    await expect(total(app)).toHaveText('￥0')
    await settle(app)
    await expect(dialog(app)).toContainText('请勾选需要下单的商品！')
    await dialog(app).getByText('确定').tap()

    await line(app, '熊猫手办').getByText('X1').tap()
    await tap(app, '全选(0)')
    await expect(total(app)).toHaveText('￥568')
    await settle(app)
    await expect(price(app)).not.toHaveText('￥0')
    await expect(app.screen()).toContainText('钧釉玫瑰紫杯')
  })

  test('deletes a line that is swiped away, and ends empty', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA)
    const panda = line(app, '熊猫手办')
    const remove = panda.getByText('删除')
    await expect(remove).not.toBeInViewport()
    await panda.evaluate((row) => row.scrollTo({ left: 100 }))
    await remove.tap()
    await expect(app.screen()).toContainText('购物车暂无商品')
    await tap(app, '去逛逛')
    await expectPath(app, '/pages/first/first')
  })

  test('an answer that comes late does not bring the old cart back', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA, CUP)
    await sandbox.control('disturb', { endpoint: 'cart/checked', delay: 800 })
    await check(app, '熊猫手办').tap()
    await check(app, '钧釉玫瑰紫杯').tap()
    await expect(total(app)).toHaveText('￥469')
    await app.page.waitForTimeout(1000)
    await expect(total(app)).toHaveText('￥0')
  })

  test('has the checkout wait for what was just changed', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA, CUP)
    await sandbox.control('disturb', { endpoint: 'cart/checked', delay: 1500 })
    await sandbox.control('disturb', { endpoint: 'cart/update', delay: 700, times: 3 })
    await check(app, '钧釉玫瑰紫杯').tap()
    const panda = line(app, '熊猫手办')
    await panda.getByText('X1').tap()
    for (let step = 0; step < 3; step++) await panda.getByRole('button', { name: '+' }).tap()
    await settle(app)
    await expectPath(app, checkout)
    await expect(price(app)).toHaveText('￥1,688.40')
    await settle(app)
    await expect(cashier(app).locator('strong')).toHaveText('￥1688.40')
  })

  test('says so when the server keeps what the user has changed', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA)
    const taps: [endpoint: string, tap: () => Promise<void>][] = [
      ['cart/checked', () => check(app, '熊猫手办').tap()],
      ['cart/checked', () => app.screen().getByRole('checkbox').last().tap()],
      ['cart/delete', () => line(app, '熊猫手办').getByText('删除').tap()],
    ]
    for (const [place, [endpoint, tap]] of taps.entries()) {
      await sandbox.control('disturb', { endpoint, errno: 700, errmsg: `不行 ${place}` })
      await tap()
      await expect(toast(app)).toContainText(`不行 ${place}`)
    }
    await expect(line(app, '熊猫手办')).toBeVisible()
  })

  test('is not called empty when it is out of reach', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await sandbox.control('disturb', { endpoint: 'cart/index', status: 502 })
    await app.signIn()
    await app.open(cart)
    await tap(app, '重新加载')
    await expect(line(app, '熊猫手办')).toBeVisible()
  })

  test('does not open a checkout on what has changed behind it', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA, CUP)
    const mask = app.screen().locator('.mask')

    await sandbox.control('postage', { goodsId: 10036, free: false })
    await settle(app)
    await expect(app.screen()).toContainText('部分商品包邮信息已更新，已为您刷新购物车。')
    await mask.tap({ position: { x: 10, y: 10 } })
    await expect(line(app, '熊猫手办')).toContainText('不包邮')

    await sandbox.control('goods', { id: 10036, stock: 0 })
    await settle(app)
    await expect(app.screen()).toContainText('部分商品库存不足,已为您刷新购物车。')
    await mask.tap({ position: { x: 10, y: 10 } })
    await expect(check(app, '熊猫手办')).toHaveCount(0)
    await expect(total(app)).toHaveText('￥99')
  })

  test('opens no checkout for a user who has gone elsewhere', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA)
    await sandbox.control('disturb', { endpoint: 'cart/checkout', delay: 1500 })
    const priced = app.page.waitForResponse(/cart\/checkout/)
    await settle(app)
    await app.page.locator('uni-tabbar').getByText('首页').tap()
    await priced
    await app.page.waitForTimeout(500)
    await expectPath(app, '/pages/first/first')
  })

  test('a sum that no payment takes is to be split', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA, VASE)
    await settle(app)
    await expect(app.screen()).toContainText('总金额超过支付限额3万元')
    await tap(app, '知道了')
    await expectPath(app, cart)
  })
})

test.describe('a purchase', () => {
  for (const { way, name } of [
    { way: '微信', name: '微信支付' },
    { way: '支付宝', name: '支付宝' },
  ]) {
    test(
      `has one price from the button to the order, paid with ${name}`,
      { tag: ['@phone', '@older'] },
      async ({ app, sandbox }) => {
        await fillCheckout(app, sandbox, PANDA, CUP)
        await expect(price(app)).toHaveText('￥511.20')
        await app.screen().locator('textarea').fill('请包装成礼物')
        await tap(app, way)
        await settle(app)
        await expect(cashier(app).locator('header')).toHaveText(name)
        await expect(cashier(app).locator('strong')).toHaveText('￥511.20')
        await returnToPage(app)
        await cashier(app).getByText('确认支付').tap()
        await expect(app.screen()).toContainText('付款成功')
        await expect(app.screen()).toContainText('请选择取货方式')

        const placed = await orders(sandbox)
        expect(placed.map(({ status, message }) => [status, message])).toEqual([
          [PAID, '请包装成礼物'],
          [PAID, '请包装成礼物'],
        ])
        expect(placed.reduce((sum, { actualPrice }) => sum + actualPrice, 0)).toBe(51120)
        await app.open(cart)
        await expect(app.screen()).toContainText('购物车暂无商品')
      },
    )
  }

  test('of a precious piece is a deposit now and a balance at the bank', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, VASE)
    await expect(app.screen()).toContainText('本次交易金额不包含邮费及保险费')
    await expect(price(app)).toHaveText('￥30,000')
    await settle(app)
    await expect(cashier(app).locator('strong')).toHaveText('￥30000.00')
    await cashier(app).getByText('取消').tap()
    await expect(app.screen()).toContainText('付款失败')
    await expect(app.screen()).not.toContainText('支付提示')
    await tap(app, '重新支付')
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('本次交易尾款：297,800')
    expect((await orders(sandbox)).map(({ status }) => status)).toEqual([DEPOSIT_PAID])
  })

  test('of a precious piece tells of the balance also when the deposit is paid later', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, VASE)
    await sandbox.control('disturb', { endpoint: 'order/prepay', errno: 700 })
    await settle(app)
    await tap(app, '重新支付')
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('本次交易尾款：297,800')
  })

  test('that costs nothing is done without a cashier', async ({ app, sandbox }) => {
    await sandbox.control('goods', { id: 10036, price: 3000 })
    await fillCart(app, sandbox, PANDA)
    await settle(app)
    await expect(price(app)).toHaveText('￥0')
    await settle(app)
    await expect(app.screen()).toContainText('付款成功')
    expect(await takeRequests(sandbox, 'order/prepay')).toEqual([])
    const [{ id, status }] = await orders(sandbox)
    expect(status).toBe(PAID)
    // it can be returned all the same: its coupon comes back
    await app.open(`/ucenter/pages/ucenter/returnRefund/returnRefund?id=${id}`)
    await tap(app, '选择退款原因')
    await tap(app, '缺货')
    await tap(app, '提交申请')
    await expectPath(app, '/ucenter/pages/ucenter/successful/successful')
  })

  test('that costs something after all is not called paid', async ({ app, sandbox }) => {
    await sandbox.control('goods', { id: 10036, price: 3000 })
    await fillCart(app, sandbox, PANDA)
    await settle(app)
    await expect(price(app)).toHaveText('￥0')
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await settleWhile(app, sandbox, () => sandbox.control('goods', { id: 10036, price: 60000 }))
    await expect(app.screen()).toContainText('付款失败')
    await tap(app, '重新支付')
    await expect(cashier(app).locator('strong')).toHaveText('￥570.00')
  })

  test('goes to the chosen address with the chosen coupons, at their price', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PAINTING)
    await expect(price(app)).toHaveText('￥6,380')
    await tap(app, '默认')
    await tap(app, '浙江省杭州市西湖区满觉陇路 7 号')
    await expect(app.screen()).toContainText('满觉陇路')

    // the one in use says so, and that a tap takes it off
    await tap(app, '优惠券')
    const applied = app.screen().locator('.card', { hasText: '使用中' })
    await expect(applied).toContainText('古今艺术品 200 元券')
    await applied.getByText('取消使用').tap()
    await expect(price(app)).toHaveText('￥6,580')
    for (const name of ['满 500 减 50', '单件专享 30 元券']) {
      await tap(app, '优惠券')
      await tap(app, name)
      await expectPath(app, checkout)
    }
    await expect(price(app)).toHaveText('￥6,500')
    await expect(app.screen()).toContainText('优惠券 X2')
    await settle(app)
    await expect(cashier(app).locator('strong')).toHaveText('￥6500.00')
    const [order] = await orders(sandbox)
    expect([order.couponIds, order.address.id, order.actualPrice]).toEqual([[201, 204], 14, 650000])
  })

  test('by an invited guest has the price for guests', async ({ app, sandbox }) => {
    await sandbox.control('invite', { userId: 2 })
    await sandbox.control('disturb', { endpoint: 'recommend/usable/:goodsId', delay: 2000 })
    await fillCheckout(app, sandbox, PANDA)
    // not at the price that stands there until the offer is known
    await settle(app)
    await expect(app.screen()).toContainText('已享受特邀嘉宾神秘优惠礼券')
    expect(await takeRequests(sandbox, 'order/submit')).toEqual([])
    await expect(price(app)).toHaveText('￥375.20')
    await settle(app)
    await expect(cashier(app).locator('strong')).toHaveText('￥375.20')
  })

  test('by an invited guest costs what the button says when the offer is not known', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('invite', { userId: 2 })
    await sandbox.control('disturb', { endpoint: 'recommend/usable/:goodsId', errno: 700 })
    await fillCheckout(app, sandbox, CUP)
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    const shown = (await price(app).textContent())!.replace('￥', '')
    await settle(app)
    await expect(cashier(app).locator('strong')).toHaveText(`￥${Number(shown).toFixed(2)}`)
  })

  test('that goes through after the user has left is told of, and gone from the cart', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA)
    await settleWhile(app, sandbox, async () => {
      await app.page.goBack()
      await expectPath(app, cart)
    })
    await expect(dialog(app)).toContainText('订单正在等待付款')
    await expect(app.screen()).toContainText('购物车暂无商品')
    await dialog(app).getByText('去付款').tap()
    await expect(app.screen()).toContainText('熊猫手办')
    await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
  })

  test('is shown again when other goods of the same price have taken its place', async ({ app, sandbox }) => {
    await sandbox.control('goods', { id: 10037, price: 46900 })
    await fillCheckout(app, sandbox, PANDA)
    await requestAs(sandbox, SONG, 'cart/delete', { productIds: [PANDA] })
    await requestAs(sandbox, SONG, 'cart/add', { productId: CUP, number: 1 })
    await settle(app)
    await expect(toast(app)).toContainText('订单有变化，请确认后再结算')
    await expect(app.screen()).toContainText('钧釉玫瑰紫杯')
    expect(await orders(sandbox)).toEqual([])
  })

  test('without a price shows none, and can be asked for again', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA)
    await app.open('/pages/first/first')
    await sandbox.control('disturb', { endpoint: 'cart/checkout', errno: 700, times: 2 })
    await app.open(checkout)
    await expect(app.screen()).toContainText('重新加载')
    await expect(app.screen()).not.toContainText('￥')
    await tap(app, '重新加载')
    await expect(price(app)).toHaveText('￥422.10')
  })
})

test.describe('money and a bad line', () => {
  for (const { button, endpoint, open } of [
    {
      button: '结算',
      endpoint: 'cart/checkout',
      open: async (app: App) => {
        await app.open(cart)
        await expect(total(app)).toHaveText('￥469')
      },
    },
    {
      button: '确定',
      endpoint: 'cart/fastadd',
      open: async (app: App) => {
        await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
        await tap(app, '立即购买')
      },
    },
    {
      button: '立即领取',
      endpoint: 'coupon/receiveAll',
      open: (app: App) => app.open('/lib/coupon-window/index'),
    },
  ])
    test(`“${button}” without an answer says so, and counts again`, async ({ app, sandbox }) => {
      await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA, number: 1 })
      await app.signIn(SONG)
      await open(app)
      await sandbox.control('disturb', { endpoint, delay: 20_000, times: 2 })
      for (let time = 0; time < 2; time++) {
        await tap(app, button)
        await expect(toast(app)).toContainText('暂未收到答复')
        await expect(toast(app)).toBeHidden()
      }
    })

  test('goods of two sellers are paid, though the platform has no record under their common number', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA, CUP)
    await sandbox.control('disturb', {
      endpoint: 'order/detail',
      errno: 700,
      errmsg: '订单不存在',
      times: 99,
    })
    await settle(app)
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    await expect(app.screen()).toContainText('请选择取货方式')
  })

  test('goods of two sellers are paid one by one where their orders have no common number', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA, CUP)
    await app.page.route('**/order/submit', async (route) => {
      const response = await route.fetch()
      const [{ id: orderId }] = await orders(sandbox)
      await route.fulfill({ response, json: { errno: 0, data: { orderId, orderSn: '' } } })
    })
    await settle(app)
    await expect(toast(app)).toContainText('请在待付款中支付')
    await expect(app.screen().getByText('立即付款')).toHaveCount(2)
  })

  test('two taps make one order', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA)
    await sandbox.control('disturb', { endpoint: 'order/submit', delay: 500 })
    await sandbox.control('disturb', { endpoint: 'order/prepay', delay: 2500 })
    const button = app.screen().locator('.submit')
    await button.dispatchEvent('click')
    await button.dispatchEvent('click')
    await expect.poll(() => orders(sandbox)).toHaveLength(1)
    // the address is the order's by now
    await app.screen().getByText('默认').dispatchEvent('click')
    await expect(cashier(app).locator('strong')).toBeVisible()
    await expectPath(app, checkout)
    expect(await takeRequests(sandbox, 'order/submit')).toHaveLength(1)
    expect(await orders(sandbox)).toHaveLength(1)
  })

  test('an order that does not arrive leaves everything as it was', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCheckout(app, sandbox, PANDA)
    await outOfReach(sandbox, 'order/submit', 'drop', async () => {
      await settle(app)
      // the loading hint is up by the time that the call is there
      await expect.poll(async () => (await takeRequests(sandbox, 'order/submit')).length).toBeGreaterThan(0)
      await expect(toast(app)).toBeHidden()
      await expect(price(app)).toHaveText('￥422.10')
    })
    // until then it could still arrive
    await expect(toast(app)).toContainText('网络错误', { timeout: 45_000 })
    expect(await orders(sandbox)).toEqual([])
    await settle(app)
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
  })

  test('an order whose answer is lost is not made again', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCheckout(app, sandbox, PANDA)
    await outOfReach(sandbox, 'order/submit', 'lose', async () => {
      await settle(app)
      await expect(cashier(app).locator('strong')).toBeVisible({ timeout: 15_000 })
    })
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    expect(await orders(sandbox)).toHaveLength(1)
  })

  test('an order without a payment is unpaid, and paid once', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCheckout(app, sandbox, PANDA)
    await outOfReach(sandbox, 'order/prepay', 'drop', async () => {
      await settle(app)
      await expect(app.screen()).toContainText('付款失败')
    })

    await tap(app, '重新支付')
    await cashier(app).getByText('模拟支付失败').tap()
    await expect(toast(app)).toContainText('支付失败')
    await tap(app, '重新支付')
    await expect(toast(app)).toContainText('请勿频繁操作')
    expect((await orders(sandbox)).map(({ status }) => status)).toEqual([UNPAID])

    // paid on another phone meanwhile
    const [{ id }] = await orders(sandbox)
    const order = { orderId: id, payType: 'APP' }
    const { prepayId } = await requestAs<{ prepayId: string }>(sandbox, SONG, 'order/prepay', order)
    await fetch(`${sandbox.base}/cashier/${prepayId}/pay`, { method: 'POST' })
    await expect(app.screen()).toContainText('付款成功')
  })

  test('a payment that the platform has not heard of is not called done', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA)
    let settle = () => Promise.resolve({})
    await app.page.route('**/cashier/*/pay', (route) => {
      settle = () => fetch(route.request().url(), { method: 'POST' })
      return route.fulfill({ json: {} })
    })
    await tap(app, '结算')
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款确认中')
    await expect(app.screen()).not.toContainText('付款成功')
    await settle()
    await expect(app.screen()).toContainText('付款成功')
    await expect(app.screen()).toContainText('请选择取货方式')
  })

  test('nothing is ordered at a price that the user has not seen', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCart(app, sandbox, PANDA)
    await sandbox.control('disturb', { endpoint: 'user/index', errno: 700 })
    await settle(app)
    await expectPath(app, checkout)
    await expect(price(app)).toHaveText('￥422.10')

    await outOfReach(sandbox, 'cart/checkout', 'drop', async () => {
      await returnToPage(app)
      await app.page.waitForTimeout(600)
    })
    await sandbox.control('goods', { id: 10036, price: 60000 })
    await settle(app)
    await expect(price(app)).toHaveText('￥540')
    // more in the cart, by another phone
    await requestAs(sandbox, SONG, 'cart/add', { productId: CUP, number: 1 })
    await settle(app)
    await expect(toast(app)).toContainText('订单有变化，请确认后再结算')
    await expect(price(app)).toHaveText('￥629.10')
    expect(await takeRequests(sandbox, 'order/submit')).toEqual([])
    await settle(app)
    await expect(cashier(app).locator('strong')).toHaveText('￥629.10')
  })

  test('what is learnt of the user late does not disturb the payment', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA)
    await sandbox.control('disturb', { endpoint: 'user/index', delay: 2000 })
    const late = app.page.waitForResponse(/user\/index/)
    await settle(app)
    await expect(price(app)).toHaveText('￥422.10')
    await settle(app)
    await expect(cashier(app).locator('strong')).toBeVisible()
    await late
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    await expect(dialog(app)).toBeHidden()
  })

  test('a coupon that is used on another phone meanwhile does not raise the price', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA)
    const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: PANDA, number: 1 })
    await settleWhile(app, sandbox, () =>
      requestAs(sandbox, SONG, 'order/submit', { cartId, addressId: 13, couponId: [202] }),
    )
    await expect(dialog(app)).toContainText('优惠券已不可用')
    await dialog(app).getByText('确定').tap()
    expect(await orders(sandbox)).toHaveLength(1)
    await returnToPage(app)
    await expect(price(app)).toHaveText('￥439')
  })

  test('whoever loads the app anew beside the open cashier is shown the order', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA)
    await settle(app)
    await expect(cashier(app).locator('strong')).toBeVisible()
    await app.page.reload()
    await expect(dialog(app)).toContainText('没有需要结算的商品')
    await dialog(app).getByText('确定').tap()
    await expectPath(app, '/culCreation/pages/allOrder/allOrder')
    await expect(app.screen()).toContainText('熊猫手办')
  })

  test('no order cuts what its buyer has written', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA)
    await app.screen().locator('textarea').fill('字'.repeat(256))
    await settle(app)
    await expect(toast(app)).toContainText('长度不能大于255')
    expect(await takeRequests(sandbox, 'order/submit')).toEqual([])
  })

  test('a buyer without an address is asked for one', async ({ app, sandbox }) => {
    await modifyResponse<object>(app, '**/cart/checkout*', (data) =>
      Object.assign(data, { addressId: null, checkedAddress: null }),
    )
    await fillCheckout(app, sandbox, PANDA)
    await settle(app)
    await expect(toast(app)).toContainText('请选择收货地址')
    await tap(app, '还没有收货地址，去添加')
    await expectPath(app, '/ucenter/pages/ucenter/address/address')
  })

  test('a refused order says why, and asks for no payment', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA)
    await settleWhile(app, sandbox, () => requestAs(sandbox, SONG, 'cart/delete', { productIds: [PANDA] }))
    await expect(dialog(app)).toContainText('没有需要结算的商品')
    await dialog(app).getByText('确定').tap()
    await expectPath(app, cart)

    await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA, number: 1 })
    await returnToPage(app)
    await expect(line(app, '熊猫手办')).toBeVisible()
    await settle(app)
    await expect(price(app)).toHaveText('￥422.10')
    await sandbox.control('disturb', { endpoint: 'order/submit', errno: 700, errmsg: '商品已下架' })
    await settle(app)
    await expect(app.screen()).toContainText('付款失败')
    await expect(toast(app)).toContainText('商品已下架')
    await expect(app.screen()).not.toContainText('重新支付')
    expect(await takeRequests(sandbox, 'order/prepay')).toEqual([])
  })

  test('a checkout that has become pointless closes, also from under another page', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA)
    await requestAs(sandbox, SONG, 'cart/delete', { productIds: [PANDA] })
    await sandbox.control('disturb', { endpoint: 'cart/checkout', delay: 2000 })
    await returnToPage(app)
    await tap(app, '默认')
    for (const page of [/address$/, /checkout$/]) {
      await expect(dialog(app)).toContainText('没有需要结算的商品')
      await expect(app.page).toHaveURL(page)
      await dialog(app).getByText('确定').tap()
    }
    await expectPath(app, cart)
  })

  test('a checkout that the user has left closes no other page', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA)
    await sandbox.control('disturb', { endpoint: 'cart/checkout', delay: 2000, errno: 731 })
    const refused = app.page.waitForResponse(/cart\/checkout/)
    await returnToPage(app)
    await app.page.goBack()
    await expectPath(app, cart)
    await refused
    await app.page.waitForTimeout(300)
    await expect(dialog(app)).toBeHidden()
  })

  test('an order that is not paid in time gives goods and coupon back, and takes no money', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/409/)
    await fillCheckout(app, sandbox, PAINTING)
    await settle(app)
    await expect(cashier(app).locator('strong')).toBeVisible()
    expect((await rawRequestAs(sandbox, SONG, 'cart/add', { productId: PAINTING, number: 1 })).errno).toBe(
      711,
    )
    await sandbox.control('moveClock', { ms: 31 * MINUTE })
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款失败')
    expect((await orders(sandbox)).map(({ status }) => status)).toEqual([CANCELLED])
    await requestAs(sandbox, SONG, 'cart/add', { productId: PAINTING, number: 1 })
    await app.open(checkout)
    await expect(price(app)).toHaveText('￥6,380')
  })
})

test('a price that the platform does not tell is neither shown as 0 nor paid', async ({ app }) => {
  await app.signIn(SONG)
  await modifyResponse<{ info: object; productList: object[] }>(app, '**/goods/detail*', (data) => {
    for (const row of [data.info, ...data.productList])
      Object.assign(row, 'price' in row ? { price: null } : { retailPrice: null })
  })
  await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
  await expect(app.screen().locator('.bar .prices').first()).toHaveText(/^￥--/)
  await expect(app.screen().locator('.buttons .buy')).toHaveText('敬请期待')

  await modifyResponse<object>(app, '**/vr/room/details*', (data) => Object.assign(data, { price: null }))
  await app.open('/quillanCollection/pages/pavilionDetail/pavilionDetail?pavilionId=11')
  await expect(app.screen()).toContainText('￥--')
  await app.screen().locator('.buy').first().tap()
  await app.screen().getByText('立即购买').tap()
  await expect(toast(app)).toContainText('暂无报价')
  await expect(cashier(app).locator('strong')).toHaveCount(0)
})

test.describe('a price that has changed since it came on screen is told, not charged', () => {
  const room = { control: 'room', id: 11, order: 'vr/room/buyRoom' }
  const museum = '/quillanCollection/pages'
  const cases = [
    {
      thing: 'a coupon',
      control: 'couponOffer',
      id: 2,
      order: 'coupon/buy',
      path: '/ucenter/pages/ucenter/couponList/couponList?status=2',
      open: (app: App) =>
        app.screen().locator('.card', { hasText: '文创八五折券' }).getByText('立即购买').tap(),
      button: (app: App) => app.screen().getByText('立即支付'),
    },
    {
      ...room,
      thing: 'a room among others',
      path: `${museum}/index/index?customize=true`,
      open: (app: App) => expect(app.screen()).toContainText('青岚厅'),
      button: (app: App) => app.screen().locator('.room', { hasText: '青岚厅' }).getByText('购买'),
    },
    {
      ...room,
      thing: 'a room on its own page',
      path: `${museum}/pavilionDetail/pavilionDetail?pavilionId=11`,
      open: (app: App) => app.screen().locator('.buy').first().tap(),
      button: (app: App) => app.screen().getByText('立即购买'),
    },
  ]
  for (const { thing, control, id, order, path, open, button } of cases) {
    test(thing, async ({ app, sandbox }) => {
      await app.signIn(SONG)
      await app.open(path)
      await open(app)
      const isTold = async (sum: string) => {
        await expect(toast(app)).toContainText('价格已变化')
        await expect(cashier(app).locator('strong')).toHaveCount(0)
        await expect(app.screen()).toContainText(sum)
      }
      await sandbox.control(control, { id, price: 57.5 })
      await button(app).tap()
      await isTold('￥57.50')

      // also when it changes while the order is on its way
      await expect(toast(app)).toBeHidden()
      await sandbox.control('disturb', { endpoint: order, delay: 1000 })
      const sent = app.page.waitForRequest(`**/${order}*`)
      await button(app).tap()
      await sent
      await sandbox.control(control, { id, price: 66 })
      await isTold('￥66')
      await button(app).tap()
      await expect(cashier(app).locator('strong')).toHaveText('￥66.00')
    })
  }

  test('goods that became dearer while their order was on its way', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, CUP)
    await settleWhile(app, sandbox, () => sandbox.control('goods', { id: 10037, price: 12000 }))
    await expect(toast(app)).toContainText('价格已变化')
    const due = await app.screen().locator('.due .sum').textContent()
    await tap(app, '重新支付')
    await expect(cashier(app).locator('strong')).toHaveText(`￥${Number(due!.slice(1)).toFixed(2)}`)
  })
})
