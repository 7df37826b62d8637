/**
 * Sends requests that change data. Each request takes effect only once, even if the connection or the app fails.
 *
 * A missing reply does not mean that the request failed, and retrying blindly could order or post twice. So after a
 * lost reply the server is asked for the result until the outcome is certain.
 *
 * - `addOnce` is for requests that create a record, where a repetition would create another one.
 * - `setOnce` is for idempotent requests.
 *
 * The server may be unable to tell the outcome, because the endpoint that lists the records keeps failing. This must
 * neither stop the user's request nor make the user wait forever:
 *
 * - If the existing records can't be listed, the request is sent anyway. Only a phone without a connection sends nothing.
 * - If the outcome is still unknown when the request can no longer take effect, the user is told so. The next equal
 *   request searches for the result again, and asks the user before it is sent if the outcome is still unknown.
 */
import { hideLoading, showConfirm } from '@/utils/feedback'
import { pollUntil, wait } from '@/utils/poll'
import {
  hasServerReplied,
  ignoreServerError,
  isDefinitiveReply,
  NOT_SIGNED_IN,
  toApiError,
  type ApiReply,
  toErrorReply,
} from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { dailyCache } from '@/utils/dailyCache'
import { monotonicNow, toMs } from '@/utils/time'
import { localized } from './language'

/**
 * The server processes a request within this time or not at all. Until the time is over, a missing result doesn't prove
 * that the request has failed.
 */
const PROCESSING_TIMEOUT_MS = 30_000

/** The server's reply or, after a lost reply, the result that was found on the server. */
export interface Outcome<Data, Found> extends ApiReply<Data | undefined> {
  found?: Found
  /**
   * The server's error message if it rejected the request although the desired result exists. The result may
   * come from an earlier request.
   */
  rejection?: string
}

const NO_EFFECT = 'the request had no effect'

/**
 * Resolves with the reply to a request that was just sent. If the reply is missing or an error, calls
 * `findResult` until it finds the result or the request can no longer take effect.
 *
 * Rejects with `NO_EFFECT` if the request certainly changed nothing, or with the error of `findResult` if the user has
 * to sign in again. Resolves with `OUTCOME_UNKNOWN` if the server still fails to tell the result when the request can no
 * longer take effect. Without a connection, the search continues. Never settles if the session changes in the meantime.
 */
export async function awaitOutcome<Data, Found>(
  sentRequest: Promise<ApiReply<Data>>,
  findResult: () => Promise<Found | undefined>,
  { timeout = PROCESSING_TIMEOUT_MS, isRejectionFinal = false, isRepeatable = false } = {},
): Promise<Outcome<Data, Found>> {
  const { token } = session
  const deadline = monotonicNow() + timeout
  const reply = await sentRequest.catch(() => undefined)
  if (reply?.errno === 0 || reply?.errno === NOT_SIGNED_IN) return reply
  if (isRejectionFinal && isDefinitiveReply(reply)) return reply
  for (let delay = 1000; session.token === token; delay = Math.min(delay * 1.5, 10_000)) {
    const isOverdue = monotonicNow() > deadline
    let searchError: unknown
    const found = await findResult().then(
      (found) => found ?? null,
      (reason) => void (searchError = reason),
    )
    const hasSearchFailed = hasServerReplied(searchError)
    // a result counts even after a rejection: the network may have sent the request twice, so that only the second one
    // was rejected
    if (found) return { errno: 0, data: undefined, found }
    const finalReply = isRepeatable || isDefinitiveReply(reply) ? reply : undefined
    if (finalReply && (found === null || hasSearchFailed)) return finalReply
    if (toErrorReply(searchError)?.errno === NOT_SIGNED_IN) throw searchError
    if (found === null && isOverdue) return reply ?? Promise.reject(NO_EFFECT)
    if (hasSearchFailed && isOverdue) return createUnknownOutcomeReply()
    await wait(delay)
  }
  return new Promise(() => {})
}

/**
 * Waits for the outcome of a request that is safe to repeat, such as changing a name. After a lost reply, `isDone`
 * is called for a few seconds until the server has made the change. After a rejection, `isDone` is called only once.
 */
export async function setOnce<Data>(
  sentRequest: Promise<ApiReply<Data>>,
  isDone: () => Promise<boolean>,
): Promise<Outcome<Data, true>> {
  const reply = await sentRequest.catch(() => undefined)
  if (reply?.errno === 0 || reply?.errno === NOT_SIGNED_IN) return reply
  const isAlreadyDone = await pollUntil(isDone, (done) => done, { timeoutMs: reply ? 0 : 4000 })
  if (!isAlreadyDone) return reply ?? Promise.reject('no reply')
  return { errno: 0, data: undefined, found: true, rejection: reply?.errmsg }
}

/** An entry in the server's list of records, such as an order in the list of orders. */
interface Row {
  id: string | number
  /** Time of creation; missing if the server doesn't report it. */
  addTime?: string
}

interface CreateOptions<Payload, CreatedRow extends Row, Data, Key> {
  /** A name for this kind of record, such as "order". It distinguishes the stored requests of different features. */
  kind: string
  send: (payload: Payload) => Promise<ApiReply<Data>>
  /**
   * Loads the newest rows from the endpoint that lists the created records. Rejects if they cannot be loaded.
   */
  fetchRows: (payload: Payload) => Promise<readonly CreatedRow[]>
  /** A new row counts as the result of the request if its `rowKey` equals the `requestKey`. */
  requestKey: (payload: Payload) => Key
  rowKey: (createdRow: CreatedRow) => Key
  /** The server never creates two equal rows, so a row that an earlier request has created counts as success. */
  isUnique?: boolean
  /** New rows stay hidden until they have been reviewed. A missing row then doesn't prove that the request has failed. */
  isHiddenUntilReview?: boolean
  /**
   * A rejection proves that nothing was created. By default, the rows are searched even after a rejection, because the
   * network may have sent the request twice, so that only the second one was rejected.
   */
  isRejectionFinal?: boolean
  /**
   * Sending the request twice does little harm. If the server is busy, the user is therefore told at once, although the
   * request may still take effect.
   */
  isRepeatable?: boolean
}

/**
 * The app's own `errno` if the reply was lost, and the server can't tell whether the request was successful. The user has
 * to check this before trying again.
 */
export const OUTCOME_UNKNOWN = -102

/**
 * The app's own `errno` if an earlier equal request has succeeded. The new request was then not sent, and the user
 * decides whether to submit again.
 */
export const ALREADY_SUBMITTED = -100

interface PendingRequest {
  /**
   * Ids of the rows that already matched the request before it was sent. Missing if the server failed to list them: the
   * created row can then not be recognized.
   */
  existingIds?: Row['id'][]
  sentAt: number
}

/** Requests without a known outcome. They are stored so that the outcome can be found after a restart of the app. */
const pendingRequests = dailyCache<PendingRequest>('pendingRequests')

const requestsInFlight = new Map<string, { payload: string; outcome: Promise<ApiReply> }>()
/** For each key, the time at which its latest request ended, as returned by `monotonicNow`. */
const finishTimes = new Map<string, number>()

export interface PreloadedRows<CreatedRow> {
  rows: Promise<readonly CreatedRow[]>
  /** The time at which the rows were requested, as returned by `monotonicNow`. */
  requestedAt: number
}

/** Loads the existing rows for `addOnce` in advance. */
export function preloadRows<CreatedRow>(
  loadRows: () => Promise<readonly CreatedRow[]>,
): PreloadedRows<CreatedRow> {
  const requestedAt = monotonicNow()
  const rows = loadRows()
  // an error doesn't matter if the rows are never used
  rows.catch(() => undefined)
  return { requestedAt, rows }
}

/**
 * Returns a function that sends a request which creates a row. It resolves with the reply or, if the reply was
 * lost, with the created row. It rejects if there was no reply and nothing was created, or if the user has to sign in
 * again, and resolves with `OUTCOME_UNKNOWN` if the server can't tell what happened.
 *
 * While a request is in flight, a call with the same payload shares its outcome. A call with the same key but
 * another payload waits for that request to end, because the app could not distinguish their rows.
 *
 * The existing rows are loaded before the request is sent, because only a new row can be its result. To save a round
 * trip, the caller can load them with `preloadRows` at the same time as its previous request. If the rows were loaded
 * earlier, another device could create an equal row in between. After a lost reply, that row would be mistaken for the
 * result.
 */
export function addOnce<Payload, CreatedRow extends Row, Data, Key extends readonly [unknown, ...unknown[]]>(
  options: CreateOptions<Payload, CreatedRow, Data, Key>,
) {
  const { kind, send, fetchRows, requestKey, rowKey } = options
  const { isUnique, isHiddenUntilReview, isRejectionFinal, isRepeatable } = options
  type Reply = ApiReply<Data | CreatedRow['id']> & { found?: CreatedRow }

  /** Returns undefined if the request certainly had no effect. */
  function toFailedOutcome(reason: unknown) {
    if (reason !== NO_EFFECT) throw reason
    return isHiddenUntilReview ? createUnknownOutcomeReply() : undefined
  }

  const reportEarlierResult = <Result extends ApiReply>(result: Result): Result =>
    isUnique ? result : { ...result, ...createAlreadySubmittedReply() }

  async function create(
    storageKey: string,
    payload: Payload,
    preloadedRows?: Promise<readonly CreatedRow[]>,
  ): Promise<Outcome<Data, CreatedRow>> {
    const key = JSON.stringify(requestKey(payload))
    const fetchMatchingRows = async (rows = fetchRows(payload)) =>
      (await rows).filter((row) => JSON.stringify(rowKey(row)) === key)
    async function findCreatedRow({ existingIds, sentAt }: PendingRequest) {
      if (!existingIds) throw toApiError(createUnknownOutcomeReply())
      return (await fetchMatchingRows()).find(
        // the extra minute is for timestamps that the server rounds to the minute
        ({ id, addTime }) =>
          !existingIds.includes(id) && toMs(addTime) < sentAt + PROCESSING_TIMEOUT_MS + 60_000,
      )
    }

    const earlierRequest = pendingRequests.get(storageKey)
    if (earlierRequest) {
      const remainingMs = earlierRequest.sentAt + PROCESSING_TIMEOUT_MS - serverNow()
      const timeout = Math.min(Math.max(0, remainingMs), PROCESSING_TIMEOUT_MS)
      const outcome = await awaitOutcome<Data, CreatedRow>(
        Promise.reject(),
        () => findCreatedRow(earlierRequest),
        { timeout },
      ).catch(toFailedOutcome)
      const isUnknown = outcome?.errno === OUTCOME_UNKNOWN
      if (isUnknown && !(await confirmResend())) return outcome
      pendingRequests.delete(storageKey)
      if (outcome && !isUnknown) return reportEarlierResult(outcome)
    }

    // after an earlier request, the preloaded rows may be out of date
    const existingRows = await fetchMatchingRows(earlierRequest ? undefined : preloadedRows).catch(
      ignoreServerError,
    )
    const newRequest = { existingIds: existingRows?.map(({ id }) => id), sentAt: serverNow() }
    pendingRequests.set(storageKey, newRequest)
    const outcome = await awaitOutcome(send(payload), () => findCreatedRow(newRequest), {
      isRejectionFinal,
      isRepeatable,
    }).catch(toFailedOutcome)
    // keeps the stored request, so that the next tap can find out what happened
    if (outcome?.errno === OUTCOME_UNKNOWN) return outcome
    pendingRequests.delete(storageKey)
    return outcome ?? Promise.reject(NO_EFFECT)
  }

  return async (payload: Payload, preloaded?: PreloadedRows<CreatedRow>): Promise<Reply> => {
    const storageKey = JSON.stringify([session.user.userId, kind, requestKey(payload)])
    const inFlightKey = session.token + storageKey
    const payloadText = JSON.stringify(payload)
    for (let earlierRequest; (earlierRequest = requestsInFlight.get(inFlightKey));) {
      const outcome = earlierRequest.outcome as Promise<Reply>
      if (earlierRequest.payload === payloadText) return outcome
      const result = await outcome.catch(() => undefined)
      if (result?.errno === 0 || result?.errno === ALREADY_SUBMITTED) return reportEarlierResult(result)
    }
    // an earlier request may have created a row after the rows were loaded
    const isPreloadUpToDate = preloaded && preloaded.requestedAt > (finishTimes.get(inFlightKey) ?? -Infinity)
    const preloadedRows = isPreloadUpToDate ? preloaded.rows : undefined
    const outcome: Promise<Reply> = create(storageKey, payload, preloadedRows).then((result) => ({
      ...result,
      data: (result.found ? result.found.id : result.data) as Data | CreatedRow['id'],
    }))
    const onSettled = () => {
      requestsInFlight.delete(inFlightKey)
      finishTimes.set(inFlightKey, monotonicNow())
    }
    requestsInFlight.set(inFlightKey, { payload: payloadText, outcome })
    outcome.then(onSettled, onSettled)
    return outcome
  }
}

/** The app's own `errno` if the request was not sent, because data that it needs could not be loaded. */
export const NOT_SENT = -101

const createUnknownOutcomeReply = () => ({
  errno: OUTCOME_UNKNOWN,
  errmsg: localized(
    '未收到答复，可能已提交成功。请稍后查看，确认后再重试',
    'No reply from the server. It may have worked, so please check later before you try again',
  ),
  data: undefined,
})

function confirmResend() {
  // the loading overlay of a checkout can cover the dialog, so that the user could not answer
  hideLoading()
  return showConfirm(
    localized('可能已提交', 'It may already have been submitted'),
    localized(
      '您之前的提交可能已成功，只是暂时无法确认。再次提交可能会重复。',
      'Your earlier submission may have been successful, but this cannot be confirmed yet. Submitting again may create a duplicate.',
    ),
    { confirmText: localized('再次提交', 'Send again'), cancelText: localized('稍后查看', 'Check later') },
  )
}

const createAlreadySubmittedReply = () => ({
  errno: ALREADY_SUBMITTED,
  errmsg: localized(
    '您之前的提交已成功，如需再次提交请重试',
    'Your previous submission was successful. Try again to submit another one',
  ),
})
