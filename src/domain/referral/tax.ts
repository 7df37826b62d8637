import { multiply, roundToCents, subtract } from '@/utils/money'

const TAX_FREE_AMOUNT = 800

/** Income tax according to the tax table on the withdrawal page. */
function calculateTax(amount: number): number {
  if (amount < TAX_FREE_AMOUNT) return 0
  if (amount < 4000) return multiply(subtract(amount, TAX_FREE_AMOUNT), 0.2)
  const [rate, deduction] = amount < 20_000 ? [0.2, 0] : amount < 50_000 ? [0.3, 2000] : [0.4, 7000]
  return subtract(multiply(amount, 0.8, rate), deduction)
}

/** The amount of a withdrawal after income tax, rounded to cents. */
export const calculateAmountAfterTax = (amount: number) =>
  roundToCents(subtract(amount, calculateTax(amount)))
