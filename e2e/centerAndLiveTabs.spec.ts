import { expect, LIN, SONG, test, type App } from './fixtures'
import { expectPath, fill, requestAs, returnToPage, tap, toast } from './steps'

const userCenterPage = '/pages/center/center'
const liveTabPage = '/pages/live/live'

const CUP_PRODUCT_ID = 10037
const CUP_VARIANT_ID = 1003701

const counterValue = (app: App, label: string) =>
  app.screen().locator('.counter', { hasText: label }).locator('.count')
const badgeOfEntry = (app: App, label: string) =>
  app.screen().locator('.entry', { hasText: label }).locator('.badge')
const rooms = (app: App) => app.screen().locator('.room')

test.describe('user center', () => {
  test('updates the numbers of favorites and unpaid orders when the user returns', async ({
    app,
    sandbox,
  }) => {
    await app.signIn(SONG)
    await app.open(userCenterPage)
    await expect(app.screen()).toContainText('江南青瓦居')
    await expect(counterValue(app, '收藏')).toHaveText('0')
    const initialUnpaidCount = Number((await badgeOfEntry(app, '待付款').allTextContents())[0] ?? 0)

    const requestAsSong = <Path extends string>(path: Path, body?: object) =>
      requestAs(sandbox, SONG, path, body)
    await requestAsSong(`goods/detail?id=${CUP_PRODUCT_ID}`)
    await requestAsSong('collect/addordelete', { type: 0, valueId: CUP_PRODUCT_ID })
    const cartId = await requestAsSong('cart/fastadd', {
      goodsId: CUP_PRODUCT_ID,
      productId: CUP_VARIANT_ID,
      number: 1,
    })
    const { checkedAddress } = await requestAsSong(`cart/checkout?cartId=${cartId}`)
    await requestAsSong('order/submit', { cartId, addressId: checkedAddress!.id, couponId: 0 })
    await returnToPage(app)
    await expect(counterValue(app, '收藏')).toHaveText('1')
    await expect(counterValue(app, '足迹')).toHaveText('1')
    await expect(badgeOfEntry(app, '待付款')).toHaveText(String(initialUnpaidCount + 1))
  })

  test('opens the sign-in page when a guest taps any menu entry', async ({ app }) => {
    await app.open(userCenterPage)
    await expect(app.screen()).toContainText('请授权')
    for (const entry of ['收藏', '全部订单', '待收货', '我的藏卡', '地址管理', '请授权']) {
      await tap(app, entry)
      await expectPath(app, '/pages/auth/login/login')
      await app.page.goBack()
      await expect(app.screen()).toContainText('请授权')
    }
  })

  test('shows the data of the new user when another user signs in after an expired session', async ({
    app,
    sandbox,
  }) => {
    await app.signIn(SONG)
    await app.open(userCenterPage)
    await expect(counterValue(app, '收藏')).toHaveText('0')
    await sandbox.control('expireSessions', { mobile: SONG })
    const reply = app.page.waitForResponse(/user\/index/)
    await returnToPage(app)
    await reply
    await tap(app, '地址管理')
    await expectPath(app, '/pages/auth/login/login')
    await fill(app, '请输入手机号', LIN)
    await fill(app, '请输入登录密码', 'Velmora2026')
    await tap(app, '确定')
    await expectPath(app, userCenterPage)
    await expect(app.screen()).toContainText('山中听松客')
    await expect(counterValue(app, '分享')).toHaveText('17')
  })

  test('still shows the last known number of invited users when the server fails or is unreachable', async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/ERR_EMPTY_RESPONSE/)
    await app.signIn()
    await app.open(userCenterPage)
    await expect(counterValue(app, '分享')).toHaveText('17')
    await sandbox.control('injectFault', { errno: 502, times: 99 })
    await returnToPage(app)
    await expect(toast(app)).toHaveCount(0)
    await expect(counterValue(app, '分享')).toHaveText('17')

    await sandbox.control('clearFaults')
    await sandbox.control('injectFault', { dropRequest: true, times: 99 })
    await returnToPage(app)
    await expect(toast(app)).toContainText('系统内部错误')
    await expect(counterValue(app, '分享')).toHaveText('17')
  })

  test('shows different menu entries and tabs in each mall', async ({ app }) => {
    await app.signIn()
    await app.open('/pages/first/first')
    await app.screen().locator('.mall').first().waitFor()
    const malls = [
      {
        folder: 'culCreation',
        navType: 1,
        tabCount: 5,
        counterCount: 4,
        partnerButtonCount: 1,
        activityCount: 1,
      },
      {
        folder: 'modernArt',
        navType: 2,
        tabCount: 4,
        counterCount: 4,
        partnerButtonCount: 1,
        activityCount: 1,
      },
      {
        folder: 'zefDANFT',
        navType: 3,
        tabCount: 2,
        counterCount: 4,
        partnerButtonCount: 0,
        activityCount: 0,
      },
      {
        folder: 'ancientArt',
        navType: 0,
        tabCount: 4,
        counterCount: 3,
        partnerButtonCount: 0,
        activityCount: 1,
      },
    ]
    for (const { folder, navType, tabCount, counterCount, partnerButtonCount, activityCount } of malls) {
      // reset the last visited mall, which the page would show for `navtype=0`
      await app.page.evaluate(() => localStorage.setItem('navType', '{"type":"number","data":0}'))
      await app.open(`/${folder}/pages/center/center?navtype=${navType}`)
      await expect(app.screen().locator('.tab')).toHaveCount(tabCount)
      await expect(app.screen().locator('.counter')).toHaveCount(counterCount)
      await expect(app.screen().getByText('加入合作')).toHaveCount(partnerButtonCount)
      await expect(app.screen().locator('.activity')).toHaveCount(activityCount)
    }
    await app.open('/culCreation/pages/center/center')
    await tap(app, '加入合作')
    await expect(toast(app)).toContainText('暂未开放，敬请期待！')
  })
})

test.describe('list of live rooms', () => {
  test('shows the live rooms of the last tapped category, even if replies are late', async ({
    app,
    sandbox,
  }) => {
    await app.open(liveTabPage)
    await expect(rooms(app)).toHaveCount(12)
    await sandbox.control('injectFault', { endpoint: 'live/getLiveInfo', delay: 600 })
    await tap(app, '书画')
    await tap(app, '瓷器')
    await expect(rooms(app)).toHaveCount(3)
    await app.page.waitForTimeout(700)
    await expect(rooms(app).first()).toContainText('单色釉瓶')

    await sandbox.control('injectFault', { endpoint: 'live/getLiveInfo', errno: 700 })
    await tap(app, '玉与铜')
    await expect(rooms(app)).toHaveCount(0)
    await tap(app, '重新加载')
    await expect(rooms(app)).not.toHaveCount(0)
  })

  test('keeps the scroll position of the list when the user returns from a live room', async ({ app }) => {
    await app.open(liveTabPage)
    await rooms(app).last().tap()
    await expectPath(app, '/liveRooms/pages/liveRoom/liveRoom')
    await app.screen().getByRole('button', { name: '返回' }).tap()
    await expectPath(app, liveTabPage)
    await expect(rooms(app).last()).toBeInViewport()
  })

  test('does not open a live room after the user has switched to another tab', async ({ app }) => {
    await app.open(liveTabPage)
    await rooms(app).first().tap()
    await expect(toast(app)).toContainText('加载中...')
    await app.page.locator('uni-tabbar').getByText('首页', { exact: true }).tap()
    await expectPath(app, '/pages/first/first')
    await app.page.waitForTimeout(2200)
    await expectPath(app, '/pages/first/first')
    await expect(toast(app).filter({ hasText: '敬请期待' })).toHaveCount(0)
  })
})
