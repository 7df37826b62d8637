import { mkdirSync } from 'node:fs'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { paymentPage, expectPath, requestAs, tap, toast } from './steps'

/** If the environment variable PICTURES names a folder, this test saves screenshots for the documentation there. */
const screenshotFolder = process.env.PICTURES
if (screenshotFolder) mkdirSync(screenshotFolder, { recursive: true })

const orderListPage = '/culCreation/pages/allOrder/allOrder'
/** A painting for 7,980 yuan. */
const PAINTING_NAME = '荷净纳凉时'
/** A lot with a current bid of 6,070 yuan, an increment of 50 yuan and no deposit. */
const CENSER_LOT_ID = 10182

async function takeScreenshot(app: App, name: string) {
  if (!screenshotFolder) return
  await app.page.waitForTimeout(2000)
  await app.page.screenshot({ path: `${screenshotFolder}/${name}.jpg`, type: 'jpeg', quality: 80 })
}

/** Restarts the app at a path, because uni-app reuses an open page if only its query changes. */
async function restartAppAt(app: App, path: string) {
  await app.page.goto('about:blank')
  await app.open(path)
}

const firstCard = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()

const fetchOrders = async (sandbox: Sandbox) =>
  (await requestAs(sandbox, LIN, 'order/list?showType=0&page=1&size=99')).data

/** Counts the coupons that reduce a price of 500 yuan or more by 50 yuan (满 500 减 50). */
const countFiftyYuanCoupons = async (sandbox: Sandbox) => {
  const { data } = await requestAs(sandbox, LIN, 'coupon/mylist?limit=99')
  return data.filter(({ name }) => name!.startsWith('满 500')).reduce((sum, { number }) => sum + number!, 0)
}

/** Submits the order once its price is final. Before that, the button does not react. */
async function submitOrder(app: App) {
  await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
  await tap(app, '结算')
}

test('lets a user buy a painting, win a lot and cancel an order in one session', async ({ app, sandbox }) => {
  test.setTimeout(90_000)
  await app.signIn()

  // buy a painting with a coupon
  await app.open('/pages/first/first')
  await app.screen().locator('.promotion').nth(1).waitFor()
  await takeScreenshot(app, 'home')
  await app.screen().locator('uni-swiper-item').nth(3).dispatchEvent('click')
  await expectPath(app, '/pages/category/category')
  await app.screen().locator('.strip').getByText('文人书房').tap()
  await takeScreenshot(app, 'category')
  await firstCard(app, PAINTING_NAME).tap()
  await expectPath(app, '/pages/goods/goods')
  await takeScreenshot(app, 'product')
  const initialCouponCount = await countFiftyYuanCoupons(sandbox)
  await tap(app, '立即购买')
  await tap(app, '确定')
  await expectPath(app, '/pages/checkout/checkout')
  await tap(app, '优惠券')
  await app.screen().getByText('满 500 减 50').tap()
  await expectPath(app, '/pages/checkout/checkout')
  expect(await countFiftyYuanCoupons(sandbox)).toBe(initialCouponCount)
  await takeScreenshot(app, 'checkout')
  const displayedPrice = (await app.screen().locator('.bar .price').textContent())!.replace(/[^\d.]/g, '')
  await submitOrder(app)
  await expect(paymentPage(app).locator('strong')).toHaveText(`￥${Number(displayedPrice).toFixed(2)}`)
  await takeScreenshot(app, 'cashier')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  expect(await countFiftyYuanCoupons(sandbox)).toBe(initialCouponCount - 1)

  // choose delivery for the painting, and confirm its receipt
  await tap(app, '取货方式')
  await expectPath(app, orderListPage)
  await takeScreenshot(app, 'orders')
  await firstCard(app, PAINTING_NAME).getByText('取货方式').tap()
  await tap(app, '邮寄发货')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('您已选择邮寄发货')
  const { id: paintingOrderId } = (await fetchOrders(sandbox)).find(
    ({ goodsList }) => goodsList[0].goodsName === PAINTING_NAME,
  )!
  await sandbox.control('advanceOrder', { orderId: paintingOrderId })
  await restartAppAt(app, `${orderListPage}?tab=3`)
  await firstCard(app, PAINTING_NAME).getByText(PAINTING_NAME).tap()
  await expect(app.screen()).toContainText('商品运输中')
  await takeScreenshot(app, 'order')
  await tap(app, '确认收货')
  await tap(app, '确定')
  await expect(toast(app).getByText('确认收货成功！')).toBeVisible()

  // win a lot against another bidder, and pay for it
  await requestAs(sandbox, SONG, `auction/handsUp/${CENSER_LOT_ID}/6120`, {})
  await restartAppAt(app, `/pages/auction/auction?id=${CENSER_LOT_ID}`)
  await app.screen().locator('.main .button').tap()
  await expect(app.screen().locator('.stepper .amount')).toHaveText('￥6,170')
  await app.page.waitForTimeout(600)
  await app.screen().locator('.sheet .confirm').tap()
  await expect(app.screen().locator('.sale .standing')).toHaveText('您已领先')
  await expect(app.screen().locator('.card', { hasText: '知道了' })).toBeHidden()
  await takeScreenshot(app, 'auction')
  await sandbox.control('updateLot', { id: CENSER_LOT_ID, endsIn: 0 })
  await expect.poll(async () => (await fetchOrders(sandbox))[0].actualPrice).toBe(6170)
  await restartAppAt(app, `${orderListPage}?tab=1`)
  await firstCard(app, '6,170').getByText('立即付款').tap()
  await expect(app.screen()).toContainText('您已中拍，请尽快付款')
  await takeScreenshot(app, 'won')
  await tap(app, '提交订单')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  // the page of the lot promises buyers a free digital edition
  expect(await requestAs(sandbox, LIN, 'goods/getMyCollection')).toContainEqual(
    expect.objectContaining({ goodsId: CENSER_LOT_ID }),
  )

  // cancel an unpaid order, which returns its coupon
  await restartAppAt(app, '/culCreation/pages/goodsDetail/goodsDetail?id=10036')
  await tap(app, '立即购买')
  await app.screen().getByRole('button', { name: '+' }).tap()
  await tap(app, '确定')
  await expectPath(app, '/pages/checkout/checkout')
  const couponCountBeforeCancelling = await countFiftyYuanCoupons(sandbox)
  await tap(app, '优惠券')
  await app.screen().getByText('满 500 减 50').tap()
  await submitOrder(app)
  await paymentPage(app).getByText('取消').tap()
  await expect(app.screen()).toContainText('付款失败')
  expect(await countFiftyYuanCoupons(sandbox)).toBe(couponCountBeforeCancelling - 1)
  await restartAppAt(app, `${orderListPage}?tab=1`)
  await firstCard(app, '熊猫手办').getByText('取消订单').tap()
  await tap(app, '价格有点贵')
  await tap(app, '提交')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  expect(await countFiftyYuanCoupons(sandbox)).toBe(couponCountBeforeCancelling)
  await restartAppAt(app, '/pages/center/center')
  await takeScreenshot(app, 'centre')
})
