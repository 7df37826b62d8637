import type { Locator } from '@playwright/test'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import { cashier, elsewhere, fill, isOn, tap, toast } from './steps'

/** A call that changes something at the server, and how a user comes to make it. */
interface Change {
  endpoint: string
  who?: string
  /** What stands before the page opens. */
  given?: (sandbox: Sandbox) => Promise<unknown>
  path: string
  /** From the open page to the tap that sends it. */
  enter?: (app: App, sandbox: Sandbox) => Promise<unknown>
  /** The tap. */
  send: (app: App) => Promise<unknown>
  /** On screen only when the server has it. */
  done: (app: App) => Locator
  /** Twice is the same as once. */
  harmless?: boolean
  /** What the page says after a new start, when nothing is left to do there. */
  over?: (app: App) => Locator
}

const ucenter = '/ucenter/pages/ucenter'
const field = (app: App, place: number) =>
  app.screen().locator('uni-input input, uni-textarea textarea').nth(place)
const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const button = (text: string) => (app: App) => tap(app, text)
const words = (text: string | RegExp) => (app: App) => app.page.getByText(text).last()

const changes: Change[] = [
  {
    endpoint: 'user/update',
    path: `${ucenter}/user/user`,
    async enter(app) {
      await tap(app, '昵称')
      await fill(app, '修改昵称', '听松山人')
    },
    send: button('保存'),
    done: (app) => app.screen().getByText('听松山人'),
    harmless: true,
  },
  {
    endpoint: 'address/save',
    path: `${ucenter}/address/address`,
    async enter(app) {
      await tap(app, '新建地址')
      await isOn(app, `${ucenter}/addressAdd/addressAdd`)
      await field(app, 0).fill('宋青瓦')
      await field(app, 1).fill(SONG)
      await tap(app, '所在地区')
      for (const region of ['江苏省', '苏州市', '姑苏区', '确定']) await tap(app, region)
      await field(app, 2).fill('藕花巷 17 号')
    },
    send: button('保存'),
    done: (app) => card(app, '藕花巷 17 号'),
  },
  {
    endpoint: 'points/exchange',
    path: '/pointsRedemption/pages/pointsCheckout/pointsCheckout?goodsid=10231&number=1&productId=1023101',
    async enter(app) {
      await tap(app, '请选择收货地址')
      await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
      await expect(app.screen()).toContainText('龙井路')
    },
    send: button('去兑换'),
    done: words('付款成功'),
  },
  {
    endpoint: 'order/submit',
    who: SONG,
    given: (sandbox) => elsewhere(sandbox, SONG, 'cart/add', { productId: 1003601, number: 1 }),
    path: '/pages/checkout/checkout',
    enter: (app) => expect(app.screen().locator('.submit, .pay').last()).toBeVisible(),
    send: button('结算'),
    done: (app) => cashier(app).getByText('确认支付'),
    over: words(/没有需要结算的商品|已提交的订单/),
  },
  {
    endpoint: 'order/coPurchasing',
    who: SONG,
    path: '/pages/buyTogether/buyTogether/buyTogether?id=10004&pointsPrice=818',
    async enter(app) {
      await expect(app.screen()).toContainText(/您的申购上限为3\d张/)
      await app.screen().locator('.number input').fill('3')
    },
    send: (app) => app.screen().locator('.confirm').tap(),
    done: words(/成功申请合买|您之前申请的3张已提交/),
  },
  {
    endpoint: 'order/cancel',
    path: '/culCreation/pages/allOrder/allOrder?tab=1',
    async enter(app) {
      await card(app, '熊猫手办').getByText('取消订单').tap()
      await tap(app, '价格有点贵')
    },
    send: button('提交'),
    done: words('取消订单成功'),
    over: (app) => app.screen().filter({ hasText: '待付款', hasNotText: '熊猫手办' }),
  },
  {
    endpoint: 'order/confirm',
    path: '/culCreation/pages/allOrder/allOrder?tab=3',
    enter: (app) => card(app, '寒林雪霁图').getByText('确认收货').tap(),
    send: button('提交'),
    done: words('确认收货成功'),
    over: (app) => app.screen().filter({ hasText: '待自提', hasNotText: '寒林雪霁图' }),
  },
  {
    endpoint: 'order/comment',
    path: '/culCreation/pages/allOrder/allOrder?tab=4',
    async enter(app) {
      await card(app, '祭红釉').getByText('立即评价').tap()
      await app.screen().locator('textarea').fill('釉色沉静')
    },
    send: button('发表'),
    done: words('评论成功'),
    over: (app) => app.screen().filter({ hasText: '高山流水', hasNotText: '祭红釉' }),
  },
  {
    endpoint: 'cart/add',
    who: SONG,
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    enter: (app) => tap(app, '加入购物车'),
    send: button('确定'),
    done: words('添加成功'),
  },
  {
    endpoint: 'collection/guestbook',
    path: '/blockChain/pages/blockChainCyjl/cyjlMessage/cyjlMessage',
    async enter(app) {
      await tap(app, '写留言')
      await app.screen().locator('.field input').fill('雪后看画')
    },
    send: (app) => app.screen().locator('.send').tap(),
    done: (app) => app.screen().locator('.text', { hasText: '雪后看画' }),
  },
  {
    endpoint: 'box/sale',
    path: '/zefDANFT/pages/resaleNFT/resaleNFT',
    async enter(app) {
      await tap(app, '我要转售')
      await card(app, 'A-唐三彩').tap()
      await app.screen().locator('.input input').first().fill('77')
    },
    send: (app) => app.screen().locator('.issue').tap(),
    done: (app) => card(app, '￥77').getByText('下架'),
  },
]

/** How often the server has done it; a list can stand under the same name. */
async function effectsOf(sandbox: Sandbox, name: string) {
  const effects = await sandbox.control<{ endpoint: string; method: string }[]>('effects')
  return effects.filter(({ endpoint, method }) => endpoint === name && method === 'POST').length
}

for (const { endpoint, who = LIN, given, path, enter, send, done, harmless, over } of changes) {
  test.describe(endpoint, () => {
    test.beforeEach(async ({ app, sandbox }) => {
      app.expectErrors(/Failed to load resource/)
      await given?.(sandbox)
      await app.signIn(who)
    })
    const url = `**/wx/${endpoint}`
    async function begin(app: App, sandbox: Sandbox) {
      await app.open(path)
      await enter?.(app, sandbox)
    }
    async function isDoneOnce(app: App, sandbox: Sandbox) {
      await expect(done(app)).toBeVisible({ timeout: 20_000 })
      const effects = await effectsOf(sandbox, endpoint)
      expect(harmless ? Math.min(effects, 1) : effects).toBe(1)
    }

    test('a late answer counts', async ({ app, sandbox }) => {
      await begin(app, sandbox)
      let answer = () => {}
      const late = new Promise<void>((resolve) => (answer = resolve))
      await app.page.route(
        url,
        async (route) => {
          // nothing there yet to be found
          await late
          await route.continue()
        },
        { times: 1 },
      )
      await send(app)
      await expect(toast(app)).toContainText('正在继续等待')
      answer()
      await isDoneOnce(app, sandbox)
    })

    test('a refusal is told as one', async ({ app, sandbox }) => {
      await begin(app, sandbox)
      const refusal = { errno: 700, errmsg: '今日次数已满', data: null }
      await app.page.route(url, (route) =>
        route.request().method() === 'POST' ? route.fulfill({ json: refusal }) : route.continue(),
      )
      await send(app)
      await expect(app.page.getByText(/今日次数已满|失败/).last()).toBeVisible()
      await expect(done(app)).toBeHidden()
      expect(await effectsOf(sandbox, endpoint)).toBe(0)
    })

    for (const [name, arrives] of [
      ['answer is lost', true],
      ['call is lost', false],
    ] as const)
      test(`done once, when the ${name}`, async ({ app, sandbox }) => {
        await begin(app, sandbox)
        await app.page.route(
          url,
          async (route) => {
            if (arrives) await route.fetch()
            await route.abort()
          },
          { times: 1 },
        )
        await send(app)
        const isTold = async () =>
          (await done(app).isVisible()) || (await app.page.getByText('网络错误').last().isVisible())
        await expect.poll(isTold, { timeout: 20_000, intervals: [200] }).toBe(true)
        if (!(await done(app).isVisible())) await send(app)
        await isDoneOnce(app, sandbox)
      })

    test('done once, when the app is closed meanwhile', async ({ app, sandbox }) => {
      await begin(app, sandbox)
      const arrived = new Promise<void>((resolve) =>
        app.page.route(url, async (route) => void (await route.fetch(), resolve()), { times: 1 }),
      )
      await send(app)
      await arrived
      if (over) {
        await app.open(path)
        await expect(over(app)).toBeVisible()
        return expect(await effectsOf(sandbox, endpoint)).toBe(1)
      }
      await begin(app, sandbox)
      await send(app)
      await isDoneOnce(app, sandbox)
    })
  })
}
