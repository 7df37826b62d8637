import type { PagePath } from '../src/app/routes'
import { LIN, type App, type Sandbox } from './fixtures'
import { advanceToDayOfMonth, cashier, enterSmsCode, fill, tinyPhoto } from './steps'

/**
 * A text on the screen, or a selector that begins with a dot or an element's name. What is more than a tap, such as
 * to type, to pay or to wait for a day, is done once the screen has all that it asked for.
 */
export type Tap = string | ((app: App, sandbox: Sandbox) => Promise<unknown>)
type Found = Partial<Record<PagePath, Tap | Tap[]>>

const jdpg = '/blockChain/pages/blockChainJdpg'
const cyjl = '/blockChain/pages/blockChainCyjl'
const charity = '/blockChain/pages/blockChainGy'
const ucenter = '/ucenter/pages/ucenter'
const zone = '/navModule/pages/memberZone'
const notice = '/navModule/pages/notice'

const write =
  (placeholder: string, text: string): Tap =>
  (app) =>
    fill(app, placeholder, text)
const writeIn =
  (field: string, text: string): Tap =>
  (app) =>
    app.screen().locator(`${field} input`).fill(text)
const enterCode =
  (options: Parameters<typeof enterSmsCode>[3] = {}): Tap =>
  (app, sandbox) =>
    enterSmsCode(app, sandbox, LIN, options)
const pay: Tap = (app) => cashier(app).getByText('确认支付').tap()

const addPhoto =
  (view: string): Tap =>
  async (app) => {
    const chooser = await app.openFileChooser(() => app.screen().locator('.add', { hasText: view }).tap())
    await chooser.setFiles({ name: `${view}.png`, mimeType: 'image/png', buffer: tinyPhoto })
  }

const NEW_PASSWORD = 'Qingwa2027'

/** Where users find each page: the page before it, and what they tap there. */
export const taps: Record<string, Found> = {
  '/pages/first/first': {
    '/pages/center/center': 'uni-tabbar >> text=我的',
    '/pages/live/live': 'uni-tabbar >> text=直播',
    '/pages/cart/cart': 'uni-tabbar >> text=购物车',
    '/zefDANFT/pages/zefDA-NFT/zefDA-NFT': '.mall.digital',
    '/ancientArt/pages/index/index': '.mall.ancient',
    '/pages/carefullyChosen/carefullyChosen': 'uni-swiper-item >> nth=0',
    '/modernArt/pages/index/index': 'uni-swiper-item >> nth=1',
    '/culCreation/pages/index/index': 'uni-swiper-item >> nth=2',
    '/pages/category/category': 'uni-swiper-item >> nth=3',
    '/culCreation/pages/newProduct/newProduct': '.promotion >> nth=0',
    '/ancientArt/pages/twiceLevelShop1/twiceLevelShop': '.promotion >> nth=1',
    '/pageCopy/pages/topicSence/topicSence': '.promotion >> nth=2',
  },
  '/pages/center/center': {
    [`${ucenter}/address/address`]: '地址管理',
    [`${ucenter}/feedback/feedback`]: '意见反馈',
    [`${ucenter}/footprint/footprint`]: '足迹',
    [`${ucenter}/collect/collect`]: '收藏',
    [`${ucenter}/user/user`]: '.avatar',
    [`${ucenter}/joinAuction/joinAuction`]: '参拍',
    [`${ucenter}/myPurse/myPurse`]: '钱包',
    [`${jdpg}/blockChainJdpgIndex/blockChainJdpgIndex`]: '鉴定评估',
    '/zefDANFT/pages/myCard/myCard': '我的藏卡',
    '/zefDANFT/pages/PrizeRecord/PrizeRecord': '兑奖记录',
    '/zefDANFT/pages/resaleNFT/resaleNFT': '藏卡转售',
    '/zefDANFT/pages/remainder/remainder': '转售余额',
    '/pointsRedemption/pages/pointsMall/pointsMall': '积分兑换',
    '/myService/pages/myService/myService': '联系客服',
    '/pageCopy/pages/shareCode/shareCode': '分享',
    '/pageCopy/pages/shareActive/shareActive': '.activity',
    '/vip/pages/vipLevel/vipLevel': '我的会员',
    '/seriesNft/pages/transform/transform': '系列作品转赠',
    '/seriesNft/pages/saleWorks/saleWorks': '系列作品出售',
    '/seriesNft/pages/seriesCollect/seriesCollect': '系列作品收藏',
    '/culCreation/pages/allOrder/allOrder': '全部订单',
  },
  '/ancientArt/pages/index/index': {
    '/pages/first/first': '.home',
    '/pages/search/search': '.search',
    [`${notice}/indexNotice/indexNotice`]: '.notices',
    '/blockChain/pages/blockChainQklsy/qklsyIndex/qklsyIndex': '区块链溯源',
    '/blockChain/pages/blockChainQqzy/qqzyIndex/qqzyIndex': '确权确值',
    '/ancientArt/pages/topic/topic': '.auction.online',
    '/ancientArt/pages/otherModule/otherModule': '.auction.others',
    '/ancientArt/pages/aucOffline/aucOffline': '.auction.offline',
    '/ancientArt/pages/twiceLevelShop/twiceLevelShop': '瓷器',
    '/ancientArt/pages/cart/cart': '.tab:has-text("购物车")',
    '/ancientArt/pages/center/center': '.tab:has-text("我的")',
    '/ancientArt/pages/catalog/catalog': '.tab:has-text("分类")',
  },
  '/ancientArt/pages/catalog/catalog': { '/pages/categorySecond/categorySecond': '.banner' },
  '/ancientArt/pages/otherModule/otherModule': {
    '/blockChain/pages/blockChainHyxw/blockChainHyxw': '行业新闻',
    [`${cyjl}/cyjlindex/cyjlindex`]: '藏家交流',
    '/blockChain/pages/blockChainArtCenter/artCenterIndex/artCenterIndex': 'zuzu艺术中心',
    '/blockChain/pages/blockChainHakkaVillage/HakkaVillageIndex/HakkaVillageIndex': '平台亮点介绍',
    [`${zone}/memberZoneindex/memberZoneindex`]: '会员专区',
  },
  '/modernArt/pages/index/index': {
    '/modernArt/pages/brand/brand': '.channel:has-text("品牌")',
    '/modernArt/pages/topic/topic': '.channel:has-text("拍卖")',
    '/modernArt/pages/hotGoods/hotGoods': '.channel:has-text("一口价")',
    '/modernArt/pages/pickUpTheLeak/pickUpTheLeak': '.channel:has-text("捡漏秒杀")',
    '/modernArt/pages/newGoods/newGoods': 'uni-swiper-item >> nth=5',
    '/modernArt/pages/category/category': 'uni-swiper-item >> nth=0',
    '/modernArt/pages/goods/goods': '.card:has-text("橘子与陶罐")',
    '/modernArt/pages/auction/auction': '.card:has-text("蓝瓶与果子")',
    '/modernArt/pages/cart/cart': '.tab:has-text("购物车")',
    '/modernArt/pages/center/center': '.tab:has-text("我的")',
    '/modernArt/pages/catalog/catalog': '.tab:has-text("分类")',
  },
  '/culCreation/pages/index/index': {
    '/culCreation/pages/artist/artist': '.module:has-text("艺术家")',
    '/culCreation/pages/brand/brand': '.module:has-text("艺术机构")',
    '/culCreation/pages/search/search': '.search',
    '/culCreation/pages/currentType/currentType': 'uni-swiper-item >> nth=2',
    '/culCreation/pages/goodsDetail/goodsDetail': '.card:has-text("熊猫手办")',
    '/culCreation/pages/aucsDetail/aucsDetail': '.card:has-text("打盹的猫")',
    '/culCreation/pages/goodsCatalog/goodsCatalog': '.tab:has-text("分类")',
    '/culCreation/pages/aucProgame/aucProgame': '.tab:has-text("拍卖")',
    '/culCreation/pages/cart/cart': '.tab:has-text("购物车")',
    '/culCreation/pages/center/center': '.tab:has-text("我的")',
  },
  '/culCreation/pages/aucsDetail/aucsDetail': {
    '/pages/statementAuction/statementAuction': '说明',
    '/culCreation/pages/artistDetail/artistDetail': '.owner',
  },
  '/pages/live/live': { '/liveRooms/pages/liveRoom/liveRoom': '.room' },

  '/pages/auth/login/login': { '/pages/auth/register/register': '没有账号，去注册！' },
  '/pages/auth/reset/reset': {
    '/pages/auth/resetSuccess/resetSuccess': [
      write('请输入手机号', LIN),
      enterCode({ placeholder: '验证码' }),
      '下一步',
      write('请输入新密码', NEW_PASSWORD),
      write('请再次输入新密码', NEW_PASSWORD),
      '确定',
    ],
  },
  '/pages/auth/codeLogin/codeLogin': { '/pages/auth/login/login': '使用手机号密码登录' },
  '/pages/auth/accountLogin/accountLogin': {
    '/pages/auth/reset/reset': '忘记密码',
    '/pages/auth/areaCode/areaCode': '.area',
    '/pages/auth/codeLogin/codeLogin': '使用手机验证码登录',
  },
  '/zefDANFT/pages/auth/codeLogin/codeLogin': {
    '/zefDANFT/pages/auth/accountLogin/accountLogin': '使用手机号密码登录',
  },
  '/zefDANFT/pages/auth/accountLogin/accountLogin': {
    '/zefDANFT/pages/auth/reset/reset': '忘记密码',
    '/zefDANFT/pages/auth/codeLogin/codeLogin': '使用手机验证码登录',
  },
  '/zefDANFT/pages/auth/reset/reset': {
    '/zefDANFT/pages/auth/resetSuccess/resetSuccess': [
      write('请输入手机号', LIN),
      enterCode({ placeholder: '验证码' }),
      '下一步',
      write('请输入新密码', NEW_PASSWORD),
      write('请再次输入新密码', NEW_PASSWORD),
      '确定',
    ],
  },
  '/zefDANFT/pages/auth/resetSuccess/resetSuccess': { '/zefDANFT/pages/auth/login/login': '确定' },

  '/pageCopy/pages/topicSence/topicSence': { '/pages/auction/auction': '.card' },
  '/modernArt/pages/topic/topic': { '/pageCopy/pages/topicSence/topicSence': ['拍场', '.scene'] },

  '/pages/goods/goods': {
    '/pages/evaluations/evaluations': '评估报告',
    '/pages/authenticate/authenticate': '鉴定报告',
    '/pages/webView/webView': '3D空间',
    '/blockChain/pages/blockChainQklsy/qklsyDetails/qklsyDetails': '区块链溯源',
    '/blockChain/pages/blockChainQqzy/qqzyDetail/qqzyDetail': '确权转移',
    '/zefDANFT/pages/NFT_detail/NFT_detail': '同款数字藏品已发行',
    '/pages/checkout/checkout': ['.buy', '.confirm'],
  },
  '/ancientArt/pages/topic/topic': {
    '/ancientArt/pages/articleDetail/articleDetail': ['线上拍卖预告', '.row .title'],
  },
  '/ancientArt/pages/aucOffline/aucOffline': {
    '/pages/goods/goods': ['拍品展示', '.card:has-text("黄花梨圈椅")'],
    '/pages/auction/auction': ['拍品展示', '.card:has-text("兽面纹三足圆鼎")'],
    '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails': ['拍品展示', '.card:has-text("碧玉平安扣")'],
  },
  '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails': {
    '/pages/buyTogether/buyTogether/buyTogether': '参与合买',
    '/pages/buyTogether/buyTogetherRulesSuccess/buyTogetherRulesSuccess': '说明',
  },
  '/pages/buyTogether/buyTogether/buyTogether': {
    '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess': [writeIn('.amount', '1'), '.confirm'],
  },
  '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess': {
    '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord': '查看合买记录',
  },
  '/pages/checkout/checkout': {
    [`${ucenter}/couponSelect/couponSelect`]: '优惠券',
    '/pages/payResult/payResult': ['结算', pay],
  },

  '/culCreation/pages/allOrder/allOrder': {
    [`${ucenter}/afterSale/afterSale`]: '售后',
    '/pages/commentPost/commentPost': '立即评价',
  },
  '/culCreation/pages/allOrder/allOrder?tab=1': { [`${ucenter}/orderDetail/orderDetail`]: '.head' },
  '/culCreation/pages/allOrder/allOrder?tab=2': {
    [`${ucenter}/orderDetail/orderDetail`]: '.head',
    [`${ucenter}/successful/successful`]: [
      '.card:has-text("祭红釉碗") >> text=申请售后',
      '选择退款原因',
      '未按承诺时间发货',
      writeIn('.field:has-text("退款金额")', '1'),
      '提交申请',
    ],
  },
  '/culCreation/pages/allOrder/allOrder?tab=3': {
    [`${ucenter}/orderDetail/orderDetail`]: '.head',
    [`${ucenter}/expressInfo/expressInfo`]: '查看物流',
  },
  '/culCreation/pages/allOrder/allOrder?tab=4': {
    [`${ucenter}/orderDetail/orderDetail`]: '.head',
    [`${ucenter}/returnRefund/returnRefund`]: '申请售后',
  },
  [`${ucenter}/afterSale/afterSale`]: { [`${ucenter}/afterSaleDetail/afterSaleDetail`]: '.card' },
  [`${ucenter}/afterSaleDetail/afterSaleDetail`]: {
    [`${ucenter}/returnLogistics/returnLogistics`]: '填写退货物流',
  },

  [`${ucenter}/address/address`]: { [`${ucenter}/addressAdd/addressAdd`]: '编辑' },
  [`${ucenter}/user/user`]: {
    [`${ucenter}/accountSecurity/accountSecurity`]: '账号信息',
    [`${ucenter}/userInfoUpdate/updateNickname/updateNickname`]: '昵称',
    [`${ucenter}/privacyPolicy/privacyPolicy`]: '隐私保护政策',
    [`${ucenter}/serviceUserAgreement/serviceUserAgreement`]: 'Velmora交易服务用户协议',
    [`${ucenter}/platformRules/platformRules`]: 'Velmora规则',
    '/pointsRedemption/pages/zhengzhao/zhengzhao': '资质证照',
  },
  [`${ucenter}/accountSecurity/accountSecurity`]: {
    [`${ucenter}/accountContactInfo/accountContactInfo`]: '.button >> nth=0',
    [`${ucenter}/accountBindCard/accountBindCard`]: '.button >> nth=-1',
  },
  [`${ucenter}/userInfoUpdate/updatePhone/updatePhone`]: {
    [`${ucenter}/userInfoUpdate/resetPhoneSuccess/resetPhoneSuccess`]: [
      // the other phone has signed in by this number
      write('请输入新的手机号', LIN),
      enterCode(),
      '确定',
    ],
  },
  [`${ucenter}/userInfoUpdate/resetPassword/resetPassword`]: {
    [`${ucenter}/userInfoUpdate/resetPasswordSuccess/resetPasswordSuccess`]: [
      enterCode(),
      '下一步',
      write('限8~16个字符', NEW_PASSWORD),
      write('请再次输入新密码', NEW_PASSWORD),
      '确定',
    ],
  },
  '/verifyId/pages/verifyId/verifyId': {
    '/verifyId/pages/verifyResult/verifyResult': [
      write('请输入真实姓名', '林听松'),
      write('请输入证件号', '990101198806120014'),
      '确定',
    ],
  },
  '/vip/pages/vipLevel/vipLevel': {
    '/vip/pages/rewardWithdarw/rewardWithdarw': [
      async (app, sandbox) => (await advanceToDayOfMonth(sandbox, 25), app.page.reload()),
      '提现',
    ],
    '/vip/pages/applyWitharw/applyWitharw': ['提现', writeIn('.amount', '200'), '.confirm'],
  },
  [`${ucenter}/serviceUserAgreement/serviceUserAgreement`]: {
    [`${ucenter}/jingpaifuwu/jingpaifuwu`]: '.link:has-text("竞拍服务")',
    [`${ucenter}/zhiliangjianguan/zhiliangjianguan`]: '.link:has-text("质量")',
    [`${ucenter}/xiaofeizhequanyi/xiaofeizhequanyi`]: '.link:has-text("消费者")',
    [`${ucenter}/jinzhihexianzhi/jinzhihexianzhi`]: '.link:has-text("禁止")',
  },
  [`${ucenter}/myPurse/myPurse`]: {
    [`${ucenter}/couponList/couponList`]: '优惠券',
    [`${ucenter}/points/points`]: '会员积分',
    [`${ucenter}/deposit/deposit`]: '保证金',
  },
  [`${ucenter}/couponList/couponList`]: {
    [`${ucenter}/couponGoodsList/couponGoodsList`]: '.card >> nth=0',
    '/culCreation/pages/culCreationAuction/culCreationAuction': '.card:has-text("当代版画专场")',
    [`${ucenter}/couponRecord/couponRecord`]: ['购买优惠券', '购买记录'],
  },
  [`${ucenter}/points/points`]: {
    [`${ucenter}/pointsDetail/pointsDetail`]: '.details',
    [`${ucenter}/pointsExplain/pointsExplain`]: '.link',
  },
  [`${ucenter}/despoitMany/despoitMany`]: {
    [`${ucenter}/deposit/deposit`]: '艺术品保证金',
    '/culCreation/pages/digitalBond/digitalBond': '盲盒艺术品保证金',
    '/culCreation/pages/collectorBond/collectorBond': '藏家保证金',
  },
  [`${ucenter}/deposit/deposit`]: { [`${ucenter}/depositDetail/depositDetail`]: '.card' },
  '/culCreation/pages/collectorBond/collectorBond': {
    '/zefDANFT/pages/depositDetail/depositDetail': '.deposit',
  },
  '/culCreation/pages/culCreationAuction/culCreationAuction': {
    [`${ucenter}/paichangfuwu/paichangfuwu`]: ['缴纳保证金', '.link'],
    '/culCreation/pages/aucsDetail/aucsDetail': '.card:has-text("距")',
  },

  [`${jdpg}/blockChainJdpgIndex/blockChainJdpgIndex`]: {
    [`${jdpg}/appraisalList/appraisalList`]: '.orders',
    [`${jdpg}/identificationCategory/identificationCategory`]: '.apply',
    [`${jdpg}/blockChainJdpgCenter/blockChainJdpgCenter`]: 'Velmora鉴评中心',
    [`${jdpg}/blockChainJdpgExpert/blockChainJdpgExpert`]: '专业的鉴定团队',
    [`${jdpg}/methodsAndStandards/methodsAndStandards`]: '鉴定评估方法及标准',
    [`${jdpg}/identificationInstrument/identificationInstrument`]: '精良的鉴定仪器',
    [`${jdpg}/platform/platform`]: 'Velmora鉴定收费标准',
    [`${jdpg}/socialServices/socialServices`]: '鉴定评估步骤',
  },
  [`${jdpg}/identificationCategory/identificationCategory`]: {
    [`${jdpg}/identificationFlow/identificationFlow`]: '.process',
    [`${jdpg}/appraisalSubmit/appraisalSubmit`]: '瓷器',
  },
  [`${jdpg}/appraisalSubmit/appraisalSubmit`]: {
    [`${jdpg}/shootingGuide/shootingGuide`]: '.link',
    [`${jdpg}/appraisalNotice/appraisalNotice`]: '《Velmora鉴定须知》',
    [`${jdpg}/successfulApplication/successfulApplication`]: [
      ...['正视图', '侧视图', '俯视图'].map(addPhoto),
      (app) => app.screen().locator('textarea').fill('青花，底有款'),
      write('长、宽、高', '高 120'),
      ...['请选择藏品地区', '浙江省', '杭州市', '西湖区', '确定'],
      write('请填写您的手机号', LIN),
      enterCode(),
      '.consent .mark',
      '申请鉴定',
    ],
  },
  [`${jdpg}/appraisalList/appraisalList`]: {
    [`${jdpg}/appraisalDetails/appraisalDetails`]: '.card',
    [`${jdpg}/paymentOfAppraisalFee/paymentOfAppraisalFee`]: ['已通过，请支付鉴定费', '支付鉴定费'],
  },
  [`${cyjl}/cyjlindex/cyjlindex`]: {
    [`${cyjl}/cyjlMessage/cyjlMessage`]: '.section >> nth=0',
    [`${cyjl}/cyjlSpecial/cyjlSpecial`]: '.section:has-text("专题研究")',
    [`${cyjl}/cyjlLecture/cyjlLecture`]: '.section:has-text("藏品讲座")',
    [`${cyjl}/cyjlRecommendation/cyjlRecommendation`]: '.section:has-text("藏品推荐")',
    [`${cyjl}/cyjlActivities/cyjlActivities`]: '.section:has-text("系列活动")',
  },
  [`${cyjl}/cyjlSpecial/cyjlSpecial`]: {
    [`${cyjl}/cyjlSpecialDetail/cyjlSpecialDetail`]: '.post',
    [`${cyjl}/cyjlPost/cyjlPost`]: '发帖',
  },
  [`${cyjl}/cyjlLecture/cyjlLecture`]: { [`${cyjl}/cyjlLectureDetail/cyjlLectureDetail`]: '.card' },
  [`${cyjl}/cyjlActivities/cyjlActivities`]: {
    [`${cyjl}/cyjlActivitiesDetail/cyjlActivitiesDetail`]: '.poster',
  },
  [`${charity}/blockChainGyindex/blockChainGyindex`]: {
    [`${charity}/activityList/activityList`]: '.more',
    [`${charity}/disclosureInfoList/disclosureInfoList`]: ['使用计划', '.more'],
    [`${charity}/activityDetail/activityDetail`]: '.row .name',
    [`${charity}/disclosureInfo/disclosureInfo`]: ['审计报告', '第三季度善款审计报告'],
  },
  '/blockChain/pages/blockChainHyxw/blockChainHyxw': { '/pages/article/article': '.row' },

  [`${zone}/memberZoneindex/memberZoneindex`]: {
    [`${zone}/memberRules/memberRules`]: '.charter',
    [`${zone}/otherServices/otherServices`]: '藏品退货',
    [`${zone}/memberCollections/memberCollections`]: '藏品溯源',
    [`${zone}/memberActivityDetail/memberActivityDetail`]: '.cover',
    [`${zone}/memberOtherWeb/memberOtherWeb`]: '跨境电商',
    [`${zone}/memberOtherWeb1/memberOtherWeb1`]: '会员医养健康',
    [`${zone}/memberOtherWeb2/memberOtherWeb2`]: 'Velmo学院',
    [`${zone}/collectionRepurchase/collectionRepurchase`]: '藏品回购',
    [`${zone}/collectionTrusteeship/collectionTrusteeship`]: '藏品托管',
    [`${zone}/collectionExhibition/collectionExhibition`]: '藏品展销',
    [`${zone}/artInsurance/artInsurance`]: '艺术品保险',
  },
  [`${zone}/memberCollections/memberCollections`]: {
    [`${zone}/memberCollectionsDetail/memberCollectionsDetail`]: '区块链溯源',
  },
  [`${notice}/indexNotice/indexNotice`]: {
    [`${notice}/systemNotice/systemNotice`]: '.row >> nth=0',
    [`${notice}/communityNotice/communityNotice`]: '.row >> nth=1',
    [`${notice}/logisticsNotice/logisticsNotice`]: '.row >> nth=2',
  },
  [`${notice}/systemNotice/systemNotice`]: { [`${ucenter}/orderDetail/orderDetail`]: '恭喜您竞拍成功' },

  '/pointsRedemption/pages/pointsMall/pointsMall': {
    [`${ucenter}/points/points`]: '.tile.own',
    '/pointsRedemption/pages/pointsList/pointsList': '.tile.goods',
    '/pointsRedemption/pages/points/points': '.card',
  },
  '/pointsRedemption/pages/points/points': {
    '/pages/bockView/bockView': '.certificate',
    '/pointsRedemption/pages/pointsCheckout/pointsCheckout': ['立即兑换', '.confirm'],
  },

  '/zefDANFT/pages/zefDA-NFT/zefDA-NFT': {
    '/quillanCollection/pages/ShowDetail/ShowDetail': ['数字藏品', '.view'],
    '/zefDANFT/pages/zefDANFTsuccessful/zefDANFTsuccessful': [
      '数字藏品',
      '.card:has-text("清风劲节") >> text=购买',
      write('最多20个字符', '听松客'),
      write('查看签名时使用', 'a#1%'),
      '立即购买',
      '立即支付',
      pay,
    ],
    '/zefDANFT/pages/center/center': '.tab:has-text("我的")',
    '/quillanCollection/pages/index/index': '.tab:has-text("展馆")',
  },
  '/zefDANFT/pages/digitOrder/digitOrder': {
    '/zefDANFT/pages/NFTCouponSelect/NFTCouponSelect': '.choice >> nth=1',
  },
  '/zefDANFT/pages/myCenter/myCenter': {
    '/zefDANFT/pages/NFTCoupon/NFTCoupon': '.card.row',
    '/zefDANFT/pages/orderNft/orderNft': '待付款',
    '/zefDANFT/pages/selfPartakeResale/selfPartakeResale': '我的参拍',
    '/zefDANFT/pages/depositList/depositList': '藏卡保证金',
  },
  '/zefDANFT/pages/resaleNFT/resaleNFT': {
    '/zefDANFT/pages/resaleWish/resaleWish': '我要转售',
    '/zefDANFT/pages/resaleOut/resaleOut': '我卖出的',
    '/zefDANFT/pages/resaleTake/resaleTake': '我买到的',
  },
  '/zefDANFT/pages/resaleWish/resaleWish': { '/zefDANFT/pages/buyPricing/buyPricing': '.card' },
  '/zefDANFT/pages/cardList/cardList': {
    '/zefDANFT/pages/collectorResale/collectorResale': '.more',
    '/zefDANFT/pages/regulation/regulation': '规则介绍',
  },
  '/zefDANFT/pages/myCard/myCard': { '/zefDANFT/pages/cashPrize/cashPrize': '我要兑奖' },
  '/zefDANFT/pages/cashPrize/cashPrize': {
    '/zefDANFT/pages/PrizeVerification/PrizeVerification': ['.prize', '.confirm'],
  },
  '/zefDANFT/pages/PrizeVerification/PrizeVerification': {
    '/zefDANFT/pages/PrizeSuccess/PrizeSuccess': [enterCode({ isSent: true }), '确 定'],
  },
  '/zefDANFT/pages/nftCash/nftCash': {
    '/zefDANFT/pages/remainSuccess/remainSuccess': [writeIn('.amount', '20'), '.confirm'],
  },
  '/zefDANFT/pages/remainder/remainder': { '/zefDANFT/pages/nftCash/nftCash': '.withdraw' },

  '/seriesNft/pages/seriesCollect/seriesCollect': {
    '/seriesNft/pages/seriesDetail/seriesDetail': ['知道了', '.card'],
  },
  '/seriesNft/pages/seriesDetail/seriesDetail': {
    '/seriesNft/pages/seriesWork/seriesWork': ['.work', '.copy'],
    '/seriesNft/pages/seriesIsuer/seriesIsuer': ['.line', '.star'],
  },
  '/seriesNft/pages/seriesIsuer/seriesIsuer': {
    '/seriesNft/pages/seriesOrderDetail/seriesOrderDetail': ['发行', '.cell'],
  },
  '/seriesNft/pages/seriesWork/seriesWork?id=10003': { '/seriesNft/pages/transWorks/transWorks': '.give' },
  '/seriesNft/pages/saleWorks/saleWorks': {
    '/seriesNft/pages/salePage/salePage': '编辑',
    '/zefDANFT/pages/leakDetail/leakDetail': '.line >> nth=0',
  },
  '/seriesNft/pages/saleWorks/saleWorks?active=1': {
    '/zefDANFT/pages/leakDetail/leakDetail': '.line >> nth=0',
  },
  '/zefDANFT/pages/nftLeak/nftLeak': { '/zefDANFT/pages/leakDetail/leakDetail': '.buy' },

  '/quillanCollection/pages/PersonalCenter/PersonalCenter': {
    '/quillanCollection/pages/DigitalArtOrder/DigitalArtOrder': '数字艺术品订单',
  },
  '/quillanCollection/pages/DigitalArtOrder/DigitalArtOrder': {
    '/quillanCollection/pages/DigitalArtDetail/DigitalArtDetail': '.card',
  },
  '/quillanCollection/pages/specialShow/specialShow': {
    '/quillanCollection/pages/specialShowList/specialShowList': '.card',
  },
  '/quillanCollection/pages/CollectionArt/CollectionArt': {
    '/quillanCollection/pages/CollectionArtDetail/CollectionArtDetail': '.work',
  },
  '/quillanCollection/pages/index/index': {
    '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess': ['购买', pay],
  },
  '/quillanCollection/pages/pavilionDetail/pavilionDetail?pavilionId=5': {
    '/quillanCollection/pages/editTitle/editTitle': '.foot .button',
  },
  '/quillanCollection/pages/pavilionDetail/pavilionDetail': {
    '/quillanCollection/pages/webVr/webVr': '进入博物馆',
  },
}

/** Steps that need what was typed in the step before: alone they lead back to that. */
export const steps: Partial<Record<PagePath, PagePath>> = {
  '/pages/auth/resetTwo/resetTwo': '/pages/auth/reset/reset',
  '/zefDANFT/pages/auth/resetTwo/resetTwo': '/zefDANFT/pages/auth/reset/reset',
  [`${ucenter}/userInfoUpdate/updatePassword/updatePassword`]: `${ucenter}/userInfoUpdate/resetPassword/resetPassword`,
}

/** Pages that no control opens for the user who walks here, by what they are. */
export const pagesWithoutLink: Record<string, PagePath[]> = {
  // the first start; who has not proved a name; who has bought with nobody yet; who has signed on this phone
  'that show only at times': [
    '/pages/guide/guide',
    '/verifyId/pages/verifyId/verifyId',
    '/pages/buyTogether/buyTogetherList/buyTogetherList',
    '/zefDANFT/pages/digitOrder/digitOrder',
  ],
  // registered all the same, and one that is empty
  'that are parts of others': [
    '/lib/update/index',
    '/lib/coupon-window/index',
    '/lib/home/index',
    '/seriesNft/pages/seriesNft/seriesNft',
  ],
  'of the account that nothing asks for any more': [
    '/pages/auth/accountLogin/accountLogin',
    '/pages/auth/bindPhone/bindPhone',
    '/pages/auth/setPassword/setPassword',
    '/ucenter/pages/ucenter/userInfoUpdate/updatePhone/updatePhone',
    '/ucenter/pages/ucenter/userInfoUpdate/resetPassword/resetPassword',
  ],
  // a banner, a notice, a code
  'that only a link of the platform opens': [
    '/pages/buyTogether/buyTogetherRules/buyTogetherRules',
    '/pages/confirmOrder/confirmOrder',
    '/ucenter/pages/ucenter/levelExplain/levelExplain',
    '/ucenter/pages/ucenter/despoitMany/despoitMany',
    '/blockChain/pages/blockChainPttz/pttzIndex/pttzIndex',
    '/blockChain/pages/blockChainCjtz/cjtzIndex/cjtzIndex',
    '/blockChain/pages/blockChainGy/blockChainGyindex/blockChainGyindex',
    '/blockChain/pages/blockChainMusicFestival/MusicFestivalIndex/MusicFestivalIndex',
    '/blockChain/pages/blockChainZhuBao/blockChainZhuBao',
    '/navModule/pages/memberZone/memberPass/memberPass',
    '/navModule/pages/memberZone/memberPassQuery/memberPassQuery',
    '/navModule/pages/memberZone/returnInstructions/returnInstructions',
    '/navModule/pages/platformIntroduction/platformIntroduction',
    '/pageCopy/pages/topicTips/topicTips',
    '/verifyId/pages/verifyInfo/verifyInfo',
  ],
  'of the malls that only a link of the platform opens': [
    '/culCreation/pages/goodsType/goodsType',
    '/pages/index1/index',
    '/pages/index1/index1',
    '/ancientArt/pages/live/live',
    '/ancientArt/pages/topicRule/topicRule',
    '/ancientArt/pages/aucOfflineRule/aucOfflineRule',
    '/culCreation/pages/authorProduct/authorProduct',
  ],
  'of digital art that only a link of the platform opens': [
    '/zefDANFT/pages/cardList/cardList',
    '/zefDANFT/pages/myCenter/myCenter',
    '/zefDANFT/pages/nftLeak/nftLeak',
    '/quillanCollection/pages/myExhibition/myExhibition',
    '/quillanCollection/pages/PersonalCenter/PersonalCenter',
    '/quillanCollection/pages/CollectionArt/CollectionArt',
    '/quillanCollection/pages/specialShow/specialShow',
    '/quillanCollection/pages/specialShowDetail/specialShowDetail',
    '/quillanCollection/pages/aboutQuillanCollection/aboutQuillanCollection',
    '/quillanCollection/pages/pavilionDetail/pavilionDetail',
  ],
}
