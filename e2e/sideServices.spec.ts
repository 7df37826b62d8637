import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  expectPath,
  fetchLatestOrderId,
  openCollectibleOrder,
  paymentPage,
  requestAs,
  signInByPassword,
  tap,
} from './steps'

/**
 * Something important that users do, from opening a page to the result. A service that refuses for good must not stop an
 * action that doesn't need it.
 */
interface Action {
  title: string
  /** Endpoints without which the action is impossible. All others refuse every request. */
  neededEndpoints: string[]
  /** Phone number of the user, empty for a guest. Defaults to Lin. */
  mobile?: string
  path: string | ((sandbox: Sandbox) => Promise<string>)
  /** Performs the action and waits for its success. */
  perform: (app: App, sandbox: Sandbox) => Promise<unknown>
}

const payOnPaymentPage = (app: App) => paymentPage(app).getByText('确认支付').tap()
const expectText = (app: App, text: string | RegExp) => expect(app.page.getByText(text).last()).toBeVisible()

const actions: Action[] = [
  {
    title: 'signs in with a password',
    neededEndpoints: ['auth/login/vlmr'],
    mobile: '',
    path: '/pages/auth/login/login',
    async perform(app) {
      await signInByPassword(app)
      await expectPath(app, '/pages/first/first')
    },
  },
  {
    title: 'finds a product by its name',
    neededEndpoints: ['goods/list'],
    path: '/pages/search/search?tradingType=0',
    async perform(app) {
      await app.screen().locator('input').first().fill('梅瓶')
      await app.screen().locator('input').first().press('Enter')
      await expect(app.screen()).toContainText('梅瓶')
    },
  },
  {
    title: 'puts a product into the cart',
    neededEndpoints: ['goods/detail', 'cart/add'],
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    async perform(app) {
      await tap(app, '加入购物车')
      await tap(app, '确定')
      await expectText(app, '添加成功')
    },
  },
  {
    title: 'buys a product',
    neededEndpoints: [
      'goods/detail',
      'cart/fastadd',
      'cart/checkout',
      'order/submit',
      'order/detail',
      'order/prepay',
    ],
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    async perform(app) {
      await tap(app, '立即购买')
      await tap(app, '确定')
      await expectPath(app, '/pages/checkout/checkout')
      await expect(app.screen()).toContainText('应付：￥422.10')
      await expect(app.screen().locator('.submit.waiting')).toHaveCount(0)
      await tap(app, '结算')
      await payOnPaymentPage(app)
      await expectText(app, '付款成功')
    },
  },
  {
    // only the order list tells that the amount due is a deposit, but the buyer can pay without knowing this
    title: 'pays the deposit for an expensive order',
    neededEndpoints: ['order/detail', 'order/prepay'],
    mobile: SONG,
    async path(sandbox) {
      const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: 1001401, number: 1 })
      await requestAs(sandbox, SONG, 'order/submit', { cartId, addressId: 14 })
      return `/ucenter/pages/ucenter/orderDetail/orderDetail?id=${await fetchLatestOrderId(sandbox, SONG)}`
    },
    async perform(app) {
      await expect(app.screen()).toContainText('暂时无法确认应付金额是全款还是定金')
      await tap(app, '提交订单')
      await payOnPaymentPage(app)
      await expectText(app, '付款成功')
    },
  },
  {
    title: 'bids on a lot',
    neededEndpoints: ['goods/detail', 'auction/handsUp'],
    mobile: SONG,
    path: '/pages/auction/auction?id=10182',
    async perform(app) {
      await app.screen().locator('.main .button').tap()
      await expect(app.screen().locator('.stepper .amount')).toHaveText('￥6,120')
      // the bid sheet ignores taps at first
      await app.page.waitForTimeout(600)
      await app.screen().locator('.sheet .confirm').tap()
      await expect(app.screen().locator('.card', { hasText: '知道了' })).toContainText('6,120')
    },
  },
  {
    title: 'buys a digital collectible',
    neededEndpoints: [
      'goods/getDigitIndex',
      'goods/detail',
      'order/submitDigitalTrading',
      'order/detail',
      'order/prepay',
    ],
    path: '/zefDANFT/pages/zefDA-NFT/zefDA-NFT',
    async perform(app) {
      await openCollectibleOrder(app, '清风劲节')
      await tap(app, '立即支付')
      await payOnPaymentPage(app)
      await expectText(app, '购买成功')
    },
  },
  {
    title: 'sells a card',
    neededEndpoints: ['box/goodsList', 'box/hold', 'box/sale'],
    path: '/zefDANFT/pages/resaleNFT/resaleNFT',
    async perform(app, sandbox) {
      await tap(app, '我要转售')
      await expectPath(app, '/zefDANFT/pages/resaleWish/resaleWish')
      await app.screen().locator('.card', { hasText: 'A-唐三彩' }).first().tap()
      await app.screen().locator('.input input').first().fill('77')
      await app.screen().locator('.issue').tap()
      await expect
        .poll(async () => (await requestAs(sandbox, LIN, 'box/mySale')).map(({ price }) => price))
        .toContain(77)
    },
  },
]

/** Both replies refuse the request. Error 502 usually means that the server is only busy for a moment. */
const refusals = {
  'stay busy': { errno: 502, errmsg: '系统繁忙' },
  'reject all requests': { errno: 700, errmsg: '服务已停用' },
}

for (const { title, neededEndpoints, mobile = LIN, path, perform } of actions)
  for (const [condition, refusal] of Object.entries(refusals))
    test(`${title} although all services that are not needed for it ${condition}`, async ({
      app,
      sandbox,
    }) => {
      const url = typeof path === 'string' ? path : await path(sandbox)
      if (mobile) await app.signIn(mobile)
      await app.page.route(/\/tamricwx\//, (route) => {
        const endpoint = new URL(route.request().url()).pathname.replace(/^\/tamricwx\/(wx\/)?/, '')
        // the paths of some endpoints end with values, such as an id
        const isNeeded = neededEndpoints.some((needed) => `${endpoint}/`.startsWith(`${needed}/`))
        return isNeeded ? route.fallback() : route.fulfill({ json: refusal })
      })
      await app.open(url)
      await perform(app, sandbox)
    })
