import { multiply, toCents } from '@/utils/money'

const NO_CHAIN = 'ba159f775ae6...'

/** The one chain id that the row at this place of a list shows. */
export const chainAt = (chain: readonly (string | null)[] | null | undefined, place: number) =>
  chain?.[0] ? (chain[place] ?? chain[0]) : NO_CHAIN

/** What a buyer pays the platform on top of a collector's price. */
export const buyerFee = (price: number) => toCents(multiply(price, 0.01))
