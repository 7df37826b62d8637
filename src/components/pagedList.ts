import { shallowReactive } from 'vue'
import { useLatestRequest, type Loadable, type ApiError } from './asyncData'

export interface Page<Row> {
  rows: Row[]
  /** Whether another page follows. */
  more: boolean
}

/** Loads one page, counted from 1, or rejects. */
type Load<Row, Query> = (query: Query, page: number) => Promise<Page<Row>>

/** All that a list has, for who looks for one of its rows. */
export async function fetchAllPages<Row>(load: (page: number) => Promise<Page<Row>>): Promise<Row[]> {
  const all: Row[] = []
  for (let page = 1; ; page++) {
    const { rows, more } = await load(page)
    all.push(...rows)
    if (!more || !rows.length) return all
  }
}

interface Manner {
  /** Rows of another question stay on screen until the answer is there. */
  stays?: boolean
  /** The list goes on by itself until it has so many rows. */
  atLeast?: number
}

/**
 * A list that grows page by page. Only the reply of the newest load counts, and a page that failed is
 * asked for again. Rows are kept by page, so that a view can add one page without touching the others.
 */
export function usePagedList<Row, Query extends object = object>(
  load: Load<Row, Query>,
  { stays = false, atLeast = 1 }: Manner = {},
) {
  let query = {} as Query
  let asked = 1
  /** The question whose rows are on screen. */
  let answered = ''

  async function fetch(page: number, again = false) {
    asked = page
    const take = ({ rows, more }: Page<Row>) => {
      list.pages = page === 1 ? [rows] : [...list.pages, rows]
      list.ended = !more
      answered = JSON.stringify(query)
      list.outdated = false
    }
    const taken = await ask(load(query, page), take, again)
    // nobody can scroll on from a page without rows
    if (taken?.more && (!taken.rows.length || list.rows.length < atLeast)) await fetch(page + 1)
  }

  const list = shallowReactive({
    pages: [] as Row[][],
    state: 'idle' as Loadable['state'],
    refusal: undefined as ApiError | undefined,
    /** No page follows the last one. */
    ended: false,
    /** The rows on screen are those of another question, whose answer is to come. */
    outdated: false,

    get rows(): Row[] {
      return list.pages.flat()
    },
    get full(): boolean {
      return list.pages.some((page) => page.length)
    },
    get empty(): boolean {
      return list.ended && !list.full
    },
    /** From the first page on; rows of another question leave the screen at once, unless they stay. */
    reload(next: Query = query): Promise<void> {
      if (!stays && JSON.stringify(next) !== JSON.stringify(query)) list.clear()
      query = next
      list.outdated = list.full && JSON.stringify(next) !== answered
      return fetch(1)
    },
    /** Nothing is known until the next load. */
    clear() {
      forget()
      Object.assign(list, { pages: [], ended: false, outdated: false })
    },
    /** The next page or the one that failed, unless one is under way or none is left. */
    async next(): Promise<void> {
      if (list.state === 'loading' || (list.ended && list.state !== 'failed')) return
      if (list.state === 'failed') await fetch(asked, true)
      else await fetch(list.pages.length + 1)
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
  const { ask, forget } = useLatestRequest(list)
  return list
}

export type PagedList<Row = unknown> = Loadable & { pages: Row[][] }
