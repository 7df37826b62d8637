import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { dialog, expectPath, requestAs, takeRequests, tap, toast } from './steps'

const details = '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails'
const application = '/pages/buyTogether/buyTogether/buyTogether'
const success = '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess'
const records = '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord'

/** Runs for days, 818 points a sheet; strangers want 45 sheets. */
const BAMBOO = 10004
const PRICE = 818
/** Another one that runs for days, 728 points a sheet. */
const BANGLE = 10066
const BANGLE_PRICE = 728
/** What the second user has. */
const POINTS = 30_000

const SECOND = 1000
const HOUR = 3600 * SECOND

const count = (app: App) => app.screen().locator('.number input')
const join = (app: App) => app.screen().locator('.join')
const confirm = (app: App) => app.screen().locator('.confirm')
const strip = (app: App) => app.screen().locator('.strip')

const pointsOf = async (sandbox: Sandbox) =>
  (await requestAs<{ activePoints: number }[]>(sandbox, SONG, 'userCredit/getUserCredit'))[0].activePoints
const applied = async (sandbox: Sandbox) =>
  (await takeRequests(sandbox, 'order/coPurchasing')).filter((input) => 'goodsId' in input)

async function openApplication(app: App) {
  await app.signIn(SONG)
  await app.open(`${application}?id=${BAMBOO}`)
  await expect(app.screen()).toContainText('您的申购上限为36张')
}

test('from the zone to the result, points and sheets add up @phone', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await app.open('/pages/buyTogether/buyTogetherList/buyTogetherList?id=100104')
  await app.screen().locator('.card', { hasText: '清风劲节' }).tap()
  await expect(strip(app)).toContainText(`${PRICE}积分 /张`)
  await join(app).tap()
  await expect(app.screen()).toContainText('您的申购上限为36张')

  await sandbox.control('calls')
  await confirm(app).tap()
  await expect(dialog(app)).toContainText('请输入购买张数')
  await dialog(app).getByText('确定').tap()
  expect(await applied(sandbox)).toEqual([])

  await count(app).fill('3')
  await count(app).fill('37')
  await expect(count(app)).toHaveValue('36')
  await count(app).fill('362')
  await expect(count(app)).toHaveValue('36')
  await count(app).fill('15')
  await sandbox.control('disturb', { endpoint: 'order/coPurchasing', delay: 400, times: 2 })
  await confirm(app).tap()
  await confirm(app).tap()
  await expectPath(app, success)
  expect(await applied(sandbox)).toEqual([{ goodsId: BAMBOO, count: 15 }])
  expect(await pointsOf(sandbox)).toBe(POINTS - 15 * PRICE)

  await tap(app, '查看合买记录')
  await expect(app.screen()).toContainText('中签结果未公布')
  await expect(app.screen()).not.toContainText('中签数量')

  // 62 are wanted by all; the odd sheet goes to who applied first
  await sandbox.control('groupBuy', { id: BAMBOO, sheets: 31, endsIn: 0 })
  await expect.poll(() => pointsOf(sandbox)).toBe(POINTS - 7 * PRICE)
  await app.open(records)
  await expect(app.screen()).toContainText('已中签')
  await expect(app.screen()).toContainText(`合买总价${(7 * PRICE).toLocaleString('en')}积分`)
  const [notice] = await requestAs<{ message: string }[]>(
    sandbox,
    SONG,
    'message/list?type=0&page=1&pageSize=5',
  )
  expect(notice.message).toContain(`中签 7 张。未中签部分的 ${8 * PRICE} 积分已退回`)
})

test('who wins no sheet is told so', async ({ app, sandbox }) => {
  await openApplication(app)
  await count(app).fill('1')
  await confirm(app).tap()
  await expectPath(app, success)
  await sandbox.control('groupBuy', { id: BAMBOO, sheets: 1, endsIn: 0 })
  await expect.poll(() => pointsOf(sandbox)).toBe(POINTS)
  await app.open(records)
  await expect(app.screen()).toContainText('未中签')
})

test('an application whose answer is lost is found on whatever page it stands, not sent again', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  const before = 10
  for (let place = 0; place < before; place++)
    await requestAs(sandbox, SONG, 'order/coPurchasing', { goodsId: BAMBOO, count: 1 })
  // the platform may tell the oldest first
  await app.page.route('**/order/coPurchasing?*', async (route) => {
    const url = new URL(route.request().url())
    const start = (Number(url.searchParams.get('page')) - 1) * 10
    url.search = 'page=1&size=100'
    const response = await route.fetch({ url: url.href })
    const { data, ...reply } = (await response.json()) as { data: { list: object[] } }
    const list = data.list.reverse().slice(start, start + 10)
    await route.fulfill({ response, json: { ...reply, data: { list, totalPages: 2 } } })
  })
  await app.signIn(SONG)
  await app.open(`${application}?id=${BAMBOO}`)
  await count(app).fill('2')
  await sandbox.control('calls')
  await app.page.route(
    '**/order/coPurchasing',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await confirm(app).tap()
  await expectPath(app, success)
  expect(await applied(sandbox)).toHaveLength(1)
  expect(await pointsOf(sandbox)).toBe(POINTS - (before + 2) * PRICE)
})

test('an application that is slow to arrive keeps a second one back', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await app.open(`${details}?id=${BAMBOO}`)
  await join(app).tap()
  await expect(app.screen()).toContainText('您的申购上限为36张')
  await count(app).fill('2')
  await sandbox.control('calls')
  let letThrough = () => {}
  const held = new Promise<void>((resolve) => (letThrough = resolve))
  await app.page.route('**/order/coPurchasing', async (route) => {
    if (route.request().method() === 'POST') await held
    await route.continue()
  })
  await confirm(app).tap()
  await expect(toast(app)).toContainText('暂未收到答复')
  // nor does another page send one: it tells of the first
  await app.page.goBack()
  await expectPath(app, details)
  await join(app).tap()
  await expect(app.screen()).toContainText(/您的申购上限为\d+张/)
  await count(app).fill('3')
  await confirm(app).tap()
  await expect(confirm(app)).toHaveText('提交中...')
  letThrough()
  await expect(dialog(app)).toContainText('您之前申请的2张已提交')
  expect(await applied(sandbox)).toHaveLength(1)
  expect(await pointsOf(sandbox)).toBe(POINTS - 2 * PRICE)
})

test('an application from before a restart is told of before another one is sent', async ({
  app,
  sandbox,
}) => {
  await openApplication(app)
  await count(app).fill('3')
  let isSent = false
  await app.page.route('**/order/coPurchasing*', async (route) => {
    const isWish = route.request().method() === 'POST'
    if (!isWish && !isSent) return route.continue()
    // from then on no answer comes
    isSent = true
    if (isWish) await route.fetch()
  })
  await confirm(app).tap()
  await expect.poll(() => pointsOf(sandbox)).toBe(POINTS - 3 * PRICE)
  await app.page.reload()
  await app.page.unrouteAll({ behavior: 'ignoreErrors' })
  await expect(app.screen()).toContainText('您的申购上限为33张')
  await count(app).fill('3')
  await confirm(app).tap()
  await expect(dialog(app)).toContainText('您之前申请的3张已提交')
  expect(await pointsOf(sandbox)).toBe(POINTS - 3 * PRICE)
  await dialog(app).getByText('确定').tap()
  await confirm(app).tap()
  await expectPath(app, success)
  expect(await pointsOf(sandbox)).toBe(POINTS - 6 * PRICE)
})

test('does not take an application for that of another product with the same name', async ({
  app,
  sandbox,
}) => {
  await sandbox.control('groupBuy', { id: BANGLE, name: '清风劲节' })
  await app.signIn(SONG)
  await app.open(`${application}?id=${BANGLE}`)
  await count(app).fill('3')
  // the server receives the application, but the app never learns that
  await app.page.route('**/order/coPurchasing', (route) => void route.fetch(), { times: 1 })
  await confirm(app).tap()
  await expect.poll(() => pointsOf(sandbox)).toBe(POINTS - 3 * BANGLE_PRICE)

  await app.open(`${application}?id=${BAMBOO}`)
  await count(app).fill('2')
  await confirm(app).tap()
  await expectPath(app, success)
  expect(await pointsOf(sandbox)).toBe(POINTS - 3 * BANGLE_PRICE - 2 * PRICE)
})

test('a collected group buy stands in the collection, and leaves it on its own page', async ({ app }) => {
  await app.signIn(SONG)
  // a link to it as a goods with a price leads there, too
  await app.open(`/pages/goods/goods?id=${BAMBOO}`)
  await expectPath(app, details)
  for (const [answer, shown] of [
    ['收藏成功', '清风劲节'],
    ['已取消收藏', '你还没有收藏商品'],
  ]) {
    await app.open(`${details}?id=${BAMBOO}`)
    await tap(app, answer === '收藏成功' ? '收藏' : '已收藏')
    await expect(toast(app)).toContainText(answer)
    await app.open('/ucenter/pages/ucenter/collect/collect')
    await expect(app.screen()).toContainText(shown)
  }
})

test('one that never got there can be sent again, and a refusal is told', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await openApplication(app)
  await tap(app, '全部申购')
  await app.page.route('**/order/coPurchasing', (route) => route.abort(), { times: 1 })
  await confirm(app).tap()
  // until then it could still arrive
  await expect(toast(app)).toContainText('网络错误', { timeout: 45_000 })
  // another phone spends the points meanwhile
  await requestAs(sandbox, SONG, 'order/coPurchasing', { goodsId: BAMBOO, count: 30 })
  await confirm(app).tap()
  await expect(toast(app)).toContainText('积分不足')
  await expect(app.screen()).toContainText('您的申购上限为6张')
  expect(await pointsOf(sandbox)).toBe(POINTS - 30 * PRICE)
})

test('every page closes with the group buy, also after a sleep', async ({ app, sandbox }) => {
  await app.signIn(LIN)
  await sandbox.control('groupBuy', { id: BAMBOO, startsIn: HOUR, endsIn: 2 * HOUR })
  await app.page.clock.install()
  await app.open(`${details}?id=${BAMBOO}`)
  await expect(strip(app)).toContainText(/等待中，距离开始\s*00:00:59:/)
  await expect(join(app)).toHaveText('合买未开始')

  const sleep = async (ms: number) => {
    // an answer between the two clocks would tell the page of an hour that it has not slept yet
    await app.page.waitForLoadState('networkidle')
    await sandbox.control('moveClock', { ms })
    await app.page.clock.fastForward(ms)
  }
  await sleep(HOUR)
  await expect(strip(app)).toContainText(/合买截止\s*00:00:59:/)
  await join(app).tap()
  await expect(app.screen()).toContainText('清风劲节')
  await expect(confirm(app)).toHaveText('确定')
  await sleep(HOUR)
  await expect(confirm(app)).toHaveText('合买已结束', { timeout: 1500 })
  await app.page.goBack()
  await expect(strip(app)).toHaveText('合买已结束')
  await expect(join(app)).toHaveText('合买已结束')
  await join(app).tap()
  await expectPath(app, details)
})

test('price and times are those of the platform, whatever the link says', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await sandbox.control('groupBuy', { id: BAMBOO, startsIn: HOUR })
  const past = encodeURIComponent('2020-01-01 00:00:00')
  await app.open(`${details}?id=${BAMBOO}&pointsPrice=1&sTime=${past}&eTime=${past}`)
  await expect(strip(app)).toContainText(`${PRICE}积分 /张`)
  await expect(join(app)).toHaveText('合买未开始')
})
