import { toMs } from '@/utils/time'

interface RowPage<Row> {
  rows: readonly Row[]
  pageCount: number
}

/**
 * Loads the page that contains the newest rows. Some lists start with the newest row, others end with it; the times
 * on the first page show which.
 */
export async function fetchNewestRows<Row>(
  load: (page: number) => Promise<RowPage<Row>>,
  timeOf: (row: Row) => string,
): Promise<readonly Row[]> {
  const first = await load(1)
  const { rows, pageCount } = first
  if (pageCount < 2) return rows
  const isNewestLast = toMs(timeOf(rows[0])) < toMs(timeOf(rows[rows.length - 1]))
  if (!isNewestLast) return rows
  // rows added by other users may just have started a new last page, so the page before it is included
  const [previous, last] = await Promise.all([pageCount > 2 ? load(pageCount - 1) : first, load(pageCount)])
  return [...previous.rows, ...last.rows]
}
