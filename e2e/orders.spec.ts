import { expect, LIN, SONG, test, waitForNetworkIdle, type App, type Sandbox } from './fixtures'
import { cashier, expectPath, modifyResponse, requestAs, takeRequests, tap, toast } from './steps'

interface Order {
  id: number
  status: number
  orderStatusText: string
  orderType: number
  address: string
  actualPrice: number
  moneyRecord: { money: number }[]
  goodsList: { goodsName: string }[]
}

const list = '/culCreation/pages/allOrder/allOrder'
const detail = '/ucenter/pages/ucenter/orderDetail/orderDetail'

/** A toy of 469 yuan. */
const PANDA = 1003601
/** A cup of another brand, 99 yuan. */
const CUP = 1003701
/** A painting that can be collected. */
const PAINTING = 1000201
/** A lot at 6070 in steps of 50, without a deposit. */
const CENSER = 10182
const MINUTE = 60_000
const UNPAID = 101

const openTab = (app: App, name: string) =>
  app.screen().locator('.tab').getByText(name, { exact: true }).tap()
const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()

async function ordersOf(sandbox: Sandbox, mobile: string) {
  const { data } = await requestAs<{ data: Order[] }>(sandbox, mobile, 'order/list?showType=0&page=1&size=99')
  return data
}

/** Orders a panda with the coupon of 50 yuan. */
async function orderPanda(sandbox: Sandbox, mobile = SONG) {
  const number = 2
  const cartId = await requestAs<number>(sandbox, mobile, 'cart/fastadd', { productId: PANDA, number })
  const coupons = await requestAs<{ id: number; name: string }[]>(
    sandbox,
    mobile,
    `coupon/selectlist?cartId=${cartId}`,
  )
  const couponId = [coupons.find(({ name }) => name.startsWith('满 500'))!.id]
  const { checkedAddress } = await requestAs<{ checkedAddress: { id: number } }>(
    sandbox,
    mobile,
    `cart/checkout?cartId=${cartId}`,
  )
  const order = { cartId, couponId, addressId: checkedAddress.id }
  return (await requestAs<{ orderId: number }>(sandbox, mobile, 'order/submit', order)).orderId
}

test('an order is paid from the list, once, and moves on', { tag: '@phone' }, async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${list}?tab=1`)
  await card(app, '熊猫手办').getByText('立即付款').tap()
  await expectPath(app, detail)
  await expect(app.screen()).toContainText('￥1,307')
  await sandbox.control('disturb', { endpoint: 'order/prepay', delay: 300 })
  await sandbox.control('calls')
  const submit = app.screen().getByText('提交订单')
  await submit.dispatchEvent('click')
  await submit.dispatchEvent('click')
  await expect(cashier(app).locator('strong')).toHaveText('￥1307.00')
  // while the payment app comes up
  await submit.dispatchEvent('click')
  await waitForNetworkIdle(app.page)
  // before it is paid: afterwards the app may ask by the same call whether it is
  expect(await takeRequests(sandbox, 'order/prepay')).toHaveLength(1)
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  await expect(toast(app)).toBeHidden()

  await tap(app, '取货方式')
  await expectPath(app, list)
  await expect(card(app, '熊猫手办')).toContainText('待发货')
  await expect(card(app, '熊猫手办')).not.toContainText('立即付款')
})

test(
  'a won lot is paid with its coupon, and goes to the address on the page',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(`${list}?tab=1`)
    await app.page.evaluate(() => localStorage.setItem('auctionAddressId', '11'))
    await card(app, '拍卖商品').getByText('立即付款').tap()
    await expect(app.screen()).toContainText('您已中拍，请尽快付款')
    await expect(app.screen()).toContainText('剩47小时59分')

    await app.screen().getByText('松涛路').tap()
    await sandbox.control('disturb', { endpoint: 'order/detail', delay: 2500 })
    await app.screen().getByText('龙井路').tap()
    await expectPath(app, detail)
    // too early: the page doesn't know the new address yet
    await tap(app, '提交订单')
    await expect(app.screen()).toContainText('龙井路')

    await tap(app, '优惠券')
    await app.screen().getByText('满 500 减 50').tap()
    await expectPath(app, detail)
    await expect(app.screen().locator('.due')).toContainText('￥1,820')
    await tap(app, '支付宝')
    await tap(app, '提交订单')
    await expect(cashier(app).locator('strong')).toHaveText('￥1820.00')
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    const won = (await ordersOf(sandbox, LIN)).find(({ orderType }) => orderType === 1)!
    expect([won.status, won.moneyRecord, won.address]).toEqual([
      207,
      [{ money: 1820 }],
      expect.stringContaining('龙井路'),
    ])
  },
)

test('a coupon can turn a deposit into the whole price', async ({ app, sandbox }) => {
  await requestAs(sandbox, LIN, `auction/handsUp/${CENSER}/30020`, {})
  await sandbox.control('lot', { id: CENSER, endsIn: 0 })
  await app.signIn()
  await expect
    .poll(async () => (await ordersOf(sandbox, LIN))[0])
    .toMatchObject({ orderType: 1, actualPrice: 6004 })
  await app.open(`${list}?tab=1`)
  await card(app, '拍卖商品').getByText('立即付款').tap()
  await expect(app.screen()).toContainText('本次交易需线上支付定金：6,004')
  await tap(app, '优惠券')
  await app.screen().getByText('满 500 减 50').tap()
  await expect(app.screen().locator('.due')).toContainText('￥29,970')
  await expect(app.screen()).not.toContainText('定金')
  await tap(app, '提交订单')
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  await expect(app.screen()).not.toContainText('定金')
})

test('a cancelled order gives goods and coupon back', async ({ app, sandbox }) => {
  const has = async () => {
    const coupons = await requestAs<{ data: { name: string; number: number }[] }>(
      sandbox,
      SONG,
      'coupon/mylist?limit=99',
    )
    const goods = await requestAs<{ productList: { id: number; number: number }[] }>(
      sandbox,
      SONG,
      'goods/detail?id=10036',
    )
    return [
      coupons.data.find(({ name }) => name.startsWith('满 500'))!.number,
      goods.productList.find(({ id }) => id === PANDA)!.number,
    ]
  }
  const before = await has()
  await orderPanda(sandbox)
  expect(await has()).toEqual([before[0] - 1, before[1] - 2])

  await app.signIn(SONG)
  await app.open(`${list}?tab=1`)
  await card(app, '熊猫手办').getByText('取消订单').tap()
  await tap(app, '提交')
  await tap(app, '价格有点贵')
  await sandbox.control('disturb', { endpoint: 'order/cancel', errno: 700, errmsg: '订单正在处理' })
  await tap(app, '提交')
  await expect(toast(app).getByText('订单正在处理')).toBeVisible()
  expect(await has()).not.toEqual(before)
  await card(app, '熊猫手办').getByText('取消订单').tap()
  await tap(app, '提交')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  await expect(app.screen()).toContainText('你还没有购买订单')
  expect(await has()).toEqual(before)
  await openTab(app, '全部')
  await expect(card(app, '熊猫手办')).toContainText('已取消')
  await expect(card(app, '熊猫手办').getByRole('button', { name: '取消订单' })).toHaveCount(0)
})

test('a coupon that paid for several orders comes back with the last of them', async ({ sandbox }) => {
  const left = async () => {
    const { data } = await requestAs<{ data: { name: string; number: number }[] }>(
      sandbox,
      SONG,
      'coupon/mylist?limit=99',
    )
    return data.find(({ name }) => name.startsWith('满 500'))!.number
  }
  const before = await left()
  await requestAs(sandbox, SONG, 'cart/add', { productId: CUP, number: 1 })
  await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA, number: 1 })
  await requestAs(sandbox, SONG, 'order/submit', { cartId: 0, couponId: [201], addressId: 13 })
  const placed = (await ordersOf(sandbox, SONG)).filter(({ status }) => status === UNPAID)
  const counts: number[] = [await left()]
  for (const { id: orderId } of placed) {
    await requestAs(sandbox, SONG, 'order/cancel', { orderId, cancelReason: '其他' })
    counts.push(await left())
  }
  expect(counts).toEqual([before - 1, before - 1, before])
})

test('a won lot is let go only after a second question', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${list}?tab=1`)
  await card(app, '拍卖商品').getByText('取消订单').tap()
  await tap(app, '其他')
  await tap(app, '提交')
  await tap(app, '让我想想')
  await sandbox.control('calls')
  await card(app, '拍卖商品').getByText('取消订单').tap()
  await tap(app, '提交')
  await tap(app, '确认取消')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  expect(await takeRequests(sandbox, 'order/cancel')).toEqual([
    { orderId: expect.any(Number), cancelReason: '其他' },
  ])
})

test(
  'goods are collected, sent or kept as the buyer says, and received',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(`${list}?tab=2`)
    const bowl = card(app, '祭红釉碗')
    await bowl.getByText('提醒发货').tap()
    await expect(app.screen()).toContainText('已为您提醒商家发货!')
    await expect(app.screen()).not.toContainText('已为您提醒商家发货!')
    await bowl.getByText('取货方式').tap()
    await tap(app, '现场自提')
    await tap(app, '确定')
    await expect(toast(app).getByText('商品不支持自提')).toBeVisible()
    await tap(app, '邮寄发货')
    await tap(app, '确定')
    await expect(app.screen()).toContainText('您已选择邮寄发货')
    await expectPath(app, list)

    await bowl.getByText('取货方式').tap()
    await tap(app, '确定')
    await expect(app.screen()).toContainText('您已选择邮寄发货')
    await app.page.goBack()
    await bowl.getByText('取货方式').tap()
    // the page that was left doesn't close this one
    await app.page.waitForTimeout(3200)
    await expectPath(app, detail)
    await app.page.goBack()

    const { id } = (await ordersOf(sandbox, LIN)).find(
      ({ goodsList }) => goodsList[0].goodsName === '祭红釉碗',
    )!
    await sandbox.control('moveOrder', { orderId: id })
    await openTab(app, '待收货')
    await bowl.getByText('祭红釉碗').tap()
    await expect(app.screen()).toContainText('商品运输中')
    await tap(app, '确认收货')
    await tap(app, '确定')
    await expect(toast(app).getByText('确认收货成功！')).toBeVisible()
    await expectPath(app, `${list}\\?headSort=1&tab=3`)
    await openTab(app, '待评价')
  },
)

test('a won lot is paid from its notice, its balance included', async ({ app, sandbox }) => {
  await requestAs(sandbox, LIN, `auction/handsUp/${CENSER}/40020`, {})
  await sandbox.control('lot', { id: CENSER, endsIn: 0 })
  await app.signIn()
  await app.open('/navModule/pages/notice/systemNotice/systemNotice')
  await app.screen().getByText('恭喜您竞拍成功').first().tap()
  await expect(app.screen().locator('.notice')).toContainText('剩47小时59分')
  await expect(app.screen()).toContainText('本次交易需线上支付定金：8,004')
  await app.screen().locator('.goods .line').tap()
  await expectPath(app, '/pages/auction/auction')
  await app.page.goBack()
  await expectPath(app, detail)
  await expect(app.screen().locator('.waiting')).toHaveCount(0)
  await tap(app, '提交订单')
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')

  const [{ id }] = await ordersOf(sandbox, LIN)
  await app.open(`${detail}?id=${id}`)
  await expect(app.screen().locator('.notice')).toHaveText(/请尽快支付尾款.*71小时59分/)
  await expect(app.screen().locator('.due')).toContainText('已付：￥8,004')
  await expect(app.screen()).toContainText('本次交易尾款：32,016')
})

test('an order is received though the answer is lost, and one that changed elsewhere shows what it is', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(`${list}?tab=3`)
  await app.page.route('**/order/confirm', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await card(app, '寒林雪霁图').getByText('确认收货').tap()
  await tap(app, '提交')
  await expect(toast(app).getByText('确认收货成功！')).toBeVisible()

  await app.open(`${list}?tab=1`)
  const panda = card(app, '熊猫手办')
  await expect(panda).toBeVisible()
  const { id: orderId } = (await ordersOf(sandbox, LIN)).find(({ goodsList }) =>
    goodsList[0].goodsName.startsWith('熊猫手办'),
  )!
  await requestAs(sandbox, LIN, 'order/cancel', { orderId, cancelReason: '其他' })
  await panda.getByText('取消订单').tap()
  await tap(app, '其他')
  await tap(app, '提交')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  await expect(panda).toHaveCount(0)
  await app.open(`/pages/payResult/payResult?status=0&orderId=${orderId}`)
  await expect(app.screen()).toContainText('已取消，或没有提交成功')
  await expect(app.screen()).not.toContainText('重新支付')
})

test('only who has paid a deposit is asked for a balance, and nothing is called paid that has no state', async ({
  app,
  sandbox,
}) => {
  const { id } = (await ordersOf(sandbox, LIN)).find(
    ({ goodsList }) => goodsList[0].goodsName === '祭红釉碗',
  )!
  const now = { status: 201, orderPrice: 40_000, actualPrice: 32_000 }
  const told = {}
  await modifyResponse<{ orderInfo: object }>(app, '**/order/detail*', (order) => {
    Object.assign(order.orderInfo, now)
    Object.assign(order, told)
  })
  await app.signIn()
  // bought at the price for guests
  await app.open(`${detail}?id=${id}`)
  await expect(app.screen()).toContainText('您已付款，等待商家发货')
  await expect(app.screen()).not.toContainText('尾款')

  const nothing = { status: null, handleOption: null }
  Object.assign(now, nothing)
  Object.assign(told, { moneyRecord: null })
  await modifyResponse<{ data: object[] }>(app, '**/order/list*', ({ data }) =>
    data.forEach((order) => Object.assign(order, nothing)),
  )
  await app.open(`${detail}?id=${id}`)
  await expect(app.screen().locator('.due')).toContainText('应付')
  await app.open(list)
  await expect(card(app, '祭红釉碗')).toBeVisible()
})

test('money is asked back before the goods are sent, which then stay', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${list}?tab=2`)
  const bowl = card(app, '祭红釉碗')
  await bowl.getByText('申请售后').tap()
  await expect(app.screen()).toContainText('退款（无需退货）')
  await tap(app, '选择退款原因')
  await tap(app, '未按承诺时间发货')
  const paid = (await app.screen().locator('.total').textContent())!.replace(/[￥,]/g, '')
  await app.screen().locator('.field', { hasText: '退款金额' }).locator('input').fill(paid)
  await tap(app, '提交申请')
  await expectPath(app, '/ucenter/pages/ucenter/successful/successful')
  const bought = (await ordersOf(sandbox, LIN)).find(
    ({ goodsList }) => goodsList[0].goodsName === '祭红釉碗',
  )!
  await sandbox.control('moveOrder', { orderId: bought.id })
  await app.open(`${list}?tab=2`)
  await expect(bowl).toContainText('售后中')
  await expect(bowl.getByText('取货方式')).toHaveCount(0)
})

test('a chosen way to get the goods stays chosen', async ({ app, sandbox }) => {
  const cartId = await requestAs<number>(sandbox, SONG, 'cart/fastadd', { productId: PAINTING, number: 1 })
  const { orderId } = await requestAs<{ orderId: number }>(sandbox, SONG, 'order/submit', {
    cartId,
    addressId: 13,
  })
  const bill = { orderId, payType: 'APP' }
  const { prepayId } = await requestAs<{ prepayId: string }>(sandbox, SONG, 'order/prepay', bill)
  await fetch(`${sandbox.base}/cashier/${prepayId}/pay`, { method: 'POST' })

  await app.signIn(SONG)
  await app.open(`${list}?tab=2`)
  const order = app.screen().locator('.card').first()
  for (const [way, result, state] of [
    ['现场自提', '您已选择现场自提', '待自提'],
    ['平台托管', '将在平台托管', '已托管'],
  ]) {
    await order.getByText('取货方式').tap()
    await tap(app, way)
    await tap(app, '确定')
    await expect(app.screen()).toContainText(result)
    await app.page.goBack()
    await expect(order).toContainText(state)
    await order.getByText('取货方式').tap()
    await tap(app, '确定')
    await expect(app.screen()).toContainText(result)
    await app.page.goBack()
    await expect(order).toContainText(state)
  }
})

test('an order whose time runs out on the screen takes no money', async ({ app, sandbox }) => {
  const id = await orderPanda(sandbox)
  await app.signIn(SONG)
  await app.page.clock.install()
  await app.open(`${detail}?id=${id}&orderType=0`)
  await expect(app.screen()).toContainText(/付款截止：00小时29分\d\d秒/)
  await sandbox.control('moveClock', { ms: 30 * MINUTE })
  await app.page.clock.fastForward(30 * MINUTE)
  await expect(app.screen()).toContainText('付款截止：00小时00分00秒')
  await tap(app, '提交订单')
  await expect(app.screen()).toContainText('付款失败')
  await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
  expect((await ordersOf(sandbox, SONG))[0].orderStatusText).toBe('已取消')
})

test.describe('a payment that comes to nothing', () => {
  test('leaves the order unpaid, and the user can pay again', async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    const id = await orderPanda(sandbox)
    await app.signIn(SONG)
    await app.open(`${detail}?id=${id}&orderType=0`)
    await expect(app.screen().locator('.due')).toContainText('￥888')
    await sandbox.control('calls')
    await sandbox.control('disturb', { endpoint: 'order/prepay', drop: true, times: 99 })
    await tap(app, '提交订单')
    await expect.poll(() => takeRequests(sandbox, 'order/prepay')).not.toEqual([])
    // the browser itself sends a call again when a connection closes that was open before
    await expect(toast(app)).toBeHidden()
    await sandbox.control('calm')
    await tap(app, '提交订单')
    await cashier(app).getByText('取消').tap()
    await expect(app.screen()).toContainText('付款失败')
    await tap(app, '查看订单')
    await expect(card(app, '熊猫手办')).toContainText('待付款')
  })

  test('is not taken up again on another page', async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(`${list}?tab=1`)
    await card(app, '熊猫手办').getByText('立即付款').tap()
    await sandbox.control('disturb', { endpoint: 'order/prepay', delay: 800 })
    await tap(app, '提交订单')
    await app.page.goBack()
    await expectPath(app, list)
    await app.page.waitForTimeout(1200)
    await expect(app.page.locator('iframe[title=cashier]')).toHaveCount(0)
    await expect(toast(app)).toBeHidden()
    await expect(card(app, '熊猫手办')).toContainText('待付款')
  })
})

test('a list that could not be loaded is asked for again, and an old answer does not fill the next tab', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await sandbox.control('disturb', { endpoint: 'order/list', errno: 500 })
  await app.open(list)
  await expect(app.screen()).not.toContainText('你还没有购买订单')
  await app.screen().getByText('重新加载').tap()
  await expect(card(app, '熊猫手办')).toBeVisible()

  await sandbox.control('disturb', { endpoint: 'order/list', delay: 600 })
  await openTab(app, '待付款')
  await openTab(app, '待收货')
  await expect(card(app, '寒林雪霁图')).toBeVisible()
  await app.page.waitForTimeout(800)
  await expect(card(app, '熊猫手办')).toHaveCount(0)
})

test('digital purchases are paid and looked at in a list of their own', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${list}?headSort=2`)
  const lotus = card(app, '荷净纳凉时')
  await expect(lotus).toContainText(/截止：\d\d分\d\d秒/)
  await sandbox.control('disturb', { endpoint: 'order/prepay', errno: 700 })
  await lotus.getByText('立即付款').tap()
  await expect(app.screen()).toContainText('付款失败')
  await tap(app, '知道了')
  await lotus.getByText('立即付款').tap()
  await cashier(app).getByText('确认支付').tap()
  await expect(lotus).toHaveCount(0)

  await app.open(`${list}?headSort=2`)
  await openTab(app, 'NFT作品')
  await expect(lotus).toContainText('藏品观赏')
  await openTab(app, '数字藏卡')
  await expect(app.screen().locator('.card')).toHaveCount(11)
  await openTab(app, '系列NFT作品')
  await app.screen().getByText('作品欣赏').last().tap()
  await expect(app.screen()).toContainText('该系列NFT作品已出售/转赠')
})
