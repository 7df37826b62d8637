import type { Locator } from '@playwright/test'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  cashier,
  dialog,
  expectPath,
  fill,
  modifyResponse,
  payButReportCancelled,
  requestAs,
  tap,
  toast,
} from './steps'

interface Purchase {
  thing: string
  who?: string
  /** What stands before the page opens. */
  given?: (sandbox: Sandbox) => Promise<unknown>
  path: string
  /** From the open page to the cashier. */
  buy: (app: App) => Promise<unknown>
  /** On screen only once it is paid. */
  paid: (app: App) => Locator
}

const HOUR = 3_600_000
/** A toy of 469 yuan. */
const PANDA = 1003601
/** A copy of 寒香独步 that the first user has. */
const PLUM = 10003
/** Its appraisal is accepted, and waits for the fee. */
const ACCEPTED = 903

const cards = '/zefDANFT/pages'
const series = '/seriesNft/pages'
const museum = '/quillanCollection/pages'
const result = '/pages/payResult/payResult'

const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const says = (text: string) => (app: App) => app.screen().getByText(text).last()
const isPaid = (app: App) => toast(app).getByText('支付成功')

async function openAuctions(app: App) {
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
}

async function winCard(sandbox: Sandbox) {
  type Row = { tamricCardAuction: { id: number; startPrice: number } }
  const rows = await requestAs<Row[]>(sandbox, SONG, 'cardAuction/findAll?page=1&size=99')
  const { id } = rows.find((row) => row.tamricCardAuction.startPrice === 60)!.tamricCardAuction
  await sandbox.control('cardBid', { id, mobile: LIN })
  await sandbox.control('cardAuction', { id, endsIn: 0 })
}

const purchases: Purchase[] = [
  {
    thing: 'goods',
    who: SONG,
    given: (sandbox) => requestAs(sandbox, SONG, 'cart/add', { productId: PANDA, number: 1 }),
    path: '/pages/checkout/checkout',
    async buy(app) {
      await expect(app.screen().locator('.bar .price')).toHaveText('￥422.10')
      await tap(app, '结算')
    },
    paid: says('付款成功'),
  },
  {
    thing: 'a scroll for points and money',
    path: '/pointsRedemption/pages/pointsCheckout/pointsCheckout?goodsid=10005&number=1&productId=1000501',
    async buy(app) {
      await tap(app, '请选择收货地址')
      await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
      await expect(app.screen()).toContainText('龙井路')
      await tap(app, '去兑换')
    },
    paid: says('付款成功'),
  },
  {
    thing: 'a digital piece',
    path: `${cards}/zefDA-NFT/zefDA-NFT`,
    async buy(app) {
      await tap(app, '数字藏品')
      await card(app, '清风劲节').getByText('购买').tap()
      await fill(app, '最多20个字符', '听松客')
      await fill(app, '查看签名时使用', 'a#1%')
      await tap(app, '立即购买')
      await expectPath(app, `${cards}/digitOrder/digitOrder`)
      await tap(app, '立即支付')
    },
    paid: says('购买成功'),
  },
  {
    thing: 'coupons',
    path: '/ucenter/pages/ucenter/couponList/couponList?status=2',
    async buy(app) {
      await card(app, '文创八五折券').getByText('立即购买').tap()
      await tap(app, '立即支付')
    },
    paid: isPaid,
  },
  {
    thing: 'a draw of a series',
    path: `${series}/seriesOrderDetail/seriesOrderDetail?id=701`,
    async buy(app) {
      await app.screen().locator('.buy').tap()
      await app.screen().locator('.sheet .confirm').tap()
    },
    paid: isPaid,
  },
  {
    thing: 'a copy from another collector',
    path: `${cards}/nftLeak/nftLeak`,
    async buy(app) {
      await card(app, '粉色芍药').getByText('购买').tap()
      await expectPath(app, `${cards}/leakDetail/leakDetail`)
      await app.screen().locator('.buy').first().tap()
      await tap(app, '支付')
    },
    paid: isPaid,
  },
  {
    thing: 'the fee for a gift',
    path: `${series}/transWorks/transWorks?id=${PLUM}`,
    async buy(app) {
      await app.screen().locator('.input input').fill(SONG)
      await tap(app, '查找用户')
      await expect(app.screen()).toContainText('青瓦居')
      await tap(app, '确定')
      await tap(app, '支付转移费')
    },
    paid: says('我赠出的'),
  },
  {
    thing: 'a box of cards',
    path: `${cards}/cardList/cardList`,
    async buy(app) {
      await app.screen().locator('.card .button').first().tap()
      await tap(app, '购买')
    },
    paid: isPaid,
  },
  {
    thing: 'a card from another collector',
    path: `${cards}/collectorResale/collectorResale`,
    async buy(app) {
      await card(app, '￥36').getByText('立即购买').tap()
      await tap(app, '购买')
    },
    paid: isPaid,
  },
  {
    thing: 'a card that was won',
    given: winCard,
    path: `${cards}/selfPartakeResale/selfPartakeResale`,
    async buy(app) {
      await card(app, '￥60').getByText('立即支付').tap()
      await app.screen().locator('.sheet .pay').tap()
    },
    paid: isPaid,
  },
  {
    thing: 'a room of the museum',
    path: `${museum}/pavilionDetail/pavilionDetail?pavilionId=11`,
    async buy(app) {
      await app.screen().locator('.buy').first().tap()
      await tap(app, '立即购买')
    },
    paid: isPaid,
  },
  {
    thing: 'the fee of an appraisal',
    path: `/blockChain/pages/blockChainJdpg/paymentOfAppraisalFee/paymentOfAppraisalFee?id=${ACCEPTED}`,
    buy: (app) => tap(app, '立即支付'),
    paid: says('我们将在72小时内'),
  },
  {
    thing: 'the deposit of a lot',
    given: (sandbox) => sandbox.control('lot', { id: 10045, endsIn: HOUR }),
    path: '/culCreation/pages/aucsDetail/aucsDetail?id=10045',
    async buy(app) {
      await app.screen().locator('.main .button').tap()
      await app.screen().locator('.sheet .pay').tap()
    },
    paid: says('出个价'),
  },
  {
    thing: 'the deposit of a scene',
    path: '/pageCopy/pages/topicSence/topicSence?id=301&from=auctionNavigate',
    buy: (app) => app.screen().locator('.sheet .pay').tap(),
    paid: says('已缴纳保证金'),
  },
  {
    thing: "the deposit for a card's auction",
    path: `${cards}/collectorResale/collectorResale`,
    async buy(app) {
      await openAuctions(app)
      await card(app, '￥60').getByText('立即出价').tap()
      await tap(app, '支付保证金')
    },
    paid: isPaid,
  },
]

test.describe('whatever the payment app says, what has been paid is called paid @phone', () => {
  for (const { thing, who = LIN, given, path, buy, paid } of purchases)
    test(thing, async ({ app, sandbox }) => {
      await given?.(sandbox)
      await app.signIn(who)
      await app.open(path)
      await buy(app)
      await expect(cashier(app).getByText('确认支付')).toBeVisible()
      await payButReportCancelled(app, sandbox)
      await expect(paid(app)).toBeVisible()
      await expect(dialog(app)).toBeHidden()
    })
})

/** Gives up in the payment app; the result is how the money arrives all the same. */
async function giveUp(app: App, sandbox: Sandbox) {
  const bill = await app.page.locator('iframe[title=cashier]').getAttribute('src')
  await cashier(app).getByText('取消').tap()
  return () => fetch(`${sandbox.base}${new URL(bill!, sandbox.base).pathname}/pay`, { method: 'POST' })
}

test('who was told that a payment has failed is told as soon as the money arrives @phone', async ({
  app,
  sandbox,
}) => {
  const [goods, , , coupons] = purchases
  await goods.given!(sandbox)
  await app.signIn(SONG)
  await app.open(goods.path)
  await goods.buy(app)
  const arrive = await giveUp(app, sandbox)
  await expectPath(app, result)
  await expect(app.screen()).toContainText('付款失败')
  await arrive()
  await expect(app.screen()).toContainText('付款成功')
  await expect(dialog(app)).toBeHidden()

  await app.open(coupons.path)
  await coupons.buy(app)
  const arriveElsewhere = await giveUp(app, sandbox)
  await expect(toast(app)).toContainText('支付失败')
  await app.open('/pages/first/first')
  await arriveElsewhere()
  await expect(dialog(app)).toContainText('优惠券 ￥19.90', { timeout: 15_000 })
})

test('an order of which the platform does not say how it stands is not called paid', async ({
  app,
  sandbox,
}) => {
  const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: PANDA, number: 1 })
  const order = { cartId, addressId: 13 }
  const { orderId } = await requestAs<{ orderId: number }>(sandbox, SONG, 'order/submit', order)
  await modifyResponse<{ orderInfo: object }>(app, '**/order/detail*', ({ orderInfo }) => {
    Object.assign(orderInfo, { status: null })
  })
  await app.signIn(SONG)
  await app.open(`${result}?orderId=${orderId}`)
  await expect(app.screen()).toContainText('付款失败')
})
