import { getCurrentScope, nextTick, onScopeDispose, shallowReactive } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'

/** The server's no, in its own words. */
export interface ApiError {
  errno: number
  reason: string
  isSignedOut: boolean
}

/** What a frame draws its faces from: a record, or a list. */
export interface Loadable {
  state: 'idle' | 'loading' | 'failed'
  /** Why the last load failed; nothing when it got no answer. */
  refusal?: ApiError
  /** There is something to show. */
  full: boolean
  /** The server has said that there is nothing. */
  empty: boolean
  /** Lists only: no page follows. */
  ended?: boolean
  /** Asks for what failed; in a list also for the next page. */
  next(): Promise<unknown>
}

/** What got no answer at all, each with whether its page is on screen. */
const unheard = new Map<Partial<Loadable>, (() => boolean) | undefined>()

/** What else a page misses comes back with the first answer after the user tried again. */
function retryFailedLoads() {
  for (const [{ next }, isHere] of [...unheard]) if (isHere?.()) void next?.()
}

/**
 * Asks questions whose answers may come in any order. Only the answer to the newest one is taken, and none
 * after the page has gone. What takes too long can be tried again, and is still taken when it comes.
 */
export function useLatestRequest(shown: Pick<Loadable, 'state' | 'refusal'> & Partial<Loadable>) {
  let newest = 0
  let last: Promise<unknown> | undefined
  let isHere: (() => boolean) | undefined
  // from then on no question equals the newest
  if (getCurrentScope())
    onScopeDispose(() => {
      newest = NaN
      unheard.delete(shown)
    })

  /** While it is asked anew, the last refusal still stands. */
  function show(state: Loadable['state'], refusal?: ApiError) {
    Object.assign(shown, { state, refusal })
    if (state === 'failed' && !refusal) unheard.set(shown, isHere)
    else unheard.delete(shown)
  }

  return {
    /**
     * Resolves with the answer that was taken. When the last question is asked `again`, that is whichever comes
     * first: on a slow network nobody starts waiting anew.
     */
    async ask<Answer>(
      question: Promise<Answer>,
      take: (answer: Answer) => void,
      again = false,
    ): Promise<Answer | undefined> {
      if (again && last) {
        const latest = question
        question = Promise.race([latest, (last as Promise<Answer>).catch(() => latest)])
      }
      last = question
      isHere ??= trackCurrentPage()
      const mine = ++newest
      show('loading', shown.refusal)
      const end = setTimeout(() => mine === newest && show('failed', shown.refusal), RESPONSE_TIMEOUT_MS)
      try {
        const answer = await question
        if (mine !== newest) return undefined
        // whoever asks again after an answer wants a new one
        last = undefined
        show('idle')
        take(answer)
        if (again) retryFailedLoads()
        return answer
      } catch (reason) {
        if (reason instanceof Error) console.error(reason)
        if (mine !== newest) return undefined
        show('failed', (reason as Partial<ApiError> | undefined)?.errno ? (reason as ApiError) : undefined)
        return undefined
      } finally {
        clearTimeout(end)
        // iPhones run watchers by a timer: whoever waits for an answer finds what they made of it
        await nextTick()
      }
    },
    /** An answer that is still to come is dropped. */
    forget() {
      newest++
      show('idle')
    },
  }
}

const isNothing = (data: unknown) => data == null || (Array.isArray(data) && !data.length)

/**
 * A single record, or a list that comes whole. `load` resolves with it, or rejects. Asked for again, it stays
 * on screen until the answer is there.
 */
export function useAsyncData<Data, Query extends object = object>(load: (query: Query) => Promise<Data>) {
  let query = {} as Query

  const record = shallowReactive({
    data: undefined as Data | undefined,
    state: 'idle' as Loadable['state'],
    refusal: undefined as ApiError | undefined,
    /** The server has told what there is. */
    isKnown: false,

    get full(): boolean {
      return !isNothing(record.data)
    },
    get empty(): boolean {
      return record.isKnown && !record.full
    },
    /** Resolves with what is new on screen; a record of another question leaves the screen at once. */
    reload(next: Query = query): Promise<Data | undefined> {
      if (JSON.stringify(next) !== JSON.stringify(query)) record.clear()
      query = next
      return ask(load(query), take)
    },
    next: (): Promise<Data | undefined> => ask(load(query), take, true),
    /** For who goes on only with what holds now: loads it anew, and rejects without an answer. */
    async renew(): Promise<Data> {
      const answer = load(query)
      await ask(answer, take)
      return answer
    },
    clear() {
      forget()
      Object.assign(record, { data: undefined, isKnown: false })
    },
  })
  const take = (data: Data) => void Object.assign(record, { data, isKnown: true })
  const { ask, forget } = useLatestRequest(record)
  return record
}
