import type { PagePath } from '../src/app/routes'
import { LIN, type App, type Sandbox } from './fixtures'
import { advanceToDayOfMonth, paymentPage, enterSmsCode, fill, tinyPhoto } from './steps'

/**
 * One step on the way to a page. A string is tapped: it is either a text on screen, or a selector if it begins with a
 * dot or `uni-`. A function does anything else, such as typing or paying, and runs once all requests have finished.
 */
export type NavigationStep = string | ((app: App, sandbox: Sandbox) => Promise<unknown>)
/** The pages that users can reach from a certain page, each with the steps that lead there. */
type Links = Partial<Record<PagePath, NavigationStep | NavigationStep[]>>

const appraisalFolder = '/blockChain/pages/blockChainJdpg'
const communityFolder = '/blockChain/pages/blockChainCyjl'
const charityFolder = '/blockChain/pages/blockChainGy'
const accountFolder = '/ucenter/pages/ucenter'
const memberFolder = '/navModule/pages/memberZone'
const noticeFolder = '/navModule/pages/notice'

const fillPlaceholder =
  (placeholder: string, text: string): NavigationStep =>
  (app) =>
    fill(app, placeholder, text)
/** Fills in the only input inside a container. */
const fillInput =
  (container: string, text: string): NavigationStep =>
  (app) =>
    app.screen().locator(`${container} input`).fill(text)
/** Enters the SMS code that was sent to Lin. */
const enterCode =
  (options: Parameters<typeof enterSmsCode>[3] = {}): NavigationStep =>
  (app, sandbox) =>
    enterSmsCode(app, sandbox, LIN, options)
const confirmPayment: NavigationStep = (app) => paymentPage(app).getByText('确认支付').tap()

const addPhoto =
  (label: string): NavigationStep =>
  async (app) => {
    const chooser = await app.openFileChooser(() => app.screen().locator('.add', { hasText: label }).tap())
    await chooser.setFiles({ name: `${label}.png`, mimeType: 'image/png', buffer: tinyPhoto })
  }

const NEW_PASSWORD = 'Qingwa2027'

export const linksByPage: Record<string, Links> = {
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
    [`${accountFolder}/address/address`]: '地址管理',
    [`${accountFolder}/feedback/feedback`]: '意见反馈',
    [`${accountFolder}/footprint/footprint`]: '足迹',
    [`${accountFolder}/collect/collect`]: '收藏',
    [`${accountFolder}/user/user`]: '.avatar',
    [`${accountFolder}/joinAuction/joinAuction`]: '参拍',
    [`${accountFolder}/myPurse/myPurse`]: '钱包',
    [`${appraisalFolder}/blockChainJdpgIndex/blockChainJdpgIndex`]: '鉴定评估',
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
  [`${accountFolder}/joinAuction/joinAuction`]: {
    '/zefDANFT/pages/selfPartakeResale/selfPartakeResale': '数字藏卡',
  },
  '/ancientArt/pages/index/index': {
    '/pages/first/first': '.home',
    '/pages/search/search': '.search',
    [`${noticeFolder}/indexNotice/indexNotice`]: '.notices',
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
    [`${communityFolder}/cyjlindex/cyjlindex`]: '藏家交流',
    '/blockChain/pages/blockChainArtCenter/artCenterIndex/artCenterIndex': 'zuzu艺术中心',
    '/blockChain/pages/blockChainHakkaVillage/HakkaVillageIndex/HakkaVillageIndex': '平台亮点介绍',
    [`${memberFolder}/memberZoneindex/memberZoneindex`]: '会员专区',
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
      fillPlaceholder('请输入手机号', LIN),
      enterCode({ placeholder: '验证码' }),
      '下一步',
      fillPlaceholder('请输入新密码', NEW_PASSWORD),
      fillPlaceholder('请再次输入新密码', NEW_PASSWORD),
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
      fillPlaceholder('请输入手机号', LIN),
      enterCode({ placeholder: '验证码' }),
      '下一步',
      fillPlaceholder('请输入新密码', NEW_PASSWORD),
      fillPlaceholder('请再次输入新密码', NEW_PASSWORD),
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
    // buy a single product instead of the cart, which contains products of several sellers. If they are paid together,
    // only the phone that has paid shows the result, but the test also opens this page on another phone
    '/pages/payResult/payResult': ['.buy', '.confirm', '结算', confirmPayment],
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
    '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess': [fillInput('.amount', '1'), '.confirm'],
  },
  '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess': {
    '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord': '查看合买记录',
  },
  '/pages/checkout/checkout': {
    [`${accountFolder}/couponSelect/couponSelect`]: '优惠券',
  },

  '/culCreation/pages/allOrder/allOrder': {
    [`${accountFolder}/afterSale/afterSale`]: '售后',
    '/pages/commentPost/commentPost': '立即评价',
  },
  '/culCreation/pages/allOrder/allOrder?tab=1': { [`${accountFolder}/orderDetail/orderDetail`]: '.head' },
  '/culCreation/pages/allOrder/allOrder?tab=2': {
    [`${accountFolder}/orderDetail/orderDetail`]: '.head',
    [`${accountFolder}/successful/successful`]: [
      '.card:has-text("祭红釉碗") >> text=申请售后',
      '选择退款原因',
      '未按承诺时间发货',
      fillInput('.field:has-text("退款金额")', '1'),
      '提交申请',
    ],
  },
  '/culCreation/pages/allOrder/allOrder?tab=3': {
    [`${accountFolder}/orderDetail/orderDetail`]: '.head',
    [`${accountFolder}/expressInfo/expressInfo`]: '查看物流',
  },
  '/culCreation/pages/allOrder/allOrder?tab=4': {
    [`${accountFolder}/orderDetail/orderDetail`]: '.head',
    [`${accountFolder}/returnRefund/returnRefund`]: '申请售后',
  },
  '/culCreation/pages/allOrder/allOrder?headSort=2': {
    '/seriesNft/pages/seriesDetail/seriesDetail': ['系列NFT作品', '作品欣赏'],
  },
  [`${accountFolder}/afterSale/afterSale`]: { [`${accountFolder}/afterSaleDetail/afterSaleDetail`]: '.card' },
  [`${accountFolder}/afterSaleDetail/afterSaleDetail`]: {
    [`${accountFolder}/returnLogistics/returnLogistics`]: '填写退货物流',
  },

  [`${accountFolder}/address/address`]: { [`${accountFolder}/addressAdd/addressAdd`]: '编辑' },
  [`${accountFolder}/user/user`]: {
    [`${accountFolder}/accountSecurity/accountSecurity`]: '账号信息',
    [`${accountFolder}/userInfoUpdate/updateNickname/updateNickname`]: '昵称',
    [`${accountFolder}/privacyPolicy/privacyPolicy`]: '隐私保护政策',
    [`${accountFolder}/serviceUserAgreement/serviceUserAgreement`]: 'Velmora交易服务用户协议',
    [`${accountFolder}/platformRules/platformRules`]: 'Velmora规则',
    '/pointsRedemption/pages/zhengzhao/zhengzhao': '资质证照',
  },
  [`${accountFolder}/accountSecurity/accountSecurity`]: {
    [`${accountFolder}/accountContactInfo/accountContactInfo`]: '.button >> nth=0',
    [`${accountFolder}/accountBindCard/accountBindCard`]: '.button >> nth=-1',
  },
  [`${accountFolder}/userInfoUpdate/updatePhone/updatePhone`]: {
    [`${accountFolder}/userInfoUpdate/resetPhoneSuccess/resetPhoneSuccess`]: [
      // keep the current number, because this test compares the page with a second phone that uses the same account
      fillPlaceholder('请输入新的手机号', LIN),
      enterCode(),
      '确定',
    ],
  },
  [`${accountFolder}/userInfoUpdate/resetPassword/resetPassword`]: {
    [`${accountFolder}/userInfoUpdate/resetPasswordSuccess/resetPasswordSuccess`]: [
      enterCode(),
      '下一步',
      fillPlaceholder('限8~16个字符', NEW_PASSWORD),
      fillPlaceholder('请再次输入新密码', NEW_PASSWORD),
      '确定',
    ],
  },
  '/verifyId/pages/verifyId/verifyId': {
    '/verifyId/pages/verifyResult/verifyResult': [
      fillPlaceholder('请输入真实姓名', '林听松'),
      fillPlaceholder('请输入证件号', '990101198806120014'),
      '确定',
    ],
  },
  '/vip/pages/vipLevel/vipLevel': {
    '/vip/pages/rewardWithdarw/rewardWithdarw': [
      async (app, sandbox) => (await advanceToDayOfMonth(sandbox, 25), app.page.reload()),
      '提现',
    ],
    '/vip/pages/applyWitharw/applyWitharw': ['提现', fillInput('.amount', '200'), '.confirm'],
  },
  [`${accountFolder}/serviceUserAgreement/serviceUserAgreement`]: {
    [`${accountFolder}/jingpaifuwu/jingpaifuwu`]: '.link:has-text("竞拍服务")',
    [`${accountFolder}/zhiliangjianguan/zhiliangjianguan`]: '.link:has-text("质量")',
    [`${accountFolder}/xiaofeizhequanyi/xiaofeizhequanyi`]: '.link:has-text("消费者")',
    [`${accountFolder}/jinzhihexianzhi/jinzhihexianzhi`]: '.link:has-text("禁止")',
  },
  [`${accountFolder}/myPurse/myPurse`]: {
    [`${accountFolder}/couponList/couponList`]: '优惠券',
    [`${accountFolder}/points/points`]: '会员积分',
    [`${accountFolder}/deposit/deposit`]: '保证金',
  },
  [`${accountFolder}/couponList/couponList`]: {
    [`${accountFolder}/couponGoodsList/couponGoodsList`]: '.card >> nth=0',
    '/culCreation/pages/culCreationAuction/culCreationAuction': '.card:has-text("当代版画专场")',
    [`${accountFolder}/couponRecord/couponRecord`]: ['购买优惠券', '购买记录'],
  },
  [`${accountFolder}/points/points`]: {
    [`${accountFolder}/pointsDetail/pointsDetail`]: '.details',
    [`${accountFolder}/pointsExplain/pointsExplain`]: '.link',
  },
  [`${accountFolder}/despoitMany/despoitMany`]: {
    [`${accountFolder}/deposit/deposit`]: '艺术品保证金',
    '/culCreation/pages/digitalBond/digitalBond': '盲盒艺术品保证金',
    '/culCreation/pages/collectorBond/collectorBond': '藏家保证金',
  },
  [`${accountFolder}/deposit/deposit`]: { [`${accountFolder}/depositDetail/depositDetail`]: '.card' },
  '/culCreation/pages/collectorBond/collectorBond': {
    '/zefDANFT/pages/depositDetail/depositDetail': '.deposit',
  },
  '/culCreation/pages/culCreationAuction/culCreationAuction': {
    [`${accountFolder}/paichangfuwu/paichangfuwu`]: ['缴纳保证金', '.link'],
    '/culCreation/pages/aucsDetail/aucsDetail': '.card:has-text("距")',
  },

  [`${appraisalFolder}/blockChainJdpgIndex/blockChainJdpgIndex`]: {
    [`${appraisalFolder}/appraisalList/appraisalList`]: '.orders',
    [`${appraisalFolder}/identificationCategory/identificationCategory`]: '.apply',
    [`${appraisalFolder}/blockChainJdpgCenter/blockChainJdpgCenter`]: 'Velmora鉴评中心',
    [`${appraisalFolder}/blockChainJdpgExpert/blockChainJdpgExpert`]: '专业的鉴定团队',
    [`${appraisalFolder}/methodsAndStandards/methodsAndStandards`]: '鉴定评估方法及标准',
    [`${appraisalFolder}/identificationInstrument/identificationInstrument`]: '精良的鉴定仪器',
    [`${appraisalFolder}/platform/platform`]: 'Velmora鉴定收费标准',
    [`${appraisalFolder}/socialServices/socialServices`]: '鉴定评估步骤',
  },
  [`${appraisalFolder}/identificationCategory/identificationCategory`]: {
    [`${appraisalFolder}/identificationFlow/identificationFlow`]: '.process',
    [`${appraisalFolder}/appraisalSubmit/appraisalSubmit`]: '瓷器',
  },
  [`${appraisalFolder}/appraisalSubmit/appraisalSubmit`]: {
    [`${appraisalFolder}/shootingGuide/shootingGuide`]: '.link',
    [`${appraisalFolder}/appraisalNotice/appraisalNotice`]: '《Velmora鉴定须知》',
    [`${appraisalFolder}/successfulApplication/successfulApplication`]: [
      ...['正视图', '侧视图', '俯视图'].map(addPhoto),
      (app) => app.screen().locator('textarea').fill('青花，底有款'),
      fillPlaceholder('长、宽、高', '高 120'),
      ...['请选择藏品地区', '浙江省', '杭州市', '西湖区', '确定'],
      fillPlaceholder('请填写您的手机号', LIN),
      enterCode(),
      '.consent .mark',
      '申请鉴定',
    ],
  },
  [`${appraisalFolder}/appraisalList/appraisalList`]: {
    [`${appraisalFolder}/appraisalDetails/appraisalDetails`]: '.card',
    [`${appraisalFolder}/paymentOfAppraisalFee/paymentOfAppraisalFee`]: [
      '已通过，请支付鉴定费',
      '支付鉴定费',
    ],
  },
  [`${communityFolder}/cyjlindex/cyjlindex`]: {
    [`${communityFolder}/cyjlMessage/cyjlMessage`]: '.section >> nth=0',
    [`${communityFolder}/cyjlSpecial/cyjlSpecial`]: '.section:has-text("专题研究")',
    [`${communityFolder}/cyjlLecture/cyjlLecture`]: '.section:has-text("藏品讲座")',
    [`${communityFolder}/cyjlRecommendation/cyjlRecommendation`]: '.section:has-text("藏品推荐")',
    [`${communityFolder}/cyjlActivities/cyjlActivities`]: '.section:has-text("系列活动")',
  },
  [`${communityFolder}/cyjlSpecial/cyjlSpecial`]: {
    [`${communityFolder}/cyjlSpecialDetail/cyjlSpecialDetail`]: '.post',
    [`${communityFolder}/cyjlPost/cyjlPost`]: '发帖',
  },
  [`${communityFolder}/cyjlLecture/cyjlLecture`]: {
    [`${communityFolder}/cyjlLectureDetail/cyjlLectureDetail`]: '.card',
  },
  [`${communityFolder}/cyjlActivities/cyjlActivities`]: {
    [`${communityFolder}/cyjlActivitiesDetail/cyjlActivitiesDetail`]: '.poster',
  },
  [`${charityFolder}/blockChainGyindex/blockChainGyindex`]: {
    [`${charityFolder}/activityList/activityList`]: '.more',
    [`${charityFolder}/disclosureInfoList/disclosureInfoList`]: ['使用计划', '.more'],
    [`${charityFolder}/activityDetail/activityDetail`]: '.row .name',
    [`${charityFolder}/disclosureInfo/disclosureInfo`]: ['审计报告', '第三季度善款审计报告'],
  },
  '/blockChain/pages/blockChainHyxw/blockChainHyxw': { '/pages/article/article': '.row' },

  [`${memberFolder}/memberZoneindex/memberZoneindex`]: {
    [`${memberFolder}/memberRules/memberRules`]: '.charter',
    [`${memberFolder}/otherServices/otherServices`]: '藏品退货',
    [`${memberFolder}/memberCollections/memberCollections`]: '藏品溯源',
    [`${memberFolder}/memberActivityDetail/memberActivityDetail`]: '.cover',
    [`${memberFolder}/memberOtherWeb/memberOtherWeb`]: '跨境电商',
    [`${memberFolder}/memberOtherWeb1/memberOtherWeb1`]: '会员医养健康',
    [`${memberFolder}/memberOtherWeb2/memberOtherWeb2`]: 'Velmo学院',
    [`${memberFolder}/collectionRepurchase/collectionRepurchase`]: '藏品回购',
    [`${memberFolder}/collectionTrusteeship/collectionTrusteeship`]: '藏品托管',
    [`${memberFolder}/collectionExhibition/collectionExhibition`]: '藏品展销',
    [`${memberFolder}/artInsurance/artInsurance`]: '艺术品保险',
  },
  [`${memberFolder}/memberCollections/memberCollections`]: {
    [`${memberFolder}/memberCollectionsDetail/memberCollectionsDetail`]: '区块链溯源',
  },
  [`${noticeFolder}/indexNotice/indexNotice`]: {
    [`${noticeFolder}/systemNotice/systemNotice`]: '.row >> nth=0',
    [`${noticeFolder}/communityNotice/communityNotice`]: '.row >> nth=1',
    [`${noticeFolder}/logisticsNotice/logisticsNotice`]: '.row >> nth=2',
  },
  [`${noticeFolder}/systemNotice/systemNotice`]: {
    [`${accountFolder}/orderDetail/orderDetail`]: '恭喜您竞拍成功',
  },

  '/pointsRedemption/pages/pointsMall/pointsMall': {
    [`${accountFolder}/points/points`]: '.tile.own',
    '/pointsRedemption/pages/pointsList/pointsList': '.tile.goods',
    '/pointsRedemption/pages/points/points': '.card',
  },
  '/pointsRedemption/pages/points/points': {
    '/pages/bockView/bockView': '.certificate',
    '/pages/evaluations/evaluations': '鉴定报告',
    '/pointsRedemption/pages/pointsCheckout/pointsCheckout': ['立即兑换', '.confirm'],
  },

  '/zefDANFT/pages/zefDA-NFT/zefDA-NFT': {
    '/quillanCollection/pages/ShowDetail/ShowDetail': ['数字藏品', '.view'],
    '/zefDANFT/pages/zefDANFTsuccessful/zefDANFTsuccessful': [
      '数字藏品',
      '.card:has-text("清风劲节") >> text=购买',
      fillPlaceholder('最多20个字符', '听松客'),
      fillPlaceholder('查看签名时使用', 'a#1%'),
      '立即购买',
      '立即支付',
      confirmPayment,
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
    '/zefDANFT/pages/remainSuccess/remainSuccess': [fillInput('.amount', '20'), '.confirm'],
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
    '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess': ['购买', confirmPayment],
  },
  '/quillanCollection/pages/pavilionDetail/pavilionDetail?pavilionId=5': {
    '/quillanCollection/pages/editTitle/editTitle': '.foot .button',
  },
  '/quillanCollection/pages/pavilionDetail/pavilionDetail': {
    '/quillanCollection/pages/webVr/webVr': '进入博物馆',
  },
}

/**
 * For pages that need the input of a previous page: the path of that previous page. If users open such a page by URL,
 * the app redirects them to the previous page.
 */
export const previousPageByPath: Partial<Record<PagePath, PagePath>> = {
  '/pages/auth/resetTwo/resetTwo': '/pages/auth/reset/reset',
  '/zefDANFT/pages/auth/resetTwo/resetTwo': '/zefDANFT/pages/auth/reset/reset',
  [`${accountFolder}/userInfoUpdate/updatePassword/updatePassword`]: `${accountFolder}/userInfoUpdate/resetPassword/resetPassword`,
}

/** Pages that the demo user can't reach by tapping, grouped by the reason. The keys are part of test titles. */
export const pagesWithoutLink: Record<string, PagePath[]> = {
  // the app shows the first page only at its first start. The others are for users without a verified identity, users
  // without a group buy, and buyers with a stored signature
  'pages shown only in certain situations': [
    '/pages/guide/guide',
    '/verifyId/pages/verifyId/verifyId',
    '/pages/buyTogether/buyTogetherList/buyTogetherList',
    '/zefDANFT/pages/digitOrder/digitOrder',
  ],
  // components that are also registered as pages, and an empty page
  'pages that are embedded in other pages': [
    '/lib/update/index',
    '/lib/coupon-window/index',
    '/lib/home/index',
    '/seriesNft/pages/seriesNft/seriesNft',
  ],
  'account pages that no other page links to': [
    '/pages/auth/accountLogin/accountLogin',
    '/pages/auth/bindPhone/bindPhone',
    '/pages/auth/setPassword/setPassword',
    '/ucenter/pages/ucenter/userInfoUpdate/updatePhone/updatePhone',
    '/ucenter/pages/ucenter/userInfoUpdate/resetPassword/resetPassword',
  ],
  // banners, notices and QR codes contain the links to these pages
  'pages opened only by links from the server': [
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
  'mall pages opened only by links from the server': [
    '/culCreation/pages/goodsType/goodsType',
    '/pages/index1/index',
    '/pages/index1/index1',
    '/ancientArt/pages/live/live',
    '/ancientArt/pages/topicRule/topicRule',
    '/ancientArt/pages/aucOfflineRule/aucOfflineRule',
    '/culCreation/pages/authorProduct/authorProduct',
  ],
  'digital-art pages opened only by links from the server': [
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
