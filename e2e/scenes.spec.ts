import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { cashier, dialog, expectPath, readPoster, takeRequests, tap, toast } from './steps'

const page = '/pageCopy/pages/topicSence/topicSence'
const cultural = '/culCreation/pages/culCreationAuction/culCreationAuction'
/** In the main mall: twelve lots, 2000 of deposit for all of them. */
const CELADON = 301
const STUDIO = 306

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE

const cards = (app: App) => app.screen().locator('.card')
const lines = (app: App) => cards(app).locator('.line')
const deposit = (app: App) => app.screen().locator('.deposit[role=button]')
const fates = (sandbox: Sandbox, mobile: string) =>
  sandbox.control<{ amount: number; fate: string }[]>('deposits', { mobile })

async function enter(app: App, id = CELADON) {
  await app.open(`${page}?id=${id}&status=1`)
  await expect(cards(app).first()).toBeVisible()
}

async function payDeposit(app: App) {
  await deposit(app).tap()
  await app.screen().locator('.sheet .pay').tap()
  await expect(cashier(app).getByText('￥2000.00')).toBeVisible()
  await cashier(app).getByText('确认支付').tap()
  await expect(deposit(app)).toHaveText('已缴纳保证金')
}

test('one deposit opens all lots, comes back to who loses, and is lost by who does not pay', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await enter(app)
  await payDeposit(app)
  await cards(app).first().tap()
  const bid = app.screen().locator('.main .button')
  await expect(bid).toContainText('出个价')
  await bid.tap()
  await app.page.waitForTimeout(600)
  await app.screen().locator('.sheet .confirm').tap()
  await expect(app.screen().locator('.sale .standing')).toHaveText('您已领先')
  const id = /id=(\d+)/.exec(app.page.url())![1]
  await app.page.goBack()
  await expect(deposit(app)).toHaveText('已缴纳保证金')

  // somebody else pays, too, and has the last word
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: SONG })
  const headers = { 'X-Qvr-Token': token }
  const prepay = await fetch(`${sandbox.base}/tamricwx/wx/auction/prepayDeposit`, {
    method: 'POST',
    headers,
    body: JSON.stringify({ takeId: CELADON }),
  })
  const { data } = (await prepay.json()) as { data: { prepayId: string } }
  await fetch(`${sandbox.base}/cashier/${data.prepayId}/pay`, { method: 'POST' })
  expect(await sandbox.control('bid', { id, mobile: SONG })).toEqual({})

  await sandbox.control('moveClock', { ms: 4 * HOUR })
  expect((await fates(sandbox, LIN))[0]).toEqual({ amount: 2000, fate: 'returned' })
  expect((await fates(sandbox, SONG))[0]).toEqual({ amount: 2000, fate: 'held' })
  await sandbox.control('moveClock', { ms: 49 * HOUR })
  expect((await fates(sandbox, SONG))[0]).toEqual({ amount: 2000, fate: 'deducted' })
})

test('a lot leads to the deposit of its scene and back; a payment that fails costs nothing', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await enter(app)
  // the lot is told what the server knows
  await expect.poll(() => takeRequests(sandbox, 'auction/hasTakeRight/:id')).toHaveLength(1)
  await app.page.waitForTimeout(300)
  await cards(app).nth(1).tap()
  const button = app.screen().locator('.main .button')
  await expect(button).toContainText('缴纳保证金')
  await button.tap()
  await app.screen().locator('.sheet .scene').tap()
  await expectPath(app, page)
  const sheet = app.screen().locator('.sheet')
  await expect(sheet).toContainText('青白之间')
  const before = await fates(sandbox, LIN)
  await sheet.locator('.pay').tap()
  await cashier(app).getByText('模拟支付失败').tap()
  await expect(deposit(app)).toHaveText('缴纳保证金')
  expect(await fates(sandbox, LIN)).toEqual(before)

  // two taps in a row are one
  await app.page.waitForTimeout(5 * SECOND)
  await sheet.locator('.pay').tap()
  await cashier(app).getByText('确认支付').tap()
  await expect(sheet).toBeHidden()
  await app.page.goBack()
  await expect(button).toContainText('出个价')
})

for (const minutes of [-10, 10]) {
  test(`a phone that is ${minutes} minutes off tells the start and the end in time`, async ({
    app,
    sandbox,
  }) => {
    await app.page.addInitScript((ms) => {
      const now = Date.now.bind(Date)
      Date.now = () => now() + ms
    }, minutes * MINUTE)
    await enter(app, STUDIO)
    await sandbox.control('scene', { id: STUDIO, startsIn: 14 * SECOND, endsIn: 24 * SECOND })
    const made = Date.now()
    await app.page.reload()
    const heading = app.screen().locator('.clock .heading')
    await expect(heading).toHaveText('距本场开始还有')
    await expect(lines(app).first()).toContainText('预展中')
    await expect(heading).toHaveText('距本场结束还有', { timeout: 20 * SECOND })
    await expect(lines(app).first()).toContainText('拍卖中')
    await app.page.waitForTimeout(made + 25 * SECOND - Date.now())
    expect(await lines(app).allInnerTexts()).not.toContainEqual(expect.stringContaining('拍卖中'))
    await expect(heading).toHaveText('拍卖已结束')
    await expect(deposit(app)).toHaveText('拍卖已结束')
  })
}

test('a poster is sharp, and its code leads a friend to the scene', async ({ app, sandbox }) => {
  await app.signIn()
  await enter(app)
  await tap(app, '分享')
  const { width, height, link } = await readPoster(app)
  expect([width, height]).toEqual([1920, 3072])
  expect(link).toBe(`${sandbox.base}/#${page}?scene=${CELADON}-1`)
  expect(await takeRequests(sandbox, 'take/takeShare/:id')).toHaveLength(1)

  await app.open(link!.split('#')[1])
  await expect(app.screen()).toContainText('听松客')
  await tap(app, '去登录')
  await expectPath(app, '/pages/auth/login/login')
})

for (const [who, code] of [
  ['a guest', `${page}?scene=${CELADON}-0`],
  ['nobody that is known', `${page}?scene=${CELADON}-999999`],
  ['a guest of the cultural mall', `${cultural}?scene=302-0-1`],
])
  test(`the code that ${who} shared shows the scene, and signs nobody out`, async ({ app }) => {
    await app.signIn()
    await app.open(code)
    await expect(cards(app).first()).toBeVisible()
    await expect(deposit(app)).toHaveText('缴纳保证金')
    await deposit(app).tap()
    await expect(app.screen().locator('.sheet .pay')).toBeVisible()
  })

test('who has paid the deposit is not asked for it while the network is slow', async ({ app, sandbox }) => {
  await app.signIn()
  await enter(app)
  await payDeposit(app)
  await sandbox.control('disturb', { endpoint: 'auction/hasTakeRight/:id', delay: 2 * SECOND })
  await enter(app)
  await deposit(app).tap()
  await expect(deposit(app)).toHaveText('已缴纳保证金')
  await expect(app.screen().locator('.sheet')).toHaveCount(0)
})

test('who follows a scene is told, and not once it is over', async ({ app, sandbox }) => {
  await app.signIn()
  await enter(app)
  await tap(app, '关注')
  await expect(toast(app)).toContainText('关注成功')
  await app.page.reload()
  await tap(app, '已关注')
  await expect(app.screen().getByText('关注', { exact: true })).toBeVisible()
  await sandbox.control('scene', { id: CELADON, endsIn: 0 })
  await app.page.reload()
  await tap(app, '关注')
  await expect(toast(app)).toContainText('当前拍场已结束拍卖')
  await tap(app, '已售')
  await expect(lines(app).first()).toHaveText(/^已结束/)
  await expect(dialog(app)).toHaveCount(0)
})
