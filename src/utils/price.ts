// New code shows a sum in `Price.vue`, and writes it by `yuan` in a sentence.
// The others stand for the pages whose rules they carry.

import Big from 'big.js'
import { formatCount, systemInfo } from './display'
import { idsFromTo } from './ids'
import { toDecimal, isUnknownAmount, type Amount } from './money'

type Id = number | string | null | undefined

/** Thousands set apart: 4600 is "4,600"; what is grouped already, or no number, stays. */
export const groupThousands = (digits: string) =>
  digits.replace(/^(-?\d+)/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, ','))

const UNKNOWN = 'NaN'

/** A sum as it stands everywhere: 4600 is "4,600", 19.9 "19.90", an unknown one "--"; other words stay. */
export const formatAmount = (amount: number | string) =>
  String(amount) === UNKNOWN
    ? '--'
    : groupThousands(String(amount)).replace(/\.0+$/, '').replace(/\.\d$/, '$&0')

/** The same in a sentence. */
export const formatYuan = (amount: number | string) => `￥${formatAmount(amount)}`

/** To a hundredth, halves up, both decimals always written: "1.65", "17.00". */
export const formatCents = (amount: Amount) =>
  isUnknownAmount(amount) ? UNKNOWN : toDecimal(amount).toFixed(2)

/** What resellers of cards are promised: a half goes where the double lies, so 0.285 is "0.28". */
export const formatResaleAmount = (amount: Amount) =>
  (isUnknownAmount(amount) ? NaN : toDecimal(amount).toNumber()).toFixed(2)

const decimals = (amount: Big) => Math.max(0, amount.c.length - 1 - amount.e)

/** A price less a reduction, with as many decimals as the finer of the two: 199.9 less 169.915 is "29.985". */
export function formatReducedPrice(price: Amount, reduction: Amount): string {
  const [from, less] = [toDecimal(price), toDecimal(reduction)]
  return from.minus(less).toFixed(Math.max(decimals(from), decimals(less)))
}

/** Goods that show "敬请期待" in place of a price. */
const unpriced = new Set(idsFromTo(21001, 21694))
const unpricedInMostViews = new Set([...unpriced, ...idsFromTo(21701, 21708)])

const localeText = (price: number) => groupThousands(new Big(price).round(3).toFixed())

function priceText(price: Id, isUnpriced: boolean, write: (price: number) => string): string {
  if (isUnpriced) return '敬请期待'
  const amount = parseFloat(String(price))
  return Number.isFinite(amount) ? write(amount) : UNKNOWN
}

let osName: string | undefined
/** Asked once: a list writes hundreds of prices, and each question measures the screen. */
const isApple = () => (osName ??= systemInfo().osName) === 'ios'

/** Price and count texts of most views. */
export const defaultPriceFormat = {
  numberFormat: formatCount,
  priceToLocaleString: (price: Id, _brandId?: Id, goodsId?: Id) =>
    priceText(price, unpricedInMostViews.has(goodsId as number), localeText),
}

/** The same for the pages whose list of unpriced goods is shorter and takes ids as texts, too. */
export const alternativePriceFormat = {
  numberFormat: formatCount,
  priceToLocaleString: (price: Id, _brandId?: Id, goodsId?: Id) =>
    priceText(price, unpriced.has(Number(goodsId)), (amount) =>
      isApple() ? localeText(amount) : groupThousands(String(amount)),
    ),
}
