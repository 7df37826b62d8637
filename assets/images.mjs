/*
 * Builds one table of folders, each mapping file names to the results of drawing functions. The
 * drawing calls run while the module loads, so importing it does the work and an error in one call
 * stops the import. Small helpers make groups of entries, which are spread into the folder
 * objects; a later entry with the same file name would replace an earlier one.
 * `createNumberedImages` numbers files from 1 but passes an index from 0: `prize_1.png` comes from
 * `drawMedal(1, true)` through `i + 1`, while `qklsy_bgc1.png` comes from `drawCornerRings(0)`.
 */
import {
  drawFrameShadow,
  drawCountdownBackground,
  drawHeadingDiamond,
  drawLandscape,
  drawMistyHills,
  drawPointsButtonBackground,
  drawPrizeTable,
  drawCornerRings,
  drawSignUpConfirmation,
  drawStepTitleBackground,
  drawSectionTitleBackground,
} from './backgrounds.mjs'
import {
  drawAvatar,
  drawBidResult,
  drawIconOnDisc,
  drawHangingLabel,
  drawLogo,
  drawMedal,
  drawIconOnImage,
  drawParcelIcon,
  drawPaymentIcon,
  drawPlayButton,
  drawPriceTag,
  drawPlainIcon,
  drawTabIcon,
  drawSmallBadge,
  drawSoldStamp,
  drawAuctionStateLabel,
  drawIconSteps,
  drawResultIcon,
  drawIconOnTile,
  auctionStateColors,
  drawWordmark,
} from './badges.mjs'
import { drawGiftImage, giftCount, drawLikeImage, likeCount } from './giftsAndLikes.mjs'
import {
  alipayBlue,
  brown,
  cream,
  gold,
  ink,
  jade,
  mallTabBarColors,
  sand,
  sealRed,
  darkMallColors,
  slate,
  mutedInk,
  wechatGreen,
  white,
} from './palette.mjs'
import {
  drawErrorOccurred,
  drawNoLiveStream,
  drawNoBrands,
  drawNoProducts,
  drawNoAuctions,
  drawNoAddress,
  drawNoCoupon,
  drawNothingFound,
  drawNoBids,
  drawNotOpenYet,
} from './emptyStates.mjs'

/**
 * Takes an icon name from `icons.mjs`, not a file name, and the two often differ: `dfk.png` shows
 * `wallet`. The size falls back to 24 when left out; the order icons such as `dsh.png` pass 30.
 * Icons in another colour call `drawPlainIcon` directly.
 */
const drawBrownIcon = (name, size = 24) => drawPlainIcon(name, size, brown)
/** Creates the two icons of a tab: an outline, and a filled icon for the selected tab. */
const createIconPair = (file, selectedFile, iconName, size, color) => ({
  [file]: drawPlainIcon(iconName, size, color),
  [selectedFile]: drawPlainIcon(`${iconName}Full`, size, color),
})
/** Creates images whose file names end with a number: `name1.png`, `name2.png` and so on. */
const createNumberedImages = (name, count, createImage) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`${name}${i + 1}.png`, createImage(i)]))

/**
 * Maps file names without an ending to icon names, so `home: 'creative'` gives `home.png` with the
 * icon `creative` and `home-active.png` with `creativeFull`. An icon listed here therefore needs
 * its `Full` partner in `icons.mjs`. The entries become small objects of two images that
 * `Object.assign` merges into a new one, and an empty map gives an empty object. Unlike
 * `createIconPair`, which is given both complete file names, this fixes the `-active` ending and
 * leaves the size to `drawTabIcon`.
 */
const createMallTabIcons = (color, iconNames) =>
  Object.assign(
    {},
    ...Object.entries(iconNames).map(([file, name]) => ({
      [`${file}.png`]: drawTabIcon(name, color),
      [`${file}-active.png`]: drawTabIcon(`${name}Full`, color),
    })),
  )

/**
 * All images that `draw.mjs` writes into the app, by folder under `src/static` and by file name. Images that look like
 * photos come from `renderedImages.mts`.
 */
export const images = {
  '': { 'logo.png': drawLogo(80, false) },

  'static/images': {
    ...createIconPair('indexIcon.png', 'indexIconSe.png', 'home', 27, mallTabBarColors.ancient),
    ...createIconPair('liveIcon.png', 'liveIconSe.png', 'live', 27, mallTabBarColors.ancient),
    ...createIconPair('cartIcon.png', 'cartIconSe.png', 'cart', 27, mallTabBarColors.ancient),
    ...createIconPair('centerIcon.png', 'centerIconSe.png', 'user', 27, mallTabBarColors.ancient),

    'vlmrlogo.png': drawLogo(80),
    'title.png': drawWordmark(),
    'titlegd.png': drawWordmark('古'),
    'avatar.png': drawAvatar(80),

    'back.png': drawPlainIcon('left', 24, ink),
    'fhsz.png': drawPlainIcon('home', 24, ink),
    'fh.png': drawPlainIcon('home', 24, brown),
    'address_right.png': drawPlainIcon('right', 20, mutedInk),
    'link-to.png': drawPlainIcon('right', 20, brown),
    'right_arow.png': drawPlainIcon('arrow', 20, gold),
    'xiangxia.png': drawPlainIcon('down', 20, brown),
    'arrow-top.png': drawPlainIcon('up', 20, mutedInk),
    'arrow-down.png': drawPlainIcon('down', 20, mutedInk),
    'slide_left.png': drawPlainIcon('swipe', 24, gold),
    'icon_close.png': drawPlainIcon('close', 24, mutedInk),
    'n_search.png': drawPlainIcon('search', 24, mutedInk),
    'tz.png': drawPlainIcon('bell', 24, ink),
    'massages.png': drawPlainIcon('info', 18, brown),
    'icon_error.png': drawPlainIcon('warning', 56, white),

    'shareicon_new.png': drawBrownIcon('share'),
    'kefu.png': drawBrownIcon('service'),
    'evaluations.png': drawBrownIcon('appraisal'),
    'icon_like.png': drawPlainIcon('heart', 24, ink),
    'icon_like_checked.png': drawPlainIcon('heartFull', 24, sealRed),

    'dfk.png': drawBrownIcon('wallet', 30),
    'dfh.png': drawBrownIcon('parcel', 30),
    'dsh.png': drawBrownIcon('truck', 30),
    'dpj.png': drawBrownIcon('comment', 30),
    'quan.png': drawBrownIcon('coupon'),
    'jin.png': drawBrownIcon('deposit'),
    'qian.png': drawBrownIcon('reward'),
    'bi.png': drawBrownIcon('coin'),

    'suspend.png': drawPlayButton(50),
    'fullScreen.png': drawIconOnImage('expand', 32),
    'exitFullScreen.png': drawIconOnImage('shrink', 32),
    'dzb.png': drawIconOnDisc('clock', 16, { background: gold, iconScale: 0.86 }),
    'hislive.png': drawIconOnDisc('replay', 16, { background: jade, iconScale: 0.86 }),
    'adio.jpg': drawIconOnDisc('headphones', 36, { background: brown }),

    'ysc.png': drawSoldStamp(),
    'is_buytogether.png': drawHangingLabel('合买', sealRed),
    'is_auction.png': drawHangingLabel('拍卖', brown),
    'badge_item.png': drawSmallBadge('拍品', gold),
    'badge_scene.png': drawSmallBadge('拍场', brown),
    'badge_leading.png': drawSmallBadge('领先', sealRed),
    'badge_outbid.png': drawSmallBadge('出局', mutedInk),
    'badge_won.png': drawSmallBadge('成交', sealRed),
    'mall_ancient.png': drawSmallBadge('古代', darkMallColors.ancient),
    'mall_creative.png': drawSmallBadge('文创', darkMallColors.creative),
    'mall_modern.png': drawSmallBadge('现代', darkMallColors.modern),
    'bid_fail.png': drawBidResult('close', sealRed),
    'bids_icon.png': drawBidResult('tick', brown),
    'pay_wechat.png': drawPaymentIcon('message', wechatGreen),
    'pay_alipay.png': drawPaymentIcon('wallet', alipayBlue),

    'no_goods.png': drawNoProducts(),
    'no_auction.png': drawNoAuctions(),
    'searchNo.png': drawNothingFound(),
    'canp.png': drawNoBids(),
    'caricon.png': drawNotOpenYet(),
    'tv.png': drawNoLiveStream(),

    'haowu_time.png': drawCountdownBackground(),
    'gray-box.png': drawFrameShadow(),
    'diamond.png': drawHeadingDiamond(),
  },

  images: {
    'current_price.png': drawPriceTag('当前价', brown),
    'starting_price.png': drawPriceTag('起拍价', brown),
    'mark.png': drawPlainIcon('starFull', 24, brown),
    'mark-none.png': drawPlainIcon('star', 24, ink),
  },

  /** Add new images here, with any file name. The file names in the other folders must not change. */
  icons: {
    'bin.png': drawPlainIcon('bin', 24, mutedInk),
    'clear.png': drawPlainIcon('cross', 24, mutedInk),
    'clock.png': drawPlainIcon('clock', 24, mutedInk),
    'eye.png': drawPlainIcon('eye', 24, mutedInk),
    'place.png': drawBrownIcon('place'),
    'phone.png': drawBrownIcon('phone'),
    'camera.png': drawPlainIcon('camera', 24, mutedInk),
    'filter.png': drawBrownIcon('filter'),
    'crown.png': drawBrownIcon('crown'),
    'hot.png': drawSmallBadge('热销', sealRed),
    'home.png': drawIconOnDisc('home', 43, { background: white, color: brown }),
    'contact.png': drawIconOnDisc('service', 60, { background: brown }),
    'member.png': drawIconOnTile('crown', 44),
    'chain.png': drawIconOnTile('chain', 44),
    'appraisal.png': drawIconOnTile('appraisal', 44),
    'transfer.png': drawIconOnTile('certificate', 44),
    'value.png': drawIconOnTile('scales', 44),
    'museum.png': drawIconOnTile('museum', 44),
    'news.png': drawIconOnTile('report', 44),
    'people.png': drawIconOnTile('people', 44),
    'lecture.png': drawIconOnTile('lecture', 44),
    'auction.png': drawIconOnTile('auction', 44),
    'picture.png': drawIconOnTile('picture', 44),
    'coupon.png': drawIconOnTile('coupon', 44),
    'gift.png': drawIconOnTile('gift', 44),
    'service.png': drawIconOnTile('service', 44),
    'calendar.png': drawIconOnTile('calendar', 44),
    'address.png': drawIconOnTile('place', 44),
    'feedback.png': drawIconOnTile('comment', 44),
    'points.png': drawIconOnTile('coin', 44),
    'purse.png': drawIconOnTile('wallet', 44),
    'shop.png': drawIconOnTile('shop', 44),
    'number.png': drawIconOnTile('phone', 64),
    'lock.png': drawIconOnTile('lock', 64),
    'authorization.png': drawBrownIcon('magnifiedTick', 20),
    'complete.png': drawPlainIcon('done', 24, brown),
    'open.png': drawPlainIcon('unticked', 24, mutedInk),
    'success.png': drawResultIcon(100),
    'failure.png': drawResultIcon(100, mutedInk, 'close'),
    'waiting.png': drawResultIcon(100, gold, 'clock'),
    'landscape.png': drawLandscape(),
    'askew.png': drawErrorOccurred(),
    'noAddress.png': drawNoAddress(),
    'noCoupon.png': drawNoCoupon(),
    'noNotice.png': drawIconOnDisc('bell', 80, { background: cream, color: '#c9a88a', iconScale: 0.5 }),
    'authentic.png': drawIconOnTile('magnifiedTick', 44),
    'health.png': drawIconOnTile('heart', 44),
    'trade.png': drawIconOnTile('bag', 44),
    'share.png': drawIconOnTile('share', 44),
    'sold.png': drawParcelIcon(true),
    'bought.png': drawParcelIcon(false),
    'insurance.png': drawIconOnTile('deposit', 44),
    'return.png': drawIconOnTile('parcel', 44),
    'buyback.png': drawIconOnTile('replay', 44),
    'custody.png': drawIconOnTile('lock', 44),
  },

  '../ancientArt/static/static/images': {
    ...createIconPair('homegd.png', 'home@selectedgd.png', 'ancient', 27, mallTabBarColors.ancient),
    ...createIconPair('categorygd.png', 'category@selectedgd.png', 'category', 27, mallTabBarColors.ancient),
    ...createIconPair('cartIcongd.png', 'cartIcon@selectedgd.png', 'cart', 27, mallTabBarColors.ancient),
    ...createIconPair('mygd.png', 'my@selectedgd.png', 'user', 27, mallTabBarColors.ancient),
  },

  'culCreation/static/images': {
    ...createMallTabIcons(mallTabBarColors.creative, {
      home: 'creative',
      cate: 'category',
      auction: 'auction',
      cart: 'cart',
      my: 'user',
    }),
    'sort.png': drawPlainIcon('sort', 18, mutedInk),
    'more.png': drawPlainIcon('filter', 18, mutedInk),
    'mark.png': drawPlainIcon('starFull', 20, mallTabBarColors.creative),
    'no_brand.png': drawNoBrands(),
  },

  'modernArt/static/images': {
    ...createMallTabIcons(mallTabBarColors.modern, {
      home: 'modern',
      cate: 'category',
      cart: 'cart',
      my: 'user',
    }),
    'action.png': drawAuctionStateLabel('预展中', auctionStateColors.upcoming, 'clock'),
    'loading.png': drawAuctionStateLabel('拍卖中', auctionStateColors.running, 'auctionFull'),
    'end.png': drawAuctionStateLabel('已结束', auctionStateColors.ended, 'done'),
  },

  'pageCopy/static/images': { 'up.png': drawIconOnImage('up', 30), 'down.png': drawIconOnImage('down', 30) },

  'liveRooms/static/images': {
    'more.png': drawPlainIcon('more', 26, white),
    'cart.png': drawPlainIcon('bag', 26, white),
    'gift.png': drawPlainIcon('gift', 26, white),
    'service.png': drawIconOnDisc('service', 48, { background: white, opacity: 0.16 }),
    'close.png': drawPlainIcon('close', 24, white),
  },
  'liveRooms/static/gift/giftImg': createNumberedImages('', giftCount, drawGiftImage),
  'liveRooms/static/thumbsUpImage': createNumberedImages('', likeCount, drawLikeImage),

  '../zefDANFT/static/static/images': {
    ...createIconPair('zhanguan.png', 'zhanguanactive.png', 'museum', 27, mallTabBarColors.digital),
    ...createIconPair('user.png', 'useractive.png', 'user', 27, mallTabBarColors.digital),
  },
  'zefDANFT/static/images': {
    ...createNumberedImages('prize_', 6, (i) => drawMedal(i + 1, true)),
    ...createNumberedImages('unprize_', 6, (i) => drawMedal(i + 1, false)),
    'biaoge.png': drawPrizeTable(),
    'title_bgc.png': drawSectionTitleBackground(),
    'choosed.png': drawPlainIcon('done', 20, gold),
    'successful.png': drawResultIcon(50),
  },

  'seriesNft/static': {
    'audio.png': drawIconOnDisc('note', 22, { opacity: 0.5 }),
    'video.png': drawIconOnDisc('play', 22, { opacity: 0.5 }),
    'text.png': drawIconOnDisc('text', 22, { opacity: 0.5 }),
  },

  'quillanCollection/static/images': {
    'back.png': drawPlainIcon('left', 24, white),
    'bcicon.png': drawIconOnTile('museum', 60, sand, ['#2c3a3a', '#141b1c']),
    'success.png': drawResultIcon(60, gold),
    'signature.png': drawIconSteps(['picture', 'phone', 'lock', 'magnifiedTick'], sand, '#8d8474'),
  },

  'blockChain/static/images': {
    ...createNumberedImages('cyjl', 5, (i) =>
      drawIconOnTile(['message', 'report', 'lecture', 'thumb', 'calendar'][i], 60),
    ),
    'bmcg.png': drawSignUpConfirmation(),
    'btn_icon.png': drawIconOnDisc('calendar', 24, { background: white, color: brown, iconScale: 0.72 }),
    'address.png': drawBrownIcon('place', 20),
  },

  'pointsRedemption/static/images': {
    'jifen.png': drawPlainIcon('coinFull', 18, gold),
    'left_point.png': drawPointsButtonBackground('gift', ['#fbeede', '#f1d6b8'], brown),
    'right_point.png': drawPointsButtonBackground('coin', ['#fbf1d9', '#efd9a4'], gold),
  },

  'navModule/static': { 'gzbg.png': drawMistyHills() },
  'navModule/static/images': {
    'sys.png': drawIconOnDisc('bell', 46, { background: brown, iconScale: 0.56 }),
    'com.png': drawIconOnDisc('people', 46, { background: jade, iconScale: 0.56 }),
    'log.png': drawIconOnDisc('truck', 46, { background: gold, iconScale: 0.56 }),
  },
  'navModule/static/images/huiyuan': {
    ...createNumberedImages('qklsy_bgc', 4, drawCornerRings),
    'qklsy_title.png': drawStepTitleBackground(),
    'jump_detail.png': drawIconOnDisc('right', 18, { background: cream, color: brown, iconScale: 0.8 }),
    'huiyuan3.png': drawIconOnTile('shop', 44, slate, ['#eef0f4', '#dde1e9']),
  },
}
