import { divide, multiply } from '@/utils/money'
import { formatCents, formatResaleAmount } from '@/utils/price'

/** The seller's share of a fixed price after the fee, for example "19.00" of 20. */
export const formatProceeds = (price: number | string) => formatResaleAmount(multiply(price, 0.95))

/** The winning bid, calculated from the paid amount, which includes a fee of 1 %. */
export const bidFromPaidAmount = (paid: number) => Number(formatResaleAmount(divide(paid, 1.01)))

/** The deposit for bidding on a card with this starting price. */
export const formatDeposit = (startPrice: number | string) => formatResaleAmount(multiply(startPrice, 0.05))

/** The winner's fee, and the total with that fee. */
export const formatCommission = (bid: number) => formatCents(multiply(bid, 0.01))
export const formatAmountDue = (bid: number) => formatCents(multiply(bid, 1.01))
