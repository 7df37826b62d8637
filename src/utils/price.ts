// New code shows amounts with `Price.vue`, and uses `formatYuan` inside sentences.
// The other functions implement the different rounding rules of existing pages.

import Big from 'big.js'
import { getSystemInfo } from './display'
import { createIdRange } from './ids'
import { toDecimal, isUnknownAmount, type Amount } from './money'

type PriceValue = number | string | null | undefined

/** Adds thousands separators: "4600" becomes "4,600". Text with separators or without a number stays unchanged. */
const groupThousands = (amountText: string) =>
  amountText.replace(/^(-?\d+)/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, ','))

const UNKNOWN_AMOUNT = 'NaN'

/**
 * The usual format of amounts: 4600 is "4,600", 19.9 is "19.90", an unknown amount is "--". Text without a number stays
 * unchanged.
 */
export const formatAmount = (amount: number | string) =>
  String(amount) === UNKNOWN_AMOUNT
    ? '--'
    : groupThousands(String(amount)).replace(/\.0+$/, '').replace(/\.\d$/, '$&0')

/** Like `formatAmount`, with a currency sign, for use inside sentences. */
export const formatYuan = (amount: number | string) => `￥${formatAmount(amount)}`

/** Rounds half up and always shows two decimals: "1.65", "17.00". */
export const formatCents = (amount: Amount) =>
  isUnknownAmount(amount) ? UNKNOWN_AMOUNT : toDecimal(amount).toFixed(2)

/**
 * Formats proceeds, bids and deposits of card resales. Unlike `formatCents`, it rounds the floating-point
 * number, which can be slightly too small: 0.285 becomes "0.28".
 */
export const formatResaleAmount = (amount: Amount) =>
  (isUnknownAmount(amount) ? NaN : toDecimal(amount).toNumber()).toFixed(2)

const countDecimals = (amount: Big) => Math.max(0, amount.c.length - 1 - amount.e)

/** Price minus reduction, with as many decimals as the more precise of the two: 199.9 - 169.915 is "29.985". */
export function formatReducedPrice(price: Amount, reduction: Amount): string {
  const [decimalPrice, decimalReduction] = [toDecimal(price), toDecimal(reduction)]
  return decimalPrice
    .minus(decimalReduction)
    .toFixed(Math.max(countDecimals(decimalPrice), countDecimals(decimalReduction)))
}

/** Ids of products for which all pages show "敬请期待" (coming soon) instead of a price. */
const IDS_UNPRICED_ON_ALL_PAGES = new Set(createIdRange(21001, 21694))
/** Ids of products for which `formatPrice` shows "敬请期待" instead of a price. */
const IDS_UNPRICED_BY_FORMAT_PRICE = new Set([...IDS_UNPRICED_ON_ALL_PAGES, ...createIdRange(21701, 21708)])

const formatRounded = (price: number) => groupThousands(new Big(price).round(3).toFixed())

function formatUnlessUnpriced(
  price: PriceValue,
  isUnpriced: boolean,
  format: (price: number) => string,
): string {
  if (isUnpriced) return '敬请期待'
  const amount = parseFloat(String(price))
  return Number.isFinite(amount) ? format(amount) : UNKNOWN_AMOUNT
}

let osName: string | undefined
/** Reads the system info only once. It measures the screen, which would be too slow for lists with hundreds of prices. */
const isIos = () => (osName ??= getSystemInfo().osName) === 'ios'

/**
 * Rounds a price to three decimals, and adds no currency sign: 1234.56789 becomes "1,234.568". For the products in
 * `IDS_UNPRICED_BY_FORMAT_PRICE`, returns "敬请期待" (coming soon).
 */
export const formatPrice = (price: PriceValue, productId?: number | string) =>
  formatUnlessUnpriced(price, IDS_UNPRICED_BY_FORMAT_PRICE.has(productId as number), formatRounded)

/**
 * The price format of some older pages. Unlike `formatPrice`, it rounds only on iOS and keeps all decimals on Android,
 * and it has a shorter list of unpriced products.
 */
export const formatLegacyPrice = (price: PriceValue, productId?: number | string) =>
  formatUnlessUnpriced(price, IDS_UNPRICED_ON_ALL_PAGES.has(Number(productId)), (amount) =>
    isIos() ? formatRounded(amount) : groupThousands(String(amount)),
  )
