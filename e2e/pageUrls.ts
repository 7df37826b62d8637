/*
 * Turns the keys of the app's route table into a list of page paths, a label for a run of those
 * paths, and a URL for a single path. `getExampleUrl` looks the path up in `exampleQueries`, swaps
 * the placeholder words for the ids its caller passes in, and joins path and query. The path
 * string is the only link between `routes` and `exampleQueries`, so when a route is renamed its
 * key has to be renamed in both places, or the page opens without its query.
 */
import { routes } from '../src/app/routes'

/**
 * The paths keep the order in which `routes` lists them, since string keys that aren't integers
 * stay in insertion order. `describePages` relies on a stable order: it takes a zero-based index
 * and assumes that `paths` is an unbroken, non-empty run starting there. With `firstIndex` 20 and
 * 20 paths it prints 20 + 1 = 21 and 20 + 20 = 40.
 */
export const pagePaths = Object.keys(routes)

/** Names a part of `pagePaths` in a test title: "pages 21–40 (/lib/update/index … /pages/cart/cart)". */
export const describePages = (firstIndex: number, paths: string[]) =>
  `pages ${firstIndex + 1}–${firstIndex + paths.length} (${paths[0]} … ${paths.at(-1)})`

/** The queries with which pages show demo data, by path. ORDER, RETURN and REFUND are replaced by ids at run time. */
const exampleQueries: Record<string, string> = {
  '/pages/goods/goods': 'id=10003',
  '/zefDANFT/pages/buyPricing/buyPricing': 'cardType=a&goodsId=23859',
  '/pages/auction/auction': 'id=10182',
  '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails': 'id=10066',
  '/pages/buyTogether/buyTogether/buyTogether': 'id=10004&pointsPrice=818',
  '/pages/buyTogether/buyTogetherList/buyTogetherList': 'id=100104',
  '/pages/category/category': 'id=200101448&type=1&platform=0',
  '/pages/search/search': 'tradingType=0',
  '/pages/payResult/payResult': 'orderId=ORDER',
  '/pages/authenticate/authenticate': 'id=10018',
  '/pages/evaluations/evaluations': 'id=10018',
  '/pages/bockView/bockView': 'id=VLM000010005',
  '/blockChain/pages/blockChainQklsy/qklsyDetails/qklsyDetails': 'id=10018',
  '/blockChain/pages/blockChainQqzy/qqzyDetail/qqzyDetail': 'id=10018',
  '/blockChain/pages/blockChainGy/activityDetail/activityDetail': 'id=401',
  '/blockChain/pages/blockChainGy/disclosureInfoList/disclosureInfoList': 'type=1',
  '/blockChain/pages/blockChainGy/disclosureInfo/disclosureInfo': 'id=1&type=1',
  '/culCreation/pages/search/search': 'tradingType=3',
  '/culCreation/pages/goodsDetail/goodsDetail': 'id=10036',
  '/culCreation/pages/aucsDetail/aucsDetail': 'id=10045',
  '/culCreation/pages/currentType/currentType': 'pid=3106&childsid=3107',
  '/culCreation/pages/artistDetail/artistDetail': 'id=12',
  '/ancientArt/pages/twiceLevelShop/twiceLevelShop': 'id=2101&navName=瓷器',
  '/ancientArt/pages/twiceLevelShop1/twiceLevelShop': 'id=2101&navName=瓷器',
  '/modernArt/pages/hotGoods/hotGoods': 'id=200101702',
  '/modernArt/pages/newGoods/newGoods': 'id=200101704',
  '/modernArt/pages/pickUpTheLeak/pickUpTheLeak': 'id=200101703',
  '/modernArt/pages/goods/goods': 'id=10003',
  '/modernArt/pages/auction/auction': 'id=10107',
  '/modernArt/pages/topic/topic': 'id=200101701',
  '/ancientArt/pages/topic/topic': 'channelId=1',
  '/ancientArt/pages/articleDetail/articleDetail': 'id=704',
  '/pages/article/article': 'id=751',
  '/blockChain/pages/blockChainZhuBao/blockChainZhuBao': 'id=200101460',
  '/blockChain/pages/blockChainCyjl/cyjlSpecialDetail/cyjlSpecialDetail': 'id=501&switchs=2',
  '/blockChain/pages/blockChainCyjl/cyjlLectureDetail/cyjlLectureDetail': 'id=603',
  '/blockChain/pages/blockChainCyjl/cyjlActivitiesDetail/cyjlActivitiesDetail': 'id=1',
  '/pageCopy/pages/topicSence/topicSence': 'id=301',
  '/pageCopy/pages/topicTips/topicTips': 'id=301',
  '/culCreation/pages/culCreationAuction/culCreationAuction': 'id=302',
  '/navModule/pages/memberZone/memberCollectionsDetail/memberCollectionsDetail': 'id=1',
  '/navModule/pages/memberZone/memberActivityDetail/memberActivityDetail': 'picUrl=/art/scene-0.jpg',
  '/liveRooms/pages/liveRoom/liveRoom': 'roomid=801',
  '/quillanCollection/pages/index/index': 'customize=true',
  '/quillanCollection/pages/pavilionDetail/pavilionDetail': 'pavilionId=11',
  '/quillanCollection/pages/editTitle/editTitle': 'roomId=5',
  '/quillanCollection/pages/webVr/webVr': 'currentTab=2&roomId=5',
  '/quillanCollection/pages/specialShowList/specialShowList': 'id=1',
  '/quillanCollection/pages/specialShowDetail/specialShowDetail': 'id=2',
  '/quillanCollection/pages/CollectionArt/CollectionArt': 'name=佛像瓷板画',
  '/quillanCollection/pages/CollectionArtDetail/CollectionArtDetail': 'image=ink-103',
  '/quillanCollection/pages/ShowDetail/ShowDetail': 'goodsId=9002&userGoodsNum=10002',
  '/pageCopy/pages/shareActive/shareActive': 'actid=501',
  '/pointsRedemption/pages/pointsList/pointsList': 'id=200101450',
  '/pointsRedemption/pages/points/points': 'id=10038',
  '/pointsRedemption/pages/pointsCheckout/pointsCheckout': 'goodsid=10005&number=1&productId=1000501',
  '/zefDANFT/pages/NFT_detail/NFT_detail': 'goodsId=9003',
  '/zefDANFT/pages/NFTCouponSelect/NFTCouponSelect': 'goodsId=9005',
  '/zefDANFT/pages/digitOrder/digitOrder': 'goodsId=9005',
  '/blockChain/pages/blockChainJdpg/appraisalSubmit/appraisalSubmit': 'code=2101',
  '/blockChain/pages/blockChainJdpg/appraisalDetails/appraisalDetails': 'id=902',
  '/blockChain/pages/blockChainJdpg/paymentOfAppraisalFee/paymentOfAppraisalFee': 'id=903',
  '/zefDANFT/pages/PrizeVerification/PrizeVerification': 'id=61',
  '/zefDANFT/pages/regulation/regulation': 'goodsId=23859',
  '/zefDANFT/pages/depositDetail/depositDetail': 'id=9601',
  '/ucenter/pages/ucenter/addressAdd/addressAdd': 'id=11',
  '/ucenter/pages/ucenter/orderDetail/orderDetail': 'id=ORDER',
  '/pages/confirmOrder/confirmOrder': 'id=ORDER',
  '/ucenter/pages/ucenter/expressInfo/expressInfo': 'orderId=RETURN',
  '/ucenter/pages/ucenter/afterSaleDetail/afterSaleDetail': 'orderId=RETURN',
  '/ucenter/pages/ucenter/returnRefund/returnRefund': 'id=ORDER',
  '/ucenter/pages/ucenter/returnLogistics/returnLogistics': 'id=REFUND',
  '/seriesNft/pages/seriesOrderDetail/seriesOrderDetail': 'id=701',
  '/seriesNft/pages/seriesWork/seriesWork': 'id=70201&type=1',
  '/seriesNft/pages/seriesIsuer/seriesIsuer': 'id=1',
  '/seriesNft/pages/seriesDetail/seriesDetail': 'id=701',
  '/seriesNft/pages/salePage/salePage': 'id=10003',
  '/seriesNft/pages/transWorks/transWorks': 'id=10003',
  '/zefDANFT/pages/leakDetail/leakDetail': 'id=10012',
}

/** Returns the URL of a page with demo data. `afterSaleOrder` is an order that the user wants to return. */
export function getExampleUrl(
  path: string,
  orderId: number,
  afterSaleOrder?: { id: number; refundId?: number },
) {
  // RETURN and REFUND both come from the same after-sale order: RETURN is the id of the order
  // itself, REFUND the id of its refund. Paths that use them need `afterSaleOrder`, and REFUND
  // needs its `refundId` too, because `String` below turns a missing id into the text `undefined`
  // in the URL.
  const idByPlaceholder: Record<string, number | undefined> = {
    ORDER: orderId,
    RETURN: afterSaleOrder?.id,
    REFUND: afterSaleOrder?.refundId,
  }
  // Any run of five or more capitals counts as a placeholder, which is why ORDER, with exactly
  // five, still matches. Shorter runs stay as they are, such as the `VLM` in `VLM000010005` or the
  // single capital in `orderId`. With `orderId` 7, `orderId=ORDER` becomes `orderId=7`. A new
  // query value with five capitals in a row would be replaced as well, so a new placeholder needs
  // an entry in the map above.
  const query = exampleQueries[path]?.replace(/[A-Z]{5,}/g, (placeholder) =>
    String(idByPlaceholder[placeholder]),
  )
  // A path without an entry skips the replacement through `?.` and comes back unchanged, with no
  // trailing question mark. Queries are joined as written, without encoding, so a value that
  // contains `&` or `#` must already be escaped in the table.
  return query ? `${path}?${query}` : path
}
