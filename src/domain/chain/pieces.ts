import '@/domain/lot/records'
import type { ProductDetails, ProductInfo } from '@/domain/product/detail/record'
import type { CardRow } from '@/domain/product/records'
import { apiPath, apiTable, type Endpoint, type Replies } from '@/utils/apiTable'
import { dataOrThrow, isDefinitiveReply, toApiError, request } from '@/utils/request'

/** What is bid for a lot stands beside its record. */
function withBids({ info, auction_info: lot }: ProductDetails): ProductInfo & CardRow {
  if (!lot) return info
  const [last] = lot.bid_records.records ?? []
  return {
    ...info,
    startingPrice: lot.auction.startingPrice,
    bidCount: last ? lot.bid_records.count : 0,
    bidPrice: last?.bidPrice,
  }
}

/** The piece with a number, or nothing where there is none. Rejects when nobody knows. */
export async function pieceOf(id: string): Promise<(ProductInfo & CardRow) | null> {
  const reply = await request(apiTable.GoodsDetail, { id })
  if (!isDefinitiveReply(reply)) throw toApiError(reply)
  return reply.errno === 0 ? withBids(reply.data) : null
}

/** A number as one part of an address, whatever was typed: others lead to another endpoint. */
const isNumber = (id: string) => !/^\.{0,2}$/.test(id)

/** What the chain has under a piece's number; nothing for a piece that it does not know. */
export async function onChain<Key extends 'ChainArtInfo' | 'ChainArtTrust' | 'ChainExchange'>(
  key: Key,
  typed: string,
): Promise<Replies[Key] | null> {
  const id = typed.replace(/\s/g, '')
  if (isNumber(id)) return dataOrThrow(request(apiPath(key, id) as Endpoint<Replies[Key]>))
  // that there is nothing is for the server to say
  await pieceOf(typed)
  return null
}
