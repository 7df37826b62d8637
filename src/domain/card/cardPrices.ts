import { add, multiply, roundToCents } from '@/utils/money'

/** The fee of 1 % that the platform adds to the price of another collector's card. */
export const calculateBuyerFee = (price: number) => roundToCents(multiply(price, 0.01))

/** Users who were invited pay only this share of the price of a box. */
const INVITEE_PRICE_SHARE = 0.3

export const calculateBoxTotal = (pricePerBox: number, count: number, isInviteePrice: boolean) =>
  multiply(pricePerBox, count, isInviteePrice ? INVITEE_PRICE_SHARE : 1)

export const calculateResaleTotal = (price: number) => add(price, calculateBuyerFee(price))

/** The highest amount that can be paid for boxes in a single payment, in yuan. */
export const MAX_BOX_TOTAL = 30_000
