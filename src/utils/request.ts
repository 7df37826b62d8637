import { afterNextFrame } from '@/platform/frame'
import { apiTable, type Endpoint } from './apiTable'
import { normalizeReply } from './normalize'
import { syncServerTime } from './serverTime'
import { session } from './session'

export interface ApiReply<Data = unknown> {
  /** 0: success; 501: not signed in; the meaning of other values depends on the endpoint. */
  errno: number
  errmsg?: string
  data: Data
}

export const NOT_SIGNED_IN = 501

/**
 * Whether the server has accepted or rejected the request for good. Errors 500 to 599 only mean that the server was
 * busy or that the user isn't signed in.
 */
export const isDefinitiveReply = (reply?: ApiReply): reply is ApiReply =>
  reply !== undefined && !(reply.errno >= 500 && reply.errno < 600)

/** The server's error message, or a network error if there was no reply. */
export const getErrorMessage = (reply?: ApiReply) =>
  reply ? reply.errmsg || '系统内部错误' : '网络错误，请稍后重试'

/** The data of a successful reply; undefined if the request was rejected or got no reply. */
export const dataOrUndefined = <Data>(reply: Promise<ApiReply<Data>>): Promise<Data | undefined> =>
  reply.then(
    ({ errno, data }) => (errno === 0 ? data : undefined),
    () => undefined,
  )

/**
 * The data of a successful reply. If the server rejected the request, throws the `ApiError` that `AsyncContent`
 * displays.
 */
export async function dataOrThrow<Data>(reply: Promise<ApiReply<Data>>): Promise<Data> {
  const receivedReply = await reply
  if (receivedReply.errno === 0) return receivedReply.data
  throw toApiError(receivedReply)
}

/** Converts an error reply to an `ApiError`. Returns undefined if there was no reply. */
export const toApiError = (reply?: ApiReply) =>
  reply && { errno: reply.errno, reason: getErrorMessage(reply), isSignedOut: reply.errno === NOT_SIGNED_IN }

type Fields = Record<string, unknown>

const omitUndefined = (data: Fields) =>
  Object.fromEntries(Object.entries(data).filter(([, value]) => value !== undefined))

/** Rejects if there is no readable reply. */
function sendRequest<Data>(
  url: string,
  data: Fields,
  method: 'GET' | 'POST' | 'PUT',
  header: Record<string, string>,
): Promise<ApiReply<Data>> {
  const sentAt = Date.now()
  return new Promise((resolve, reject) => {
    uni.request({
      url: url.replace(/\s/g, ''),
      data: omitUndefined(data),
      method,
      // without this header, browsers delay a request while an identical one is pending, to reuse its reply
      header: { 'Content-Type': 'application/json', 'Cache-Control': 'no-cache', ...header },
      success({ header, statusCode, data: reply }) {
        syncServerTime(header, sentAt)
        // HTML pages (sent by proxies) and empty objects are not valid replies
        if (statusCode === 200 && typeof reply === 'object' && Object.keys(reply ?? {}).length)
          resolve(normalizeReply(url, reply as ApiReply<Data>, method === 'GET'))
        else reject('unreadable reply')
      },
      fail: reject,
    })
  })
}

let requestCount = 0
/** The value of `requestCount` for the latest request that was rejected because the user is not signed in. */
let latestUnauthorizedRequestNumber = 0

/**
 * Returns a function that checks whether a request sent after this call was rejected because the user isn't signed
 * in.
 */
export function watchSessionExpiry(): () => boolean {
  const countBefore = requestCount
  return () => latestUnauthorizedRequestNumber > countBefore
}

/**
 * Sends a request as the current user. Resolves with the reply, even if it is an error or arrives late. Rejects if
 * there is no reply, and never settles if the user signs out before the reply arrives.
 */
export function request<Data = unknown>(
  url: string | Endpoint<Data>,
  data: Fields = {},
  method: 'GET' | 'POST' | 'PUT' = 'GET',
  contentType = 'application/json',
): Promise<ApiReply<Data>> {
  const { token } = session
  const requestNumber = ++requestCount
  const reply = sendRequest<Data>(url, data, method, { 'Content-Type': contentType, 'X-Qvr-Token': token })
  const checkedReply = reply.then((reply) => {
    // a late reply to the previous user must neither be shown to the next one nor sign them out
    if (token !== session.token && (token || reply.errno === NOT_SIGNED_IN))
      throw 'reply to an earlier session'
    if (reply.errno === NOT_SIGNED_IN) {
      session.markExpired()
      latestUnauthorizedRequestNumber = Math.max(latestUnauthorizedRequestNumber, requestNumber)
    }
    return reply
  })
  return new Promise((resolve, reject) => {
    // after a sign-out the requesting pages are closed, so neither a result nor an error may appear
    const hasSignedOut = () => token !== '' && !session.token
    checkedReply.then(
      (reply) => hasSignedOut() || resolve(reply),
      (reason) => hasSignedOut() || reject(reason),
    )
  })
}

/**
 * Sends a request with the given token instead of the current user's, or without a token. Unlike with `request`, an
 * "expired session" reply does not sign the user out.
 */
export const requestWithToken = <Data = unknown>(
  url: string | Endpoint<Data>,
  data: Fields,
  token = '',
  method: 'GET' | 'POST' = 'POST',
): Promise<ApiReply<Data>> => sendRequest(url, data, method, token ? { 'X-Qvr-Token': token } : {})

/**
 * Sends an analytics event in the background. Errors are ignored. `type` is the category of the event, and `attr`
 * usually the name of the product, brand or article that it is about, or "-".
 */
export function trackEvent(
  type: string,
  eventDesc: string,
  event: 'PageView' | 'Click',
  eventId: string,
  attr: string,
): void {
  afterNextFrame(() =>
    uni.request({
      url: apiTable.tracking,
      method: 'POST',
      data: { type, eventDesc, event, eventId, attr },
      header: { 'Content-Type': 'application/json' },
      fail: () => undefined,
    }),
  )
}
