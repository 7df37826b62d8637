import { afterNextFrame } from '@/platform/frame'
import { apiTable, type Endpoint } from './apiTable'
import { normalizeReply } from './normalize'
import { wait } from './poll'
import { syncServerTime } from './serverTime'
import { session } from './session'
import { monotonicNow } from './time'
import { RESPONSE_TIMEOUT_MS } from './timeouts'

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
export const isDefinitiveReply = <Reply extends { errno: number }>(reply?: Reply): reply is Reply =>
  reply !== undefined && !(reply.errno >= 500 && reply.errno < 600)

/** The server's error message, or a network error if there was no reply. */
export const getErrorMessage = (reply?: ApiReply) =>
  reply ? reply.errmsg || '系统内部错误' : '网络错误，请稍后重试'

/**
 * The data of a successful reply; undefined if it is unknown or there is none. Callers must not show an empty state or a
 * zero in that case.
 */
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

const UNREADABLE_REPLY = 'unreadable reply'
const EARLIER_SESSION = 'reply to an earlier session'

/**
 * Converts the reason with which `request` rejects back to the server's reply. Returns undefined if there was none. With
 * `request(…).catch(toErrorReply)`, the user reads the server's own message even if the server stays busy.
 */
export function toErrorReply(reason: unknown): ApiReply<never> | undefined {
  const { errno, reason: errmsg } = (reason ?? {}) as Partial<NonNullable<ReturnType<typeof toApiError>>>
  return errno ? { errno, errmsg, data: undefined as never } : undefined
}

/**
 * Whether the server was reachable, although `request` has rejected with this reason. The endpoint has then failed
 * several times in a row, so callers that can do without its data must not wait for it any longer.
 */
export const hasServerReplied = (reason: unknown) =>
  reason === UNREADABLE_REPLY || toErrorReply(reason) !== undefined

/**
 * Resolves a rejected request with `undefined`, for callers that can do without the data. Rejects again if the next
 * request would fail as well, because there is no connection or the user has to sign in.
 */
export function ignoreServerError(reason: unknown): undefined {
  if (!hasServerReplied(reason) || toErrorReply(reason)?.errno === NOT_SIGNED_IN) throw reason
}

type Fields = Record<string, unknown>

const omitUndefined = (data: Fields) =>
  Object.fromEntries(Object.entries(data).filter(([, value]) => value !== undefined))

/**
 * Options for every request. Without them, phones would wait ten minutes for a reply, and Android would accept any
 * certificate.
 */
export const networkOptions = { timeout: 60_000, sslVerify: true }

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
      ...networkOptions,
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
        else reject(UNREADABLE_REPLY)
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
 * Calls `send` with the session token. If another user has signed in before the reply arrives, rejects instead of
 * returning the reply. Never settles if the user has signed out.
 */
function sendInSession<Data>(send: (token: string) => Promise<ApiReply<Data>>): Promise<ApiReply<Data>> {
  const { token } = session
  const requestNumber = ++requestCount
  const checkedReply = send(token).then((reply) => {
    // a late reply to the previous user must neither be shown to the next one nor sign them out
    if (token !== session.token && (token || reply.errno === NOT_SIGNED_IN)) throw EARLIER_SESSION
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
      // some callers continue after a server error, and would then send the previous user's form in the next user's name
      (reason) => hasSignedOut() || reject(token && token !== session.token ? EARLIER_SESSION : reason),
    )
  })
}

/**
 * Sends a request as the current user, and never repeats it. Resolves with any reply, however late it arrives, and
 * rejects if there is none. Meant for requests that change data, and for the few endpoints whose error codes from 500 to
 * 599 have another meaning than "busy".
 */
export const requestWithoutRetry = <Data = unknown>(
  url: string | Endpoint<Data>,
  data: Fields = {},
  method: 'GET' | 'POST' | 'PUT' = 'GET',
): Promise<ApiReply<Data>> =>
  sendInSession((token) => sendRequest(url, data, method, { 'X-Qvr-Token': token }))

/** Waiting times before the first and second retry of a request for data. */
const RETRY_DELAYS_MS = [500, 1500]

/**
 * Repeats a request for data until the server has accepted or rejected it. Rejects if the last try is unsuccessful, too.
 * Nothing is sent after `RESPONSE_TIMEOUT_MS`, because callers may have stopped waiting by then.
 */
async function repeatUntilAnswered<Data>(send: () => Promise<ApiReply<Data>>): Promise<ApiReply<Data>> {
  const deadline = monotonicNow() + RESPONSE_TIMEOUT_MS
  const delays = [...RETRY_DELAYS_MS]
  for (;;) {
    let error: unknown
    const reply = await send().catch((reason) => void (error = reason))
    if (reply && (reply.errno === NOT_SIGNED_IN || isDefinitiveReply(reply))) return reply
    const delay = delays.shift() ?? Infinity
    if (monotonicNow() + delay > deadline) throw reply ? toApiError(reply) : error
    await wait(delay)
  }
}

/**
 * Sends a request as the current user. Without a `method`, it is a request for data, which has three outcomes:
 *
 * - It resolves with `errno` 0: yes, here is the data.
 * - It resolves with another `errno`: no. The server has rejected the request for good, or the user isn't signed in.
 * - It rejects: not known yet, because the server was busy or did not reply, even after two repetitions. The reason is
 *   the `ApiError` if there was a reply. This must never be taken for a "no".
 *
 * Requests with the method `POST` or `PUT` change data, so they are never repeated; see `requestWithoutRetry`.
 */
export const request = <Data = unknown>(
  url: string | Endpoint<Data>,
  data: Fields = {},
  method?: 'POST' | 'PUT',
): Promise<ApiReply<Data>> =>
  sendInSession((token) => {
    const send = () => sendRequest<Data>(url, data, method ?? 'GET', { 'X-Qvr-Token': token })
    return method ? send() : repeatUntilAnswered(send)
  })

/**
 * Requests data like `request`, but without the user's token. Used for the details of products that the user hasn't
 * opened, because the server would otherwise list them as recently viewed.
 */
export const requestAsGuest = <Data>(endpoint: Endpoint<Data>, data: Fields): Promise<ApiReply<Data>> =>
  repeatUntilAnswered(() => sendRequest(endpoint, data, 'GET', {}))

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
      ...networkOptions,
      url: apiTable.tracking,
      method: 'POST',
      data: { type, eventDesc, event, eventId, attr },
      header: { 'Content-Type': 'application/json' },
      fail: () => undefined,
    }),
  )
}
