import { shallowReactive } from 'vue'
import type { CardRow } from './records'

type Bids = Required<Pick<CardRow, 'bidPrice' | 'bidCount'>>

/** How far the bids went on the lots that were looked at, by goods id. */
const seen = shallowReactive(new Map<number, Bids>())

export const rememberBids = (id: number, bids: Bids) => void seen.set(id, bids)

/** A row as its list told it, or with the bids that were seen later: their number only grows. */
export function withLatestBids(row: CardRow): CardRow {
  const later = seen.get(row.id)
  return later && later.bidCount > (row.bidCount ?? 0) ? { ...row, ...later } : row
}
