import { expect, test } from 'vitest'
import { usePagedList, type Page } from './pagedList'

interface Call {
  asked: string
  answer(rows: string[], more?: boolean): Promise<void>
  fail(): Promise<void>
}

/** A list whose replies come when the test says so. */
function listAndCalls() {
  const calls: Call[] = []
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const list = usePagedList<string, { tab?: number }>(
    ({ tab }, page) =>
      new Promise<Page<string>>((resolve, reject) =>
        calls.push({
          asked: `tab ${tab} page ${page}`,
          answer(rows, more = true) {
            resolve({ rows, more })
            return settled()
          },
          fail() {
            reject('no network')
            return settled()
          },
        }),
      ),
  )
  return { list, calls }
}

test('a late reply to an earlier question changes nothing', async () => {
  const { list, calls } = listAndCalls()
  list.reload({ tab: 0 })
  await calls[0].answer(['a'])
  list.next()
  list.reload({ tab: 1 })
  expect(list.rows).toEqual([])
  await calls[1].answer(['b'], false)
  expect([list.rows, list.state, list.ended]).toEqual([[], 'loading', false])
  await calls[2].answer(['c'])
  expect([list.rows, list.state]).toEqual([['c'], 'idle'])
  list.next()
  list.clear()
  await calls[3].answer(['d'])
  expect([list.rows, list.state]).toEqual([[], 'idle'])
})

test('a page that failed is asked for again, whichever it was', async () => {
  const { list, calls } = listAndCalls()
  list.reload({ tab: 0 })
  await calls[0].answer(['a'])
  list.next()
  await calls[1].fail()
  expect([list.rows, list.state]).toEqual([['a'], 'failed'])
  list.next()
  await calls[2].answer(['b'])
  list.reload()
  await calls[3].fail()
  expect([list.rows, list.state]).toEqual([['a', 'b'], 'failed'])
  list.next()
  await calls[4].answer(['new'])
  expect(list.rows).toEqual(['new'])
  expect(calls.map(({ asked }) => asked)).toEqual([1, 2, 2, 1, 1].map((page) => `tab 0 page ${page}`))
})

test('one page at a time, and none after the last', async () => {
  const { list, calls } = listAndCalls()
  list.reload({ tab: 0 })
  list.next()
  expect(calls).toHaveLength(1)
  await calls[0].answer([], false)
  expect(list.empty).toBe(true)
  list.next()
  expect(calls).toHaveLength(1)
  list.reload()
  expect(list.empty).toBe(true)
  await calls[1].answer(['a'], false)
  expect([list.ended, list.empty]).toEqual([true, false])
  list.reload({ tab: 1 })
  await calls[2].answer([])
  expect([list.state, list.empty]).toEqual(['loading', false])
  await calls[3].answer(['b'])
  expect(list.rows).toEqual(['b'])
})
