import { localized, textsFor } from '@/app/language'
import { ancienInfo } from '@/lang/ancienInfo'
import { themedTexts } from '../product/detail/texts'

/** Texts used only by bidding, so they are not in a language pack. */
const biddingTexts = {
  zh: {
    offline: '连接已断开，价格可能不是最新，正在重新连接…',
    lotNotFound: '没有找到这件拍品',
    won: '恭喜中拍',
    lost: '未中拍',
    leading: '您已领先',
    outbid: '您已出局',
    bidPlaced: '出价成功',
    alreadyHighest: '你已是出价最高',
    lotLimitReached: '最多只能对5个藏品出价',
    placingBid: '正在提交出价…',
    bidNotSent: '网络异常，出价未送达，请重试',
    bidUnconfirmed: '网络缓慢，尚未确认您的出价，结果稍后显示',
    confirmingDeposit: '保证金支付确认中…',
    depositUnconfirmed: '保证金已支付，平台正在确认，请稍后再出价',
    payOnAuctionPage: '这件拍品的保证金请在所属拍场页面缴纳',
    showLess: '收起更多',
    myBids: '我的出价',
    noBids: '暂无出价记录',
    myBidCount: (count: number) => `我已出价${count}次,查看最新出价记录`,
    bidCount: (count: number) => `出价${count}次`,
  },
  en: {
    offline: 'Connection lost: the price may be out of date. Reconnecting…',
    lotNotFound: 'This lot could not be found',
    won: 'You won',
    lost: 'Not won',
    leading: 'You lead',
    outbid: 'Outbid',
    bidPlaced: 'Bid placed',
    alreadyHighest: 'Yours is the highest bid',
    lotLimitReached: 'You can bid on 5 lots at most',
    placingBid: 'Placing your bid…',
    bidNotSent: 'The bid did not arrive. Please try again',
    bidUnconfirmed: 'The network is slow: your bid is not confirmed yet. The result will show here',
    confirmingDeposit: 'Confirming your deposit…',
    depositUnconfirmed: 'Your deposit is paid and being confirmed. Please bid again in a moment',
    payOnAuctionPage: 'Please pay the deposit for this lot on the page of its auction',
    showLess: 'Show less',
    myBids: 'My bids',
    noBids: 'No bids yet',
    myBidCount: (count: number) => `My bids: ${count}. See the latest`,
    bidCount: (count: number) => (count === 1 ? '1 bid' : `${count} bids`),
  },
}

const mergeTexts = (texts: (typeof ancienInfo)['zh'], bidding: typeof biddingTexts.zh) => ({
  ...texts,
  // `themedTexts` replaces `sure` with another text
  confirmBid: texts.sure,
  ...themedTexts(texts),
  ...bidding,
})

export type AuctionTexts = ReturnType<typeof mergeTexts>

export const auctionTexts = () =>
  mergeTexts(textsFor(ancienInfo), localized(biddingTexts.zh, biddingTexts.en))

export const chineseTexts = () => mergeTexts(ancienInfo.zh, biddingTexts.zh)
