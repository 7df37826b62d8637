import { minimumBidAt } from '@/domain/lot/lotState'
import { add, roundToCents } from '@/utils/money'
import type { AuctionState, CardAuction } from './records'

/** The two amounts that a bidder can choose at once. Where a first bid `mayStart`, it can be the starting price. */
export function offersOf(
  { startPrice, increaseRate }: Pick<CardAuction, 'startPrice' | 'increaseRate'>,
  { count, info }: Pick<AuctionState, 'count'> & { info?: { bidPrice: number } | null },
  mayStart: boolean,
): [number, number] {
  const first = minimumBidAt(info?.bidPrice ?? startPrice, mayStart && !count, increaseRate)
  return [first, roundToCents(add(first, increaseRate))]
}

/** An amount that the bidder has typed, or what is wrong with it. */
export function typedBid(text: string, least: number): number | string {
  const amount = Number(text)
  if (!amount) return '请输入正确价格'
  return amount < least ? '输入价格过低' : amount
}
