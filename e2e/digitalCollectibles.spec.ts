import type { Order } from '../sandbox/features/order'
import { Mall } from '../src/domain/product/records'
import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  expectPath,
  openCollectibleOrder,
  requestAs,
  takeRequests,
  tap,
  toast,
} from './steps'

const digitalHomePage = '/zefDANFT/pages/zefDA-NFT/zefDA-NFT'
const orderPage = '/zefDANFT/pages/digitOrder/digitOrder'

const card = (app: App, name: string) => app.screen().locator('.card', { hasText: name })

/** Returns all orders for digital collectibles, newest first. */
const fetchDigitalOrders = async (sandbox: Sandbox) =>
  (await sandbox.control<Order[]>('listOrders')).filter(({ tradingType }) => tradingType === Mall.digital)

async function selectCoupon(app: App, name: string) {
  await app.screen().getByText('未使用优惠券').tap()
  await card(app, name).tap()
  await tap(app, '确认')
  await expectPath(app, orderPage)
}

test(
  'charges the displayed price if the buyer of a digital collectible uses a coupon',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open('/pages/first/first')
    await tap(app, '数字艺术藏品')
    await expectPath(app, digitalHomePage)
    await openCollectibleOrder(app, '雨后江山图')
    expect(app.page.url()).not.toContain('a%231')
    await selectCoupon(app, '数字藏品八五折券')
    await expect(app.screen()).toContainText('-￥14.85')
    await expect(app.screen()).toContainText('实付:￥84.15')

    // confirming the list before it has loaded keeps the coupon
    await sandbox.control('injectFault', { endpoint: 'coupon/nftCouponUsable', delay: 2000 })
    await tap(app, '-￥14.85')
    await tap(app, '确认')
    await expectPath(app, orderPage)
    await expect(app.screen()).toContainText('实付:￥84.15')

    await tap(app, '立即支付')
    await expect(paymentPage(app).locator('strong')).toHaveText('￥84.15')
    await paymentPage(app).getByText('确认支付').tap()
    await expect(app.screen()).toContainText('您可在Quillan查看购买的数字艺术品')
    // `digitalSource` is the text with which the buyer has signed the collectible, and `password` decrypts this text
    const [order] = await fetchDigitalOrders(sandbox)
    expect(order).toMatchObject({ receivedAmounts: [8415], lines: [{ goodsId: 9001 }] })
    const ownedCollectibles = await requestAs(sandbox, LIN, 'goods/getMyCollection?page=1&limit=100')
    expect(ownedCollectibles).toContainEqual(
      expect.objectContaining({ goodsId: 9001, digitalSource: '听松 & 客', password: 'a#1%' }),
    )

    await tap(app, '返回首页')
    await expectPath(app, digitalHomePage)
    await app.open('/zefDANFT/pages/orderNft/orderNft?option=1')
    await expect(card(app, '雨后江山图').first()).toContainText('￥84.15')
  },
)

test('shows the first collectibles after the user has read the introduction to its end', async ({ app }) => {
  await app.page.setViewportSize({ width: 320, height: 568 })
  await app.open(digitalHomePage)
  await app.screen().getByText('更详细的说明').scrollIntoViewIfNeeded()
  await tap(app, '数字藏品')
  await expect(card(app, '雨后江山图')).toBeInViewport({ ratio: 1 })
})

test('offers to pay the unpaid order for a digital collectible instead of creating a second one', async ({
  app,
  sandbox,
}) => {
  // set the server's clock five minutes ahead of the phone. The payment deadline must still be correct
  await sandbox.control('advanceClock', { ms: 5 * 60_000 })
  await app.signIn()
  await app.open(digitalHomePage)
  await openCollectibleOrder(app, '寒林雪霁图')
  await selectCoupon(app, '数字藏品 20 元券')
  await tap(app, '立即支付')
  await paymentPage(app).getByText('取消').tap()
  await expect(card(app, '寒林雪霁图')).toContainText(/￥13.*截止：(29分|30分00秒)/)

  // the page now shows the full price, because the unpaid order still uses the coupon
  await app.page.goBack()
  await expectPath(app, orderPage)
  await expect(app.screen()).toContainText('实付:￥33')
  await tap(app, '立即支付')
  await dialog(app).getByText('继续付款', { exact: true }).tap()
  await expect(paymentPage(app).locator('strong')).toHaveText('￥13.00')
  await paymentPage(app).getByText('取消').tap()
  await expectPath(app, '/culCreation/pages/allOrder/allOrder')
  expect(await fetchDigitalOrders(sandbox)).toHaveLength(1)

  // if the buyer creates a new order instead, the app must cancel the unpaid order, which returns its coupon
  await app.page.goBack()
  await tap(app, '立即支付')
  await dialog(app).getByText('重新下单', { exact: true }).tap()
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('购买成功')
  const [paidOrder, cancelledOrder] = await fetchDigitalOrders(sandbox)
  expect(paidOrder.receivedAmounts).toEqual([3300])
  expect(cancelledOrder).toMatchObject({ status: 102, receivedAmounts: [] })
  const coupons = await requestAs(sandbox, LIN, 'coupon/nftCouponUsable?goodsId=9002')
  expect(coupons.find(({ name }) => name === '数字藏品 20 元券')?.number).toBe(2)
})

test('uses the signature that the buyer entered last if a new order replaces an unpaid one', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  for (const signatureText of ['听松客', '林远之']) {
    await app.open(digitalHomePage)
    await openCollectibleOrder(app, '清风劲节', signatureText)
    await tap(app, '立即支付')
    if (signatureText === '听松客') await paymentPage(app).getByText('取消').tap()
  }
  await dialog(app).getByText('重新下单', { exact: true }).tap()
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('购买成功')
  const ownedCollectibles = await requestAs(sandbox, LIN, 'goods/getMyCollection?page=1&limit=100')
  expect(ownedCollectibles).toContainEqual(
    expect.objectContaining({ goodsId: 9004, digitalSource: '林远之' }),
  )
})

test('orders a digital collectible only once when the reply is late', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(digitalHomePage)
  await openCollectibleOrder(app, '清风劲节')
  await sandbox.control('injectFault', { endpoint: 'order/submitDigitalTrading', delay: 7000 })
  await app.screen().getByText('立即支付').dblclick()
  await expect(toast(app)).toContainText('暂未收到答复', { timeout: 8000 })
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('购买成功')
  expect(await takeRequests(sandbox, 'order/submitDigitalTrading')).toHaveLength(1)
})

test('requests earlier orders and the current price of a collectible at the same time', async ({ app }) => {
  await app.signIn()
  await app.open(digitalHomePage)
  await openCollectibleOrder(app, '清风劲节')
  await expect(app.screen()).toContainText('实付')
  const orderListRequest = app.page.waitForRequest(/order\/list/)
  await app.page.route(/goods\/detail/, async (route) => {
    await orderListRequest
    await route.continue()
  })
  await tap(app, '立即支付')
  await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
})

for (const [condition, fault] of [
  ['', undefined],
  [', even if the server rejects all requests for the order list', { errno: 700 }],
  [', even if the server is always too busy for the order list', { errno: 502 }],
] as const)
  test(`does not charge a buyer twice if the payment arrived while the app was closed${condition}`, async ({
    app,
    sandbox,
  }) => {
    if (fault) await sandbox.control('injectFault', { endpoint: 'order/list', times: 1e9, ...fault })
    const buy = async () => {
      await app.open(digitalHomePage)
      await openCollectibleOrder(app, '清风劲节')
      await tap(app, '立即支付')
    }
    await app.signIn()
    await buy()
    const paymentPageUrl = await app.page.locator('iframe[title=cashier]').getAttribute('src')
    await fetch(`${sandbox.baseUrl}${new URL(paymentPageUrl!, sandbox.baseUrl).pathname}/pay`, {
      method: 'POST',
    })
    await buy()
    await expect(dialog(app)).toContainText('上次的付款已到账')
    await sandbox.control('clearFaults')
    expect(await fetchDigitalOrders(sandbox)).toHaveLength(1)
  })
