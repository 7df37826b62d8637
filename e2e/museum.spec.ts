import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  expectPath,
  longPress,
  payButReportCancelled,
  readPoster,
  requestAs,
  signInByPassword,
  takeRequests,
  tap,
  toast,
  withSlowAnimations,
} from './steps'

const homePage = '/quillanCollection/pages/index/index'
const successPage = '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess'

const detailsPage = '/quillanCollection/pages/pavilionDetail/pavilionDetail'
const certificatePage = '/quillanCollection/pages/ShowDetail/ShowDetail'

const fetchOwnedRooms = async (sandbox: Sandbox, mobile: string) =>
  (await requestAs(sandbox, mobile, 'vr/room/myMuseum')).list

const room = (app: App, name: string) => app.screen().locator('.room', { hasText: name })
const tapBuy = (app: App, name: string) => room(app, name).getByText('购买').tap()
const museumWebsite = (app: App) => app.page.locator('iframe').last()

test('lets a user buy, rename and open a museum room', { tag: '@phone' }, async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await app.open(`${homePage}?customize=true`)
  await tapBuy(app, '黑 & 白')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(toast(app)).toContainText('支付成功')
  await expectPath(app, successPage)
  await tap(app, '查看我的展览馆')
  await expect(museumWebsite(app)).toHaveAttribute(
    'src',
    /museum\/1\?roomId=13&name=%E9%BB%91\+%26\+%E7%99%BD&owner=2$/,
  )
  await app.page.goBack()
  await tap(app, '继续挑选展馆')
  await expect(room(app, '青岚厅')).toBeVisible()
  await expect(room(app, '黑 & 白')).toHaveCount(0)

  await app.open(`${homePage}?guanshang=true`)
  const nameField = app.screen().locator('.room input')
  await nameField.fill('')
  await nameField.blur()
  await expect(toast(app)).toContainText('请输入馆名')
  await expect(nameField).toHaveValue('黑 & 白')
  await nameField.fill('瓦 & 砖 #1 100%')
  // leaves the name field, which saves the name, before the room opens
  await app.screen().locator('.room .cover').tap()
  await expect(museumWebsite(app)).toHaveAttribute('src', /name=%E7%93%A6/)
  const [{ roomOrderUrl }] = await fetchOwnedRooms(sandbox, SONG)
  await expect(museumWebsite(app)).toHaveAttribute('src', roomOrderUrl!)
  await expect(app.page.frameLocator('iframe').last().locator('footer')).toHaveText('瓦 & 砖 #1 100%')
})

test('stops offering a museum room after its owner has signed in', async ({ app }) => {
  await app.open(`${homePage}?customize=true`)
  await tapBuy(app, '听雪堂')
  await signInByPassword(app)
  await expectPath(app, homePage)
  await expect(room(app, '听雪堂')).toHaveCount(0)
})

test('sells a museum room even if the server refuses to list the rooms of the user', async ({
  app,
  sandbox,
}) => {
  await app.signIn(SONG)
  await sandbox.control('injectFault', { endpoint: 'vr/room/myMuseum', errno: 700, times: 99 })
  await app.open(`${detailsPage}?pavilionId=11`)
  await tap(app, '购买')
  await tap(app, '立即购买')
  await expect(paymentPage(app).getByText('确认支付')).toBeVisible()
})

test('orders and charges a museum room only once despite lost replies and double taps', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn(SONG)
  await app.open(`${homePage}?customize=true`)
  const paymentNotice = toast(app).filter({ hasText: '正在支付' })

  await app.page.route(
    '**/vr/room/buyRoom*',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await tapBuy(app, '青岚厅')
  await expect(toast(app)).toContainText('网络错误')
  await expect(paymentNotice).toBeHidden()
  await sandbox.control('injectFault', { endpoint: 'order/prepay', errno: 502, errmsg: '系统繁忙' })
  await tapBuy(app, '青岚厅')
  await expect(toast(app)).toContainText('系统繁忙')
  await expect(paymentNotice).toBeHidden()
  await sandbox.control('takeRequests')
  const buyButton = room(app, '青岚厅').getByText('购买')
  for (let taps = 0; taps < 2; taps++) await buyButton.dispatchEvent('click')
  await expect(paymentPage(app).locator('strong')).toBeVisible()
  expect(await takeRequests(sandbox, 'order/prepay')).toHaveLength(1)
  await payButReportCancelled(app, sandbox)
  await expectPath(app, successPage)
  expect(await sandbox.control('listRoomPurchases')).toHaveLength(1)
  expect(await fetchOwnedRooms(sandbox, SONG)).toHaveLength(1)
})

test('gives users their first museum room for free, and lets them design its nameplate', async ({
  app,
  sandbox,
}) => {
  await app.signIn(SONG)
  await app.open(`${detailsPage}?pavilionId=14`)
  await app.screen().locator('.buy').first().tap()
  await sandbox.control('injectFault', { endpoint: 'vr/room/buyRoom', errno: 502, errmsg: '系统繁忙' })
  await tap(app, '立即购买')
  await expect(toast(app)).toContainText('支付失败')
  await tap(app, '立即购买')
  await expectPath(app, successPage)

  await app.open(`${detailsPage}?pavilionId=14`)
  await tap(app, '编辑展馆')
  const nameField = app.screen().locator('input')
  const saveButton = app.screen().locator('.save')
  for (const [text, expectedError] of [
    ['七个字的馆名呀', '馆名不能超过6个字'],
    ['瓦房 2', '请输入中文馆名'],
  ]) {
    await nameField.fill(text)
    await saveButton.tap()
    await expect(toast(app)).toContainText(expectedError)
  }
  await nameField.fill('青瓦居')
  await sandbox.control('injectFault', { endpoint: 'vr/name/img', errno: 502 })
  await saveButton.tap()
  await expect(toast(app)).toContainText('预览没有生成')
  await expect(saveButton).toHaveText('预展')
  await saveButton.tap()
  await expect(saveButton).toHaveText('保存')
  await tap(app, '颜色')
  await app.screen().locator('.colour').nth(3).tap()
  await expect(saveButton).toHaveText('预展')
  await sandbox.control('takeRequests')
  // the second tap of a double tap must not save the design, which the user hasn't seen yet
  await withSlowAnimations(app, async () => {
    await saveButton.tap()
    await expect(saveButton).toHaveText('保存')
    await saveButton.tap({ force: true })
  })
  await saveButton.tap()
  await expectPath(app, detailsPage)
  await expect(toast(app)).toContainText('保存成功')
  expect(await takeRequests(sandbox, 'vr/name/img/save')).toMatchObject([
    { roomId: 14, name: '青瓦居', fontSize: 33, fontColor: '#ffc000', top: 51, width: 270, height: 80 },
  ])
})

test('shows the museum to guests, but asks them to sign in to see their collection', async ({ app }) => {
  await app.open(homePage)
  await expect(room(app, '松风阁')).toBeVisible()
  await tap(app, '我的收藏')
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await expect(room(app, '松风阁')).toBeVisible()
})

test('shows a museum room even if the session has expired', async ({ app, sandbox }) => {
  await app.signIn()
  await sandbox.control('expireSessions', { mobile: LIN })
  await app.open(`${detailsPage}?pavilionId=11`)
  await expect(app.screen()).toContainText('青岚厅')
})

test('creates a certificate with a QR code for a collectible, and saves it after a long press', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(homePage)
  await tap(app, '我的收藏')
  await expect(app.screen().locator('.caption')).toContainText(/共1\/\d+件,左滑查看/)
  await app.screen().locator('.piece .picture').first().tap()
  await expectPath(app, certificatePage)
  const [{ digitalCode, userGoodsNum, password }] = await requestAs(
    sandbox,
    LIN,
    'goods/getMyCollection?page=1&limit=10000',
  )
  const expectedLink = `${digitalCode}&userGoodsNum=${userGoodsNum}`
  expect(await readPoster(app)).toEqual({ width: 1125, height: 1440, link: `${expectedLink}&bgc=0` })
  await app.screen().locator('.ground').nth(1).tap()
  await expect.poll(async () => (await readPoster(app)).link).toBe(`${expectedLink}&bgc=1`)

  await longPress(app, app.screen().locator('.frame'))
  await expect(toast(app)).toContainText('保存成功')
  await tap(app, '私人签名')
  await expect(app.screen().locator('.sheet').last()).toContainText(password)
})

test('lets the user try again if the picture of a certificate failed to load', async ({ app }) => {
  app.allowErrors(/Failed to load resource/)
  await app.page.route('**/art/*', (route) => route.abort(), { times: 1 })
  await app.open(`${certificatePage}?goodsId=9003`)
  await app.screen().getByText('点击重试').tap()
  expect((await readPoster(app)).link).toBeUndefined()
  await expect(app.screen().getByText('私人签名')).toBeHidden()
  await tap(app, '极清观赏')
  await expect(app.screen().locator('.closed')).toHaveText(['微视频', 'AI+音乐'])
  await tap(app, '3D观赏')
  await expect(museumWebsite(app)).toHaveAttribute('src', /outside\/space/)
})

test('shows the artworks of an exhibition, and the details of an artwork after a tap on it', async ({
  app,
}) => {
  await app.open('/quillanCollection/pages/specialShow/specialShow')
  await app.screen().getByText('查看详情').nth(2).tap()
  await expect(app.screen()).toContainText('纪云樵绘画展')
  const artworks = app.screen().locator('.work')
  await expect(artworks).toHaveCount(3)
  await artworks.nth(1).tap()
  await expect(app.screen().locator('.part')).toHaveCount(3)
  const readPanelTop = async () => (await app.screen().locator('.panel').boundingBox())!.y
  await expect.poll(readPanelTop).toBeGreaterThan(600)
  await app.screen().locator('.handle').tap()
  await expect.poll(readPanelTop).toBeLessThan(300)

  await app.open('/quillanCollection/pages/CollectionArt/CollectionArt')
  await expect(artworks).toHaveCount(0)
  await tap(app, '佛像瓷板画')
  await expect(artworks).toHaveCount(5)
})
