import { add, multiply, roundToCents } from '@/utils/money'

const NO_CHAIN = 'ba159f775ae6...'

/** The one chain id that the row at this place of a list shows. */
export const chainAt = (chain: readonly (string | null)[] | null | undefined, place: number) =>
  chain?.[0] ? (chain[place] ?? chain[0]) : NO_CHAIN

/** What a buyer pays the platform on top of a collector's price. */
export const buyerFee = (price: number) => roundToCents(multiply(price, 0.01))

const GUEST_SHARE = 0.3

/** What is paid for boxes, of which invited guests pay a part. */
export const boxTotal = (price: number, count: number, isGuestPrice: boolean) =>
  multiply(price, count, isGuestPrice ? GUEST_SHARE : 1)

/** What is paid for a collector's card. */
export const resaleTotal = (price: number) => add(price, buyerFee(price))

/** The most that one payment takes for boxes. */
export const MAX_CARDS_PER_PURCHASE = 30_000
