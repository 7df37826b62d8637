import type { Locator } from '@playwright/test'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  expectPath,
  openCollectibleOrder,
  findCardAuctionId,
  modifyResponse,
  payButReportCancelled,
  requestAs,
  tap,
  toast,
} from './steps'

interface Purchase {
  /** What the user pays for, as part of the test title. */
  product: string
  /** Phone number of the buyer; LIN by default. */
  buyer?: string
  prepareServer?: (sandbox: Sandbox) => Promise<unknown>
  path: string
  /** Goes from the open page to the payment page. */
  openPaymentPage: (app: App) => Promise<unknown>
  /** An element that is visible only after a successful payment. */
  successIndicator: (app: App) => Locator
}

const HOUR = 3_600_000
/** Variant id of a toy panda for 469 yuan. */
const PANDA_VARIANT_ID = 1003601
/** Id of Lin's copy of the digital collectible 寒香独步, which shows plum blossoms. */
const PLUM_COPY_ID = 10003
/** Id of an accepted appraisal application whose fee is not paid yet. */
const ACCEPTED_APPRAISAL_ID = 903

const digitalFolder = '/zefDANFT/pages'
const seriesFolder = '/seriesNft/pages'
const museumFolder = '/quillanCollection/pages'
const resultPage = '/pages/payResult/payResult'

const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const textOnScreen = (text: string) => (app: App) => app.screen().getByText(text).last()
const successToast = (app: App) => toast(app).getByText('支付成功')

async function openCardAuctions(app: App) {
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
}

async function winCardAuction(sandbox: Sandbox) {
  const id = await findCardAuctionId(sandbox, 60)
  await sandbox.control('placeCardBid', { id, mobile: LIN })
  await sandbox.control('updateCardAuction', { id, endsIn: 0 })
}

const purchases: Purchase[] = [
  {
    product: 'a product',
    buyer: SONG,
    prepareServer: (sandbox) =>
      requestAs(sandbox, SONG, 'cart/add', { productId: PANDA_VARIANT_ID, number: 1 }),
    path: '/pages/checkout/checkout',
    async openPaymentPage(app) {
      await expect(app.screen().locator('.bar .price')).toHaveText('￥422.10')
      await tap(app, '结算')
    },
    successIndicator: textOnScreen('付款成功'),
  },
  {
    product: 'a product with a price in points and money',
    path: '/pointsRedemption/pages/pointsCheckout/pointsCheckout?goodsid=10005&number=1&productId=1000501',
    async openPaymentPage(app) {
      await tap(app, '请选择收货地址')
      await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
      await expect(app.screen()).toContainText('龙井路')
      await tap(app, '去兑换')
    },
    successIndicator: textOnScreen('付款成功'),
  },
  {
    product: 'a digital collectible',
    path: `${digitalFolder}/zefDA-NFT/zefDA-NFT`,
    async openPaymentPage(app) {
      await openCollectibleOrder(app, '清风劲节')
      await tap(app, '立即支付')
    },
    successIndicator: textOnScreen('购买成功'),
  },
  {
    product: 'coupons',
    path: '/ucenter/pages/ucenter/couponList/couponList?status=2',
    async openPaymentPage(app) {
      await card(app, '文创八五折券').getByText('立即购买').tap()
      await tap(app, '立即支付')
    },
    successIndicator: successToast,
  },
  {
    product: 'a random collectible of a series',
    path: `${seriesFolder}/seriesOrderDetail/seriesOrderDetail?id=701`,
    async openPaymentPage(app) {
      await app.screen().locator('.buy').tap()
      await app.screen().locator('.sheet .confirm').tap()
    },
    successIndicator: successToast,
  },
  {
    product: 'a collectible from another user',
    path: `${digitalFolder}/nftLeak/nftLeak`,
    async openPaymentPage(app) {
      await card(app, '粉色芍药').getByText('购买').tap()
      await expectPath(app, `${digitalFolder}/leakDetail/leakDetail`)
      await app.screen().locator('.buy').first().tap()
      await tap(app, '支付')
    },
    successIndicator: successToast,
  },
  {
    product: 'a transfer fee',
    path: `${seriesFolder}/transWorks/transWorks?id=${PLUM_COPY_ID}`,
    async openPaymentPage(app) {
      await app.screen().locator('.input input').fill(SONG)
      await tap(app, '查找用户')
      await expect(app.screen()).toContainText('江南青瓦居')
      await tap(app, '确定')
      await tap(app, '支付转移费')
    },
    successIndicator: textOnScreen('我赠出的'),
  },
  {
    product: 'a box of cards',
    path: `${digitalFolder}/cardList/cardList`,
    async openPaymentPage(app) {
      await app.screen().locator('.card .button').first().tap()
      await tap(app, '购买')
    },
    successIndicator: successToast,
  },
  {
    product: 'a card that another user sells',
    path: `${digitalFolder}/collectorResale/collectorResale`,
    async openPaymentPage(app) {
      await card(app, '￥36').getByText('立即购买').tap()
      await tap(app, '购买')
    },
    successIndicator: successToast,
  },
  {
    product: 'a card won at auction',
    prepareServer: winCardAuction,
    path: `${digitalFolder}/selfPartakeResale/selfPartakeResale`,
    async openPaymentPage(app) {
      await card(app, '￥60').getByText('立即支付').tap()
      await app.screen().locator('.sheet .pay').tap()
    },
    successIndicator: successToast,
  },
  {
    product: 'a museum room',
    path: `${museumFolder}/pavilionDetail/pavilionDetail?pavilionId=11`,
    async openPaymentPage(app) {
      await app.screen().locator('.buy').first().tap()
      await tap(app, '立即购买')
    },
    successIndicator: successToast,
  },
  {
    product: 'an appraisal fee',
    path: `/blockChain/pages/blockChainJdpg/paymentOfAppraisalFee/paymentOfAppraisalFee?id=${ACCEPTED_APPRAISAL_ID}`,
    openPaymentPage: (app) => tap(app, '立即支付'),
    successIndicator: textOnScreen('我们将在72小时内'),
  },
  {
    product: 'a lot deposit',
    prepareServer: (sandbox) => sandbox.control('updateLot', { id: 10045, endsIn: HOUR }),
    path: '/culCreation/pages/aucsDetail/aucsDetail?id=10045',
    async openPaymentPage(app) {
      await app.screen().locator('.main .button').tap()
      await app.screen().locator('.sheet .pay').tap()
    },
    successIndicator: textOnScreen('出个价'),
  },
  {
    product: 'an auction deposit',
    path: '/pageCopy/pages/topicSence/topicSence?id=301&from=auctionNavigate',
    openPaymentPage: (app) => app.screen().locator('.sheet .pay').tap(),
    successIndicator: textOnScreen('已缴纳保证金'),
  },
  {
    product: 'a card auction deposit',
    path: `${digitalFolder}/collectorResale/collectorResale`,
    async openPaymentPage(app) {
      await openCardAuctions(app)
      await card(app, '￥60').getByText('立即出价').tap()
      await tap(app, '支付保证金')
    },
    successIndicator: successToast,
  },
]

test.describe('result of a completed payment', { tag: '@phone' }, () => {
  for (const { product, buyer = LIN, prepareServer, path, openPaymentPage, successIndicator } of purchases)
    test(`even if the payment app reports a cancellation, shows success after the payment for ${product}`, async ({
      app,
      sandbox,
    }) => {
      await prepareServer?.(sandbox)
      await app.signIn(buyer)
      await app.open(path)
      await openPaymentPage(app)
      await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
      await payButReportCancelled(app, sandbox)
      await expect(successIndicator(app)).toBeVisible()
      await expect(dialog(app)).toBeHidden()
    })
})

test(
  'updates the result page from failed to paid if the money arrives late',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    const [productPurchase] = purchases
    await productPurchase.prepareServer!(sandbox)
    await app.signIn(SONG)
    await app.open(productPurchase.path)
    await productPurchase.openPaymentPage(app)
    const paymentPageUrl = await app.page.locator('iframe[title=cashier]').getAttribute('src')
    await paymentPage(app).getByText('取消').tap()
    await expectPath(app, resultPage)
    await expect(app.screen()).toContainText('付款失败')
    const { pathname } = new URL(paymentPageUrl!, sandbox.baseUrl)
    await fetch(`${sandbox.baseUrl}${pathname}/pay`, { method: 'POST' })
    await expect(app.screen()).toContainText('付款成功')
    await expect(dialog(app)).toBeHidden()
  },
)

test('does not show an order with an unknown status as paid', async ({ app, sandbox }) => {
  const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: PANDA_VARIANT_ID, number: 1 })
  const order = { cartId, addressId: 13 }
  const { orderId } = await requestAs(sandbox, SONG, 'order/submit', order)
  await modifyResponse<{ orderInfo: object }>(app, '**/order/detail*', ({ orderInfo }) => {
    Object.assign(orderInfo, { status: null })
  })
  await app.signIn(SONG)
  await app.open(`${resultPage}?orderId=${orderId}`)
  await expect(app.screen()).toContainText('付款失败')
})
