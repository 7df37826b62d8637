import { expect, test } from 'vitest'
import { usePagedList, type Page } from './pagedList'

interface PageRequest {
  tabAndPage: string
  reply(rows: string[], hasMore?: boolean): Promise<void>
  fail(): Promise<void>
}

/** Creates a list for which the test plays the server: it replies to each of the `requests`. */
function createList(options?: Parameters<typeof usePagedList>[1]) {
  const requests: PageRequest[] = []
  const waitForUpdates = () => new Promise<void>((resolve) => setTimeout(resolve))
  const list = usePagedList<string, { tab?: number }>(
    ({ tab }, page) =>
      new Promise<Page<string>>((resolve, reject) =>
        requests.push({
          tabAndPage: `tab ${tab} page ${page}`,
          reply(rows, hasMore = true) {
            resolve({ rows, hasMore })
            return waitForUpdates()
          },
          fail() {
            reject('no network')
            return waitForUpdates()
          },
        }),
      ),
    options,
  )
  return { list, requests }
}

test('usePagedList ignores late replies after the user has selected another tab', async () => {
  const { list, requests } = createList()
  list.reload({ tab: 0 })
  await requests[0].reply(['a'])
  list.loadMore()
  list.reload({ tab: 1 })
  expect(list.rows).toEqual([])
  await requests[1].reply(['b'], false)
  expect([list.rows, list.state, list.isComplete]).toEqual([[], 'loading', false])
  await requests[2].reply(['c'])
  expect([list.rows, list.state]).toEqual([['c'], 'idle'])
  list.loadMore()
  list.clear()
  await requests[3].reply(['d'])
  expect([list.rows, list.state]).toEqual([[], 'idle'])
})

test('loadMore requests a failed page again', async () => {
  const { list, requests } = createList()
  list.reload({ tab: 0 })
  await requests[0].reply(['a'])
  list.loadMore()
  await requests[1].fail()
  expect([list.rows, list.state]).toEqual([['a'], 'failed'])
  list.loadMore()
  await requests[2].reply(['b'])
  list.reload()
  await requests[3].fail()
  expect([list.rows, list.state]).toEqual([['a', 'b'], 'failed'])
  list.loadMore()
  await requests[4].reply(['new'])
  expect(list.rows).toEqual(['new'])
  expect(requests.map(({ tabAndPage }) => tabAndPage)).toEqual(
    [1, 2, 2, 1, 1].map((page) => `tab 0 page ${page}`),
  )
})

test('usePagedList loads one page at a time, skips empty pages and stops after the last page', async () => {
  const { list, requests } = createList()
  list.reload({ tab: 0 })
  list.loadMore()
  expect(requests).toHaveLength(1)
  await requests[0].reply([], false)
  expect(list.isEmpty).toBe(true)
  list.loadMore()
  expect(requests).toHaveLength(1)
  list.reload()
  expect(list.isEmpty).toBe(true)
  await requests[1].reply(['a'], false)
  expect([list.isComplete, list.isEmpty]).toEqual([true, false])
  list.reload({ tab: 1 })
  await requests[2].reply([])
  expect([list.state, list.isEmpty]).toEqual(['loading', false])
  await requests[3].reply(['b'])
  expect(list.rows).toEqual(['b'])
})

test('usePagedList keeps its length when it reloads all pages', async () => {
  const { list, requests } = createList({ reloadsAllPages: true })
  list.reload({ tab: 0 })
  await requests[0].reply(['a'])
  list.loadMore()
  await requests[1].reply(['b'])
  list.reload()
  await requests[2].reply(['new'])
  expect(list.rows).toEqual(['a', 'b'])
  await requests[3].reply(['a'])
  expect(list.rows).toEqual(['new', 'a'])
  list.loadMore()
  await requests[4].reply(['b'], false)
  expect([list.rows, list.isComplete]).toEqual([['new', 'a', 'b'], true])

  // the list now has only one page, and the server sends it for each later page, too
  list.reload()
  for (const request of requests.slice(5)) await request.reply(['b'], false)
  expect(list.rows).toEqual(['b'])

  list.reload({ tab: 1 })
  expect(requests.map(({ tabAndPage }) => tabAndPage)).toEqual([
    ...[1, 2, 1, 2, 3, 1, 2, 3].map((page) => `tab 0 page ${page}`),
    'tab 1 page 1',
  ])
})

test('usePagedList shows the first page even if a later one is lost when it reloads all pages', async () => {
  const { list, requests } = createList({ reloadsAllPages: true })
  list.reload()
  await requests[0].reply(['unpaid', 'a'])
  list.loadMore()
  await requests[1].reply(['b'])
  list.reload()
  await requests[3].fail()
  await requests[2].reply(['paid', 'a'])
  expect([list.rows, list.state, list.isComplete]).toEqual([['paid', 'a'], 'idle', false])
  list.loadMore()
  await requests[4].reply(['b'], false)
  expect(list.rows).toEqual(['paid', 'a', 'b'])
})

test('usePagedList loads the next page if the user has reached the end while all pages were reloading', async () => {
  const { list, requests } = createList({ reloadsAllPages: true })
  list.reload()
  await requests[0].reply(['a'])
  list.loadMore()
  await requests[1].reply(['b'])
  list.reload()
  list.loadMore()
  await requests[2].reply(['a'])
  await requests[3].reply(['b'])
  await requests[4].reply(['c'])
  expect(list.rows).toEqual(['a', 'b', 'c'])
  expect(requests).toHaveLength(5)
})
