import { phone } from './browser'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  advanceToDayOfMonth,
  expectPath,
  readPoster,
  requestAs,
  returnToPage,
  takeRequests,
  tap,
  toast,
} from './steps'

const level = '/vip/pages/vipLevel/vipLevel'
const withdrawal = '/vip/pages/rewardWithdarw/rewardWithdarw'

const DAY = 24 * 3600 * 1000

interface Rewards {
  balance: number
  rows: { type: number; reward: number; status?: number; fromName?: string }[]
}
const rewards = (sandbox: Sandbox, mobile = LIN) => sandbox.control<Rewards>('rewards', { mobile })

const mask = (app: App) => app.screen().locator('.overlay')

test('the member level opens the withdrawal only to who may withdraw @phone', async ({ app, sandbox }) => {
  await advanceToDayOfMonth(sandbox, 24)
  await app.signIn()
  await app.open(level)
  await expect(app.screen().locator('.levels')).toHaveText(/银质会员.*还差8人升级 金质会员/)
  const { balance } = await rewards(sandbox)
  await expect(app.screen().locator('.balance')).toContainText(`￥${balance.toLocaleString('en-US')}`)
  await expect(app.screen().locator('.row')).toHaveCount(5)
  await tap(app, '点击加载更多')
  await expect(app.screen().locator('.row')).toHaveCount(10)

  await tap(app, '提现')
  await expect(mask(app)).toContainText('未到提现操作时间')
  await tap(app, '知道了')
  await advanceToDayOfMonth(sandbox, 25)
  await returnToPage(app)
  await expect(async () => {
    await tap(app, '提现')
    await expectPath(app, withdrawal)
  }).toPass()
  // the identity number stays with the platform
  expect(await app.page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain('990101')
})

test('who has not said where the money should go is asked for it', async ({ app }) => {
  await app.signIn(SONG)
  await app.open(level)
  await tap(app, '提现')
  await expect(mask(app)).toContainText('请完善以下信息')
  await tap(app, '去完善')
  await expectPath(app, '/ucenter/pages/ucenter/accountSecurity/accountSecurity')
})

test.describe('a withdrawal', () => {
  const amount = (app: App) => app.screen().locator('.amount input')
  const send = (app: App) => app.screen().locator('.confirm').tap()
  const withdrawals = async (sandbox: Sandbox) =>
    (await rewards(sandbox)).rows
      .filter(({ type }) => type === 1)
      .map(({ reward, status }) => [reward, status])

  /** One of last month stands in the book already. */
  const EARLIER = [-600, 3]

  async function enter(app: App, sandbox: Sandbox) {
    await advanceToDayOfMonth(sandbox, 25)
    await app.signIn()
    await app.open(level)
    await tap(app, '提现')
    await expectPath(app, withdrawal)
    await expect(amount(app)).not.toHaveValue('')
  }

  test('is never more than there is, taxed, and sent once for two taps', async ({ app, sandbox }) => {
    const { balance } = await rewards(sandbox)
    await enter(app, sandbox)
    await amount(app).fill('1000')
    await expect(app.screen().locator('.after')).toHaveText('税后金额￥960')
    await amount(app).fill('99999')
    await sandbox.control('disturb', { endpoint: 'user/getReward', delay: 400 })
    await send(app)
    await send(app)
    await expectPath(app, '/vip/pages/applyWitharw/applyWitharw')
    expect(await takeRequests(sandbox, 'user/getReward')).toMatchObject([{ money: String(balance) }])
    await tap(app, '完成')
    await expectPath(app, level)
    await expect(app.screen().locator('.balance')).toContainText('￥0')
    await expect(app.screen().locator('.row').first()).toContainText('余额提现（提现中）')
    expect(await withdrawals(sandbox)).toEqual([[-balance, 2], EARLIER])

    await sandbox.control('moveClock', { ms: 3 * DAY })
    expect(await withdrawals(sandbox)).toEqual([[-balance, 3], EARLIER])
    expect((await rewards(sandbox)).balance).toBe(0)
  })

  test('whose answer is lost is looked for, not repeated', async ({ app, sandbox }) => {
    app.allowErrors(/ERR_EMPTY_RESPONSE/)
    await enter(app, sandbox)
    await amount(app).fill('200')
    await sandbox.control('disturb', { endpoint: 'user/getReward', lose: true })
    await send(app)
    await expectPath(app, '/vip/pages/applyWitharw/applyWitharw')
    await app.page.goBack()
    await send(app)
    await expect(toast(app)).toContainText('您有1笔提现正在处理中')
    expect(await withdrawals(sandbox)).toEqual([[-200, 2], EARLIER])
  })

  test('that the bank cannot pay comes back and can be asked for again', async ({ app, sandbox }) => {
    const { balance } = await rewards(sandbox)
    await enter(app, sandbox)
    const card = app.screen().locator('.field', { hasText: '银行卡号' }).locator('input')
    await card.fill('6225880100008822')
    await send(app)
    await expectPath(app, '/vip/pages/applyWitharw/applyWitharw')
    await sandbox.control('moveClock', { ms: 3 * DAY })
    expect((await rewards(sandbox)).balance).toBe(balance)
    const news = await requestAs<{ title: string }[]>(sandbox, LIN, 'message/list?type=0&page=1&pageSize=10')
    expect(news[0].title).toBe('奖励提现未成功')

    await tap(app, '完成')
    await expect(app.screen().locator('.row').first()).toContainText('余额提现（提现失败）')
    await tap(app, '提现')
    await expectPath(app, withdrawal)
  })
})

test('an order of a friend brings its share, and a refund takes it back', async ({ sandbox }) => {
  const before = (await rewards(sandbox)).balance
  const buy = <Data>(path: string, body?: object) => requestAs<Data>(sandbox, SONG, path, body)
  const cartId = await buy<number>('cart/fastadd', { goodsId: 10037, productId: 1003701, number: 1 })
  const { checkedAddress } = await buy<{ checkedAddress: { id: number } }>(`cart/checkout?cartId=${cartId}`)
  await buy('order/submit', { cartId, addressId: checkedAddress.id, couponId: 0 })
  const [{ id: orderId, actualPrice }] =
    await sandbox.control<{ id: number; actualPrice: number }[]>('orders')
  const { prepayId } = await buy<{ prepayId: string }>('order/prepay', { orderId })
  expect((await rewards(sandbox)).balance).toBe(before)
  await fetch(`${sandbox.base}/cashier/${prepayId}/pay`, { method: 'POST' })
  const share = Math.floor(actualPrice / 100)
  const fen = async () => Math.round((await rewards(sandbox)).balance * 100)
  expect(await fen()).toBe(Math.round(before * 100) + share)

  await sandbox.control('moveOrder', { orderId })
  const refundMoney = actualPrice / 100
  await buy('order/refund', { orderId, refundType: 1, refundReason: '不想要了', refundMoney, picUrls: [] })
  await sandbox.control('answerRefund', { orderId, status: 101 })
  const { id } = await buy<{ id: number }>(`order/refundDetail/${orderId}`)
  await buy('order/writeRefundShip', { id, shipChannel: 'SF', shipSn: 'SF1' })
  await sandbox.control('answerRefund', { orderId, status: 900 })
  expect((await rewards(sandbox)).balance).toBe(before)
})

const shareCode = '/pageCopy/pages/shareCode/shareCode'
const activity = '/pageCopy/pages/shareActive/shareActive'

/** Somebody new makes an account on this phone. */
async function registerHere(sandbox: Sandbox, mobile: string) {
  const call = (path: string, body: object) =>
    fetch(`${sandbox.base}/tamricwx/wx/${path}`, { method: 'POST', body: JSON.stringify(body) })
  await call('auth/regCaptcha', { mobile })
  const { code } = await sandbox.control<{ code: string }>('lastSms', { mobile })
  await call('auth/vlmr_register', { mobile, code, password: '0'.repeat(40) })
}

test('both posters of a share code lead new users to who shared it', async ({ app, sandbox }) => {
  await sandbox.control('guest', { mobile: LIN })
  await app.signIn()
  await app.open(shareCode)
  await expect(app.screen()).toContainText('注册用户17人，已有12人下单')
  const poster = {
    width: 1125,
    height: 1800,
    link: `${sandbox.base}/#/pages/first/first?recommand=recommend&recommandId=1`,
  }
  for (const button of ['分享海报', '特邀海报']) {
    await tap(app, button)
    expect(await readPoster(app)).toEqual(poster)
    await tap(app, '取消')
  }
  await fetch(`${sandbox.base}/tamricwx/wx/recommend/recommend?userId=1`)
  await registerHere(sandbox, '13900000021')
  await returnToPage(app)
  await expect(app.screen()).toContainText('注册用户18人，已有12人下单')
  await expect(app.screen().locator('.user').first()).toContainText('藏友0021')
  expect((await rewards(sandbox)).rows[0]).toMatchObject({ type: 6, reward: 20, fromName: '藏友0021' })
})

test('a friend who scans an invitation registers, and the inviter has the reward', async ({
  app,
  sandbox,
  browser,
}) => {
  await app.signIn()
  await app.open(`${activity}?actid=501`)
  await expect(app.screen().locator('.state')).toHaveText('距活动结束')
  await tap(app, '立即邀请')
  const { link, ...size } = await readPoster(app)
  expect(size).toEqual({ width: 960, height: 1320 })
  expect(link).toBe(`${sandbox.base}/#${activity}?scene=1-501`)
  await tap(app, '取消')

  const friend = await (await browser.newContext({ ...phone })).newPage()
  await friend.goto(link!)
  const card = friend.locator('uni-page').last().locator('.overlay')
  await expect(card).toContainText('听松客')
  await registerHere(sandbox, '13900000022')
  // signed in, as after the sign-in page
  const { token, userInfo } = await sandbox.control<{ token: string; userInfo: object }>('signIn', {
    mobile: '13900000022',
  })
  await card.getByText('去登录').tap()
  await friend.evaluate(
    ([token, data]) => {
      localStorage.setItem('token', token as string)
      localStorage.setItem('userInfo', JSON.stringify({ type: 'object', data }))
      history.back()
    },
    [token, userInfo],
  )
  await expect(friend.getByText('知道了')).toBeVisible()
  await expect(card.getByText('去登录')).toBeHidden()
  await friend.context().close()

  await returnToPage(app)
  await expect(app.screen().locator('.tip')).toHaveText('已获得160元现金奖励，再邀请2人即可提现！')
  await tap(app, '查看全部')
  await expect(app.screen().locator('.sheet .row')).toHaveCount(8)
  await expect(app.screen().locator('.sheet .row').first()).toContainText('藏友0022')
})

test('what the activity promises is paid once enough friends have come', async ({ sandbox }) => {
  const before = (await rewards(sandbox)).balance
  const bring = async (number: number) => {
    await fetch(`${sandbox.base}/tamricwx/wx/recommend/recommend?userId=1`)
    await fetch(`${sandbox.base}/tamricwx/wx/user/activity/details?id=501`)
    await registerHere(sandbox, `1390000003${number}`)
  }
  await bring(1)
  await bring(2)
  expect((await rewards(sandbox)).balance).toBe(before)
  await bring(3)
  expect((await rewards(sandbox)).balance).toBe(before + 200)
})

test('an invitation says when no more is paid for it, and ends with the activity', async ({
  app,
  sandbox,
}) => {
  await sandbox.control('activity', { most: 7 })
  await app.signIn()
  await app.open(`${activity}?actid=501`)
  await tap(app, '立即邀请')
  await expect(mask(app)).toContainText('不再享受现金奖励')
  await tap(app, '继续邀请')
  expect((await readPoster(app)).link).toContain('scene=1-501')
  await tap(app, '取消')

  await sandbox.control('activity', { endsIn: 3000 })
  await returnToPage(app)
  await expect(app.screen()).toContainText('活动已失效，即将为您跳转首页')
  await expectPath(app, '/pages/first/first')
})

test('a guest without an invitation signs in before inviting others', async ({ app }) => {
  await app.open(`${activity}?scene=99999-501`)
  await tap(app, '立即邀请')
  await expectPath(app, '/pages/auth/login/login')
  await expect(toast(app)).toBeHidden()
})
