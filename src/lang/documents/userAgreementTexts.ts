/*
 * Builds the whole user agreement as one text group, in which each entry is a pair with the
 * Chinese text first and the English second. Some sentences are split so that part of them can be
 * emphasised: the Chinese article5_1 ends in a comma and article5_1_emphasized completes it. In
 * such splits the English lead-in ends in a space where the next piece follows directly, since
 * Chinese needs none there, so trimming it would run the words together. Clause numbers are typed
 * into both languages, so renumbering means changing both texts and any key named after the
 * number.
 */
import { settings } from '@/settings'
import { createTextGroup } from '../textGroup'

/**
 * Read once when the module loads, outside the function, so each call of userAgreementTexts reuses
 * the same operator details. The company and the affiliate have a name for each language, and the
 * halves of a pair must not be mixed: the platform entry puts company.zh into its Chinese text and
 * company.en into its English one. The complaints address is a single string that both languages
 * of article11_2 share. Taking these values from the settings keeps the definitions, article 2 and
 * the court clause in article 11 naming the same company.
 */
const { company, affiliate, complaintsEmail } = settings.operator

/** A function, so that phones create these long texts only when they are needed, not at startup. */
export const userAgreementTexts = () =>
  createTextGroup({
    userAgreement: ['Velmora交易服务用户协议', 'Velmora Trading Service User Agreement'],
    readAgreement: [
      '请您在使用Velmora平台的交易服务前，认真阅读并充分理解本协议的全部内容',
      'Please read this agreement in full and make sure that you understand it before you use the trading service of the Velmora platform',
    ],
    especiallyPrefix: ['特别是以', 'above all the parts marked in '],
    boldUnderline: ['粗体下划线', 'bold underline'],
    especiallySuffix: [
      '标注的内容，包括免除或者限制责任的条款、法律适用和争议解决条款',
      ', which include exclusions and limits of liability, the governing law and the settlement of disputes',
    ],
    askIfUnclear: [
      '如您对本协议的任何条款有疑问，请先向平台客服咨询；您注册账号，即表示您已经阅读、理解并接受本协议的全部条款',
      'If any term is unclear to you, please ask customer service first. By registering you confirm that you have read and understood this agreement and accept all of its terms',
    ],
    article1: ['第一条 定义', 'Article 1 Definitions'],
    onlineAuction: [
      '网络竞拍：指卖家通过平台发布拍品，竞买人在规定时间内通过网络公开出价，出价最高且符合成交条件的竞买人取得购买资格的交易方式',
      'Online auction: a way of trading in which a seller offers an item on the platform, bidders bid openly over the internet within a set time, and the highest bidder who meets the conditions of sale wins the right to buy it',
    ],
    bidder: [
      '竞买人：指在平台注册，并对拍品参与出价的用户',
      'Bidder: a user who is registered on the platform and bids for an auction item',
    ],
    buyer: [
      '买家：指通过竞拍或者以一口价等方式，在平台购得拍品的用户',
      'Buyer: a user who has acquired an auction item on the platform, by bidding, at a fixed price or in another way',
    ],
    seller: [
      '卖家：指在平台发布并出售拍品的用户',
      'Seller: a user who offers and sells auction items on the platform',
    ],
    auctionItem: [
      '拍品：指卖家在平台发布、可供其他用户竞拍或者购买的艺术品、收藏品及其他商品',
      'Auction item: a work of art, collectible or other item that a seller has published on the platform for other users to bid for or buy',
    ],
    platform: [
      `平台：指由${company.zh}运营的Velmora手机应用及其关联的网站和小程序`,
      `Platform: the Velmora app, together with its website and mini-programs, operated by ${company.en}`,
    ],
    transactionService: [
      '交易服务：指平台为买卖双方提供的信息发布、竞拍、订单管理、支付结算、物流查询和纠纷处理等技术服务',
      'Trading service: the technical services that the platform offers buyers and sellers, such as publishing, bidding, order management, payment and settlement, parcel tracking and the handling of disputes',
    ],
    riskUser: [
      '风险用户：指存在违约记录、异常出价、虚假交易嫌疑，或者账户安全存在风险的用户',
      'Risk user: a user with a record of defaults or unusual bids, who is suspected of sham trades, or whose account is not secure',
    ],
    tradingParties: [
      '交易双方：指就同一件拍品达成交易的买家和卖家',
      'Trading parties: the buyer and the seller who have made a deal on the same auction item',
    ],
    article2: ['第二条 协议主体', 'Article 2 The parties'],
    article2_1: [
      `本协议由您与${company.zh}共同缔结，对双方具有同等法律效力；${company.zh}的关联公司${affiliate.zh}参与提供服务的，同样适用本协议`,
      `This agreement is made between you and ${company.en} and binds both alike. It also applies where its affiliate ${affiliate.en} takes part in providing the service`,
    ],
    article3: ['第三条 协议背景', 'Article 3 Background'],
    article3_1: [
      '3.1、本协议旨在明确您与平台在交易服务中的权利和义务。平台仅为交易双方提供网络交易的技术服务，除平台明确标注为自营的商品外，不是买卖合同的当事人。',
      '3.1 This agreement sets out the rights and duties of you and the platform in the trading service. The platform only provides the technical service for online trading. Except for goods marked as sold by the platform itself, it is not a party to the sales contract.',
    ],
    article3_2: [
      '3.2、拍品的名称、图片、描述等信息由卖家提供，并由卖家对其真实性负责。竞买人中拍后，即与卖家就该拍品成立买卖合同，交易双方应当依约履行。',
      '3.2 Names, pictures and descriptions of auction items come from the sellers, who answer for their truth. A winning bid makes a sales contract between the bidder and the seller, and both must perform it.',
    ],
    article4: ['第四条 使用交易服务的条件', 'Article 4 Conditions for using the service'],
    article4_1: [
      '4.1、您使用平台的交易服务，应当同时符合下列条件：',
      '4.1 To use the trading service, you must meet both of these conditions:',
    ],
    article4_1_1: [
      '4.1.1、您是具有完全民事行为能力的自然人，或者依法设立并有效存续的法人、非法人组织；',
      '4.1.1 You are a natural person with full legal capacity, or a legal person or organisation that was lawfully founded and still exists;',
    ],
    article4_1_2: [
      '4.1.2、您已经完成注册并同意本协议；平台对出价、提现、发布拍品等功能要求实名认证的，您已经通过认证。',
      '4.1.2 You have registered and agreed to this agreement, and you have passed the real-name check where the platform asks for it, for example to bid, withdraw money or publish auction items.',
    ],
    article5: ['第五条 用户的权利和义务', 'Article 5 Rights and duties of users'],
    article5_1: [
      '5.1、您有权使用自己的账户登录平台并使用交易服务。您应当妥善保管账户名称和密码，',
      '5.1 You may sign in to the platform with your own account and use the trading service. Keep your account name and password safe. ',
    ],
    article5_1_emphasized: [
      '不得以任何形式转让、出租或者出借账户；因保管不当造成的损失，由您自行承担。',
      'You may not transfer, rent out or lend your account in any way, and you bear the losses that come from not keeping it safe.',
    ],
    article5_2: [
      '5.2、您与其他用户因交易发生纠纷的，可以请求平台依照《Velmora消费者权益保护机制》处理。',
      '5.2 If you have a dispute with another user about a trade, you may ask the platform to settle it under the Velmora Consumer Rights Protection Mechanism.',
    ],
    article5_3: [
      '5.3、您应当提供真实、准确、完整的注册信息，并在信息变更后及时更新。',
      '5.3 The information that you register must be true, accurate and complete, and you must update it promptly when it changes.',
    ],
    article5_4: [
      '5.4、您应当遵守诚实信用原则，不得以虚假出价、串通出价等方式扰乱交易秩序。',
      '5.4 You must act in good faith and must not disturb trading, for example by sham bids or by agreeing on bids with others.',
    ],
    article5_5: [
      '5.5、您应当根据交易的真实情况客观评价，不得恶意评价，也不得以评价要挟其他用户。',
      '5.5 Your ratings must be fair and reflect the actual trade. Malicious ratings, and threats to give them, are not allowed.',
    ],
    article5_6: [
      '用户在平台发布的信息由发布者负责，平台不对其真实性、准确性和合法性作出保证。您应当自行判断，并谨慎作出交易决定。',
      'Users answer for what they post. The platform does not guarantee that it is true, accurate or lawful. Please judge for yourself and decide on trades with care.',
    ],
    article5_7: [
      '5.7、您在平台发布的信息应当符合法律法规和公序良俗，',
      '5.7 What you post on the platform must comply with the law and with public order and morals. ',
    ],
    article5_7_emphasized: [
      '不得发布危害国家安全、淫秽色情、赌博暴力、侮辱诽谤或者侵害他人合法权益的信息。',
      'You must not post anything that endangers national security, that is obscene, violent or defamatory, that promotes gambling, or that infringes the rights of others.',
    ],
    article5_8: [
      '5.8、您不得在平台出售或者购买《禁止和限制销售的拍品》所列的商品。',
      '5.8 You must not sell or buy on the platform any goods named in the list of Prohibited and Restricted Items.',
    ],
    article5_9: [
      '5.9、您应当合法使用平台，不得干扰平台的正常运行，不得利用技术手段抓取数据、批量出价或者绕过平台的安全措施。',
      '5.9 You must use the platform lawfully. You must not disturb its operation, scrape its data, bid by automated means or get around its security measures.',
    ],
    article5_10: [
      '5.10、您发布拍品前，应当完成实名认证，并按照平台要求提交有关资质和权属证明。',
      '5.10 Before you publish auction items, you must pass the real-name check and hand in the qualifications and proofs of ownership that the platform asks for.',
    ],
    article5_11: [
      '5.11、本协议所附的各项规则是本协议的组成部分，您使用相应服务时应当一并遵守。',
      '5.11 The rules annexed to this agreement are part of it, and you must follow them when you use the services that they cover.',
    ],
    article5_12: [
      '平台依照《隐私保护政策》收集和使用您的个人信息，并可以通过应用内消息、短信、电话或者电子邮件向您发送与交易有关的通知。',
      'The platform collects and uses your personal data under the Privacy Policy. It may send you notices about your trades in the app, by text message, by phone or by e-mail.',
    ],
    article5_13: [
      '艺术品和收藏品属于特殊商品，除卖家承诺支持的外，成交后不支持无理由退货。拍品存在质量问题、描述不符或者属于假冒拍品的，您可以在规定期限内申请退货退款。',
      'Works of art and collectibles are special goods and cannot be returned without a reason once sold, unless the seller has promised it. If an item is defective, not as described or counterfeit, you can ask for a return and a refund within the set time.',
    ],
    article5_14: ['5.14、卖家还应当履行下列义务：', '5.14 Sellers must also do the following:'],
    article5_14_1: [
      '5.14.1、如实描述拍品，保证拍品来源合法、权属清晰；',
      '5.14.1 describe their auction items truthfully and make sure that they come from a lawful source and that their ownership is clear;',
    ],
    article5_14_2: [
      '5.14.2、买家付款后，按照约定的期限和方式发货，并提供真实的物流信息。',
      '5.14.2 ship the item on time and in the agreed way once the buyer has paid, and give the true tracking information.',
    ],
    article5_15: [
      '5.15、竞买人和买家还应当履行下列义务：',
      '5.15 Bidders and buyers must also do the following:',
    ],
    article5_15_1: [
      '5.15.1、出价前仔细阅读拍品描述，按照要求缴纳保证金；出价一经提交不得撤回；',
      '5.15.1 read the description carefully and pay the required deposit before they bid; a bid cannot be withdrawn once it is placed;',
    ],
    article5_15_2: [
      '5.15.2、中拍后48小时内付清全部货款；',
      '5.15.2 pay the full price within 48 hours of winning;',
    ],
    article5_15_3: [
      '5.15.3、收到拍品后及时查验，确认无误后在平台确认收货。',
      '5.15.3 check the item promptly when it arrives and confirm the receipt on the platform if all is well.',
    ],
    article6: ['第六条 平台的权利和义务', 'Article 6 Rights and duties of the platform'],
    article6_1: [
      '6.1、平台应当在现有技术条件下维护交易服务的正常运行，并努力提升服务质量。',
      '6.1 The platform keeps the trading service running as well as the state of technology allows and works to improve it.',
    ],
    article6_2: [
      '6.2、平台应当及时处理您在注册、交易中遇到的与服务有关的问题。',
      '6.2 The platform deals promptly with problems of the service that you meet when you register or trade.',
    ],
    article6_3: [
      '6.3、平台有权对用户发布的信息和交易行为进行检查，对违反法律法规或者平台规则的信息予以删除。',
      '6.3 The platform may check what users post and how they trade, and may delete what breaks the law or its rules.',
    ],
    article6_4: [
      '6.4、有下列情形之一的，平台有权采取限制出价、冻结订单、暂停结算等措施：',
      '6.4 The platform may restrict bidding, freeze orders or suspend payouts in these cases:',
    ],
    article6_4_1: ['6.4.1、用户被认定为风险用户的；', '6.4.1 a user has been found to be a risk user;'],
    article6_4_2: [
      '6.4.2、交易存在明显异常，或者有其他用户投诉并提供初步证据的；',
      '6.4.2 a trade is clearly unusual, or another user has complained and given first evidence;',
    ],
    article6_4_3: [
      '6.4.3、有关机关依法要求平台协助的。',
      '6.4.3 an authority lawfully asks the platform for assistance.',
    ],
    article6_5: [
      '平台可以使用Cookie及同类技术保存您的登录状态和偏好设置，以便为您提供更加便捷的服务。',
      'The platform may use cookies and similar techniques to keep you signed in and to remember your preferences, so that the service is more convenient for you.',
    ],
    article6_5_1: [
      '6.5.1、您可以在设备中清除或者限制Cookie，但部分功能可能因此无法正常使用。',
      '6.5.1 You can delete or restrict cookies on your device, but some functions may then not work properly.',
    ],
    article6_6: [
      '6.6、平台因系统维护需要暂停服务的，应当提前公告；因紧急故障暂停服务的，应当尽快恢复并说明情况。',
      '6.6 The platform announces in advance when it has to suspend the service for maintenance. After an urgent failure, it restores the service as soon as possible and explains what happened.',
    ],
    article7: ['第七条 技术服务费', 'Article 7 Technical service fee'],
    article7_1: [
      '7.1、拍品成交后，平台以成交价为基数向卖家收取技术服务费，具体费率以卖家发布拍品时平台公布的标准为准。',
      '7.1 When an item is sold, the platform charges the seller a technical service fee on the final price. The rate is the one that the platform showed when the item was published.',
    ],
    article7_2: [
      '7.2、平台调整技术服务费标准的，应当至少提前7日公告；调整前已经发布的拍品，适用原标准。',
      '7.2 Changes of the fee are announced at least 7 days in advance. Items published before a change keep the old rate.',
    ],
    article7_3: [
      '7.3、支付机构就收款、退款或者提现收取手续费的，由相应的收款人承担，平台另有公告的除外。',
      '7.3 Fees that payment providers charge for payments, refunds or withdrawals are borne by the person who receives the money, unless the platform has announced otherwise.',
    ],
    article7_4: [
      '7.4、买家中拍后未按时付清货款的，其缴纳的保证金不予退还，由平台赔付给卖家。',
      "7.4 If a buyer does not pay the full price on time after winning, the buyer's deposit is forfeited and goes to the seller.",
    ],
    article7_5: [
      '7.5、买家支付定金后违约的，定金不予退还；卖家收取定金后违约的，应当双倍返还定金。',
      '7.5 A buyer who defaults after making a down payment loses it. A seller who defaults after receiving a down payment must return double the amount.',
    ],
    article7_6: [
      '7.6、卖家成交后拒绝发货的，应当退还全部货款，其缴纳的保证金由平台赔付给买家。',
      "7.6 A seller who refuses to ship after a sale must return the full price, and the seller's deposit goes to the buyer.",
    ],
    article7_7: [
      '7.7、交易成功后，平台在扣除技术服务费后，将货款结算至卖家账户。',
      '7.7 Once a trade is completed, the platform pays the price to the seller after taking off the technical service fee.',
    ],
    article7_8: [
      '7.8、货款结算后，交易双方自行协商退货退款的，已经收取的技术服务费不予退还。',
      '7.8 If the parties agree on a return after the payout, the technical service fee is not refunded.',
    ],
    article8: ['第八条 免责与有限责任', 'Article 8 Disclaimer and limited liability'],
    article8_1: [
      '8.1、平台尽力保障交易服务的安全和稳定，但',
      '8.1 The platform does its best to keep the trading service safe and stable. ',
    ],
    article8_1_emphasized: [
      '在法律允许的范围内，对不可归责于平台的原因造成的损失，平台不承担赔偿责任，',
      'As far as the law allows, it is not liable for losses that it did not cause. ',
    ],
    article8_1_causes: ['包括下列情形：', 'These include losses from:'],
    article8_1_1: [
      '8.1.1、自然灾害、政府行为、战争、罢工等不可抗力；',
      '8.1.1 force majeure, such as natural disasters, acts of government, war and strikes;',
    ],
    article8_1_2: [
      '8.1.2、电信线路、电力供应或者第三方支付、物流系统的故障；',
      '8.1.2 failures of telecommunication lines, power supply or the systems of payment and delivery companies;',
    ],
    article8_1_3: [
      '8.1.3、黑客攻击、计算机病毒等平台已经采取合理措施仍无法避免的事件；',
      '8.1.3 attacks, viruses and the like that the platform could not prevent with reasonable measures;',
    ],
    article8_1_4: [
      '8.1.4、用户操作不当、泄露密码或者使用他人设备登录。',
      "8.1.4 a user's mistakes, a password given away, or signing in on somebody else's device.",
    ],
    article8_2: [
      '卖家将同一拍品同时在其他渠道出售，导致买家中拍后无法取得拍品的，由卖家承担违约责任；平台协助买家取回货款并赔付卖家的保证金，除此之外不承担其他责任。',
      "If a seller sells the same item elsewhere at the same time, so that the winning buyer cannot receive it, the seller is liable for the breach. The platform helps the buyer to recover the price and pays out the seller's deposit, and has no further liability.",
    ],
    article9: ['第九条 服务的终止', 'Article 9 Termination of the service'],
    article9_1: [
      '9.1、您可以通过平台客服申请注销账户。账户内没有未完成的交易、未结清的款项和未处理的纠纷的，平台予以注销。',
      '9.1 You can ask customer service to close your account. The platform closes it if it has no open trades, unsettled payments or undecided disputes.',
    ],
    power1: [
      '账户注销后，平台有权依照法律法规规定的期限保存您的注册信息和交易记录。',
      'After an account is closed, the platform may keep the registration data and the trading records for as long as the law provides.',
    ],
    power2: [
      '您在账户注销前存在违法行为或者违反本协议的，平台仍可依照本协议追究您的责任。',
      'If you broke the law or this agreement before your account was closed, the platform may still hold you liable under this agreement.',
    ],
    article9_2: [
      '9.2、有下列情形之一的，平台有权终止向您提供服务并注销账户：',
      '9.2 The platform may end its service to you and close your account if:',
    ],
    article9_2_1: [
      '9.2.1、您提供的注册信息虚假，且未按照要求更正的；',
      '9.2.1 your registration data is false and you do not correct it when asked;',
    ],
    article9_2_2: [
      '9.2.2、您多次违约，或者违规扣分达到平台规则规定的标准的；',
      '9.2.2 you have defaulted repeatedly, or your penalty points have reached the threshold in the rules of the platform;',
    ],
    article9_2_3: [
      '9.2.3、您利用平台从事违法犯罪活动的；',
      '9.2.3 you use the platform for illegal activities;',
    ],
    article9_2_4: [
      '9.2.4、您明确表示不再接受本协议或者其修订内容的；',
      '9.2.4 you state that you no longer accept this agreement or its changes;',
    ],
    article9_2_5: [
      '9.2.5、法律法规规定应当终止服务的其他情形。',
      '9.2.5 the law requires the service to end for another reason.',
    ],
    article9_3: [
      '9.3、账户注销时仍有未完成交易的，按照下列方式处理：',
      '9.3 Trades that are still open when an account is closed are handled as follows:',
    ],
    article9_3_1: [
      '9.3.1、拍品尚未成交的，平台下架拍品并退回有关保证金；',
      '9.3.1 items not yet sold are taken down, and the deposits are returned;',
    ],
    article9_3_2: [
      '9.3.2、拍品已经成交但尚未付款的，平台关闭订单并通知对方；',
      '9.3.2 orders not yet paid are closed, and the other party is informed;',
    ],
    article9_3_3: [
      '9.3.3、买家已经付款的，交易双方应当继续履行；不能履行的，平台将货款退还买家。',
      '9.3.3 orders already paid must be performed; if that is impossible, the platform returns the price to the buyer.',
    ],
    article10: ['第十条 协议的生效和适用范围', 'Article 10 Entry into force and scope'],
    article10_1: [
      '本协议自您注册账号之时起对您生效，并适用于您在平台使用的全部交易服务。',
      'This agreement takes effect for you when you register, and it applies to all trading services that you use on the platform.',
    ],
    article10_2: [
      '本协议所附规则以及平台不时公布的其他规则，与本协议具有同等效力。',
      'The annexed rules and other rules that the platform publishes from time to time are as binding as this agreement. ',
    ],
    article10_2_emphasized: [
      '平台修订本协议或者有关规则的，将提前在平台公示；修订生效后您继续使用服务的，视为接受修订内容。',
      'Changes are published on the platform in advance. If you go on using the service after they take effect, you are taken to accept them.',
    ],
    article11: ['第十一条 其他条款', 'Article 11 Other terms'],
    article11_1: [
      '11.1、本协议的订立、生效、解释和争议解决，适用中华人民共和国大陆地区法律。',
      "11.1 This agreement is governed by the law of the mainland of the People's Republic of China.",
    ],
    article11_2: [
      `11.2、您对平台的服务有异议的，可以发送邮件至${complaintsEmail}投诉。`,
      `11.2 If you have a complaint about the service, please write to ${complaintsEmail}. `,
    ],
    article11_2_emphasized: [
      `因本协议产生的争议，双方应当友好协商解决；协商不成的，任何一方均可向${company.zh}所在地有管辖权的人民法院提起诉讼。`,
      `Disputes under this agreement are first to be settled amicably. If that fails, either party may bring the case before the competent people's court at the seat of ${company.en}`,
    ],
    article12: [
      '12、本协议自发布之日起生效。',
      '12. This agreement takes effect on the day of its publication.',
    ],
    relatedDocuments: ['附:相关协议链接', 'Annex: related documents'],
    platformRules: ['《Velmora规则》', '《Velmora Rules》'],
    lotDepositRules: ['《Velmora竞拍服务保证金规范》', '《Velmora Auction Service Deposit Rules》'],
    qualityRules: ['《Velmora商品质量监控规范》', '《Velmora Goods Quality Supervision Rules》'],
    consumerRights: ['《Velmora消费者权益保护机制》', '《Velmora Consumer Rights Protection Mechanism》'],
    prohibitedItems: ['《禁止和限制销售的拍品》', '《Prohibited and Restricted Items》'],
  })
