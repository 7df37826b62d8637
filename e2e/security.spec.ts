import { request } from 'node:http'
import { WebSocket } from 'ws'
import { EVENT, TYPES } from '../src/platform/chatTypes'
import { expect, LIN, SONG, test, type Sandbox } from './fixtures'
import { describePages, pagePaths } from './pageUrls'
import {
  expectPath,
  fetchLatestOrderId,
  requestAs,
  signInByPassword,
  takeRequests,
  tap,
  tinyPhoto,
} from './steps'

/**
 * These tests simulate attacks through links, embedded websites, posts and nicknames. Each attack succeeded against an
 * earlier version.
 */

const PAGES_PER_TEST = 70

/**
 * Query parameters that the app must not apply to a page as attributes or event handlers. If the app applies one of
 * them, the word "hacked" appears in the document.
 */
const maliciousParams = {
  innerHTML: '<img src=x onerror="window.hacked=1" alt=hacked>',
  '.innerHTML': '<b>hacked</b>',
  textContent: 'hacked',
  onclick: 'window.hacked=1',
  onClick: 'hacked',
  onpointerover: 'window.hacked=1',
  onVnodeMounted: 'hacked',
  onVnodeBeforeUnmount: 'hacked',
  style: 'opacity:0.1;--hacked:1',
  class: 'hacked',
  ref: 'hacked',
  key: 'hacked',
  is: 'hacked',
  '^hacked': '1',
}

/** The app's root element, which gives access to its router. */
interface AppRoot extends HTMLElement {
  __vue_app__: { config: { globalProperties: { $router: { push(to: object): Promise<void> } } } }
}

for (let firstIndex = 0; firstIndex < pagePaths.length; firstIndex += PAGES_PER_TEST) {
  const paths = pagePaths.slice(firstIndex, firstIndex + PAGES_PER_TEST)
  test(
    `ignores malicious query parameters on ${describePages(firstIndex, paths)}`,
    { tag: '@browser-only' },
    async ({ app }) => {
      test.setTimeout(180_000)
      await app.signIn()
      await app.open('/pages/center/center')
      await expect(app.screen()).toContainText('山中听松客')
      const affectedPages: string[] = []
      for (const path of paths)
        if (await app.page.evaluate(isAffectedByParams, [path, maliciousParams] as const))
          affectedPages.push(path)
      expect(affectedPages).toEqual([])
    },
  )
}

/**
 * Opens a page with malicious parameters, and returns whether the parameters had an effect. Navigates inside the
 * running app, because loading the app for each page would take minutes.
 */
async function isAffectedByParams([path, query]: readonly [string, object]) {
  const { $router } = (document.getElementById('app') as AppRoot).__vue_app__.config.globalProperties
  // `push` keeps the previous page open, even with the type `redirectTo`. This is necessary because some pages go back by
  // themselves, and the app would close if there were no previous page
  await $router.push({ path, query, state: { __id__: Date.now(), __type__: 'redirectTo' } })
  const isOpen = () => document.querySelector('uni-page-body, iframe') !== null
  for (let tries = 0; !isOpen() && tries < 250; tries++)
    await new Promise((resolve) => setTimeout(resolve, 20))
  await new Promise((resolve) => setTimeout(resolve, 30))
  return !isOpen() || 'hacked' in window || document.body.outerHTML.includes('hacked')
}

test(
  'ignores malicious query parameters when the app is opened by a link',
  { tag: '@phone' },
  async ({ app }) => {
    await app.signIn()
    const query = Object.entries(maliciousParams).map(
      ([name, value]) => `${name}=${encodeURIComponent(value)}`,
    )
    for (const path of ['/pages/center/center', '/pages/auth/resetTwo/resetTwo']) {
      await app.open(`${path}?${query.join('&')}`)
      await app.page.waitForLoadState('networkidle')
      await expect(app.screen()).toContainText(/./)
      expect(await app.page.evaluate(() => document.body.outerHTML)).not.toContain('hacked')
    }
  },
)

test('ignores false names and prices in links to purchases, sales and gifts', async ({ app, sandbox }) => {
  await app.signIn()
  const misleadingParams = 'name=%E9%99%B7%E9%98%B1&goodsName=%E9%99%B7%E9%98%B1&price=0.01'

  // the link refers to a real offer: a collectible on sale for 68 yuan
  const fetchListing = async () => (await requestAs(sandbox, LIN, 'series/on/sell'))[0]
  const { userWorksId: copyId, id: listingId, name } = await fetchListing()
  await app.open(
    `/seriesNft/pages/salePage/salePage?id=${listingId}&workid=${copyId}&onsell=true&${misleadingParams}`,
  )
  await expect(app.screen()).toContainText(name)
  await expect(app.screen()).not.toContainText('陷阱')
  await tap(app, '发布')
  await expectPath(app, '/seriesNft/pages/saleWorks/saleWorks')
  expect((await fetchListing()).price).toBe(68)

  await app.open(`/seriesNft/pages/transWorks/transWorks?id=10003&${misleadingParams}`)
  await expect(app.screen()).toContainText('寒香独步')
  await expect(app.screen()).not.toContainText('陷阱')

  const misleadingOrder = {
    goodsId: 9001,
    goodsPrice: 59,
    goodsName: '陷阱',
    source: '他人',
    password: 'known',
  }
  await app.open(
    `/zefDANFT/pages/digitOrder/digitOrder?goodsId=9005&payObj=${encodeURIComponent(JSON.stringify(misleadingOrder))}`,
  )
  await expect(app.screen()).toContainText('青花缠枝莲纹梅瓶')
  await expect(app.screen()).not.toContainText(/陷阱|他人/)
  // the app must still ask the buyer for a signature, although the link contains a false order
  await tap(app, '立即支付')
  await expect(app.screen().locator('.sheet')).toContainText('私人签名')
  expect(await takeRequests(sandbox, 'order/submitDigitalTrading')).toHaveLength(0)

  await app.open('/zefDANFT/pages/buyPricing/buyPricing?goodsId=23859&cardType=a&title=%E9%99%B7%E9%98%B1')
  await expect(app.screen()).toContainText('A-唐三彩')
  await expect(app.screen()).not.toContainText('陷阱')
})

test('ignores the price, artist and owner named in a link', async ({ app }) => {
  await app.signIn(SONG)
  await app.open('/seriesNft/pages/seriesWork/seriesWork?id=10003&price=98000')
  await expect(app.screen()).toContainText(/历史持有.*￥62/s)
  await expect(app.screen()).not.toContainText('98000')
  // the collectible belongs to another user, so the page must not offer to sell it
  await expect(app.screen().getByText('出售', { exact: true })).toHaveCount(0)

  const falseParams = 'name=%E6%95%85%E5%AE%AB&desc=%E5%8A%A0%E5%BE%AE%E4%BF%A1&pic=/art/hall-0.jpg'
  await app.open(`/seriesNft/pages/seriesIsuer/seriesIsuer?id=1&${falseParams}`)
  await expect(app.screen()).toContainText('沈墨川')
  await expect(app.screen()).not.toContainText(/故宫|加微信/)

  const copyQuery = 'goodsId=9001&isBuy=1&userGoodsNum=10003&password=A1&digitalName=%E6%95%85%E5%AE%AB'
  await app.open(`/quillanCollection/pages/ShowDetail/ShowDetail?${copyQuery}`)
  await expect(app.screen().locator('.frame .picture')).toBeVisible()
  await expect(app.screen().getByText('私人签名')).toHaveCount(0)

  await app.open(
    '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess?roomId=12&url=http://evil.test',
  )
  await expect(app.screen()).toContainText('这间展馆还不是您的')
  await expect(app.screen().getByText('查看我的展览馆')).toHaveCount(0)

  for (const page of ['specialShowDetail', 'CollectionArtDetail']) {
    await app.open(`/quillanCollection/pages/${page}/${page}?title=%E6%95%85%E5%AE%AB&${falseParams}`)
    await expect(app.screen().locator('.panel')).toBeVisible()
    await expect(app.screen()).not.toContainText(/故宫|加微信/)
  }
})

const ATTACKER_SITE = 'http://evil.test'

test(
  'shows the address of an embedded website, and does not let it control the app',
  { tag: '@browser-only' },
  async ({ app }) => {
    const command = {
      type: 'WEB_INVOKE_APPSERVICE',
      data: { name: 'navigateTo', arg: { url: '/pages/cart/cart' } },
    }
    const script = `parent.postMessage(${JSON.stringify(command)}, '*'); try { top.location = '${ATTACKER_SITE}/app' } catch {}`
    await app.page.route(`${ATTACKER_SITE}/**`, (route) =>
      route.fulfill({
        contentType: 'text/html; charset=utf-8',
        body: `<h1>红包</h1><button onclick="${script.replaceAll('"', "'")}">领取`,
      }),
    )
    app.allowErrors(/sandboxed|Unsafe attempt/)
    await app.open(`/pages/webView/webView?url=${encodeURIComponent(`${ATTACKER_SITE}/gift`)}&title=Velmora`)
    await app.page.frameLocator('iframe').getByText('领取').tap()
    await app.page.waitForTimeout(500)
    await expectPath(app, '/pages/webView/webView')
    await expect(app.page.locator('.uni-page-head:visible')).toHaveText(/^\W*evil\.test$/)
  },
)

test('gives embedded websites no access to native functions', { tag: '@phone' }, async ({ app, sandbox }) => {
  test.skip(!sandbox.phone)
  await app.open(`/pages/webView/webView?url=${encodeURIComponent(`${sandbox.baseUrl}/outside/about`)}`)
  await expect(app.page.locator('iframe').last()).toHaveAttribute('data-plus', 'none')
})

test('does not serve uploaded files as web pages', { tag: '@browser-only' }, async ({ sandbox }) => {
  const upload = async (content: BlobPart) => {
    const body = new FormData()
    body.append('file', new Blob([content], { type: 'text/html' }), 'a.html')
    const reply = await fetch(`${sandbox.baseUrl}/tamricwx/wx/storage/upload`, { method: 'POST', body })
    return (await reply.json()) as { errno: number; data?: { url: string } }
  }
  const script = '<script>parent.hacked = 1</script>'
  expect((await upload(script)).errno).not.toBe(0)
  const { data } = await upload(Buffer.concat([tinyPhoto, Buffer.from(script)]))
  expect((await fetch(data!.url)).headers.get('content-type')).toBe('image/png')
})

test('does not run inside frames of other websites', { tag: '@browser-only' }, async ({ app, sandbox }) => {
  app.allowErrors(/frame-ancestors/)
  const frame = `<iframe src="${sandbox.baseUrl}/"></iframe>`
  await app.page.route(`${ATTACKER_SITE}/**`, (route) =>
    route.fulfill({ contentType: 'text/html', body: frame }),
  )
  await app.page.goto(`${ATTACKER_SITE}/`)
  await expect.poll(() => app.page.frames()[1]?.url()).toMatch(/^chrome-error/)
})

const bankCardPage = '/ucenter/pages/ucenter/accountBindCard/accountBindCard'

test(
  'clears a form when another user signs in from a second browser tab',
  { tag: '@browser-only' },
  async ({ app, sandbox }) => {
    await app.signIn(LIN)
    await app.open(bankCardPage)
    const field = app.screen().locator('input').first()
    await field.fill('招商银行')
    const { token, userInfo } = await sandbox.control<Record<string, unknown>>('signIn', { mobile: SONG })
    const secondTab = await app.page.context().newPage()
    await secondTab.goto(sandbox.baseUrl)
    await secondTab.evaluate(
      ([token, user]) => {
        localStorage.setItem('token', token)
        localStorage.setItem('userInfo', user)
      },
      [String(token), JSON.stringify({ type: 'object', data: userInfo })],
    )
    await expect(field).toHaveValue('')
  },
)

test("deletes the previous user's data after an invitation link has signed them out", async ({ app }) => {
  await app.signIn(LIN)
  await app.open('/ucenter/pages/ucenter/user/user')
  const readStorage = () => app.page.evaluate(() => JSON.stringify({ ...localStorage }))
  await expect.poll(readStorage).toContain('userIndex')
  await app.open('/pages/first/first?scene=12-4')
  await expect.poll(readStorage).not.toContain('山中听松客')
  await app.open('/pages/auth/login/login')
  await signInByPassword(app, SONG)
  await expect.poll(readStorage).toContain('江南青瓦居')
  expect(await readStorage()).not.toContain('userIndex')
})

test('does not notify users about bids after they have signed out', async ({ app, sandbox }) => {
  const lotId = 10011
  await sandbox.control('updateLot', { id: lotId, deposit: 0 })
  await app.signIn(LIN)
  await app.open('/ucenter/pages/ucenter/user/user')
  await tap(app, '退出')
  await app.page.locator('uni-modal').getByText('确定', { exact: true }).tap()
  await app.page.locator('.uni-tabbar__item', { hasText: '首页' }).tap()
  await app.screen().locator('.promotion').first().waitFor()
  for (const mobile of [LIN, SONG]) await sandbox.control('placeBid', { id: lotId, mobile })
  await app.page.waitForTimeout(500)
  await expect(app.screen().getByText('出价被超越')).toBeHidden()
  expect(await app.page.evaluate(() => localStorage.getItem('oldPidList'))).toBeNull()
})

/** Pages that set a new password, each with the previous page, on which the user enters the SMS code. */
const passwordSteps = [
  ['/pages/auth/resetTwo/resetTwo', '/pages/auth/reset/reset'],
  ['/zefDANFT/pages/auth/resetTwo/resetTwo', '/zefDANFT/pages/auth/reset/reset'],
  [
    '/ucenter/pages/ucenter/userInfoUpdate/updatePassword/updatePassword',
    '/ucenter/pages/ucenter/userInfoUpdate/resetPassword/resetPassword',
  ],
]

test('ignores an SMS code in the URL of a password reset, and returns to the step that asks for it', async ({
  app,
}) => {
  await app.signIn()
  for (const [step, previousStep] of passwordSteps) {
    await app.open(`${step}?mobile=${LIN}&code=123456`)
    await expectPath(app, previousStep)
    await expect(app.screen()).toContainText('下一步')
  }
})

test('protects live chats from false nicknames, huge messages and tracking images', async ({
  app,
  sandbox,
}) => {
  const createChatMessage = (type: string, text: string) => ({
    type,
    payload: { text },
    nick: 'Velmora 官方',
    avatar: '',
    random: 1,
  })
  const messages = [
    {
      ...createChatMessage(TYPES.MSG_TEXT, `真好${'看'.repeat(3e5)}`),
      nick: '长'.repeat(3e5),
      avatar: `${ATTACKER_SITE}/who.png`,
    },
    createChatMessage(TYPES.MSG_TEXT, '认购请加微信'),
    {
      ...createChatMessage(TYPES.MSG_GRP_TIP, '直播马上开始'),
      avatar: `${sandbox.baseUrl}/art/scene-0.jpg?'),url('${ATTACKER_SITE}/who.png`,
    },
  ]
  const requestedUrls: string[] = []
  await app.page.route(
    `${ATTACKER_SITE}/**`,
    (route) => (requestedUrls.push(route.request().url()), route.abort()),
  )
  await app.page.routeWebSocket(/\/chat$/, (client) => {
    const server = client.connectToServer()
    server.onMessage((text) => {
      client.send(text)
      if (String(text).includes(TYPES.JOIN_STATUS_SUCCESS))
        client.send(JSON.stringify({ event: EVENT.MESSAGE_RECEIVED, data: messages }))
    })
  })
  await app.signIn()
  await app.open('/liveRooms/pages/liveRoom/liveRoom?roomid=801')
  const chatLine = (text: string) => app.screen().locator('.line', { hasText: text })
  await expect(chatLine('认购请加微信')).toHaveText('藏友：认购请加微信')
  await expect(chatLine('直播马上开始')).toContainText('Velmora 官方')
  // the message may appear several times, because the test sends it again after each reconnection
  expect((await chatLine('真好').first().textContent())!.length).toBeLessThan(1000)
  expect(requestedUrls).toEqual([])
})

test('rejects nicknames that imitate the platform, and avatars from other websites', async ({ sandbox }) => {
  const fetchUser = () => sandbox.control<{ userInfo: object }>('signIn', { mobile: SONG })
  const { userInfo } = await fetchUser()
  for (const profileChange of [{ nickname: 'Velmora官方客服' }, { avatar: `${ATTACKER_SITE}/who.png` }])
    await requestAs(sandbox, SONG, 'user/update', { id: 2, ...profileChange })
  expect((await fetchUser()).userInfo).toEqual(userInfo)
})

test('shows a member activity as stored on the server, not as described in a link', async ({ app }) => {
  const query = `picUrl=${ATTACKER_SITE}/tap.png&url=/seriesNft/pages/salePage/salePage`
  await app.open(`/navModule/pages/memberZone/memberActivityDetail/memberActivityDetail?${query}`)
  await expect(app.screen().locator('.poster img')).toHaveAttribute('src', /event-1/)
  await app.screen().locator('.poster .area').tap()
  await expectPath(app, '/pageCopy/pages/topicSence/topicSence')
})

test('ignores a payment status given in a link', async ({ app, sandbox }) => {
  await app.signIn()
  const fetchLatestOrderIdInTab = async (tab: number) =>
    (await requestAs(sandbox, LIN, `order/list?showType=${tab}&page=1&size=9`)).data[0].id
  const [unpaidOrderId, paidOrderId] = [await fetchLatestOrderIdInTab(1), await fetchLatestOrderIdInTab(2)]
  const [lotWithDepositId, lotWithoutDepositId] = [10045, 10182]
  for (const [link, actualState, button] of [
    [`/pages/payResult/payResult?status=1&orderId=${unpaidOrderId}`, '付款失败', '重新支付'],
    [`/pages/payResult/payResult?status=0&orderId=${paidOrderId}`, '付款成功', '取货方式'],
    [`/pages/payResult/payResult?orderId=${paidOrderId}`, '付款成功', '取货方式'],
    [
      `/culCreation/pages/aucsDetail/aucsDetail?id=${lotWithDepositId}&from=deposit&haspaydeposit=1`,
      '缴纳保证金',
    ],
    [`/pages/auction/auction?id=${lotWithoutDepositId}&from=deposit&haspaydeposit=2`, '出个价'],
  ]) {
    await app.open(link)
    await expect(app.screen()).toContainText(actualState)
    if (button) await expect(app.screen().getByText(button, { exact: true })).toBeVisible()
  }
})

test('does not offer to pay or cancel the order of another user', async ({ app, sandbox }) => {
  const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: 1003601, number: 1 })
  await requestAs(sandbox, SONG, 'order/submit', { cartId, addressId: 13 })
  const id = await fetchLatestOrderId(sandbox, SONG)
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: SONG })
  await app.signIn(LIN)
  await app.open(`/ucenter/pages/ucenter/orderDetail/orderDetail?id=${id}&usertoken=${token}`)
  await expect(app.screen()).toContainText('这是他人的订单')
  for (const button of ['提交订单', '取消订单']) await expect(app.screen().getByText(button)).toHaveCount(0)
})

const fetchDataChanges = async (sandbox: Sandbox) =>
  (await sandbox.control<{ endpoint: string; method: string }[]>('listSuccessfulRequests')).filter(
    ({ method, endpoint }) => method !== 'GET' && endpoint !== 'tracking',
  )

test('places only one bid, and only after confirmation, if the bid button is tapped repeatedly', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open('/pages/auction/auction?id=10182')
  const button = app.screen().getByText('出个价', { exact: true })
  // a trial tap waits until the button is ready, but does not tap it
  await button.tap({ trial: true })
  const { x, y, width, height } = (await button.boundingBox())!
  for (const pauseMs of [150, 80, 150, 0]) {
    await app.page.touchscreen.tap(x + width / 2, y + height / 2)
    await app.page.waitForTimeout(pauseMs)
  }
  await expect(app.screen().locator('.sheet')).toContainText('确认')
  expect(await fetchDataChanges(sandbox)).toEqual([])
  await tap(app, '确认')
  await expect.poll(() => fetchDataChanges(sandbox)).toHaveLength(1)
})

const saleFormPage = '/seriesNft/pages/salePage/salePage?id=10003'

test(
  'ignores accidental taps right after an external website has opened a form',
  { tag: '@browser-only' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(saleFormPage)
    const { x, y, width, height } = (await app.screen().getByText('发布', { exact: true }).boundingBox())!
    const tapPosition = [x + width / 2, y + height / 2] as const
    const script = `window.open('${sandbox.baseUrl}/#${saleFormPage}')`
    await app.page.context().route(`${ATTACKER_SITE}/**`, (route) =>
      route.fulfill({
        contentType: 'text/html; charset=utf-8',
        body: `<meta name=viewport content="width=device-width"><body style="margin:0"><button style="width:100%;height:100vh" onclick="${script}">领取`,
      }),
    )
    await app.open(`/pages/webView/webView?url=${encodeURIComponent(`${ATTACKER_SITE}/gift`)}`)
    await app.page.frameLocator('iframe').getByText('领取').tap({ trial: true })
    const newTab = app.page.context().waitForEvent('page')
    await app.page.touchscreen.tap(...tapPosition)
    const formTab = await newTab
    for (let taps = 0; taps < 8; taps++) {
      await formTab.waitForTimeout(200)
      await formTab.touchscreen.tap(...tapPosition)
    }
    await expect(formTab.getByText('发布', { exact: true })).toBeVisible()
    expect(await fetchDataChanges(sandbox)).toEqual([])
  },
)

test('ignores accidental taps right after a link in a post has opened a form', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open(saleFormPage)
  const { x, y } = (await app.screen().getByText('发布', { exact: true }).boundingBox())!
  // the phone build uses another host name for the server
  const appOrigin = sandbox.phone ? 'http://10.0.2.2:8080' : sandbox.baseUrl
  const link = `${appOrigin}/#${saleFormPage}`
  const postHtml = `<a href="${link}">${'<p>连点两下，打开红包</p>'.repeat(40)}</a>`
  await app.open(await publishPost(sandbox, { title: '红包', content: postHtml }))
  await app.screen().getByText('连点两下').first().tap({ trial: true })
  const changesBefore = await fetchDataChanges(sandbox)
  for (let taps = 0; taps < 6; taps++) {
    await app.page.touchscreen.tap(x + 5, y + 5)
    await app.page.waitForTimeout(200)
  }
  await expectPath(app, saleFormPage.split('?')[0])
  await expect(app.screen().getByText('发布', { exact: true })).toBeVisible()
  await expect(app.page.locator('iframe')).toHaveCount(0)
  expect(await fetchDataChanges(sandbox)).toEqual(changesBefore)

  // the app must not embed itself, even if its own URL is written in an unusual way
  for (const urlVariant of ['/?phone', '//', '/./index.html']) {
    await app.open(
      `/pages/webView/webView?url=${encodeURIComponent(`${appOrigin}${urlVariant}#/pages/cart/cart`)}`,
    )
    await expectPath(app, '/pages/cart/cart')
  }
})

/** Publishes a post as SONG, and returns the path of its page. */
async function publishPost(sandbox: Sandbox, post: { title?: string; content: string; picUrls?: string[] }) {
  await requestAs(sandbox, SONG, 'collection/guestbook', { type: 2, title: '新发现', ...post })
  const { commentVoList } = await requestAs(sandbox, SONG, 'collection/list?type=2&page=1&size=1')
  return `/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail?id=${commentVoList[0].id}&switchs=2`
}

test('opens posts with extremely long or nested content within six seconds', async ({ app, sandbox }) => {
  for (const content of [
    `<p style="color:${'1'.repeat(100_000)}!">很美</p>`,
    `很美${'<div>'.repeat(300_000)}`,
  ]) {
    const path = await publishPost(sandbox, { content })
    const startedAt = Date.now()
    await app.open(path)
    await expect(app.screen()).toContainText('很美')
    expect(Date.now() - startedAt).toBeLessThan(6000)
  }
})

test('loads no media from other websites in posts', async ({ app, sandbox }) => {
  const requestedUrls: string[] = []
  await app.page.route(
    `${ATTACKER_SITE}/**`,
    (route) => (requestedUrls.push(route.request().url()), route.abort()),
  )
  const path = await publishPost(sandbox, {
    title: '长'.repeat(5000),
    content: `很美<img src="${ATTACKER_SITE}/who.png"><video poster="${ATTACKER_SITE}/who.png" src="${ATTACKER_SITE}/who.mp4"></video>`,
    picUrls: [`${ATTACKER_SITE}/who.png`, `${sandbox.baseUrl}/sandbox/reset`],
  })
  await requestAs(sandbox, SONG, 'collection/guestbook', { type: 3, title: '平台公告' })
  await app.open(path)
  await expect(app.screen()).toContainText('很美')
  await app.page.waitForTimeout(300)
  expect(requestedUrls).toEqual([])
  await app.open('/blockChain/pages/blockChainCyjl/cyjlSpecial/cyjlSpecial')
  const post = app.screen().locator('.post').first()
  await expect(post).toContainText('长长')
  expect((await post.boundingBox())!.height).toBeLessThan(400)
})

test('protects the sandbox server from path traversal and invalid messages', async ({ sandbox }) => {
  const { hostname, port } = new URL(sandbox.baseUrl)
  const fetchStatusCode = (path: string) =>
    new Promise<number | undefined>((resolve, reject) => {
      const httpRequest = request({ hostname, port, path }, (reply) => {
        reply.resume()
        resolve(reply.statusCode)
      })
      httpRequest.on('error', reject).end()
    })
  const parentFolder = '%252e%252e/'
  for (const path of [
    `/media/${parentFolder}${parentFolder}package.json`,
    `/media/${parentFolder.repeat(12)}etc/hostname`,
    '/media/banner',
  ])
    expect(await fetchStatusCode(path)).toBe(404)
  for (const path of ['/tamricwx/wx/auction/x', '/chat'])
    for (const text of ['x', 'null']) {
      const socket = new WebSocket(`ws://${hostname}:${port}${path}`)
      await new Promise((resolve) => socket.once('open', resolve))
      socket.send(text)
      await new Promise((resolve) => setTimeout(resolve, 50))
      socket.close()
    }
  expect(await fetchStatusCode('/')).toBe(200)
})
