import { multiply, reducedText, type Amount } from '@/utils/money'

/** What the buyer has chosen to buy, as the home hands it to the order page. */
export interface PayRecord {
  /** 1: at the price for invited guests. */
  couponUser: 0 | 1
  /** Yuan, before any coupon. */
  goodsPrice: number
  /** What the chain takes, where the buyer has chosen that. */
  NFTPrice: number
  goodsId: number
  goodsSn: string
  productId: number
  goodsName: string
  picUrl: string
  brandId: number
  /** The private signature of the buyer … */
  source: string
  /** … and what it can be read with. */
  password?: string
}

/** Of the first chosen coupon. */
export interface Saving {
  /** In tenths: 8.5 leaves 0.85 of the price. */
  discount?: Amount
  /** Yuan off. */
  reduction?: Amount
}

const GUEST_SHARE = 0.3

/** What is to be paid and what the coupon takes off, exact to the last decimal. */
export function dealOf(
  { goodsPrice, couponUser }: Pick<PayRecord, 'goodsPrice' | 'couponUser'>,
  { discount, reduction }: Saving,
): { total: number | string; decrease: number | string } {
  if (couponUser) return { total: multiply(goodsPrice, GUEST_SHARE), decrease: 0 }
  let total: number | string = goodsPrice || 0
  let decrease: number | string = 0
  if (Number(discount)) {
    const rest = multiply(total, discount, 0.1)
    decrease = reducedText(total, rest)
    total = rest
  }
  if (Number(reduction)) {
    decrease = reduction!
    total = reducedText(total, reduction)
  }
  return { total: Number(total) < 0 ? 0 : total, decrease }
}
