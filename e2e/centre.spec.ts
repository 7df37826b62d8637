import { expect, LIN, SONG, test, type App } from './fixtures'
import { expectPath, fill, requestAs, returnToPage, tap, toast } from './steps'

const centre = '/pages/center/center'
const live = '/pages/live/live'

const CUP = 10037
const CUP_PRODUCT = 1003701

const counter = (app: App, label: string) =>
  app.screen().locator('.counter', { hasText: label }).locator('.count')
const badge = (app: App, label: string) =>
  app.screen().locator('.entry', { hasText: label }).locator('.badge')
const rooms = (app: App) => app.screen().locator('.room')

test.describe('a member centre', () => {
  test('counts on each show what the member has by then', async ({ app, sandbox }) => {
    await app.signIn(SONG)
    await app.open(centre)
    await expect(app.screen()).toContainText('青瓦居')
    await expect(counter(app, '收藏')).toHaveText('0')
    const unpaid = Number((await badge(app, '待付款').allTextContents())[0] ?? 0)

    const call = <Data>(path: string, body?: object) => requestAs<Data>(sandbox, SONG, path, body)
    await call(`goods/detail?id=${CUP}`)
    await call('collect/addordelete', { type: 0, valueId: CUP })
    const cartId = await call<number>('cart/fastadd', { goodsId: CUP, productId: CUP_PRODUCT, number: 1 })
    const { checkedAddress } = await call<{ checkedAddress: { id: number } }>(
      `cart/checkout?cartId=${cartId}`,
    )
    await call('order/submit', { cartId, addressId: checkedAddress.id, couponId: 0 })
    await returnToPage(app)
    await expect(counter(app, '收藏')).toHaveText('1')
    await expect(counter(app, '足迹')).toHaveText('1')
    await expect(badge(app, '待付款')).toHaveText(String(unpaid + 1))
  })

  test('leads a visitor from every entry to the sign-in', async ({ app }) => {
    await app.open(centre)
    await expect(app.screen()).toContainText('请授权')
    for (const entry of ['收藏', '全部订单', '待收货', '我的藏卡', '地址管理', '请授权']) {
      await tap(app, entry)
      await expectPath(app, '/pages/auth/login/login')
      await app.page.goBack()
      await expect(app.screen()).toContainText('请授权')
    }
  })

  test('passes nobody through after the session has ended, and fills in after the next sign-in', async ({
    app,
    sandbox,
  }) => {
    await app.signIn(SONG)
    await app.open(centre)
    await expect(counter(app, '收藏')).toHaveText('0')
    await sandbox.control('expire', { mobile: SONG })
    const refusal = app.page.waitForResponse(/user\/index/)
    await returnToPage(app)
    await refusal
    await tap(app, '地址管理')
    await expectPath(app, '/pages/auth/login/login')
    await fill(app, '请输入手机号', LIN)
    await fill(app, '请输入登录密码', 'Velmora2026')
    await tap(app, '确定')
    await expectPath(app, centre)
    await expect(app.screen()).toContainText('听松客')
    await expect(counter(app, '分享')).toHaveText('17')
  })

  test('keeps what it shows when the server refuses or is gone', async ({ app, sandbox }) => {
    app.allowErrors(/ERR_EMPTY_RESPONSE/)
    await app.signIn()
    await app.open(centre)
    await expect(counter(app, '分享')).toHaveText('17')
    await sandbox.control('disturb', { errno: 502, times: 99 })
    await returnToPage(app)
    await expect(toast(app)).toHaveCount(0)
    await expect(counter(app, '分享')).toHaveText('17')

    await sandbox.control('calm')
    await sandbox.control('disturb', { drop: true, times: 99 })
    await returnToPage(app)
    await expect(toast(app)).toContainText('系统内部错误')
    await expect(counter(app, '分享')).toHaveText('17')
  })

  test('differs from mall to mall', async ({ app }) => {
    await app.signIn()
    await app.open('/pages/first/first')
    await app.screen().locator('.mall').first().waitFor()
    const malls = [
      { folder: 'culCreation', navtype: 1, tabs: 5, counters: 4, partners: 1, activity: 1 },
      { folder: 'modernArt', navtype: 2, tabs: 4, counters: 4, partners: 1, activity: 1 },
      { folder: 'zefDANFT', navtype: 3, tabs: 2, counters: 4, partners: 0, activity: 0 },
      { folder: 'ancientArt', navtype: 0, tabs: 4, counters: 3, partners: 0, activity: 1 },
    ]
    for (const { folder, navtype, tabs, counters, partners, activity } of malls) {
      // the mall that the user comes from; 0 in a link stands for it
      await app.page.evaluate(() => localStorage.setItem('navType', '{"type":"number","data":0}'))
      await app.open(`/${folder}/pages/center/center?navtype=${navtype}`)
      await expect(app.screen().locator('.tab')).toHaveCount(tabs)
      await expect(app.screen().locator('.counter')).toHaveCount(counters)
      await expect(app.screen().getByText('加入合作')).toHaveCount(partners)
      await expect(app.screen().locator('.activity')).toHaveCount(activity)
    }
    await app.open('/culCreation/pages/center/center')
    await tap(app, '加入合作')
    await expect(toast(app)).toContainText('暂未开放，敬请期待！')
  })
})

test.describe('the live tab', () => {
  test('shows the rooms of the category that was tapped last', async ({ app, sandbox }) => {
    await app.open(live)
    await expect(rooms(app)).toHaveCount(12)
    await sandbox.control('disturb', { endpoint: 'live/getLiveInfo', delay: 600 })
    await tap(app, '书画')
    await tap(app, '瓷器')
    await expect(rooms(app)).toHaveCount(3)
    await app.page.waitForTimeout(700)
    await expect(rooms(app).first()).toContainText('单色釉瓶')

    await sandbox.control('disturb', { endpoint: 'live/getLiveInfo', errno: 502 })
    await tap(app, '玉与铜')
    await expect(rooms(app)).toHaveCount(0)
    await tap(app, '重新加载')
    await expect(rooms(app)).not.toHaveCount(0)
  })

  test('pulls nobody into a room who has gone on', async ({ app }) => {
    await app.open(live)
    await rooms(app).first().tap()
    await expect(toast(app)).toContainText('加载中...')
    await app.page.locator('uni-tabbar').getByText('首页', { exact: true }).tap()
    await expectPath(app, '/pages/first/first')
    await app.page.waitForTimeout(2200)
    await expectPath(app, '/pages/first/first')
    await expect(toast(app).filter({ hasText: '敬请期待' })).toHaveCount(0)
  })
})
