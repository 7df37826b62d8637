import { add, multiply, subtract, roundToCents, type Amount } from '@/utils/money'

/** Fee in yuan for recording a change of ownership on the blockchain. */
export const GAS_FEE = 1

/** The total that a buyer pays for a consigned copy. */
export const addGasFee = (price: Amount) => add(price, GAS_FEE)

const PLATFORM_FEE_RATE = 0.05

/**
 * Splits the price of a consigned copy between the platform, the creators and the seller. The seller gets what is left
 * after the rounded shares of the platform and the creators. `royalty` is the share of the creators in per cent.
 */
export function splitSalePrice(price: Amount, royalty: number) {
  const platformShare = roundToCents(multiply(price, PLATFORM_FEE_RATE))
  const creatorShare = roundToCents(multiply(price, royalty, 0.01))
  return {
    platformShare,
    creatorShare,
    sellerShare: roundToCents(subtract(price, platformShare, creatorShare)),
  }
}
