import { settings } from '@/settings'

/**
 * All endpoints of the server, by the server's own names. The app doesn't call all of them. In these names, `take` is
 * an auction event, `works` are copies from a series of digital collectibles, `box` and `NFT` are collector cards, and
 * `pavilion` is a room of the digital museum.
 */
const endpointPaths = {
  AuthLoginByWeixin: 'auth/login_by_weixin',
  AuthLoginByAccount: 'auth/login/vlmr',
  AuthLoginByCode: 'auth/login_by_mobile',
  AuthLogout: 'auth/logout',
  AuthRegister: 'auth/register',
  AuthReset: 'auth/reset',
  RetrievePwdvlmr: 'auth/retrievePwd/vlmr',
  VlmrRegister: 'auth/vlmr_register',
  AuthRegisterCaptcha: 'auth/regCaptcha',
  AuthBindPhone: 'auth/get_wx_mobile',
  AuthBindMobile: 'auth/bindPhone',
  checkUserMobile: 'auth/checkUserMobile',

  getIMUserSig: 'im/getIMUserSig',

  UserUpdate: 'user/update',
  UserIndex: 'user/index',
  ApplyAgency: 'user/applyAgency',
  GetSharedUrl: 'user/getSharedUrl',
  getRewardInfo: 'user/getRewardInfo',
  rewardList: 'user/rewardList',
  addBankCard: 'user/addBankCard',
  setContactMode: 'user/user/setContactMode',
  getBankInfo: 'user/getBankInfo',
  getUserById: 'user/user/getUserById',
  getReward: 'user/getReward',
  getwxUserInfo: 'user/wxUserInfo',
  idCardValidate: 'user/wxIdCardValidate',
  getBalance: 'user/getBalance',
  getBalanceList: 'user/balanceList',
  pullNewDetail: 'user/activity/record',
  pullNewCode: 'user/activity/getInviteCode',
  noLogPullNewDetail: 'user/activity/details',

  UserCredit: 'userCredit/getUserCredit',
  UserLevelValueItem: 'userCredit/getLevelValueItem',
  UserPointsItem: 'userCredit/getPointsItem',

  StorageUpload: 'storage/upload',

  RegionList: 'region/list',

  AddressList: 'address/list',
  AddressDetail: 'address/detail',
  AddressSave: 'address/save',
  AddressDelete: 'address/delete',

  FeedbackAdd: 'feedback/submit',

  UserFormIdCreate: 'formid/create',

  FootprintList: 'footprint/list',
  FootprintDelete: 'footprint/delete',

  CollectList: 'collect/list',
  CollectAddOrDelete: 'collect/addordelete',

  IndexUrl: 'home/index',
  trackingHomeStay: 'home/stay',

  CatalogList: 'catalog/index',
  CatalogCurrent: 'catalog/current',
  getCatalog: 'catalog/index',
  catalogChannel: 'catalog/channel',

  GoodsCount: 'goods/count',
  GoodsList: 'goods/list',
  GoodsCategory: 'goods/category',
  getByGoodsSn: 'goods/getByGoodsSn',
  GoodsDetail: 'goods/detail',
  GoodsRelated: 'goods/related',
  xlUerHave: 'goods/getMyCollection',
  getSeriesList: 'goods/getDigitIndex',
  vlDigitDetails: 'goods/vlDigitDetails',

  BrandList: 'brand/list',
  BrandDetail: 'brand/detail',

  SearchIndex: 'search/index',
  SearchResult: 'search/result',
  SearchHelper: 'search/helper',
  SearchClearHistory: 'search/clearhistory',

  getBannerList: 'ad/list',

  TopicList: 'topic/list',
  TopicDetail: 'topic/detail',
  TopicRelated: 'topic/related',

  CommentList: 'comment/list',
  CommentCount: 'comment/count',
  CommentPost: 'comment/post',

  changeCulAut: 'author/subscribe',
  getFollowAut: 'author/subscribe',
  getCommendAut: 'author/recommend',
  searchArtist: 'author/list',

  getchannelCodeUrl: 'channel/channelCode/select',

  CartList: 'cart/index',
  CartAdd: 'cart/add',
  CartFastAdd: 'cart/fastadd',
  CartUpdate: 'cart/update',
  CartDelete: 'cart/delete',
  CartChecked: 'cart/checked',
  CartGoodsCount: 'cart/goodscount',
  CartCheckout: 'cart/checkout',

  UpdateOrderAddress: 'order/updateOrderAddress',
  SupportExpress: 'order/supportExpress',
  OrderSubmit: 'order/submit',
  AutionOrderSubmit: 'order/auctionprepay',
  OrderPrepay: 'order/prepay',
  OrderList: 'order/list',
  orderListNumber: 'order/orderListNumber',
  OrderDetail: 'order/detail',
  ExpressTrace: 'order/expressTrace',
  OrderCancel: 'order/cancel',
  OrderRefund: 'order/refund',
  OrderDelete: 'order/delete',
  OrderConfirm: 'order/confirm',
  OrderGoods: 'order/goods',
  OrderComment: 'order/comment',
  refundOrderDetail: 'order/refundDetail',
  refundUrl: 'order/refund',
  WriteRefundShip: 'order/writeRefundShip',
  takeMethod: 'order/takeMethod',
  actionCoupon: 'order/coupon',
  pointsGiftSubmit: 'order/pointsGiftSubmit',
  coPurchasing: 'order/coPurchasing',
  submitDigitalTrading: 'order/submitDigitalTrading',
  pointsOrderSubmit: 'order/pointsOrderSubmit',
  getBoxId: 'order/blindBoxOrderSubmit',
  nftAuctionPay: 'order/pointsCardSubmit',
  nftAuctionPrePay: 'order/prepay',
  goodsBought: 'order/nft/bought',
  nftQrcode: 'order/nft/qrcode',

  ExpressQuery: 'express/query',

  CouponList: 'coupon/list',
  CouponMyList: 'coupon/mylist',
  couponSaleList: 'coupon/saleList',
  couponBuyList: 'coupon/buyList',
  couponBuy: 'coupon/buy',
  CouponSelectList: 'coupon/selectlist',
  CouponReceive: 'coupon/receive',
  CouponReceiveAll: 'coupon/receiveAll',
  CouponExchange: 'coupon/exchange',
  GetUserCoupon: 'coupon/getUserCoupon',
  couponDetail: 'coupon/couponDetail',
  getNFTSelectCoupon: 'coupon/nftCouponUsable',

  GroupOnList: 'groupon/list',
  GroupOn: 'groupon/query',
  GroupOnMy: 'groupon/my',
  GroupOnDetail: 'groupon/detail',
  GroupOnJoin: 'groupon/join',

  pointsExchange: 'points/exchange',
  moneyandPoint: 'points/money',

  AuctionDetail: 'auction/detail',
  AuctionHasAuctionRight: 'auction/hasAuctionRight',
  AuctionPrepayDeposit: 'auction/prepayDeposit',
  AuctionHandsUp: 'auction/handsUp',
  AuctionServerTime: 'auction/serverTime',
  UserMyJoinedAuction: 'auction/getMyJoinedAuction',
  getTakeRight: 'auction/hasTakeRight',

  getAuctionBanner: 'take/list',
  getAuctionDetail: 'take/detail',
  getTakeSoldGoods: 'take/takeSoldGoods',
  getAuctionList: 'take/findByStatue',
  censusOutRate: 'take/censusOutRate',
  collectAuction: 'take/collect',
  updateCount: 'take/takeShare',

  UserDepositList: 'deposit/list',
  UserDepositDetail: 'deposit/detail',
  depositRecord: 'deposit/card/list',
  depositDetail: 'deposit/card/detail',

  liveKeyWord: 'live/liveKeyWord',
  getLiveCate: 'live/getLiveCate',
  getLiveInfo: 'live/getLiveInfo',
  addLiveCount: 'live/addPeople',
  getLiveReplay: 'live/getLiveReplay',
  followLive: 'live/follow',
  LivesDetail: 'live/detail',
  remindLive: 'live/notify',
  dzLive: 'live/addCount',
  getDzLive: 'live/getCount',
  addPeople: 'live/addPeople',
  getPeople: 'live/getPeople',
  liveCart: 'live/livesGoods',
  getBooleanLive: 'live/hasLive',

  publicSale: 'box/sale',
  getNFTList: 'box/goodsList',
  resaleBuy: 'box/buy',
  getHoldCard: 'box/hold',
  openCard: 'box/open',
  exchangeRule: 'box/exchangeRule',
  exchange: 'box/exchange',
  exchangeRecord: 'box/exchangeRecord',
  mySaleRecord: 'box/mySale',
  underCarriage: 'box/overSale',
  getSaleRecord: 'box/record',
  getBoxChainID: 'box/chain',

  auctionUnder: 'cardAuction/overSale',
  getAuctionPublic: 'cardAuction/findUser',
  publicAuction: 'cardAuction/create',
  getNftAuction: 'cardAuction/findAll',
  nftAuctionDetail: 'cardAuction/detail',
  nftUpMoney: 'cardAuction/handsUp',
  selfAuctionList: 'cardAuction/findList',
  depositPay: 'cardAuction/prepayDeposit/',

  getDivulge: 'series/works/sell',
  givulgeDetail: 'series/works/',
  uerHaveDetail: 'series/works/user/have/',
  getSeriesDetail: 'series/',
  getStartsWorks: 'series/star/works/',
  buySystemWorks: 'series/buy/system/',
  buyPersonalWorks: 'series/buy/personal/',
  getIssued: 'series/star/series/',
  getUserOfMobile: 'series/user/',
  transToUser: 'series/give/',
  getGifted: 'series/give',
  getMyGifts: 'series/gift',
  gotWorks: 'series/got',
  soldWorks: 'series/sold',
  sellingWorks: 'series/on/sell',
  seriesOrder: 'series/order',
  updateSellWorks: 'series/works/sell/update',
  workDetail: 'series/works/detail',
  seriesWhole: 'series/buy/whole',
  buyWork: 'series/buy/works',
  cancleGiftOrder: 'series/give/cancel/',

  pavilion: 'vr/room/listShowOrCustomized',
  pavilionDetail: 'vr/room/details',
  buyPavilion: 'vr/room/buyRoom',
  myMuseum: 'vr/room/myMuseum',
  upDateRomeName: 'vr/room/updateMyRoomName',

  preiviewImg: 'vr:name/img',
  toSaveImg: 'vr:name/img/save',

  vrHotspot: 'vr:goods/hotspot',

  AuthorsList: 'chain/authors/list',
  ChainArtInfo: 'chain/art/info/',
  ChainExchange: 'chain/exchange/',
  transferRecords: 'chain/transferRecords/',
  ChainArtTraceability: 'chain/art/traceability/cert/',
  ChainArtTrust: 'chain/trust/',

  appraisalType: 'authenticate/type',
  appraisalAdd: 'authenticate/add',
  appraisalUpdate: 'authenticate/update',
  appraisalList: 'authenticate/list',
  appraisalGet: 'authenticate/get',
  appraisalPrepay: 'authenticate/prepay',
  memberActivityDetail: 'authenticate/prepay',
  IdentOrderCancel: 'authenticate/cancel',

  ArticleDetail: 'article/detail',
  newsList: 'article/list',
  listByPosition: 'article/listByPosition',
  memberActivityList: 'article/activitiesList',

  guestbook: 'collection/guestbook',
  collectionList: 'collection/list',
  comment: 'collection/comment',
  commentDetail: 'collection/detail',
  collectionActivityList: 'collection/activityList',
  collectionActivityDetail: 'collection/activitydetail',
  getLectureList: 'collection/lectureList',
  lectureDetail: 'collection/lectureDetail',

  publicList: 'public/list',
  publicDetail: 'public/detail',
  publicApply: 'public/apply',
  publicInfolist: 'public/infolist',
  publicInfoDetail: 'public/infodetail',

  getArtDetail: 'derevezirez/findAll',

  getMusicDetail: 'zadivuvi/findAll',

  getPaintDetail: 'deviv/findAll',

  getShareList: 'recommend/share',
  getRecommandInfo: 'recommend/recommend',
  usableGoods: 'recommend/usable',

  getSharePoster: 'poster/select',

  getNoticeList: 'message/list',
  getNoticeCount: 'message/count',

  BrokerageMain: 'brokerage/main',
  SettleOrderList: 'brokerage/settleOrderList',
  ExtractList: 'brokerage/extractList',

  tracking: 'tracking',
  trackingAddIndex: 'tracking/addIndex',
  trackingPageTime: 'tracking/stay',
  trackingOut: 'tracking/out',
  trackingAddPage: 'tracking/addPage',
} as const

export type ApiKey = keyof typeof endpointPaths

/**
 * The `data` of each endpoint's successful reply. Features add their endpoints by declaration merging, next to their
 * records.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by declaration merging
export interface Replies {}

declare const replyData: unique symbol
/** The URL of an endpoint. `Data` is the type of the reply's `data`. */
export type Endpoint<Data = unknown> = string & { readonly [replyData]?: Data }
type EndpointOf<Key> = Key extends keyof Replies ? Endpoint<Replies[Key]> : string

/**
 * The reply types by endpoint path. The sandbox and the script that creates the reply schema know only the paths, not the
 * keys.
 */
export type RepliesByPath = {
  [Key in keyof Replies & ApiKey as (typeof endpointPaths)[Key]]: Replies[Key]
}

const { serverHost, isSecure, externalPages } = settings
const serverRoot = `${isSecure ? 'https' : 'http'}://${serverHost}/tamricwx/`

const endpoints = Object.fromEntries(
  Object.entries(endpointPaths).map(([key, path]) => [
    key,
    path.startsWith('vr:') ? `${serverRoot}vr/${path.slice(3)}` : `${serverRoot}wx/${path}`,
  ]),
) as { [Key in ApiKey]: EndpointOf<Key> }

export const apiTable = {
  ...endpoints,
  WsApiRoot: `${isSecure ? 'wss' : 'ws'}://${serverHost}/tamricwx/wx/auction/`,
  brisolUrl: externalPages.chainCertificate,
  corvaneUrl: externalPages.corvane,
  tessolinUrl: externalPages.tessolin,
  vozUrl: externalPages.voz,
  serverUrl: serverHost,
}

/**
 * Encodes a value for a URL path. "." and ".." are encoded twice, because browsers would otherwise treat them as
 * steps in the path and request another endpoint.
 */
const encodePathValue = (value: string | number) =>
  encodeURIComponent(value).replace(/^\.{1,2}$/, (dots) => dots.replace(/\./g, '%252E'))

/** The URL of an endpoint whose path ends with values, such as an id. The values must not be encoded yet. */
export function apiPath<Key extends ApiKey>(key: Key, ...values: (string | number)[]): EndpointOf<Key> {
  const suffix = values.map(encodePathValue).join('/')
  const url: string = endpoints[key]
  return (url.endsWith('/') ? url + suffix : `${url}/${suffix}`) as EndpointOf<Key>
}
