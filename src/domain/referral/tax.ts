import { multiply, subtract } from '@/utils/money'

const POCKET = 800

/** What income tax leaves of a withdrawal, by the table that the withdrawal page shows. */
export function afterTax(amount: number): number {
  if (amount < POCKET) return amount
  if (amount < 4000) return subtract(amount, multiply(subtract(amount, POCKET), 0.2))
  const [rate, deduction] = amount < 20_000 ? [0.2, 0] : amount < 50_000 ? [0.3, 2000] : [0.4, 7000]
  return subtract(amount, subtract(multiply(amount, 0.8, rate), deduction))
}
