import { shallowReactive } from 'vue'
import { SaleType, type CardRow } from './records'

type Bids = Required<Pick<CardRow, 'bidPrice' | 'bidCount'>>

/** The latest bids of the lots whose pages the user has opened, by product id. */
const latestBids = shallowReactive(new Map<number, Bids>())

export const rememberBids = (id: number, bids: Bids) => void latestBids.set(id, bids)

/**
 * Updates a product in a list with the bids that the user has seen on the lot's page. Bids are never removed, so the
 * data with more bids is newer.
 */
export function applyLatestBids<Product extends Pick<CardRow, 'id' | 'saleType' | 'bidCount'>>(
  product: Product,
): Product {
  const knownBids = latestBids.get(product.id)
  if (!knownBids || knownBids.bidCount <= (product.bidCount ?? 0)) return product
  // Some lists show `retailPrice` as the current price of a lot. If the server now offers the lot at a fixed price,
  // `retailPrice` is that price, and must not be replaced with a bid.
  const isLot = product.saleType === SaleType.auction
  return { ...product, ...knownBids, ...(isLot && { retailPrice: knownBids.bidPrice }) }
}
