import { createTextGroup } from './textGroup'

/** Texts of the member zone, the member charter, service rules and notices. */
export const memberTexts = createTextGroup({
  memberCharter: ['《会员章程》', '"Member Charter"'],
  memberHealth: ['会员医养健康', 'Health and wellness'],
  crossBorderShop: ['跨境电商', 'Cross-border shopping'],
  academy: ['Velmo学院', 'Velmo Academy'],
  artInsurance: ['艺术品保险', 'Art insurance'],
  memberServices: ['会员服务', 'Member services'],
  redeemPoints: ['积分兑换', 'Redeem points'],
  traceability: ['藏品溯源', 'Provenance'],
  returns: ['藏品退货', 'Returns'],
  buyback: ['藏品回购', 'Buyback'],
  custody: ['藏品托管', 'Custody'],
  exhibitionSales: ['藏品展销', 'Exhibition sales'],
  article1: ['第一条、总则', 'Article 1 General provisions'],
  article1Section1: [
    '1、“Velmora”会员俱乐部（以下简称“俱乐部”）由Velmora平台发起设立，面向热爱艺术品收藏的平台用户，为会员提供鉴赏、交易、鉴定、托管等专属服务。',
    '1. The Velmora members\' club ("the club") was founded by the Velmora platform for its users who love collecting art. It offers members exclusive services in appreciation, trading, examination and custody.',
  ],
  article1Section2: [
    '2、俱乐部以“弘扬传统文化、共享收藏乐趣”为宗旨，倡导诚信交易、理性收藏，搭建藏家之间交流与互信的平台。',
    '2. The club exists to promote traditional culture and to share the joy of collecting. It stands for honest trading and sensible collecting, and gives collectors a place to meet and trust each other.',
  ],
  article2: ['第二条、会员级别与晋升', 'Article 2 Membership levels and promotion'],
  levelsIntro: [
    '会员分为五个级别：普通级、白银级、黄金级、铂金级、钻石级。会员级别按推荐并成交的新会员人数晋升。',
    'There are five membership levels: ordinary, silver, gold, platinum and diamond. Members rise by the number of new members whom they referred and who have completed a trade.',
  ],
  article2Section1: [
    '（一）会员的产生：用户注册并登录Velmora平台，同意本章程后即成为会员。',
    '(1) How to become a member: users become members once they have registered, signed in to the Velmora platform and agreed to this charter.',
  ],
  article4: ['第四条、推荐返佣、提现及纳税', 'Article 4 Referral rewards, withdrawal and tax'],
  article4Section1: [
    '1、会员推荐的新会员在平台成交后，推荐奖励计入该会员的奖励余额；订单发生退货的，相应奖励予以扣回。',
    '1. When a new member completes a trade on the platform, the reward is added to the reward balance of the member who referred them. If the order is returned, the reward is taken back.',
  ],
  article4Section2: [
    '2、每月25号至月底最后一天可申请提现，每次提现金额不得低于10元，每位会员每月仅可提现1次。',
    '2. Withdrawals can be requested from the 25th to the last day of each month, once a month for each member, for at least 10 yuan.',
  ],
  article4Section3: [
    '3、会员申请提现前，须完善联系方式、实名认证和银行卡信息，提现款项将转入会员本人的银行卡。',
    "3. Before withdrawing, members must complete their contact details, real-name authentication and bank card information. The money is paid to a bank card in the member's own name.",
  ],
  article4Section4: [
    '4、推荐奖励属于劳务报酬所得，由平台依法代扣代缴个人所得税，会员实际到账金额为税后金额。',
    '4. Referral rewards are income from labour remuneration. The platform withholds and pays the individual income tax as the law requires, and members receive the amount after tax.',
  ],
  article4Section5: [
    '5、劳务报酬所得的个人所得税预扣率如下表：',
    '5. The withholding rates for income from labour remuneration are:',
  ],
  taxLevel: ['级数', 'Level'],
  taxableIncome: ['每次应纳税所得额', 'Taxable income per payment'],
  taxRate: ['税率', 'Tax rate'],
  quickDeduction: ['速算扣除数', 'Quick deduction'],
  taxBracket1: ['不超过20\u00a0000元部分', 'Up to 20\u00a0000 yuan'],
  taxBracket2: ['20\u00a0000 至 50\u00a0000元', '20\u00a0000 to 50\u00a0000 yuan'],
  taxBracket3: ['超过50\u00a0000元', 'Over 50\u00a0000 yuan'],
  article5: ['第五条、会员康养俱乐部', "Article 5 Members' wellness club"],
  article5Section1: [
    '平台为全体会员设立康养俱乐部，会员可享受健康咨询、体检预约、康养旅居等服务，具体内容及费用以服务机构公布的信息为准。',
    'The platform runs a wellness club for all members, with health advice, check-up appointments and wellness stays. The contents and prices are those published by the service providers.',
  ],
  article6: ['第六条、会员守则', 'Article 6 Rules for members'],
  article6Section1: [
    '1、会员应遵守国家法律法规和平台规则，如实提供个人信息，不得出售、转借会员账号，不得利用会员身份从事虚假交易或其他损害平台及他人权益的行为。',
    '1. Members observe the law and the rules of the platform and give true personal information. They may not sell or lend their accounts, nor use their membership for sham trades or other acts that harm the platform or other people.',
  ],
  article6Section2: [
    '2、会员违反本章程的，平台有权视情节暂停其会员权益、取消违规所得的积分和奖励，直至取消会员资格。',
    "2. If a member breaches this charter, the platform may, depending on the case, suspend the member's benefits, cancel points and rewards gained by the breach, or end the membership.",
  ],
  article7: ['第七条、会员管理', 'Article 7 Management of memberships'],
  article7Section1: [
    '1、会员卡分为电子会员卡和实体会员卡，两者具有同等效力；电子会员卡在成为会员后自动生成。',
    '1. There are electronic and physical member cards, and both are equally valid. The electronic card is issued automatically when a user becomes a member.',
  ],
  article7Section2: [
    '2、白银级及以上会员可向客服申领实体会员卡，每位会员限领一张，仅限本人使用。',
    '2. Members of the silver level and above can ask customer service for a physical card. Each member can have one, for personal use only.',
  ],
  article7Section3: [
    '3、会员在平台购买藏品，每消费1元累积1积分，不足1元的部分不计积分。',
    '3. Members earn 1 point for each full yuan that they spend on collections on the platform.',
  ],
  article7Section4: [
    '4、积分以年为结算单位，不跨年使用，可在积分兑换专区兑换相应商品。',
    '4. Points are settled by the year and do not carry over to the next. They can be exchanged for goods in the points exchange area.',
  ],
  article7Section5: [
    '5、订单发生退货的，该订单所得积分同时扣除；积分已使用的，从会员后续所得积分中扣除。',
    '5. If an order is returned, the points earned with it are deducted. If they have been used, they are deducted from the points that the member earns later.',
  ],
  article7Section6: [
    '6、会员参加平台线下拍卖会并成交的，凭会员卡登记后同样累积积分。',
    '6. Members who buy at the offline auctions of the platform earn points as well, once the purchase is registered with their member card.',
  ],
  article8: ['第八条、会员卡补办', 'Article 8 Replacing a member card'],
  article8Section1: [
    '1、实体会员卡遗失或损坏的，会员应及时联系客服办理挂失或补办。',
    '1. Members whose physical card is lost or damaged should contact customer service promptly to have it blocked or replaced.',
  ],
  article8Section2: [
    '2、补办会员卡须核验会员本人的身份信息，补办后原卡自动失效。',
    "2. The member's identity is checked before a card is replaced. The old card then becomes invalid.",
  ],
  article8Section3: [
    '3、补办会员卡不影响会员原有的级别、积分和奖励余额。',
    "3. Replacing a card does not affect the member's level, points or reward balance.",
  ],
  article9: ['第九条、其它', 'Article 9 Other'],
  article9Section1: [
    '1、平台可根据经营需要调整本章程，调整内容将在平台公布，自公布之日起生效。',
    '1. The platform may adjust this charter as its business requires. Changes are published on the platform and take effect on the day of publication.',
  ],
  article9Section2: [
    '2、本章程未尽事宜，按平台相关规则执行；如有疑问，请联系平台客服。',
    '2. Matters not covered here follow the rules of the platform. If you have any questions, please contact customer service.',
  ],
  charterIssuer: ['ZEF Velmora平台', 'ZEF Velmora Platform'],
  charterDate: ['二0二一年八月一日', 'August 1, 2021'],
  insuranceRules: [
    'Velmora平台托管展示、展销的艺术品保险规则说明',
    'Insurance rules for art in the custody of the Velmora platform',
  ],
  insuranceIntro: [
    '平台为托管展示、展销的艺术品提供保险服务，原则如下：',
    'The platform insures works of art that it keeps for display or sale, on these principles:',
  ],
  insuranceRule1: [
    '1.保险费率由平台与保险公司协商确定，并在托管或展销合同中载明；',
    '1. The premium rate is agreed between the platform and the insurer and stated in the custody or exhibition contract;',
  ],
  insuranceRule2: [
    '2.保险费以艺术品的起拍价为基数计算；',
    '2. The premium is calculated from the starting price of the work;',
  ],
  insuranceRule3: [
    '3.保险费在艺术品成交后，从成交款中统一结算。',
    '3. The premium is settled from the proceeds after the work is sold.',
  ],
  returnRules: ['Velmora平台退货规则说明', 'Return rules of the Velmora platform'],
  returnRule1: [
    '1.艺术品及收藏品属于特殊商品，除卖家承诺支持的外，成交后不支持无理由退货。',
    '1. Art and collectibles are special goods. They cannot be returned without a reason once sold, unless the seller has promised it.',
  ],
  returnRule2: [
    '2.买家对藏品真伪有异议的，须提供平台认可的鉴定机构或鉴定专家出具的书面鉴定意见。',
    '2. A buyer who doubts the authenticity of a piece must provide a written opinion from an appraiser that the platform accepts.',
  ],
  returnRule3: [
    '3.鉴定意见认定藏品与描述不符的，买家可凭鉴定意见联系客服申请退货，经平台核实后办理退货退款。',
    '3. If the opinion finds that the piece is not as described, the buyer can request a return through customer service. The platform checks the request and then arranges the return and the refund.',
  ],
  returnRule4: [
    '4.其他需要退货的情形，请联系客服协商处理。客服入口：“我的”页面—“联系客服”。',
    '4. In all other cases, please contact customer service, which you find in your personal center.',
  ],
  buybackRules: ['Velmora平台藏品回购规则说明', 'Buyback rules of the Velmora platform'],
  buybackIntro: [
    '藏品成交后，平台与藏家保持联系，为有意转让藏品的藏家推荐买家，协助完成回购，原则如下：',
    'The platform stays in touch with collectors after a sale. When they wish to part with a piece, it recommends buyers and helps with the buyback, on these principles:',
  ],
  buybackRule1: [
    '1.在平台托管或展销的藏品，优先推荐回购；',
    '1. Pieces in the custody of the platform or on exhibition sale are recommended first;',
  ],
  buybackRule2: [
    '2.由藏家自行保管的藏品，藏家可联系客服提出回购申请；',
    '2. For pieces kept by collectors themselves, the buyback is requested through customer service;',
  ],
  buybackRule3: [
    '3.回购价格由买卖双方参考市场行情协商确定；',
    '3. The price is agreed between buyer and seller with regard to the market;',
  ],
  buybackRule4: [
    '4.回购前须对藏品进行鉴定，确认为原成交藏品后办理回购手续；',
    '4. Before the buyback, the piece is examined and confirmed to be the one that was sold, and the formalities are completed;',
  ],
  buybackRule5: [
    '5.平台按五步鉴定法对藏品重新鉴定评估，并更新鉴定评估证书；',
    '5. The platform examines and evaluates the piece again by its five-step method and renews the certificates;',
  ],
  buybackRule6: [
    '6.回购成交后，平台为新的持有人办理确权转移，并记录上链。',
    '6. After the buyback, the platform transfers the rights to the new holder and records the transfer on the blockchain.',
  ],
  custodyRules: ['关于Velmora平台藏品托管规则说明', 'Custody rules of the Velmora platform'],
  custodyIntro: [
    '藏品成交后，买家可选择由平台托管藏品。平台提供专业的仓储和保管服务，并收取保养费和保险费，原则如下：',
    'Once a sale is completed, buyers may leave the piece in the custody of the platform, which stores and looks after it professionally. Maintenance and insurance fees apply, on these principles:',
  ],
  custodyRule1: [
    '1.保养费和保险费根据藏品的类别、尺寸、价值及保管条件确定；',
    '1. The maintenance and insurance fees depend on the category, size and value of the piece and on the storage it needs;',
  ],
  custodyRule2: [
    '2.保养费和保险费按托管期限收取，于托管开始前一次性付清；',
    '2. The fees are charged for the whole term of custody and paid before it begins;',
  ],
  custodyRule3: [
    '3.托管期限分为一年、五年和十年，由买家自行选择；',
    '3. The term is one, five or ten years, as the buyer chooses;',
  ],
  custodyRule4: [
    '4.需要其他托管期限的，由买家与平台另行协商；',
    '4. Other terms can be agreed with the platform;',
  ],
  custodyRule5: [
    '5.托管期满前，平台将提醒买家办理续期或提取藏品，具体收费标准请咨询客服。',
    '5. Before the term ends, the platform reminds the buyer to extend it or to collect the piece. Please ask customer service about the current fees.',
  ],
  exhibitionRules: ['Velmora平台藏品展销规则说明', 'Exhibition sale rules of the Velmora platform'],
  exhibitionIntro: [
    '平台为藏家提供藏品展销服务，原则如下：',
    'The platform exhibits and sells pieces for collectors, on these principles:',
  ],
  exhibitionRule1: [
    '1.展销藏品须权属清晰，并经平台鉴定评估合格；',
    '1. The ownership of a piece must be clear, and the piece must have passed the examination of the platform;',
  ],
  exhibitionRule2: [
    '2.平台通过线上展示和线下展览推广藏品，并协助藏家完成销售；',
    '2. The platform promotes the piece online and in exhibitions and helps the collector to sell it;',
  ],
  exhibitionRule3: [
    '3.展销期间，平台每年为每件藏品免费提供两次专题推广；',
    '3. During the exhibition sale, each piece is featured in two free promotions a year;',
  ],
  exhibitionRule4: [
    '4.藏品成交后，平台按展销合同约定的比例收取佣金。',
    '4. After the sale, the platform charges the commission agreed in the exhibition contract.',
  ],
  howToReturn: [
    '退货在我的订单里申请，等待商家处理',
    'Request a return in your orders. The merchant will then process it.',
  ],
  custodyFees: ['藏品托管如何收费？咨询客服了解', 'What does custody cost? Please ask customer service.'],
  returnTime: [
    '退货的时限是多久？,以快递公司物流为准',
    'How long does a return take? That depends on the delivery service.',
  ],
  systemNotices: ['系统通知', 'System notices'],
  communityNotices: ['社区消息', 'Community'],
  logisticsNotices: ['交易物流', 'Deliveries'],
  noUnreadNotices: ['暂无未读消息', 'No unread notices'],
  repliedToYou: ['回复了你的留言', 'replied to your comment'],
  shipped: ['已发货', 'Shipped'],
  trackingNumber: ['快递单号：', 'Tracking number: '],
  none: ['暂无', 'None'],
  copy: ['复制', 'Copy'],
  viewDetails: ['查看详情', 'View details'],
  charterTitle: ['“Velmora”会员俱乐部章程', "Charter of the Velmora members' club"],
  level1: [
    '（1）推荐成交会员0至9人，为普通级，获普通贡献奖：新会员首单成交，按平台佣金的3%发放首单推荐奖；此后每次成交，按平台佣金的2%发放后续奖励。新会员首单含多件商品的，以价格最高的一件计首单推荐奖，其余计后续奖励；首单推荐奖仅限藏品交易订单。',
    "(1) 0 to 9 referred members who traded: ordinary level with the ordinary contribution award. The first order of a new member earns a first-order award of 3% of the platform's commission, and each later trade a follow-up reward of 2%. When the first order holds several items, the dearest one counts for the first-order award and the others for the follow-up reward. The first-order award applies to collection trades only.",
  ],
  level2: [
    '（2）推荐成交会员10至19人，为白银级，获银质贡献奖：新会员首单成交，按平台佣金的5%发放首单推荐奖；此后每次成交，按平台佣金的2.5%发放后续奖励。新会员首单含多件商品的，以价格最高的一件计首单推荐奖，其余计后续奖励；首单推荐奖仅限藏品交易订单。',
    "(2) 10 to 19 referred members who traded: silver level with the silver contribution award. The first order of a new member earns a first-order award of 5% of the platform's commission, and each later trade a follow-up reward of 2.5%. When the first order holds several items, the dearest one counts for the first-order award and the others for the follow-up reward. The first-order award applies to collection trades only.",
  ],
  level3: [
    '（3）推荐成交会员20至29人，为黄金级，获金质贡献奖：新会员首单成交，按平台佣金的6%发放首单推荐奖；此后每次成交，按平台佣金的3%发放后续奖励。新会员首单含多件商品的，以价格最高的一件计首单推荐奖，其余计后续奖励；首单推荐奖仅限藏品交易订单。',
    "(3) 20 to 29 referred members who traded: gold level with the gold contribution award. The first order of a new member earns a first-order award of 6% of the platform's commission, and each later trade a follow-up reward of 3%. When the first order holds several items, the dearest one counts for the first-order award and the others for the follow-up reward. The first-order award applies to collection trades only.",
  ],
  level4: [
    '（4）推荐成交会员30至49人，为铂金级，获铂金贡献奖：新会员首单成交，按平台佣金的7%发放首单推荐奖；此后每次成交，按平台佣金的3.5%发放后续奖励。新会员首单含多件商品的，以价格最高的一件计首单推荐奖，其余计后续奖励；首单推荐奖仅限藏品交易订单。',
    "(4) 30 to 49 referred members who traded: platinum level with the platinum contribution award. The first order of a new member earns a first-order award of 7% of the platform's commission, and each later trade a follow-up reward of 3.5%. When the first order holds several items, the dearest one counts for the first-order award and the others for the follow-up reward. The first-order award applies to collection trades only.",
  ],
  level5: [
    '（5）推荐成交会员50人及以上，为钻石级，获钻石贡献奖：新会员首单成交，按平台佣金的8%发放首单推荐奖；此后每次成交，按平台佣金的4%发放后续奖励。新会员首单含多件商品的，以价格最高的一件计首单推荐奖，其余计后续奖励；首单推荐奖仅限藏品交易订单。',
    "(5) 50 or more referred members who traded: diamond level with the diamond contribution award. The first order of a new member earns a first-order award of 8% of the platform's commission, and each later trade a follow-up reward of 4%. When the first order holds several items, the dearest one counts for the first-order award and the others for the follow-up reward. The first-order award applies to collection trades only.",
  ],
  level6: [
    '（6）各级别会员均可参加平台举办的年终会员论坛。',
    '(6) Members of every level may attend the year-end forum of the platform.',
  ],
  article2Section2: [
    '（二）会员的认证：会员须通过身份审核，提供本人照片及身份证正反面照片。',
    '(2) Identity check: members must pass an identity check with a photo of themselves and of both sides of their identity card.',
  ],
  article3: ['第三条、会员权益', 'Article 3 Rights of members'],
  article3Section1: [
    '1、会员日：平台定期举办会员日活动，会员可享受专属优惠。',
    '1. Member days: the platform holds regular member days with exclusive offers.',
  ],
  article3Section2: [
    '2、积分兑券：会员可使用积分兑换代金券。',
    '2. Vouchers: members can exchange their points for vouchers.',
  ],
  article3Section3: [
    '3、年度礼遇：年度消费达到平台公布标准的会员，可享受相应礼遇。',
    '3. Yearly benefits: members whose spending in a year reaches the published threshold receive additional benefits.',
  ],
  article3Section4: [
    '4、俱乐部活动：会员可参加俱乐部举办的鉴赏会、讲座和参观活动。',
    '4. Club activities: members can join the viewings, lectures and visits of the club.',
  ],
  article3Section5: [
    '5、活动通知：会员可优先收到平台拍卖会、展览等活动的通知。',
    '5. Notices: members are the first to hear of auctions, exhibitions and other events of the platform.',
  ],
  article3Section6: [
    '6、白银级及以上会员享有以下专属权益：',
    '6. Members of the silver level and above also enjoy:',
  ],
  article3Section6Item1: ['（1）拍卖会预展优先参观；', '(1) priority admission to auction previews;'],
  article3Section6Item2: ['（2）藏品鉴定优先预约；', '(2) priority appointments for examinations;'],
  article3Section6Item3: ['（3）专属客服一对一服务；', '(3) a personal customer service contact;'],
  article3Section6Item4: ['（4）受邀参加藏家交流晚宴。', "(4) invitations to the collectors' dinner."],
  article3Section7: [
    '7、积分累积：会员在平台购买藏品，每消费1元累积1积分。',
    '7. Points: members earn 1 point for each yuan that they spend on collections on the platform.',
  ],
  noNotices: ['暂无消息通知', 'No notices yet'],
  aboutPlatform: ['Velmora平台介绍', 'About the Velmora platform'],
  platformIntro: [
    'Velmora以“互联网+艺术品”的创新模式，将鉴定评估、线上交易、区块链溯源和线下服务融为一体。',
    'Velmora brings art to the internet in a new way, joining examination and evaluation, online trading, blockchain traceability and offline service.',
  ],
  platformSections: [
    '平台分为古今艺术品和数字艺术两大板块。',
    'The platform has two sections: ancient and modern art, and digital art.',
  ],
  ancientAndModernArt: ['一、古今艺术品', 'I. Ancient and modern art'],
  ancientAndModernArt1: [
    '1、古代艺术：汇集陶瓷、玉器、书画、青铜等历代珍品，经鉴定评估后上架交易。',
    '1. Ancient art: ceramics, jade, painting and calligraphy, bronzes and other treasures of past dynasties, examined and evaluated before they go on sale.',
  ],
  ancientAndModernArt2: [
    '2、现当代艺术：与艺术家和艺术机构合作，推介优秀的现当代艺术作品。',
    '2. Modern and contemporary art: outstanding works presented together with artists and art institutions.',
  ],
  ancientAndModernArt3: [
    '3、文创艺术：将传统文化融入现代设计，让艺术走进日常生活。',
    '3. Cultural-creative art: modern design with roots in traditional culture, which brings art into everyday life.',
  ],
  ancientAndModernArt4: [
    '4、交易保障：为成交藏品提供退货、回购、托管和展销服务。',
    '4. Service after the sale: returns, buyback, custody and exhibition sales.',
  ],
  digitalArt: ['二、数字艺术', 'II. Digital art'],
  digitalArt1: [
    '1、数字藏品：每件数字藏品与实物藏品一一对应，信息上链，真实可查。',
    '1. Digital collectibles: each one belongs to one physical piece and is recorded on the blockchain, where it can be checked.',
  ],
  digitalArt2: [
    '2、系列作品：艺术家发行数字艺术系列，藏家可收藏、转赠和寄售。',
    '2. Series works: artists issue digital art in series, which collectors can keep, give away or consign.',
  ],
  digitalArt3: [
    '3、数字博物馆：藏家可在专属展馆中陈列和分享自己的数字艺术品。',
    '3. Digital museum: collectors display and share their digital artworks in pavilions of their own.',
  ],
})
