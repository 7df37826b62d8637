import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  cashier,
  expectPath,
  payButReportCancelled,
  readPoster,
  requestAs,
  takeRequests,
  tap,
  toast,
} from './steps'

const home = '/quillanCollection/pages/index/index'
const success = '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess'

const details = '/quillanCollection/pages/pavilionDetail/pavilionDetail'
const viewer = '/quillanCollection/pages/ShowDetail/ShowDetail'

interface Room {
  id: number
  name: string
  roomOrderUrl?: string
}
const museumOf = async (sandbox: Sandbox, mobile: string) =>
  (await requestAs<{ list: Room[] }>(sandbox, mobile, 'vr/room/myMuseum')).list

const room = (app: App, name: string) => app.screen().locator('.room', { hasText: name })
const buy = (app: App, name: string) => room(app, name).getByText('购买').tap()
/** The page of the museum's own site on screen. */
const site = (app: App) => app.page.locator('iframe').last()

/** A finger rests on the certificate. */
async function press(app: App) {
  const box = (await app.screen().locator('.frame').boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const client = await app.page.context().newCDPSession(app.page)
  await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] })
  await app.page.waitForTimeout(600)
  await client.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('a room is bought, named and entered @phone', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await app.open(`${home}?customize=true`)
  await buy(app, '黑 & 白')
  await cashier(app).getByText('确认支付').tap()
  await expect(toast(app)).toContainText('支付成功')
  await expectPath(app, success)
  await tap(app, '查看我的展览馆')
  await expect(site(app)).toHaveAttribute(
    'src',
    /museum\/1\?roomId=13&name=%E9%BB%91\+%26\+%E7%99%BD&owner=2$/,
  )
  await app.page.goBack()
  await tap(app, '继续挑选展馆')
  await expect(room(app, '青岚厅')).toBeVisible()
  await expect(room(app, '黑 & 白')).toHaveCount(0)

  await app.open(`${home}?guanshang=true`)
  const name = app.screen().locator('.room input')
  await name.fill('')
  await name.blur()
  await expect(toast(app)).toContainText('请输入馆名')
  await name.fill('瓦 & 砖 #1 100%')
  await name.blur()
  await expect(toast(app)).toContainText('修改成功')
  const [{ roomOrderUrl }] = await museumOf(sandbox, SONG)
  await app.screen().locator('.room .cover').tap()
  await expect(site(app)).toHaveAttribute('src', roomOrderUrl!)
  await expect(app.page.frameLocator('iframe').last().locator('footer')).toHaveText('瓦 & 砖 #1 100%')
})

test('whatever answers get lost, a room is ordered and paid once', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn(SONG)
  await app.open(`${home}?customize=true`)
  const waiting = toast(app).filter({ hasText: '正在支付' })

  await app.page.route(
    '**/vr/room/buyRoom*',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await buy(app, '青岚厅')
  await expect(toast(app)).toContainText('网络错误')
  await expect(waiting).toBeHidden()
  await sandbox.control('disturb', { endpoint: 'order/prepay', errno: 502, errmsg: '系统繁忙' })
  await buy(app, '青岚厅')
  await expect(toast(app)).toContainText('系统繁忙')
  await expect(waiting).toBeHidden()
  await sandbox.control('calls')
  const button = room(app, '青岚厅').getByText('购买')
  for (let taps = 0; taps < 2; taps++) await button.dispatchEvent('click')
  await expect(cashier(app).locator('strong')).toBeVisible()
  expect(await takeRequests(sandbox, 'order/prepay')).toHaveLength(1)
  await payButReportCancelled(app, sandbox)
  await expectPath(app, success)
  expect(await sandbox.control('roomPurchases')).toHaveLength(1)
  expect(await museumOf(sandbox, SONG)).toHaveLength(1)
})

test('the first room is a gift, and its plate is seen before it is hung', async ({ app, sandbox }) => {
  await app.signIn(SONG)
  await app.open(`${details}?pavilionId=14`)
  await app.screen().locator('.buy').first().tap()
  await sandbox.control('disturb', { endpoint: 'vr/room/buyRoom', errno: 502, errmsg: '系统繁忙' })
  await tap(app, '立即购买')
  await expect(toast(app)).toContainText('支付失败')
  await tap(app, '立即购买')
  await expectPath(app, success)

  await app.open(`${details}?pavilionId=14`)
  await tap(app, '编辑展馆')
  const name = app.screen().locator('input')
  const button = app.screen().locator('.save')
  for (const [text, fault] of [
    ['七个字的馆名呀', '馆名不能超过6个字'],
    ['瓦房 2', '请输入中文馆名'],
  ]) {
    await name.fill(text)
    await button.tap()
    await expect(toast(app)).toContainText(fault)
  }
  await name.fill('青瓦居')
  await sandbox.control('disturb', { endpoint: 'vr/name/img', errno: 502 })
  await button.tap()
  await expect(toast(app)).toContainText('预览没有生成')
  await expect(button).toHaveText('预展')
  await button.tap()
  await expect(button).toHaveText('保存')
  await tap(app, '颜色')
  await app.screen().locator('.colour').nth(3).tap()
  await expect(button).toHaveText('预展')
  await button.tap()
  await expect(button).toHaveText('保存')
  await sandbox.control('calls')
  await button.tap()
  await expectPath(app, details)
  await expect(toast(app)).toContainText('保存成功')
  expect(await takeRequests(sandbox, 'vr/name/img/save')).toMatchObject([
    { roomId: 14, name: '青瓦居', fontSize: 33, fontColor: '#ffc000', top: 51, width: 270, height: 80 },
  ])
})

test('who is signed out sees the museum, and signs in for the rest', async ({ app }) => {
  await app.open(home)
  await expect(room(app, '松风阁')).toBeVisible()
  await tap(app, '我的收藏')
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await expect(room(app, '松风阁')).toBeVisible()
})

test('a hall can be seen though the session has ended', async ({ app, sandbox }) => {
  await app.signIn()
  await sandbox.control('expire', { mobile: LIN })
  await app.open(`${details}?pavilionId=11`)
  await expect(app.screen()).toContainText('青岚厅')
})

test('a certificate leads to its copy, on every wall, and is kept by a long press', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(home)
  await tap(app, '我的收藏')
  await expect(app.screen().locator('.caption')).toContainText(/共1\/\d+件,左滑查看/)
  await app.screen().locator('.piece .picture').first().tap()
  await expectPath(app, viewer)
  type Held = { digitalCode: string; userGoodsNum: number; password: string }
  const [{ digitalCode, userGoodsNum, password }] = await requestAs<Held[]>(
    sandbox,
    LIN,
    'goods/getMyCollection?page=1&limit=10000',
  )
  const link = `${digitalCode}&userGoodsNum=${userGoodsNum}`
  expect(await readPoster(app)).toEqual({ width: 1125, height: 1440, link: `${link}&bgc=0` })
  await app.screen().locator('.ground').nth(1).tap()
  await expect.poll(async () => (await readPoster(app)).link).toBe(`${link}&bgc=1`)

  await press(app)
  await expect(toast(app)).toContainText('保存成功')
  await tap(app, '私人签名')
  await expect(app.screen().locator('.sheet').last()).toContainText(password)
})

test('a certificate whose picture is lost says so, and is drawn when it is tried again', async ({ app }) => {
  app.allowErrors(/Failed to load resource/)
  await app.page.route('**/art/*', (route) => route.abort(), { times: 1 })
  await app.open(`${viewer}?goodsId=9003`)
  await app.screen().getByText('点击重试').tap()
  expect((await readPoster(app)).link).toBeUndefined()
  await expect(app.screen().getByText('私人签名')).toBeHidden()
  await tap(app, '极清观赏')
  await expect(app.screen().locator('.closed')).toHaveText(['微视频', 'AI+音乐'])
  await tap(app, '3D观赏')
  await expect(site(app)).toHaveAttribute('src', /outside\/space/)
})

test('the showcases lead from an exhibition to the parts of a piece', async ({ app }) => {
  await app.open('/quillanCollection/pages/specialShow/specialShow')
  await app.screen().getByText('查看详情').nth(2).tap()
  await expect(app.screen()).toContainText('顾青岩绘画展')
  const works = app.screen().locator('.work')
  await expect(works).toHaveCount(3)
  await works.nth(1).tap()
  await expect(app.screen().locator('.part')).toHaveCount(3)
  const top = async () => (await app.screen().locator('.panel').boundingBox())!.y
  await expect.poll(top).toBeGreaterThan(600)
  await app.screen().locator('.handle').tap()
  await expect.poll(top).toBeLessThan(300)

  await app.open('/quillanCollection/pages/CollectionArt/CollectionArt')
  await expect(works).toHaveCount(0)
  await tap(app, '佛像瓷板画')
  await expect(works).toHaveCount(5)
})
