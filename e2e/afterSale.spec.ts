import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import {
  dialog,
  expectPath,
  fill,
  holdRequests,
  longPress,
  loseReply,
  requestAs,
  setVisibility,
  takeRequests,
  tap,
  tinyPhoto,
  toast,
} from './steps'

const accountFolder = '/ucenter/pages/ucenter'
const orderListPage = '/culCreation/pages/allOrder/allOrder'

/** One of the two hand fans in an order that the buyer has received. */
const FAN_NAME = '高山流水'
const FAN_VARIANT_ID = 1009702

const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const fillTextarea = (app: App, text: string) => app.screen().locator('textarea').fill(text)
const fieldWithLabel = (app: App, label: string) =>
  app.screen().locator('.field', { hasText: label }).locator('input')
const photos = (app: App) => app.screen().locator('.tile:not(.add)')

async function findOrder(sandbox: Sandbox, productName: string) {
  const { data } = await requestAs(sandbox, LIN, 'order/list?showType=0&page=1&size=99')
  return data.find(({ goodsList }) => goodsList[0].goodsName.includes(productName))!
}

const countPendingReviews = async (sandbox: Sandbox) => {
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: LIN })
  const countsUrl = `${sandbox.baseUrl}/tamricwx/wx/order/orderListNumber`
  // `PendingAppraise` is the number of orders without a review
  const counts = (await (await fetch(countsUrl, { headers: { 'X-Qvr-Token': token } })).json()) as {
    PendingAppraise: number
  }
  return counts.PendingAppraise
}

/** Adds photos to the form. `fileKind` is the menu entry to choose if the form accepts both photos and videos. */
async function addPhotos(app: App, count: number, fileKind?: string) {
  const chooser = await app.openFileChooser(async () => {
    await app.screen().locator('.add').tap()
    if (fileKind) await app.page.locator('uni-actionsheet').getByText(fileKind, { exact: true }).tap()
  })
  const createFile = (_: unknown, index: number) => ({
    name: `${index}.png`,
    mimeType: 'image/png',
    buffer: tinyPhoto,
  })
  await chooser.setFiles(Array.from({ length: count }, createFile))
}

test('shows a returned product as refunded only after the seller has confirmed the refund', async ({
  app,
  sandbox,
}) => {
  app.allowErrors(/Failed to load resource/)
  const fetchStock = async () => {
    const path = 'goods/detail?id=10097'
    const { productList } = await requestAs(sandbox, LIN, path)
    return productList.find(({ id }) => id === FAN_VARIANT_ID)!.number
  }
  const initialCounts = { stock: await fetchStock(), pendingReviews: await countPendingReviews(sandbox) }

  await app.signIn()
  await app.open(`${orderListPage}?tab=4`)
  await card(app, FAN_NAME).getByText('申请售后').tap()
  await tap(app, '选择退款原因')
  await expect(toast(app)).toContainText('请选择售后类型')
  await tap(app, '选择售后种类')
  await tap(app, '退货退款')
  await tap(app, '选择收货状态')
  await tap(app, '已收到货')
  await tap(app, '选择退款原因')
  await tap(app, '材质问题')
  const paidAmount = (await app.screen().locator('.total').textContent())!.replace(/[￥,]/g, '')
  await fieldWithLabel(app, '退款金额').fill(`${paidAmount}.01`)
  await fillTextarea(app, '纸色与图片不同')
  await addPhotos(app, 1)
  await tap(app, '提交申请')
  await expect(toast(app)).toContainText('请输入正确金额')
  await fieldWithLabel(app, '退款金额').fill(paidAmount)

  await sandbox.control('injectFault', { endpoint: 'order/refund', errno: 700, errmsg: '系统繁忙' })
  await tap(app, '提交申请')
  await expect(toast(app)).toContainText('系统繁忙')
  // the form must keep its input when the user leaves and returns
  await app.page.goBack()
  await card(app, FAN_NAME).getByText('申请售后').tap()
  await expect(app.screen().locator('textarea')).toHaveValue('纸色与图片不同')
  await expect(photos(app)).toHaveCount(1)
  await app.page.route('**/order/refund', loseReply, { times: 1 })
  await sandbox.control('takeRequests')
  await tap(app, '提交申请')
  await expectPath(app, `${accountFolder}/successful/successful`)
  expect(await takeRequests(sandbox, 'order/refund')).toHaveLength(1)
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('等待商家处理中')
  await expect(app.screen()).toContainText('纸色与图片不同')

  const order = await findOrder(sandbox, FAN_NAME)
  expect(order.orderStatusText).toBe('售后中')
  expect(await countPendingReviews(sandbox)).toBe(initialCounts.pendingReviews - 1)
  await sandbox.control('answerRefund', { orderId: order.id, status: 101 })
  await app.open(`${accountFolder}/afterSale/afterSale`)
  await card(app, FAN_NAME).getByText('填写退货物流', { exact: true }).tap()
  await fill(app, '点击填写物流单号', 'SF100')
  await tap(app, '点击选择物流公司')
  await tap(app, '中通快递')
  await fieldWithLabel(app, '联系电话').fill(LIN)
  await fillTextarea(app, '  ')
  await tap(app, '确认提交')
  await expect(toast(app)).toContainText('请输入留言')
  await fillTextarea(app, '原箱寄回')
  await tap(app, '确认提交')
  await expectPath(app, `${accountFolder}/successful/successful`)
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('已提交物流信息，等待商家退款中')
  await expect(app.screen()).toContainText('中通快递 SF100')
  await expect(app.screen()).not.toContainText('退款成功')
  expect(await fetchStock()).toBe(initialCounts.stock)

  await sandbox.control('answerRefund', { orderId: order.id, status: 900 })
  expect(await fetchStock()).toBe(initialCounts.stock + 1)
  await app.open(orderListPage)
  await expect(card(app, FAN_NAME)).toContainText('已退款')
  await card(app, FAN_NAME).getByText('售后进度').tap()
  await expect(app.screen()).toContainText('商家已同意退款，退款成功')
})

test('keeps the existing photos when the buyer corrects a refund request', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${accountFolder}/afterSale/afterSale`)
  await card(app, '屋顶').getByText('修改退款申请').tap()
  await expect(app.screen()).toContainText('商品质量问题')
  await expect(photos(app)).toHaveCount(1)
  await addPhotos(app, 1)
  await expect(photos(app)).toHaveCount(2)
  // changing the kind of refund clears the reason, because each kind has its own reasons
  await tap(app, '退货退款')
  await tap(app, '退款（无需退货）')
  await sandbox.control('takeRequests')
  await tap(app, '提交申请')
  await expect(toast(app)).toContainText('请选择退款原因')
  await tap(app, '选择退款原因')
  await tap(app, '其他')
  await tap(app, '提交申请')
  await expectPath(app, `${accountFolder}/successful/successful`)
  expect(await takeRequests(sandbox, 'order/refund')).toEqual([
    expect.objectContaining({
      refundType: 2,
      takeDeliveryStatus: 0,
      refundReason: '其他',
      picUrls: [expect.stringContaining('print-8-1'), expect.stringContaining('/uploads/')],
    }),
  ])
})

test('a tap on a notice about a refund request leads to the refund form or the return form', async ({
  app,
  sandbox,
}) => {
  const { id: orderId } = await findOrder(sandbox, FAN_NAME)
  const refundRequest = {
    orderId,
    refundType: 1,
    takeDeliveryStatus: 0,
    refundReason: '材质问题',
    refundMoney: 10,
    refundDetail: '纸色与图片不同',
    picUrls: [],
  }
  await requestAs(sandbox, LIN, 'order/refund', refundRequest)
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
  await fillTextarea(app, '纸色与图片不同，附照片')
  await tap(app, '提交申请')
  await expectPath(app, `${accountFolder}/successful/successful`)

  await sandbox.control('answerRefund', { orderId, status: 101 })
  await openNotice('售后申请已通过')
  await tap(app, '填写退货物流')
  await expect(app.screen()).toContainText('共2件商品')
  await fieldWithLabel(app, '联系电话').fill(LIN)
  await fillTextarea(app, '原箱寄回')
  await sandbox.control('injectFault', {
    endpoint: 'order/writeRefundShip',
    errno: 700,
    errmsg: '请稍后再试',
  })
  await tap(app, '确认提交')
  await expect(toast(app)).toContainText('请稍后再试')
  await tap(app, '确认提交')
  await expectPath(app, `${accountFolder}/successful/successful`)
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('原箱寄回')
})

test('keeps a review and its photos in the form until the server has accepted them', async ({
  app,
  sandbox,
}) => {
  const initialPendingReviews = await countPendingReviews(sandbox)
  await app.signIn()
  const { id: orderId } = await findOrder(sandbox, FAN_NAME)
  await app.open(`${accountFolder}/orderDetail/orderDetail?id=${orderId}`)
  await tap(app, '立即评价')
  await fillTextarea(app, '笔力沉稳，装裱用心')
  // each product of an order has one draft, whichever page opens the form
  await app.open(`${orderListPage}?tab=4`)
  await card(app, FAN_NAME).getByText('立即评价').tap()
  await expect(app.screen().locator('textarea')).toHaveValue('笔力沉稳，装裱用心')
  await app.screen().locator('.star').nth(3).tap()

  // hold back all uploads, so that the test can release them in reverse order later
  const resumeUploadCallbacks: (() => Promise<void>)[] = []
  await app.page.route(
    '**/storage/upload',
    (route) => void resumeUploadCallbacks.push(() => route.continue()),
  )
  await addPhotos(app, 3, '图片')
  await expect.poll(() => resumeUploadCallbacks.length).toBe(3)
  await photos(app).nth(1).locator('.remove').tap()
  await expect(photos(app)).toHaveCount(2)
  await sandbox.control('takeRequests')
  await tap(app, '发表')
  await expect(app.screen()).toContainText('正在上传')
  await setVisibility(app, 'hidden')
  await setVisibility(app, 'visible')
  await sandbox.control('injectFault', { endpoint: 'order/comment', errno: 700 })
  // removing a photo has cancelled its upload, so releasing this upload fails
  for (const resumeUpload of resumeUploadCallbacks.reverse()) await resumeUpload().catch(() => undefined)
  await expect.poll(() => takeRequests(sandbox, 'order/comment')).toHaveLength(1)
  await expect(app.screen().locator('textarea')).toHaveValue('笔力沉稳，装裱用心')
  await expect(photos(app)).toHaveCount(2)

  const submitButton = app.screen().getByText('发表', { exact: true })
  await sandbox.control('injectFault', { endpoint: 'order/comment', delay: 300 })
  await submitButton.dispatchEvent('click')
  await submitButton.dispatchEvent('click')
  await expect(toast(app)).toContainText('评论成功')
  await expectPath(app, orderListPage)
  const reviews = await takeRequests(sandbox, 'order/comment')
  expect(reviews).toEqual([
    expect.objectContaining({ star: 4, hasPicture: true, picUrls: expect.any(Array) }),
  ])
  expect(reviews[0].picUrls).toHaveLength(2)
  // the order contains two hand fans, and the user can still review the second one
  await card(app, FAN_NAME).getByText('立即评价').tap()
  await expect(app.screen()).toContainText('清风明月')
  await fillTextarea(app, '也很好')
  await tap(app, '发表')
  await expectPath(app, orderListPage)
  await expect(card(app, FAN_NAME)).toHaveCount(0)
  expect(await countPendingReviews(sandbox)).toBe(initialPendingReviews - 1)
})

test('clears the feedback form only after the feedback has been sent', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${accountFolder}/feedback/feedback`)
  await fillTextarea(app, '希望能按年代筛选瓷器')
  await fieldWithLabel(app, '手机号码').fill(LIN)
  await tap(app, '提交')
  await expect(toast(app)).toContainText('请选择反馈类型')
  await app.screen().locator('.kind').tap()
  await tap(app, '功能异常')
  await expect(app.screen().locator('.kind')).not.toContainText('请选择')
  await addPhotos(app, 1, '图片')
  await sandbox.control('injectFault', { endpoint: 'feedback/submit', delay: 6000 })
  await tap(app, '提交')
  await expect(toast(app)).toContainText('暂未收到答复')
  await expect(app.screen().locator('textarea')).toHaveValue('希望能按年代筛选瓷器')
  await expect(toast(app)).toContainText('感谢您的反馈！')
  await expect(app.screen().locator('textarea')).toHaveValue('')
  await expect(photos(app)).toHaveCount(0)
  expect(await sandbox.control('listFeedback')).toHaveLength(1)
})

test('does not report a missing reply after the server has accepted the feedback', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${accountFolder}/feedback/feedback`)
  await fillTextarea(app, '希望能按年代筛选瓷器')
  await fieldWithLabel(app, '手机号码').fill(LIN)
  await app.screen().locator('.kind').tap()
  await tap(app, '功能异常')
  await sandbox.control('injectFault', { endpoint: 'feedback/submit', delay: 3500 })
  await tap(app, '提交')
  await expect(toast(app)).toContainText('感谢您的反馈！')
  await expect(app.screen().locator('textarea')).toHaveValue('')
  expect((await toast(app).allTextContents()).join()).not.toContain('暂未收到答复')
})

test('asks the winner of a lot to confirm twice before cancelling the order on its details page', async ({
  app,
  sandbox,
}) => {
  let orderId = 0
  // wait for the order, because the sandbox creates the orders for won lots only shortly after it has started
  await expect
    .poll(async () => {
      const { data } = await requestAs(sandbox, LIN, 'order/list?showType=1&page=1&size=99')
      return (orderId = data.find(({ orderType }) => orderType === 1)?.id ?? 0)
    })
    .toBeGreaterThan(0)
  await app.signIn()
  await app.open(`/pages/confirmOrder/confirmOrder?id=${orderId}&orderType=1`)
  await expect(app.screen()).toContainText(/付款截止：47小时59分\d\d秒/)
  await sandbox.control('takeRequests')
  await tap(app, '取消订单')
  await app.screen().getByText('取消订单', { exact: true }).last().tap()
  await sandbox.control('injectFault', { endpoint: 'order/cancel', delay: 2000 })
  await tap(app, '确认取消')
  // the dialog must not close as if the order had been kept
  await tap(app, '让我想想')
  await expect(toast(app)).toContainText('暂未收到答复')
  await expect(app.screen().getByText('让我想想')).toBeVisible()
  await expectPath(app, orderListPage)
  expect(await takeRequests(sandbox, 'order/cancel')).toEqual([{ orderId }])
})

test(
  'removes a product from the favorites after a long press',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(`${accountFolder}/collect/collect`)
    const firstCard = app.screen().locator('.card').first()
    const name = (await firstCard.locator('.name').textContent())!
    // `collectList` contains the favorites, and `valueId` is the id of the product
    const { collectList } = await requestAs(sandbox, LIN, 'collect/list?type=0&page=1&size=10')
    // remove the product from the favorites on another device first. The endpoint toggles, so a single request from the app
    // would add the product again
    await requestAs(sandbox, LIN, 'collect/addordelete', { type: 0, valueId: collectList[0].valueId })
    await longPress(app, firstCard)
    await expect(dialog(app)).toContainText('要取消收藏？')
    await dialog(app).getByText('确定').tap()
    await expect(toast(app)).toContainText('取消成功')
    await expect(app.screen().locator('.card', { hasText: name })).toHaveCount(0)
    expect(JSON.stringify(await requestAs(sandbox, LIN, 'collect/list?type=0&size=99'))).not.toContain(name)
  },
)

test('updates the number of favorites if one is removed after the user has left the list', async ({
  app,
}) => {
  const centerPage = '/pages/center/center'
  await app.signIn()
  await app.open(centerPage)
  const favorites = app.screen().locator('.counter', { hasText: '收藏' })
  await expect(favorites).toContainText('13')
  await favorites.tap()
  await expectPath(app, `${accountFolder}/collect/collect`)
  await longPress(app, app.screen().locator('.card').first())
  const removeFavorite = await holdRequests(app, '**/collect/addordelete')
  const removalRequest = app.page.waitForRequest(/collect\/addordelete/)
  await dialog(app).getByText('确定').tap()
  await removalRequest
  await app.page.goBack()
  await expectPath(app, centerPage)
  removeFavorite()
  await expect(favorites).toContainText('12')
})

test('lets buyers review a product that they keep after a partial refund', async ({ app, sandbox }) => {
  const order = await findOrder(sandbox, FAN_NAME)
  const refundRequest = {
    orderId: order.id,
    refundType: 2,
    takeDeliveryStatus: 0,
    refundReason: '其他',
    refundMoney: 20.5,
    refundDetail: '扇骨有划痕',
    picUrls: [],
  }
  await requestAs(sandbox, LIN, 'order/refund', refundRequest)
  await sandbox.control('answerRefund', { orderId: order.id, status: 101 })
  const { id } = await requestAs(sandbox, LIN, `order/refundDetail/${order.id}`)
  await requestAs(sandbox, LIN, 'order/writeRefundShip', { id, phone: LIN, message: '谢谢', picUrls: [] })
  await sandbox.control('answerRefund', { orderId: order.id, status: 900 })
  await app.signIn()
  await app.open(`${accountFolder}/orderDetail/orderDetail?id=${order.id}`)
  await expect(app.screen()).toContainText(/退款金额：\s*￥20\.5/)
  await tap(app, '立即评价')
  await fillTextarea(app, '有小瑕疵，卖家已补偿')
  await tap(app, '发表')
  await expect(toast(app)).toContainText('评论成功')
})
