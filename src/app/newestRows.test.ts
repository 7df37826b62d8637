import { expect, test } from 'vitest'
import { fetchNewestRows } from './newestRows'

const times = Array.from({ length: 25 }, (_, hour) => new Date(2026, 4, 1, hour).toISOString())
const load = (rows: string[]) => async (page: number) => ({
  rows: rows.slice(page * 10 - 10, page * 10),
  pages: Math.ceil(rows.length / 10),
})

test.each([
  ['on top', [...times].reverse(), 10],
  ['at the end', times, 15],
  ['of a single page', times.slice(-3), 3],
  ['of none', [], 0],
])('finds a new row %s', async (_, rows, count) => {
  const found = await fetchNewestRows(load(rows), (time) => time)
  expect(found).toHaveLength(count)
  if (count) expect(found).toContain(times[24])
})
