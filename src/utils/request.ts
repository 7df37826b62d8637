import { afterFrame } from '@/platform/frame'
import { apiTable, type Endpoint } from './apiTable'
import { normalizeReply } from './normalize'
import { syncServerTime } from './serverTime'
import { session } from './session'

export interface ApiReply<Data = unknown> {
  /** 0: success; 501: not signed in; the rest means something to the calling page only. */
  errno: number
  errmsg?: string
  data: Data
}

export const NOT_SIGNED_IN = 501

/**
 * Whether a reply is a word about the matter. A server that is busy, or does not know who asks, has said nothing of it.
 */
export const isDefinitiveReply = (reply?: ApiReply): reply is ApiReply =>
  reply !== undefined && !(reply.errno >= 500 && reply.errno < 600)

/** Why a call did not do what it should: in the server's words, or that there was no answer. */
export const errorMessageOf = (reply?: ApiReply) =>
  reply ? reply.errmsg || '系统内部错误' : '网络错误，请稍后重试'

/** The data of a good reply; nothing for a refusal or without a reply. */
export const dataOrUndefined = <Data>(call: Promise<ApiReply<Data>>): Promise<Data | undefined> =>
  call.then(
    ({ errno, data }) => (errno === 0 ? data : undefined),
    () => undefined,
  )

/** The data of a good reply for a record or a list; rejects with a refusal as their frame tells it. */
export async function dataOrThrow<Data>(call: Promise<ApiReply<Data>>): Promise<Data> {
  const reply = await call
  if (reply.errno === 0) return reply.data
  throw toApiError(reply)
}

/** Why something is not on screen; nothing when there was no answer. */
export const toApiError = (reply?: ApiReply) =>
  reply && { errno: reply.errno, reason: errorMessageOf(reply), isSignedOut: reply.errno === NOT_SIGNED_IN }

type Fields = Record<string, unknown>

const withoutUnset = (data: Fields) =>
  Object.fromEntries(Object.entries(data).filter(([, value]) => value !== undefined))

/** One call to the server. Rejects without a reply that can be read. */
function send<Data>(
  url: string,
  data: Fields,
  method: 'GET' | 'POST' | 'PUT',
  header: Record<string, string>,
): Promise<ApiReply<Data>> {
  const asked = Date.now()
  return new Promise((resolve, reject) => {
    uni.request({
      url: url.replace(/\s/g, ''),
      data: withoutUnset(data),
      method,
      // a browser holds a question back while the same one, asked before, has no answer that it could keep
      header: { 'Content-Type': 'application/json', 'Cache-Control': 'no-cache', ...header },
      success({ header, statusCode, data: reply }) {
        syncServerTime(header, asked)
        // an HTML page in place of a reply is no reply, nor is a record without anything in it
        if (statusCode === 200 && typeof reply === 'object' && Object.keys(reply ?? {}).length)
          resolve(normalizeReply(url, reply as ApiReply<Data>, method === 'GET'))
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
export function watchSessionExpiry(): () => boolean {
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
): Promise<ApiReply<Data>> {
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
export const requestWithToken = <Data = unknown>(
  url: string | Endpoint<Data>,
  data: Fields,
  token = '',
  method: 'GET' | 'POST' = 'POST',
): Promise<ApiReply<Data>> => send(url, data, method, token ? { 'X-Qvr-Token': token } : {})

/** Sends an analytics event; nobody waits for it and its failure is nobody's business. */
export function trackEvent(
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
