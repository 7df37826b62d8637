import { expect, LIN, SONG, test, waitForNetworkIdle, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  expectPath,
  holdRequests,
  modifyResponse,
  requestAs,
  takeRequests,
  tap,
  toast,
} from './steps'

const orderListPage = '/culCreation/pages/allOrder/allOrder'
const orderDetailsPage = '/ucenter/pages/ucenter/orderDetail/orderDetail'

/** Variant id of a toy panda for 469 yuan. */
const PANDA_VARIANT_ID = 1003601
/** Variant id of a cup for 99 yuan, sold by a different brand than the toy panda. */
const CUP_VARIANT_ID = 1003701
/** Variant id of a painting that buyers may pick up themselves. */
const PAINTING_VARIANT_ID = 1000201
/** A lot with a current bid of 6,070 yuan, an increment of 50 yuan and no deposit. */
const CENSER_LOT_ID = 10182
const MINUTE_MS = 60_000
const UNPAID_STATUS = 101

const openTab = (app: App, name: string) =>
  app.screen().locator('.tab').getByText(name, { exact: true }).tap()
const firstCard = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()

async function fetchOrders(sandbox: Sandbox, mobile: string) {
  const { data } = await requestAs(sandbox, mobile, 'order/list?showType=0&page=1&size=99')
  return data
}

/** Orders two toy pandas with a coupon of 50 yuan, without paying for them. */
async function createPandaOrder(sandbox: Sandbox, mobile = SONG) {
  const quantity = 2
  const cartId = await requestAs(sandbox, mobile, 'cart/fastadd', {
    productId: PANDA_VARIANT_ID,
    number: quantity,
  })
  const coupons = await requestAs(sandbox, mobile, `coupon/selectlist?cartId=${cartId}`)
  const couponIds = [coupons.find(({ name }) => name!.startsWith('满 500'))!.id]
  const { checkedAddress } = await requestAs(sandbox, mobile, `cart/checkout?cartId=${cartId}`)
  const orderRequest = { cartId, couponId: couponIds, addressId: checkedAddress!.id }
  return (await requestAs(sandbox, mobile, 'order/submit', orderRequest)).orderId
}

test(
  'charges an order only once when the pay button is tapped repeatedly',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(`${orderListPage}?tab=1`)
    await firstCard(app, '熊猫手办').getByText('立即付款').tap()
    await expectPath(app, orderDetailsPage)
    await expect(app.screen()).toContainText('￥1,307')
    await sandbox.control('injectFault', { endpoint: 'order/prepay', delay: 300 })
    await sandbox.control('takeRequests')
    const submitButton = app.screen().getByText('提交订单')
    await submitButton.dispatchEvent('click')
    await submitButton.dispatchEvent('click')
    await expect(paymentPage(app).locator('strong')).toHaveText('￥1307.00')
    // tap again while the payment app opens. This tap must not request a second payment
    await submitButton.dispatchEvent('click')
    await waitForNetworkIdle(app.page)
    // count the requests before the payment is confirmed, because the app later uses the same endpoint to check the
    // result
    expect(await takeRequests(sandbox, 'order/prepay')).toHaveLength(1)
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    await expect(toast(app)).toBeHidden()

    await tap(app, '取货方式')
    await expectPath(app, orderListPage)
    await expect(firstCard(app, '熊猫手办')).toContainText('待发货')
    await expect(firstCard(app, '熊猫手办')).not.toContainText('立即付款')
  },
)

test(
  'applies the selected coupon and address to the order for a won lot',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(`${orderListPage}?tab=1`)
    await app.page.evaluate(() => localStorage.setItem('auctionAddressId', '11'))
    await firstCard(app, '拍卖商品').getByText('立即付款').tap()
    await expect(app.screen()).toContainText('您已中拍，请尽快付款')
    await expect(app.screen()).toContainText('剩47小时59分')

    await app.screen().getByText('松涛路').tap()
    await sandbox.control('injectFault', { endpoint: 'order/detail', delay: 2500 })
    await app.screen().getByText('龙井路').tap()
    await expectPath(app, orderDetailsPage)
    // this tap has no effect, because the page has not loaded the new address yet
    await tap(app, '提交订单')
    await expect(app.screen()).toContainText('龙井路')

    await tap(app, '优惠券')
    await app.screen().getByText('满 500 减 50').tap()
    await expectPath(app, orderDetailsPage)
    await expect(app.screen().locator('.due')).toContainText('￥1,820')
    await tap(app, '支付宝')
    await tap(app, '提交订单')
    await expect(paymentPage(app).locator('strong')).toHaveText('￥1820.00')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    const lotOrder = (await fetchOrders(sandbox, LIN)).find(({ orderType }) => orderType === 1)!
    expect([lotOrder.status, lotOrder.moneyRecord, lotOrder.address]).toEqual([
      207,
      [{ money: 1820 }],
      expect.stringContaining('龙井路'),
    ])
  },
)

test('requires no down payment if a coupon lowers the price below 30,000 yuan', async ({ app, sandbox }) => {
  await requestAs(sandbox, LIN, `auction/handsUp/${CENSER_LOT_ID}/30020`, {})
  await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: 0 })
  await app.signIn()
  await expect
    .poll(async () => (await fetchOrders(sandbox, LIN))[0])
    .toMatchObject({ orderType: 1, actualPrice: 6004 })
  await app.open(`${orderListPage}?tab=1`)
  await firstCard(app, '拍卖商品').getByText('立即付款').tap()
  await expect(app.screen()).toContainText('本次交易需线上支付定金：6,004')
  await tap(app, '优惠券')
  await app.screen().getByText('满 500 减 50').tap()
  await expect(app.screen().locator('.due')).toContainText('￥29,970')
  await expect(app.screen()).not.toContainText('定金')
  await tap(app, '提交订单')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  await expect(app.screen()).not.toContainText('定金')
})

test('restores the stock and returns the coupon when an order is cancelled', async ({ app, sandbox }) => {
  const fetchCouponsAndStock = async () => {
    const coupons = await requestAs(sandbox, SONG, 'coupon/mylist?limit=99')
    // `productList` contains the variants, and `number` is the stock
    const product = await requestAs(sandbox, SONG, 'goods/detail?id=10036')
    return [
      coupons.data.find(({ name }) => name!.startsWith('满 500'))!.number!,
      product.productList.find(({ id }) => id === PANDA_VARIANT_ID)!.number,
    ]
  }
  const initialCouponsAndStock = await fetchCouponsAndStock()
  await createPandaOrder(sandbox)
  expect(await fetchCouponsAndStock()).toEqual([initialCouponsAndStock[0] - 1, initialCouponsAndStock[1] - 2])

  await app.signIn(SONG)
  await app.open(`${orderListPage}?tab=1`)
  await firstCard(app, '熊猫手办').getByText('取消订单').tap()
  await tap(app, '提交')
  await tap(app, '价格有点贵')
  await sandbox.control('injectFault', { endpoint: 'order/cancel', errno: 700, errmsg: '订单正在处理' })
  await tap(app, '提交')
  await expect(toast(app).getByText('订单正在处理')).toBeVisible()
  expect(await fetchCouponsAndStock()).not.toEqual(initialCouponsAndStock)
  await firstCard(app, '熊猫手办').getByText('取消订单').tap()
  await tap(app, '提交')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  await expect(app.screen()).toContainText('你还没有购买订单')
  expect(await fetchCouponsAndStock()).toEqual(initialCouponsAndStock)
  await openTab(app, '全部')
  await expect(firstCard(app, '熊猫手办')).toContainText('已取消')
  await expect(firstCard(app, '熊猫手办').getByRole('button', { name: '取消订单' })).toHaveCount(0)
})

test('does not return a coupon that was used for several orders until all of them are cancelled', async ({
  sandbox,
}) => {
  const countCoupons = async () => {
    const { data } = await requestAs(sandbox, SONG, 'coupon/mylist?limit=99')
    return data.find(({ name }) => name!.startsWith('满 500'))!.number!
  }
  const initialCouponCount = await countCoupons()
  await requestAs(sandbox, SONG, 'cart/add', { productId: CUP_VARIANT_ID, number: 1 })
  await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA_VARIANT_ID, number: 1 })
  await requestAs(sandbox, SONG, 'order/submit', { cartId: 0, couponId: [201], addressId: 13 })
  const unpaidOrders = (await fetchOrders(sandbox, SONG)).filter(({ status }) => status === UNPAID_STATUS)
  const couponCounts: number[] = [await countCoupons()]
  for (const { id: orderId } of unpaidOrders) {
    await requestAs(sandbox, SONG, 'order/cancel', { orderId, cancelReason: '其他' })
    couponCounts.push(await countCoupons())
  }
  expect(couponCounts).toEqual([initialCouponCount - 1, initialCouponCount - 1, initialCouponCount])
})

test('asks the winner of a lot to confirm twice before cancelling the order in the order list', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${orderListPage}?tab=1`)
  await firstCard(app, '拍卖商品').getByText('取消订单').tap()
  await tap(app, '其他')
  await tap(app, '提交')
  await tap(app, '让我想想')
  await sandbox.control('takeRequests')
  await firstCard(app, '拍卖商品').getByText('取消订单').tap()
  await tap(app, '提交')
  await tap(app, '确认取消')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  expect(await takeRequests(sandbox, 'order/cancel')).toEqual([
    { orderId: expect.any(Number), cancelReason: '其他' },
  ])
  // the home page no longer asks the user to pay for the lot
  expect(await requestAs(sandbox, LIN, 'home/index')).toMatchObject({ auctionList: [] })
})

test(
  'lets buyers choose the delivery method, confirm the receipt and remind the seller to ship',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    const leavePage = async () => {
      // on phones, the first press only closes the open dialog
      if (sandbox.phone) await app.page.goBack()
      await app.page.goBack()
    }
    await app.signIn()
    await app.open(`${orderListPage}?tab=2`)
    const bowlCard = firstCard(app, '祭红釉碗')
    await bowlCard.getByText('提醒发货').tap()
    await expect(app.screen()).toContainText('已为您提醒商家发货!')
    await expect(app.screen()).not.toContainText('已为您提醒商家发货!')
    await bowlCard.getByText('取货方式').tap()
    await tap(app, '现场自提')
    await tap(app, '确定')
    await expect(toast(app).getByText('商品不支持自提')).toBeVisible()
    await tap(app, '邮寄发货')
    const errmsg = '正在为您安排发货，请稍后再选择'
    await sandbox.control('injectFault', { endpoint: 'order/takeMethod', errno: 700, errmsg })
    await tap(app, '确定')
    await expect(toast(app)).toContainText(errmsg)
    await tap(app, '确定')
    await expect(app.screen()).toContainText('您已选择邮寄发货')
    await expectPath(app, orderListPage)

    await bowlCard.getByText('取货方式').tap()
    await tap(app, '确定')
    await expect(app.screen()).toContainText('您已选择邮寄发货')
    await leavePage()
    await bowlCard.getByText('取货方式').tap()
    // the success page goes back after three seconds, but must not do so if the user has already opened another page
    await app.page.waitForTimeout(3200)
    await expectPath(app, orderDetailsPage)
    await leavePage()

    const { id } = (await fetchOrders(sandbox, LIN)).find(
      ({ goodsList }) => goodsList[0].goodsName === '祭红釉碗',
    )!
    await sandbox.control('advanceOrder', { orderId: id })
    await openTab(app, '待收货')
    await bowlCard.getByText('祭红釉碗').tap()
    await expect(app.screen()).toContainText('商品运输中')
    await tap(app, '确认收货')
    await tap(app, '确定')
    await expect(toast(app).getByText('确认收货成功！')).toBeVisible()
    await expectPath(app, `${orderListPage}\\?headSort=1&tab=3`)
    await openTab(app, '待评价')
    // going back skips the list that the user came from, because it would look like the same page again
    await app.page.goBack()
    await expectPath(app, '/pages/first/first')
  },
)

test('keeps the place in the order list when the buyer confirms a receipt', async ({ app }) => {
  await app.signIn()
  await app.open(orderListPage)
  const paintingCard = firstCard(app, '云壑松声')
  await paintingCard.getByText('确认收货').tap()
  await tap(app, '提交')
  await expect(paintingCard.getByText('立即评价')).toBeInViewport()
})

test('shows that an order was received or cancelled even if the list cannot be loaded again', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(orderListPage)
  await expect(firstCard(app, '熊猫手办')).toContainText('待付款')
  await sandbox.control('injectFault', { endpoint: 'order/list', errno: 700, times: 99 })
  for (const [name, button, newStatus] of [
    ['云壑松声', '确认收货', '已收货'],
    ['熊猫手办', '取消订单', '已取消'],
  ]) {
    await firstCard(app, name).getByText(button).tap()
    if (button === '取消订单') await tap(app, '暂时不想要了')
    await tap(app, '提交')
    await expect(firstCard(app, name)).toContainText(newStatus)
    await expect(firstCard(app, name).getByText(button)).toHaveCount(0)
  }
})

test('updates the order list if an order is cancelled after the buyer has left its page', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(orderListPage)
  await firstCard(app, '熊猫手办').getByText('立即付款').tap()
  // wait for the new page, because the list has a button with the same text
  await expectPath(app, orderDetailsPage)
  await tap(app, '取消订单')
  await tap(app, '暂时不想要了')
  const cancelOrder = await holdRequests(app, '**/order/cancel')
  await tap(app, '提交')
  // on Android, the first press tries to close the sheet, which stays open until the server has replied
  if (sandbox.phone === 'os=Android') await app.page.goBack()
  await app.page.goBack()
  await expectPath(app, orderListPage)
  await expect(firstCard(app, '熊猫手办')).toContainText('待付款')
  cancelOrder()
  await expect(firstCard(app, '熊猫手办')).toContainText('已取消')
})

test('confirms that the last order of a list has been cancelled', async ({ app, sandbox }) => {
  for (let count = 0; count < 5; count++) {
    const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: PANDA_VARIANT_ID, number: 1 })
    await requestAs(sandbox, SONG, 'order/submit', { cartId, couponId: [], addressId: 13 })
  }
  await app.signIn(SONG)
  await app.open(`${orderListPage}?tab=1`)
  const cards = app.screen().locator('.card')
  await expect(cards).toHaveCount(5)
  await tap(app, '取消订单')
  await tap(app, '暂时不想要了')
  await tap(app, '提交')
  await expect(cards).toHaveCount(4)
  // the list is now shorter, so the browser scrolls to its new end
  await app.page.waitForTimeout(300)
  await expect(toast(app)).toContainText('取消订单成功')
})

test('shows the remaining amount due after the down payment for a won lot', async ({ app, sandbox }) => {
  await requestAs(sandbox, LIN, `auction/handsUp/${CENSER_LOT_ID}/40020`, {})
  await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: 0 })
  await app.signIn()
  await app.open('/navModule/pages/notice/systemNotice/systemNotice')
  await app.screen().getByText('恭喜您竞拍成功').first().tap()
  await expect(app.screen().locator('.notice')).toContainText('剩47小时59分')
  await expect(app.screen()).toContainText('本次交易需线上支付定金：8,004')
  await app.screen().locator('.goods .line').tap()
  await expectPath(app, '/pages/auction/auction')
  await app.page.goBack()
  await expectPath(app, orderDetailsPage)
  await expect(app.screen().locator('.waiting')).toHaveCount(0)
  await tap(app, '提交订单')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')

  const [{ id }] = await fetchOrders(sandbox, LIN)
  await app.open(`${orderDetailsPage}?id=${id}`)
  await expect(app.screen().locator('.notice')).toHaveText(/请尽快支付尾款.*71小时59分/)
  await expect(app.screen().locator('.due')).toContainText('已付：￥8,004')
  await expect(app.screen()).toContainText('本次交易尾款：32,016')
})

test('shows the actual order status after a lost reply or a change on another device', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(`${orderListPage}?tab=3`)
  await app.page.route('**/order/confirm', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await firstCard(app, '云壑松声').getByText('确认收货').tap()
  await tap(app, '提交')
  await expect(toast(app).getByText('确认收货成功！')).toBeVisible()

  await app.open(`${orderListPage}?tab=1`)
  const pandaCard = firstCard(app, '熊猫手办')
  await expect(pandaCard).toBeVisible()
  const { id: orderId } = (await fetchOrders(sandbox, LIN)).find(({ goodsList }) =>
    goodsList[0].goodsName.startsWith('熊猫手办'),
  )!
  await requestAs(sandbox, LIN, 'order/cancel', { orderId, cancelReason: '其他' })
  await pandaCard.getByText('取消订单').tap()
  await tap(app, '其他')
  await tap(app, '提交')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  await expect(pandaCard).toHaveCount(0)
  await app.open(`/pages/payResult/payResult?status=0&orderId=${orderId}`)
  await expect(app.screen()).toContainText('已取消，或没有提交成功')
  await expect(app.screen()).not.toContainText('重新支付')
})

async function findBowlOrderId(sandbox: Sandbox) {
  const orders = await fetchOrders(sandbox, LIN)
  return orders.find(({ goodsList }) => goodsList[0].goodsName === '祭红釉碗')!.id
}

test('shows no remaining amount due for an order that was paid at a discount', async ({ app, sandbox }) => {
  const id = await findBowlOrderId(sandbox)
  // simulate a discounted order. The app must not mistake the lower amount paid for a down payment
  await modifyResponse<{ orderInfo: object }>(app, '**/order/detail*', ({ orderInfo }) =>
    Object.assign(orderInfo, { status: 201, orderPrice: 40_000, actualPrice: 32_000 }),
  )
  await app.signIn()
  await app.open(`${orderDetailsPage}?id=${id}`)
  await expect(app.screen()).toContainText('您已付款，等待商家发货')
  await expect(app.screen()).not.toContainText('尾款')
})

test('shows an order with an unknown status as unpaid', async ({ app, sandbox }) => {
  const id = await findBowlOrderId(sandbox)
  // `handleOption` lists what the buyer may do with the order
  const missingStatus = { status: null, handleOption: null }
  await modifyResponse<{ orderInfo: object }>(app, '**/order/detail*', (order) => {
    Object.assign(order.orderInfo, { orderPrice: 40_000, actualPrice: 32_000, ...missingStatus })
    Object.assign(order, { moneyRecord: null })
  })
  await modifyResponse<{ data: object[] }>(app, '**/order/list*', ({ data }) =>
    data.forEach((order) => Object.assign(order, missingStatus)),
  )
  await app.signIn()
  await app.open(`${orderDetailsPage}?id=${id}`)
  await expect(app.screen().locator('.due')).toContainText('应付')
  await app.open(orderListPage)
  await expect(firstCard(app, '祭红釉碗')).toBeVisible()
})

test('does not ship an order after a refund was requested', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${orderListPage}?tab=2`)
  const bowlCard = firstCard(app, '祭红釉碗')
  await bowlCard.getByText('申请售后').tap()
  await expect(app.screen()).toContainText('退款（无需退货）')
  await tap(app, '选择退款原因')
  await tap(app, '未按承诺时间发货')
  const paidAmount = (await app.screen().locator('.total').textContent())!.replace(/[￥,]/g, '')
  await app.screen().locator('.field', { hasText: '退款金额' }).locator('input').fill(paidAmount)
  await tap(app, '提交申请')
  await expectPath(app, '/ucenter/pages/ucenter/successful/successful')
  const refundedOrder = (await fetchOrders(sandbox, LIN)).find(
    ({ goodsList }) => goodsList[0].goodsName === '祭红釉碗',
  )!
  await sandbox.control('advanceOrder', { orderId: refundedOrder.id })
  await app.open(`${orderListPage}?tab=2`)
  await expect(bowlCard).toContainText('售后中')
  await expect(bowlCard.getByText('取货方式')).toHaveCount(0)
})

test('shows the orders before it is known which of them have a refund request', async ({ app }) => {
  const releaseRefundRequests = await holdRequests(app, /order\/list\?.*showType=5/)
  await app.signIn()
  await app.open(`${orderListPage}?tab=2`)
  const bowlCard = firstCard(app, '祭红釉碗')
  await expect(bowlCard.getByText('售后', { exact: true })).toBeVisible()
  await expect(app.screen()).not.toContainText(/申请售后|售后进度/)
  releaseRefundRequests()
  await expect(bowlCard.getByText('申请售后')).toBeVisible()
  await expect(bowlCard.getByText('取货方式')).toBeVisible()
})

test('shows the chosen delivery method, and preselects it when the selection opens again', async ({
  app,
  sandbox,
}) => {
  const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', {
    productId: PAINTING_VARIANT_ID,
    number: 1,
  })
  const { orderId } = await requestAs(sandbox, SONG, 'order/submit', {
    cartId,
    addressId: 13,
  })
  const prepayRequest = { orderId, payType: 'APP' }
  const { prepayId } = await requestAs(sandbox, SONG, 'order/prepay', prepayRequest)
  await fetch(`${sandbox.baseUrl}/cashier/${prepayId}/pay`, { method: 'POST' })

  await app.signIn(SONG)
  await app.open(`${orderListPage}?tab=2`)
  const orderCard = app.screen().locator('.card').first()
  const overlay = app.screen().locator('.mask')
  for (const [method, message, status] of [
    ['现场自提', '您已选择现场自提', '待自提'],
    ['平台托管', '将在平台托管', '已托管'],
  ]) {
    await orderCard.getByText('取货方式').tap()
    await tap(app, method)
    await tap(app, '确定')
    await expect(app.screen()).toContainText(message)
    // the user closes the message, and stays on the order's page
    await overlay.tap({ position: { x: 10, y: 10 } })
    await expect(app.screen()).toContainText(status)
    await app.page.goBack()
    await expect(orderCard).toContainText(status)
    await orderCard.getByText('取货方式').tap()
    await tap(app, '确定')
    await expect(app.screen()).toContainText(message)
    await app.page.goBack()
    await expect(orderCard).toContainText(status)
  }
})

test('does not start a payment for an order that has expired while it was displayed', async ({
  app,
  sandbox,
}) => {
  const id = await createPandaOrder(sandbox)
  await app.signIn(SONG)
  await app.page.clock.install()
  await app.open(`${orderDetailsPage}?id=${id}&orderType=0`)
  await expect(app.screen()).toContainText(/付款截止：00小时29分\d\d秒/)
  await sandbox.control('advanceClock', { ms: 30 * MINUTE_MS })
  await app.page.clock.fastForward(30 * MINUTE_MS)
  await expect(app.screen()).toContainText('付款截止：00小时00分00秒')
  await tap(app, '提交订单')
  await expect(app.screen()).toContainText('付款失败')
  await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
  expect((await fetchOrders(sandbox, SONG))[0].orderStatusText).toBe('已取消')
})

test.describe('payment of an order', () => {
  test('leaves the order unpaid if the payment fails, and allows another try', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    const id = await createPandaOrder(sandbox)
    await app.signIn(SONG)
    await app.open(`${orderDetailsPage}?id=${id}&orderType=0`)
    await expect(app.screen().locator('.due')).toContainText('￥888')
    await sandbox.control('takeRequests')
    // drop many requests, because browsers repeat a request automatically if a reused connection closes
    await sandbox.control('injectFault', { endpoint: 'order/prepay', dropRequest: true, times: 99 })
    await tap(app, '提交订单')
    await expect.poll(() => takeRequests(sandbox, 'order/prepay')).not.toEqual([])
    await expect(toast(app)).toBeHidden()
    await sandbox.control('clearFaults')
    await tap(app, '提交订单')
    await paymentPage(app).getByText('取消').tap()
    await expect(app.screen()).toContainText('付款失败')
    await tap(app, '查看订单')
    await expect(firstCard(app, '熊猫手办')).toContainText('待付款')
  })

  test('the back button first closes the payment page, and only the second press leaves the order', async ({
    app,
  }) => {
    await app.signIn()
    await app.open(`${orderListPage}?tab=1`)
    await firstCard(app, '熊猫手办').getByText('立即付款').tap()
    await tap(app, '提交订单')
    await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
    await app.page.goBack()
    await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
    await expect(app.screen()).toContainText('付款失败')
    await app.page.goBack()
    await expectPath(app, orderListPage)
    await expect(firstCard(app, '熊猫手办')).toContainText('待付款')
  })

  test('does not start the payment after the user has left the page', async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(`${orderListPage}?tab=1`)
    await firstCard(app, '熊猫手办').getByText('立即付款').tap()
    await sandbox.control('injectFault', { endpoint: 'order/prepay', delay: 800 })
    await tap(app, '提交订单')
    await app.page.goBack()
    await expectPath(app, orderListPage)
    await app.page.waitForTimeout(1200)
    await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
    await expect(toast(app)).toBeHidden()
    await expect(firstCard(app, '熊猫手办')).toContainText('待付款')
  })
})

test('offers to reload an order list that could not be loaded', async ({ app, sandbox }) => {
  await app.signIn()
  await sandbox.control('injectFault', { endpoint: 'order/list', errno: 700 })
  await app.open(orderListPage)
  await expect(app.screen()).not.toContainText('你还没有购买订单')
  await app.screen().getByText('重新加载').tap()
  await expect(firstCard(app, '熊猫手办')).toBeVisible()
})

test('ignores late replies to requests from other tabs of the order list', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(orderListPage)
  await expect(firstCard(app, '熊猫手办')).toBeVisible()
  await sandbox.control('injectFault', { endpoint: 'order/list', delay: 600 })
  await openTab(app, '待付款')
  await openTab(app, '待收货')
  await expect(firstCard(app, '云壑松声')).toBeVisible()
  await app.page.waitForTimeout(800)
  await expect(firstCard(app, '熊猫手办')).toHaveCount(0)
})

test('returns to the first order when the user taps the current tab of a long list', async ({ app }) => {
  await app.signIn()
  await app.open(orderListPage)
  const newestOrder = firstCard(app, '熊猫手办')
  await newestOrder.waitFor()
  await app.page.evaluate(() => scrollTo(0, 1000))
  await expect(newestOrder).not.toBeInViewport()
  await openTab(app, '全部')
  await expect(newestOrder).toBeInViewport()
})

test('lists orders for digital collectibles in a separate section, where users can pay for them', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${orderListPage}?headSort=2`)
  const lotusCard = firstCard(app, '荷净纳凉时')
  await expect(lotusCard).toContainText(/截止：\d\d分\d\d秒/)
  await sandbox.control('injectFault', { endpoint: 'order/prepay', errno: 700 })
  await lotusCard.getByText('立即付款').tap()
  await expect(app.screen()).toContainText('付款失败')
  await tap(app, '知道了')
  await lotusCard.getByText('立即付款').tap()
  await paymentPage(app).getByText('确认支付').tap()
  await expect(lotusCard).toHaveCount(0)

  await app.open(`${orderListPage}?headSort=2`)
  await openTab(app, 'NFT作品')
  await expect(lotusCard).toContainText('藏品观赏')
  await openTab(app, '数字藏卡')
  const collectorCards = app.screen().locator('.card')
  await expect(collectorCards).toHaveCount(16)
  // the oldest card was won at auction
  await expect(collectorCards.last()).toContainText('￥66')
  await openTab(app, '系列NFT作品')
  await app.screen().getByText('作品欣赏').last().tap()
  await expect(app.screen()).toContainText('该系列NFT作品已出售/转赠')
})
