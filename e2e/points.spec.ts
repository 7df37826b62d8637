import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import { cashier, dialog, expectPath, modifyResponse, requestAs, takeRequests, tap, toast } from './steps'

interface Balance {
  activePoints: number
  lockedPoints: number
}
interface Move {
  operateType: number
  points: number
}
interface Order {
  id: number
  orderType: number
  status: number
  goods: { number: number }[]
}

const goodsPage = '/pointsRedemption/pages/points/points'
const checkout = '/pointsRedemption/pages/pointsCheckout/pointsCheckout'
const history = '/ucenter/pages/ucenter/pointsDetail/pointsDetail'

/** 1790 points each. */
const CAT = 10231
/** 26,800 points and 99 yuan; there is only one. */
const SCROLL = 10005
/** 6580 yuan. */
const PAINTING = 1000201

const EXCHANGED = 6
const RETURNED = 8

const balance = async (sandbox: Sandbox) =>
  (await requestAs<Balance[]>(sandbox, LIN, 'userCredit/getUserCredit?type=0'))[0]

/** What was moved since the start. */
async function moves(sandbox: Sandbox, kind: number) {
  const path = 'userCredit/getPointsItem?page=1&pageSize=30&brandId=0'
  const { pointsItems } = await requestAs<{ pointsItems: Move[] }>(sandbox, LIN, path)
  return pointsItems.filter(({ operateType }) => operateType === kind).map(({ points }) => points)
}

const exchanges = async (sandbox: Sandbox) =>
  (await sandbox.control<Order[]>('orders')).filter(({ orderType }) => orderType === 3)

async function openCheckout(app: App, goodsId: number, number = 1) {
  await app.signIn()
  await app.open(`${checkout}?goodsid=${goodsId}&number=${number}&productId=${goodsId}01`)
  await tap(app, '请选择收货地址')
  await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
  await expectPath(app, checkout)
  await expect(app.screen()).toContainText('龙井路')
}

test('a treat from the mall is paid in points, once, and every page knows @phone', async ({
  app,
  sandbox,
}) => {
  const start = (await balance(sandbox)).activePoints
  await app.signIn()
  await app.open('/pointsRedemption/pages/pointsMall/pointsMall')
  await tap(app, '甜白釉碗')
  await expectPath(app, goodsPage)
  await tap(app, '立即兑换')
  await app.screen().getByRole('button', { name: '+' }).tap()
  await tap(app, '确定')
  await expectPath(app, checkout)
  await expect(app.screen()).toContainText('10,380')

  await tap(app, '去兑换')
  await expect(toast(app)).toContainText('请选择收货地址')
  await tap(app, '请选择收货地址')
  await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
  await sandbox.control('disturb', { endpoint: 'points/exchange', delay: 800 })
  const button = app.screen().locator('.submit')
  await button.dispatchEvent('click')
  await button.dispatchEvent('click')
  await expect(app.screen()).toContainText('付款成功')
  expect(await takeRequests(sandbox, 'points/exchange')).toHaveLength(1)
  expect(await exchanges(sandbox)).toMatchObject([{ status: 207, goods: [{ number: 2 }] }])

  await app.open('/ucenter/pages/ucenter/points/points')
  await expect(app.screen()).toContainText((start - 10_380).toLocaleString('en-US'))
  await tap(app, '查看明细 >')
  await expectPath(app, history)
  await expect(app.screen().locator('.row').first()).toContainText('积分兑换')
  await expect(app.screen().locator('.row').first()).toContainText('-10,380')
})

test('an exchange whose money is not paid gives points and goods back, once', async ({ app, sandbox }) => {
  const start = (await balance(sandbox)).activePoints
  await app.open(`${goodsPage}?id=${SCROLL}`)
  await expect(app.screen().locator('.price').first()).toHaveText(/26,800积分\+ ￥99/)
  await openCheckout(app, SCROLL)
  await expect(app.screen()).toContainText('+ ￥99')
  await tap(app, '去兑换')
  await expect(cashier(app).locator('strong')).toHaveText('￥99.00')
  expect((await balance(sandbox)).activePoints).toBe(start - 26_800)
  await cashier(app).getByText('取消').tap()
  await expect(app.screen()).toContainText('付款失败')
  await sandbox.control('moveClock', { ms: 31 * 60_000 })
  expect((await balance(sandbox)).activePoints).toBe(start)
  expect(await moves(sandbox, RETURNED)).toEqual([26_800])

  await app.open(`${goodsPage}?id=${SCROLL}`)
  await tap(app, '立即兑换')
  await expect(app.screen()).toContainText('库存 1 件')
})

test('what was paid in points and money comes back in both', async ({ app, sandbox }) => {
  const start = (await balance(sandbox)).activePoints
  await openCheckout(app, SCROLL)
  await tap(app, '去兑换')
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  const [{ id: orderId }] = await exchanges(sandbox)

  await app.open(`/ucenter/pages/ucenter/returnRefund/returnRefund?id=${orderId}`)
  await expect(app.screen().locator('.total')).toHaveText(/26,800积分\+ ￥99/)
  await tap(app, '选择退款原因')
  await tap(app, '缺货')
  await app.screen().locator('.field', { hasText: '退款金额' }).locator('input').fill('99')
  await tap(app, '提交申请')
  await expectPath(app, '/ucenter/pages/ucenter/successful/successful')
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('26,800积分 + ￥99')

  const { id } = await requestAs<{ id: number }>(sandbox, LIN, `order/refundDetail/${orderId}`)
  await sandbox.control('answerRefund', { orderId, status: 101 })
  await requestAs(sandbox, LIN, 'order/writeRefundShip', { id, phone: LIN, message: '请退款', picUrls: [] })
  await sandbox.control('answerRefund', { orderId, status: 900 })
  expect(await moves(sandbox, RETURNED)).toEqual([26_800])
  expect((await balance(sandbox)).activePoints).toBe(start)

  // nothing is on its way any more
  await app.open(`/ucenter/pages/ucenter/orderDetail/orderDetail?id=${orderId}`)
  await tap(app, '售后进度')
  await expect(app.screen()).toContainText('退款成功')
})

for (const [name, damage] of [
  ['is lost', { lose: true, times: 9 }],
  ['comes late', { delay: 8000 }],
] as const)
  test(`an exchange whose answer ${name} is found, and not made again`, async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    await openCheckout(app, CAT)
    await sandbox.control('disturb', { endpoint: 'points/exchange', ...damage })
    await tap(app, '去兑换')
    await expect(app.screen()).toContainText('付款成功', { timeout: 15_000 })
    expect(await moves(sandbox, EXCHANGED)).toEqual([1790, 17_800])
    expect(await exchanges(sandbox)).toHaveLength(1)
  })

test('who leaves before the answer is told, and pays no second time', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${goodsPage}?id=${CAT}`)
  await tap(app, '立即兑换')
  await tap(app, '确定')
  await tap(app, '请选择收货地址')
  await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
  await expectPath(app, checkout)
  await sandbox.control('disturb', { endpoint: 'points/exchange', delay: 7000 })
  await tap(app, '去兑换')
  await expect(toast(app)).toContainText('正在继续等待')
  await app.page.goBack()
  await expect(dialog(app)).toContainText('兑换成功', { timeout: 15_000 })
  expect(await exchanges(sandbox)).toHaveLength(1)
})

test('the points mall shows no empty tab, and nobody the points of who was signed in', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await modifyResponse<{ channels: { name: string; child: object[] }[] }>(
    app,
    '**/catalog/channel*',
    ({ channels }) =>
      channels.find(({ name }) => name === '积分兑换')!.child.push({ id: 1, name: '拍卖积分' }),
  )
  await app.open('/pointsRedemption/pages/pointsMall/pointsMall')
  await tap(app, '拍卖积分')
  await expect(app.screen()).toContainText('敬请期待')
  await tap(app, '平台积分')
  const own = app.screen().locator('.tile.own')
  await expect(own).toContainText(/\d/)
  await sandbox.control('expire', { mobile: LIN })
  await own.tap()
  await expect(app.screen()).toContainText('登录后即可查看')
  await app.page.goBack()
  await expect(own).toHaveText('积分')
})

test('a guest by a shared link or a code sees the goods without signing in', async ({ app }) => {
  const invitation = app.screen().getByText('去登录')
  await app.open(`${goodsPage}?id=${CAT}&recommand=recommend&recommandId=1`)
  await invitation.tap()
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await tap(app, '立即兑换')
  await expect(app.screen()).toContainText('购买数量')

  await app.page.goto('about:blank')
  await app.open(`${goodsPage}?scene=${CAT}-1`)
  await expect(app.screen()).toContainText('1,790')
  await expect(invitation).toBeHidden()
})

test('nothing is exchanged without a price, at another one, or for more than there is', async ({
  app,
  sandbox,
}) => {
  const start = (await balance(sandbox)).activePoints
  await sandbox.control('disturb', { endpoint: 'points/money', errno: 740, errmsg: '该商品已不能兑换' })
  await app.signIn()
  await app.open(`${checkout}?goodsid=${CAT}&number=1&productId=${CAT}01`)
  await expect(app.screen()).toContainText('该商品已不能兑换')
  await expect(app.screen()).not.toContainText('去兑换')
  await tap(app, '重新加载')
  await expect(app.screen()).toContainText('1,790')

  const wish = { goodsId: SCROLL, productId: SCROLL * 100 + 1, addressId: 11, points: 26_800, money: 99 }
  await requestAs(sandbox, LIN, 'points/exchange', { ...wish, number: 1, points: 1 })
  await requestAs(sandbox, LIN, 'points/exchange', { ...wish, number: 2, money: 198 })
  await requestAs(sandbox, LIN, 'points/exchange', { ...wish, number: -1, money: -99 })
  expect(await exchanges(sandbox)).toEqual([])
  expect((await balance(sandbox)).activePoints).toBe(start)

  await requestAs(sandbox, LIN, 'points/exchange', { ...wish, number: 1 })
  await openCheckout(app, CAT, 7)
  await tap(app, '去兑换')
  await expect(toast(app)).toContainText('可用积分不足')
  expect((await balance(sandbox)).activePoints).toBe(start - 26_800)
})

test('an order earns points when its goods are there, and a refund settles both ways', async ({
  sandbox,
}) => {
  const before = await balance(sandbox)
  const { prepayId, orderId } = await buy(sandbox)
  await fetch(`${sandbox.base}/cashier/${prepayId}/pay`, { method: 'POST' })
  expect(await balance(sandbox)).toEqual({ ...before, lockedPoints: before.lockedPoints + 6580 })
  for (let step = 0; step < 2; step++) await sandbox.control('moveOrder', { orderId })
  expect(await balance(sandbox)).toEqual({ ...before, activePoints: before.activePoints + 6580 })
  await refund(sandbox, orderId, 6580)
  expect(await balance(sandbox)).toEqual(before)

  const wish = { goodsId: CAT, productId: CAT * 100 + 1, addressId: 11, points: 1790, money: 0, number: 2 }
  const exchange = await requestAs<number>(sandbox, LIN, 'points/exchange', wish)
  for (let step = 0; step < 2; step++) await sandbox.control('moveOrder', { orderId: exchange })
  expect((await balance(sandbox)).activePoints).toBe(before.activePoints - 3580)
  await refund(sandbox, exchange, 0)
  expect(await balance(sandbox)).toEqual(before)
  expect(await moves(sandbox, RETURNED)).toEqual([3580])
})

async function buy(sandbox: Sandbox) {
  const cartId = await requestAs<number>(sandbox, LIN, 'cart/fastadd', { productId: PAINTING, number: 1 })
  const order = { cartId, addressId: 11, couponId: [] }
  const { orderId } = await requestAs<{ orderId: number }>(sandbox, LIN, 'order/submit', order)
  const pay = { orderId, payType: 'APP' }
  const { prepayId } = await requestAs<{ prepayId: string }>(sandbox, LIN, 'order/prepay', pay)
  return { prepayId, orderId }
}

async function refund(sandbox: Sandbox, orderId: number, refundMoney: number) {
  const wish = { orderId, refundType: 1, refundReason: '7天无理由退货', refundMoney, picUrls: [] }
  await requestAs(sandbox, LIN, 'order/refund', wish)
  await sandbox.control('answerRefund', { orderId, status: 101 })
  const { id } = await requestAs<{ id: number }>(sandbox, LIN, `order/refundDetail/${orderId}`)
  await requestAs(sandbox, LIN, 'order/writeRefundShip', { id, shipChannel: 'SF', shipSn: '1', picUrls: [] })
  await sandbox.control('answerRefund', { orderId, status: 900 })
}
