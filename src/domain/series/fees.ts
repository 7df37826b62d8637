import { add, multiply, subtract, roundToCents, type Amount } from '@/utils/money'

/** What the chain takes for each transfer, in yuan. */
export const GAS = 1

/** What a buyer pays for a consigned copy. */
export const withGas = (price: Amount) => add(price, GAS)

const PLATFORM = 0.05

/** What becomes of a consignment's price: each share to the cent, the seller gets the rest. */
export function sharesOf(price: Amount, royalty: number) {
  const platform = roundToCents(multiply(price, PLATFORM))
  const creators = roundToCents(multiply(price, royalty, 0.01))
  return { platform, creators, seller: roundToCents(subtract(price, platform, creators)) }
}
