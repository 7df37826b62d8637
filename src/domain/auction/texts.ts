import { inLanguage, texts } from '@/app/language'
import { ancienInfo } from '@/lang/ancienInfo'
import { themedTexts } from '../goods/detail/texts'

/** Texts of the lot pages that no language pack has. */
const own = {
  zh: {
    offline: '连接已断开，价格可能不是最新，正在重新连接…',
    gone: '没有找到这件拍品',
    won: '恭喜中拍',
    lost: '未中拍',
    leading: '您已领先',
    outbid: '您已出局',
    placed: '出价成功',
    alreadyHighest: '你已是出价最高',
    tooMany: '最多只能对5个藏品出价',
    sending: '正在提交出价…',
    notSent: '网络异常，出价未送达，请重试',
    unconfirmed: '网络缓慢，尚未确认您的出价，结果稍后显示',
    confirming: '保证金支付确认中…',
    unheard: '保证金已支付，平台正在确认，请稍后再出价',
    sceneless: '这件拍品的保证金请在所属拍场页面缴纳',
    showLess: '收起更多',
    myBids: '我的出价',
    noBids: '暂无出价记录',
    ownCount: (count: number) => `我已出价${count}次,查看最新出价记录`,
    bidCount: (count: number) => `出价${count}次`,
  },
  en: {
    offline: 'Connection lost: the price may be out of date. Reconnecting…',
    gone: 'This lot could not be found',
    won: 'You won',
    lost: 'Not won',
    leading: 'You lead',
    outbid: 'Outbid',
    placed: 'Bid placed',
    alreadyHighest: 'Yours is the highest bid',
    tooMany: 'You can bid on 5 lots at most',
    sending: 'Placing your bid…',
    notSent: 'The bid did not arrive. Please try again',
    unconfirmed: 'The network is slow: your bid is not confirmed yet. The result will show here',
    confirming: 'Confirming your deposit…',
    unheard: 'Your deposit is paid and being confirmed. Please bid again in a moment',
    sceneless: 'Please pay the deposit for this lot on the page of its auction',
    showLess: 'Show less',
    myBids: 'My bids',
    noBids: 'No bids yet',
    ownCount: (count: number) => `My bids: ${count}. See the latest`,
    bidCount: (count: number) => (count === 1 ? '1 bid' : `${count} bids`),
  },
}

const joined = (lang: (typeof ancienInfo)['zh'], more: typeof own.zh) => ({
  ...lang,
  // "sure" is another word there
  bidSure: lang.sure,
  ...themedTexts(lang),
  ...more,
})

export type AuctionTexts = ReturnType<typeof joined>

export const auctionTexts = () => joined(texts(ancienInfo), inLanguage(own.zh, own.en))

export const chineseTexts = () => joined(ancienInfo.zh, own.zh)
