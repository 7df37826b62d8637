import { RefundStatus } from '../src/domain/afterSale/records'
import { OrderStatus } from '../src/domain/order/records'
import { expect, LIN, SONG, test, type App } from './fixtures'
import { expectPath, requestAs, returnToPage, tap, toast } from './steps'

interface Order {
  id: number
  status: number
  selfTake: unknown
  refundStatus?: number
  goodsList: { goodsName: string }[]
}

const LOT = 10182
const centre = '/navModule/pages/notice/indexNotice/indexNotice'
const home = '/ancientArt/pages/index/index'

const kind = (app: App, title: string) => app.screen().locator('.row', { hasText: title })
const cards = (app: App) => app.screen().locator('.card')
const dot = (app: App) => app.screen().locator('.notices .dot')

/** Opens a list from the message centre, sees its newest card, and comes back. */
async function read(app: App, title: string, newest: string | RegExp) {
  await kind(app, title).tap()
  await expect(cards(app).first()).toContainText(newest)
  await app.page.goBack()
  await expectPath(app, centre)
}

test(
  'what is unread is the same on the home, in the message centre and in its lists',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(home)
    await expect(dot(app)).toBeVisible()
    await app.screen().locator('.notices').tap()
    await expectPath(app, centre)
    await expect(kind(app, '社区消息')).toContainText('(1)')
    await read(app, '系统通知', '您')
    await read(app, '社区消息', '松下问')
    await read(app, '交易物流', '已发货')
    for (const title of ['系统通知', '社区消息', '交易物流'])
      await expect(kind(app, title)).toContainText('暂无未读消息')
    await app.page.goBack()
    await expect(dot(app)).toHaveCount(0)

    // a parcel goes out, an application is answered, a bid is beaten
    const orders = async (tab: number) =>
      (await requestAs<{ data: Order[] }>(sandbox, LIN, `order/list?showType=${tab}&page=1&size=99`)).data
    const parcel = (await orders(2)).find(({ status, selfTake }) => status === OrderStatus.paid && !selfTake)!
    const application = (await orders(5)).find(({ refundStatus }) => refundStatus === RefundStatus.filed)!
    const toReceive = (await orders(3)).length
    await sandbox.control('moveOrder', { orderId: parcel.id })
    await sandbox.control('answerRefund', { orderId: application.id, status: RefundStatus.agreed })
    await sandbox.control('lot', { id: LOT, startsIn: -1e6, endsIn: 1e6, deposit: 0 })
    for (const mobile of [LIN, SONG, LIN, SONG]) await sandbox.control('bid', { id: LOT, mobile })
    await returnToPage(app)
    await expect(dot(app)).toBeVisible()
    await app.screen().locator('.notices').tap()
    await expect(kind(app, '系统通知')).toContainText('(2)您的出价已被超过')
    await expect(kind(app, '社区消息')).toContainText('暂无未读消息')
    await expect(kind(app, '交易物流')).toContainText(`(1)${parcel.goodsList[0].goodsName}`)

    await kind(app, '交易物流').tap()
    await cards(app).first().getByText('复制').tap()
    await expect(toast(app)).toContainText('已复制粘贴板')
    await expectPath(app, '/navModule/pages/notice/logisticsNotice/logisticsNotice')
    await app.page.goBack()
    await kind(app, '系统通知').tap()
    await expect(app.screen().locator('.dot')).toHaveCount(2)
    await cards(app).filter({ hasText: '售后申请已通过' }).tap()
    await expectPath(app, '/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail')
    await app.page.goBack()
    await app.page.goBack()
    await expect(kind(app, '系统通知')).toContainText('暂无未读消息')
    await app.page.goBack()
    await expect(dot(app)).toHaveCount(0)
    await app.open('/pages/center/center')
    await expect(app.screen().locator('.entry', { hasText: '待收货' }).locator('.badge')).toHaveText(
      String(toReceive + 1),
    )
  },
)

test('a long list tells each notice once, in order, and a long text opens without leaving it', async ({
  app,
  sandbox,
}) => {
  const message = '预展期间可以预约专家讲解。'.repeat(12)
  for (let number = 1; number <= 105; number++)
    await sandbox.control('notify', { mobile: LIN, type: 0, title: `第${number}号`, message })
  await app.signIn()
  await app.open(centre)
  await expect(kind(app, '系统通知')).toContainText('(99+)')
  await kind(app, '系统通知').tap()
  const words = cards(app).first().locator('.words')
  const clamped = (await words.boundingBox())!.height
  await cards(app).first().getByText('展开').tap()
  await expect(cards(app).first()).toContainText('收起')
  expect((await words.boundingBox())!.height).toBeGreaterThan(clamped)
  await expectPath(app, '/navModule/pages/notice/systemNotice/systemNotice')
  await app.page.mouse.wheel(0, 9999)
  await expect(cards(app).nth(19)).toBeAttached()
  await tap(app, '点击加载更多')
  await expect(cards(app).nth(29)).toBeAttached()
  const titles = await cards(app).locator('.title').allTextContents()
  expect(titles).toEqual(titles.map((_, place) => `第${105 - place}号`))
})
