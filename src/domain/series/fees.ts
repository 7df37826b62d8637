import { add, multiply, subtract, roundToCents, type Amount } from '@/utils/money'

/** Blockchain fee for each transfer, in yuan. */
export const GAS_FEE = 1

/** The total that a buyer pays for a consigned copy. */
export const addGasFee = (price: Amount) => add(price, GAS_FEE)

const PLATFORM_SHARE = 0.05

/**
 * Splits the price of a consigned copy. Platform and creators get shares rounded to the cent, the seller gets the rest.
 * `royalty` is a percentage.
 */
export function splitSalePrice(price: Amount, royalty: number) {
  const platform = roundToCents(multiply(price, PLATFORM_SHARE))
  const creators = roundToCents(multiply(price, royalty, 0.01))
  return { platform, creators, seller: roundToCents(subtract(price, platform, creators)) }
}
