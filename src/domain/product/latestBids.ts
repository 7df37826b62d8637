import { shallowReactive } from 'vue'
import type { CardRow } from './records'

type Bids = Required<Pick<CardRow, 'bidPrice' | 'bidCount'>>

/** The latest bids of the lots whose pages the user has opened, by product id. */
const latestBids = shallowReactive(new Map<number, Bids>())

export const rememberBids = (id: number, bids: Bids) => void latestBids.set(id, bids)

/**
 * Updates a product in a list with the bids that the user has seen on the lot's page. Bids are never removed, so the
 * data with more bids is newer.
 */
export function applyLatestBids(product: CardRow): CardRow {
  const knownBids = latestBids.get(product.id)
  return knownBids && knownBids.bidCount > (product.bidCount ?? 0) ? { ...product, ...knownBids } : product
}
