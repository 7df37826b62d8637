import { mkdirSync } from 'node:fs'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { cashier, expectPath, requestAs, tap, toast } from './steps'

/** The folder for pictures of the road, when it is walked for them. */
const folder = process.env.PICTURES
if (folder) mkdirSync(folder, { recursive: true })

const list = '/culCreation/pages/allOrder/allOrder'
/** 7980 yuan. */
const PAINTING = '荷净纳凉时'
/** A lot at 6070 in steps of 50, without a deposit. */
const CENSER = 10182

async function picture(app: App, name: string) {
  if (!folder) return
  await app.page.waitForTimeout(2000)
  await app.page.screenshot({ path: `${folder}/${name}.jpg`, type: 'jpeg', quality: 80 })
}

/** Another visit: the container keeps a page that is opened again with another query. */
async function comeBack(app: App, path: string) {
  await app.page.goto('about:blank')
  await app.open(path)
}

const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()

interface Order {
  id: number
  actualPrice: number
  goodsList: { goodsName: string }[]
}
const ordersOf = async (sandbox: Sandbox) =>
  (await requestAs<{ data: Order[] }>(sandbox, LIN, 'order/list?showType=0&page=1&size=99')).data

const couponCount = async (sandbox: Sandbox) => {
  const { data } = await requestAs<{ data: { name: string; number: number }[] }>(
    sandbox,
    LIN,
    'coupon/mylist?limit=99',
  )
  return data.filter(({ name }) => name.startsWith('满 500')).reduce((sum, { number }) => sum + number, 0)
}

/** The button waits as long as the price may change. */
async function settle(app: App) {
  await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
  await tap(app, '结算')
}

test('a collector finds, buys and receives a piece, wins a lot, and gets a coupon back', async ({
  app,
  sandbox,
}) => {
  test.setTimeout(90_000)
  await app.signIn()

  // a piece, with a coupon
  await app.open('/pages/first/first')
  await app.screen().locator('.promotion').nth(1).waitFor()
  await picture(app, 'home')
  await app.screen().locator('uni-swiper-item').nth(3).dispatchEvent('click')
  await expectPath(app, '/pages/category/category')
  await app.screen().locator('.strip').getByText('文人书房').tap()
  await picture(app, 'category')
  await card(app, PAINTING).tap()
  await expectPath(app, '/pages/goods/goods')
  await picture(app, 'piece')
  const coupons = await couponCount(sandbox)
  await tap(app, '立即购买')
  await tap(app, '确定')
  await expectPath(app, '/pages/checkout/checkout')
  await tap(app, '优惠券')
  await app.screen().getByText('满 500 减 50').tap()
  await expectPath(app, '/pages/checkout/checkout')
  expect(await couponCount(sandbox)).toBe(coupons)
  await picture(app, 'checkout')
  const price = (await app.screen().locator('.bar .price').textContent())!.replace(/[^\d.]/g, '')
  await settle(app)
  await expect(cashier(app).locator('strong')).toHaveText(`￥${Number(price).toFixed(2)}`)
  await picture(app, 'cashier')
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')
  expect(await couponCount(sandbox)).toBe(coupons - 1)

  // seen, sent and received
  await tap(app, '取货方式')
  await expectPath(app, list)
  await picture(app, 'orders')
  await card(app, PAINTING).getByText('取货方式').tap()
  await tap(app, '邮寄发货')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('您已选择邮寄发货')
  const { id } = (await ordersOf(sandbox)).find(({ goodsList }) => goodsList[0].goodsName === PAINTING)!
  await sandbox.control('moveOrder', { orderId: id })
  await comeBack(app, `${list}?tab=3`)
  await card(app, PAINTING).getByText(PAINTING).tap()
  await expect(app.screen()).toContainText('商品运输中')
  await picture(app, 'order')
  await tap(app, '确认收货')
  await tap(app, '确定')
  await expect(toast(app).getByText('确认收货成功！')).toBeVisible()

  // a lot, against somebody else
  await requestAs(sandbox, SONG, `auction/handsUp/${CENSER}/6120`, {})
  await comeBack(app, `/pages/auction/auction?id=${CENSER}`)
  await app.screen().locator('.main .button').tap()
  await expect(app.screen().locator('.stepper .amount')).toHaveText('￥6,170')
  await app.page.waitForTimeout(600)
  await app.screen().locator('.sheet .confirm').tap()
  await expect(app.screen().locator('.sale .standing')).toHaveText('您已领先')
  await expect(app.screen().locator('.card', { hasText: '知道了' })).toBeHidden()
  await picture(app, 'auction')
  await sandbox.control('lot', { id: CENSER, endsIn: 0 })
  await expect.poll(async () => (await ordersOf(sandbox))[0].actualPrice).toBe(6170)
  await comeBack(app, `${list}?tab=1`)
  await card(app, '6,170').getByText('立即付款').tap()
  await expect(app.screen()).toContainText('您已中拍，请尽快付款')
  await picture(app, 'won')
  await tap(app, '提交订单')
  await cashier(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('付款成功')

  // an order given up
  await comeBack(app, '/culCreation/pages/goodsDetail/goodsDetail?id=10036')
  await tap(app, '立即购买')
  await app.screen().getByRole('button', { name: '+' }).tap()
  await tap(app, '确定')
  await expectPath(app, '/pages/checkout/checkout')
  const left = await couponCount(sandbox)
  await tap(app, '优惠券')
  await app.screen().getByText('满 500 减 50').tap()
  await settle(app)
  await cashier(app).getByText('取消').tap()
  await expect(app.screen()).toContainText('付款失败')
  expect(await couponCount(sandbox)).toBe(left - 1)
  await comeBack(app, `${list}?tab=1`)
  await card(app, '熊猫手办').getByText('取消订单').tap()
  await tap(app, '价格有点贵')
  await tap(app, '提交')
  await expect(toast(app).getByText('取消订单成功')).toBeVisible()
  expect(await couponCount(sandbox)).toBe(left)
  await comeBack(app, '/pages/center/center')
  await picture(app, 'centre')
})
