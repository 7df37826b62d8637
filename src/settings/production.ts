import { operator } from './operator'
import type { Settings } from './types'

export const production: Settings = {
  serverUrl: 'api.velmora.example',
  secure: true,
  serverZone: 8,
  guestToken: import.meta.env.VITE_GUEST_TOKEN ?? '',
  templates: {
    topicSceneId: '',
    topicEndId: '',
    collectAction: '',
    outBid: '',
    thePurchase: '',
    depositReturn: '',
    couponWillExpire: '',
    authenticate: '',
    orderEnd_12H: '',
    orderEnd_30M: '',
  },
  chat: { appId: 0, group: '' },
  wechatProgram: '',
  media: 'https://media.velmora.example',
  outside: {
    chainCertificate: 'https://chain.velmora.example/api/artchain/getarturl',
    corvane: 'https://corvane.example/',
    tessolin: 'https://tessolin.example/',
    voz: 'https://voz.example/',
    default: 'https://www.velmora.example/',
    customerService: 'https://service.velmora.example/',
    livePlayer: 'https://player.velmora.example/live',
    museum: 'https://museum.velmora.example',
  },
  serviceSign: import.meta.env.VITE_SERVICE_SIGN ?? '',
  operator,
  unlistedMaster: '',
}
