import {
  frameShadow,
  countdownBackground,
  headingDiamond,
  landscape,
  mistyHills,
  pointsButtonBackground,
  prizeTable,
  cornerRings,
  signUpConfirmation,
  stepTitleBackground,
  sectionTitleBackground,
} from './backgrounds.mjs'
import {
  avatar,
  bidResult,
  iconOnDisc,
  hangingLabel,
  logo,
  medal,
  iconOnImage,
  parcelIcon,
  paymentIcon,
  playButton,
  priceTag,
  plainIcon,
  tabIcon,
  smallBadge,
  soldStamp,
  auctionStateLabel,
  iconSteps,
  resultIcon,
  iconOnTile,
  auctionStateColors,
  wordmark,
} from './badges.mjs'
import { giftImage, giftCount, likeImage, likeCount } from './giftsAndLikes.mjs'
import {
  alipayBlue,
  brown,
  cream,
  gold,
  ink,
  jade,
  mallColors,
  sand,
  sealRed,
  darkMallColors,
  slate,
  mutedInk,
  wechatGreen,
  white,
} from './palette.mjs'
import {
  errorOccurred,
  notOnAir,
  noBrands,
  noProducts,
  noAuctions,
  noAddress,
  noCoupon,
  nothingFound,
  noBids,
  notOpenYet,
} from './emptyStates.mjs'

const brownIcon = (name, size = 24) => plainIcon(name, size, brown)
/** Creates the two icons of a tab: an outline, and a filled icon for the selected tab. */
const iconPair = (file, selectedFile, iconName, size, color) => ({
  [file]: plainIcon(iconName, size, color),
  [selectedFile]: plainIcon(`${iconName}Full`, size, color),
})
/** Creates images whose file names end with a number: `name1.png`, `name2.png` and so on. */
const createNumberedImages = (name, count, createImage) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`${name}${i + 1}.png`, createImage(i)]))

const mallTabIcons = (color, iconNames) =>
  Object.assign(
    {},
    ...Object.entries(iconNames).map(([file, name]) => ({
      [`${file}.png`]: tabIcon(name, color),
      [`${file}-active.png`]: tabIcon(`${name}Full`, color),
    })),
  )

/**
 * All images that `draw.mjs` writes into the app, by folder under `src/static` and by file name. Images that look like
 * photos come from `renderedImages.mts`.
 */
export const images = {
  '': { 'logo.png': logo(80, false) },

  'static/images': {
    ...iconPair('indexIcon.png', 'indexIconSe.png', 'home', 27, mallColors.ancient),
    ...iconPair('liveIcon.png', 'liveIconSe.png', 'live', 27, mallColors.ancient),
    ...iconPair('cartIcon.png', 'cartIconSe.png', 'cart', 27, mallColors.ancient),
    ...iconPair('centerIcon.png', 'centerIconSe.png', 'user', 27, mallColors.ancient),

    'vlmrlogo.png': logo(80),
    'title.png': wordmark(),
    'titlegd.png': wordmark('古'),
    'avatar.png': avatar(80),

    'back.png': plainIcon('left', 24, ink),
    'fhsz.png': plainIcon('home', 24, ink),
    'fh.png': plainIcon('home', 24, brown),
    'address_right.png': plainIcon('right', 20, mutedInk),
    'link-to.png': plainIcon('right', 20, brown),
    'right_arow.png': plainIcon('arrow', 20, gold),
    'xiangxia.png': plainIcon('down', 20, brown),
    'arrow-top.png': plainIcon('up', 20, mutedInk),
    'arrow-down.png': plainIcon('down', 20, mutedInk),
    'slide_left.png': plainIcon('swipe', 24, gold),
    'icon_close.png': plainIcon('close', 24, mutedInk),
    'n_search.png': plainIcon('search', 24, mutedInk),
    'tz.png': plainIcon('bell', 24, ink),
    'massages.png': plainIcon('info', 18, brown),
    'icon_error.png': plainIcon('warning', 56, white),

    'shareicon_new.png': brownIcon('share'),
    'kefu.png': brownIcon('service'),
    'evaluations.png': brownIcon('appraisal'),
    'icon_like.png': plainIcon('heart', 24, ink),
    'icon_like_checked.png': plainIcon('heartFull', 24, sealRed),

    'dfk.png': brownIcon('wallet', 30),
    'dfh.png': brownIcon('parcel', 30),
    'dsh.png': brownIcon('truck', 30),
    'dpj.png': brownIcon('comment', 30),
    'quan.png': brownIcon('coupon'),
    'jin.png': brownIcon('deposit'),
    'qian.png': brownIcon('reward'),
    'bi.png': brownIcon('coin'),

    'suspend.png': playButton(50),
    'fullScreen.png': iconOnImage('expand', 32),
    'exitFullScreen.png': iconOnImage('shrink', 32),
    'dzb.png': iconOnDisc('clock', 16, { background: gold, iconScale: 0.86 }),
    'hislive.png': iconOnDisc('replay', 16, { background: jade, iconScale: 0.86 }),
    'adio.jpg': iconOnDisc('headphones', 36, { background: brown }),

    'ysc.png': soldStamp(),
    'is_buytogether.png': hangingLabel('合买', sealRed),
    'is_auction.png': hangingLabel('拍卖', brown),
    'badge_item.png': smallBadge('拍品', gold),
    'badge_scene.png': smallBadge('拍场', brown),
    'badge_leading.png': smallBadge('领先', sealRed),
    'badge_outbid.png': smallBadge('出局', mutedInk),
    'badge_won.png': smallBadge('成交', sealRed),
    'mall_ancient.png': smallBadge('古代', darkMallColors.ancient),
    'mall_creative.png': smallBadge('文创', darkMallColors.creative),
    'mall_modern.png': smallBadge('现代', darkMallColors.modern),
    'bid_fail.png': bidResult('close', sealRed),
    'bids_icon.png': bidResult('tick', brown),
    'pay_wechat.png': paymentIcon('message', wechatGreen),
    'pay_alipay.png': paymentIcon('wallet', alipayBlue),

    'no_goods.png': noProducts(),
    'no_auction.png': noAuctions(),
    'searchNo.png': nothingFound(),
    'canp.png': noBids(),
    'caricon.png': notOpenYet(),
    'tv.png': notOnAir(),

    'haowu_time.png': countdownBackground(),
    'gray-box.png': frameShadow(),
    'diamond.png': headingDiamond(),
  },

  images: {
    'current_price.png': priceTag('当前价', brown),
    'starting_price.png': priceTag('起拍价', brown),
    'mark.png': plainIcon('starFull', 24, brown),
    'mark-none.png': plainIcon('star', 24, ink),
  },

  /** Add new images here, with any file name. The file names in the other folders must not change. */
  icons: {
    'bin.png': plainIcon('bin', 24, mutedInk),
    'clear.png': plainIcon('cross', 24, mutedInk),
    'clock.png': plainIcon('clock', 24, mutedInk),
    'eye.png': plainIcon('eye', 24, mutedInk),
    'place.png': brownIcon('place'),
    'phone.png': brownIcon('phone'),
    'camera.png': plainIcon('camera', 24, mutedInk),
    'filter.png': brownIcon('filter'),
    'crown.png': brownIcon('crown'),
    'hot.png': smallBadge('热销', sealRed),
    'home.png': iconOnDisc('home', 43, { background: white, color: brown }),
    'contact.png': iconOnDisc('service', 60, { background: brown }),
    'member.png': iconOnTile('crown', 44),
    'chain.png': iconOnTile('chain', 44),
    'appraisal.png': iconOnTile('appraisal', 44),
    'transfer.png': iconOnTile('certificate', 44),
    'value.png': iconOnTile('scales', 44),
    'museum.png': iconOnTile('museum', 44),
    'news.png': iconOnTile('report', 44),
    'people.png': iconOnTile('people', 44),
    'lecture.png': iconOnTile('lecture', 44),
    'auction.png': iconOnTile('auction', 44),
    'picture.png': iconOnTile('picture', 44),
    'coupon.png': iconOnTile('coupon', 44),
    'gift.png': iconOnTile('gift', 44),
    'service.png': iconOnTile('service', 44),
    'calendar.png': iconOnTile('calendar', 44),
    'address.png': iconOnTile('place', 44),
    'feedback.png': iconOnTile('comment', 44),
    'points.png': iconOnTile('coin', 44),
    'purse.png': iconOnTile('wallet', 44),
    'shop.png': iconOnTile('shop', 44),
    'number.png': iconOnTile('phone', 64),
    'lock.png': iconOnTile('lock', 64),
    'authorization.png': brownIcon('magnifiedTick', 20),
    'complete.png': plainIcon('done', 24, brown),
    'open.png': plainIcon('unticked', 24, mutedInk),
    'success.png': resultIcon(100),
    'failure.png': resultIcon(100, mutedInk, 'close'),
    'waiting.png': resultIcon(100, gold, 'clock'),
    'landscape.png': landscape(),
    'askew.png': errorOccurred(),
    'noAddress.png': noAddress(),
    'noCoupon.png': noCoupon(),
    'noNotice.png': iconOnDisc('bell', 80, { background: cream, color: '#c9a88a', iconScale: 0.5 }),
    'authentic.png': iconOnTile('magnifiedTick', 44),
    'health.png': iconOnTile('heart', 44),
    'trade.png': iconOnTile('bag', 44),
    'share.png': iconOnTile('share', 44),
    'sold.png': parcelIcon(true),
    'bought.png': parcelIcon(false),
    'insurance.png': iconOnTile('deposit', 44),
    'return.png': iconOnTile('parcel', 44),
    'buyback.png': iconOnTile('replay', 44),
    'custody.png': iconOnTile('lock', 44),
  },

  '../ancientArt/static/static/images': {
    ...iconPair('homegd.png', 'home@selectedgd.png', 'ancient', 27, mallColors.ancient),
    ...iconPair('categorygd.png', 'category@selectedgd.png', 'category', 27, mallColors.ancient),
    ...iconPair('cartIcongd.png', 'cartIcon@selectedgd.png', 'cart', 27, mallColors.ancient),
    ...iconPair('mygd.png', 'my@selectedgd.png', 'user', 27, mallColors.ancient),
  },

  'culCreation/static/images': {
    ...mallTabIcons(mallColors.creative, {
      home: 'creative',
      cate: 'category',
      auction: 'auction',
      cart: 'cart',
      my: 'user',
    }),
    'sort.png': plainIcon('sort', 18, mutedInk),
    'more.png': plainIcon('filter', 18, mutedInk),
    'mark.png': plainIcon('starFull', 20, mallColors.creative),
    'no_brand.png': noBrands(),
  },

  'modernArt/static/images': {
    ...mallTabIcons(mallColors.modern, { home: 'modern', cate: 'category', cart: 'cart', my: 'user' }),
    'action.png': auctionStateLabel('预展中', auctionStateColors.upcoming, 'clock'),
    'loading.png': auctionStateLabel('拍卖中', auctionStateColors.running, 'auctionFull'),
    'end.png': auctionStateLabel('已结束', auctionStateColors.ended, 'done'),
  },

  'pageCopy/static/images': { 'up.png': iconOnImage('up', 30), 'down.png': iconOnImage('down', 30) },

  'liveRooms/static/images': {
    'more.png': plainIcon('more', 26, white),
    'cart.png': plainIcon('bag', 26, white),
    'gift.png': plainIcon('gift', 26, white),
    'service.png': iconOnDisc('service', 48, { background: white, opacity: 0.16 }),
    'close.png': plainIcon('close', 24, white),
  },
  'liveRooms/static/gift/giftImg': createNumberedImages('', giftCount, giftImage),
  'liveRooms/static/thumbsUpImage': createNumberedImages('', likeCount, likeImage),

  '../zefDANFT/static/static/images': {
    ...iconPair('zhanguan.png', 'zhanguanactive.png', 'museum', 27, mallColors.digital),
    ...iconPair('user.png', 'useractive.png', 'user', 27, mallColors.digital),
  },
  'zefDANFT/static/images': {
    ...createNumberedImages('prize_', 6, (i) => medal(i + 1, true)),
    ...createNumberedImages('unprize_', 6, (i) => medal(i + 1, false)),
    'biaoge.png': prizeTable(),
    'title_bgc.png': sectionTitleBackground(),
    'choosed.png': plainIcon('done', 20, gold),
    'successful.png': resultIcon(50),
  },

  'seriesNft/static': {
    'audio.png': iconOnDisc('note', 22, { opacity: 0.5 }),
    'video.png': iconOnDisc('play', 22, { opacity: 0.5 }),
    'text.png': iconOnDisc('text', 22, { opacity: 0.5 }),
  },

  'quillanCollection/static/images': {
    'back.png': plainIcon('left', 24, white),
    'bcicon.png': iconOnTile('museum', 60, sand, ['#2c3a3a', '#141b1c']),
    'success.png': resultIcon(60, gold),
    'signature.png': iconSteps(['picture', 'phone', 'lock', 'magnifiedTick'], sand, '#8d8474'),
  },

  'blockChain/static/images': {
    ...createNumberedImages('cyjl', 5, (i) =>
      iconOnTile(['message', 'report', 'lecture', 'thumb', 'calendar'][i], 60),
    ),
    'bmcg.png': signUpConfirmation(),
    'btn_icon.png': iconOnDisc('calendar', 24, { background: white, color: brown, iconScale: 0.72 }),
    'address.png': brownIcon('place', 20),
  },

  'pointsRedemption/static/images': {
    'jifen.png': plainIcon('coinFull', 18, gold),
    'left_point.png': pointsButtonBackground('gift', ['#fbeede', '#f1d6b8'], brown),
    'right_point.png': pointsButtonBackground('coin', ['#fbf1d9', '#efd9a4'], gold),
  },

  'navModule/static': { 'gzbg.png': mistyHills() },
  'navModule/static/images': {
    'sys.png': iconOnDisc('bell', 46, { background: brown, iconScale: 0.56 }),
    'com.png': iconOnDisc('people', 46, { background: jade, iconScale: 0.56 }),
    'log.png': iconOnDisc('truck', 46, { background: gold, iconScale: 0.56 }),
  },
  'navModule/static/images/huiyuan': {
    ...createNumberedImages('qklsy_bgc', 4, cornerRings),
    'qklsy_title.png': stepTitleBackground(),
    'jump_detail.png': iconOnDisc('right', 18, { background: cream, color: brown, iconScale: 0.8 }),
    'huiyuan3.png': iconOnTile('shop', 44, slate, ['#eef0f4', '#dde1e9']),
  },
}
