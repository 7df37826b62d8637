import { afterFrame } from '@/platform/frame'
import { apiTable, type Endpoint } from './apiTable'
import { arrived } from './arrived'
import { learnTime } from './serverTime'
import { session } from './session'

export interface Envelope<Data = unknown> {
  /** 0: success; 501: not signed in; the rest means something to the calling page only. */
  errno: number
  errmsg?: string
  data: Data
}

export const NOT_SIGNED_IN = 501

/**
 * Whether a reply is a word about the matter. A server that is busy, or does not know who asks, has said nothing of it.
 */
export const isVerdict = (reply?: Envelope): reply is Envelope =>
  reply !== undefined && !(reply.errno >= 500 && reply.errno < 600)

/** Why a call did not do what it should: in the server's words, or that there was no answer. */
export const reasonOf = (reply?: Envelope) =>
  reply ? reply.errmsg || '系统内部错误' : '网络错误，请稍后重试'

/** The data of a good reply; nothing for a refusal or without a reply. */
export const dataOf = <Data>(call: Promise<Envelope<Data>>): Promise<Data | undefined> =>
  call.then(
    ({ errno, data }) => (errno === 0 ? data : undefined),
    () => undefined,
  )

/** The data of a good reply for a record or a list; rejects with a refusal as their frame tells it. */
export async function granted<Data>(call: Promise<Envelope<Data>>): Promise<Data> {
  const reply = await call
  if (reply.errno === 0) return reply.data
  throw refusalOf(reply)
}

/** Why something is not on screen; nothing when there was no answer. */
export const refusalOf = (reply?: Envelope) =>
  reply && { errno: reply.errno, reason: reasonOf(reply), isSignedOut: reply.errno === NOT_SIGNED_IN }

type Fields = Record<string, unknown>

const withoutUnset = (data: Fields) =>
  Object.fromEntries(Object.entries(data).filter(([, value]) => value !== undefined))

/** One call to the server. Rejects without a reply that can be read. */
function send<Data>(
  url: string,
  data: Fields,
  method: 'GET' | 'POST' | 'PUT',
  header: Record<string, string>,
): Promise<Envelope<Data>> {
  const asked = Date.now()
  return new Promise((resolve, reject) => {
    uni.request({
      url: url.replace(/\s/g, ''),
      data: withoutUnset(data),
      method,
      // a browser holds a question back while the same one, asked before, has no answer that it could keep
      header: { 'Content-Type': 'application/json', 'Cache-Control': 'no-cache', ...header },
      success({ header, statusCode, data: reply }) {
        learnTime(header, asked)
        // an HTML page in place of a reply is no reply, nor is a record without anything in it
        if (statusCode === 200 && typeof reply === 'object' && Object.keys(reply ?? {}).length)
          resolve(arrived(url, reply as Envelope<Data>, method === 'GET'))
        else reject('unreadable reply')
      },
      fail: reject,
    })
  })
}

let sent = 0
/** The newest call that was answered with the question who asks. */
let unknown = 0

/** Tells later whether a call sent since then was refused because nobody is signed in. */
export function signInWatch(): () => boolean {
  const before = sent
  return () => unknown > before
}

/**
 * Resolves with the reply whatever its `errno`, however late it is; rejects without a reply. Never settles after a
 * sign-out.
 */
export function request<Data = unknown>(
  url: string | Endpoint<Data>,
  data: Fields = {},
  method: 'GET' | 'POST' | 'PUT' = 'GET',
  contentType = 'application/json',
): Promise<Envelope<Data>> {
  const { token } = session
  const mine = ++sent
  const call = send<Data>(url, data, method, { 'Content-Type': contentType, 'X-Qvr-Token': token })
  const answer = call.then((reply) => {
    // a late answer for one user neither shows anything to the next nor signs them out
    if (token !== session.token && (token || reply.errno === NOT_SIGNED_IN)) throw 'an older session'
    if (reply.errno === NOT_SIGNED_IN) {
      session.refuse()
      unknown = Math.max(unknown, mine)
    }
    return reply
  })
  return new Promise((resolve, reject) => {
    // signed out since: the pages that asked are gone, and nobody is to hear of them
    const isOver = () => token !== '' && !session.token
    answer.then(
      (reply) => isOver() || resolve(reply),
      (reason) => isOver() || reject(reason),
    )
  })
}

/** A call that leaves the sign-in state alone, whatever the answer; no token goes along unless one is given. */
export const directCall = <Data = unknown>(
  url: string | Endpoint<Data>,
  data: Fields,
  token = '',
  method: 'GET' | 'POST' = 'POST',
): Promise<Envelope<Data>> => send(url, data, method, token ? { 'X-Qvr-Token': token } : {})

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
