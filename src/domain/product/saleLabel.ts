import { localized } from '@/app/language'
import type { mallTexts } from '@/lang/mallTexts'
import { splitDuration, getPhase, toServerDate, toMs } from '@/utils/time'
import { SaleType, type CardRow, type ProductSummary } from './records'

const DAY_SECONDS = 86400

export type SaleWindow = Pick<ProductSummary, 'onSellTime' | 'offShelvesTime'>

/** When a product with a fixed price is on sale, as timestamps in ms. 0 means no limit. */
export const getSaleWindow = ({ onSellTime, offShelvesTime }: SaleWindow) => ({
  start: toMs(onSellTime),
  end: toMs(offShelvesTime),
})
/** When a lot is open for bids, as timestamps in ms. 0 means no limit. */
export const getLotWindow = ({ startTime, endTime }: CardRow) => ({
  start: toMs(startTime),
  end: toMs(endTime),
})

export interface SaleLabelOptions {
  texts: (typeof mallTexts)['zh']
  /** Keeps the label "on sale" for sold products with a fixed price. By default, it changes to "ended". */
  keepsLabelWhenSold?: boolean
  /** Decides by the seconds left whether the label shows a countdown or the end date. */
  showsCountdown?: (secondsLeft: number) => boolean
  /** Formats the remaining time as words and digits. They are separate, because only the digits change every second. */
  formatTimeLeft?: (parts: ReturnType<typeof splitDuration>) => [words: string, digits: string]
  /** Shows start times with a two-digit hour, such as "09:00:00". */
  padsHour?: boolean
  /** Gives lots that ended without a bid the same label as upcoming lots. */
  stateWithoutBids?: 'preview'
}

/** Creates a function that formats the remaining time without leading zeros, such as "2日" and "3:4:5". */
export const formatPlainTimeLeft =
  (dayUnit: string): SaleLabelOptions['formatTimeLeft'] =>
  ({ days, hours, minutes, seconds }) => [
    `${Number(days)}${dayUnit}`,
    [hours, minutes, seconds].map(Number).join(':'),
  ]

export interface SaleLabel {
  text: string
  /** The digits of the countdown, shown after `text`. */
  countdown?: string
  /** Whether the sale has not started yet, or has ended. */
  isInactive: boolean
  background?: string
}

/** For lists with other labels than those of `toSaleLabel`. */
export type CreateSaleLabel = (product: CardRow, now: number) => SaleLabel | undefined

/**
 * Returns the label that tells buyers when the sale starts or ends. Returns `undefined` for products that are always on
 * sale.
 */
export function toSaleLabel(product: CardRow, now: number, options: SaleLabelOptions): SaleLabel | undefined {
  const isLot = product.saleType === SaleType.auction
  if (!isLot && !product.onSellTime) return undefined

  const {
    texts,
    keepsLabelWhenSold,
    stateWithoutBids = 'ended',
    showsCountdown = (secondsLeft) => secondsLeft < DAY_SECONDS,
  } = options
  const { start, end } = isLot ? getLotWindow(product) : getSaleWindow(product)
  const phase = getPhase({ start, end }, now)
  const isInactive = phase !== 'running'
  if (product.sold && (product.bidCount || !(isLot || keepsLabelWhenSold)))
    return { text: texts.ended, isInactive }

  const stateText = {
    before: texts.preview,
    running: isLot ? texts.inProgress : texts.onSale,
    ended: texts[isLot && !product.bidCount ? stateWithoutBids : 'ended'],
  }[phase]
  if (product.sold || phase === 'ended' || (phase === 'running' && !end))
    return { text: stateText, isInactive }

  // English needs spaces between words and numbers
  const space = localized('', ' ')
  if (phase === 'before') {
    const date = toServerDate(start)
    const day = `${date.format('MM')}${texts.monthUnit}${space}${date.format('D')}${texts.dayUnit}${space}`
    return {
      text: `${stateText}|${day}${date.format(options.padsHour ? 'HH:mm:ss' : 'H:mm:ss')}${space}${texts.starts}`,
      isInactive,
    }
  }
  if (!showsCountdown(Math.round((end - now) / 1000)))
    return { text: `${stateText}|${toServerDate(end).format('M月D日 HH:mm:ss')}结束`, isInactive }
  const {
    formatTimeLeft = ({ days, hours, minutes, seconds }) => [
      `${days}${texts.dayUnit}${space}`,
      `${hours}:${minutes}:${seconds}`,
    ],
  } = options
  const [words, digits] = formatTimeLeft(splitDuration(end - now))
  return { text: `${stateText}|${texts.endsIn}${space}${words}`, countdown: digits, isInactive }
}
