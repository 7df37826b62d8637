import { expect, LIN, SONG, test, type App } from './fixtures'
import { expectPath, fastForwardUntil, requestAs, takeRequests, tap, toast } from './steps'

const main = '/pages/goods/goods'
const cultural = '/culCreation/pages/goodsDetail/goodsDetail'
const modern = '/modernArt/pages/goods/goods'

/** One piece, on sale, 7980 yuan. */
const LOTUS = 10003
/** A modern-art piece with a long serial and no end of its sale. */
const VASE = 10055
/** Toys in three sizes. */
const PANDA = 10090

/** Of points. */
const SCROLL = 10005

const SECOND = 1000
const HOUR = 3600 * SECOND

const sheet = (app: App) => app.screen().locator('.sheet')
const entry = (app: App, text: string) => app.screen().locator('.entry', { hasText: text })

/** Changes what the app has stored of its user, as another visit would have left it. */
const storedAs = (app: App, change: Record<string, unknown>) =>
  app.page.addInitScript((change) => {
    const { data } = JSON.parse(localStorage.getItem('userInfo') ?? '{}')
    localStorage.setItem('userInfo', JSON.stringify({ type: 'object', data: { ...data, ...change } }))
  }, change)

test('a link that does not know the mall of a piece leads to its own page there', async ({
  app,
  sandbox,
}) => {
  type Reply = { goodsList: { id: number }[] }
  const query = 'goods/list?size=1&tradingPlatform'
  const [{ id: lot }] = (await requestAs<Reply>(sandbox, LIN, `${query}=4&saleType=1`)).goodsList
  for (const [link, page] of [
    [`${main}?id=${PANDA}`, cultural],
    [`${main}?id=${VASE}`, modern],
    [`/pages/auction/auction?id=${lot}`, '/modernArt/pages/auction/auction'],
  ]) {
    await app.open(link)
    await expectPath(app, page)
    await expect(app.screen()).toContainText('￥')
  }
  // who sent it invites there, too
  await app.open(`${main}?id=${PANDA}&recommand=recommend&recommandId=2`)
  await expectPath(app, cultural)
  await expect(app.screen()).toContainText('邀请您登录')
})

test('a card opens the page of its goods with what it knows, and the rest follows', async ({
  app,
  sandbox,
}) => {
  await app.open(`${main}?id=${LOTUS}`)
  const card = app.screen().locator('.card', { hasText: '￥' }).last()
  const name = await card.locator('.name').textContent()
  await sandbox.control('disturb', { endpoint: 'goods/detail', delay: 4000 })
  await card.tap()
  await expect(app.screen().locator('.title .name')).toHaveText(name!, { timeout: 3000 })
  await expect(app.screen().locator('.gallery uni-image')).toHaveCount(1)
  await expect(app.screen()).toContainText('作者')
  expect(await app.screen().locator('.gallery uni-image').count()).toBeGreaterThan(1)
})

test('on a slow network a piece can be asked for again after five seconds', async ({ app, sandbox }) => {
  await sandbox.control('disturb', { endpoint: 'goods/detail', delay: 7000 })
  await app.open(`${main}?id=${LOTUS}`)
  await tap(app, '重新加载')
  await expect(app.screen()).toContainText('作者')
})

test('a chosen product goes into the cart once, however often and on whatever line it is sent', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.page.clock.install()
  await app.signIn(SONG)
  await app.open(`${cultural}?id=${PANDA}`)
  const count = entry(app, '购物车').locator('.badge')
  await tap(app, '加入购物车')
  await sheet(app).getByText('大号').tap()
  await sheet(app).getByRole('button', { name: '+' }).tap()

  // lost on its way there
  await app.page.route('**/cart/add', (route) => route.abort(), { times: 1 })
  await tap(app, '确定')
  await fastForwardUntil(app, () => toast(app).getByText('网络').isVisible())
  await expect(sheet(app)).toBeVisible()
  await sandbox.control('calls')

  await sandbox.control('disturb', { endpoint: 'cart/add', delay: 500 })
  await tap(app, '确定')
  await tap(app, '确定')
  await expect(toast(app)).toContainText('添加成功')
  await expect(sheet(app)).toBeHidden()
  await expect(count).toHaveText('2')
  expect(await takeRequests(sandbox, 'cart/add')).toEqual([
    { goodsId: PANDA, productId: PANDA * 100 + 2, number: 2 },
  ])

  // arrived, but the answer is lost on its way back
  await app.page.route('**/cart/add', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await tap(app, '加入购物车')
  await tap(app, '确定')
  await expect(sheet(app)).toBeHidden()
  await expect(count).toHaveText('4')
})

test('buying at once opens one checkout, and none for who has gone on meanwhile', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${cultural}?id=${PANDA}`)
  await tap(app, '立即购买')
  await sandbox.control('disturb', { endpoint: 'cart/fastadd', delay: 400, times: 2 })
  await tap(app, '确定')
  await sheet(app).locator('.close').tap()
  await expect(sheet(app)).toBeHidden()
  await app.page.waitForTimeout(600)
  await expectPath(app, cultural)

  await sandbox.control('calls')
  await tap(app, '立即购买')
  await tap(app, '确定')
  await tap(app, '确定')
  await expect(app.page).toHaveURL(/checkout\?platform=3/)
  await expect(app.screen()).toContainText('醒狮手办')
  expect(await takeRequests(sandbox, 'cart/fastadd')).toHaveLength(1)
  await app.page.goBack()
  await expectPath(app, cultural)
  // it is bought: no tap left over buys it again
  await expect(sheet(app)).toBeHidden()
})

test('each missing step opens its cure and lets nothing through', async ({ app, sandbox }) => {
  // a tap asks again for a record that was lost
  app.allowErrors(/Failed to load resource/)
  await app.page.route('**/goods/detail?*', (route) => route.abort(), { times: 1 })
  await app.open(`${main}?id=${LOTUS}`)
  await app.screen().locator('.related').waitFor()
  await expect(app.screen()).toContainText('重新加载')
  await tap(app, '加入购物车')
  await expectPath(app, '/pages/auth/login/login')

  await app.page.goto('about:blank')
  await app.signIn()
  await storedAs(app, { phone: '' })
  await sandbox.control('goods', { id: LOTUS, level: 2 })
  await app.open(`${main}?id=${LOTUS}`)
  await tap(app, '立即购买')
  const dialog = app.screen().locator('.card', { hasText: '请绑定手机号' })
  await dialog.getByText('确定').tap()
  await expect(dialog).toBeHidden()
  await expect.poll(async () => (await takeRequests(sandbox, 'auth/get_wx_mobile')).length).toBe(1)
  await tap(app, '立即购买')
  await tap(app, '立即实名认证')
  await expectPath(app, '/verifyId/pages/verifyId/verifyId')
})

test('the sale decides what can be bought', async ({ app, sandbox }) => {
  await app.signIn()
  const open = async (path: string) => {
    await app.open(path)
    await app.page.reload()
    await expect(app.screen()).toContainText('常见问题')
  }
  await sandbox.control('goods', { id: LOTUS, sellsIn: HOUR })
  await open(`${main}?id=${LOTUS}`)
  await expect(app.screen()).toContainText('预展中')
  await tap(app, '加入购物车')
  await expect(sheet(app)).toBeHidden()

  await sandbox.control('goods', { id: LOTUS, sellsIn: -HOUR, leavesIn: -SECOND })
  await open(`${main}?id=${LOTUS}`)
  await expect(app.screen()).toContainText('已结束')
  await tap(app, '加入购物车')
  await expect(sheet(app)).toBeVisible()

  // a flash sale has a line of its own
  await open(`${cultural}?id=10036`)
  await expect(app.screen()).toContainText(/抢购中\s*距结束/)

  // without a price, and with a price that the app keeps to itself
  await open(`${main}?id=21001`)
  await expect(app.screen()).toContainText('￥敬请期待')
  await expect(app.screen().getByText('立即购买')).toHaveCount(0)
  await open(`${main}?id=26881`)
  await expect(app.screen().locator('.prices').first()).not.toContainText('13,800')
  await expect(app.screen().getByText('立即购买')).toBeVisible()
})

test('what costs points is not sold for money, however its page was opened', async ({ app, sandbox }) => {
  await app.open(`${main}?id=${SCROLL}`)
  await expectPath(app, '/pointsRedemption/pages/points/points')
  await expect(app.screen()).toContainText('积分')
  const wish = { goodsId: SCROLL, productId: SCROLL * 100 + 1, number: 1 }
  expect(await requestAs(sandbox, SONG, 'cart/fastadd', wish)).toBeUndefined()
})

test('a themed mall closes the page of goods that leave the shelves, not the page on top of it', async ({
  app,
  sandbox,
}) => {
  await app.page.clock.install()
  await sandbox.control('goods', { id: VASE, sellsIn: -HOUR, leavesIn: HOUR })
  await app.open(`${modern}?id=${VASE}`)
  await expect(app.screen()).toContainText('距结束')
  await tap(app, '加入购物车')
  await expectPath(app, '/pages/auth/login/login')
  await expect(app.screen().getByText('忘记密码')).toBeVisible()
  await app.page.clock.fastForward(HOUR + SECOND)
  await expectPath(app, '/pages/auth/login/login')
  await expect(app.page.locator('uni-modal')).toBeHidden()
  await app.page.goBack()
  await expect(app.page.locator('uni-modal')).toContainText('该商品已下架')
  await app.page.locator('uni-modal').getByText('确定').tap()
  await expectPath(app, '/pages/first/first')
})

test('goods on sale stay open on a phone whose clock is ahead', async ({ app, sandbox }) => {
  await sandbox.control('goods', { id: VASE, sellsIn: -HOUR, leavesIn: HOUR })
  await app.page.clock.install({ time: Date.now() + 2 * HOUR })
  await app.open(`${modern}?id=${VASE}`)
  await expect(app.screen()).toContainText('距结束')
  await app.page.clock.runFor(2 * SECOND)
  await expect(app.page.locator('uni-modal')).toBeHidden()
})

test('goods are collected and given up again by who is signed in', async ({ app }) => {
  await app.open(`${main}?id=${LOTUS}`)
  await entry(app, '收藏').tap()
  await expectPath(app, '/pages/auth/login/login')

  await app.page.goto('about:blank')
  await app.signIn()
  await app.open(`${main}?id=${LOTUS}`)
  await entry(app, '收藏').tap()
  await expect(toast(app)).toContainText('收藏成功，可在个人中心查看')
  await app.page.reload()
  await entry(app, '已收藏').tap()
  await expect(toast(app)).toContainText('已取消收藏')
  await expect(entry(app, '已收藏')).toHaveCount(0)
})

test('a shared link and the code on a piece invite visitors, and nobody who is signed in', async ({
  app,
}) => {
  const invitation = app.page.locator('.card', { hasText: '邀请您登录' })
  await app.open(`${main}?id=${LOTUS}&recommand=recommend&recommandId=2`)
  await expect(invitation).toContainText('青瓦居')

  await app.page.goto('about:blank')
  await app.open(`${modern}?scene=${VASE}-1`)
  await expect(invitation).toBeVisible()
  await expect(app.screen().locator('.title .name')).not.toBeEmpty()
  expect(await app.page.evaluate(() => localStorage.getItem('channelUsers'))).toContain(String(VASE))

  await app.page.goto('about:blank')
  await app.signIn(LIN)
  await app.open(`${modern}?scene=${VASE}-1`)
  await expect(app.screen()).toContainText('常见问题')
  await expect(invitation).toBeHidden()
})

test('a piece can be seen in a room and in space', async ({ app }) => {
  for (const [entry, title] of [
    ['3D空间', '3D 空间'],
    ['AR展示', 'AR 展示'],
  ]) {
    await app.open(`${main}?id=${LOTUS}`)
    await tap(app, entry)
    await expect(app.page.frameLocator('body > iframe').locator('h1')).toHaveText(title)
  }
})
