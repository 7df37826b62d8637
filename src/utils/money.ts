import Big from 'big.js'
import { toHalfWidth } from './numericInput'

/**
 * An amount in yuan, as sent by the server or typed by the user. Missing and invalid amounts count as 0, but NaN means
 * that the price is unknown.
 */
export type Amount = number | string | null | undefined

export function toDecimal(amount: Amount): Big {
  try {
    return new Big(amount || 0)
  } catch {
    return new Big(0)
  }
}

/**
 * Whether the amount is NaN, which means that the server did not send the price. A sum that includes an unknown price
 * is unknown, too, and can't be paid.
 */
export const isUnknownAmount = (amount: Amount) => Number.isNaN(amount)

const reduceAmounts = (amounts: Amount[], operation: (left: Big, right: Big) => Big) =>
  amounts.some(isUnknownAmount) ? NaN : amounts.map(toDecimal).reduce(operation).toNumber()

// Calculations use decimals, without floating-point errors: `add(0.1, 0.2)` is 0.3.
export const add = (...amounts: Amount[]) => reduceAmounts(amounts, (left, right) => left.plus(right))
export const subtract = (...amounts: Amount[]) => reduceAmounts(amounts, (left, right) => left.minus(right))
export const multiply = (...amounts: Amount[]) => reduceAmounts(amounts, (left, right) => left.times(right))
export const divide = (amount: Amount, divisor: number) =>
  reduceAmounts([amount, divisor], (left, right) => left.div(right))

/**
 * Reduces typed text to digits and one dot. Some keyboards have no dot key, so a comma at the end becomes a dot. Up to two
 * decimals can follow the comma, because fast users type them before the dot is displayed.
 */
export function cleanAmountInput(text: string) {
  const [integer, ...decimals] = toHalfWidth(text)
    .replaceAll('。', '.')
    .replace(/,(\d{0,2})$/, '.$1')
    .replace(/[^\d.]/g, '')
    .split('.')
  return decimals.length ? `${integer}.${decimals.join('')}` : integer
}

/** Rounds to two decimals, half up. */
export const roundToCents = (amount: Amount) =>
  isUnknownAmount(amount) ? NaN : toDecimal(amount).round(2).toNumber()

/** The remaining price as tenths, the Chinese way to state a discount: 0.85 is "8.5" (15% off). */
export const toDiscountInTenths = (rate: Amount) => toDecimal(rate).times(10).toFixed(1)

/** 0.05 becomes "5.00%". */
export const formatPercent = (rate: Amount) => `${toDecimal(rate).times(100).toFixed(2)}%`
