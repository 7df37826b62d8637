import { add, multiply, roundToCents } from '@/utils/money'

/** The fee that a buyer pays to the platform on top of a collector's price. */
export const buyerFee = (price: number) => roundToCents(multiply(price, 0.01))

const INVITEE_SHARE = 0.3

/** Total price of boxes; invitees pay 30 %. */
export const boxTotal = (price: number, count: number, isInviteePrice: boolean) =>
  multiply(price, count, isInviteePrice ? INVITEE_SHARE : 1)

/** Total price of a collector's card, including the fee. */
export const resaleTotal = (price: number) => add(price, buyerFee(price))

/** Highest total for boxes in a single payment, in yuan. */
export const MAX_BOX_TOTAL = 30_000
