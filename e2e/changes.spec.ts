import type { Locator, Route } from '@playwright/test'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  advanceToDayOfMonth,
  cashier,
  dialog,
  enterSmsCode,
  expectPath,
  fastForwardUntil,
  fill,
  latestOrderId,
  PASSWORD,
  requestAs,
  signInByPassword,
  tap,
  toast,
} from './steps'

/** Words on screen, or a page. */
type Sight = Pick<Locator, 'isVisible'>

/** A call that changes something at the server, and how a user comes to make it. */
interface Change {
  endpoint: string
  /** POST, unless named. */
  method?: 'GET' | 'POST' | 'PUT'
  /** Where two pages make the same call. */
  from?: string
  /** Nobody: a visitor. */
  who?: string
  /** What stands before the page opens. */
  given?: (sandbox: Sandbox) => Promise<unknown>
  path: string | ((sandbox: Sandbox) => Promise<string>)
  /** From the open page to the button. */
  enter?: (app: App, sandbox: Sandbox) => Promise<unknown>
  /** A tap on it sends the call. */
  button: (app: App) => Locator
  /** On screen only when the server has it. */
  done: (app: App) => Sight
  /** Twice is the same as once: the user can do it again, whatever became of the first call. */
  harmless?: boolean
  /** Each try begins with the first step. */
  afresh?: boolean
  /** Something else of the kind, from another phone of the same user. */
  other?: (sandbox: Sandbox) => Promise<unknown>
  /** What is not to be seen may be there all the same: the user says whether it is sent again. */
  asks?: string
  /** What the page says after a new start, when nothing is left to do there. */
  over?: (app: App) => Sight
}

const ucenter = '/ucenter/pages/ucenter'
const orders = '/culCreation/pages/allOrder/allOrder'
const cards = '/zefDANFT/pages'
const series = '/seriesNft/pages'
const jdpg = '/blockChain/pages/blockChainJdpg'
const museum = '/quillanCollection/pages'
const detail = `${ucenter}/orderDetail/orderDetail`
const hub = `${cards}/resaleNFT/resaleNFT`

const NEW_PHONE = '13700000077'
const NEW_PASSWORD = 'Songfeng-88'
/** A toy of 469 yuan. */
const PANDA = { productId: 1003601, number: 1 }
/** A cup of another brand. */
const CUP = { productId: 1003701, number: 1 }
/** A copy of 寒香独步 that the first user has. */
const PLUM = 10003

const field = (app: App, place: number) =>
  app.screen().locator('uni-input input, uni-textarea textarea').nth(place)
const labelled = (app: App, label: string) =>
  app.screen().locator('.field', { hasText: label }).locator('input')
const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const button = (text: string) => (app: App) => app.screen().getByText(text, { exact: true }).last()
const at = (selector: string) => (app: App) => app.screen().locator(selector).first()
const words = (text: string | RegExp) => (app: App) => app.page.getByText(text).last()
const on =
  (path: string, text = '') =>
  (app: App): Sight => ({
    isVisible: async () =>
      app.page.url().includes(`#${path}`) && (await app.screen().filter({ hasText: text }).isVisible()),
  })
/** The page still has this, and no longer that. */
const without = (text: string, gone: string) => (app: App) =>
  app.screen().filter({ hasText: text, hasNotText: gone })
const yes = (app: App) => dialog(app).getByText('确定', { exact: true })
const toPay = (app: App) => cashier(app).getByText('确认支付')

async function rest(app: App, finger: Locator) {
  await finger.dispatchEvent('touchstart', { touches: [] })
  await app.page.waitForTimeout(400)
  await finger.dispatchEvent('touchend', { touches: [] })
  await finger.dispatchEvent('click')
}

/** An order of a toy that waits for its money. */
async function orderOf(sandbox: Sandbox, mobile = LIN, goods = PANDA, addressId = 11) {
  const cartId = await requestAs(sandbox, mobile, 'cart/fastadd', goods)
  const order = { cartId, addressId }
  return (await requestAs<{ orderId: number }>(sandbox, mobile, 'order/submit', order)).orderId
}

async function received(sandbox: Sandbox) {
  type Row = { id: number; goodsList: { goodsName: string }[] }
  const { data } = await requestAs<{ data: Row[] }>(sandbox, LIN, 'order/list?showType=4&page=1&size=99')
  return data.find(({ goodsList }) => goodsList[0].goodsName.includes('高山流水'))!.id
}

/** The auction of a card by its starting price. */
async function cardAuction(sandbox: Sandbox, price: number) {
  type Row = { tamricCardAuction: { id: number; startPrice: number } }
  const rows = await requestAs<Row[]>(sandbox, SONG, 'cardAuction/findAll?page=1&size=99')
  return rows.find(({ tamricCardAuction }) => tamricCardAuction.startPrice === price)!.tamricCardAuction.id
}

/** What has been put on sale before stands in the page below, too. */
async function chooseToSell(app: App, name: string) {
  await tap(app, '我要转售')
  await expectPath(app, `${cards}/resaleWish/resaleWish`)
  await card(app, name).tap()
}

async function openAuctions(app: App) {
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
}

const account: Change[] = [
  {
    endpoint: 'auth/login_by_mobile',
    who: '',
    path: '/pages/auth/codeLogin/codeLogin',
    // a code counts once
    afresh: true,
    async enter(app, sandbox) {
      await fill(app, '请输入手机号', LIN)
      await enterSmsCode(app, sandbox)
    },
    button: button('确定'),
    done: on('/pages/first/first'),
    harmless: true,
  },
  {
    endpoint: 'auth/vlmr_register',
    who: '',
    path: '/pages/auth/register/register',
    async enter(app, sandbox) {
      await fill(app, '手机号', NEW_PHONE)
      await fill(app, '密码', PASSWORD)
      await enterSmsCode(app, sandbox, NEW_PHONE, { placeholder: '验证码' })
    },
    button: button('注册'),
    done: on('/pages/auth/login/login'),
  },
  {
    endpoint: 'auth/retrievePwd/vlmr',
    who: '',
    path: '/pages/auth/reset/reset',
    async enter(app, sandbox) {
      await fill(app, '请输入手机号', LIN)
      await enterSmsCode(app, sandbox, LIN, { placeholder: '验证码' })
      await tap(app, '下一步')
      await expectPath(app, '/pages/auth/resetTwo/resetTwo')
      for (const name of ['请输入新密码', '请再次输入新密码']) await fill(app, name, NEW_PASSWORD)
    },
    button: button('确定'),
    done: words('登录密码重置成功'),
    harmless: true,
  },
  {
    endpoint: 'auth/reset',
    path: `${ucenter}/userInfoUpdate/resetPassword/resetPassword`,
    async enter(app, sandbox) {
      await enterSmsCode(app, sandbox)
      await tap(app, '下一步')
      await expectPath(app, `${ucenter}/userInfoUpdate/updatePassword/updatePassword`)
      for (const name of ['限8~16个字符', '请再次输入新密码']) await fill(app, name, NEW_PASSWORD)
    },
    button: button('确定'),
    done: words('登录密码修改成功'),
    harmless: true,
  },
  {
    endpoint: 'auth/bindPhone',
    path: `${ucenter}/userInfoUpdate/updatePhone/updatePhone`,
    async enter(app, sandbox) {
      await fill(app, '请输入新的手机号', NEW_PHONE)
      await enterSmsCode(app, sandbox, NEW_PHONE)
    },
    button: button('确定'),
    done: words('137****0077'),
    // with another code it says the same again
    harmless: true,
  },
  {
    endpoint: 'auth/regCaptcha',
    path: `${ucenter}/userInfoUpdate/updatePhone/updatePhone`,
    enter: (app) => fill(app, '请输入新的手机号', NEW_PHONE),
    button: button('获取验证码'),
    done: words('验证码已发送'),
    harmless: true,
  },
  {
    endpoint: 'auth/logout',
    path: `${ucenter}/user/user`,
    enter: (app) => tap(app, '退出'),
    button: yes,
    done: on('/pages/center/center'),
    harmless: true,
  },
  {
    endpoint: 'user/update',
    path: `${ucenter}/user/user`,
    async enter(app) {
      await tap(app, '昵称')
      await fill(app, '修改昵称', '听松山人')
    },
    button: button('保存'),
    done: (app) => app.screen().getByText('听松山人'),
    harmless: true,
  },
  {
    endpoint: 'user/user/setContactMode',
    path: `${ucenter}/accountContactInfo/accountContactInfo`,
    async enter(app, sandbox) {
      await expect(field(app, 3)).not.toHaveValue('')
      await enterSmsCode(app, sandbox)
      await field(app, 3).fill('藕花巷 17 号')
    },
    button: button('提交'),
    done: (app) => dialog(app).getByText('成功'),
    harmless: true,
  },
  {
    endpoint: 'user/addBankCard',
    path: `${ucenter}/accountBindCard/accountBindCard`,
    enter: (app) => expect(field(app, 0)).toHaveValue('招商银行'),
    button: button('确定'),
    done: (app) => dialog(app).getByText('成功'),
    harmless: true,
  },
  {
    endpoint: 'user/wxIdCardValidate',
    path: '/verifyId/pages/verifyId/verifyId',
    async enter(app) {
      await fill(app, '请输入真实姓名', '林听松')
      await fill(app, '请输入证件号', '990101198806120014')
    },
    button: button('确定'),
    done: words('实名认证 成功'),
    harmless: true,
  },
  {
    endpoint: 'user/getReward',
    method: 'GET',
    given: (sandbox) => advanceToDayOfMonth(sandbox, 25),
    path: '/vip/pages/vipLevel/vipLevel',
    async enter(app) {
      await tap(app, '提现')
      await expect(app.screen().locator('.amount input')).not.toHaveValue('')
    },
    button: at('.confirm'),
    done: on('/vip/pages/applyWitharw/applyWitharw'),
    over: words('余额提现（提现中）'),
  },
  {
    endpoint: 'user/getBalance',
    method: 'GET',
    path: `${cards}/remainder/remainder`,
    async enter(app) {
      await tap(app, '提现')
      await expect(app.screen().locator('.amount input')).not.toHaveValue('')
    },
    button: at('.confirm'),
    done: on(`${cards}/remainSuccess/remainSuccess`),
    over: words('余额提现（提现中）'),
  },
  {
    endpoint: 'address/save',
    path: `${ucenter}/address/address`,
    async enter(app) {
      await tap(app, '新建地址')
      await expectPath(app, `${ucenter}/addressAdd/addressAdd`)
      await field(app, 0).fill('宋青瓦')
      await field(app, 1).fill(SONG)
      await tap(app, '所在地区')
      for (const region of ['江苏省', '苏州市', '姑苏区', '确定']) await tap(app, region)
      await field(app, 2).fill('藕花巷 18 号')
    },
    button: button('保存'),
    done: (app) => card(app, '藕花巷 18 号'),
    other: (sandbox) =>
      requestAs(sandbox, LIN, 'address/save', {
        ...{ name: '宋青瓦', mobile: SONG, areaId: 320508, address: '平江路 3 号', isDefault: false },
      }),
  },
  {
    endpoint: 'address/delete',
    path: `${ucenter}/address/address`,
    enter: (app) => card(app, '龙井路').getByText('删除').tap(),
    button: yes,
    done: without('松涛路', '龙井路'),
    over: without('松涛路', '龙井路'),
  },
  {
    // nobody can ask the platform for its letters
    endpoint: 'feedback/submit',
    path: `${ucenter}/feedback/feedback`,
    async enter(app) {
      await app.screen().locator('textarea').fill('希望能按年代筛选瓷器')
      await labelled(app, '手机号码').fill(LIN)
      await app.screen().locator('.kind').tap()
      await tap(app, '功能异常')
      await expect(app.screen().locator('.kind')).not.toContainText('请选择')
    },
    button: button('提交'),
    done: words('感谢您的反馈'),
    harmless: true,
  },
]

const goods: Change[] = [
  {
    endpoint: 'collect/addordelete',
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    button: button('收藏'),
    done: button('已收藏'),
    // the call only toggles, and is made until the answer is the one that was wanted
    harmless: true,
  },
  {
    endpoint: 'collect/addordelete',
    from: 'the collection',
    path: `${ucenter}/collect/collect`,
    enter: (app) => rest(app, app.screen().locator('.card').first()),
    button: yes,
    done: words('取消成功'),
    harmless: true,
  },
  {
    endpoint: 'footprint/delete',
    given: (sandbox) => requestAs(sandbox, LIN, 'goods/detail?id=10036'),
    path: `${ucenter}/footprint/footprint`,
    enter: (app) => rest(app, card(app, '熊猫手办')),
    button: yes,
    done: without('厚德载物', '熊猫手办'),
    over: without('厚德载物', '熊猫手办'),
  },
  {
    endpoint: 'search/clearhistory',
    given: (sandbox) => requestAs(sandbox, LIN, 'goods/list?keyword=梅瓶&page=1&size=1'),
    path: '/pages/search/search?tradingType=0',
    enter: (app) => expect(app.screen()).toContainText('历史记录'),
    button: at('.heading .sign'),
    done: without('热门搜索', '历史记录'),
    harmless: true,
  },
  {
    endpoint: 'author/subscribe',
    who: SONG,
    path: '/culCreation/pages/artistDetail/artistDetail?id=12',
    button: button('关注'),
    done: button('已关注'),
    over: button('已关注'),
  },
  {
    endpoint: 'take/collect',
    method: 'GET',
    path: '/pageCopy/pages/topicSence/topicSence?id=301&status=1',
    button: button('关注'),
    done: button('已关注'),
    over: button('已关注'),
  },
  {
    endpoint: 'cart/add',
    who: SONG,
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    enter: (app) => tap(app, '加入购物车'),
    button: button('确定'),
    done: words('添加成功'),
    other: (sandbox) => requestAs(sandbox, SONG, 'cart/add', CUP),
  },
  {
    endpoint: 'cart/fastadd',
    who: SONG,
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    enter: (app) => tap(app, '立即购买'),
    button: button('确定'),
    done: on('/pages/checkout/checkout'),
    harmless: true,
  },
  {
    endpoint: 'cart/update',
    who: SONG,
    given: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA),
    path: '/pages/cart/cart',
    enter: (app) => app.screen().locator('.swipe').getByText('X1').tap(),
    button: (app) => app.screen().getByRole('button', { name: '+' }),
    done: (app) => app.screen().locator('.bar .amount', { hasText: '￥938' }),
    harmless: true,
  },
  {
    endpoint: 'cart/checked',
    who: SONG,
    given: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA),
    path: '/pages/cart/cart',
    enter: (app) => expect(app.screen().locator('.swipe')).toBeVisible(),
    button: (app) => app.screen().locator('.swipe').getByRole('checkbox'),
    done: (app) => app.screen().locator('.bar .amount', { hasText: /^￥0$/ }),
    harmless: true,
  },
  {
    endpoint: 'cart/delete',
    who: SONG,
    given: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA),
    path: '/pages/cart/cart',
    button: (app) => app.screen().locator('.swipe').getByText('删除'),
    done: words('购物车暂无商品'),
    over: words('购物车暂无商品'),
  },
  {
    endpoint: 'coupon/receiveAll',
    given: (sandbox) => sandbox.control('offerCoupons'),
    path: '/lib/coupon-window/index',
    button: button('立即领取'),
    done: words(/领取成功|优惠券已领完/),
  },
  {
    // an order of coupons that nobody knows of holds nothing and can't be paid: another one does no harm
    endpoint: 'coupon/buy',
    method: 'GET',
    path: `${ucenter}/couponList/couponList?status=2`,
    enter: (app) => card(app, '文创八五折券').getByText('立即购买').tap(),
    button: button('立即支付'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'order/prepay',
    path: `${ucenter}/couponList/couponList?status=2`,
    enter: (app) => card(app, '文创八五折券').getByText('立即购买').tap(),
    button: button('立即支付'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'points/exchange',
    path: '/pointsRedemption/pages/pointsCheckout/pointsCheckout?goodsid=10231&number=1&productId=1023101',
    async enter(app) {
      await tap(app, '请选择收货地址')
      await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
      await expect(app.screen()).toContainText('龙井路')
    },
    button: button('去兑换'),
    done: words('付款成功'),
    other: (sandbox) =>
      requestAs(sandbox, LIN, 'points/exchange', {
        ...{ goodsId: 10231, productId: 1023101, number: 2, points: 1790, money: 0, addressId: 11 },
      }),
  },
  {
    endpoint: 'order/coPurchasing',
    who: SONG,
    path: '/pages/buyTogether/buyTogether/buyTogether?id=10004&pointsPrice=818',
    async enter(app) {
      await expect(app.screen()).toContainText(/您的申购上限为3\d张/)
      await app.screen().locator('.number input').fill('3')
    },
    button: at('.confirm'),
    done: words(/成功申请合买|您之前申请的3张已提交/),
  },
]

const bought: Change[] = [
  {
    endpoint: 'order/submit',
    who: SONG,
    given: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA),
    path: '/pages/checkout/checkout',
    enter: (app) => expect(app.screen().locator('.submit, .pay').last()).toBeVisible(),
    button: button('结算'),
    done: toPay,
    over: words(/没有需要结算的商品|已提交的订单/),
    other: (sandbox) => orderOf(sandbox, SONG, CUP, 14),
  },
  {
    // only the answer has the number that all parts are paid by: without it each is paid in the list
    endpoint: 'order/submit',
    from: 'several sellers',
    who: SONG,
    async given(sandbox) {
      for (const goods of [PANDA, CUP]) await requestAs(sandbox, SONG, 'cart/add', goods)
    },
    path: '/pages/checkout/checkout',
    enter: (app) => expect(app.screen().locator('.submit, .pay').last()).toBeVisible(),
    button: button('结算'),
    done: (app) => ({
      isVisible: async () =>
        (await cashier(app).getByText('￥511.20').isVisible()) ||
        app
          .screen()
          .filter({ hasText: /待付款.*(熊猫.*钧釉|钧釉.*熊猫)/s })
          .isVisible(),
    }),
    over: words(/没有需要结算的商品|已提交的订单/),
  },
  {
    endpoint: 'order/updateOrderAddress/:orderId/:addressId',
    path: async (sandbox) => `${detail}?id=${await orderOf(sandbox)}`,
    async enter(app) {
      await app.screen().getByText('林听松').tap()
      await expectPath(app, `${ucenter}/address/address`)
    },
    button: (app) => card(app, '龙井路'),
    done: on(detail, '龙井路'),
    harmless: true,
  },
  {
    endpoint: 'order/cancel',
    path: `${orders}?tab=1`,
    async enter(app) {
      await card(app, '熊猫手办').getByText('取消订单').tap()
      await tap(app, '价格有点贵')
    },
    button: button('提交'),
    done: words('取消订单成功'),
    over: without('待付款', '熊猫手办'),
  },
  {
    endpoint: 'order/confirm',
    path: `${orders}?tab=3`,
    enter: (app) => card(app, '寒林雪霁图').getByText('确认收货').tap(),
    button: button('提交'),
    done: words('确认收货成功'),
    over: without('待自提', '寒林雪霁图'),
  },
  {
    endpoint: 'order/comment',
    path: `${orders}?tab=4`,
    async enter(app) {
      await card(app, '祭红釉').getByText('立即评价').tap()
      await app.screen().locator('textarea').fill('釉色沉静')
    },
    button: button('发表'),
    done: without('高山流水', '祭红釉'),
    over: without('高山流水', '祭红釉'),
  },
  {
    endpoint: 'order/takeMethod',
    path: `${orders}?tab=2`,
    async enter(app) {
      await card(app, '祭红釉碗').getByText('取货方式').tap()
      await tap(app, '平台托管')
    },
    button: button('确定'),
    done: words('将在平台托管'),
    harmless: true,
  },
  {
    endpoint: 'order/coupon',
    async path(sandbox) {
      const last = await latestOrderId(sandbox, LIN)
      await requestAs(sandbox, LIN, 'auction/handsUp/10182/40020', {})
      await sandbox.control('lot', { id: 10182, endsIn: 0 })
      await expect.poll(() => latestOrderId(sandbox, LIN)).not.toBe(last)
      return `${detail}?id=${await latestOrderId(sandbox, LIN)}`
    },
    async enter(app) {
      await app.screen().getByText('优惠券').first().tap()
      await expectPath(app, `${ucenter}/couponSelect/couponSelect`)
    },
    button: (app) => card(app, '立即使用'),
    done: on(detail, '-￥'),
    harmless: true,
  },
  {
    endpoint: 'order/refund',
    path: `${orders}?tab=2`,
    async enter(app) {
      await card(app, '祭红釉碗').getByText('申请售后').tap()
      await tap(app, '选择退款原因')
      await tap(app, '未按承诺时间发货')
      const paid = await app.screen().locator('.total').textContent()
      await labelled(app, '退款金额').fill(paid!.replace(/[￥,]/g, ''))
    },
    button: button('提交申请'),
    done: on(`${ucenter}/successful/successful`),
    over: (app) => card(app, '祭红釉碗').getByText('售后中'),
  },
  {
    endpoint: 'order/writeRefundShip',
    async path(sandbox) {
      const orderId = await received(sandbox)
      const fields = { orderId, refundType: 1, refundReason: '材质问题', refundMoney: 10 }
      await requestAs(sandbox, LIN, 'order/refund', { ...fields, refundDetail: '纸色不同', picUrls: [] })
      await sandbox.control('answerRefund', { orderId, status: 101 })
      const { id } = await requestAs<{ id: number }>(sandbox, LIN, `order/refundDetail/${orderId}`)
      return `${ucenter}/returnLogistics/returnLogistics?id=${id}`
    },
    async enter(app) {
      await labelled(app, '联系电话').fill(LIN)
      await app.screen().locator('textarea').fill('原箱寄回')
    },
    button: button('确认提交'),
    done: on(`${ucenter}/successful/successful`),
    over: words('商家无需您填写退货信息'),
  },
]

const digital: Change[] = [
  {
    endpoint: 'order/submitDigitalTrading',
    path: `${cards}/zefDA-NFT/zefDA-NFT`,
    async enter(app) {
      await tap(app, '数字藏品')
      await card(app, '清风劲节').getByText('购买').tap()
      await fill(app, '最多20个字符', '听松客')
      await fill(app, '查看签名时使用', 'a#1%')
      await tap(app, '立即购买')
      await expectPath(app, `${cards}/digitOrder/digitOrder`)
    },
    button: button('立即支付'),
    // whoever comes back is asked what becomes of the first order
    done: (app) => ({
      isVisible: async () =>
        (await toPay(app).isVisible()) || dialog(app).getByText('继续付款', { exact: true }).isVisible(),
    }),
  },
  {
    // as with coupons, an order that nobody knows of holds nothing
    endpoint: 'order/blindBoxOrderSubmit',
    path: `${cards}/cardList/cardList`,
    enter: (app) => app.screen().locator('.card .button').first().tap(),
    button: button('购买'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'order/pointsCardSubmit',
    async given(sandbox) {
      const id = await cardAuction(sandbox, 60)
      await sandbox.control('cardBid', { id, mobile: LIN })
      await sandbox.control('cardAuction', { id, endsIn: 0 })
    },
    path: `${cards}/selfPartakeResale/selfPartakeResale`,
    enter: (app) => card(app, '￥60').getByText('立即支付').tap(),
    button: at('.sheet .pay'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'box/open/:goodsId/:count',
    method: 'GET',
    path: `${cards}/myCard/myCard`,
    enter: (app) => expect(app.screen()).toContainText('一键翻转（3）'),
    button: at('.stack'),
    done: (app) => app.screen().locator('.show .count'),
    over: words('一键翻转（2）'),
  },
  {
    endpoint: 'box/exchange/:tierId/:code',
    method: 'GET',
    path: `${cards}/PrizeVerification/PrizeVerification?id=61`,
    enter: (app, sandbox) => enterSmsCode(app, sandbox, LIN, { isSent: true }),
    button: button('确 定'),
    done: on(`${cards}/PrizeSuccess/PrizeSuccess`),
  },
  {
    endpoint: 'box/sale',
    path: hub,
    async enter(app) {
      await chooseToSell(app, 'A-唐三彩')
      await app.screen().locator('.input input').first().fill('77')
    },
    button: at('.issue'),
    done: (app) => card(app, '￥77').getByText('下架'),
  },
  {
    endpoint: 'box/overSale',
    path: hub,
    enter: (app) => card(app, '￥58').getByText('下架').tap(),
    button: button('确定下架'),
    done: without('正在转售', '￥58'),
    over: without('正在转售', '￥58'),
  },
  {
    endpoint: 'box/buy',
    path: `${cards}/collectorResale/collectorResale`,
    enter: (app) => card(app, '￥36').getByText('立即购买').tap(),
    button: button('购买'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'cardAuction/create',
    path: hub,
    async enter(app) {
      await chooseToSell(app, 'A-唐三彩')
      await tap(app, '拍卖')
      await app.screen().locator('.input input').first().fill('400')
    },
    button: at('.issue'),
    done: (app) => card(app, '￥400').getByText('下架'),
  },
  {
    endpoint: 'cardAuction/overSale',
    given: (sandbox) =>
      requestAs(sandbox, LIN, 'cardAuction/create', {
        ...{ goodsId: 23859, goodsType: 'a', startPrice: 400, increaseRate: 10, deposit: 20, timeType: 1 },
      }),
    path: hub,
    enter: (app) => card(app, '￥400').getByText('下架').tap(),
    button: button('确定下架'),
    done: without('正在转售', '￥400'),
    over: without('正在转售', '￥400'),
  },
  {
    endpoint: 'cardAuction/prepayDeposit/:id',
    path: `${cards}/collectorResale/collectorResale`,
    async enter(app) {
      await openAuctions(app)
      await card(app, '￥60').getByText('立即出价').tap()
    },
    button: button('支付保证金'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'cardAuction/handsUp/:id/:price',
    path: `${cards}/selfPartakeResale/selfPartakeResale?type=1`,
    async enter(app) {
      await app.screen().getByText('立即出价', { exact: true }).first().tap()
      await expect(app.screen().locator('.sheet .latest')).toBeVisible()
      await app.page.waitForTimeout(600)
    },
    button: at('.sheet .confirm'),
    done: words(/出价成功|您已是出价最高者/),
  },
  {
    endpoint: 'series/buy/system/:id/:number',
    path: `${series}/seriesOrderDetail/seriesOrderDetail?id=701`,
    enter: (app) => app.screen().locator('.buy').tap(),
    button: at('.sheet .confirm'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'series/buy/works',
    method: 'GET',
    path: `${series}/seriesWork/seriesWork?id=70201&type=1`,
    enter: (app) => app.screen().locator('.buy').tap(),
    button: at('.sheet .confirm'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'series/buy/personal/:id',
    path: `${cards}/nftLeak/nftLeak`,
    async enter(app) {
      await card(app, '粉色芍药').getByText('购买').tap()
      await expectPath(app, `${cards}/leakDetail/leakDetail`)
      await app.screen().locator('.buy').first().tap()
    },
    button: button('支付'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'series/give/:user/:copy',
    path: `${series}/transWorks/transWorks?id=${PLUM}`,
    async enter(app) {
      await app.screen().locator('.input input').fill(SONG)
      await tap(app, '查找用户')
      await expect(app.screen()).toContainText('青瓦居')
      await tap(app, '确定')
    },
    button: button('支付转移费'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'series/give/cancel/:copy',
    given: (sandbox) => requestAs(sandbox, LIN, `series/give/2/${PLUM}`, {}),
    path: `${series}/seriesWork/seriesWork?id=${PLUM}`,
    button: button('取消转赠'),
    done: words('取消成功'),
    harmless: true,
  },
  {
    endpoint: 'series/works/sell/:copy/:price',
    path: `${series}/salePage/salePage?id=${PLUM}`,
    enter: (app) => app.screen().locator('.input input').fill('33'),
    button: button('发布'),
    done: (app) => app.screen().locator('.line', { hasText: '寒香独步' }),
  },
  {
    endpoint: 'series/works/sell/update',
    method: 'PUT',
    path: `${series}/saleWorks/saleWorks`,
    enter: (app) => app.screen().locator('.line').getByText('下架').first().tap(),
    button: button('确定下架'),
    done: words('暂无出售信息'),
    over: words('暂无出售信息'),
  },
  {
    endpoint: 'vr/room/buyRoom',
    method: 'GET',
    who: SONG,
    path: `${museum}/index/index?customize=true`,
    button: (app) => app.screen().locator('.room', { hasText: '青岚厅' }).getByText('购买'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'vr/room/updateMyRoomName',
    path: `${museum}/index/index?guanshang=true`,
    afresh: true,
    enter: (app) => app.screen().locator('.room input').fill('听泉书屋'),
    // whoever taps elsewhere is done
    button: button('我的收藏'),
    done: words('修改成功'),
    harmless: true,
  },
  {
    endpoint: 'vr/name/img/save',
    path: `${museum}/editTitle/editTitle?roomId=5`,
    async enter(app) {
      await app.screen().locator('input').fill('听松书屋')
      await app.screen().locator('.save').tap()
    },
    button: button('保存'),
    done: words('保存成功'),
    harmless: true,
  },
]

const others: Change[] = [
  {
    endpoint: 'auction/prepayDeposit',
    given: (sandbox) => sandbox.control('lot', { id: 10045, endsIn: 3_600_000 }),
    path: '/culCreation/pages/aucsDetail/aucsDetail?id=10045',
    enter: (app) => app.screen().locator('.main .button').tap(),
    button: at('.sheet .pay'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'authenticate/update',
    path: `${jdpg}/appraisalSubmit/appraisalSubmit?id=902&code=2126`,
    async enter(app, sandbox) {
      await expect(app.screen().locator('textarea')).toHaveValue(/黄玉手镯/)
      await enterSmsCode(app, sandbox)
      await app.screen().locator('.consent .mark').tap()
    },
    button: button('申请鉴定'),
    done: words('修改成功'),
  },
  {
    endpoint: 'authenticate/cancel',
    path: `${jdpg}/appraisalList/appraisalList`,
    async enter(app) {
      await card(app, '待预约鉴定时间').getByText('取消鉴定').tap()
      await tap(app, '近期没时间')
    },
    button: button('提交'),
    done: words('取消申请已提交'),
    over: without('修改鉴定申请', '待预约鉴定时间'),
  },
  {
    endpoint: 'authenticate/prepay',
    method: 'GET',
    given: (sandbox) => sandbox.control('appraise', { id: 901, status: 201, money: 5200 }),
    path: `${jdpg}/paymentOfAppraisalFee/paymentOfAppraisalFee?id=901`,
    button: button('立即支付'),
    done: toPay,
    harmless: true,
  },
  {
    endpoint: 'collection/guestbook',
    path: '/blockChain/pages/blockChainCyjl/cyjlMessage/cyjlMessage',
    async enter(app) {
      await tap(app, '写留言')
      await app.screen().locator('.field input').fill('雪后看画')
    },
    button: at('.send'),
    done: (app) => app.screen().locator('.text', { hasText: '雪后看画' }),
    asks: '再次提交',
  },
  {
    endpoint: 'collection/comment',
    path: '/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail?id=501&switchs=2',
    async enter(app) {
      await app.screen().locator('.comment .answer').first().tap()
      await app.screen().locator('.field input').fill('底足很干净')
    },
    button: at('.send'),
    done: (app) => app.screen().locator('.text', { hasText: '底足很干净' }),
    asks: '再次提交',
  },
  {
    endpoint: 'public/apply',
    path: '/blockChain/pages/blockChainGy/activityDetail/activityDetail?id=402',
    button: (app) => app.screen().getByText('立即报名'),
    done: words('已报名（已有74人报名）'),
    over: words('已报名（已有74人报名）'),
  },
]

/**
 * What else changes something, and is not walked here:
 * - auction/handsUp: bids have all these fates in auction.spec.ts, with a second phone that bids against them
 * - authenticate/add: the same code as a correction, with photographs in appraisal.spec.ts
 * - storage/upload: a picture that no form has named yet; each strip of pictures offers to try it again
 * - auth/login_by_weixin, auth/get_wx_mobile, live/follow: WeChat's own answer comes first, anew for each tap
 * - auth/login/vlmr: signs in, and can be done again at will; accounts.spec.ts
 * - live/addPeople, live/addCount, take/takeShare, take/censusOutRate, tracking: counters that nobody waits for
 */

/** How often the server has done it; a list can stand under the same name. */
async function effectsOf(sandbox: Sandbox, { endpoint, method = 'POST' }: Change) {
  const effects = await sandbox.control<{ endpoint: string; method: string }[]>('effects')
  return effects.filter((one) => one.endpoint === endpoint && one.method === method).length
}

/** Done for whoever asks. */
const forAll = ['auth/logout', 'auth/regCaptcha', 'auth/reset', 'search/clearhistory']

const REFUSAL = { errno: 700, errmsg: '今日次数已满', data: null }

for (const change of [...account, ...goods, ...bought, ...digital, ...others]) {
  const {
    endpoint,
    method = 'POST',
    from,
    who = LIN,
    given,
    enter,
    button,
    done,
    harmless,
    over,
    other,
  } = change
  test.describe(from ? `${endpoint} from ${from}` : endpoint, () => {
    let path = ''
    let before = 0

    async function begin(app: App, sandbox: Sandbox) {
      await app.open(path)
      await enter?.(app, sandbox)
    }
    test.beforeEach(async ({ app, sandbox }) => {
      app.allowErrors(/Failed to load resource/)
      await given?.(sandbox)
      path = typeof change.path === 'string' ? change.path : await change.path(sandbox)
      await app.page.clock.install()
      if (who) await app.signIn(who)
      await begin(app, sandbox)
      await expect(button(app)).toBeVisible()
      before = await effectsOf(sandbox, change)
    })

    /** What becomes of the next call; the ones after it get through. */
    async function meet(app: App, fate: (route: Route) => Promise<unknown>) {
      const address = new RegExp(`/tamricwx/(wx/)?${endpoint.replace(/:\w+/g, '[^/?]+')}(\\?|$)`)
      let isMet = false
      await app.page.route(address, (route) => {
        if (isMet || route.request().method() !== method) return route.fallback()
        isMet = true
        return fate(route)
      })
    }
    /** How it ended is on screen, or that nobody knows. */
    const isSeen = async (app: App) =>
      (await done(app).isVisible()) || words(/网络错误|网络异常|失败/)(app).isVisible()

    /** The user has read what was said, and tries again from wherever the page stands. */
    async function again(app: App, sandbox: Sandbox) {
      const isOver = async () => !harmless && (await done(app).isVisible())
      if (await isOver()) return
      await app.page.clock.fastForward(6000)
      // the page may leave with the dialog that says so
      const isDone = await done(app).isVisible()
      if (await dialog(app).isVisible()) await yes(app).tap()
      if (await isOver()) return
      if (isDone || (await done(app).isVisible())) await begin(app, sandbox)
      else if (change.afresh || !(await button(app).isVisible())) {
        const isThere = app.page.url().includes(path)
        await (isThere ? enter?.(app, sandbox) : begin(app, sandbox))
      }
      await button(app).tap()
    }
    const lose = async (route: Route) => void (await route.fetch(), await route.abort())
    const effects = async (sandbox: Sandbox) => (await effectsOf(sandbox, change)) - before

    test('refused, lost, then answered late', async ({ app, sandbox }) => {
      await meet(app, (route) => route.fulfill({ json: REFUSAL }))
      await button(app).tap()
      await expect(app.page.getByText(/今日次数已满|失败/).last()).toBeVisible()
      expect(await done(app).isVisible()).toBe(false)
      expect(await effects(sandbox)).toBe(0)

      await meet(app, harmless ? lose : (route) => route.abort())
      await again(app, sandbox)
      await fastForwardUntil(app, () => isSeen(app))
      if (!harmless) expect([await done(app).isVisible(), await effects(sandbox)]).toEqual([false, 0])

      let answer = () => {}
      const late = new Promise<void>((resolve) => (answer = resolve))
      // nothing is there yet to be found
      await meet(app, (route) => late.then(() => route.continue()))
      await again(app, sandbox)
      const isWaiting = () => toast(app).getByText('正在继续等待').isVisible()
      if (change.asks) {
        const yes = dialog(app).getByText(change.asks, { exact: true })
        await fastForwardUntil(app, () => yes.isVisible())
        await yes.tap()
      } else await fastForwardUntil(app, isWaiting)
      answer()
      await fastForwardUntil(app, () => done(app).isVisible())
      if (!harmless) expect(await effects(sandbox)).toBe(1)
    })

    if (who && !forAll.includes(endpoint))
      test('after the session has ended: the user signs in, stands where he was, and goes on', async ({
        app,
        sandbox,
      }) => {
        const texts = () =>
          app
            .screen()
            .locator('input, textarea')
            .evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value).filter(Boolean))
        const typed = await texts()
        await sandbox.control('expire', { mobile: who })
        await button(app).tap()
        await fastForwardUntil(app, async () => /\/auth\/login\/login/.test(app.page.url()))
        await expect(dialog(app)).toBeHidden()
        // the digital section asks first by what
        if (/zefDANFT/.test(app.page.url())) await tap(app, '手机号登录')
        await signInByPassword(app, who)
        await fastForwardUntil(app, async () => !/\/auth\//.test(app.page.url()))
        expect(await texts()).toEqual(typed)
        if (change.afresh || !(await button(app).isVisible())) await enter?.(app, sandbox)
        await button(app).tap()
        await fastForwardUntil(app, () => done(app).isVisible())
      })

    // what is harmless has just been done a second time
    if (harmless) return
    test('done once, when the answer is lost', async ({ app, sandbox }) => {
      await meet(app, lose)
      await button(app).tap()
      await fastForwardUntil(app, () => isSeen(app))
      await again(app, sandbox)
      await fastForwardUntil(app, () => done(app).isVisible())
      expect(await effects(sandbox)).toBe(1)
    })

    test('done once, though only after the line has broken', async ({ app, sandbox }) => {
      let work: () => Promise<unknown> = async () => undefined
      await meet(app, (route) => {
        const call = route.request()
        work = () => app.page.request.fetch(call)
        return route.abort()
      })
      await button(app).tap()
      const isWaiting = () => toast(app).getByText('正在继续等待').isVisible()
      await fastForwardUntil(app, async () => (await isWaiting()) || isSeen(app))
      expect(await done(app).isVisible()).toBe(false)
      await work()
      await fastForwardUntil(app, () => isSeen(app))
      await again(app, sandbox)
      await fastForwardUntil(app, () => done(app).isVisible())
      expect(await effects(sandbox)).toBe(1)
    })

    if (other)
      test('lost, and not taken for what another phone has sent', async ({ app, sandbox }) => {
        await meet(app, async (route) => {
          await other(sandbox)
          before = await effectsOf(sandbox, change)
          await route.abort()
        })
        await button(app).tap()
        await fastForwardUntil(app, () => isSeen(app))
        expect([await done(app).isVisible(), await effects(sandbox)]).toEqual([false, 0])
        await again(app, sandbox)
        await fastForwardUntil(app, () => done(app).isVisible())
        expect(await effects(sandbox)).toBe(1)
      })

    test('done once, when the app is closed meanwhile', async ({ app, sandbox }) => {
      const arrived = new Promise<void>((resolve) =>
        meet(app, async (route) => void (await route.fetch(), resolve())),
      )
      await button(app).tap()
      await arrived
      if (over) await app.open(path)
      else {
        await begin(app, sandbox)
        await button(app).tap()
      }
      // who does it again hears of the first one, and may want a second
      const isTold = () => words('您之前的提交已成功')(app).isVisible()
      await fastForwardUntil(app, async () => (await (over ?? done)(app).isVisible()) || isTold())
      expect(await effects(sandbox)).toBe(1)
    })
  })
}
