import { RefundStatus } from '../src/domain/order/refundStatus'
import { OrderStatus } from '../src/domain/order/records'
import { expect, LIN, SONG, test, type App } from './fixtures'
import { expectPath, requestAs, returnToPage, tap, toast } from './steps'

/** A lot on which the test outbids the user. */
const LOT_ID = 10182
const messageCenterPage = '/navModule/pages/notice/indexNotice/indexNotice'
const homePage = '/ancientArt/pages/index/index'

const categoryRow = (app: App, title: string) => app.screen().locator('.row', { hasText: title })
const cards = (app: App) => app.screen().locator('.card')
const unreadDot = (app: App) => app.screen().locator('.notices .dot')

/** Opens a category in the message center, checks its newest message, and goes back. */
async function checkNewestMessage(app: App, title: string, expectedText: string | RegExp) {
  await categoryRow(app, title).tap()
  await expect(cards(app).first()).toContainText(expectedText)
  await app.page.goBack()
  await expectPath(app, messageCenterPage)
}

test(
  'shows the same unread messages on the home page and in the message center',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(homePage)
    await expect(unreadDot(app)).toBeVisible()
    await app.screen().locator('.notices').tap()
    await expectPath(app, messageCenterPage)
    await expect(categoryRow(app, '社区消息')).toContainText('(1)')
    await checkNewestMessage(app, '系统通知', '您')
    await checkNewestMessage(app, '社区消息', '松下问')
    await checkNewestMessage(app, '交易物流', '已发货')
    for (const title of ['系统通知', '社区消息', '交易物流'])
      await expect(categoryRow(app, title)).toContainText('暂无未读消息')
    await app.page.goBack()
    await expect(unreadDot(app)).toHaveCount(0)

    // ship an order, accept a refund request, and outbid the user
    const fetchOrders = async (tab: number) =>
      (await requestAs(sandbox, LIN, `order/list?showType=${tab}&page=1&size=99`)).data
    const orderToShip = (await fetchOrders(2)).find(
      ({ status, selfTake }) => status === OrderStatus.paid && !selfTake,
    )!
    const orderToRefund = (await fetchOrders(5)).find(
      ({ refundStatus }) => refundStatus === RefundStatus.requested,
    )!
    const shippedCount = (await fetchOrders(3)).length
    await sandbox.control('advanceOrder', { orderId: orderToShip.id })
    await sandbox.control('answerRefund', { orderId: orderToRefund.id, status: RefundStatus.approved })
    await sandbox.control('updateLot', { id: LOT_ID, startsIn: -1e6, endsIn: 1e6, deposit: 0 })
    for (const mobile of [LIN, SONG, LIN, SONG]) await sandbox.control('placeBid', { id: LOT_ID, mobile })
    await returnToPage(app)
    await expect(unreadDot(app)).toBeVisible()
    await app.screen().locator('.notices').tap()
    await expect(categoryRow(app, '系统通知')).toContainText('(2)您的出价已被超过')
    await expect(categoryRow(app, '社区消息')).toContainText('暂无未读消息')
    await expect(categoryRow(app, '交易物流')).toContainText(`(1)${orderToShip.goodsList[0].goodsName}`)

    await categoryRow(app, '交易物流').tap()
    await cards(app).first().getByText('复制').tap()
    await expect(toast(app)).toContainText('已复制粘贴板')
    await expectPath(app, '/navModule/pages/notice/logisticsNotice/logisticsNotice')
    await app.page.goBack()
    await categoryRow(app, '系统通知').tap()
    await expect(app.screen().locator('.dot')).toHaveCount(2)
    await cards(app).filter({ hasText: '售后申请已通过' }).tap()
    await expectPath(app, '/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail')
    await app.page.goBack()
    await app.page.goBack()
    await expect(categoryRow(app, '系统通知')).toContainText('暂无未读消息')
    await app.page.goBack()
    await expect(unreadDot(app)).toHaveCount(0)
    await app.open('/pages/center/center')
    await expect(app.screen().locator('.entry', { hasText: '待收货' }).locator('.badge')).toHaveText(
      String(shippedCount + 1),
    )
  },
)

test('lists more than 100 notices in order and without duplicates', async ({ app, sandbox }) => {
  const message = '预展期间可以预约专家讲解。'.repeat(12)
  for (let noticeNumber = 1; noticeNumber <= 105; noticeNumber++)
    await sandbox.control('sendNotice', { mobile: LIN, type: 0, title: `第${noticeNumber}号`, message })
  await app.signIn()
  await app.open(messageCenterPage)
  await expect(categoryRow(app, '系统通知')).toContainText('(99+)')
  await categoryRow(app, '系统通知').tap()
  const noticeText = cards(app).first().locator('.words')
  const collapsedHeight = (await noticeText.boundingBox())!.height
  await cards(app).first().getByText('展开').tap()
  await expect(cards(app).first()).toContainText('收起')
  expect((await noticeText.boundingBox())!.height).toBeGreaterThan(collapsedHeight)
  await expectPath(app, '/navModule/pages/notice/systemNotice/systemNotice')
  await app.page.mouse.wheel(0, 9999)
  await expect(cards(app).nth(19)).toBeAttached()
  await tap(app, '点击加载更多')
  await expect(cards(app).nth(29)).toBeAttached()
  const titles = await cards(app).locator('.title').allTextContents()
  expect(titles).toEqual(titles.map((_, index) => `第${105 - index}号`))
})
