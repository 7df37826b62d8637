import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { dialog, expectPath, requestAs, takeRequests, tap, toast } from './steps'

const detailsPage = '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails'
const applicationPage = '/pages/buyTogether/buyTogether/buyTogether'
const successPage = '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess'
const historyPage = '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord'

/** Id of a product in a group buy that runs for days. Other users have applied for 45 shares. */
const BAMBOO_PRODUCT_ID = 10004
const POINTS_PER_SHARE = 818
/** Id of another product in a group buy that runs for days. */
const BANGLE_PRODUCT_ID = 10066
const POINTS_PER_BANGLE_SHARE = 728
/** Points that the buyer (SONG) starts with. */
const INITIAL_POINTS = 30_000

const SECOND_MS = 1000
const HOUR_MS = 3600 * SECOND_MS

const shareCountField = (app: App) => app.screen().locator('.number input')
const joinButton = (app: App) => app.screen().locator('.join')
const confirmButton = (app: App) => app.screen().locator('.confirm')
const groupBuyStatus = (app: App) => app.screen().locator('.strip')

const fetchPoints = async (sandbox: Sandbox) =>
  (await requestAs(sandbox, SONG, 'userCredit/getUserCredit'))[0].activePoints
/** Returns the group-buy applications sent to the server, and clears the request log. */
const takeApplications = async (sandbox: Sandbox) =>
  (await takeRequests(sandbox, 'order/coPurchasing')).filter((input) => 'goodsId' in input)

async function openApplication(app: App) {
  await app.signIn(SONG)
  await app.open(`${applicationPage}?id=${BAMBOO_PRODUCT_ID}`)
  await expect(app.screen()).toContainText('您的申购上限为36张')
}

test(
  'charges points for a group-buy application, and refunds the points for shares that are not allocated',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn(SONG)
    await app.open('/pages/buyTogether/buyTogetherList/buyTogetherList?id=100104')
    await app.screen().locator('.card', { hasText: '清风劲节' }).tap()
    await expect(groupBuyStatus(app)).toContainText(`${POINTS_PER_SHARE}积分 /张`)
    await joinButton(app).tap()
    await expect(app.screen()).toContainText('您的申购上限为36张')

    await sandbox.control('takeRequests')
    await confirmButton(app).tap()
    await expect(dialog(app)).toContainText('请输入购买张数')
    await dialog(app).getByText('确定').tap()
    expect(await takeApplications(sandbox)).toEqual([])

    await shareCountField(app).fill('3')
    await shareCountField(app).fill('37')
    await expect(shareCountField(app)).toHaveValue('36')
    await shareCountField(app).fill('362')
    await expect(shareCountField(app)).toHaveValue('36')
    await shareCountField(app).fill('15')
    await sandbox.control('injectFault', { endpoint: 'order/coPurchasing', delay: 400, times: 2 })
    await confirmButton(app).tap()
    await confirmButton(app).tap()
    await expectPath(app, successPage)
    expect(await takeApplications(sandbox)).toEqual([{ goodsId: BAMBOO_PRODUCT_ID, count: 15 }])
    expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - 15 * POINTS_PER_SHARE)

    await tap(app, '查看合买记录')
    await expect(app.screen()).toContainText('中签结果未公布')
    await expect(app.screen()).not.toContainText('中签数量')

    // users have applied for 62 shares, but only 31 exist. Each application gets half of its shares, rounded down. The
    // remaining share goes to the earliest application
    await sandbox.control('updateGroupBuy', { id: BAMBOO_PRODUCT_ID, shares: 31, endsIn: 0 })
    await expect.poll(() => fetchPoints(sandbox)).toBe(INITIAL_POINTS - 7 * POINTS_PER_SHARE)
    await app.open(historyPage)
    await expect(app.screen()).toContainText('已中签')
    await expect(app.screen()).toContainText(`合买总价${(7 * POINTS_PER_SHARE).toLocaleString('en')}积分`)
    const [notice] = await requestAs(sandbox, SONG, 'message/list?type=0&page=1&pageSize=5')
    expect(notice.message).toContain(`中签 7 张。未中签部分的 ${8 * POINTS_PER_SHARE} 积分已退回`)
  },
)

test('asks guests to sign in before they apply for a group buy', async ({ app }) => {
  await app.open(`${applicationPage}?id=${BAMBOO_PRODUCT_ID}`)
  await confirmButton(app).tap()
  await expectPath(app, '/pages/auth/login/login')
})

test('shows a changed price instead of charging it for a group-buy application', async ({ app, sandbox }) => {
  await openApplication(app)
  await shareCountField(app).fill('2')
  await sandbox.control('updateGroupBuy', { id: BAMBOO_PRODUCT_ID, pointsPrice: 900 })
  await confirmButton(app).tap()
  await expect(toast(app)).toContainText('价格已变化')
  await expect(app.screen()).toContainText('900积分/张')
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS)
  await confirmButton(app).tap()
  await expectPath(app, successPage)
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - 2 * 900)
})

test('refunds all points if no shares are allocated to a group-buy application', async ({ app, sandbox }) => {
  await openApplication(app)
  await shareCountField(app).fill('1')
  await confirmButton(app).tap()
  await expectPath(app, successPage)
  await sandbox.control('updateGroupBuy', { id: BAMBOO_PRODUCT_ID, shares: 1, endsIn: 0 })
  await expect.poll(() => fetchPoints(sandbox)).toBe(INITIAL_POINTS)
  await app.open(historyPage)
  await expect(app.screen()).toContainText('未中签')
})

test('does not send a group-buy application again when the reply is lost', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  const earlierApplicationCount = 10
  for (let index = 0; index < earlierApplicationCount; index++) {
    await requestAs(sandbox, SONG, 'order/coPurchasing', { goodsId: BAMBOO_PRODUCT_ID, count: 1 })
    // the app recognizes the order of the applications by their times
    await sandbox.control('advanceClock', { ms: SECOND_MS })
  }
  // sort the applications from oldest to newest, which puts the new application on page 2. The app must find it there
  await app.page.route('**/order/coPurchasing?*', async (route) => {
    const url = new URL(route.request().url())
    const startIndex = (Number(url.searchParams.get('page')) - 1) * 10
    url.search = 'page=1&size=100'
    const response = await route.fetch({ url: url.href })
    const { data, ...reply } = (await response.json()) as { data: { list: object[] } }
    const applications = data.list.reverse().slice(startIndex, startIndex + 10)
    await route.fulfill({ response, json: { ...reply, data: { list: applications, totalPages: 2 } } })
  })
  await app.signIn(SONG)
  await app.open(`${applicationPage}?id=${BAMBOO_PRODUCT_ID}`)
  await shareCountField(app).fill('2')
  await sandbox.control('takeRequests')
  await app.page.route(
    '**/order/coPurchasing',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await confirmButton(app).tap()
  await expectPath(app, successPage)
  expect(await takeApplications(sandbox)).toHaveLength(1)
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - (earlierApplicationCount + 2) * POINTS_PER_SHARE)
})

test('does not send a second group-buy application while the first one is pending', async ({
  app,
  sandbox,
}) => {
  await app.signIn(SONG)
  await app.open(`${detailsPage}?id=${BAMBOO_PRODUCT_ID}`)
  await joinButton(app).tap()
  await expect(app.screen()).toContainText('您的申购上限为36张')
  await shareCountField(app).fill('2')
  await sandbox.control('takeRequests')
  let deliverRequest = () => {}
  const deliverySignal = new Promise<void>((resolve) => (deliverRequest = resolve))
  await app.page.route('**/order/coPurchasing', async (route) => {
    if (route.request().method() === 'POST') await deliverySignal
    await route.continue()
  })
  await confirmButton(app).tap()
  await expect(toast(app)).toContainText('暂未收到答复')
  // if the user applies again, the app must not send a second application, but show the result of the pending one
  await app.page.goBack()
  await expectPath(app, detailsPage)
  await joinButton(app).tap()
  await expect(app.screen()).toContainText(/您的申购上限为\d+张/)
  await shareCountField(app).fill('3')
  await confirmButton(app).tap()
  await expect(confirmButton(app)).toHaveText('提交中...')
  deliverRequest()
  await expect(dialog(app)).toContainText('您之前申请的2张已提交')
  expect(await takeApplications(sandbox)).toHaveLength(1)
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - 2 * POINTS_PER_SHARE)
})

test('after an app restart, tells the user that the earlier group-buy application has succeeded', async ({
  app,
  sandbox,
}) => {
  await openApplication(app)
  await shareCountField(app).fill('3')
  let isApplicationSent = false
  await app.page.route('**/order/coPurchasing*', async (route) => {
    const isApplicationRequest = route.request().method() === 'POST'
    if (!isApplicationRequest && !isApplicationSent) return route.continue()
    // after the application has been sent, the app receives no more replies
    isApplicationSent = true
    if (isApplicationRequest) await route.fetch()
  })
  await confirmButton(app).tap()
  await expect.poll(() => fetchPoints(sandbox)).toBe(INITIAL_POINTS - 3 * POINTS_PER_SHARE)
  await app.page.reload()
  await app.page.unrouteAll({ behavior: 'ignoreErrors' })
  await expect(app.screen()).toContainText('您的申购上限为33张')
  await shareCountField(app).fill('3')
  await confirmButton(app).tap()
  await expect(dialog(app)).toContainText('您之前申请的3张已提交')
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - 3 * POINTS_PER_SHARE)
  await dialog(app).getByText('确定').tap()
  await confirmButton(app).tap()
  await expectPath(app, successPage)
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - 6 * POINTS_PER_SHARE)
})

test('accepts group-buy applications for two products with the same name', async ({ app, sandbox }) => {
  await sandbox.control('updateGroupBuy', { id: BANGLE_PRODUCT_ID, name: '清风劲节' })
  await app.signIn(SONG)
  await app.open(`${applicationPage}?id=${BANGLE_PRODUCT_ID}`)
  await shareCountField(app).fill('3')
  // the server receives the application, but the app does not get the reply
  await app.page.route('**/order/coPurchasing', (route) => void route.fetch(), { times: 1 })
  await confirmButton(app).tap()
  await expect.poll(() => fetchPoints(sandbox)).toBe(INITIAL_POINTS - 3 * POINTS_PER_BANGLE_SHARE)

  await app.open(`${applicationPage}?id=${BAMBOO_PRODUCT_ID}`)
  await shareCountField(app).fill('2')
  await confirmButton(app).tap()
  await expectPath(app, successPage)
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - 3 * POINTS_PER_BANGLE_SHARE - 2 * POINTS_PER_SHARE)
})

test('lets users add a group buy to their favorites and remove it', async ({ app }) => {
  await app.signIn(SONG)
  // the URL of the general product page redirects to the group buy
  await app.open(`/pages/goods/goods?id=${BAMBOO_PRODUCT_ID}`)
  await expectPath(app, detailsPage)
  for (const [message, favoritesText] of [
    ['收藏成功', '清风劲节'],
    ['已取消收藏', '你还没有收藏商品'],
  ]) {
    await app.open(`${detailsPage}?id=${BAMBOO_PRODUCT_ID}`)
    await tap(app, message === '收藏成功' ? '收藏' : '已收藏')
    await expect(toast(app)).toContainText(message)
    await app.open('/ucenter/pages/ucenter/collect/collect')
    await expect(app.screen()).toContainText(favoritesText)
  }
})

test('lets the user try again if a group-buy application did not reach the server', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await openApplication(app)
  await tap(app, '全部申购')
  await app.page.route('**/order/coPurchasing', (route) => route.abort(), { times: 1 })
  await confirmButton(app).tap()
  // the app shows the error only when the request can no longer arrive, which takes up to 45 seconds
  await expect(toast(app)).toContainText('网络错误', { timeout: 45_000 })
  // the user spends the points on another device
  await requestAs(sandbox, SONG, 'order/coPurchasing', { goodsId: BAMBOO_PRODUCT_ID, count: 30 })
  await confirmButton(app).tap()
  await expect(toast(app)).toContainText('积分不足')
  await expect(app.screen()).toContainText('您的申购上限为6张')
  expect(await fetchPoints(sandbox)).toBe(INITIAL_POINTS - 30 * POINTS_PER_SHARE)
})

test('updates all open pages if a group buy starts or ends while the phone is suspended', async ({
  app,
  sandbox,
}) => {
  await app.signIn(LIN)
  await sandbox.control('updateGroupBuy', { id: BAMBOO_PRODUCT_ID, startsIn: HOUR_MS, endsIn: 2 * HOUR_MS })
  await app.page.clock.install()
  await app.open(`${detailsPage}?id=${BAMBOO_PRODUCT_ID}`)
  await expect(groupBuyStatus(app)).toContainText(/等待中，距离开始\s*00:00:59:/)
  await expect(joinButton(app)).toHaveText('合买未开始')

  const suspendPhone = async (ms: number) => {
    // wait until no request is pending. A reply between the two clock changes would give the page a wrong server time
    await app.page.waitForLoadState('networkidle')
    await sandbox.control('advanceClock', { ms })
    await app.page.clock.fastForward(ms)
  }
  await suspendPhone(HOUR_MS)
  await expect(groupBuyStatus(app)).toContainText(/合买截止\s*00:00:59:/)
  await joinButton(app).tap()
  await expect(app.screen()).toContainText('清风劲节')
  await expect(confirmButton(app)).toHaveText('确定')
  await suspendPhone(HOUR_MS)
  await expect(confirmButton(app)).toHaveText('合买已结束', { timeout: 1500 })
  await app.page.goBack()
  await expect(groupBuyStatus(app)).toHaveText('合买已结束')
  await expect(joinButton(app)).toHaveText('合买已结束')
  await joinButton(app).tap()
  await expectPath(app, detailsPage)
})

test('takes price and times of a group buy from the server, not from the link', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await sandbox.control('updateGroupBuy', { id: BAMBOO_PRODUCT_ID, startsIn: HOUR_MS })
  const pastTime = encodeURIComponent('2020-01-01 00:00:00')
  await app.open(`${detailsPage}?id=${BAMBOO_PRODUCT_ID}&pointsPrice=1&sTime=${pastTime}&eTime=${pastTime}`)
  await expect(groupBuyStatus(app)).toContainText(`${POINTS_PER_SHARE}积分 /张`)
  await expect(joinButton(app)).toHaveText('合买未开始')
})
