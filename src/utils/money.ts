import Big from 'big.js'

/** Yuan, as the server sends them or as they are typed; nothing readable counts as 0. */
export type Amount = number | string | null | undefined

export function toDecimal(amount: Amount): Big {
  try {
    return new Big(amount || 0)
  } catch {
    return new Big(0)
  }
}

/** A price that the platform has not told: whatever is computed from it is as unknown, and nobody pays it. */
export const isUnknownAmount = (amount: Amount) => Number.isNaN(amount)

const over = (amounts: Amount[], join: (left: Big, right: Big) => Big) =>
  amounts.some(isUnknownAmount) ? NaN : amounts.map(toDecimal).reduce(join).toNumber()

/** Each step is computed on decimals and is exact: `add(0.1, 0.2)` is 0.3. */
export const add = (...amounts: Amount[]) => over(amounts, (left, right) => left.plus(right))
export const subtract = (...amounts: Amount[]) => over(amounts, (left, right) => left.minus(right))
export const multiply = (...amounts: Amount[]) => over(amounts, (left, right) => left.times(right))
export const divide = (amount: Amount, by: number) => over([amount, by], (left, right) => left.div(right))

/** An amount while it is typed: digits and one dot, for which some phones' keys have a comma. */
export function cleanAmountInput(text: string) {
  const [whole, ...cents] = text
    .replace(/[,，。]$/, '.')
    .replace(/[^\d.]/g, '')
    .split('.')
  return cents.length ? `${whole}.${cents.join('')}` : whole
}

/** To a hundredth, halves up: 1.65, 17. */
export const roundToCents = (amount: Amount) =>
  isUnknownAmount(amount) ? NaN : toDecimal(amount).round(2).toNumber()

/** The share of the price that a discount coupon leaves, in tenths: 0.85 is "8.5". */
export const discountInTenths = (rate: Amount) => toDecimal(rate).times(10).toFixed(1)

/** 0.05 is "5.00%". */
export const formatPercent = (rate: Amount) => `${toDecimal(rate).times(100).toFixed(2)}%`
