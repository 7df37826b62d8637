export interface RouteRecord {
  /** Initial title in the navigation bar. If missing, the framework shows the default from pages.json. */
  title?: string
  /** Title in the English version. If missing, the Chinese title is shown. */
  englishTitle?: string
  /** The page draws its own navigation bar. */
  hasOwnBar?: boolean
  isTab?: boolean
  /** The system's back action leaves the app. */
  exitsOnBack?: boolean
  /** For information only: the page was rendered natively in an earlier version of the app. */
  wasNative?: boolean
  /** For information only: the page is a component that is also registered as a page. */
  isComponent?: boolean
  canPullToRefresh?: boolean
  /** The background is transparent, so that the previous page stays visible. */
  isPopUp?: boolean
  navigationBarColor?: string
  /** The page has a cream-colored background instead of a white one. */
  hasPaperBackground?: boolean
  /**
   * The next items of a list are loaded when the user is this close to the end of the page, in px. Larger than the
   * default if there is other content below the list. Must be smaller than the height that the next items add to the
   * page: otherwise, the framework doesn't report the new end of the page.
   */
  reachBottomDistance?: number
  titleColor?: 'white'
}

const createRoute = (title?: string, options: Omit<RouteRecord, 'title'> = {}): RouteRecord => ({
  title,
  ...options,
})

/** All pages of the app. The app starts at the first page in this list. */
export const routes = {
  '/pages/guide/guide': createRoute('Velmora', { hasOwnBar: true, exitsOnBack: true }),
  '/pages/first/first': createRoute('Velmora', { hasOwnBar: true, isTab: true, exitsOnBack: true }),
  '/pages/index1/index': createRoute('古代首页', { hasOwnBar: true }),
  '/pages/index1/index1': createRoute('古代首页', { hasOwnBar: true }),
  '/pages/center/center': createRoute('个人中心', { hasOwnBar: true, isTab: true, exitsOnBack: true }),
  '/pages/live/live': createRoute('直播', {
    hasPaperBackground: true,
    hasOwnBar: true,
    isTab: true,
    exitsOnBack: true,
  }),
  '/pages/cart/cart': createRoute('购物车', { hasPaperBackground: true, isTab: true, exitsOnBack: true }),
  '/pages/category/category': createRoute('分类'),
  '/pages/categorySecond/categorySecond': createRoute('分类'),
  '/pages/carefullyChosen/carefullyChosen': createRoute('名家精选', { englishTitle: 'Featured masters' }),
  '/pages/buyTogether/buyTogetherList/buyTogetherList': createRoute('合买专区'),
  '/pages/buyTogether/buyTogetherRules/buyTogetherRules': createRoute('合买规则'),
  '/pages/buyTogether/buyTogether/buyTogether': createRoute('参与合买'),
  '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails': createRoute('合买商品详情'),
  '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord': createRoute('合买记录'),
  '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess': createRoute('参与合买'),
  '/pages/buyTogether/buyTogetherRulesSuccess/buyTogetherRulesSuccess': createRoute('合买说明'),
  '/pages/auth/login/login': createRoute('登录', { englishTitle: 'Sign in' }),
  '/pages/auth/accountLogin/accountLogin': createRoute('登录'),
  '/pages/auth/reset/reset': createRoute('重置密码', { englishTitle: 'Reset password' }),
  '/pages/auth/codeLogin/codeLogin': createRoute('登录', { englishTitle: 'Sign in' }),
  '/pages/auth/resetTwo/resetTwo': createRoute('重置密码', { englishTitle: 'Reset password' }),
  '/pages/auth/register/register': createRoute('注册账号'),
  '/pages/auth/resetSuccess/resetSuccess': createRoute('重置密码', { englishTitle: 'Reset password' }),
  '/pages/auth/bindPhone/bindPhone': createRoute('绑定手机号'),
  '/pages/auth/setPassword/setPassword': createRoute('设置登录密码'),
  '/pages/auth/areaCode/areaCode': createRoute('选择手机号归属地'),
  '/pages/payResult/payResult': createRoute('付款结果', { englishTitle: 'Payment result' }),
  '/pages/commentPost/commentPost': createRoute('评价', { englishTitle: 'Write a review' }),
  '/pages/search/search': createRoute('搜索', { englishTitle: 'Search' }),
  '/pages/checkout/checkout': createRoute('填写订单', { englishTitle: 'Confirm your order' }),
  '/pages/goods/goods': createRoute('商品详情', { englishTitle: 'Product details', wasNative: true }),
  '/pages/auction/auction': createRoute('商品详情', { englishTitle: 'Product details', wasNative: true }),
  '/pages/evaluations/evaluations': createRoute('评估报告', { englishTitle: 'Appraisal report' }),
  '/pages/authenticate/authenticate': createRoute('鉴定报告', { englishTitle: 'Appraisal report' }),
  '/pages/article/article': createRoute(''),
  '/pages/confirmOrder/confirmOrder': createRoute('订单详情', {
    englishTitle: 'Order details',
    hasPaperBackground: true,
  }),
  '/pages/statementAuction/statementAuction': createRoute('拍卖说明'),
  '/pages/bockView/bockView': createRoute(),
  '/pages/webView/webView': createRoute(''),
  '/lib/update/index': createRoute(undefined, { hasOwnBar: true, isPopUp: true }),

  '/lib/coupon-window/index': createRoute(),
  '/lib/home/index': createRoute(undefined, { isComponent: true }),

  '/ucenter/pages/ucenter/accountSecurity/accountSecurity': createRoute('账号安全', {
    englishTitle: 'Account security',
  }),
  '/ucenter/pages/ucenter/accountContactInfo/accountContactInfo': createRoute('联系方式', {
    englishTitle: 'Contact details',
  }),
  '/ucenter/pages/ucenter/accountBindCard/accountBindCard': createRoute('银行卡绑定', {
    englishTitle: 'Link a bank card',
  }),
  '/ucenter/pages/ucenter/address/address': createRoute('地址管理', { englishTitle: 'Addresses' }),
  '/ucenter/pages/ucenter/addressAdd/addressAdd': createRoute('编辑地址', { englishTitle: 'Edit address' }),
  '/ucenter/pages/ucenter/feedback/feedback': createRoute('意见反馈', { englishTitle: 'Feedback' }),
  '/ucenter/pages/ucenter/footprint/footprint': createRoute('我的足迹', {
    englishTitle: 'Viewed products',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/orderDetail/orderDetail': createRoute('订单详情', {
    englishTitle: 'Order details',
  }),
  '/ucenter/pages/ucenter/couponList/couponList': createRoute('优惠券', { englishTitle: 'Coupons' }),
  '/ucenter/pages/ucenter/couponRecord/couponRecord': createRoute(''),
  '/ucenter/pages/ucenter/couponGoodsList/couponGoodsList': createRoute(''),
  '/ucenter/pages/ucenter/couponSelect/couponSelect': createRoute('选择优惠券', {
    englishTitle: 'Choose coupons',
  }),
  '/ucenter/pages/ucenter/collect/collect': createRoute('我的收藏', {
    englishTitle: 'Favorites',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/user/user': createRoute('我的设置', { englishTitle: 'Settings' }),
  '/ucenter/pages/ucenter/joinAuction/joinAuction': createRoute('我的参拍', {
    englishTitle: 'My auctions',
  }),
  '/ucenter/pages/ucenter/points/points': createRoute('我的积分', {
    englishTitle: 'My points',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/pointsDetail/pointsDetail': createRoute('积分明细', {
    englishTitle: 'Points history',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/levelExplain/levelExplain': createRoute('等级与成长值说明'),
  '/ucenter/pages/ucenter/deposit/deposit': createRoute('艺术品保证金', {
    englishTitle: 'Artwork deposits',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/depositDetail/depositDetail': createRoute('保证金详情', {
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/afterSale/afterSale': createRoute('售后订单', {
    englishTitle: 'After-sales orders',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail': createRoute('售后详情', {
    englishTitle: 'After-sales details',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/returnLogistics/returnLogistics': createRoute('填写退货物流', {
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/successful/successful': createRoute('等待结果'),
  '/ucenter/pages/ucenter/expressInfo/expressInfo': createRoute('物流追踪'),
  '/ucenter/pages/ucenter/pointsExplain/pointsExplain': createRoute('积分说明', {
    englishTitle: 'About points',
  }),
  '/ucenter/pages/ucenter/returnRefund/returnRefund': createRoute('申请退款', {
    englishTitle: 'Request a refund',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/userInfoUpdate/updateNickname/updateNickname': createRoute('修改昵称', {
    englishTitle: 'Change nickname',
  }),
  '/ucenter/pages/ucenter/userInfoUpdate/updatePhone/updatePhone': createRoute('修改手机号'),
  '/ucenter/pages/ucenter/userInfoUpdate/resetPhoneSuccess/resetPhoneSuccess': createRoute('修改手机号'),
  '/ucenter/pages/ucenter/userInfoUpdate/updatePassword/updatePassword': createRoute('修改登录密码'),
  '/ucenter/pages/ucenter/userInfoUpdate/resetPasswordSuccess/resetPasswordSuccess':
    createRoute('修改登录密码'),
  '/ucenter/pages/ucenter/userInfoUpdate/resetPassword/resetPassword': createRoute('请输入验证码'),
  '/ucenter/pages/ucenter/privacyPolicy/privacyPolicy': createRoute('隐私保护政策'),
  '/ucenter/pages/ucenter/serviceUserAgreement/serviceUserAgreement': createRoute('Velmora交易服务用户协议'),
  '/ucenter/pages/ucenter/platformRules/platformRules': createRoute('Velmora规则', {
    englishTitle: 'Velmora rules',
  }),
  '/ucenter/pages/ucenter/jingpaifuwu/jingpaifuwu': createRoute('Velmora竞拍服务保证金规则'),
  '/ucenter/pages/ucenter/paichangfuwu/paichangfuwu': createRoute('买家专场保证金规则'),
  '/ucenter/pages/ucenter/zhiliangjianguan/zhiliangjianguan': createRoute('Velmora商品质量监控规范'),
  '/ucenter/pages/ucenter/xiaofeizhequanyi/xiaofeizhequanyi': createRoute('Velmora消费者权益保护机制'),
  '/ucenter/pages/ucenter/jinzhihexianzhi/jinzhihexianzhi': createRoute('禁止和限制销售的拍品'),
  '/ucenter/pages/ucenter/myPurse/myPurse': createRoute('我的钱包', {
    englishTitle: 'My wallet',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/despoitMany/despoitMany': createRoute('保证金', { englishTitle: 'Deposits' }),

  '/liveRooms/pages/liveRoom/liveRoom': createRoute('直播', { hasOwnBar: true, wasNative: true }),

  '/blockChain/pages/blockChainJdpg/blockChainJdpgIndex/blockChainJdpgIndex': createRoute('鉴定评估'),
  '/blockChain/pages/blockChainJdpg/appraisalDetails/appraisalDetails': createRoute('鉴定详情'),
  '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList': createRoute('鉴定订单'),
  '/blockChain/pages/blockChainJdpg/paymentOfAppraisalFee/paymentOfAppraisalFee': createRoute('支付鉴定费'),
  '/blockChain/pages/blockChainJdpg/appraisalNotice/appraisalNotice': createRoute('Velmora鉴定须知'),
  '/blockChain/pages/blockChainJdpg/identificationCategory/identificationCategory': createRoute('我要鉴定'),
  '/blockChain/pages/blockChainJdpg/identificationFlow/identificationFlow': createRoute('鉴定评估流程'),
  '/blockChain/pages/blockChainJdpg/shootingGuide/shootingGuide': createRoute('拍摄指南'),
  '/blockChain/pages/blockChainJdpg/successfulApplication/successfulApplication': createRoute('我要鉴定'),
  '/blockChain/pages/blockChainJdpg/appraisalSubmit/appraisalSubmit': createRoute(''),
  '/blockChain/pages/blockChainJdpg/blockChainJdpgCenter/blockChainJdpgCenter': createRoute('鉴评中心'),
  '/blockChain/pages/blockChainJdpg/blockChainJdpgExpert/blockChainJdpgExpert': createRoute('鉴定专家'),
  '/blockChain/pages/blockChainJdpg/methodsAndStandards/methodsAndStandards':
    createRoute('鉴定评估方法及标准'),
  '/blockChain/pages/blockChainJdpg/identificationInstrument/identificationInstrument':
    createRoute('精良的鉴定仪器'),
  '/blockChain/pages/blockChainJdpg/platform/platform': createRoute('鉴定收费标准'),
  '/blockChain/pages/blockChainJdpg/socialServices/socialServices': createRoute('鉴定评估步骤'),
  '/blockChain/pages/blockChainQklsy/qklsyIndex/qklsyIndex': createRoute('区块链溯源', {
    englishTitle: 'Blockchain traceability',
  }),
  '/blockChain/pages/blockChainQklsy/qklsyDetails/qklsyDetails': createRoute('溯源详情', {
    englishTitle: 'Traceability details',
  }),
  '/blockChain/pages/blockChainQqzy/qqzyIndex/qqzyIndex': createRoute('确权转移', {
    englishTitle: 'Ownership transfer',
  }),
  '/blockChain/pages/blockChainQqzy/qqzyDetail/qqzyDetail': createRoute('确权详情', {
    englishTitle: 'Ownership details',
  }),
  '/blockChain/pages/blockChainPttz/pttzIndex/pttzIndex': createRoute('平台积分'),
  '/blockChain/pages/blockChainCjtz/cjtzIndex/cjtzIndex': createRoute('商家积分'),
  '/blockChain/pages/blockChainGy/blockChainGyindex/blockChainGyindex': createRoute('公益'),
  '/blockChain/pages/blockChainGy/activityList/activityList': createRoute('公益活动'),
  '/blockChain/pages/blockChainGy/activityDetail/activityDetail': createRoute('活动详情'),
  '/blockChain/pages/blockChainGy/disclosureInfoList/disclosureInfoList': createRoute(''),
  '/blockChain/pages/blockChainGy/disclosureInfo/disclosureInfo': createRoute('信息公开'),
  '/blockChain/pages/blockChainHyxw/blockChainHyxw': createRoute('行业新闻', {
    englishTitle: 'Industry news',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlindex/cyjlindex': createRoute('藏家交流', {
    englishTitle: "Collectors' community",
  }),
  '/blockChain/pages/blockChainCyjl/cyjlMessage/cyjlMessage': createRoute('藏友之声', {
    englishTitle: "Collectors' voices",
  }),
  '/blockChain/pages/blockChainCyjl/cyjlSpecial/cyjlSpecial': createRoute('专题研究', {
    englishTitle: 'Research',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail': createRoute('专题研究'),
  '/blockChain/pages/blockChainCyjl/cyjlLecture/cyjlLecture': createRoute('藏品讲座', {
    englishTitle: 'Lectures',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlLectureDetail/cyjlLectureDetail': createRoute('藏品讲座详情'),
  '/blockChain/pages/blockChainCyjl/cyjlRecommendation/cyjlRecommendation': createRoute('藏品推荐', {
    englishTitle: 'Recommended items',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlActivities/cyjlActivities': createRoute('系列活动'),
  '/blockChain/pages/blockChainCyjl/cyjlActivitiesDetail/cyjlActivitiesDetail': createRoute('系列活动', {
    englishTitle: 'Event series',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlPost/cyjlPost': createRoute('发帖', { englishTitle: 'New post' }),
  '/blockChain/pages/blockChainArtCenter/artCenterIndex/artCenterIndex': createRoute('zuzu艺术中心'),
  '/blockChain/pages/blockChainHakkaVillage/HakkaVillageIndex/HakkaVillageIndex': createRoute('Velmo艺术节'),
  '/blockChain/pages/blockChainMusicFestival/MusicFestivalIndex/MusicFestivalIndex': createRoute(
    '纽约zur音乐节',
    {
      englishTitle: 'Zadivuvi Music Festival, New York',
    },
  ),
  '/blockChain/pages/blockChainZhuBao/blockChainZhuBao': createRoute('珠宝专区'),

  '/navModule/pages/memberZone/memberZoneindex/memberZoneindex': createRoute('会员专区', {
    englishTitle: 'Member zone',
  }),
  '/navModule/pages/memberZone/memberRules/memberRules': createRoute('会员章程'),
  '/navModule/pages/memberZone/otherServices/otherServices': createRoute('退货', { englishTitle: 'Returns' }),
  '/navModule/pages/memberZone/memberPass/memberPass': createRoute('我的商家积分'),
  '/navModule/pages/memberZone/memberPassQuery/memberPassQuery': createRoute('我的积分'),
  '/navModule/pages/memberZone/memberCollections/memberCollections': createRoute('藏品溯源', {
    englishTitle: 'Item provenance',
  }),
  '/navModule/pages/memberZone/memberCollectionsDetail/memberCollectionsDetail': createRoute(''),
  '/navModule/pages/memberZone/memberActivityDetail/memberActivityDetail': createRoute('会员活动详情'),
  '/navModule/pages/memberZone/memberOtherWeb/memberOtherWeb': createRoute('ridu'),
  '/navModule/pages/memberZone/memberOtherWeb1/memberOtherWeb1': createRoute('vud'),
  '/navModule/pages/memberZone/memberOtherWeb2/memberOtherWeb2': createRoute('商学院'),
  '/navModule/pages/memberZone/returnInstructions/returnInstructions': createRoute(),
  '/navModule/pages/memberZone/collectionRepurchase/collectionRepurchase': createRoute('藏品回购', {
    englishTitle: 'Collection buyback',
  }),
  '/navModule/pages/memberZone/collectionTrusteeship/collectionTrusteeship': createRoute('平台托管协议', {
    englishTitle: 'Custody agreement',
  }),
  '/navModule/pages/memberZone/collectionExhibition/collectionExhibition': createRoute('藏品展销', {
    englishTitle: 'Exhibition and sale',
  }),
  '/navModule/pages/memberZone/artInsurance/artInsurance': createRoute('艺术品保险', {
    englishTitle: 'Art insurance',
  }),
  '/navModule/pages/notice/indexNotice/indexNotice': createRoute('消息中心', {
    englishTitle: 'Notifications',
  }),
  '/navModule/pages/notice/systemNotice/systemNotice': createRoute('系统消息', {
    englishTitle: 'System messages',
  }),
  '/navModule/pages/notice/communityNotice/communityNotice': createRoute('社区消息', {
    englishTitle: 'Community messages',
  }),
  '/navModule/pages/notice/logisticsNotice/logisticsNotice': createRoute('交易物流', {
    englishTitle: 'Deliveries',
  }),
  '/navModule/pages/platformIntroduction/platformIntroduction': createRoute('平台功能介绍'),

  '/zefDANFT/pages/zefDA-NFT/zefDA-NFT': createRoute('艺术元宇宙', {
    hasOwnBar: true,
    canPullToRefresh: true,
  }),
  '/zefDANFT/pages/zefDANFTsuccessful/zefDANFTsuccessful': createRoute('购买成功', {
    englishTitle: 'Purchase successful',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/cardList/cardList': createRoute('艺术品藏卡', {
    englishTitle: 'Art cards',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/myCard/myCard': createRoute('我的艺术品藏卡', {
    englishTitle: 'My art cards',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/cashPrize/cashPrize': createRoute('我要兑奖', {
    englishTitle: 'Redeem a prize',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/PrizeVerification/PrizeVerification': createRoute('兑奖验证', {
    englishTitle: 'Redeem a prize',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/PrizeSuccess/PrizeSuccess': createRoute('兑奖成功', {
    englishTitle: 'Prize redeemed',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/remainSuccess/remainSuccess': createRoute(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/PrizeRecord/PrizeRecord': createRoute('兑奖记录', {
    englishTitle: 'Redeemed prizes',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/resaleWish/resaleWish': createRoute('我要转售', {
    englishTitle: 'Resell a card',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/resaleOut/resaleOut': createRoute('我卖出的', {
    englishTitle: 'Sold by me',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/resaleTake/resaleTake': createRoute('我买到的', {
    englishTitle: 'Bought by me',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/auth/login/login': createRoute('登录', { englishTitle: 'Sign in' }),
  '/zefDANFT/pages/auth/accountLogin/accountLogin': createRoute('登录', { englishTitle: 'Sign in' }),
  '/zefDANFT/pages/auth/reset/reset': createRoute('重置密码', { englishTitle: 'Reset password' }),
  '/zefDANFT/pages/auth/codeLogin/codeLogin': createRoute('登录', { englishTitle: 'Sign in' }),
  '/zefDANFT/pages/auth/resetTwo/resetTwo': createRoute('重置密码', { englishTitle: 'Reset password' }),
  '/zefDANFT/pages/auth/resetSuccess/resetSuccess': createRoute('重置成功', {
    englishTitle: 'Password reset',
  }),
  '/zefDANFT/pages/collectorResale/collectorResale': createRoute('藏家转售', {
    englishTitle: "Collectors' resales",
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/buyPricing/buyPricing': createRoute('我要转售', {
    englishTitle: 'Resell a card',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/resaleNFT/resaleNFT': createRoute('藏卡转售', {
    englishTitle: 'Card resales',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/regulation/regulation': createRoute('规则介绍', {
    englishTitle: 'The rules',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/myCenter/myCenter': createRoute(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/NFTCoupon/NFTCoupon': createRoute('优惠券', { englishTitle: 'Coupons', hasOwnBar: true }),
  '/zefDANFT/pages/NFTCouponSelect/NFTCouponSelect': createRoute('选择优惠券', {
    englishTitle: 'Choose coupons',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/digitOrder/digitOrder': createRoute('填写订单', {
    englishTitle: 'Confirm your order',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/orderNft/orderNft': createRoute(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/selfPartakeResale/selfPartakeResale': createRoute('我参与的转售拍卖', {
    englishTitle: 'My card auctions',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/depositList/depositList': createRoute(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/depositDetail/depositDetail': createRoute(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/remainder/remainder': createRoute('转售余额', {
    englishTitle: 'Resale balance',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/nftCash/nftCash': createRoute('转售提现', { englishTitle: 'Withdraw', hasOwnBar: true }),
  '/zefDANFT/pages/nftLeak/nftLeak': createRoute('捡漏', { hasOwnBar: true }),
  '/zefDANFT/pages/leakDetail/leakDetail': createRoute('作品购买', { hasOwnBar: true }),
  '/zefDANFT/pages/center/center': createRoute('个人中心', { hasOwnBar: true }),
  '/zefDANFT/pages/NFT_detail/NFT_detail': createRoute('商品详情', { wasNative: true }),

  '/pointsRedemption/pages/pointsList/pointsList': createRoute('积分商品兑换', {
    englishTitle: 'Redeem points',
  }),
  '/pointsRedemption/pages/points/points': createRoute('商品详情', { englishTitle: 'Product details' }),
  '/pointsRedemption/pages/pointsCheckout/pointsCheckout': createRoute('填写订单'),
  '/pointsRedemption/pages/zhengzhao/zhengzhao': createRoute('资质证照'),
  '/pointsRedemption/pages/pointsMall/pointsMall': createRoute('积分兑换'),

  '/quillanCollection/pages/myExhibition/myExhibition': createRoute('我的展览馆'),
  '/quillanCollection/pages/DigitalArtOrder/DigitalArtOrder': createRoute('数字艺术品订单', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/DigitalArtDetail/DigitalArtDetail': createRoute('数字艺术品详情', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/PersonalCenter/PersonalCenter': createRoute('', { hasOwnBar: true }),
  '/quillanCollection/pages/ShowDetail/ShowDetail': createRoute('', { hasOwnBar: true }),
  '/quillanCollection/pages/index/index': createRoute('我的展览馆', { hasOwnBar: true, titleColor: 'white' }),
  '/quillanCollection/pages/CollectionArt/CollectionArt': createRoute('Velmo典藏数字艺术品', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/CollectionArtDetail/CollectionArtDetail': createRoute('', { hasOwnBar: true }),
  '/quillanCollection/pages/specialShow/specialShow': createRoute('Velmo专题展览', { hasOwnBar: true }),
  '/quillanCollection/pages/specialShowList/specialShowList': createRoute('Velmo专题盲盒艺术品', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/specialShowDetail/specialShowDetail': createRoute('Velmo专题展览', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/aboutQuillanCollection/aboutQuillanCollection': createRoute('我的展览馆', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/webVr/webVr': createRoute('数字展馆', {
    navigationBarColor: '#141b1c',
    titleColor: 'white',
  }),
  '/quillanCollection/pages/editTitle/editTitle': createRoute(undefined, { hasOwnBar: true }),
  '/quillanCollection/pages/pavilionDetail/pavilionDetail': createRoute('展馆详情', {
    hasOwnBar: true,
    titleColor: 'white',
  }),
  '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess': createRoute('购买成功', {
    hasOwnBar: true,
    titleColor: 'white',
  }),

  '/myService/pages/myService/myService': createRoute('在线客服'),

  '/pageCopy/pages/topicSence/topicSence': createRoute('拍场详情'),
  '/pageCopy/pages/topicTips/topicTips': createRoute('拍场说明'),
  '/pageCopy/pages/shareCode/shareCode': createRoute('分享Velmora', { englishTitle: 'Share Velmora' }),
  '/pageCopy/pages/shareActive/shareActive': createRoute('', { hasOwnBar: true }),

  '/vip/pages/vipLevel/vipLevel': createRoute('会员等级', {
    englishTitle: 'Membership levels',
    navigationBarColor: '#374866',
    titleColor: 'white',
  }),
  '/vip/pages/rewardWithdarw/rewardWithdarw': createRoute('奖励提现'),
  '/vip/pages/applyWitharw/applyWitharw': createRoute('提现申请'),

  '/verifyId/pages/verifyId/verifyId': createRoute('实名认证', { englishTitle: 'Identity verification' }),
  '/verifyId/pages/verifyResult/verifyResult': createRoute('实名认证', {
    englishTitle: 'Identity verification',
  }),
  '/verifyId/pages/verifyInfo/verifyInfo': createRoute('实名信息'),

  '/seriesNft/pages/seriesNft/seriesNft': createRoute(),
  '/seriesNft/pages/transform/transform': createRoute('作品转赠', { hasOwnBar: true }),
  '/seriesNft/pages/saleWorks/saleWorks': createRoute(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/salePage/salePage': createRoute(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/transWorks/transWorks': createRoute(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesWork/seriesWork': createRoute(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesDetail/seriesDetail': createRoute(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesOrderDetail/seriesOrderDetail': createRoute(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesIsuer/seriesIsuer': createRoute(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesCollect/seriesCollect': createRoute('系列收藏', { hasOwnBar: true }),

  '/culCreation/pages/index/index': createRoute(undefined, { hasOwnBar: true, reachBottomDistance: 800 }),
  '/culCreation/pages/center/center': createRoute('个人中心', { hasOwnBar: true }),
  '/culCreation/pages/digitalBond/digitalBond': createRoute('数字艺术品保证金', {
    englishTitle: 'Digital artwork deposits',
    hasPaperBackground: true,
  }),
  '/culCreation/pages/collectorBond/collectorBond': createRoute('藏家保证金', {
    englishTitle: 'Collector deposits',
    hasPaperBackground: true,
  }),
  '/culCreation/pages/goodsType/goodsType': createRoute(undefined, { hasOwnBar: true }),
  '/culCreation/pages/goodsDetail/goodsDetail': createRoute('商品详情', { englishTitle: 'Product details' }),
  '/culCreation/pages/aucsDetail/aucsDetail': createRoute('商品详情', { englishTitle: 'Product details' }),
  '/culCreation/pages/allOrder/allOrder': createRoute('我的订单', { englishTitle: 'My orders' }),
  '/culCreation/pages/newProduct/newProduct': createRoute('秋季新品', { englishTitle: 'New this autumn' }),
  '/culCreation/pages/authorProduct/authorProduct': createRoute('作者/品牌名称', {
    englishTitle: 'Author/brand name',
  }),
  '/culCreation/pages/currentType/currentType': createRoute(undefined, { hasOwnBar: true }),
  '/culCreation/pages/culCreationAuction/culCreationAuction': createRoute(''),
  '/culCreation/pages/cart/cart': createRoute('购物车', { hasPaperBackground: true, hasOwnBar: true }),
  '/culCreation/pages/artist/artist': createRoute('艺术家', { englishTitle: 'Artists' }),
  '/culCreation/pages/artistDetail/artistDetail': createRoute(''),
  '/culCreation/pages/goodsCatalog/goodsCatalog': createRoute(undefined, { hasOwnBar: true }),
  '/culCreation/pages/aucProgame/aucProgame': createRoute('拍卖', { hasOwnBar: true }),
  '/culCreation/pages/brand/brand': createRoute('艺术机构', { englishTitle: 'Art institutions' }),
  '/culCreation/pages/search/search': createRoute('搜索', { englishTitle: 'Search' }),

  '/ancientArt/pages/index/index': createRoute('古代首页', { hasOwnBar: true }),
  '/ancientArt/pages/topic/topic': createRoute('线上拍卖', {
    englishTitle: 'Online auction',
    hasPaperBackground: true,
  }),
  '/ancientArt/pages/topicRule/topicRule': createRoute('线上拍卖规则'),
  '/ancientArt/pages/otherModule/otherModule': createRoute('服务功能', { englishTitle: 'Services' }),
  '/ancientArt/pages/aucOffline/aucOffline': createRoute('线下拍卖', {
    englishTitle: 'Offline auction',
    hasPaperBackground: true,
  }),
  '/ancientArt/pages/aucOfflineRule/aucOfflineRule': createRoute('线下拍卖规则'),
  '/ancientArt/pages/articleDetail/articleDetail': createRoute('公告详情'),
  '/ancientArt/pages/cart/cart': createRoute('购物车', { hasPaperBackground: true }),
  '/ancientArt/pages/center/center': createRoute('个人中心', { hasOwnBar: true }),
  '/ancientArt/pages/catalog/catalog': createRoute('分类'),
  '/ancientArt/pages/live/live': createRoute('直播', { hasPaperBackground: true, hasOwnBar: true }),
  '/ancientArt/pages/twiceLevelShop/twiceLevelShop': createRoute(''),
  '/ancientArt/pages/twiceLevelShop1/twiceLevelShop': createRoute(''),

  '/modernArt/pages/index/index': createRoute(undefined, { hasOwnBar: true }),
  '/modernArt/pages/brand/brand': createRoute('品牌', { englishTitle: 'Brands' }),
  '/modernArt/pages/pickUpTheLeak/pickUpTheLeak': createRoute('捡漏秒杀', {
    englishTitle: 'Bargains and flash sales',
  }),
  '/modernArt/pages/topic/topic': createRoute('拍卖', { englishTitle: 'Auctions', hasPaperBackground: true }),
  '/modernArt/pages/newGoods/newGoods': createRoute('新人专享'),
  '/modernArt/pages/hotGoods/hotGoods': createRoute('一口价', { englishTitle: 'Fixed price' }),
  '/modernArt/pages/cart/cart': createRoute('购物车', { hasPaperBackground: true, hasOwnBar: true }),
  '/modernArt/pages/center/center': createRoute('个人中心', { hasOwnBar: true }),
  '/modernArt/pages/catalog/catalog': createRoute('分类'),
  '/modernArt/pages/goods/goods': createRoute('商品详情', { englishTitle: 'Product details' }),
  '/modernArt/pages/auction/auction': createRoute('商品详情'),
  '/modernArt/pages/category/category': createRoute('分类'),
} satisfies Record<string, RouteRecord>

export type PagePath = keyof typeof routes
