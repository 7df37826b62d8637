import { beforeEach, expect, test, vi } from 'vitest'
import { useProductList, type ProductListOptions } from './productList'

const TOTAL = 50
const asked: Record<string, unknown>[] = []
let errno = 0

/** A server with fifty goods; every third one is sold. */
beforeEach(() => {
  asked.length = 0
  errno = 0
  uni.request = vi.fn(({ data, success }) => {
    const { page, size } = data
    asked.push(data)
    const ids = Array.from({ length: TOTAL }, (_, at) => at + 1).slice((page - 1) * size, page * size)
    const goodsList = ids.map((id) => ({ id, sold: id % 3 === 0 }))
    success({ statusCode: 200, data: { errno, data: { goodsList, totalPages: Math.ceil(TOTAL / size) } } })
  }) as unknown as typeof uni.request
})

async function feedWith(pages: number, form: ProductListOptions = {}) {
  const feed = useProductList(form)
  await feed.getGoodsList({ categoryId: 7 })
  for (let page = 1; page < pages; page++) await feed.onReachBottom()
  return feed
}
const ids = ({ list }: ReturnType<typeof useProductList>) => list.rows.map(({ id }) => id)
const all = Array.from({ length: TOTAL }, (_, at) => at + 1)

test('a sorted list comes back at its length and goes on from there, to the last row', async () => {
  const feed = await feedWith(3)
  await feed.openSortFilter('priceSort')
  expect(asked.at(-1)).toEqual({ categoryId: 7, sort: 'retail_price', order: 'asc', page: 1, size: 30 })
  await feed.onReachBottom()
  expect(asked.at(-1)).toMatchObject({ page: 4, size: 10, order: 'asc' })
  await feed.openSortFilter('priceSort')
  expect(asked.at(-1)).toMatchObject({ page: 1, size: 40, order: 'desc' })
  await feed.onReachBottom()
  expect(ids(feed)).toEqual(all)

  const calls = asked.length
  await feed.onReachBottom()
  expect(asked).toHaveLength(calls)
  expect(uni.showToast).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: '已经到底了!' }))

  await feed.getGoodsList({ categoryId: 8 })
  expect(asked.at(-1)).toEqual({ categoryId: 8, sort: 'retail_price', order: 'desc', page: 1, size: 10 })
})

test('where pages stay large after a sort no row is missing either', async () => {
  const feed = await feedWith(2, { staysLarge: true })
  await feed.openSortFilter('priceSort')
  await feed.onReachBottom()
  await feed.onReachBottom()
  expect(asked.slice(-2)).toMatchObject([
    { page: 2, size: 20 },
    { page: 3, size: 20 },
  ])
  expect(ids(feed)).toEqual(all)
})

test('sold goods are left out, and a refused page comes again', async () => {
  const feed = await feedWith(1, { unsold: true })
  errno = 502
  await feed.onReachBottom()
  expect(ids(feed)).toEqual([1, 2, 4, 5, 7, 8, 10])
  errno = 0
  await feed.onReachBottom()
  expect(ids(feed)).toHaveLength(14)
})

test('several questions fill one list, which has no goods twice and goes on until all are answered', async () => {
  const feed = useProductList()
  await feed.getGoodsList([{ subject: '人物' }, { subject: '动物' }])
  expect(ids(feed)).toEqual(all.slice(0, 10))
  await feed.onReachBottom()
  expect(asked.map(({ subject, page }) => [subject, page])).toEqual([
    ['人物', 1],
    ['动物', 1],
    ['人物', 2],
    ['动物', 2],
  ])
  while (!feed.list.ended) await feed.onReachBottom()
  expect(ids(feed)).toEqual(all)

  // many are not asked at once
  asked.length = 0
  await feed.getGoodsList(Array.from({ length: 8 }, (_, age) => ({ age })))
  expect(asked.map(({ age }) => age)).toEqual([0, 1, 2, 3, 4, 5])
  await feed.onReachBottom()
  expect(asked.slice(6, 9).map(({ age, page }) => [age, page])).toEqual([
    [6, 1],
    [7, 1],
    [0, 2],
  ])
})
