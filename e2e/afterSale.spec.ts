import type { Route } from '@playwright/test'
import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import {
  dialog,
  expectPath,
  fill,
  requestAs,
  setVisibility,
  takeRequests,
  tap,
  tinyPhoto,
  toast,
} from './steps'

const ucenter = '/ucenter/pages/ucenter'
const orders = '/culCreation/pages/allOrder/allOrder'

interface Row {
  id: number
  orderStatusText: string
  goodsList: { goodsName: string }[]
}

/** A received order with two fans. */
const FAN = '高山流水'
const FAN_PRODUCT = 1009702

const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const write = (app: App, text: string) => app.screen().locator('textarea').fill(text)
const field = (app: App, label: string) => app.screen().locator('.field', { hasText: label }).locator('input')
const photos = (app: App) => app.screen().locator('.tile:not(.add)')

async function orderOf(sandbox: Sandbox, goods: string) {
  const { data } = await requestAs<{ data: Row[] }>(sandbox, LIN, 'order/list?showType=0&page=1&size=99')
  return data.find(({ goodsList }) => goodsList[0].goodsName.includes(goods))!
}

const toReview = async (sandbox: Sandbox) => {
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: LIN })
  const path = `${sandbox.base}/tamricwx/wx/order/orderListNumber`
  const counts = (await (await fetch(path, { headers: { 'X-Qvr-Token': token } })).json()) as {
    PendingAppraise: number
  }
  return counts.PendingAppraise
}

async function pick(app: App, count: number, kind?: string) {
  const chooser = await app.openFileChooser(async () => {
    await app.screen().locator('.add').tap()
    if (kind) await app.page.locator('uni-actionsheet').getByText(kind, { exact: true }).tap()
  })
  const file = (_: unknown, place: number) => ({
    name: `${place}.png`,
    mimeType: 'image/png',
    buffer: tinyPhoto,
  })
  await chooser.setFiles(Array.from({ length: count }, file))
}

test('goods go back and their money comes when the server says so', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  const stock = async () => {
    const path = 'goods/detail?id=10097'
    type Detail = { productList: { id: number; number: number }[] }
    const { productList } = await requestAs<Detail>(sandbox, LIN, path)
    return productList.find(({ id }) => id === FAN_PRODUCT)!.number
  }
  const before = { stock: await stock(), toReview: await toReview(sandbox) }

  await app.signIn()
  await app.open(`${orders}?tab=4`)
  await card(app, FAN).getByText('申请售后').tap()
  await tap(app, '选择退款原因')
  await expect(toast(app)).toContainText('请选择售后类型')
  await tap(app, '选择售后种类')
  await tap(app, '退货退款')
  await tap(app, '选择收货状态')
  await tap(app, '已收到货')
  await tap(app, '选择退款原因')
  await tap(app, '材质问题')
  const paid = (await app.screen().locator('.total').textContent())!.replace(/[￥,]/g, '')
  await field(app, '退款金额').fill(`${paid}.01`)
  await write(app, '纸色与图片不同')
  await pick(app, 1)
  await tap(app, '提交申请')
  await expect(toast(app)).toContainText('请输入正确金额')
  await field(app, '退款金额').fill(paid)

  await sandbox.control('disturb', { endpoint: 'order/refund', errno: 700, errmsg: '系统繁忙' })
  await tap(app, '提交申请')
  await expect(toast(app)).toContainText('系统繁忙')
  // one step back takes nothing that was written
  await app.page.goBack()
  await card(app, FAN).getByText('申请售后').tap()
  await expect(app.screen().locator('textarea')).toHaveValue('纸色与图片不同')
  await expect(photos(app)).toHaveCount(1)
  // it gets there, but its answer is lost
  const lose = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await app.page.route('**/order/refund', lose, { times: 1 })
  await sandbox.control('calls')
  await tap(app, '提交申请')
  await expectPath(app, `${ucenter}/successful/successful`)
  expect(await takeRequests(sandbox, 'order/refund')).toHaveLength(1)
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('等待商家处理中')
  await expect(app.screen()).toContainText('纸色与图片不同')

  const order = await orderOf(sandbox, FAN)
  expect(order.orderStatusText).toBe('售后中')
  expect(await toReview(sandbox)).toBe(before.toReview - 1)
  await sandbox.control('answerRefund', { orderId: order.id, status: 101 })
  await app.open(`${ucenter}/afterSale/afterSale`)
  await card(app, FAN).getByText('填写退货物流', { exact: true }).tap()
  await fill(app, '点击填写物流单号', 'SF100')
  await tap(app, '点击选择物流公司')
  await tap(app, '中通快递')
  await field(app, '联系电话').fill(LIN)
  await write(app, '  ')
  await tap(app, '确认提交')
  await expect(toast(app)).toContainText('请输入留言')
  await write(app, '原箱寄回')
  await tap(app, '确认提交')
  await expectPath(app, `${ucenter}/successful/successful`)
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('已提交物流信息，等待商家退款中')
  await expect(app.screen()).toContainText('中通快递 SF100')
  await expect(app.screen()).not.toContainText('退款成功')
  expect(await stock()).toBe(before.stock)

  await sandbox.control('answerRefund', { orderId: order.id, status: 900 })
  expect(await stock()).toBe(before.stock + 1)
  await app.open(orders)
  await expect(card(app, FAN)).toContainText('已退款')
  await card(app, FAN).getByText('售后进度').tap()
  await expect(app.screen()).toContainText('商家已同意退款，退款成功')
})

test('an application that came back is changed, with its pictures', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${ucenter}/afterSale/afterSale`)
  await card(app, '屋顶').getByText('修改退款申请').tap()
  await expect(app.screen()).toContainText('商品质量问题')
  await expect(photos(app)).toHaveCount(1)
  await pick(app, 1)
  await expect(photos(app)).toHaveCount(2)
  // the reason belongs to the other kind
  await tap(app, '退货退款')
  await tap(app, '退款（无需退货）')
  await sandbox.control('calls')
  await tap(app, '提交申请')
  await expect(toast(app)).toContainText('请选择退款原因')
  await tap(app, '选择退款原因')
  await tap(app, '其他')
  await tap(app, '提交申请')
  await expectPath(app, `${ucenter}/successful/successful`)
  expect(await takeRequests(sandbox, 'order/refund')).toEqual([
    expect.objectContaining({
      refundType: 2,
      takeDeliveryStatus: 0,
      refundReason: '其他',
      picUrls: [expect.stringContaining('print-8-1'), expect.stringContaining('/uploads/')],
    }),
  ])
})

test('an application is changed and its goods sent back by who comes from its notices', async ({
  app,
  sandbox,
}) => {
  const { id: orderId } = await orderOf(sandbox, FAN)
  const application = {
    orderId,
    refundType: 1,
    takeDeliveryStatus: 0,
    refundReason: '材质问题',
    refundMoney: 10,
    refundDetail: '纸色与图片不同',
    picUrls: [],
  }
  await requestAs(sandbox, LIN, 'order/refund', application)
  const openNotice = async (title: string) => {
    await app.open('/navModule/pages/notice/systemNotice/systemNotice')
    await app.screen().getByText(title).first().tap()
    await expect(app.screen()).toContainText('纸色与图片不同')
    await expect(app.screen()).toContainText('共2件商品')
  }
  await app.signIn()
  await sandbox.control('answerRefund', { orderId, status: 102 })
  await openNotice('售后申请需要补充')
  await tap(app, '修改退款申请')
  await expect(app.screen()).toContainText('材质问题')
  await write(app, '纸色与图片不同，附照片')
  await tap(app, '提交申请')
  await expectPath(app, `${ucenter}/successful/successful`)

  await sandbox.control('answerRefund', { orderId, status: 101 })
  await openNotice('售后申请已通过')
  await tap(app, '填写退货物流')
  await expect(app.screen()).toContainText('共2件商品')
  await field(app, '联系电话').fill(LIN)
  await write(app, '原箱寄回')
  await sandbox.control('disturb', { endpoint: 'order/writeRefundShip', errno: 700, errmsg: '请稍后再试' })
  await tap(app, '确认提交')
  await expect(toast(app)).toContainText('请稍后再试')
  await tap(app, '确认提交')
  await expectPath(app, `${ucenter}/successful/successful`)
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('原箱寄回')
})

test('a comment keeps its words and pictures until it is there, once', async ({ app, sandbox }) => {
  const before = await toReview(sandbox)
  await app.signIn()
  await app.open(`${orders}?tab=4`)
  await card(app, FAN).getByText('立即评价').tap()
  await write(app, '笔力沉稳，装裱用心')
  await app.screen().locator('.star').nth(3).tap()

  // all on their way at once, the last one first
  const uploads: (() => Promise<void>)[] = []
  await app.page.route('**/storage/upload', (route) => void uploads.push(() => route.continue()))
  await pick(app, 3, '图片')
  await expect.poll(() => uploads.length).toBe(3)
  await photos(app).nth(1).locator('.remove').tap()
  await expect(photos(app)).toHaveCount(2)
  await sandbox.control('calls')
  await tap(app, '发表')
  await expect(app.screen()).toContainText('正在上传')
  await setVisibility(app, 'hidden')
  await setVisibility(app, 'visible')
  await sandbox.control('disturb', { endpoint: 'order/comment', errno: 700 })
  for (const go of uploads.reverse()) await go().catch(() => undefined)
  await expect.poll(() => takeRequests(sandbox, 'order/comment')).toHaveLength(1)
  await expect(app.screen().locator('textarea')).toHaveValue('笔力沉稳，装裱用心')
  await expect(photos(app)).toHaveCount(2)

  const button = app.screen().getByText('发表', { exact: true })
  await sandbox.control('disturb', { endpoint: 'order/comment', delay: 300 })
  await button.dispatchEvent('click')
  await button.dispatchEvent('click')
  await expect(toast(app)).toContainText('评论成功')
  await expectPath(app, orders)
  const sent = await takeRequests(sandbox, 'order/comment')
  expect(sent).toEqual([expect.objectContaining({ star: 4, hasPicture: true, picUrls: expect.any(Array) })])
  expect(sent[0].picUrls).toHaveLength(2)
  // the other fan has none yet
  await card(app, FAN).getByText('立即评价').tap()
  await expect(app.screen()).toContainText('清风明月')
  await write(app, '也很好')
  await tap(app, '发表')
  await expectPath(app, orders)
  await expect(card(app, FAN)).toHaveCount(0)
  expect(await toReview(sandbox)).toBe(before - 1)
})

test('a feedback is sent once and then makes room for the next', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${ucenter}/feedback/feedback`)
  await write(app, '希望能按年代筛选瓷器')
  await field(app, '手机号码').fill(LIN)
  await tap(app, '提交')
  await expect(toast(app)).toContainText('请选择反馈类型')
  await app.screen().locator('.kind').tap()
  await tap(app, '功能异常')
  await expect(app.screen().locator('.kind')).not.toContainText('请选择')
  await pick(app, 1, '图片')
  await sandbox.control('disturb', { endpoint: 'feedback/submit', delay: 6000 })
  await tap(app, '提交')
  await expect(toast(app)).toContainText('暂未收到答复')
  await expect(app.screen().locator('textarea')).toHaveValue('希望能按年代筛选瓷器')
  await expect(toast(app)).toContainText('感谢您的反馈！')
  await expect(app.screen().locator('textarea')).toHaveValue('')
  await expect(photos(app)).toHaveCount(0)
  expect(await sandbox.control('feedback')).toHaveLength(1)
})

test('a won lot is let go after two questions', async ({ app, sandbox }) => {
  type Won = { data: { id: number; orderType: number }[] }
  let id = 0
  // lots that have ended are settled a moment after the platform has started
  await expect
    .poll(async () => {
      const { data } = await requestAs<Won>(sandbox, LIN, 'order/list?showType=1&page=1&size=99')
      return (id = data.find(({ orderType }) => orderType === 1)?.id ?? 0)
    })
    .toBeGreaterThan(0)
  await app.signIn()
  await app.open(`/pages/confirmOrder/confirmOrder?id=${id}&orderType=1`)
  await expect(app.screen()).toContainText(/付款截止：47小时59分\d\d秒/)
  await sandbox.control('calls')
  await tap(app, '取消订单')
  await app.screen().getByText('取消订单', { exact: true }).last().tap()
  await tap(app, '确认取消')
  await expectPath(app, orders)
  expect(await takeRequests(sandbox, 'order/cancel')).toEqual([{ orderId: id }])
})

test('a finger that rests on a goods takes it out of the collection', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${ucenter}/collect/collect`)
  const first = app.screen().locator('.card').first()
  const name = (await first.locator('.name').textContent())!
  const { collectList } = await requestAs<{ collectList: { valueId: number }[] }>(
    sandbox,
    LIN,
    'collect/list?type=0&page=1&size=10',
  )
  // taken out on another phone meanwhile: the toggle would put it in again
  await requestAs(sandbox, LIN, 'collect/addordelete', { type: 0, valueId: collectList[0].valueId })
  await first.dispatchEvent('touchstart', { touches: [] })
  await app.page.waitForTimeout(400)
  await first.dispatchEvent('touchend', { touches: [] })
  await first.dispatchEvent('click')
  await expect(dialog(app)).toContainText('要取消收藏？')
  await dialog(app).getByText('确定').tap()
  await expect(toast(app)).toContainText('取消成功')
  await expect(app.screen().locator('.card', { hasText: name })).toHaveCount(0)
  expect(JSON.stringify(await requestAs(sandbox, LIN, 'collect/list?type=0&size=99'))).not.toContain(name)
})
