import { operator } from './operator'

/** Must not contain secrets, because anyone can read the app's code. */
export const production = {
  /** If the name starts with "dev.", the app uses the IDs of the development server, see `channels.ts`. */
  serverHost: 'api.velmora.example',
  /** In the phone app, links to this host open the corresponding page of the phone app. */
  browserAppHost: 'app.velmora.example',
  /** Whether the server uses HTTPS. False only for the local sandbox. */
  isSecure: true,
  /** Time zone of the times that the server sends, in hours. If undefined, the phone's time zone is used. */
  serverUtcOffset: 8 as number | undefined,
  /** Token for WebSocket connections of guests. */
  guestToken: import.meta.env?.VITE_GUEST_TOKEN ?? '',
  /** IDs of the templates for WeChat reminders, by purpose. */
  messageTemplates: {
    /** Reminder that an auction starts. */
    topicSceneId: '',
    /** Reminder that an auction ends. */
    topicEndId: '',
    /** Reminder that bidding starts on a lot that the user has bookmarked. */
    collectAction: '',
    outBid: '',
    /** Message that the user has won a lot. */
    thePurchase: '',
    depositReturn: '',
    couponWillExpire: '',
    authenticate: '',
    /** Reminder that an unpaid order expires in 12 hours. */
    orderEnd_12H: '',
    /** Reminder that an unpaid order expires in 30 minutes. */
    orderEnd_30M: '',
  },
  chat: { appId: 0, group: '' },
  /** ID of the WeChat mini-program that opens from shared links. */
  miniProgramId: '',
  /** Base URL of the object storage for fonts and videos. */
  mediaUrl: 'https://media.velmora.example',
  externalPages: {
    chainCertificate: 'https://chain.velmora.example/api/artchain/getarturl',
    // websites of three partner companies
    corvane: 'https://corvane.example/',
    tessolin: 'https://tessolin.example/',
    voz: 'https://voz.example/',
    default: 'https://www.velmora.example/',
    customerService: 'https://service.velmora.example/',
    /** A website that replaces WeChat's live player. */
    livePlayer: 'https://player.velmora.example/live',
    /** Virtual tours through the rooms of the digital museum. */
    museum: 'https://museum.velmora.example',
  },
  /** ID of the app's channel in the customer service chat: 104 hexadecimal digits. */
  customerServiceChannel: import.meta.env?.VITE_SERVICE_SIGN ?? '',
  operator,
  /** Artists whose names contain this text are not listed. If empty, all are listed. */
  hiddenArtistName: '',
}

export type Settings = typeof production
