import { toMs } from '@/utils/time'

interface RowPage<Row> {
  rows: readonly Row[]
  pageCount: number
}

/**
 * Loads the newest rows of a list, which are on its first or on its last page. The times on the first page
 * show whether the list starts or ends with the newest row.
 */
export async function fetchNewestRows<Row>(
  loadPage: (page: number) => Promise<RowPage<Row>>,
  getTime: (row: Row) => string,
): Promise<readonly Row[]> {
  const firstPage = await loadPage(1)
  const { rows, pageCount } = firstPage
  if (pageCount < 2) return rows
  const isNewestLast = toMs(getTime(rows[0])) < toMs(getTime(rows[rows.length - 1]))
  if (!isNewestLast) return rows
  // the last page may contain only a few rows, so the page before it is loaded as well
  const [previousPage, lastPage] = await Promise.all([
    pageCount > 2 ? loadPage(pageCount - 1) : firstPage,
    loadPage(pageCount),
  ])
  return [...previousPage.rows, ...lastPage.rows]
}
