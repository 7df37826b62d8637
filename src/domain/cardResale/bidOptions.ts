import { calculateMinimumBid } from '@/domain/lot/lotState'
import { add, roundToCents } from '@/utils/money'
import type { BidState, CardAuction } from './records'

/**
 * Returns the two lowest possible bids, which are displayed as buttons. With `allowsStartingPrice`, the first bid of an
 * auction can equal the starting price. Otherwise it has to be one increment higher.
 */
export function suggestBids(
  { startPrice, increaseRate }: Pick<CardAuction, 'startPrice' | 'increaseRate'>,
  { count, info }: Pick<BidState, 'count'> & { info?: { bidPrice: number } | null },
  allowsStartingPrice: boolean,
): [number, number] {
  const lowestBid = calculateMinimumBid(
    info?.bidPrice ?? startPrice,
    allowsStartingPrice && !count,
    increaseRate,
  )
  return [lowestBid, roundToCents(add(lowestBid, increaseRate))]
}

/** Converts a typed bid to a number, or returns an error message if the bid is invalid. */
export function parseBid(text: string, minimum: number): number | string {
  const amount = Number(text)
  if (!amount) return '请输入正确价格'
  return amount < minimum ? '输入价格过低' : amount
}
