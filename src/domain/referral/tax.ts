import { multiply, subtract } from '@/utils/money'

const TAX_FREE_AMOUNT = 800

/** The amount of a withdrawal after income tax, according to the tax table on the withdrawal page. */
export function calculateAmountAfterTax(amount: number): number {
  if (amount < TAX_FREE_AMOUNT) return amount
  if (amount < 4000) return subtract(amount, multiply(subtract(amount, TAX_FREE_AMOUNT), 0.2))
  const [rate, deduction] = amount < 20_000 ? [0.2, 0] : amount < 50_000 ? [0.3, 2000] : [0.4, 7000]
  return subtract(amount, subtract(multiply(amount, 0.8, rate), deduction))
}
