import { expect, LIN, SONG, test, type App } from './fixtures'
import {
  expectPath,
  fastForwardUntil,
  findVideoPlayer,
  modifyResponse,
  paymentPage,
  requestAs,
  signInByPassword,
  takeRequests,
  tap,
  toast,
} from './steps'

const mainDetailsPage = '/pages/goods/goods'
const culturalDetailsPage = '/culCreation/pages/goodsDetail/goodsDetail'
const modernDetailsPage = '/modernArt/pages/goods/goods'

/** Id of a lotus painting for 7,980 yuan. */
const LOTUS_PRODUCT_ID = 10003
/** Id of a vase in the modern-art mall, on sale without an end date. */
const VASE_PRODUCT_ID = 10055
/** Id of a toy panda in the cultural-creative mall, with three sizes as variants. */
const PANDA_PRODUCT_ID = 10090
/** Id of a painting in the modern-art mall, of which only one is in stock. */
const LAST_ITEM_PRODUCT_ID = 10048
/** Id of a calligraphy for 26,800 points and 99 yuan. */
const POINTS_PRODUCT_ID = 10005

const SECOND_MS = 1000
const HOUR_MS = 3600 * SECOND_MS

const sheet = (app: App) => app.screen().locator('.sheet')
const barButton = (app: App, text: string) => app.screen().locator('.entry', { hasText: text })

/** Overwrites fields of the signed-in user in the app's local storage before the app starts. */
const patchStoredUser = (app: App, fields: Record<string, unknown>) =>
  app.page.addInitScript((fields) => {
    const { data } = JSON.parse(localStorage.getItem('userInfo') ?? '{}')
    localStorage.setItem('userInfo', JSON.stringify({ type: 'object', data: { ...data, ...fields } }))
  }, fields)

test('redirects product links to the mall that sells the product', async ({ app, sandbox }) => {
  const lotsPath = 'goods/list?size=1&tradingPlatform=4&saleType=1'
  const [{ id: lotId }] = (await requestAs(sandbox, LIN, lotsPath)).goodsList
  for (const [openedPath, redirectedPath] of [
    [`${mainDetailsPage}?id=${PANDA_PRODUCT_ID}`, culturalDetailsPage],
    [`${mainDetailsPage}?id=${VASE_PRODUCT_ID}`, modernDetailsPage],
    [`/pages/auction/auction?id=${lotId}`, '/modernArt/pages/auction/auction'],
  ]) {
    await app.open(openedPath)
    await expectPath(app, redirectedPath)
    await expect(app.screen()).toContainText('￥')
  }
  // the link names an inviter. The redirect must keep this part of the link
  await app.open(`${mainDetailsPage}?id=${PANDA_PRODUCT_ID}&recommand=recommend&recommandId=2`)
  await expectPath(app, culturalDetailsPage)
  await expect(app.screen()).toContainText('邀请您登录')
})

test('shows name and picture from the tapped card while the product details load', async ({
  app,
  sandbox,
}) => {
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  const card = app.screen().locator('.card', { hasText: '￥' }).first()
  const name = await card.locator('.name').textContent()
  await sandbox.control('injectFault', { endpoint: 'goods/detail', delay: 4000 })
  await card.tap()
  const title = app.screen().locator('.title .name')
  await expect(title).toHaveText(name!, { timeout: 3000 })
  await expect(app.screen().locator('.gallery uni-image')).toHaveCount(1)
  const positionWhileLoading = await title.boundingBox()
  await expect(app.screen()).toContainText('作者')
  expect(await title.boundingBox()).toEqual(positionWhileLoading)
  expect(await app.screen().locator('.gallery uni-image').count()).toBeGreaterThan(1)
})

test('offers to reload product details that take longer than five seconds', async ({ app, sandbox }) => {
  await sandbox.control('injectFault', { endpoint: 'goods/detail', delay: 7000 })
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await tap(app, '重新加载')
  await expect(app.screen()).toContainText('作者')
})

test('adds the selected variant to the cart only once despite double taps and lost replies', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.page.clock.install()
  await app.signIn(SONG)
  await app.open(`${culturalDetailsPage}?id=${PANDA_PRODUCT_ID}`)
  const cartCountBadge = barButton(app, '购物车').locator('.badge')
  await tap(app, '加入购物车')
  await sheet(app).getByText('大号').tap()
  await sheet(app).getByRole('button', { name: '+' }).tap()

  // the request does not reach the server
  await app.page.route('**/cart/add', (route) => route.abort(), { times: 1 })
  await tap(app, '确定')
  await fastForwardUntil(app, () => toast(app).getByText('网络').isVisible())
  await expect(sheet(app)).toBeVisible()
  await sandbox.control('takeRequests')

  await sandbox.control('injectFault', { endpoint: 'cart/add', delay: 500 })
  await tap(app, '确定')
  await tap(app, '确定')
  await expect(toast(app)).toContainText('添加成功')
  await expect(sheet(app)).toBeHidden()
  await expect(cartCountBadge).toHaveText('2')
  expect(await takeRequests(sandbox, 'cart/add')).toEqual([
    { goodsId: PANDA_PRODUCT_ID, productId: PANDA_PRODUCT_ID * 100 + 2, number: 2 },
  ])

  // the server adds the product, but its reply is lost
  await app.page.route('**/cart/add', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await tap(app, '加入购物车')
  await tap(app, '确定')
  await expect(sheet(app)).toBeHidden()
  await expect(cartCountBadge).toHaveText('4')
})

test('shows the price above a video in the description', { tag: '@phone' }, async ({ app, sandbox }) => {
  const description = `<video src="${sandbox.baseUrl}/media/clouds.mp4"></video>${'<p>说明</p>'.repeat(9)}`
  await modifyResponse<{ info: { detail: string } }>(
    app,
    '**/goods/detail*',
    ({ info }) => (info.detail = description),
  )
  // the framework measures the position of a native video once more after the app has removed it
  app.allowErrors(/^Cannot read properties of null \(reading 'getBoundingClientRect'\)/)
  await app.signIn()
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await app.screen().locator('.film').scrollIntoViewIfNeeded()
  await findVideoPlayer(app).play()
  // moves the video to the lower half of the screen, where the sheet opens
  await app.page.evaluate(() => scrollBy(0, -150))
  await tap(app, '立即购买')
  // fails if the video covers the price. The video ends after ten seconds, and then no longer covers anything
  await sheet(app).getByText('7,980').tap({ trial: true, timeout: 5000 })
})

test('opens the checkout only once after a double tap, and not at all if the user cancels the purchase', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${culturalDetailsPage}?id=${PANDA_PRODUCT_ID}`)
  await tap(app, '立即购买')
  await sandbox.control('injectFault', { endpoint: 'cart/fastadd', delay: 400, times: 2 })
  await tap(app, '确定')
  await sheet(app).locator('.close').tap()
  await expect(sheet(app)).toBeHidden()
  await app.page.waitForTimeout(600)
  await expectPath(app, culturalDetailsPage)

  await sandbox.control('takeRequests')
  await tap(app, '立即购买')
  await tap(app, '确定')
  await tap(app, '确定')
  await expect(app.page).toHaveURL(/checkout\?platform=3/)
  await expect(app.screen()).toContainText('醒狮手办')
  expect(await takeRequests(sandbox, 'cart/fastadd')).toHaveLength(1)
  await app.page.goBack()
  await expectPath(app, culturalDetailsPage)
  // the variant selection must be closed, so that one more tap can't buy the product again
  await expect(sheet(app)).toBeHidden()
})

test('asks for sign-in, phone number and identity check before a purchase', async ({ app, sandbox }) => {
  // all attempts to load the product details fail. Tapping a button must load them again
  app.allowErrors(/Failed to load resource/)
  await app.page.route('**/goods/detail?*', (route) => route.abort(), { times: 3 })
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await app.screen().locator('.related').waitFor()
  await expect(app.screen()).toContainText('重新加载')
  await tap(app, '加入购物车')
  await expectPath(app, '/pages/auth/login/login')

  await app.page.goto('about:blank')
  await app.signIn()
  await patchStoredUser(app, { phone: '' })
  await sandbox.control('updateProduct', { id: LOTUS_PRODUCT_ID, level: 2 })
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await tap(app, '立即购买')
  const dialog = app.screen().locator('.card', { hasText: '请绑定手机号' })
  await dialog.getByText('确定').tap()
  await expect(dialog).toBeHidden()
  await expect.poll(async () => (await takeRequests(sandbox, 'auth/get_wx_mobile')).length).toBe(1)
  await tap(app, '立即购买')
  await tap(app, '立即实名认证')
  await expectPath(app, '/verifyId/pages/verifyId/verifyId')
})

test('does not sell products that have no price or whose sale has not started', async ({ app, sandbox }) => {
  await app.signIn()
  const openAndReload = async (path: string) => {
    await app.open(path)
    await app.page.reload()
    await expect(app.screen()).toContainText('常见问题')
  }
  await sandbox.control('updateProduct', { id: LOTUS_PRODUCT_ID, saleStartsIn: HOUR_MS })
  await openAndReload(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await expect(app.screen()).toContainText('预展中')
  await tap(app, '加入购物车')
  await expect(sheet(app)).toBeHidden()

  await sandbox.control('updateProduct', {
    id: LOTUS_PRODUCT_ID,
    saleStartsIn: -HOUR_MS,
    saleEndsIn: -SECOND_MS,
  })
  await openAndReload(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await expect(app.screen()).toContainText('已结束')
  await tap(app, '加入购物车')
  await expect(sheet(app)).toBeVisible()

  // flash sales show a countdown to the end of the sale
  await openAndReload(`${culturalDetailsPage}?id=10036`)
  await expect(app.screen()).toContainText(/抢购中\s*距结束/)

  // open a product without a price, and then a product whose price is hidden
  await openAndReload(`${mainDetailsPage}?id=21001`)
  await expect(app.screen()).toContainText('￥敬请期待')
  await expect(app.screen().getByText('立即购买')).toHaveCount(0)
  await openAndReload(`${mainDetailsPage}?id=26881`)
  await expect(app.screen().locator('.prices').first()).not.toContainText('13,800')
  await expect(app.screen().getByText('立即购买')).toBeVisible()
})

test('never sells a points product for money, even if a link opens the general product page', async ({
  app,
  sandbox,
}) => {
  await app.open(`${mainDetailsPage}?id=${POINTS_PRODUCT_ID}`)
  await expectPath(app, '/pointsRedemption/pages/points/points')
  await expect(app.screen()).toContainText('积分')
  const purchase = { goodsId: POINTS_PRODUCT_ID, productId: POINTS_PRODUCT_ID * 100 + 1, number: 1 }
  expect(await requestAs(sandbox, SONG, 'cart/fastadd', purchase)).toBeUndefined()
})

test('closes the page of a delisted product only when the user returns to that page', async ({
  app,
  sandbox,
}) => {
  await app.page.clock.install()
  await sandbox.control('updateProduct', { id: VASE_PRODUCT_ID, saleStartsIn: -HOUR_MS, saleEndsIn: HOUR_MS })
  await app.open(`${modernDetailsPage}?id=${VASE_PRODUCT_ID}`)
  await expect(app.screen()).toContainText('距结束')
  await tap(app, '加入购物车')
  await expectPath(app, '/pages/auth/login/login')
  await expect(app.screen().getByText('忘记密码')).toBeVisible()
  await app.page.clock.fastForward(HOUR_MS + SECOND_MS)
  await expectPath(app, '/pages/auth/login/login')
  await expect(app.page.locator('uni-modal')).toBeHidden()
  await app.page.goBack()
  await expect(app.page.locator('uni-modal')).toContainText('该商品已下架')
  await app.page.locator('uni-modal').getByText('确定').tap()
  await expectPath(app, '/pages/first/first')
})

test('does not close a product page before the sale ends if the phone clock is two hours fast', async ({
  app,
  sandbox,
}) => {
  await sandbox.control('updateProduct', { id: VASE_PRODUCT_ID, saleStartsIn: -HOUR_MS, saleEndsIn: HOUR_MS })
  await app.page.clock.install({ time: Date.now() + 2 * HOUR_MS })
  await app.open(`${modernDetailsPage}?id=${VASE_PRODUCT_ID}`)
  await expect(app.screen()).toContainText('距结束')
  await app.page.clock.runFor(2 * SECOND_MS)
  await expect(app.page.locator('uni-modal')).toBeHidden()
})

test('lets only signed-in users add a product to their favorites and remove it', async ({ app }) => {
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await barButton(app, '收藏').tap()
  await expectPath(app, '/pages/auth/login/login')

  await app.page.goto('about:blank')
  await app.signIn()
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await barButton(app, '收藏').tap()
  await expect(toast(app)).toContainText('收藏成功，可在个人中心查看')
  await app.open('/ucenter/pages/ucenter/collect/collect')
  const favorite = app.screen().locator('.card').first()
  const name = (await favorite.locator('.name').textContent())!
  await favorite.tap()
  await expectPath(app, mainDetailsPage)
  await barButton(app, '已收藏').tap()
  await expect(toast(app)).toContainText('已取消收藏')
  await expect(barButton(app, '已收藏')).toHaveCount(0)
  await app.page.goBack()
  await expect(app.screen().locator('.card').first()).toBeVisible()
  await expect(app.screen()).not.toContainText(name)
})

test('marks a favorite after a guest has signed in on the product page', async ({ app, sandbox }) => {
  await requestAs(sandbox, LIN, 'collect/addordelete', { type: 0, valueId: LOTUS_PRODUCT_ID })
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await barButton(app, '收藏').tap()
  await signInByPassword(app)
  await expect(barButton(app, '已收藏')).toBeVisible()
})

test('keeps a new favorite marked while the product is loaded again after the checkout', async ({ app }) => {
  await app.signIn()
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
  await tap(app, '立即购买')
  await tap(app, '确定')
  await expectPath(app, '/pages/checkout/checkout')
  let deliverReply = () => {}
  const deliverySignal = new Promise<void>((resolve) => (deliverReply = resolve))
  const detailsUrl = '**/goods/detail?*'
  await app.page.route(detailsUrl, async (route) => {
    // the server answers before the user taps the favorite button, but the reply arrives later
    const response = await route.fetch()
    await deliverySignal
    await route.fulfill({ response })
  })
  const detailsRequest = app.page.waitForRequest(detailsUrl)
  await app.page.goBack()
  await detailsRequest
  await barButton(app, '收藏').tap()
  await expect(barButton(app, '已收藏')).toBeVisible()
  const reply = app.page.waitForResponse(detailsUrl)
  deliverReply()
  await reply
  await app.page.waitForTimeout(300)
  await expect(barButton(app, '已收藏')).toBeVisible()
})

test('marks a product as sold after the user has bought the last item', async ({ app }) => {
  await app.signIn()
  await app.open(`${modernDetailsPage}?id=${LAST_ITEM_PRODUCT_ID}`)
  await tap(app, '立即购买')
  await tap(app, '确定')
  await tap(app, '结算')
  await paymentPage(app).getByText('确认支付').tap()
  await expectPath(app, '/pages/payResult/payResult')
  await app.page.goBack()
  await expect(app.screen()).toContainText('已售出')
})

test('marks a product as sold after the user has bought the last item from the cart', async ({ app }) => {
  await app.signIn(SONG)
  await app.open(`${modernDetailsPage}?id=${LAST_ITEM_PRODUCT_ID}`)
  await tap(app, '加入购物车')
  await tap(app, '确定')
  await barButton(app, '购物车').tap()
  await expectPath(app, '/modernArt/pages/cart/cart')
  await tap(app, '结算')
  await expectPath(app, '/pages/checkout/checkout')
  await tap(app, '结算')
  await paymentPage(app).getByText('确认支付').tap()
  await expectPath(app, '/pages/payResult/payResult')
  await app.page.goBack()
  await expectPath(app, '/modernArt/pages/cart/cart')
  await app.page.goBack()
  await expect(app.screen()).toContainText('已售出')
})

test('invites guests, but not signed-in users, to sign in when they open a shared link', async ({ app }) => {
  const invitation = app.page.locator('.card', { hasText: '邀请您登录' })
  const readVisitSource = () => app.page.evaluate(() => localStorage.getItem('channelUsers'))
  await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}&recommand=recommend&recommandId=2`)
  await expect(invitation).toContainText('江南青瓦居')

  await app.page.goto('about:blank')
  await app.open(`${modernDetailsPage}?scene=${VASE_PRODUCT_ID}-1`)
  await expect(invitation).toBeVisible()
  await expect(app.screen().locator('.title .name')).not.toBeEmpty()
  expect(await readVisitSource()).toContain(String(VASE_PRODUCT_ID))

  await app.page.goto('about:blank')
  await app.signIn(LIN)
  await app.open(`${modernDetailsPage}?scene=${VASE_PRODUCT_ID}-1`)
  await expect(app.screen()).toContainText('常见问题')
  await expect(invitation).toBeHidden()

  await app.open('/zefDANFT/pages/zefDA-NFT/zefDA-NFT?scene=home,2,0')
  await expect.poll(readVisitSource).toBe('2')
  await expect(invitation).toBeHidden()
})

test('opens the 3D and AR views of a product', async ({ app }) => {
  for (const [button, title] of [
    ['3D空间', '3D 空间'],
    ['AR展示', 'AR 展示'],
  ]) {
    await app.open(`${mainDetailsPage}?id=${LOTUS_PRODUCT_ID}`)
    await tap(app, button)
    await expect(app.page.frameLocator('body > iframe').locator('h1')).toHaveText(title)
  }
})
