import { getCurrentScope, nextTick, onScopeDispose, shallowReactive } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'

/** The server's rejection of a request. */
export interface ApiError {
  errno: number
  /** Message for the user. */
  reason: string
  isSignedOut: boolean
}

/** The loading state of a record or a list, as `AsyncContent` displays it. */
export interface Loadable {
  state: 'idle' | 'loading' | 'failed'
  /** Why the server rejected the last request; undefined if there was no reply. */
  error?: ApiError
  hasData: boolean
  /** The server has confirmed that there is no data. */
  isEmpty: boolean
  /** Lists only: all pages are loaded. */
  isComplete?: boolean
  retry(): Promise<unknown>
  /** Lists only: loads the next page. */
  loadMore?(): Promise<unknown>
}

/**
 * Records and lists that could not be loaded because there was no reply, each with a function that tells whether its
 * page is still on screen.
 */
const unansweredLoads = new Map<Partial<Loadable>, (() => boolean) | undefined>()

/**
 * Called after a successful retry: the network is back, so everything else that failed on the current page is loaded
 * again.
 */
function retryFailedLoads() {
  for (const [{ retry }, isStillOnPage] of [...unansweredLoads]) if (isStillOnPage?.()) void retry?.()
}

/**
 * Updates the loading state and accepts only the reply to the latest request: earlier replies, and replies after the
 * page was closed, are ignored. A slow request is shown as failed, so that the user can retry, but its reply is still
 * accepted.
 */
export function useLatestRequest(loadable: Pick<Loadable, 'state' | 'error'> & Partial<Loadable>) {
  let latestRequestNumber = 0
  let pendingReply: Promise<unknown> | undefined
  let isStillOnPage: (() => boolean) | undefined
  if (getCurrentScope())
    onScopeDispose(() => {
      // NaN equals no request number, so all further replies are ignored
      latestRequestNumber = NaN
      unansweredLoads.delete(loadable)
    })

  function setState(state: Loadable['state'], error?: ApiError) {
    Object.assign(loadable, { state, error })
    if (state === 'failed' && !error) unansweredLoads.set(loadable, isStillOnPage)
    else unansweredLoads.delete(loadable)
  }

  return {
    /**
     * Resolves with the reply, or with undefined if the request failed or its reply was ignored. A retry uses the reply
     * to the original request or to the new one, whichever comes first, so that the user doesn't wait longer on a slow
     * network.
     */
    async track<Reply>(
      reply: Promise<Reply>,
      onReply: (reply: Reply) => void,
      isRetry = false,
    ): Promise<Reply | undefined> {
      if (isRetry && pendingReply) {
        const newReply = reply
        reply = Promise.race([newReply, (pendingReply as Promise<Reply>).catch(() => newReply)])
      }
      pendingReply = reply
      isStillOnPage ??= trackCurrentPage()
      const requestNumber = ++latestRequestNumber
      // the last error stays on screen during a retry
      setState('loading', loadable.error)
      const timer = setTimeout(
        () => requestNumber === latestRequestNumber && setState('failed', loadable.error),
        RESPONSE_TIMEOUT_MS,
      )
      try {
        const receivedReply = await reply
        if (requestNumber !== latestRequestNumber) return undefined
        // a later retry must not receive this reply again
        pendingReply = undefined
        setState('idle')
        onReply(receivedReply)
        if (isRetry) retryFailedLoads()
        return receivedReply
      } catch (reason) {
        if (reason instanceof Error) console.error(reason)
        if (requestNumber !== latestRequestNumber) return undefined
        setState(
          'failed',
          (reason as Partial<ApiError> | undefined)?.errno ? (reason as ApiError) : undefined,
        )
        return undefined
      } finally {
        clearTimeout(timer)
        // uni-app's version of Vue runs watchers in a timer on iPhones. Waiting for them lets the caller see the values
        // that they update
        await nextTick()
      }
    },
    /** Ignores the reply to the pending request. */
    cancel() {
      latestRequestNumber++
      setState('idle')
    },
  }
}

/** Presents several lists as one. If some of them fail, the rows of the others stay visible, with the error below. */
export function combineLists<Row>(lists: readonly (Loadable & { data?: Row[] })[]) {
  const failedLists = lists.filter(({ state }) => state === 'failed')
  const isLoading = lists.some(({ state, hasData, isEmpty }) => state === 'loading' && !hasData && !isEmpty)
  return {
    data: lists.flatMap(({ data }) => data ?? []),
    state: failedLists.length ? 'failed' : isLoading ? 'loading' : 'idle',
    error: failedLists[0]?.error,
    hasData: lists.some(({ hasData }) => hasData),
    isEmpty: lists.every(({ isEmpty }) => isEmpty),
    isComplete: isLoading ? false : undefined,
    retry: () => Promise.all(failedLists.map((list) => list.retry())),
  } satisfies Loadable & { data: Row[] }
}

const hasNoContent = (data: unknown) => data == null || (Array.isArray(data) && !data.length)

/**
 * Loads a single record, or a list that comes in one reply. The old data stays on screen while the same query is
 * repeated.
 */
export function useAsyncData<Data, Query extends object = object>(load: (query: Query) => Promise<Data>) {
  let query = {} as Query

  const record = shallowReactive({
    data: undefined as Data | undefined,
    state: 'idle' as Loadable['state'],
    error: undefined as ApiError | undefined,
    /** True after the first successful reply, even if that reply contained no data. */
    isLoaded: false,

    get hasData(): boolean {
      return !hasNoContent(record.data)
    },
    get isEmpty(): boolean {
      return record.isLoaded && !record.hasData
    },
    /** Loads the data. If the query has changed, removes the old data at once. */
    reload(newQuery: Query = query): Promise<Data | undefined> {
      if (JSON.stringify(newQuery) !== JSON.stringify(query)) record.clear()
      query = newQuery
      return track(load(query), setData)
    },
    retry: (): Promise<Data | undefined> => track(load(query), setData, true),
    /** Like `reload`, but rejects if the data can't be loaded, for callers that need current data. */
    async reloadOrThrow(): Promise<Data> {
      const reply = load(query)
      await track(reply, setData)
      return reply
    },
    clear() {
      cancel()
      Object.assign(record, { data: undefined, isLoaded: false })
    },
  })
  const setData = (data: Data) => void Object.assign(record, { data, isLoaded: true })
  const { track, cancel } = useLatestRequest(record)
  return record
}
