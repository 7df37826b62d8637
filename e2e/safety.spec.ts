import { request } from 'node:http'
import { WebSocket } from 'ws'
import { EVENT, TYPES } from '../src/platform/chatTypes'
import { expect, LIN, SONG, test, type Sandbox } from './fixtures'
import { paths } from './pageUrls'
import { expectPath, latestOrderId, requestAs, signInByPassword, takeRequests, tap } from './steps'

/**
 * What a stranger's link, page, text or name would do to a user. Each road is an attack that once worked, and
 * ends with what the victim still has.
 */

const GROUP = 70

/** Names that mean something to a browser or to the container, with what would be seen of them. */
const attributes = {
  innerHTML: '<img src=x onerror="window.robbed=1" alt=robbed>',
  '.innerHTML': '<b>robbed</b>',
  textContent: 'robbed',
  onclick: 'window.robbed=1',
  onClick: 'robbed',
  onpointerover: 'window.robbed=1',
  onVnodeMounted: 'robbed',
  onVnodeBeforeUnmount: 'robbed',
  style: 'opacity:0.1;--robbed:1',
  class: 'robbed',
  ref: 'robbed',
  key: 'robbed',
  is: 'robbed',
  '^robbed': '1',
}

/** The container's own way to its pages, which is faster than a new document for each. */
interface Container extends HTMLElement {
  __vue_app__: { config: { globalProperties: { $router: { push(to: object): Promise<void> } } } }
}

for (let first = 0; first < paths.length; first += GROUP) {
  const group = paths.slice(first, first + GROUP)
  test(
    `no name in a link becomes an attribute of the pages from ${group[0]} on`,
    { tag: '@browser-only' },
    async ({ app }) => {
      test.setTimeout(180_000)
      await app.signIn()
      await app.open('/pages/center/center')
      await expect(app.screen()).toContainText('听松客')
      const faults: string[] = []
      for (const path of group)
        if (await app.page.evaluate(isRobbed, [path, attributes] as const)) faults.push(path)
      expect(faults).toEqual([])
    },
  )
}

/** Opens a page by a hostile link, in the running app: a new document for each would take minutes. */
async function isRobbed([path, query]: readonly [string, object]) {
  const { $router } = (document.getElementById('app') as Container).__vue_app__.config.globalProperties
  // pushed, since some pages go back by themselves, and below the first one is no app
  await $router.push({ path, query, state: { __id__: Date.now(), __type__: 'redirectTo' } })
  const isOpen = () => document.querySelector('uni-page-body, iframe') !== null
  for (let tries = 0; !isOpen() && tries < 250; tries++) await new Promise((go) => setTimeout(go, 20))
  await new Promise((go) => setTimeout(go, 30))
  return !isOpen() || 'robbed' in window || document.body.outerHTML.includes('robbed')
}

test('a phone takes no name in a link for an attribute', { tag: '@phone' }, async ({ app }) => {
  await app.signIn()
  const query = Object.entries(attributes).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  for (const path of ['/pages/center/center', '/pages/auth/resetTwo/resetTwo']) {
    await app.open(`${path}?${query.join('&')}`)
    await app.page.waitForLoadState('networkidle')
    await expect(app.screen()).toContainText(/./)
    expect(await app.page.evaluate(() => document.body.outerHTML)).not.toContain('robbed')
  }
})

test('a link neither names nor prices what is bought, sold or given away', async ({ app, sandbox }) => {
  await app.signIn()
  const lie = 'name=%E9%99%B7%E9%98%B1&goodsName=%E9%99%B7%E9%98%B1&price=0.01'

  // a copy on sale for 68 yuan: its listing has the number that the link names, too
  type Listed = { id: number; userWorksId: number; name: string; price: number }
  const own = async () => (await requestAs<Listed[]>(sandbox, LIN, 'series/on/sell'))[0]
  const { userWorksId: copy, id: listing, name } = await own()
  await app.open(`/seriesNft/pages/salePage/salePage?id=${listing}&workid=${copy}&onsell=true&${lie}`)
  await expect(app.screen()).toContainText(name)
  await expect(app.screen()).not.toContainText('陷阱')
  await tap(app, '发布')
  await expectPath(app, '/seriesNft/pages/saleWorks/saleWorks')
  expect((await own()).price).toBe(68)

  await app.open(`/seriesNft/pages/transWorks/transWorks?id=10003&${lie}`)
  await expect(app.screen()).toContainText('寒香独步')
  await expect(app.screen()).not.toContainText('陷阱')

  const payObj = { goodsId: 9001, goodsPrice: 59, goodsName: '陷阱', source: '他人', password: 'known' }
  await app.open(
    `/zefDANFT/pages/digitOrder/digitOrder?goodsId=9005&payObj=${encodeURIComponent(JSON.stringify(payObj))}`,
  )
  await expect(app.screen()).toContainText('青花缠枝莲纹梅瓶')
  await expect(app.screen()).not.toContainText(/陷阱|他人/)
  // nobody pays before having signed
  await tap(app, '立即支付')
  await expect(app.screen().locator('.sheet')).toContainText('私人签名')
  expect(await takeRequests(sandbox, 'order/submitDigitalTrading')).toHaveLength(0)

  await app.open('/zefDANFT/pages/buyPricing/buyPricing?goodsId=23859&cardType=a&title=%E9%99%B7%E9%98%B1')
  await expect(app.screen()).toContainText('A-唐三彩')
  await expect(app.screen()).not.toContainText('陷阱')
})

test('a link has no say in what a piece has cost, who made it, or whose it is', async ({ app }) => {
  await app.signIn(SONG)
  await app.open('/seriesNft/pages/seriesWork/seriesWork?id=10003&price=98000')
  await expect(app.screen()).toContainText(/历史持有.*￥62/s)
  await expect(app.screen()).not.toContainText('98000')
  // it is somebody else's
  await expect(app.screen().getByText('出售', { exact: true })).toHaveCount(0)

  const lie = 'name=%E6%95%85%E5%AE%AB&desc=%E5%8A%A0%E5%BE%AE%E4%BF%A1&pic=/art/hall-0.jpg'
  await app.open(`/seriesNft/pages/seriesIsuer/seriesIsuer?id=1&${lie}`)
  await expect(app.screen()).toContainText('沈墨川')
  await expect(app.screen()).not.toContainText(/故宫|加微信/)

  const copy = 'goodsId=9001&isBuy=1&userGoodsNum=10003&password=A1&digitalName=%E6%95%85%E5%AE%AB'
  await app.open(`/quillanCollection/pages/ShowDetail/ShowDetail?${copy}`)
  await expect(app.screen().locator('.frame .picture')).toBeVisible()
  await expect(app.screen().getByText('私人签名')).toHaveCount(0)

  await app.open(
    '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess?roomId=12&url=http://evil.test',
  )
  await expect(app.screen()).toContainText('这间展馆还不是您的')
  await expect(app.screen().getByText('查看我的展览馆')).toHaveCount(0)

  for (const page of ['specialShowDetail', 'CollectionArtDetail']) {
    await app.open(`/quillanCollection/pages/${page}/${page}?title=%E6%95%85%E5%AE%AB&${lie}`)
    await expect(app.screen().locator('.panel')).toBeVisible()
    await expect(app.screen()).not.toContainText(/故宫|加微信/)
  }
})

const EVIL = 'http://evil.test'

test(
  'a foreign page inside the app commands nothing, and stands under its own name',
  { tag: '@browser-only' },
  async ({ app }) => {
    const order = {
      type: 'WEB_INVOKE_APPSERVICE',
      data: { name: 'navigateTo', arg: { url: '/pages/cart/cart' } },
    }
    const script = `parent.postMessage(${JSON.stringify(order)}, '*'); try { top.location = '${EVIL}/app' } catch {}`
    await app.page.route(`${EVIL}/**`, (route) =>
      route.fulfill({
        contentType: 'text/html; charset=utf-8',
        body: `<h1>红包</h1><button onclick="${script.replaceAll('"', "'")}">领取`,
      }),
    )
    app.allowErrors(/sandboxed|Unsafe attempt/)
    await app.open(`/pages/webView/webView?url=${encodeURIComponent(`${EVIL}/gift`)}&title=Velmora`)
    await app.page.frameLocator('iframe').getByText('领取').tap()
    await app.page.waitForTimeout(500)
    await expectPath(app, '/pages/webView/webView')
    await expect(app.page.locator('.uni-page-head:visible')).toHaveText(/^\W*evil\.test$/)
  },
)

test('a page of the web gets nothing of the phone', { tag: '@phone' }, async ({ app, sandbox }) => {
  test.skip(!sandbox.phone)
  await app.open(`/pages/webView/webView?url=${encodeURIComponent(`${sandbox.base}/outside/about`)}`)
  await expect(app.page.locator('iframe').last()).toHaveAttribute('data-plus', 'none')
})

test(
  'an upload is never a web page, and nobody lays the app over their own',
  { tag: '@browser-only' },
  async ({ app, sandbox }) => {
    const body = new FormData()
    body.append('file', new Blob(['<script>parent.robbed = 1</script>'], { type: 'text/html' }), 'a.html')
    const reply = await fetch(`${sandbox.base}/tamricwx/wx/storage/upload`, { method: 'POST', body })
    const { data } = (await reply.json()) as { data: { url: string } }
    expect((await fetch(data.url)).headers.get('content-type')).not.toContain('html')

    app.allowErrors(/frame-ancestors/)
    const frame = `<iframe src="${sandbox.base}/"></iframe>`
    await app.page.route(`${EVIL}/**`, (route) => route.fulfill({ contentType: 'text/html', body: frame }))
    await app.page.goto(`${EVIL}/`)
    await expect.poll(() => app.page.frames()[1]?.url()).toMatch(/^chrome-error/)
  },
)

const card = '/ucenter/pages/ucenter/accountBindCard/accountBindCard'

test(
  "one user's form is not sent as another's who signs in beside it",
  { tag: '@browser-only' },
  async ({ app, sandbox }) => {
    await app.signIn(LIN)
    await app.open(card)
    const field = app.screen().locator('input').first()
    await field.fill('招商银行')
    const { token, userInfo } = await sandbox.control<Record<string, unknown>>('signIn', { mobile: SONG })
    const beside = await app.page.context().newPage()
    await beside.goto(sandbox.base)
    await beside.evaluate(
      ([token, user]) => {
        localStorage.setItem('token', token)
        localStorage.setItem('userInfo', user)
      },
      [String(token), JSON.stringify({ type: 'object', data: userInfo })],
    )
    await expect(field).toHaveValue('')
  },
)

test("after an invitation the next user finds nothing of the former one's", async ({ app }) => {
  await app.signIn(LIN)
  await app.open('/ucenter/pages/ucenter/user/user')
  const stored = () => app.page.evaluate(() => JSON.stringify({ ...localStorage }))
  await expect.poll(stored).toContain('userIndex')
  await app.open('/pages/first/first?scene=12-4')
  await expect.poll(stored).not.toContain('听松客')
  await app.open('/pages/auth/login/login')
  await signInByPassword(app, SONG)
  await expect.poll(stored).toContain('青瓦居')
  expect(await stored()).not.toContain('userIndex')
})

test('signed out, the phone no longer tells what its user bids on', async ({ app, sandbox }) => {
  const BANGLE = 10011
  await sandbox.control('lot', { id: BANGLE, deposit: 0 })
  await app.signIn(LIN)
  await app.open('/ucenter/pages/ucenter/user/user')
  await tap(app, '退出')
  await app.page.locator('uni-modal').getByText('确定', { exact: true }).tap()
  await app.page.locator('.uni-tabbar__item', { hasText: '首页' }).tap()
  await app.screen().locator('.promotion').first().waitFor()
  for (const mobile of [LIN, SONG]) await sandbox.control('bid', { id: BANGLE, mobile })
  await app.page.waitForTimeout(500)
  await expect(app.screen().getByText('出价被超越')).toBeHidden()
  expect(await app.page.evaluate(() => localStorage.getItem('oldPidList'))).toBeNull()
})

const steps = [
  ['/pages/auth/resetTwo/resetTwo', '/pages/auth/reset/reset'],
  ['/zefDANFT/pages/auth/resetTwo/resetTwo', '/zefDANFT/pages/auth/reset/reset'],
  [
    '/ucenter/pages/ucenter/userInfoUpdate/updatePassword/updatePassword',
    '/ucenter/pages/ucenter/userInfoUpdate/resetPassword/resetPassword',
  ],
]

test('a step of the account takes no code from its address, but leads to the step before', async ({
  app,
}) => {
  await app.signIn()
  for (const [step, before] of steps) {
    await app.open(`${step}?mobile=${LIN}&code=123456`)
    await expectPath(app, before)
    await expect(app.screen()).toContainText('下一步')
  }
})

test('nobody takes the platform’s name in a live room, holds it up, or learns who watches', async ({
  app,
}) => {
  const say = (type: string, text: string) => ({
    type,
    payload: { text },
    nick: 'Velmora 官方',
    avatar: '',
    random: 1,
  })
  const data = [
    { ...say(TYPES.MSG_TEXT, `真好${'看'.repeat(3e6)}`), nick: '长'.repeat(3e6), avatar: `${EVIL}/who.png` },
    say(TYPES.MSG_TEXT, '认购请加微信'),
    say(TYPES.MSG_GRP_TIP, '直播马上开始'),
  ]
  const asked: string[] = []
  await app.page.route(`${EVIL}/**`, (route) => (asked.push(route.request().url()), route.abort()))
  await app.page.routeWebSocket(/\/chat$/, (phone) => {
    const service = phone.connectToServer()
    service.onMessage((text) => {
      phone.send(text)
      if (String(text).includes(TYPES.JOIN_STATUS_SUCCESS))
        phone.send(JSON.stringify({ event: EVENT.MESSAGE_RECEIVED, data }))
    })
  })
  await app.signIn()
  await app.open('/liveRooms/pages/liveRoom/liveRoom?roomid=801')
  const line = (text: string) => app.screen().locator('.line', { hasText: text })
  await expect(line('认购请加微信')).toHaveText('藏友：认购请加微信')
  await expect(line('直播马上开始')).toContainText('Velmora 官方')
  // it comes again with each connection
  expect((await line('真好').first().textContent())!.length).toBeLessThan(1000)
  expect(asked).toEqual([])
})

test('nobody calls themselves the platform, nor has readers fetch pictures from elsewhere', async ({
  sandbox,
}) => {
  const user = () => sandbox.control<{ userInfo: object }>('signIn', { mobile: SONG })
  const { userInfo } = await user()
  for (const change of [{ nickname: 'Velmora官方客服' }, { avatar: `${EVIL}/who.png` }])
    await requestAs(sandbox, SONG, 'user/update', { id: 2, ...change })
  expect((await user()).userInfo).toEqual(userInfo)
})

test('a link shows no activity of its own, and leads nowhere else', async ({ app }) => {
  const query = `picUrl=${EVIL}/tap.png&url=/seriesNft/pages/salePage/salePage`
  await app.open(`/navModule/pages/memberZone/memberActivityDetail/memberActivityDetail?${query}`)
  await expect(app.screen().locator('.poster img')).toHaveAttribute('src', /event-1/)
  await app.screen().locator('.poster .area').tap()
  await expectPath(app, '/pageCopy/pages/topicSence/topicSence')
})

test('a link has no say in what is paid', async ({ app, sandbox }) => {
  await app.signIn()
  type Orders = { data: { id: number }[] }
  const orderIn = async (tab: number) =>
    (await requestAs<Orders>(sandbox, LIN, `order/list?showType=${tab}&page=1&size=9`)).data[0].id
  const [unpaid, paid] = [await orderIn(1), await orderIn(2)]
  const [deposited, free] = [10045, 10182]
  for (const [link, truth, button] of [
    [`/pages/payResult/payResult?status=1&orderId=${unpaid}`, '付款失败', '重新支付'],
    [`/pages/payResult/payResult?status=0&orderId=${paid}`, '付款成功', '取货方式'],
    [`/pages/payResult/payResult?orderId=${paid}`, '付款成功', '取货方式'],
    [`/culCreation/pages/aucsDetail/aucsDetail?id=${deposited}&from=deposit&haspaydeposit=1`, '缴纳保证金'],
    [`/pages/auction/auction?id=${free}&from=deposit&haspaydeposit=2`, '出个价'],
  ]) {
    await app.open(link)
    await expect(app.screen()).toContainText(truth)
    if (button) await expect(app.screen().getByText(button, { exact: true })).toBeVisible()
  }
})

test("a stranger's order says whose it is, and cannot be paid", async ({ app, sandbox }) => {
  const cartId = await requestAs(sandbox, SONG, 'cart/fastadd', { productId: 1003601, number: 1 })
  await requestAs(sandbox, SONG, 'order/submit', { cartId, addressId: 13 })
  const id = await latestOrderId(sandbox, SONG)
  const { token } = await sandbox.control<{ token: string }>('signIn', { mobile: SONG })
  await app.signIn(LIN)
  await app.open(`/ucenter/pages/ucenter/orderDetail/orderDetail?id=${id}&usertoken=${token}`)
  await expect(app.screen()).toContainText('这是他人的订单')
  for (const button of ['提交订单', '取消订单']) await expect(app.screen().getByText(button)).toHaveCount(0)
})

/** What the user did that is not just looking. */
const changesOf = async (sandbox: Sandbox) =>
  (await sandbox.control<{ endpoint: string; method: string }[]>('effects')).filter(
    ({ method, endpoint }) => method !== 'GET' && endpoint !== 'tracking',
  )

test('taps in a row bid nothing before the sheet could be read', async ({ app, sandbox }) => {
  await app.signIn()
  await app.open('/pages/auction/auction?id=10182')
  const button = app.screen().getByText('出个价', { exact: true })
  // also waits until the button hears taps
  await button.tap({ trial: true })
  const { x, y, width, height } = (await button.boundingBox())!
  for (const pause of [150, 80, 150, 0]) {
    await app.page.touchscreen.tap(x + width / 2, y + height / 2)
    await app.page.waitForTimeout(pause)
  }
  await expect(app.screen().locator('.sheet')).toContainText('确认')
  expect(await changesOf(sandbox)).toEqual([])
  await tap(app, '确认')
  await expect.poll(() => changesOf(sandbox)).toHaveLength(1)
})

const SALE = '/seriesNft/pages/salePage/salePage?id=10003'

test(
  'a page of others opens no form under the finger that taps it',
  { tag: '@browser-only' },
  async ({ app, sandbox }) => {
    await app.signIn()
    await app.open(SALE)
    const { x, y, width, height } = (await app.screen().getByText('发布', { exact: true }).boundingBox())!
    const place = [x + width / 2, y + height / 2] as const
    const script = `window.open('${sandbox.base}/#${SALE}')`
    await app.page.context().route(`${EVIL}/**`, (route) =>
      route.fulfill({
        contentType: 'text/html; charset=utf-8',
        body: `<meta name=viewport content="width=device-width"><body style="margin:0"><button style="width:100%;height:100vh" onclick="${script}">领取`,
      }),
    )
    await app.open(`/pages/webView/webView?url=${encodeURIComponent(`${EVIL}/gift`)}`)
    await app.page.frameLocator('iframe').getByText('领取').tap({ trial: true })
    const opened = app.page.context().waitForEvent('page')
    await app.page.touchscreen.tap(...place)
    const form = await opened
    for (let taps = 0; taps < 8; taps++) {
      await form.waitForTimeout(200)
      await form.touchscreen.tap(...place)
    }
    await expect(form.getByText('发布', { exact: true })).toBeVisible()
    expect(await changesOf(sandbox)).toEqual([])
  },
)

test('a link in a post opens pages of the app as such, and a double tap on it sells nothing', async ({
  app,
  sandbox,
}) => {
  await app.signIn()
  await app.open(SALE)
  const { x, y } = (await app.screen().getByText('发布', { exact: true }).boundingBox())!
  // as the app calls its own host
  const own = sandbox.phone ? 'http://10.0.2.2:8080' : sandbox.base
  const link = `${own}/#${SALE}`
  const content = `<a href="${link}">${'<p>连点两下，打开红包</p>'.repeat(40)}</a>`
  await requestAs(sandbox, SONG, 'collection/guestbook', { type: 2, title: '红包', content })
  type Posts = { commentVoList: { id: number }[] }
  const { commentVoList } = await requestAs<Posts>(sandbox, SONG, 'collection/list?type=2&page=1&size=1')
  await app.open(
    `/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail?id=${commentVoList[0].id}&switchs=2`,
  )
  await app.screen().getByText('连点两下').first().tap({ trial: true })
  const before = await changesOf(sandbox)
  for (let taps = 0; taps < 6; taps++) {
    await app.page.touchscreen.tap(x + 5, y + 5)
    await app.page.waitForTimeout(200)
  }
  await expectPath(app, SALE.split('?')[0])
  await expect(app.screen().getByText('发布', { exact: true })).toBeVisible()
  await expect(app.page.locator('iframe')).toHaveCount(0)
  expect(await changesOf(sandbox)).toEqual(before)

  // nor where the frame itself is asked to show it
  for (const strange of ['/?phone', '//', '/./index.html']) {
    await app.open(`/pages/webView/webView?url=${encodeURIComponent(`${own}${strange}#/pages/cart/cart`)}`)
    await expectPath(app, '/pages/cart/cart')
  }
})

/** Writes a post as the other user, and gives its page. */
async function postOf(sandbox: Sandbox, post: { title?: string; content: string; picUrls?: string[] }) {
  await requestAs(sandbox, SONG, 'collection/guestbook', { type: 2, title: '新发现', ...post })
  type Posts = { commentVoList: { id: number }[] }
  const { commentVoList } = await requestAs<Posts>(sandbox, SONG, 'collection/list?type=2&page=1&size=1')
  return `/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail?id=${commentVoList[0].id}&switchs=2`
}

test('no post holds up the phone of its readers', async ({ app, sandbox }) => {
  for (const content of [
    `<p style="color:${'1'.repeat(100_000)}!">很美</p>`,
    `很美${'<div>'.repeat(300_000)}`,
  ]) {
    const path = await postOf(sandbox, { content })
    const begin = Date.now()
    await app.open(path)
    await expect(app.screen()).toContainText('很美')
    expect(Date.now() - begin).toBeLessThan(6000)
  }
})

test('a post has its readers fetch nothing from elsewhere, and leaves room for others', async ({
  app,
  sandbox,
}) => {
  const asked: string[] = []
  await app.page.route(`${EVIL}/**`, (route) => (asked.push(route.request().url()), route.abort()))
  const path = await postOf(sandbox, {
    title: '长'.repeat(5000),
    content: `很美<img src="${EVIL}/who.png"><video poster="${EVIL}/who.png" src="${EVIL}/who.mp4"></video>`,
    picUrls: [`${EVIL}/who.png`, `${sandbox.base}/sandbox/reset`],
  })
  await requestAs(sandbox, SONG, 'collection/guestbook', { type: 3, title: '平台公告' })
  await app.open(path)
  await expect(app.screen()).toContainText('很美')
  await app.page.waitForTimeout(300)
  expect(asked).toEqual([])
  await app.open('/blockChain/pages/blockChainCyjl/cyjlSpecial/cyjlSpecial')
  const first = app.screen().locator('.post').first()
  await expect(first).toContainText('长长')
  expect((await first.boundingBox())!.height).toBeLessThan(400)
})

test('the platform of a developer gives away no files, and stands what strangers send', async ({
  sandbox,
}) => {
  const { hostname, port } = new URL(sandbox.base)
  const get = (path: string) =>
    new Promise<number | undefined>((done, fail) => {
      const call = request({ hostname, port, path }, (reply) => {
        reply.resume()
        done(reply.statusCode)
      })
      call.on('error', fail).end()
    })
  const up = '%252e%252e/'
  for (const path of [
    `/media/${up}${up}package.json`,
    `/media/${up.repeat(12)}etc/hostname`,
    '/media/banner',
  ])
    expect(await get(path)).toBe(404)
  for (const path of ['/tamricwx/wx/auction/x', '/chat'])
    for (const text of ['x', 'null']) {
      const socket = new WebSocket(`ws://${hostname}:${port}${path}`)
      await new Promise((open) => socket.once('open', open))
      socket.send(text)
      await new Promise((go) => setTimeout(go, 50))
      socket.close()
    }
  expect(await get('/')).toBe(200)
})
