import { divide, multiply } from '@/utils/money'
import { formatCents, formatResaleAmount } from '@/utils/price'

/** The amount that the seller gets after a fee of 5 %, for example "19.00" for a price of 20 yuan. */
export const formatProceeds = (price: number | string) => formatResaleAmount(multiply(price, 0.95))

/** The winning bid, calculated from the amount that the winner paid. That amount includes a fee of 1 %. */
export const calculateBidFromPaidAmount = (paidAmount: number) =>
  Number(formatResaleAmount(divide(paidAmount, 1.01)))

/** The deposit that bidders pay, which is 5 % of the starting price. */
export const formatDeposit = (startPrice: number | string) => formatResaleAmount(multiply(startPrice, 0.05))

/** The fee that the winner of an auction pays, which is 1 % of the bid. */
export const formatCommission = (bid: number) => formatCents(multiply(bid, 0.01))
/** The bid and the fee of 1 %. */
export const formatAmountDue = (bid: number) => formatCents(multiply(bid, 1.01))
