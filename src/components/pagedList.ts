import { shallowReactive } from 'vue'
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
}

/**
 * A list that is loaded page by page. Only the reply to the latest request is accepted, and a failed page can be
 * loaded again. Rows are stored by page, so that adding a page doesn't re-render the others.
 */
export function usePagedList<Row, Query extends object = object>(
  loadPage: LoadPage<Row, Query>,
  { keepStaleRows = false, minRows = 1 }: PagedListOptions = {},
) {
  let query = {} as Query
  let requestedPage = 1
  /** The query of the rows on screen, as JSON. */
  let displayedQuery = ''

  async function fetchPage(page: number, isRetry = false) {
    requestedPage = page
    const addPage = ({ rows, hasMore }: Page<Row>) => {
      list.pages = page === 1 ? [rows] : [...list.pages, rows]
      list.isComplete = !hasMore
      displayedQuery = JSON.stringify(query)
      list.isStale = false
    }
    const reply = await track(loadPage(query, page), addPage, isRetry)
    // the user can't scroll to the end of a page without rows, so the next page is loaded at once
    if (reply?.hasMore && (!reply.rows.length || list.rows.length < minRows)) await fetchPage(page + 1)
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
     * Loads the first page. If the query has changed, the old rows are removed at once, except with `keepStaleRows`.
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
    /** Loads the next page, or repeats the failed one. Does nothing while a page is loading or if all are loaded. */
    async loadMore(): Promise<void> {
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
