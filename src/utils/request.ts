import { afterFrame } from '@/platform/frame'
import { apiTable } from './apiTable'
import { learnTime } from './serverTime'
import { session } from './session'

export interface Envelope<Data = unknown> {
  /** 0: success; 501: not signed in; the rest means something to the calling page only. */
  errno: number
  errmsg?: string
  data: Data
}

export const NOT_SIGNED_IN = 501

/** Why a call did not do what it should: in the server's words, or that there was no answer. */
export const reasonOf = (reply?: Envelope) =>
  reply ? reply.errmsg || '系统内部错误' : '网络错误，请稍后重试'

/** The data of a good reply; nothing for a refusal or without a reply. */
export const dataOf = <Data>(call: Promise<Envelope<Data>>): Promise<Data | undefined> =>
  call.then(
    ({ errno, data }) => (errno === 0 ? data : undefined),
    () => undefined,
  )

type Fields = Record<string, unknown>

const withoutUnset = (data: Fields) =>
  Object.fromEntries(Object.entries(data).filter(([, value]) => value !== undefined))

/**
 * One call to the server. Resolves with the reply whatever its `errno`;
 * rejects without a reply or with an HTTP status other than 200. Never settles after a sign-out.
 */
export function request<Data = unknown>(
  url: string,
  data: Fields = {},
  method: 'GET' | 'POST' | 'PUT' = 'GET',
  contentType = 'application/json',
): Promise<Envelope<Data>> {
  const asked = Date.now()
  const token = session.token
  // signed out since: the pages that asked are gone, and nobody is to hear of them
  const isOver = () => token !== '' && !session.token
  return new Promise((resolve, reject) => {
    uni.request({
      url: url.replace(/\s/g, ''),
      data: withoutUnset(data),
      method,
      header: { 'Content-Type': contentType, 'X-Qvr-Token': token },
      success(reply) {
        learnTime(reply.header, asked)
        if (isOver()) return
        if (reply.statusCode !== 200) return reject(reply.errMsg)
        const envelope = reply.data as Envelope<Data>
        // an HTML page in place of a reply is no reply
        if (typeof envelope !== 'object' || envelope === null) return reject('unreadable reply')
        // a late answer for one user neither shows anything to the next nor signs them out
        if (token !== session.token && (token || envelope.errno === NOT_SIGNED_IN))
          return reject('an older session')
        if (envelope.errno === NOT_SIGNED_IN) session.refuse()
        resolve(envelope)
      },
      fail: (reason) => isOver() || reject(reason),
    })
  })
}

/** A call that leaves the sign-in state alone, whatever the answer; no token goes along unless one is given. */
export function directCall<Data = unknown>(
  url: string,
  data: Fields,
  token = '',
  method: 'GET' | 'POST' = 'POST',
): Promise<Envelope<Data>> {
  return new Promise((resolve, reject) => {
    uni.request({
      url,
      data: withoutUnset(data),
      method,
      header: { 'Content-Type': 'application/json', ...(token && { 'X-Qvr-Token': token }) },
      success: ({ statusCode, data: reply }) =>
        statusCode === 200 && typeof reply === 'object' && reply !== null
          ? resolve(reply as Envelope<Data>)
          : reject('unreadable reply'),
      fail: reject,
    })
  })
}

/** Sends an analytics event; nobody waits for it and its failure is nobody's business. */
export function trackingEvent(
  type: string,
  eventDesc: string,
  event: 'PageView' | 'Click',
  eventId: string,
  attr: string,
): void {
  afterFrame(() =>
    uni.request({
      url: apiTable.tracking,
      method: 'POST',
      data: { type, eventDesc, event, eventId, attr },
      header: { 'Content-Type': 'application/json' },
      fail: () => undefined,
    }),
  )
}
