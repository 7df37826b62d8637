import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { expectPath, fill, PASSWORD, signInByPassword, toast } from './steps'

const ucenter = '/ucenter/pages/ucenter'
const settings = `${ucenter}/user/user`
const security = `${ucenter}/accountSecurity/accountSecurity`
const nickname = `${ucenter}/userInfoUpdate/updateNickname/updateNickname`
const OTHER_PASSWORD = 'Songfeng-88'
const NEW_PHONE = '13700000077'

const tap = (app: App, text: string) => app.screen().getByText(text, { exact: true }).tap()

/** Reads the dialog on screen and closes it by its confirming button. */
async function confirm(app: App, text: string) {
  const dialog = app.page.locator('uni-modal')
  await expect(dialog).toContainText(text)
  await dialog.getByText('确定', { exact: true }).tap()
  await expect(dialog).toBeHidden()
}

async function enterCode(app: App, sandbox: Sandbox, mobile: string, placeholder = '请输入验证码') {
  await tap(app, '获取验证码')
  await confirm(app, '验证码已发送')
  const { code } = await sandbox.control<{ code: string }>('lastSms', { mobile })
  await fill(app, placeholder, code)
}

/** The session has ended: the sign-in page opens at the next tap, with nothing over it, and leads back. */
async function signInAgain(app: App, button: string, mobile: string, password = PASSWORD) {
  await tap(app, button)
  await expectPath(app, '/pages/auth/login/login')
  await expect(app.page.locator('uni-modal')).toBeHidden()
  await signInByPassword(app, mobile, password)
}

test(
  'a page that needs a user opens the sign-in, and shows the user after it',
  { tag: ['@phone', '@older'] },
  async ({ app, sandbox }) => {
    await app.open(settings)
    await expectPath(app, '/pages/auth/login/login')
    await signInByPassword(app, LIN, 'wrong')
    await expect(app.screen()).toContainText('手机号或密码不正确')
    await fill(app, '请输入登录密码', PASSWORD)
    await app.page.keyboard.press('Enter')
    await expectPath(app, settings)
    await expect(app.screen()).toContainText('听松客')
    await expect(app.screen()).toContainText('已完善')
    await expect.poll(() => sandbox.control('connections')).toMatchObject([{ userId: 1 }])
  },
)

test('whoever registers or wants a new password on the way goes on from there', async ({ app, sandbox }) => {
  // where a reset ends
  await app.open('/pages/auth/login/login?type=czmm')
  await tap(app, '没有账号，去注册！')
  await expectPath(app, '/pages/auth/register/register')
  await fill(app, '手机号', NEW_PHONE)
  await fill(app, '密码', PASSWORD)
  await enterCode(app, sandbox, NEW_PHONE, '验证码')
  await tap(app, '注册')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, NEW_PHONE)
  await expectPath(app, '/pages/center/center')

  const reset = `${ucenter}/userInfoUpdate/resetPassword/resetPassword`
  await sandbox.control('expire', { mobile: NEW_PHONE })
  await app.page.evaluate(() => localStorage.clear())
  await app.open(reset)
  await tap(app, '获取验证码')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, NEW_PHONE)
  await expectPath(app, reset)
  await enterCode(app, sandbox, NEW_PHONE)
})

test('a sign-in from a live room joins its chat', async ({ app }) => {
  const sent: string[] = []
  app.page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => void sent.push(String(payload))),
  )
  await app.open('/pages/auth/login/login?type=live&roomid=1')
  await signInByPassword(app)
  await expectPath(app, '/pages/first/first')
  await expect.poll(() => sent.find((text) => text.includes('updateMyProfile'))).toContain('听松客')
  expect(await app.page.evaluate(() => localStorage.getItem('imlogin'))).toContain('true')
})

test('whoever goes back from the sign-in is not sent there again', async ({ app }) => {
  await app.open(settings)
  await expectPath(app, '/pages/auth/login/login')
  await app.page.goBack()
  await expectPath(app, settings)
  await app.page.waitForLoadState('networkidle')
  await expectPath(app, settings)
})

test('an expired session is noticed by the next call; a double tap signs in once and goes back once', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(settings)
  await tap(app, '昵称')
  await expectPath(app, nickname)
  await sandbox.control('expire', { mobile: LIN })
  await fill(app, '修改昵称', '听松山人')
  await tap(app, '保存')
  await expectPath(app, '/pages/auth/login/login')

  await sandbox.control('calls')
  await sandbox.control('disturb', { endpoint: 'auth/login/vlmr', delay: 400 })
  await signInByPassword(app)
  await tap(app, '确定')
  await expectPath(app, nickname)
  await app.page.waitForLoadState('networkidle')
  await expectPath(app, nickname)
  const calls = await sandbox.control<{ endpoint: string }[]>('calls')
  expect(calls.filter(({ endpoint }) => endpoint === 'auth/login/vlmr')).toHaveLength(1)

  await fill(app, '修改昵称', '听松山人')
  await tap(app, '保存')
  await expectPath(app, settings)
  await expect(app.screen()).toContainText('听松山人')

  // an answer that comes after the user has gone back leads no further back
  await tap(app, '昵称')
  await sandbox.control('disturb', { endpoint: 'user/update', delay: 1000 })
  const saved = app.page.waitForResponse(/user\/update/)
  await tap(app, '保存')
  await app.page.goBack()
  await expectPath(app, settings)
  await saved
  await app.page.waitForTimeout(500)
  await expectPath(app, settings)
})

test('another user finds nothing of the one whose session has ended', async ({ app, sandbox }) => {
  await app.signIn(LIN)
  await app.open(settings)
  await tap(app, '账号信息')
  await expect(app.screen()).toContainText('622588****8821')
  await sandbox.control('expire', { mobile: LIN })
  await app.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, SONG)
  await expectPath(app, security)
  await expect(app.screen()).toContainText('990101****0023')
  await expect(app.screen()).toContainText('设置收款信息')
  await expect(app.screen()).toContainText('完善账号信息')
  expect(await app.page.evaluate(() => Object.keys(localStorage))).not.toContain('userIndex')
  await app.page.goBack()
  await expectPath(app, '/pages/first/first')
})

test('what the user has typed outlasts a late answer', async ({ app, sandbox }) => {
  await app.signIn()
  for (const [endpoint, path, place] of [
    ['user/user/getUserById', 'accountContactInfo/accountContactInfo', 3],
    ['user/getBankInfo', 'accountBindCard/accountBindCard', 2],
  ] as const) {
    await sandbox.control('disturb', { endpoint, delay: 3000 })
    const loaded = app.page.waitForResponse(new RegExp(endpoint))
    await app.open(`${ucenter}/${path}`)
    const field = app.screen().locator('input').nth(place)
    await field.fill('88')
    await loaded
    await app.page.waitForTimeout(500)
    await expect(field).toHaveValue('88')
    // what was not typed is filled in, or saving would wipe it
    if (place === 3) await expect(app.screen().locator('input').nth(2)).toHaveValue(/@/)
  }
})

test('an answer that takes six seconds signs in, and changes the phone', async ({ app, sandbox }) => {
  const isWaiting = () => expect(app.page.locator('uni-toast')).toContainText('正在继续等待')
  await app.open(settings)
  await sandbox.control('disturb', { endpoint: 'auth/login/vlmr', delay: 6000 })
  await signInByPassword(app)
  await isWaiting()
  await expectPath(app, settings)

  await app.open(`${ucenter}/userInfoUpdate/updatePhone/updatePhone`)
  await fill(app, '请输入新的手机号', NEW_PHONE)
  await enterCode(app, sandbox, NEW_PHONE)
  await sandbox.control('disturb', { endpoint: 'auth/bindPhone', delay: 6000 })
  await tap(app, '确定')
  await isWaiting()
  await tap(app, '确定')
  await expect(app.screen()).toContainText('137****0077')
})

test('a registration and a reset whose answers are lost have done their work', async ({ app, sandbox }) => {
  app.allowErrors(/Failed to load resource/)
  await app.open('/pages/auth/register/register')
  await fill(app, '手机号', NEW_PHONE)
  await fill(app, '密码', PASSWORD)
  await enterCode(app, sandbox, NEW_PHONE, '验证码')
  await sandbox.control('disturb', { endpoint: 'auth/vlmr_register', lose: true })
  await tap(app, '注册')
  await expectPath(app, '/pages/auth/login/login')

  await tap(app, '忘记密码')
  await expectPath(app, '/pages/auth/reset/reset')
  await fill(app, '请输入手机号', NEW_PHONE)
  await enterCode(app, sandbox, NEW_PHONE, '验证码')
  await tap(app, '下一步')
  await fill(app, '请输入新密码', OTHER_PASSWORD)
  await fill(app, '请再次输入新密码', OTHER_PASSWORD)
  await sandbox.control('disturb', { endpoint: 'auth/retrievePwd/vlmr', lose: true })
  await tap(app, '确定')
  await expect(app.screen()).toContainText('登录密码重置成功')
})

test('the account security shows what it knows when half of it is refused', async ({ app, sandbox }) => {
  await app.signIn()
  await sandbox.control('disturb', { endpoint: 'user/getBankInfo', errno: 700, errmsg: '系统维护中' })
  await app.open(security)
  await expect(app.screen()).toContainText('系统维护中')
  await expect(app.screen()).toContainText('实名认证')
  await tap(app, '重新加载')
  await expect(app.screen()).toContainText('绑定银行卡')
})

const picture = {
  name: 'me.PNG',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

async function pickAvatar(app: App, file: typeof picture) {
  await tap(app, '头像')
  const chooser = await app.openFileChooser(() => tap(app, '从手机相册选择'))
  await chooser.setFiles(file)
}

test('avatar and gender change only when the platform takes them', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(settings)
  const avatar = app.screen().locator('uni-image div').first()
  await expect(avatar).toHaveAttribute('style', /portrait-1/)

  await pickAvatar(app, { ...picture, name: 'me.gif' })
  await expect(app.page.locator('uni-toast')).toContainText('只能上传.png、.jpg、.jpeg 格式的图片')
  for (const answer of [{ json: { errno: 700 } }, { body: '<html>502 Bad Gateway</html>' }]) {
    await app.page.route('**/storage/upload', (route) => route.fulfill(answer), { times: 1 })
    await pickAvatar(app, picture)
    await confirm(app, '上传失败')
  }
  await sandbox.control('disturb', { endpoint: 'user/update', errno: 700, errmsg: '头像未通过审核' })
  await pickAvatar(app, picture)
  await expect(app.page.locator('uni-toast')).toContainText('头像未通过审核')
  await expect(avatar).toHaveAttribute('style', /portrait-1/)

  await pickAvatar(app, picture)
  await expect(avatar).toHaveAttribute('style', /uploads/)
  const gender = app.screen().locator('.value').nth(2)
  await sandbox.control('disturb', { endpoint: 'user/update', errno: 700, errmsg: '今日次数已满' })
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

/** Every form with the call that it makes; what it says of a refusal is the server's reason, unless named here. */
const forms: {
  endpoint: string
  path: string
  /** The step that leads to it. */
  from?: { path: string; fields: Record<string, string> }
  fields?: Record<string, string>
  submit: string | ((app: App) => Promise<void>)
  refusal?: string
}[] = [
  {
    endpoint: 'auth/login/vlmr',
    path: '/pages/auth/login/login',
    fields: { 请输入手机号: LIN, 请输入登录密码: PASSWORD },
    submit: '确定',
  },
  {
    endpoint: 'auth/login_by_mobile',
    path: '/pages/auth/codeLogin/codeLogin',
    fields: { 请输入手机号: LIN, 请输入验证码: '123456' },
    submit: '确定',
    refusal: '账户登录失败',
  },
  {
    endpoint: 'auth/vlmr_register',
    path: '/pages/auth/register/register',
    fields: { 手机号: NEW_PHONE, 密码: PASSWORD, 验证码: '123456' },
    submit: '注册',
  },
  {
    endpoint: 'auth/retrievePwd/vlmr',
    path: '/pages/auth/resetTwo/resetTwo',
    from: { path: '/pages/auth/reset/reset', fields: { 请输入手机号: LIN, 验证码: '123456' } },
    fields: { 请输入新密码: OTHER_PASSWORD, 请再次输入新密码: OTHER_PASSWORD },
    submit: '确定',
  },
  {
    endpoint: 'auth/checkUserMobile',
    path: '/zefDANFT/pages/auth/login/login',
    submit: '微信用户一键登录',
    refusal: '微信登录失败',
  },
  {
    endpoint: 'user/update',
    path: nickname,
    fields: { 修改昵称: '听松山人' },
    submit: '保存',
  },
  {
    endpoint: 'user/user/setContactMode',
    path: `${ucenter}/accountContactInfo/accountContactInfo`,
    fields: { 请输入验证码: '123456' },
    submit: '提交',
  },
  {
    endpoint: 'user/addBankCard',
    path: `${ucenter}/accountBindCard/accountBindCard`,
    submit: '确定',
    refusal: '失败',
  },
  {
    endpoint: 'auth/bindPhone',
    path: `${ucenter}/userInfoUpdate/updatePhone/updatePhone`,
    fields: { 请输入验证码: '123456' },
    submit: '确定',
  },
  {
    endpoint: 'auth/reset',
    path: `${ucenter}/userInfoUpdate/updatePassword/updatePassword`,
    from: {
      path: `${ucenter}/userInfoUpdate/resetPassword/resetPassword`,
      fields: { 请输入验证码: '123456' },
    },
    fields: { '限8~16个字符': OTHER_PASSWORD, 请再次输入新密码: OTHER_PASSWORD },
    submit: '确定',
  },
  {
    endpoint: 'auth/logout',
    path: settings,
    async submit(app) {
      await tap(app, '退出')
      await confirm(app, '退出登录？')
    },
  },
]

for (const { endpoint, path, from, fields = {}, submit, refusal = '今日次数已满' } of forms) {
  test(`${endpoint} tells of a refusal and of a lost connection`, async ({ app, sandbox }) => {
    app.allowErrors(/Failed to load resource/)
    if (endpoint !== 'auth/checkUserMobile') await app.signIn()
    for (const [trouble, message] of [
      [{ errno: 700, errmsg: '今日次数已满' }, refusal],
      // the browser sends a lost call again by itself
      [{ drop: true, times: 1e9 }, '网络错误，请稍后重试'],
    ] as const) {
      await app.page.goto('about:blank')
      await app.open(from?.path ?? path)
      await app.page.waitForLoadState('networkidle')
      if (from) {
        for (const [placeholder, text] of Object.entries(from.fields)) await fill(app, placeholder, text)
        await tap(app, '下一步')
        await expectPath(app, path)
      }
      await sandbox.control('disturb', { endpoint, ...trouble })
      for (const [placeholder, text] of Object.entries(fields)) await fill(app, placeholder, text)
      await (typeof submit === 'string' ? tap(app, submit) : submit(app))
      const places = [app.page.locator('uni-toast, uni-modal'), app.screen().locator('.error')]
      const told = places.map((place) => place.filter({ hasText: message, visible: true }))
      await expect
        .poll(async () => (await Promise.all(told.map((words) => words.count()))).some(Boolean))
        .toBe(true)
      await expectPath(app, path)
    }
  })
}

test('a newcomer registers and completes an account that can buy and be paid', async ({ app, sandbox }) => {
  await app.open(settings)
  await tap(app, '没有账号，去注册！')
  await expectPath(app, '/pages/auth/register/register')
  await fill(app, '手机号', NEW_PHONE)
  await fill(app, '密码', OTHER_PASSWORD)
  await enterCode(app, sandbox, NEW_PHONE, '验证码')
  await tap(app, '注册')
  await expectPath(app, '/pages/auth/login/login')
  await signInByPassword(app, NEW_PHONE, OTHER_PASSWORD)

  await expectPath(app, settings)
  await expect(app.screen()).toContainText('未完善')
  await tap(app, '账号信息')
  await tap(app, '去完善')
  await enterCode(app, sandbox, NEW_PHONE)
  await tap(app, '请选择所在省份、城市、区县')
  for (const name of ['浙江省', '杭州市', '西湖区']) await tap(app, name)
  await tap(app, '确定')
  await expect(app.screen()).toContainText('浙江省杭州市西湖区')
  await fill(app, '请输入详细地址', '松涛路 8 号')
  await tap(app, '提交')
  await confirm(app, '成功')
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
  await expectPath(app, security)
  await expect(app.screen()).toContainText('990101****0037')

  await tap(app, '去绑定')
  const card = ['招商银行', '西湖支行', '6225880100007777', NEW_PHONE]
  for (const [place, text] of card.entries()) await app.screen().locator('input').nth(place).fill(text)
  await tap(app, '确定')
  await confirm(app, '成功')
  await expect(app.screen()).toContainText('622588****7777')
  await app.page.goBack()
  await expect(app.screen()).toContainText('已完善')
  expect(await app.page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain(
    '990101199606180037',
  )
})

const resets = [
  {
    name: 'main',
    pages: '/pages/auth',
    async begin(app: App) {
      await app.open(settings)
    },
    async end(app: App) {
      await signInByPassword(app, LIN, OTHER_PASSWORD)
      await expectPath(app, '/pages/center/center')
    },
  },
  {
    name: 'digital',
    pages: '/zefDANFT/pages/auth',
    async begin(app: App) {
      await app.open('/zefDANFT/pages/auth/login/login')
      await tap(app, '手机号登录')
    },
    async end(app: App) {
      await tap(app, '手机号登录')
      await signInByPassword(app, LIN, OTHER_PASSWORD)
      await expectPath(app, '/zefDANFT/pages/auth/login/login')
      await expect(app.page.locator('uni-page')).toHaveCount(1)
    },
  },
]

for (const { name, pages, begin, end } of resets) {
  test(`a forgotten password is set anew in the ${name} section`, async ({ app, sandbox }) => {
    await begin(app)
    await tap(app, '忘记密码')
    await expectPath(app, `${pages}/reset/reset`)
    await tap(app, '获取验证码')
    await expect(app.screen()).toContainText('手机号不能为空')
    await fill(app, '请输入手机号', LIN)
    await enterCode(app, sandbox, LIN, '验证码')
    await tap(app, '下一步')
    await fill(app, '请输入新密码', OTHER_PASSWORD)
    await fill(app, '请再次输入新密码', PASSWORD)
    await tap(app, '确定')
    await expect(app.screen()).toContainText('两次密码输入不一致')
    await fill(app, '请输入新密码', OTHER_PASSWORD)
    await fill(app, '请再次输入新密码', OTHER_PASSWORD)
    await tap(app, '确定')
    await expect(app.screen()).toContainText('登录密码重置成功')
    await tap(app, '确定')
    await end(app)
  })
}

/** The next page to be opened is left again at once, before it is there. */
const turnBackAtOnce = (app: App) =>
  app.page.evaluate(() => {
    const push = history.pushState.bind(history)
    history.pushState = (...entry) => {
      push(...entry)
      history.back()
    }
  })

for (const hasty of [false, true]) {
  test(
    `nobody comes back to a reset that is done${hasty ? ', however fast' : ''}`,
    { tag: hasty ? '@browser-only' : [] },
    async ({ app, sandbox }) => {
      const start = '/pages/auth/accountLogin/accountLogin'
      await app.open(start)
      await tap(app, '忘记密码')
      await expectPath(app, '/pages/auth/reset/reset')
      await fill(app, '请输入手机号', LIN)
      await enterCode(app, sandbox, LIN, '验证码')
      await tap(app, '下一步')
      await fill(app, '请输入新密码', OTHER_PASSWORD)
      await fill(app, '请再次输入新密码', OTHER_PASSWORD)
      await tap(app, '确定')
      await expect(app.screen()).toContainText('登录密码重置成功')
      if (hasty) await turnBackAtOnce(app)
      await tap(app, '确定')
      if (!hasty) {
        await expectPath(app, '/pages/auth/login/login')
        await app.page.goBack()
      }
      await expectPath(app, start)
      await expect(app.screen()).toContainText('忘记密码')
    },
  )
}

test('a code signs in, and changes phone and password', async ({ app, sandbox }) => {
  await app.open('/pages/auth/accountLogin/accountLogin')
  await tap(app, '使用手机验证码登录')
  await expectPath(app, '/pages/auth/codeLogin/codeLogin')
  await tap(app, '+86')
  await app.screen().getByText('中国香港').first().tap()
  await expect(app.screen()).toContainText('+852')
  await fill(app, '请输入手机号', LIN)
  await enterCode(app, sandbox, LIN)
  await app.page.keyboard.press('Enter')
  await expectPath(app, '/pages/first/first')

  await app.open(`${ucenter}/userInfoUpdate/updatePhone/updatePhone`)
  await fill(app, '请输入新的手机号', SONG)
  await enterCode(app, sandbox, SONG)
  await tap(app, '确定')
  await confirm(app, '该手机号已被其他账号使用')
  await app.page.reload()
  await fill(app, '请输入新的手机号', NEW_PHONE)
  await enterCode(app, sandbox, NEW_PHONE)
  // whose number it was is only asked in case the answer gets lost
  await sandbox.control('disturb', { endpoint: 'series/user/:mobile', errno: 700, errmsg: '用户不存在' })
  await tap(app, '确定')
  await expect(app.screen()).toContainText('137****0077')
  // nothing leads back to a form whose code is spent
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')

  // the code goes to the new number, so the stored one is whole
  await app.open(`${ucenter}/userInfoUpdate/resetPassword/resetPassword`)
  await sandbox.control('disturb', { endpoint: 'auth/regCaptcha', errno: 501, errmsg: '请登录' })
  await signInAgain(app, '获取验证码', NEW_PHONE)
  await enterCode(app, sandbox, NEW_PHONE)
  await tap(app, '下一步')
  await fill(app, '限8~16个字符', OTHER_PASSWORD)
  await fill(app, '请再次输入新密码', OTHER_PASSWORD)
  await tap(app, '确定')
  await expect(app.screen()).toContainText('登录密码修改成功')
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')
})

test('a phone is bound, and a password takes the place of the one that was given', async ({
  app,
  sandbox,
}) => {
  await app.open('/zefDANFT/pages/auth/login/login')
  await tap(app, '微信用户一键登录')
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')
  await app.open('/pages/auth/bindPhone/bindPhone')
  await tap(app, '获取微信绑定的手机号')
  await expect(app.screen().locator('input').first()).toHaveValue('13900000003')
  await enterCode(app, sandbox, '13900000003', '验证码')
  await tap(app, '点击确认')
  await confirm(app, '绑定成功')
  await app.open('/pages/auth/setPassword/setPassword')
  await fill(app, '请输入系统为您设置的默认密码', 'Vlmr0003')
  await fill(app, '请输入新密码', OTHER_PASSWORD)
  await fill(app, '请再次输入新密码', OTHER_PASSWORD)
  await sandbox.control('disturb', { endpoint: 'auth/reset', errno: 501, errmsg: '请登录' })
  await signInAgain(app, '确定', '13900000003', 'Vlmr0003')
  await tap(app, '确定')
  await expect(app.screen()).toContainText('登录密码重置成功')
  await app.open('/pages/auth/login/login?type=czmm')
  await signInByPassword(app, '13900000003', OTHER_PASSWORD)
  await expectPath(app, '/pages/center/center')
})

test('one tap signs in with WeChat, after the phone is bound', async ({ app, sandbox }) => {
  await app.open('/zefDANFT/pages/auth/login/login')
  await tap(app, '微信用户一键登录')
  await expect(app.screen()).toContainText('您尚未绑定手机号')
  await tap(app, '确定')
  await expectPath(app, '/pages/first/first')
  await app.open(settings)
  await expect(app.screen()).toContainText('微信访客')
  await expect.poll(() => sandbox.control('connections')).toHaveLength(1)
})

test('without a number from the carrier, an SMS binds one', { tag: '@phone' }, async ({ app, sandbox }) => {
  test.skip(!sandbox.phone)
  const [bindPhone, signIn] = ['/pages/auth/bindPhone/bindPhone', '/zefDANFT/pages/auth/login/login']
  type Phone = { container: { carrier: { isThere: boolean; fault: number } } }
  const setCarrier = (carrier: Partial<Phone['container']['carrier']>) =>
    app.page.evaluate(
      (carrier) => void Object.assign((parent as unknown as Phone).container.carrier, carrier),
      carrier,
    )

  await app.open(signIn)
  await setCarrier({ fault: 30001 })
  await tap(app, '微信用户一键登录')
  await tap(app, '确定')
  await expectPath(app, bindPhone)

  await app.open('/pages/auction/auction?id=10182')
  await setCarrier({ isThere: false })
  await app.screen().locator('.main .button').tap()
  await tap(app, '确定')
  await expectPath(app, bindPhone)
  await fill(app, '请输入手机号', NEW_PHONE)
  await enterCode(app, sandbox, NEW_PHONE, '验证码')
  await tap(app, '点击确认')
  await confirm(app, '绑定成功')
})

test('signing out leaves only the choice of the mall, even with a session that has ended', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(settings)
  await expect(app.screen()).toContainText('已完善')
  await app.page.evaluate(() => localStorage.setItem('navType', '4'))
  await sandbox.control('expire', { mobile: LIN })

  // neither a picture on its way nor a late answer keeps the user, or asks for a new sign-in
  let goOn = () => {}
  const left = new Promise<void>((resolve) => (goOn = resolve))
  for (const call of ['user/wxUserInfo', 'storage/upload'])
    await app.page.route(`**/${call}`, (route) => left.then(() => route.continue()))
  await app.page.reload()
  await pickAvatar(app, picture)
  await tap(app, '退出')
  await confirm(app, '退出登录？')
  await expectPath(app, '/pages/center/center')
  goOn()
  await app.page.waitForLoadState('networkidle')
  await expectPath(app, '/pages/center/center')
  const stored = await app.page.evaluate(() => Object.keys(localStorage))
  expect(stored).toContain('navType')
  expect(stored).not.toContain('token')
  expect(stored).not.toContain('userInfo')
})

test('whoever signs in next hears nothing of what the former user has sent', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open('/pages/center/center')
  await app.screen().locator('.avatar').first().tap()
  await expectPath(app, settings)
  await tap(app, '昵称')
  await fill(app, '修改昵称', '听松山人')
  await sandbox.control('disturb', {
    endpoint: 'user/update',
    delay: 9000,
    errno: 700,
    errmsg: '昵称已被占用',
  })
  await tap(app, '保存')
  await app.page.goBack()
  await tap(app, '退出')
  await confirm(app, '退出登录？')
  await expectPath(app, '/pages/center/center')
  await app.screen().locator('.avatar').first().tap()
  await signInByPassword(app, SONG)
  await expectPath(app, '/pages/center/center')
  const heard: string[] = []
  for (let time = 0; time < 20; time++) {
    heard.push(...(await toast(app).filter({ visible: true }).allTextContents()))
    await app.page.waitForTimeout(500)
  }
  expect(heard.join()).not.toMatch(/继续等待|占用/)
  await expect(app.screen()).toContainText('青瓦居')
})
