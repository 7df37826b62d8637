import { toMs } from '@/utils/time'

interface Rows<Row> {
  rows: readonly Row[]
  /** How many pages there are. */
  pages: number
}

/**
 * The page that a new row comes to. The platform says of no list whether that is the first or the last one: the times
 * on the first one do.
 */
export async function fetchNewestRows<Row>(
  load: (page: number) => Promise<Rows<Row>>,
  timeOf: (row: Row) => string,
): Promise<readonly Row[]> {
  const first = await load(1)
  const { rows, pages } = first
  if (pages < 2) return rows
  const isNewestLast = toMs(timeOf(rows[0])) < toMs(timeOf(rows[rows.length - 1]))
  if (!isNewestLast) return rows
  // what comes from others meanwhile may just have begun another page
  const [former, last] = await Promise.all([pages > 2 ? load(pages - 1) : first, load(pages)])
  return [...former.rows, ...last.rows]
}
