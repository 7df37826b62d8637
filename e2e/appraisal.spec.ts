import { expect, LIN, test, type App, type Sandbox } from './fixtures'
import {
  paymentPage,
  dialog,
  enterSmsCode,
  expectPath,
  fill,
  loseReply,
  modifyResponse,
  requestAs,
  takeRequests,
  tap,
  tinyPhoto,
  toast,
} from './steps'

const appraisalFolder = '/blockChain/pages/blockChainJdpg'
const applicationFormPage = `${appraisalFolder}/appraisalSubmit/appraisalSubmit`
/** The form for correcting an application about which the experts need more details. */
const correctionFormPage = `${applicationFormPage}?id=902&code=2126`

interface Application {
  id: number
  /** One of the values of `AppraisalStatus`, such as 102 after the payment of the fee. */
  status: number
  pictures: string[]
  wantsToSell?: boolean
  cancelReason?: string
}
const fetchLatestApplication = async (sandbox: Sandbox) =>
  (await sandbox.control<Application[]>('listAppraisals'))[0]

const photos = (app: App) => app.screen().locator('.tile:not(.add)')

/** Adds a photo to the tile with this label, such as 正视图 (front view). */
async function addPhoto(app: App, label: string) {
  const chooser = await app.openFileChooser(() => app.screen().locator('.add', { hasText: label }).tap())
  await chooser.setFiles({ name: `${label}.png`, mimeType: 'image/png', buffer: tinyPhoto })
}

async function requestAndEnterCode(app: App, sandbox: Sandbox) {
  await tap(app, '获取验证码')
  await expect(app.screen()).toContainText(/重新获取\(\d+S\)/)
  const { code } = await sandbox.control<{ code: string }>('lastSms', { mobile: LIN })
  await fill(app, '请输入验证码', code)
}

test('completes an appraisal from the application to the result', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.signIn()
  await app.open(`${appraisalFolder}/blockChainJdpgIndex/blockChainJdpgIndex`)
  await tap(app, '我要鉴定')
  await tap(app, '瓷器')
  await expectPath(app, applicationFormPage)
  await app.page.route('**/storage/upload', (route) => route.abort(), { times: 1 })
  await addPhoto(app, '正视图')
  await dialog(app).getByText('确定').tap()
  await tap(app, '申请鉴定')
  await expect(toast(app)).toContainText('请上传正视图')
  await tap(app, '点击重试')
  await addPhoto(app, '侧视图')
  await app.screen().locator('textarea').fill('青玉，重 320 克')

  // the user switches to another category while the last photo is uploading
  let finishUpload = () => {}
  const uploadSignal = new Promise<void>((resolve) => (finishUpload = resolve))
  await app.page.route('**/storage/upload', (route) => uploadSignal.then(() => route.continue()), {
    times: 1,
  })
  await addPhoto(app, '俯视图')
  await app.page.goBack()
  await tap(app, '玉器')
  await expect(app.screen().locator('textarea')).toHaveValue('青玉，重 320 克')
  await expect(photos(app)).toHaveCount(3)
  await fill(app, '长、宽、高', '高 120')
  await tap(app, '请选择藏品地区')
  for (const name of ['浙江省', '杭州市', '西湖区', '确定']) await tap(app, name)
  await fill(app, '请填写您的手机号', LIN)
  await requestAndEnterCode(app, sandbox)
  await tap(app, '申请鉴定')
  await expect(toast(app)).toContainText('请先阅读并同意鉴定须知')
  await app.screen().locator('.consent .mark').tap()

  await sandbox.control('injectFault', { endpoint: 'authenticate/add', errno: 700, errmsg: '系统繁忙' })
  await tap(app, '申请鉴定')
  await expect(app.screen()).toContainText('正在上传')
  finishUpload()
  await expect(toast(app)).toContainText('系统繁忙')
  await expect(photos(app)).toHaveCount(3)
  await app.page.route('**/authenticate/add', loseReply, { times: 1 })
  await takeRequests(sandbox, '')
  await tap(app, '申请鉴定')
  await expect(app.screen()).toContainText('申请成功')
  expect(await takeRequests(sandbox, 'authenticate/add')).toHaveLength(1)
  const submittedApplication = await fetchLatestApplication(sandbox)
  expect(submittedApplication).toMatchObject({
    status: 101,
    authenticateType: 2126,
    location: '浙江省杭州市西湖区',
    description: '青玉，重 320 克',
  })
  expect(submittedApplication.pictures).toHaveLength(3)

  await sandbox.control('setAppraisalStatus', { status: 202, remark: '请补一张底部的照片' })
  await tap(app, '查看鉴定订单')
  await tap(app, '请修改鉴定申请')
  // reload the app, because the running app allows another SMS code only after a countdown
  await app.open(`${appraisalFolder}/appraisalDetails/appraisalDetails?id=${submittedApplication.id}`)
  await tap(app, '修改申请')
  await expect(app.screen()).toContainText('请补一张底部的照片')
  await expect(photos(app)).toHaveCount(3)
  await addPhoto(app, '其他细节')
  await requestAndEnterCode(app, sandbox)
  await app.screen().locator('.consent .mark').tap()
  await tap(app, '申请鉴定')
  await expect(app.screen()).toContainText('修改成功')
  const correctedApplication = await fetchLatestApplication(sandbox)
  expect(correctedApplication).toMatchObject({ id: submittedApplication.id, status: 101 })
  expect(correctedApplication.pictures).toEqual([
    ...submittedApplication.pictures,
    expect.stringContaining('/uploads/'),
  ])

  await sandbox.control('setAppraisalStatus', { status: 201, money: 5200 })
  await app.open('/navModule/pages/notice/systemNotice/systemNotice')
  await sandbox.control('injectFault', { endpoint: 'authenticate/get', delay: 1500 })
  await tap(app, '鉴定申请已通过')
  // the pay button is hidden until the amount of the fee has loaded
  await expectPath(app, `${appraisalFolder}/paymentOfAppraisalFee/paymentOfAppraisalFee`)
  await expect(app.screen().getByText('立即支付')).toHaveCount(0)
  await expect(app.screen().locator('.due')).toContainText('待支付：￥5,200')
  await tap(app, '立即支付')
  await paymentPage(app).getByText('取消').tap()
  await expect(toast(app)).toContainText('支付失败')
  await app.screen().getByText('藏品销售').tap()
  await tap(app, '立即支付')
  await paymentPage(app).getByText('确认支付').tap()
  await expect(app.screen()).toContainText('我们将在72小时内')
  await tap(app, '确定')
  await expectPath(app, `${appraisalFolder}/appraisalDetails/appraisalDetails`)
  await expect(app.screen()).toContainText('￥5,200')
  expect(await fetchLatestApplication(sandbox)).toMatchObject({ status: 102, wantsToSell: true })
  await app.page.goBack()
  await expect(app.screen().locator('.due')).toContainText('已支付：￥5,200')

  for (const status of [104, 103, 301]) await sandbox.control('setAppraisalStatus', { status })
  await tap(app, '查看详情')
  await expect(app.screen()).toContainText('已鉴定')
})

test('refunds the fee when a paid appraisal is cancelled', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(`${appraisalFolder}/appraisalList/appraisalList`)
  const paidCard = app.screen().locator('.card', { hasText: '待预约鉴定时间' })
  await paidCard.getByText('取消鉴定').tap()
  await expect(app.screen()).toContainText('已付的鉴定费 ￥4,000 将按原支付方式退回')
  await tap(app, '提交')
  await expect(toast(app)).toContainText('请先选择取消原因')
  await tap(app, '近期没时间')
  await tap(app, '提交')
  await expect(toast(app)).toContainText('取消申请已提交')
  await expect(paidCard).toHaveCount(0)

  await app.open('/navModule/pages/notice/systemNotice/systemNotice')
  await expect(app.screen()).toContainText('鉴定费 ￥4,000 已按原支付方式退回')
  await tap(app, '鉴定已取消')
  await expect(app.screen()).toContainText('您已主动取消此单鉴定')
  // a notice from before the cancellation may still open the payment page, which must not offer a payment
  await app.open(`${appraisalFolder}/paymentOfAppraisalFee/paymentOfAppraisalFee?id=904`)
  await expect(app.screen().locator('.bar')).toHaveText(/已取消\s*查看详情/)
  expect(await takeRequests(sandbox, 'authenticate/cancel')).toEqual([
    { id: 904, cancelReason: '近期没时间' },
  ])
})

test('discards the draft of an application that was corrected on another device', async ({
  app,
  sandbox,
}) => {
  const descriptionField = app.screen().locator('textarea')
  await app.signIn()
  await app.open(correctionFormPage)
  await expect(descriptionField).toHaveValue(/黄玉手镯/)
  await descriptionField.fill('黄玉手镯，旧稿')

  // the user corrects the application on another device, and the experts ask for more details
  const { code } = await requestAs(sandbox, LIN, 'auth/regCaptcha', {
    type: '4',
    mobile: LIN,
  }).then(() => sandbox.control<{ code: string }>('lastSms', { mobile: LIN }))
  const application = await requestAs(sandbox, LIN, 'authenticate/get?id=902')
  await requestAs(sandbox, LIN, 'authenticate/update', {
    ...application,
    code,
    description: '黄玉手镯，重 61 克',
  })
  await sandbox.control('setAppraisalStatus', { id: 902, status: 202 })
  await app.open(correctionFormPage)
  await expect(descriptionField).toHaveValue('黄玉手镯，重 61 克')
})

test('does not change an application that was cancelled on another device', async ({ app, sandbox }) => {
  const descriptionField = app.screen().locator('textarea')
  await app.signIn()
  await app.open(correctionFormPage)
  await expect(descriptionField).toHaveValue(/黄玉手镯/)
  await descriptionField.fill('黄玉手镯，内径 58')
  await requestAndEnterCode(app, sandbox)
  await app.screen().locator('.consent .mark').tap()
  await requestAs(sandbox, LIN, 'authenticate/cancel', { id: 902, cancelReason: '其他原因' })
  await tap(app, '申请鉴定')
  await expect(toast(app)).toContainText('该申请无需修改')
  await expectPath(app, applicationFormPage)
  await expect(descriptionField).toHaveValue('黄玉手镯，内径 58')
})

test('says that an appraisal application was not sent if the user leaves during an upload', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${appraisalFolder}/appraisalDetails/appraisalDetails?id=902`)
  await tap(app, '修改申请')
  await requestAndEnterCode(app, sandbox)
  await app.screen().locator('.consent .mark').tap()
  let finishUpload: (() => Promise<void>) | undefined
  await app.page.route('**/storage/upload', (route) => void (finishUpload = () => route.continue()))
  await addPhoto(app, '其他细节')
  await expect.poll(() => finishUpload).toBeDefined()
  await tap(app, '申请鉴定')
  await app.page.goBack()
  await expect(toast(app)).toContainText('鉴定申请尚未提交')

  await tap(app, '修改申请')
  await enterSmsCode(app, sandbox, LIN, { isSent: true })
  await app.screen().locator('.consent .mark').tap()
  await tap(app, '申请鉴定')
  await takeRequests(sandbox, '')
  await finishUpload!()
  await expect(app.screen()).toContainText('修改成功')
  expect(await takeRequests(sandbox, 'authenticate/update')).toHaveLength(1)
})

test('tells users that their corrected appraisal application was sent, even if they have left the page', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(`${appraisalFolder}/appraisalDetails/appraisalDetails?id=902`)
  // the category of this application is no longer available for new applications, but must stay selected here
  await modifyResponse<{ categoryList: { name: string }[] }>(app, '**/catalog/index*', (data) => {
    data.categoryList = data.categoryList.filter(({ name }) => name !== '玉器')
  })
  await tap(app, '修改申请')
  await expect(app.screen().locator('.category')).toContainText('玉器')
  await requestAndEnterCode(app, sandbox)
  await app.screen().locator('.consent .mark').tap()
  await sandbox.control('injectFault', { endpoint: 'authenticate/update', delay: 3000 })
  await tap(app, '申请鉴定')
  await expect.poll(() => takeRequests(sandbox, 'authenticate/update')).toHaveLength(1)
  // the application doesn't wait for this photo, so the app must not say that it was not sent
  await app.page.route('**/storage/upload', () => {})
  await addPhoto(app, '其他细节')
  await app.page.goBack()
  await toast(app).waitFor()
  expect(await toast(app).textContent()).toContain('鉴定申请已修改')
})
