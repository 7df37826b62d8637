/*
 * Builds one table of finished drawings: folder, then file name, then picture. The drawing
 * functions run while the table is built, so importing the module draws everything once, and an
 * error in a single drawing makes the whole import fail. Nothing is written to disk here; the keys
 * only say where a picture belongs, and a folder that starts with `..` leads out of `src/static`,
 * as `../ancientArt/static/static/images` leads to `src/ancientArt/static/static/images`. Short
 * helpers make the families of files that differ in name, state or number, and their results are
 * spread into a folder beside the single entries.
 */
import {
  castShadow,
  countdownStrip,
  heading,
  landscape,
  mist,
  pointsTile,
  prizeTable,
  ripples,
  signedUp,
  stepStrip,
  titleGround,
} from './grounds.mjs'
import {
  avatar,
  bidAnswer,
  disc,
  hangingLabel,
  logo,
  medal,
  onPicture,
  passed,
  payMark,
  playMark,
  priceTag,
  sign,
  slotSign,
  smallSeal,
  soldStamp,
  stateLabel,
  stepRow,
  success,
  tile,
  tones,
  wordmark,
} from './marks.mjs'
import { gift, giftCount, like, likeCount } from './objects.mjs'
import {
  alipay,
  brown,
  cream,
  gold,
  ink,
  jade,
  malls,
  sand,
  seal,
  seals,
  slate,
  soft,
  wechat,
  white,
} from './palette.mjs'
import {
  askewFrame,
  darkScreen,
  emptyEasel,
  emptyFrame,
  emptySaleroom,
  noAddress,
  noCoupon,
  nothingFound,
  restingPaddle,
  opening,
} from './scenes.mjs'

/**
 * The usual brown icon: `line('wallet', 30)` is the same as `sign('wallet', 30, brown)`. An icon
 * in another colour calls `sign` itself.
 */
const line = (name, size = 24) => sign(name, size, brown)
/**
 * Makes the two states of a tab as entries to spread into a folder. Both get the same size and
 * colour from `look`; only the icon differs, as the active one takes the name with `Full` added.
 * So `pair('cartIcon.png', 'cartIconSe.png', 'cart', 27, malls.ancient)` draws `cart` and
 * `cartFull`, and a new tab needs an icon under both names. The file names are given whole, with
 * their ending, because the folders don't share one pattern for the active state.
 */
const pair = (file, active, name, ...look) => ({
  [file]: sign(name, ...look),
  [active]: sign(`${name}Full`, ...look),
})
/** `name1.png`, `name2.png` … */
const numbered = (name, count, draw) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [`${name}${i + 1}.png`, draw(i)]))

/**
 * Does for a whole tab bar what `pair` does for one tab, but with fixed file names and icons in
 * the slot size of `slotSign`. The keys of `names` are file names without their ending and the
 * values are icons: `{ cate: 'category' }` gives `cate.png` with `category` and `cate-active.png`
 * with `categoryFull`. Four tabs thus become eight entries, merged into one new object. The
 * folders spread it first, so an entry written below it with the same file name would replace the
 * tab's picture without any error.
 */
const mallTabs = (colour, names) =>
  Object.assign(
    {},
    ...Object.entries(names).map(([file, name]) => ({
      [`${file}.png`]: slotSign(name, colour),
      [`${file}-active.png`]: slotSign(`${name}Full`, colour),
    })),
  )

/** The drawn pictures of the app package, beside those of `painted.mts`: folder under `src/static`, file, drawing. */
export const pictures = {
  '': { 'logo.png': logo(80, false) },

  'static/images': {
    ...pair('indexIcon.png', 'indexIconSe.png', 'home', 27, malls.ancient),
    ...pair('liveIcon.png', 'liveIconSe.png', 'live', 27, malls.ancient),
    ...pair('cartIcon.png', 'cartIconSe.png', 'cart', 27, malls.ancient),
    ...pair('centerIcon.png', 'centerIconSe.png', 'user', 27, malls.ancient),

    'vlmrlogo.png': logo(80),
    'title.png': wordmark(),
    'titlegd.png': wordmark('古'),
    'avatar.png': avatar(80),

    'back.png': sign('left', 24, ink),
    'fhsz.png': sign('home', 24, ink),
    'fh.png': sign('home', 24, brown),
    'address_right.png': sign('right', 20, soft),
    'link-to.png': sign('right', 20, brown),
    'right_arow.png': sign('arrow', 20, gold),
    'xiangxia.png': sign('down', 20, brown),
    'arrow-top.png': sign('up', 20, soft),
    'arrow-down.png': sign('down', 20, soft),
    'slide_left.png': sign('swipe', 24, gold),
    'icon_close.png': sign('close', 24, soft),
    'n_search.png': sign('search', 24, soft),
    'tz.png': sign('bell', 24, ink),
    'massages.png': sign('info', 18, brown),
    'icon_error.png': sign('warning', 56, white),

    'shareicon_new.png': line('share'),
    'kefu.png': line('service'),
    'evaluations.png': line('appraisal'),
    'icon_like.png': sign('heart', 24, ink),
    'icon_like_checked.png': sign('heartFull', 24, seal),

    'dfk.png': line('wallet', 30),
    'dfh.png': line('parcel', 30),
    'dsh.png': line('truck', 30),
    'dpj.png': line('comment', 30),
    'quan.png': line('coupon'),
    'jin.png': line('deposit'),
    'qian.png': line('reward'),
    'bi.png': line('coin'),

    'suspend.png': playMark(50),
    'fullScreen.png': onPicture('expand', 32),
    'exitFullScreen.png': onPicture('shrink', 32),
    'dzb.png': disc('clock', 16, { ground: gold, fill: 0.86 }),
    'hislive.png': disc('replay', 16, { ground: jade, fill: 0.86 }),
    'adio.jpg': disc('headphones', 36, { ground: brown }),

    'ysc.png': soldStamp(),
    'is_buytogether.png': hangingLabel('合买', seal),
    'is_auction.png': hangingLabel('拍卖', brown),
    'badge_item.png': smallSeal('拍品', gold),
    'badge_scene.png': smallSeal('拍场', brown),
    'badge_leading.png': smallSeal('领先', seal),
    'badge_outbid.png': smallSeal('出局', soft),
    'badge_won.png': smallSeal('成交', seal),
    'mall_ancient.png': smallSeal('古代', seals.ancient),
    'mall_creative.png': smallSeal('文创', seals.creative),
    'mall_modern.png': smallSeal('现代', seals.modern),
    'bid_fail.png': bidAnswer('close', seal),
    'bids_icon.png': bidAnswer('tick', brown),
    'pay_wechat.png': payMark('message', wechat),
    'pay_alipay.png': payMark('wallet', alipay),

    'no_goods.png': emptyFrame(),
    'no_auction.png': emptySaleroom(),
    'searchNo.png': nothingFound(),
    'canp.png': restingPaddle(),
    'caricon.png': opening(),
    'tv.png': darkScreen(),

    'haowu_time.png': countdownStrip(),
    'gray-box.png': castShadow(),
    'diamond.png': heading(),
  },

  images: {
    'current_price.png': priceTag('当前价', brown),
    'starting_price.png': priceTag('起拍价', brown),
    'mark.png': sign('starFull', 24, brown),
    'mark-none.png': sign('star', 24, ink),
  },

  /** Signs that pages need and no fixed path names. */
  icons: {
    'bin.png': sign('bin', 24, soft),
    'clear.png': sign('cross', 24, soft),
    'clock.png': sign('clock', 24, soft),
    'eye.png': sign('eye', 24, soft),
    'place.png': line('place'),
    'phone.png': line('phone'),
    'camera.png': sign('camera', 24, soft),
    'filter.png': line('filter'),
    'crown.png': line('crown'),
    'hot.png': smallSeal('热销', seal),
    'home.png': disc('home', 43, { ground: white, colour: brown }),
    'contact.png': disc('service', 60, { ground: brown }),
    'member.png': tile('crown', 44),
    'chain.png': tile('chain', 44),
    'appraisal.png': tile('appraisal', 44),
    'transfer.png': tile('certificate', 44),
    'value.png': tile('scales', 44),
    'museum.png': tile('museum', 44),
    'news.png': tile('report', 44),
    'people.png': tile('people', 44),
    'lecture.png': tile('lecture', 44),
    'auction.png': tile('auction', 44),
    'picture.png': tile('picture', 44),
    'coupon.png': tile('coupon', 44),
    'gift.png': tile('gift', 44),
    'service.png': tile('service', 44),
    'calendar.png': tile('calendar', 44),
    'address.png': tile('place', 44),
    'feedback.png': tile('comment', 44),
    'points.png': tile('coin', 44),
    'purse.png': tile('wallet', 44),
    'shop.png': tile('shop', 44),
    'number.png': tile('phone', 64),
    'lock.png': tile('lock', 64),
    'authorization.png': line('magnifiedTick', 20),
    'complete.png': sign('done', 24, brown),
    'open.png': sign('unticked', 24, soft),
    'success.png': success(100),
    'failure.png': success(100, soft, 'close'),
    'waiting.png': success(100, gold, 'clock'),
    'landscape.png': landscape(),
    'askew.png': askewFrame(),
    'noAddress.png': noAddress(),
    'noCoupon.png': noCoupon(),
    'noNotice.png': disc('bell', 80, { ground: cream, colour: '#c9a88a', fill: 0.5 }),
    'authentic.png': tile('magnifiedTick', 44),
    'health.png': tile('heart', 44),
    'trade.png': tile('bag', 44),
    'share.png': tile('share', 44),
    'sold.png': passed(true),
    'bought.png': passed(false),
    'insurance.png': tile('deposit', 44),
    'return.png': tile('parcel', 44),
    'buyback.png': tile('replay', 44),
    'custody.png': tile('lock', 44),
  },

  '../ancientArt/static/static/images': {
    ...pair('homegd.png', 'home@selectedgd.png', 'ancient', 27, malls.ancient),
    ...pair('categorygd.png', 'category@selectedgd.png', 'category', 27, malls.ancient),
    ...pair('cartIcongd.png', 'cartIcon@selectedgd.png', 'cart', 27, malls.ancient),
    ...pair('mygd.png', 'my@selectedgd.png', 'user', 27, malls.ancient),
  },

  'culCreation/static/images': {
    ...mallTabs(malls.creative, {
      home: 'creative',
      cate: 'category',
      auction: 'auction',
      cart: 'cart',
      my: 'user',
    }),
    'sort.png': sign('sort', 18, soft),
    'more.png': sign('filter', 18, soft),
    'mark.png': sign('starFull', 20, malls.creative),
    'no_brand.png': emptyEasel(),
  },

  'modernArt/static/images': {
    ...mallTabs(malls.modern, { home: 'modern', cate: 'category', cart: 'cart', my: 'user' }),
    'action.png': stateLabel('预展中', tones.ahead, 'clock'),
    'loading.png': stateLabel('拍卖中', tones.running, 'auctionFull'),
    'end.png': stateLabel('已结束', tones.over, 'done'),
  },

  'pageCopy/static/images': { 'up.png': onPicture('up', 30), 'down.png': onPicture('down', 30) },

  'liveRooms/static/images': {
    'more.png': sign('more', 26, white),
    'cart.png': sign('bag', 26, white),
    'gift.png': sign('gift', 26, white),
    'service.png': disc('service', 48, { ground: white, opacity: 0.16 }),
    'close.png': sign('close', 24, white),
  },
  'liveRooms/static/gift/giftImg': numbered('', giftCount, gift),
  'liveRooms/static/thumbsUpImage': numbered('', likeCount, like),

  '../zefDANFT/static/static/images': {
    ...pair('zhanguan.png', 'zhanguanactive.png', 'museum', 27, malls.digital),
    ...pair('user.png', 'useractive.png', 'user', 27, malls.digital),
  },
  'zefDANFT/static/images': {
    ...numbered('prize_', 6, (i) => medal(i + 1, true)),
    ...numbered('unprize_', 6, (i) => medal(i + 1, false)),
    'biaoge.png': prizeTable(),
    'title_bgc.png': titleGround(),
    'choosed.png': sign('done', 20, gold),
    'successful.png': success(50),
  },

  'seriesNft/static': {
    'audio.png': disc('note', 22, { opacity: 0.5 }),
    'video.png': disc('play', 22, { opacity: 0.5 }),
    'text.png': disc('text', 22, { opacity: 0.5 }),
  },

  'quillanCollection/static/images': {
    'back.png': sign('left', 24, white),
    'bcicon.png': tile('museum', 60, sand, ['#2c3a3a', '#141b1c']),
    'success.png': success(60, gold),
    'signature.png': stepRow(['picture', 'phone', 'lock', 'magnifiedTick'], sand, '#8d8474'),
  },

  'blockChain/static/images': {
    ...numbered('cyjl', 5, (i) => tile(['message', 'report', 'lecture', 'thumb', 'calendar'][i], 60)),
    'bmcg.png': signedUp(),
    'btn_icon.png': disc('calendar', 24, { ground: white, colour: brown, fill: 0.72 }),
    'address.png': line('place', 20),
  },

  'pointsRedemption/static/images': {
    'jifen.png': sign('coinFull', 18, gold),
    'left_point.png': pointsTile('gift', ['#fbeede', '#f1d6b8'], brown),
    'right_point.png': pointsTile('coin', ['#fbf1d9', '#efd9a4'], gold),
  },

  'navModule/static': { 'gzbg.png': mist() },
  'navModule/static/images': {
    'sys.png': disc('bell', 46, { ground: brown, fill: 0.56 }),
    'com.png': disc('people', 46, { ground: jade, fill: 0.56 }),
    'log.png': disc('truck', 46, { ground: gold, fill: 0.56 }),
  },
  'navModule/static/images/huiyuan': {
    ...numbered('qklsy_bgc', 4, ripples),
    'qklsy_title.png': stepStrip(),
    'jump_detail.png': disc('right', 18, { ground: cream, colour: brown, fill: 0.8 }),
    'huiyuan3.png': tile('shop', 44, slate, ['#eef0f4', '#dde1e9']),
  },
}
