import type { Locator, Route } from '@playwright/test'
import { expect, LIN, SONG, test, type App, type Sandbox } from './fixtures'
import {
  advanceToDayOfMonth,
  paymentPage,
  dialog,
  enterSmsCode,
  expectPath,
  fastForwardUntil,
  fill,
  openCollectibleOrder,
  fetchLatestOrderId,
  findCardAuctionId,
  longPress,
  loseReply,
  PASSWORD,
  requestAs,
  signInByPassword,
  tap,
  toast,
} from './steps'

/** An element or page whose visibility can be checked. */
type Indicator = Pick<Locator, 'isVisible'>

/** A request that changes data on the server, and how a user triggers it. */
interface Mutation {
  /** What the user does, such as "sending feedback". This is the title of the test group. */
  action: string
  endpoint: string
  /** Defaults to POST. */
  method?: 'GET' | 'POST' | 'PUT'
  /** Phone number of the user, empty for a guest. Defaults to Lin. */
  mobile?: string
  /** Prepares the server's data before the page is opened. */
  prepareServer?: (sandbox: Sandbox) => Promise<unknown>
  path: string | ((sandbox: Sandbox) => Promise<string>)
  /** Does everything between opening the page and tapping the button, such as filling in the form. */
  prepareAction?: (app: App, sandbox: Sandbox) => Promise<unknown>
  /** The button that sends the request. */
  button: (app: App) => Locator
  /** Visible only if the change has been made on the server. */
  successIndicator: (app: App) => Indicator
  /** Whether the request can be sent twice without harm, even if the first request has already changed the data. */
  isSafeToRepeat?: boolean
  /**
   * Whether the app, after a lost reply, asks the server if the request has succeeded. Defaults to true, unless
   * `isSafeToRepeat` is set.
   */
  isVerifiedAfterLostReply?: boolean
  /** Whether `prepareAction` must run before each attempt, for example because an SMS code can be used only once. */
  needsNewInput?: boolean
  /**
   * Sends a similar request from another device of the same user, such as another new address. The app must not mistake
   * it for its own request.
   */
  sendSimilarRequest?: (sandbox: Sandbox) => Promise<unknown>
  /**
   * Text of the button that confirms sending a message again. New messages may stay hidden until a moderator has
   * approved them. The app then can't find out whether the first request has arrived, so it asks the user.
   */
  resendButton?: string
  /**
   * Visible after a restart of the app if the request has succeeded before the restart. If missing, the test sends the
   * request again after the restart.
   */
  successAfterRestart?: (app: App) => Indicator
}

const accountFolder = '/ucenter/pages/ucenter'
const orderListPage = '/culCreation/pages/allOrder/allOrder'
const digitalFolder = '/zefDANFT/pages'
const seriesFolder = '/seriesNft/pages'
const appraisalFolder = '/blockChain/pages/blockChainJdpg'
const museumFolder = '/quillanCollection/pages'
const orderPage = `${accountFolder}/orderDetail/orderDetail`
const resaleHomePage = `${digitalFolder}/resaleNFT/resaleNFT`

/** A phone number without an account. */
const NEW_PHONE = '13700000077'
const NEW_PASSWORD = 'Songfeng-88'
/** A toy panda for 469 yuan. */
const PANDA_CART_ENTRY = { productId: 1003601, number: 1 }
/** A cup from another brand than the toy panda. */
const CUP_CART_ENTRY = { productId: 1003701, number: 1 }
/** Id of Lin's copy of the digital collectible 寒香独步, which shows plum blossoms. */
const PLUM_COPY_ID = 10003

const fieldAt = (app: App, index: number) =>
  app.screen().locator('uni-input input, uni-textarea textarea').nth(index)
const fieldWithLabel = (app: App, label: string) =>
  app.screen().locator('.field', { hasText: label }).locator('input')
const card = (app: App, text: string) => app.screen().locator('.card', { hasText: text }).first()
const buttonWithText = (text: string) => (app: App) => app.screen().getByText(text, { exact: true }).last()
const firstElement = (selector: string) => (app: App) => app.screen().locator(selector).first()
const textOnPage = (content: string | RegExp) => (app: App) => app.page.getByText(content).last()
/** An indicator that is visible while the page with this path is open and contains `text`. */
const pageWithPath =
  (path: string, text = '') =>
  (app: App): Indicator => ({
    isVisible: async () =>
      app.page.url().includes(`#${path}`) && (await app.screen().filter({ hasText: text }).isVisible()),
  })
/** An indicator that is visible while the page shows `remainingText`, but no longer shows `removedText`. */
const pageAfterRemoval = (remainingText: string, removedText: string) => (app: App) =>
  app.screen().filter({ hasText: remainingText, hasNotText: removedText })
const dialogConfirmButton = (app: App) => dialog(app).getByText('确定', { exact: true })
const confirmPaymentButton = (app: App) => paymentPage(app).getByText('确认支付')

async function createUnpaidOrder(
  sandbox: Sandbox,
  mobile = LIN,
  cartEntry = PANDA_CART_ENTRY,
  addressId = 11,
) {
  const cartId = await requestAs(sandbox, mobile, 'cart/fastadd', cartEntry)
  const orderRequest = { cartId, addressId }
  return (await requestAs(sandbox, mobile, 'order/submit', orderRequest)).orderId
}

async function findReceivedOrderId(sandbox: Sandbox) {
  const receivedOrdersPath = 'order/list?showType=4&page=1&size=99'
  const { data } = await requestAs(sandbox, LIN, receivedOrdersPath)
  return data.find(({ goodsList }) => goodsList[0].goodsName.includes('高山流水'))!.id
}

async function chooseCardToSell(app: App, name: string) {
  await tap(app, '我要转售')
  // wait for the new page, because the previous page may also show a card with this name
  await expectPath(app, `${digitalFolder}/resaleWish/resaleWish`)
  await card(app, name).tap()
}

async function openCardAuctions(app: App) {
  await app.screen().locator('.bar .choice').first().tap()
  await app.screen().locator('[role=radio]', { hasText: '拍卖' }).tap()
}

const accountMutations: Mutation[] = [
  {
    action: 'signing in by SMS code',
    endpoint: 'auth/login_by_mobile',
    mobile: '',
    path: '/pages/auth/codeLogin/codeLogin',
    needsNewInput: true,
    async prepareAction(app, sandbox) {
      await fill(app, '请输入手机号', LIN)
      await enterSmsCode(app, sandbox)
    },
    button: buttonWithText('确定'),
    successIndicator: pageWithPath('/pages/first/first'),
    isSafeToRepeat: true,
  },
  {
    action: 'registering an account',
    endpoint: 'auth/vlmr_register',
    mobile: '',
    path: '/pages/auth/register/register',
    async prepareAction(app, sandbox) {
      await fill(app, '手机号', NEW_PHONE)
      await fill(app, '密码', PASSWORD)
      await enterSmsCode(app, sandbox, NEW_PHONE, { placeholder: '验证码' })
    },
    button: buttonWithText('注册'),
    successIndicator: pageWithPath('/pages/auth/login/login'),
  },
  {
    action: 'resetting a forgotten password',
    endpoint: 'auth/retrievePwd/vlmr',
    mobile: '',
    path: '/pages/auth/reset/reset',
    async prepareAction(app, sandbox) {
      await fill(app, '请输入手机号', LIN)
      await enterSmsCode(app, sandbox, LIN, { placeholder: '验证码' })
      await tap(app, '下一步')
      await expectPath(app, '/pages/auth/resetTwo/resetTwo')
      for (const placeholder of ['请输入新密码', '请再次输入新密码'])
        await fill(app, placeholder, NEW_PASSWORD)
    },
    button: buttonWithText('确定'),
    successIndicator: textOnPage('登录密码重置成功'),
    isSafeToRepeat: true,
  },
  {
    action: 'changing the password',
    endpoint: 'auth/reset',
    path: `${accountFolder}/userInfoUpdate/resetPassword/resetPassword`,
    async prepareAction(app, sandbox) {
      await enterSmsCode(app, sandbox)
      await tap(app, '下一步')
      await expectPath(app, `${accountFolder}/userInfoUpdate/updatePassword/updatePassword`)
      for (const placeholder of ['限8~16个字符', '请再次输入新密码'])
        await fill(app, placeholder, NEW_PASSWORD)
    },
    button: buttonWithText('确定'),
    successIndicator: textOnPage('登录密码修改成功'),
    isSafeToRepeat: true,
  },
  {
    action: 'changing the phone number',
    endpoint: 'auth/bindPhone',
    path: `${accountFolder}/userInfoUpdate/updatePhone/updatePhone`,
    async prepareAction(app, sandbox) {
      await fill(app, '请输入新的手机号', NEW_PHONE)
      await enterSmsCode(app, sandbox, NEW_PHONE)
    },
    button: buttonWithText('确定'),
    successIndicator: textOnPage('137****0077'),
    // binding the same number again with a new SMS code has the same result
    isSafeToRepeat: true,
  },
  {
    action: 'requesting an SMS code',
    endpoint: 'auth/regCaptcha',
    path: `${accountFolder}/userInfoUpdate/updatePhone/updatePhone`,
    prepareAction: (app) => fill(app, '请输入新的手机号', NEW_PHONE),
    button: buttonWithText('获取验证码'),
    successIndicator: textOnPage('验证码已发送'),
    isSafeToRepeat: true,
  },
  {
    action: 'signing out',
    endpoint: 'auth/logout',
    path: `${accountFolder}/user/user`,
    prepareAction: (app) => tap(app, '退出'),
    button: dialogConfirmButton,
    successIndicator: pageWithPath('/pages/center/center'),
    isSafeToRepeat: true,
  },
  {
    action: 'changing the nickname',
    endpoint: 'user/update',
    path: `${accountFolder}/user/user`,
    async prepareAction(app) {
      await tap(app, '昵称')
      await fill(app, '修改昵称', '听松山人')
    },
    button: buttonWithText('保存'),
    successIndicator: (app) => app.screen().getByText('听松山人'),
    isSafeToRepeat: true,
  },
  {
    action: 'saving contact details',
    endpoint: 'user/user/setContactMode',
    path: `${accountFolder}/accountContactInfo/accountContactInfo`,
    async prepareAction(app, sandbox) {
      await expect(fieldAt(app, 3)).not.toHaveValue('')
      await enterSmsCode(app, sandbox)
      await fieldAt(app, 3).fill('藕花巷 17 号')
    },
    button: buttonWithText('提交'),
    successIndicator: (app) => dialog(app).getByText('成功'),
    isSafeToRepeat: true,
  },
  {
    action: 'saving a bank card',
    endpoint: 'user/addBankCard',
    path: `${accountFolder}/accountBindCard/accountBindCard`,
    async prepareAction(app) {
      await expect(fieldAt(app, 0)).toHaveValue('招商银行')
      await fieldAt(app, 1).fill('杭州文三路支行')
    },
    button: buttonWithText('确定'),
    successIndicator: (app) => dialog(app).getByText('成功'),
    isSafeToRepeat: true,
    isVerifiedAfterLostReply: true,
  },
  {
    action: 'verifying the identity',
    endpoint: 'user/wxIdCardValidate',
    path: '/verifyId/pages/verifyId/verifyId',
    async prepareAction(app) {
      await fill(app, '请输入真实姓名', '林听松')
      await fill(app, '请输入证件号', '990101198806120014')
    },
    button: buttonWithText('确定'),
    successIndicator: textOnPage('实名认证 成功'),
    isSafeToRepeat: true,
  },
  {
    action: 'withdrawing referral rewards',
    endpoint: 'user/getReward',
    method: 'GET',
    prepareServer: (sandbox) => advanceToDayOfMonth(sandbox, 25),
    path: '/vip/pages/vipLevel/vipLevel',
    async prepareAction(app) {
      await tap(app, '提现')
      await expect(app.screen().locator('.amount input')).not.toHaveValue('')
    },
    button: firstElement('.confirm'),
    successIndicator: pageWithPath('/vip/pages/applyWitharw/applyWitharw'),
    successAfterRestart: textOnPage('余额提现（提现中）'),
  },
  {
    action: 'withdrawing income from resales',
    endpoint: 'user/getBalance',
    method: 'GET',
    path: `${digitalFolder}/remainder/remainder`,
    async prepareAction(app) {
      await tap(app, '提现')
      await expect(app.screen().locator('.amount input')).not.toHaveValue('')
    },
    button: firstElement('.confirm'),
    successIndicator: pageWithPath(`${digitalFolder}/remainSuccess/remainSuccess`),
    successAfterRestart: textOnPage('余额提现（提现中）'),
  },
  {
    action: 'adding an address',
    endpoint: 'address/save',
    path: `${accountFolder}/address/address`,
    async prepareAction(app) {
      await tap(app, '新建地址')
      await expectPath(app, `${accountFolder}/addressAdd/addressAdd`)
      await fieldAt(app, 0).fill('宋青瓦')
      await fieldAt(app, 1).fill(SONG)
      await tap(app, '所在地区')
      for (const region of ['江苏省', '苏州市', '姑苏区', '确定']) await tap(app, region)
      await fieldAt(app, 2).fill('藕花巷 18 号')
    },
    button: buttonWithText('保存'),
    successIndicator: (app) => card(app, '藕花巷 18 号'),
    sendSimilarRequest: (sandbox) =>
      requestAs(sandbox, LIN, 'address/save', {
        ...{ name: '宋青瓦', mobile: SONG, areaId: 320508, address: '平江路 3 号', isDefault: false },
      }),
  },
  {
    action: 'changing an address',
    endpoint: 'address/save',
    path: `${accountFolder}/address/address`,
    async prepareAction(app) {
      await card(app, '龙井路').tap()
      await expectPath(app, `${accountFolder}/addressAdd/addressAdd`)
      await expect(fieldAt(app, 2)).toHaveValue(/龙井路/)
      await fieldAt(app, 2).fill('龙井路 99 号')
    },
    button: buttonWithText('保存'),
    successIndicator: (app) => card(app, '龙井路 99 号'),
    isSafeToRepeat: true,
    isVerifiedAfterLostReply: true,
  },
  {
    action: 'deleting an address',
    endpoint: 'address/delete',
    path: `${accountFolder}/address/address`,
    prepareAction: (app) => card(app, '龙井路').getByText('删除').tap(),
    button: dialogConfirmButton,
    successIndicator: pageAfterRemoval('松涛路', '龙井路'),
    successAfterRestart: pageAfterRemoval('松涛路', '龙井路'),
  },
  {
    // the app can't look up sent feedback, so a duplicate after a lost reply is accepted
    action: 'sending feedback',
    endpoint: 'feedback/submit',
    path: `${accountFolder}/feedback/feedback`,
    async prepareAction(app) {
      await app.screen().locator('textarea').fill('希望能按年代筛选瓷器')
      await fieldWithLabel(app, '手机号码').fill(LIN)
      await app.screen().locator('.kind').tap()
      await tap(app, '功能异常')
      await expect(app.screen().locator('.kind')).not.toContainText('请选择')
    },
    button: buttonWithText('提交'),
    successIndicator: textOnPage('感谢您的反馈'),
    isSafeToRepeat: true,
  },
]

const shoppingMutations: Mutation[] = [
  {
    action: 'adding a product to the favorites',
    endpoint: 'collect/addordelete',
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    button: buttonWithText('收藏'),
    successIndicator: buttonWithText('已收藏'),
    // the endpoint toggles a favorite. The app repeats the request until the reply reports the desired state
    isSafeToRepeat: true,
  },
  {
    action: 'removing a product from the favorites',
    endpoint: 'collect/addordelete',
    path: `${accountFolder}/collect/collect`,
    prepareAction: (app) => longPress(app, app.screen().locator('.card').first()),
    button: dialogConfirmButton,
    successIndicator: textOnPage('取消成功'),
    isSafeToRepeat: true,
  },
  {
    action: 'deleting a product from the browsing history',
    endpoint: 'footprint/delete',
    prepareServer: (sandbox) => requestAs(sandbox, LIN, 'goods/detail?id=10036'),
    path: `${accountFolder}/footprint/footprint`,
    prepareAction: (app) => longPress(app, card(app, '熊猫手办')),
    button: dialogConfirmButton,
    successIndicator: pageAfterRemoval('厚德载物', '熊猫手办'),
    successAfterRestart: pageAfterRemoval('厚德载物', '熊猫手办'),
  },
  {
    action: 'clearing the search history',
    endpoint: 'search/clearhistory',
    prepareServer: (sandbox) => requestAs(sandbox, LIN, 'goods/list?keyword=梅瓶&page=1&size=1'),
    path: '/pages/search/search?tradingType=0',
    prepareAction: (app) => expect(app.screen()).toContainText('历史记录'),
    button: firstElement('.heading .sign'),
    successIndicator: pageAfterRemoval('热门搜索', '历史记录'),
    isSafeToRepeat: true,
    isVerifiedAfterLostReply: true,
  },
  {
    action: 'following an artist',
    endpoint: 'author/subscribe',
    mobile: SONG,
    path: '/culCreation/pages/artistDetail/artistDetail?id=12',
    button: buttonWithText('关注'),
    successIndicator: buttonWithText('已关注'),
    successAfterRestart: buttonWithText('已关注'),
  },
  {
    action: 'following an auction',
    endpoint: 'take/collect',
    method: 'GET',
    path: '/pageCopy/pages/topicSence/topicSence?id=301&status=1',
    button: buttonWithText('关注'),
    successIndicator: buttonWithText('已关注'),
    successAfterRestart: buttonWithText('已关注'),
  },
  {
    action: 'adding a product to the cart',
    endpoint: 'cart/add',
    mobile: SONG,
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    prepareAction: (app) => tap(app, '加入购物车'),
    button: buttonWithText('确定'),
    successIndicator: textOnPage('添加成功'),
    sendSimilarRequest: (sandbox) => requestAs(sandbox, SONG, 'cart/add', CUP_CART_ENTRY),
  },
  {
    action: 'buying a product without the cart',
    endpoint: 'cart/fastadd',
    mobile: SONG,
    path: '/culCreation/pages/goodsDetail/goodsDetail?id=10036',
    prepareAction: (app) => tap(app, '立即购买'),
    button: buttonWithText('确定'),
    successIndicator: pageWithPath('/pages/checkout/checkout'),
    isSafeToRepeat: true,
  },
  {
    action: 'changing a quantity in the cart',
    endpoint: 'cart/update',
    mobile: SONG,
    prepareServer: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA_CART_ENTRY),
    path: '/pages/cart/cart',
    prepareAction: (app) => app.screen().locator('.swipe').getByText('X1').tap(),
    button: (app) => app.screen().getByRole('button', { name: '+' }),
    successIndicator: (app) => app.screen().locator('.bar .amount', { hasText: '￥938' }),
    isSafeToRepeat: true,
    isVerifiedAfterLostReply: true,
  },
  {
    action: 'deselecting a product in the cart',
    endpoint: 'cart/checked',
    mobile: SONG,
    prepareServer: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA_CART_ENTRY),
    path: '/pages/cart/cart',
    prepareAction: (app) => expect(app.screen().locator('.swipe')).toBeVisible(),
    button: (app) => app.screen().locator('.swipe').getByRole('checkbox'),
    successIndicator: (app) => app.screen().locator('.bar .amount', { hasText: /^￥0$/ }),
    isSafeToRepeat: true,
  },
  {
    action: 'deleting a product from the cart',
    endpoint: 'cart/delete',
    mobile: SONG,
    prepareServer: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA_CART_ENTRY),
    path: '/pages/cart/cart',
    button: (app) => app.screen().locator('.swipe').getByText('删除'),
    successIndicator: textOnPage('购物车暂无商品'),
    successAfterRestart: textOnPage('购物车暂无商品'),
  },
  {
    action: 'claiming free coupons',
    endpoint: 'coupon/receiveAll',
    prepareServer: (sandbox) => sandbox.control('offerCoupons'),
    path: '/lib/coupon-window/index',
    button: buttonWithText('立即领取'),
    successIndicator: textOnPage(/领取成功|优惠券已领完/),
  },
  {
    // if the reply is lost, the first order is never paid and reserves nothing, so a second order does no harm
    action: 'ordering coupons',
    endpoint: 'coupon/buy',
    method: 'GET',
    path: `${accountFolder}/couponList/couponList?status=2`,
    prepareAction: (app) => card(app, '文创八五折券').getByText('立即购买').tap(),
    button: buttonWithText('立即支付'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'starting a payment',
    endpoint: 'order/prepay',
    path: `${accountFolder}/couponList/couponList?status=2`,
    prepareAction: (app) => card(app, '文创八五折券').getByText('立即购买').tap(),
    button: buttonWithText('立即支付'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'exchanging points for a product',
    endpoint: 'points/exchange',
    path: '/pointsRedemption/pages/pointsCheckout/pointsCheckout?goodsid=10231&number=1&productId=1023101',
    async prepareAction(app) {
      await tap(app, '请选择收货地址')
      await tap(app, '浙江省杭州市西湖区龙井路 1 号茶舍')
      await expect(app.screen()).toContainText('龙井路')
    },
    button: buttonWithText('去兑换'),
    successIndicator: textOnPage('付款成功'),
    sendSimilarRequest: (sandbox) =>
      requestAs(sandbox, LIN, 'points/exchange', {
        ...{ goodsId: 10231, productId: 1023101, number: 2, points: 1790, money: 0, addressId: 11 },
      }),
  },
  {
    action: 'applying for a group buy',
    endpoint: 'order/coPurchasing',
    mobile: SONG,
    path: '/pages/buyTogether/buyTogether/buyTogether?id=10004&pointsPrice=818',
    async prepareAction(app) {
      await expect(app.screen()).toContainText(/您的申购上限为3\d张/)
      await app.screen().locator('.number input').fill('3')
    },
    button: firstElement('.confirm'),
    successIndicator: textOnPage(/成功申请合买|您之前申请的3张已提交/),
  },
]

const orderMutations: Mutation[] = [
  {
    action: 'ordering a product',
    endpoint: 'order/submit',
    mobile: SONG,
    prepareServer: (sandbox) => requestAs(sandbox, SONG, 'cart/add', PANDA_CART_ENTRY),
    path: '/pages/checkout/checkout',
    prepareAction: (app) => expect(app.screen().locator('.submit, .pay').last()).toBeVisible(),
    button: buttonWithText('结算'),
    successIndicator: confirmPaymentButton,
    successAfterRestart: textOnPage(/没有需要结算的商品|已提交的订单/),
    sendSimilarRequest: (sandbox) => createUnpaidOrder(sandbox, SONG, CUP_CART_ENTRY, 14),
  },
  {
    // the server creates one order for each seller. Only the reply contains the id for paying all orders at once. If
    // the reply is lost, the user pays each order separately in the order list
    action: 'ordering from several sellers',
    endpoint: 'order/submit',
    mobile: SONG,
    async prepareServer(sandbox) {
      for (const cartEntry of [PANDA_CART_ENTRY, CUP_CART_ENTRY])
        await requestAs(sandbox, SONG, 'cart/add', cartEntry)
    },
    path: '/pages/checkout/checkout',
    prepareAction: (app) => expect(app.screen().locator('.submit, .pay').last()).toBeVisible(),
    button: buttonWithText('结算'),
    successIndicator: (app) => ({
      isVisible: async () =>
        (await paymentPage(app).getByText('￥511.20').isVisible()) ||
        app
          .screen()
          .filter({ hasText: /待付款.*(熊猫.*钧釉|钧釉.*熊猫)/s })
          .isVisible(),
    }),
    successAfterRestart: textOnPage(/没有需要结算的商品|已提交的订单/),
  },
  {
    action: 'changing the address of an order',
    endpoint: 'order/updateOrderAddress/:orderId/:addressId',
    path: async (sandbox) => `${orderPage}?id=${await createUnpaidOrder(sandbox)}`,
    async prepareAction(app) {
      await app.screen().getByText('林听松').tap()
      await expectPath(app, `${accountFolder}/address/address`)
    },
    button: (app) => card(app, '龙井路'),
    successIndicator: pageWithPath(orderPage, '龙井路'),
    isSafeToRepeat: true,
  },
  {
    action: 'cancelling an order',
    endpoint: 'order/cancel',
    path: `${orderListPage}?tab=1`,
    async prepareAction(app) {
      await card(app, '熊猫手办').getByText('取消订单').tap()
      await tap(app, '价格有点贵')
    },
    button: buttonWithText('提交'),
    successIndicator: textOnPage('取消订单成功'),
    successAfterRestart: pageAfterRemoval('待付款', '熊猫手办'),
  },
  {
    action: 'confirming the receipt of an order',
    endpoint: 'order/confirm',
    path: `${orderListPage}?tab=3`,
    prepareAction: (app) => card(app, '云壑松声').getByText('确认收货').tap(),
    button: buttonWithText('提交'),
    successIndicator: textOnPage('确认收货成功'),
    successAfterRestart: pageAfterRemoval('待自提', '云壑松声'),
  },
  {
    action: 'reviewing a product',
    endpoint: 'order/comment',
    path: `${orderListPage}?tab=4`,
    async prepareAction(app) {
      await card(app, '祭红釉').getByText('立即评价').tap()
      await app.screen().locator('textarea').fill('釉色沉静')
    },
    button: buttonWithText('发表'),
    successIndicator: pageAfterRemoval('高山流水', '祭红釉'),
    successAfterRestart: pageAfterRemoval('高山流水', '祭红釉'),
  },
  {
    action: 'choosing a delivery method',
    endpoint: 'order/takeMethod',
    path: `${orderListPage}?tab=2`,
    async prepareAction(app) {
      await card(app, '祭红釉碗').getByText('取货方式').tap()
      await tap(app, '平台托管')
    },
    button: buttonWithText('确定'),
    successIndicator: textOnPage('将在平台托管'),
    isSafeToRepeat: true,
  },
  {
    action: 'applying a coupon to a won lot',
    endpoint: 'order/coupon',
    async path(sandbox) {
      const previousOrderId = await fetchLatestOrderId(sandbox, LIN)
      await requestAs(sandbox, LIN, 'auction/handsUp/10182/40020', {})
      await sandbox.control('updateLot', { id: 10182, endsIn: 0 })
      await expect.poll(() => fetchLatestOrderId(sandbox, LIN)).not.toBe(previousOrderId)
      return `${orderPage}?id=${await fetchLatestOrderId(sandbox, LIN)}`
    },
    async prepareAction(app) {
      await app.screen().getByText('优惠券').first().tap()
      await expectPath(app, `${accountFolder}/couponSelect/couponSelect`)
    },
    button: (app) => card(app, '立即使用'),
    successIndicator: pageWithPath(orderPage, '-￥'),
    isSafeToRepeat: true,
  },
  {
    action: 'requesting a refund',
    endpoint: 'order/refund',
    path: `${orderListPage}?tab=2`,
    async prepareAction(app) {
      await card(app, '祭红釉碗').getByText('申请售后').tap()
      await tap(app, '选择退款原因')
      await tap(app, '未按承诺时间发货')
      const paidAmount = await app.screen().locator('.total').textContent()
      await fieldWithLabel(app, '退款金额').fill(paidAmount!.replace(/[￥,]/g, ''))
    },
    button: buttonWithText('提交申请'),
    successIndicator: pageWithPath(`${accountFolder}/successful/successful`),
    successAfterRestart: (app) => card(app, '祭红釉碗').getByText('售后中'),
  },
  {
    action: 'reporting a return shipment',
    endpoint: 'order/writeRefundShip',
    async path(sandbox) {
      const orderId = await findReceivedOrderId(sandbox)
      const refundRequest = { orderId, refundType: 1, refundReason: '材质问题', refundMoney: 10 }
      await requestAs(sandbox, LIN, 'order/refund', {
        ...refundRequest,
        refundDetail: '纸色不同',
        picUrls: [],
      })
      await sandbox.control('answerRefund', { orderId, status: 101 })
      const { id } = await requestAs(sandbox, LIN, `order/refundDetail/${orderId}`)
      return `${accountFolder}/returnLogistics/returnLogistics?id=${id}`
    },
    async prepareAction(app) {
      await fieldWithLabel(app, '联系电话').fill(LIN)
      await app.screen().locator('textarea').fill('原箱寄回')
    },
    button: buttonWithText('确认提交'),
    successIndicator: pageWithPath(`${accountFolder}/successful/successful`),
    successAfterRestart: textOnPage('商家无需您填写退货信息'),
  },
]

const digitalMutations: Mutation[] = [
  {
    action: 'ordering a digital collectible',
    endpoint: 'order/submitDigitalTrading',
    path: `${digitalFolder}/zefDA-NFT/zefDA-NFT`,
    prepareAction: (app) => openCollectibleOrder(app, '清风劲节'),
    button: buttonWithText('立即支付'),
    // when the user tries again, the app offers to continue paying for the first order
    successIndicator: (app) => ({
      isVisible: async () =>
        (await confirmPaymentButton(app).isVisible()) ||
        dialog(app).getByText('继续付款', { exact: true }).isVisible(),
    }),
  },
  {
    // if the reply is lost, the first order is never paid and reserves nothing, so a second order does no harm
    action: 'ordering a box of cards',
    endpoint: 'order/blindBoxOrderSubmit',
    path: `${digitalFolder}/cardList/cardList`,
    prepareAction: (app) => app.screen().locator('.card .button').first().tap(),
    button: buttonWithText('购买'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'ordering a card won at auction',
    endpoint: 'order/pointsCardSubmit',
    async prepareServer(sandbox) {
      const id = await findCardAuctionId(sandbox, 60)
      await sandbox.control('placeCardBid', { id, mobile: LIN })
      await sandbox.control('updateCardAuction', { id, endsIn: 0 })
    },
    path: `${digitalFolder}/selfPartakeResale/selfPartakeResale`,
    prepareAction: (app) => card(app, '￥60').getByText('立即支付').tap(),
    button: firstElement('.sheet .pay'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'opening a box of cards',
    endpoint: 'box/open/:goodsId/:count',
    method: 'GET',
    path: `${digitalFolder}/myCard/myCard`,
    prepareAction: (app) => expect(app.screen()).toContainText('一键翻转（3）'),
    button: firstElement('.stack'),
    successIndicator: (app) => app.screen().locator('.show .count'),
    successAfterRestart: textOnPage('一键翻转（2）'),
  },
  {
    action: 'redeeming a set of cards',
    endpoint: 'box/exchange/:tierId/:code',
    method: 'GET',
    path: `${digitalFolder}/PrizeVerification/PrizeVerification?id=61`,
    prepareAction: (app, sandbox) => enterSmsCode(app, sandbox, LIN, { isSent: true }),
    button: buttonWithText('确 定'),
    successIndicator: pageWithPath(`${digitalFolder}/PrizeSuccess/PrizeSuccess`),
  },
  {
    action: 'offering a card for sale',
    endpoint: 'box/sale',
    path: resaleHomePage,
    async prepareAction(app) {
      await chooseCardToSell(app, 'A-唐三彩')
      await app.screen().locator('.input input').first().fill('77')
    },
    button: firstElement('.issue'),
    successIndicator: (app) => card(app, '￥77').getByText('下架'),
  },
  {
    action: 'withdrawing a card from sale',
    endpoint: 'box/overSale',
    path: resaleHomePage,
    prepareAction: (app) => card(app, '￥58').getByText('下架').tap(),
    button: buttonWithText('确定下架'),
    successIndicator: pageAfterRemoval('正在转售', '￥58'),
    successAfterRestart: pageAfterRemoval('正在转售', '￥58'),
  },
  {
    action: 'ordering a card that another user sells',
    endpoint: 'box/buy',
    path: `${digitalFolder}/collectorResale/collectorResale`,
    prepareAction: (app) => card(app, '￥36').getByText('立即购买').tap(),
    button: buttonWithText('购买'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'putting a card up for auction',
    endpoint: 'cardAuction/create',
    path: resaleHomePage,
    async prepareAction(app) {
      await chooseCardToSell(app, 'A-唐三彩')
      await tap(app, '拍卖')
      await app.screen().locator('.input input').first().fill('400')
    },
    button: firstElement('.issue'),
    successIndicator: (app) => card(app, '￥400').getByText('下架'),
  },
  {
    action: 'withdrawing a card from auction',
    endpoint: 'cardAuction/overSale',
    prepareServer: (sandbox) =>
      requestAs(sandbox, LIN, 'cardAuction/create', {
        ...{ goodsId: 23859, goodsType: 'a', startPrice: 400, increaseRate: 10, deposit: 20, timeType: 1 },
      }),
    path: resaleHomePage,
    prepareAction: (app) => card(app, '￥400').getByText('下架').tap(),
    button: buttonWithText('确定下架'),
    successIndicator: pageAfterRemoval('正在转售', '￥400'),
    successAfterRestart: pageAfterRemoval('正在转售', '￥400'),
  },
  {
    action: 'paying the deposit for a card auction',
    endpoint: 'cardAuction/prepayDeposit/:id',
    path: `${digitalFolder}/collectorResale/collectorResale`,
    async prepareAction(app) {
      await openCardAuctions(app)
      await card(app, '￥60').getByText('立即出价').tap()
    },
    button: buttonWithText('支付保证金'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'bidding on a card',
    endpoint: 'cardAuction/handsUp/:id/:price',
    path: `${digitalFolder}/selfPartakeResale/selfPartakeResale?type=1`,
    async prepareAction(app) {
      await app.screen().getByText('立即出价', { exact: true }).first().tap()
      await expect(app.screen().locator('.sheet .latest')).toBeVisible()
      await app.page.waitForTimeout(600)
    },
    button: firstElement('.sheet .confirm'),
    successIndicator: textOnPage(/出价成功|您已是出价最高者/),
  },
  {
    action: 'ordering a random collectible of a series',
    endpoint: 'series/buy/system/:id/:number',
    path: `${seriesFolder}/seriesOrderDetail/seriesOrderDetail?id=701`,
    prepareAction: (app) => app.screen().locator('.buy').tap(),
    button: firstElement('.sheet .confirm'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'ordering a selected collectible of a series',
    endpoint: 'series/buy/works',
    method: 'GET',
    path: `${seriesFolder}/seriesWork/seriesWork?id=70201&type=1`,
    prepareAction: (app) => app.screen().locator('.buy').tap(),
    button: firstElement('.sheet .confirm'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'ordering a collectible that another user sells',
    endpoint: 'series/buy/personal/:id',
    path: `${digitalFolder}/nftLeak/nftLeak`,
    async prepareAction(app) {
      await card(app, '粉色芍药').getByText('购买').tap()
      await expectPath(app, `${digitalFolder}/leakDetail/leakDetail`)
      await app.screen().locator('.buy').first().tap()
    },
    button: buttonWithText('支付'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'giving a collectible away',
    endpoint: 'series/give/:user/:copy',
    path: `${seriesFolder}/transWorks/transWorks?id=${PLUM_COPY_ID}`,
    async prepareAction(app) {
      await app.screen().locator('.input input').fill(SONG)
      await tap(app, '查找用户')
      await expect(app.screen()).toContainText('江南青瓦居')
      await tap(app, '确定')
    },
    button: buttonWithText('支付转移费'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'cancelling the transfer of a collectible',
    endpoint: 'series/give/cancel/:copy',
    prepareServer: (sandbox) => requestAs(sandbox, LIN, `series/give/2/${PLUM_COPY_ID}`, {}),
    path: `${seriesFolder}/seriesWork/seriesWork?id=${PLUM_COPY_ID}`,
    button: buttonWithText('取消转赠'),
    successIndicator: textOnPage('取消成功'),
    isSafeToRepeat: true,
  },
  {
    action: 'offering a collectible for sale',
    endpoint: 'series/works/sell/:copy/:price',
    path: `${seriesFolder}/salePage/salePage?id=${PLUM_COPY_ID}`,
    prepareAction: (app) => app.screen().locator('.input input').fill('33'),
    button: buttonWithText('发布'),
    successIndicator: (app) => app.screen().locator('.line', { hasText: '寒香独步' }),
  },
  {
    action: 'withdrawing a collectible from sale',
    endpoint: 'series/works/sell/update',
    method: 'PUT',
    path: `${seriesFolder}/saleWorks/saleWorks`,
    prepareAction: (app) => app.screen().locator('.line').getByText('下架').first().tap(),
    button: buttonWithText('确定下架'),
    successIndicator: textOnPage('暂无出售信息'),
    successAfterRestart: textOnPage('暂无出售信息'),
  },
  {
    action: 'ordering a museum room',
    endpoint: 'vr/room/buyRoom',
    method: 'GET',
    mobile: SONG,
    path: `${museumFolder}/index/index?customize=true`,
    button: (app) => app.screen().locator('.room', { hasText: '青岚厅' }).getByText('购买'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'renaming a museum room',
    endpoint: 'vr/room/updateMyRoomName',
    path: `${museumFolder}/index/index?guanshang=true`,
    needsNewInput: true,
    prepareAction: (app) => app.screen().locator('.room input').fill('听泉书屋'),
    // the name is saved when the input loses focus, here by tapping another tab
    button: buttonWithText('我的收藏'),
    successIndicator: textOnPage('修改成功'),
    isSafeToRepeat: true,
    isVerifiedAfterLostReply: true,
  },
  {
    action: 'saving the nameplate of a museum room',
    endpoint: 'vr/name/img/save',
    path: `${museumFolder}/editTitle/editTitle?roomId=5`,
    async prepareAction(app) {
      await app.screen().locator('input').fill('听松书屋')
      await app.screen().locator('.save').tap()
    },
    button: buttonWithText('保存'),
    successIndicator: textOnPage('保存成功'),
    isSafeToRepeat: true,
  },
]

const otherMutations: Mutation[] = [
  {
    action: 'paying the deposit for a lot',
    endpoint: 'auction/prepayDeposit',
    prepareServer: (sandbox) => sandbox.control('updateLot', { id: 10045, endsIn: 3_600_000 }),
    path: '/culCreation/pages/aucsDetail/aucsDetail?id=10045',
    prepareAction: (app) => app.screen().locator('.main .button').tap(),
    button: firstElement('.sheet .pay'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'correcting an appraisal application',
    endpoint: 'authenticate/update',
    path: `${appraisalFolder}/appraisalSubmit/appraisalSubmit?id=902&code=2126`,
    async prepareAction(app, sandbox) {
      await expect(app.screen().locator('textarea')).toHaveValue(/黄玉手镯/)
      await enterSmsCode(app, sandbox)
      await app.screen().locator('.consent .mark').tap()
    },
    button: buttonWithText('申请鉴定'),
    successIndicator: textOnPage('修改成功'),
  },
  {
    action: 'cancelling an appraisal',
    endpoint: 'authenticate/cancel',
    path: `${appraisalFolder}/appraisalList/appraisalList`,
    async prepareAction(app) {
      await card(app, '待预约鉴定时间').getByText('取消鉴定').tap()
      await tap(app, '近期没时间')
    },
    button: buttonWithText('提交'),
    successIndicator: textOnPage('取消申请已提交'),
    successAfterRestart: pageAfterRemoval('修改鉴定申请', '待预约鉴定时间'),
  },
  {
    action: 'paying an appraisal fee',
    endpoint: 'authenticate/prepay',
    method: 'GET',
    prepareServer: (sandbox) => sandbox.control('setAppraisalStatus', { id: 901, status: 201, money: 5200 }),
    path: `${appraisalFolder}/paymentOfAppraisalFee/paymentOfAppraisalFee?id=901`,
    button: buttonWithText('立即支付'),
    successIndicator: confirmPaymentButton,
    isSafeToRepeat: true,
  },
  {
    action: 'posting a message',
    endpoint: 'collection/guestbook',
    path: '/blockChain/pages/blockChainCyjl/cyjlMessage/cyjlMessage',
    async prepareAction(app) {
      await tap(app, '写留言')
      await app.screen().locator('.field input').fill('雪后看画')
    },
    button: firstElement('.send'),
    successIndicator: (app) => app.screen().locator('.text', { hasText: '雪后看画' }),
    resendButton: '再次提交',
  },
  {
    action: 'commenting on a post',
    endpoint: 'collection/comment',
    path: '/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail?id=501&switchs=2',
    async prepareAction(app) {
      await app.screen().locator('.comment .answer').first().tap()
      await app.screen().locator('.field input').fill('底足很干净')
    },
    button: firstElement('.send'),
    successIndicator: (app) => app.screen().locator('.text', { hasText: '底足很干净' }),
    resendButton: '再次提交',
  },
  {
    action: 'signing up for a charity activity',
    endpoint: 'public/apply',
    path: '/blockChain/pages/blockChainGy/activityDetail/activityDetail?id=402',
    button: (app) => app.screen().getByText('立即报名'),
    successIndicator: textOnPage('已报名（已有74人报名）'),
    successAfterRestart: textOnPage('已报名（已有74人报名）'),
  },
]

/**
 * Other requests that change data, and why they are not in the lists above:
 * - auction/handsUp: lots.spec.ts tests bids with the same failures, and with a competing bidder
 * - authenticate/add: uses the same code as authenticate/update; appraisal.spec.ts tests it with photos
 * - storage/upload: an uploaded photo has no effect until its form is submitted, and each form offers a retry
 * - auth/login_by_weixin, auth/get_wx_mobile, live/follow: need a new one-time reply from WeChat for each tap
 * - auth/login/vlmr: signs in, which is safe to repeat; accounts.spec.ts tests it
 * - live/addPeople, live/addCount, take/takeShare, take/censusOutRate, tracking: counters without visible effect
 */

/**
 * Counts the successful requests of a mutation. Compares the method as well, because a GET request to the same endpoint
 * may only return a list.
 */
async function countSuccessfulRequests(sandbox: Sandbox, { endpoint, method = 'POST' }: Mutation) {
  const successfulRequests =
    await sandbox.control<{ endpoint: string; method: string }[]>('listSuccessfulRequests')
  return successfulRequests.filter((request) => request.endpoint === endpoint && request.method === method)
    .length
}

/** Endpoints that accept requests even if the session has expired. */
const ENDPOINTS_WITHOUT_SESSION = ['auth/logout', 'auth/regCaptcha', 'auth/reset', 'search/clearhistory']

const REJECTION = { errno: 700, errmsg: '今日次数已满', data: null }

const mutations = [
  ...accountMutations,
  ...shoppingMutations,
  ...orderMutations,
  ...digitalMutations,
  ...otherMutations,
]

for (const mutation of mutations) {
  const {
    action,
    endpoint,
    method = 'POST',
    mobile = LIN,
    prepareServer,
    prepareAction,
    button,
    successIndicator,
    isSafeToRepeat,
    isVerifiedAfterLostReply = !isSafeToRepeat,
    needsNewInput,
    sendSimilarRequest,
    resendButton,
    successAfterRestart,
  } = mutation
  test.describe(action, () => {
    let path = ''
    /** Number of requests that had succeeded before the test sent its own, for example in `prepareServer`. */
    let earlierSuccessCount = 0

    async function openAndPrepareAction(app: App, sandbox: Sandbox) {
      await app.open(path)
      await prepareAction?.(app, sandbox)
    }
    test.beforeEach(async ({ app, sandbox }) => {
      app.allowErrors(/Failed to load resource/)
      await prepareServer?.(sandbox)
      path = typeof mutation.path === 'string' ? mutation.path : await mutation.path(sandbox)
      await app.page.clock.install()
      if (mobile) await app.signIn(mobile)
      await openAndPrepareAction(app, sandbox)
      await expect(button(app)).toBeVisible()
      earlierSuccessCount = await countSuccessfulRequests(sandbox, mutation)
    })

    /** Passes the next request of this mutation to a handler. Later requests reach the server unchanged. */
    async function interceptNextRequest(app: App, handle: (route: Route) => Promise<unknown>) {
      const url = new RegExp(`/tamricwx/(wx/)?${endpoint.replace(/:\w+/g, '[^/?]+')}(\\?|$)`)
      let isIntercepted = false
      await app.page.route(url, (route) => {
        if (isIntercepted || route.request().method() !== method) return route.fallback()
        isIntercepted = true
        return handle(route)
      })
    }
    const isErrorVisible = (app: App) => textOnPage(/网络错误|网络异常|可能已提交|失败/)(app).isVisible()
    const isResultVisible = async (app: App) =>
      (await successIndicator(app).isVisible()) || isErrorVisible(app)
    const isSlowNoticeVisible = (app: App) => toast(app).getByText('正在继续等待').isVisible()

    /**
     * Repeats the request as a user would: closes the dialog with the result, goes back to the form if necessary, and
     * taps the button again.
     */
    async function tryAgain(app: App, sandbox: Sandbox) {
      const isFinished = async () => !isSafeToRepeat && (await successIndicator(app).isVisible())
      if (await isFinished()) return
      await app.page.clock.fastForward(6000)
      // look for the success message before closing the dialog, because the dialog may contain it
      const hasSucceeded = await successIndicator(app).isVisible()
      if (await dialog(app).isVisible()) await dialogConfirmButton(app).tap()
      if (await isFinished()) return
      if (hasSucceeded || (await successIndicator(app).isVisible())) await openAndPrepareAction(app, sandbox)
      else if (needsNewInput || !(await button(app).isVisible())) {
        const isOnStartPage = app.page.url().includes(path)
        await (isOnStartPage ? prepareAction?.(app, sandbox) : openAndPrepareAction(app, sandbox))
      }
      await button(app).tap()
    }
    const countNewSuccesses = async (sandbox: Sandbox) =>
      (await countSuccessfulRequests(sandbox, mutation)) - earlierSuccessCount

    test('shows an error if the request fails, but not if it is merely slow', async ({ app, sandbox }) => {
      await interceptNextRequest(app, (route) => route.fulfill({ json: REJECTION }))
      await button(app).tap()
      await expect(app.page.getByText(/今日次数已满|失败/).last()).toBeVisible()
      expect(await successIndicator(app).isVisible()).toBe(false)
      expect(await countNewSuccesses(sandbox)).toBe(0)

      await interceptNextRequest(app, isVerifiedAfterLostReply ? (route) => route.abort() : loseReply)
      await tryAgain(app, sandbox)
      await fastForwardUntil(app, () => isResultVisible(app))
      if (!isSafeToRepeat)
        expect([await successIndicator(app).isVisible(), await countNewSuccesses(sandbox)]).toEqual([
          false,
          0,
        ])

      let releaseRequest = () => {}
      const releaseSignal = new Promise<void>((resolve) => (releaseRequest = resolve))
      // hold back the request itself. If only its reply were late, the app could find the result on the server
      await interceptNextRequest(app, (route) => releaseSignal.then(() => route.continue()))
      await tryAgain(app, sandbox)
      if (resendButton) {
        const confirmButton = dialog(app).getByText(resendButton, { exact: true })
        await fastForwardUntil(app, () => confirmButton.isVisible())
        await confirmButton.tap()
      } else await fastForwardUntil(app, () => isSlowNoticeVisible(app))
      releaseRequest()
      await fastForwardUntil(app, () => successIndicator(app).isVisible())
      if (!isSafeToRepeat) expect(await countNewSuccesses(sandbox)).toBe(1)
    })

    if (mobile && !ENDPOINTS_WITHOUT_SESSION.includes(endpoint))
      test('lets the user sign in and try again if the session has expired', async ({ app, sandbox }) => {
        const readInputValues = () =>
          app
            .screen()
            .locator('input, textarea')
            .evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value).filter(Boolean))
        const initialValues = await readInputValues()
        await sandbox.control('expireSessions', { mobile })
        await button(app).tap()
        await fastForwardUntil(app, async () => /\/auth\/login\/login/.test(app.page.url()))
        await expect(dialog(app)).toBeHidden()
        // in the digital-art section, the user first chooses between signing in with WeChat and with a phone number
        if (/zefDANFT/.test(app.page.url())) await tap(app, '手机号登录')
        await signInByPassword(app, mobile)
        await fastForwardUntil(app, async () => !/\/auth\//.test(app.page.url()))
        expect(await readInputValues()).toEqual(initialValues)
        if (needsNewInput || !(await button(app).isVisible())) await prepareAction?.(app, sandbox)
        await button(app).tap()
        await fastForwardUntil(app, () => successIndicator(app).isVisible())
      })

    if (isVerifiedAfterLostReply && !resendButton)
      test('reports no error when only the reply is lost', async ({ app }) => {
        await interceptNextRequest(app, loseReply)
        await button(app).tap()
        // don't advance the clock: the app checks the result only for a few seconds
        await expect.poll(() => isResultVisible(app)).toBe(true)
        expect(await isErrorVisible(app)).toBe(false)
      })

    // the tests below check the protection against duplicates. Requests that are safe to repeat don't need it
    if (isSafeToRepeat) return
    test('changes the data only once when the reply is lost', async ({ app, sandbox }) => {
      await interceptNextRequest(app, loseReply)
      await button(app).tap()
      await fastForwardUntil(app, () => isResultVisible(app))
      await tryAgain(app, sandbox)
      await fastForwardUntil(app, () => successIndicator(app).isVisible())
      expect(await countNewSuccesses(sandbox)).toBe(1)
    })

    test('changes the data only once when the request arrives despite a connection error', async ({
      app,
      sandbox,
    }) => {
      let deliverRequest: () => Promise<unknown> = async () => undefined
      await interceptNextRequest(app, (route) => {
        const request = route.request()
        deliverRequest = () => app.page.request.fetch(request)
        return route.abort()
      })
      await button(app).tap()
      await fastForwardUntil(app, async () => (await isSlowNoticeVisible(app)) || isResultVisible(app))
      expect(await successIndicator(app).isVisible()).toBe(false)
      await deliverRequest()
      await fastForwardUntil(app, () => isResultVisible(app))
      await tryAgain(app, sandbox)
      await fastForwardUntil(app, () => successIndicator(app).isVisible())
      expect(await countNewSuccesses(sandbox)).toBe(1)
    })

    if (sendSimilarRequest)
      test('shows no success if the request is lost but another device sends a similar one', async ({
        app,
        sandbox,
      }) => {
        await interceptNextRequest(app, async (route) => {
          await sendSimilarRequest(sandbox)
          earlierSuccessCount = await countSuccessfulRequests(sandbox, mutation)
          await route.abort()
        })
        await button(app).tap()
        await fastForwardUntil(app, () => isResultVisible(app))
        expect([await successIndicator(app).isVisible(), await countNewSuccesses(sandbox)]).toEqual([
          false,
          0,
        ])
        await tryAgain(app, sandbox)
        await fastForwardUntil(app, () => successIndicator(app).isVisible())
        expect(await countNewSuccesses(sandbox)).toBe(1)
      })

    test('changes the data only once when the app is closed during the request and then reopened', async ({
      app,
      sandbox,
    }) => {
      const requestHandled = new Promise<void>((resolve) =>
        interceptNextRequest(app, async (route) => void (await route.fetch(), resolve())),
      )
      await button(app).tap()
      await requestHandled
      if (successAfterRestart) await app.open(path)
      else {
        await openAndPrepareAction(app, sandbox)
        await button(app).tap()
      }
      // instead of sending an equal request again, the app may show that the first request has succeeded
      const isEarlierSuccessShown = () => textOnPage('您之前的提交已成功')(app).isVisible()
      await fastForwardUntil(
        app,
        async () =>
          (await (successAfterRestart ?? successIndicator)(app).isVisible()) || isEarlierSuccessShown(),
      )
      expect(await countNewSuccesses(sandbox)).toBe(1)
    })
  })
}
