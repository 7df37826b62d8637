import { expect, test } from 'vitest'
import { fetchNewestRows } from './newestRows'

const times = Array.from({ length: 25 }, (_, hour) => new Date(2026, 4, 1, hour).toISOString())
const createPageLoader = (rows: string[]) => async (page: number) => ({
  rows: rows.slice(page * 10 - 10, page * 10),
  pageCount: Math.ceil(rows.length / 10),
})

test.each([
  ['from the first page if the list starts with them', [...times].reverse(), 10],
  ['from the last two pages if the list ends with them', times, 15],
  ['of a list that has only one page', times.slice(-3), 3],
  ['without an error if the list is empty', [], 0],
])('fetchNewestRows loads the newest rows %s', async (_, rows, expectedCount) => {
  const loadedRows = await fetchNewestRows(createPageLoader(rows), (time) => time)
  expect(loadedRows).toHaveLength(expectedCount)
  if (expectedCount) expect(loadedRows).toContain(times[24])
})
