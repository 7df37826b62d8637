import type { Locator } from '@playwright/test'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { enterSmsCode, expectPath, fill, findCardAuctionId, requestAs, tap, toast } from './steps'

/**
 * A change of the data on the server after the page has loaded, for example because another user is faster. The server
 * then rejects the user's request, and the page must show the reason instead of a success message.
 */
interface Conflict {
  path: string
  /** Does everything between opening the page and tapping the button, such as filling in the form. */
  prepareAction?: (app: App) => Promise<unknown>
  changeOnServer?: (sandbox: Sandbox) => Promise<unknown>
  /** Tapping this button sends the request that the server rejects. */
  button: (app: App) => Locator
  /** The error message that the page must show, or a function that checks the page. */
  expectedResult: string | ((app: App) => Promise<unknown>)
  /** Text that would be shown by mistake, such as a success message. */
  unexpectedText: string
}

const digitalFolder = '/zefDANFT/pages'
const buttonWithText = (text: string) => (app: App) => app.screen().getByText(text, { exact: true }).last()
const firstCard = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()

/** Buys the collectible that LIN offers for sale, as another user. */
async function buyOfferedCollectible(sandbox: Sandbox) {
  const [{ id }] = await requestAs(sandbox, LIN, 'series/on/sell')
  await sandbox.control('buyConsignment', { id })
}

const conflicts: Record<string, Conflict> = {
  'tells a seller who withdraws an offer in the list of offers that the collectible is already sold': {
    path: '/seriesNft/pages/saleWorks/saleWorks',
    prepareAction: (app) => app.screen().locator('.line').getByText('下架').first().tap(),
    changeOnServer: buyOfferedCollectible,
    button: buttonWithText('确定下架'),
    expectedResult: '该作品已售出',
    unexpectedText: '下架成功',
  },
  'tells a seller who withdraws an offer on the details page that the collectible is already sold': {
    path: '/seriesNft/pages/saleWorks/saleWorks',
    async prepareAction(app) {
      await app.screen().locator('.line').first().tap()
      await expectPath(app, `${digitalFolder}/leakDetail/leakDetail`)
      await tap(app, '下架')
    },
    changeOnServer: buyOfferedCollectible,
    button: buttonWithText('确定下架'),
    expectedResult: '该作品已售出',
    unexpectedText: '确认下架此作品',
  },
  'shows that no coupons are left if other users have just claimed the last ones': {
    path: '/lib/coupon-window/index',
    changeOnServer: async (sandbox) => {
      await sandbox.control('offerCoupons')
      await requestAs(sandbox, SONG, 'coupon/receiveAll', {})
    },
    button: buttonWithText('立即领取'),
    expectedResult: '优惠券已领完',
    unexpectedText: '领取成功',
  },
  'does not publish a second review of the same product': {
    path: '/culCreation/pages/allOrder/allOrder?tab=4',
    async prepareAction(app) {
      await firstCard(app, '祭红釉').getByText('立即评价').tap()
      await app.screen().locator('textarea').fill('釉色沉静')
    },
    async changeOnServer(sandbox) {
      const { data } = await requestAs(sandbox, LIN, 'order/list?showType=4&page=1&size=99')
      const productLine = data
        .flatMap(({ goodsList }) => goodsList)
        .find(({ goodsName }) => /祭红釉/.test(goodsName))!
      await requestAs(sandbox, LIN, 'order/comment', {
        orderGoodsId: productLine.id,
        star: 5,
        content: '很好',
      })
    },
    button: buttonWithText('发表'),
    expectedResult: '该商品已评价',
    unexpectedText: '评论成功',
  },
  'shows why the payment of an order was rejected': {
    path: '/culCreation/pages/allOrder/allOrder?tab=1',
    async prepareAction(app) {
      await firstCard(app, '熊猫手办').getByText('立即付款').tap()
      await expectPath(app, '/ucenter/pages/ucenter/orderDetail/orderDetail')
    },
    changeOnServer: (sandbox) =>
      sandbox.control('injectFault', {
        endpoint: 'order/prepay',
        errno: 700,
        errmsg: '今日支付次数已满',
        times: 9,
      }),
    button: buttonWithText('提交订单'),
    expectedResult: '今日支付次数已满',
    unexpectedText: '付款成功',
  },
  'shows that the server is busy, instead of claiming that a product cannot be picked up': {
    path: '/culCreation/pages/allOrder/allOrder?tab=2',
    async prepareAction(app) {
      await firstCard(app, '祭红釉碗').getByText('取货方式').tap()
      await tap(app, '现场自提')
    },
    changeOnServer: (sandbox) =>
      sandbox.control('injectFault', { endpoint: 'order/takeMethod', errno: 502, errmsg: '系统繁忙' }),
    button: buttonWithText('确定'),
    expectedResult: '系统繁忙',
    unexpectedText: '商品不支持自提',
  },
  'tells sellers that they cannot bid on their own card, instead of asking for a deposit': {
    path: `${digitalFolder}/collectorResale/collectorResale`,
    async prepareAction(app) {
      await app.screen().locator('.bar .choice').first().tap()
      await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
    },
    button: (app) => firstCard(app, '￥96').getByText('立即出价'),
    expectedResult: '不能参拍自己的拍卖',
    unexpectedText: '支付保证金',
  },
  'opens the sign-in page if the session expires while the user is giving a collectible away': {
    path: '/seriesNft/pages/transWorks/transWorks?id=10003',
    prepareAction: (app) => app.screen().locator('.input input').fill(SONG),
    changeOnServer: (sandbox) => sandbox.control('expireSessions', { mobile: LIN }),
    button: buttonWithText('查找用户'),
    expectedResult: (app) => expectPath(app, '/pages/auth/login/login'),
    unexpectedText: '系统内部错误',
  },
  'shows an identity check as failed if the server rejects the ID number': {
    path: '/verifyId/pages/verifyId/verifyId',
    async prepareAction(app) {
      await fill(app, '请输入真实姓名', '林听松')
      await fill(app, '请输入证件号', '990101')
    },
    button: buttonWithText('确定'),
    expectedResult: (app) => expect(app.screen()).toContainText('实名认证 失败'),
    unexpectedText: '实名认证 成功',
  },
}

for (const [
  title,
  { path, prepareAction, changeOnServer, button, expectedResult, unexpectedText },
] of Object.entries(conflicts)) {
  test(title, async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(path)
    await prepareAction?.(app)
    await expect(button(app)).toBeVisible()
    await changeOnServer?.(sandbox)
    await button(app).tap()
    if (typeof expectedResult === 'string') await expect(toast(app)).toContainText(expectedResult)
    else await expectedResult(app)
    await expect(app.page.getByText(unexpectedText)).toBeHidden()
  })
}

interface SlowAction {
  /** What the user does, as part of the test title. */
  action: string
  endpoint: string
  prepareServer?: (sandbox: Sandbox) => Promise<unknown>
  path: string
  prepareAction?: (app: App) => Promise<unknown>
  button: (app: App) => Locator
}

const slowActions: SlowAction[] = [
  {
    action: 'pays for a won card',
    endpoint: 'cardAuction/detail',
    async prepareServer(sandbox) {
      const id = await findCardAuctionId(sandbox, 60)
      await sandbox.control('placeCardBid', { id, mobile: LIN })
      await sandbox.control('updateCardAuction', { id, endsIn: 0 })
    },
    path: `${digitalFolder}/selfPartakeResale/selfPartakeResale`,
    button: (app) => firstCard(app, '￥60').getByText('立即支付'),
  },
  {
    action: 'bids on a card',
    endpoint: 'cardAuction/detail',
    prepareServer: async (sandbox) =>
      sandbox.control('placeCardBid', { id: await findCardAuctionId(sandbox, 60), mobile: LIN }),
    path: `${digitalFolder}/selfPartakeResale/selfPartakeResale?type=1`,
    button: (app) => firstCard(app, '￥60').getByText('立即出价'),
  },
  {
    action: 'opens the certificate of a card',
    endpoint: 'box/chain',
    path: `${digitalFolder}/myCard/myCard`,
    button: (app) =>
      app
        .screen()
        .locator('.tile', { has: app.page.locator('.count') })
        .first(),
  },
  {
    action: 'looks for the recipient of a gift',
    endpoint: 'series/user/:mobile',
    path: '/seriesNft/pages/transWorks/transWorks?id=10003',
    prepareAction: (app) => app.screen().locator('.input input').fill(SONG),
    button: buttonWithText('查找用户'),
  },
]

for (const { action, endpoint, prepareServer, path, prepareAction, button } of slowActions)
  test(`shows the server's own message if it stays busy when a user ${action}`, async ({ app, sandbox }) => {
    await prepareServer?.(sandbox)
    await app.signIn()
    await app.open(path)
    await prepareAction?.(app)
    await sandbox.control('injectFault', { endpoint, errno: 502, errmsg: '请求过多，请稍候', times: 99 })
    await button(app).tap()
    await expect(app.page.getByText('请求过多，请稍候')).toBeVisible()
  })

test('shows the new price to a bidder who was outbid while the bid sheet was open', async ({
  app,
  sandbox,
}) => {
  const id = await findCardAuctionId(sandbox, 60)
  await sandbox.control('placeCardBid', { id, mobile: LIN })
  await app.signIn()
  await app.open(`${digitalFolder}/selfPartakeResale/selfPartakeResale?type=1`)
  await firstCard(app, '￥60').getByText('立即出价').tap()
  const confirmButton = app.screen().locator('.sheet .confirm')
  await confirmButton.tap()
  await expect(toast(app)).toContainText('您已是出价最高者')
  // delay the page's next price update, so that another user can bid before it
  await sandbox.control('injectFault', { endpoint: 'cardAuction/detail', delay: 1500 })
  await app.page.waitForRequest(/cardAuction\/detail/)
  await sandbox.control('placeCardBid', { id, mobile: SONG })
  await confirmButton.tap()
  await expect(toast(app)).toContainText('当前出价已更新')
  await expect(app.screen().locator('.sheet .offer').first()).toHaveText('￥70')
  await app.page.waitForTimeout(600)
  await confirmButton.tap()
  await expect(toast(app)).toContainText('出价成功')
})

test('does not claim that an SMS code was sent if the server has rejected the request', async ({
  app,
  sandbox,
}) => {
  const verificationPage = `${digitalFolder}/PrizeVerification/PrizeVerification`
  await app.signIn()
  await app.open(`${digitalFolder}/cashPrize/cashPrize?goodsId=23859`)
  await sandbox.control('injectFault', { endpoint: 'auth/regCaptcha', errno: 700, errmsg: '今日次数已满' })
  await tap(app, '确定兑奖')
  await expectPath(app, verificationPage)
  await expect(toast(app)).toContainText('今日次数已满')
  await app.page.goBack()
  await tap(app, '确定兑奖')
  await expectPath(app, verificationPage)
  await expect(app.screen()).toContainText(/重新获取\(\d+S\)/)
  await expect(app.screen()).toContainText('请获取短信验证码')
})

test('rejects contact details with a wrong SMS code, even if other user data changes at the same time', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open('/ucenter/pages/ucenter/accountContactInfo/accountContactInfo')
  await expect(app.screen().locator('input').nth(3)).not.toHaveValue('')
  await fill(app, '请输入验证码', '000000')
  await app.page.route('**/setContactMode', async (route) => {
    await requestAs(sandbox, LIN, 'user/wxIdCardValidate', { name: '林听泉', idCard: '990101198806120014' })
    await route.continue()
  })
  await tap(app, '提交')
  await expect(toast(app)).toContainText('验证码不正确')
})

test('changes the phone number even if the reply of the server contains no data', async ({
  app,
  sandbox,
}) => {
  const mobile = '13700000077'
  await app.signIn()
  await app.open('/ucenter/pages/ucenter/userInfoUpdate/updatePhone/updatePhone')
  await fill(app, '请输入新的手机号', mobile)
  await enterSmsCode(app, sandbox, mobile)
  await app.page.route('**/auth/bindPhone', async (route) => {
    await route.fetch()
    await route.fulfill({ json: { errno: 0, errmsg: '成功', data: null } })
  })
  await tap(app, '确定')
  await expect(app.screen()).toContainText('137****0077')
})

test('offers a retry if the owner of a collectible cannot be loaded', async ({ app, sandbox }) => {
  await app.signIn()
  const endpoint = 'series/works/user/have/:id'
  await sandbox.control('injectFault', { endpoint, errno: 700, errmsg: '系统维护中' })
  await app.open('/seriesNft/pages/seriesWork/seriesWork?id=10003')
  await expect(app.screen()).toContainText('系统维护中')
  await tap(app, '重新加载')
  await expect(app.screen().getByText('转赠', { exact: true })).toBeVisible()
})

test('shows why a purchase cannot start if the user data fails to load', async ({ app, sandbox }) => {
  await app.signIn()
  // only products that require an identity check need the user data
  await sandbox.control('updateProduct', { id: 10036, level: 1 })
  await sandbox.control('injectFault', {
    endpoint: 'user/index',
    errno: 700,
    errmsg: '账号审核中',
    times: 99,
  })
  await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
  await tap(app, '立即购买')
  await expect(toast(app)).toContainText('账号审核中')
})
