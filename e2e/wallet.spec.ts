import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { cashier, dialog, expectPath, requestAs, signInByPassword, toast } from './steps'

const folder = '/ucenter/pages/ucenter'
const addresses = `${folder}/address/address`
const coupons = `${folder}/couponList/couponList`
const forSale = `${coupons}?status=2`

/** A toy of 469 yuan. */
const PANDA = 1003601

const tap = (app: App, text: string) => app.screen().getByText(text, { exact: true }).first().tap()
const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text })
const field = (app: App, place: number) => app.screen().locator('input').nth(place)
const stored = (app: App, key: string) => app.page.evaluate((name) => localStorage.getItem(name), key)

interface Address {
  id: number
  name: string
  isDefault: number
  detailedAddress: string
}
const savedAddresses = (sandbox: Sandbox, mobile = LIN) =>
  requestAs<Address[]>(sandbox, mobile, 'address/list')

/** The newest order that is not of a won lot. */
async function goodsOrder(sandbox: Sandbox) {
  const orders = await sandbox.control<{ orderType: number; address: Address }[]>('orders')
  return orders.find(({ orderType }) => orderType === 0)!
}

async function fillAddress(app: App, name: string, mobile: string, street: string) {
  await field(app, 0).fill(name)
  await field(app, 1).fill(mobile)
  await tap(app, '所在地区')
  for (const region of ['江苏省', '苏州市', '姑苏区', '确定']) await tap(app, region)
  await field(app, 2).fill(street)
}

test.describe('the address book', () => {
  test('takes a new address as the default one, changes it and drops it', async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(addresses)
    await tap(app, '新建地址')
    await fillAddress(app, '沈砚秋先生收于二楼', '13900000015', ' 藕花巷 17 号 ')
    await expect(app.screen()).toContainText('收货人长度需在2-8个汉字或字符之间')
    await tap(app, '保存')
    await expectPath(app, `${folder}/addressAdd/addressAdd`)
    await field(app, 0).fill('沈砚秋')
    await app.screen().locator('uni-switch').tap()
    await sandbox.control('disturb', { endpoint: 'address/save', delay: 300 })
    await tap(app, '保存')
    await tap(app, '保存')

    await expectPath(app, addresses)
    await expect(app.screen().locator('.card')).toHaveCount(4)
    const first = app.screen().locator('.card').first()
    await expect(first).toContainText('默认江苏省苏州市姑苏区藕花巷 17 号')
    expect((await savedAddresses(sandbox)).filter(({ isDefault }) => isDefault)).toHaveLength(1)

    // a tap on the card edits, too: nobody waits for an address
    await first.tap()
    await expect(field(app, 0)).toHaveValue('沈砚秋')
    await tap(app, '所在地区')
    await expect(app.screen().locator('.selected')).toHaveText('姑苏区')
    await tap(app, '确定')
    await field(app, 2).fill('藕花巷 18 号')
    await tap(app, '保存')
    await expect(first).toContainText('姑苏区藕花巷 18 号')
    expect(await stored(app, 'addressId')).not.toBeNull()

    await first.getByText('删除').tap()
    await dialog(app).getByText('取消').tap()
    await expect(app.screen().locator('.card')).toHaveCount(4)
    await first.getByText('删除').tap()
    await dialog(app).getByText('确定', { exact: true }).tap()
    await expect(app.screen().locator('.card')).toHaveCount(3)
    expect(await stored(app, 'addressId')).toBeNull()
  })

  test('an address that could not be loaded is changed, not doubled', async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(addresses)
    await sandbox.control('disturb', { endpoint: 'address/detail', errno: 700 })
    await card(app, '龙井路').getByText('编辑').tap()
    await fillAddress(app, '林听松', LIN, '平江路 3 号')
    await tap(app, '保存')
    await expect(card(app, '平江路 3 号')).toBeVisible()
    expect((await savedAddresses(sandbox)).map(({ id }) => id)).toEqual([11, 12, 15])
  })

  test('an order goes to the address that was just added for it', async ({ app, sandbox }) => {
    await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA, number: 1 })
    await app.signIn(SONG)
    await app.open('/pages/checkout/checkout')
    await tap(app, '默认')
    // a mistake in another address is mended, and the order stays where it goes
    await card(app, '满觉陇路').getByText('编辑').tap()
    await expect(field(app, 0)).not.toHaveValue('')
    await tap(app, '保存')
    await expectPath(app, '/pages/checkout/checkout')
    await tap(app, '默认')
    await tap(app, '新建地址')
    await fillAddress(app, '宋青瓦', SONG, '藕花巷 17 号')
    await tap(app, '保存')
    await expectPath(app, '/pages/checkout/checkout')
    await expect(app.screen()).toContainText('江苏省苏州市姑苏区藕花巷 17 号')
    await tap(app, '结算')
    await cashier(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    expect((await goodsOrder(sandbox)).address.detailedAddress).toContain('藕花巷')
  })
})

test('an address that is saved late closes no page but its own', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open('/pages/checkout/checkout')
  await tap(app, '默认')
  await card(app, '龙井路').getByText('编辑').tap()
  await expect(field(app, 0)).toHaveValue('林听松')
  await sandbox.control('disturb', { endpoint: 'address/save', delay: 2500 })
  const saved = app.page.waitForResponse(/address\/save/)
  await tap(app, '保存')
  for (const page of [addresses, '/pages/checkout/checkout']) {
    await app.page.goBack()
    await expectPath(app, page)
  }
  await saved
  await app.page.waitForTimeout(500)
  await expectPath(app, '/pages/checkout/checkout')
})

test('an order that is being paid takes the tapped address', async ({ app, sandbox }) => {
  const order = `${folder}/orderDetail/orderDetail`
  const cartId = await requestAs(sandbox, LIN, 'cart/fastadd', { productId: PANDA, number: 1 })
  const { orderId } = await requestAs<{ orderId: number }>(sandbox, LIN, 'order/submit', {
    cartId,
    addressId: 11,
  })
  await app.signIn()
  await app.open(`${order}?id=${orderId}`)
  await app.screen().getByText('林听松').tap()
  await expectPath(app, addresses)
  await card(app, '龙井路').tap()
  await expectPath(app, order)
  expect((await goodsOrder(sandbox)).address.id).toBe(12)
})

test.describe('coupons', () => {
  test('are bought once, however often the button is tapped, and owned when paid', async ({
    app,
    sandbox,
  }) => {
    const bought = () => sandbox.control<{ number: number; payTime?: number }[]>('couponPurchases')
    const pay = () => app.screen().getByText('立即支付').tap()
    await app.signIn()
    await app.open(coupons)
    await tap(app, '购买优惠券')
    await expectPath(app, coupons)
    await card(app, '文创八五折券').getByText('立即购买').tap()
    await app.screen().getByRole('button', { name: '−' }).tap()
    await field(app, 0).fill('2')
    await app.screen().getByRole('button', { name: '+' }).tap()
    await expect(app.screen()).toContainText('￥59.70')

    await sandbox.control('disturb', { endpoint: 'coupon/buy', delay: 1500 })
    await pay()
    await pay()
    await app.screen().getByRole('button', { name: '+' }).tap()
    await expect(cashier(app).locator('strong')).toHaveText('￥59.70')
    await expect(app.screen()).toContainText('￥59.70')
    await cashier(app).getByText('取消').tap()
    await expect(toast(app)).toContainText('支付失败')
    expect((await bought()).map(({ number, payTime }) => [number, payTime])).toEqual([[3, undefined]])
    expect(await requestAs(sandbox, LIN, 'coupon/buyList')).toEqual([])

    await sandbox.control('disturb', { endpoint: 'order/prepay', status: 500, times: 99 })
    app.allowErrors(/500/)
    await pay()
    // nobody can say whether what was cancelled has been paid after all
    await dialog(app).getByText('继续付款', { exact: true }).tap()
    await expect(toast(app)).toContainText('预支付失败')
    await sandbox.control('calm')
    await pay()
    await cashier(app).getByText('确认支付').tap()
    await expect(toast(app)).toContainText('支付成功')
    await expect(app.screen().getByText('立即支付')).toHaveCount(0)
    expect(await bought()).toHaveLength(1)

    await tap(app, '购买记录')
    await expect(app.screen()).toContainText('文创八五折券 | x3')
    await expect(app.screen()).toContainText('￥59.70')
    await app.page.goBack()
    await expectPath(app, coupons)

    await app.page.goBack()
    await expect(card(app, '文创八五折券')).toContainText('X3')
    await expect(card(app, '文创八五折券')).toContainText('无限期使用')
  })

  test('the next coupon begins with one piece', async ({ app }) => {
    await app.open(forSale)
    await card(app, '文创八五折券').getByText('立即购买').tap()
    await field(app, 0).fill('3')
    await app.screen().locator('.close').tap()
    await card(app, '现代艺术 20 元无门槛券').getByText('立即购买').tap()
    await expect(field(app, 0)).toHaveValue('1')
    await field(app, 0).fill('0')
    await field(app, 0).blur()
    await expect(field(app, 0)).toHaveValue('1')
    await field(app, 0).fill('3')
    await expect(app.screen()).toContainText('￥0.30')
  })

  test('lead to the goods that they are for, while they can be used', async ({ app }) => {
    await app.signIn()
    await app.open(coupons)
    for (const over of ['现代艺术八五折券', '秋日雅集 100 元券']) await card(app, over).tap()
    await expectPath(app, coupons)
    await card(app, '文创九折券').tap()
    await expect(app.page).toHaveURL(/couponGoodsList\?id=102&trading=3$/)
    await expect(app.page.locator('.uni-page-head').last()).toContainText('文创艺术品交易平台')
    const goods = app.screen().locator('.card')
    await expect(goods).toHaveCount(10)
    await app.page.mouse.wheel(0, 9999)
    await expect(goods).toHaveCount(20)
    await card(app, '熊猫手办·春日款').tap()
    await expectPath(app, '/culCreation/pages/goodsDetail/goodsDetail')
  })

  test('on offer wait for a guest to sign in', async ({ app, sandbox }) => {
    await sandbox.control('offerCoupons')
    await app.open('/culCreation/pages/goodsDetail/goodsDetail?scene=10036-1')
    await tap(app, '立即领取')
    await expectPath(app, '/pages/auth/login/login')
    await signInByPassword(app)
    await expectPath(app, '/culCreation/pages/goodsDetail/goodsDetail')
    await tap(app, '立即领取')
    await expect(toast(app)).toContainText('领取成功')
  })

  test('lead to the auction scene that they are for', async ({ app }) => {
    await app.signIn()
    await app.open(coupons)
    await card(app, '当代版画专场 60 元券').tap()
    await expect(app.page).toHaveURL(/culCreationAuction\?id=302$/)
  })
})
