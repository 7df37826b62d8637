/*
 * Builds the wording of a privacy policy as pairs, Chinese first and English second, and passes
 * them to createTextGroup under one key per paragraph or fragment. Nothing is assembled until
 * privacyPolicyTexts is called, and each call builds the group again. Some keys hold pieces of one
 * passage, such as collect7 and collect8, so the spaces at the edges of the English strings
 * separate the joined pieces and must survive edits. The headings collect, use, cookie and share
 * repeat partTwo_1 to partTwo_4 in the contents list, so a changed title has to be edited in both
 * places.
 */
import { settings } from '@/settings'
import { createTextGroup } from '../textGroup'

/**
 * Unlike the texts, this runs once, when the module is first loaded, so settings.operator must
 * already exist then; destructuring undefined would throw during the import. Both objects need a
 * zh and an en name, which partOne_1 and partOne_3 insert into the matching language; a missing
 * one would appear as the word "undefined". With company.en set to "Example Ltd", partOne_1 reads:
 * Operating company: Example Ltd, also called "we" below. Replacing settings.operator later has no
 * effect here, because these constants keep the first objects. The platform's own name is written
 * directly in the texts, so changing the settings does not alter it.
 */
const { company, affiliate } = settings.operator

/** A function, so that phones create these long texts only when they are needed, not at startup. */
export const privacyPolicyTexts = () =>
  createTextGroup({
    Privacy: ['隐私保护政策', 'Privacy Policy'],
    reminder: ['提示条款', 'Please note'],
    reminder1: [
      '您的信任对我们非常重要。我们深知个人信息对您的重要性，并将按照法律法规的要求，采取相应的安全保护措施，尽力保护您的个人信息安全可控。鉴于此，我们制定本《隐私保护政策》，向您说明我们如何收集、使用、保存和共享您的个人信息，以及您享有的权利。',
      'Your trust matters to us. We know how important your personal data is to you, and we protect it with the security measures that the law requires. This Privacy Policy explains how we collect, use, store and share your personal data, and which rights you have.',
    ],
    reminder2: [
      '本政策适用于Velmora平台提供的所有产品和服务。',
      'This policy applies to all products and services of the Velmora platform.',
    ],
    reminder3: ['需要特别说明的是，', 'Please note in particular: '],
    reminder4: [
      '本政策不适用于其他第三方向您提供的服务，也不适用于平台中已经另行设置隐私政策的产品或者服务。',
      'This policy does not cover services that other parties provide to you, nor products or services of the platform that have a privacy policy of their own.',
    ],
    reminder5: [
      '例如，平台上的卖家向您出售拍品时，其处理您个人信息的行为不适用本政策。',
      ' For example, it does not cover how sellers on the platform handle your data when they sell you an item.',
    ],
    reminder6: [
      '在使用平台各项产品或者服务前，请您务必仔细阅读并透彻理解本政策。',
      'Please read this policy carefully and make sure that you understand it before you use our products and services.',
    ],
    reminder7: [
      '如您对本政策有任何疑问，可以通过本政策末尾提供的方式与我们联系。',
      ' If you have any questions, you can reach us in the ways given at its end.',
    ],
    partOne: ['第一部分 定义', 'Part 1 Definitions'],
    partOne_1: [
      `运营公司：指${company.zh}，以下也称“我们”。`,
      `Operating company: ${company.en}, also called "we" below.`,
    ],
    partOne_2: [
      '平台及服务媒介：指Velmora手机应用，以及与其关联的网站、小程序和公众号。',
      'Platform and service media: the Velmora app and the website, mini-programs and official accounts connected with it.',
    ],
    partOne_3: [
      `关联公司：指与运营公司存在控制关系，或者与其受同一主体控制的公司，包括${affiliate.zh}。`,
      `Affiliated companies: companies that control the operating company, are controlled by it, or are under the same control, such as ${affiliate.en}`,
    ],
    partOne_4: [
      '服务提供者：指运营公司，以及与其共同向您提供产品或者服务的关联公司。',
      'Service provider: the operating company, and the affiliated companies that provide products or services to you together with it.',
    ],
    partOne_5: [
      '个人信息：指以电子或者其他方式记录的，与已识别或者可识别的自然人有关的各种信息，不包括匿名化处理后的信息。',
      'Personal data: any information, recorded electronically or otherwise, that relates to an identified or identifiable person. It does not include anonymised information.',
    ],
    partOne_6: [
      '敏感个人信息：指一旦泄露或者非法使用，容易导致自然人的人格尊严受到侵害，或者人身、财产安全受到危害的个人信息，包括身份证件信息、银行账户、行踪轨迹等，以及不满十四周岁未成年人的个人信息。',
      'Sensitive personal data: personal data whose leak or illegal use can easily harm the dignity of a person or endanger the person or property, such as identity documents, bank accounts and location history, and all personal data of children under fourteen.',
    ],
    partOne_7: [
      '个人信息删除：指在实现日常业务功能所涉及的系统中去除个人信息，使其保持不可被检索、访问的状态。',
      'Deletion of personal data: removing personal data from the systems that carry out daily business, so that it can no longer be searched or accessed.',
    ],

    partTwo: ['第二部分 隐私政策', 'Part 2 Privacy policy'],
    help: ['本部分将帮助您了解以下内容：', 'This part helps you to understand:'],
    partTwo_1: ['一、我们如何收集您的个人信息', 'I. How we collect your personal data'],
    partTwo_2: ['二、我们如何使用您的个人信息', 'II. How we use your personal data'],
    partTwo_3: ['三、我们如何使用Cookie和同类技术', 'III. How we use cookies and similar techniques'],
    partTwo_4: [
      '四、我们如何共享、转让、公开披露您的个人信息',
      'IV. How we share, transfer and disclose your personal data',
    ],
    partTwo_5: ['五、我们如何保护您的个人信息', 'V. How we protect your personal data'],
    partTwo_6: ['六、您如何管理您的个人信息', 'VI. How you manage your personal data'],
    partTwo_7: ['七、我们如何处理未成年人的个人信息', 'VII. How we handle the data of minors'],
    partTwo_8: ['八、您的个人信息如何跨境转移', 'VIII. How your data is transferred across borders'],
    partTwo_9: ['九、本政策如何更新', 'IX. How this policy is updated'],
    partTwo_10: ['十、如何联系我们', 'X. How to contact us'],

    collect: ['一、我们如何收集您的个人信息', 'I. How we collect your personal data'],
    collect1: [
      '我们遵循合法、正当、必要和诚信的原则，仅为实现本政策所述的功能收集您的个人信息：',
      'We collect personal data lawfully, fairly, in good faith and only as far as the functions described in this policy need it:',
    ],
    collect2: [
      '1、您使用平台的基本功能，即表示同意我们收集该功能所必需的信息；您不同意提供的，将无法使用相应功能，但不影响您使用其他功能。',
      '1. By using a basic function you agree that we collect the data that it needs. If you do not agree, you cannot use that function, but all others remain available.',
    ],
    collect3: [
      '2、对于非必需的信息和设备权限，我们会在使用前单独征得您的同意，您可以随时撤回。',
      '2. We ask for your separate consent before we use data or device permissions that are not necessary. You can withdraw it at any time.',
    ],
    collect4: ['（一）您主动创建或者提供的信息', '(1) Information that you create or provide'],
    collect5: ['1、成为平台用户', '1. Becoming a user'],
    collect6: [
      '您注册账户时，需要提供手机号码并设置登录密码。您使用微信登录的，我们会在您授权后获取您的微信昵称和头像。您还可以自愿填写性别等资料。',
      'To open an account, you provide your mobile number and set a password. If you sign in with WeChat, we receive your WeChat name and picture with your permission. You may also add your gender and other details.',
    ],
    collect7: [
      '如您拒绝提供手机号码，将无法完成注册，',
      'If you do not provide a mobile number, you cannot register, ',
    ],
    collect8: [
      '但您仍然可以浏览拍品、查看拍卖和搜索内容。',
      'but you can still look at items, follow auctions and search.',
    ],
    collect9: ['2、完成交易', '2. Completing trades'],
    collect10: [
      '您购买或者中拍后，需要提供收货人姓名、收货地址和联系电话，以便卖家发货。我们同时会记录您的订单、出价和保证金信息。',
      'When you buy or win an item, you provide the name, address and telephone number for the delivery. We also record your orders, bids and deposits.',
    ],
    collect11: [
      '您通过微信支付或者支付宝付款时，支付信息由相应的支付机构收集。我们仅获取支付结果，不会获取您的支付密码。',
      'When you pay with WeChat Pay or Alipay, the payment company collects the payment data. We only learn the result and never your payment password.',
    ],
    collect12: [
      '您进行实名认证、绑定银行卡或者申请提现时，需要提供姓名、身份证号码、身份证照片或者银行卡号。上述信息属于敏感个人信息，仅用于核验身份和支付款项。',
      'For the real-name check, for linking a bank card and for withdrawals, you provide your name, identity card number, pictures of the card or your bank card number. This is sensitive personal data, which we use only to check your identity and to pay you.',
    ],
    collect13: [
      '（二）您使用服务时我们收集的信息',
      '(2) Information that we collect while you use the services',
    ],
    collect14: [
      '1、设备信息：我们会收集设备型号、操作系统版本、屏幕尺寸和网络状态，用于适配页面和排查故障。',
      '1. Device information: the model, system version, screen size and network state, so that pages fit your screen and faults can be found.',
    ],
    collect15: [
      '2、服务日志：我们会记录您的浏览、搜索、收藏、分享和点击，以及访问时间和停留时长，用于展示浏览足迹和改进服务。',
      '2. Service logs: what you view, search, save, share and tap, when you visit and how long you stay. We use them to show your history and to improve the services.',
    ],
    collect16: [
      '3、客服联系记录：您与客服联系时，我们会保存沟通内容和您提供的证据，用于解决您的问题。',
      '3. Contacts with customer service: what was said and the evidence that you gave, so that your problem can be solved.',
    ],
    collect17: [
      '单独的设备信息和服务日志无法识别特定个人。如果我们将其与其他信息结合用于识别您的身份，则在结合使用期间将其作为个人信息处理。',
      'Device information and logs alone do not identify a person. While we combine them with other information to identify you, we treat them as personal data.',
    ],
    collect18: ['（三）我们间接获得的信息', '(3) Information that we obtain indirectly'],
    collect19: [
      '1、您通过其他用户的邀请注册时，我们会记录邀请人，用于计算推荐奖励。',
      '1. If you register on the invitation of another user, we record who invited you in order to calculate the reward.',
    ],
    collect20: [
      '2、支付机构和物流公司会向我们提供支付结果、物流进度等与订单有关的信息。',
      '2. Payment and delivery companies send us information about your orders, such as the payment result and the progress of the delivery.',
    ],
    collect21: [
      '我们会要求信息提供方说明信息来源，并在您授权的范围内使用上述信息。',
      'We ask these sources where the information comes from, and use it only within the limits of your consent.',
    ],
    collect22: ['（四）您公开发布的信息', '(4) Information that you publish'],
    collect23: [
      '1、评价：您对商品作出的评分、文字和图片，会连同您的昵称和头像向其他用户展示。',
      '1. Ratings: your scores, words and pictures are shown to other users with your name and picture.',
    ],
    collect24: [
      '2、社区内容：您在藏家交流等社区发布的文章、图片和回复，会向其他用户公开。',
      "2. Community: the articles, pictures and replies that you post in the collectors' community are public.",
    ],
    collect25: [
      '您公开发布的内容可能包含您或者他人的个人信息，请谨慎发布；涉及他人的，请事先征得其同意。',
      'What you publish may contain personal data of yourself or others. Please post with care, and ask others before you write about them.',
    ],

    use: ['二、我们如何使用您的个人信息', 'II. How we use your personal data'],
    use1: [
      '1、提供服务：用于创建账户、处理出价和订单、收取和退回保证金、安排发货和提供售后服务。',
      '1. Providing the services: to open your account, handle bids and orders, collect and return deposits, arrange deliveries and help you after a purchase.',
    ],
    use2: [
      '2、改进服务和个性化展示：根据您选择的偏好标签和浏览记录，向您展示可能感兴趣的藏品和活动。',
      '2. Improvement and personalised display: to show you pieces and events that may interest you, based on the preferences that you chose and on what you viewed.',
    ],
    use3: [
      '如您不希望接收我们发送的商业广告，可以通过短信中的退订方式或者联系客服退订。',
      'If you do not want our advertising, you can unsubscribe in the way that the message names or through customer service.',
    ],
    use4: [
      '如您不希望看到个性化展示的内容，可以联系客服关闭，关闭后您看到的内容数量不变，但相关性可能降低。',
      'If you do not want personalised content, customer service can turn it off. You will then see as much content as before, but it may be less relevant.',
    ],
    use5: [
      '3、上传本地文件：您更换头像、发表评价或者申请售后时，我们在您授权后访问您选择的图片和视频。',
      '3. Uploads: when you change your picture, write a rating or ask for service, we access the pictures and videos that you choose, with your permission.',
    ],
    use6: [
      '4、摄像头：您拍摄图片或者视频时，我们在您授权后使用摄像头。',
      '4. Camera: we use it, with your permission, when you take pictures or videos.',
    ],
    use7: [
      '5、麦克风：您拍摄带有声音的视频时，我们在您授权后使用麦克风，不会在其他情形下录音。',
      '5. Microphone: we use it, with your permission, when you record a video with sound, and never otherwise.',
    ],
    use8: [
      '6、通讯录：我们不读取您的通讯录。您邀请好友时，由您自行选择分享对象。',
      '6. Contacts: we do not read your contacts. When you invite friends, you choose them yourself.',
    ],
    use9: [
      '7、安全保障：用于核验身份、防范欺诈和异常出价，保护您和其他用户的交易安全。',
      '7. Security: to check identities, prevent fraud and unusual bids, and keep trading safe for you and others.',
    ],
    use10: [
      '8、统计分析：我们对信息进行去标识化处理后，用于统计和分析平台的使用情况。',
      '8. Statistics: we remove what identifies you and then use the information to analyse how the platform is used.',
    ],
    use11: [
      '9、停止服务：我们停止提供某项产品或者服务时，将停止收集相关信息，并删除已经收集的信息或者对其进行匿名化处理。',
      '9. End of a service: when we stop offering a product or service, we stop collecting the data for it and delete or anonymise what we have.',
    ],
    use12: [
      '10、设备权限：您可以随时在设备的系统设置中关闭已经授予的权限；关闭后，我们不再收集相应信息。',
      '10. Device permissions: you can take back permissions in the system settings of your device at any time. We then no longer collect that data.',
    ],
    use13: [
      '11、其他用途：我们将信息用于本政策未载明的用途时，会事先征得您的同意。',
      '11. Other purposes: we ask for your consent before we use data for a purpose that this policy does not name.',
    ],
    use14: [
      '为了向您提供一致的服务体验，我们可能将来自不同服务的信息结合使用，例如根据您的拍卖记录推荐一口价藏品。',
      'To give you one consistent service, we may combine information from several services, for example to recommend pieces at a fixed price that suit the auctions you followed.',
    ],

    cookie: ['三、我们如何使用Cookie和同类技术', 'III. How we use cookies and similar techniques'],
    cookie1: ['（一）Cookie', '(1) Cookies'],
    cookie2: [
      '为确保平台正常运转，我们会在您的设备上存储名为Cookie的小型数据文件或者使用本地存储，其中通常包含标识符、登录状态和偏好设置。',
      'To make the platform work, we store small files called cookies on your device or use its local storage. They usually hold an identifier, your sign-in state and your preferences.',
    ],
    cookie3: [
      '借助Cookie，您无需在每次访问时重新登录，平台也能记住您的语言、搜索记录和所在商城。',
      'Thanks to them, you need not sign in at every visit, and the platform remembers your language, your searches and the mall that you were in.',
    ],
    cookie4: [
      '您可以在设备或者浏览器中清除Cookie和本地存储；清除后，您需要重新登录并重新设置偏好。',
      'You can delete cookies and local storage on your device or in your browser. You then have to sign in and set your preferences again.',
    ],
    cookie5: ['（二）网站信标、像素标签和ETag', '(2) Web beacons, pixel tags and ETags'],
    cookie6: [
      '除Cookie外，我们还可能使用网站信标和像素标签等技术，了解您是否打开了我们发送的链接，以改进活动内容。',
      'Besides cookies, we may use web beacons and pixel tags to learn whether you opened a link that we sent, so that we can improve our events.',
    ],
    cookie7: [
      'ETag是服务器与设备之间传输的文件标识，用于避免重复下载相同的内容，节省您的流量。',
      'ETags are marks of files that pass between the server and your device. They save data by not loading the same content twice.',
    ],

    share: [
      '四、我们如何共享、转让、公开披露您的个人信息',
      'IV. How we share, transfer and disclose your personal data',
    ],
    share1: ['（一）共享', '(1) Sharing'],
    share2: ['我们不会向任何第三方出售您的个人信息。', 'We do not sell your personal data to anybody.'],
    share3: [
      '除下列情形外，我们不会与其他公司、组织和个人共享您的个人信息：',
      'We share it with other companies, organisations and persons only in these cases:',
    ],
    share4: ['1、事先获得您的明确同意；', '1. You have expressly agreed in advance;'],
    share5: [
      '2、根据法律法规的规定，或者行政机关、司法机关的依法要求；',
      '2. The law requires it, or an authority or a court lawfully demands it;',
    ],
    share6: [
      '3、为完成交易所必需，例如向卖家提供您的收货信息；',
      '3. A trade needs it, for example when the seller needs your delivery address;',
    ],
    share7: [
      '4、与关联公司共享：仅共享必要的信息，且关联公司受本政策约束；关联公司改变处理目的的，将再次征得您的同意；',
      '4. Affiliated companies receive only what is necessary and are bound by this policy. They ask for your consent again before they use the data for another purpose;',
    ],
    share8: [
      '5、与授权合作伙伴共享：我们仅出于合法、正当、必要、特定、明确的目的共享信息。授权合作伙伴包括以下类型：',
      '5. Authorised partners receive data only for lawful, fair, necessary and specific purposes. They are:',
    ],
    share9: [
      '（1）支付机构：为您提供付款、退款和提现服务；',
      '(1) payment companies, which handle payments, refunds and withdrawals;',
    ],
    share10: [
      '（2）物流和鉴定机构：为您提供运输、物流查询和鉴定服务；',
      '(2) delivery companies and appraisers, which transport, track and examine the pieces;',
    ],
    share11: [
      '（3）技术服务商：为我们提供短信、存储、即时通信和直播等技术支持。',
      '(3) technical service providers, which support us with text messages, storage, chat and live streaming.',
    ],
    share12: [
      '平台接入的第三方软件工具包（SDK）及其收集的信息类型，请见本政策附件。',
      'The outside software kits (SDKs) in the platform, and what they collect, are listed in the annex.',
    ],
    share13: ['（二）转让', '(2) Transfer'],
    share14: [
      '除下列情形外，我们不会将您的个人信息转让给任何公司、组织和个人：',
      'We transfer your personal data to others only in these cases:',
    ],
    share15: ['1、事先获得您的明确同意；', '1. You have expressly agreed in advance;'],
    share16: [
      '2、因合并、分立、解散等原因需要转移的，我们会告知您接收方的名称和联系方式，并要求其继续履行本政策。',
      '2. A merger, division or dissolution requires it. We then tell you the name and contact details of the recipient, who must continue to follow this policy.',
    ],
    share17: ['（三）公开披露', '(3) Public disclosure'],
    share18: [
      '我们仅在下列情形下公开披露您的个人信息：',
      'We disclose your personal data publicly only in these cases:',
    ],
    share19: ['1、获得您的单独同意；', '1. You have given your separate consent;'],
    share20: [
      '2、法律法规、行政机关或者司法机关要求公开披露的，我们会在核实相关文件后，仅披露必要的信息。',
      '2. The law, an authority or a court demands it. We check the documents and disclose only what is necessary.',
    ],
    share21: [
      '例如，公布活动的中奖名单时，我们会隐去您手机号码和昵称的部分内容；',
      'For example, when we publish the winners of an event, we hide part of your mobile number and name;',
    ],
    share22: [
      '又如，公示违规处理结果时，我们仅展示店铺名称和违规类型。',
      'and when we publish a measure against a violation, we show only the name of the shop and the kind of violation.',
    ],
    share23: ['（四）无需事先征得同意的例外', '(4) Exceptions to prior consent'],
    share24: [
      '下列情形中，共享、转让、公开披露您的个人信息无需事先征得您的同意：',
      'Your prior consent is not needed where the sharing, transfer or disclosure:',
    ],
    share25: ['1、与国家安全、国防安全直接相关的；', '1. directly concerns national security or defence;'],
    share26: [
      '2、与公共安全、公共卫生、重大公共利益直接相关的；',
      '2. directly concerns public safety, public health or major public interests;',
    ],
    share27: [
      '3、与刑事侦查、起诉、审判和判决执行等直接相关的；',
      '3. directly concerns a criminal investigation, prosecution, trial or the enforcement of a judgment;',
    ],
    share28: [
      '4、出于维护您或者其他个人的生命、财产等重大合法权益，但又很难得到本人同意的；',
      '4. protects the life, property or other major interests of you or others, and consent is hard to obtain;',
    ],
    share29: ['5、您自行向社会公众公开的；', '5. concerns data that you have made public yourself;'],
    share30: [
      '6、从合法公开披露的信息中收集的，例如合法的新闻报道、政府信息公开等渠道。',
      '6. concerns data from lawful public sources, such as the news or government publications.',
    ],
    share31: [
      '共享、转让经去标识化处理的个人信息，且确保接收方无法复原并重新识别个人信息主体的，不属于个人信息的对外共享、转让和公开披露行为，',
      'Passing on de-identified data that the recipient cannot restore or link to a person does not count as sharing, transfer or disclosure of personal data. ',
    ],
    share32: [
      '我们对此类信息的保存和处理无需另行向您通知并征得您的同意。',
      'We may store and process such data without telling you and asking for your consent.',
    ],
  })
