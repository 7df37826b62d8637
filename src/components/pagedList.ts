import { shallowReactive } from 'vue'

export interface Page<Row> {
  rows: Row[]
  /** Whether another page follows. */
  more: boolean
}

/** Loads one page, counted from 1; nothing or a rejection means that it could not be had. */
type Load<Row, Query> = (query: Query, page: number) => Promise<Page<Row> | undefined>

/**
 * A list that grows page by page. Only the reply of the newest load counts, and a page that failed is
 * asked for again. Rows are kept by page, so that a view can add one page without touching the others.
 */
export function usePagedList<Row, Query extends object = object>(load: Load<Row, Query>) {
  let query = {} as Query
  let newest = 0
  let asked = 1

  async function fetch(page: number) {
    const mine = ++newest
    asked = page
    list.state = 'loading'
    const reply = await load(query, page).catch(() => undefined)
    if (mine !== newest) return
    list.state = reply ? 'idle' : 'failed'
    if (!reply) return
    list.pages = page === 1 ? [reply.rows] : [...list.pages, reply.rows]
    list.ended = !reply.more
  }

  const list = shallowReactive({
    pages: [] as Row[][],
    state: 'idle' as 'idle' | 'loading' | 'failed',
    /** No page follows the last one. */
    ended: false,

    get rows(): Row[] {
      return list.pages.flat()
    },
    /** Loaded, and nothing there. */
    get empty(): boolean {
      return list.ended && list.pages.every((page) => !page.length)
    },
    /** From the first page on; rows of another question leave the screen at once. */
    reload(next: Query = query): Promise<void> {
      if (JSON.stringify(next) !== JSON.stringify(query)) list.pages = []
      query = next
      list.ended = false
      return fetch(1)
    },
    /** Empty until the next load; a reply that is still to come is dropped. */
    clear() {
      newest++
      Object.assign(list, { pages: [], state: 'idle', ended: false })
    },
    /** The next page or the one that failed, unless one is under way or none is left. */
    async next(): Promise<void> {
      if (list.state === 'loading' || list.ended) return
      await fetch(list.state === 'failed' ? asked : list.pages.length + 1)
    },
    /** Puts a changed row in the place of the old one. */
    replace(old: Row, row: Row) {
      list.pages = list.pages.map((page) =>
        page.includes(old) ? page.map((one) => (one === old ? row : one)) : page,
      )
    },
    remove(old: Row) {
      list.pages = list.pages.map((page) => (page.includes(old) ? page.filter((one) => one !== old) : page))
    },
  })
  return list
}

export type PagedList<Row = unknown> = Pick<
  ReturnType<typeof usePagedList<Row>>,
  'pages' | 'state' | 'ended' | 'empty' | 'next'
>
