import { phone } from './browser'
import { expect, LIN, SONG, test as base, useApp, type App, type Sandbox } from './fixtures'
import { cashier, expectPath, modifyResponse, requestAs, takeRequests, tap, toast } from './steps'

/** A second collector. */
const test = base.extend<{ other: App }>({
  other: async ({ browser, sandbox }, use) => {
    const context = await browser.newContext({ ...phone, deviceScaleFactor: 1 })
    await useApp(await context.newPage(), sandbox, use)
    await context.close()
  },
})

const series = '/seriesNft/pages'
const market = '/zefDANFT/pages/nftLeak/nftLeak'
const offer = '/zefDANFT/pages/leakDetail/leakDetail'

/** A copy of 寒香独步 that the first user has. */
const PLUM = 10003

interface Copy {
  id: number
  workId: number
  ownerId: number
}
const ownerOf = async (sandbox: Sandbox, id: number) =>
  (await sandbox.control<Copy[]>('copies')).find((copy) => copy.id === id)!.ownerId
const paid = async (sandbox: Sandbox) =>
  (await sandbox.control<{ isPaid: boolean; title: string; amount: number }[]>('seriesPurchases')).filter(
    ({ isPaid }) => isPaid,
  )
const pay = (app: App) => cashier(app).getByText('确认支付').tap()
const card = (app: App, name: string) => app.screen().locator('.card', { hasText: name })

test('draws are paid once, even when the word of the payment gets lost', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource|Failed to fetch/)
  await app.signIn(SONG)
  await app.open(`${series}/seriesOrderDetail/seriesOrderDetail?id=701`)
  const before = (await paid(sandbox)).length
  const copies = (await sandbox.control<Copy[]>('copies')).length
  await app.screen().locator('.buy').tap()
  await app.screen().locator('.number input').fill('3')
  const total = app.screen().locator('.row', { hasText: '合计' })
  await expect(total).toContainText('186')
  // a price that has changed since is told before anything is paid
  await sandbox.control('series', { id: 701, price: 24.9 })
  await app.screen().locator('.confirm').tap()
  await expect(toast(app)).toContainText('价格已变化')
  await expect(total).toContainText('74.70')

  await app.page.route(
    '**/cashier/*/pay',
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await app.screen().locator('.confirm').tap()
  await expect(cashier(app).locator('strong')).toHaveText('￥74.70')
  await pay(app)
  await cashier(app).getByText('取消').tap()
  await expect(toast(app)).toContainText('支付成功')
  await expectPath(app, `${series}/seriesCollect/seriesCollect`)
  expect(await paid(sandbox)).toHaveLength(before + 1)
  expect(await sandbox.control<Copy[]>('copies')).toHaveLength(copies + 3)

  // what is left bounds the next one
  await sandbox.control('series', { id: 703, startsIn: -1000, left: 0 })
  await app.open(`${series}/seriesOrderDetail/seriesOrderDetail?id=703`)
  await expect(app.screen()).toContainText('已售罄')
})

test('a series says nothing of what the platform does not tell', async ({ app }) => {
  await modifyResponse<{ seriesDetailsVo: object; worksListVo: unknown }>(app, '**/series/701*', (data) => {
    Object.assign(data.seriesDetailsVo, { publishTime: null, nftStars: null, desc: null })
    Object.assign(data, { worksListVo: null, nftReward: null })
  })
  await app.open(`${series}/seriesOrderDetail/seriesOrderDetail?id=701`)
  await expect(app.screen()).toHaveText(/^\s*系列详情\s*江山四时\s*发行\s*600 份\s*￥62\s*立即购买/)
})

test('a gift goes to whoever has the number that is shown, and can be taken back until then', async ({
  app,
  other,
  sandbox,
}) => {
  await app.signIn(LIN)
  await app.open(`${series}/seriesDetail/seriesDetail?id=701`)
  const openCopy = async () => {
    await app.screen().getByText('寒香独步', { exact: true }).first().tap()
    await app
      .screen()
      .locator('.copy', { hasText: `#${PLUM}` })
      .tap()
    await expectPath(app, `${series}/seriesWork/seriesWork`)
  }
  await openCopy()
  await app.page.goBack()
  await openCopy()
  await tap(app, '转赠')
  const number = app.screen().locator('.input input')
  await number.fill(SONG)
  await tap(app, '查找用户')
  await expect(app.screen()).toContainText('青瓦居')
  // another number is not hers
  await number.fill('13900000009')
  await expect(app.screen()).not.toContainText('青瓦居')
  await tap(app, '查找用户')
  await expect(app.screen()).toContainText('该手机号未注册')
  await number.fill(SONG)
  await tap(app, '查找用户')
  await expect(app.screen()).toContainText('青瓦居')
  await tap(app, '确定')
  await tap(app, '支付转移费')
  await cashier(app).getByText('取消').tap()
  expect(await ownerOf(sandbox, PLUM)).toBe(1)

  await app.open(`${series}/seriesWork/seriesWork?id=${PLUM}`)
  await expect(app.screen()).toContainText('该转赠未完成')
  await tap(app, '取消转赠')
  await expect(toast(app)).toContainText('取消成功')
  await tap(app, '转赠')
  await number.fill(SONG)
  await tap(app, '查找用户')
  await expect(app.screen()).toContainText('青瓦居')
  await tap(app, '确定')
  await tap(app, '支付转移费')
  await pay(app)
  await expectPath(app, `${series}/transform/transform`)
  await expect(app.screen().locator('.line').first()).toContainText(/寒香独步.*青瓦居/s)
  expect(await ownerOf(sandbox, PLUM)).toBe(2)

  await other.signIn(SONG)
  await other.open(`${series}/seriesCollect/seriesCollect`)
  await expect(other.screen()).toContainText('其他藏家转赠给您新的系列作品')
  await tap(other, '知道了')
  await other.open(`${series}/transform/transform`)
  await tap(other, '转赠给我')
  await expect(other.screen().locator('.line').first()).toContainText(/寒香独步.*听松客/s)
})

test('a consigned work is on the market for its price, and one of two buyers gets it', async ({
  app,
  other,
  sandbox,
}) => {
  await app.signIn(LIN)
  await app.open(`${series}/seriesWork/seriesWork?id=${PLUM}`)
  await tap(app, '出售')
  // it starts with what was last paid
  await expect(app.screen().locator('.input input')).toHaveValue('62')
  await app.screen().locator('.input input').fill('.5')
  await app.screen().locator('.input input').blur()
  await expect(app.screen()).toContainText(/预计收益\s*￥0.44/)
  await app.screen().locator('.input input').fill('33')
  // the container tells what is typed a moment later
  await app.page.waitForTimeout(300)
  await app.screen().locator('.input input').blur()
  await expect(app.screen()).toContainText(/平台使用费5%\s*￥1.65.*￥1.65.*预计收益\s*￥29.7/s)
  // only the answer gets lost
  app.allowErrors(/Failed to load resource/)
  await sandbox.control('disturb', { endpoint: 'series/works/sell/:copy/:price', lose: true })
  await tap(app, '发布')
  await expectPath(app, `${series}/saleWorks/saleWorks`)
  await expect(app.screen().locator('.line', { hasText: '寒香独步' })).toContainText('￥33')

  await other.signIn(SONG)
  await other.open(market)
  await card(other, '寒香独步').getByText('购买').tap()
  await expectPath(other, offer)
  await other.screen().locator('.buy').first().tap()
  await expect(other.screen().locator('.sum')).toContainText('￥34')
  // its seller thinks again while the buyer does
  const offers = await requestAs<{ id: number; name: string }[]>(sandbox, LIN, 'series/on/sell')
  const { id } = offers.find(({ name }) => name === '寒香独步')!
  const ask = (price: number) =>
    requestAs(sandbox, LIN, 'series/works/sell/update', { id, price, onSell: true })
  await ask(330)
  await tap(other, '支付')
  await expect(toast(other)).toContainText('价格已变化')
  await expect(other.screen().locator('.sum')).toContainText('￥331')
  await ask(300)
  await tap(other, '支付')
  await expect(other.screen().locator('.sum')).toContainText('￥301')
  await tap(other, '支付')
  await expect(cashier(other).locator('strong')).toHaveText('￥301.00')
  const balance = async () =>
    (await sandbox.control<{ balance: number }>('resaleBalance', { mobile: LIN })).balance
  const former = await balance()
  await pay(other)
  await expectPath(other, `${series}/saleWorks/saleWorks`)
  await expect(other.screen().locator('.line').first()).toContainText(/寒香独步.*听松客/s)
  expect((await balance()) - former).toBeCloseTo(270)
  await tap(app, '我卖出的')
  await expect(app.screen().locator('.line').first()).toContainText(/寒香独步.*青瓦居/s)
  expect(await ownerOf(sandbox, PLUM)).toBe(2)

  // both want the peonies of somebody else
  for (const buyer of [app, other]) {
    await buyer.open(market)
    await card(buyer, '粉色芍药').getByText('购买').tap()
    await expectPath(buyer, offer)
    await buyer.screen().locator('.buy').first().tap()
    await tap(buyer, '支付')
    await expect(cashier(buyer).locator('strong')).toHaveText('￥73.00')
  }
  const before = (await paid(sandbox)).length
  await pay(other)
  await expectPath(other, `${series}/saleWorks/saleWorks`)
  app.allowErrors(/Failed to load resource/)
  await pay(app)
  await expect(toast(app)).toContainText('已被其他藏家买走')
  await expect(app.screen()).toContainText('该作品已售出或下架')
  expect(await paid(sandbox)).toHaveLength(before + 1)
  const got = await requestAs<{ name: string }[]>(sandbox, LIN, 'series/got')
  expect(got.map(({ name }) => name)).not.toContain('粉色芍药')
  expect(await takeRequests(sandbox, 'series/buy/personal/:id')).toHaveLength(3)
})
