import { localized, textsFor } from '@/app/language'
import { mallTexts } from '@/lang/mallTexts'
import { getThemedMallTexts } from '../product/detail/texts'

/** Texts that only bidding uses. Texts shared with other pages are in `src/lang`. */
const biddingTexts = {
  zh: {
    offline: '连接已断开，价格可能不是最新，正在重新连接…',
    lotNotFound: '没有找到这件拍品',
    won: '恭喜中拍',
    lost: '未中拍',
    confirmingResult: '结果确认中',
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
    showFewerBids: '收起更多',
    myBids: '我的出价',
    noBids: '暂无出价记录',
    myBidCount: (count: number) => `我已出价${count}次,查看最新出价记录`,
    bidCount: (count: number) => `出价${count}次`,
  },
  en: {
    offline: 'No connection. The price may be out of date. Reconnecting…',
    lotNotFound: 'This lot was not found',
    won: 'You won',
    lost: 'Not won',
    confirmingResult: 'Confirming result',
    leading: 'Leading',
    outbid: 'Outbid',
    bidPlaced: 'Bid placed',
    alreadyHighest: 'You already have the highest bid',
    lotLimitReached: 'You can bid on up to 5 lots',
    placingBid: 'Placing your bid…',
    bidNotSent: 'Network error. Your bid was not placed. Please try again',
    bidUnconfirmed: 'The connection is slow and your bid is not confirmed yet. The result will appear here',
    confirmingDeposit: 'Confirming your deposit…',
    depositUnconfirmed: 'Your deposit has been paid and is being confirmed. Please bid again in a moment',
    payOnAuctionPage: 'Please pay the deposit for this lot on its auction page',
    showFewerBids: 'Show less',
    myBids: 'My bids',
    noBids: 'No bids yet',
    myBidCount: (count: number) => `My bids: ${count}. View latest`,
    bidCount: (count: number) => (count === 1 ? '1 bid' : `${count} bids`),
  },
}

const mergeTexts = (sharedTexts: (typeof mallTexts)['zh'], ownTexts: typeof biddingTexts.zh) => ({
  ...sharedTexts,
  // a copy of `sure` under another key, because `getThemedMallTexts` overwrites `sure`
  confirmBid: sharedTexts.sure,
  ...getThemedMallTexts(sharedTexts),
  ...ownTexts,
})

export type AuctionTexts = ReturnType<typeof mergeTexts>

export const getAuctionTexts = () =>
  mergeTexts(textsFor(mallTexts), localized(biddingTexts.zh, biddingTexts.en))

export const getChineseAuctionTexts = () => mergeTexts(mallTexts.zh, biddingTexts.zh)
