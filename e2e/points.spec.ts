import { expect, LIN, test, type App, type Sandbox } from './fixtures'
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

interface Order {
  id: number
  /** 3 for products bought with points. */
  orderType: number
  /** One of the values of `OrderStatus`. */
  status: number
  /** The ordered products, with the quantity as `number`. */
  lines: { number: number }[]
}

const productPage = '/pointsRedemption/pages/points/points'
const checkoutPage = '/pointsRedemption/pages/pointsCheckout/pointsCheckout'
const historyPage = '/ucenter/pages/ucenter/pointsDetail/pointsDetail'

/** Id of a product for 1,790 points. */
const CAT_PRODUCT_ID = 10231
/** Id of a product for 26,800 points and 99 yuan, with a stock of one. */
const SCROLL_PRODUCT_ID = 10005
/** Variant id of a painting for 6,580 yuan. */
const PAINTING_VARIANT_ID = 1000201

/** Type of ledger entries for points that were spent on a product. */
const EXCHANGE_ENTRY_TYPE = 6
/** Type of ledger entries for points that were returned to the user. */
const RETURN_ENTRY_TYPE = 8

const fetchBalance = async (sandbox: Sandbox) =>
  (await requestAs(sandbox, LIN, 'userCredit/getUserCredit?type=0'))[0]

/** Returns the points of all ledger entries of one kind. */
async function fetchLedgerPoints(sandbox: Sandbox, entryType: number) {
  const path = 'userCredit/getPointsItem?page=1&pageSize=30&brandId=0'
  const { pointsItems } = await requestAs(sandbox, LIN, path)
  return pointsItems.filter(({ operateType }) => operateType === entryType).map(({ points }) => points)
}

const fetchExchanges = async (sandbox: Sandbox) =>
  (await sandbox.control<Order[]>('listOrders')).filter(({ orderType }) => orderType === 3)

async function openCheckout(app: App, goodsId: number, quantity = 1) {
  await app.signIn()
  await app.open(`${checkoutPage}?goodsid=${goodsId}&number=${quantity}&productId=${goodsId}01`)
  await tap(app, '请选择收货地址')
  await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
  await expectPath(app, checkoutPage)
  await expect(app.screen()).toContainText('龙井路')
}

test(
  'deducts the points for a product only once when the buyer taps the exchange button twice',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    const initialPoints = (await fetchBalance(sandbox)).activePoints
    await app.signIn()
    await app.open('/pointsRedemption/pages/pointsMall/pointsMall')
    await tap(app, '甜白釉碗')
    await expectPath(app, productPage)
    await tap(app, '立即兑换')
    await app.screen().getByRole('button', { name: '+' }).tap()
    await tap(app, '确定')
    await expectPath(app, checkoutPage)
    await expect(app.screen()).toContainText('10,380')

    await tap(app, '去兑换')
    await expect(toast(app)).toContainText('请选择收货地址')
    await tap(app, '请选择收货地址')
    await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
    await sandbox.control('injectFault', { endpoint: 'points/exchange', delay: 800 })
    const exchangeButton = app.screen().locator('.submit')
    await exchangeButton.dispatchEvent('click')
    await exchangeButton.dispatchEvent('click')
    await expect(app.screen()).toContainText('付款成功')
    expect(await takeRequests(sandbox, 'points/exchange')).toHaveLength(1)
    expect(await fetchExchanges(sandbox)).toMatchObject([{ status: 207, lines: [{ number: 2 }] }])
    await app.page.goBack()
    await expectPath(app, productPage)
    // the quantity sheet must be closed, so that one more tap can't exchange the points again
    await expect(app.screen().locator('.sheet')).toBeHidden()

    await app.open('/ucenter/pages/ucenter/points/points')
    await expect(app.screen()).toContainText((initialPoints - 10_380).toLocaleString('en-US'))
    await tap(app, '查看明细 >')
    await expectPath(app, historyPage)
    await expect(app.screen().locator('.row').first()).toContainText('积分兑换')
    await expect(app.screen().locator('.row').first()).toContainText('-10,380')
  },
)

test('returns the spent points if the buyer does not pay the rest of the price in yuan', async ({
  app,
  sandbox,
}) => {
  const initialPoints = (await fetchBalance(sandbox)).activePoints
  await app.open(`${productPage}?id=${SCROLL_PRODUCT_ID}`)
  await expect(app.screen().locator('.price').first()).toHaveText(/26,800积分\+ ￥99/)
  await openCheckout(app, SCROLL_PRODUCT_ID)
  await expect(app.screen()).toContainText('+ ￥99')
  await tap(app, '去兑换')
  await expect(paymentPage(app).locator('strong')).toHaveText('￥99.00')
  expect((await fetchBalance(sandbox)).activePoints).toBe(initialPoints - 26_800)
  await paymentPage(app).getByText('取消').tap()
  await expect(app.screen()).toContainText('付款失败')
  await sandbox.control('advanceClock', { ms: 31 * 60_000 })
  expect((await fetchBalance(sandbox)).activePoints).toBe(initialPoints)
  expect(await fetchLedgerPoints(sandbox, RETURN_ENTRY_TYPE)).toEqual([26_800])

  await app.open(`${productPage}?id=${SCROLL_PRODUCT_ID}`)
  await tap(app, '立即兑换')
  await expect(app.screen()).toContainText('库存 1 件')
})

test('refunds both the points and the money that were paid for a product', async ({ app, sandbox }) => {
  const initialPoints = (await fetchBalance(sandbox)).activePoints
  await openCheckout(app, SCROLL_PRODUCT_ID)
  await tap(app, '去兑换')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  const [{ id: orderId }] = await fetchExchanges(sandbox)

  await app.open(`/ucenter/pages/ucenter/returnRefund/returnRefund?id=${orderId}`)
  await expect(app.screen().locator('.total')).toHaveText(/26,800积分\+ ￥99/)
  await tap(app, '选择退款原因')
  await tap(app, '缺货')
  await app.screen().locator('.field', { hasText: '退款金额' }).locator('input').fill('99')
  await tap(app, '提交申请')
  await expectPath(app, '/ucenter/pages/ucenter/successful/successful')
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('26,800积分 + ￥99')

  const { id: refundId } = await requestAs(sandbox, LIN, `order/refundDetail/${orderId}`)
  await sandbox.control('answerRefund', { orderId, status: 101 })
  await requestAs(sandbox, LIN, 'order/writeRefundShip', {
    id: refundId,
    phone: LIN,
    message: '请退款',
    picUrls: [],
  })
  await sandbox.control('answerRefund', { orderId, status: 900 })
  expect(await fetchLedgerPoints(sandbox, RETURN_ENTRY_TYPE)).toEqual([26_800])
  expect((await fetchBalance(sandbox)).activePoints).toBe(initialPoints)

  // the order page now links to the completed refund instead of the delivery
  await app.open(`/ucenter/pages/ucenter/orderDetail/orderDetail?id=${orderId}`)
  await tap(app, '售后进度')
  await expect(app.screen()).toContainText('退款成功')
})

for (const [condition, fault] of [
  ['lost', { dropReply: true, times: 9 }],
  ['late', { delay: 8000 }],
] as const)
  test(`exchanges points for a product only once if the reply is ${condition}`, async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openCheckout(app, CAT_PRODUCT_ID)
    await sandbox.control('injectFault', { endpoint: 'points/exchange', ...fault })
    await tap(app, '去兑换')
    await expect(app.screen()).toContainText('付款成功', { timeout: 15_000 })
    expect(await fetchLedgerPoints(sandbox, EXCHANGE_ENTRY_TYPE)).toEqual([1790, 17_800])
    expect(await fetchExchanges(sandbox)).toHaveLength(1)
  })

test('tells users who have left the checkout that their points were exchanged', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${productPage}?id=${CAT_PRODUCT_ID}`)
  await tap(app, '立即兑换')
  await tap(app, '确定')
  await tap(app, '请选择收货地址')
  await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
  await expectPath(app, checkoutPage)
  // the notice appears after five seconds. The other four leave enough time to go back before the reply arrives
  await sandbox.control('injectFault', { endpoint: 'points/exchange', delay: 9000 })
  await tap(app, '去兑换')
  await expect(toast(app)).toContainText('正在继续等待')
  await app.page.goBack()
  await expect(dialog(app)).toContainText('兑换成功', { timeout: 15_000 })
  expect(await fetchExchanges(sandbox)).toHaveLength(1)
})

test('the points mall marks empty tabs as "coming soon"', async ({ app }) => {
  await app.signIn()
  // `child` contains the tabs of a channel. Add a tab without products
  await modifyResponse<{ channels: { name: string; child: object[] }[] }>(
    app,
    '**/catalog/channel*',
    ({ channels }) =>
      channels.find(({ name }) => name === '积分兑换')!.child.push({ id: 1, name: '拍卖积分' }),
  )
  await app.open('/pointsRedemption/pages/pointsMall/pointsMall')
  await tap(app, '拍卖积分')
  await expect(app.screen()).toContainText('敬请期待')
})

for (const [elements, path, selector, endpoint, lateElement] of [
  ['sort buttons', 'pointsList/pointsList?id=200101450', '.sorts', 'ad/list', '.carousel'],
  ['tiles', 'pointsMall/pointsMall', '.tiles', 'catalog/channel', '.tab'],
])
  test(`keeps the ${elements} of the points mall in place while the page loads`, async ({ app }) => {
    const releaseRequests = await holdRequests(app, `**/${endpoint}*`)
    await app.open(`/pointsRedemption/pages/${path}`)
    const element = app.screen().locator(selector)
    await element.waitFor()
    const positionWhileLoading = await element.boundingBox()
    releaseRequests()
    await app.screen().locator(lateElement).first().waitFor()
    expect(await element.boundingBox()).toEqual(positionWhileLoading)
  })

test('the points mall hides the balance after the session has expired', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open('/pointsRedemption/pages/pointsMall/pointsMall')
  const balanceTile = app.screen().locator('.tile.own')
  await expect(balanceTile).toContainText(/\d/)
  await sandbox.control('expireSessions', { mobile: LIN })
  await balanceTile.tap()
  await expect(app.screen()).toContainText('登录后即可查看')
  await app.page.goBack()
  await expect(balanceTile).toHaveText('积分')
})

test('shows guests the points product that a shared link or QR code opens', async ({ app }) => {
  const signInInvitation = app.screen().getByText('去登录')
  await app.open(`${productPage}?id=${CAT_PRODUCT_ID}&recommand=recommend&recommandId=1`)
  await signInInvitation.tap()
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await tap(app, '立即兑换')
  await expect(app.screen()).toContainText('购买数量')

  await app.page.goto('about:blank')
  await app.open(`${productPage}?scene=${CAT_PRODUCT_ID}-1`)
  await expect(app.screen()).toContainText('1,790')
  await expect(signInInvitation).toBeHidden()
})

test('rejects an exchange of points at a wrong price, beyond the stock or without enough points', async ({
  app,
  sandbox,
}) => {
  const initialPoints = (await fetchBalance(sandbox)).activePoints
  await sandbox.control('injectFault', { endpoint: 'points/money', errno: 740, errmsg: '该商品已不能兑换' })
  await app.signIn()
  await app.open(`${checkoutPage}?goodsid=${CAT_PRODUCT_ID}&number=1&productId=${CAT_PRODUCT_ID}01`)
  await expect(app.screen()).toContainText('该商品已不能兑换')
  await expect(app.screen()).not.toContainText('去兑换')
  await tap(app, '重新加载')
  await expect(app.screen()).toContainText('1,790')

  const exchangeRequest = {
    goodsId: SCROLL_PRODUCT_ID,
    productId: SCROLL_PRODUCT_ID * 100 + 1,
    addressId: 11,
    points: 26_800,
    money: 99,
  }
  await requestAs(sandbox, LIN, 'points/exchange', { ...exchangeRequest, number: 1, points: 1 })
  await requestAs(sandbox, LIN, 'points/exchange', { ...exchangeRequest, number: 2, money: 198 })
  await requestAs(sandbox, LIN, 'points/exchange', { ...exchangeRequest, number: -1, money: -99 })
  expect(await fetchExchanges(sandbox)).toEqual([])
  expect((await fetchBalance(sandbox)).activePoints).toBe(initialPoints)

  await requestAs(sandbox, LIN, 'points/exchange', { ...exchangeRequest, number: 1 })
  await openCheckout(app, CAT_PRODUCT_ID, 7)
  await tap(app, '去兑换')
  await expect(toast(app)).toContainText('可用积分不足')
  expect((await fetchBalance(sandbox)).activePoints).toBe(initialPoints - 26_800)
})

test('grants points for a received order, and takes them back after a refund', async ({ sandbox }) => {
  const initialBalance = await fetchBalance(sandbox)
  const { prepayId, orderId } = await placeOrder(sandbox)
  await fetch(`${sandbox.baseUrl}/cashier/${prepayId}/pay`, { method: 'POST' })
  expect(await fetchBalance(sandbox)).toEqual({
    ...initialBalance,
    lockedPoints: initialBalance.lockedPoints + 6580,
  })
  for (let step = 0; step < 2; step++) await sandbox.control('advanceOrder', { orderId })
  expect(await fetchBalance(sandbox)).toEqual({
    ...initialBalance,
    activePoints: initialBalance.activePoints + 6580,
  })
  await refundOrder(sandbox, orderId, 6580)
  expect(await fetchBalance(sandbox)).toEqual(initialBalance)

  const exchangeRequest = {
    goodsId: CAT_PRODUCT_ID,
    productId: CAT_PRODUCT_ID * 100 + 1,
    addressId: 11,
    points: 1790,
    money: 0,
    number: 2,
  }
  const exchangeOrderId = await requestAs(sandbox, LIN, 'points/exchange', exchangeRequest)
  for (let step = 0; step < 2; step++) await sandbox.control('advanceOrder', { orderId: exchangeOrderId })
  expect((await fetchBalance(sandbox)).activePoints).toBe(initialBalance.activePoints - 3580)
  await refundOrder(sandbox, exchangeOrderId, 0)
  expect(await fetchBalance(sandbox)).toEqual(initialBalance)
  expect(await fetchLedgerPoints(sandbox, RETURN_ENTRY_TYPE)).toEqual([3580])
})

async function placeOrder(sandbox: Sandbox) {
  const cartId = await requestAs(sandbox, LIN, 'cart/fastadd', {
    productId: PAINTING_VARIANT_ID,
    number: 1,
  })
  const orderRequest = { cartId, addressId: 11, couponId: [] }
  const { orderId } = await requestAs(sandbox, LIN, 'order/submit', orderRequest)
  const prepayRequest = { orderId, payType: 'APP' }
  const { prepayId } = await requestAs(sandbox, LIN, 'order/prepay', prepayRequest)
  return { prepayId, orderId }
}

async function refundOrder(sandbox: Sandbox, orderId: number, refundMoney: number) {
  const refundRequest = { orderId, refundType: 1, refundReason: '7天无理由退货', refundMoney, picUrls: [] }
  await requestAs(sandbox, LIN, 'order/refund', refundRequest)
  await sandbox.control('answerRefund', { orderId, status: 101 })
  const { id: refundId } = await requestAs(sandbox, LIN, `order/refundDetail/${orderId}`)
  await requestAs(sandbox, LIN, 'order/writeRefundShip', {
    id: refundId,
    shipChannel: 'SF',
    shipSn: '1',
    picUrls: [],
  })
  await sandbox.control('answerRefund', { orderId, status: 900 })
}
