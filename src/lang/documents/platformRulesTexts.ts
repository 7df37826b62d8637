/*
 * Builds the platform's trading rules in Chinese and English, from definitions and conduct to
 * penalty points and enforcement. Each call passes all the pairs, Chinese first, to
 * `createTextGroup`; only article 5 takes in a setting. Key suffixes count the entries below an
 * article, not the printed numbers: `article45_9` introduces a second list, so `article45_10`
 * prints (1). Some entries are pieces of one sentence: `article19_2` ends in "under the " and
 * `article19_3` supplies the title, so the trailing space matters. References such as "Article 37"
 * in `article52` are plain text and must be changed by hand when articles are renumbered.
 */
import { settings } from '@/settings'
import { createTextGroup } from '../textGroup'

/**
 * Runs once when the module is first imported, so `settings.operator` must already be there; if it
 * were undefined, the import itself would throw, before `platformRulesTexts` is ever called. Only
 * the `company` object is held here. Its `zh` and `en` are read on each call, when the templates
 * of `article5` are evaluated, so replacing `settings.operator.company` later has no effect on
 * this text. The Chinese sentence goes on after the name, while the English one ends with
 * `company.en` and adds no full stop, so a name ending in "Ltd." does not get two.
 */
const { company } = settings.operator

/** A function, so that phones create these long texts only when they are needed, not at startup. */
export const platformRulesTexts = () =>
  createTextGroup({
    chapter1: ['第一章 概述', 'Chapter 1 Overview'],
    article1: [
      '第一条 为促进平台开放、透明、诚信、有序地发展，保障用户的合法权益，根据国家法律法规以及下列文件，制定本规则：',
      'Article 1 These rules serve the open, transparent, honest and orderly growth of the platform and protect the rights of its users. They rest on the law and on these documents: ',
    ],
    rule1: [
      '《Velmora交易服务用户协议》《隐私保护政策》《会员章程》。',
      'the Velmora Trading Service User Agreement, the Privacy Policy and the Member Charter.',
    ],
    article2: [
      '第二条 本规则是对平台用户增加基本义务或者限制基本权利的条款，是用户在平台从事交易及相关活动的行为准则。',
      'Article 2 These rules add to the basic duties of users and limit their basic rights. They are the code of conduct for trading and everything connected with it on the platform.',
    ],
    article3: [
      '第三条 本规则平等适用于全体用户。用户有违规行为的，不论其级别和交易额，一律依照本规则处理。',
      'Article 3 These rules apply to all users alike. Violations are handled under these rules, whatever the level of a user and however much the user trades.',
    ],
    article4: [
      '第四条 用户除遵守本规则外，还应当遵守国家法律法规以及与平台签订的其他协议。违规行为同时违反法律的，平台的处理不免除用户依法应当承担的责任。',
      'Article 4 Besides these rules, users observe the law and their other agreements with the platform. If a violation also breaks the law, measures of the platform do not release the user from liability under the law.',
    ],

    chapter2: ['第二章 定义', 'Chapter 2 Definitions'],
    article5: [
      `第五条 平台，是指由${company.zh}运营的Velmora艺术品交易平台。`,
      `Article 5 The platform is the Velmora trading platform for art, operated by ${company.en}`,
    ],
    article6: [
      '第六条 用户，是指在平台注册账户，使用平台服务的个人或者组织。',
      'Article 6 A user is a person or an organisation with an account on the platform who uses its services.',
    ],
    article7: [
      '第七条 买家，是指在平台出价竞拍或者购买拍品的用户。',
      'Article 7 A buyer is a user who bids for auction items or buys them on the platform.',
    ],
    article8: [
      '第八条 卖家，是指在平台发布和出售拍品的用户。',
      'Article 8 A seller is a user who publishes and sells auction items on the platform.',
    ],
    article9: [
      '第九条 订单，是指买家中拍或者提交购买后，由系统生成的交易凭证。一件拍品对应一个订单，合并提交的商品除外。',
      'Article 9 An order is the record of a trade that the system makes when a buyer wins or buys. Each auction item has an order of its own, except for goods that are submitted together.',
    ],
    article10: [
      '第十条 节点处理，是指用户的累计违规扣分达到规定分值时，平台对其采取的管理措施。',
      'Article 10 Threshold measures are the measures that the platform takes when the accumulated penalty points of a user reach a set number.',
    ],
    article11: [
      '第十一条 成交，是指竞拍截止时出价最高的买家取得购买资格，或者买家以一口价提交订单。',
      'Article 11 A deal is made when the auction closes and the highest bidder wins the right to buy, or when a buyer submits an order at a fixed price.',
    ],
    article12: [
      '第十二条 包邮，是指拍品寄往中国大陆地区的运费由卖家承担，卖家在拍品页面注明不适用的地区除外。',
      'Article 12 Free shipping means that the seller pays for the delivery within mainland China, except to regions that the seller has excluded on the page of the item.',
    ],
    article13: [
      '第十三条 评价，是指交易成功后，买家根据真实交易情况对拍品和卖家服务作出的评分、文字和图片。',
      'Article 13 A rating is the score, with words and pictures, that a buyer gives the item and the service of the seller after a completed trade, as the trade really was.',
    ],
    article14: [
      '第十四条 违规行为，是指用户违反本规则或者平台其他规则，依照规定应当予以处理的行为。',
      'Article 14 A violation is an act against these or other rules of the platform that has to be handled under them.',
    ],
    article15: [
      '第十五条 平台对违规行为采取下列管理措施：',
      'Article 15 The platform takes these measures against violations:',
    ],
    article15_1: [
      '（一）警告：通过应用内消息等方式提醒用户纠正违规行为；',
      '(1) Warning: the user is told, by a message in the app or otherwise, to stop the violation;',
    ],
    article15_2: [
      '（二）类目屏蔽：拍品不在类目和搜索结果中展示；',
      '(2) Removal from listings: the item no longer appears in categories and search results;',
    ],
    article15_3: [
      '（三）限制发布：在规定期限内禁止用户发布新的拍品；',
      '(3) Ban on publishing: the user may not publish new auction items for a set time;',
    ],
    article15_4: [
      '（四）虚假交易处罚：删除虚假交易产生的销量、评价和积分；',
      '(4) Penalty for sham trades: the sales figures, ratings and points gained by sham trades are removed;',
    ],
    article15_5: [
      '（五）延长结算周期：将货款结算时间延后，最长不超过30日；',
      '(5) Longer settlement: payouts are delayed by up to 30 days;',
    ],
    article15_6: [
      '（六）隐藏拍品：拍品仅卖家本人可见，已有出价作废并退回保证金；',
      '(6) Hiding items: only the seller can see the item; bids are void and deposits are returned;',
    ],
    article15_7: [
      '（七）关闭店铺：终止卖家的全部经营权限；',
      '(7) Closing the shop: the seller may no longer sell on the platform;',
    ],
    article15_8: [
      '（八）支付违约金：从违规用户的保证金或者待结算货款中扣除相应款项；',
      "(8) Penalty payment: a sum is taken from the user's deposit or from payouts still due;",
    ],
    article15_9: [
      '（九）其他措施：包括限制出价、限制提现、取消活动资格等；',
      '(9) Other measures, such as limits on bidding or withdrawals and exclusion from events;',
    ],
    article15_10: [
      '（十）关联处理：对同一用户实际控制的其他账户采取相同措施。',
      '(10) Associated accounts: the same measures apply to other accounts that the same user controls.',
    ],

    chapter3: ['第三章 用户行为规范', 'Chapter 3 Rules of conduct for users'],
    section1: ['第一节 准入', 'Section 1 Access'],
    article16: [
      '第十六条 用户在平台交易，应当符合下列条件：',
      'Article 16 Users who trade on the platform must meet these conditions:',
    ],
    article16_1: [
      '（一）买家应当完成注册并绑定手机号码；平台要求实名认证的，应当通过认证；',
      '(1) Buyers have registered and linked a mobile number, and have passed the real-name check where the platform asks for it;',
    ],
    article16_2: [
      '（二）卖家应当完成实名认证，提交经营所需的资质，并按照要求缴纳保证金。',
      '(2) Sellers have passed the real-name check, handed in the qualifications that their business needs and paid the required deposit.',
    ],
    section2: ['第二节 拍品发布', 'Section 2 Publishing auction items'],
    article17: [
      '第十七条（如实描述）卖家应当如实、完整地描述拍品的名称、作者、年代、材质、尺寸、品相和来源，并上传拍品实物图片。拍品存在修复、残缺或者其他瑕疵的，应当明确说明。',
      'Article 17 (Truthful description) Sellers describe the name, author, period, material, size, condition and origin of their items truthfully and in full, and upload pictures of the actual piece. Repairs, missing parts and other flaws must be stated clearly.',
    ],
    article18: [
      '第十八条（发布前鉴定）平台公布的须鉴定类目，拍品应当经平台鉴评中心或者平台认可的机构鉴定评估后方可发布。',
      'Article 18 (Examination before publishing) In the categories that the platform has named, items may be published only after the appraisal centre of the platform, or a body that it accepts, has examined and evaluated them.',
    ],
    article19: [
      '第十九条（加价幅度）卖家发布竞拍拍品时，应当设置加价幅度。',
      'Article 19 (Bid increment) Sellers set a bid increment when they publish an item for auction.',
    ],
    article19_1: [
      '买家每次出价，应当不低于当前价与加价幅度之和。',
      'Each bid must be at least the current price plus the increment.',
    ],
    article19_2: [
      '起拍价较高的拍品，卖家可以同时设置保证金，具体要求见',
      'For items with a high starting price, the seller can also ask for a deposit, under the ',
    ],
    article19_3: ['《Velmora竞拍服务保证金规范》', 'Velmora Auction Service Deposit Rules'],
    article19_4: [
      '加价幅度应当与起拍价相适应，不得以明显过高的加价幅度限制他人出价。',
      'The increment must be in proportion to the starting price. It must not be so high that it keeps others from bidding.',
    ],
    article19_5: [
      '拍品已有出价的，卖家不得修改加价幅度。',
      'The increment cannot be changed once there is a bid.',
    ],
    article20: [
      '第二十条（截拍时间）卖家设置截拍时间，应当遵守下列规定：',
      'Article 20 (Closing time) These rules apply to the closing time:',
    ],
    article20_1: [
      '（一）截拍时间以平台服务器时间为准，到达截拍时间即停止出价；',
      '(1) The clock of the platform server decides. Bidding stops at the closing time;',
    ],
    article20_2: [
      '（二）拍品已有出价的，卖家不得提前或者推迟截拍时间。',
      '(2) The closing time cannot be moved once there is a bid.',
    ],
    article21: [
      '第二十一条（一口价）卖家以一口价出售拍品的，标示的价格应当真实，不得虚构原价、虚假打折。',
      'Article 21 (Buy-it-now price) Items offered at a fixed price must carry their real price. Invented original prices and false discounts are not allowed.',
    ],
    section3: ['第三节 拍品管理', 'Section 3 Managing auction items'],
    article22: [
      '第二十二条 拍品发布后尚无出价的，卖家可以修改拍品描述或者下架拍品。',
      'Article 22 As long as there is no bid, the seller can edit the description or take the item down.',
    ],
    article23: [
      '第二十三条 拍品已有出价的，卖家不得擅自下架。因拍品毁损、灭失或者存在权属争议确需下架的，应当向平台客服申请并说明理由。',
      'Article 23 Once there is a bid, the seller may not take the item down. If it has to be taken down because it was damaged or lost or because its ownership is disputed, the seller applies to customer service and gives the reason.',
    ],
    article24: [
      '第二十四条 有下列情形之一的，平台有权下架拍品：',
      'Article 24 The platform may take an item down if:',
    ],
    article24_1: [
      '（一）拍品信息违反法律法规或者平台规则的；',
      '(1) its information breaks the law or the rules of the platform;',
    ],
    article24_2: [
      '（二）拍品被投诉侵权，且投诉人提供初步证据的。',
      '(2) somebody complains that it infringes their rights and gives first evidence.',
    ],
    section4: ['第四节 交易', 'Section 4 Trading'],
    article25: [
      '第二十五条 卖家设置保证金的，买家应当在出价前缴纳保证金；未缴纳的，不能出价。',
      'Article 25 If the seller has set a deposit, buyers must pay it before they bid. Without it they cannot bid.',
    ],
    article26: [
      '第二十六条 保证金不抵扣货款。保证金的金额、缴纳方式和扣除情形，以拍品页面和《Velmora竞拍服务保证金规范》为准。',
      'Article 26 The deposit does not count towards the price. Its amount, how to pay it and when it is forfeited follow the page of the item and the Velmora Auction Service Deposit Rules.',
    ],
    article27: ['第二十七条 保证金按照下列规则退回：', 'Article 27 Deposits are returned as follows:'],
    article27_1: [
      '（一）买家未中拍的，保证金在拍卖结束后自动原路退回；',
      '(1) Buyers who did not win get theirs back automatically after the auction, the way they paid it;',
    ],
    article27_2: [
      '（二）买家中拍的，保证金在付清货款后自动原路退回。',
      '(2) Buyers who won get theirs back automatically once they have paid the full price.',
    ],
    article28: ['第二十八条 买家出价应当遵守下列规定：', 'Article 28 These rules apply to bids:'],
    article28_1: [
      '（一）出价前应当仔细阅读拍品描述，有疑问的应当先向卖家或者平台客服咨询；',
      '(1) Buyers read the description carefully first, and ask the seller or customer service if anything is unclear;',
    ],
    article28_2: [
      '（二）出价一经提交即生效，不得撤回；',
      '(2) A bid is valid as soon as it is placed and cannot be withdrawn;',
    ],
    article28_3: [
      '（三）出价被他人超过的，系统通知买家，买家可以继续出价；',
      '(3) The system tells buyers when they are outbid, and they can bid again;',
    ],
    article28_4: [
      '（四）买家同时参拍的拍品数量不得超过平台规定的上限；',
      '(4) Nobody may bid for more items at the same time than the platform allows;',
    ],
    article28_5: [
      '（五）卖家不得对自己的拍品出价，也不得委托他人出价。',
      '(5) Sellers may not bid for their own items or have others bid for them.',
    ],
    article29: [
      '第二十九条 截拍时出价最高的买家中拍。价格相同的，以先到达服务器的出价为准。',
      'Article 29 The highest bidder at the closing time wins. Of equal bids, the one that reached the server first counts.',
    ],
    article30: [
      '第三十条 买家应当在中拍后48小时内付清货款。逾期未付的，订单自动关闭。',
      'Article 30 The winner pays the full price within 48 hours. After that, the order is closed automatically.',
    ],
    article31: [
      '第三十一条 买家收到拍品后，应当及时查验并确认收货；拍品存在问题的，应当在确认收货前申请退款或者退货退款。',
      'Article 31 Buyers check the item promptly when it arrives and confirm the receipt. If something is wrong, they ask for a refund or a return before they confirm.',
    ],
    article32: [
      '第三十二条 竞拍拍品的成交价为中拍时的最高出价。运费、保价费未包含在成交价内的，以订单页面显示的金额为准。',
      'Article 32 The deal price of an auction is the winning bid. If delivery and insurance are not included, the amounts on the order page apply.',
    ],
    article33: [
      '第三十三条 以一口价购买的，买家提交订单并付款后，交易双方应当按照订单内容履行，卖家不得以标价错误以外的理由拒绝发货。',
      'Article 33 After a purchase at a fixed price has been paid, both parties perform the order as it stands. The seller may refuse to ship only because of a mistake in the price.',
    ],
    article34: [
      '第三十四条 交易一方逾期未操作的，系统按照下列规则自动处理：',
      'Article 34 If a party does not act in time, the system does so:',
    ],
    article34_1: [
      '（一）卖家逾期未发货，买家申请退款的，自动同意退款；',
      '(1) If the seller has not shipped in time and the buyer asks for a refund, the refund is granted;',
    ],
    article34_2: [
      '（二）卖家发货满10日，买家未确认收货也未申请退款的，自动确认收货；',
      '(2) If the buyer has neither confirmed the receipt nor asked for a refund 10 days after shipping, the receipt is confirmed;',
    ],
    article34_3: [
      '（三）买家申请退货退款后，卖家72小时内未处理的，自动同意申请；',
      '(3) If the seller has not answered a return request within 72 hours, it is granted;',
    ],
    article34_4: [
      '（四）卖家同意退货后，买家7日内未填写退货物流的，自动关闭申请；',
      '(4) If the buyer has not entered the tracking number within 7 days after a return was granted, the request is closed;',
    ],
    article34_5: [
      '（五）买家寄回拍品满10日，卖家未确认也未提出异议的，自动退款。',
      '(5) If the seller has neither confirmed a returned item nor objected 10 days after the buyer sent it back, the refund is paid.',
    ],
    section5: ['第五节 维护交易秩序', 'Section 5 Keeping order in trading'],
    article35: ['第三十五条 卖家应当遵守下列规定：', 'Article 35 Sellers observe these rules:'],
    article35_1: [
      '（一）不得引导买家在平台以外付款；',
      '(1) They do not lead buyers to pay outside the platform;',
    ],
    article35_2: [
      '（二）不得以成交价过低为由拒绝交易；',
      '(2) They do not refuse a trade because the price was too low;',
    ],
    article35_3: ['（三）不得泄露买家的个人信息；', "(3) They do not give away buyers' personal data;"],
    article35_4: [
      '（四）应当在工作时间内及时回复买家的咨询。',
      '(4) They answer questions of buyers promptly during working hours.',
    ],
    article36: [
      '第三十六条（中拍不买）买家中拍后48小时内未付清货款的，属于违约，按照下列规则处理：',
      'Article 36 (Winning and not buying) A buyer who has not paid the full price within 48 hours of winning is in default:',
    ],
    article36_1: [
      '（一）买家缴纳的保证金不予退还，由平台赔付给卖家；',
      '(1) The deposit is forfeited and goes to the seller;',
    ],
    article36_2: [
      '（二）扣减买家的成长值，并依照本规则扣分；',
      '(2) The buyer loses growth value and receives penalty points under these rules;',
    ],
    article36_3: ['（三）卖家可以重新发布该拍品。', '(3) The seller may publish the item again.'],
    article37: [
      '第三十七条（成交不卖）买家付款后，卖家明确拒绝发货或者逾期未发货的，属于违约。',
      'Article 37 (Selling and not shipping) A seller who refuses to ship after the buyer has paid, or does not ship in time, is in default.',
    ],
    safeguard: [
      '为保障买家权益，卖家成交不卖的，平台按照下列项目对买家进行赔付：',
      'To protect the buyer, the platform then sees to this compensation:',
    ],
    article37_1: ['（一）退还买家已经支付的全部货款；', '(1) The buyer gets back the full price paid;'],
    article37_2: ['（二）退还买家缴纳的保证金；', "(2) The buyer's deposit is returned;"],
    article37_3: [
      '（三）卖家缴纳了保证金的，以该保证金赔付买家；',
      '(3) If the seller has paid a deposit, it goes to the buyer;',
    ],
    article37_4: [
      '（四）卖家未缴纳保证金的，按照成交价的下列比例赔付：',
      '(4) If not, the seller pays this share of the deal price:',
    ],
    article37_4_1: ['1、成交价不足1000元的，赔付30%；', '1. 30% of a price below 1,000 yuan;'],
    article37_4_2: [
      '2、成交价在1000元以上、不足10000元的，赔付20%；',
      '2. 20% of a price from 1,000 to below 10,000 yuan;',
    ],
    article37_4_3: [
      '3、成交价在10000元以上的，赔付10%，且不低于2000元；',
      '3. 10% of a price from 10,000 yuan, but at least 2,000 yuan;',
    ],
    article37_5: [
      '（五）因不可抗力或者买家原因未能发货的，卖家不承担前述赔付责任，但应当及时退还货款。',
      '(5) If force majeure or the buyer prevented the shipping, the seller owes no compensation but returns the price promptly.',
    ],
    section6: ['第六节 评价', 'Section 6 Ratings'],
    article38: [
      '第三十八条 交易成功后，买家可以对拍品和卖家服务进行评价。评价应当客观、真实，不得包含广告、辱骂或者他人隐私。',
      'Article 38 After a completed trade, the buyer can rate the item and the service of the seller. Ratings are fair and true and contain no advertising, insults or private matters of others.',
    ],
    article39: [
      '第三十九条 卖家不得以返现、赠品等方式诱导好评，不得骚扰、威胁作出差评的买家。平台有权删除违规评价。',
      'Article 39 Sellers do not buy good ratings with money or gifts, and do not harass or threaten buyers who gave bad ones. The platform may delete ratings that break the rules.',
    ],

    chapter4: ['第四章 违规行为及处理', 'Chapter 4 Violations and their handling'],
    article40: [
      '第四十条 平台对违规行为实行扣分管理。每次违规的扣分按照本章规定执行，并计入该用户的累计扣分。',
      'Article 40 Violations cost penalty points. The points for each violation stand in this chapter and are added to the account of the user.',
    ],
    article41: [
      '第四十一条 用户累计扣分达到下列分值的，平台采取相应的节点处理：',
      'Article 41 When the accumulated points of a user reach one of these thresholds, the platform takes these measures:',
    ],
    article41_1: ['（一）满6分：警告；', '(1) 6 points: a warning;'],
    article41_2: [
      '（二）满12分：类目屏蔽，限制发布拍品7日；',
      '(2) 12 points: removal from listings, and no new items for 7 days;',
    ],
    article41_3: [
      '（三）满24分：限制发布拍品和出价14日，延长结算周期；',
      '(3) 24 points: no new items and no bids for 14 days, and longer settlement;',
    ],
    article41_4: [
      '（四）满36分：限制发布拍品和出价30日，隐藏全部拍品；',
      '(4) 36 points: no new items and no bids for 30 days, and all items hidden;',
    ],
    article41_5: [
      '（五）满48分：关闭店铺，限制出价90日；',
      '(5) 48 points: the shop is closed, and no bids for 90 days;',
    ],
    article41_6: ['（六）满60分：注销账户。', '(6) 60 points: the account is closed.'],
    article42: [
      '第四十二条 节点处理期满且用户已经纠正违规行为的，相应功能自动恢复；关闭店铺和注销账户的，不予恢复。',
      'Article 42 The functions come back by themselves when the time is over and the user has put the violation right. Closed shops and accounts stay closed.',
    ],
    article43: [
      '第四十三条 累计扣分以自然年为周期，于每年12月31日24时清零；当年累计满48分的，次年继续计算。',
      'Article 43 Points are counted by the calendar year and reset at midnight on December 31. A total of 48 points or more is carried over to the next year.',
    ],
    article44: [
      '第四十四条（发布禁售信息）用户发布《禁止和限制销售的拍品》所列商品或者其他违法信息的，删除信息，每次扣12分；情节严重的，每次扣60分。',
      'Article 44 (Prohibited information) Whoever offers goods named in the list of Prohibited and Restricted Items, or posts other illegal information, has it deleted and receives 12 points each time, or 60 points in serious cases.',
    ],
    article45: [
      '第四十五条（不当发布）卖家有下列情形之一的，下架拍品，每次扣2分：',
      'Article 45 (Improper listings) In these cases, the item is taken down and the seller receives 2 points each time:',
    ],
    article45_1: ['（一）重复发布同一件拍品的；', '(1) the same piece is published more than once;'],
    article45_2: [
      '（二）在拍品标题中使用与拍品无关的名称的；',
      '(2) the title contains names that have nothing to do with the item;',
    ],
    article45_3: ['（三）以引流为目的设置虚假低价的；', '(3) a false low price is set to attract visitors;'],
    article45_4: ['（四）发布没有实物的拍品的；', '(4) there is no actual piece;'],
    article45_5: [
      '（五）在图片或者描述中加入联系方式、二维码或者外部链接的；',
      '(5) pictures or text contain contact details, QR codes or outside links;',
    ],
    article45_6: ['（六）盗用他人图片或者描述的；', '(6) pictures or text are taken from others;'],
    article45_7: [
      '（七）使用“国家级”“最高级”“最佳”等绝对化用语的；',
      '(7) superlatives such as "national level", "highest" or "best" are used;',
    ],
    article45_8: [
      '（八）在须鉴定类目发布未经鉴定的拍品的。',
      '(8) an item that needs an examination is published without one.',
    ],
    article45_9: [
      '有下列情形之一的，每次扣6分，并限制发布拍品7日：',
      'In these cases, the seller receives 6 points each time and may not publish new items for 7 days:',
    ],
    article45_10: [
      '（一）下架后再次发布相同违规拍品的；',
      '(1) an item that was taken down is published again unchanged;',
    ],
    article45_11: [
      '（二）一次发布10件以上违规拍品的；',
      '(2) 10 or more improper items are published at a time;',
    ],
    article45_12: [
      '（三）使用多个账户发布同一件拍品的；',
      '(3) the same piece is published from several accounts;',
    ],
    article45_13: ['（四）伪造鉴定证书或者来源证明的；', '(4) certificates or proofs of origin are forged;'],
    article45_14: [
      '（五）拒绝配合平台核查拍品信息的。',
      '(5) the seller refuses to help the platform check the information.',
    ],
    article46: [
      '第四十六条（虚假交易和操纵价格）用户虚构交易，或者以不正当方式影响成交价格的，按照下列规定处理：',
      'Article 46 (Sham trades and price rigging) Invented trades and improper influence on prices are handled as follows:',
    ],
    article46_1: [
      '（一）删除虚假交易产生的销量、评价和积分；',
      '(1) Sales figures, ratings and points gained by them are removed;',
    ],
    article46_2: [
      '（二）卖家虚假交易的，按照笔数扣分：',
      '(2) Sellers receive points by the number of sham trades:',
    ],
    article46_2_1: ['1、不足3笔的，扣2分；', '1. fewer than 3 trades: 2 points;'],
    article46_2_2: ['2、3笔以上、不足10笔的，扣6分；', '2. 3 to 9 trades: 6 points;'],
    article46_2_3: ['3、10笔以上、不足30笔的，扣12分；', '3. 10 to 29 trades: 12 points;'],
    article46_2_4: ['4、30笔以上的，扣24分；', '4. 30 trades or more: 24 points;'],
    article46_3: [
      '（三）下列行为属于操纵价格，每次扣12分：',
      '(3) These acts are price rigging and cost 12 points each time:',
    ],
    article46_3_1: [
      '1、卖家使用其他账户对自己的拍品出价；',
      '1. a seller bids for an own item from another account;',
    ],
    article46_3_2: ['2、卖家委托他人抬高价格；', '2. a seller has others drive up the price;'],
    article46_3_3: ['3、买家之间串通压低价格；', '3. buyers agree to keep the price down;'],
    article46_3_4: [
      '4、以威胁、利诱等方式阻止他人出价；',
      '4. somebody is kept from bidding by threats or rewards;',
    ],
    article46_3_5: ['5、使用程序自动出价；', '5. bids are placed by a program;'],
    article46_4: ['（四）平台通过下列方式识别虚假交易：', '(4) The platform recognises sham trades by:'],
    article46_4_1: [
      '1、交易双方的设备、网络、支付和收货信息存在关联；',
      '1. devices, networks, payments or addresses that connect the two parties;',
    ],
    article46_4_2: [
      '2、物流信息不存在或者与订单明显不符；',
      '2. tracking information that does not exist or clearly does not fit the order;',
    ],
    article46_5: [
      '（五）用户对认定结果有异议的，可以在3日内提交证据申诉。',
      '(5) Users who disagree can appeal with evidence within 3 days.',
    ],
    article47: [
      '第四十七条（中拍不买）买家中拍后逾期未付清货款的，除扣除保证金外，按照一年内的违约次数处理：',
      'Article 47 (Winning and not buying) Besides losing the deposit, a buyer who does not pay in time is treated by the number of defaults within a year:',
    ],
    article47_1: ['（一）第一次，扣2分；', '(1) first default: 2 points;'],
    article47_2: [
      '（二）第二次，扣4分，限制出价7日；',
      '(2) second default: 4 points and no bids for 7 days;',
    ],
    article47_3: [
      '（三）第三次，扣6分，限制出价30日；',
      '(3) third default: 6 points and no bids for 30 days;',
    ],
    article47_4: [
      '（四）第四次起，每次扣12分，限制出价90日。',
      '(4) every further default: 12 points and no bids for 90 days.',
    ],
    article48: [
      '第四十八条（错放类目）卖家发布的拍品与所选类目不符的，平台通知卖家修改；24小时内未修改的，下架拍品，每次扣1分。',
      'Article 48 (Wrong category) The platform asks the seller to move an item that is in the wrong category. If that is not done within 24 hours, the item is taken down and the seller receives 1 point.',
    ],
    article49: [
      '第四十九条（线下交易）卖家引导买家脱离平台交易的，每次扣12分；再次发生的，每次扣24分，并限制发布拍品30日。',
      'Article 49 (Leading buyers away) A seller who leads buyers to trade outside the platform receives 12 points, and 24 points with a ban on publishing for 30 days each time it happens again.',
    ],
    article50: [
      '第五十条（诱导违规）卖家诱导买家提前确认收货、虚假评价或者以其他方式违反平台规则的，每次扣6分。',
      'Article 50 (Inducing buyers) A seller who induces buyers to confirm a receipt early, to give false ratings or to break the rules in another way receives 6 points each time.',
    ],
    article51: [
      '第五十一条（图文不符）拍品图片与文字描述不一致的，平台通知卖家修改；24小时内未修改的，下架拍品，每次扣2分。',
      'Article 51 (Pictures not matching the text) The platform asks the seller to put the listing right. If that is not done within 24 hours, the item is taken down and the seller receives 2 points.',
    ],
    article52: [
      '第五十二条（成交不卖）买家付款后，卖家拒绝发货或者逾期未发货的，除依照第三十七条赔付外，每次扣6分。',
      'Article 52 (Selling and not shipping) A seller who refuses to ship after payment, or does not ship in time, owes the compensation of Article 37 and receives 6 points each time.',
    ],
    article52_1: ['有下列情形之一的，视为成交不卖：', 'These cases count as not shipping:'],
    article52_2: [
      '（一）付款后72小时内未发货，且未与买家另行约定的；',
      '(1) nothing has been shipped 72 hours after payment, and nothing else was agreed with the buyer;',
    ],
    article52_3: [
      '（二）以缺货、拍品损坏为由要求买家取消订单的；',
      '(2) the seller asks the buyer to cancel because the item is out of stock or damaged;',
    ],
    article52_4: ['（三）要求买家加价的；', '(3) the seller asks for a higher price;'],
    article52_5: ['（四）将拍品转售他人的；', '(4) the item has been sold to somebody else;'],
    article52_6: ['（五）寄出与拍品不同的物品的；', '(5) something other than the item has been sent;'],
    article52_7: [
      '（六）要求买家承担页面未注明的费用，否则拒绝发货的；',
      '(6) the seller refuses to ship unless the buyer pays costs that the page does not mention;',
    ],
    article52_8: [
      '（七）未经买家同意改为自提的；',
      '(7) the delivery has been changed to collection without the consent of the buyer;',
    ],
    article52_9: [
      '（八）买家无法与卖家取得联系超过72小时的；',
      '(8) the buyer has not been able to reach the seller for more than 72 hours;',
    ],
    article52_10: [
      '（九）以其他方式表明不履行交易的。',
      '(9) the seller shows in another way that the trade will not be performed.',
    ],
    article53: [
      '第五十三条（虚假发货）卖家填写虚假、无效或者他人的物流单号的，每次扣6分。',
      "Article 53 (Fake shipping) A seller who enters a tracking number that is false, void or somebody else's receives 6 points each time.",
    ],
    article53_1: [
      '填写单号后24小时内没有揽收信息的，平台通知卖家说明情况；卖家能够证明属于承运人原因的，不予扣分。',
      'If the carrier shows no pick-up within 24 hours, the platform asks the seller to explain. No points are given if the seller can show that it was the fault of the carrier.',
    ],
    article54: [
      '第五十四条（描述不符）拍品实际情况与描述不符的，卖家应当接受退货退款，并按照下列规定处理：',
      'Article 54 (Not as described) If an item is not as described, the seller accepts the return and refunds the price, and:',
    ],
    article54_1: [
      '（一）尺寸、重量等一般信息不符的，每次扣1分；',
      '(1) receives 1 point if size, weight or other general information is wrong;',
    ],
    article54_2: [
      '（二）品相、附件等信息不符的，每次扣2分；',
      '(2) receives 2 points if the condition or the accessories are not as described;',
    ],
    article54_3: [
      '（三）作者、年代、工艺等主要信息不符的，每次扣6分；',
      '(3) receives 6 points if the author, the period, the technique or other main information is wrong;',
    ],
    article54_4: [
      '（四）故意隐瞒修复、残缺的，每次扣6分；',
      '(4) receives 6 points if repairs or missing parts were hidden on purpose;',
    ],
    article54_5: [
      '（五）一年内三次以上描述不符的，限制发布拍品14日。',
      '(5) may not publish new items for 14 days if this happens three times or more within a year.',
    ],
    article55: [
      '第五十五条（外观瑕疵）买家签收时发现拍品存在描述以外的外观瑕疵的，按照下列规定处理：',
      'Article 55 (Visible defects) If the buyer finds visible defects on delivery that the description does not mention:',
    ],
    article55_1: [
      '（一）有下列情形之一的，支持买家退货退款：',
      '(1) The buyer can return the item for a refund in case of:',
    ],
    article55_1_1: ['1、裂痕、缺口、折痕；', '1. cracks, chips and creases;'],
    article55_1_2: ['2、明显的污渍、霉斑、虫蛀；', '2. clear stains, mould and insect damage;'],
    article55_1_3: ['3、画面脱落、褪色；', '3. flaking or faded paint;'],
    article55_1_4: ['4、装裱、底座等部件损坏。', '4. a broken mount, stand or other part.'],
    article55_2: [
      '（二）有下列情形之一的，不支持退货退款：',
      '(2) The buyer cannot return the item in case of:',
    ],
    article55_2_1: ['1、老旧藏品自然形成的使用痕迹；', '1. natural traces of use on old pieces;'],
    article55_2_2: [
      '2、拍摄光线或者显示设备造成的轻微色差。',
      '2. slight differences in colour that come from the light or the screen.',
    ],
    article56: [
      '第五十六条（材质不符）拍品的实际材质与描述不符的，卖家应当接受退货退款，每次扣6分；以低价值材质冒充高价值材质的，每次扣12分。',
      'Article 56 (Wrong material) If the material is not as described, the seller accepts the return and receives 6 points, or 12 points if a cheap material was passed off as a precious one.',
    ],
    article57: [
      '第五十七条（质量低劣）拍品存在影响正常保存、陈设或者使用的质量问题，且未在描述中说明的，卖家应当接受退货退款，每次扣4分。',
      'Article 57 (Inferior quality) If an item has defects that keep it from being stored, displayed or used normally, and the description does not mention them, the seller accepts the return and receives 4 points.',
    ],
    article58: [
      '第五十八条（出售假冒拍品）卖家出售假冒拍品的，应当退还全部货款并依法赔偿，每次扣24分；情节严重的，每次扣60分。',
      'Article 58 (Counterfeits) A seller of counterfeits refunds the full price, pays the damages that the law provides and receives 24 points, or 60 points in serious cases.',
    ],
    article58_1: ['有下列情形之一的，认定为出售假冒拍品：', 'An item is found to be a counterfeit if:'],
    article58_2: [
      '（一）经平台鉴评中心或者平台认可的机构鉴定为仿品的；',
      '(1) the appraisal centre of the platform, or a body that it accepts, finds it to be an imitation;',
    ],
    article58_3: [
      '（二）作者本人或者权利人书面确认不是真品的；',
      '(2) the author or the owner of the rights states in writing that it is not genuine;',
    ],
    article58_4: [
      '（三）冒用他人姓名、款识或者商标的；',
      "(3) it bears somebody else's name, mark or trademark without permission;",
    ],
    article58_5: [
      '（四）行政机关或者司法机关认定为假冒的；',
      '(4) an authority or a court has found it to be a counterfeit;',
    ],
    article58_6: ['（五）卖家承认拍品属于仿品的。', '(5) the seller admits that it is an imitation.'],
    article59: [
      '第五十九条（违背承诺）卖家未履行其承诺的，按照下列规定处理：',
      'Article 59 (Broken promises) Sellers who do not keep their promises are treated as follows:',
    ],
    article59_1: ['（一）违背下列承诺的，每次扣4分：', '(1) 4 points each time for a broken promise of:'],
    article59_1_1: ['1、包邮；', '1. free shipping;'],
    article59_1_2: ['2、支持退货；', '2. returns;'],
    article59_1_3: ['3、附送证书；', '3. a certificate;'],
    article59_1_4: ['4、按时发货；', '4. shipping on time;'],
    article59_1_5: ['5、开具发票；', '5. an invoice;'],
    article59_2: [
      '（二）违背其他承诺的，每次扣2分；',
      '(2) 2 points each time for any other broken promise;',
    ],
    article59_3: [
      '（三）在平台通知的期限内履行承诺的，不予扣分；',
      '(3) no points if the promise is kept within the time that the platform sets;',
    ],
    article59_4: ['（四）给买家造成损失的，卖家应当赔偿。', '(4) losses of the buyer are compensated.'],
    article60: [
      '第六十条（涉嫌假冒）拍品涉嫌假冒但尚未认定的，平台可以采取下列措施：',
      'Article 60 (Suspected counterfeits) While a suspicion is being checked, the platform can:',
    ],
    article60_1: ['（一）暂停该拍品的竞拍和销售；', '(1) suspend the auction and sale of the item;'],
    article60_2: [
      '（二）要求卖家在3日内提供来源证明或者鉴定证书；',
      '(2) ask the seller for proof of origin or a certificate within 3 days;',
    ],
    article60_3: ['（三）暂停结算该拍品的货款；', '(3) hold back the payout for the item;'],
    article60_4: [
      '（四）卖家逾期未提供证明的，下架拍品，每次扣6分。',
      '(4) take the item down and give 6 points if no proof arrives in time.',
    ],
    article61: [
      '第六十一条（不当得利）用户因系统故障、操作失误等原因取得不应取得的款项、积分或者优惠的，应当在收到通知之日起3日内返还；拒不返还的，扣12分，并限制账户功能直至返还。',
      'Article 61 (Unjust enrichment) Whoever receives money, points or discounts by a system failure or a mistake returns them within 3 days of being told. Otherwise the user receives 12 points, and the account is restricted until everything has been returned.',
    ],
    article62: [
      '第六十二条（退货运费争议）依照《Velmora消费者权益保护机制》应当承担退货运费的一方，拒绝承担的，平台可以从其保证金或者待结算货款中扣除，每次扣1分。',
      'Article 62 (Shipping costs of returns) If the party who has to bear the shipping costs of a return under the Velmora Consumer Rights Protection Mechanism refuses to pay, the platform can take them from the deposit or from payouts still due, and gives 1 point.',
    ],
    article63: [
      '第六十三条（泄露他人信息）用户未经允许发布、传递他人的姓名、电话、地址等个人信息的，每次扣6分；情节严重的，每次扣24分。',
      "Article 63 (Leaking others' data) Whoever publishes or passes on names, telephone numbers, addresses or other personal data without permission receives 6 points, or 24 points in serious cases.",
    ],
    article64: [
      '第六十四条（骗取他人财物）用户以虚构事实、隐瞒真相等方式骗取他人财物的，每次扣60分。',
      'Article 64 (Fraud) Whoever defrauds others by inventing or hiding facts receives 60 points.',
    ],
    article64_1: [
      '涉嫌犯罪的，平台将向公安机关报案，并配合调查。',
      'If a crime is suspected, the platform reports it to the police and assists the investigation.',
    ],
    article65: [
      '第六十五条（骚扰他人）用户以电话、短信、私信等方式骚扰、辱骂、威胁他人的，每次扣6分。',
      'Article 65 (Harassment) Whoever harasses, insults or threatens others by phone, text or private message receives 6 points each time.',
    ],
    article65_1: [
      '被骚扰的用户可以向平台客服举报，并提供通话记录、截图等证据。',
      'Users who are harassed can report it to customer service with call records, screenshots or other evidence.',
    ],
    article65_2: [
      '情节严重的，限制账户全部功能30日。',
      'In serious cases, all functions of the account are suspended for 30 days.',
    ],
    article66: [
      '第六十六条（不当使用他人权利）用户不得侵犯他人的知识产权和其他合法权益，包括：',
      'Article 66 (Misuse of others’ rights) Users respect the intellectual property and other rights of others. They do not:',
    ],
    article66_1: [
      '（一）未经许可使用他人的商标、专利或者作品；',
      '(1) use trademarks, patents or works of others without permission;',
    ],
    article66_2: [
      '（二）未经许可使用他人的姓名、肖像；',
      '(2) use the names or portraits of others without permission;',
    ],
    article66_3: [
      '（三）假冒他人的官方店铺或者授权经销商。',
      "(3) pose as somebody's official shop or authorised dealer.",
    ],
    article66_4: [
      '权利人提出投诉并提供权属证明的，平台按照下列规定处理：',
      'When the owner of the rights complains and proves the ownership:',
    ],
    article66_5: [
      '（一）首次侵权，删除信息，扣2分；',
      '(1) first case: the information is deleted, 2 points;',
    ],
    article66_6: ['（二）第二次侵权，扣4分；', '(2) second case: 4 points;'],
    article66_7: [
      '（三）第三次侵权，扣12分，限制发布拍品14日；',
      '(3) third case: 12 points and no new items for 14 days;',
    ],
    article66_8: ['（四）第四次侵权，扣48分；', '(4) fourth case: 48 points;'],
    article66_9: [
      '（五）用户在收到通知之日起3日内提交不侵权的证据并经核实的，不予扣分。',
      '(5) no points if the user proves within 3 days of being told that no right was infringed.',
    ],
    article67: [
      '第六十七条（发布混淆信息）用户发布下列信息，使他人产生误解的，每次扣4分：',
      'Article 67 (Confusing information) Information that misleads others costs 4 points each time:',
    ],
    article67_1: [
      '（一）与平台官方公告、活动相似的信息；',
      '(1) information that looks like an official notice or event of the platform;',
    ],
    article67_2: [
      '（二）与知名作者、机构相混淆的名称或者标识；',
      '(2) names or signs that can be confused with those of known artists or institutions;',
    ],
    article67_3: [
      '（三）虚构的成交记录、展览经历或者出版著录。',
      '(3) invented sales records, exhibitions or publications.',
    ],
    article68: [
      '第六十八条（账户不当行为）用户有下列行为之一的，每次扣6分：',
      'Article 68 (Misconduct with accounts) These acts cost 6 points each time:',
    ],
    article68_1: ['（一）转让、出租、出借账户；', '(1) transferring, renting out or lending an account;'],
    article68_2: [
      '（二）冒用他人身份信息注册或者认证；',
      "(2) registering or passing a check with somebody else's identity;",
    ],
    article68_3: [
      '（三）注册多个账户规避平台的管理措施。',
      '(3) opening several accounts to evade measures of the platform.',
    ],
    article69: [
      '第六十九条（提供虚假证据）用户在投诉、申诉或者纠纷处理中提供伪造、变造的证据的，每次扣12分。',
      'Article 69 (False evidence) Whoever hands in forged or altered evidence in a complaint, an appeal or a dispute receives 12 points each time.',
    ],
    article69_1: ['平台对该证据所支持的主张不予采信。', 'The claim that it was to support is not accepted.'],
    article70: [
      '第七十条（第三方举报）任何人均可以向平台举报违规行为，举报应当符合下列要求：',
      'Article 70 (Reports by third parties) Anybody can report a violation to the platform:',
    ],
    article70_1: ['（一）写明被举报用户的名称或者拍品名称；', '(1) The report names the user or the item;'],
    article70_2: ['（二）说明违规事实；', '(2) It says what happened;'],
    article70_3: [
      '（三）附截图、照片等初步证据；',
      '(3) It includes screenshots, photos or other first evidence;',
    ],
    article70_4: ['（四）留下真实有效的联系方式；', '(4) It gives real contact details;'],
    article70_5: [
      '（五）平台在3个工作日内进行初步核实；',
      '(5) The platform makes a first check within 3 working days;',
    ],
    article70_6: [
      '（六）核实后，平台将处理结果告知举报人；',
      '(6) The platform then tells the reporter the result;',
    ],
    article70_7: [
      '（七）平台对举报人的身份信息严格保密，任何人不得打击报复举报人。',
      '(7) The identity of the reporter is kept strictly secret, and nobody may retaliate against the reporter.',
    ],
    article71: [
      '第七十一条（不当联系）用户不得为影响鉴定、审核或者纠纷处理的结果，私下联系平台工作人员。违反规定的，每次扣6分。',
      'Article 71 (Improper contact) Users do not contact staff of the platform privately to influence an examination, a review or a dispute. Each case costs 6 points.',
    ],
    article72: [
      '第七十二条（商业贿赂）用户不得向平台工作人员及其亲属提供现金、礼品、回扣或者其他利益。违反规定的，扣60分；涉嫌犯罪的，移送有关机关处理。',
      'Article 72 (Bribes) Users do not give staff of the platform or their relatives money, gifts, kickbacks or other benefits. A case costs 60 points and is handed to the authorities if a crime is suspected.',
    ],
    article73: [
      '第七十三条（私下会面）用户因业务需要与平台工作人员会面的，应当遵守下列规定：',
      'Article 73 (Private meetings) When users need to meet staff of the platform on business:',
    ],
    article73_1: [
      '（一）通过平台客服或者工作邮箱提前预约；',
      '(1) the meeting is arranged in advance through customer service or a work e-mail address;',
    ],
    article73_2: ['（二）在平台的办公场所进行；', '(2) it takes place on the premises of the platform;'],
    article73_3: [
      '（三）违反规定私下会面的，每次扣6分。',
      '(3) private meetings against these rules cost 6 points each time.',
    ],

    chapter5: ['第五章 违规处理的执行', 'Chapter 5 Enforcement'],
    article74: [
      '第七十四条 用户首次发生下列轻微违规行为，并在平台通知的期限内纠正的，免予扣分一次：',
      'Article 74 No points are given, once, for a first violation of these minor kinds that is put right within the time that the platform sets:',
    ],
    article74_1: ['（一）重复发布拍品；', '(1) publishing an item more than once;'],
    article74_2: ['（二）错放类目；', '(2) wrong category;'],
    article74_3: ['（三）图文不符；', '(3) pictures not matching the text;'],
    article74_4: ['（四）一般信息描述不符；', '(4) wrong general information;'],
    article74_5: ['（五）延迟开具发票。', '(5) a late invoice.'],
    article75: [
      '第七十五条 平台通过用户投诉、第三方举报、日常巡查和系统识别等方式发现违规行为。',
      'Article 75 Violations are found through complaints, reports by third parties, regular inspections and automatic detection.',
    ],
    article76: [
      '第七十六条 买卖双方因交易发生纠纷的，可以向平台客服投诉，平台依照《Velmora消费者权益保护机制》处理。',
      'Article 76 Buyers and sellers in a dispute about a trade can complain to customer service. The platform handles it under the Velmora Consumer Rights Protection Mechanism.',
    ],
    article77: [
      '第七十七条 平台要求用户提交证据的，用户应当在收到通知之日起3日内提交；逾期未提交的，平台依据已有证据作出处理。',
      'Article 77 Evidence that the platform asks for must arrive within 3 days. After that, the platform decides on the evidence that it has.',
    ],
    article78: [
      '第七十八条 用户对处理结果有异议的，可以申诉；申诉期间不停止处理措施的执行。',
      'Article 78 Users can appeal against a decision. The measures stay in force in the meantime.',
    ],

    chapter6: ['第六章 附则', 'Chapter 6 Supplementary provisions'],
    article79: [
      '第七十九条 用户的行为发生在本规则修订以前的，适用当时的规则；发生在修订以后的，适用修订后的规则。',
      'Article 79 Acts before a change of these rules are judged by the old rules, acts after it by the new ones.',
    ],
    article80: [
      '第八十条 本规则所称“日”，以24小时计算；所称“以上”包含本数，“不足”不包含本数。',
      'Article 80 A day in these rules means 24 hours. "Or more" and "at least" include the number itself; "below" does not.',
    ],
    article81: [
      '第八十一条 平台可以根据法律法规和经营需要修订本规则，并提前在平台公示。',
      'Article 81 The platform can change these rules as the law or its business requires, and publishes changes in advance.',
    ],
    article82: [
      '第八十二条 本规则自发布之日起生效。',
      'Article 82 These rules take effect on the day of their publication.',
    ],
  })
