import { toServerDate, toMs } from './time'

type Text = string | null | undefined

const units = ['', '万', '亿', '万亿']

/** A count; from 10000 on with a Chinese unit. */
export function formatCount(count: number | string | null | undefined): string {
  const n = Number(count ?? 0)
  if (!(n >= 10000)) return String(count ?? 0)
  const power = Math.min(Math.floor(Math.log(n) / Math.log(10000)), 3)
  return (n / 10000 ** power).toFixed(2) + units[power]
}

export const systemInfo = () => uni.getSystemInfoSync()
export const osPlatform = () => systemInfo().platform

/** From which amount on a coupon can be used; nothing when there is one that is not told. */
export function couponConditionText({
  useCondition,
  min,
}: {
  useCondition?: number | string
  min?: number | string
}) {
  if (Number(useCondition) !== 1) return '无条件使用'
  return min === undefined ? '' : `满${min}可用`
}

/** A date without its year. Every page may ask for it, though none does now. */
export const withoutYear = <Date extends Text>(date: Date) => (date ? date.slice(5) : date)

/** A label that stands apart from what it names. */
export const withoutColon = (label: string) => label.replace(/[：:]\s*$/, '')

/** A user's name for the eyes of others. */
export function maskName(name: Text): string {
  if (!name) return 'no-name'
  return name.length < 4 ? name : `${name[0]}**${name[name.length - 1]}`
}

/** Keeps the ends of a number and hides what lies between: 3 and 4 for phones, 6 and 4 for cards. */
export const maskMiddle = (text: Text, head: number, tail: number) =>
  text ? `${text.slice(0, head)}****${text.slice(-tail)}` : ''

export const formatAuctionTime = (time: string) => toServerDate(toMs(time)).format('MM月DD日 HH:mm:ss')

const seconds = (ms: number) => Math.round(ms / 1000)

/** 0 while an auction runs, 1 before it, 2 after it. */
export function auctionStatusAt(
  auction: { startTime: string; endTime: string },
  now = Date.now(),
): 0 | 1 | 2 {
  if (seconds(now) >= seconds(toMs(auction.endTime))) return 2
  return seconds(now) >= seconds(toMs(auction.startTime)) ? 0 : 1
}

/**
 * A whole number drawn from both bounds and all between; 0 for bounds that make no range. Every page may ask for it,
 * though none does now.
 */
export const randomInteger = (lower: number, upper: number) =>
  lower >= 0 && upper > 0 && upper >= lower ? lower + Math.floor(Math.random() * (upper - lower + 1)) : 0
