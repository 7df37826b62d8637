import type { Request, Route } from '@playwright/test'
import type { OrderDetail } from '@/domain/order/records'
import { expect, SONG, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  expectPath,
  modifyResponse,
  fetchReplyAs,
  requestAs,
  returnToPage,
  takeRequests,
  tap,
  tapTwice,
  toast,
} from './steps'

interface Order {
  id: number
  /** 0 for fixed-price products, 1 for won lots. */
  orderType: number
  status: number
  /** Amount to pay in cents. */
  actualPrice: number
  couponIds: number[]
  address: { id: number }
  /** The buyer's message to the seller. */
  message: string
  /** The ordered products: the variant id as `productId`, and the quantity as `number`. */
  lines: { productId: number; number: number }[]
}

const UNPAID_STATUS = 101
const CANCELLED_STATUS = 102
const DOWN_PAYMENT_PAID_STATUS = 206
const PAID_STATUS = 207

const MINUTE_MS = 60_000

/** Variant id of a toy panda for 469 yuan in the cultural-creative mall, with free shipping. */
const PANDA_VARIANT_ID = 1003601
/** Variant id of a cup for 99 yuan, sold by a different brand than the toy panda. */
const CUP_VARIANT_ID = 1003701
/** Variant id of a painting for 6,580 yuan. The buyer pays for shipping. */
const PAINTING_VARIANT_ID = 1000201
/** Variant id of a vase for 328,000 yuan. */
const VASE_VARIANT_ID = 1001601
/** Variant ids of products from four other brands. */
const OTHER_VARIANT_IDS = [1009001, 1009501, 1009701, 1010001]

const cartPage = '/pages/cart/cart'
const checkoutPage = '/pages/checkout/checkout'

const tapCheckout = (app: App) => tap(app, '结算')
const cartLine = (app: App, text: string) => app.screen().locator('.swipe', { hasText: text })
const selectionBox = (app: App, text: string) => cartLine(app, text).getByRole('checkbox')
const cartTotal = (app: App) => app.screen().locator('.bar .amount')
const priceOnButton = (app: App) => app.screen().locator('.bar .price')

/** Fetches the orders of fixed-price products, without those of won lots. */
const fetchOrders = async (sandbox: Sandbox) =>
  (await sandbox.control<Order[]>('listOrders')).filter(({ orderType }) => orderType === 0)

/** Runs a task while requests to an endpoint fail. `dropRequest` loses the requests, `dropReply` only the replies. */
async function withFailingEndpoint(
  sandbox: Sandbox,
  endpoint: string,
  fault: 'dropRequest' | 'dropReply',
  task: () => Promise<void>,
) {
  // affect many requests, because browsers repeat a request automatically if a reused connection closes
  await sandbox.control('injectFault', { endpoint, [fault]: true, times: 99 })
  await sandbox.control('dropSockets')
  await task()
  await sandbox.control('clearFaults')
}

/** Adds products to the cart, and opens the cart. New products in the cart are selected for checkout. */
async function fillCart(app: App, sandbox: Sandbox, ...variantIds: number[]) {
  for (const variantId of variantIds)
    await requestAs(sandbox, SONG, 'cart/add', { productId: variantId, number: 1 })
  await sandbox.control('takeRequests')
  await app.signIn(SONG)
  await app.open(cartPage)
  await expect(app.screen().locator('.swipe')).toHaveCount(variantIds.length)
}

async function fillCheckout(app: App, sandbox: Sandbox, ...variantIds: number[]) {
  await fillCart(app, sandbox, ...variantIds)
  await tapCheckout(app)
  await expectPath(app, checkoutPage)
  await expect(priceOnButton(app)).not.toHaveText('￥0')
  await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
}

/** Submits the order, and runs `changeOnServer` before the order reaches the server. */
async function changeServerDuringSubmit(app: App, changeOnServer: () => Promise<unknown>) {
  const holdRequest = async (route: Route) => {
    await changeOnServer()
    await route.continue()
  }
  await app.page.route('**/order/submit', holdRequest, { times: 1 })
  await tapCheckout(app)
}

test('limits the quantity on the product page to the remaining stock', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
  await tap(app, '立即购买')
  const increaseButton = app.screen().getByRole('button', { name: '+' })
  for (let taps = 0; taps < 3; taps++) await increaseButton.tap()
  await sandbox.control('updateProduct', { id: 10036, stock: 2 })
  await tap(app, '确定')
  await expect(toast(app)).toContainText('库存不足')
  await expect(app.screen()).toContainText('库存 2 件')
  await tap(app, '确定')
  await expectPath(app, '/pages/checkout/checkout')
})

test.describe('cart', () => {
  test('shows the total of the selected products, and limits quantities to the stock', async ({
    app,
    sandbox,
  }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await expect(cartTotal(app)).toHaveText('￥568')
    await selectionBox(app, '钧釉玫瑰紫杯').tap()
    await expect(cartTotal(app)).toHaveText('￥469')

    const pandaLine = cartLine(app, '熊猫手办')
    const increaseButton = pandaLine.getByRole('button', { name: '+' })
    await tapTwice(app, pandaLine.getByText('X1'), increaseButton)
    await sandbox.control('injectFault', { endpoint: 'cart/update', delay: 200, times: 2 })
    await increaseButton.tap()
    await increaseButton.tap()
    await expect(cartTotal(app)).toHaveText('￥1,407')

    await sandbox.control('updateProduct', { id: 10036, stock: 3 })
    await increaseButton.tap()
    await expect(toast(app)).toContainText('库存不足')
    await sandbox.control('injectFault', { endpoint: 'cart/update', errno: 700 })
    await pandaLine.getByRole('button', { name: '−' }).tap()
    await expect(pandaLine.locator('input')).toHaveValue('3')
    await app.screen().locator('.brand').first().tap()
    await expect(pandaLine).toContainText('X3')
    await pandaLine.getByText('熊猫手办').tap()
    await expectPath(app, '/culCreation/pages/goodsDetail/goodsDetail')
  })

  test('increases a quantity with quick taps, although the first ones are ignored', async ({
    app,
    sandbox,
  }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    const pandaLine = cartLine(app, '熊猫手办')
    await pandaLine.getByText('X1').tap()
    const { x, y } = (await pandaLine.getByRole('button', { name: '+' }).boundingBox())!
    for (let taps = 0; taps < 8; taps++) {
      await app.page.touchscreen.tap(x + 10, y + 10)
      await app.page.waitForTimeout(150)
    }
    await expect(pandaLine.locator('input')).not.toHaveValue('1')
  })

  test('saves the selection of products even while a quantity is being edited', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await tap(app, '全选(2)')
    await expect(cartTotal(app)).toHaveText('￥0')
    await tapCheckout(app)
    await expect(dialog(app)).toContainText('请勾选需要下单的商品！')
    await dialog(app).getByText('确定').tap()

    await cartLine(app, '熊猫手办').getByText('X1').tap()
    await tap(app, '全选(0)')
    await expect(cartTotal(app)).toHaveText('￥568')
    await tapCheckout(app)
    await expect(priceOnButton(app)).not.toHaveText('￥0')
    await expect(app.screen()).toContainText('钧釉玫瑰紫杯')
  })

  test('lets the user delete a product by swiping, and then shows that the cart is empty', async ({
    app,
    sandbox,
  }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    const pandaLine = cartLine(app, '熊猫手办')
    const deleteButton = pandaLine.getByText('删除')
    await expect(deleteButton).not.toBeInViewport()
    await pandaLine.evaluate((row) => row.scrollTo({ left: 100 }))
    await deleteButton.tap()
    await expect(app.screen()).toContainText('购物车暂无商品')
    await tap(app, '去逛逛')
    await expectPath(app, '/pages/first/first')
  })

  test('shows a product that was still being added when the cart opened', async ({ app, sandbox }) => {
    await app.signIn(SONG)
    await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
    await tap(app, '加入购物车')
    await sandbox.control('injectFault', { endpoint: 'cart/add', delay: 2000 })
    await tap(app, '确定')
    await app.navigate('/culCreation/pages/cart/cart')
    await expect(cartLine(app, '熊猫手办')).toBeVisible()
  })

  test(
    'shows a new product when the user returns to a cart that was scrolled down',
    { tag: '@phone' },
    async ({ app, sandbox }) => {
      // the last product that was added is at the top, so the cup is at the bottom
      await fillCart(app, sandbox, CUP_VARIANT_ID, PANDA_VARIANT_ID, VASE_VARIANT_ID, ...OTHER_VARIANT_IDS)
      await cartLine(app, '钧釉玫瑰紫杯').getByText('钧釉玫瑰紫杯').tap()
      await tap(app, '加入购物车')
      await tap(app, '对装')
      await tap(app, '确定')
      await expect(toast(app)).toContainText('添加成功')
      await app.page.goBack()
      await expect(cartLine(app, '对装')).toBeInViewport()
    },
  )

  test('ignores late replies to earlier changes', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'cart/checked', delay: 800 })
    await selectionBox(app, '熊猫手办').tap()
    await selectionBox(app, '钧釉玫瑰紫杯').tap()
    await expect(cartTotal(app)).toHaveText('￥469')
    await app.page.waitForTimeout(1000)
    await expect(cartTotal(app)).toHaveText('￥0')
  })

  test('opens the checkout only after all changes are saved', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'cart/checked', delay: 1500 })
    await sandbox.control('injectFault', { endpoint: 'cart/update', delay: 700, times: 3 })
    await selectionBox(app, '钧釉玫瑰紫杯').tap()
    const pandaLine = cartLine(app, '熊猫手办')
    await pandaLine.getByText('X1').tap()
    for (let step = 0; step < 3; step++) await pandaLine.getByRole('button', { name: '+' }).tap()
    await tapCheckout(app)
    await expectPath(app, checkoutPage)
    await expect(priceOnButton(app)).toHaveText('￥1,688.40')
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥1688.40')
  })

  test('shows the reason if the server rejects a change', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    const rejectedChanges: [endpoint: string, tapControl: () => Promise<void>][] = [
      ['cart/checked', () => selectionBox(app, '熊猫手办').tap()],
      ['cart/checked', () => app.screen().getByRole('checkbox').last().tap()],
      ['cart/delete', () => cartLine(app, '熊猫手办').getByText('删除').tap()],
    ]
    for (const [index, [endpoint, tapControl]] of rejectedChanges.entries()) {
      await sandbox.control('injectFault', { endpoint, errno: 700, errmsg: `不行 ${index}` })
      await tapControl()
      await expect(toast(app)).toContainText(`不行 ${index}`)
    }
    await expect(cartLine(app, '熊猫手办')).toBeVisible()
  })

  test('lets the user buy products that the server returns outside the seller groups', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('sendFlatCart')
    for (const productId of [PANDA_VARIANT_ID, CUP_VARIANT_ID])
      await requestAs(sandbox, SONG, 'cart/add', { productId, number: 1 })
    await app.signIn(SONG)
    await app.open(cartPage)
    await expect(cartTotal(app)).toHaveText('￥568')
    await app.screen().getByRole('checkbox').first().tap()
    await expect(cartTotal(app)).toHaveText('￥469')
    await tapCheckout(app)
    await expectPath(app, '/pages/checkout/checkout')
  })

  test('offers a retry if the cart cannot be loaded, instead of showing it as empty', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/Failed to load resource/)
    await sandbox.control('injectFault', { endpoint: 'cart/index', status: 502, times: 3 })
    await app.signIn()
    await app.open(cartPage)
    await tap(app, '重新加载')
    await expect(cartLine(app, '熊猫手办')).toBeVisible()
  })

  test('reloads the cart instead of opening the checkout if shipping costs or stock have changed', async ({
    app,
    sandbox,
  }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    const overlay = app.screen().locator('.mask')

    await sandbox.control('setFreeShipping', { goodsId: 10036, free: false })
    await tapCheckout(app)
    await expect(app.screen()).toContainText('部分商品包邮信息已更新，已为您刷新购物车。')
    await overlay.tap({ position: { x: 10, y: 10 } })
    await expect(cartLine(app, '熊猫手办')).toContainText('不包邮')

    await sandbox.control('updateProduct', { id: 10036, stock: 0 })
    await tapCheckout(app)
    await expect(app.screen()).toContainText('部分商品库存不足,已为您刷新购物车。')
    await overlay.tap({ position: { x: 10, y: 10 } })
    await expect(selectionBox(app, '熊猫手办')).toHaveCount(0)
    await expect(cartTotal(app)).toHaveText('￥99')
  })

  test('does not open the checkout after the user has left the cart', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'cart/checkout', delay: 1500 })
    const checkoutReply = app.page.waitForResponse(/cart\/checkout/)
    await tapCheckout(app)
    await app.page.locator('uni-tabbar').getByText('首页').tap()
    await checkoutReply
    await app.page.waitForTimeout(500)
    await expectPath(app, '/pages/first/first')
  })

  test('asks the user to split an order that exceeds the payment limit', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID, VASE_VARIANT_ID)
    await tapCheckout(app)
    await expect(app.screen()).toContainText('总金额超过支付限额3万元')
    await tap(app, '知道了')
    await expectPath(app, cartPage)
  })
})

test.describe('checkout', () => {
  for (const { paymentMethod, option, paymentPageTitle } of [
    { paymentMethod: 'WeChat Pay', option: '微信', paymentPageTitle: '微信支付' },
    { paymentMethod: 'Alipay', option: '支付宝', paymentPageTitle: '支付宝' },
  ]) {
    test(
      `charges the displayed price with ${paymentMethod}`,
      { tag: ['@phone', '@older'] },
      async ({ app, sandbox }) => {
        await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
        await expect(priceOnButton(app)).toHaveText('￥511.20')
        await app.screen().locator('textarea').fill('请包装成礼物')
        await tap(app, option)
        await tapCheckout(app)
        await expect(paymentPage(app).locator('header')).toHaveText(paymentPageTitle)
        await expect(paymentPage(app).locator('strong')).toHaveText('￥511.20')
        await returnToPage(app)
        await paymentPage(app).getByText('确认支付').tap()
        await expect(app.screen()).toContainText('付款成功')
        await expect(app.screen()).toContainText('请选择取货方式')

        const placedOrders = await fetchOrders(sandbox)
        expect(placedOrders.map(({ status, message }) => [status, message])).toEqual([
          [PAID_STATUS, '请包装成礼物'],
          [PAID_STATUS, '请包装成礼物'],
        ])
        expect(placedOrders.reduce((sum, { actualPrice }) => sum + actualPrice, 0)).toBe(51120)
        await app.open(cartPage)
        await expect(app.screen()).toContainText('购物车暂无商品')
      },
    )
  }

  test('shows the remaining amount due after the down payment for an expensive product', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, VASE_VARIANT_ID)
    await expect(app.screen()).toContainText('本次交易金额不包含邮费及保险费')
    await expect(priceOnButton(app)).toHaveText('￥30,000')
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥30000.00')
    await paymentPage(app).getByText('取消').tap()
    await expect(app.screen()).toContainText('付款失败')
    await expect(app.screen()).not.toContainText('支付提示')
    await tap(app, '重新支付')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('本次交易尾款：297,800')
    expect((await fetchOrders(sandbox)).map(({ status }) => status)).toEqual([DOWN_PAYMENT_PAID_STATUS])
  })

  test('shows the remaining amount due if the down payment succeeds at the second attempt', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, VASE_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'order/prepay', errno: 700 })
    await tapCheckout(app)
    await tap(app, '重新支付')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('本次交易尾款：297,800')
  })

  test('completes a free order without a payment', async ({ app, sandbox }) => {
    await sandbox.control('updateProduct', { id: 10036, price: 3000 })
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await tapCheckout(app)
    await expect(priceOnButton(app)).toHaveText('￥0')
    await tapCheckout(app)
    await expect(app.screen()).toContainText('付款成功')
    const [{ id, status }] = await fetchOrders(sandbox)
    expect(status).toBe(PAID_STATUS)
    // a free order can be returned as well, so that the buyer gets the coupon back
    await app.open(`/ucenter/pages/ucenter/returnRefund/returnRefund?id=${id}`)
    await tap(app, '选择退款原因')
    await tap(app, '缺货')
    await tap(app, '提交申请')
    await expectPath(app, '/ucenter/pages/ucenter/successful/successful')
  })

  test('does not ask for a payment if the products of several sellers are free', async ({ app, sandbox }) => {
    for (const id of [10036, 10037]) await sandbox.control('updateProduct', { id, price: 0 })
    await fillCart(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await tapCheckout(app)
    await expectPath(app, checkoutPage)
    await tapCheckout(app)
    await expect(toast(app)).toContainText('订单已提交，无需付款')
    await expectPath(app, '/culCreation/pages/allOrder/allOrder')
  })

  test('asks for a payment if one of several free products has become more expensive', async ({
    app,
    sandbox,
  }) => {
    for (const id of [10036, 10037]) await sandbox.control('updateProduct', { id, price: 0 })
    await fillCart(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await tapCheckout(app)
    await expect(priceOnButton(app)).toHaveText('￥0')
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await changeServerDuringSubmit(app, () => sandbox.control('updateProduct', { id: 10036, price: 60000 }))
    await expect(toast(app)).toContainText('订单已提交，请在待付款中支付')
    await expectPath(app, '/culCreation/pages/allOrder/allOrder')
  })

  test('does not show an order as paid if it was free at first but its price has risen', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('updateProduct', { id: 10036, price: 3000 })
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await tapCheckout(app)
    await expect(priceOnButton(app)).toHaveText('￥0')
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await changeServerDuringSubmit(app, () => sandbox.control('updateProduct', { id: 10036, price: 60000 }))
    await expect(app.screen()).toContainText('付款失败')
    await tap(app, '重新支付')
    await expect(paymentPage(app).locator('strong')).toHaveText('￥570.00')
  })

  test('uses the selected address and coupons', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PAINTING_VARIANT_ID)
    await expect(priceOnButton(app)).toHaveText('￥6,380')
    await tap(app, '默认')
    await tap(app, '浙江省杭州市西湖区满觉陇路 7 号')
    await expect(app.screen()).toContainText('满觉陇路')

    await tap(app, '优惠券')
    const appliedCoupon = app.screen().locator('.card', { hasText: '使用中' })
    await expect(appliedCoupon).toContainText('古今艺术品 200 元券')
    await appliedCoupon.getByText('取消使用').tap()
    await expect(priceOnButton(app)).toHaveText('￥6,580')
    for (const name of ['满 500 减 50', '单件专享 30 元券']) {
      await tap(app, '优惠券')
      await tap(app, name)
      await expectPath(app, checkoutPage)
    }
    await expect(priceOnButton(app)).toHaveText('￥6,500')
    await expect(app.screen()).toContainText('优惠券 X2')
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥6500.00')
    const [order] = await fetchOrders(sandbox)
    expect([order.couponIds, order.address.id, order.actualPrice]).toEqual([[201, 204], 14, 650000])
  })

  test('applies the discount for invited users', async ({ app, sandbox }) => {
    await sandbox.control('makeSpecialGuest', { mobile: SONG })
    await sandbox.control('injectFault', { endpoint: 'recommend/usable/:goodsId', errno: 502 })
    await sandbox.control('injectFault', { endpoint: 'recommend/usable/:goodsId', delay: 2000 })
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await tapCheckout(app)
    await expect(priceOnButton(app)).toHaveText('￥422.10')
    // this tap has no effect, because the discount has not loaded yet
    await tapCheckout(app)
    await expect(app.screen()).toContainText('已享受特邀嘉宾神秘优惠礼券')
    expect(await takeRequests(sandbox, 'order/submit')).toEqual([])
    await expect(priceOnButton(app)).toHaveText('￥375.20')
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥375.20')
  })

  test('charges the regular price and offers a retry if the discount of an invited user is unknown', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('makeSpecialGuest', { mobile: SONG })
    await sandbox.control('injectFault', { endpoint: 'recommend/usable/:goodsId', errno: 502, times: 1e9 })
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    const retryButton = app.screen().getByText('特邀嘉宾优惠加载失败，点击重试')
    await expect(retryButton).toBeVisible()
    await expect(priceOnButton(app)).toHaveText('￥422.10')
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥422.10')
  })

  for (const [answer, endpoint] of [
    ['that the user was invited', 'user/index'],
    ['that the product is discounted', 'recommend/usable/:goodsId'],
  ])
    test(`still applies the discount if the server needs six seconds to say ${answer}`, async ({
      app,
      sandbox,
    }) => {
      await sandbox.control('makeSpecialGuest', { mobile: SONG })
      await fillCart(app, sandbox, PANDA_VARIANT_ID)
      await sandbox.control('injectFault', { endpoint, delay: 6000 })
      await tapCheckout(app)
      await expect(priceOnButton(app)).toHaveText('￥422.10')
      await expect(priceOnButton(app)).toHaveText('￥375.20')
      await tapCheckout(app)
      await expect(paymentPage(app).locator('strong')).toHaveText('￥375.20')
    })

  test('shows the same price everywhere if an invited user has declined coupons', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('makeSpecialGuest', { mobile: SONG })
    await sandbox.control('injectFault', { endpoint: 'recommend/usable/:goodsId', errno: 502, times: 3 })
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    const retryButton = app.screen().getByText('特邀嘉宾优惠加载失败，点击重试')
    await retryButton.waitFor()
    await tap(app, '优惠券')
    await tap(app, '取消使用')
    await expect(priceOnButton(app)).toHaveText('￥469')
    await retryButton.tap()
    await expect(priceOnButton(app)).toHaveText('￥375.20')
    await expect(app.screen().locator('.sum .price')).toHaveText('￥375.20')
  })

  test('charges the regular price if the server rejects a checkout with the discount for invited users', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('makeSpecialGuest', { mobile: SONG })
    await app.page.route(/cart\/checkout\?couponUser=1/, (route) =>
      route.fulfill({ json: { errno: 502, errmsg: '优惠不可用' } }),
    )
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await expect(priceOnButton(app)).toHaveText('￥422.10')
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥422.10')
  })

  test('stays open if the products are from several sellers and the order list is refused', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    const refusal = { endpoint: 'order/list', errno: 700, errmsg: '服务已停用', times: 1e9 }
    await sandbox.control('injectFault', refusal)
    await tapCheckout(app)
    await expect(dialog(app)).toContainText('服务已停用')
    await expectPath(app, checkoutPage)
    await sandbox.control('clearFaults')
    expect(await fetchOrders(sandbox)).toHaveLength(0)
  })

  test('does not report a changed order if the server is busy during the price check', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await sandbox.control('injectFault', { endpoint: 'cart/checkout', errno: 502 })
    await tapCheckout(app)
    await expect(dialog(app)).toContainText('系统繁忙')
    await expect(toast(app)).not.toContainText('订单有变化')
    await dialog(app).getByText('确定').tap()
    await tapCheckout(app)
    await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
  })

  test('charges the regular price if the server refuses to say whether invited users get a discount', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('makeSpecialGuest', { mobile: SONG })
    await sandbox.control('injectFault', { endpoint: 'recommend/usable/:goodsId', errno: 700 })
    await fillCheckout(app, sandbox, CUP_VARIANT_ID)
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    const displayedPrice = (await priceOnButton(app).textContent())!.replace('￥', '')
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText(`￥${Number(displayedPrice).toFixed(2)}`)
  })

  test('tells the buyer about an order that is created after they have left the checkout', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await changeServerDuringSubmit(app, async () => {
      await app.page.goBack()
      await expectPath(app, cartPage)
    })
    await expect(dialog(app)).toContainText('订单正在等待付款')
    await expect(app.screen()).toContainText('购物车暂无商品')
    await dialog(app).getByText('去付款').tap()
    await expect(app.screen()).toContainText('熊猫手办')
    await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
  })

  test('asks the buyer to check the order if its products have changed, even at the same total price', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('updateProduct', { id: 10037, price: 46900 })
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await requestAs(sandbox, SONG, 'cart/delete', { productIds: [PANDA_VARIANT_ID] })
    await requestAs(sandbox, SONG, 'cart/add', { productId: CUP_VARIANT_ID, number: 1 })
    await tapCheckout(app)
    await expect(toast(app)).toContainText('订单有变化，请确认后再结算')
    await expect(app.screen()).toContainText('钧釉玫瑰紫杯')
    expect(await fetchOrders(sandbox)).toEqual([])
  })

  test('shows no price and offers a retry if prices cannot be loaded', async ({ app, sandbox }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await app.open('/pages/first/first')
    await sandbox.control('injectFault', { endpoint: 'cart/checkout', errno: 700 })
    await app.open(checkoutPage)
    await expect(app.screen()).toContainText('重新加载')
    await expect(app.screen()).not.toContainText('￥')
    await tap(app, '重新加载')
    await expect(priceOnButton(app)).toHaveText('￥422.10')
  })
})

test.describe('placing and paying an order', () => {
  for (const { action, button, endpoint, open } of [
    {
      action: 'opening the checkout',
      button: '结算',
      endpoint: 'cart/checkout',
      open: async (app: App) => {
        await app.open(cartPage)
        await expect(cartTotal(app)).toHaveText('￥469')
      },
    },
    {
      action: 'buying a product',
      button: '确定',
      endpoint: 'cart/fastadd',
      open: async (app: App) => {
        await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
        await tap(app, '立即购买')
      },
    },
    {
      action: 'claiming coupons',
      button: '立即领取',
      endpoint: 'coupon/receiveAll',
      open: (app: App) => app.open('/lib/coupon-window/index'),
    },
  ])
    test(`allows another try if the server does not reply when the user is ${action}`, async ({
      app,
      sandbox,
    }) => {
      await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA_VARIANT_ID, number: 1 })
      await app.signIn(SONG)
      await open(app)
      await sandbox.control('injectFault', { endpoint, delay: 20_000, times: 2 })
      for (let attempt = 0; attempt < 2; attempt++) {
        await tap(app, button)
        await expect(toast(app)).toContainText('暂未收到答复')
        await expect(toast(app)).toBeHidden()
      }
    })

  test('lets the buyer pay two sellers with one payment even if the order details cannot be loaded', async ({
    app,
    sandbox,
  }) => {
    // an older unpaid order must not count towards the amount due
    await requestAs(sandbox, SONG, 'cart/add', { productId: CUP_VARIANT_ID, number: 1 })
    await requestAs(sandbox, SONG, 'order/submit', { cartId: 0, couponId: [], addressId: 13 })
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await sandbox.control('injectFault', {
      endpoint: 'order/detail',
      errno: 700,
      errmsg: '订单不存在',
      times: 99,
    })
    await tapCheckout(app)
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    await expect(app.screen()).toContainText('请选择取货方式')

    await sandbox.control('advanceClock', { ms: 11 * MINUTE_MS })
    for (let visit = 0; visit < 2; visit++) {
      const orderReply = app.page.waitForResponse(/order\/detail/)
      await returnToPage(app)
      await orderReply
    }
    await expect(app.screen()).toContainText('付款成功')
  })

  test('asks for confirmation if an order is paid separately while its joint payment is pending', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await app.page.route('**/cashier/*/pay', (route) => route.fulfill({ json: {} }))
    await tapCheckout(app)
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款确认中')
    await tap(app, '查看订单')
    await app.screen().getByText('立即付款').first().tap()
    await app.screen().getByText('提交订单').tap()
    await expect(dialog(app)).toContainText('仍要继续付款吗')
  })

  test('shows only the result page, and no dialog, if two orders from one checkout are paid separately', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await tapCheckout(app)
    await paymentPage(app).getByText('取消').tap()
    await expect(app.screen()).toContainText('付款失败')
    await expect(app.screen()).toContainText('￥511.20')
    await tap(app, '查看订单')
    for (const remainingOrderCount of [1, 0]) {
      await app.screen().getByText('立即付款').first().tap()
      await app.screen().getByText('提交订单').tap()
      await paymentPage(app).getByText('确认支付').tap()
      await expect(app.screen()).toContainText('付款成功')
      if (remainingOrderCount) await app.open('/culCreation/pages/allOrder/allOrder?tab=1')
    }
    expect((await fetchOrders(sandbox)).map(({ status }) => status)).toEqual([PAID_STATUS, PAID_STATUS])
    // wait long enough for a request in the background to finish
    await app.page.waitForTimeout(8000)
    await expect(dialog(app)).toBeHidden()
  })

  test('shows a cancelled payment for two sellers as failed if one of the products is free', async ({
    app,
    sandbox,
  }) => {
    await sandbox.control('updateProduct', { id: 10037, price: 0 })
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await tapCheckout(app)
    await paymentPage(app).getByText('取消').tap()
    await expect(app.screen()).toContainText('付款失败')
    await tap(app, '重新支付')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    expect((await fetchOrders(sandbox)).map(({ status }) => status)).toEqual([PAID_STATUS, PAID_STATUS])
  })

  test('does not show a free order as paid while the server lists it as unpaid', async ({ app, sandbox }) => {
    await sandbox.control('updateProduct', { id: 10036, price: 0 })
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await tapCheckout(app)
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await modifyResponse<OrderDetail>(app, '**/order/detail*', ({ orderInfo }) => {
      Object.assign(orderInfo, { status: UNPAID_STATUS, handleOption: { pay: true } })
    })
    await tapCheckout(app)
    await expect(app.screen()).toContainText('付款尚未确认')
    await app.page.unroute('**/order/detail*')
    await expect(app.screen()).toContainText('付款成功')
  })

  test('opens the payment page after only three round trips to the server', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    const endpoints = ['cart/checkout', 'order/list', 'order/submit', 'order/detail', 'order/prepay']
    for (const endpoint of endpoints)
      await sandbox.control('injectFault', { endpoint, delay: 1500, times: 99 })
    // each request that is sent after the reply to another one starts a new round trip
    let finishedRoundTrips = 0
    const roundTripByRequest = new Map<Request, number>()
    app.page.on('request', (request) => roundTripByRequest.set(request, finishedRoundTrips + 1))
    app.page.on('response', (response) => {
      finishedRoundTrips = Math.max(finishedRoundTrips, roundTripByRequest.get(response.request()) ?? 0)
    })
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥511.20')
    const prepayRequest = [...roundTripByRequest.keys()].find((request) =>
      request.url().includes('order/prepay'),
    )
    expect(roundTripByRequest.get(prepayRequest!)).toBe(3)
  })

  test('lets the buyer pay two sellers separately if the server sends no joint order number', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID, CUP_VARIANT_ID)
    await app.page.route('**/order/submit', async (route) => {
      const response = await route.fetch()
      const [{ id: orderId }] = await fetchOrders(sandbox)
      await route.fulfill({ response, json: { errno: 0, data: { orderId, orderSn: '' } } })
    })
    await tapCheckout(app)
    await expect(toast(app)).toContainText('请在待付款中支付')
    await expect(app.screen().getByText('立即付款')).toHaveCount(2)
  })

  test('creates only one order after a double tap', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'order/submit', delay: 500 })
    await sandbox.control('injectFault', { endpoint: 'order/prepay', delay: 2500 })
    const button = app.screen().locator('.submit')
    await button.dispatchEvent('click')
    await button.dispatchEvent('click')
    await expect.poll(() => fetchOrders(sandbox)).toHaveLength(1)
    // the address can't be changed during the payment, so this tap must not open the address list
    await app.screen().getByText('默认').dispatchEvent('click')
    await expect(paymentPage(app).locator('strong')).toBeVisible()
    await expectPath(app, checkoutPage)
    expect(await takeRequests(sandbox, 'order/submit')).toHaveLength(1)
    expect(await fetchOrders(sandbox)).toHaveLength(1)
  })

  test('allows another try if an order does not reach the server', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await withFailingEndpoint(sandbox, 'order/submit', 'dropRequest', async () => {
      await tapCheckout(app)
      // wait for the request first: `toBeHidden` could otherwise pass before the loading message has appeared
      await expect.poll(async () => (await takeRequests(sandbox, 'order/submit')).length).toBeGreaterThan(0)
      await expect(toast(app)).toBeHidden()
      await expect(priceOnButton(app)).toHaveText('￥422.10')
    })
    // the app shows the error only when the order can no longer arrive, which takes up to 45 seconds
    await expect(toast(app)).toContainText('网络错误', { timeout: 45_000 })
    expect(await fetchOrders(sandbox)).toEqual([])
    await tapCheckout(app)
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
  })

  for (const [condition, fault] of [
    ['rejects all requests for', { errno: 700 }],
    ['always sends an error page instead of', { status: 502 }],
  ] as const)
    test(`accepts orders if the server ${condition} the list of earlier orders`, async ({ app, sandbox }) => {
      app.allowErrors(/Failed to load resource/)
      await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
      await sandbox.control('injectFault', { endpoint: 'order/list', times: 1e9, ...fault })
      await tapCheckout(app)
      await paymentPage(app).getByText('确认支付').tap()
      await expect(app.screen()).toContainText('付款成功')
    })

  test('asks the buyer to check if neither the reply to an order nor the list of orders arrives', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'order/list', errno: 502, times: 1e9 })
    await sandbox.control('injectFault', { endpoint: 'order/submit', dropRequest: true, times: 99 })
    await tapCheckout(app)
    await expect(dialog(app)).toContainText('可能已提交成功', { timeout: 45_000 })
    await expectPath(app, checkoutPage)
  })

  test('does not create a second order when the reply is lost', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await withFailingEndpoint(sandbox, 'order/submit', 'dropReply', async () => {
      await tapCheckout(app)
      await expect(paymentPage(app).locator('strong')).toBeVisible({ timeout: 15_000 })
    })
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    expect(await fetchOrders(sandbox)).toHaveLength(1)
  })

  for (const [sellers, ...variantIds] of [
    ['one seller', PANDA_VARIANT_ID],
    ['several sellers', PANDA_VARIANT_ID, CUP_VARIANT_ID],
  ] as [string, ...number[]][])
    test(`says where to pay for a new order from ${sellers} if its amount cannot be loaded`, async ({
      app,
      sandbox,
    }) => {
      await fillCheckout(app, sandbox, ...variantIds)
      await sandbox.control('injectFault', { endpoint: 'order/detail', errno: 502, times: 1e9 })
      await tapCheckout(app)
      await expect(app.screen()).toContainText('请在待付款中支付')
      await expect(app.screen()).not.toContainText('付款尚未确认')
      await tap(app, '查看订单')
      await expect(app.screen().getByText('立即付款')).toHaveCount(variantIds.length)
    })

  test('shows an order as paid if its payment fails on this device but then succeeds on another one', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await withFailingEndpoint(sandbox, 'order/prepay', 'dropRequest', async () => {
      await tapCheckout(app)
      await expect(app.screen()).toContainText('付款失败')
    })

    await tap(app, '重新支付')
    await paymentPage(app).getByText('模拟支付失败').tap()
    await expect(toast(app)).toContainText('支付失败')
    await tap(app, '重新支付')
    await expect(toast(app)).toContainText('请勿频繁操作')
    expect((await fetchOrders(sandbox)).map(({ status }) => status)).toEqual([UNPAID_STATUS])

    // the user pays on another device
    const [{ id }] = await fetchOrders(sandbox)
    const payment = { orderId: id, payType: 'APP' }
    const { prepayId } = await requestAs(sandbox, SONG, 'order/prepay', payment)
    await fetch(`${sandbox.baseUrl}/cashier/${prepayId}/pay`, { method: 'POST' })
    await expect(app.screen()).toContainText('付款成功')
  })

  test('shows a payment as pending until the server confirms it', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    let confirmPayment = () => Promise.resolve({})
    await app.page.route('**/cashier/*/pay', (route) => {
      confirmPayment = () => fetch(route.request().url(), { method: 'POST' })
      return route.fulfill({ json: {} })
    })
    await tap(app, '结算')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款确认中')
    await expect(app.screen()).not.toContainText('付款成功')
    await confirmPayment()
    await expect(app.screen()).toContainText('付款成功')
    await expect(app.screen()).toContainText('请选择取货方式')
  })

  test('never orders at a price that the user has not seen', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'user/index', errno: 700 })
    await tapCheckout(app)
    await expectPath(app, checkoutPage)
    await expect(priceOnButton(app)).toHaveText('￥422.10')

    await withFailingEndpoint(sandbox, 'cart/checkout', 'dropRequest', async () => {
      await returnToPage(app)
      await app.page.waitForTimeout(600)
    })
    await sandbox.control('updateProduct', { id: 10036, price: 60000 })
    await tapCheckout(app)
    await expect(priceOnButton(app)).toHaveText('￥540')
    // the user adds a product to the cart on another device
    await requestAs(sandbox, SONG, 'cart/add', { productId: CUP_VARIANT_ID, number: 1 })
    await tapCheckout(app)
    await expect(toast(app)).toContainText('订单有变化，请确认后再结算')
    await expect(priceOnButton(app)).toHaveText('￥629.10')
    expect(await takeRequests(sandbox, 'order/submit')).toEqual([])
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toHaveText('￥629.10')
  })

  test('accepts the order as soon as the server has said whether the user was invited', async ({
    app,
    sandbox,
  }) => {
    await fillCart(app, sandbox, PANDA_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'user/index', delay: 2000 })
    await tapCheckout(app)
    await expect(priceOnButton(app)).toHaveText('￥422.10')
    await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
    await tapCheckout(app)
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    await expect(dialog(app)).toBeHidden()
  })

  test('does not charge more than displayed if the coupon has been used on another device', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: PANDA_VARIANT_ID, number: 1 })
    await changeServerDuringSubmit(app, () =>
      requestAs(sandbox, SONG, 'order/submit', { cartId, addressId: 13, couponId: [202] }),
    )
    await expect(dialog(app)).toContainText('优惠券已不可用')
    await dialog(app).getByText('确定').tap()
    expect(await fetchOrders(sandbox)).toHaveLength(1)
    await returnToPage(app)
    await expect(priceOnButton(app)).toHaveText('￥439')
  })

  test('shows the order if the app is reloaded while the payment page is open', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toBeVisible()
    await app.page.reload()
    await expect(dialog(app)).toContainText('没有需要结算的商品')
    await dialog(app).getByText('确定').tap()
    await expectPath(app, '/culCreation/pages/allOrder/allOrder')
    await expect(app.screen()).toContainText('熊猫手办')
  })

  test('places the order with the first tap after the network has returned', async ({ app, sandbox }) => {
    app.allowErrors(/ERR_INTERNET_DISCONNECTED/)
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await app.page.context().setOffline(true)
    await tapCheckout(app)
    await expect(toast(app)).toContainText('网络错误')
    await app.page.context().setOffline(false)
    await tapCheckout(app)
    await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
  })

  test('rejects an order if the message to the seller is too long', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await app.screen().locator('textarea').fill('字'.repeat(256))
    await tapCheckout(app)
    await expect(toast(app)).toContainText('长度不能大于255')
    expect(await takeRequests(sandbox, 'order/submit')).toEqual([])
  })

  test('asks for an address if the buyer has none', async ({ app, sandbox }) => {
    await modifyResponse<object>(app, '**/cart/checkout*', (data) =>
      Object.assign(data, { addressId: null, checkedAddress: null }),
    )
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await tapCheckout(app)
    await expect(toast(app)).toContainText('请选择收货地址')
    await tap(app, '还没有收货地址，去添加')
    await expectPath(app, '/ucenter/pages/ucenter/address/address')
  })

  test('shows why an order was rejected, and starts no payment', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await changeServerDuringSubmit(app, () =>
      requestAs(sandbox, SONG, 'cart/delete', { productIds: [PANDA_VARIANT_ID] }),
    )
    await expect(dialog(app)).toContainText('没有需要结算的商品')
    await dialog(app).getByText('确定').tap()
    await expectPath(app, cartPage)

    await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA_VARIANT_ID, number: 1 })
    await returnToPage(app)
    await expect(cartLine(app, '熊猫手办')).toBeVisible()
    await tapCheckout(app)
    await expect(priceOnButton(app)).toHaveText('￥422.10')
    await sandbox.control('injectFault', { endpoint: 'order/submit', errno: 700, errmsg: '商品已下架' })
    await tapCheckout(app)
    await expect(app.screen()).toContainText('付款失败')
    await expect(toast(app)).toContainText('商品已下架')
    await expect(app.screen()).not.toContainText('重新支付')
    expect(await takeRequests(sandbox, 'order/prepay')).toEqual([])
  })

  test('closes the checkout if its products have been removed from the cart on another device', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await requestAs(sandbox, SONG, 'cart/delete', { productIds: [PANDA_VARIANT_ID] })
    await sandbox.control('injectFault', { endpoint: 'cart/checkout', delay: 2000 })
    await returnToPage(app)
    await tap(app, '默认')
    for (const page of [/address$/, /checkout$/]) {
      await expect(dialog(app)).toContainText('没有需要结算的商品')
      await expect(app.page).toHaveURL(page)
      await dialog(app).getByText('确定').tap()
    }
    await expectPath(app, cartPage)
  })

  test('shows no error for a rejected checkout after the user has gone back to the cart', async ({
    app,
    sandbox,
  }) => {
    await fillCheckout(app, sandbox, PANDA_VARIANT_ID)
    await sandbox.control('injectFault', { endpoint: 'cart/checkout', delay: 2000, errno: 731 })
    const rejectedReply = app.page.waitForResponse(/cart\/checkout/)
    await returnToPage(app)
    await app.page.goBack()
    await expectPath(app, cartPage)
    await rejectedReply
    await app.page.waitForTimeout(300)
    await expect(dialog(app)).toBeHidden()
  })

  test('cancels an order that is not paid in time, and returns stock and coupon', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/409/)
    await fillCheckout(app, sandbox, PAINTING_VARIANT_ID)
    await tapCheckout(app)
    await expect(paymentPage(app).locator('strong')).toBeVisible()
    expect(
      (await fetchReplyAs(sandbox, SONG, 'cart/add', { productId: PAINTING_VARIANT_ID, number: 1 })).errno,
    ).toBe(711)
    await sandbox.control('advanceClock', { ms: 31 * MINUTE_MS })
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款失败')
    expect((await fetchOrders(sandbox)).map(({ status }) => status)).toEqual([CANCELLED_STATUS])
    await requestAs(sandbox, SONG, 'cart/add', { productId: PAINTING_VARIANT_ID, number: 1 })
    await app.open(checkoutPage)
    await expect(priceOnButton(app)).toHaveText('￥6,380')
  })
})

test('shows the price as unknown if the server sends none, and accepts no payment', async ({ app }) => {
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
  await expect(paymentPage(app).locator('strong')).toHaveCount(0)
})

test.describe('price changes on an open page', () => {
  const museumRoom = { priceControl: 'setRoomPrice', id: 11, endpoint: 'vr/room/buyRoom' }
  const museumFolder = '/quillanCollection/pages'
  const purchases = [
    {
      product: 'a coupon',
      priceControl: 'setCouponPrice',
      id: 2,
      endpoint: 'coupon/buy',
      path: '/ucenter/pages/ucenter/couponList/couponList?status=2',
      openPurchase: (app: App) =>
        app.screen().locator('.card', { hasText: '文创八五折券' }).getByText('立即购买').tap(),
      button: (app: App) => app.screen().getByText('立即支付'),
    },
    {
      ...museumRoom,
      product: 'a museum room in the list',
      path: `${museumFolder}/index/index?customize=true`,
      openPurchase: (app: App) => expect(app.screen()).toContainText('青岚厅'),
      button: (app: App) => app.screen().locator('.room', { hasText: '青岚厅' }).getByText('购买'),
    },
    {
      ...museumRoom,
      product: 'a museum room on its own page',
      path: `${museumFolder}/pavilionDetail/pavilionDetail?pavilionId=11`,
      openPurchase: (app: App) => app.screen().locator('.buy').first().tap(),
      button: (app: App) => app.screen().getByText('立即购买'),
    },
  ]
  for (const { product, priceControl, id, endpoint, path, openPurchase, button } of purchases) {
    test(`shows the new price of ${product} before charging it`, async ({ app, sandbox }) => {
      await app.signIn(SONG)
      await app.open(path)
      await openPurchase(app)
      const expectPriceNotice = async (price: string) => {
        await expect(toast(app)).toContainText('价格已变化')
        await expect(paymentPage(app).locator('strong')).toHaveCount(0)
        await expect(app.screen()).toContainText(price)
      }
      await sandbox.control(priceControl, { id, price: 57.5 })
      await button(app).tap()
      await expectPriceNotice('￥57.50')

      // the price changes again while the order request is pending
      await expect(toast(app)).toBeHidden()
      await sandbox.control('injectFault', { endpoint, delay: 1000 })
      const submitRequest = app.page.waitForRequest(`**/${endpoint}*`)
      await button(app).tap()
      await submitRequest
      await sandbox.control(priceControl, { id, price: 66 })
      await expectPriceNotice('￥66')
      await button(app).tap()
      await expect(paymentPage(app).locator('strong')).toHaveText('￥66.00')
    })
  }

  test('shows the new price of a product before charging it', async ({ app, sandbox }) => {
    await fillCheckout(app, sandbox, CUP_VARIANT_ID)
    await changeServerDuringSubmit(app, () => sandbox.control('updateProduct', { id: 10037, price: 12000 }))
    await expect(toast(app)).toContainText('价格已变化')
    const newPrice = await app.screen().locator('.due .sum').textContent()
    await tap(app, '重新支付')
    await expect(paymentPage(app).locator('strong')).toHaveText(`￥${Number(newPrice!.slice(1)).toFixed(2)}`)
  })
})
