import { operator } from './operator'

/** Nothing in here may be a secret: the app package can be read by anyone. */
export const production = {
  /** Bare host name of the platform server; a first label "dev" marks the development server. */
  serverUrl: 'api.velmora.example',
  /** Bare host name of the browser app: links to it open as pages of the phone's app. */
  browserApp: 'app.velmora.example',
  /** False only where the server runs on the developer's own machine. */
  secure: true,
  /** Hours from UTC to the clock by which the server writes times; without it, that is the phone's own. */
  serverZone: 8 as number | undefined,
  /** With it the socket takes a connection that belongs to no user. */
  guestToken: import.meta.env?.VITE_GUEST_TOKEN ?? '',
  /** Subscription message templates, by purpose. */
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
  /** Original id of the WeChat mini-program that shared cards open. */
  wechatProgram: '',
  /** Base address of the object storage that holds fonts and videos. */
  media: 'https://media.velmora.example',
  /** Outside pages that the web page container shows. */
  outside: {
    chainCertificate: 'https://chain.velmora.example/api/artchain/getarturl',
    corvane: 'https://corvane.example/',
    tessolin: 'https://tessolin.example/',
    voz: 'https://voz.example/',
    default: 'https://www.velmora.example/',
    customerService: 'https://service.velmora.example/',
    /** The web form of WeChat's live player. */
    livePlayer: 'https://player.velmora.example/live',
    /** The digital museum: its rooms can be walked through there. */
    museum: 'https://museum.velmora.example',
  },
  /** The platform's channel on the customer service's chat: 104 hexadecimal digits. */
  serviceSign: import.meta.env?.VITE_SERVICE_SIGN ?? '',
  operator,
  /** Masters whose name holds this text are not listed; empty: all are. */
  unlistedMaster: '',
}

/** What differs between deployments. */
export type Settings = typeof production
