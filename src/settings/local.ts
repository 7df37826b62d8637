import { getLocalHost } from '@/platform/host'
import { production, type Settings } from './production'

const host = getLocalHost()
const baseUrl = `http://${host}`

export const local: Settings = {
  ...production,
  serverHost: host,
  browserAppHost: host,
  isSecure: false,
  guestToken: 'guest0guest0guest0guest0guest0gu',
  messageTemplates: {
    topicSceneId: 'local-topic-start',
    topicEndId: 'local-topic-end',
    collectAction: 'local-collect',
    outBid: 'local-outbid',
    thePurchase: 'local-purchase',
    depositReturn: 'local-deposit-return',
    couponWillExpire: 'local-coupon-expiry',
    authenticate: 'local-appraisal',
    orderEnd_12H: 'local-order-12h',
    orderEnd_30M: 'local-order-30m',
  },
  chat: { appId: 0, group: 'live-local' },
  miniProgramId: 'gh_local',
  mediaUrl: `${baseUrl}/media`,
  externalPages: {
    chainCertificate: `${baseUrl}/outside/certificate`,
    corvane: `${baseUrl}/outside/corvane`,
    tessolin: `${baseUrl}/outside/tessolin`,
    voz: `${baseUrl}/outside/voz`,
    default: `${baseUrl}/outside/about`,
    customerService: `${baseUrl}/outside/service`,
    livePlayer: `${baseUrl}/outside/livePlayer`,
    museum: `${baseUrl}/outside/museum`,
  },
  customerServiceChannel:
    '6f01a907513e6652020598d38516b788063624b31e9f3afe9c7c0ef4ea5ab4fd4843dd3579292de5aef626d588e678c045cb3ab4',
}
