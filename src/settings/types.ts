import type { operator } from './operator'

/** What differs between deployments. Nothing in here may be a secret: the app package can be read by anyone. */
export interface Settings {
  /** Bare host name of the platform server; a first label "dev" marks the development server. */
  serverUrl: string
  /** False only where the server runs on the developer's own machine. */
  secure: boolean
  /** Hours from UTC to the clock by which the server writes times; without it, that is the phone's own. */
  serverZone?: number
  /** With it the socket takes a connection that belongs to no user. */
  guestToken: string
  /** Subscription message templates, by purpose. */
  templates: Record<
    | 'topicSceneId'
    | 'topicEndId'
    | 'collectAction'
    | 'outBid'
    | 'thePurchase'
    | 'depositReturn'
    | 'couponWillExpire'
    | 'authenticate'
    | 'orderEnd_12H'
    | 'orderEnd_30M',
    string
  >
  chat: { appId: number; group: string }
  /** Original id of the WeChat mini-program that shared cards open. */
  wechatProgram: string
  /** Base address of the object storage that holds fonts and videos. */
  media: string
  /** Outside pages that the web page container shows. */
  outside: {
    chainCertificate: string
    corvane: string
    tessolin: string
    voz: string
    default: string
    customerService: string
    /** The web form of WeChat's live player. */
    livePlayer: string
    /** The digital museum: its rooms can be walked through there. */
    museum: string
  }
  /** The platform's channel on the customer service's chat: 104 hexadecimal digits. */
  serviceSign: string
  operator: typeof operator
  /** Masters whose name holds this text are not listed; empty: all are. */
  unlistedMaster: string
}
