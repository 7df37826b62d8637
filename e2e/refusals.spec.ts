import type { Locator } from '@playwright/test'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { enterSmsCode, expectPath, fill, requestAs, tap, toast } from './steps'

/** Somebody is faster between what a user sees and the tap: the server refuses, and the page says just that. */
interface Refusal {
  path: string
  enter?: (app: App) => Promise<unknown>
  meanwhile?: (sandbox: Sandbox) => Promise<unknown>
  button: (app: App) => Locator
  /** In the server's words, or where the user stands afterwards. */
  said: string | ((app: App) => Promise<unknown>)
  /** What a success would have said. */
  unsaid: string
}

const cards = '/zefDANFT/pages'
const button = (text: string) => (app: App) => app.screen().getByText(text, { exact: true }).last()
const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()

async function sellWork(sandbox: Sandbox) {
  const [{ id }] = await requestAs<{ id: number }[]>(sandbox, LIN, 'series/on/sell')
  await sandbox.control('buyWork', { id })
}

const refusals: Record<string, Refusal> = {
  'a work that was sold is not taken down': {
    path: '/seriesNft/pages/saleWorks/saleWorks',
    enter: (app) => app.screen().locator('.line').getByText('下架').first().tap(),
    meanwhile: sellWork,
    button: button('确定下架'),
    said: '该作品已售出',
    unsaid: '下架成功',
  },
  'nor is it on its own page, which tells that it is gone': {
    path: '/seriesNft/pages/saleWorks/saleWorks',
    async enter(app) {
      await app.screen().locator('.line').first().tap()
      await expectPath(app, `${cards}/leakDetail/leakDetail`)
      await tap(app, '下架')
    },
    meanwhile: sellWork,
    button: button('确定下架'),
    said: '该作品已售出',
    unsaid: '确认下架此作品',
  },
  'coupons that others have taken are not received': {
    path: '/lib/coupon-window/index',
    meanwhile: async (sandbox) => {
      await sandbox.control('offerCoupons')
      await requestAs(sandbox, SONG, 'coupon/receiveAll', {})
    },
    button: button('立即领取'),
    said: '优惠券已领完',
    unsaid: '领取成功',
  },
  'a second review of the same piece is not published': {
    path: '/culCreation/pages/allOrder/allOrder?tab=4',
    async enter(app) {
      await card(app, '祭红釉').getByText('立即评价').tap()
      await app.screen().locator('textarea').fill('釉色沉静')
    },
    async meanwhile(sandbox) {
      type Row = { goodsList: { id: number; goodsName: string }[] }
      const { data } = await requestAs<{ data: Row[] }>(sandbox, LIN, 'order/list?showType=4&page=1&size=99')
      const line = data
        .flatMap(({ goodsList }) => goodsList)
        .find(({ goodsName }) => /祭红釉/.test(goodsName))!
      await requestAs(sandbox, LIN, 'order/comment', { orderGoodsId: line.id, star: 5, content: '很好' })
    },
    button: button('发表'),
    said: '该商品已评价',
    unsaid: '评论成功',
  },
  'an order whose payment is refused says why': {
    path: '/culCreation/pages/allOrder/allOrder?tab=1',
    async enter(app) {
      await card(app, '熊猫手办').getByText('立即付款').tap()
      await expectPath(app, '/ucenter/pages/ucenter/orderDetail/orderDetail')
    },
    meanwhile: (sandbox) =>
      sandbox.control('disturb', {
        endpoint: 'order/prepay',
        errno: 700,
        errmsg: '今日支付次数已满',
        times: 9,
      }),
    button: button('提交订单'),
    said: '今日支付次数已满',
    unsaid: '付款成功',
  },
  'a busy platform does not mean that a piece cannot be fetched': {
    path: '/culCreation/pages/allOrder/allOrder?tab=2',
    async enter(app) {
      await card(app, '祭红釉碗').getByText('取货方式').tap()
      await tap(app, '现场自提')
    },
    meanwhile: (sandbox) =>
      sandbox.control('disturb', { endpoint: 'order/takeMethod', errno: 502, errmsg: '系统繁忙' }),
    button: button('确定'),
    said: '系统繁忙',
    unsaid: '商品不支持自提',
  },
  'nobody is asked for a deposit on a card of their own': {
    path: `${cards}/collectorResale/collectorResale`,
    async enter(app) {
      await app.screen().locator('.bar .choice').first().tap()
      await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
    },
    button: (app) => card(app, '￥96').getByText('立即出价'),
    said: '不能参拍自己的拍卖',
    unsaid: '支付保证金',
  },
  'a gift needs a user who is signed in': {
    path: '/seriesNft/pages/transWorks/transWorks?id=10003',
    enter: (app) => app.screen().locator('.input input').fill(SONG),
    meanwhile: (sandbox) => sandbox.control('expire', { mobile: LIN }),
    button: button('查找用户'),
    said: (app) => expectPath(app, '/pages/auth/login/login'),
    unsaid: '系统内部错误',
  },
  'a verified user hears that another name was refused': {
    path: '/verifyId/pages/verifyId/verifyId',
    async enter(app) {
      await fill(app, '请输入真实姓名', '林听松')
      await fill(app, '请输入证件号', '990101')
    },
    button: button('确定'),
    said: (app) => expect(app.screen()).toContainText('实名认证 失败'),
    unsaid: '实名认证 成功',
  },
}

for (const [name, { path, enter, meanwhile, button, said, unsaid }] of Object.entries(refusals)) {
  test(name, async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(path)
    await enter?.(app)
    await expect(button(app)).toBeVisible()
    await meanwhile?.(sandbox)
    await button(app).tap()
    if (typeof said === 'string') await expect(toast(app)).toContainText(said)
    else await said(app)
    await expect(app.page.getByText(unsaid)).toBeHidden()
  })
}

test('who was outbid while the sheet was open reads the new price, and outbids it', async ({
  app,
  sandbox,
}) => {
  type Row = { tamricCardAuction: { id: number; startPrice: number } }
  const rows = await requestAs<Row[]>(sandbox, SONG, 'cardAuction/findAll?page=1&size=99')
  const { id } = rows.find(({ tamricCardAuction }) => tamricCardAuction.startPrice === 60)!.tamricCardAuction
  await sandbox.control('cardBid', { id, mobile: LIN })
  await app.signIn()
  await app.open(`${cards}/selfPartakeResale/selfPartakeResale?type=1`)
  await card(app, '￥60').getByText('立即出价').tap()
  const confirm = app.screen().locator('.sheet .confirm')
  await confirm.tap()
  await expect(toast(app)).toContainText('您已是出价最高者')
  // faster than the next look at the price
  await sandbox.control('disturb', { endpoint: 'cardAuction/detail', delay: 1500 })
  await app.page.waitForRequest(/cardAuction\/detail/)
  await sandbox.control('cardBid', { id, mobile: SONG })
  await confirm.tap()
  await expect(toast(app)).toContainText('当前出价已更新')
  await expect(app.screen().locator('.sheet .offer').first()).toHaveText('￥70')
  await app.page.waitForTimeout(600)
  await confirm.tap()
  await expect(toast(app)).toContainText('出价成功')
})

test('a code that was refused is not called sent, neither now nor to who comes back', async ({
  app,
  sandbox,
}) => {
  const verification = `${cards}/PrizeVerification/PrizeVerification`
  await app.signIn()
  await app.open(`${cards}/cashPrize/cashPrize?goodsId=23859`)
  await sandbox.control('disturb', { endpoint: 'auth/regCaptcha', errno: 700, errmsg: '今日次数已满' })
  await tap(app, '确定兑奖')
  await expectPath(app, verification)
  await expect(toast(app)).toContainText('今日次数已满')
  await app.page.goBack()
  await tap(app, '确定兑奖')
  await expectPath(app, verification)
  await expect(app.screen()).toContainText(/重新获取\(\d+S\)/)
  await expect(app.screen()).toContainText('请获取短信验证码')
})

test('contact details with a wrong code are not saved, whatever else changes meanwhile', async ({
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

test('a number is bound though the answer says nothing more', async ({ app, sandbox }) => {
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

test('a copy whose owner cannot be told offers to ask again', async ({ app, sandbox }) => {
  await app.signIn()
  const endpoint = 'series/works/user/have/:id'
  await sandbox.control('disturb', { endpoint, errno: 700, errmsg: '系统维护中' })
  await app.open('/seriesNft/pages/seriesWork/seriesWork?id=10003')
  await expect(app.screen()).toContainText('系统维护中')
  await tap(app, '重新加载')
  await expect(app.screen().getByText('转赠', { exact: true })).toBeVisible()
})

test('a buyer of whom the platform does not tell hears its reason', async ({ app, sandbox }) => {
  await app.signIn()
  await sandbox.control('disturb', { endpoint: 'user/index', errno: 700, errmsg: '账号审核中', times: 99 })
  await app.open('/culCreation/pages/goodsDetail/goodsDetail?id=10036')
  await tap(app, '立即购买')
  await expect(toast(app)).toContainText('账号审核中')
})
