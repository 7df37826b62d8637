import { divide, multiply } from '@/utils/money'
import { formatCents, formatResaleAmount } from '@/utils/price'

/** What a seller gets of a fixed price: "19.00" of 20. */
export const proceedsText = (price: number | string) => formatResaleAmount(multiply(price, 0.95))

/** The bid in what its winner has paid, with the platform's share on top. */
export const bidIn = (paid: number) => Number(formatResaleAmount(divide(paid, 1.01)))

/** What bidders leave with the platform for a card that starts at this price. */
export const depositText = (startPrice: number | string) => formatResaleAmount(multiply(startPrice, 0.05))

/** What the winner of a card pays the platform, and what altogether. */
export const commissionText = (bid: number) => formatCents(multiply(bid, 0.01))
export const dueText = (bid: number) => formatCents(multiply(bid, 1.01))
