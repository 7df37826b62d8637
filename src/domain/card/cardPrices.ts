import { add, multiply, roundToCents } from '@/utils/money'

/** The fee that the buyer of a collector's card pays to the platform, in addition to the price. */
export const buyerFee = (price: number) => roundToCents(multiply(price, 0.01))

/** Invitees pay only this share of the price of a box. */
const INVITEE_SHARE = 0.3

/** Total price of several boxes. `price` is the price of one box. */
export const boxTotal = (price: number, count: number, isInviteePrice: boolean) =>
  multiply(price, count, isInviteePrice ? INVITEE_SHARE : 1)

/** Total price of a card that a collector sells, including the buyer's fee. */
export const resaleTotal = (price: number) => add(price, buyerFee(price))

/** The highest amount that can be paid for boxes in a single payment, in yuan. */
export const MAX_BOX_TOTAL = 30_000
