import '@/domain/lot/records'
import type { ProductDetails, ProductInfo } from '@/domain/product/detail/details'
import type { CardRow } from '@/domain/product/records'
import { apiPath, apiTable, type Endpoint, type Replies } from '@/utils/apiTable'
import { dataOrThrow, isDefinitiveReply, toApiError, request } from '@/utils/request'

/** Copies the bids of a lot, which the server returns separately, into the product. */
function addBids({ info, auction_info: lot }: ProductDetails): ProductInfo & CardRow {
  if (!lot) return info
  const [latestBid] = lot.bid_records.records ?? []
  return {
    ...info,
    startingPrice: lot.auction.startingPrice,
    bidCount: latestBid ? lot.bid_records.count : 0,
    bidPrice: latestBid?.bidPrice,
  }
}

/**
 * The product with this number, or null if there is none. Rejects if this is unknown because the server did not reply
 * or was busy.
 */
export async function fetchProduct(id: string): Promise<(ProductInfo & CardRow) | null> {
  const reply = await request(apiTable.GoodsDetail, { id })
  if (!isDefinitiveReply(reply)) throw toApiError(reply)
  return reply.errno === 0 ? addBids(reply.data) : null
}

/** Whether the id can be part of the request path. An empty id, "." or ".." would request another endpoint. */
const isSafePathSegment = (id: string) => !/^\.{0,2}$/.test(id)

/** Null if the product has no blockchain record. */
export async function fetchChainRecord<Key extends 'ChainArtInfo' | 'ChainArtTrust' | 'ChainExchange'>(
  recordType: Key,
  enteredId: string,
): Promise<Replies[Key] | null> {
  const id = enteredId.replace(/\s/g, '')
  if (isSafePathSegment(id)) return dataOrThrow(request(apiPath(recordType, id) as Endpoint<Replies[Key]>))
  // No product has such an id. The following request only finds out whether the server can be reached: if not, it
  // throws, and the page shows a connection error instead of "not found".
  await fetchProduct(enteredId)
  return null
}
