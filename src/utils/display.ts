import Big from 'big.js'
import dayjs from 'dayjs'
import { toMs } from './time'
import { fromTo } from './ids'

type Text = string | null | undefined
type Id = number | string | null | undefined

const units = ['', '万', '亿', '万亿']

/** A count; from 10000 on with a Chinese unit. */
export function numberFormat(count: number | string | null | undefined): string {
  const n = Number(count ?? 0)
  if (!(n >= 10000)) return String(count ?? 0)
  const power = Math.min(Math.floor(Math.log(n) / Math.log(10000)), 3)
  return (n / 10000 ** power).toFixed(2) + units[power]
}

/** Goods that show "敬请期待" in place of a price. */
const unpriced = new Set(fromTo(21001, 21694))
const unpricedInMostViews = new Set([...unpriced, ...fromTo(21701, 21708)])

/** Thousands set apart: 4600 is "4,600"; what is grouped already, or no number, stays. */
export const grouped = (digits: string) =>
  digits.replace(/^(-?\d+)/, (whole) => whole.replace(/\B(?=(\d{3})+$)/g, ','))

/** A sum as it stands everywhere: 4600 is "4,600", 19.9 "19.90"; what is no number stays. */
export const sumText = (amount: number | string) =>
  grouped(String(amount)).replace(/\.0+$/, '').replace(/\.\d$/, '$&0')
/** The same in a sentence. */
export const yuan = (amount: number | string) => `￥${sumText(amount)}`

const localeText = (price: number) => grouped(new Big(price).round(3).toFixed())

function priceText(price: Id, isUnpriced: boolean, write: (price: number) => string): string {
  if (isUnpriced) return '敬请期待'
  const amount = parseFloat(String(price))
  return Number.isFinite(amount) ? write(amount) : 'NaN'
}

export const sys = () => uni.getSystemInfoSync()
export const os = () => sys().platform

let osName: string | undefined
/** Asked once: a list writes hundreds of prices, and each question measures the screen. */
const isApple = () => (osName ??= sys().osName) === 'ios'

/** Price and count texts of most views; new ones show a sum in `Price.vue`, or by `yuan` in a sentence. */
export const filter = {
  numberFormat,
  priceToLocaleString: (price: Id, _brandId?: Id, goodsId?: Id) =>
    priceText(price, unpricedInMostViews.has(goodsId as number), localeText),
}

/** The same for the pages whose list of unpriced goods is shorter and takes ids as texts, too. */
export const priceModule = {
  numberFormat,
  priceToLocaleString: (price: Id, _brandId?: Id, goodsId?: Id) =>
    priceText(price, unpriced.has(Number(goodsId)), (amount) =>
      isApple() ? localeText(amount) : grouped(String(amount)),
    ),
}

/** From which amount on a coupon can be used. */
export const condition = (coupon: { useCondition?: number | string; min?: number | string }) =>
  Number(coupon.useCondition) === 1 ? `满${coupon.min}可用` : '无条件使用'

/** A date without its year. */
export const filterDate = <Date extends Text>(date: Date) => (date ? date.slice(5) : date)

/** A user's name for the eyes of others. */
export function filterName(name: Text): string {
  if (!name) return 'no-name'
  return name.length < 4 ? name : `${name[0]}**${name[name.length - 1]}`
}

/** Keeps the ends of a number and hides what lies between: 3 and 4 for phones, 6 and 4 for cards. */
export const mask = (text: Text, head: number, tail: number) =>
  text ? `${text.slice(0, head)}****${text.slice(-tail)}` : ''

export const auctionDate = (time: string) => dayjs(toMs(time)).format('MM月DD日 HH:mm:ss')

const seconds = (ms: number) => Math.round(ms / 1000)

/** 0 while an auction runs, 1 before it, 2 after it. */
export function status(auction: { startTime: string; endTime: string }, now = Date.now()): 0 | 1 | 2 {
  if (seconds(now) >= seconds(toMs(auction.endTime))) return 2
  return seconds(now) >= seconds(toMs(auction.startTime)) ? 0 : 1
}

/** A whole number drawn from both bounds and all between; 0 for bounds that make no range. */
export const randomNumber = (lower: number, upper: number) =>
  lower >= 0 && upper > 0 && upper >= lower ? lower + Math.floor(Math.random() * (upper - lower + 1)) : 0
