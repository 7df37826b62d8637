import { shallowReactive } from 'vue'
import { waitBriefly } from '@/utils/poll'
import { useLatestRequest, type Loadable, type ApiError } from './asyncData'

export interface Page<Row> {
  rows: Row[]
  hasMore: boolean
}

/** The first `page` is 1. */
type LoadPage<Row, Query> = (query: Query, page: number) => Promise<Page<Row>>

export async function fetchAllPages<Row>(loadPage: (page: number) => Promise<Page<Row>>): Promise<Row[]> {
  const allRows: Row[] = []
  for (let page = 1; ; page++) {
    const { rows, hasMore } = await loadPage(page)
    allRows.push(...rows)
    if (!hasMore || !rows.length) return allRows
  }
}

interface PagedListOptions {
  /** When the query changes, the old rows stay on screen until the new ones are loaded. */
  keepStaleRows?: boolean
  /** After the first page, further pages are loaded automatically until the list has this many rows. */
  minRows?: number
  /**
   * `reload` loads all pages on screen again instead of only the first, so that users keep their place in the list. The
   * pages are requested at the same time, so this doesn't work if `loadPage` needs the rows of the previous page.
   */
  reloadsAllPages?: boolean
}

/**
 * A list that is loaded page by page. Only the reply to the latest request is accepted, and a failed page can be
 * loaded again. Rows are stored by page, so that adding a page doesn't re-render the others.
 */
export function usePagedList<Row, Query extends object = object>(
  loadPage: LoadPage<Row, Query>,
  { keepStaleRows = false, minRows = 1, reloadsAllPages = false }: PagedListOptions = {},
) {
  let query = {} as Query
  let requestedPage = 1
  /** The query of the rows on screen, as JSON. */
  let displayedQuery = ''
  /** Whether the user has reached the end of the list while all its pages were loading again. */
  let isMoreRequested = false

  async function loadPages(firstPage: number, count: number) {
    const [firstReply, ...laterReplies] = Array.from({ length: count }, (_, index) =>
      loadPage(query, firstPage + index),
    )
    const laterPages = laterReplies.map((reply) => reply.catch(() => undefined))
    const pages = [await firstReply]
    // A late or lost reply must not hold back the pages before it. The list then ends there, and users can load more.
    for (const page of await Promise.all(laterPages.map(waitBriefly))) {
      // the list may have become shorter, and some servers send the last page again for the pages after it
      if (!page || !pages.at(-1)!.hasMore) break
      pages.push(page)
    }
    return pages
  }

  async function fetchPage(page: number, isRetry = false) {
    requestedPage = page
    isMoreRequested = false
    const pageCount = page === 1 && reloadsAllPages ? Math.max(1, list.pages.length) : 1
    const addPages = (replies: Page<Row>[]) => {
      list.pages = [...(page === 1 ? [] : list.pages), ...replies.map(({ rows }) => rows)]
      list.isComplete = !replies.at(-1)!.hasMore
      displayedQuery = JSON.stringify(query)
      list.isStale = false
    }
    const lastReply = (await track(loadPages(page, pageCount), addPages, isRetry))?.at(-1)
    // the user can't scroll to the end of a page without rows, so the next page is loaded at once
    if (lastReply?.hasMore && (isMoreRequested || !lastReply.rows.length || list.rows.length < minRows))
      await fetchPage(list.pages.length + 1)
  }

  const list = shallowReactive({
    pages: [] as Row[][],
    state: 'idle' as Loadable['state'],
    error: undefined as ApiError | undefined,
    isComplete: false,
    /** The rows on screen belong to the previous query. */
    isStale: false,

    get rows(): Row[] {
      return list.pages.flat()
    },
    get hasData(): boolean {
      return list.pages.some((page) => page.length)
    },
    get isEmpty(): boolean {
      return list.isComplete && !list.hasData
    },
    /**
     * Loads the first page, or all pages on screen with `reloadsAllPages`. If the query has changed, the old rows are
     * removed at once, except with `keepStaleRows`.
     */
    reload(newQuery: Query = query): Promise<void> {
      if (!keepStaleRows && JSON.stringify(newQuery) !== JSON.stringify(query)) list.clear()
      query = newQuery
      list.isStale = list.hasData && JSON.stringify(newQuery) !== displayedQuery
      return fetchPage(1)
    },
    clear() {
      cancel()
      Object.assign(list, { pages: [], isComplete: false, isStale: false })
    },
    /**
     * Loads the next page, or repeats the failed one. Does nothing while a page is loading or if all are loaded. If all
     * pages are loading again, the next page follows them.
     */
    async loadMore(): Promise<void> {
      if (list.state === 'loading') isMoreRequested = reloadsAllPages && requestedPage === 1 && list.hasData
      if (list.state === 'loading' || (list.isComplete && list.state !== 'failed')) return
      if (list.state === 'failed') await fetchPage(requestedPage, true)
      else await fetchPage(list.pages.length + 1)
    },
    retry: (): Promise<void> => list.loadMore(),
    replace(oldRow: Row, newRow: Row) {
      list.pages = list.pages.map((page) =>
        page.includes(oldRow) ? page.map((row) => (row === oldRow ? newRow : row)) : page,
      )
    },
    remove(removedRow: Row) {
      list.pages = list.pages.map((page) =>
        page.includes(removedRow) ? page.filter((row) => row !== removedRow) : page,
      )
    },
  })
  const { track, cancel } = useLatestRequest(list)
  return list
}

export type PagedList<Row = unknown> = Loadable & { pages: Row[][] }
