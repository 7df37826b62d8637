import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  expectPath,
  fastForwardUntil,
  fill,
  holdRequests,
  PASSWORD,
  requestAs,
  signInByPassword,
  tinyPhoto,
  toast,
} from './steps'

const accountFolder = '/ucenter/pages/ucenter'
const settingsPage = `${accountFolder}/user/user`
const securityPage = `${accountFolder}/accountSecurity/accountSecurity`
const nicknamePage = `${accountFolder}/userInfoUpdate/updateNickname/updateNickname`
const NEW_PASSWORD = 'Songfeng-88'
/** A phone number without an account. */
const NEW_PHONE = '13700000077'

const tap = (app: App, text: string) => app.screen().getByText(text, { exact: true }).tap()

async function confirmDialog(app: App, text: string) {
  const dialog = app.page.locator('uni-modal')
  await expect(dialog).toContainText(text)
  await dialog.getByText('确定', { exact: true }).tap()
  await expect(dialog).toBeHidden()
}

async function requestAndEnterCode(app: App, sandbox: Sandbox, mobile: string, placeholder = '请输入验证码') {
  await tap(app, '获取验证码')
  await confirmDialog(app, '验证码已发送')
  const { code } = await sandbox.control<{ code: string }>('lastSms', { mobile })
  await fill(app, placeholder, code)
}

/**
 * Taps a button while the session is expired, and signs in on the sign-in page that opens. Fails if a dialog covers
 * that page.
 */
async function tapAndSignIn(app: App, button: string, mobile: string, password = PASSWORD) {
  await tap(app, button)
  await expectPath(app, '/pages/auth/login/login')
  await expect(app.page.locator('uni-modal')).toBeHidden()
  await signInByPassword(app, mobile, password)
}

test(
  'returns a guest to the requested page after signing in',
  { tag: ['@phone', '@older'] },
  async ({ app, sandbox }) => {
    await app.open(settingsPage)
    await expectPath(app, '/pages/auth/login/login')
    await signInByPassword(app, LIN, 'wrong')
    await expect(app.screen()).toContainText('手机号或密码不正确')
    // the field is full, so it ignores another digit
    await fill(app, '请输入手机号', `1${LIN}`)
    await expect(app.screen().locator('input').first()).toHaveValue(LIN)
    await fill(app, '请输入登录密码', PASSWORD)
    await expect(app.screen()).not.toContainText('手机号或密码不正确')
    await app.page.keyboard.press('Enter')
    await expectPath(app, settingsPage)
    await expect(app.screen()).toContainText('山中听松客')
    await expect(app.screen()).toContainText('已完善')
    await expect.poll(() => sandbox.control('listConnections')).toMatchObject([{ userId: 1 }])
  },
)

test('returns users to the interrupted task after they have registered or signed in', async ({
  app,
  sandbox,
}) => {
  // with `type=czmm`, the app shows the sign-in page that follows a password reset
  await app.open('/pages/auth/login/login?type=czmm')
  await tap(app, '没有账号，去注册！')
  await expectPath(app, '/pages/auth/register/register')
  await fill(app, '手机号', NEW_PHONE)
  await fill(app, '密码', PASSWORD)
  await requestAndEnterCode(app, sandbox, NEW_PHONE, '验证码')
  await tap(app, '注册')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, NEW_PHONE)
  await expectPath(app, '/pages/center/center')

  const resetPasswordPage = `${accountFolder}/userInfoUpdate/resetPassword/resetPassword`
  await sandbox.control('expireSessions', { mobile: NEW_PHONE })
  await app.page.evaluate(() => localStorage.clear())
  await app.open(resetPasswordPage)
  await tap(app, '获取验证码')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, NEW_PHONE)
  await expectPath(app, resetPasswordPage)
  await requestAndEnterCode(app, sandbox, NEW_PHONE)
})

test('connects users to the live chat after they have signed in from a live room', async ({ app }) => {
  const sentMessages: string[] = []
  app.page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => void sentMessages.push(String(payload))),
  )
  await app.open('/pages/auth/login/login?type=live&roomid=1')
  await signInByPassword(app)
  await expectPath(app, '/pages/first/first')
  await expect
    .poll(() => sentMessages.find((text) => text.includes('updateMyProfile')))
    .toContain('山中听松客')
  expect(await app.page.evaluate(() => localStorage.getItem('imlogin'))).toContain('true')
})

test('does not reopen the sign-in page after a guest has left it by going back', async ({ app }) => {
  await app.open(settingsPage)
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await expectPath(app, settingsPage)
  await app.page.waitForLoadState('networkidle')
  await expectPath(app, settingsPage)
})

test('sends only one sign-in request when the user taps the sign-in button twice', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(settingsPage)
  await tap(app, '昵称')
  await expectPath(app, nicknamePage)
  await sandbox.control('expireSessions', { mobile: LIN })
  await fill(app, '修改昵称', '听松山人')
  await tap(app, '保存')
  await expectPath(app, '/pages/auth/login/login')

  await sandbox.control('takeRequests')
  await sandbox.control('injectFault', { endpoint: 'auth/login/vlmr', delay: 400 })
  await signInByPassword(app)
  await tap(app, '确定')
  await expectPath(app, nicknamePage)
  await app.page.waitForLoadState('networkidle')
  await expectPath(app, nicknamePage)
  const requests = await sandbox.control<{ endpoint: string }[]>('takeRequests')
  expect(requests.filter(({ endpoint }) => endpoint === 'auth/login/vlmr')).toHaveLength(1)

  await fill(app, '修改昵称', '听松山人')
  await tap(app, '保存')
  await expectPath(app, settingsPage)
  await expect(app.screen()).toContainText('听松山人')

  // the app goes back by itself after saving. If the user has gone back before the reply arrives, the app must not go
  // back a second time
  await tap(app, '昵称')
  await sandbox.control('injectFault', { endpoint: 'user/update', delay: 1000 })
  const profileUpdateReply = app.page.waitForResponse(/user\/update/)
  await tap(app, '保存')
  await app.page.goBack()
  await expectPath(app, settingsPage)
  await profileUpdateReply
  await app.page.waitForTimeout(500)
  await expectPath(app, settingsPage)
})

test('shows no data of the previous user when another user signs in after an expired session', async ({
  app,
  sandbox,
}) => {
  await app.signIn(LIN)
  await app.open(settingsPage)
  await tap(app, '账号信息')
  await expect(app.screen()).toContainText('622588****8821')
  await sandbox.control('expireSessions', { mobile: LIN })
  await app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, SONG)
  await expectPath(app, securityPage)
  await expect(app.screen()).toContainText('990101****0023')
  await expect(app.screen()).toContainText('设置收款信息')
  await expect(app.screen()).toContainText('完善账号信息')
  expect(await app.page.evaluate(() => Object.keys(localStorage))).not.toContain('userIndex')
  await app.page.goBack()
  await expectPath(app, '/pages/first/first')
})

test('does not overwrite typed account details when the saved ones load late', async ({ app, sandbox }) => {
  await app.signIn()
  for (const [endpoint, path, fieldIndex] of [
    ['user/user/getUserById', 'accountContactInfo/accountContactInfo', 3],
    ['user/getBankInfo', 'accountBindCard/accountBindCard', 2],
  ] as const) {
    await sandbox.control('injectFault', { endpoint, delay: 3000 })
    const detailsReply = app.page.waitForResponse(new RegExp(endpoint))
    await app.open(`${accountFolder}/${path}`)
    const field = app.screen().locator('input').nth(fieldIndex)
    await field.fill('88')
    await detailsReply
    await app.page.waitForTimeout(500)
    await expect(field).toHaveValue('88')
    // saving sends all fields, so the app must still fill in the other fields with the saved details
    if (fieldIndex === 3) await expect(app.screen().locator('input').nth(2)).toHaveValue(/@/)
  }
})

test('updates a form that the user opens again before the previous change is saved', async ({ app }) => {
  await app.signIn()
  await app.open(settingsPage)
  for (const [path, newValue, typedName, button, endpoint] of [
    ['addressAdd/addressAdd?id=11', '松涛路 99 号', '林听雪', '保存', 'address/save'],
    ['accountBindCard/accountBindCard', '6225880100007777', '中国银行', '确定', 'user/addBankCard'],
  ] as const) {
    const nameField = app.screen().locator('input').first()
    const changedField = app.screen().locator('input').nth(2)
    await app.goTo(`${accountFolder}/${path}`)
    await expect(changedField).not.toHaveValue('')
    const savedValue = await changedField.inputValue()
    await changedField.fill(newValue)
    const save = await holdRequests(app, `**/${endpoint}`)
    await tap(app, button)
    await app.page.goBack()
    await expectPath(app, settingsPage)
    await app.navigate(`${accountFolder}/${path}`)
    await expect(changedField).toHaveValue(savedValue)
    await nameField.fill(typedName)
    save()
    if (endpoint === 'user/addBankCard') await confirmDialog(app, '成功')
    await expect(changedField).toHaveValue(newValue)
    await expect(nameField).toHaveValue(typedName)
    await app.page.goBack()
    await expectPath(app, settingsPage)
  }
})

test(
  'accepts pasted phone numbers, and names that end with a space',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(settingsPage)
    await tap(app, '昵称')
    await fill(app, '修改昵称', '听松山人 ')
    await tap(app, '保存')
    await expect(app.screen()).toContainText('听松山人')
    await expectPath(app, settingsPage)

    await app.open(`${accountFolder}/accountContactInfo/accountContactInfo`)
    const [phone, , email] = await app.screen().locator('input').all()
    await expect(phone).toHaveValue(LIN)
    await phone.fill('')
    await app.page.keyboard.insertText(`+86 ${NEW_PHONE.slice(0, 3)} ${NEW_PHONE.slice(3)}`)
    await expect(phone).toHaveValue(NEW_PHONE)
    await phone.press('-')
    await email.press('End')
    await email.press('Space')
    await phone.focus()
    await expect(phone).toHaveValue(NEW_PHONE)
    // the app has just removed the space from the email address, and ignores taps while the user reads the new value
    await app.page.waitForTimeout(1000)
    await requestAndEnterCode(app, sandbox, NEW_PHONE)
    await tap(app, '提交')
    await confirmDialog(app, '成功')
    const savedDetails = await requestAs(sandbox, LIN, 'user/user/getUserById')
    expect(savedDetails).toMatchObject({ mobile: NEW_PHONE, email: 'lin@velmora.test' })
  },
)

test('lets users try again after a minute without a reply', { tag: '@phone' }, async ({ app }) => {
  await app.page.clock.install()
  await app.signIn()
  await app.open(nicknamePage)
  await fill(app, '修改昵称', '听松山人')
  await app.page.route(/\/user\/update$/, () => undefined, { times: 1 })
  await tap(app, '保存')
  await app.page.clock.runFor(60_000)
  await fastForwardUntil(app, () => toast(app).getByText('网络错误').isVisible())
  await tap(app, '保存')
  await expectPath(app, '/pages/first/first')
})

test('lets users sign in and change their phone number even if the server takes six seconds to reply', async ({
  app,
  sandbox,
}) => {
  const expectSlowNotice = () => expect(app.page.locator('uni-toast')).toContainText('正在继续等待')
  await app.open(settingsPage)
  await sandbox.control('injectFault', { endpoint: 'auth/login/vlmr', delay: 6000 })
  await signInByPassword(app)
  await expectSlowNotice()
  await expectPath(app, settingsPage)

  await app.open(`${accountFolder}/userInfoUpdate/updatePhone/updatePhone`)
  await fill(app, '请输入新的手机号', NEW_PHONE)
  await requestAndEnterCode(app, sandbox, NEW_PHONE)
  await sandbox.control('injectFault', { endpoint: 'auth/bindPhone', delay: 6000 })
  await tap(app, '确定')
  await expectSlowNotice()
  await tap(app, '确定')
  await expect(app.screen()).toContainText('137****0077')
})

test('registers users and resets their passwords even if the replies are lost', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.open('/pages/auth/register/register')
  await fill(app, '手机号', NEW_PHONE)
  await fill(app, '密码', PASSWORD)
  await requestAndEnterCode(app, sandbox, NEW_PHONE, '验证码')
  await sandbox.control('injectFault', { endpoint: 'auth/vlmr_register', dropReply: true })
  await tap(app, '注册')
  await expectPath(app, '/pages/auth/login/login')

  await tap(app, '忘记密码')
  await expectPath(app, '/pages/auth/reset/reset')
  await fill(app, '请输入手机号', NEW_PHONE)
  await requestAndEnterCode(app, sandbox, NEW_PHONE, '验证码')
  await tap(app, '下一步')
  await fill(app, '请输入新密码', NEW_PASSWORD)
  await fill(app, '请再次输入新密码', NEW_PASSWORD)
  await sandbox.control('injectFault', { endpoint: 'auth/retrievePwd/vlmr', dropReply: true })
  await tap(app, '确定')
  await expect(app.screen()).toContainText('登录密码重置成功')
})

test('shows the other account details when the bank card fails to load', async ({ app, sandbox }) => {
  await app.signIn()
  await sandbox.control('injectFault', { endpoint: 'user/getBankInfo', errno: 700, errmsg: '系统维护中' })
  await app.open(securityPage)
  await expect(app.screen()).toContainText('系统维护中')
  await expect(app.screen()).toContainText('实名认证')
  await tap(app, '重新加载')
  await expect(app.screen()).toContainText('绑定银行卡')
})

const avatarPhoto = { name: 'me.PNG', mimeType: 'image/png', buffer: tinyPhoto }

async function pickAvatar(app: App, file: typeof avatarPhoto) {
  await tap(app, '头像')
  const chooser = await app.openFileChooser(() => tap(app, '从手机相册选择'))
  await chooser.setFiles(file)
}

test(
  'offers the settings of the phone if the user has refused access to photos',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    test.skip(!sandbox.phone, 'browsers need no permission')
    type PhoneWindow = { nativeContainer: { photoAccess: { isAllowed: boolean } } }
    const refuseAccess = () =>
      app.page.evaluate(
        () => void ((parent as unknown as PhoneWindow).nativeContainer.photoAccess.isAllowed = false),
      )
    await app.signIn()
    await app.open(settingsPage)
    await refuseAccess()
    await tap(app, '头像')
    await tap(app, '拍照')
    await app.page.locator('uni-modal').getByText('去设置').tap()

    await app.goTo('/pageCopy/pages/topicSence/topicSence?id=301&status=1')
    await tap(app, '分享')
    await expect(app.screen().locator('.actions:not(.waiting)')).toBeVisible()
    await refuseAccess()
    await tap(app, '保存到相册')
    await app.page.locator('uni-modal').getByText('去授权').tap()
    await tap(app, '保存到相册')
    await expect(toast(app)).toHaveText('保存成功')
  },
)

test('uses the second picture if the user chooses another avatar during the upload', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(settingsPage)
  let finishUpload = () => {}
  const uploadSignal = new Promise<void>((resolve) => (finishUpload = resolve))
  let uploadCount = 0
  await app.page.route('**/storage/upload', async (route) => {
    uploadCount++
    const url = `${sandbox.baseUrl}/art/portrait-${uploadCount + 1}.jpg`
    if (uploadCount === 1) await uploadSignal
    await route.fulfill({ json: { errno: 0, data: { url } } })
  })
  await pickAvatar(app, avatarPhoto)
  await expect.poll(() => uploadCount).toBe(1)
  await pickAvatar(app, { ...avatarPhoto, name: 'me too.png' })
  finishUpload()
  await expect(app.screen().locator('uni-image div').first()).toHaveAttribute('style', /portrait-3/)
})

test('keeps the newer avatar if an earlier upload ends after the page was reopened', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open('/pages/center/center')
  const openSettings = () => app.screen().locator('.avatar').first().tap()
  await openSettings()
  let finishUpload: (() => Promise<void>) | undefined
  const uploadReply = { json: { errno: 0, data: { url: `${sandbox.baseUrl}/art/portrait-2.jpg` } } }
  await app.page.route(
    '**/storage/upload',
    (route) => void (finishUpload = () => route.fulfill(uploadReply)),
    { times: 1 },
  )
  await pickAvatar(app, avatarPhoto)
  await expect.poll(() => finishUpload).toBeDefined()
  await app.page.goBack()
  await openSettings()
  await pickAvatar(app, { ...avatarPhoto, name: 'me too.png' })
  const avatar = app.screen().locator('uni-image div').first()
  await expect(avatar).toHaveAttribute('style', /uploads/)
  await finishUpload!()
  await app.page.waitForTimeout(500)
  await app.page.reload()
  await expect(avatar).toHaveAttribute('style', /uploads/)
})

test('shows a new avatar or gender only after the server has accepted it', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(settingsPage)
  const avatar = app.screen().locator('uni-image div').first()
  await expect(avatar).toHaveAttribute('style', /portrait-1/)

  await pickAvatar(app, { ...avatarPhoto, name: 'me.gif' })
  await expect(app.page.locator('uni-toast')).toContainText('只能上传.png、.jpg、.jpeg 格式的图片')
  for (const errorReply of [{ json: { errno: 700 } }, { body: '<html>502 Bad Gateway</html>' }]) {
    await app.page.route('**/storage/upload', (route) => route.fulfill(errorReply), { times: 1 })
    await pickAvatar(app, avatarPhoto)
    await confirmDialog(app, '上传失败')
  }
  await pickAvatar(app, { ...avatarPhoto, buffer: avatarPhoto.buffer.subarray(0, 50) })
  await confirmDialog(app, '文件已损坏')
  await sandbox.control('injectFault', { endpoint: 'user/update', errno: 700, errmsg: '头像未通过审核' })
  await pickAvatar(app, avatarPhoto)
  await expect(app.page.locator('uni-toast')).toContainText('头像未通过审核')
  await expect(avatar).toHaveAttribute('style', /portrait-1/)

  await pickAvatar(app, avatarPhoto)
  await expect(avatar).toHaveAttribute('style', /uploads/)
  const gender = app.screen().locator('.value').nth(2)
  await sandbox.control('injectFault', { endpoint: 'user/update', errno: 700, errmsg: '今日次数已满' })
  await tap(app, '性别')
  await tap(app, '女')
  await expect(app.page.locator('uni-toast')).toContainText('今日次数已满')
  await expect(gender).toHaveText('男')
  await tap(app, '性别')
  await tap(app, '女')
  await expect(gender).toHaveText('女')
  await app.page.reload()
  await expect(avatar).toHaveAttribute('style', /uploads/)
  await expect(gender).toHaveText('女')
})

const accountForms: {
  endpoint: string
  /** Part of the test title. */
  requestDescription: string
  path: string
  /** The previous page, and the text to type into each of its inputs. Only for forms that can't be opened directly. */
  previousStep?: { path: string; fields: Record<string, string> }
  /** The text to type into each input, by the placeholder of the input. */
  fields?: Record<string, string>
  /** Text of the submit button, or a function if submitting takes more than one tap. */
  submit: string | ((app: App) => Promise<void>)
  /**
   * Error message that the app shows if the server rejects the request. If missing, the app shows the server's message.
   */
  rejectionText?: string
}[] = [
  {
    endpoint: 'auth/login/vlmr',
    requestDescription: 'a sign-in by password',
    path: '/pages/auth/login/login',
    fields: { 请输入手机号: LIN, 请输入登录密码: PASSWORD },
    submit: '确定',
  },
  {
    endpoint: 'auth/login_by_mobile',
    requestDescription: 'a sign-in by SMS code',
    path: '/pages/auth/codeLogin/codeLogin',
    fields: { 请输入手机号: LIN, 请输入验证码: '123456' },
    submit: '确定',
    rejectionText: '账户登录失败',
  },
  {
    endpoint: 'auth/vlmr_register',
    requestDescription: 'a registration',
    path: '/pages/auth/register/register',
    fields: { 手机号: NEW_PHONE, 密码: PASSWORD, 验证码: '123456' },
    submit: '注册',
  },
  {
    endpoint: 'auth/retrievePwd/vlmr',
    requestDescription: 'a password reset',
    path: '/pages/auth/resetTwo/resetTwo',
    previousStep: { path: '/pages/auth/reset/reset', fields: { 请输入手机号: LIN, 验证码: '123456' } },
    fields: { 请输入新密码: NEW_PASSWORD, 请再次输入新密码: NEW_PASSWORD },
    submit: '确定',
  },
  {
    endpoint: 'auth/checkUserMobile',
    requestDescription: 'a sign-in with WeChat',
    path: '/zefDANFT/pages/auth/login/login',
    submit: '微信用户一键登录',
    rejectionText: '微信登录失败',
  },
  {
    endpoint: 'user/update',
    requestDescription: 'a new nickname',
    path: nicknamePage,
    fields: { 修改昵称: '听松山人' },
    submit: '保存',
  },
  {
    endpoint: 'user/user/setContactMode',
    requestDescription: 'new contact details',
    path: `${accountFolder}/accountContactInfo/accountContactInfo`,
    fields: { 请输入验证码: '123456' },
    submit: '提交',
  },
  {
    endpoint: 'user/addBankCard',
    requestDescription: 'a bank card',
    path: `${accountFolder}/accountBindCard/accountBindCard`,
    submit: '确定',
    rejectionText: '失败',
  },
  {
    endpoint: 'auth/bindPhone',
    requestDescription: 'a new phone number',
    path: `${accountFolder}/userInfoUpdate/updatePhone/updatePhone`,
    fields: { 请输入验证码: '123456' },
    submit: '确定',
  },
  {
    endpoint: 'auth/reset',
    requestDescription: 'a new password',
    path: `${accountFolder}/userInfoUpdate/updatePassword/updatePassword`,
    previousStep: {
      path: `${accountFolder}/userInfoUpdate/resetPassword/resetPassword`,
      fields: { 请输入验证码: '123456' },
    },
    fields: { '限8~16个字符': NEW_PASSWORD, 请再次输入新密码: NEW_PASSWORD },
    submit: '确定',
  },
  {
    endpoint: 'auth/logout',
    requestDescription: 'a sign-out',
    path: settingsPage,
    async submit(app) {
      await tap(app, '退出')
      await confirmDialog(app, '退出登录？')
    },
  },
]

for (const {
  endpoint,
  requestDescription,
  path,
  previousStep,
  fields = {},
  submit,
  rejectionText = '今日次数已满',
} of accountForms) {
  test(`shows an error if the server rejects or never receives ${requestDescription}`, async ({
    app,
    sandbox,
  }) => {
    app.allowErrors(/Failed to load resource/)
    if (endpoint !== 'auth/checkUserMobile') await app.signIn()
    for (const [failure, message] of [
      [{ errno: 700, errmsg: '今日次数已满' }, rejectionText],
      // drop more than one request, because the browser automatically repeats a request that was dropped
      [{ dropRequest: true, times: 1e9 }, '网络错误，请稍后重试'],
    ] as const) {
      await app.page.goto('about:blank')
      await app.open(previousStep?.path ?? path)
      await app.page.waitForLoadState('networkidle')
      if (previousStep) {
        for (const [placeholder, text] of Object.entries(previousStep.fields))
          await fill(app, placeholder, text)
        await tap(app, '下一步')
        await expectPath(app, path)
      }
      await sandbox.control('injectFault', { endpoint, ...failure })
      for (const [placeholder, text] of Object.entries(fields)) await fill(app, placeholder, text)
      await (typeof submit === 'string' ? tap(app, submit) : submit(app))
      const errorElements = [app.page.locator('uni-toast, uni-modal'), app.screen().locator('.error')]
      const errorMessages = errorElements.map((element) =>
        element.filter({ hasText: message, visible: true }),
      )
      await expect
        .poll(async () =>
          (await Promise.all(errorMessages.map((errorMessage) => errorMessage.count()))).some(Boolean),
        )
        .toBe(true)
      await expectPath(app, path)
    }
  })
}

test('lets a new user register, verify their identity and add a bank card', async ({ app, sandbox }) => {
  await app.open(settingsPage)
  await tap(app, '没有账号，去注册！')
  await expectPath(app, '/pages/auth/register/register')
  await fill(app, '手机号', NEW_PHONE)
  await fill(app, '密码', NEW_PASSWORD)
  await requestAndEnterCode(app, sandbox, NEW_PHONE, '验证码')
  await tap(app, '注册')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, NEW_PHONE, NEW_PASSWORD)

  await expectPath(app, settingsPage)
  await expect(app.screen()).toContainText('未完善')
  await tap(app, '账号信息')
  await tap(app, '去完善')
  await requestAndEnterCode(app, sandbox, NEW_PHONE)
  await tap(app, '请选择所在省份、城市、区县')
  for (const name of ['浙江省', '杭州市', '西湖区']) await tap(app, name)
  await tap(app, '确定')
  await expect(app.screen()).toContainText('浙江省杭州市西湖区')
  await fill(app, '请输入详细地址', '松涛路 8 号')
  await tap(app, '提交')
  await confirmDialog(app, '成功')
  await expect(app.screen()).toContainText('137****0077')

  await tap(app, '去实名')
  await fill(app, '请输入真实姓名', ' 周青石 ')
  await fill(app, '请输入证件号', '990101')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('实名认证 失败')
  await tap(app, '重新认证')
  await fill(app, '请输入证件号', '990101199606180037')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('实名认证 成功')
  await tap(app, '完成')
  await expectPath(app, securityPage)
  await expect(app.screen()).toContainText('990101****0037')

  await tap(app, '去绑定')
  const bankCard = ['招商银行', '西湖支行', '6225880100007777', NEW_PHONE]
  for (const [index, text] of bankCard.entries()) await app.screen().locator('input').nth(index).fill(text)
  await tap(app, '确定')
  await confirmDialog(app, '成功')
  await expect(app.screen()).toContainText('622588****7777')
  await app.page.goBack()
  await expect(app.screen()).toContainText('已完善')
  expect(await app.page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain(
    '990101199606180037',
  )
})

/** Two sections of the app have their own pages for signing in and for resetting a forgotten password. */
const passwordResets = [
  {
    section: 'main',
    folder: '/pages/auth',
    async openSignIn(app: App) {
      await app.open(settingsPage)
    },
    async signInAfterReset(app: App) {
      await signInByPassword(app, LIN, NEW_PASSWORD)
      await expectPath(app, '/pages/center/center')
    },
  },
  {
    section: 'digital-art',
    folder: '/zefDANFT/pages/auth',
    async openSignIn(app: App) {
      await app.open('/zefDANFT/pages/auth/login/login')
      await tap(app, '手机号登录')
    },
    async signInAfterReset(app: App) {
      await tap(app, '手机号登录')
      await signInByPassword(app, LIN, NEW_PASSWORD)
      await expectPath(app, '/zefDANFT/pages/auth/login/login')
      await expect(app.page.locator('uni-page')).toHaveCount(1)
    },
  },
]

for (const { section, folder, openSignIn, signInAfterReset } of passwordResets) {
  test(`lets users reset a forgotten password in the ${section} section`, async ({ app, sandbox }) => {
    await openSignIn(app)
    await tap(app, '忘记密码')
    await expectPath(app, `${folder}/reset/reset`)
    await tap(app, '获取验证码')
    await expect(app.screen()).toContainText('手机号不能为空')
    await fill(app, '请输入手机号', LIN)
    await expect(app.screen()).not.toContainText('手机号不能为空')
    await requestAndEnterCode(app, sandbox, LIN, '验证码')
    await tap(app, '下一步')
    await fill(app, '请输入新密码', NEW_PASSWORD)
    await fill(app, '请再次输入新密码', PASSWORD)
    await tap(app, '确定')
    await expect(app.screen()).toContainText('两次密码输入不一致')
    await fill(app, '请输入新密码', NEW_PASSWORD)
    await fill(app, '请再次输入新密码', NEW_PASSWORD)
    await expect(app.screen()).not.toContainText('两次密码输入不一致')
    await tap(app, '确定')
    await expect(app.screen()).toContainText('登录密码重置成功')
    await tap(app, '确定')
    await signInAfterReset(app)
  })
}

/** Makes the browser go back as soon as the app opens its next page, before that page is rendered. */
const goBackOnNextNavigation = (app: App) =>
  app.page.evaluate(() => {
    const originalPushState = history.pushState.bind(history)
    history.pushState = (...args) => {
      originalPushState(...args)
      history.back()
    }
  })

for (const goesBackAtOnce of [false, true]) {
  test(
    `does not return to a completed password reset when the user goes back${goesBackAtOnce ? ' before the next page is rendered' : ''}`,
    { tag: goesBackAtOnce ? '@browser-only' : [] },
    async ({ app, sandbox }) => {
      const signInPage = '/pages/auth/accountLogin/accountLogin'
      await app.open(signInPage)
      await tap(app, '忘记密码')
      await expectPath(app, '/pages/auth/reset/reset')
      await fill(app, '请输入手机号', LIN)
      await requestAndEnterCode(app, sandbox, LIN, '验证码')
      await tap(app, '下一步')
      await fill(app, '请输入新密码', NEW_PASSWORD)
      await fill(app, '请再次输入新密码', NEW_PASSWORD)
      await tap(app, '确定')
      await expect(app.screen()).toContainText('登录密码重置成功')
      if (goesBackAtOnce) await goBackOnNextNavigation(app)
      await tap(app, '确定')
      if (!goesBackAtOnce) {
        await expectPath(app, '/pages/auth/login/login')
        await app.page.goBack()
      }
      await expectPath(app, signInPage)
      await expect(app.screen()).toContainText('忘记密码')
    },
  )
}

test('accepts SMS codes for sign-ins, new phone numbers and new passwords', async ({ app, sandbox }) => {
  await app.open('/pages/auth/accountLogin/accountLogin')
  await tap(app, '使用手机验证码登录')
  await expectPath(app, '/pages/auth/codeLogin/codeLogin')
  await tap(app, '+86')
  await app.screen().getByText('中国香港').first().tap()
  await expect(app.screen()).toContainText('+852')
  await fill(app, '请输入手机号', LIN)
  await requestAndEnterCode(app, sandbox, LIN)
  await app.page.keyboard.press('Enter')
  await expectPath(app, '/pages/first/first')

  await app.open(`${accountFolder}/userInfoUpdate/updatePhone/updatePhone`)
  await fill(app, '请输入新的手机号', SONG)
  await requestAndEnterCode(app, sandbox, SONG)
  await tap(app, '确定')
  await confirmDialog(app, '该手机号已被其他账号使用')
  await app.page.reload()
  await fill(app, '请输入新的手机号', NEW_PHONE)
  await requestAndEnterCode(app, sandbox, NEW_PHONE)
  // before changing the phone number, the app looks up who owns the new number. The change must succeed even if this
  // lookup fails
  await sandbox.control('injectFault', { endpoint: 'series/user/:mobile', errno: 700, errmsg: '用户不存在' })
  await tap(app, '确定')
  await expect(app.screen()).toContainText('137****0077')
  // the app opens the home page instead of the form, because the SMS code in the form can't be used again
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')

  // for a password reset, the app sends the SMS code to the phone number in its storage, which must now be the new
  // number
  await app.open(`${accountFolder}/userInfoUpdate/resetPassword/resetPassword`)
  await sandbox.control('injectFault', { endpoint: 'auth/regCaptcha', errno: 501, errmsg: '请登录' })
  await tapAndSignIn(app, '获取验证码', NEW_PHONE)
  await requestAndEnterCode(app, sandbox, NEW_PHONE)
  await tap(app, '下一步')
  await fill(app, '限8~16个字符', NEW_PASSWORD)
  await fill(app, '请再次输入新密码', NEW_PASSWORD)
  await tap(app, '确定')
  await expect(app.screen()).toContainText('登录密码修改成功')
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')
})

test('lets a WeChat user bind a phone number and replace the default password', async ({ app, sandbox }) => {
  await app.open('/zefDANFT/pages/auth/login/login')
  await tap(app, '微信用户一键登录')
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')
  await app.open('/pages/auth/bindPhone/bindPhone')
  await tap(app, '获取微信绑定的手机号')
  await expect(app.screen().locator('input').first()).toHaveValue('13900000003')
  await requestAndEnterCode(app, sandbox, '13900000003', '验证码')
  await tap(app, '点击确认')
  await confirmDialog(app, '绑定成功')
  await app.open('/pages/auth/setPassword/setPassword')
  await fill(app, '请输入系统为您设置的默认密码', 'Vlmr0003')
  await fill(app, '请输入新密码', NEW_PASSWORD)
  await fill(app, '请再次输入新密码', NEW_PASSWORD)
  await sandbox.control('injectFault', { endpoint: 'auth/reset', errno: 501, errmsg: '请登录' })
  await tapAndSignIn(app, '确定', '13900000003', 'Vlmr0003')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('登录密码重置成功')
  await app.open('/pages/auth/login/login?type=czmm')
  await signInByPassword(app, '13900000003', NEW_PASSWORD)
  await expectPath(app, '/pages/center/center')
})

test('asks WeChat users to bind a phone number before signing them in', async ({ app, sandbox }) => {
  await app.open('/zefDANFT/pages/auth/login/login')
  await tap(app, '微信用户一键登录')
  await expect(app.screen()).toContainText('您尚未绑定手机号')
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')
  await app.open(settingsPage)
  await expect(app.screen()).toContainText('微信访客')
  await expect.poll(() => sandbox.control('listConnections')).toHaveLength(1)
})

test(
  'asks WeChat users for their phone number if the mobile carrier cannot provide it',
  { tag: '@phone' },
  async ({ app, sandbox }) => {
    test.skip(!sandbox.phone, 'browsers have no access to the carrier')
    const [bindPhonePage, signInPage] = [
      '/pages/auth/bindPhone/bindPhone',
      '/zefDANFT/pages/auth/login/login',
    ]
    type PhoneWindow = { nativeContainer: { carrier: { isAvailable: boolean; errorCode: number } } }
    const setCarrier = (carrier: Partial<PhoneWindow['nativeContainer']['carrier']>) =>
      app.page.evaluate(
        (carrier) => void Object.assign((parent as unknown as PhoneWindow).nativeContainer.carrier, carrier),
        carrier,
      )

    await app.open(signInPage)
    await setCarrier({ errorCode: 30001 })
    await tap(app, '微信用户一键登录')
    await tap(app, '确定')
    await expectPath(app, bindPhonePage)

    await app.open('/pages/auction/auction?id=10182')
    await setCarrier({ isAvailable: false })
    await app.screen().locator('.main .button').tap()
    await tap(app, '确定')
    await expectPath(app, bindPhonePage)
    await fill(app, '请输入手机号', NEW_PHONE)
    await requestAndEnterCode(app, sandbox, NEW_PHONE, '验证码')
    await tap(app, '点击确认')
    await confirmDialog(app, '绑定成功')
  },
)

test('deletes the user data from the phone on sign-out, even if the session has expired', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(settingsPage)
  await expect(app.screen()).toContainText('已完善')
  await app.page.evaluate(() => localStorage.setItem('navType', '4'))
  await sandbox.control('expireSessions', { mobile: LIN })

  // delay the requests for the user data and the upload of an avatar until after the sign-out. Their late replies must
  // neither restore the user data nor open the sign-in page
  let releaseRequests = () => {}
  const releaseSignal = new Promise<void>((resolve) => (releaseRequests = resolve))
  for (const endpoint of ['user/wxUserInfo', 'storage/upload'])
    await app.page.route(`**/${endpoint}`, (route) => releaseSignal.then(() => route.continue()))
  await app.page.reload()
  await pickAvatar(app, avatarPhoto)
  await tap(app, '退出')
  await confirmDialog(app, '退出登录？')
  await expectPath(app, '/pages/center/center')
  releaseRequests()
  await app.page.waitForLoadState('networkidle')
  await expectPath(app, '/pages/center/center')
  const storageKeys = await app.page.evaluate(() => Object.keys(localStorage))
  expect(storageKeys).toContain('navType')
  expect(storageKeys).not.toContain('token')
  expect(storageKeys).not.toContain('userInfo')
})

test("does not show the result of the previous user's request to the next user", async ({ app, sandbox }) => {
  await app.signIn()
  await app.open('/pages/center/center')
  await app.screen().locator('.avatar').first().tap()
  await expectPath(app, settingsPage)
  await tap(app, '昵称')
  await fill(app, '修改昵称', '听松山人')
  await sandbox.control('injectFault', {
    endpoint: 'user/update',
    delay: 9000,
    errno: 700,
    errmsg: '昵称已被占用',
  })
  await tap(app, '保存')
  await app.page.goBack()
  await tap(app, '退出')
  await confirmDialog(app, '退出登录？')
  await expectPath(app, '/pages/center/center')
  await app.screen().locator('.avatar').first().tap()
  await signInByPassword(app, SONG)
  await expectPath(app, '/pages/center/center')
  const toastTexts: string[] = []
  for (let toastCheck = 0; toastCheck < 20; toastCheck++) {
    toastTexts.push(...(await toast(app).filter({ visible: true }).allTextContents()))
    await app.page.waitForTimeout(500)
  }
  expect(toastTexts.join()).not.toMatch(/继续等待|占用/)
  await expect(app.screen()).toContainText('江南青瓦居')
})
