export interface RouteRecord {
  /** Initial title in the navigation bar. If missing, the framework shows the default from pages.json. */
  title?: string
  /** If missing, the Chinese title is shown in English, too. */
  englishTitle?: string
  /** The page draws its own navigation bar. */
  hasOwnBar?: boolean
  isTab?: boolean
  /** The system's back action leaves the app. */
  exitsOnBack?: boolean
  /** The page was rendered natively in an earlier version of the app. Has no effect. */
  wasNative?: boolean
  isComponent?: boolean
  canPullDown?: boolean
  isPopUp?: boolean
  barColor?: string
  /** The page has a cream-colored background instead of a white one. */
  hasPaperBackground?: boolean
  /**
   * Distance from the end of the page, in px, at which the next items are loaded. For lists with content below them.
   */
  reachBottomDistance?: number
  titleColor?: 'white'
}

const page = (title?: string, options: Omit<RouteRecord, 'title'> = {}): RouteRecord => ({
  title,
  ...options,
})

/** All pages of the app. The first one is the entry page. */
export const routes = {
  '/pages/guide/guide': page('Velmora', { hasOwnBar: true, exitsOnBack: true }),
  '/pages/first/first': page('Velmora', { hasOwnBar: true, isTab: true, exitsOnBack: true }),
  '/pages/index1/index': page('古代首页', { hasOwnBar: true }),
  '/pages/index1/index1': page('古代首页', { hasOwnBar: true }),
  '/pages/center/center': page('个人中心', { hasOwnBar: true, isTab: true, exitsOnBack: true }),
  '/pages/live/live': page('直播', {
    hasPaperBackground: true,
    hasOwnBar: true,
    isTab: true,
    exitsOnBack: true,
  }),
  '/pages/cart/cart': page('购物车', { hasPaperBackground: true, isTab: true, exitsOnBack: true }),
  '/pages/category/category': page('分类'),
  '/pages/categorySecond/categorySecond': page('分类'),
  '/pages/carefullyChosen/carefullyChosen': page('名家精选', { englishTitle: 'Featured masters' }),
  '/pages/buyTogether/buyTogetherList/buyTogetherList': page('合买专区'),
  '/pages/buyTogether/buyTogetherRules/buyTogetherRules': page('合买规则'),
  '/pages/buyTogether/buyTogether/buyTogether': page('参与合买'),
  '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails': page('合买商品详情'),
  '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord': page('合买记录'),
  '/pages/buyTogether/buyTogetherSuccess/buyTogetherSuccess': page('参与合买'),
  '/pages/buyTogether/buyTogetherRulesSuccess/buyTogetherRulesSuccess': page('合买说明'),
  '/pages/auth/login/login': page('登录', { englishTitle: 'Sign in' }),
  '/pages/auth/accountLogin/accountLogin': page('登录'),
  '/pages/auth/reset/reset': page('重置密码', { englishTitle: 'Reset password' }),
  '/pages/auth/codeLogin/codeLogin': page('登录', { englishTitle: 'Sign in' }),
  '/pages/auth/resetTwo/resetTwo': page('重置密码', { englishTitle: 'Reset password' }),
  '/pages/auth/register/register': page('注册账号'),
  '/pages/auth/resetSuccess/resetSuccess': page('重置密码', { englishTitle: 'Reset password' }),
  '/pages/auth/bindPhone/bindPhone': page('绑定手机号'),
  '/pages/auth/setPassword/setPassword': page('设置登录密码'),
  '/pages/auth/areaCode/areaCode': page('选择手机号归属地'),
  '/pages/payResult/payResult': page('付款结果', { englishTitle: 'Payment result' }),
  '/pages/commentPost/commentPost': page('评价', { englishTitle: 'Write a review' }),
  '/pages/search/search': page('搜索', { englishTitle: 'Search' }),
  '/pages/checkout/checkout': page('填写订单', { englishTitle: 'Confirm your order' }),
  '/pages/goods/goods': page('商品详情', { englishTitle: 'Product details', wasNative: true }),
  '/pages/auction/auction': page('商品详情', { englishTitle: 'Product details', wasNative: true }),
  '/pages/evaluations/evaluations': page('评估报告', { englishTitle: 'Appraisal report' }),
  '/pages/authenticate/authenticate': page('鉴定报告', { englishTitle: 'Appraisal report' }),
  '/pages/article/article': page(''),
  '/pages/confirmOrder/confirmOrder': page('订单详情', {
    englishTitle: 'Order details',
    hasPaperBackground: true,
  }),
  '/pages/statementAuction/statementAuction': page('拍卖说明'),
  '/pages/bockView/bockView': page(),
  '/pages/webView/webView': page(''),
  '/lib/update/index': page(undefined, { hasOwnBar: true, isPopUp: true }),

  '/lib/coupon-window/index': page(),
  '/lib/home/index': page(undefined, { isComponent: true }),

  '/ucenter/pages/ucenter/accountSecurity/accountSecurity': page('账号安全', {
    englishTitle: 'Account security',
  }),
  '/ucenter/pages/ucenter/accountContactInfo/accountContactInfo': page('联系方式', {
    englishTitle: 'Contact details',
  }),
  '/ucenter/pages/ucenter/accountBindCard/accountBindCard': page('银行卡绑定', {
    englishTitle: 'Link a bank card',
  }),
  '/ucenter/pages/ucenter/address/address': page('地址管理', { englishTitle: 'Addresses' }),
  '/ucenter/pages/ucenter/addressAdd/addressAdd': page('编辑地址', { englishTitle: 'Edit address' }),
  '/ucenter/pages/ucenter/feedback/feedback': page('意见反馈', { englishTitle: 'Feedback' }),
  '/ucenter/pages/ucenter/footprint/footprint': page('我的足迹', {
    englishTitle: 'Viewed products',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/orderDetail/orderDetail': page('订单详情', { englishTitle: 'Order details' }),
  '/ucenter/pages/ucenter/couponList/couponList': page('优惠券', { englishTitle: 'Coupons' }),
  '/ucenter/pages/ucenter/couponRecord/couponRecord': page(''),
  '/ucenter/pages/ucenter/couponGoodsList/couponGoodsList': page(''),
  '/ucenter/pages/ucenter/couponSelect/couponSelect': page('选择优惠券', { englishTitle: 'Choose coupons' }),
  '/ucenter/pages/ucenter/collect/collect': page('我的收藏', {
    englishTitle: 'Favorites',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/user/user': page('我的设置', { englishTitle: 'Settings' }),
  '/ucenter/pages/ucenter/joinAuction/joinAuction': page('我的参拍', {
    englishTitle: 'My auctions',
  }),
  '/ucenter/pages/ucenter/points/points': page('我的积分', {
    englishTitle: 'My points',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/pointsDetail/pointsDetail': page('积分明细', {
    englishTitle: 'Points history',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/levelExplain/levelExplain': page('等级与成长值说明'),
  '/ucenter/pages/ucenter/deposit/deposit': page('艺术品保证金', {
    englishTitle: 'Artwork deposits',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/depositDetail/depositDetail': page('保证金详情', { hasPaperBackground: true }),
  '/ucenter/pages/ucenter/afterSale/afterSale': page('售后订单', {
    englishTitle: 'After-sales orders',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail': page('售后详情', {
    englishTitle: 'After-sales details',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/returnLogistics/returnLogistics': page('填写退货物流', {
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/successful/successful': page('等待结果'),
  '/ucenter/pages/ucenter/expressInfo/expressInfo': page('物流追踪'),
  '/ucenter/pages/ucenter/pointsExplain/pointsExplain': page('积分说明', {
    englishTitle: 'About points',
  }),
  '/ucenter/pages/ucenter/returnRefund/returnRefund': page('申请退款', {
    englishTitle: 'Request a refund',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/userInfoUpdate/updateNickname/updateNickname': page('修改昵称', {
    englishTitle: 'Change nickname',
  }),
  '/ucenter/pages/ucenter/userInfoUpdate/updatePhone/updatePhone': page('修改手机号'),
  '/ucenter/pages/ucenter/userInfoUpdate/resetPhoneSuccess/resetPhoneSuccess': page('修改手机号'),
  '/ucenter/pages/ucenter/userInfoUpdate/updatePassword/updatePassword': page('修改登录密码'),
  '/ucenter/pages/ucenter/userInfoUpdate/resetPasswordSuccess/resetPasswordSuccess': page('修改登录密码'),
  '/ucenter/pages/ucenter/userInfoUpdate/resetPassword/resetPassword': page('请输入验证码'),
  '/ucenter/pages/ucenter/privacyPolicy/privacyPolicy': page('隐私保护政策'),
  '/ucenter/pages/ucenter/serviceUserAgreement/serviceUserAgreement': page('Velmora交易服务用户协议'),
  '/ucenter/pages/ucenter/platformRules/platformRules': page('Velmora规则', {
    englishTitle: 'Velmora rules',
  }),
  '/ucenter/pages/ucenter/jingpaifuwu/jingpaifuwu': page('Velmora竞拍服务保证金规则'),
  '/ucenter/pages/ucenter/paichangfuwu/paichangfuwu': page('买家专场保证金规则'),
  '/ucenter/pages/ucenter/zhiliangjianguan/zhiliangjianguan': page('Velmora商品质量监控规范'),
  '/ucenter/pages/ucenter/xiaofeizhequanyi/xiaofeizhequanyi': page('Velmora消费者权益保护机制'),
  '/ucenter/pages/ucenter/jinzhihexianzhi/jinzhihexianzhi': page('禁止和限制销售的拍品'),
  '/ucenter/pages/ucenter/myPurse/myPurse': page('我的钱包', {
    englishTitle: 'My wallet',
    hasPaperBackground: true,
  }),
  '/ucenter/pages/ucenter/despoitMany/despoitMany': page('保证金', { englishTitle: 'Deposits' }),

  '/liveRooms/pages/liveRoom/liveRoom': page('直播', { hasOwnBar: true, wasNative: true }),

  '/blockChain/pages/blockChainJdpg/blockChainJdpgIndex/blockChainJdpgIndex': page('鉴定评估'),
  '/blockChain/pages/blockChainJdpg/appraisalDetails/appraisalDetails': page('鉴定详情'),
  '/blockChain/pages/blockChainJdpg/appraisalList/appraisalList': page('鉴定订单'),
  '/blockChain/pages/blockChainJdpg/paymentOfAppraisalFee/paymentOfAppraisalFee': page('支付鉴定费'),
  '/blockChain/pages/blockChainJdpg/appraisalNotice/appraisalNotice': page('Velmora鉴定须知'),
  '/blockChain/pages/blockChainJdpg/identificationCategory/identificationCategory': page('我要鉴定'),
  '/blockChain/pages/blockChainJdpg/identificationFlow/identificationFlow': page('鉴定评估流程'),
  '/blockChain/pages/blockChainJdpg/shootingGuide/shootingGuide': page('拍摄指南'),
  '/blockChain/pages/blockChainJdpg/successfulApplication/successfulApplication': page('我要鉴定'),
  '/blockChain/pages/blockChainJdpg/appraisalSubmit/appraisalSubmit': page(''),
  '/blockChain/pages/blockChainJdpg/blockChainJdpgCenter/blockChainJdpgCenter': page('鉴评中心'),
  '/blockChain/pages/blockChainJdpg/blockChainJdpgExpert/blockChainJdpgExpert': page('鉴定专家'),
  '/blockChain/pages/blockChainJdpg/methodsAndStandards/methodsAndStandards': page('鉴定评估方法及标准'),
  '/blockChain/pages/blockChainJdpg/identificationInstrument/identificationInstrument':
    page('精良的鉴定仪器'),
  '/blockChain/pages/blockChainJdpg/platform/platform': page('鉴定收费标准'),
  '/blockChain/pages/blockChainJdpg/socialServices/socialServices': page('鉴定评估步骤'),
  '/blockChain/pages/blockChainQklsy/qklsyIndex/qklsyIndex': page('区块链溯源', {
    englishTitle: 'Blockchain traceability',
  }),
  '/blockChain/pages/blockChainQklsy/qklsyDetails/qklsyDetails': page('溯源详情', {
    englishTitle: 'Traceability details',
  }),
  '/blockChain/pages/blockChainQqzy/qqzyIndex/qqzyIndex': page('确权转移', {
    englishTitle: 'Ownership transfer',
  }),
  '/blockChain/pages/blockChainQqzy/qqzyDetail/qqzyDetail': page('确权详情', {
    englishTitle: 'Ownership details',
  }),
  '/blockChain/pages/blockChainPttz/pttzIndex/pttzIndex': page('平台积分'),
  '/blockChain/pages/blockChainCjtz/cjtzIndex/cjtzIndex': page('商家积分'),
  '/blockChain/pages/blockChainGy/blockChainGyindex/blockChainGyindex': page('公益'),
  '/blockChain/pages/blockChainGy/activityList/activityList': page('公益活动'),
  '/blockChain/pages/blockChainGy/activityDetail/activityDetail': page('活动详情'),
  '/blockChain/pages/blockChainGy/disclosureInfoList/disclosureInfoList': page(''),
  '/blockChain/pages/blockChainGy/disclosureInfo/disclosureInfo': page('信息公开'),
  '/blockChain/pages/blockChainHyxw/blockChainHyxw': page('行业新闻', { englishTitle: 'Industry news' }),
  '/blockChain/pages/blockChainCyjl/cyjlindex/cyjlindex': page('藏家交流', {
    englishTitle: "Collectors' community",
  }),
  '/blockChain/pages/blockChainCyjl/cyjlMessage/cyjlMessage': page('藏友之声', {
    englishTitle: "Collectors' voices",
  }),
  '/blockChain/pages/blockChainCyjl/cyjlSpecial/cyjlSpecial': page('专题研究', {
    englishTitle: 'Research',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail': page('专题研究'),
  '/blockChain/pages/blockChainCyjl/cyjlLecture/cyjlLecture': page('藏品讲座', {
    englishTitle: 'Lectures',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlLectureDetail/cyjlLectureDetail': page('藏品讲座详情'),
  '/blockChain/pages/blockChainCyjl/cyjlRecommendation/cyjlRecommendation': page('藏品推荐', {
    englishTitle: 'Recommended items',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlActivities/cyjlActivities': page('系列活动'),
  '/blockChain/pages/blockChainCyjl/cyjlActivitiesDetail/cyjlActivitiesDetail': page('系列活动', {
    englishTitle: 'Event series',
  }),
  '/blockChain/pages/blockChainCyjl/cyjlPost/cyjlPost': page('发帖', { englishTitle: 'New post' }),
  '/blockChain/pages/blockChainArtCenter/artCenterIndex/artCenterIndex': page('zuzu艺术中心'),
  '/blockChain/pages/blockChainHakkaVillage/HakkaVillageIndex/HakkaVillageIndex': page('Velmo艺术节'),
  '/blockChain/pages/blockChainMusicFestival/MusicFestivalIndex/MusicFestivalIndex': page('纽约zur音乐节', {
    englishTitle: 'Zadivuvi Music Festival, New York',
  }),
  '/blockChain/pages/blockChainZhuBao/blockChainZhuBao': page('珠宝专区'),

  '/navModule/pages/memberZone/memberZoneindex/memberZoneindex': page('会员专区', {
    englishTitle: 'Member zone',
  }),
  '/navModule/pages/memberZone/memberRules/memberRules': page('会员章程'),
  '/navModule/pages/memberZone/otherServices/otherServices': page('退货', { englishTitle: 'Returns' }),
  '/navModule/pages/memberZone/memberPass/memberPass': page('我的商家积分'),
  '/navModule/pages/memberZone/memberPassQuery/memberPassQuery': page('我的积分'),
  '/navModule/pages/memberZone/memberCollections/memberCollections': page('藏品溯源', {
    englishTitle: 'Item provenance',
  }),
  '/navModule/pages/memberZone/memberCollectionsDetail/memberCollectionsDetail': page(''),
  '/navModule/pages/memberZone/memberActivityDetail/memberActivityDetail': page('会员活动详情'),
  '/navModule/pages/memberZone/memberOtherWeb/memberOtherWeb': page('ridu'),
  '/navModule/pages/memberZone/memberOtherWeb1/memberOtherWeb1': page('vud'),
  '/navModule/pages/memberZone/memberOtherWeb2/memberOtherWeb2': page('商学院'),
  '/navModule/pages/memberZone/returnInstructions/returnInstructions': page(),
  '/navModule/pages/memberZone/collectionRepurchase/collectionRepurchase': page('藏品回购', {
    englishTitle: 'Collection buyback',
  }),
  '/navModule/pages/memberZone/collectionTrusteeship/collectionTrusteeship': page('平台托管协议', {
    englishTitle: 'Custody agreement',
  }),
  '/navModule/pages/memberZone/collectionExhibition/collectionExhibition': page('藏品展销', {
    englishTitle: 'Exhibition and sale',
  }),
  '/navModule/pages/memberZone/artInsurance/artInsurance': page('艺术品保险', {
    englishTitle: 'Art insurance',
  }),
  '/navModule/pages/notice/indexNotice/indexNotice': page('消息中心', { englishTitle: 'Notifications' }),
  '/navModule/pages/notice/systemNotice/systemNotice': page('系统消息', { englishTitle: 'System messages' }),
  '/navModule/pages/notice/communityNotice/communityNotice': page('社区消息', {
    englishTitle: 'Community messages',
  }),
  '/navModule/pages/notice/logisticsNotice/logisticsNotice': page('交易物流', {
    englishTitle: 'Deliveries',
  }),
  '/navModule/pages/platformIntroduction/platformIntroduction': page('平台功能介绍'),

  '/zefDANFT/pages/zefDA-NFT/zefDA-NFT': page('艺术元宇宙', { hasOwnBar: true, canPullDown: true }),
  '/zefDANFT/pages/zefDANFTsuccessful/zefDANFTsuccessful': page('购买成功', {
    englishTitle: 'Purchase successful',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/cardList/cardList': page('艺术品藏卡', { englishTitle: 'Art cards', hasOwnBar: true }),
  '/zefDANFT/pages/myCard/myCard': page('我的艺术品藏卡', { englishTitle: 'My art cards', hasOwnBar: true }),
  '/zefDANFT/pages/cashPrize/cashPrize': page('我要兑奖', {
    englishTitle: 'Redeem a prize',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/PrizeVerification/PrizeVerification': page('兑奖验证', {
    englishTitle: 'Redeem a prize',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/PrizeSuccess/PrizeSuccess': page('兑奖成功', {
    englishTitle: 'Prize redeemed',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/remainSuccess/remainSuccess': page(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/PrizeRecord/PrizeRecord': page('兑奖记录', {
    englishTitle: 'Redeemed prizes',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/resaleWish/resaleWish': page('我要转售', {
    englishTitle: 'Resell a card',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/resaleOut/resaleOut': page('我卖出的', { englishTitle: 'Sold by me', hasOwnBar: true }),
  '/zefDANFT/pages/resaleTake/resaleTake': page('我买到的', {
    englishTitle: 'Bought by me',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/auth/login/login': page('登录', { englishTitle: 'Sign in' }),
  '/zefDANFT/pages/auth/accountLogin/accountLogin': page('登录', { englishTitle: 'Sign in' }),
  '/zefDANFT/pages/auth/reset/reset': page('重置密码', { englishTitle: 'Reset password' }),
  '/zefDANFT/pages/auth/codeLogin/codeLogin': page('登录', { englishTitle: 'Sign in' }),
  '/zefDANFT/pages/auth/resetTwo/resetTwo': page('重置密码', { englishTitle: 'Reset password' }),
  '/zefDANFT/pages/auth/resetSuccess/resetSuccess': page('重置成功', { englishTitle: 'Password reset' }),
  '/zefDANFT/pages/collectorResale/collectorResale': page('藏家转售', {
    englishTitle: "Collectors' resales",
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/buyPricing/buyPricing': page('我要转售', {
    englishTitle: 'Resell a card',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/resaleNFT/resaleNFT': page('藏卡转售', { englishTitle: 'Card resales', hasOwnBar: true }),
  '/zefDANFT/pages/regulation/regulation': page('规则介绍', { englishTitle: 'The rules', hasOwnBar: true }),
  '/zefDANFT/pages/myCenter/myCenter': page(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/NFTCoupon/NFTCoupon': page('优惠券', { englishTitle: 'Coupons', hasOwnBar: true }),
  '/zefDANFT/pages/NFTCouponSelect/NFTCouponSelect': page('选择优惠券', {
    englishTitle: 'Choose coupons',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/digitOrder/digitOrder': page('填写订单', {
    englishTitle: 'Confirm your order',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/orderNft/orderNft': page(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/selfPartakeResale/selfPartakeResale': page('我参与的转售拍卖', {
    englishTitle: 'My card auctions',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/depositList/depositList': page(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/depositDetail/depositDetail': page(undefined, { hasOwnBar: true }),
  '/zefDANFT/pages/remainder/remainder': page('转售余额', {
    englishTitle: 'Resale balance',
    hasOwnBar: true,
  }),
  '/zefDANFT/pages/nftCash/nftCash': page('转售提现', { englishTitle: 'Withdraw', hasOwnBar: true }),
  '/zefDANFT/pages/nftLeak/nftLeak': page('捡漏', { hasOwnBar: true }),
  '/zefDANFT/pages/leakDetail/leakDetail': page('作品购买', { hasOwnBar: true }),
  '/zefDANFT/pages/center/center': page('个人中心', { hasOwnBar: true }),
  '/zefDANFT/pages/NFT_detail/NFT_detail': page('商品详情', { wasNative: true }),

  '/pointsRedemption/pages/pointsList/pointsList': page('积分商品兑换', {
    englishTitle: 'Redeem points',
  }),
  '/pointsRedemption/pages/points/points': page('商品详情', { englishTitle: 'Product details' }),
  '/pointsRedemption/pages/pointsCheckout/pointsCheckout': page('填写订单'),
  '/pointsRedemption/pages/zhengzhao/zhengzhao': page('资质证照'),
  '/pointsRedemption/pages/pointsMall/pointsMall': page('积分兑换'),

  '/quillanCollection/pages/myExhibition/myExhibition': page('我的展览馆'),
  '/quillanCollection/pages/DigitalArtOrder/DigitalArtOrder': page('数字艺术品订单', { hasOwnBar: true }),
  '/quillanCollection/pages/DigitalArtDetail/DigitalArtDetail': page('数字艺术品详情', { hasOwnBar: true }),
  '/quillanCollection/pages/PersonalCenter/PersonalCenter': page('', { hasOwnBar: true }),
  '/quillanCollection/pages/ShowDetail/ShowDetail': page('', { hasOwnBar: true }),
  '/quillanCollection/pages/index/index': page('我的展览馆', { hasOwnBar: true, titleColor: 'white' }),
  '/quillanCollection/pages/CollectionArt/CollectionArt': page('Velmo典藏数字艺术品', { hasOwnBar: true }),
  '/quillanCollection/pages/CollectionArtDetail/CollectionArtDetail': page('', { hasOwnBar: true }),
  '/quillanCollection/pages/specialShow/specialShow': page('Velmo专题展览', { hasOwnBar: true }),
  '/quillanCollection/pages/specialShowList/specialShowList': page('Velmo专题盲盒艺术品', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/specialShowDetail/specialShowDetail': page('Velmo专题展览', { hasOwnBar: true }),
  '/quillanCollection/pages/aboutQuillanCollection/aboutQuillanCollection': page('我的展览馆', {
    hasOwnBar: true,
  }),
  '/quillanCollection/pages/webVr/webVr': page('数字展馆', { barColor: '#141b1c', titleColor: 'white' }),
  '/quillanCollection/pages/editTitle/editTitle': page(undefined, { hasOwnBar: true }),
  '/quillanCollection/pages/pavilionDetail/pavilionDetail': page('展馆详情', {
    hasOwnBar: true,
    titleColor: 'white',
  }),
  '/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess': page('购买成功', {
    hasOwnBar: true,
    titleColor: 'white',
  }),

  '/myService/pages/myService/myService': page('在线客服'),

  '/pageCopy/pages/topicSence/topicSence': page('拍场详情'),
  '/pageCopy/pages/topicTips/topicTips': page('拍场说明'),
  '/pageCopy/pages/shareCode/shareCode': page('分享Velmora', { englishTitle: 'Share Velmora' }),
  '/pageCopy/pages/shareActive/shareActive': page('', { hasOwnBar: true }),

  '/vip/pages/vipLevel/vipLevel': page('会员等级', {
    englishTitle: 'Membership levels',
    barColor: '#374866',
    titleColor: 'white',
  }),
  '/vip/pages/rewardWithdarw/rewardWithdarw': page('奖励提现'),
  '/vip/pages/applyWitharw/applyWitharw': page('提现申请'),

  '/verifyId/pages/verifyId/verifyId': page('实名认证', { englishTitle: 'Identity verification' }),
  '/verifyId/pages/verifyResult/verifyResult': page('实名认证', { englishTitle: 'Identity verification' }),
  '/verifyId/pages/verifyInfo/verifyInfo': page('实名信息'),

  '/seriesNft/pages/seriesNft/seriesNft': page(),
  '/seriesNft/pages/transform/transform': page('作品转赠', { hasOwnBar: true }),
  '/seriesNft/pages/saleWorks/saleWorks': page(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/salePage/salePage': page(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/transWorks/transWorks': page(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesWork/seriesWork': page(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesDetail/seriesDetail': page(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesOrderDetail/seriesOrderDetail': page(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesIsuer/seriesIsuer': page(undefined, { hasOwnBar: true }),
  '/seriesNft/pages/seriesCollect/seriesCollect': page('系列收藏', { hasOwnBar: true }),

  '/culCreation/pages/index/index': page(undefined, { hasOwnBar: true, reachBottomDistance: 1600 }),
  '/culCreation/pages/center/center': page('个人中心', { hasOwnBar: true }),
  '/culCreation/pages/digitalBond/digitalBond': page('数字艺术品保证金', {
    englishTitle: 'Digital artwork deposits',
    hasPaperBackground: true,
  }),
  '/culCreation/pages/collectorBond/collectorBond': page('藏家保证金', {
    englishTitle: 'Collector deposits',
    hasPaperBackground: true,
  }),
  '/culCreation/pages/goodsType/goodsType': page(undefined, { hasOwnBar: true }),
  '/culCreation/pages/goodsDetail/goodsDetail': page('商品详情', { englishTitle: 'Product details' }),
  '/culCreation/pages/aucsDetail/aucsDetail': page('商品详情', { englishTitle: 'Product details' }),
  '/culCreation/pages/allOrder/allOrder': page('我的订单', { englishTitle: 'My orders' }),
  '/culCreation/pages/newProduct/newProduct': page('秋季新品', { englishTitle: 'New this autumn' }),
  '/culCreation/pages/authorProduct/authorProduct': page('作者/品牌名称', {
    englishTitle: 'Author/brand name',
  }),
  '/culCreation/pages/currentType/currentType': page(undefined, { hasOwnBar: true }),
  '/culCreation/pages/culCreationAuction/culCreationAuction': page(''),
  '/culCreation/pages/cart/cart': page('购物车', { hasPaperBackground: true, hasOwnBar: true }),
  '/culCreation/pages/artist/artist': page('艺术家', { englishTitle: 'Artists' }),
  '/culCreation/pages/artistDetail/artistDetail': page(''),
  '/culCreation/pages/goodsCatalog/goodsCatalog': page(undefined, { hasOwnBar: true }),
  '/culCreation/pages/aucProgame/aucProgame': page('拍卖', { hasOwnBar: true }),
  '/culCreation/pages/brand/brand': page('艺术机构', { englishTitle: 'Art institutions' }),
  '/culCreation/pages/search/search': page('搜索', { englishTitle: 'Search' }),

  '/ancientArt/pages/index/index': page('古代首页', { hasOwnBar: true }),
  '/ancientArt/pages/topic/topic': page('线上拍卖', {
    englishTitle: 'Online auction',
    hasPaperBackground: true,
  }),
  '/ancientArt/pages/topicRule/topicRule': page('线上拍卖规则'),
  '/ancientArt/pages/otherModule/otherModule': page('服务功能', { englishTitle: 'Services' }),
  '/ancientArt/pages/aucOffline/aucOffline': page('线下拍卖', {
    englishTitle: 'Offline auction',
    hasPaperBackground: true,
  }),
  '/ancientArt/pages/aucOfflineRule/aucOfflineRule': page('线下拍卖规则'),
  '/ancientArt/pages/articleDetail/articleDetail': page('公告详情'),
  '/ancientArt/pages/cart/cart': page('购物车', { hasPaperBackground: true }),
  '/ancientArt/pages/center/center': page('个人中心', { hasOwnBar: true }),
  '/ancientArt/pages/catalog/catalog': page('分类'),
  '/ancientArt/pages/live/live': page('直播', { hasPaperBackground: true, hasOwnBar: true }),
  '/ancientArt/pages/twiceLevelShop/twiceLevelShop': page('古代一级', { englishTitle: 'Ancient art' }),
  '/ancientArt/pages/twiceLevelShop1/twiceLevelShop': page('古代一级', { englishTitle: 'Ancient art' }),

  '/modernArt/pages/index/index': page(undefined, { hasOwnBar: true }),
  '/modernArt/pages/brand/brand': page('品牌', { englishTitle: 'Brands' }),
  '/modernArt/pages/pickUpTheLeak/pickUpTheLeak': page('捡漏秒杀', {
    englishTitle: 'Bargains and flash sales',
  }),
  '/modernArt/pages/topic/topic': page('拍卖', { englishTitle: 'Auctions', hasPaperBackground: true }),
  '/modernArt/pages/newGoods/newGoods': page('新人专享'),
  '/modernArt/pages/hotGoods/hotGoods': page('一口价', { englishTitle: 'Fixed price' }),
  '/modernArt/pages/cart/cart': page('购物车', { hasPaperBackground: true, hasOwnBar: true }),
  '/modernArt/pages/center/center': page('个人中心', { hasOwnBar: true }),
  '/modernArt/pages/catalog/catalog': page('分类'),
  '/modernArt/pages/goods/goods': page('商品详情', { englishTitle: 'Product details' }),
  '/modernArt/pages/auction/auction': page('商品详情'),
  '/modernArt/pages/category/category': page('分类'),
} satisfies Record<string, RouteRecord>

export type PagePath = keyof typeof routes
