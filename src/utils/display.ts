import { toServerDate, toMs } from './time'

type OptionalText = string | null | undefined

const countUnits = ['', '万', '亿', '万亿']

/** Shortens counts from 10,000 on to two decimals and a Chinese unit: 12345 is "1.23万". */
export function formatCount(count: number | string | null | undefined): string {
  const numericCount = Number(count ?? 0)
  if (!(numericCount >= 10000)) return String(count ?? 0)
  const unitIndex = Math.min(Math.floor(Math.log(numericCount) / Math.log(10000)), 3)
  return (numericCount / 10000 ** unitIndex).toFixed(2) + countUnits[unitIndex]
}

export const getSystemInfo = () => uni.getSystemInfoSync()

/**
 * Scrolls to the top of the page at once. When the user replaces a list, for example with a tab, the page would otherwise
 * stay scrolled down, and Chrome could even show the end of the new list.
 */
export const scrollToTop = () => uni.pageScrollTo({ scrollTop: 0, duration: 0 })

/** The condition for using a coupon. Empty if a minimum amount is required, but the server did not send the amount. */
export function getCouponConditionText({
  useCondition,
  min,
}: {
  /** If this is 1, the order must cost at least `min` yuan. */
  useCondition?: number | string
  min?: number | string
}) {
  if (Number(useCondition) !== 1) return '无条件使用'
  return min === undefined ? '' : `满${min}可用`
}

/** For pages that show a label without a value next to it. */
export const removeColon = (label: string) => label.replace(/[：:]\s*$/, '')

/** Hides the middle of a user's name. Names with fewer than four characters are not changed. */
export function maskName(name: OptionalText): string {
  if (!name) return 'no-name'
  // counts an emoji as one character, because half of it can't be displayed. Some end with the invisible U+FE0F
  const characters = name.match(/.\ufe0f?/gu) ?? []
  return characters.length < 4 ? name : `${characters[0]}**${characters[characters.length - 1]}`
}

/**
 * Hides the middle of a number. `headLength` and `tailLength` are the numbers of visible digits: 3 and 4 for phones, 6
 * and 4 for bank cards.
 */
export const maskMiddle = (text: OptionalText, headLength: number, tailLength: number) =>
  text ? `${text.slice(0, headLength)}****${text.slice(-tailLength)}` : ''

export const formatAuctionTime = (time: string) => toServerDate(toMs(time)).format('MM月DD日 HH:mm:ss')

// No page calls the following functions at the moment. They are kept for new pages.

/** The name of the operating system: "ios" or "android". */
export const getOsPlatform = () => getSystemInfo().platform

export const removeYear = <DateText extends OptionalText>(date: DateText) => (date ? date.slice(5) : date)

const toSeconds = (ms: number) => Math.round(ms / 1000)

/** Returns 0 for a running auction, 1 before its start and 2 after its end. `now` is in ms. */
export function getAuctionStatus(
  auction: { startTime: string; endTime: string },
  now = Date.now(),
): 0 | 1 | 2 {
  if (toSeconds(now) >= toSeconds(toMs(auction.endTime))) return 2
  return toSeconds(now) >= toSeconds(toMs(auction.startTime)) ? 0 : 1
}

/** Returns a random integer from `lower` to `upper`, both included; 0 if the range is invalid. */
export const randomInteger = (lower: number, upper: number) =>
  lower >= 0 && upper > 0 && upper >= lower ? lower + Math.floor(Math.random() * (upper - lower + 1)) : 0
