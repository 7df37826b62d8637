import { beforeEach, expect, test, vi } from 'vitest'
import { useProductList, type ProductListOptions } from './productList'

const PRODUCT_COUNT = 50
const sentQueries: Record<string, unknown>[] = []
let errno = 0

/** A server with 50 products, of which every third is sold. */
beforeEach(() => {
  sentQueries.length = 0
  errno = 0
  uni.request = vi.fn(({ data, success }) => {
    const { page, size } = data
    sentQueries.push(data)
    const ids = Array.from({ length: PRODUCT_COUNT }, (_, index) => index + 1).slice(
      (page - 1) * size,
      page * size,
    )
    const goodsList = ids.map((id) => ({ id, sold: id % 3 === 0 }))
    success({
      statusCode: 200,
      data: { errno, data: { goodsList, totalPages: Math.ceil(PRODUCT_COUNT / size) } },
    })
  }) as unknown as typeof uni.request
})

async function loadPages(pageCount: number, options: ProductListOptions = {}) {
  const products = useProductList(options)
  await products.load({ categoryId: 7 })
  for (let page = 1; page < pageCount; page++) await products.onReachBottom()
  return products
}
const getRowIds = ({ list }: ReturnType<typeof useProductList>) => list.rows.map(({ id }) => id)
const allIds = Array.from({ length: PRODUCT_COUNT }, (_, index) => index + 1)

test('sorting a product list reloads as many products as it already contains', async () => {
  const products = await loadPages(3)
  await products.sortBy('priceSort')
  expect(sentQueries.at(-1)).toEqual({ categoryId: 7, sort: 'retail_price', order: 'asc', page: 1, size: 30 })
  await products.onReachBottom()
  expect(sentQueries.at(-1)).toMatchObject({ page: 4, size: 10, order: 'asc' })
  await products.sortBy('priceSort')
  expect(sentQueries.at(-1)).toMatchObject({ page: 1, size: 40, order: 'desc' })
  await products.onReachBottom()
  expect(getRowIds(products)).toEqual(allIds)

  const requestCount = sentQueries.length
  await products.onReachBottom()
  expect(sentQueries).toHaveLength(requestCount)
  expect(uni.showToast).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: '已经到底了!' }))

  await products.load({ categoryId: 8 })
  expect(sentQueries.at(-1)).toEqual({
    categoryId: 8,
    sort: 'retail_price',
    order: 'desc',
    page: 1,
    size: 10,
  })
})

test('loads each product exactly once after sorting if `keepsPageSize` is set', async () => {
  const products = await loadPages(2, { keepsPageSize: true })
  await products.sortBy('priceSort')
  await products.onReachBottom()
  await products.onReachBottom()
  expect(sentQueries.slice(-2)).toMatchObject([
    { page: 2, size: 20 },
    { page: 3, size: 20 },
  ])
  expect(getRowIds(products)).toEqual(allIds)
})

test('hides sold products if `hidesSold` is set', async () => {
  const products = await loadPages(1, { hidesSold: true })
  expect(getRowIds(products)).toEqual([1, 2, 4, 5, 7, 8, 10])
})

test('repeats a failed request for more products when the user scrolls down', async () => {
  const products = await loadPages(1, { hidesSold: true })
  errno = 502
  await products.onReachBottom()
  expect(getRowIds(products)).toEqual([1, 2, 4, 5, 7, 8, 10])
  errno = 0
  await products.onReachBottom()
  expect(getRowIds(products)).toHaveLength(14)
})

test('merges the results of several queries into one list without duplicates', async () => {
  const products = useProductList()
  await products.load([{ subject: '人物' }, { subject: '动物' }])
  expect(getRowIds(products)).toEqual(allIds.slice(0, 10))
  await products.onReachBottom()
  expect(sentQueries.map(({ subject, page }) => [subject, page])).toEqual([
    ['人物', 1],
    ['动物', 1],
    ['人物', 2],
    ['动物', 2],
  ])
  while (!products.list.isComplete) await products.onReachBottom()
  expect(getRowIds(products)).toEqual(allIds)

  // at most six queries are sent at the same time
  sentQueries.length = 0
  await products.load(Array.from({ length: 8 }, (_, age) => ({ age })))
  expect(sentQueries.map(({ age }) => age)).toEqual([0, 1, 2, 3, 4, 5])
  await products.onReachBottom()
  expect(sentQueries.slice(6, 9).map(({ age, page }) => [age, page])).toEqual([
    [6, 1],
    [7, 1],
    [0, 2],
  ])
})
