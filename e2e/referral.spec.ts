import { phoneDevice } from './browser'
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

const levelPage = '/vip/pages/vipLevel/vipLevel'
const withdrawalPage = '/vip/pages/rewardWithdarw/rewardWithdarw'

const DAY_MS = 24 * 3600 * 1000

interface Rewards {
  balance: number
  /**
   * The history of rewards and withdrawals. Withdrawals have the type 1 and a negative `reward`. `fromName` is the name
   * of the invitee who has earned the reward.
   */
  rows: { type: number; reward: number; status?: number; fromName?: string }[]
}
const fetchRewards = (sandbox: Sandbox, mobile = LIN) => sandbox.control<Rewards>('getRewards', { mobile })

const overlay = (app: App) => app.screen().locator('.overlay')

test(
  'does not open the withdrawal page before the 25th of the month',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await advanceToDayOfMonth(sandbox, 24)
    await app.signIn()
    await app.open(levelPage)
    await expect(app.screen().locator('.levels')).toHaveText(/银质会员.*还差8人升级 金质会员/)
    const { balance } = await fetchRewards(sandbox)
    await expect(app.screen().locator('.balance')).toContainText(`￥${balance.toLocaleString('en-US')}`)
    await expect(app.screen().locator('.row')).toHaveCount(5)
    await tap(app, '点击加载更多')
    await expect(app.screen().locator('.row')).toHaveCount(10)

    await tap(app, '提现')
    await expect(overlay(app)).toContainText('未到提现操作时间')
    await tap(app, '知道了')
    await advanceToDayOfMonth(sandbox, 25)
    await returnToPage(app)
    await expect(async () => {
      await tap(app, '提现')
      await expectPath(app, withdrawalPage)
    }).toPass()
    // the identity number is not stored on the phone
    expect(await app.page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain('990101')
  },
)

test('asks for missing bank details before a withdrawal', async ({ app }) => {
  await app.signIn(SONG)
  await app.open(levelPage)
  await tap(app, '提现')
  await expect(overlay(app)).toContainText('请完善以下信息')
  await tap(app, '去完善')
  await expectPath(app, '/ucenter/pages/ucenter/accountSecurity/accountSecurity')
})

test.describe('reward withdrawal', () => {
  const amountField = (app: App) => app.screen().locator('.amount input')
  const submitWithdrawal = (app: App) => app.screen().locator('.confirm').tap()
  const fetchWithdrawals = async (sandbox: Sandbox) =>
    (await fetchRewards(sandbox)).rows
      .filter(({ type }) => type === 1)
      .map(({ reward, status }) => [reward, status])

  /** Amount (-600 yuan) and status (3 for completed) of a withdrawal that the history already contains. */
  const EARLIER_WITHDRAWAL = [-600, 3]

  async function openWithdrawal(app: App, sandbox: Sandbox) {
    await advanceToDayOfMonth(sandbox, 25)
    await app.signIn()
    await app.open(levelPage)
    await tap(app, '提现')
    await expectPath(app, withdrawalPage)
    await expect(amountField(app)).not.toHaveValue('')
  }

  test('withdraws at most the balance, and only once if the user taps twice', async ({ app, sandbox }) => {
    const { balance } = await fetchRewards(sandbox)
    await openWithdrawal(app, sandbox)
    await amountField(app).fill('1000')
    await expect(app.screen().locator('.after')).toHaveText('税后金额￥960')
    await amountField(app).fill('99999')
    await submitWithdrawal(app)
    await expect(toast(app)).toContainText('输入内容已自动调整')
    await expect(amountField(app)).toHaveValue(String(balance))
    await expect(toast(app)).toBeHidden()
    await sandbox.control('injectFault', { endpoint: 'user/getReward', delay: 400 })
    await submitWithdrawal(app)
    await submitWithdrawal(app)
    await expectPath(app, '/vip/pages/applyWitharw/applyWitharw')
    expect(await takeRequests(sandbox, 'user/getReward')).toMatchObject([{ money: String(balance) }])
    await tap(app, '完成')
    await expectPath(app, levelPage)
    await expect(app.screen().locator('.balance')).toContainText('￥0')
    await expect(app.screen().locator('.row').first()).toContainText('余额提现（提现中）')
    expect(await fetchWithdrawals(sandbox)).toEqual([[-balance, 2], EARLIER_WITHDRAWAL])

    await sandbox.control('advanceClock', { ms: 3 * DAY_MS })
    expect(await fetchWithdrawals(sandbox)).toEqual([[-balance, 3], EARLIER_WITHDRAWAL])
    expect((await fetchRewards(sandbox)).balance).toBe(0)
  })

  test('does not send a withdrawal again when the reply is lost', async ({ app, sandbox }) => {
    app.allowErrors(/ERR_EMPTY_RESPONSE/)
    await openWithdrawal(app, sandbox)
    await amountField(app).fill('200')
    await sandbox.control('injectFault', { endpoint: 'user/getReward', dropReply: true })
    await submitWithdrawal(app)
    await expectPath(app, '/vip/pages/applyWitharw/applyWitharw')
    await app.page.goBack()
    await expectPath(app, levelPage)
    await tap(app, '提现')
    await expect(overlay(app)).toContainText('您有1笔提现正在处理中')
    expect(await fetchWithdrawals(sandbox)).toEqual([[-200, 2], EARLIER_WITHDRAWAL])
  })

  test('returns the amount to the balance if the bank rejects the withdrawal', async ({ app, sandbox }) => {
    const { balance } = await fetchRewards(sandbox)
    await openWithdrawal(app, sandbox)
    const cardNumberField = app.screen().locator('.field', { hasText: '银行卡号' }).locator('input')
    await cardNumberField.fill('6225880100008822')
    await submitWithdrawal(app)
    await expectPath(app, '/vip/pages/applyWitharw/applyWitharw')
    await sandbox.control('advanceClock', { ms: 3 * DAY_MS })
    expect((await fetchRewards(sandbox)).balance).toBe(balance)
    const notices = await requestAs(sandbox, LIN, 'message/list?type=0&page=1&pageSize=10')
    expect(notices[0].title).toBe('奖励提现未成功')

    await tap(app, '完成')
    await expect(app.screen().locator('.row').first()).toContainText('余额提现（提现失败）')
    await tap(app, '提现')
    await expectPath(app, withdrawalPage)
  })
})

test('rewards the inviter for an order of an invitee, and takes the reward back after a refund', async ({
  sandbox,
}) => {
  const initialBalance = (await fetchRewards(sandbox)).balance
  const requestAsBuyer = <Path extends string>(path: Path, body?: object) =>
    requestAs(sandbox, SONG, path, body)
  const cartId = await requestAsBuyer('cart/fastadd', {
    goodsId: 10037,
    productId: 1003701,
    number: 1,
  })
  const { checkedAddress } = await requestAsBuyer(`cart/checkout?cartId=${cartId}`)
  const orderRequest = { cartId, addressId: checkedAddress!.id, couponId: 0 }
  const { orderId } = await requestAsBuyer('order/submit', orderRequest)
  const orders = await sandbox.control<{ id: number; actualPrice: number }[]>('listOrders')
  const { actualPrice } = orders.find(({ id }) => id === orderId)!
  const { prepayId } = await requestAsBuyer('order/prepay', { orderId })
  expect((await fetchRewards(sandbox)).balance).toBe(initialBalance)
  await fetch(`${sandbox.baseUrl}/cashier/${prepayId}/pay`, { method: 'POST' })
  const rewardInCents = Math.floor(actualPrice / 100)
  const fetchBalanceInCents = async () => Math.round((await fetchRewards(sandbox)).balance * 100)
  expect(await fetchBalanceInCents()).toBe(Math.round(initialBalance * 100) + rewardInCents)

  await sandbox.control('advanceOrder', { orderId })
  const refundMoney = actualPrice / 100
  await requestAsBuyer('order/refund', {
    orderId,
    refundType: 1,
    refundReason: '不想要了',
    refundMoney,
    picUrls: [],
  })
  await sandbox.control('answerRefund', { orderId, status: 101 })
  const { id } = await requestAsBuyer(`order/refundDetail/${orderId}`)
  await requestAsBuyer('order/writeRefundShip', { id, shipChannel: 'SF', shipSn: 'SF1' })
  await sandbox.control('answerRefund', { orderId, status: 900 })
  expect((await fetchRewards(sandbox)).balance).toBe(initialBalance)
})

const shareCodePage = '/pageCopy/pages/shareCode/shareCode'
const activityPage = '/pageCopy/pages/shareActive/shareActive'

/**
 * Registers a new user. The sandbox credits the inviter whose invitation a guest has opened last, because the request
 * doesn't name an inviter.
 */
async function registerInvitee(sandbox: Sandbox, mobile: string) {
  const sendPost = (path: string, body: object) =>
    fetch(`${sandbox.baseUrl}/tamricwx/wx/${path}`, { method: 'POST', body: JSON.stringify(body) })
  await sendPost('auth/regCaptcha', { mobile })
  const { code } = await sandbox.control<{ code: string }>('lastSms', { mobile })
  await sendPost('auth/vlmr_register', { mobile, code, password: '0'.repeat(40) })
}

test('creates posters that credit the inviter for new users', { tag: '@phone' }, async ({ app, sandbox }) => {
  await sandbox.control('makeSpecialGuest', { mobile: LIN })
  await app.signIn()
  await app.open(levelPage)
  await app.goTo(shareCodePage)
  await expect(app.screen()).toContainText('注册用户17人，已有12人下单')
  const expectedPoster = {
    width: 1125,
    height: 1800,
    link: `${sandbox.baseUrl}/#/pages/first/first?recommand=recommend&recommandId=1`,
  }
  for (const button of ['分享海报', '特邀海报']) {
    await tap(app, button)
    expect(await readPoster(app)).toEqual(expectedPoster)
    await tap(app, '分享')
    // browsers that can't share pictures save them
    await expect(toast(app)).toHaveText(/分享成功|保存成功/)
    // going back must close only the poster, not the page
    await app.page.goBack()
    await expect(app.screen().getByText('取消', { exact: true })).toHaveCount(0)
    await expectPath(app, shareCodePage)
  }
  await fetch(`${sandbox.baseUrl}/tamricwx/wx/recommend/recommend?userId=1`)
  await registerInvitee(sandbox, '13900000021')
  await returnToPage(app)
  await expect(app.screen()).toContainText('注册用户18人，已有12人下单')
  await expect(app.screen().locator('.user').first()).toContainText('藏友0021')
  expect((await fetchRewards(sandbox)).rows[0]).toMatchObject({ type: 6, reward: 20, fromName: '藏友0021' })
})

test('rewards the inviter after an invitee has scanned the QR code and registered', async ({
  app,
  sandbox,
  browser,
}) => {
  await app.signIn()
  await app.open(`${activityPage}?actid=501`)
  await expect(app.screen().locator('.state')).toHaveText('距活动结束')
  await tap(app, '立即邀请')
  const { link, ...size } = await readPoster(app)
  expect(size).toEqual({ width: 960, height: 1320 })
  expect(link).toBe(`${sandbox.baseUrl}/#${activityPage}?scene=1-501`)
  await tap(app, '取消')

  const inviteePage = await (await browser.newContext({ ...phoneDevice })).newPage()
  await inviteePage.goto(link!)
  const invitation = inviteePage.locator('uni-page').last().locator('.overlay')
  await expect(invitation).toContainText('山中听松客')
  await registerInvitee(sandbox, '13900000022')
  // sign in by writing the user into the storage, as the sign-in page would do
  const { token, userInfo } = await sandbox.control<{ token: string; userInfo: object }>('signIn', {
    mobile: '13900000022',
  })
  await invitation.getByText('去登录').tap()
  await inviteePage.evaluate(
    ([token, data]) => {
      localStorage.setItem('token', token as string)
      localStorage.setItem('userInfo', JSON.stringify({ type: 'object', data }))
      history.back()
    },
    [token, userInfo],
  )
  await expect(inviteePage.getByText('知道了')).toBeVisible()
  await expect(invitation.getByText('去登录')).toBeHidden()
  await inviteePage.context().close()

  await returnToPage(app)
  await expect(app.screen().locator('.tip')).toHaveText('已获得160元现金奖励，再邀请2人即可提现！')
  await tap(app, '查看全部')
  await expect(app.screen().locator('.sheet .row')).toHaveCount(8)
  await expect(app.screen().locator('.sheet .row').first()).toContainText('藏友0022')
})

test('pays the reward of an invitation activity only after enough invitees have registered', async ({
  sandbox,
}) => {
  const initialBalance = (await fetchRewards(sandbox)).balance
  const inviteUser = async (lastPhoneDigit: number) => {
    await fetch(`${sandbox.baseUrl}/tamricwx/wx/recommend/recommend?userId=1`)
    await fetch(`${sandbox.baseUrl}/tamricwx/wx/user/activity/details?id=501`)
    await registerInvitee(sandbox, `1390000003${lastPhoneDigit}`)
  }
  await inviteUser(1)
  await inviteUser(2)
  expect((await fetchRewards(sandbox)).balance).toBe(initialBalance)
  await inviteUser(3)
  expect((await fetchRewards(sandbox)).balance).toBe(initialBalance + 200)
})

test('warns inviters who have reached the limit of rewarded invitees', async ({ app, sandbox }) => {
  await sandbox.control('updateInviteActivity', { maxInvitees: 7 })
  await app.signIn()
  await app.open(`${activityPage}?actid=501`)
  await tap(app, '立即邀请')
  await expect(overlay(app)).toContainText('不再享受现金奖励')
  await tap(app, '继续邀请')
  expect((await readPoster(app)).link).toContain('scene=1-501')
  await tap(app, '取消')
})

test('opens the home page when the invitation activity on screen ends', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${activityPage}?actid=501`)
  await expect(app.screen().getByText('立即邀请')).toBeVisible()
  await sandbox.control('updateInviteActivity', { endsIn: 3000 })
  await returnToPage(app)
  await expect(app.screen()).toContainText('活动已失效，即将为您跳转首页')
  await expectPath(app, '/pages/first/first')
})

test('asks a guest to sign in before inviting others', async ({ app }) => {
  await app.open(`${activityPage}?scene=99999-501`)
  await tap(app, '立即邀请')
  await expectPath(app, '/pages/auth/login/login')
  await expect(toast(app)).toBeHidden()
})
