import { toMs } from '@/utils/time'

interface RowPage<Row> {
  rows: readonly Row[]
  pageCount: number
}

/**
 * Loads the page that contains the newest rows. Some lists start with the newest row, others end with the
 * newest row. The times on the first page show the order.
 */
export async function fetchNewestRows<Row>(
  loadPage: (page: number) => Promise<RowPage<Row>>,
  timeOf: (row: Row) => string,
): Promise<readonly Row[]> {
  const firstPage = await loadPage(1)
  const { rows, pageCount } = firstPage
  if (pageCount < 2) return rows
  const isNewestLast = toMs(timeOf(rows[0])) < toMs(timeOf(rows[rows.length - 1]))
  if (!isNewestLast) return rows
  // the last page may contain only a few rows, so the page before it is loaded as well
  const [previousPage, lastPage] = await Promise.all([
    pageCount > 2 ? loadPage(pageCount - 1) : firstPage,
    loadPage(pageCount),
  ])
  return [...previousPage.rows, ...lastPage.rows]
}
