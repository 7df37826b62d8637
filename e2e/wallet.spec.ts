import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  expectPath,
  holdRequests,
  requestAs,
  returnToPage,
  signInByPassword,
  tapTwice,
  toast,
} from './steps'

const accountFolder = '/ucenter/pages/ucenter'
const addressListPage = `${accountFolder}/address/address`
const couponListPage = `${accountFolder}/couponList/couponList`
const couponShopPage = `${couponListPage}?status=2`

/** Variant id of a toy panda for 469 yuan. */
const PANDA_VARIANT_ID = 1003601

const tap = (app: App, text: string) => app.screen().getByText(text, { exact: true }).first().tap()
const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text })
const inputField = (app: App, index: number) => app.screen().locator('input').nth(index)
const readStorage = (app: App, key: string) => app.page.evaluate((key) => localStorage.getItem(key), key)

interface Address {
  id: number
  name: string
  isDefault: boolean
  detailedAddress: string
}
const fetchAddresses = (sandbox: Sandbox, mobile = LIN) => requestAs(sandbox, mobile, 'address/list')

/** Won lots create orders as well, which are skipped here. */
async function fetchLatestProductOrder(sandbox: Sandbox) {
  const orders = await sandbox.control<{ orderType: number; address: Address }[]>('listOrders')
  return orders.find(({ orderType }) => orderType === 0)!
}

async function fillAddress(app: App, name: string, mobile: string, street: string) {
  await inputField(app, 0).fill(name)
  await inputField(app, 1).fill(mobile)
  await tap(app, '所在地区')
  for (const region of ['江苏省', '苏州市', '姑苏区', '确定']) await tap(app, region)
  await inputField(app, 2).fill(street)
}

test.describe('address list', () => {
  test('lets the user add, edit and delete the default address', async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(addressListPage)
    await tap(app, '新建地址')
    await fillAddress(app, '沈砚秋先生收于二楼', '13900000015', ' 藕花巷 17 号 ')
    await expect(app.screen()).toContainText('收货人长度需在2-8个汉字或字符之间')
    await tap(app, '保存')
    await expectPath(app, `${accountFolder}/addressAdd/addressAdd`)
    await app.screen().getByRole('button', { name: '清除' }).first().tap()
    await expect(app.screen()).not.toContainText('收货人长度')
    await tap(app, '保存')
    await expect(app.screen()).toContainText('收货人长度')
    await inputField(app, 0).fill('沈砚秋')
    await app.screen().locator('uni-switch').tap()
    await sandbox.control('injectFault', { endpoint: 'address/save', delay: 1000 })
    await tap(app, '保存')
    await tap(app, '保存')

    await expectPath(app, addressListPage)
    await expect(app.screen().locator('.card')).toHaveCount(4)
    const firstCard = app.screen().locator('.card').first()
    await expect(firstCard).toContainText('默认江苏省苏州市姑苏区藕花巷 17 号')
    expect((await fetchAddresses(sandbox)).filter(({ isDefault }) => isDefault)).toHaveLength(1)

    // a tap on the card opens the editor, because the list was not opened from an order
    await firstCard.tap()
    await expect(inputField(app, 0)).toHaveValue('沈砚秋')
    await tap(app, '所在地区')
    await expect(app.screen().locator('.selected')).toHaveText('姑苏区')
    await tap(app, '确定')
    await inputField(app, 2).fill('藕花巷 18 号')
    await tap(app, '保存')
    await expect(firstCard).toContainText('姑苏区藕花巷 18 号')
    expect(await readStorage(app, 'addressId')).not.toBeNull()

    await firstCard.getByText('删除').tap()
    await dialog(app).getByText('取消').tap()
    await expect(app.screen().locator('.card')).toHaveCount(4)
    await firstCard.getByText('删除').tap()
    await dialog(app).getByText('确定', { exact: true }).tap()
    await expect(app.screen().locator('.card')).toHaveCount(3)
    expect(await readStorage(app, 'addressId')).toBeNull()
  })

  test('does not choose a city when the user taps a province twice', { tag: '@phone' }, async ({ app }) => {
    await app.signIn()
    await app.open(`${accountFolder}/addressAdd/addressAdd`)
    await tap(app, '所在地区')
    await tapTwice(app, app.screen().getByText('江苏省'), app.screen().getByText('苏州市'))
    await app.page.waitForTimeout(500)
    await expect(app.screen().locator('.level')).toHaveText(['江苏省', '城市', '区县'])
  })

  test('keeps what the user types before the details of the address have loaded', async ({
    app,
    sandbox,
  }) => {
    await app.signIn()
    await app.open(addressListPage)
    await sandbox.control('injectFault', { endpoint: 'address/detail', delay: 1500 })
    await card(app, '龙井路').getByText('编辑').tap()
    await inputField(app, 0).fill('沈砚秋')
    await expect(inputField(app, 1)).toHaveValue(LIN)
    await tap(app, '保存')
    await expect(card(app, '龙井路')).toContainText('沈砚秋')
  })

  test('loads the address to edit after the user has signed in again', async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(addressListPage)
    await expect(card(app, '龙井路')).toBeVisible()
    await sandbox.control('expireSessions', { mobile: LIN })
    await card(app, '龙井路').getByText('编辑').tap()
    await signInByPassword(app)
    await expectPath(app, `${accountFolder}/addressAdd/addressAdd`)
    await expect(inputField(app, 1)).toHaveValue(LIN)
  })

  test('updates the existing address even if its details failed to load', async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(addressListPage)
    await sandbox.control('injectFault', { endpoint: 'address/detail', errno: 700 })
    await card(app, '龙井路').getByText('编辑').tap()
    await fillAddress(app, '林听松', LIN, '平江路 3 号')
    await tap(app, '保存')
    await expect(card(app, '平江路 3 号')).toBeVisible()
    expect((await fetchAddresses(sandbox)).map(({ id }) => id)).toEqual([11, 12, 15])
  })

  test('ships an order to the address that the buyer saved last during the checkout', async ({
    app,
    sandbox,
  }) => {
    await requestAs(sandbox, SONG, 'cart/add', { productId: PANDA_VARIANT_ID, number: 1 })
    await app.signIn(SONG)
    await app.open('/pages/checkout/checkout')
    await tap(app, '默认')
    await card(app, '满觉陇路').getByText('编辑').tap()
    await expect(inputField(app, 0)).not.toHaveValue('')
    await tap(app, '保存')
    await expectPath(app, '/pages/checkout/checkout')
    await app.screen().getByText('满觉陇路').tap()
    await tap(app, '新建地址')
    await fillAddress(app, '宋青瓦', SONG, '藕花巷 17 号')
    await tap(app, '保存')
    await expectPath(app, '/pages/checkout/checkout')
    await expect(app.screen()).toContainText('江苏省苏州市姑苏区藕花巷 17 号')
    await tap(app, '结算')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('付款成功')
    expect((await fetchLatestProductOrder(sandbox)).address.detailedAddress).toContain('藕花巷')
  })
})

test(
  'keeps a form if the user goes back while a sheet is open',
  { tag: ['@phone', '@older'] },
  async ({ app, sandbox }) => {
    test.skip(!sandbox.phone, 'in browsers, the back button leaves the page')
    await app.signIn()
    await app.open(addressListPage)
    await tap(app, '新建地址')
    await inputField(app, 0).fill('沈砚秋')
    await tap(app, '所在地区')
    await expect(app.screen().getByText('江苏省')).toBeVisible()
    await app.page.goBack()
    // the back button of Android phones closes the sheet, but the swipe on iPhones has no effect
    if (sandbox.phone === 'os=iOS')
      await app
        .screen()
        .locator('.mask')
        .tap({ position: { x: 9, y: 9 } })
    await expect(app.screen().getByText('江苏省')).toBeHidden()
    await expect(inputField(app, 0)).toHaveValue('沈砚秋')
    await app.page.goBack()
    await expectPath(app, addressListPage)
  },
)

test('updates the address of a checkout that the buyer returns to before the address is saved', async ({
  app,
}) => {
  await app.signIn()
  await app.open('/pages/checkout/checkout')
  await tap(app, '默认')
  await card(app, '松涛路').getByText('编辑').tap()
  await expect(inputField(app, 0)).toHaveValue('林听松')
  await inputField(app, 2).fill('松涛路 99 号')
  const saveAddress = await holdRequests(app, '**/address/save')
  await tap(app, '保存')
  for (const expectedPage of [addressListPage, '/pages/checkout/checkout']) {
    await app.page.goBack()
    await expectPath(app, expectedPage)
  }
  await expect(app.screen()).toContainText('松涛路 8 号')
  saveAddress()
  await expect(app.screen()).toContainText('松涛路 99 号')
  await expectPath(app, '/pages/checkout/checkout')
})

test('lists an address that is saved after the user has left the form', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(addressListPage)
  await tap(app, '新建地址')
  await fillAddress(app, '宋青瓦', SONG, '藕花巷 17 号')
  await sandbox.control('injectFault', { endpoint: 'address/save', delay: 1500 })
  await tap(app, '保存')
  await app.page.goBack()
  await expect(card(app, '藕花巷')).toBeVisible()
})

test('ships a points product to the chosen address, even if a new one is saved later', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(
    '/pointsRedemption/pages/pointsCheckout/pointsCheckout?goodsid=10231&number=1&productId=1023101',
  )
  await tap(app, '请选择收货地址')
  await tap(app, '新建地址')
  await fillAddress(app, '宋青瓦', SONG, '藕花巷 17 号')
  await sandbox.control('injectFault', { endpoint: 'address/save', delay: 2500 })
  await tap(app, '保存')
  await app.page.goBack()
  await card(app, '龙井路').tap()
  await expect(toast(app)).toContainText('地址保存成功')
  await returnToPage(app)
  await tap(app, '去兑换')
  await expect(app.screen()).toContainText('付款成功')
  const orders = await sandbox.control<{ orderType: number; address: Address }[]>('listOrders')
  expect(orders.find(({ orderType }) => orderType === 3)!.address.detailedAddress).toContain('龙井路')
})

test('lets the user change the address of an unpaid order', async ({ app, sandbox }) => {
  const orderDetailsPage = `${accountFolder}/orderDetail/orderDetail`
  const cartId = await requestAs(sandbox, LIN, 'cart/fastadd', { productId: PANDA_VARIANT_ID, number: 1 })
  const { orderId } = await requestAs(sandbox, LIN, 'order/submit', {
    cartId,
    addressId: 11,
  })
  await app.signIn()
  await app.open(`${orderDetailsPage}?id=${orderId}`)
  await app.screen().getByText('林听松').tap()
  await expectPath(app, addressListPage)
  await card(app, '龙井路').tap()
  await expectPath(app, orderDetailsPage)
  expect((await fetchLatestProductOrder(sandbox)).address.id).toBe(12)

  // the buyer goes back before the server has replied
  await app.screen().getByText('林听松').tap()
  const changeAddress = await holdRequests(app, '**/order/updateOrderAddress/**')
  await card(app, '藕花巷').tap()
  await app.page.goBack()
  await expectPath(app, orderDetailsPage)
  await expect(app.screen()).toContainText('龙井路')
  changeAddress()
  await expect(app.screen()).toContainText('藕花巷')
})

test.describe('coupons', () => {
  test('orders coupons only once despite repeated taps, and adds them after the payment', async ({
    app,
    sandbox,
  }) => {
    // `number` is the number of coupons
    const fetchPurchases = () =>
      sandbox.control<{ number: number; payTime?: number }[]>('listCouponPurchases')
    const tapPay = () => app.screen().getByText('立即支付').tap()
    await app.signIn()
    await app.open(couponListPage)
    await tap(app, '购买优惠券')
    await expectPath(app, couponListPage)
    await card(app, '文创八五折券').getByText('立即购买').tap()
    await app.screen().getByRole('button', { name: '−' }).tap()
    await inputField(app, 0).fill('2')
    await app.screen().getByRole('button', { name: '+' }).tap()
    await expect(app.screen()).toContainText('￥59.70')

    await sandbox.control('injectFault', { endpoint: 'coupon/buy', delay: 1500 })
    await tapPay()
    await tapPay()
    await app.screen().getByRole('button', { name: '+' }).tap()
    await expect(paymentPage(app).locator('strong')).toHaveText('￥59.70')
    await expect(app.screen()).toContainText('￥59.70')
    await paymentPage(app).getByText('取消').tap()
    await expect(toast(app)).toContainText('支付失败')
    expect((await fetchPurchases()).map(({ number, payTime }) => [number, payTime])).toEqual([[3, undefined]])
    const paidPurchases = await requestAs(sandbox, LIN, 'coupon/buyList')
    expect(paidPurchases.map(({ name }) => name)).not.toContain('文创八五折券')

    await sandbox.control('injectFault', { endpoint: 'order/prepay', status: 500, times: 99 })
    app.allowErrors(/500/)
    await tapPay()
    await expect(toast(app)).toContainText('预支付失败')
    await sandbox.control('clearFaults')
    await tapPay()
    await paymentPage(app).getByText('确认支付').tap()
    await expect(toast(app)).toContainText('支付成功')
    await expect(app.screen().getByText('立即支付')).toHaveCount(0)
    expect(await fetchPurchases()).toHaveLength(1)

    await tap(app, '购买记录')
    await expect(app.screen()).toContainText('文创八五折券 | x3')
    await expect(app.screen()).toContainText('￥59.70')
    await app.page.goBack()
    await expectPath(app, couponListPage)

    await app.page.goBack()
    await expect(card(app, '文创八五折券')).toContainText('X3')
    await expect(card(app, '文创八五折券')).toContainText('无限期使用')
  })

  test('resets the quantity to one when the user selects another coupon', async ({ app }) => {
    await app.open(couponShopPage)
    await card(app, '文创八五折券').getByText('立即购买').tap()
    await inputField(app, 0).fill('3')
    await app.screen().locator('.close').tap()
    await card(app, '现代艺术 20 元无门槛券').getByText('立即购买').tap()
    await expect(inputField(app, 0)).toHaveValue('1')
    await inputField(app, 0).fill('3')
    await expect(app.screen()).toContainText('￥0.30')
    // an empty field stands for one coupon, so the app must not keep showing the total for three coupons
    await inputField(app, 0).fill('')
    await expect(app.screen()).not.toContainText('￥0.30')
    await inputField(app, 0).blur()
    await expect(inputField(app, 0)).toHaveValue('1')
  })

  test('a tap on a usable coupon opens the list of products to which it applies', async ({ app }) => {
    await app.signIn()
    await app.open(couponListPage)
    for (const unusableCouponName of ['现代艺术八五折券', '秋日雅集 100 元券'])
      await card(app, unusableCouponName).tap()
    await expectPath(app, couponListPage)
    await card(app, '文创九折券').tap()
    await expect(app.page).toHaveURL(/couponGoodsList\?id=102&trading=3$/)
    await expect(app.page.locator('.uni-page-head').last()).toContainText('文创艺术品交易平台')
    const productCards = app.screen().locator('.card')
    await expect(productCards).toHaveCount(10)
    await app.page.mouse.wheel(0, 9999)
    await expect(productCards).toHaveCount(20)
    await card(app, '熊猫手办·春日款').tap()
    await expectPath(app, '/culCreation/pages/goodsDetail/goodsDetail')
  })

  test('marks a coupon as used when the user returns to the list after a purchase', async ({
    app,
    sandbox,
  }) => {
    await app.signIn()
    await app.open(couponListPage)
    const coupon = card(app, '文创九折券')
    await coupon.tap()
    await expectPath(app, `${accountFolder}/couponGoodsList/couponGoodsList`)
    const cartId = await requestAs(sandbox, LIN, 'cart/fastadd', { productId: PANDA_VARIANT_ID, number: 1 })
    await requestAs(sandbox, LIN, 'order/submit', { cartId, addressId: 11, couponId: [102] })
    await app.page.goBack()
    await expect(coupon).toContainText('已使用')
  })

  test('lets guests claim coupons after signing in', async ({ app, sandbox }) => {
    await sandbox.control('offerCoupons')
    await app.open('/culCreation/pages/goodsDetail/goodsDetail?scene=10036-1')
    await tap(app, '立即领取')
    await expectPath(app, '/pages/auth/login/login')
    await signInByPassword(app)
    await expectPath(app, '/culCreation/pages/goodsDetail/goodsDetail')
    await tap(app, '立即领取')
    await expect(toast(app)).toContainText('领取成功')
  })

  test('a tap on a coupon for an auction opens that auction', async ({ app }) => {
    await app.signIn()
    await app.open(couponListPage)
    await card(app, '当代版画专场 60 元券').tap()
    await expect(app.page).toHaveURL(/culCreationAuction\?id=302$/)
  })
})
